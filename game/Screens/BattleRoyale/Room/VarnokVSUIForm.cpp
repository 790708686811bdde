/*
 * Shows the teams of a match with everybody's loading percentage, and sets up the battle itself.
 * The players come from RoyaleMatch; the player's own percentage grows by three timers, each of
 * which goes through GoOn to the display and to the server. The reply goes back into RoyaleMatch.
 * LoadBattlePanel is static and needs only the room, not an open form.
 */
#include "game/Screens/BattleRoyale/Room/VarnokVSUIForm.h"

#include "engine/Core/Random.h"
#include "game/Account/State/LoginState.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Battle/InGamingData.h"
#include "game/Screens/Battle/EnterBattle.h"
#include "game/Screens/BattleRoyale/Room/RankedItems.h"
#include "game/Tables/Config/Maps/BossChallengeConfig.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Messages/C2SChickenLoading.h"
#include "game/Tables/Messages/ChickBattleRoom.h"
#include "game/Tables/Messages/S2CChickenLoading.h"

namespace VK_UI {

using VK_Base::InGamingData;

ENGINE_REGISTER(VarnokVSUIForm, UIFormBase);

void VarnokVSUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    // Without a room there is nothing to show, and no timer is started.
    if (!RoyaleMatch::Room) return;
    Hear(RoyalePlayersChanged, [this] { UpdateLoading(); });
    ShowPlayers();
    UpdateLoading();
    auto& random = Engine::SharedRandom();
    // The share is read when the timer fires, not now, so the steps add up: 50, then 30 more make
    // 80, and the last timer sets 100. The two largest steps together don't pass 100.
    After(0.5, Clock::Game, [this, step = random.Int(40, 60)] { GoOn(m_ownShare + step); });
    After(2, Clock::Game, [this, step = random.Int(20, 40)] { GoOn(m_ownShare + step); });
    After(3, Clock::Game, [this] { GoOn(100); });
}

Engine::FreeTask<> VarnokVSUIForm::ShowPlayers() {
    for (const auto& team : RoyaleMatch::Teams()) {
        // Places count from 0, the nodes from 1. The team at place 2 has the players 5 and 6.
        m_team[static_cast<int>(team.Place) + 1]->SetColour(team.Colour());
        SetShow(m_own[static_cast<int>(team.Place) + 1], team.IsOwn);
        for (size_t i = 0; i < 2; ++i) {
            const auto& slot = m_player[static_cast<int>(team.Place * 2 + i) + 1];
            const auto filling =
                FillItems<RankedHeadUIItem>(slot, std::vector{team.Info->PlayerInfos()[i]},
                                            [](RankedHeadUIItem& head, const auto&) { SetShow(head.mOut, false); });
            // The slots are filled one after another, and a filling that fails ends the rest.
            if (!co_await filling) co_return;
        }
    }
}

void VarnokVSUIForm::UpdateLoading() {
    // The room can be dropped while this is open.
    if (!RoyaleMatch::Room) return Close();
    for (const auto& team : RoyaleMatch::Teams())
        for (size_t i = 0; i < 2; ++i) {
            const auto& player = *team.Info->PlayerInfos()[i];
            const uint64_t role = player.PlayerInfo()->RoleId();
            // Robots send no progress and count as ready. The player's own number is taken from
            // here, without the way over the server.
            const int32_t percent = RoyaleMatch::IsRobot(role) ? 100
                                    : role == OwnRole()        ? m_ownShare
                                                               : static_cast<int32_t>(player.LoginRate());
            SetText(m_progress[static_cast<int>(team.Place * 2 + i) + 1], std::to_string(percent) + "%");
        }
}

void VarnokVSUIForm::GoOn(int32_t percent) {
    m_ownShare = percent;
    // Shown before it is sent, so the display doesn't wait for the reply.
    UpdateLoading();
    SendLoading(percent);
}

Engine::FreeTask<> VarnokVSUIForm::SendLoading(int32_t percent) {
    Msg::C2SChickenLoading request;
    request.SetRate(static_cast<uint32_t>(percent));
    const auto reply = co_await Ask(request);
    if (reply) RoyaleMatch::Take(*reply);
}

void VarnokVSUIForm::LoadBattlePanel() {
    const auto& room = RoyaleMatch::Room;
    const auto* place = room ? MapVarnokConfig::Get(static_cast<int32_t>(room->MapId())) : nullptr;
    const auto* map = place ? DataConfig::Get<VarnokMapDesDataConfig>().Find(place->mapID) : nullptr;
    // Nothing has been changed up to here, so a missing room, place or map leaves the data for
    // battles as it was.
    if (!map) return;
    InGamingData::mAttributeAffectList.clear();
    auto& bonuses = InGamingData::mBossBuffConfigList;
    // These lists are shared by battles, so what the last one left must go first. Ids without a
    // config are passed over.
    bonuses.clear();
    for (const uint32_t id : room->BuffId())
        if (const auto* bonus = BossBuffConfig::Get(static_cast<int32_t>(id))) bonuses.push_back(bonus);
    InGamingData::mMonsterAddLevel = static_cast<int32_t>(room->BossLv());
    EnterBattle(*map, MapType::Varnok);
}

}  // namespace VK_UI
