/*
 * Connects the nodes that a view declares with the objects in its tree. Each declaration enters
 * itself in its view's list when it is constructed; Bind later walks that list, looks up each path
 * and hands the result to the declaration. Panels are started after that, and FindMissing makes
 * the same search without binding.
 */
#include "engine/UI/View.h"

#include "engine/Core/Format.h"

namespace Engine {

ENGINE_REGISTER(View, Component);

namespace {

std::string NameOf(const View& view) {
    const ClassInfo* type = Classes::Of(view);
    return type ? type->Name() : "a view without a registered class";
}

// Every part of the path may stand deeper than right below the one before it.
Ref<SceneObject> FindBelow(const SceneObject& root, std::span<const std::string_view> path) {
    if (path.empty()) return const_cast<SceneObject*>(&root);
    // A child that has the name but lacks the rest of the path doesn't end the search. Direct
    // children come first, then each child's whole subtree in turn, so a deep match under the
    // first child wins over a shallower one under the second.
    for (const auto& child : root.Children())
        if (child->Name() == path.front())
            if (Ref<SceneObject> found = FindBelow(*child, path.subspan(1))) return found;
    for (const auto& child : root.Children())
        if (Ref<SceneObject> found = FindBelow(*child, path)) return found;
    return {};
}

}  // namespace

std::string Detail::NumberedPath(std::string_view path, int number) {
    return Format(path, number);
}

std::string Detail::NamedPath(std::string_view path, std::string_view name) {
    return Format(path, name);
}

// The view keeps this address. Its list already exists here, because the View base is constructed
// before the members of a derived class.
BoundNode::BoundNode(View* view, std::string path) : m_view(view), m_path(std::move(path)) {
    view->m_declared.push_back(this);
}

void BoundNode::ThrowMissing() const {
    throw NullReferenceError(NameOf(*m_view) + " has no node " + m_path);
}

Ref<SceneObject> View::FindNode(const SceneObject& root, std::string_view path) {
    if (path == ".") return const_cast<SceneObject*>(&root);
    const auto names = Split(path, "/");
    return FindBelow(root, names);
}

// For a panel, a temporary view of its class supplies the declarations, which are searched from
// the panel's node. Their paths get the panel's in front, as in "m_Bag/m_List".
std::vector<std::string> View::FindMissing(const SceneObject& root) const {
    std::vector<std::string> missing;
    for (const BoundNode* node : m_declared) {
        const Ref<SceneObject> found = FindNode(root, node->m_path);
        if (!found)
            missing.push_back(node->m_path);
        else if (!node->Fits(*found))
            missing.push_back(node->m_path + " with " + (node->Kind() ? node->Kind()->Name() : "its component"));
        else if (node->PanelKind())
            for (const std::string& inner : Cast<View>(node->PanelKind()->Create())->FindMissing(*found))
                missing.push_back(node->m_path + "/" + inner);
    }
    return missing;
}

bool View::Bind() {
    bool complete = true;
    // The &= doesn't short-circuit, so the nodes after a missing one are still bound.
    for (BoundNode* node : m_declared) complete &= node->Take(FindNode(Object(), node->m_path));
    if (!complete) Log::Error(NameOf(*this) + " lacks these nodes: " + Join(FindMissing(Object()), ", "));
    // A second pass, so that StartPanel finds all the owner's nodes already looked up. A panel
    // without a node is null and is skipped; the result counts only this view's own nodes.
    for (const BoundNode* node : m_declared)
        if (View* panel = node->PanelView()) panel->StartPanel(*this);
    return complete;
}

// Taking an empty node clears the reference that each declaration holds.
void View::ReleaseReferences() {
    for (BoundNode* node : m_declared) node->Take({});
    Component::ReleaseReferences();
}

}  // namespace Engine
