#pragma once

#include "engine/Core/Enum.h"
#include "engine/Core/Math.h"
#include "engine/Ecs/Entity.h"
#include "game/World/Avoidance/AvoidanceComponents.h"

// Which side an entity is on, and whom an effect may hit.
namespace Varnok {

ENGINE_ENUM(InfluenceFlag, int32_t, None = 0, Friend = 1, Opponent = 2, Neutrality = 4, ALL = 7)
ENGINE_FLAGS(InfluenceFlag)

struct InfluenceComponent {
    InfluenceFlag flags = InfluenceFlag::None;

    bool Contains(InfluenceFlag influence) const { return (flags & influence) != InfluenceFlag::None; }
    void On(InfluenceFlag influence) { flags |= influence; }
    // Of several, those that aren't set go on.
    void Off(InfluenceFlag influence) {
        if (Contains(influence)) flags = flags ^ influence;
    }
};

struct InfluenceUtils {
    static InfluenceFlag Friend(InfluenceFlag influence) { return influence; }
    static InfluenceFlag Opponent(InfluenceFlag influence) {
        switch (influence) {
            case InfluenceFlag::Friend: return InfluenceFlag::Opponent;
            case InfluenceFlag::Opponent: return InfluenceFlag::Friend;
            case InfluenceFlag::Neutrality:
            case InfluenceFlag::ALL: return influence;
            default: return InfluenceFlag::None;  // mixed sides have no opponent
        }
    }
    static InfluenceFlag All(InfluenceFlag /*influence*/) { return InfluenceFlag::ALL; }
};

// An entity as a cell of the field lists it.
struct QuadrantElement {
    InfluenceMode influence = InfluenceMode::Neutrality;
    int32_t uniqueID = -1;
    Engine::Entity entity;
    Engine::Vector3 position;

    static const QuadrantElement Null;
    bool operator==(const QuadrantElement& other) const { return uniqueID == other.uniqueID && entity == other.entity; }
    int32_t GetHashCode() const {
        return static_cast<int32_t>(static_cast<uint32_t>(uniqueID) + static_cast<uint32_t>(entity.Index));
    }
};
inline const QuadrantElement QuadrantElement::Null;

}  // namespace Varnok
