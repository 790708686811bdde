/*
 * Pairs a unit's id with its entity and makes the pair usable as a hash key.
 */
#pragma once

#include "engine/Core/Format.h"
#include "engine/Ecs/Entity.h"

namespace Varnok {

// A unit: its unique id and its entity.
struct EntityElement {
    int32_t uniqueID = -1;
    Engine::Entity entity;

    static const EntityElement Null;
    bool operator==(const EntityElement&) const = default;
    std::string Log() const { return Engine::Format("EE( {0}-{1} )", uniqueID, entity.Index); }
};
inline const EntityElement EntityElement::Null = {};

}  // namespace Varnok

template <>
struct std::hash<Varnok::EntityElement> {
    size_t operator()(const Varnok::EntityElement& element) const {
        // Equal elements hash alike; the sum ignores order, so 7 with index 12 and 12 with index 7
        // both give 19.
        return static_cast<size_t>(element.uniqueID) + static_cast<size_t>(element.entity.Index);
    }
};
