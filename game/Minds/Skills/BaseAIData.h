#pragma once

#include "engine/Core/OrderedMap.h"
#include "engine/Ecs/Entity.h"
#include "game/Framework/BehaviourTree/ActorAIComponent.h"

namespace Skill {

class BaseSkill;

std::string NameOf(Engine::Entity entity);  // for the log: "Entity(12:1)"

// What the mind of a unit knows: its entity, its tree, and its skills.
class BaseAIData : public Engine::Counted, public AI::IAIData {
public:
    Engine::Entity mOwnerEntity;
    Engine::Ref<Trellisk::Blackboard> mBlackboard;                   // of its own tree; each skill has another one
    Engine::OrderedMap<int32_t, Engine::Ref<BaseSkill>> mSkillList;  // by skill
    Engine::Ref<BaseSkill> mCurrentUseSkill;

    // The actor of a unit has the version and the index of its entity.
    static UnitID IdOf(Engine::Entity entity) { return {entity.Version, static_cast<uint64_t>(entity.Index)}; }
    UnitID ActorID() const override { return IdOf(mOwnerEntity); }
    void OnStop() override;  // ends all its skills
    virtual void OnDie() {}

    Engine::Entity GetTarget() const;
    // How near it goes to its target.
    virtual float GetMoveTargetRange() const;
    float GetMoveTargetRangeSq() const { return GetMoveTargetRange() * GetMoveTargetRange(); }

    void RestartAI(AI::ActorAIComponent::AIFinishCall finishCall = {});
    void StopAI();
};

}  // namespace Skill
