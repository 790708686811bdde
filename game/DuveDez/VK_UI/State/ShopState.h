#pragma once

#include <functional>
#include <memory>
#include <string>

#include "game/DuveDez/Msg/MsgFwd.h"
#include "game/DuveDez/VK_Base/Data/SessionState.h"

// What the shops, the summoning pool and the auction house know even while they are closed.
namespace VK_UI {

struct ShopUIFormState {
    static inline std::shared_ptr<Msg::S2CInitShop> mShopData;
    static inline std::shared_ptr<Msg::S2CGetAllRedInfo> msAllRedInfo;
    static inline std::shared_ptr<Msg::S2CApplyFundInfo> mS2CApplyFundInfo;
    static inline const VK_Base::SessionState Session{mShopData, msAllRedInfo, mS2CApplyFundInfo};
};

struct GiftCityUIFormState {
    using Bags = std::vector<std::shared_ptr<Msg::GiftBagInfo>>;
    static inline Bags mBags;
    static inline std::vector<std::string> mRedKey;
    static inline Bags mShowCityNewBag, mShowSoldierNewBag;  // new ones, to be shown once
    static inline Bags mDayBags, mCityBags, mNewPlayer, mActivtyBags;
    static inline const VK_Base::SessionState Session{mBags,    mRedKey,   mShowCityNewBag, mShowSoldierNewBag,
                                                      mDayBags, mCityBags, mNewPlayer,      mActivtyBags};

    static void InitData();  // sorts mBags into the last four
    static void Update(const Bags& bags);
};

struct RechargeSignUIFormState {
    static inline std::shared_ptr<Msg::S2CApplyRechargeSign> mRechargeSignData;
    static inline const VK_Base::SessionState Session{mRechargeSignData};

    static int32_t GetCurrentSign();  // days signed in this season
};

struct RechargeUIFormState {
    static inline std::shared_ptr<Msg::S2CGetFirstRecharge> mRechrgeData;
    static inline const VK_Base::SessionState Session{mRechrgeData};
};

struct PassUIFormState {
    static inline std::shared_ptr<Msg::S2CGetPassInfo> mPassData;
    static inline const VK_Base::SessionState Session{mPassData};
};

struct PoolUIFormState {
    static inline std::shared_ptr<Msg::S2CGetAllDrawCards> mAllCardsData;
    static inline std::shared_ptr<Msg::S2CGetNormDrawCards> mBiaoZunCardsData;
    static inline std::shared_ptr<Msg::S2CGetNormDrawCards> msNormDrawCardsData;  // of the pool that shows
    static inline const VK_Base::SessionState Session{mAllCardsData, mBiaoZunCardsData, msNormDrawCardsData};

    // When the change touches the items that summonings cost.
    static void CheckNeedUpdateRed(const Msg::OpItem& delta);
};

struct AuctionUIFormState {
    static inline std::shared_ptr<Msg::S2CGetAuctionInfo> mAuctionData;
    static inline std::shared_ptr<Msg::S2CGetAuctionHistory> mAuctionHistoryData;
    static inline std::vector<std::shared_ptr<Msg::AuctionItem>> mMyHistoryData, mSellHistoryData;
    static inline std::function<void()> mUpdateItem;  // set while the screen is open, like the next one
    static inline std::function<void(bool)> mUpdateItemRed;
    static inline const VK_Base::SessionState Session{mAuctionData, mAuctionHistoryData, mMyHistoryData,
                                                      mSellHistoryData};

    static void GetHisData(uint32_t type);  // asks the server for the history
};

}  // namespace VK_UI
