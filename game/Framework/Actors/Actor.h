#pragma once

#include "engine/Core/Task.h"
#include "game/Framework/Actors/IAIData.h"
#include "game/Framework/Actors/tComponent.h"

namespace Logic {

class ActorFactory;

// A light object with an identity and a list of components. ActorManager makes and ends actors; a unit of a battle has
// the version and the index of its entity as type and id. It holds its components and they hold it, so an actor that
// isn't needed any more has to be destroyed.
class Actor : public Engine::Counted {
public:
    using Action = Engine::Action<>;

    UnitID mID;
    AI::AIDataRef mAIData;  // until it ends

    int32_t type() const { return mID.type; }
    uint64_t id() const { return static_cast<uint64_t>(int64_t(mID.id)); }
    UnitID ID() const { return mID; }
    UnitID GetID() const { return mID; }
    const AI::AIDataRef& AIData() const { return mAIData; }
    void SetAIData(const AI::AIDataRef& data) { mAIData = data; }
    ActorManager& GetMgr() const;

    // The same component once only. The callback comes right after its Start.
    Engine::Ref<tComponent> AddComponent(const Engine::Ref<tComponent>& comp, Action doWhenStarted = {});
    // By the full name of its class; null, and an error in the log, when there is no such component.
    Engine::Ref<tComponent> AddComponent(const std::string& componenentTypeName, Action doWhenStarted = {});
    template <class T>
    Engine::Ref<T> AddComponent() {
        return Engine::Cast<T>(AddComponent(Engine::Make<T>()));
    }

    const std::vector<Engine::Ref<tComponent>>& Components() const { return mComponentList; }
    // The first one of this class or of a class below it.
    template <class T>
    Engine::Ref<T> GetComponent() const {
        for (const auto& component : mComponentList)
            if (auto fitting = Engine::Cast<T>(component); fitting.Get()) return fitting;
        return {};
    }
    // The first one of exactly this class.
    template <class T>
    Engine::Ref<T> GetSameComponent() const {
        for (const auto& component : mComponentList)
            if (typeid(*component.Get()) == typeid(T)) return Engine::Cast<T>(component);
        return {};
    }
    template <class T>
    std::vector<Engine::Ref<T>> GetComponents() const {
        std::vector<Engine::Ref<T>> all;
        for (const auto& component : mComponentList)
            if (auto fitting = Engine::Cast<T>(component); fitting.Get()) all.push_back(std::move(fitting));
        return all;
    }
    // By the name of its class, without namespace.
    Engine::Ref<tComponent> GetComponent(std::string_view typeName) const;

    // In the next frame, followed by the callback. False for none.
    bool RemoveComponent(const Engine::Ref<tComponent>& component, Action doWhenDestroy = {});
    template <class T>
    Engine::Ref<T> RemoveComponent() {
        const Engine::Ref<T> found = GetComponent<T>();
        RemoveComponent(found);
        return found;
    }
    // At once, and without its OnDestroy.
    void Separate(const Engine::Ref<tComponent>& component);

    virtual void Awake() {}  // while it is made; the others come in the next frame
    virtual void Init() {}
    virtual void Start() {}
    virtual void OnDestroy() {}
    void Destory();  // in the next frame
    void Log(std::string_view info) const;

private:
    friend class ActorManager;
    friend class ActorFactory;
    void End();

    Engine::Ref<ActorFactory> mFactory;
    std::vector<Engine::Ref<tComponent>> mComponentList;
    bool m_ending = false;
};

class CommonActor final : public Actor {};

}  // namespace Logic
