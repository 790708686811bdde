#pragma once

#include <memory>

#include "game/Framework/Data/Lifetime.h"

namespace Msg {
class S2CGetBossBattleInfo;
}  // namespace Msg

class BossChallengeConfig;

namespace VK_UI {

// What is known of the boss challenge, also while its screen is closed.
struct BossBattleState {
    static inline std::shared_ptr<Msg::S2CGetBossBattleInfo>& mBossBattleInfo = PerSession();
    static inline const BossChallengeConfig*& mBossData = PerSession();  // the boss of these days
    static inline int32_t& mBuyBattleNum = PerSession();                 // battles that the player has bought

    static int32_t Attempts();              // that are left today
    static uint64_t Record(int32_t boss);   // the most damage that the player has done to him in one battle
    static uint32_t Rewards(int32_t boss);  // how many he has got for that
};

}  // namespace VK_UI
