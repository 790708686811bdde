/*
 * Reads and writes values through their Type descriptions, as plain text, JSON or XML. ReadJson()
 * and ReadXml() walk records, maps, lists and pointers by calling themselves, and leave simple
 * values to ReadText(); the writers mirror this with WriteText(). ReadText() tells failure by its
 * result, while the JSON and XML readers report problems with their path and go on, so one bad
 * value doesn't stop the rest. Fields that the input doesn't mention keep their values, so the
 * target must be constructed before. References to objects are looked up through Reading::Resolve.
 */
#include "engine/Core/Serial.h"

#include "engine/Core/Numbers.h"
#include "engine/Core/Temporary.h"

namespace Engine {
namespace {

bool IsLanes(const Type& type) {
    return type.Kind == TypeKind::Vector || type.Kind == TypeKind::IntVector;
}
bool IsColour(const Type& type) {
    return &type == &TypeOf<Colour>();
}
const char* SeparatorOf(const Type& list) {
    // Lanes are separated by commas themselves, so a list of vectors needs another sign: 1,2;3,4
    // is two vectors of two lanes.
    return IsLanes(list.Element()) ? ";" : ",";
}

// Has a text form that fits into an attribute.
bool IsSimple(const Type& type) {
    // Texts may hold commas, and the separators of an inner list could be taken for those of the
    // outer one, so neither could be split again.
    if (type.Kind == TypeKind::List)
        return IsSimple(type.Element()) && type.Element().Kind != TypeKind::Text
               && type.Element().Kind != TypeKind::List;
    // Leans on the order of TypeKind: what stands up to IntVector counts as simple, so the place
    // of a new kind there decides whether it becomes an attribute.
    return type.Kind <= TypeKind::IntVector || type.ReadText;
}

bool ReadHexColour(std::string_view text, Colour& colour) {
    // The caller has checked the #, which is followed by six or eight digits. With six, alpha
    // stays 1: #FF8000 gives 1, 128 / 255, 0 and 1.
    if (text.size() != 7 && text.size() != 9) return false;
    float lanes[4] = {0, 0, 0, 1};
    for (size_t i = 1; i < text.size(); i += 2) {
        const auto digit = [&](char c) {
            return c >= '0' && c <= '9'   ? c - '0'
                   : c >= 'a' && c <= 'f' ? c - 'a' + 10
                   : c >= 'A' && c <= 'F' ? c - 'A' + 10
                                          : -1;
        };
        const int high = digit(text[i]), low = digit(text[i + 1]);
        if (high < 0 || low < 0) return false;
        lanes[i / 2] = static_cast<float>(high * 16 + low) / 255;
    }
    colour = {lanes[0], lanes[1], lanes[2], lanes[3]};
    return true;
}

bool ReadLanes(std::string_view text, const Type& type, void* to) {
    text = Trim(text);
    if (text.starts_with('(') && text.ends_with(')')) text = text.substr(1, text.size() - 2);
    const auto parts = Split(text, ",");
    // A lane takes four bytes, and the arrays below hold four lanes, so the type may have 16 bytes
    // at most. A colour may leave out its alpha, which then is 1.
    if (parts.size() != type.Size / 4 && !(IsColour(type) && parts.size() == 3)) return false;
    std::array<float, 4> reals{0, 0, 0, 1};
    std::array<int32_t, 4> integers{};
    for (size_t i = 0; i < parts.size(); ++i) {
        if (type.Kind == TypeKind::Vector) {
            const auto number = Parse<float>(parts[i]);
            if (!number) return false;
            reals[i] = *number;
        } else {
            const auto number = Parse<int32_t>(parts[i]);
            if (!number) return false;
            integers[i] = *number;
        }
    }
    if (type.Kind == TypeKind::Vector)
        std::memcpy(to, reals.data(), type.Size);
    else
        std::memcpy(to, integers.data(), type.Size);
    return true;
}

bool ReadInteger(std::string_view text, const Type& type, void* to) {
    // Read at full width, then checked against the width of the field.
    if (type.Kind == TypeKind::Unsigned && type.Size == 8) {
        const auto number = Parse<uint64_t>(text);
        // The bits pass through the signed type unchanged: 18446744073709551615 travels as -1. The
        // way below can't take it, as Parse<int64_t> refuses what lies above the signed range.
        if (number) type.SetInteger(to, static_cast<int64_t>(*number));
        return number.has_value();
    }
    const auto number = Parse<int64_t>(text);
    if (!number) return false;
    // Tried out on a temporary: 300 can't come back unchanged from a one-byte field, nor -1 from
    // an unsigned one, so both are refused before the target is touched.
    Temporary narrow(type);
    type.SetInteger(narrow.Get(), *number);
    if (type.GetInteger(narrow.Get()) != *number) return false;
    type.SetInteger(to, *number);
    return true;
}

// Builds the path for a report: Below() with "items" on an empty path, then At() with 2 and
// Below() with "name" give items[2].name.
std::string Below(const std::string& where, std::string_view name) {
    return where.empty() ? std::string(name) : where + "." + std::string(name);
}
std::string At(const std::string& where, size_t index) {
    return where + "[" + std::to_string(index) + "]";
}

void Refuse(const Reading& reading, const std::string& where, int line, const std::string& text, const Type& type) {
    if (reading.Report)
        reading.Report(where, line, text + " is no " + (type.Kind == TypeKind::Text ? "text" : type.Name()));
}

void ReadObject(std::string_view text, const Type& type, void* to, const Reading& reading, const std::string& where,
                int line) {
    // Empty text means no object and isn't looked up. A name that isn't found is refused without a
    // call of SetObject(), so the field keeps what it had; SetObject() can itself refuse the
    // object.
    Counted* object = reading.Resolve && !text.empty() ? reading.Resolve(text, type) : nullptr;
    if ((!object && !text.empty()) || !type.SetObject(to, object))
        Refuse(reading, where, line, "\"" + std::string(text) + "\"", type);
}

}  // namespace

Reading Reading::Into(std::vector<std::string>& problems) {
    // Holds the list by reference, so the list must outlive the Reading. As there is no Resolve,
    // names of objects are refused.
    return {[&problems](const std::string& where, int line, const std::string& problem) {
                problems.push_back((line ? "line " + std::to_string(line) + ", " : "") + where + ": " + problem);
            },
            nullptr};
}

bool ReadText(std::string_view text, const Type& type, void* to) {
    // A type's own reader goes first, whatever its kind. When the cases below fail, single values
    // keep what they had, but a list is left cleared or partly filled.
    if (type.ReadText) return type.ReadText(text, to);
    switch (type.Kind) {
        case TypeKind::Boolean: {
            const auto value = Parse<bool>(text);
            if (value) *static_cast<bool*>(to) = *value;
            return value.has_value();
        }
        case TypeKind::Integer:
        case TypeKind::Unsigned: return ReadInteger(text, type, to);
        case TypeKind::Single:
        case TypeKind::Double: {
            const auto value = Parse<double>(text);
            if (!value) return false;
            // A float is read as one: going through a double would round twice.
            type.SetReal(
                to, type.Kind == TypeKind::Single ? Parse<float>(text).value_or(static_cast<float>(*value)) : *value);
            return true;
        }
        case TypeKind::Text: *static_cast<std::string*>(to) = text; return true;
        case TypeKind::Enumeration: {
            // Names come first; a number is taken otherwise, whether or not a member has it.
            auto value = type.Names ? type.Names().Value(Trim(text)) : std::nullopt;
            if (!value) value = Parse<int64_t>(text);
            if (value) type.SetInteger(to, *value);
            return value.has_value();
        }
        case TypeKind::Vector:
            if (IsColour(type) && text.starts_with('#')) return ReadHexColour(text, *static_cast<Colour*>(to));
            return ReadLanes(text, type, to);
        case TypeKind::IntVector: return ReadLanes(text, type, to);
        case TypeKind::List: {
            if (!type.List) return false;
            type.List->Clear(to);
            if (Trim(text).empty()) return true;
            // Texts keep the blanks around them, other elements don't: "a, b" gives the texts "a"
            // and " b".
            for (const std::string_view part : Split(text, SeparatorOf(type)))
                if (!ReadText(type.Element().Kind == TypeKind::Text ? part : Trim(part), type.Element(),
                              type.List->Add(to)))
                    return false;
            return true;
        }
        default: return false;
    }
}

std::string WriteText(const Type& type, const void* from) {
    if (type.Kind == TypeKind::List) {
        std::string text;
        const size_t count = type.List->Count(from);
        for (size_t i = 0; i < count; ++i) {
            if (i) text += SeparatorOf(type);
            text += WriteText(type.Element(), type.List->At(const_cast<void*>(from), i));
        }
        return text;
    }
    return type.Text ? type.Text(from) : std::string();
}

// --- JSON

void ReadJson(const Json& json, const Type& type, void* to, const Reading& reading, const std::string& where) {
    if (json.IsNull()) return;  // keeps the default
    const auto refuse = [&] { Refuse(reading, where, 0, json.Dump().substr(0, 60), type); };
    switch (type.Kind) {
        case TypeKind::Boolean: {
            const auto value = json.As<bool>();
            if (!value) return refuse();
            *static_cast<bool*>(to) = *value;
            return;
        }
        case TypeKind::Integer:
        case TypeKind::Unsigned:
        case TypeKind::Enumeration: {
            // A text is read too, so an enumeration can go by its name and a number may stand in
            // quotes. A number that As<int64_t>() can't give is read from its own digits, which
            // lets large unsigned values in.
            if (json.IsText()) {
                if (!ReadText(*json.As<std::string>(), type, to)) refuse();
                return;
            }
            // The text form checks the range of every width.
            if (!json.IsNumber() || !ReadText(json.As<int64_t>() ? ToText(*json.As<int64_t>()) : json.Dump(), type, to))
                refuse();
            return;
        }
        case TypeKind::Single:
        case TypeKind::Double: {
            const auto value = json.As<double>();
            if (!value) return refuse();
            type.SetReal(to, *value);
            return;
        }
        case TypeKind::List: {
            // A list may also come as one text, such as "1,2,3", if its type is simple.
            if (!json.IsArray() || !type.List) {
                if (!json.IsText() || !IsSimple(type) || !ReadText(*json.As<std::string>(), type, to)) refuse();
                return;
            }
            type.List->Clear(to);
            size_t i = 0;
            // The element is added before it is read, so a bad or null one stays as a default and
            // the later ones keep their index.
            for (const Json& element : json.Elements())
                ReadJson(element, type.Element(), type.List->Add(to), reading, At(where, i++));
            return;
        }
        case TypeKind::Map: {
            if (!json.IsObject() || !type.Map) return refuse();
            type.Map->Clear(to);
            for (const auto& [name, value] : json.Members()) {
                // The key is read by its type's text form, as JSON names are texts. An unreadable
                // key is reported and its value passed over.
                Temporary key(type.Key());
                if (!ReadText(name, type.Key(), key.Get())) {
                    Refuse(reading, where, 0, "the key \"" + name + "\"", type.Key());
                    continue;
                }
                ReadJson(value, type.Element(), type.Map->Put(to, key.Get()), reading, Below(where, name));
            }
            return;
        }
        case TypeKind::Record: {
            if (!json.IsObject()) return refuse();
            // The input leads, not the field table: fields it doesn't name keep their values, and
            // names without a field are only reported.
            for (const auto& [name, value] : json.Members()) {
                if (const Field* field = type.Fields().Find(name))
                    ReadJson(value, field->ValueType(), field->In(to), reading, Below(where, name));
                else if (reading.Report)
                    reading.Report(Below(where, name), 0, "there is no such field");
            }
            return;
        }
        case TypeKind::Pointer:
            if (!type.MakePointee) return refuse();
            // The pointee takes the pointer's place under the same path. Null has returned at the
            // top, so it makes no pointee.
            return ReadJson(json, type.Element(), type.MakePointee(to), reading, where);
        case TypeKind::Object:
            if (!json.IsText()) return refuse();
            return ReadObject(*json.As<std::string>(), type, to, reading, where, 0);
        default:
            if (!json.IsText() || !ReadText(*json.As<std::string>(), type, to)) refuse();
    }
}

Json WriteJson(const Type& type, const void* from) {
    switch (type.Kind) {
        case TypeKind::Boolean: return *static_cast<const bool*>(from);
        case TypeKind::Integer: return type.GetInteger(from);
        // GetInteger() gives a signed number; without the cast, values from 2^63 up would be
        // written as negative.
        case TypeKind::Unsigned: return static_cast<uint64_t>(type.GetInteger(from));
        case TypeKind::Single: return *static_cast<const float*>(from);
        case TypeKind::Double: return *static_cast<const double*>(from);
        case TypeKind::List: {
            Json::Array elements;
            for (size_t i = 0; i < type.List->Count(from); ++i)
                elements.push_back(WriteJson(type.Element(), type.List->At(const_cast<void*>(from), i)));
            return elements;
        }
        case TypeKind::Map: {
            // Each() is given a function without captures, so the type and the result travel
            // through the untyped pointer.
            struct State {
                const Type& Map;
                JsonObject Members;
            } state{type, {}};
            type.Map->Each(from, &state, [](void* to, const void* key, const void* value) {
                auto& [map, members] = *static_cast<State*>(to);
                members.Add(WriteText(map.Key(), key), WriteJson(map.Element(), value));
            });
            return std::move(state.Members);
        }
        case TypeKind::Record: {
            JsonObject members;
            for (const Field& field : type.Fields().All())
                members.Add(std::string(field.Name), WriteJson(field.ValueType(), field.In(from)));
            return members;
        }
        case TypeKind::Pointer: {
            const void* pointee = type.Pointee(from);
            return pointee ? WriteJson(type.Element(), pointee) : Json();
        }
        // Object references and pairs have no JSON form here; in a record the field still appears,
        // with an empty value.
        case TypeKind::Object:
        case TypeKind::Pair: return {};
        default: return WriteText(type, from);
    }
}

// --- XML

namespace {

void ReadXmlElements(const Xml& xml, const Type& type, void* to, const Reading& reading, const std::string& where) {
    size_t i = 0;
    // The caller has made sure that type.List or type.Map is there. The children's tags aren't
    // looked at: in a list each child is an element, in a map its key attribute says which.
    if (type.Kind == TypeKind::List) {
        type.List->Clear(to);
        for (const Xml& child : xml.Children)
            ReadXml(child, type.Element(), type.List->Add(to), reading, At(where, i++));
        return;
    }
    type.Map->Clear(to);
    for (const Xml& child : xml.Children) {
        const std::string* name = child.Attribute("key");
        Temporary key(type.Key());
        if (!name || !ReadText(*name, type.Key(), key.Get())) {
            Refuse(reading, At(where, i++), child.Line, name ? "the key \"" + *name + "\"" : "a missing key",
                   type.Key());
            continue;
        }
        ReadXml(child, type.Element(), type.Map->Put(to, key.Get()), reading, At(where, i++));
    }
}

}  // namespace

void ReadXml(const Xml& xml, const Type& type, void* to, const Reading& reading, const std::string& where) {
    // A list without children falls through to the text form, so plain content of 1,2,3 fills it
    // and an empty element empties it. A map always takes its children, and without them ends up
    // empty.
    if ((type.Kind == TypeKind::List && type.List && !xml.Children.empty()) || (type.Kind == TypeKind::Map && type.Map))
        return ReadXmlElements(xml, type, to, reading, where);
    if (type.Kind == TypeKind::Pointer && type.MakePointee)
        return ReadXml(xml, type.Element(), type.MakePointee(to), reading, where);
    if (type.Kind == TypeKind::Object) return ReadObject(Trim(xml.Text), type, to, reading, where, xml.Line);
    if (type.Kind != TypeKind::Record) {
        // Only a text keeps the blanks and line breaks around its content.
        if (!ReadText(type.Kind == TypeKind::Text ? std::string_view(xml.Text) : Trim(xml.Text), type, to))
            Refuse(reading, where, xml.Line, "\"" + xml.Text.substr(0, 60) + "\"", type);
        return;
    }
    ReadXmlFields(xml, type.Fields(), to, reading, where);
}

void ReadXmlFields(const Xml& xml, const FieldTable& fields, void* owner, const Reading& reading,
                   const std::string& where) {
    const auto missing = [&](const std::string& name, int line) {
        if (reading.Report) reading.Report(Below(where, name), line, "there is no such field");
    };
    // Attributes come first, so a child element of the same name has the last word.
    for (const auto& [name, text] : xml.Attributes) {
        const Field* field = fields.Find(name);
        if (!field) {
            // Entries of a map carry their key as an attribute, which ReadXmlElements() has used
            // already.
            if (name != "key") missing(name, xml.Line);
        } else if (field->ValueType().Kind == TypeKind::Object) {
            ReadObject(text, field->ValueType(), field->In(owner), reading, Below(where, name), xml.Line);
        } else if (!ReadText(text, field->ValueType(), field->In(owner))) {
            Refuse(reading, Below(where, name), xml.Line, "\"" + text + "\"", field->ValueType());
        }
    }
    for (const Xml& child : xml.Children) {
        if (const Field* field = fields.Find(child.Name))
            ReadXml(child, field->ValueType(), field->In(owner), reading, Below(where, child.Name));
        else
            missing(child.Name, child.Line);
    }
}

Xml WriteXml(std::string name, const Type& type, const void* from) {
    Xml xml;
    xml.Name = std::move(name);
    if (type.Kind == TypeKind::Record) {
        // Simple fields become attributes and the rest children; ReadXmlFields() takes either.
        // References to objects without a text form are left out, so reading the result leaves
        // them as they are.
        for (const Field& field : type.Fields().All()) {
            if (IsSimple(field.ValueType()))
                xml.Attributes.emplace_back(field.Name, WriteText(field.ValueType(), field.In(from)));
            else if (field.ValueType().Kind != TypeKind::Object)
                xml.Children.push_back(WriteXml(std::string(field.Name), field.ValueType(), field.In(from)));
        }
    } else if (type.Kind == TypeKind::List && !IsSimple(type)) {
        for (size_t i = 0; i < type.List->Count(from); ++i)
            xml.Children.push_back(WriteXml("Item", type.Element(), type.List->At(const_cast<void*>(from), i)));
    } else if (type.Kind == TypeKind::Map) {
        struct State {
            const Type& Map;
            std::vector<Xml>& Children;
        } state{type, xml.Children};
        type.Map->Each(from, &state, [](void* to, const void* key, const void* value) {
            auto& [map, children] = *static_cast<State*>(to);
            Xml child = WriteXml("Item", map.Element(), value);
            child.Attributes.insert(child.Attributes.begin(), {"key", WriteText(map.Key(), key)});
            children.push_back(std::move(child));
        });
    } else if (type.Kind == TypeKind::Pointer) {
        // The pointee is written under the pointer's own name, without a layer between; a null
        // pointer leaves an element with only its name.
        if (const void* pointee = type.Pointee(from)) return WriteXml(xml.Name, type.Element(), pointee);
    } else {
        xml.Text = WriteText(type, from);
    }
    return xml;
}

}  // namespace Engine
