#pragma once

#include "engine/Core/Task.h"
#include "game/Battle/StatisticalData.h"

// What the server hears of a battle that has ended.
namespace VK_UI::BattleReport {

// The cards of luck that the player has taken for the first time.
Engine::FreeTask<> ActivateFates();

// C2SBarrierBattleEnd or C2SResourceBarrierEnd.
template <class Request>
Request End(int32_t map, bool victory) {
    using VK_Base::Data::TaskManager;
    Request request;
    request.SetConfigId(static_cast<uint32_t>(map));
    request.SetIsVictory(victory);
    request.SetKillNum(0);
    request.SetIsMaxHp(false);
    request.SetFateNum(0);
    for (const auto& [soldier, count] : TaskManager::summonSolider)
        request.CallSoliderIds().push_back(static_cast<uint32_t>(soldier));
    request.KillBossIds().assign(TaskManager::deadEquipDropMonster.begin(), TaskManager::deadEquipDropMonster.end());
    return request;
}

// What the bosses of this battle have lost; none without a boss.
std::optional<int64_t> BossDamage();

void GoToLobby();

}  // namespace VK_UI::BattleReport
