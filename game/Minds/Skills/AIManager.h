#pragma once

#include "game/Minds/Skills/BaseSkill.h"

namespace AI {

// Gives skills to units and takes them away, lets units use them, and finds their minds. Failures are logged. Main
// thread only.
class AIManager {
    using Entity = Engine::Entity;
    using Actor = Engine::Ref<Logic::Actor>;

public:
    using FinishCall = ActorAIComponent::AIFinishCall;

    // An actor for a unit, which can use skills. It also becomes the owner's, under another identity, to host more.
    static Actor CreateActor(const Engine::Ref<Skill::BaseAIData>& data, UnitID id);
    // A mind that does nothing by itself: the unit uses skills when it is told to.
    static Engine::Ref<Skill::BaseAIData> CreatePlainMind(Entity entity);
    static Actor FindActor(Entity entity);
    // Null for who has none. A monster that waits for its mind gets it now.
    static Engine::Ref<Skill::BaseAIData> FindAIData(Entity entity, bool bShowLog = true);
    static Actor CheckAndStartMonsterAI(Entity entity);

    // False when the unit can't get it: nothing of it stays. Who has the skill keeps it.
    static bool AddSkill(Entity entity, const SkillConfig& skillConfig, bool bNeedPriorityRun = false,
                         bool bRunOnce = false);
    // For a hero, on an actor of its own: he uses it beside all others.
    static bool AddTgSkill(Entity entity, const SkillConfig& skillConfig, bool bNeedPriorityRun = false,
                           bool bRunOnce = false);
    static void RemoveSkill(Entity entity, const SkillConfig& skill);
    static void RemoveAllSkill(Entity entity);
    // For a mind that was stopped, and its skills with it: those that act by themselves begin anew. After a rest all
    // cool-downs are over.
    static void RestartSkills(const Skill::BaseAIData& mind, bool isRested);

    // Now, whatever the unit does; it goes on afterwards. A skill that it hasn't got, it has for this once. The
    // callback comes in any case, and tells whether there was something to use.
    static bool RunOnceSkill(Entity entity, int32_t skillID, FinishCall finishCall = {});
    static bool SetSummonSkillTag(Entity entity, int32_t skillID);

    // The monster fights for the player from now on, with life by its attack, in percent.
    static void ChangeMonsterToFriend(Entity monsterEntity, int32_t hpByatkRate, Engine::Vector4 color,
                                      Entity parentSkillEntity);

    // The next actor that hosts skills.
    static inline int32_t skillEntityIndex = 1000, skillEntityVersion = -1;

private:
    static Engine::Ref<Skill::BaseSkill> Attach(const Actor& actor, const SkillConfig& skillConfig,
                                                bool bNeedPriorityRun, bool bRunOnce);
};

}  // namespace AI
