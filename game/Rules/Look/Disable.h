#pragma once

#include "engine/Ecs/Systems.h"

namespace Varnok {

struct StateCommandChangeTag {};  // it stops what it was told to do
struct StateCommandRevertTag {};  // and takes it up again

}  // namespace Varnok

namespace VK_Battle {

// A unit can do nothing until all of them have ended. Seconds.
struct DisableBuffer {
    static constexpr int BufferRoom = 1;
    float time = 0, timer = 0;
    bool isEnd = false;
};
struct DisableResistanceComponent {
    float value = 0;  // percent less; 100 or more: immune
};
struct DisableTag {};

// Battles don't run it: they stun by Varnok::DizzinessTag.
class DisableSystem final : public Engine::System {
    void Update(Engine::World& world) override;
};

}  // namespace VK_Battle
