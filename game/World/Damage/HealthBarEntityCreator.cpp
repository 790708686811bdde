/*
 * Builds health bars as entities with a quad, a material and a local transform. Initialize has to
 * fill s_parameters before a bar is made, since CreateHealthBarEntity looks up the material and
 * size of its type there. AddHealthBarEntity goes through the same creation, then ties the bar to
 * its unit and tags the unit. Exit empties the table, so that Initialize can fill it anew.
 */
#include "game/World/Damage/HealthBarEntityCreator.h"

#include "engine/Core/OrderedMap.h"
#include "engine/Ecs/Transforms.h"
#include "engine/Render/EntitySprites.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Effects/Material2DAssistor.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Simulation/EntityWorldManager.h"

namespace Varnok {
namespace {

using Engine::Entity, Engine::Material, Engine::Ref;
namespace Property = Engine::Property;
using BarType = HealthBarEntityCreator::BarType;

struct BarParameter {
    int32_t materialID = 0;
    EntityKey2D key;
};
std::map<BarType, BarParameter> s_parameters;

}  // namespace

void HealthBarEntityCreator::Initialize(const InitParameter& parameter) {
    AddParameter(BarType::Player, parameter.playerMatID, parameter.playerKey);
    AddParameter(BarType::General, parameter.generalMatID, parameter.generalKey);
    AddParameter(BarType::Elite, parameter.eliteMatID, parameter.eliteKey);
}

void HealthBarEntityCreator::Exit() {
    s_parameters.clear();
}

void HealthBarEntityCreator::AddParameter(BarType barType, int32_t materialID, EntityKey2D key) {
    const std::string name = Engine::ToText(barType);
    // try_emplace keeps the entry that is already there, so a repeated type logs an error and
    // changes nothing.
    if (!s_parameters.try_emplace(barType, BarParameter{materialID, key}).second)
        return LogManager::Error("HealthBarEntityCreator repeat add parameter: " + name);
    LogManager::Debug("HealthBarEntityCreator add parameter: " + name);
}

Entity HealthBarEntityCreator::CreateHealthBarEntity(const Parameter& parameter) {
    Engine::World& world = EntityWorldManager::World();
    const Entity bar = world.Create();
    const auto found = s_parameters.find(parameter.barType);
    // The entity exists by now, so it is returned bare instead of a null one.
    if (found == s_parameters.end()) {
        LogManager::Error("HealthBarEntityCreator get a nonexistent parameter: " + Engine::ToText(parameter.barType));
        return bar;
    }
    const auto& [materialID, key] = found->second;
    const Ref<Material> material = Material2DAssistor::GetMaterial(materialID);
    if (!material) return bar;
    if (const auto plate = material->Texture(Property::BgTex)) {
        // General bars take the proportions of their background: a texture of 200 by 50 gives
        // 0.25. The casts matter, as whole numbers would divide to 0. Without a background texture
        // ScaleY keeps its value.
        const bool flat = parameter.barType == BarType::General;
        material->Set(Property::ScaleY,
                      flat ? static_cast<float>(plate->Height()) / static_cast<float>(plate->Width()) : 0.5f);
    }
    if (parameter.barType == BarType::Elite) material->Set(Property::Color, Engine::Vector4(0.93f, 0.27f, 0.2f, 1));
    // Of all bars of this type.
    material->RenderQueue = parameter.renderQueue;

    // Each bar gets its own arrays and quad, sized by the key of its type.
    const auto arrays = Engine::Make<Engine::SpriteArrays>();
    arrays->Materials = {material};
    arrays->Meshes = {Engine::Mesh::Quad(key.width, key.height)};
    world.Add(bar, Engine::EntitySprite{arrays, 0, 0});
    world.Add<BaseTag>(bar);
    const Engine::LocalTransform place{parameter.position, 1, {}};
    world.Add(bar, place);
    // No parent is involved yet: this matrix is the bar's place as seen from the unit, not from
    // the world.
    world.Add(bar, Engine::LocalToWorld{place.ToMatrix()});
    world.Add(bar, HPropertyHealthComponent{1});
    world.Add(bar, HPropertyShowComponent{0});
    world.Add(bar, HPropertyAlphaComponent{1});
    return bar;
}

void HealthBarEntityCreator::AddHealthBarEntity(Entity parent, const Parameter& parameter) {
    Engine::World& world = EntityWorldManager::World();
    // The position in the parameter becomes relative to the unit through this Parent.
    world.Add(CreateHealthBarEntity(parameter), Engine::Parent{parent});
    world.Add<HealthUITag>(parent);
}

}  // namespace Varnok
