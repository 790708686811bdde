/*
 * Turns news into lines of text and shows them in a few fixed lanes. Thrown events become a
 * sentence in the listener, other callers hand in finished text through Show, and both end up in
 * the same queue. The update decides whether the lines may be seen and where they hang, and only
 * then moves waiting text into free lanes, where a timer hides it again.
 */
#include "game/Screens/BattleRoyale/Battle/VarnokTipsUIForm.h"

#include "game/Account/State/LoginState.h"
#include "game/Account/State/RoyaleMatch.h"
#include "game/Screens/Battle/BattleWindow.h"
#include "game/Screens/Widgets/PlayerNodes.h"
#include "game/Tables/Config/Battle/LuckConfig.h"
#include "game/Tables/Config/RoyaleIds.h"
#include "game/Tables/Messages/ChickenPlayerInfo.h"
#include "game/Tables/Messages/CommonPlayerInfo.h"
#include "game/Tables/Messages/S2CChickenSelectEvent.h"

namespace VK_UI {

ENGINE_REGISTER(VarnokTipsUIForm, UIFormBase);

// A role without player info reads as "?". The own role is tested first, so it gets its word even
// when the match has no such player.
static std::string NameOf(uint64_t role) {
    const auto player = RoyaleMatch::Find(role);
    const std::string name = role == OwnRole()                ? Language(TextId::RoyaleYou)
                             : player && player->PlayerInfo() ? PlainText(player->PlayerInfo()->Name())
                                                              : "?";
    return Engine::Format("<color={0}>{1}</color>", RoyaleMatch::IsOwnTeam(role) ? "green" : "orange", name);
}

void VarnokTipsUIForm::OnInit(const Value& userdata) {
    Hear(RoyaleEventThrown, [this](const std::shared_ptr<Msg::S2CChickenSelectEvent>& thrown) {
        // An event without a row in the table is dropped here and adds nothing to the queue.
        if (const auto* event = BattleEffectConfig::Get(static_cast<int32_t>(thrown->EventId())))
            Show(NameOf(thrown->RoleId()) + Language(TextId::RoyaleThrowsAt) + NameOf(thrown->TargetRoleId())
                 + Language(TextId::RoyaleThrows) + event->Names());
    });
    Hear(RoyaleOver, [this] { Close({}, false); });
    UIFormBase::OnInit(userdata);
}

void VarnokTipsUIForm::Show(std::string info) {
    mWaitShowList.push_back(std::move(info));
}

// They would lie on the buttons of a choice, which has its own time, and in a wave on the hero's army.
void VarnokTipsUIForm::OnUpdate() {
    const auto choice = VKUIManager::Get<BattleChoice>();
    // Covered lines only turn transparent. Nothing here stops their timers, and waiting lines stay
    // in the queue until the choice is gone.
    const bool isCovered = choice && choice->Object().IsActive();
    Object().GetOrAddComponent<Engine::CanvasGroup>()->SetAlpha(isCovered ? 0 : 1);
    SceneObject& place = VKUIManager::GetByName("VarnokChooseCardUIForm") ? *m_below : *m_above;
    if (m_lines->Parent() != &place) m_lines->SetParent(&place, false);
    if (!isCovered && !mWaitShowList.empty()) CheckShow();
}

void VarnokTipsUIForm::CheckShow() {
    constexpr double Seconds = 4;
    Object().SetAsLastSibling();  // above the choice of cards
    // With lanes 1 and 3 busy and two lines waiting, the older one goes into lane 2 and the other
    // waits for a later update.
    for (int lane = m_show.First(); lane <= m_show.Last() && !mWaitShowList.empty(); ++lane) {
        const Ref<SceneObject> tip = m_show[lane];
        if (tip->IsActiveSelf()) continue;
        SetText(m_text[lane], mWaitShowList.front());
        mWaitShowList.pop_front();
        SetShow(tip, true);
        After(Seconds, Clock::Real, [tip] { SetShow(tip, false); });
    }
}

}  // namespace VK_UI
