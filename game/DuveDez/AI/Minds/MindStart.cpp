/*
 * Makes an actor, runs a tree on it and ties the unit's data to that tree's blackboard; when the
 * tree doesn't start, the actor is destroyed again, so a null result leaves nothing behind.
 */
#include "game/DuveDez/AI/Minds/MindStart.h"

#include "engine/Core/Format.h"
#include "game/BaseHot/Actors/ActorManager.h"
#include "game/DuveDez/AI/Skills/AIManager.h"

namespace AI {

Engine::Ref<Logic::Actor> StartMind(const Engine::Ref<Skill::BaseAIData>& data, UnitID id,
                                    const ActorAIComponent::SceneObject& tree, const std::string& name) {
    const auto actor = AIManager::CreateActor(data, id);
    const std::string description = Engine::Format("[{0}:{1}] {2}", actor->id(), actor->type(), name);
    const auto mind = ActorAIComponent::RunAI(actor, tree, data, {}, description);
    if (!mind) {
        Logic::ActorManager::Instance->DestoryActor(actor);
        return {};
    }
    // The blackboard belongs to the running mind, so it can't be set any earlier.
    data->mBlackboard = mind->mBlackboard;
    data->mBlackboard->SetDataValue("EXT_INFO", description);
    return actor;
}

}  // namespace AI
