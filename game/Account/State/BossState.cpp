/*
 * Answers how many boss battles are left and what the player has achieved against a boss, from the
 * last message about the challenge.
 */
#include "game/Account/State/BossState.h"

#include "game/Tables/Config/Maps/BossChallengeConfig.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/BossBattleInfo.h"
#include "game/Tables/Messages/S2CGetBossBattleInfo.h"

namespace VK_UI {

// With 3 battles allowed, 2 bought and 4 used, 1 is left; before the message comes, none count as
// used.
int32_t BossBattleState::Attempts() {
    const auto used = mBossBattleInfo ? static_cast<int32_t>(mBossBattleInfo->AlreadyBattleNum()) : 0;
    return ParamConfig::GetInt(ParamId::BossBattles) + mBuyBattleNum - used;
}

// An unknown boss yields an empty message, so callers read its default values without a null
// check.
static Msg::BossBattleInfo Find(int32_t boss) {
    if (BossBattleState::mBossBattleInfo)
        for (const auto& one : BossBattleState::mBossBattleInfo->BossInfos())
            if (one->BossConfigId() == static_cast<uint32_t>(boss)) return *one;
    return {};
}

uint64_t BossBattleState::Record(int32_t boss) {
    return Find(boss).Hp();
}

uint32_t BossBattleState::Rewards(int32_t boss) {
    return Find(boss).PhaseRewardId();
}

}  // namespace VK_UI
