/*
 * Makes a facing out of the way a unit moves or aims, and a flip of the unit and its children out
 * of the facing. Direction2DSystem writes currentDirection; Direction2DFlipSystem turns the
 * transforms when the direction has changed since the last flip. DirectionForceFlipSystem alters
 * the remembered direction on request, so that the flip is done again. DirectionOriginSystem gives
 * a child the depth that fits its parent's side without waiting for a flip. They work together
 * through Direction2DComponent, and the tags that ask for a single pass are removed at the end of
 * the simulation.
 */
#include "engine/Ecs/CommandBuffer.h"
#include "engine/Ecs/Transforms.h"
#include "game/Rules/Motion/Heading.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Movement/DirectionComponents.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/UnitComponents.h"

// Where units look: to their target, or to where they go. Their pictures look to the right, and are turned about y to
// look to the left.
namespace Varnok {
namespace {

using Engine::All, Engine::CommandBuffer, Engine::Entity, Engine::LocalTransform, Engine::Playback, Engine::Query,
    Engine::Quaternion, Engine::Vector2, Engine::Vector3, Engine::World;

Query Placed() {
    return All<Direction2DComponent, LocalTransform>().None<RemoveTag, GhostTag>();
}

class Direction2DSystem final : public Engine::System {
    // IgnoreDirectionTag holds back just the look along the movement; a unit that has it can still
    // look at its target through m_aiming.
    const Query m_going = Placed().None<IgnoreDirectionTag>();
    // These units can be in m_going too. Update handles them second, so the target has the last
    // word over the movement.
    const Query m_aiming = Placed().All<TargetComponent, DirectionTargetTag>().None<IgnoreDirectionTargetTag>();

    // False when both places are the same.
    static bool Look(Direction2DComponent& facing, Vector3 from, Vector3 to) {
        // Drops z, so a difference in depth alone does not count as a way.
        const Vector2 way = VK_Battle::Unit(Vector2(to - from));
        if (VK_Battle::IsZero(way)) return false;
        facing.direction = Vector3(way, 0);
        facing.currentDirection = AnimUnitManager::ConvertDirectionByVector(facing.direction);
        return true;
    }

    void Create(World&) override { Require(All<Direction2DComponent>()); }
    void Update(World& world) override {
        const float delta = world.Delta();
        if (!(delta > 0)) return;
        world.EachParallel(m_going, [delta](Direction2DComponent& facing, const LocalTransform& place) {
            facing.time += delta;
            // Time has to go beyond the interval: with 0.25 and frames of 0.1 s, the third frame
            // looks, at 0.3. The surplus is dropped with the reset, and interval 0 looks in each
            // frame in which time passes.
            if (!(facing.time > facing.interval)) return;
            facing.time = 0;
            // Who is slow is looked at from the last place until he has got somewhere.
            if (Look(facing, facing.lastPosition, place.Position)) facing.lastPosition = place.Position;
        });
        world.EachParallel(
            m_aiming, [&world](Direction2DComponent& facing, const LocalTransform& place, const TargetComponent& aim) {
                // A target without a place leaves the facing as the movement made it.
                if (const LocalTransform* target = world.Find<LocalTransform>(aim.Target()))
                    Look(facing, place.Position, target->Position);
            });
    }
};
VARNOK_SYSTEM(Direction2DSystem);

class DirectionForceFlipSystem final : public Engine::System {
    const Query m_forced = All<Direction2DComponent, ForceFlipTag>().None<RemoveTag, GhostTag>();

    void Create(World&) override { Require(m_forced); }
    void Update(World& world) override {
        using Direction = AnimUnitManager::Direction;
        CommandBuffer& commands = world.Commands(Playback::EndSimulation);
        world.EachParallel(m_forced, [&commands](Entity entity, Direction2DComponent& facing) {
            // Remembers the opposite side as the last one. A unit that looks to the right gets
            // Left here, so a custom direction of Right differs from it again and is applied anew.
            // A direction without a side changes nothing.
            if (const int side = SideOf(facing.currentDirection))
                facing.lastDirection = side > 0 ? Direction::Left : Direction::Right;
            // A full timer makes Direction2DSystem look at the next step of time, however small,
            // instead of waiting out the interval.
            facing.time = facing.interval;
            commands.Remove<ForceFlipTag>(entity);
        });
    }
};
VARNOK_SYSTEM(DirectionForceFlipSystem);

class Direction2DFlipSystem final : public Engine::System {
    // The two queries exclude each other by DirectionCustomComponent, so a unit is handled by one
    // of the loops in Update.
    const Query m_free = Placed().None<DirectionCustomComponent>();
    const Query m_custom = Placed().All<DirectionCustomComponent>();

    // The children come along, and stay in front of the unit.
    static void Flip(const World& world, Entity unit, LocalTransform& place, int side) {
        // The order is w, x, y, z: a half turn about y. It takes +x to -x, but +z to -z as well,
        // which is why Flip has to change the z of the children.
        static constexpr Quaternion ms_FlipY{0, 0, 1, 0};
        const Quaternion turn = side < 0 ? ms_FlipY : Quaternion();
        place.Rotation = turn;
        for (const Engine::Child& child : world.Buffer<Engine::Child>(unit)) {
            LocalTransform* below = world.Find<LocalTransform>(child.Value);
            if (!below) continue;
            const auto* origin = world.Find<DirectionOriginComponent>(child.Value);
            // Takes only the size from the stored z, so repeated flips do not add up. With a size
            // of 0.5, a child is at -0.5 when the unit looks to the right, and at +0.5 when it
            // looks to the left, which the unit's half turn brings to -0.5 again.
            below->Position.z = std::copysign(origin ? origin->z : below->Position.z, static_cast<float>(-side));
            // The tag spares the child's rotation, but not its z.
            if (!world.Has<IgnoreFlipTag>(child.Value)) below->Rotation = turn;
        }
    }

    void Create(World&) override { Require(All<Direction2DComponent>()); }
    // One after the other: a flip writes to the children, and few units flip in a frame.
    void Update(World& world) override {
        if (!(world.Delta() > 0)) return;
        world.Each(m_free, [&world](Entity unit, Direction2DComponent& facing, LocalTransform& place) {
            // With ignoreFlip it returns before RefreshDirection, so the change is not marked as
            // done.
            if (facing.ignoreFlip || !facing.IsDirtyDirection()) return;
            facing.RefreshDirection();
            Flip(world, unit, place, SideOf(facing.currentDirection));
        });
        world.Each(m_custom, [&world](Entity unit, Direction2DComponent& facing, LocalTransform& place,
                                      const DirectionCustomComponent& custom) {
            const auto direction = AnimUnitManager::ConvertDirectionByVector(custom.direction);
            // Compared with lastDirection, because Direction2DSystem may have written another
            // currentDirection since.
            if (facing.ignoreFlip || direction == facing.lastDirection) return;
            facing.currentDirection = facing.lastDirection = direction;
            // A direction without a side is remembered above, but leaves the transforms as they
            // are.
            if (const int side = SideOf(direction)) Flip(world, unit, place, side);
        });
    }
};
VARNOK_SYSTEM(Direction2DFlipSystem);

class DirectionOriginSystem final : public Engine::System {
    const Query m_new =
        All<LocalTransform, DirectionOriginComponent, DirectionOriginTag>().None<IgnoreFlipTag, RemoveTag, GhostTag>();

    void Create(World&) override { Require(m_new); }
    void Update(World& world) override {
        CommandBuffer& commands = world.Commands(Playback::EndSimulation);
        // Can run in parallel, unlike a flip: a child writes to its own place and just reads from
        // its parent.
        world.EachParallel(m_new, [&](Entity child, LocalTransform& place, const DirectionOriginComponent& origin) {
            const Engine::Parent* parent = world.Find<Engine::Parent>(child);
            const auto* facing = parent ? world.Find<Direction2DComponent>(parent->Value) : nullptr;
            int side = facing ? SideOf(facing->currentDirection) : 0;
            // A parent that looks to neither side now is taken to show the side it had last.
            if (facing && side == 0) side = SideOf(facing->lastDirection);
            // With an origin of -0.5, a parent looking to the left gives 0.5, as a flip would.
            // Without a parent or a side, the origin is used as it is.
            place.Position.z = side < 0 ? -origin.z : origin.z;
            commands.Remove<DirectionOriginTag>(child);
        });
    }
};
VARNOK_SYSTEM(DirectionOriginSystem);

}  // namespace
}  // namespace Varnok
