#pragma once

#include "engine/Core/OrderedMap.h"
#include "game/Basics/Containers/Singleton.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

// The states of one kind, by id: StateFactory<SceneStateID, State<SceneStateID>>::Instance(). Main thread only.
template <class I, class S>
class StateFactory : public Singleton<StateFactory<I, S>> {
public:
    // The first one of an id stays.
    void RegisterState(const Engine::Ref<S>& state) {
        if (!state) return;
        if (!m_States.Add(state->ID(), state))
            return LogManager::Error("StateFactory repeat register state: " + Engine::ToText(state->ID()));
        state->Initialize();
        LogManager::Info("StateFactory register state finish: " + Engine::ToText(state->ID()));
    }
    // Releases and drops the one that has the id of this one.
    void UnregisterState(const Engine::Ref<S>& state) {
        const Engine::Ref<S>* found = state ? m_States.Find(state->ID()) : nullptr;
        if (!found) return;
        const Engine::Ref<S> removed = *found;
        m_States.Remove(removed->ID());
        removed->Release();
        LogManager::Info("StateFactory unregister state: " + Engine::ToText(removed->ID()));
    }
    // None, and an error in the log, when there is none of that id.
    Engine::Ref<S> GetState(I id) const {
        if (const Engine::Ref<S>* found = m_States.Find(id)) return *found;
        LogManager::Error("StateFactory get an unregistered state: " + Engine::ToText(id));
        return {};
    }
    // Drops all without releasing them.
    void Clear() { m_States.clear(); }

private:
    Engine::OrderedMap<I, Engine::Ref<S>> m_States;
};

}  // namespace Varnok
