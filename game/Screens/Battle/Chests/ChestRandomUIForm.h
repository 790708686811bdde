#pragma once

#include "game/Rules/Items/ChestRewards.h"
#include "game/Screens/Battle/BattleWindow.h"

namespace VK_UI {

// One of the things that may be in the chest. Opened with a VK_Battle::ChestRandomUIData::Reward.
class ChestRandomUIItem final : public UIFormBase {
public:
    using Reward = VK_Battle::ChestRandomUIData::Reward;
    void OnInit(const Value& userdata) override;

    void SetSelectedState(bool isSelected) { SetShow(m_choose, isSelected || m_isEnd); }
    void Stay();  // a light has ended here

    Reward Holds{};

private:
    bool m_isEnd = false;
    Bound<SceneObject> m_choose{this, "m_choose"};
    Bound<SceneObject> m_won{this, "m_won"};
    Bound<Image> m_ItemRank{this, "m_ItemRank"};
    Bound<Image> m_ItemIcon{this, "m_ItemIcon"};
    Bound<Text> m_num{this, "m_num"};
    Bound<Text> m_name{this, "m_name"};
};

// Lights run around the things of a chest, one for each that the hero gets, and end on them. Then they fall out of it.
// Opened with a VK_Battle::ChestRandomUIData.
class ChestRandomUIForm final : public BattleChoice {
public:
    void OnInit(const Value& userdata) override;
    bool WaitsItsTurn() const override { return true; }

private:
    struct Light {
        size_t At = 0;
        size_t Left = 0, All = 0;  // steps
        double Next = 0;           // when it goes on
    };
    void Start();
    void Run();
    void ShowLights();
    void Finish();

    VK_Battle::ChestRandomUIData m_data;
    std::vector<Ref<ChestRandomUIItem>> itemList;
    std::vector<Light> m_lights;
    Ref<AI::Timer> m_run;
    Bound<Text> m_name{this, "titleBg/m_name"};
    Bound<SceneObject> m_content{this, "m_content"};
    Bound<SceneObject> m_effect{this, "m_effect"};
    Bound<Button> m_recive{this, "m_recive"};
};

}  // namespace VK_UI
