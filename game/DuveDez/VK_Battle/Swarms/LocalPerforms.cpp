/*
 * Lets scene objects of a show hit the entities around them. The show's element finds its
 * assistors by id and begins them; each then queries a sphere, at once or by a timer, and hands
 * what it finds to the hit and die managers. A LocalPerformAssistor first reports the fish among
 * them by event. Assistors enter the element's lists in Awake and leave them in OnDestroy.
 */
#include "game/DuveDez/VK_Battle/Swarms/LocalPerforms.h"

#include "game/DuveDez/Varnok/Effects/EffectPoolManager.h"
#include "game/DuveDez/Varnok/Entities/EntityCommonManager.h"
#include "game/DuveDez/Varnok/Events/EventDispatcher.h"
#include "game/DuveDez/Varnok/Timers/TimerManager.h"
#include "game/DuveDez/VK_Battle/Life/ElementDieManager.h"

namespace Varnok {

using Engine::Entity;

namespace {

[[maybe_unused]] const bool s_joined = [] {
    Engine::Register<LocalPerformElement, Engine::Component>()
        .Method("TriggerImpact", &LocalPerformElement::TriggerImpact)
        .Method("RevertImpl", &LocalPerformElement::RevertImpl);
    Engine::Register<LocalPerformAssistor, Engine::Component>().Method("OnRevert", &LocalPerformAssistor::OnRevert);
    return true;
}();
ENGINE_REGISTER(PerformAuthoring, Authoring);

// Passes over entities that lack the tag or one of the three components, so the result can be
// shorter than the input or empty.
std::vector<LocalFishDeadParameter> FishAmong(const std::vector<Entity>& entities) {
    std::vector<LocalFishDeadParameter> fish;
    for (const Entity entity : entities) {
        UniqueIDComponent id;
        BoidClassifyComponent kind;
        Engine::LocalTransform place;
        if (EntityCommonManager::HasTag<FishTag>(entity)
            && EntityCommonManager::QueryComponent(entity, id, kind, place))
            fish.push_back({id.identify, kind.classifyID, place.Position});
    }
    return fish;
}

}  // namespace

void LocalCollisionAssistor::Awake() {
    AttachOwner();
}
void LocalCollisionAssistor::OnDestroy() {
    // The timer's callback points to this object, so it has to be gone before the object is.
    End();
    DetachOwner();
}

void LocalCollisionAssistor::Begin() {
    // An assistor holds one timer id. Beginning again without this would overwrite the id, and the
    // old timer could no longer be stopped.
    End();
    // With impactCount 3 the timer is asked for 2 hits and Begin makes none itself; with 1 or less
    // there is a single hit right here.
    if (impactCount < 2)
        Collision();
    else
        m_TimerID =
            TimerManager::AddTimer(0, {this, &LocalCollisionAssistor::Collision}, impactInterval, impactCount - 1);
}
void LocalCollisionAssistor::End() {
    // The id is zeroed as it is handed over, so ending twice doesn't remove the same timer twice.
    TimerManager::RemoveTimer(std::exchange(m_TimerID, 0));
}

void LocalCollisionAssistor::Collision() {
    const Engine::Vector3 place = Object().Position();
    CollisionQueries::SphereMultiQueryByDesc(
        place, place, sphereRadius, m_QueryLimit,
        [this](bool hit, const std::vector<HitResultData>& results) {
            if (!hit) return;
            std::vector<Entity> entities;
            for (const HitResultData& result : results) entities.push_back(result.entity);
            HandleHitEntity(entities);
        },
        m_QueryDesc);
}

void LocalCollisionAssistor::HandleHitEntity(const std::vector<Entity>& entities) {
    ElementHitManager::Hit(entities);
    ElementDieManager::Die(entities);
}

void LocalPerformElement::RegisterAssistor(LocalPerformAssistor& assistor) {
    m_Assistors[assistor.ID()].push_back(&assistor);
}
void LocalPerformElement::UnregisterAssistor(LocalPerformAssistor& assistor) {
    std::erase(m_Assistors[assistor.ID()], &assistor);
}
// Looks up without adding an entry, unlike the subscript used elsewhere, which leaves an empty
// list behind for an unknown id.
const LocalPerformElement::Assistors* LocalPerformElement::FindAssistors(int32_t id) const {
    const auto found = m_Assistors.find(id);
    return found == m_Assistors.end() ? nullptr : &found->second;
}
void LocalPerformElement::ChangeAssistorsQueryDesc(int32_t id, const Engine::Query& queryDesc) {
    for (LocalPerformAssistor* assistor : m_Assistors[id]) assistor->SetQueryDesc(queryDesc);
}
void LocalPerformElement::RefreshAssistors() {
    // Queries use the copied limit, so a new validLimit counts only after this has run again.
    for (const auto& [id, assistors] : m_Assistors)
        for (LocalPerformAssistor* assistor : assistors) assistor->RefreshQueryLimit();
}
// Goes through a copy of the list, so assistors that unregister during a hit don't disturb the
// loop.
void LocalPerformElement::TriggerImpact(int32_t id) {
    // A hit may end the show.
    for (const Engine::Ref<LocalPerformAssistor> assistor : Assistors(m_Assistors[id]))
        if (assistor) assistor->Begin();
}
void LocalPerformElement::RevertImpl() {
    if (const auto pool = EffectPoolManager::DefaultPool()) pool->Revert(&Object());
}

void LocalPerformAssistor::AttachOwner() {
    // An assistor without an owner is in no list, so no TriggerImpact reaches it.
    if (m_Owner) m_Owner->RegisterAssistor(*this);
}
void LocalPerformAssistor::DetachOwner() {
    if (m_Owner) m_Owner->UnregisterAssistor(*this);
}

void LocalPerformAssistor::HandleHitEntity(const std::vector<Entity>& entities) {
    // Read before the base class hits and kills the entities, while their components can still be
    // queried.
    const std::vector<LocalFishDeadParameter> fish = FishAmong(entities);
    // The form of the event depends on the limit too: with validLimit 3 and one fish hit,
    // FishesDead is sent with a list of one.
    if (fish.size() == 1 && validLimit <= 1)
        EventDispatcher::TriggerEvent(Events::LocalEvent::FishDead, fish.front());
    else if (!fish.empty())
        EventDispatcher::TriggerEvent(Events::LocalEvent::FishesDead, fish);
    LocalCollisionAssistor::HandleHitEntity(entities);
}

}  // namespace Varnok
