#pragma once

#include <cstdint>
#include <functional>

namespace Engine {

// A handle to an entity of the battle world. No handle repeats in the process, so one that outlives its entity, or its
// world, answers "doesn't exist" for ever.
struct Entity {
    int32_t Index = 0;
    int32_t Version = 0;  // 1 to 32767; 0 is the null entity

    constexpr bool IsNull() const { return Version == 0; }
    constexpr bool operator==(const Entity&) const = default;
};

}  // namespace Engine

template <>
struct std::hash<Engine::Entity> {
    size_t operator()(Engine::Entity e) const {
        return std::hash<uint64_t>()(uint64_t(uint32_t(e.Index)) << 32 | uint32_t(e.Version));
    }
};
