#pragma once

#include "game/World/Effects/EffectPoolManager.h"

// Effects of the default pool. Without a name or a pool nothing happens.
namespace Varnok::PoolEffects {

void Borrow(const std::string& name, const EffectPool::PreActivated& setUp);
void Show(const std::string& name, Engine::Vector3 place, bool mute = false);
void Revert(Engine::SceneObject& object);

}  // namespace Varnok::PoolEffects
