/*
 * Shows the players of a match and the bosses of the other teams, with bars in team colours. The
 * data comes from RoyaleMatch; each item draws once when it opens and again when an event says
 * that players, bosses or the wave have changed.
 */
#include "game/Screens/BattleRoyale/Battle/TeamPlayers.h"

#include "game/Account/State/RoyaleMatch.h"
#include "game/Screens/Widgets/PlayerNodes.h"
#include "game/Tables/Messages/ChickenBoss.h"
#include "game/Tables/Messages/ChickenPlayerInfo.h"
#include "game/Tables/Messages/ChickTeam.h"
#include "game/Tables/Messages/CommonPlayerInfo.h"

namespace VK_UI {

ENGINE_REGISTER(VarnokBattleHeadUIItem, UIFormBase);
ENGINE_REGISTER(TeamBossBars, UIFormBase);

// 30 of 120 gives 0.25, and more than the whole gives 1. A whole of 0, as before any data is
// known, gives 0 instead of a division by zero.
float ShareOf(double part, double whole) {
    return whole > 0 ? static_cast<float>(std::clamp(part / whole, 0.0, 1.0)) : 0;
}

// 0 when the player or his common info is missing.
uint64_t TeamPlayerData::Role() const {
    return mPlayerInfo && mPlayerInfo->PlayerInfo() ? mPlayerInfo->PlayerInfo()->RoleId() : 0;
}

std::vector<TeamPlayerData> TeamPlayerData::All() {
    std::vector<TeamPlayerData> all;
    for (const auto& team : RoyaleMatch::OwnTeamFirst())
        for (const auto& player : team.Info->PlayerInfos()) all.push_back({player, team.Colour()});
    return all;
}

void TeamPlayerItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* player = userdata.TryGet<TeamPlayerData>();
    // Refresh reads the player without a check, so an item without one must leave before it
    // listens or draws.
    if (!player || !player->mPlayerInfo) return;
    m_Player = *player;
    m_side->SetColour(m_Player.mTeamColor);
    m_Fill->SetColour(m_Player.mTeamColor);
    SetHeroHead(m_heroHead, static_cast<int32_t>(m_Player.mPlayerInfo->HeroId()));
    if (const auto& known = m_Player.mPlayerInfo->PlayerInfo()) SetText(m_userName, PlainText(known->Name()));
    Hear(RoyalePlayersChanged, [this] {
        // The match may hold a new object for the same player by now, so he is looked up by role;
        // if he isn't found, the last known state stays.
        if (const auto now = RoyaleMatch::Find(m_Player.Role())) m_Player.mPlayerInfo = now;
        Refresh();
    });
    Refresh();
}

void TeamPlayerItem::Refresh() {
    const auto& now = *m_Player.mPlayerInfo;
    // Life is a whole number, so below 1 means fallen.
    SetShow(m_Death, now.CurHp() < 1);
    m_Slider->SetValue(ShareOf(now.CurHp(), now.MaxHp()));
}

void TeamBossBars::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    Hear(RoyaleBossesChanged, [this] { Refresh(); });
    Hear(RoyaleWaveBegan, [this] { Refresh(); });
    Refresh();
}

void TeamBossBars::Refresh() {
    int bar = m_BOSSHPSlider.First();
    for (const auto& team : RoyaleMatch::OwnTeamFirst()) {
        if (team.IsOwn || bar > m_BOSSHPSlider.Last()) continue;
        const auto boss = team.Boss();
        SetShow(m_BOSSHPSlider[bar], boss != nullptr);
        m_Fill[bar]->SetColour(team.Colour());
        if (boss) m_BOSSHPSlider[bar]->SetValue(ShareOf(boss->BossHp(), boss->BossMaxHp()));
        // A team without a boss still uses up its bar, so the teams after it don't slide into
        // another place.
        ++bar;
    }
    // Bars that no team has taken are hidden.
    for (; bar <= m_BOSSHPSlider.Last(); ++bar) SetShow(m_BOSSHPSlider[bar], false);
}

}  // namespace VK_UI
