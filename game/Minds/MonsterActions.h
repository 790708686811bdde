#pragma once

#include "game/Minds/MonsterAIData.h"
#include "game/Minds/Skills/BaseSkill.h"

namespace MonsterAI {

// What the trees of monsters may do.
class MonsterActions final : public Skill::BaseSkillComponent {
    using Board = Skill::BlackboardRef;
    using Event = Skill::EventData;
    using Node = Skill::NodeRef;
    using Later = Engine::Task<bool>;

public:
    // --- Conditions
    bool GuardCheck(Board, Event, Node);  // it does NOT stand guard
    bool CheckIsMain(Board, Event, Node);
    bool CheckCanMoveSkill(Board, Event, Node);
    bool CheckSelectSkill(Board, Event, Node);  // there is NO skill to use
    Later FindEnemyComponent(Board, Event, Node);

    // --- Deeds
    bool InitMonster(Board board, Event, Node);
    bool MoveToTargetComponent(Board, Event, Node);  // false when there is nobody to go for
    void MatrixMoveToTarget(Board, Event, Node);     // with all others behind
    void StopMove(Board, Event, Node);
    bool AnnounceSkill(Board board, Event event, Node node);  // false for ordinary ones
    void RunSkill(Board, Event, Node node);                   // ends its node when the skill has ended
    void StrikeFinish(Board, Event, Node);                    // the end of a monster that has stormed by
    void IdleComponent(Board, Event, Node) {}
    void BreakAIComponent(Board, Event, Node) {}

private:
    Engine::Ref<MonsterAIData> AIData() const { return Engine::Cast<MonsterAIData>(MainData()); }
};

}  // namespace MonsterAI
