#pragma once

#include "game/Screens/Shop/ShopPage.h"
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

    void Choose(EShopItemType type) { mNowChoosedItemType = type; }

private:
    EShopItemType mNowChoosedItemType = EShopItemType::eActivity;

    struct SubPage {
        SubPage(UIFormBase* form, const std::string& name, EShopItemType type)
            : Type(type),
              Tab(form, "m_" + name),
              Mark(form, "m_" + name + "/m_Choose" + name),
              Red(form, "m_" + name + "/m_" + name + "Red") {}
        const EShopItemType Type;
        Bound<Button> Tab;
        Bound<SceneObject> Mark, Red;
    };
    std::array<SubPage, 9> mSubPages{SubPage(this, "Activity", EShopItemType::eActivity),
                                     {this, "Normal", EShopItemType::eExchange},
                                     {this, "SoldierCoin", EShopItemType::eSoldierExchange},
                                     {this, "Friend", EShopItemType::eFriendship},
                                     {this, "BattlePass", EShopItemType::eBattlePass},
                                     {this, "PlayMode", EShopItemType::e3V3Item},
                                     {this, "Trial", EShopItemType::eAdventure},
                                     {this, "JJC", EShopItemType::eJingJiChang},
                                     {this, "BaoZhu", EShopItemType::eBaoZhu}};
    Bound<SceneObject> m_ActivityContent{this, "m_ActivityContent"};
};

}  // namespace VK_UI
