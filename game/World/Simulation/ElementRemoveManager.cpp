/*
 * Takes entities out of the battle in stages, each marked by a tag: PrepareRemoveTag, then
 * RemoveTag, then ReleaseTag. The first stage lowers the enemy and fish counts, the second marks
 * the children and has outside registrations forgotten, the last destroys the entity.
 * ElementRemoveManager only records requests: RelatedRemove enters at the first stage, Remove at
 * the second and so leaves the counts alone. The systems work on their own command buffers and
 * play them at the end of an update, so the steps within one update all see the same world.
 */
#include "game/World/Simulation/ElementRemoveManager.h"

#include "game/Basics/Events/EventDispatcher.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Avoidance/OrcaUtils.h"
#include "game/World/Entities/ElementCommonManager.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Simulation/EntityPropertyManager.h"
#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {
namespace {

using Engine::CommandBuffer, Engine::Entity, Engine::Query, Engine::World;

// Hidden ones go, too; templates stay.
Query EvenHidden(const Query& query) {
    return query.EvenDisabled().None<Engine::Prototype>();
}
template <class... T>
Query Marked() {
    return EvenHidden(Engine::All<T...>());
}

// Requests for the prepare stage.
CommandBuffer& Prepared() {
    // Shared by RelatedRemove, which records from anywhere, and PrepareRemoveSystem, which plays
    // it.
    static CommandBuffer buffer;
    return buffer;
}

template <class Hook, class... A>
void Forget(const Hook& hook, A... arguments) {
    // Calling an empty std::function throws, so a hook that nobody has set must be skipped.
    if (hook) hook(arguments...);
}

// One step of a stage: does something with each match and takes away the marker that made it match, so that the step
// applies once. Nothing is changed before the stage has ended.
template <class Marker, class F>
void Step(World& world, CommandBuffer& commands, const Query& query, const char* label, F&& settle) {
    // Leaves before the log line, so frames without a match write nothing.
    if (world.IsEmpty(query)) return;
    int count = 0;
    for (const Entity entity : world.Entities(query)) {
        settle(entity);
        commands.Remove<Marker>(entity);
        ++count;
    }
    LogManager::FormatDebug("{0}: {1}", label, count);
}

class PrepareRemoveSystem : public Engine::System {
    // None<RemoveTag> passes over an entity already marked by Remove, even if RelatedRemove is
    // asked for it as well.
    const Query m_enemies = Marked<EnemyTag, PrepareRemoveTag>().None<RemoveTag>();
    const Query m_fish = Marked<FishTag, PrepareRemoveTag>().None<RemoveTag>();
    const Query m_followers = Marked<SyncDynamicTag, PrepareRemoveTag>().None<RemoveTag>();
    const Query m_all = Marked<PrepareRemoveTag>().None<RemoveTag>();
    CommandBuffer m_commands;

    void Update(World& world) override {
        // Played first, so that the queries below already match what was requested since the last
        // update.
        Prepared().Play(world);
        const RemovalRegistrations& registered = RemovalRegistrations::Get();
        // Losing EnemyTag here is what keeps the count right: each enemy lowers it by one, once.
        // An entity with both EnemyTag and FishTag would lower both counts.
        Step<EnemyTag>(world, m_commands, m_enemies, "PrepareRemoveSystem remove enemy",
                       [&](Entity) { Forget(registered.DecreaseEnemies, 1); });
        Step<FishTag>(world, m_commands, m_fish, "PrepareRemoveSystem remove fish",
                      [&](Entity) { Forget(registered.DecreaseFish, 1); });
        // Nothing to call here, but the tag goes: m_followers of EntityRemoveSystem needs it, so
        // that later step passes over an entity that came through this stage.
        Step<SyncDynamicTag>(world, m_commands, m_followers, "PrepareRemoveSystem remove sync dynamic", [](Entity) {});
        // PrepareRemoveTag stays on; it is the new RemoveTag that takes the entity out of all four
        // queries.
        if (!world.IsEmpty(m_all))
            for (const Entity entity : world.Entities(m_all)) m_commands.Add<RemoveTag>(entity);
        m_commands.Play(world);
    }
    // The buffer is static and outlives the world, so requests left in it would otherwise be
    // played into the next one, for entities it does not know.
    void Destroy(World&) override { Prepared().Discard(); }
};
VARNOK_SYSTEM(PrepareRemoveSystem);

class EntityRemoveSystem : public Engine::System {
    // ReleaseTag ends this match, so an entity and its children are walked through once, while the
    // queries below still find them by RemoveTag.
    const Query m_leaving = Marked<RemoveTag>().None<ReleaseTag>();
    const Query m_materials = Marked<MaterialManagementTag, RemoveTag>();
    const Query m_addresses = Marked<AddressReleaseTag, RemoveTag>();
    const Query m_standing = Marked<RemoveTag, StandOrcaComponent, UniqueIDComponent>();
    const Query m_agents = Marked<RemoveTag, OrcaAgentTag, UniqueIDComponent, OrcaAgentComponent>();
    const Query m_music = Marked<RemoveTag, RevertBackgroundMusicTag, BoidClassifyComponent>();
    const Query m_properties = Marked<RemoveTag, PropertyManagementTag, UniqueIDComponent>();
    const Query m_effects = Marked<RemoveTag, EffectSyncTag, EffectSyncBufElement>();
    const Query m_followers = Marked<RemoveTag, SyncDynamicTag, UniqueIDComponent>();
    CommandBuffer m_commands;

    // Children first, so that none outlives its parent. They are removed themselves: the steps below forget them, too,
    // in the next frame, before they are destroyed.
    void Release(World& world, Entity entity) {
        const auto children = world.Buffer<Engine::Child>(entity);
        // The list can still name a child that is already gone, and no tags may be recorded for
        // that one.
        for (int i = 0; i < children.Size(); ++i)
            if (world.Exists(children[i].Value)) Release(world, children[i].Value);
        m_commands.Add<RemoveTag>(entity);
        m_commands.Add<ReleaseTag>(entity);
    }

    void Update(World& world) override {
        if (!world.IsEmpty(m_leaving))
            for (const Entity entity : world.Entities(m_leaving)) Release(world, entity);

        const RemovalRegistrations& registered = RemovalRegistrations::Get();
        // Only for entities with a UniqueIDComponent; the steps that use it all ask for that
        // component in their query.
        const auto id = [&](Entity entity) { return world.Get<UniqueIDComponent>(entity).identify; };
        Step<MaterialManagementTag>(world, m_commands, m_materials, "EntityRemoveSystem remove material management",
                                    [&](Entity entity) { Forget(registered.Materials, entity); });
        Step<AddressReleaseTag>(world, m_commands, m_addresses, "EntityRemoveSystem remove address",
                                [&](Entity entity) { Forget(registered.Address, entity); });
        Step<StandOrcaComponent>(world, m_commands, m_standing, "EntityRemoveSystem remove stand orca",
                                 [&](Entity entity) { Forget(registered.StandAgent, id(entity)); });
        Step<OrcaAgentTag>(world, m_commands, m_agents, "EntityRemoveSystem remove agent orca", [&](Entity entity) {
            // The influence is read along with the id because unregistering needs both, so
            // OrcaAgentComponent is part of the query besides the tag.
            OrcaUtils::UnregisterAgent(id(entity), world.Get<OrcaAgentComponent>(entity).influence);
        });
        // One piece of music a frame.
        if (const Entity entity = world.First(m_music); !entity.IsNull()) {
            EventDispatcher::TriggerEvent(Events::AudioEvent::RevertMusic,
                                          world.Get<BoidClassifyComponent>(entity).classifyID);
            m_commands.Remove<RevertBackgroundMusicTag>(entity);
        }
        Step<PropertyManagementTag>(world, m_commands, m_properties, "EntityRemoveSystem remove property",
                                    [&](Entity entity) { EntityPropertyManager::UnregisterElement(id(entity)); });
        Step<EffectSyncTag>(world, m_commands, m_effects, "EntityRemoveSystem remove effect", [&](Entity entity) {
            const auto effects = world.Buffer<EffectSyncBufElement>(entity);
            // Ids below 1 name no effect: a buffer with 0 and 7 forgets only 7.
            for (int i = 0; i < effects.Size(); ++i)
                if (effects[i].effectUniqueID >= 1) Forget(registered.Effect, effects[i].effectUniqueID);
        });
        // The marker taken away here is the id itself, not SyncDynamicTag. As removals wait for
        // the buffer, the id can still be read in this update.
        Step<UniqueIDComponent>(world, m_commands, m_followers, "EntityRemoveSystem remove sync dynamic",
                                [&](Entity entity) {
                                    const auto element = ElementCommonManager::GetElement(id(entity));
                                    // An id may by now be registered for another entity. If
                                    // element 12 belongs to a newer one, removing the old entity
                                    // must leave that registration in place.
                                    if (element && element->GetEntity() == entity)
                                        ElementCommonManager::UnregisterElement(id(entity), false, false);
                                });
        m_commands.Play(world);
    }
};
VARNOK_SYSTEM(EntityRemoveSystem);

class EntityReleaseSystem : public Engine::System {
    const Query m_released = Marked<ReleaseTag>();
    void Create(World&) override { Require(m_released); }
    void Update(World& world) override {
        // Recorded for the end of the simulation, so the entities still exist for whatever runs
        // before that.
        world.Commands(Engine::Playback::EndSimulation).Destroy(world.Entities(m_released));
    }
};
VARNOK_SYSTEM(EntityReleaseSystem);

}  // namespace

RemovalRegistrations& RemovalRegistrations::Get() {
    // Made at the first call, so hooks can be set in any order at start-up. The systems fetch it
    // in each update, so a hook set later takes effect from the next one.
    static RemovalRegistrations registrations;
    return registrations;
}

void ElementRemoveManager::Remove(Entity entity) {
    Remove(std::span(&entity, 1));
}

void ElementRemoveManager::Remove(std::span<const Entity> entities) {
    if (!EntityWorldManager::Initialized()) return;
    // Null entities are passed over one by one, so a list may contain them. The tag is only
    // recorded here; the entity does not change during the call.
    for (const Entity entity : entities)
        if (!entity.IsNull()) EntityCommonManager::CmdBuffer().Add<RemoveTag>(entity);
}

void ElementRemoveManager::Remove(const Query& query) {
    // The caller's query is widened to hidden entities and kept off templates, just like those of
    // the stages.
    if (EntityWorldManager::Initialized()) Remove(EntityWorldManager::World().Entities(EvenHidden(query)));
}

void ElementRemoveManager::Remove(int32_t uniqueID) {
    if (!EntityWorldManager::Initialized()) return;
    // The id is looked up now, not when the buffer plays; an unknown id does nothing.
    if (const auto element = ElementCommonManager::GetElement(uniqueID)) Remove(element->GetEntity());
}

void ElementRemoveManager::Remove(std::span<const int32_t> uniqueIDs) {
    for (const int32_t uniqueID : uniqueIDs) Remove(uniqueID);
}

void ElementRemoveManager::RelatedRemove(Entity entity) {
    // Goes into the buffer of the prepare stage and not into CmdBuffer, so the request waits for
    // the next update of PrepareRemoveSystem.
    if (EntityWorldManager::Initialized() && !entity.IsNull()) Prepared().Add<PrepareRemoveTag>(entity);
}

void ElementRemoveManager::RelatedRemove(const Query& query) {
    if (!EntityWorldManager::Initialized()) return;
    for (const Entity entity : EntityWorldManager::World().Entities(EvenHidden(query))) RelatedRemove(entity);
}

}  // namespace Varnok
