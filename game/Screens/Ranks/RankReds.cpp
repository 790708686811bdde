/*
 * Tells whether the player still has rewards to take for resource levels, and hangs that answer
 * into a chain of red dots. RankPanel holds RankReward, that holds OneTakeReward, and Rewards puts
 * one ItemReward below it for each row of MapCollectConfig::GetRewards().
 */
#include "game/Screens/Ranks/RankReds.h"

#include "game/Account/State/SocialState.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Messages/S2CGetResourceRank.h"

namespace VK_UI::RedDots {
namespace {

bool IsWaiting(int32_t reward) {
    // Before the server has answered there is no list, and no dot. A level without an entry has no
    // winner yet, so nothing waits there either.
    if (!RankUIFormState::mResourceRank) return false;
    const auto& players = RankUIFormState::mResourceRank->PlayerInfos();
    const auto found =
        std::ranges::find(players, static_cast<uint32_t>(reward), [](const auto& one) { return one->ConfigId(); });
    return found != players.end() && !(*found)->IsTake();
}
constexpr RedDot<int32_t> ItemReward{"ShowItemReward", &IsWaiting};

void Rewards(BaseRed& node) {
    for (const MapCollectConfig* reward : MapCollectConfig::GetRewards()) node.Add(ItemReward, reward->id);
}
constexpr RedDot<> OneTakeReward{.Shows = "ShowOneTake", .Below = &Rewards};
constexpr RedDot<> RankReward{.Shows = "ShowRankReward", .Below = &Holds<OneTakeReward>};

}  // namespace

constinit const RedDot<> RankPanel{.Shows = "ShowPanelReward", .Below = &Holds<RankReward>};

}  // namespace VK_UI::RedDots
