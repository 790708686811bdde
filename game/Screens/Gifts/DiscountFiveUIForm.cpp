/*
 * A press on the button records a seen mark, and only when that is kept does it post the trigger
 * and close the window.
 */
#include "game/Screens/Gifts/DiscountFiveUIForm.h"

#include "game/Account/State/GuideNews.h"
#include "game/Account/State/LevelState.h"
#include "game/Tables/Config/Ids.h"

namespace VK_UI {

ENGINE_REGISTER(DiscountFiveUIForm, UIFormBase);

void DiscountFiveUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_Button_click, [this] { return Acknowledge(); });
}

Engine::Task<> DiscountFiveUIForm::Acknowledge() {
    const auto telling = BossChallengeUIFormState::See(SeenMark::FreeCard);
    const bool isKept = co_await telling;
    // The window may have gone during the wait; if the mark was not kept, it stays open for
    // another press.
    if (!isKept || !IsAlive()) co_return;
    AI::TriggerBus::PostTrigger(GuideNews::DiscountSeen);
    Close();
}

}  // namespace VK_UI
