#include "game/Screens/Gifts/DiscountFiveUIForm.h"

#include "game/Account/State/GuideNews.h"
#include "game/Account/State/LevelState.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Tables/Messages/C2STriggerRedInfo.h"
#include "game/Tables/Messages/RedInfo.h"

namespace VK_UI {

ENGINE_REGISTER(DiscountFiveUIForm, UIFormBase);

void DiscountFiveUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_Button_click, [this] { return Acknowledge(); });
}

Engine::Task<> DiscountFiveUIForm::Acknowledge() {
    constexpr uint32_t seen = 113;  // among the things that happen once
    Msg::C2STriggerRedInfo request;
    request.Ids() = {seen};
    const auto reply = co_await Ask(request);
    if (!reply || !IsAlive()) co_return;
    BossChallengeUIFormState::mShowAnimationFirst.emplace_back(std::make_shared<Msg::RedInfo>())->SetId(seen);
    AI::TriggerBus::PostTrigger(GuideNews::DiscountSeen);
    Close();
}

}  // namespace VK_UI
