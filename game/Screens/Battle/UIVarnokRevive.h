/*
 * Declares two forms of the battle screen: the button that revives soldiers, and the counter of
 * the living and of the whole army. The first owns the SoldierRevival that holds the rules and
 * lends it out through Revival(); its other fields are widgets and the values drawn last.
 */
#pragma once

#include "engine/UI/Slider.h"
#include "game/Rules/Managers/SoldierRevival.h"
#include "game/Screens/UIFormBase.h"

namespace Varnok {

// Brings fallen soldiers back, and shows at what price.
class UIVarnokRevive final : public VK_UI::UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void OnUpdate() override;
    void OnDestroy() override;

    void HandleReviveClick();
    SoldierRevival& Revival() const { return *m_Revival; }

private:
    void ShowSacrifice();

    // Made together with the form and never exchanged, so a reference from Revival() is good for
    // as long as the form lives.
    const Ref<SoldierRevival> m_Revival = Engine::Make<SoldierRevival>();
    std::pair<SoldierRevival::Offer, int32_t> m_Shown = {SoldierRevival::Offer::Points, -1};  // with its price
    // No number of points is expected to be -1, so the first update writes the text.
    int32_t m_ShownPoints = -1;

    Bound<Button> m_ReviveButton{this, "m_ReviveButton"};
    Bound<Button> m_AutoButton{this, "m_AutoButton"};
    Bound<SceneObject> m_AutoOn{this, "m_AutoButton/m_AutoOn"};
    Bound<SceneObject> m_AutoOff{this, "m_AutoButton/m_AutoOff"};
    Bound<Text> m_GrowthText{this, "m_ReviveButton/m_GrowthText"};
    Bound<Engine::Slider> m_GrowthImage{this, "m_ReviveButton/m_GrowthImage"};
    // One node for each offer, found by the name of the enum value; OnUpdate shows the one that
    // matches.
    Engine::BoundEnum<SceneObject, SoldierRevival::Offer> m_Offer{this, "m_ReviveButton/m_{0}"};
    Bound<Text> m_RedText{this, "m_ReviveButton/m_RedText"};
    Bound<SceneObject> m_RedTip{this, "m_RedTip"};
    Bound<Image> mWaitJiXianProcess{this, "m_ReviveButton/m_Wait/mWaitJiXianProcess"};
};

// How many soldiers live, and how many there are with the fallen.
class UIVarnokSoldierNumber final : public VK_UI::UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void OnDestroy() override;

private:
    void Refresh();
    Bound<Text> m_Alive{this, "m_Alive"};
    Bound<Text> m_Sum{this, "m_Sum"};
};

}  // namespace Varnok
