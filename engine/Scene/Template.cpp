#include "engine/Scene/Template.h"

#include "engine/Core/Serial.h"
#include "engine/Scene/Scene.h"

namespace Engine {

// Makes parked copies, then lets their references point to each other.
class Cloner {
public:
    Ref<SceneObject> Copy(const SceneObject& original, SceneObject* parent) {
        Ref<SceneObject> copy = SceneObject::CreateParked(original.m_name, parent);
        m_copies[&original] = copy.Get();
        copy->Tag = original.Tag;
        copy->Layer = original.Layer;
        copy->IsStatic = original.IsStatic;
        copy->m_activeSelf = original.m_activeSelf;
        copy->m_position = original.m_position;
        copy->m_rotation = original.m_rotation;
        copy->m_scale = original.m_scale;
        for (const auto& component : original.m_components) CopyComponent(*component.Get(), *copy);
        for (const auto& child : original.m_children) Copy(*child, copy.Get());
        return copy;
    }

    void LinkCopies() {
        for (const auto& [type, component] : m_components)
            for (const Field& field : type->Fields()->All())
                Link(field.ValueType(), field.In(type->Address(*component)));
    }

    static void Place(const Ref<SceneObject>& root, SceneObject* parent) {
        root->m_parent = parent;
        if (!parent) root->m_scene = &Scenes::Active();
        root->Siblings()->push_back(root);
        root->PlacementSet();
        root->UpdateActivity();
        if (parent) parent->ChildrenChanged();
    }

private:
    void CopyComponent(Component& original, SceneObject& owner) {
        const ClassInfo* type = Classes::Of(original);
        const Ref<Component> copy = type ? Cast<Component>(type->Create()) : Ref<Component>();
        if (!copy) {
            Log::Error("a component of " + owner.Path() + " can't be copied: its class isn't registered");
            return;
        }
        // What a component needs beside it was copied with the original.
        copy->m_object = &owner;
        copy->m_enabled = original.m_enabled;
        owner.m_components.push_back(copy);
        m_copies[&original] = copy.Get();
        if (!type->Fields()) return;
        for (const Field& field : type->Fields()->All())
            field.ValueType().Assign(field.In(type->Address(*copy)), field.In(type->Address(original)));
        m_components.emplace_back(type, copy.Get());
    }

    void Link(const Type& type, void* value) {
        if (type.Kind == TypeKind::Object) {
            const auto inside = m_copies.find(type.GetObject(value));
            if (inside != m_copies.end()) type.SetObject(value, inside->second);
        } else if (type.Kind == TypeKind::List && type.List) {
            if (type.Element().Kind < TypeKind::List) return;  // numbers and texts refer to nothing
            for (size_t i = 0; i < type.List->Count(value); ++i) Link(type.Element(), type.List->At(value, i));
        } else if (type.Kind == TypeKind::Record) {
            for (const Field& field : type.Fields().All()) Link(field.ValueType(), field.In(value));
        } else if (type.Kind == TypeKind::Pointer && type.MakePointee && type.Element().Assign) {
            // Stored records belong to their component, so the copy gets its own. The original component holds the old
            // one.
            if (const void* original = type.Pointee(value)) {
                void* copy = type.MakePointee(value);
                type.Element().Assign(copy, original);
                Link(type.Element(), copy);
            }
        }
    }

    std::unordered_map<const Counted*, Counted*> m_copies;
    std::vector<std::pair<const ClassInfo*, Component*>> m_components;
};

Ref<SceneObject> Clone(const SceneObject& original, SceneObject* parent) {
    if (!original.IsAlive()) throw NullReferenceError("copy of a destroyed object");
    Cloner cloner;
    const Ref<SceneObject> copy = cloner.Copy(original, nullptr);
    cloner.LinkCopies();
    copy->SetName(original.Name() + "(Clone)");
    Cloner::Place(copy, parent);
    return copy;
}

namespace {

std::vector<Template::AttributeReader>& AttributeReaders() {
    static std::vector<Template::AttributeReader> readers;
    return readers;
}

// Replaces elements by the parts of their name.
class Parts {
public:
    static std::function<Xml()>& Source() {
        static std::function<Xml()> source;
        return source;
    }

    static Xml Expand(const Xml& use, const std::string& within = {}) {
        const Xml* part = use.Attribute("name") && use.Name != within ? Find(use.Name) : nullptr;
        if (!part) {
            Xml element = use;
            for (Xml& child : element.Children) child = Expand(child, within);
            return element;
        }
        Xml made = Expand(*part, use.Name);
        SetLine(made, use.Line);
        for (const auto& attribute : use.Attributes) {
            Xml* owner =
                std::islower(static_cast<unsigned char>(attribute.first[0])) ? &made : OwnerOf(made, attribute.first);
            if (!owner) owner = OwnerBelow(made, attribute.first);
            if (!owner) owner = &made;  // where it will be reported
            std::erase_if(owner->Attributes, [&](const auto& old) { return old.first == attribute.first; });
            owner->Attributes.push_back(attribute);
        }
        if (!Trim(use.Text).empty()) {
            Xml* text = FirstText(made);
            (text ? *text : made).Text = use.Text;
        }
        std::vector<Xml> objects;
        for (const Xml& child : use.Children) {
            if (child.Name == "Object" || child.Name == "Children" || child.Attribute("name")) {
                objects.push_back(Expand(child, within));
            } else {
                Xml* owner = OwnerOf(made, child.Name);
                (owner ? *owner : made).Children.push_back(child);
            }
        }
        if (!PutChildren(made, objects)) std::move(objects.begin(), objects.end(), std::back_inserter(made.Children));
        return made;
    }

private:
    static const Xml* Find(const std::string& name) {
        static std::map<std::string, Xml> parts;
        if (parts.empty() && Source()) {
            const Xml list = Source()();
            for (const Xml& part : list.Children)
                if (const std::string* key = part.Attribute("name"); key && !part.Children.empty())
                    parts[*key] = part.Children.front();
        }
        const auto found = parts.find(name);
        return found != parts.end() ? &found->second : nullptr;
    }
    static void SetLine(Xml& element, int line) {
        element.Line = line;
        for (Xml& child : element.Children) SetLine(child, line);
    }
    // In place of the element <Children/>; false when there is none.
    static bool PutChildren(Xml& element, std::vector<Xml>& objects) {
        for (size_t i = 0; i < element.Children.size(); ++i) {
            if (element.Children[i].Name == "Children") {
                const auto place = element.Children.erase(element.Children.begin() + static_cast<std::ptrdiff_t>(i));
                element.Children.insert(place, objects.begin(), objects.end());
                return true;
            }
            if (PutChildren(element.Children[i], objects)) return true;
        }
        return false;
    }
    static bool HasField(const Xml& element, const std::string& field) {
        const ClassInfo* type = Classes::Find(element.Name);
        return type && type->Fields() && type->Fields()->Find(field);
    }
    // The element of the object's first component that has this field.
    static Xml* OwnerOf(Xml& made, const std::string& field) {
        if (HasField(made, field)) return &made;
        for (Xml& child : made.Children)
            if (!child.Attribute("name") && HasField(child, field)) return &child;
        return nullptr;
    }
    // The same on the objects below: the label of a button has a Key, the button hasn't.
    static Xml* OwnerBelow(Xml& made, const std::string& field) {
        for (Xml& child : made.Children) {
            if (HasField(child, field)) return &child;
            if (Xml* owner = OwnerBelow(child, field)) return owner;
        }
        return nullptr;
    }
    static Xml* FirstText(Xml& element) {
        if (element.Name == "Text") return &element;
        for (Xml& child : element.Children)
            if (Xml* text = FirstText(child)) return text;
        return nullptr;
    }
};

// First all objects and components, then their fields, so that every reference finds its target.
class TemplateReader {
public:
    TemplateReader(std::string file, std::vector<std::string>& problems)
        : m_file(std::move(file)), m_problems(problems) {}

    Ref<SceneObject> ReadObject(const Xml& xml, SceneObject* parent) {
        const std::string* name = xml.Attribute("name");
        const Ref<SceneObject> object = SceneObject::CreateParked(name ? *name : "Object", parent);
        if (!m_root) m_root = object;
        for (const auto& [attribute, text] : xml.Attributes)
            if ((xml.Name == "Object" || !IsOfComponent(attribute)) && !ReadAttribute(*object, attribute, text, xml))
                Report(*object, xml.Line, attribute + " can't be \"" + text + "\"");

        const ClassInfo* type = nullptr;
        const auto isField = [&](const Xml& child) {
            return type && type->Fields() && !child.Attribute("name") && type->Fields()->Find(child.Name);
        };
        if (xml.Name != "Object") {
            type = Classes::Find(xml.Name);
            Xml component;
            component.Name = xml.Name;
            component.Line = xml.Line;
            std::copy_if(xml.Attributes.begin(), xml.Attributes.end(), std::back_inserter(component.Attributes),
                         [](const auto& attribute) { return IsOfComponent(attribute.first); });
            if (const auto text = Trim(xml.Text); !text.empty()) component.Attributes.emplace_back("Text", text);
            std::copy_if(xml.Children.begin(), xml.Children.end(), std::back_inserter(component.Children), isField);
            AddComponent(*object, std::move(component));
        }
        for (const Xml& child : xml.Children) {
            if (child.Name == "Object" || child.Attribute("name"))
                ReadObject(child, object.Get());
            else if (!isField(child))
                AddComponent(*object, child);
        }
        return object;
    }

    void ReadFields() {
        for (const auto& [component, type, xml] : m_components) {
            const Xml& element = xml;  // a lambda can't capture the name itself
            Reading reading;
            reading.Report = [&, owner = &component->Object()](const std::string& field, int line,
                                                               const std::string& problem) {
                if (field != "enabled") Report(*owner, line, element.Name + "." + field + ": " + problem);
            };
            reading.Resolve = [&, owner = &component->Object()](std::string_view path, const Type& reference) {
                return path.starts_with("./") ? Resolve(*owner, path.substr(2), reference)
                                              : Resolve(*m_root, path, reference);
            };
            static const FieldTable none({});
            ReadXmlFields(xml, type->Fields() ? *type->Fields() : none, type->Address(*component), reading);
            // A component may derive more from what was read.
            if (const MethodInfo* ready = type->FindMethod("OnRead")) ready->Call(*component, {});
        }
    }

private:
    struct Pending {
        Ref<Component> Target;
        const ClassInfo* Class;
        Xml Source;
    };

    static bool IsOfComponent(const std::string& attribute) {
        return std::isupper(static_cast<unsigned char>(attribute[0])) || attribute == "enabled";
    }

    static bool ReadAttribute(SceneObject& object, const std::string& name, const std::string& text,
                              const Xml& element) {
        Vector3 vector;
        bool active = true;
        if (name == "name") return true;
        if (name == "tag") return object.Tag = text, true;
        if (name == "layer") return ReadText(text, TypeOf<int32_t>(), &object.Layer);
        if (name == "static") return ReadText(text, TypeOf<bool>(), &object.IsStatic);
        if (name == "active") {
            if (!ReadText(text, TypeOf<bool>(), &active)) return false;
            object.SetActive(active);
            return true;
        }
        for (const auto reader : AttributeReaders()) {
            try {
                if (reader(object, name, element)) return true;
            } catch (const std::invalid_argument&) {
                return false;
            }
        }
        if (!ReadText(text, TypeOf<Vector3>(), &vector)) return false;
        if (name == "position")
            object.SetLocalPosition(vector);
        else if (name == "angles")
            object.SetLocalAngles(vector);
        else if (name == "scale")
            object.SetLocalScale(vector);
        else
            return false;
        return true;
    }

    void AddComponent(SceneObject& object, Xml xml) {
        const ClassInfo* type = Classes::Find(xml.Name);
        const Ref<Component> component = type && type->CanCreate() ? object.AddComponent(*type) : Ref<Component>();
        if (!component) return Report(object, xml.Line, "there is no component " + xml.Name);
        bool enabled = true;
        if (const std::string* text = xml.Attribute("enabled"); text && !ReadText(*text, TypeOf<bool>(), &enabled))
            Report(object, xml.Line, "enabled can't be \"" + *text + "\"");
        component->SetEnabled(enabled);
        m_components.push_back({component, type, std::move(xml)});
    }

    static Counted* Resolve(SceneObject& from, std::string_view path, const Type& reference) {
        const Ref<SceneObject> node = path == "." ? Ref<SceneObject>(&from) : from.Find(path);
        if (!node) return nullptr;
        if (Fits(reference, node.Get())) return node.Get();
        for (const auto& component : node->Components())
            if (Fits(reference, component.Get())) return component.Get();
        return nullptr;
    }
    static bool Fits(const Type& reference, Counted* object) {
        Ref<Counted> place;  // every Ref is one pointer, whatever its class
        return reference.SetObject(&place, object);
    }

    void Report(const SceneObject& object, int line, const std::string& problem) {
        m_problems.push_back(m_file + ":" + std::to_string(line) + ": " + object.Path() + ": " + problem);
    }

    std::string m_file;
    std::vector<std::string>& m_problems;
    Ref<SceneObject> m_root;
    std::vector<Pending> m_components;
};

}  // namespace

bool Template::IsTemplate(const Xml& xml) {
    return xml.Name == "Object" || xml.Name == "Objects" || xml.Attribute("name");
}

Ref<Template> Template::Read(const Xml& xml, const std::string& file) {
    Ref<Template> result = Make<Template>();
    const auto read = [&](const Xml& object) {
        TemplateReader reader(file, result->m_problems);
        result->m_roots.push_back(reader.ReadObject(Parts::Expand(object), nullptr));
        reader.ReadFields();
    };
    if (xml.Name == "Object" || xml.Attribute("name"))
        read(xml);
    else
        for (const Xml& object : xml.Children) read(object);
    for (const std::string& problem : result->m_problems) Log::Error(problem);
    return result;
}

void Template::AddAttributes(AttributeReader reader) {
    AttributeReaders().push_back(reader);
}

void Template::SetParts(std::function<Xml()> read) {
    Parts::Source() = std::move(read);
}

Template::~Template() {
    // Its components refer to each other, so letting go alone would free nothing.
    for (const auto& root : m_roots) root->DestroyNow();
}

std::vector<Ref<SceneObject>> Template::Instantiate() const {
    Cloner cloner;
    std::vector<Ref<SceneObject>> copies;
    for (const auto& root : m_roots) copies.push_back(cloner.Copy(*root, nullptr));
    cloner.LinkCopies();
    return copies;
}

}  // namespace Engine
