#pragma once

#include "engine/Scene/Component.h"

namespace Varnok {

// A state that its owner drives itself.
class IState {
public:
    virtual void Initialize() = 0;
    virtual void Release() = 0;
    virtual void Enter() = 0;
    virtual void Exit() = 0;
    virtual void Tick() = 0;
    virtual void FixedTick() = 0;

protected:
    ~IState() = default;
};

// A state that is a component of a scene object. T is written as it is passed, such as IShootController*; the owner
// detaches itself before it goes.
template <class T>
class StateBehaviour : public Engine::Component, public IState {
public:
    void Attach(T owner) { m_Owner = owner; }
    // Only by the owner itself.
    void Detach(T owner) {
        if (m_Owner == owner) m_Owner = T();
    }

    void Initialize() override {}  // when it awakes
    void Release() override {}     // when it is destroyed
    void Enter() override {}
    void Exit() override {}
    void Tick() override {}
    void FixedTick() override {}

    void Awake() override { Initialize(); }
    void OnDestroy() override {
        Release();
        m_Owner = T();
    }

protected:
    StateBehaviour() = default;

    T m_Owner{};
};

}  // namespace Varnok
