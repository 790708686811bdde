#pragma once

#include "game/Screens/UIFormBase.h"
#include "game/Tables/Config/Economy/PackageConfig.h"

namespace VK_UI {

using Packs = std::vector<const PackageConfig*>;
Packs PacksOf(PackageConfig::PackType type, int32_t soldier = 0);

// A pack with what is in it, its price, and how often it may still be bought. It is opened with its row.
class gift_buy_item final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    void Show();
    Task<> Buy();
    const PackageConfig* m_pack = nullptr;
    Bound<Text> m_giftName{this, "m_giftName"};
    Bound<SceneObject> m_goods{this, "m_goods"};
    Bound<SceneObject> m_discount{this, "m_discount"};
    Bound<Text> m_discountText{this, "m_discount/m_discountText"};
    Bound<Text> m_limit{this, "m_limit"};
    Bound<Button> m_buy1{this, "m_buy1"};
    Bound<SceneObject> m_diamond{this, "m_buy1/m_diamond"};
    Bound<Text> m_price{this, "m_buy1/m_price"};
    Bound<SceneObject> m_red{this, "m_buy1/m_red"};
    Bound<SceneObject> m_black{this, "m_black"};
};

// Packs that the player can buy, one below the other.
class PackList final : public UIFormBase {
public:
    static bool Waits(const Packs& packs);  // one of them is free, or costs diamonds that he has
    void Show(Packs packs) { FillItems<gift_buy_item>(m_gift_list, std::move(packs)); }

private:
    Bound<SceneObject> m_gift_list{this, "m_gift_list"};
};

}  // namespace VK_UI
