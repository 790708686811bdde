#pragma once

#include "game/Screens/Trials/TrialGrid.h"

namespace VK_UI {

// The camp before a battle: who stands where, who waits in the bag, and what luck and helpers there are. Two alike who
// meet become one with a star more.
class TrialIslandReadyUIForm final : public UIFormBase, public TrialRun {
public:
    void OnInit(const Value& userdata) override;

private:
    FreeTask<> Load();
    void Refresh();  // once the player's hand is empty, and all that he has moved has arrived
    void ShowCamp();
    void ShowBag(bool bag);
    void LoadLuckArea();
    void UpdateAidSkill();
    void Listen(TrialUnitItem& item);
    // Where the dragged unit would join another one.
    void ShowUpgrades(const Unit& dragged);
    FreeTask<> Drop(TrialUnitItem& item, uint32_t place);

    // What somebody with a new star may learn, and then what the star is worth
    void LoadCard();
    Task<> CloseCard(uint32_t enhancement);
    void ShowNewStar();

    bool m_isHolding = false, m_isOld = false;
    int32_t m_moves = 0;  // of which the server hasn't told yet
    std::vector<Ref<TrialGridUIItem>> allGrids;
    Bound<SceneObject> m_grids{this, "m_grids"};
    Bound<Text> m_Power{this, "m_Power"};
    Bound<Button> m_byylBtn{this, "m_byylBtn"};
    Bound<SceneObject> m_byyl_show{this, "m_byylBtn/m_byyl_show"};
    Bound<Button> m_yyqyBtn{this, "m_yyqyBtn"};
    Bound<SceneObject> m_yyqy_show{this, "m_yyqyBtn/m_yyqy_show"};
    Bound<SoldierBagTag> m_bagArena{this, "m_bagArena"};
    Bound<SceneObject> m_soldierContent{this, "m_bagArena/m_soldierContent"};
    Bound<SceneObject> m_luckArena{this, "m_luckArena"};
    Bound<SceneObject> m_luckContent{this, "m_luckArena/m_luckContent"};
    Bound<SceneObject> m_aidSkillContent{this, "m_aidSkillContent"};
    Bound<Button> m_soldierCheck{this, "m_soldierCheck"};
    Bound<Button> m_backButton{this, "m_backButton"};
    Bound<SceneObject> m_LevelUpUIForm{this, "m_LevelUpUIForm"};
    Bound<SceneObject> m_CardSelet{this, "m_LevelUpUIForm/m_CardSelet"};
    Bound<Button> m_luckMask{this, "m_luckMask"};
    Bound<SceneObject> m_luckCard{this, "m_luckMask/m_luckCard"};
};

}  // namespace VK_UI
