/*
 * Registers AnimFrameAuthoring with the engine and bakes each one into its entity, with animTime
 * as the total and animID as the row, then marks the entity for debugging and logs its index.
 */
#include "game/Rules/Look/AnimFrameAuthoring.h"

#include "engine/Core/Class.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Scenes/DebugComponents.h"

namespace Varnok {
namespace {

ENGINE_REGISTER(AnimFrameAuthoring, Authoring);

const Engine::Baker<AnimFrameAuthoring> AnimFrameBaker([](const AnimFrameAuthoring& from, Engine::World& world,
                                                          Engine::Entity to) {
    world.Add(to, AFPropertyTotalComponent{from.animTime});
    world.Add(to, AFPropertyRowComponent{static_cast<float>(from.animID)});
    EntityDebugManager::Set(to);
    LogManager::Info("AnimFrameBaker set debug: " + std::to_string(to.Index));
});

}  // namespace
}  // namespace Varnok
