/*
 * Turns the identity numbers that content gives to an object into components of its entity and
 * enters unique ids above 0 into the element registry. An entity that is live when baked is
 * registered at once. A prototype only gets a tag, which IdentifyRegisterSystem uses up later.
 */
#include "game/World/Entities/IdentityAuthoring.h"

#include "game/World/Entities/ElementCommonManager.h"
#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {
namespace {

using Engine::Baker, Engine::Entity, Engine::World;

ENGINE_REGISTER(Authoring, Engine::Component);
ENGINE_REGISTER(IdentifyAuthoring, Authoring);
ENGINE_REGISTER(UniqueIDAuthoring, Authoring);
ENGINE_REGISTER(VerifyIDAuthoring, Authoring);
ENGINE_REGISTER(TagIDAuthoring, Authoring);

void AddUniqueID(World& world, Entity to, int32_t id) {
    // Added for ids of 0 or less too, so the component alone doesn't prove that the registry knows
    // the entity.
    world.Add(to, UniqueIDComponent{id});
    if (id <= 0) return;
    // A prototype isn't in the battle; its copies are registered when they appear.
    if (world.Has<Engine::Prototype>(to))
        world.Add<IdentifyRegisterTag>(to);
    else
        ElementCommonManager::RegisterEntity(id, to, true);
}

const Baker<IdentifyAuthoring> IdentifyBaker([](const IdentifyAuthoring& from, World& world, Entity to) {
    world.Add(to, VerifyIDComponent{from.verifyID});
    // 0 is a real tag, the one that IsSelf looks for, so only numbers below it count as none.
    if (from.tagID >= 0) world.Add(to, TagIDComponent{from.tagID});
    AddUniqueID(world, to, from.uniqueID);
});
const Baker<UniqueIDAuthoring> UniqueIDBaker([](const UniqueIDAuthoring& from, World& world, Entity to) {
    AddUniqueID(world, to, from.identify);
});
const Baker<VerifyIDAuthoring> VerifyIDBaker([](const VerifyIDAuthoring& from, World& world, Entity to) {
    world.Add(to, VerifyIDComponent{from.identify});
});
const Baker<TagIDAuthoring> TagIDBaker([](const TagIDAuthoring& from, World& world, Entity to) {
    world.Add(to, TagIDComponent{from.tagID});
});

class IdentifyRegisterSystem : public Engine::System {
    const Engine::Query m_new = Engine::All<IdentifyRegisterTag, UniqueIDComponent>().None<RemoveTag>();
    void Create(World&) override { Require(m_new); }
    void Update(World& world) override {
        for (const Entity entity : world.Entities(m_new)) {
            const int32_t id = world.Get<UniqueIDComponent>(entity).identify;
            if (id > 0) ElementCommonManager::RegisterEntity(id, entity, true);
            // Goes even when the id isn't above 0; otherwise the entity would match the query
            // again at the next update.
            world.Remove<IdentifyRegisterTag>(entity);
        }
    }
};
VARNOK_SYSTEM(IdentifyRegisterSystem);

}  // namespace
}  // namespace Varnok
