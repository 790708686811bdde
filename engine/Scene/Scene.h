#pragma once

#include "engine/Core/Delegate.h"
#include "engine/Scene/SceneObject.h"

namespace Engine {

// A set of root objects that come and go together. One scene is active: new objects without a parent belong to it.
class Scene {
public:
    explicit Scene(std::string name) : m_name(std::move(name)) {}
    const std::string& Name() const { return m_name; }
    std::span<const Ref<SceneObject>> Roots() const { return m_roots; }  // inactive ones included

private:
    friend class SceneObject;
    friend class Scenes;
    std::string m_name;
    std::vector<Ref<SceneObject>> m_roots;
};

class Scenes {
public:
    static Scene& Active();
    // Survivors of scene loads live here.
    static Scene& Permanent();

    // Ends all objects of the active scene but the survivors, then makes the new scene's objects from parked ones,
    // which `build` returns; all of them are created and enabled before any starts.
    static void Replace(std::string name, const std::function<std::vector<Ref<SceneObject>>()>& build);
    // The same without any objects.
    static void ReplaceWithEmpty(std::string name = "Empty") {
        Replace(std::move(name), [] { return std::vector<Ref<SceneObject>>(); });
    }
    // Ends every object, survivors included, and everything that waits. At exit, and between tests.
    static void Reset();
    static int32_t ResetCount();  // tells the runs of one process apart

    // Fired in this order by Replace, with the names of the scenes.
    static Listeners<void(const std::string& name)>& Unloaded();
    static Listeners<void(const std::string& old, const std::string& now)>& ActiveChanged();
    static Listeners<void(const std::string& name)>& Loaded();
};

}  // namespace Engine
