#pragma once
// In reserve: for scene objects with named states.

#include "engine/Core/Math.h"
#include "game/Basics/Containers/Singleton.h"
#include "game/Basics/Events/MessageDispatcher.h"
#include "game/Basics/States/NamedStateMachine.h"

namespace Engine {
struct Collider;
struct StatefulTriggerEvent;
}  // namespace Engine

namespace Varnok {

// A named state that also answers what happens to its owner. The answers tell whether it has dealt with it.
template <class T>
class SimpleState : public NamedState {
public:
    using NamedState::NamedState;
    virtual void Enter(T /*owner*/) {}
    virtual void Exit(T /*owner*/) {}
    virtual void Update(T /*owner*/) {}
    virtual void FixedUpdate(T /*owner*/) {}
    virtual bool CollisionEnter(T /*owner*/, const Engine::StatefulTriggerEvent& /*collision*/) { return false; }
    virtual bool CollisionExit(T /*owner*/, const Engine::StatefulTriggerEvent& /*collision*/) { return false; }
    virtual bool TriggerEnter(T /*owner*/, const Engine::Collider& /*collider*/) { return false; }
    virtual bool TriggerExit(T /*owner*/, const Engine::Collider& /*collider*/) { return false; }
    virtual bool ClickDown(T /*owner*/, Engine::Vector3& /*worldPos*/) { return false; }
    virtual bool ClickDrag(T /*owner*/, Engine::Vector3& /*worldPos*/) { return false; }
    virtual bool ClickUp(T /*owner*/, Engine::Vector3& /*worldPos*/) { return false; }
    virtual bool Message(T /*owner*/, const MessageBody& /*message*/) { return false; }
};

template <class T>
class SimpleStateFactory : public Singleton<SimpleStateFactory<T>>, public NamedStates<SimpleState<T>> {
public:
    // None when there is none of that name.
    Engine::Ref<SimpleState<T>> GetState(const std::string& stateName) const {
        const auto* found = this->m_States.Find(stateName);
        return found ? *found : Engine::Ref<SimpleState<T>>();
    }
};

// Frames go to the global state first and then to the current one. Events go to the current state, and to the global
// one when the current one hasn't dealt with them.
template <class T>
class SimpleStateMachine : public NamedStateMachine<T, SimpleState<T>> {
    using S = SimpleState<T>;

public:
    explicit SimpleStateMachine(T owner = T()) : SimpleStateMachine::NamedStateMachine(std::move(owner)) {}

    // A name that isn't registered changes nothing.
    void ChangeState(const std::string& stateName) {
        if (stateName.empty() || this->IsCurrentState(stateName)) return;
        Enter(SimpleStateFactory<T>::Instance().GetState(stateName));
    }
    // Reverting again leads back again.
    void RevertState() {
        if (this->m_Previous && !this->IsCurrentState(this->m_Previous->Name())) Enter(this->m_Previous);
    }
    void Update() { Forward(&S::Update); }
    void FixedUpdate() { Forward(&S::FixedUpdate); }

    bool CollisionEnter(const Engine::StatefulTriggerEvent& collision) { return Offer(&S::CollisionEnter, collision); }
    bool CollisionExit(const Engine::StatefulTriggerEvent& collision) { return Offer(&S::CollisionExit, collision); }
    bool TriggerEnter(const Engine::Collider& collider) { return Offer(&S::TriggerEnter, collider); }
    bool TriggerExit(const Engine::Collider& collider) { return Offer(&S::TriggerExit, collider); }
    bool ClickDown(Engine::Vector3& worldPos) { return Offer(&S::ClickDown, worldPos); }
    bool ClickDrag(Engine::Vector3& worldPos) { return Offer(&S::ClickDrag, worldPos); }
    bool ClickUp(Engine::Vector3& worldPos) { return Offer(&S::ClickUp, worldPos); }
    bool HandleMessage(const MessageBody& message) { return Offer(&S::Message, message); }

protected:
    ~SimpleStateMachine() override = default;

private:
    void Enter(const Engine::Ref<S>& state) {
        const Engine::Ref<const SimpleStateMachine> keep(this);
        if (state) this->Change(state);
    }
    void Forward(void (S::*phase)(T)) {
        const Engine::Ref<const SimpleStateMachine> keep(this);
        if (const Engine::Ref<S> state = this->m_Global) ((*state).*phase)(this->m_Owner);
        if (const Engine::Ref<S> state = this->m_Current) ((*state).*phase)(this->m_Owner);
    }
    template <class E>
    bool Offer(bool (S::*event)(T, E&), E& what) {
        const Engine::Ref<const SimpleStateMachine> keep(this);
        for (const Engine::Ref<S>& state : {this->m_Current, this->m_Global})
            if (state && ((*state).*event)(this->m_Owner, what)) return true;
        return false;
    }
};

}  // namespace Varnok
