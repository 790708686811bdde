#pragma once

#include "game/Framework/Triggers/TriggerBus.h"
#include "game/Minds/MonsterAIData.h"
#include "game/World/Records/LifeMarks.h"

namespace VK_UI {

// What a guard says as it is woken.
struct GuardTalkNiceData {
    std::string talkImg, infoKey, titleName;
    float duringTime = 0;
    Engine::Vector2 imgOffset{};
    float imgScale = 1;
};
inline constexpr AI::Event<GuardTalkNiceData> GuardTalk{"UPDATE_SKILL_TALK_ACTIVE_G"};

}  // namespace VK_UI

namespace MonsterAI {

// A monster that has waited for its mind is in view now.
inline constexpr AI::Event<VK_Battle::DeadEventData> WaitStartAITrigger{"START_MONSTER_AI"};

// Gives monsters their minds. Those that appear far out of view get theirs when they have come nearer, and those of the
// dead go on in the next ones of their kind. Main thread only.
class MonsterAIManager {
public:
    using Entity = Engine::Entity;
    using Actor = Engine::Ref<Logic::Actor>;

    // False when there is no such tree. Without a name it is that of the monster's row.
    static bool CreateMonsterAI(int32_t id, Entity monsterEntity, StateMode aiState,
                                const std::shared_ptr<MatrixData>& matrixData, bool bNeedCheckWait,
                                const std::string& aiName = {});
    // It takes part in the crowd.
    static void CreateOrcaAgent(Entity monster, int32_t id);
    // A guard that nobody has hurt yet.
    static bool IsGuarding(Entity monster);

    static void RefreshAI();
    static void StopAllAI();
    static void ClearMonsterAI(Entity entity);  // keeps the mind for the next one of its kind
    static void Destroy(Entity monster);        // and this not
    static void ClearAllAI();
    static void Forget();  // all but the minds that think

private:
    static bool Reuse(const MonsterConfig& row, Entity monster);
    static void InitMonsterState(Entity monster, const Engine::Ref<MonsterAIData>& aiData,
                                 const std::shared_ptr<MatrixData>& matrixData);
    static void Watch(const MonsterConfig& row, Entity guard);
    static void Unwatch(Entity guard);
};

}  // namespace MonsterAI
