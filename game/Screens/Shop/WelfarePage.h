#pragma once

#include "game/Screens/Shop/ShopPage.h"

namespace VK_UI {

// Goods for little, and for adverts; and the way to the wishing spring.
class WelfarePage final : public ShopPage {
public:
    void OnInit(const Value& userdata) override;
    void Fill() override;
    void ShowDots() override;
    int32_t Currency() const override { return ItemId::Copper; }

private:
    FreeTask<> AskForWishes();
    void ShowWishes();

    Bound<SceneObject> m_AdContent{this, "m_AdContent"};
    Bound<Button> m_GotoWish{this, "m_GotoWish"};
    Bound<Text> m_AdNum{this, "m_GotoWish/m_AdNum"};
    Bound<Image> m_WishRed{this, "m_GotoWish/m_WishRed"};
};

}  // namespace VK_UI
