#pragma once
// In reserve: for skills that go on while the player clicks.

#include "engine/Ecs/Systems.h"

namespace Varnok {

// Something that a skill does again and again while the player clicks on targets. Times are seconds.
struct SkillBehaviorComponent {
    int32_t behaviorID = 0, parameterID = 0;
    float intervalTime = 0;
    float elapsedTime = 0;  // since the last time; a click beside all targets makes the next one count at once
    Engine::Entity entity{};

    // Whether it is time.
    bool CheckTime(float delta);
    void ResetTime() { elapsedTime = 0; }
    void MaxTime() { elapsedTime = 100000; }
};

// For CommonLogicGroup. No list has it.
class SkillClickResponseSystem final : public Engine::System {
    void Create(Engine::World& world) override;
    void Update(Engine::World& world) override;
};

}  // namespace Varnok
