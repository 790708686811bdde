#pragma once

#include "engine/Core/Class.h"
#include "game/Framework/Actors/MainManager.h"
#include "game/Framework/Actors/UnitID.h"

namespace Trellisk {
class Blackboard;
}

namespace Logic {

class Actor;
class ActorManager;

// A part of an actor. The actor calls the hooks: Awake at once when it is added, Start in the next frame, OnDestroy
// when it is removed or its actor ends; from then on references to it test false.
//
// Classes whose methods behaviour trees call by name register them: docs/trees.md.
class tComponent : public Engine::Counted {
public:
    virtual void SetActor(const Engine::Ref<Actor>& owner);
    virtual void Awake() {}
    virtual void Start() {}
    virtual void OnDestroy() {}
    virtual void RegisterMsg(ActorManager& /*mgr*/) {}
    virtual void Log(std::string_view log) const;
    // Leaves its actor, in the next frame.
    virtual void Destory();
    // Of the behaviour tree that it belongs to. Such components come first when that tree looks for an action.
    virtual Engine::Ref<Trellisk::Blackboard> GetAIBlackboard() const;

    // The actor; none before it is added and after its removal. It stays when the actor itself ends.
    const Engine::Ref<Actor>& Owner() const { return mActor; }
    UnitID ID() const;
    const Engine::ClassInfo* Class() const;  // null for an unregistered class
    std::string ClassName() const;           // without namespace

protected:
    tComponent();
    ~tComponent() override;

    Engine::Ref<Actor> mActor;

private:
    friend class Actor;
    friend class ActorManager;
    void End();
    mutable const Engine::ClassInfo* m_class = nullptr;
};

// A component that may be called in every frame, on wish.
class tProcessComponent : public tComponent, public IProcess, public ILateUpdate {
public:
    void Process() override {}
    void LateUpdate() override {}
    void StartProcess() { MainManager::Instance->Append(this); }
    void StopProcess() { MainManager::Instance->Remove(this); }
    void StartLateUpdate() { MainManager::Instance->AppendLateUpdate(this); }
    void StopLateUpdate() { MainManager::Instance->RemoveLateUpdate(this); }
    void OnDestroy() override {
        StopProcess();
        StopLateUpdate();
    }
};

}  // namespace Logic
