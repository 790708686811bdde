#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/Core/Task.h"
#include "game/BaseHot/Data/Lifetime.h"
#include "game/DuveDez/Msg/MsgFwd.h"

// What the shops and the summoning pool know even while they are closed.
namespace VK_UI {

struct ShopUIFormState {
    static inline std::shared_ptr<Msg::S2CInitShop>& mShopData = PerSession();
    static inline std::shared_ptr<Msg::S2CGetAllRedInfo>& msAllRedInfo = PerSession();
    static inline std::shared_ptr<Msg::S2CApplyFundInfo>& mS2CApplyFundInfo = PerSession();
};

struct GiftCityUIFormState {
    using Bags = std::vector<std::shared_ptr<Msg::GiftBagInfo>>;
    static inline Bags& mBags = PerSession();
    static inline std::vector<std::string>& mRedKey = PerSession();
    static inline Bags& mShowCityNewBag = PerSession();  // new ones, to be shown once
    static inline Bags& mShowSoldierNewBag = PerSession();
    static inline Bags& mDayBags = PerSession();
    static inline Bags& mCityBags = PerSession();
    static inline Bags& mNewPlayer = PerSession();
    static inline Bags& mActivtyBags = PerSession();

    static void InitData();  // sorts mBags into the last four
    static void Update(const Bags& bags);
};

struct RechargeSignUIFormState {
    static inline std::shared_ptr<Msg::S2CApplyRechargeSign>& mRechargeSignData = PerSession();

    static int32_t GetCurrentSign();  // days signed in this season
};

struct RechargeUIFormState {
    static inline std::shared_ptr<Msg::S2CGetFirstRecharge>& mRechrgeData = PerSession();
};

struct PassUIFormState {
    static inline std::shared_ptr<Msg::S2CGetPassInfo>& mPassData = PerSession();
};

struct PoolUIFormState {
    static inline std::shared_ptr<Msg::S2CGetAllDrawCards>& mAllCardsData = PerSession();
    static inline std::shared_ptr<Msg::S2CGetNormDrawCards>& mBiaoZunCardsData = PerSession();
    // Of the pool that shows.
    static inline std::shared_ptr<Msg::S2CGetNormDrawCards>& msNormDrawCardsData = PerSession();

    // When the change touches the items that summonings cost.
    static void CheckNeedUpdateRed(const Msg::OpItem& delta);
};

}  // namespace VK_UI
