#pragma once

#include "game/Account/State/PoolState.h"
#include "game/Screens/UIFormBase.h"
#include "game/Tables/Messages/S2CGetNormDrawCards.h"

class PoolConfig;

namespace VK_UI {

// What a number of summonings in a pool brings besides, once for each of up to three slots.
struct ExtraReward {
    ENGINE_NESTED_ENUM(EExtRewardType, int32_t, eNone = 0, eSelect = 2)  // eSelect: the player chooses among a tier

    int32_t Slot = 0;
    EExtRewardType Type = {};
    int32_t Draws = 0, Tier = 0;

    bool IsTaken(const Msg::S2CGetNormDrawCards& pool) const;
    bool CanTake(const Msg::S2CGetNormDrawCards& pool) const;
    static std::vector<ExtraReward> Of(int32_t pool);
};

// What a pool has besides summonings: extra rewards, or a wish, or the days until it ends.
class PoolRewardUIGroup final : public UIFormBase, PoolUIFormState {
public:
    void UpdateReward();
    void ShowRewardRed(int32_t rewardID, bool show) { SetShow(m_red[rewardID], show); }
    void ShowSelectShenHuaRed(bool show) { SetShow(m_SelectRed, show); }

    Call Changed;  // the pool

private:
    void ShowSlot(const ExtraReward& extra);
    void SelectReward(const ExtraReward& extra);
    Task<> GetExtReward(int32_t rewardID, int32_t poolGroupID);
    void ChooseWish();
    bool ShowWish(int32_t poolGroupID);
    FreeTask<> SetWish(int32_t poolGroupID);

    Bound<SceneObject> m_reward{this, "m_reward"};
    Bound<Button> m_rewardDes{this, "m_reward/m_rewardDes"};
    Bound<Text> m_rewardNum{this, "m_reward/m_rewardNum"};
    Bound<SceneObject> m_RewardDes{this, "m_RewardDes"};
    Bound<SceneObject> m_RelicRewardDes{this, "m_RelicRewardDes"};
    Engine::BoundList<SceneObject> m_RewardItem{this, "m_reward/m_RewardItem{0}", 1, 3};
    Engine::BoundList<Button> m_Rare{this, "m_reward/m_Rare{0}", 1, 3};
    Engine::BoundList<SceneObject> m_Num{this, "m_reward/m_Num{0}", 1, 3};  // the player chooses
    Engine::BoundList<Text> m_poolNum{this, "m_reward/m_poolNum{0}", 1, 3};
    Engine::BoundList<SceneObject> m_red{this, "m_reward/m_red{0}", 1, 3};
    Engine::BoundList<SceneObject> m_AlreadyGet{this, "m_reward/m_AlreadyGet{0}", 1, 3};
    Bound<Button> m_Select{this, "m_Select"};
    Bound<Image> m_soldier{this, "m_Select/m_soldier"};
    Bound<SceneObject> m_SelectRed{this, "m_Select/m_SelectRed"};
    Bound<SceneObject> m_restDay{this, "m_restDay"};
    Ref<AI::Timer> m_clock;
    Bound<Text> m_lastDayNum{this, "m_restDay/m_lastDayNum"};
};

}  // namespace VK_UI
