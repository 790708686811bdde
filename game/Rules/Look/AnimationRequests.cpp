/*
 * Turns the AnimBufElement requests waiting on a unit into the one animation it shows. One request
 * is chosen, the buffer is emptied and the animation's number goes into AFPropertyRowComponent;
 * skeletons are told through SpineInBattleManager, while other units also store a length and
 * restart their clock. That clock is either a start stamped from ShaderUtils::CurrentTime() or a
 * counter that is raised by the frame's delta. The last system closes the circle: it reads the row
 * shown and appends requests to stand or walk to the same buffer. While the delta is zero or less
 * nothing is consumed, so requests wait out a pause.
 */
#include "engine/Core/Numbers.h"
#include "engine/Ecs/Transforms.h"
#include "game/Basics/Utilities/DisplayUtils.h"
#include "game/Rules/Look/AnimationTags.h"
#include "game/World/Animation/AnimationComponents.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Presentation/SpineInBattleManager.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/UnitComponents.h"

// Whoever wants a unit to look different appends an AnimBufElement. Once a frame one of them is shown.
namespace Varnok {
namespace {

using Engine::All, Engine::Buffer, Engine::LocalTransform, Engine::Query, Engine::World;
using VK_Base::SpineInBattleManager;

constexpr int32_t Idle = 1, Move = 2;

// The component keeps the animation's number as a float; comparisons are made on whole numbers, so
// 2.0 counts as row 2.
int32_t RowOf(const AFPropertyRowComponent& row) {
    return Engine::Truncate(row.Value);
}

// The newest, but that of its death wins.
AnimBufElement Chosen(const Buffer<AnimBufElement>& requests, const Die2DComponent& death) {
    // Order doesn't matter for the death animation: with requests 2, 5, 7 and a deathAnim of 5 the
    // result is 5, although 7 is newer.
    for (const AnimBufElement& request : requests)
        if (request.animID == death.deathAnim) return request;
    // Needs at least one request, as an empty buffer would be read at index -1. Both callers test
    // IsEmpty() first.
    return requests[requests.Size() - 1];
}

// Whether another row begins.
bool Apply(const Buffer<AnimBufElement>& requests, const Die2DComponent& death, AFPropertyRowComponent& row,
           AFPropertyTotalComponent& total) {
    if (requests.IsEmpty()) return false;
    const AnimBufElement chosen = Chosen(requests, death);
    // Emptied before the choice is judged, so a request that is refused below doesn't come back in
    // the next frame. The chosen one was copied out beforehand.
    requests.Clear();
    // A number or a length of zero or less is refused, and so is the row already shown. With row 2
    // on show, another request for 2 returns false and the caller leaves the clock alone;
    // otherwise repeated requests would hold the unit at its first picture.
    if (chosen.animID <= 0 || chosen.animTime <= 0 || chosen.animID == RowOf(row)) return false;
    total.Value = chosen.animTime;
    row.Value = static_cast<float>(chosen.animID);
    return true;
}

// Units that animate by the clock of the shaders, and those that are drawn by a skeleton.
class AnimBufferSystem final : public Engine::System {
    // This query leaves nobody out, so a unit with ReleaseTag or RemoveTag can still be given an
    // animation here, while m_places no longer moves its skeleton.
    const Query m_skeletons =
        All<SpineAniComponent, SpeedComponent, Die2DComponent, AnimBufElement, AFPropertyRowComponent>();
    const Query m_places = All<LocalTransform, SpineAniComponent>().None<ReleaseTag, RemoveTag>();
    // The last two exclusions keep the paths apart: whoever has a skeleton or a clock of its own
    // is served elsewhere. Were a unit in two of these queries, whichever ran first would empty
    // the buffer for the other.
    const Query m_sheets = All<AFPropertyRowComponent, Die2DComponent, AFPropertyOriginComponent,
                               AFPropertyTotalComponent, AnimBufElement>()
                               .None<ReleaseTag, RemoveTag, SpineAniComponent, AFPropertyManualComponent>();

    void Update(World& world) override {
        if (world.Delta() <= 0) return;
        world.Each(
            m_skeletons, [](const SpineAniComponent& view, const SpeedComponent& speed, const Die2DComponent& death,
                            Buffer<AnimBufElement> requests, AFPropertyRowComponent& row) {
                if (requests.IsEmpty()) return;
                const AnimBufElement chosen = Chosen(requests, death);
                requests.Clear();
                // Unlike Apply, nothing is compared with the row shown: a repeated request is
                // passed on again, with a pace worked out anew.
                row.Value = static_cast<float>(chosen.animID);
                float pace = 1;
                // Only walking follows the unit's speed. A currentMove of 3 at an originSpeed of 2
                // plays it at 1.5, and an originSpeed of almost zero gives 0 instead of a division
                // by it.
                if (chosen.animID == Move)
                    pace = std::abs(speed.originSpeed) < 0.00001f ? 0 : speed.currentMove / speed.originSpeed;
                SpineInBattleManager::SpineSynchronousAniState(view.ClassesId, chosen.animID, pace, !chosen.noloop);
                // A PartId below 1 stands for no second part. Where there is one, it gets the same
                // animation and pace, to stay in step with the first.
                if (view.PartId >= 1)
                    SpineInBattleManager::SpineSynchronousAniState(view.PartId, chosen.animID, pace, !chosen.noloop);
            });
        world.Each(m_places, [](const LocalTransform& place, const SpineAniComponent& view) {
            const Engine::Vector2 offset(view.xOffset, view.yOffset);
            SpineInBattleManager::SpineSynchronousPos(view.ClassesId, place.Position, place.Rotation, offset);
            if (view.PartId >= 1)
                SpineInBattleManager::SpineSynchronousPos(
                    view.PartId, place.Position + Engine::Vector3(0, 0, view.partBodyOffsetZ), place.Rotation, offset);
        });
        // Read once before the jobs start, so that all units that begin a row in this pass share
        // the same start.
        const float now = ShaderUtils::CurrentTime();
        world.EachParallel(
            m_sheets, [now](AFPropertyRowComponent& row, const Die2DComponent& death, AFPropertyOriginComponent& origin,
                            AFPropertyTotalComponent& total, Buffer<AnimBufElement> requests) {
                if (Apply(requests, death, row, total)) origin.Value = now;
            });
    }
};
VARNOK_SYSTEM(AnimBufferSystem);

// Units with a clock of their own.
class AnimBufferManualSystem final : public Engine::System {
    const Query m_units = All<AFPropertyRowComponent, Die2DComponent, AFPropertyManualComponent,
                              AFPropertyTotalComponent, AnimBufElement>()
                              .None<ReleaseTag, RemoveTag, SpineAniComponent>();

    void Create(World&) override { Require(m_units); }
    void Update(World& world) override {
        if (world.Delta() <= 0) return;
        world.EachParallel(
            m_units, [](AFPropertyRowComponent& row, const Die2DComponent& death, AFPropertyManualComponent& clock,
                        AFPropertyTotalComponent& total, Buffer<AnimBufElement> requests) {
                // This clock counts up from zero, so a new row begins by setting it to 0, where
                // the units above note the current time.
                if (Apply(requests, death, row, total)) clock.Value = 0;
            });
    }
};
VARNOK_SYSTEM(AnimBufferManualSystem);

class AnimManualTimeSystem final : public Engine::System {
    const Query m_clocks = All<AFPropertyManualComponent>().None<RemoveTag, GhostTag, IgnoreAnimTimeTag>();

    void Create(World&) override { Require(m_clocks); }
    void Update(World& world) override {
        const float delta = world.Delta();
        if (delta <= 0) return;
        // The counter isn't wrapped at the length of the row; it grows until Apply accepts another
        // row and it is set back.
        world.EachParallel(m_clocks, [delta](AFPropertyManualComponent& clock) { clock.Value += delta; });
    }
};
VARNOK_SYSTEM(AnimManualTimeSystem);

// Lets those walk that have moved since the last look, and those stand that haven't.
class AnimStateAutoSwitchSystem final : public Engine::System {
    const Query m_units = All<AFPropertyRowComponent, Engine::LocalToWorld, AnimAutoSwitchComponent, AnimBufElement>()
                              .None<RemoveTag, GhostTag, DieTag, IgnoreAnimSwitchTag>();

    void Create(World&) override { Require(m_units); }
    void Update(World& world) override {
        const float delta = world.Delta();
        if (delta <= 0) return;
        world.EachParallel(m_units, [delta](const AFPropertyRowComponent& shown, const Engine::LocalToWorld& place,
                                            AnimAutoSwitchComponent& unit, Buffer<AnimBufElement> requests) {
            const int32_t row = RowOf(shown);
            // Other rows are left alone. Meanwhile neither the timer nor lastPosition moves on, so
            // the first look afterwards compares with a place from before that animation.
            if (row != Idle && row != unit.moveAnimID) return;
            unit.time += delta;
            // The time must exceed the interval: at an interval of 0.25 and frames of 0.125 the
            // look comes in the third frame. What is left over is dropped, not carried into the
            // next interval.
            if (unit.time <= unit.interval) return;
            unit.time = 0;

            // Column 3 of the matrix is the position in the world. Movement along z is ignored
            // below.
            const Engine::Vector3 now(place.Value[3]), way = glm::abs(now - unit.lastPosition);
            unit.lastPosition = now;
            unit.mbMoving = way.x > 1e-5f || way.y > 1e-5f;
            // Requests arise only where the row and the movement disagree, so a unit that keeps
            // walking or standing adds none.
            if (!unit.mbMoving && row == unit.moveAnimID) requests.Add({.animID = Idle, .animTime = 1});
            if (unit.mbMoving && row == Idle) requests.Add({.animID = unit.moveAnimID, .animTime = unit.moveAnimTime});
        });
    }
};
VARNOK_SYSTEM(AnimStateAutoSwitchSystem);

}  // namespace
}  // namespace Varnok
