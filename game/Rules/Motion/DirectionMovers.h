#pragma once

#include "engine/Ecs/Systems.h"
#include "engine/Ecs/Transforms.h"

// What moves or turns by a direction that it carries. No list has the systems of this header, which are for battles in
// space: attach them to PreTransformGroup.
namespace Varnok {

// A rule that rests while the game does, and leaves out what may not move.
class MoverSystem : public Engine::System {
protected:
    explicit MoverSystem(const Engine::Query& moving);
    virtual void Move(Engine::World& world, float delta) = 0;
    const Engine::Query m_moving;

private:
    void Create(Engine::World&) override { Require(m_moving); }
    void Update(Engine::World& world) final {
        if (world.Delta() > 0) Move(world, world.Delta());
    }
};

// Turns this part of the way to a direction; more than 1 goes beyond it.
void TurnTowards(Engine::Quaternion& rotation, Engine::Vector3 direction, float part);

struct MoveDirectionComponent {
    Engine::Vector3 direction{};  // its length counts, too
};
class MoveDirectionSystem final : public MoverSystem {
public:
    MoveDirectionSystem();

private:
    void Move(Engine::World& world, float delta) override;
};

struct MoveTurnComponent {
    Engine::Vector3 direction{};
};
class MoveTurnSystem final : public MoverSystem {
public:
    MoveTurnSystem();

private:
    void Move(Engine::World& world, float delta) override;
};

// With MoveForwardTag.
class MoveForwardSystem final : public MoverSystem {
public:
    MoveForwardSystem();

private:
    void Move(Engine::World& world, float delta) override;
};

}  // namespace Varnok
