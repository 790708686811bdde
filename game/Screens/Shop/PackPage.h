/*
 * Declares the page of gift packs and its item. The page keeps one list object and fills it with
 * the packs of the sub-page that is open, daily or event. Which one that is outlasts a Fill, so a
 * refresh doesn't throw the player back to the first tab.
 */
#pragma once

#include "game/Screens/Shop/ShopPage.h"

// Enough for the pointer below; the full type is needed only where its fields are read.
class PackageConfig;

namespace VK_UI {

// A gift pack of the shop, opened with its GiftBagInfo.
class ShopGiftUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Task<> Buy();

    // Stays null if the item was opened without a bag or the pack has no row.
    const PackageConfig* m_pack = nullptr;
    Bound<Button> m_Db{this, "m_Db"};
    Bound<Image> m_GiftImg{this, "m_Db/m_GiftImg"};
    Bound<Text> m_ItemName{this, "m_Db/m_ItemName"};
    Bound<Image> m_DIscount{this, "m_Db/m_DIscount"};
    Bound<Text> m_DIscountText{this, "m_Db/m_DIscount/m_DIscountText"};
    Bound<Text> m_limittext{this, "m_Db/m_limittext"};
    Bound<Text> m_time{this, "m_Db/m_time"};
    Bound<Text> m_Price{this, "m_Db/m_Price"};
    Bound<Image> m_Buyend{this, "m_Buyend"};
};

// Packs of each day, and those of an event.
class PackPage final : public ShopPage {
public:
    void OnInit(const Value& userdata) override;
    void Fill() override;
    void ShowDots() override;

private:
    enum class GiftType : uint8_t { eActivite, eday };
    void OpenGiftPage(GiftType type);
    // Runs by itself, so OpenGiftPage doesn't wait for the server.
    FreeTask<> SeeActivity(std::string info);

    GiftType mGurrentGiftType = GiftType::eday;
    Bound<Button> m_NormalGift{this, "m_NormalGift"};
    Bound<Button> m_ActivityGift{this, "m_ActivityGift"};
    Bound<SceneObject> m_ChooseNormalGift{this, "m_NormalGift/m_ChooseNormalGift"};
    Bound<SceneObject> m_ChooseActivityGift{this, "m_ActivityGift/m_ChooseActivityGift"};
    Bound<Image> m_NormalGiftRed{this, "m_NormalGift/m_NormalGiftRed"};
    Bound<Image> m_ActivityGiftRed{this, "m_ActivityGift/m_ActivityGiftRed"};
    Bound<SceneObject> m_Gifts{this, "m_Gifts"};
};

}  // namespace VK_UI
