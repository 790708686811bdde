/*
 * Holds the active and the permanent scene, which last as long as the process; only their names
 * and root objects change. Replace empties the active scene, builds the new roots, activates them
 * and tells the listeners. Reset empties both scenes and then discards the work that was waiting.
 */
#include "engine/Scene/Scene.h"

#include "engine/Core/MainThread.h"
#include "engine/Scene/DelayedCalls.h"

namespace Engine {
namespace {
Scene s_active("Empty"), s_permanent("Permanent");
int32_t s_resets = 0;
}  // namespace

Scene& Scenes::Active() {
    return s_active;
}
Scene& Scenes::Permanent() {
    return s_permanent;
}

Listeners<void(const std::string&)>& Scenes::Unloaded() {
    static Listeners<void(const std::string&)> listeners;
    return listeners;
}
Listeners<void(const std::string&, const std::string&)>& Scenes::ActiveChanged() {
    static Listeners<void(const std::string&, const std::string&)> listeners;
    return listeners;
}
Listeners<void(const std::string&)>& Scenes::Loaded() {
    static Listeners<void(const std::string&)> listeners;
    return listeners;
}

void Scenes::Replace(std::string name, const std::function<std::vector<Ref<SceneObject>>()>& build) {
    // The old objects end before the new ones begin: many of them empty tables that both share.
    while (!s_active.m_roots.empty()) {
        // A copy, because removing takes objects out of the list itself. The outer loop catches
        // roots that are added meanwhile.
        const auto ending = s_active.m_roots;
        SceneObject::Remove(ending);
    }
    // Renamed before the first event, so listeners of Unloaded get the old name but already find
    // the new one on the scene.
    const std::string old = std::exchange(s_active.m_name, name);
    Unloaded().Fire(old);

    const auto roots = build();
    for (const auto& root : roots) {
        root->m_scene = &s_active;
        s_active.m_roots.push_back(root);
    }
    // A second pass, so that hooks find all new roots in the scene. A hook may also have destroyed
    // a later root, hence the test.
    for (const auto& root : roots)
        if (root) root->UpdateActivity();
    ActiveChanged().Fire(old, name);
    Loaded().Fire(name);
}

void Scenes::Reset() {
    for (Scene* scene : {&s_active, &s_permanent})
        while (!scene->m_roots.empty()) {
            const auto ending = scene->m_roots;
            SceneObject::Remove(ending);
        }
    // Needed here because no frame may follow that would do it.
    SceneObject::DestroyMarked();
    s_active.m_name = "Empty";
    // Cleared after the objects have ended, since their last hooks can still ask for calls.
    DelayedCalls::Clear();
    MainThread::DiscardPosted();
    Tasks::ReleaseWaiting();
    ++s_resets;
}
int32_t Scenes::ResetCount() {
    return s_resets;
}

}  // namespace Engine
