/*
 * Makes the 2D entity of an effect, lets the caller's callback record commands for it, carries
 * them out and tags the entity last.
 */
#include "game/DuveDez/Varnok/Effects/EntityEffectPool.h"

#include "game/DuveDez/Varnok/Entities/EntityCommonManager.h"

namespace Varnok {

Engine::Entity EntityEffectPool::CreateEffect(Key key, const Material2DAssistor::DynamicParameter& material,
                                              const Parameter& parameter,
                                              const Entity2DCreator::EntityCallback& callback) {
    Entity2DCreator::Parameter flat;
    flat.configID = parameter.configID;
    flat.dynamicMode = parameter.dynamicMode;
    flat.matrixParam = parameter.matrixParam;
    flat.layerParam = parameter.layerParam;
    const Engine::Entity effect = Entity2DCreator::CreateEntity(key, material, flat);
    // Without an entity the callback isn't called and nothing is tagged.
    if (effect.IsNull()) return effect;
    Engine::CommandBuffer commands;
    if (callback) callback(commands, effect);
    // The buffer is local, so what was recorded has to be played before the return.
    commands.Play(EntityWorldManager::World());
    EntityCommonManager::AddTag<EffectTag>(effect);
    return effect;
}

}  // namespace Varnok
