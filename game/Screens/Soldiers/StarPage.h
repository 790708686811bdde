#pragma once

#include "engine/UI/ScrollView.h"
#include "engine/UI/Slider.h"
#include "game/Screens/UIFormBase.h"

class StarConfig;

namespace VK_UI {

// A star that brings more than numbers. Opened with its row.
class StarMilestoneUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<Image> m_Icon{this, "m_Icon"};
    Bound<Button> m_Button{this, "m_Icon"};
    Bound<SceneObject> m_lock{this, "m_lock"};
    Bound<Text> m_Star{this, "m_Star"};
    Bound<Text> m_What{this, "m_What"};
};

// What a soldier has with a number of stars. Opened with the row.
class StarEffectUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<Text> m_StarLevel{this, "m_StarLevel"};
    Bound<Text> m_Des{this, "m_Des"};
    Bound<SceneObject> m_Complete{this, "m_Complete"};
    Bound<SceneObject> m_SkillArea{this, "m_SkillArea"};
    Bound<Image> m_skillimg{this, "m_SkillArea/m_skillimg"};
    Bound<Button> m_SkillButton{this, "m_SkillArea/m_skillimg"};
    Bound<Text> m_SkillName{this, "m_SkillArea/m_SkillName"};
    Bound<Text> m_StarSkillDes{this, "m_SkillArea/m_StarSkillDes"};
};

// What each star gives, ten at a time. Hidden until it is opened.
class StarListUIGroup final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void Open(int32_t soldier);

private:
    void ShowPage(int32_t page);
    int32_t m_soldier = 0, m_page = 0;
    Bound<Engine::ScrollView> m_starContent{this, "m_starContent"};
    Bound<Text> m_CurrentPage{this, "m_CurrentPage"};
    Bound<Button> m_NextPage{this, "m_NextPage"};
    Bound<Button> m_LastPage{this, "m_LastPage"};
    Bound<Button> m_closeStarup{this, "m_closeStarup"};
};

// A task that a soldier has, had or will have. Opened with the row.
class StarTaskUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<Text> m_task{this, "m_task"};
    Bound<SceneObject> m_reward{this, "m_reward"};
    Bound<SceneObject> m_shadow{this, "m_shadow"};  // done
};
class StarTaskUIGroup final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void Open(int32_t soldier);

private:
    Bound<Engine::ScrollView> m_task{this, "m_task"};
    Bound<Button> m_close{this, "m_close"};
    Bound<Button> m_db{this, "m_db"};  // beside the list
};

// A page of the soldier's screen: his stars and the next one, and his task.
class StarPage final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void Show(int32_t soldier);
    void Celebrate();  // a star that he has just got
    std::function<void(int32_t soldier)> OnRaised;

private:
    Task<> RaiseStar();
    Task<> TakeReward();
    void ShowNext();
    void ShowTask();

    int32_t m_soldier = 0;
    Bound<Text> m_starCount{this, "m_starCount"};
    Bound<Engine::Slider> m_starProgress{this, "m_starProgress"};
    Bound<SceneObject> m_Milestones{this, "m_Milestones"};
    Bound<SceneObject> m_LastEffect{this, "m_LastEffect"};
    Bound<SceneObject> m_ItemBoxUIItem{this, "m_ItemBoxUIItem"};  // what the next star costs
    Bound<Button> m_LvupBtn{this, "m_LvupBtn"};
    Bound<SceneObject> m_LvupRed{this, "m_LvupBtn/m_LvupRed"};
    Bound<Button> m_LvMax{this, "m_LvMax"};
    // The task
    Bound<SceneObject> m_StarTaskDetail{this, "m_StarTaskDetail"};  // the way to all of them
    Bound<Text> m_TaskDes{this, "m_TaskDes"};
    Bound<Engine::Slider> m_Slider{this, "m_Slider"};
    Bound<Text> m_SummonNum{this, "m_Slider/m_SummonNum"};
    Bound<SceneObject> m_ItemArea{this, "m_ItemArea"};
    Bound<Button> m_StarTaskComplete{this, "m_StarTaskComplete"};
    Bound<SceneObject> m_MissionAllComplete{this, "m_MissionAllComplete"};
};

}  // namespace VK_UI
