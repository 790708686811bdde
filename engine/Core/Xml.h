#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/Core/ParseError.h"

namespace Engine {

// An element of an XML text with everything below it. Comments and instructions aren't kept, and line ends in texts
// become \n.
struct Xml {
    static constexpr int MaxDepth = 256;

    std::string Name;
    std::vector<std::pair<std::string, std::string>> Attributes;  // in the order of the text
    std::string Text;                                             // its own, without that of its children
    std::vector<Xml> Children;
    int Line = 0;  // where the element starts, from 1; 0 when it wasn't read

    // The root element. Throws ParseError; byte-order marks are understood.
    static Xml Parse(std::string_view text);
    // Indented, without a declaration.
    std::string Dump() const;

    // Null when there is none.
    const std::string* Attribute(std::string_view name) const;
    // The first child of that name, or null.
    const Xml* Child(std::string_view name) const;
};

}  // namespace Engine
