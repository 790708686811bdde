/*
 * Drives the fish that bite: each update gathers the biters, and each one either steers at its
 * target through Hunt or looks for a new one. A strike shows the bite, hits the prey here and is
 * reported to the network. The two kinds differ in who decides: a chasing fish of the player
 * stores the prey it picks and reports it, while a devouring one only proposes prey and goes on
 * without until a target is set. Tags are changed through a command buffer that plays at the end
 * of the simulation.
 */
#include "game/Fishery/Swarms/BiteSystems.h"

#include "engine/Core/Time.h"
#include "game/Basics/Net/KeyValue/NetworkMessageManager.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/Fishery/Fish/FishTags.h"
#include "game/Fishery/Swarms/Boids.h"
#include "game/Fishery/Swarms/Hunting.h"
#include "game/Rules/Life/ElementDieManager.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {
namespace {

using Engine::Entity, Engine::LocalTransform, Engine::Query, Engine::Vector3, Engine::World;

constexpr int32_t ChaseBehaviour = 6, DevourBehaviour = 8, AssignMode = 1;

// Each pair of component and tag gets a query of its own, built at the first call. Biters that
// die, leave or are being removed drop out, so they stop hunting at once.
template <class Component, class Tag>
const Query& Biters() {
    static const Query biters =
        Engine::All<Component, Tag, UniqueIDComponent, BoidClassifyComponent, SpeedComponent, LocalTransform>()
            .template None<RemoveTag, DieTag, MoveOutsideTag>();
    return biters;
}
// Must stay above BigPrey and SmallPrey, which are built from it: constants in one file are
// initialised in the order in which they are written.
const Query AnyPrey = Engine::All<FishTag, BiteTargetTag, ClickTag, UniqueIDComponent>()
                          .None<DevourBiteTag, MoveOutsideTag, DieTag, RemoveTag>();
const Query BigPrey = AnyPrey.Any<MiddleFishTag, BigFishTag>();
const Query SmallPrey = AnyPrey.Any<BoidFocusTag, BoidFocusFastTag, SmallFishTag>();

// Used to sift candidates and again on the current target in each update, so prey that swims out
// of view is given up. The position comes first because the viewport test needs it.
bool CanBeHunted(Entity fish) {
    Vector3 place;
    return EntityCommonManager::QueryPosition(fish, place) && CameraManager::WithinViewport(place)
           && EntityCommonManager::IsNoOutsideClickEntity(fish);
}

// One of those near by, or else of those anywhere in view, or else any fish that can be bitten.
Entity FindPrey(const World& world, Entity self, const BiteComponent& bite, const Query& wanted) {
    if (bite.queryRadius > 0) {
        const Entity near = EntityCommonManager::SphereSingleQueryByDesc(self, bite.queryCenter, bite.queryCenter,
                                                                         bite.queryRadius, wanted, true)
                                .entity;
        if (!near.IsNull()) return near;
    }
    // The second round drops the wish for a size: a chase that finds no middle or big fish in view
    // takes a small one. The biter itself is left out, since it may match the query too.
    for (const Query* query : {&wanted, &AnyPrey}) {
        std::vector<Entity> prey = world.Entities(*query);
        std::erase_if(prey, [&](Entity fish) { return fish == self || !CanBeHunted(fish); });
        if (!prey.empty()) return RandomUtils::GetRandomElement(prey);
    }
    return {};
}

int32_t IdOf(const World& world, Entity fish) {
    return world.Get<UniqueIDComponent>(fish).identify;
}
int32_t KindOf(const World& world, Entity fish) {
    return world.Get<BoidClassifyComponent>(fish).classifyID;
}
void ReportPrey(const World& world, Entity self, int32_t behaviour, int32_t verifyID, int32_t prey, Vector3 place) {
    NetworkMessageManager::SendAssignTarget(IdOf(world, self), behaviour, KindOf(world, self), verifyID, prey,
                                            AssignMode, place);
}

}  // namespace

// --- Chases

namespace {

void Chase(World& world, Entity self, Engine::CommandBuffer& commands) {
    auto& bite = world.Get<ChaseBiteComponent>(self);
    // The tags change only when the buffer plays, so the fish still counts as a biter for the rest
    // of this update.
    const auto leave = [&] {
        commands.Remove<ChaseBiteTag>(self);
        commands.Add<OutsideLocateTag>(self);
    };
    if (bite.endRealTime <= 0) return;  // nobody has let it loose yet
    // The end is set in real time, whereas the pause between bites counts world time, so a changed
    // simulation speed affects only the latter.
    if (Engine::Time::Real() >= bite.endRealTime) return leave();
    // Goes on counting without a target. With an interval of 2, a fish that bit at 0 and lost its
    // prey at 0.5 seeks a new one at 2, and may then strike as soon as it is close enough, because
    // choosing doesn't reset the time.
    bite.biteTime += world.Delta();
    const bool isReady = bite.biteTime >= bite.biteInterval;
    if (!CanBeHunted(bite.target)) {
        // Only fish of the player at this machine choose for themselves; others idle here until
        // their target can be hunted again or their time is over.
        if (!bite.IsSelf() || !isReady) return;
        const Entity prey = FindPrey(world, self, bite, BigPrey);
        if (prey.IsNull()) return leave();
        bite.target = prey;
        bite.targetUniqueID = IdOf(world, prey);
        // The hunt for the new prey begins with the next update.
        return ReportPrey(world, self, ChaseBehaviour, bite.selfVerifyID, bite.targetUniqueID,
                          world.Get<LocalTransform>(self).Position);
    }
    if (Hunt(world, self, bite.target, isReady, bite.biteRangeSqr, bite.biteTurnSpeed) != HuntStep::Strikes) return;
    bite.biteTime = 0;
    ShowStrike(commands, self, AnimStateID::Bite);
    ElementHitManager::Hit(bite.target);
    // Strikes by other players' fish are shown and hit here too, but only the player's own are
    // sent.
    if (!bite.IsSelf()) return;
    // Read now, so that a delayed message still tells where the prey was when it was struck.
    const Vector3 there = world.Get<LocalTransform>(bite.target).Position;
    if (bite.biteSendDelay > 0)
        NetworkMessageManager::DelaySendHit(bite.biteSendDelay, KindOf(world, self), bite.selfVerifyID,
                                            bite.targetUniqueID, there);
    else
        NetworkMessageManager::SendHit(KindOf(world, self), bite.selfVerifyID, bite.targetUniqueID, there);
}

}  // namespace

void ChaseBiteSystem::Update(World& world) {
    const std::vector<Entity> biters = world.Entities(Biters<ChaseBiteComponent, ChaseBiteTag>());
    // A target waiting in ChaseBiteManager is offered to the player's own biters before any of
    // them moves, so that those who take it hunt it in this same update.
    if (ChaseBiteManager::IsValidTarget())
        for (const Entity self : biters) {
            auto& bite = world.Get<ChaseBiteComponent>(self);
            if (bite.IsSelf() && ChaseBiteManager::AssignTarget(bite))
                ReportPrey(world, self, ChaseBehaviour, bite.selfVerifyID, bite.targetUniqueID, {});
        }
    // Runs whether or not a biter took the target, so one that nobody wanted doesn't linger until
    // the next update.
    ChaseBiteManager::ResetTarget();
    Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
    for (const Entity self : biters) Chase(world, self, commands);
}

// --- Devours

namespace {

// The prey, and as many others around it as the bite has room for.
void BiteAround(const World& world, Entity self, const DevourBiteComponent& bite) {
    // Written as a negation so that a radius that is not a number is turned away as well.
    if (bite.biteLimit < 1 || !(bite.biteRadius > 0)) return;
    // The prey goes in first, whatever the search finds. Both lists grow together, so the same
    // index means the same fish in each.
    std::vector<Entity> bitten = {bite.target};
    std::vector<int32_t> ids = {bite.targetUniqueID};
    const Vector3 there = world.Get<LocalTransform>(bite.target).Position;
    // The callback fills the two lists by reference, and deliver copies them right below, so it
    // has to run before the search returns. The prey is skipped when found again: a result of the
    // prey and two others makes three bitten, not four.
    EntityCommonManager::SphereMultiQueryByDesc(
        there, there, bite.biteRadius, bite.biteLimit,
        [&](bool hit, const std::vector<HitResultData>& others) {
            for (const HitResultData& other : others)
                if (hit && other.entity != bite.target) {
                    bitten.push_back(other.entity);
                    ids.push_back(IdOf(world, other.entity));
                }
        },
        AnyPrey);
    // Holds copies only, because the timer may fire when this function has long returned and the
    // biter no longer exists.
    const auto deliver = [bitten, ids, id = IdOf(world, self), kind = KindOf(world, self),
                          verifyID = bite.selfVerifyID] {
        ElementHitManager::Hit(bitten);
        NetworkMessageManager::SendDevourHit(id, kind, verifyID, ids);
    };
    if (bite.biteSendDelay > 0)
        TimerManager::AddTimer(static_cast<uint32_t>(bite.biteSendDelay * 1000), deliver);
    else
        deliver();
}

void Devour(World& world, Entity self, Engine::CommandBuffer& commands) {
    auto& bite = world.Get<DevourBiteComponent>(self);
    // One clock serves two purposes: the pause between bites while there is prey, and the pause
    // between searches while there is none.
    bite.time += world.Delta();
    if (CanBeHunted(bite.target)) {
        const bool isReady = bite.time >= bite.biteInterval;
        if (Hunt(world, self, bite.target, isReady, bite.biteRangeSqr, bite.biteTurnSpeed) != HuntStep::Strikes) return;
        bite.time = 0;
        ShowStrike(commands, self, AnimStateID::Bite);
        return BiteAround(world, self, bite);
    }
    if (bite.time < bite.queryInterval) return;
    // Reset even if the search finds nothing, so the costly look through all fish happens once per
    // queryInterval and not in each update.
    bite.time = 0;
    const Entity prey = FindPrey(world, self, bite, bite.queryMode == SwarmTargetQueryMode::Big ? BigPrey : SmallPrey);
    // The target is not set here, so until one is assigned the proposal is repeated after each
    // interval.
    if (!prey.IsNull())
        ReportPrey(world, self, DevourBehaviour, bite.selfVerifyID, IdOf(world, prey),
                   world.Get<LocalTransform>(self).Position);
}

}  // namespace

void DevourBiteSystem::Update(World& world) {
    Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
    for (const Entity self : world.Entities(Biters<DevourBiteComponent, DevourBiteTag>()))
        Devour(world, self, commands);
}

VARNOK_SYSTEM(ChaseBiteSystem);
VARNOK_SYSTEM(DevourBiteSystem);

}  // namespace Varnok
