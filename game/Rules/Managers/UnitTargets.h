#pragma once
// In reserve: for agents that remember their targets; only the system in the .cpp file is in use.

#include "engine/Core/Format.h"
#include "engine/Core/Math.h"
#include "engine/Ecs/Entity.h"
#include "game/World/Simulation/Bakers.h"

namespace Varnok {

// A target as code outside of the world remembers it.
struct TargetElement {
    int32_t uniqueID = -1;
    Engine::Entity entity;
    Engine::Vector3 position;  // when it was chosen

    static const TargetElement Null;
    bool operator==(const TargetElement& other) const { return uniqueID == other.uniqueID && entity == other.entity; }
    std::string Log() const { return Engine::Format("TE( {0}-{1}-{2} )", uniqueID, entity.Index, position); }
};
inline const TargetElement TargetElement::Null = {};

// A target that only this player sees. The second gives the tag to what is made from a scene.
struct LocalTargetTag {};
class LocalTargetAuthoring : public Authoring {};

}  // namespace Varnok

template <>
struct std::hash<Varnok::TargetElement> {
    size_t operator()(const Varnok::TargetElement& target) const {
        return static_cast<size_t>(target.uniqueID) + static_cast<size_t>(target.entity.Index);
    }
};
