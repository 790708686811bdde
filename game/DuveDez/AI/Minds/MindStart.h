#pragma once

#include "game/DuveDez/AI/Skills/BaseAIData.h"

namespace AI {

// An actor that thinks by the tree from the next frame on, and can use skills; null when the tree doesn't start. `name`
// is that of the unit, for the log.
Engine::Ref<Logic::Actor> StartMind(const Engine::Ref<Skill::BaseAIData>& data, UnitID id,
                                    const ActorAIComponent::SceneObject& tree, const std::string& name);

}  // namespace AI
