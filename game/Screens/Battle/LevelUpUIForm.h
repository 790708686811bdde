#pragma once

#include "game/Screens/Battle/BattleWindow.h"
#include "game/Screens/Battle/CardDraw.h"

class SkillConfig;
class SoldierConfig;

namespace VK_UI {

// One of a row of points, lit or not. Opened with a bool.
class BoolPointUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<SceneObject> m_IsTrue{this, "m_IsTrue"};
};

// A card that the player may take. Opened with a std::shared_ptr<LevelCard>.
class LevelUpCardUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    Bound<Button> invokeButton{this, "m_Db"};

private:
    void ShowRank(::Rank rank);  // as the frame
    void ShowSoldier(const SoldierConfig& soldier, const std::string& words, int32_t count);
    void ShowSkill(const SkillConfig& skill, const SoldierConfig* owner);
    void ShowSkillOccupation(int32_t soldier);
    void ShowLessons(int32_t soldier);

    Bound<Image> m_Db{this, "m_Db"};
    Bound<Text> m_SoldierName{this, "m_Db/m_SoldierName"};
    Bound<Text> m_OccupationName{this, "m_Db/m_OccupationName"};
    Bound<Text> m_Desc{this, "m_Db/m_Desc"};
    Bound<Image> m_CardType{this, "m_Db/m_CardType"};
    Bound<Image> m_CardItemImg{this, "m_CardContent/m_CardItemImg"};
    Bound<Image> m_SkillIcon{this, "m_CardContent/m_SkillIcon"};
    Bound<Text> m_Amount{this, "m_CardContent/m_Amount"};
    Bound<SceneObject> m_SkillSoldier{this, "m_CardContent/m_SkillSoldier"};
    Bound<Image> m_SkillSoldierIcon{this, "m_CardContent/m_SkillSoldier/m_SkillSoldierIcon"};
    Bound<SceneObject> m_Recommond{this, "m_Recommond"};
    // How often his soldiers have learned something in this battle, of how often they can.
    Bound<SceneObject> m_BoolPointContent{this, "m_CardContent/m_BoolPointContent"};
    // What his soldiers do together, once the player has made them strong.
    Bound<SceneObject> m_skillpage{this, "m_skillpage"};
    Bound<Image> m_skill_icon{this, "m_skillpage/m_skill_icon"};
    Bound<Text> m_skillName{this, "m_skillpage/m_skillName"};
    Bound<Text> m_skillType{this, "m_skillpage/m_skillType"};
    Bound<Text> m_skillDes{this, "m_skillpage/m_skillDes"};
    Bound<Text> m_op_num{this, "m_skillpage/m_op_num"};
    Bound<Image> m_op_icon{this, "m_skillpage/m_op_icon"};
    Bound<Button> m_SoldierDes{this, "m_SoldierDes"};
};

// The hero has risen a level: the player takes one of three cards. It opens again for each further level. Opened with
// anything, as the mini battle does, it offers first soldiers, for no level.
class LevelUpUIForm final : public BattleChoice {
public:
    static void Offer();  // unless it is open

    void OnInit(const Value& userdata) override;
    void OnClose(const Value& userdata) override;

private:
    void ForgetWaiting() override;
    void TakeLevel();
    LevelCards Teach();
    void ShowWhatHeHas();
    void ShowSelectCard(const LevelCards& cards);
    void Take(const LevelCards& cards);
    static bool RollMiracle();
    void Refresh();

    LevelCards m_Cards;
    bool isMiracleMagic = false, m_IsLesson = false, m_IsChosen = false;
    Bound<SceneObject> m_titleBg{this, "m_titleBg"};
    Bound<SceneObject> m_CardSelet{this, "m_CardSelet"};
    Bound<SceneObject> m_MiracleMagic{this, "m_MiracleMagic"};
    Bound<Button> m_MiracleMagicSelectAll{this, "m_MiracleMagicSelectAll"};
    Bound<SceneObject> m_LevelUpUIFormRookieGuide{this, "m_LevelUpUIFormRookieGuide"};
    Bound<Text> m_Hint{this, "m_LevelUpUIFormRookieGuide/m_Hint"};
    Bound<SceneObject> m_SkillContent{this, "m_SkillContent"};
    Bound<SceneObject> m_SoldierLayout{this, "m_SoldierLayout"};
    Bound<Button> m_Summon{this, "m_Summon"};
    Bound<Button> m_RefreshButton{this, "m_RefreshButton"};
    Bound<Text> m_RefreshTime{this, "m_RefreshButton/m_RefreshTime"};
    Bound<SceneObject> m_EpicText{this, "m_EpicText"};
    Bound<SceneObject> m_LegendText{this, "m_LegendText"};
    Bound<SceneObject> m_GiveUpMiracleMigic{this, "m_GiveUpMiracleMigic"};
    Bound<Button> m_TrueGiveUp{this, "m_GiveUpMiracleMigic/m_TrueGiveUp"};
    Bound<Button> m_FalseGiveUp{this, "m_GiveUpMiracleMigic/m_FalseGiveUp"};
};

}  // namespace VK_UI
