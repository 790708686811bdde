/*
 * Hangs scene objects under others, searches the tree below them, and empties it. The searches
 * call themselves for each child, so their cost grows with the size of the tree, and the order in
 * which they go down decides which of several matches comes first.
 */
#include "game/Basics/Utilities/NodeUtils.h"

#include "game/Framework/Log/LogManager.h"

namespace Varnok {

using Engine::Ref, Engine::SceneObject;

void NodeUtils::AddChild(SceneObject* parent, SceneObject* child) {
    if (!parent || !child) return;
    GameObjectExtension::TrimCloneNameSuffix(*child);
    LogManager::FormatDebug("NodeUtils: {0} AddChild {1}", parent->Name(), child->Name());
    // The parent comes first: the local values set below are relative to it, and zeros and ones
    // then put the child exactly on it.
    child->SetParent(parent, false);
    child->SetLocalPosition({});
    child->SetLocalRotation({});
    child->SetLocalScale({1, 1, 1});
    child->Layer = parent->Layer;
}

Ref<SceneObject> NodeUtils::FindChild(const SceneObject* parent, std::string_view name) {
    return parent && !name.empty() ? parent->Find(name) : Ref<SceneObject>();
}
Ref<SceneObject> NodeUtils::FindFirstChild(const SceneObject* parent, std::string_view name) {
    Ref<SceneObject> found = FindChild(parent, name);
    if (!parent || name.empty()) return found;
    // Goes through one branch to its end before the next. With A/X/Hand and B/Hand below the
    // parent, and A before B, the one under A is found, though it lies deeper.
    for (const auto& child : parent->Children()) {
        if (found) break;
        found = FindFirstChild(child.Get(), name);
    }
    return found;
}

void NodeUtils::DestroyChildren(SceneObject* parent) {
    // Taking the child off its parent is what lowers the count and ends the loop. The Ref keeps
    // the child alive between the two steps.
    while (parent && parent->ChildCount() > 0) {
        const Ref<SceneObject> child = &parent->Child(0);
        child->SetParent(nullptr);
        child->Destroy();
    }
}

void GameObjectExtension::TrimCloneNameSuffix(SceneObject& go) {
    // Whatever follows the suffix goes too: "Orc(Clone) 2" becomes "Orc". Of "Orc(Clone)(Clone)"
    // one "(Clone)" stays.
    const size_t suffix = go.Name().rfind("(Clone)");
    if (suffix != std::string::npos) go.SetName(go.Name().substr(0, suffix));
}
std::vector<Ref<SceneObject>> GameObjectExtension::GetAllChildren(const SceneObject& go) {
    return {go.Children().begin(), go.Children().end()};
}
void GameObjectExtension::CopyComponents(const SceneObject& srcGo, SceneObject& destGo) {
    // A copy of the list: the two may be the same object.
    const std::vector<Ref<Engine::Component>> components(srcGo.Components().begin(), srcGo.Components().end());
    for (const auto& component : components)
        if (const Engine::ClassInfo* type = Engine::Classes::Of(*component)) destGo.AddComponent(*type);
}
void GameObjectExtension::FindGameObjectsWithTag(const SceneObject& go, std::string_view tag,
                                                 std::vector<Ref<SceneObject>>& list) {
    for (const auto& child : go.Children()) {
        // Going down before the test puts the deeper ones first. `go` itself isn't tested, and
        // what the list already held stays.
        FindGameObjectsWithTag(*child, tag, list);
        if (child->Tag == tag) list.push_back(child);
    }
}

}  // namespace Varnok
