#pragma once

#include "game/Screens/UIFormBase.h"
#include "game/Tables/Config/Ids.h"

namespace VK_UI {

ENGINE_ENUM(EShopType, int32_t, eNone = 0, eTeQuan = 1, eDiamond = 2, eLimit = 3, eWelfare = 4, eResource = 5,
            eFund = 6)

// A page of the shop, as a panel of its form.
class ShopPage : public UIFormBase {
public:
    // When it comes to show, and after each change.
    virtual void Fill() = 0;
    // The red dots on it.
    virtual void ShowDots() {}
    // What its goods cost.
    virtual int32_t Currency() const { return ItemId::Diamonds; }
};

}  // namespace VK_UI
