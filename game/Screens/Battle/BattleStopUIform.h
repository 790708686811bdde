#pragma once

#include "game/Screens/Battle/BattleWindow.h"
#include "game/Tables/Config/SerializationConfigBase.h"

class LuckConfig;
class SoldierConfig;

namespace VK_UI {

// The battle stands still, except for a battle royale, and the player sees what he has gathered in it. He goes on, or
// gives up. Opened with true, from a result, he only looks.
class BattleStopUIform : public BattleWindow {
public:
    void OnInit(const Value& userdata) override;

protected:
    virtual std::vector<const SoldierConfig*> Army() const;  // a head for each
    virtual std::string LeaveQuestion() const;
    virtual void GiveUp() const;

private:
    using Occupation = VK_Base::Occupation;
    void LoadSoldierArea();
    void LoadLuckArea();
    void LoadSkillArea();
    void LoadAttributeEnhancementArea();
    bool LoadOcpData();
    void LuckMaskShow(const LuckConfig& luck);
    void AskToGiveUp();

    Bound<Text> m_Title{this, "Sheet/Title"};
    Bound<SceneObject> m_heroLevelArea{this, "m_heroLevelArea"};
    Bound<Text> m_herolevel{this, "m_herolevel"};
    Bound<Button> m_checkTrialqh{this, "m_checkTrialqh"};
    Engine::BoundEnum<Text, Occupation> m_Num{
        this, "soliderPanel/m_{0}Num", {Occupation::Special, Occupation::Null, Occupation::Max}};
    Engine::BoundEnum<SceneObject, Occupation> m_Scroll{
        this, "soliderPanel/m_{0}List", {Occupation::Special, Occupation::Null, Occupation::Max}};
    Bound<SceneObject> m_Luck{this, "luckPanel/m_LuckList"};
    Bound<SceneObject> m_NoLuck{this, "luckPanel/m_NoLuck"};
    Bound<SceneObject> m_Skills{this, "m_skillPanel/m_SkillList"};
    Bound<SceneObject> m_NoSkills{this, "m_skillPanel/m_NoSkills"};
    Bound<SceneObject> m_Attributes{this, "dataPanel/m_AttributeList"};
    Bound<SceneObject> m_NoAttributes{this, "dataPanel/m_NoAttributes"};
    Bound<SceneObject> m_OcpData{this, "dataPanel/m_OcpData"};
    Bound<Button> m_luckMask{this, "m_luckMask"};
    Bound<SceneObject> m_luckCard{this, "m_luckMask/m_luckCard"};
    Bound<Button> m_SoldierDetail{this, "m_SoldierDetail"};
    Bound<Button> m_continue{this, "m_continue"};
    Bound<Button> m_giveup{this, "m_giveup"};
    Bound<Button> m_CLose{this, "m_CLose"};
};

}  // namespace VK_UI
