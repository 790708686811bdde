#pragma once

#include "engine/UI/ScrollView.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// Attack and health that a soul seal gives to heroes, and to soldiers of the three ranks.
class SoulSealBonus final : public UIFormBase {
public:
    // Hidden without one.
    void Show(const std::optional<VK_Base::Data::AccountInfo::HunYin>& bonus);
    static void Write(const VK_Base::Data::AccountInfo::HunYin& bonus, const Ref<Text>& attack,
                      const Ref<Text>& health);

private:
    Bound<Text> m_AllEffectText{this, "m_AllEffectText"};
    Bound<Text> m_AllEffectText2{this, "m_AllEffectText2"};
};

// A page of the soldier's screen: his soul seal, which makes the whole army stronger.
class SoulSealPage final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void Show(int32_t soldier);

private:
    Task<> Raise();

    int32_t m_soldier = 0;
    Bound<Text> m_MainDesLv{this, "m_MainDesLv"};
    Bound<Text> m_NextLevelNeedText{this, "m_NextLevelNeedText"};
    Panel<SoulSealBonus> m_Now{this, "m_Now"};
    Bound<SceneObject> m_NextTitle{this, "NextTitle"};
    Panel<SoulSealBonus> m_Next{this, "m_Next"};
    Bound<SceneObject> m_Panel{this, "m_Panel"};  // what the next level costs
    Bound<Button> m_Lvup{this, "m_Lvup"};
    Bound<SceneObject> m_LvupRed{this, "m_Lvup/m_LvupRed"};
    Bound<Button> m_ShuXingPanel{this, "m_ShuXingPanel"};
};

// All levels of a soldier's soul seal. Opened with his id.
class HunYinDetailUIForm final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<Button> m_shutDetail{this, "m_shutDetail"};
    Bound<Button> m_close1{this, "m_close1"};
    Bound<Engine::ScrollView> m_detai_content{this, "m_detai_content"};
};
class HunYinDetailUIItem final : public UIFormBase {
public:
    struct Level {
        int32_t Soldier = 0, Number = 0, Stars = 0;
    };
    void OnInit(const Value& userdata) override;

private:
    Bound<Text> m_Leveltext{this, "m_Leveltext"};
    Bound<Text> m_tiaojianText{this, "m_tiaojianText"};
    Panel<SoulSealBonus> m_City{this, "m_City"};
};

}  // namespace VK_UI
