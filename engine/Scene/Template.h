#pragma once

#include "engine/Core/Xml.h"
#include "engine/Scene/SceneObject.h"

namespace Engine {

// Copies an object with everything below it: names, places, components with their stored fields. References to objects
// inside of it point into the copy; others stay. The copy is called "NAME(Clone)" and becomes active, if its own flag
// says so, once it is complete.
Ref<SceneObject> Clone(const SceneObject& original, SceneObject* parent = nullptr);

// Objects as text:
//
//     <Object name="Door" position="1,0,2">
//         <Varnok.DoorLock Strength="3" Handle="Wing/Handle"/>     a component, its simple fields as attributes
//         <Object name="Wing" active="false"> ... </Object>
//     </Object>
//
// An object takes the attributes name, active, position, angles, scale, tag, layer. A component takes enabled and its
// own fields. References are paths from the root of the file, "." being the root itself; a reference to a component
// means the first fitting one there. What can't be read is logged with file, line and path, and the rest loads.
class Template : public Counted {
public:
    // The root element is one Object, or Objects with several. `file` names the source in messages.
    static Ref<Template> Read(const Xml& xml, const std::string& file);
    ~Template() override;

    // Parked: never active, and no hook runs on them.
    std::span<const Ref<SceneObject>> Roots() const { return m_roots; }
    const std::vector<std::string>& Problems() const { return m_problems; }

    // Copies of all roots, parked, with their own names; for scenes.
    std::vector<Ref<SceneObject>> Instantiate() const;

private:
    std::vector<Ref<SceneObject>> m_roots;
    std::vector<std::string> m_problems;
};

}  // namespace Engine
