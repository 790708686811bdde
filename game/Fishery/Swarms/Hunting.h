#pragma once

#include "engine/Ecs/CommandBuffer.h"
#include "engine/Ecs/World.h"
#include "game/World/Animation/AnimationComponents.h"

// For those who hunt by themselves: they swim or run to their prey, strike, and look at it until they can strike again.
namespace Varnok {

enum class HuntStep { NoPrey, Waits, Follows, Strikes };
// `prey` may be forgotten. Whoever strikes does so by what the caller makes of it.
HuntStep Hunt(Engine::World& world, Engine::Entity self, Engine::Entity& prey, bool isReady, float rangeSqr,
              float turnSpeed);
// The way that it looks, not straight there.
void Approach(Engine::World& world, Engine::Entity self, Engine::Vector3 there);
void ShowStrike(Engine::CommandBuffer& commands, Engine::Entity self, AnimStateID animation);

}  // namespace Varnok
