#pragma once
// In reserve: for data that names types.

#include "engine/Core/Value.h"

namespace Varnok {

// Types by the names that data uses for them.
class TypeUtils {
public:
    // "int", "Vector2", "DateTime", in any case. Null, after a line in the log, for another name; an empty one isn't
    // even logged.
    static const Engine::Type* ParseType(std::string_view type);
    // The value as one of these types, through its text. Of an enumeration, the number; any other type leaves the value
    // as it is. Throws std::runtime_error when it isn't one.
    static Engine::Value ConvertType(const Engine::Value& obj, const Engine::Type* type);
};

}  // namespace Varnok
