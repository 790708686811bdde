/*
 * Bakes the authored animation time and row into the components that the shader reads, and hands
 * the entity to the debug manager.
 */
#include "game/DuveDez/VK_Battle/Look/AnimFrameAuthoring.h"

#include "engine/Core/Class.h"
#include "game/DotsBase/LogManager.h"
#include "game/DuveDez/Varnok/Effects/ShaderProperties.h"
#include "game/DuveDez/Varnok/World/DebugComponents.h"

namespace Varnok {
namespace {

ENGINE_REGISTER(AnimFrameAuthoring, Authoring);

// Nothing calls this by name: constructing the object at program start hands the function over.
const Engine::Baker<AnimFrameAuthoring> AnimFrameBaker([](const AnimFrameAuthoring& from, Engine::World& world,
                                                          Engine::Entity to) {
    world.Add(to, AFPropertyTotalComponent{from.animTime});
    world.Add(to, AFPropertyRowComponent{static_cast<float>(from.animID)});
    EntityDebugManager::Set(to);
    LogManager::Info("AnimFrameBaker set debug: " + std::to_string(to.Index));
});

}  // namespace
}  // namespace Varnok
