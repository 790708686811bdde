#pragma once

#include <algorithm>

#include "engine/UI/Pointer.h"

namespace Engine {

// All enabled handlers of an object. Each of them hears what this is told, as long as it lives, also when another one
// has hidden the object: PointerTarget<ClickHandler>(*node).Tell(&ClickHandler::OnClick, event).
template <class Handler>
class PointerTarget {
public:
    PointerTarget() = default;
    explicit PointerTarget(const SceneObject& object) {
        for (const auto& component : object.Components())
            if (component->IsRunning() && dynamic_cast<Handler*>(component.Get())) m_owners.push_back(component);
    }
    // Those of the object or of its nearest parent that has some.
    static PointerTarget Around(const SceneObject* object) {
        Ref<Component> nearest;
        return Pointers::Find<Handler>(object, &nearest) ? PointerTarget(nearest->Object()) : PointerTarget();
    }

    explicit operator bool() const {
        return std::ranges::any_of(m_owners, [](const auto& owner) { return static_cast<bool>(owner); });
    }
    bool operator==(const PointerTarget& other) const { return m_owners == other.m_owners; }
    const SceneObject* Object() const { return *this ? &m_owners.front()->Object() : nullptr; }
    bool Has(const Ref<Component>& component) const { return std::ranges::count(m_owners, component) > 0; }

    void Tell(void (Handler::*event)(const PointerEvent&), const PointerEvent& data) const {
        const auto owners = m_owners;  // what they do may change this
        for (const auto& owner : owners)
            if (owner) Guarded("pointer", [&] { (dynamic_cast<Handler&>(*owner).*event)(data); });
    }

private:
    std::vector<Ref<Component>> m_owners;
};

}  // namespace Engine
