#include "game/Screens/Gifts/DiscountFiveUIForm.h"

#include "game/Account/State/GuideNews.h"
#include "game/Account/State/LevelState.h"

namespace VK_UI {

ENGINE_REGISTER(DiscountFiveUIForm, UIFormBase);

void DiscountFiveUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_Button_click, [this] { return Acknowledge(); });
}

Engine::Task<> DiscountFiveUIForm::Acknowledge() {
    constexpr uint32_t seen = 113;  // among the things that happen once
    const auto telling = BossChallengeUIFormState::See(seen);
    const bool isKept = co_await telling;
    if (!isKept || !IsAlive()) co_return;
    AI::TriggerBus::PostTrigger(GuideNews::DiscountSeen);
    Close();
}

}  // namespace VK_UI
