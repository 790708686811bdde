#pragma once

#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// The main city has reached a fifth level: what it gives, before and now.
class LvupUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    ENGINE_NESTED_ENUM(Bonus, int32_t, HeroAtk, HeroHp, RareAtk, RareHp, EpicAtk, EpicHp, LegendAtk, LegendHp)
    Bound<Button> m_db{this, "m_db"};
    Bound<Text> m_prelevel{this, "m_prelevel"};
    Bound<Text> m_level{this, "m_level"};
    Engine::BoundEnum<Text, Bonus> m_pre{this, "Mask/text/m_pre{0}"};
    Engine::BoundEnum<Text, Bonus> m_now{this, "Mask/text/m_{0}"};
};

// Another level: of the main city, or of the soul seal of the soldier whose id it is opened with.
class LvupNormalUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    void Rise(int32_t level, const Bound<SceneObject>& words);

    Bound<Button> m_db{this, "m_db"};
    Bound<SceneObject> m_textPanel{this, "m_textPanel"};
    Bound<SceneObject> m_HunYintextPanel{this, "m_HunYintextPanel"};
    Bound<Text> m_EffectText{this, "m_HunYintextPanel/Mask/NextLvPanel/m_EffectText"};
    Bound<Text> m_EffectText2{this, "m_HunYintextPanel/Mask/NextLvPanel/m_EffectText2"};
    Bound<Text> m_LvNum{this, "m_titlePanel/m_LvNum"};
    Bound<SceneObject> MainCityUpgrade{this, "MainCityUpgrade"};
    Bound<SceneObject> HunYinUpgrade{this, "HunYinUpgrade"};
};

}  // namespace VK_UI
