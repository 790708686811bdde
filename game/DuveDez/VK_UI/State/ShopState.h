#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/Core/Enum.h"
#include "engine/Core/Task.h"
#include "game/BaseHot/Data/Lifetime.h"
#include "game/DuveDez/Msg/MsgFwd.h"

// What the shops and the auction house know even while they are closed.
namespace VK_UI {

// The page on which another screen opens the shop.
ENGINE_ENUM(EOpenShopAction, int32_t, eNone = 0, eOpenSoliderShop = 1, eOpenActiveShop = 2, eOpenmNormal = 3,
            eOpenJingJi = 4, eOpenRechargeCard = 5)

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

struct AuctionUIFormState {
    static inline std::shared_ptr<Msg::S2CGetAuctionInfo>& mAuctionData = PerSession();
    static inline std::shared_ptr<Msg::S2CGetAuctionHistory>& mAuctionHistoryData = PerSession();
    static inline std::vector<std::shared_ptr<Msg::AuctionItem>>& mMyHistoryData = PerSession();
    static inline std::vector<std::shared_ptr<Msg::AuctionItem>>& mSellHistoryData = PerSession();
    static inline std::function<void()>& mUpdateItem = PerSession();  // set while the screen is open, like the next one
    static inline std::function<void(bool)>& mUpdateItemRed = PerSession();

    static Engine::Task<> GetHisData(uint32_t type);  // asks the server for the history
};

}  // namespace VK_UI
