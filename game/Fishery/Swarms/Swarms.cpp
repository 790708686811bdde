/*
 * Leads the units from drifting over moving to fighting, with their tags as the state. The first
 * two systems swap a tag for the next one when a deadline on the server clock has passed. The
 * battle system hands the player's current order to his own units, clears it, and then lets each
 * fighter act: go to a position, or hunt a target, look for a new one and strike. A fighter that
 * finds no prey at all trades its battle tag for OutsideLocateTag.
 */
#include "game/Fishery/Swarms/Swarms.h"

#include "engine/Ecs/CommandBuffer.h"
#include "game/Basics/Net/KeyValue/NetworkMessageManager.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/Fishery/Swarms/Hunting.h"
#include "game/Rules/Life/ElementDieManager.h"
#include "game/World/Collision/CollisionQueries.h"
#include "game/World/Entities/ElementCommonManager.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/Identity.h"
#include "game/World/Simulation/SynchronizationTimeManager.h"
#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {

using Engine::Entity, Engine::LocalTransform, Engine::Vector3, Engine::World;

ENGINE_REGISTER(SwarmBattleAuthoring, Authoring);
ENGINE_REGISTER(SwarmBattleTargetAuthoring, Authoring);

namespace {

const TagBaker<SwarmBattleTargetAuthoring, SwarmBattleTargetTag> SwarmBattleTargetBaker;
// Mode and target keep their defaults, so a unit baked from this alone does nothing in battle
// until somebody gives it an order.
const Engine::Baker<SwarmBattleAuthoring> SwarmBattleBaker([](const SwarmBattleAuthoring& from, World& world,
                                                              Entity to) {
    world.Add(to, SwarmBattleComponent{.targetQueryType = from.targetQueryType,
                                       .attackInterval = from.attackInterval,
                                       .attackSendDelay = from.attackSendDelay,
                                       .attackRangeSqr = from.attackRangeSqr,
                                       .attackTurnSpeed = from.attackTurnSpeed,
                                       .destRangeSqr = from.destRangeSqr,
                                       .queryRadius = from.queryRadius,
                                       .queryAssignPos = from.queryAssignPos,
                                       .queryRange = from.queryRange});
});

// Squared, to be compared with squared ranges without a root: a destRangeSqr of 4 means a distance
// of 2.
float DistSq(Vector3 a, Vector3 b) {
    return glm::dot(a - b, a - b);
}
void GoForward(LocalTransform& place, float distance) {
    place.Position += Engine::Rotate(place.Rotation, Engine::Axis::Forward) * distance;
}

}  // namespace

// --- One phase after the other

void SwarmGentlySystem::Update(World& world) {
    static const Engine::Query drifting =
        Engine::All<SpeedComponent, SwarmGentlyComponent, LocalTransform, SwarmGentlyTag>()
            .None<RemoveTag, SwarmMoveTag>();
    // The loop runs in parallel, so tags aren't changed on the spot but recorded and played back
    // at the end of the simulation. Until then a unit still counts as being in its old phase.
    Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
    const float now = SynchronizationTimeManager::GetServerTime();
    world.EachParallel(drifting, [&](Entity entity, LocalTransform& place, const SpeedComponent& speed,
                                     const SwarmGentlyComponent& own) {
        // Drifting is straight ahead, wherever the unit looks: a speed of 2 and a frame of 0.05
        // seconds move it by 0.1.
        if (now < own.endRealTime) return GoForward(place, speed.currentMove * world.Delta());
        commands.Add<SwarmMoveTag>(entity);
        commands.Remove<SwarmGentlyTag>(entity);
    });
}

void SwarmMoveToBattleSystem::Update(World& world) {
    static const Engine::Query moving = Engine::All<CellComponent, SwarmMoveTag>().None<RemoveTag, SwarmBattleTag>();
    Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
    const float now = SynchronizationTimeManager::GetServerTime();
    world.EachParallel(moving, [&](Entity entity, const CellComponent& cell) {
        // Only the clock decides. A unit goes over to battle at its deadline even if it hasn't
        // reached its destination.
        if (now < cell.moveTimeLimit) return;
        commands.Add<SwarmBattleTag>(entity);
        commands.Remove<SwarmMoveTag>(entity);
    });
}

// --- The battle

bool SwarmBattleManager::IsValidTarget() {
    // A position needs no further test; a target counts only while its entity can still be
    // attacked. Without an order both sides are false.
    return ms_Target.type == SwarmBattleMode::Position
           || (ExistTarget() && EntityCommonManager::IsNoOutsideClickEntity(ms_Target.entity));
}
// The result tells the caller whether anything was written, and only then is the order sent over
// the network. So repeating an order causes no new messages.
bool SwarmBattleManager::AssignTarget(SwarmBattleComponent& unit) {
    const auto& [type, uniqueID, position, entity] = ms_Target;
    if (type == SwarmBattleMode::Unknown) return false;
    if (type == SwarmBattleMode::Position) {
        if (IsSamePlace(unit.destination, position)) return false;
        unit.destination = position;
    } else {
        // Both must match, so a new entity under a known id is taken as a new target.
        if (unit.targetUniqueID == uniqueID && unit.target == entity) return false;
        unit.targetUniqueID = uniqueID;
        unit.target = entity;
    }
    unit.battleMode = type;
    return true;
}

void SwarmBattleManager::SingleAssignTarget(int32_t uniqueID, int32_t targetID) {
    const auto unit = ElementCommonManager::GetElement(uniqueID), target = ElementCommonManager::GetElement(targetID);
    SwarmBattleComponent order;
    // The order of the tests matters: both pointers are checked before they are used, and the last
    // call fills the copy with the unit's present values. What isn't overwritten below, such as
    // the attack time, therefore survives SetComponent.
    if (!unit || !target || target->GetEntity().IsNull()
        || !EntityCommonManager::QueryComponent(unit->GetEntity(), order))
        return;
    order.battleMode = SwarmBattleMode::Target;
    order.targetUniqueID = targetID;
    order.target = target->GetEntity();
    EntityCommonManager::SetComponent(unit->GetEntity(), order);
}
void SwarmBattleManager::SingleAssignDestination(int32_t uniqueID, Vector3 position) {
    const auto unit = ElementCommonManager::GetElement(uniqueID);
    SwarmBattleComponent order;
    if (!unit || !EntityCommonManager::QueryComponent(unit->GetEntity(), order)) return;
    // The old target stays in place. Once the unit has arrived, Fight::Go switches back to Target
    // and the hunt for it goes on.
    order.battleMode = SwarmBattleMode::Position;
    order.destination = position;
    EntityCommonManager::SetComponent(unit->GetEntity(), order);
}

namespace {

constexpr int32_t SwarmBehaviour = 9;

// The loop and Fight read components such as the tag, id, kind and place without checking for
// them, so they have to stay in this query.
const Engine::Query Fighters = Engine::All<SpeedComponent, TagIDComponent, UniqueIDComponent, BoidClassifyComponent,
                                           LocalTransform, SwarmBattleComponent, SwarmBattleTag>()
                                   .None<RemoveTag, DieTag, MoveOutsideTag>();
// Search reads the id of whatever it finds, hence UniqueIDComponent.
const Engine::Query Prey =
    Engine::All<SwarmBattleTargetTag, ClickTag, UniqueIDComponent>().None<MoveOutsideTag, DieTag, RemoveTag>();

// Looks around a fixed place or around the unit itself, depending on the query type. The start and
// end of the query are the same point, so nothing is swept. A null result isn't final: Search then
// tries FindFinalTarget.
Entity FindRangeTarget(Entity self, Vector3 here, const SwarmBattleComponent& own) {
    const auto inSphere = [&](Vector3 at) {
        return own.queryRadius > 0
                   ? EntityCommonManager::SphereSingleQueryByDesc(self, at, at, own.queryRadius, Prey).entity
                   : Entity();
    };
    const auto inCube = [&](Vector3 at) {
        // One positive side is enough to ask: (5, 0, 0) is queried, (0, 0, 0) gives null at once.
        return glm::any(glm::greaterThan(own.queryRange, Vector3(0)))
                   ? EntityCommonManager::CubeSingleQueryByDesc(self, at, at, own.queryRange, Prey).entity
                   : Entity();
    };
    switch (own.targetQueryType) {
        case SwarmTargetQueryType::AssignSphere: return inSphere(own.queryAssignPos);
        case SwarmTargetQueryType::SelfSphere: return inSphere(here);
        case SwarmTargetQueryType::AssignCube: return inCube(own.queryAssignPos);
        case SwarmTargetQueryType::SelfCube: return inCube(here);
        case SwarmTargetQueryType::WaitManual: break;
    }
    return {};
}
// Anybody but itself.
Entity FindFinalTarget(const World& world, Entity self) {
    std::vector<Entity> prey = world.Entities(Prey);
    // A unit may carry the target tag too and would otherwise be able to pick itself.
    std::erase(prey, self);
    return RandomUtils::GetRandomElement(prey);
}

class Fight {
public:
    explicit Fight(World& world) : m_world(world), m_commands(world.Commands(Engine::Playback::EndSimulation)) {}

    void Go(Entity self) {
        auto& own = m_world.Get<SwarmBattleComponent>(self);
        const Vector3 here = m_world.Get<LocalTransform>(self).Position;
        // Counts in every mode, so a unit that was under way for longer than its interval can
        // strike soon after it arrives.
        own.attackTime += m_world.Delta();
        if (own.battleMode == SwarmBattleMode::Position) {
            if (DistSq(here, own.destination) > own.destRangeSqr) return Approach(m_world, self, own.destination);
            // This frame ends here; the hunt starts with the next one.
            own.battleMode = SwarmBattleMode::Target;
        } else if (own.battleMode == SwarmBattleMode::Target)
            Hunt(self, own, here);
    }

private:
    void Hunt(Entity self, SwarmBattleComponent& own, Vector3 here) {
        const bool isReady = own.attackTime >= own.attackInterval;
        // The target is gone or was never set. A new one is sought only when the next attack is
        // due, and units with WaitManual stay without one until they get an order.
        if (!EntityCommonManager::IsNoOutsideClickEntity(own.target)) {
            if (isReady && own.targetQueryType != SwarmTargetQueryType::WaitManual) Search(self, own, here);
        } else if (Varnok::Hunt(m_world, self, own.target, isReady, own.attackRangeSqr, own.attackTurnSpeed)
                   == HuntStep::Strikes)
            Attack(self, own, m_world.Get<LocalTransform>(own.target).Position);
    }

    void Search(Entity self, SwarmBattleComponent& own, Vector3 here) {
        Entity found = FindRangeTarget(self, here, own);
        // Nobody in range, so any prey will do, however far away.
        if (found.IsNull()) found = FindFinalTarget(m_world, self);
        if (found.IsNull()) {
            // Without SwarmBattleTag the unit drops out of Fighters once the commands are played
            // back, so it doesn't search again.
            m_commands.Remove<SwarmBattleTag>(self);
            m_commands.Add<OutsideLocateTag>(self);
            return;
        }
        // Only remembered here; Hunt takes it up in the next frame.
        own.target = found;
        own.targetUniqueID = m_world.Get<UniqueIDComponent>(found).identify;
    }

    void Attack(Entity self, SwarmBattleComponent& own, Vector3 there) {
        own.attackTime = 0;
        ShowStrike(m_commands, self, AnimStateID::Attack);
        ElementHitManager::Hit(own.target);
        // Strikes of all units are shown and hit here, but only those of the player's own units
        // are reported.
        if (!m_world.Get<TagIDComponent>(self).IsSelf()) return;
        const int32_t kind = m_world.Get<BoidClassifyComponent>(self).classifyID;
        const int32_t id = m_world.Get<UniqueIDComponent>(self).identify;
        if (own.attackSendDelay > 0)
            NetworkMessageManager::DelaySendHit(own.attackSendDelay, kind, id, own.targetUniqueID, there);
        else
            NetworkMessageManager::SendHit(kind, id, own.targetUniqueID, there);
    }

    World& m_world;
    Engine::CommandBuffer& m_commands;
};

}  // namespace

void SwarmBattleSystem::Update(World& world) {
    // One list serves both loops. It stays usable because Fight changes tags through the command
    // buffer and not at once.
    const std::vector<Entity> fighters = world.Entities(Fighters);
    if (SwarmBattleManager::IsValidTarget())
        for (const Entity fighter : fighters) {
            auto& own = world.Get<SwarmBattleComponent>(fighter);
            // IsSelf has to come first, since AssignTarget changes the unit and must not touch
            // those of other players.
            if (!world.Get<TagIDComponent>(fighter).IsSelf() || !SwarmBattleManager::AssignTarget(own)) continue;
            const int32_t id = world.Get<UniqueIDComponent>(fighter).identify;
            NetworkMessageManager::SendAssignTarget(
                id, SwarmBehaviour, world.Get<BoidClassifyComponent>(fighter).classifyID, id, own.targetUniqueID,
                static_cast<int32_t>(own.battleMode), own.destination);
        }
    // Also drops an order that wasn't valid, for instance because its target has died meanwhile;
    // it isn't tried again later.
    SwarmBattleManager::ResetTarget();
    Fight fight(world);
    for (const Entity fighter : fighters) fight.Go(fighter);
}

VARNOK_SYSTEM(SwarmGentlySystem);
VARNOK_SYSTEM(SwarmMoveToBattleSystem);
// The class is an alias for a FlockSystem, so its name is given explicitly.
VARNOK_SYSTEM_AS("SwarmMoveSystem", SwarmMoveSystem);
VARNOK_SYSTEM(SwarmBattleSystem);

}  // namespace Varnok
