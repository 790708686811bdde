#pragma once

#include <string>
#include <string_view>

namespace Varnok {

// How messages name the members of a family that differ in the number of their arguments: "listener<T1, T2>",
// "StateMachine<I, T1>". `first` is the letter of a parameter that all members have.
std::string FamilyName(std::string_view family, std::string_view first, size_t arguments);

}  // namespace Varnok
