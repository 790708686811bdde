#pragma once

#include <functional>
#include <string>

#include "game/Tables/Config/SerializationConfigBase.h"

class PackageConfig;
class RechargeAllConfig;
class RechargeCardConfig;
class RechargeConfig;

namespace VK_UI {

ENGINE_ENUM(PassCardType, int32_t, None = 0, EHigh = 1, EHaoHua = 2)

// An offer for real money, as a page describes it to PayTool::Offer. One of these is enough: a pack, a card, diamonds;
// or the good itself with a name and what it brings.
struct GiftDiscountData {
    std::string mName = {};
    SerializationConfigBase::IntMap mReward = {};
    const RechargeAllConfig* mRechargeAllConfig = nullptr;
    const RechargeCardConfig* mRechargeCardConfig = nullptr;
    const RechargeConfig* mRechargeConfig = nullptr;
    const PackageConfig* mPackageConfig = nullptr;
    PassCardType IsPassType = PassCardType::None;
    bool isFree = false;
    int32_t mMaxBuyCount = 0;              // how many more the player may buy; 0 for any number
    std::string RechargeCardhasTime = {};  // how long he still has the card

    // The window calls it once: whether the player buys.
    std::function<void(bool)> mAfter = {};

    // Finds name, rewards and price of what the page has named.
    void Complete();
};

}  // namespace VK_UI
