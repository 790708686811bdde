#pragma once

#include "engine/Core/Class.h"
#include "engine/Core/Math.h"
#include "engine/Scene/Component.h"

namespace Engine {

class Scene;

// A named node of a scene, with a place, children and components. Main thread only.
//
// After destruction references to it test false and look-ups no longer find it; calls throw NullReferenceError.
class SceneObject final : public Counted {
public:
    // In the active scene, or below a parent; active at once.
    static Ref<SceneObject> Create(std::string name, SceneObject* parent = nullptr);
    // In no scene: it never becomes active and gets no hooks. Templates are kept so.
    static Ref<SceneObject> CreateParked(std::string name, SceneObject* parent = nullptr);

    const std::string& Name() const { return m_name; }
    void SetName(std::string name);
    int32_t InstanceId() const { return m_id; }
    std::string Path() const;  // "UIRoot/Main/LoginUIForm"
    std::string Tag;
    int32_t Layer = 0;
    bool IsStatic = false;
    int64_t DrawnFrom = 0;  // with everything below it, not drawn before this frame (Time::FrameCount)

    // --- Activity
    bool IsActiveSelf() const { return m_activeSelf; }
    bool IsActive() const { return m_active; }  // with all its parents, in a scene
    void SetActive(bool active);

    // --- Hierarchy
    SceneObject* Parent() const { return m_parent; }
    // Keeps the place in the world, or the place relative to the parent. Without a parent: a root of the active scene.
    void SetParent(SceneObject* parent, bool keepWorld = true);
    std::span<const Ref<SceneObject>> Children() const { return m_children; }
    size_t ChildCount() const { return m_children.size(); }
    SceneObject& Child(size_t index) const;  // throws beyond the end
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    void SetAsFirstSibling() { SetSiblingIndex(0); }
    void SetAsLastSibling() { SetSiblingIndex(INT32_MAX); }
    bool IsBelow(const SceneObject& ancestor) const;  // or the ancestor itself
    Engine::Scene* InScene() const;
    // Becomes a root that stays when another scene is loaded.
    void SurviveSceneLoads();

    // --- Look-ups
    Ref<SceneObject> Find(std::string_view path) const;  // "a/b (1)/c", inactive ones included
    // At any depth: children in order, a child's subtree before its next sibling; not the object itself.
    Ref<SceneObject> FindAnywhere(std::string_view name) const;
    // Active objects of all loaded scenes, by name or by path from a root.
    static Ref<SceneObject> FindActive(std::string_view nameOrPath);
    static Ref<SceneObject> FindByTag(std::string_view tag);

    // --- Components. T may be a base class or an interface; without a match the result is empty.
    template <class T>
    Ref<T> AddComponent() {
        return Cast<T>(Add(Make<T>()));
    }
    Ref<Component> AddComponent(const ClassInfo& type);  // empty when the class can't be made
    std::span<const Ref<Component>> Components() const { return m_components; }
    template <class T>
    auto GetComponent() const {
        return Found<T>(FirstOf<T>(*this));
    }
    template <class T>
    Ref<T> GetOrAddComponent() {
        Ref<T> found = GetComponent<T>();
        return found ? found : AddComponent<T>();
    }
    // Self first, then the hierarchy in order.
    template <class T>
    auto GetComponentInChildren(bool includeInactive = false) const {
        T* found = nullptr;
        Walk([&](const SceneObject& object) { return (found = FirstOf<T>(object)) != nullptr; }, includeInactive);
        return Found<T>(found);
    }
    template <class T>
    auto GetComponentsInChildren(bool includeInactive = false) const {
        std::vector<decltype(Found<T>(nullptr))> all;
        Walk(
            [&](const SceneObject& object) {
                for (const auto& component : object.m_components)
                    if (T* fitting = dynamic_cast<T*>(component.Get())) all.push_back(Found<T>(fitting));
                return false;
            },
            includeInactive);
        return all;
    }
    template <class T>
    auto GetComponentInParent() const {
        T* found = nullptr;
        for (const SceneObject* at = this; at && !found; at = at->m_parent) found = FirstOf<T>(*at);
        return Found<T>(found);
    }
    // In the loaded scenes, on active objects.
    template <class T>
    static auto FindComponent() {
        T* found = nullptr;
        WalkScenes([&](const SceneObject& object) { return (found = FirstOf<T>(object)) != nullptr; });
        return Found<T>(found);
    }
    template <class T>
    static auto FindComponents() {
        std::vector<decltype(Found<T>(nullptr))> all;
        WalkScenes([&](const SceneObject& object) {
            for (const auto& component : object.m_components)
                if (T* fitting = dynamic_cast<T*>(component.Get())) all.push_back(Found<T>(fitting));
            return false;
        });
        return all;
    }

    // --- Messages: calls the registered method of that name on every component that has one. No receiver is no error.
    void SendMessage(std::string_view method, const Value& argument = {});
    void BroadcastMessage(std::string_view method, const Value& argument = {});  // and on all descendants

    // --- Placement. Angles in degrees.
    Vector3 LocalPosition() const { return m_position; }
    Quaternion LocalRotation() const { return m_rotation; }
    Vector3 LocalScale() const { return m_scale; }
    Vector3 LocalAngles() const;
    void SetLocalPosition(Vector3 position);
    void SetLocalRotation(Quaternion rotation);
    void SetLocalScale(Vector3 scale);
    void SetLocalAngles(Vector3 angles);
    Vector3 Position() const;
    Quaternion Rotation() const;
    Vector3 Angles() const;
    Vector3 Scale() const;  // exact as long as no parent is turned against an uneven scale
    void SetPosition(Vector3 position);
    void SetRotation(Quaternion rotation);
    void SetAngles(Vector3 angles);
    Vector3 Forward() const { return Rotation() * Vector3(0, 0, 1); }
    Vector3 Right() const { return Rotation() * Vector3(1, 0, 0); }
    Vector3 Up() const { return Rotation() * Vector3(0, 1, 0); }
    void SetForward(Vector3 direction);
    void LookAt(Vector3 point, Vector3 up = {0, 1, 0});
    void Turn(Vector3 angles);  // about its own axes
    Matrix4 LocalToWorld() const;
    Vector3 ToWorld(Vector3 localPoint) const;
    Vector3 ToLocal(Vector3 worldPoint) const;

    // --- Destruction
    // At the end of the frame; until then the object is still there.
    void Destroy();
    static void Destroy(Component& component);
    // Within the call.
    void DestroyNow();
    static void DestroyNow(Component& component);
    // What Destroy has marked; the frame loop calls this.
    static void DestroyMarked();

    // Calls visit for this object and those below it, parents first, until one answers true.
    bool Walk(const std::function<bool(const SceneObject&)>& visit, bool includeInactive = true) const;

private:
    friend class Scenes;
    friend class Component;
    friend class Cloner;

    explicit SceneObject(std::string name);
    ~SceneObject() override;

    template <class T>
    static T* FirstOf(const SceneObject& object) {
        for (const auto& component : object.m_components)
            if (T* fitting = dynamic_cast<T*>(component.Get())) return fitting;
        return nullptr;
    }
    // Classes come as references; interfaces, which aren't counted, as pointers.
    template <class T>
    static auto Found(T* component) {
        if constexpr (std::is_base_of_v<Counted, T>)
            return Ref<T>(component);
        else
            return component;
    }
    static void WalkScenes(const std::function<bool(const SceneObject&)>& visit);

    Ref<Component> Add(const Ref<Component>& component);
    std::vector<Ref<SceneObject>>* Siblings() const;
    void Detach();
    void UpdateActivity();
    void MarkActivity(bool active, std::vector<Ref<SceneObject>>& changed);
    static void WakeUp(Component& component);
    static void FallAsleep(Component& component);
    static void Retire(Component& component);
    void Retire();
    void PlacementSet();
    void ChildrenChanged();
    static void Remove(std::span<const Ref<SceneObject>> objects);

    std::string m_name;
    int32_t m_id;
    bool m_activeSelf = true;
    bool m_active = false;
    enum class Ending : uint8_t { None, Marked, Running } m_ending = Ending::None;
    SceneObject* m_parent = nullptr;
    Engine::Scene* m_scene = nullptr;  // of a root
    std::vector<Ref<SceneObject>> m_children;
    std::vector<Ref<Component>> m_components;
    Vector3 m_position;
    Quaternion m_rotation;
    Vector3 m_scale = {1, 1, 1};
};

}  // namespace Engine
