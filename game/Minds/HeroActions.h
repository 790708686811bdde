#pragma once

#include "game/Minds/HeroPlayerAIManager.h"
#include "game/Minds/Skills/BaseSkill.h"

namespace Trellisk {

// What the trees of heroes may do.
class HeroActions : public Skill::BaseSkillComponent {
    using Board = Skill::BlackboardRef;
    using Event = Skill::EventData;
    using Node = Skill::NodeRef;
    using Later = Engine::Task<bool>;

public:
    // --- Conditions
    Later FindNearestEnemy(Board, Event, Node);
    Later FindEnemyComponent(Board, Event, Node);
    bool HeroCheckSelectSkill(Board, Event, Node);           // there is NO skill to use
    bool CheckMovingSkill(Board, Event, Node);               // none that he can use as he walks
    bool CheckCDAttackRangeNoMoveSkill(Board, Event, Node);  // there IS one for which he stops
    bool CheckHasMovingSkill(Board, Event, Node);
    bool CheckHasNoCanMovingSkill(Board, Event, Node);
    bool CheckCurrentSkill(Board, Event, Node);

    // --- Deeds
    void AginCheckSelectSkill(Board board, Event event, Node node) { HeroCheckSelectSkill(board, event, node); }
    void RunSkill(Board, Event, Node node);  // ends its node when the skill has ended
    void SkillAttackBegin(Board board, Event, Node);
    void IdleComponent(Board, Event, Node);
    void BreakAIComponent(Board, Event, Node) {}

private:
    bool HasSkill(bool canMoveWhenAttack) const;
    void Show(int32_t row, float seconds) const;
    bool FacesEnemy() const;

    Engine::Ref<AITIME::AITimer> m_blow;  // until it has been shown
};

// Nobody steers the heroes of an arena.
class ArenaHeroActions final : public HeroActions {
public:
    bool MoveToTargetComponent(Skill::BlackboardRef, Skill::EventData, Skill::NodeRef);  // he is still on his way
};

}  // namespace Trellisk
