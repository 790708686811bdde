/*
 * Keeps, for each recorded part of a unit, the shared material and a private copy of it, with a
 * count of those who need the copy. MaterialInitializeSystem records the parts of new units
 * through AddElement. After that UnitLook calls PrivatizationBegin and PrivatizationEnd, which
 * have to come in pairs, and Wear puts the copy on for the first user and the shared material back
 * after the last. MaterialCommonManager is a separate table of materials by number.
 */
#include "game/World/Effects/EntityMaterials.h"

#include "game/Framework/Log/LogManager.h"
#include "game/World/Simulation/ElementRemoveManager.h"
#include "game/World/Simulation/WorldEvents.h"

namespace Varnok {

using Engine::Entity, Engine::Ref, Engine::World;

namespace {

ENGINE_REGISTER(MaterialInitializeAuthoring, Authoring);
const Engine::Baker<MaterialInitializeAuthoring> s_baker([](const MaterialInitializeAuthoring& from, World& world,
                                                            Entity to) {
    if (from.init) world.Add<MaterialInitializeTag>(to);
});

[[maybe_unused]] const bool s_joined = [] {
    RemovalRegistrations::Get().Materials = &EntityMaterialManager::RemoveElements;
    WorldEvents::Leaving().Add(&EntityMaterialManager::Clear);
    return true;
}();

}  // namespace

EntityMaterialManager::MaterialElement* EntityMaterialManager::Find(Entity unit, Entity part) {
    const auto parts = ms_Elements.find(unit);
    if (parts == ms_Elements.end()) return nullptr;
    const auto found = parts->second.find(part);
    return found == parts->second.end() ? nullptr : &found->second;
}

void EntityMaterialManager::AddElement(Entity unit, Entity part, const SharedRef& shared) {
    if (!shared) return;
    // A second record would reset the count and replace the copy while the part may be wearing it,
    // so the first one stays.
    if (Find(unit, part))
        return LogManager::FormatError("EntityMaterialManager repeat to add element( {0}-{1} )", unit.Index,
                                       part.Index);
    ms_Elements[unit][part] = {0, shared->Copy(), shared};
}

void EntityMaterialManager::RemoveElements(Entity unit) {
    ms_Elements.erase(unit);
}

EntityMaterialManager::Material EntityMaterialManager::PrivatizationBegin(Entity unit, Entity part,
                                                                          bool& firstPrivatized) {
    MaterialElement* element = Find(unit, part);
    // Two users take the count from 0 to 1, which is the first, and then to 2, which isn't. A part
    // without a record counts nothing and reports false.
    firstPrivatized = element && ++element->m_PrivatizedRefCount == 1;
    if (element) return element->m_Privatized;
    LogManager::FormatError("EntityMaterialManager begin privatization a nonexistent element( {0}-{1} )", unit.Index,
                            part.Index);
    return {};
}

EntityMaterialManager::Material EntityMaterialManager::PrivatizationEnd(Entity unit, Entity part,
                                                                        bool& needSharedMaterial) {
    MaterialElement* element = Find(unit, part);
    // Each call needs a Begin before it: an extra one would bring the count to -1, and the next
    // Begin would reach 0 and not report a first user.
    needSharedMaterial = element && --element->m_PrivatizedRefCount < 1;
    // The last user gets the copy too, so that it can take its change back before the next Begin
    // uses the same one.
    if (element) return element->m_Privatized;
    LogManager::FormatError("EntityMaterialManager end privatization a nonexistent element( {0}-{1} )", unit.Index,
                            part.Index);
    return {};
}

EntityMaterialManager::Material EntityMaterialManager::PrivatizedMaterial(Entity unit, Entity part) {
    const MaterialElement* element = Find(unit, part);
    return element ? element->m_Privatized : Material();
}
EntityMaterialManager::SharedRef EntityMaterialManager::SharedMaterial(Entity unit, Entity part) {
    const MaterialElement* element = Find(unit, part);
    return element ? element->m_Shared : SharedRef();
}

void MaterialCommonManager::AddMaterial(int32_t id, const Material& material) {
    if (!material)
        LogManager::Error("MaterialCommonManager add material is null: " + std::to_string(id));
    else if (!ms_Materials.emplace(id, material).second)
        LogManager::Error("MaterialCommonManager repeat add material: " + std::to_string(id));
}
MaterialCommonManager::Material MaterialCommonManager::GetMaterial(int32_t id) {
    const auto found = ms_Materials.find(id);
    return found == ms_Materials.end() ? Material() : found->second;
}

void UnitLook::Wear(Entity part, const Ref<const Engine::Material>& material) const {
    const auto& sprite = World.Get<Engine::EntitySprite>(part);
    // The arrays may be shared with other entities, so they are replaced instead of edited. The
    // new list holds one material, hence the 0 below, while the mesh list is carried over to keep
    // sprite.Mesh valid.
    const auto arrays = Engine::Make<Engine::SpriteArrays>();
    arrays->Materials = {material};
    arrays->Meshes = sprite.Arrays->Meshes;
    Commands.Set(part, Engine::EntitySprite{arrays, 0, sprite.Mesh});
}

void MaterialInitializeSystem::Update(World& world) {
    PassOn<MaterialInitializeTag>(world, world.Commands(Engine::Playback::EndSimulation));
    world.Visit(m_new, [&](Entity unit) {
        const auto parts = world.Buffer<Engine::Child>(unit);
        // Without children the unit keeps its tag and is tried again at the next update.
        if (parts.IsEmpty()) return;
        for (const Engine::Child& part : parts)
            if (const auto* sprite = world.Find<Engine::EntitySprite>(part.Value))
                EntityMaterialManager::AddElement(unit, part.Value,
                                                  sprite->Arrays->Materials[size_t(sprite->Material)]);
        world.Remove<MaterialInitializeTag>(unit);
        world.Add<MaterialManagementTag>(unit);
    });
}

}  // namespace Varnok
