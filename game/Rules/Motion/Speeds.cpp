/*
 * Turns requests for a change of speed into the current speed of a unit. SpeedAdjustSystem empties
 * the request buffer: lasting changes go into the SpeedComponent, timed ones into four buffers by
 * kind. SpeedBufferSystem adds the frame's delta to their time, SpeedSystem combines the valid
 * ones with the base speeds, and SpeedBufferClearSystem throws out the rest. The buffers are the
 * shared state, and all four systems rest while delta isn't positive.
 */
#include "engine/Ecs/Systems.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"

// The speed of a unit in a frame: requests are handed on, those for a time grow older, and what holds makes the speed.
namespace Varnok {
namespace {

using Engine::Query, Engine::World;
using Requests = Engine::Buffer<SpeedAdjustBufElement>;
using Accels = Engine::Buffer<SpeedAccelBufElement>;
using Decels = Engine::Buffer<SpeedDecelBufElement>;
using MoveFixes = Engine::Buffer<SpeedFixMoveBufElement>;
using TurnFixes = Engine::Buffer<SpeedFixTurnBufElement>;

// The common part of the queries below; each system adds its own conditions to the result. An
// entity needs all four buffers to match, though they may be empty.
Query Timed() {
    return Engine::All<SpeedAccelBufElement, SpeedDecelBufElement, SpeedFixMoveBufElement, SpeedFixTurnBufElement>()
        .None<RemoveTag>();
}

class SpeedAdjustSystem final : public Engine::System {
    // Ghosts and the dying don't match, so their requests stay in the buffer instead of being
    // cleared.
    const Query m_asked = Timed().All<SpeedComponent, SpeedAdjustBufElement>().None<GhostTag, DieTag>();

    void Create(World&) override { Require(m_asked); }
    void Update(World& world) override {
        if (!(world.Delta() > 0)) return;
        world.EachParallel(m_asked, [](SpeedComponent& speed, Requests requests, Accels accels, Decels decels,
                                       MoveFixes moveFixes, TurnFixes turnFixes) {
            for (const auto& [mode, valid, value, duration] : requests) {
                // A lasting change is applied at once and leaves no entry that could run out.
                if (valid == SpeedAdjustValid::Permanent) speed.PermanentAdjust(mode, value);
                if (valid != SpeedAdjustValid::Time || !(duration > 0)) continue;
                // Rates must be positive, while fixed amounts may also be negative. A timed
                // MoveFix of -2 for 3 seconds becomes {0, 3, -2}; the 0 is the time that has
                // passed.
                if (mode == SpeedAdjustMode::AccelRate && value > 0) accels.Add({0, duration, value});
                if (mode == SpeedAdjustMode::DecelRate && value > 0) decels.Add({0, duration, value});
                if (mode == SpeedAdjustMode::MoveFix && value != 0) moveFixes.Add({0, duration, value});
                if (mode == SpeedAdjustMode::TurnFix && value != 0) turnFixes.Add({0, duration, value});
            }
            // Requests count once. If they stayed, a lasting change would be applied again in the
            // next frame.
            requests.Clear();
        });
    }
};
VARNOK_SYSTEM(SpeedAdjustSystem);

class SpeedBufferSystem final : public Engine::System {
    // Ghosts are not left out here, so their timed changes go on running out although SpeedSystem
    // passes them over.
    const Query m_timed = Timed().None<PrepareRemoveTag>();

    void Create(World&) override { Require(m_timed); }
    void Update(World& world) override {
        const float delta = world.Delta();
        if (!(delta > 0)) return;
        const auto age = [delta](const auto& entries) {
            for (auto& entry : entries)
                if (entry.IsValid()) entry.time += delta;
        };
        world.EachParallel(m_timed, [age](Accels accels, Decels decels, MoveFixes moveFixes, TurnFixes turnFixes) {
            age(accels), age(decels), age(moveFixes), age(turnFixes);
        });
    }
};
VARNOK_SYSTEM(SpeedBufferSystem);

// Starts from the lasting value and adds the valid entries, so an empty buffer gives back the
// total unchanged.
template <class T>
float Sum(float total, const Engine::Buffer<T>& entries, float T::*value) {
    for (const T& entry : entries)
        if (entry.IsValid()) total += entry.*value;
    return total;
}

class SpeedSystem final : public Engine::System {
    const Query m_moving = Timed().All<SpeedComponent>().None<PrepareRemoveTag, GhostTag>();

    void Create(World&) override { Require(m_moving); }
    void Update(World& world) override {
        if (!(world.Delta() > 0)) return;
        world.EachParallel(m_moving, [](SpeedComponent& speed, Accels accels, Decels decels, MoveFixes moveFixes,
                                        TurnFixes turnFixes) {
            // Rates of acceleration add up on top of 1: a lasting 0.2 and a timed 0.3 make 1.5.
            const float faster = 1 + Sum(speed.accelRate, accels, &SpeedAccelBufElement::adjustValue);
            float slower = speed.decelRate;  // the strongest counts
            for (const SpeedDecelBufElement& entry : decels)
                if (entry.IsValid()) slower = std::max(slower, entry.adjustValue);
            const float move = Sum(speed.fixMove, moveFixes, &SpeedFixMoveBufElement::fixValue);
            const float turn = Sum(speed.fixTurn, turnFixes, &SpeedFixTurnBufElement::fixValue);
            // A slowdown of 1 or more leaves 0, which stops the unit instead of turning it round.
            const float left = std::max(0.0f, 1 - slower);
            // The slowdown also acts on the fixed part. With baseMove 5, faster 1.5, move 1 and
            // slower 0.4 this is (1 + 7.5) * 0.6 = 5.1. A fixed part of -8 would give a negative
            // speed, which becomes 0.
            speed.currentMove = std::max(0.0f, (move + speed.baseMove * faster) * left);
            speed.currentTurn = std::max(0.0f, (turn + speed.baseTurn * faster) * left);
        });
    }
};
VARNOK_SYSTEM(SpeedSystem);

class SpeedBufferClearSystem final : public Engine::System {
    const Query m_timed = Timed().None<PrepareRemoveTag>();

    void Create(World&) override { Require(m_timed); }
    void Update(World& world) override {
        if (!(world.Delta() > 0)) return;
        const auto drop = [](const auto& entries) {
            // SpeedSystem skips invalid entries by itself, so this doesn't change the speed; it
            // keeps the buffers from growing.
            if (!entries.IsEmpty()) entries.RemoveIf([](const auto& entry) { return !entry.IsValid(); });
        };
        world.EachParallel(m_timed, [drop](Accels accels, Decels decels, MoveFixes moveFixes, TurnFixes turnFixes) {
            drop(accels), drop(decels), drop(moveFixes), drop(turnFixes);
        });
    }
};
VARNOK_SYSTEM(SpeedBufferClearSystem);

}  // namespace
}  // namespace Varnok
