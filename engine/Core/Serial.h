#pragma once

#include <functional>

#include "engine/Core/Json.h"
#include "engine/Core/Type.h"
#include "engine/Core/Xml.h"

// Reads and writes any described type as text, JSON or XML. What can't be read is reported, keeps its default, and the
// rest is read all the same.
namespace Engine {

// How a reading reports problems, and how it finds objects that the data refers to.
struct Reading {
    // `where` names the field ("Skills[2].Id"); line is 0 when it isn't known.
    std::function<void(const std::string& where, int line, const std::string& problem)> Report;
    // The object behind a text such as a path in a template; null when there is none.
    std::function<Counted*(std::string_view text, const Type& reference)> Resolve;

    // Collects "where: problem" lines.
    static Reading Into(std::vector<std::string>& problems);
};

// Numbers, texts, enumerations by name or number, vectors as "1,2,3", colours as "#RRGGBB", "#RRGGBBAA" or "r,g,b,a"
// from 0 to 1, and lists of these: single items separated by commas, vectors by semicolons. A type of another kind
// takes part when it has a function FromText(std::string_view, T&) that answers false for what it can't read.
bool ReadText(std::string_view text, const Type& type, void* to);
// Reads back with ReadText.
std::string WriteText(const Type& type, const void* from);

void ReadJson(const Json& json, const Type& type, void* to, const Reading& reading, const std::string& where = {});
Json WriteJson(const Type& type, const void* from);

// A record: simple fields are attributes; others are child elements of the field's name. The elements of a list are
// children of any name; those of a map have an attribute "key".
void ReadXml(const Xml& xml, const Type& type, void* to, const Reading& reading, const std::string& where = {});
// The same for the fields of an object whose class is known at run time only.
void ReadXmlFields(const Xml& xml, const FieldTable& fields, void* owner, const Reading& reading,
                   const std::string& where = {});
Xml WriteXml(std::string name, const Type& type, const void* from);

template <class T>
T FromJson(const Json& json, const Reading& reading) {
    T value{};
    ReadJson(json, TypeOf<T>(), &value, reading);
    return value;
}
template <class T>
Json ToJson(const T& value) {
    return WriteJson(TypeOf<T>(), &value);
}

}  // namespace Engine
