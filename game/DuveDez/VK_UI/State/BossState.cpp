/*
 * Answers how many boss battles are left and what was recorded against a boss, from the session's
 * boss data.
 */
#include "game/DuveDez/VK_UI/State/BossState.h"

#include "game/DuveDez/Config/Maps/BossChallengeConfig.h"
#include "game/DuveDez/Config/Texts/ParamConfig.h"
#include "game/DuveDez/Msg/BossBattleInfo.h"
#include "game/DuveDez/Msg/S2CGetBossBattleInfo.h"

namespace VK_UI {

int32_t BossBattleState::Attempts() {
    // Before the data arrives nothing counts as used. A limit of 3 with 1 bought and 2 used leaves
    // 2.
    const auto used = mBossBattleInfo ? static_cast<int32_t>(mBossBattleInfo->AlreadyBattleNum()) : 0;
    return ParamConfig::GetInt(ParamId::BossBattles) + mBuyBattleNum - used;
}

// Gives 0 both without data and for a boss that isn't listed.
uint64_t BossBattleState::Record(int32_t boss) {
    if (mBossBattleInfo)
        for (const auto& one : mBossBattleInfo->BossInfos())
            if (one->BossConfigId() == static_cast<uint32_t>(boss)) return one->Hp();
    return 0;
}

}  // namespace VK_UI
