#pragma once

#include "engine/UI/Slider.h"
#include "game/Screens/UIFormBase.h"
#include "game/Tables/Config/Maps/BossChallengeConfig.h"

class MonsterConfig;

namespace VK_UI {

// A boss on his ground.
void ShowBoss(UIFormBase& form, const Engine::Ref<Engine::Image>& ground, const Engine::Ref<Engine::Image>& figure,
              const BossChallengeConfig& boss);

// How hard he is: of nodes for all levels, from 0 on, the one for his shows.
void ShowLevel(const Engine::Ref<Engine::SceneObject>& levels, int32_t level);

// The same as an item. Opened with the level.
class BossChallengeType final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<SceneObject> m_BossType{this, "m_BossType"};
};

// What the player has done to a boss.
struct BossViewData {
    const BossChallengeConfig* mConfig = nullptr;
    uint64_t Damage = 0;  // the most in one battle

    // Of his life, or of what the last reward asks for when he can't be beaten. More than 1 is possible.
    float Share() const;
};

// A boss in the list of all.
class BossChallengeUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<Image> m_Background{this, "m_Background"};
    Bound<Image> m_bossImg{this, "m_bossImg"};
    Bound<SceneObject> m_current{this, "m_current"};
    Bound<Button> m_Circle{this, "m_Circle"};
    Bound<Engine::Slider> m_Ring{this, "m_Circle/m_Ring"};
    Bound<Text> m_Share{this, "m_Circle/m_Share"};
    Bound<Text> m_name{this, "m_name"};
    Bound<Text> m_text{this, "m_text"};
    Bound<Button> m_BossDes{this, "m_BossDes"};
};

// A boss whose ranking can be chosen. Opened with a BossBattleInfo.
class BossChallengeHead final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

    Bound<Button> mHead{this, "m_head"};
    Bound<Image> mChoose{this, "m_ChooseBoss"};

private:
    Bound<Image> m_head{this, "m_head"};
    Bound<Text> m_name{this, "m_name"};
    Bound<Text> m_nameChoose{this, "m_ChooseBoss/m_nameChoose"};
};

// A reward for damage, and how near the player is to it.
struct BossRewardData {
    const BossChallengeConfig* Boss = nullptr;
    BossChallengeConfig::Step Step;
    uint64_t Damage = 0;   // that the player has done
    bool IsTaken = false;  // maybe when it asked for less

    bool IsReached() const { return IsTaken || Damage >= Step.Damage; }
    int32_t Percent() const;
};
std::vector<BossRewardData> StepsOf(const BossChallengeConfig& boss, uint64_t damage);

class BossStepRow : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

protected:
    virtual std::string Goal(const BossRewardData& step) const = 0;

private:
    Bound<SceneObject> m_getReward{this, "m_getReward"};
    Bound<Text> m_progress{this, "m_progress"};
    Bound<Engine::Slider> m_Slider{this, "m_Slider"};
    Bound<Text> m_ProgressNum{this, "m_ProgressNum"};
    Bound<SceneObject> m_Shadow{this, "m_Shadow"};
};
class BossChallengeStepUIItem final : public BossStepRow {  // after a battle
    std::string Goal(const BossRewardData& step) const override;
};
class BossChallengeOutStepUIItem final : public BossStepRow {  // in the list of a boss
    std::string Goal(const BossRewardData& step) const override;
};

// The rewards of one boss. Opened with a BossViewData.
class BossStepRewardUIForm final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<Button> m_shut{this, "m_shut"};
    Bound<Button> m_shutDialog{this, "m_AllBoss/m_shutDialog"};
    Bound<SceneObject> m_RewardContent{this, "m_AllBoss/m_StepScrollView/m_RewardContent"};
};

}  // namespace VK_UI
