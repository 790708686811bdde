/*
 * Lets pooled scene objects follow entities until a time on the real clock. ShowEffect borrows a
 * copy, which has an id from EffectFindManager, and leaves that id and the end time in the
 * entity's buffer together with a tag. EffectSyncSystem then visits the tagged entities, passes
 * their transforms on to the objects, and gives an object back to the pool once its time is over.
 * The entity data holds ids instead of pointers, so an object that has been destroyed is simply no
 * longer found.
 */
#include "game/World/Effects/EffectSync.h"

#include "engine/Core/Time.h"
#include "engine/Ecs/CommandBuffer.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Effects/EffectPoolManager.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Simulation/ElementRemoveManager.h"

namespace Varnok {

using Engine::Entity, Engine::LocalTransform, Engine::World;

namespace {

ENGINE_REGISTER(EffectSyncAuthoring, Authoring);
const Engine::Baker<EffectSyncAuthoring> s_baker([](const EffectSyncAuthoring&, World& world, Entity to) {
    world.AddBuffer<EffectSyncBufElement>(to);
});

[[maybe_unused]] const bool s_joined = [] {
    Engine::Register<EffectSyncEntity, Engine::Component>().Method("OnRevert", &EffectSyncEntity::OnRevert);
    RemovalRegistrations::Get().Effect = &EffectFindManager::RevertEffect;
    return true;
}();

}  // namespace

int32_t EffectSyncEntity::UniqueID() {
    // The scale is saved before the id is handed out, as the system may overwrite it from then on.
    // A copy that is borrowed again keeps its id and its saved scale.
    if (m_UniqueID == -1) {
        m_SrcScale = Object().LocalScale();
        m_UniqueID = EffectFindManager::RegisterEffect(*this);
    }
    return m_UniqueID;
}

void EffectSyncEntity::OnDestroy() {
    EffectFindManager::UnregisterEffect(m_UniqueID);
}

void EffectSyncEntity::OnRevert() {
    // Without an id no scale has been saved, and m_SrcScale would still be the default of 1, 1, 1.
    if (m_UniqueID != -1) Object().SetLocalScale(m_SrcScale);
}

void EffectSyncEntity::Synchronization(const LocalTransform& place) {
    const SyncParts parts(syncMode);
    if (parts.Position) Object().SetPosition(place.Position);
    if (parts.Rotation) Object().SetRotation(place.Rotation);
    if (parts.Scale) Object().SetLocalScale(Engine::Vector3(place.Scale));
}

int32_t EffectFindManager::RegisterEffect(EffectSyncEntity& effect) {
    // The counter rises first, so ids start at 1 and the checks elsewhere can take anything below
    // that as no effect.
    ms_Elements[++ms_LastID] = &effect;
    return ms_LastID;
}

EffectSyncEntity* EffectFindManager::GetSync(int32_t uniqueID) {
    const auto found = ms_Elements.find(uniqueID);
    return found == ms_Elements.end() ? nullptr : found->second;
}

void EffectFindManager::RevertEffect(int32_t uniqueID) {
    if (uniqueID < 1)
        return LogManager::Error("EffectFindManager revert an invalid effect: " + std::to_string(uniqueID));
    const auto pool = EffectPoolManager::DefaultPool();
    if (EffectSyncEntity* effect = GetSync(uniqueID); effect && pool) pool->Revert(&effect->Object());
}

void EffectSyncManager::ShowEffect(const std::string& name, Entity entity, double endTime) {
    const auto pool = EffectPoolManager::DefaultPool();
    // Written as a negation, the time check turns away NaN as well as 0 and negative times.
    if (!pool || name.empty() || !(endTime > 0) || !EntityCommonManager::ExistEntity(entity)
        || EntityCommonManager::HasTag<EffectSyncTag>(entity))
        return;
    pool->Borrow(name, [name, entity, endTime](const EffectPool::Copy& copy) {
        const auto effect = copy->GetComponent<EffectSyncEntity>();
        // The entity may have gone while the template was loaded.
        if (effect && EntityCommonManager::ExistEntity(entity)) {
            // The buffer is filled before the tag is set, as the system removes the tag from an
            // entity whose buffer is empty.
            EntityCommonManager::AddBufferElement(
                entity, EffectSyncBufElement{effect->UniqueID(), static_cast<float>(endTime)});
            return EntityCommonManager::AddTag<EffectSyncTag>(entity);
        }
        TimerManager::AddTimer(1, [copy] {
            if (const auto home = EffectPoolManager::DefaultPool()) home->Revert(copy);
        });
        if (!effect) LogManager::FormatError("Effect {0} lack required component<EffectSyncEntity>!", name);
    });
}

void EffectSyncManager::HideEffect(Entity entity) {
    Engine::Buffer<EffectSyncBufElement> effects;
    EntityCommonManager::QueryBuffer(entity, effects);
    for (EffectSyncBufElement& effect : effects) effect.endRealTime = 0;
}
void EffectSyncManager::HideEffect(int32_t uniqueID) {
    Entity entity;
    Engine::Vector3 place;
    if (uniqueID > 0 && EntityCommonManager::QueryEntity(uniqueID, entity, place)) HideEffect(entity);
}

void EffectSyncSystem::Update(World& world) {
    const double now = Engine::Time::Real();
    Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
    world.Visit(m_shown, [&](Entity entity) {
        const auto effects = world.Buffer<EffectSyncBufElement>(entity);
        effects.RemoveIf([&](const EffectSyncBufElement& own) {
            if (own.effectUniqueID < 1) return false;
            // With an end time of 13 the object still follows at 12.9 and goes back at 13. If it
            // has been destroyed earlier, its element stays in the buffer until then.
            const bool isOver = now >= own.endRealTime;
            if (isOver)
                EffectFindManager::RevertEffect(own.effectUniqueID);
            else if (EffectSyncEntity* effect = EffectFindManager::GetSync(own.effectUniqueID))
                effect->Synchronization(world.Get<LocalTransform>(entity));
            return isOver;
        });
        // Until this plays at the end of the simulation the tag is still there, and ShowEffect
        // does nothing for the entity.
        if (effects.IsEmpty()) commands.Remove<EffectSyncTag>(entity);
    });
}

}  // namespace Varnok
