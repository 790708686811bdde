#pragma once

#include "game/Screens/RedDots/RedDot.h"
#include "game/Screens/Shop/ShopPage.h"
#include "game/Tables/Config/Economy/PackageConfig.h"
#include "game/Tables/Config/Economy/RechargeConfig.h"
#include "game/Tables/Config/Economy/ShopConfig.h"

// Where something waits in the shop.
namespace VK_UI::RedDots {

extern const RedDot<> ShopRed;               // anywhere
extern const RedDot<EShopType> ShopPageRed;  // on a page

extern const RedDot<const RechargeCardConfig*> SpecialCardFreeBuyRed;  // a card for nothing
extern const RedDot<const RechargeCardConfig*> TaskSpecialCardReward;  // what a card brings today
extern const RedDot<> RechargeSign;                                    // the sign-in for holders of cards
extern const RedDot<> FreePackRed;                                     // a pack of the day that costs nothing
extern const RedDot<> GiftRed;                                         // packs of an event that he hasn't seen
extern const RedDot<> WaterGoRed;                                      // a wish
extern const RedDot<const ShopConfig*> ShopItemRed;                    // a free good
extern const RedDot<EShopItemType> ResourceShopPage;
inline constexpr EShopItemType ResourcePagesWithDots[] = {EShopItemType::eActivity, EShopItemType::eExchange,
                                                          EShopItemType::eSoldierExchange, EShopItemType::eFriendship};
extern const RedDot<FundConfig::FundType> FundTypeRed;
extern const RedDot<FundConfig::FundType, int32_t> FundTake;  // of a phase

}  // namespace VK_UI::RedDots
