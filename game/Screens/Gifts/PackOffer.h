#pragma once

#include "game/Screens/UIFormBase.h"

class PackageConfig;

namespace VK_UI {

// A window for one gift pack, opened with its GiftBagInfo. It closes when the offer ends.
class PackOffer : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    bool WaitsItsTurn() const override { return true; }  // several may be new

protected:
    virtual void ShowPack(const PackageConfig&) {}
    virtual void Bought() {}

    Bound<Button> m_buy{this, "m_buy"};

private:
    Task<> Buy(const PackageConfig* pack);

    Bound<Button> m_shut{this, "m_shut"};
    Bound<Button> m_close{this, "m_close"};
    Bound<Text> m_name{this, "m_name"};
    Bound<Text> m_Discount{this, "m_Discount"};
    Bound<Text> m_time{this, "m_time"};
    Bound<SceneObject> m_ItemPanel{this, "m_ItemPanel"};
    Bound<Text> m_price{this, "m_buy/m_price"};
};

// A pack that came with a level of the city.
class GiftCityUIForm final : public PackOffer {
    void ShowPack(const PackageConfig& pack) override;
    void Bought() override { Close(); }

    Bound<Image> m_titleImage{this, "m_titleImage"};
};

// A pack for a soldier who has just joined.
class GiftSoldierUIForm final : public PackOffer {
    void ShowPack(const PackageConfig& pack) override;
    void Bought() override { Close(); }

    Bound<Image> m_Soldier{this, "m_Soldier"};
};

// What is in a pack, with a word on each thing.
class GiftDesUIForm final : public PackOffer {
    void ShowPack(const PackageConfig& pack) override;
};

// What comes with new soldiers, when the player is back from where he has got them. It waits while all screens close.
void WelcomeNewSoldiers(bool withPacks = true);

}  // namespace VK_UI
