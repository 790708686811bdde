#pragma once

#include "game/Screens/Trials/TrialGrid.h"

namespace VK_UI {

// A camp of enemies beside the player's own: who stands where, how strong both are, what helps them, what a victory
// brings and what the way costs. Opened with the id of its tile.
class TrialIslandMonsterInfoUIForm final : public UIFormBase, public TrialRun {
public:
    void OnInit(const Value& userdata) override;

private:
    FreeTask<> Load(uint32_t tile);
    void LoadSelfGrids();
    FreeTask<> GetMonsterData(uint32_t tile);
    void ShowRewards(const TrialMapConfig& tile);
    Task<> Fight();

    std::vector<Ref<TrialMonsterGridUIItem>> allGrids;
    std::vector<Ref<TrialGridUIItem>> allSelfGrids;
    Bound<SceneObject> m_grids_enemy{this, "m_grids_enemy"};
    Bound<SceneObject> m_grids_self{this, "m_grids_self"};
    Bound<Text> m_enemyZdl{this, "m_enemyZdl"};
    Bound<Text> m_selfZdl{this, "m_selfZdl"};
    Bound<SceneObject> m_effectContent{this, "m_effectContent"};
    Bound<SceneObject> m_rewardContent{this, "m_rewardContent"};
    Bound<Button> m_battleReady{this, "m_battleReady"};
    Bound<Text> m_tiliSpend{this, "m_battleReady/m_tiliSpend"};
    Bound<SceneObject> m_unreachableReady{this, "m_battleReady/m_unreachableReady"};
    Bound<Button> m_teamCheck{this, "m_teamCheck"};
    Bound<SceneObject> m_teamCheckRed{this, "m_teamCheck/m_teamCheckRed"};
    Bound<Button> m_soldierCheck{this, "m_soldierCheck"};
    Bound<Button> m_backButton{this, "m_backButton"};
};

// What helps the enemies, opened with its row.
class TrialSceneBuffUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<Image> m_buffImg{this, "m_buffImg"};
    Bound<Text> m_buffName{this, "m_buffName"};
    Bound<Text> m_buffInfo{this, "m_buffInfo"};
};

}  // namespace VK_UI
