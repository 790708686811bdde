#pragma once

#include "engine/Core/Format.h"
#include "engine/Ecs/CommandBuffer.h"
#include "engine/Render/Sprites.h"
#include "game/World/Damage/HealthBarEntityCreator.h"
#include "game/World/Effects/Material2DAssistor.h"
#include "game/World/Movement/MovementComponents.h"

namespace Varnok {

// How a group is placed about its centre.
ENGINE_ENUM(EBornPositionType, int32_t, eCircumferenceRandom = 0, eCircumferenceEquality = 1, eSetPosition = 2)

// Makes the flat, textured entities of a battle: units, items, parts of the map. Main thread only.
class Entity2DCreator {
public:
    using Key = EntityKey2D;
    using DynamicMode = Varnok::DynamicMode;

    struct MatrixParam {
        float scale = 1;
        Engine::Vector2 anchor;  // for callers
        Engine::Vector3 position;
    };
    struct LayerParam {
        bool addLayer = false;
        LayerAutoMode autoMode = LayerAutoMode::Always;
        float fix = 0, fixOffY = 0;
        bool ignoreBlock = false;
    };
    struct HealthBarParam {
        bool addBar = false;
        HealthBarEntityCreator::BarType barType = HealthBarEntityCreator::BarType::Player;
        Engine::Vector3 barPos;
    };
    struct Parameter {
        int32_t configID = 0;
        EBornPositionType fillMode = EBornPositionType::eCircumferenceRandom;
        DynamicMode dynamicMode = DynamicMode::Unknown;
        MatrixParam matrixParam;
        LayerParam layerParam;
        HealthBarParam barParam;
        int32_t shadowID = 0;  // a row of the effects; none below 1
        Engine::Vector2 shadowOffset, shadowScale;
    };
    using EntityCallback = std::function<void(Engine::CommandBuffer&, Engine::Entity)>;
    using EntitiesCallback = std::function<void(Engine::CommandBuffer&, const std::vector<Engine::Entity>&)>;
    using MaterialRef = Engine::Ref<const Engine::Material>;

    static void Initialize();
    static void Exit();
    static void ClearMeshs();
    // Of the shape of that size, which is made at the first call.
    static int32_t GetIndex(Key key);

    // Everything that such an entity needs, at once; only ForceFlipTag, for units with a bar, comes with the deferred
    // changes.
    static void AddBaseData(Engine::Entity entity, Key key, const Parameter& parameter, const MaterialRef& material,
                            bool dynamic);
    static void AddBaseData(const std::vector<Engine::Entity>& entities, Key key, const Parameter& parameter,
                            const MaterialRef& material, bool dynamic);

    // Null for a size below 1 or without a material. What the callback records is done when the call returns.
    static Engine::Entity CreateEntity(Key key, const Material2DAssistor::StaticParameter& matParameter,
                                       const Parameter& parameter, const EntityCallback& callback = {});
    static Engine::Entity CreateEntity(Key key, const Material2DAssistor::DynamicParameter& matParameter,
                                       const Parameter& parameter);
    // A group about the parameter's position. Without `callback` nothing happens.
    static void CreateEntities(Key key, int32_t count, float radius,
                               const Material2DAssistor::DynamicParameter& matParameter, const Parameter& parameter,
                               const EntitiesCallback& callback,
                               const std::function<void(const std::vector<Engine::Entity>&)>& finishCall = {});
    // The same with a template material, always at random places.
    static void CreateEntitiesBK(Key key, int32_t count, float radius, int32_t materialID, const Parameter& parameter,
                                 const EntitiesCallback& callback);
    static void AddShadow(const Parameter& parameter, Engine::Entity parent);

private:
    static Engine::Entity Create(Key key, const MaterialRef& material, const Parameter& parameter, bool dynamic);
    static void CreateGroup(Key key, int32_t count, float radius, const MaterialRef& material,
                            const Parameter& parameter, const EntitiesCallback& callback,
                            const std::function<void(const std::vector<Engine::Entity>&)>& finishCall);
    static void AddBaseData(const std::vector<Engine::Entity>& entities, Key key, const Parameter& parameter,
                            const MaterialRef& material, bool dynamic, bool isGroup);
    static void AddShadow(const Parameter& parameter, Engine::Entity parent, bool isGroup);

    static std::vector<Engine::Ref<const Engine::Mesh>> ms_Meshs;
    static std::unordered_map<Key, int32_t> ms_MeshsIndex;
};

}  // namespace Varnok
