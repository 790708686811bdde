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
// An element with a name is always an object: <Varnok.DoorLock name="Lock" position="0,1,0" Strength="3"/> makes one
// with that component. Its other attributes belong to the object when they begin with a small letter, else to the
// component, and so does a text in it, which fills the field Text.
//
// An object takes the attributes name, active, position, angles, scale, tag, layer, static, and those that other layers
// have added (for screens: docs/screens.md). A component takes enabled and its own fields. References are paths from
// the root of the file, "." being the root itself, or from the component's own object: "./Wing". A reference to a
// component means the first fitting one there. What can't be read is logged with file, line and path, and the rest
// loads.
class Template : public Counted {
public:
    // The root element is one Object, or Objects with several. `file` names the source in messages.
    static Ref<Template> Read(const Xml& xml, const std::string& file);
    ~Template() override;
    // False for files of other kinds.
    static bool IsTemplate(const Xml& xml);

    // Parked: never active, and no hook runs on them.
    std::span<const Ref<SceneObject>> Roots() const { return m_roots; }
    const std::vector<std::string>& Problems() const { return m_problems; }

    // Reads further attributes of objects; answers false for a name that isn't its own, and throws
    // std::invalid_argument for a text that it can't read. The element is there for attributes that depend on each
    // other.
    using AttributeReader = bool (*)(SceneObject& object, const std::string& name, const Xml& element);
    static void AddAttributes(AttributeReader reader);

    // Ready-made elements: where a template has <Button name="Buy" size="200,60">Buy</Button> and there is a part
    // "Button", a copy of the part's content takes its place. The attributes go to the object or to the first component
    // that has such a field, the text (or the Key of one) to the first Text, and further objects to the place of an
    // element <Children/> or the end. `read` is called when a template is first read, until it finds some; it gives a
    // list of elements <Part name="Button"><Image> ... </Image></Part>.
    static void SetParts(std::function<Xml()> read);

    // Copies of all roots, parked, with their own names; for scenes.
    std::vector<Ref<SceneObject>> Instantiate() const;

private:
    std::vector<Ref<SceneObject>> m_roots;
    std::vector<std::string> m_problems;
};

}  // namespace Engine
