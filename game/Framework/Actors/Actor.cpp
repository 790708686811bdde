/*
 * Runs the life of components and the end of actors. AddComponent links both sides and calls Awake
 * at once, while Start follows from a timer of 0 seconds. RemoveComponent defers its work in the
 * same way. Actor::End, which ActorManager calls, runs the actor's own OnDestroy before it ends
 * the components, and a second End does nothing.
 */
#include "game/Framework/Actors/Actor.h"

#include "game/Framework/Actors/ActorManager.h"
#include "game/Framework/BehaviourTree/Blackboard.h"
#include "game/Framework/LOG.h"
#include "game/Framework/Timers/Timer.h"

ENGINE_REGISTER(Logic::tComponent);
ENGINE_REGISTER(Logic::tProcessComponent, Logic::tComponent);

namespace Logic {

// ---- Components

tComponent::tComponent() = default;
tComponent::~tComponent() = default;

void tComponent::SetActor(const Engine::Ref<Actor>& owner) {
    mActor = owner;
}
Engine::Ref<Trellisk::Blackboard> tComponent::GetAIBlackboard() const {
    return {};
}
UnitID tComponent::ID() const {
    return mActor->GetID();
}
void tComponent::Log(std::string_view log) const {
    LOG::log(log);
}
void tComponent::Destory() {
    if (mActor) mActor->RemoveComponent(this);
}

const Engine::ClassInfo* tComponent::Class() const {
    if (!m_class) m_class = Engine::Classes::Of(*this);
    return m_class;
}
std::string tComponent::ClassName() const {
    return Class() ? Class()->Name() : Engine::ShortName(typeid(*this));
}

void tComponent::End() {
    if (!IsAlive()) return;
    Engine::Guarded("OnDestroy", [this] { OnDestroy(); });
    MarkDestroyed();
}

// ---- Actors

ActorManager& Actor::GetMgr() const {
    return *mFactory->mManager;
}

Engine::Ref<tComponent> Actor::AddComponent(const Engine::Ref<tComponent>& comp, Action doWhenStarted) {
    // A component that is already in the list comes back as it is, without another Awake or Start,
    // and doWhenStarted isn't called.
    if (!comp || std::find(mComponentList.begin(), mComponentList.end(), comp) != mComponentList.end()) return comp;
    // Owner and list entry are set first, so Awake can already use the actor and find the other
    // components.
    comp->mActor = this;
    mComponentList.push_back(comp);
    comp->Awake();
    AI::Timer::WaitSecond(0, [comp, call = std::move(doWhenStarted)] {
        if (!comp) return;
        comp->Start();
        if (call) call();
    });
    return comp;
}

Engine::Ref<tComponent> Actor::AddComponent(const std::string& componenentTypeName, Action doWhenStarted) {
    const Engine::ClassInfo* type = Engine::Classes::Find(componenentTypeName);
    if (!type) {
        LOG::logError("No exist type : " + componenentTypeName);
        return {};
    }
    const auto component = Engine::Cast<tComponent>(type->Create());
    if (!component) {
        LOG::logError(componenentTypeName + " is not tComponent");
        return {};
    }
    return AddComponent(component, std::move(doWhenStarted));
}

// Compares names alone, so the name of a base class doesn't find a component derived from it.
Engine::Ref<tComponent> Actor::GetComponent(std::string_view typeName) const {
    for (const auto& component : mComponentList) {
        const Engine::ClassInfo* type = component->Class();
        if (type ? type->Name() == typeName : component->ClassName() == typeName) return component;
    }
    return {};
}

bool Actor::RemoveComponent(const Engine::Ref<tComponent>& component, Action doWhenDestroy) {
    if (!component) return false;
    // The result true means just that the request was queued. Of two requests for one component in
    // the same frame both return true, but the second finds it gone and doesn't call its callback.
    AI::Timer::WaitSecond(0, [component, call = std::move(doWhenDestroy)] {
        if (!component || !component->mActor) return;  // it has gone with its actor, or by an earlier request
        const Engine::Ref<Actor> owner = component->mActor;
        // End comes before Separate, which clears mActor, so OnDestroy can still reach the actor.
        component->End();
        owner->Separate(component);
        if (call) call();
    });
    return true;
}

void Actor::Separate(const Engine::Ref<tComponent>& component) {
    // The argument may be a reference into mComponentList itself, which the erase would change, so
    // a copy is held.
    const Engine::Ref<tComponent> keep = component;
    std::erase(mComponentList, keep);
    keep->mActor = nullptr;
}

void Actor::Destory() {
    GetMgr().DestoryActor(this);
}

void Actor::Log(std::string_view info) const {
    LOG::log(info);
}

void Actor::End() {
    if (std::exchange(m_ending, true)) return;
    Engine::Guarded("OnDestroy", [this] { OnDestroy(); });
    // A component's OnDestroy may change mComponentList, so the walk goes over a copy.
    const auto components = mComponentList;
    for (const auto& component : components) component->End();
    mComponentList.clear();
    mAIData = nullptr;  // it often holds components, which hold this actor
    MarkDestroyed();
}

}  // namespace Logic
