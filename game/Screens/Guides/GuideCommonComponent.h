#pragma once

#include "engine/Ecs/Entity.h"
#include "game/Framework/Timers/Timer.h"
#include "game/Screens/Guides/GuideAI.h"

namespace AI {

// What the tree of a guide may do to the battle. Parameters stand at its nodes; a mistake in them is logged, and the
// tree goes on.
class GuideCommonComponent final : public GuideActions {
public:
    // --- Who comes. The event "START_AI" (bool) lets them think and stops them again.
    void CreateSoldier(Board, Event, Node node);  // ID, COUNT, STOP_AI
    void CreateMonster(Board, Event, Node node);  // CONFIG, BOSS_POS_WARN, STOP_AI, INVISIBLE
    void CreateItem(Board, Event, Node node);     // CONFIG

    // --- The camera
    void CameraAction(Board, Event, Node node);  // CONFIG
    void CameraMove(Board, Event, Node node);    // POS: on from where it is
    void CameraRestore(Board, Event, Node);

    // --- The hero
    void RemoveSkill(Board board, Event, Node node);  // RemoveSkillID, of the tree
    void AddSkill(Board board, Event, Node node);     // AddSkillID, of the tree
    void HeroNoDie(Board, Event, Node);
    void SetHeroHp(Board, Event, Node);  // one point is left
    void SetMaxReviveNum(Board, Event, Node);

    // --- The screen
    void ShowUI(Board, Event, Node node);  // NAME
    void HideUI(Board, Event, Node node);
    void PlayStory(Board, Event, Node node);  // ID
    void LockOperate(Board, Event, Node);
    void UnlockOperate(Board, Event, Node);
    void ShowBattleRookieGuide(Board, Event, Node node);  // STEP
    void OpenAutoRevive(Board, Event, Node node);
    void CloseAutoRevive(Board, Event, Node node);

    // --- All units
    void StopAllAI(Board, Event, Node);  // but for the hero
    void RestoreAllAI(Board, Event, Node);
    void MonsterCanDrop(Board, Event, Node);
    void MonsterNoDrop(Board, Event, Node);
    bool RunSkill(Board, Event, Node node);  // ACTOR_NAME uses SKILL_ID once; its end posts the trigger of the node

    // --- Checks
    bool WaitRunSkill(Board, Event event, Node node);
    bool CheckMonsterDead(Board, Event event, Node node);  // ID
    bool IsFirstBattle(Board, Event, Node);                // he has won none so far
    bool HasExperience(Board, Event, Node);                // the hero, from this battle
    bool HasFallen(Board, Event, Node);                    // one of his soldiers, and he has feathers
    bool IsBossComing(Board, Event, Node);                 // or is there
    bool CheckFirstRevivePointIsZero(Board, Event, Node) { return true; }
    bool CheckExistIntData(Board, Event, Node node);  // KEY, VALUE: kept on the device
    void SaveIntData(Board, Event, Node node);

    void OnDestroy() override;

private:
    std::vector<Engine::Ref<Timer>> mTimerList;
};

}  // namespace AI
