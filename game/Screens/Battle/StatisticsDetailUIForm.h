#pragma once

#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// What one kind of unit has done in the battle. Opened with a shared StatisticsDetail.
class StatisticsUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<SceneObject> m_Soldier{this, "m_Soldier"};
    Bound<Text> m_Name{this, "m_Name"};
    Bound<SceneObject> m_Best{this, "m_Best"};
    Bound<Text> m_Count{this, "m_Count"};
    Bound<Text> m_Score{this, "total/m_Score"};
    Bound<Text> m_Time{this, "total/m_Time"};
    Bound<Text> m_Num{this, "atk/m_Num"};
    Bound<Text> m_AverageAtk{this, "atk/m_AverageAtk"};
    Bound<Text> m_Defense{this, "defense/m_Defense"};
    Bound<Text> m_AverageDefense{this, "defense/m_AverageDefense"};
    Bound<Text> m_Heal{this, "heal/m_Heal"};
    Bound<Text> m_Control{this, "control/m_Control"};
    Bound<Text> m_kill{this, "kill/m_kill"};
};

// All of them, the best first.
class StatisticsDetailUIForm final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<Button> m_CloseDb{this, "m_CloseDb"};
    Bound<Button> m_CloseButton{this, "m_CloseButton"};
    Bound<SceneObject> m_DamageContent{this, "m_DamageContent"};
};

}  // namespace VK_UI
