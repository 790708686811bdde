#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/Core/Enum.h"
#include "engine/Core/Task.h"
#include "game/Framework/Data/Lifetime.h"
#include "game/Framework/Triggers/TriggerBus.h"

class PackageConfig;
namespace Msg {
class GiftBagInfo;
class RechargeCardInfo;
class S2CApplyFundInfo;
class S2CApplyRechargeSign;
class S2CGetAllRedInfo;
class S2CGetFirstRecharge;
class S2CGetPassInfo;
class S2CInitShop;
}  // namespace Msg

// What the shops know even while they are closed.
namespace VK_UI {

// The page on which another screen opens the shop.
ENGINE_ENUM(EOpenShopAction, int32_t, eNone = 0, eOpenSoliderShop = 1, eOpenActiveShop = 2, eOpenmNormal = 3,
            eOpenJingJi = 4, eOpenRechargeCard = 5)

// The player has paid for something, or got what is free like it.
inline constexpr AI::Event<> Bought{"RECHAGE_FINISH"};
inline constexpr AI::Event<> CardBought{"ON_BUY_RechargeCard"};
// What is on offer, and how often he may buy it.
inline constexpr AI::Event<> GiftsChanged{"UpdateShowGift"};
// What waits for him in the shop.
inline constexpr AI::Event<> ShopDuesChanged{"RechargeSignRed"};
inline constexpr AI::Event<> RechargeDaysChanged{"UpdataRechargeSign"};

struct ShopUIFormState {
    static inline std::shared_ptr<Msg::S2CInitShop>& mShopData = PerSession();
    static inline std::shared_ptr<Msg::S2CGetAllRedInfo>& msAllRedInfo = PerSession();
    static inline std::shared_ptr<Msg::S2CApplyFundInfo>& mS2CApplyFundInfo = PerSession();

    // How often the player has bought a good, as the limits count it.
    static int32_t GetNowBuyNum(int32_t id);
    static void CountPurchase(int32_t id, int32_t count);

    // Goods that an advert pays for have a red dot until the player has seen them once. The server remembers it.
    enum class EADType : int32_t { eShopAD = 0, eSpecialShopAD = 1 };
    static bool LookADItem(EADType type, int32_t id);
    static void NotifyLookedADItem(EADType type, const std::vector<int32_t>& ids);

    static bool IsFirstRecharge(int32_t recharge);                       // never bought before, so it brings more
    static std::shared_ptr<Msg::RechargeCardInfo> CardOf(int32_t card);  // null for one that he never had
    static bool IsActive(const Msg::RechargeCardInfo& card);
    static void KeepCard(const std::shared_ptr<Msg::RechargeCardInfo>& card);  // in place of what was known of it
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

    static std::shared_ptr<Msg::GiftBagInfo> Find(int32_t pack);  // null for one that isn't offered
    static uint32_t BoughtOf(int32_t pack);
    static int32_t LeftOf(const PackageConfig& pack);  // how many more he may buy; 0 for any number
    static void CountPurchase(int32_t pack);
    static bool IsNew(const Msg::GiftBagInfo& bag);  // neither bought nor over
    static Bags TakeNew(Bags& toShow);               // he may have found some of them in the hub and bought them
    // The event whose packs are on offer, as the server remembers that he has seen them; empty without one.
    static std::string EventKey();

    static void InitData();  // sorts mBags into the last four
    static void Update(const Bags& bags);
};

struct RechargeSignUIFormState {
    static inline std::shared_ptr<Msg::S2CApplyRechargeSign>& mRechargeSignData = PerSession();

    static int32_t GetSeason();       // that shows
    static int32_t GetCurrentSign();  // days signed in it
};

struct RechargeUIFormState {
    static inline std::shared_ptr<Msg::S2CGetFirstRecharge>& mRechrgeData = PerSession();
};

struct PassUIFormState {
    static inline std::shared_ptr<Msg::S2CGetPassInfo>& mPassData = PerSession();
};

}  // namespace VK_UI
