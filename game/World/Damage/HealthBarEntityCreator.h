#pragma once

#include "engine/Core/Enum.h"
#include "engine/Core/Format.h"
#include "engine/Ecs/Entity.h"
#include "engine/Render/Sprites.h"

namespace Varnok {

// The size of a flat entity in the world.
struct EntityKey2D {
    int32_t width = 0, height = 0;

    static const EntityKey2D Null;
    bool IsValid() const { return width >= 1 && height >= 1; }
    bool operator==(const EntityKey2D&) const = default;
    std::string Log() const { return Engine::Format("-({0},{1})", width, height); }
};
inline const EntityKey2D EntityKey2D::Null = {};

struct HealthUITag {};  // the unit has a bar

// Makes the bars that hang above units. A bar is a child of its unit; it starts full and hidden.
class HealthBarEntityCreator {
public:
    ENGINE_NESTED_ENUM(BarType, int32_t, Player = 0, General = 1, Elite = 2)

    struct InitParameter {
        int32_t playerMatID = 0, generalMatID = 0, eliteMatID = 0;
        EntityKey2D playerKey, generalKey, eliteKey;
    };
    struct Parameter {
        BarType barType = BarType::Player;
        Engine::Vector3 position;  // seen from the unit
        int32_t renderQueue = 0;
    };

    static void Initialize(const InitParameter& parameter);
    static void Exit();
    static void AddParameter(BarType barType, int32_t materialID, EntityKey2D key);
    // An entity without components when the type or its material is missing.
    static Engine::Entity CreateHealthBarEntity(const Parameter& parameter);
    static void AddHealthBarEntity(Engine::Entity parent, const Parameter& parameter);
};

}  // namespace Varnok

template <>
struct std::hash<Varnok::EntityKey2D> {
    size_t operator()(const Varnok::EntityKey2D& key) const { return static_cast<size_t>(key.width + key.height); }
};
