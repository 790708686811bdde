/*
 * Moves stat events through a frame: the link system hands each posted change or removal to
 * EntitiesExtension and destroys its event, and the cleanup system later takes the marks off
 * again. StatsCalculateSystem finds its work by those marks, so it has to run between the two.
 */
#include "game/World/Simulation/Stats.h"

#include "game/World/Entities/EntitiesExtension.h"

namespace Varnok {
namespace {

using Engine::All, Engine::Entity, Engine::World;

ENGINE_REGISTER(StatReceiveAuthoring, Authoring);
ENGINE_REGISTER(StatTemplateAuthoring, Authoring);

// StatBaseBaker links a stat to its context only if this tag is already there, so on an object
// with both authorings this baker has to come first.
const Engine::Baker<StatReceiveAuthoring> StatReceiveBaker([](const StatReceiveAuthoring&, World& world, Entity to) {
    world.Add<StatReceiveTag>(to);
    world.AddBuffer<StatReceivedBufElement>(to);
});
const StatBaseBaker<StatTemplateAuthoring, StatTemplateComponent> StatTemplateBaker;

// Removes the mark from all that have it, except from what is leaving.
template <class Mark>
void Unmark(World& world) {
    for (const Entity entity : world.Entities(All<Mark>().template None<RemoveTag>())) world.Remove<Mark>(entity);
}

}  // namespace

void StatsReceiveLinkSystem::Update(World& world) {
    static const Engine::Query changes = All<StatChangedComponent>().None<RemoveTag>(),
                               removals = All<StatRemovedComponent>().None<RemoveTag>();
    // Loops over a snapshot because the body destroys the entities that the query matches.
    for (const auto& [change, event] : world.Snapshot<StatChangedComponent>(changes)) {
        EntitiesExtension::SetStatsChanged(world, change.context, change.receiver);
        world.Destroy(event);
    }
    for (const auto& [removal, event] : world.Snapshot<StatRemovedComponent>(removals)) {
        EntitiesExtension::SetStatsRemoved(world, removal.context);
        world.Destroy(event);
    }
}

void StatsEventCleanupSystem::Update(World& world) {
    Unmark<StatChangedTag>(world);
    Unmark<StatRemovedTag>(world);
    // Each calculation appends its type, so two changed stats of one receiver leave two equal
    // entries. Without this the list would grow from frame to frame.
    for (const Entity receiver : world.Entities(All<StatReceivedBufElement>()))
        world.Buffer<StatReceivedBufElement>(receiver).Clear();
}

}  // namespace Varnok
