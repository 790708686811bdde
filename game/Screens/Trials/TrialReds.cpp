/*
 * Decides what deserves a red dot on the trial island: step rewards ready to be taken, and goods
 * that are free or belong to the island. The functions work from the shared run record, the item
 * counts and the purchase counts, and keep nothing themselves. The reward list and the island shop
 * ask StateOf and NeedRed too, so their items follow the same rules as the dots.
 */
#include "game/Screens/Trials/TrialReds.h"

#include "game/Account/State/PoolState.h"
#include "game/Account/State/ShopState.h"
#include "game/Framework/LOG.h"
#include "game/Screens/RedDots/HubDot.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/IslandIds.h"
#include "game/Tables/Messages/S2CGetNormDrawCards.h"
#include "game/Tables/Messages/S2CInitShop.h"
#include "game/Tables/Messages/ShopOtherInfo.h"
#include "game/Tables/Messages/TrialCampLoginInfo.h"

namespace VK_UI::RedDots {

StepReward StateOf(const TrialProgressAwardConfig& row) {
    const std::vector<int32_t> task = DataConfig::ParseInt(row.taskid);
    // The second number of taskid is the points asked for. A shorter entry is logged and yields a
    // reward that cannot be taken.
    if (task.size() < 2) {
        LOG::logError("配置错误  TrialProgressAwardConfig > taskid : " + std::to_string(row.id));
        return {};
    }
    const auto& record = TrialRun::msTrialCampLoginInfo;
    StepReward reward{.Points = task[1]};
    reward.IsTaken = record && std::ranges::count(record->TakeProgressIds(), static_cast<uint32_t>(row.id));
    // Without a run record the difficulty counts as 1. A reward for 200 points can be taken from
    // exactly 200 on.
    reward.CanBeTaken = !reward.IsTaken && row.rank == (record ? TrialRun::Difficulty() : 1)
                        && VKTools::GetItemNum(ItemId::IslandProgress) >= reward.Points;
    return reward;
}
bool StepRewardWaits() {
    // No record means no dot, even where StateOf would let a reward of rank 1 be taken.
    return TrialRun::msTrialCampLoginInfo
           && std::ranges::any_of(DataConfig::Get<TrialProgressAwardDataConfig>().values,
                                  [](const auto& row) { return StateOf(*row).CanBeTaken; });
}

bool NeedRed(const ShopConfig& goods) {
    enum Limit : int32_t { Day = 1, Always = 3, Island = 4, Draws = 5 };
    // The limit is a pair: its key is the kind, its value the number that the purchases are
    // compared with.
    const int32_t kind = SerializationConfigBase::FirstKey(goods.limit);
    const int32_t most = SerializationConfigBase::FirstValue(goods.limit);
    const bool isLeft = ShopUIFormState::GetNowBuyNum(goods.id) < most;
    // Island goods get their dot whatever they cost, as long as the difficulty is reached and some
    // are left. The other kinds go on to the test for being free.
    if (kind == Island) {
        const bool isOurs = goods.type == EShopItemType::eTrial || goods.type == EShopItemType::eAdventure;
        const bool isTooEarly = TrialRun::msTrialCampLoginInfo && TrialRun::Difficulty() < goods.unlockLevel;
        return isOurs && !isTooEarly && isLeft;
    }
    // For this kind the value is also the number of draws needed first: with 10, nothing shows at
    // 9 draws.
    if (kind == Draws && PoolUIFormState::GetBiaoZunNum() < most) return false;
    if (kind >= Day && kind <= Draws && !isLeft) return false;
    return !goods.ifAd && goods.GetCostItemCount() < 1;
}
bool ShopWaits(EShopItemType page) {
    return DataConfig::Get<ShopDataConfig>().First(
        [page](const auto& goods) { return goods.type == page && NeedRed(goods); });
}

bool IsTrialClosed() {
    return !VKTools::IsLockPanel(FunctionId::TrialIsland);
}

static const HubDot s_trial("m_TrialIsland", [] { return RedTree(TrialIsland).NeedRed(); });

}  // namespace VK_UI::RedDots
