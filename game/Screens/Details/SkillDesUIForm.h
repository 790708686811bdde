#pragma once

#include "game/Screens/UIFormBase.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"

class StarConfig;

namespace VK_UI {

// What a skill does. Opened with its boxed row, or with the star of a soldier that brings it.
class SkillDesUIForm final : public UIFormBase {
public:
    struct SkillUpData {
        const ::SkillConfig* SkillConfig = nullptr;
        const ::StarConfig* StarConfig = nullptr;
        bool showUp = false;  // the soldier has just got that star
    };
    void OnInit(const Value& userdata) override;
    static void Open(const SkillConfig& skill) { VKUIManager::Open<SkillDesUIForm>(UIScene::OutSide, Boxed(&skill)); }

private:
    void Describe(const SkillConfig& skill);

    Bound<Button> m_db{this, "m_db"};
    Bound<Button> m_ShutBtn{this, "m_ShutBtn"};
    Bound<Image> m_SkillIcon{this, "m_SkillIcon"};
    Bound<Text> m_nametext{this, "m_nametext"};
    Bound<Text> m_leveltext{this, "m_leveltext"};
    Bound<Text> m_typetext{this, "m_typetext"};
    Bound<Text> m_cdtime{this, "m_cdtime"};
    Bound<SceneObject> m_upText{this, "m_upText"};
    Bound<Text> m_Desc{this, "m_Desc"};
    Bound<SceneObject> m_db2{this, "m_db2"};  // the numbers of the skill
    Engine::BoundList<Text> m_Num{this, "m_db2/m_Num{0}", 1, 8};
    Bound<SceneObject> m_db3{this, "m_db3"};  // the star
    Bound<Text> m_StarLevel{this, "m_db3/m_StarLevel"};
    Bound<Text> m_Des{this, "m_db3/m_Des"};
};

// A skill that a soldier has from a star on.
struct SkillUnlockInfo {
    const SkillConfig* skillConfig = nullptr;
    int32_t unlockStarLevel = 0, nowStarLevel = 0;
};

// A skill with its name; a tap describes it.
class SkillItem : public UIFormBase {
protected:
    void Show(const SkillConfig& skill);

private:
    Bound<Image> m_Icon{this, "m_SkillIcon"};
    Bound<Button> m_SkillIcon{this, "m_SkillIcon"};
    Bound<Text> m_skillname{this, "m_skillname"};
};
// Opened with its boxed row, or a SkillUnlockInfo.
class SkillIconUIItem final : public SkillItem {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<SceneObject> m_Aidlock{this, "m_Aidlock"};
    Bound<Text> m_lockText{this, "m_lockText"};
};

// With a sentence about what it does. Opened with its boxed row.
class SkillTextUIItem final : public SkillItem {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<Text> m_skilldes{this, "m_skilldes"};
};

}  // namespace VK_UI
