/*
 * Creates flat textured entities, each a quad mesh with a material, alone or as a group. The
 * public calls check their input and get a material, then go through Create or CreateGroup to
 * AddBaseData, which adds the components and, if asked, a health bar and a shadow. A shadow is
 * itself an entity made by CreateEntity and tied to its owner as a child. Quads are shared by size
 * through ms_Meshs and ms_MeshsIndex until Exit clears them.
 */
#include "game/World/Entities/Entity2DCreator.h"

#include "engine/Core/Time.h"
#include "engine/Ecs/Transforms.h"
#include "engine/Render/EntitySprites.h"
#include "game/Basics/Utilities/DisplayUtils.h"
#include "game/Framework/Log/LogManager.h"
#include "game/Tables/Config/Battle/BattleInGameConfig.h"
#include "game/Tables/Config/Battle/EffectConfig.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/Identity.h"
#include "game/World/Entities/UniqueIdentifyManager.h"
#include "game/World/Entities/UnitTags.h"

namespace Varnok {

using Engine::CommandBuffer, Engine::Entity, Engine::LocalTransform, Engine::Ref, Engine::Vector2, Engine::Vector3,
    Engine::World;

std::vector<Ref<const Engine::Mesh>> Entity2DCreator::ms_Meshs;
// Gives the position of a size's quad in ms_Meshs, so the two must grow and be cleared together.
std::unordered_map<Entity2DCreator::Key, int32_t> Entity2DCreator::ms_MeshsIndex;

void Entity2DCreator::Initialize() {
    // The sizes here hold only when there is no DamageRateConfig; otherwise all three are
    // replaced.
    HealthBarEntityCreator::InitParameter bars{21, 22, 23, {5, 1}, {4, 1}, {4, 1}};
    if (const DamageRateConfig* sizes = DamageRateConfig::Get()) {
        bars.playerKey = {sizes->playerBarWidth, sizes->playerBarHeight};
        bars.generalKey = {sizes->generalBarWidth, sizes->generalBarHeight};
        bars.eliteKey = {sizes->eliteBarWidth, sizes->eliteBarHeight};
    }
    HealthBarEntityCreator::Initialize(bars);
}

void Entity2DCreator::Exit() {
    HealthBarEntityCreator::Exit();
    ClearMeshs();
}

void Entity2DCreator::ClearMeshs() {
    // If only the list were cleared, a known size would still give its old index, past the end of
    // the new list.
    ms_Meshs.clear();
    ms_MeshsIndex.clear();
}

int32_t Entity2DCreator::GetIndex(Key key) {
    // The size before the push is the index of the new quad: the first key gets 0, the next 1, and
    // the first key asked for again gets 0 without a new mesh.
    const auto [found, isNew] = ms_MeshsIndex.try_emplace(key, static_cast<int32_t>(ms_Meshs.size()));
    if (isNew) {
        ms_Meshs.push_back(Engine::Mesh::Quad(key.width, key.height));
        LogManager::Info("Entity2DCreator add index: " + std::to_string(found->second) + key.Log());
    }
    return found->second;
}

void Entity2DCreator::AddBaseData(Entity entity, Key key, const Parameter& parameter, const MaterialRef& material,
                                  bool dynamic) {
    // The last argument says that this is no group, which changes only the render queue of a
    // shadow.
    AddBaseData({entity}, key, parameter, material, dynamic, false);
}

void Entity2DCreator::AddBaseData(const std::vector<Entity>& entities, Key key, const Parameter& parameter,
                                  const MaterialRef& material, bool dynamic) {
    AddBaseData(entities, key, parameter, material, dynamic, true);
}

void Entity2DCreator::AddBaseData(const std::vector<Entity>& entities, Key key, const Parameter& parameter,
                                  const MaterialRef& material, bool dynamic, bool isGroup) {
    if (entities.empty()) return;
    World& world = EntityWorldManager::World();
    // Must come before the meshes are handed over below, since it may add the quad that this call
    // needs.
    const int32_t mesh = GetIndex(key);
    // One set of arrays serves all entities of the call. It holds a single material, hence the 0
    // in EntitySprite, while the mesh is picked by its index.
    const auto arrays = Engine::Make<Engine::SpriteArrays>();
    arrays->Materials = {material};
    arrays->Meshes = ms_Meshs;
    // Read once, so that all entities of a group start their animation at the same moment.
    const float shaderTime = ShaderUtils::CurrentTime();
    const auto& [scale, anchor, position] = parameter.matrixParam;
    const LocalTransform place{position, scale, {}};
    const LayerParam& layer = parameter.layerParam;

    for (const Entity entity : entities) {
        world.Add(entity, Engine::EntitySprite{arrays, 0, mesh});
        world.Add<BaseTag>(entity);
        world.Add(entity, place);
        world.Add(entity, Engine::LocalToWorld{place.ToMatrix()});
        world.Add(entity, AFPropertyColorComponent{{1, 1, 1, 1}});
        world.Add(entity, UniqueIDComponent{UniqueIdentifyManager::GenerateID()});
        // Only dynamic entities get a clock: Manual starts at 0, and Auto remembers the shader
        // time of its creation.
        if (dynamic && parameter.dynamicMode == DynamicMode::Manual) world.Add(entity, AFPropertyManualComponent{0});
        if (dynamic && parameter.dynamicMode == DynamicMode::Auto)
            world.Add(entity, AFPropertyOriginComponent{shaderTime});
        if (layer.addLayer)
            world.Add(entity, LayerAutoYZComponent{.autoMode = layer.autoMode,
                                                   .adjustMode = LayerAdjustMode::OffsetYZ,
                                                   .offset = LayerCommonManager::AUTO_YZ_OFFSET,
                                                   .fix = layer.fix,
                                                   .fixOffY = layer.fixOffY,
                                                   .ignoreBlock = layer.ignoreBlock});
        // The material must not be null here, as the bar's queue is counted from it: 3000 gives
        // 3030. Create and CreateGroup check this beforehand.
        if (parameter.barParam.addBar) {
            HealthBarEntityCreator::AddHealthBarEntity(
                entity, {parameter.barParam.barType, parameter.barParam.barPos, material->RenderQueue + 30});
            EntityCommonManager::AddTag<ForceFlipTag>(entity);
        }
        // An ID below 1 means no shadow.
        if (parameter.shadowID >= 1) AddShadow(parameter, entity, isGroup);
    }
}

Entity Entity2DCreator::Create(Key key, const MaterialRef& material, const Parameter& parameter, bool dynamic) {
    // Checked before the entity is made, so a missing material leaves no empty entity behind.
    if (!material) return {};
    const Entity entity = EntityWorldManager::World().Create();
    AddBaseData(entity, key, parameter, material, dynamic);
    return entity;
}

Entity Entity2DCreator::CreateEntity(Key key, const Material2DAssistor::StaticParameter& matParameter,
                                     const Parameter& parameter, const EntityCallback& callback) {
    if (!key.IsValid()) return {};
    const Entity entity = Create(key, Material2DAssistor::CreateMaterial(matParameter), parameter, false);
    if (callback && !entity.IsNull()) {
        // What the callback records takes effect only after it returns, but before the caller gets
        // the entity.
        CommandBuffer commands;
        callback(commands, entity);
        commands.Play(EntityWorldManager::World());
    }
    return entity;
}

Entity Entity2DCreator::CreateEntity(Key key, const Material2DAssistor::DynamicParameter& matParameter,
                                     const Parameter& parameter) {
    if (!key.IsValid()) return {};
    return Create(key, Material2DAssistor::CreateMaterial(matParameter), parameter, true);
}

void Entity2DCreator::CreateEntities(Key key, int32_t count, float radius,
                                     const Material2DAssistor::DynamicParameter& matParameter,
                                     const Parameter& parameter, const EntitiesCallback& callback,
                                     const std::function<void(const std::vector<Entity>&)>& finishCall) {
    // On bad input neither callback is called, so finishCall is no sure sign that the request has
    // ended.
    if (!callback || count <= 0 || !key.IsValid()) return;
    CreateGroup(key, count, radius, Material2DAssistor::CreateMaterial(matParameter), parameter, callback, finishCall);
}

void Entity2DCreator::CreateEntitiesBK(Key key, int32_t count, float radius, int32_t materialID,
                                       const Parameter& parameter, const EntitiesCallback& callback) {
    if (!callback || count <= 0 || !key.IsValid()) return;
    // A copy, because the fill mode is always replaced here, whatever the caller has set.
    Parameter random = parameter;
    random.fillMode = EBornPositionType::eCircumferenceRandom;
    CreateGroup(key, count, radius, Material2DAssistor::GetMaterial(materialID), random, callback, {});
}

void Entity2DCreator::CreateGroup(Key key, int32_t count, float radius, const MaterialRef& material,
                                  const Parameter& parameter, const EntitiesCallback& callback,
                                  const std::function<void(const std::vector<Entity>&)>& finishCall) {
    if (!material) return;
    World& world = EntityWorldManager::World();
    std::vector<Entity> entities;
    for (int32_t i = 0; i < count; ++i) entities.push_back(world.Create());
    // Must come before the loop below, which moves the LocalTransform that is added here.
    AddBaseData(entities, key, parameter, material, true);

    for (int32_t i = 0; i < count; ++i) {
        Vector2 away;
        if (parameter.fillMode == EBornPositionType::eCircumferenceRandom) {
            // The point loses its third coordinate, so its length lies between 0 and 1 and the
            // entities spread over the disc, not only along its edge.
            away = Vector2(Engine::SharedSphereRandom().OnUnitSphere());
        } else if (parameter.fillMode == EBornPositionType::eCircumferenceEquality) {
            // Even steps around the circle: with a count of 4 and a radius of 2, entity 1 stands
            // at 90 degrees, which is (0, 2) from the centre. The callers have ruled out a count
            // of 0.
            const float angle = static_cast<float>(i) * 2 * Engine::Pi / static_cast<float>(count);
            away = {std::cos(angle), std::sin(angle)};
        }
        // Added to the position that the whole group shares; the depth stays as it was. Shadows
        // already exist by now and follow as children.
        world.Get<LocalTransform>(entities[static_cast<size_t>(i)]).Position += Vector3(away * radius, 0);
    }

    CommandBuffer commands;
    // The entities are in place when the callback sees them, and its commands have been played
    // when finishCall runs.
    callback(commands, entities);
    commands.Play(world);
    if (finishCall) finishCall(entities);
}

void Entity2DCreator::AddShadow(const Parameter& parameter, Entity parent) {
    // Called from outside, a shadow is given the render queue of a group.
    AddShadow(parameter, parent, true);
}

void Entity2DCreator::AddShadow(const Parameter& parameter, Entity parent, bool isGroup) {
    const EffectConfig* effect = EffectConfig::Get(parameter.shadowID);
    // Without a row in EffectConfig the entity just stays without a shadow.
    if (!effect) return;
    const int32_t own = effect->renderQueue;
    // A queue from the table is raised by 10 for a group: 3000 stays 3000 for one entity and
    // becomes 3010 for a group. With 0 or less in the table, the values are 2998 and 3009.
    const int32_t queue = isGroup ? (own > 0 ? own + 10 : 3009) : (own > 0 ? own : 2998);

    Parameter shadow;
    shadow.configID = parameter.shadowID;
    shadow.dynamicMode = effect->dynamicMode;
    constexpr float Below = 6.2f;
    // Relative to the owner, as the shadow becomes its child; only the x of the shadow's scale is
    // used.
    shadow.matrixParam = {parameter.shadowScale.x, {}, Vector3(parameter.shadowOffset, Below)};
    // The callback is played before CreateEntity returns, so the shadow has its parent at once and
    // the captured references are still valid.
    CreateEntity({effect->width, effect->hight}, {effect->materialID, effect->effect(), queue}, shadow,
                 [&](CommandBuffer& commands, Entity entity) { commands.Add(entity, Engine::Parent{parent}); });
}

}  // namespace Varnok
