#pragma once

#include "engine/Ecs/CommandBuffer.h"
#include "engine/Ecs/Transforms.h"
#include "engine/Render/EntitySprites.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Simulation/Bakers.h"

// All units of a kind share the materials of their parts. What changes the look of one of them works on copies, which
// its parts wear as long as anything needs them. Main thread only.
namespace Varnok {

struct MaterialInitializeTag {};  // the parts of this unit are to be recorded

class EntityMaterialManager {
public:
    using Material = Engine::Ref<Engine::Material>;
    using SharedRef = Engine::Ref<const Engine::Material>;

    static void AddElement(Engine::Entity unit, Engine::Entity part, const SharedRef& shared);
    static void RemoveElements(Engine::Entity unit);
    static void Clear() { ms_Elements.clear(); }

    // One user more or less of a part's copy. None, and a line in the log, for a part that isn't recorded.
    static Material PrivatizationBegin(Engine::Entity unit, Engine::Entity part, bool& firstPrivatized);
    static Material PrivatizationEnd(Engine::Entity unit, Engine::Entity part, bool& needSharedMaterial);
    static Material PrivatizedMaterial(Engine::Entity unit, Engine::Entity part);
    static SharedRef SharedMaterial(Engine::Entity unit, Engine::Entity part);

private:
    struct MaterialElement {
        int32_t m_PrivatizedRefCount = 0;
        Material m_Privatized;
        SharedRef m_Shared;
    };
    static MaterialElement* Find(Engine::Entity unit, Engine::Entity part);

    using Parts = std::unordered_map<Engine::Entity, MaterialElement>;
    static inline std::unordered_map<Engine::Entity, Parts> ms_Elements;
};

// Materials that are known by a number.
class MaterialCommonManager {
public:
    using Material = Engine::Ref<Engine::Material>;
    static void AddMaterial(int32_t id, const Material& material);
    static void RemoveMaterial(int32_t id) { ms_Materials.erase(id); }
    static Material GetMaterial(int32_t id);
    static void Clear() { ms_Materials.clear(); }

private:
    static inline std::unordered_map<int32_t, Material> ms_Materials;
};

// The parts of one unit, for something that changes how it looks: Begin, any number of Change, End.
struct UnitLook {
    Engine::World& World;
    Engine::CommandBuffer& Commands;
    Engine::Entity Unit;

    template <class F>
    void EachPart(F&& function) const {
        for (const Engine::Child& child : World.Buffer<Engine::Child>(Unit))
            if (World.Has<Engine::EntitySprite>(child.Value)) function(child.Value);
    }
    template <class F>
    void Begin(F&& change) const {
        EachPart([&](Engine::Entity part) {
            bool isFirst = false;
            const auto own = EntityMaterialManager::PrivatizationBegin(Unit, part, isFirst);
            if (own) change(*own);
            if (isFirst) Wear(part, own);
        });
    }
    template <class F>
    void Change(F&& change) const {
        EachPart([&](Engine::Entity part) {
            if (const auto own = EntityMaterialManager::PrivatizedMaterial(Unit, part)) change(*own);
        });
    }
    template <class F>
    void End(F&& change) const {
        EachPart([&](Engine::Entity part) {
            bool isLast = false;
            if (const auto own = EntityMaterialManager::PrivatizationEnd(Unit, part, isLast)) change(*own);
            if (isLast) Wear(part, EntityMaterialManager::SharedMaterial(Unit, part));
        });
    }

private:
    void Wear(Engine::Entity part, const Engine::Ref<const Engine::Material>& material) const;
};

// What is asked of an entity between a template's root and its parts goes to its children, at the end of the frame.
template <class Tag, class... Without>
void PassOn(Engine::World& world, Engine::CommandBuffer& commands) {
    static const Engine::Query between =
        Engine::All<Engine::Child, Tag, InterlayerTag>().template None<RemoveTag, Without...>();
    world.Each(between, [&](Engine::Entity entity, Engine::Buffer<Engine::Child> children) {
        for (const Engine::Child& child : children) commands.Add<Tag>(child.Value);
        commands.Remove<Tag>(entity);
    });
}

class MaterialInitializeAuthoring final : public Authoring {
public:
    void InitOn() { init = true; }
    void InitOff() { init = false; }
    bool init = true;
    ENGINE_RECORD(MaterialInitializeAuthoring, init)
};

// Records the parts of new units. No list has it: attach it to FirstSystemGroup.
class MaterialInitializeSystem final : public Engine::System {
    const Engine::Query m_new = Engine::All<Engine::Child, MaterialInitializeTag>().None<RemoveTag, InterlayerTag>();
    void Update(Engine::World& world) override;
};

}  // namespace Varnok
