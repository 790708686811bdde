/*
 * Builds the display name of a template from its parameter count; without any parameters the
 * brackets are left out.
 */
#include "game/Basics/Events/FamilyName.h"

namespace Varnok {

std::string FamilyName(std::string_view family, std::string_view first, size_t arguments) {
    std::string list(first);
    for (size_t i = 1; i <= arguments; ++i) list += (list.empty() ? "T" : ", T") + std::to_string(i);
    return std::string(family) + (list.empty() ? "" : "<" + list + ">");
}

}  // namespace Varnok
