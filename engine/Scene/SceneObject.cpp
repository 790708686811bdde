#include "engine/Scene/SceneObject.h"

#include "engine/Scene/Frame.h"
#include "engine/Scene/Scene.h"

namespace Engine {
namespace {

std::vector<Ref<SceneObject>> s_marked;
std::vector<Ref<Component>> s_markedComponents;

// Objects by name, so that looking one up doesn't walk the scene. Parked objects are in it too, and are passed over.
std::unordered_map<std::string, std::vector<SceneObject*>>& ByName() {
    static auto* names = new std::unordered_map<std::string, std::vector<SceneObject*>>;
    return *names;
}

void Index(SceneObject& object) {
    ByName()[object.Name()].push_back(&object);
}

void Unindex(SceneObject& object) {
    const auto found = ByName().find(object.Name());
    if (found == ByName().end()) return;
    auto& objects = found->second;
    const auto last = std::find(objects.rbegin(), objects.rend(), &object);
    if (last != objects.rend()) objects.erase(std::next(last).base());
    if (objects.empty()) ByName().erase(found);
}

void Call(Component& component, void (Component::*hook)(), const char* name) {
    Guarded(name, [&] { (component.*hook)(); });
}

}  // namespace

// --- Life

SceneObject::SceneObject(std::string name) : m_name(std::move(name)) {
    static int32_t last = 0;
    m_id = ++last;
    Index(*this);
}

SceneObject::~SceneObject() {
    if (IsAlive()) Unindex(*this);
    for (const auto& child : m_children) child->m_parent = nullptr;
    for (const auto& component : m_components) component->m_object = nullptr;
}

Ref<SceneObject> SceneObject::Create(std::string name, SceneObject* parent) {
    Ref<SceneObject> object(new SceneObject(std::move(name)));
    if (parent) parent->RequireAlive();
    object->m_parent = parent;
    if (!parent) object->m_scene = &Scenes::Active();
    object->Siblings()->push_back(object);
    object->UpdateActivity();
    if (parent) parent->ChildrenChanged();
    return object;
}

Ref<SceneObject> SceneObject::CreateParked(std::string name, SceneObject* parent) {
    Ref<SceneObject> object(new SceneObject(std::move(name)));
    object->m_parent = parent;
    if (parent) parent->m_children.push_back(object);
    return object;
}

void SceneObject::SetName(std::string name) {
    RequireAlive();
    if (m_name == name) return;
    Unindex(*this);
    m_name = std::move(name);
    Index(*this);
}

std::string SceneObject::Path() const {
    return m_parent ? m_parent->Path() + "/" + m_name : m_name;
}

// --- Activity

void SceneObject::SetActive(bool active) {
    RequireAlive();
    if (m_activeSelf == active) return;
    m_activeSelf = active;
    UpdateActivity();
    if (m_parent) m_parent->ChildrenChanged();
}

void SceneObject::UpdateActivity() {
    const bool active = m_activeSelf && (m_parent ? m_parent->m_active : m_scene != nullptr);
    if (active == m_active) return;
    // All objects change first, so that every hook finds the new state.
    std::vector<Ref<SceneObject>> changed;
    MarkActivity(active, changed);
    for (const auto& object : changed) {
        const auto components = object->m_components;
        for (const auto& component : components) {
            if (object->m_active != active) break;  // a hook has turned it back
            if (!component) continue;
            if (active) {
                WakeUp(*component);
            } else {
                FallAsleep(*component);
                component->StopAllRoutines();
            }
        }
    }
}

void SceneObject::MarkActivity(bool active, std::vector<Ref<SceneObject>>& changed) {
    m_active = active;
    changed.emplace_back(this);
    for (const auto& child : m_children)
        if (child->m_activeSelf) child->MarkActivity(active, changed);
}

void SceneObject::WakeUp(Component& component) {
    if (!component.m_awake) {
        component.m_awake = true;
        Call(component, &Component::Awake, "Awake");
    }
    // The hook may have destroyed, disabled or deactivated it.
    if (!component.IsAlive() || !component.m_enabled || component.m_running || !component.m_object->m_active) return;
    component.m_running = true;
    FrameHooks::Add(component);
    Call(component, &Component::OnEnable, "OnEnable");
}

void SceneObject::FallAsleep(Component& component) {
    if (!component.m_running) return;
    component.m_running = false;
    FrameHooks::Remove(component);
    Call(component, &Component::OnDisable, "OnDisable");
}

// --- Hierarchy

std::vector<Ref<SceneObject>>* SceneObject::Siblings() const {
    if (m_parent) return &m_parent->m_children;
    return m_scene ? &m_scene->m_roots : nullptr;
}

void SceneObject::Detach() {
    if (auto* siblings = Siblings()) {
        const auto last = std::find(siblings->rbegin(), siblings->rend(), this);
        if (last != siblings->rend()) siblings->erase(std::next(last).base());
    }
    m_parent = nullptr;
    m_scene = nullptr;
}

void SceneObject::SetParent(SceneObject* parent, bool keepWorld) {
    RequireAlive();
    if (parent) parent->RequireAlive();
    if (parent ? parent == m_parent : m_scene && !m_parent) return;
    if (!ENGINE_EXPECT(!parent || !parent->IsBelow(*this))) return;

    const Vector3 position = Position(), scale = Scale();
    const Quaternion rotation = Rotation();
    const Ref<SceneObject> keep(this), left(m_parent);
    Detach();
    m_parent = parent;
    if (!parent) m_scene = &Scenes::Active();
    Siblings()->push_back(keep);
    if (keepWorld) {
        const Vector3 around = parent ? parent->Scale() : Vector3(1);
        for (int i = 0; i < 3; ++i) m_scale[i] = around[i] != 0 ? scale[i] / around[i] : scale[i];
        SetRotation(rotation);
        SetPosition(position);
    } else {
        PlacementSet();
    }
    UpdateActivity();
    if (left) left->ChildrenChanged();
    if (m_parent) m_parent->ChildrenChanged();
}

SceneObject& SceneObject::Child(size_t index) const {
    RequireAlive();
    if (index >= m_children.size()) throw std::out_of_range(Path() + " has no child " + std::to_string(index));
    return *m_children[index];
}

int SceneObject::SiblingIndex() const {
    const auto* siblings = Siblings();
    if (!siblings) return 0;
    return static_cast<int>(std::find(siblings->begin(), siblings->end(), this) - siblings->begin());
}

void SceneObject::SetSiblingIndex(int index) {
    RequireAlive();
    auto* siblings = Siblings();
    if (!siblings) return;
    const int from = SiblingIndex(), to = std::clamp(index, 0, static_cast<int>(siblings->size()) - 1);
    const auto at = siblings->begin();
    if (from < to)
        std::rotate(at + from, at + from + 1, at + to + 1);
    else
        std::rotate(at + to, at + from, at + from + 1);
    if (m_parent && from != to) m_parent->ChildrenChanged();
}

bool SceneObject::IsBelow(const SceneObject& ancestor) const {
    for (const SceneObject* at = this; at; at = at->m_parent)
        if (at == &ancestor) return true;
    return false;
}

Engine::Scene* SceneObject::InScene() const {
    const SceneObject* root = this;
    while (root->m_parent) root = root->m_parent;
    return root->m_scene;
}

void SceneObject::SurviveSceneLoads() {
    RequireAlive();
    const Ref<SceneObject> keep(this);
    const Placement place{Position(), Rotation(), Scale()};
    Detach();
    m_scene = &Scenes::Permanent();
    Siblings()->push_back(keep);
    m_position = place.Position;
    m_rotation = place.Rotation;
    m_scale = place.Scale;
    UpdateActivity();
}

// --- Look-ups

bool SceneObject::Walk(const std::function<bool(const SceneObject&)>& visit, bool includeInactive) const {
    if (!includeInactive && !m_active) return false;
    if (visit(*this)) return true;
    for (size_t i = 0; i < m_children.size(); ++i)
        if (m_children[i]->Walk(visit, includeInactive)) return true;
    return false;
}

void SceneObject::WalkScenes(const std::function<bool(const SceneObject&)>& visit) {
    for (const Engine::Scene* scene : {&Scenes::Active(), &Scenes::Permanent()})
        for (size_t i = 0; i < scene->m_roots.size(); ++i)
            if (scene->m_roots[i]->Walk(visit, false)) return;
}

Ref<SceneObject> SceneObject::Find(std::string_view path) const {
    RequireAlive();
    const SceneObject* at = this;
    for (const std::string_view name : Split(path, "/")) {
        const auto child = std::find_if(at->m_children.begin(), at->m_children.end(),
                                        [&](const auto& object) { return object->m_name == name; });
        if (child == at->m_children.end()) return {};
        at = child->Get();
    }
    return const_cast<SceneObject*>(at);
}

Ref<SceneObject> SceneObject::FindAnywhere(std::string_view name) const {
    RequireAlive();
    for (const auto& child : m_children) {
        if (child->m_name == name) return child;
        if (Ref<SceneObject> below = child->FindAnywhere(name)) return below;
    }
    return {};
}

Ref<SceneObject> SceneObject::FindActive(std::string_view nameOrPath) {
    if (nameOrPath.starts_with('/')) nameOrPath.remove_prefix(1);
    const auto names = Split(nameOrPath, "/");
    const auto found = ByName().find(std::string(names.back()));
    if (found == ByName().end()) return {};
    for (SceneObject* object : found->second) {
        const SceneObject* at = object;
        size_t matched = 0;
        while (at && matched < names.size() && at->m_name == names[names.size() - 1 - matched]) {
            at = at->m_parent;
            ++matched;
        }
        // A path starts at a root.
        if (object->m_active && matched == names.size() && (names.size() == 1 || !at)) return object;
    }
    return {};
}

Ref<SceneObject> SceneObject::FindByTag(std::string_view tag) {
    Ref<SceneObject> found;
    WalkScenes([&](const SceneObject& object) {
        if (object.Tag == tag) found = const_cast<SceneObject*>(&object);
        return static_cast<bool>(found);
    });
    return found;
}

// --- Components

Ref<Component> SceneObject::Add(const Ref<Component>& component) {
    RequireAlive();
    if (component->IsSingle())
        for (const auto& present : m_components)
            if (typeid(*present) == typeid(*component)) return present;
    component->m_object = this;
    component->AddRequired(*this);
    m_components.push_back(component);
    if (m_active) WakeUp(*component);
    return component;
}

Ref<Component> SceneObject::AddComponent(const ClassInfo& type) {
    const Ref<Component> component = Cast<Component>(type.Create());
    return component ? Add(component) : component;
}

// --- Messages

void SceneObject::SendMessage(std::string_view method, const Value& argument) {
    RequireAlive();
    const auto components = m_components;
    for (const auto& component : components) {
        if (!component) continue;
        const ClassInfo* type = Classes::Of(*component);
        const MethodInfo* found = type ? type->FindMethod(method) : nullptr;
        if (!found) continue;
        Guarded(method, [&] { found->Call(*component.Get(), {&argument, found->Parameters.empty() ? 0u : 1u}); });
    }
}

void SceneObject::BroadcastMessage(std::string_view method, const Value& argument) {
    SendMessage(method, argument);
    const auto children = m_children;
    for (const auto& child : children)
        if (child) child->BroadcastMessage(method, argument);
}

// --- Placement

Vector3 SceneObject::LocalAngles() const {
    return ToEuler(m_rotation);
}

void SceneObject::PlacementSet() {
    for (size_t i = 0; i < m_components.size(); ++i) m_components[i]->OnPlacementSet();
}
void SceneObject::ChildrenChanged() {
    for (size_t i = 0; i < m_components.size(); ++i) m_components[i]->OnChildrenChanged();
}
void SceneObject::SetLocalPosition(Vector3 position) {
    RequireAlive();
    m_position = position;
    PlacementSet();
}
void SceneObject::SetLocalRotation(Quaternion rotation) {
    RequireAlive();
    m_rotation = Normalize(rotation);
    PlacementSet();
}
void SceneObject::SetLocalScale(Vector3 scale) {
    RequireAlive();
    m_scale = scale;
    PlacementSet();
}
void SceneObject::SetLocalAngles(Vector3 angles) {
    SetLocalRotation(FromEuler(angles));
}

Vector3 SceneObject::ToWorld(Vector3 point) const {
    RequireAlive();
    for (const SceneObject* at = this; at; at = at->m_parent)
        point = at->m_position + at->m_rotation * (at->m_scale * point);
    return point;
}

Vector3 SceneObject::ToLocal(Vector3 point) const {
    RequireAlive();
    if (m_parent) point = m_parent->ToLocal(point);
    point = glm::conjugate(m_rotation) * (point - m_position);
    for (int i = 0; i < 3; ++i) point[i] = m_scale[i] != 0 ? point[i] / m_scale[i] : 0;
    return point;
}

Vector3 SceneObject::Position() const {
    RequireAlive();
    return m_parent ? m_parent->ToWorld(m_position) : m_position;
}
Quaternion SceneObject::Rotation() const {
    RequireAlive();
    return m_parent ? m_parent->Rotation() * m_rotation : m_rotation;
}
Vector3 SceneObject::Angles() const {
    return ToEuler(Rotation());
}
Vector3 SceneObject::Scale() const {
    RequireAlive();
    return m_parent ? m_parent->Scale() * m_scale : m_scale;
}
void SceneObject::SetPosition(Vector3 position) {
    SetLocalPosition(m_parent ? m_parent->ToLocal(position) : position);
}
void SceneObject::SetRotation(Quaternion rotation) {
    SetLocalRotation(m_parent ? glm::conjugate(m_parent->Rotation()) * Normalize(rotation) : rotation);
}
void SceneObject::SetAngles(Vector3 angles) {
    SetRotation(FromEuler(angles));
}
void SceneObject::SetForward(Vector3 direction) {
    SetRotation(LookRotation(direction));
}
void SceneObject::LookAt(Vector3 point, Vector3 up) {
    SetRotation(LookRotation(point - Position(), up));
}
void SceneObject::Turn(Vector3 angles) {
    SetLocalRotation(m_rotation * FromEuler(angles));
}

Matrix4 SceneObject::LocalToWorld() const {
    RequireAlive();
    const Matrix4 local = Compose({m_position, m_rotation, m_scale});
    return m_parent ? m_parent->LocalToWorld() * local : local;
}

// --- Destruction

void SceneObject::Destroy() {
    if (!IsAlive() || m_ending != Ending::None) return;
    m_ending = Ending::Marked;
    s_marked.emplace_back(this);
}

void SceneObject::Destroy(Component& component) {
    s_markedComponents.emplace_back(&component);
}

void SceneObject::DestroyNow() {
    const Ref<SceneObject> self(this);
    Remove({&self, 1});
}

void SceneObject::DestroyNow(Component& component) {
    if (!component.IsAlive()) return;
    const Ref<Component> keep(&component);
    SceneObject* object = component.m_object;
    FallAsleep(component);
    if (component.m_awake) Call(component, &Component::OnDestroy, "OnDestroy");
    Retire(component);
    if (object) std::erase(object->m_components, keep);
}

void SceneObject::DestroyMarked() {
    // What the last hooks of these objects destroy in turn goes in the same frame.
    while (!s_marked.empty() || !s_markedComponents.empty()) {
        for (const auto& component : std::exchange(s_markedComponents, {})) DestroyNow(*component.Get());
        Remove(std::exchange(s_marked, {}));
    }
}

void SceneObject::Remove(std::span<const Ref<SceneObject>> objects) {
    std::vector<Ref<SceneObject>> all;
    for (const auto& object : objects) {
        if (!object) continue;
        object->Walk([&](const SceneObject& below) {
            auto* ending = const_cast<SceneObject*>(&below);
            if (ending->m_ending == Ending::Running) return false;  // it is being destroyed further up the call stack
            ending->m_ending = Ending::Running;
            all.emplace_back(ending);
            return false;
        });
    }
    for (const auto& object : all) object->m_active = false;
    for (const auto& object : all) {
        const auto components = object->m_components;
        for (const auto& component : components) {
            FallAsleep(*component.Get());
            component->StopAllRoutines();
        }
    }
    for (const auto& object : all) {
        const auto components = object->m_components;
        for (const auto& component : components)
            if (component && component->m_awake) Call(*component, &Component::OnDestroy, "OnDestroy");
    }
    for (const auto& object : all) object->Retire();

    // Many objects of one parent often go together, so each list of siblings is cleaned once.
    std::vector<std::vector<Ref<SceneObject>>*> lists;
    for (const auto& object : objects)
        if (object.Get())
            if (auto* siblings = object->Siblings())
                if (std::find(lists.begin(), lists.end(), siblings) == lists.end()) lists.push_back(siblings);
    for (auto* list : lists) std::erase_if(*list, [](const auto& object) { return !object; });
    for (const auto& object : objects)
        if (object.Get() && object->m_parent && object->m_parent->IsAlive()) object->m_parent->ChildrenChanged();
    for (const auto& object : all) {
        object->m_children.clear();
        object->m_parent = nullptr;
        object->m_scene = nullptr;
    }
}

void SceneObject::Retire(Component& component) {
    Guarded("ReleaseReferences", [&] { component.ReleaseReferences(); });
    component.MarkDestroyed();
    component.m_object = nullptr;
}

void SceneObject::Retire() {
    if (!IsAlive()) return;
    for (const auto& component : m_components) Retire(*component.Get());
    m_components.clear();
    Unindex(*this);
    MarkDestroyed();
}

}  // namespace Engine
