/*
 * Declares a form that fills its reward display for a difficulty, with a dropdown among its nodes,
 * and a list item that holds one progress award row. Both reach the state of the run through their
 * second base, TrialRun.
 */
#pragma once

#include "engine/UI/Dropdown.h"
#include "game/Account/State/TrialRun.h"
#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// What the player gets for his progress on the island, by difficulty.
class TrialStepRewardUIForm final : public UIFormBase, public TrialRun {
public:
    void OnInit(const Value& userdata) override;

private:
    void UpdateReward(int32_t difficulty);

    Bound<Button> m_shut{this, "m_shut"};
    Bound<Button> m_close{this, "m_close"};
    Bound<Engine::Dropdown> m_Dropdown{this, "m_Dropdown"};
    Bound<Text> m_currentNum{this, "m_currentNum"};
    Bound<SceneObject> m_RewardContent{this, "m_RewardContent"};
};

// One of them, opened with its row.
class TrialStepRewardUIItem final : public UIFormBase, public TrialRun {
public:
    void OnInit(const Value& userdata) override;

private:
    void UpdateData();
    Task<> Take();

    // A plain pointer that keeps nothing alive, and null until a row has been handed over.
    const TrialProgressAwardConfig* m_row = nullptr;
    Bound<Text> m_info{this, "m_info"};
    Bound<SceneObject> m_Content{this, "m_Content"};
    Bound<Button> m_get{this, "m_get"};
    Bound<SceneObject> m_key{this, "m_key"};
    // The path leads through m_get, so this node vanishes together with the button.
    Bound<SceneObject> m_Award2Red{this, "m_get/m_Award2Red"};
};

}  // namespace VK_UI
