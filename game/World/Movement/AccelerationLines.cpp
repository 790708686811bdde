/*
 * Lets the base speeds of entities drift at a rate drawn for each. The baker copies the authored
 * limits into a component; the system then draws one number for moving and one for turning, and
 * Drift applies them. The seed contains no time, so an entity keeps its rates while its index and
 * place stay the same.
 */
#include "game/World/Movement/AccelerationLines.h"

namespace Varnok {
namespace {

using Engine::Entity, Engine::Vector2, Engine::World;

ENGINE_REGISTER(AccelerationLineAuthoring, Authoring);
const Engine::Baker<AccelerationLineAuthoring> s_baker([](const AccelerationLineAuthoring& from, World& world,
                                                          Entity to) {
    world.Add(to, AccelerationLineComponent{from.moveIncrement, from.turnIncrement, from.moveRange, from.turnRange});
});

// From 0 to below 1; the same for the same seed.
float Draw(uint32_t& seed) {
    seed ^= seed << 13;
    seed ^= seed >> 17;
    seed ^= seed << 5;
    // The shift leaves 23 bits, which a float holds exactly, so the result can't round up to 1.
    return static_cast<float>(seed >> 9) * 0x1p-23f;
}

// With increments 1 to 3 and a draw of 0.5 the rate is 2. The range is checked before the step, so
// with a limit of 5 and a delta of 0.1, 4.9 becomes 5.1 and then stays.
void Drift(float& speed, Vector2 increment, Vector2 range, float draw, float delta) {
    const float rate = increment.x + draw * (increment.y - increment.x);
    if ((rate < 0 && speed > range.x) || (rate > 0 && speed < range.y)) speed += rate * delta;
}

}  // namespace

void AccelerationLineSystem::Update(World& world) {
    world.EachParallel(m_drifting,
                       [delta = world.Delta()](Engine::Place at, Entity entity, const AccelerationLineComponent& line,
                                               SpeedComponent& speed) {
                           // The 1 keeps index 0 at place 0 from giving seed 0, for which Draw
                           // would return nothing but 0.
                           uint32_t seed = static_cast<uint32_t>(at.Index + entity.Index + 1) * 167160769;
                           const float move = Draw(seed), turn = Draw(seed);
                           Drift(speed.baseMove, line.moveIncrement, line.moveRange, move, delta);
                           Drift(speed.baseTurn, line.turnIncrement, line.turnRange, turn, delta);
                       });
}

}  // namespace Varnok
