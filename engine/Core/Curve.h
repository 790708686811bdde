#pragma once

#include <vector>

#include "engine/Core/Type.h"

namespace Engine {

// A value over time through keys with tangents, as drawn in an editor.
class Curve {
public:
    struct Key {
        float Time = 0, Value = 0;
        // Slopes just before and just after the key; an infinite one holds the earlier value up to the next key.
        float In = 0, Out = 0;
        bool operator==(const Key&) const = default;
        ENGINE_RECORD(Key, Time, Value, In, Out)
    };

    Curve() = default;
    Curve(std::vector<Key> keys);  // in any order

    // The end keys' values beyond the ends; 0 without keys.
    float Evaluate(float time) const;
    const std::vector<Key>& Keys() const { return m_keys; }
    bool operator==(const Curve&) const = default;

private:
    std::vector<Key> m_keys;
};

}  // namespace Engine
