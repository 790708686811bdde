#pragma once

#include "game/Minds/Skills/BaseSkill.h"
#include "game/Minds/Soldiers/SoldierAIManager.h"

namespace Trellisk {

// What the trees of soldiers call by name, and thus by these spellings. Each answer decides how the tree goes on.
class SoldierActions final : public Logic::tComponent {
public:
    using Board = Skill::BlackboardRef;
    using Event = Skill::EventData;
    using Node = Skill::NodeRef;
    using Done = Engine::Task<bool>;

    // --- Enemies and skills
    Done FindEnemyComponent(Board, Event, Node);
    // Whether there is no skill to use; the first one answers the other way round.
    bool CheckCDAttackRangeNoMoveSkill(Board, Event, Node);
    bool CheckSelectSkill(Board, Event, Node);
    bool CheckMovingSkill(Board, Event, Node);                   // who walks only takes what he can use so
    bool CheckCanUseSkillMovingOrOnStoping(Board, Event, Node);  // the same while the hero stands; who waits goes there
    bool AginCheckSelectSkill(Board, Event, Node);               // always true
    bool SelectOnceSkillDoWhenAIStart(Board, Event, Node);
    bool CheckHasMovingSkill(Board, Event, Node);
    bool CheckHasNoCanMovingSkill(Board, Event, Node);
    bool CheckCurrentSkill(Board, Event, Node);
    bool CheckTargetAndSkill(Board, Event, Node);  // the target is in its reach
    bool CheckTargetNearHero(Board, Event, Node);  // so that a soldier may go for it
    bool RunSkill(Board, Event, Node);             // ends the node when the skill has ended
    bool CheckRunRushSkill(Board, Event, Node);
    bool BreakNowAIAndRunRushSkilll(Board, Event, Node);
    bool RunMassSkill(Board, Event, Node);
    bool BreakAIComponent(Board, Event, Node) { return true; }

    // --- Ways. Those that walk are asked again and again, until they answer false.
    bool InitSoldier(Board, Event, Node);
    bool IdleComponent(Board, Event, Node);
    bool CheckFollowRangeInside(Board, Event, Node);
    bool CheckPlayerMoved(Board, Event, Node);
    bool MoveToHeroBefore(Board, Event, Node);
    bool MoveToHero(Board, Event, Node);
    bool MoveToHeroEnd(Board, Event, Node);
    bool MoveToTargetComponent(Board, Event, Node);
    bool MoveToFollowPosition(Board, Event, Node);
    bool RandomMove(Board, Event, Node);
    bool RestoreAnimation(Board, Event, Node);

private:
    SoldierAIManager::SoldierAIData& Mine() const;
    Engine::Entity Unit() const { return Mine().mOwnerEntity; }
    bool Choose(const Board& board, bool mustWalk);
    bool GoToWaitPoint() const;  // true when it is there
};

}  // namespace Trellisk
