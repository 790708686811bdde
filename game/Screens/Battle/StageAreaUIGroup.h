#pragma once

#include "engine/UI/Slider.h"
#include "game/Screens/UIFormBase.h"
#include "game/Tables/Config/Battle/SpawnConfiguration.h"

class MonsterConfig;
namespace Varnok {
struct HealthComponent;
}

namespace VK_UI {

// A stage of the level on the bar. It lights up when the battle has come so far.
class LevelNodeItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;  // a LevelNodeConfiguration
    void OnUpdate() override;

private:
    Bound<SceneObject> m_NomalPoint{this, "m_NomalPoint"};
    Bound<SceneObject> m_Elite{this, "m_Elite"};
    Bound<SceneObject> m_BossIconDb{this, "m_BossIconDb"};
    Bound<Image> m_BossIcon{this, "m_BossIconDb/m_BossIcon"};
    Engine::BoundList<SceneObject> m_ON{this, "m_ON{0}", 1, 2};
    LevelNodeConfiguration m_LevelNodeConfiguration;
    bool m_IsOn = false;
};

// How far the battle has come, or how much life its boss has left.
class StageAreaUIGroup final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void OnUpdate() override;

    void LevelNodeInit(const std::vector<LevelNodeConfiguration>& nodes);
    void Reset();  // the boss has gone: back to the stages, if the level has any
    void UpdateBossHp(int32_t id, const Varnok::HealthComponent& hp);

private:
    static constexpr float Length = 840;  // of the bar
    std::string Words(const MonsterConfig& boss, const Varnok::HealthComponent& hp, bool limitless) const;

    float m_LastTime = 0;
    int32_t msLimitlessBossMaxHp = 1;  // of one layer, for a boss who has life without end
    int32_t m_Shown = 0;               // whose picture and name
    Bound<Engine::Slider> m_LevelNodeSlider{this, "m_LevelNodeSlider"};
    Bound<SceneObject> m_BOSS{this, "m_BOSS"};
    Bound<Image> m_hp_bg{this, "m_BOSS/m_hp_bg"};
    Bound<Engine::Slider> m_BOSSHPSilder{this, "m_BOSS/m_BOSSHPSilder"};
    Bound<Image> m_Fill{this, "m_BOSS/m_BOSSHPSilder/m_Fill"};
    Bound<Text> m_BossName{this, "m_BOSS/m_BossName"};
    Bound<Image> m_BossImage{this, "m_BOSS/m_BossImage"};
};

}  // namespace VK_UI
