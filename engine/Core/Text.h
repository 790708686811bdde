#pragma once
#include <string>
#include "engine/Core/Enum.h"
#include "engine/Core/Math.h"
namespace Engine {
inline std::string ToText(const std::string& t) { return t; }
template <class T> requires std::is_arithmetic_v<T> std::string ToText(T v) { return std::to_string(v); }
template <NamedEnum E> std::string ToText(E v) { return std::string(EnumNamesOf(v).Name(int64_t(v))); }
}
