#pragma once

#include "game/Rules/Items/ChestRewards.h"
#include "game/Screens/Battle/BattleWindow.h"

namespace VK_UI {

// A thing of the battlefield, and how many of it.
class ChestRewardUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;  // an Engine::Vector2Int: the row and the count
private:
    Bound<Image> m_ItemIcon{this, "m_ItemIcon"};
    Bound<Text> m_num{this, "m_num"};
    Bound<Text> m_name{this, "m_name"};
};

// A chest offers a fight and shows what it is worth. Opened with a VK_Battle::ChallengeUIData.
class ChestMonsterUIForm final : public BattleChoice {
public:
    void OnInit(const Value& userdata) override;
    bool WaitsItsTurn() const override { return true; }

private:
    Bound<Text> m_name{this, "titleBg/m_name"};
    Bound<Image> m_icon{this, "head/m_icon"};
    Bound<Text> m_skilltext{this, "db/m_skilltext"};
    Bound<Text> m_time{this, "db/m_time"};
    Bound<SceneObject> m_item{this, "m_item"};
    Bound<Button> m_Accept{this, "m_Accept"};
    Bound<Button> m_Reject{this, "m_Reject"};
};

// The fight is over. Opened with a VK_Battle::ChallengeRewardData.
class ChestMonsterRewardUIForm final : public BattleChoice {
public:
    void OnInit(const Value& userdata) override;
    bool WaitsItsTurn() const override { return true; }

private:
    Bound<SceneObject> m_item{this, "m_item"};
    Bound<Button> m_shut{this, "m_shut"};
};

// What the hero has learnt from a chest. Opened with the ids of the skills.
class SkillChestUIForm final : public BattleChoice {
public:
    void OnInit(const Value& userdata) override;
    bool WaitsItsTurn() const override { return true; }

private:
    Bound<SceneObject> m_SkillContent{this, "m_SkillContent"};
    Bound<Button> m_closeBg{this, "m_closeBg"};
};

}  // namespace VK_UI
