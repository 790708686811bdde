#pragma once

#include <cstdint>
#include <string_view>

namespace Engine {

// The same number for a text on every machine and in every run, well mixed: for what is made out of an address.
constexpr uint32_t HashText(std::string_view text) {
    uint32_t hash = 2166136261u;
    for (const char c : text) hash = (hash ^ static_cast<uint8_t>(c)) * 16777619u;
    hash = (hash ^ (hash >> 16)) * 0x85EBCA6Bu;
    hash = (hash ^ (hash >> 13)) * 0xC2B2AE35u;
    return hash ^ (hash >> 16);
}

}  // namespace Engine
