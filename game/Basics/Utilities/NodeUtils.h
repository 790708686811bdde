#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/Scene/SceneObject.h"

// Objects that aren't there (null) are no error: nothing happens, and nothing is found.
namespace Varnok::NodeUtils {

using Engine::Ref, Engine::SceneObject;

// Places the child exactly on the parent and in its layer. What is below the child keeps its own layer.
void AddChild(SceneObject* parent, SceneObject* child);
// Directly below the parent, or at a path.
Ref<SceneObject> FindChild(const SceneObject* parent, std::string_view name);
// At any depth; a direct child comes before any deeper one.
Ref<SceneObject> FindFirstChild(const SceneObject* parent, std::string_view name);
// Without children at once; these go at the end of the frame.
void DestroyChildren(SceneObject* parent);
// From the object up.
template <class T>
Ref<T> FindParentComponent(const SceneObject* child) {
    return child ? child->GetComponentInParent<T>() : Ref<T>();
}

}  // namespace Varnok::NodeUtils

namespace Varnok::GameObjectExtension {

using Engine::Ref, Engine::SceneObject;

// Cuts the name before its last "(Clone)".
void TrimCloneNameSuffix(SceneObject& go);
std::vector<Ref<SceneObject>> GetAllChildren(const SceneObject& go);
// New ones of the same classes, without their values.
void CopyComponents(const SceneObject& srcGo, SceneObject& destGo);
// Adds those below the object to the list, the deeper ones first.
void FindGameObjectsWithTag(const SceneObject& go, std::string_view tag, std::vector<Ref<SceneObject>>& list);

// The first T above the component's own object, or the parentLevel-th; searchDepth - 1 objects are looked at.
template <class T>
Ref<T> GetComponentInParent(const Engine::Component& component, int32_t parentLevel = 1,
                            int32_t searchDepth = INT32_MAX) {
    for (const SceneObject* at = component.Object().Parent(); at && --searchDepth > 0; at = at->Parent())
        if (const Ref<T> found = at->GetComponent<T>())
            if (--parentLevel <= 0) return found;
    return {};
}

}  // namespace Varnok::GameObjectExtension
