/*
 * Shows the result of a battle royale match and tells the server that it has been seen. Show fills
 * the medal, the points and the standings from one settlement message, and plays the change of
 * tier on top when the old and the new one differ. The standings lie in a panel that two buttons
 * open and close. TellSeen needs no form: it leaves in RookieGuideData which screen the lobby
 * opens next, and the room for it.
 */
#include "game/Screens/BattleRoyale/Battle/SettlementUIGroup.h"

#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/BattleRoyaleState.h"
#include "game/Account/State/LoginState.h"
#include "game/Account/State/RoyaleMatch.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/BattleRoyale/Battle/TeamPlayers.h"
#include "game/Screens/BattleRoyale/Room/RankedItems.h"
#include "game/Screens/FormAnimations.h"
#include "game/Tables/Config/Limits.h"
#include "game/Tables/Config/Ranks/RankConfig.h"
#include "game/Tables/Messages/C2SChickenQuitBattleEnd.h"
#include "game/Tables/Messages/C2SFriendApplyAdd.h"
#include "game/Tables/Messages/ChickenPlayerInfo.h"
#include "game/Tables/Messages/ChickenSettlement.h"
#include "game/Tables/Messages/ChickTeam.h"
#include "game/Tables/Messages/CommonPlayerInfo.h"

namespace VK_UI {

ENGINE_REGISTER(SettlementUIGroup, UIFormBase);

void SettlementUIGroup::Show(const Msg::ChickenSettlement& result) {
    const uint32_t place = result.Rank();
    // Place 0 stands for no place and hides the medal. Those from the fourth on share one style:
    // place 7 gives "Medal4", while the number still reads 7.
    SetShow(m_RankImg, place > 0);
    if (place > 0) m_RankImg->SetStyle("Medal" + std::to_string(std::min(place, 4u)));
    SetText(m_RankNum, std::to_string(place));
    VarnokGameUIFormState::TakeResult(result);
    ShowPoints(result);
    ShowStandings(result);
    AddClick(m_RankDes, [this] { SetShow(m_ResultPanel, true); });
    AddClick(m_return, [this] { SetShow(m_ResultPanel, false); });
    if (result.CurDan() != result.OldDan()) UpSection(result);
}

void SettlementUIGroup::ShowTier(const Bound<SceneObject>& icon, const Bound<Text>& name,
                                 const RankVarnokConfig* tier) {
    // Without a tier the widgets keep what they show.
    if (!tier) return;
    SetText(name, tier->Names());
    FillItems<RankedIconUIItem>(icon, std::vector{tier});
}

void SettlementUIGroup::ShowPoints(const Msg::ChickenSettlement& result) {
    const auto* tier = RoyaleRank(result.CurDan());
    if (!tier) return;
    ShowTier(m_RankedIcon, m_Name, tier);
    SetText(m_Scoretext, PointsIn(*tier, result.Point()));
    // Both ends of the bar are measured on the current tier, even if the earlier points belonged
    // to another one.
    const float before = ShareIn(*tier, result.BeforePoint()), now = ShareIn(*tier, result.Point());
    // The tween holds its own reference to the bar and doesn't need the form.
    const Ref<Engine::Slider> bar = m_ScoreSlider;
    Engine::Tweens::Start(bar, before, now, 1, Clock::Real, [bar](float value) { bar->SetValue(value); });

    // From 120 to 95 points this is -25, which brings its own sign; a gain of 25 reads "+25", and
    // no change "+0".
    const int32_t change = result.Point() - result.BeforePoint();
    SetShow(m_Changetext, result.MatchType() == Limits::RankedRoyale);
    SetText(m_Changetext, (change < 0 ? "" : "+") + std::to_string(change));
}

void SettlementUIGroup::ShowStandings(const Msg::ChickenSettlement& result) {
    for (int place = m_Members.First(); place <= m_Members.Last(); ++place) {
        // Places count from 1 and the list of teams from 0. When fewer teams than places are
        // listed, the rest get a null team and show the empty mark.
        const auto index = static_cast<size_t>(place - m_Members.First());
        const auto team = index < result.RankInfos().size() ? result.RankInfos()[index] : nullptr;
        SetShow(m_None[place], !team || team->PlayerInfos().empty());
        if (!team) continue;
        FillItems<RankedHeadUIItem>(m_Members[place], team->PlayerInfos(),
                                    [this](RankedHeadUIItem& head, const auto& player) {
                                        // Without player info the role is 0. The button for a
                                        // friend request is hidden for the player himself and for
                                        // robots.
                                        const uint64_t role = player->PlayerInfo() ? player->PlayerInfo()->RoleId() : 0;
                                        SetShow(head.mOut, false);
                                        SetShow(head.mAdd, role != OwnRole() && !RoyaleMatch::IsRobot(role));
                                        AddClick(head.mAdd, [this, role] { return Befriend(role); });
                                    });
    }
}

Engine::Task<> SettlementUIGroup::Befriend(uint64_t role) {
    Msg::C2SFriendApplyAdd request;
    request.SetRoleId(role);
    co_await Ask(request);
}

// The old tier leaves upwards, and the new one comes down in its place.
void SettlementUIGroup::UpSection(const Msg::ChickenSettlement& result) {
    constexpr float Way = 800;
    using FormAnimations::MoveTo, FormAnimations::FadeShow;
    const auto end = [this] { FadeShow(m_showUpSection, true, {}, [this] { SetShow(m_showUpSection, false); }); };
    // The points are copied, since these steps run long after the message that came by reference
    // may be gone.
    const auto show = [this, points = result.Point()](uint32_t id) {
        const auto* tier = RoyaleRank(id);
        if (!tier) return;
        ShowTier(m_RankPanel, m_RankedName, tier);
        SetText(m_ScoretextBig, PointsIn(*tier, points));
        m_ScoreSliderBig->SetValue(ShareIn(*tier, points));
    };
    const auto showNew = [=, this, to = result.CurDan()] {
        show(to);
        MoveTo(m_RankPanel, {.mMovePosition = {0, -Way}, .mTime = 0.5f}, [=, this] { After(2, Clock::Real, end); });
    };
    show(result.OldDan());
    SetShow(m_showUpSection, true);
    // The old tier stays for 0.7 s and rises by 800 in 1 s. Only then does showNew fill in the new
    // tier, out of its place, and bring it down by the same 800 in 0.5 s. Two seconds later the
    // fade begins, 4.2 s after the start.
    After(0.7, Clock::Real, [=, this] { MoveTo(m_RankPanel, {.mMovePosition = {0, Way}, .mTime = 1}, showNew); });
}

Engine::FreeTask<> SettlementUIGroup::TellSeen(bool later) {
    Msg::C2SChickenQuitBattleEnd request;
    request.SetIsLook(later);
    const auto reply = co_await Ask(request);
    // A failed request counts like a reply without a room: the stored room is cleared, and the
    // lobby opens the general form instead of the team's.
    const auto room = reply ? reply->RoomInfo() : nullptr;
    VK_Base::RookieGuideData::mRoomInfo = room;
    VK_Base::RookieGuideData::LastOpenBeforeBattleUIType = room ? "VarnokTeamUIForm" : "VarnokGameUIForm";
}

}  // namespace VK_UI
