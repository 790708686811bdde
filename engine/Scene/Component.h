#pragma once

#include "engine/Core/Delegate.h"
#include "engine/Core/Value.h"
#include "engine/Scene/Routine.h"

namespace Engine {

class SceneObject;

// Behaviour attached to a scene object. The frame loop calls the hooks below; a hook that a class doesn't override
// costs nothing after its first frame. An error in a hook is logged and stops nothing else.
//
// Awake runs once, when the object first becomes active in its scene, after the stored fields, the parent and the
// placement are set, within the call that made it active; OnEnable follows at once. Start runs once, at the beginning
// of a later frame, before the first Update of any kind. An object that never was active gets no hook at all.
class Component : public Counted {
public:
    virtual void Awake() {}
    virtual void OnEnable() {}
    virtual void Start() {}
    virtual void FixedUpdate();
    virtual void Update();
    virtual void LateUpdate();
    virtual void OnDisable() {}
    virtual void OnDestroy() {}
    virtual void OnApplicationPause(bool /*paused*/) {}
    virtual void OnApplicationFocus(bool /*focused*/) {}
    virtual void OnApplicationQuit() {}

    // The object it is attached to. Throws once the component is destroyed.
    SceneObject& Object() const;
    const std::string& Name() const;  // of the object
    int32_t InstanceId() const { return m_id; }

    bool IsEnabled() const { return m_enabled; }
    void SetEnabled(bool enabled);
    // Enabled, on an object that is active in its scene.
    bool IsRunning() const { return m_running; }

    // Frame hooks run by rank, then in the order of creation.
    virtual int Rank() const { return 0; }
    // True for classes of which an object holds one at most; adding another gives the first.
    virtual bool IsSingle() const { return false; }
    // Adds what this component needs beside it; runs before Awake.
    virtual void AddRequired(SceneObject&) {}
    // Called after OnDestroy: drops listeners and references that would keep other objects alive. Stored references to
    // objects go by themselves.
    virtual void ReleaseReferences();
    // Called when the placement of the object was set from outside; rectangles follow it.
    virtual void OnPlacementSet() {}
    // Called when a child of the object came, went, changed its place among the others or its own active flag.
    virtual void OnChildrenChanged() {}

    // Routines end with their host, and when its object becomes inactive.
    RoutineHandle StartRoutine(Routine routine, std::string name = {});
    void StopRoutine(std::string_view name);
    void StopAllRoutines();

    // Calls a registered method after some seconds of game time, once or again and again. After a long frame a repeated
    // call catches up.
    void Invoke(std::string_view method, double delay);
    void InvokeRepeating(std::string_view method, double delay, double interval);
    void CancelInvoke(std::string_view method = {});  // all when empty
    bool IsInvoking(std::string_view method) const;

protected:
    Component();

private:
    friend class SceneObject;
    friend class FrameHooks;
    friend class Routines;
    friend class Cloner;
    SceneObject* m_object = nullptr;
    int32_t m_id;
    int32_t m_routines = 0;  // running ones
    bool m_enabled = true;
    bool m_awake = false;
    bool m_running = false;
    bool m_started = false;
    uint8_t m_hooks = 0xFF;  // frame hooks that the class may override
};

}  // namespace Engine
