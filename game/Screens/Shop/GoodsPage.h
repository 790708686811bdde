#pragma once

#include "game/Screens/Shop/ShopPage.h"
#include "game/Screens/Widgets/Tabs.h"
#include "game/Tables/Config/Economy/ShopConfig.h"

namespace VK_UI {

// Lists goods, those that are sold out last. A press on one sells it.
class GoodsList {
public:
    static void Show(UIFormBase& page, const Engine::Ref<Engine::SceneObject>& list, EShopItemType type);
    static void ShowDots(const Engine::Ref<Engine::SceneObject>& list);
};

// Goods for what the player has earned, on sub-pages by kind.
class GoodsPage final : public ShopPage {
public:
    void OnInit(const Value& userdata) override;
    void Fill() override;
    void ShowDots() override;
    int32_t Currency() const override;

    void Choose(EShopItemType type) { m_kinds.Mark(type); }  // for the next Fill

private:
    static PageTabs<EShopItemType>::Row Tab(EShopItemType type, const std::string& name) {
        return {type, {"m_" + name, "m_" + name + "/m_Choose" + name, {}, "m_" + name + "/m_" + name + "Red"}};
    }
    PageTabs<EShopItemType> m_kinds{
        this,
        {Tab(EShopItemType::eActivity, "Activity"), Tab(EShopItemType::eExchange, "Normal"),
         Tab(EShopItemType::eSoldierExchange, "SoldierCoin"), Tab(EShopItemType::eFriendship, "Friend"),
         Tab(EShopItemType::eBattlePass, "BattlePass"), Tab(EShopItemType::e3V3Item, "PlayMode"),
         Tab(EShopItemType::eAdventure, "Trial"), Tab(EShopItemType::eJingJiChang, "JJC"),
         Tab(EShopItemType::eBaoZhu, "BaoZhu")}};
    Bound<SceneObject> m_ActivityContent{this, "m_ActivityContent"};
};

}  // namespace VK_UI
