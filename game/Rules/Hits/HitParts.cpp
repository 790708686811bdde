/*
 * Gives large monsters parts that are hit in their place. Once the figure of a monster can be
 * found, an entity is created for each bone named in its table row, and a callback on the skeleton
 * keeps that entity on the bone. Each frame the hits and status requests that parts have received
 * are moved to the owner, where they are worked off like its own. This has to happen before
 * HitsSystem runs, whose query can match parts too and would spend the hits on them.
 */
#include "game/Rules/Hits/HitParts.h"

#include "game/Battle/UnitRecipe.h"
#include "game/Tables/Config/Battle/EffectConfig.h"
#include "game/Tables/Config/Units/MonsterConfig.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Damage/StatusTags.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Presentation/SpineInBattleManager.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/UnitComponents.h"

namespace VK_Battle {
namespace {

using namespace Varnok;
using Engine::Buffer, Engine::Entity, Engine::LocalToWorld, Engine::LocalTransform, Engine::Vector3;
using Manager = EntityCommonManager;
using VK_Base::SpineInBattleManager;

// Everything that can be hit has these; nothing here ever takes life from a part.
Entity CreatePart(Engine::World& world, Entity owner, int32_t effect) {
    const Entity part = world.Create(
        Engine::TypesOf<LocalTransform, LocalToWorld, BaseTag, IgnoreChangeSpeedTag, HitBuffer, DamageBufElement,
                        HPRestoredBuffer, HPReductionBuffer, AttackBuffer, SpeedAccelBufElement, SpeedAdjustBufElement,
                        SpeedDecelBufElement, SpeedFixMoveBufElement, SpeedFixTurnBufElement>());
    world.Add(part, HealthComponent{.current = 99999, .limitValue = 99999, .heal = 1});
    // Attributes and side are copied once, at creation; later changes to the owner's don't reach
    // the part from here.
    if (const auto* numbers = world.Find<AttributeDataComponent>(owner)) world.Add(part, *numbers);
    if (const auto* side = world.Find<InfluenceComponent>(owner)) world.Add(part, *side);
    world.Add(part, HitPartComponent{owner});
    world.Add(part, FakeParentComponent{owner});  // goes with it
    // Without a row the part still exists, but gets no collider here.
    if (const EffectConfig* row = EffectConfig::Get(effect))
        StatefulUtils::CollisionDest(world, part, VK_Base::ColliderOf(*row));
    return part;
}

// Keeps a part on its bone. From the first time on it can be hit, and its owner can't: a figure without that bone
// leaves the owner as it was.
void Follow(Entity part, const std::string& bone, int32_t view, const Engine::SkeletonPlayer& skeleton) {
    const auto figure = SpineInBattleManager::FindSpine(view);
    const Engine::BonePose* pose = skeleton.FindBone(bone);
    LocalTransform place;
    LocalToWorld inWorld;
    if (!figure || !pose || !Manager::QueryComponent(part, place, inWorld)) return;
    // The 1 in the fourth place makes the figure's position count, not just its rotation and
    // scale.
    const Engine::Vector4 at = figure->Object().LocalToWorld() * Engine::Vector4(pose->Position, 0, 1);
    // Only x and y follow the bone; the depth is the part's own, from the translation column of
    // its world matrix.
    place.Position = {at.x, at.y, inWorld.Value[3].z};
    place.Rotation = glm::angleAxis(glm::radians(pose->Angle), Vector3(0, 0, 1));
    Manager::SetComponent(part, place);
    // The callback comes back again and again, but the tag changes hands only the first time.
    if (Manager::HasTag<OpponentTag>(part)) return;
    Manager::AddTag<OpponentTag>(part);
    Manager::RemoveTag<OpponentTag>(EntityWorldManager::World().Get<HitPartComponent>(part).mOwner);
}

// Makes the parts of large monsters, and hands on what hits them. It runs before the systems that work off hits.
class HitPartSystem final : public Engine::System {
    const Engine::Query m_owners = Engine::All<HitPartFollowComponent>().None<RemoveTag, GhostTag>();
    const Engine::Query m_parts =
        Engine::All<HitPartComponent, HitBuffer, DamageBufElement>().None<RemoveTag, GhostTag>();

    void Create(Engine::World&) override {
        Require(Engine::Any<HitPartComponent, HitPartFollowComponent>().None<RemoveTag, GhostTag>());
    }

    void Update(Engine::World& world) override {
        world.Visit(m_owners, [&](Entity owner) { CreateParts(world, owner); });
        world.Each(m_parts,
                   [](const HitPartComponent& part, Buffer<HitBuffer> hits, Buffer<DamageBufElement> requests) {
                       HandOn(part.mOwner, hits);
                       HandOn(part.mOwner, requests);
                   });
    }

    static void CreateParts(Engine::World& world, Entity owner) {
        // Copied, not referenced: the component they come from is removed below, and the callbacks
        // need the view later.
        const auto [monster, view] = world.Get<HitPartFollowComponent>(owner);
        const auto figure = SpineInBattleManager::FindSpine(view);
        if (!figure) return;  // not yet
        // From here on there is no second try, even if the row is missing. While the figure is
        // missing the component stays, and the next update tries again.
        world.Remove<HitPartFollowComponent>(owner);
        const MonsterConfig* row = MonsterConfig::Get(monster);
        if (!row) return;
        for (const auto& [effect, bone] : row->hitParts) {
            if (bone.empty()) continue;
            const Entity part = CreatePart(world, owner, effect);
            figure->mHitPartEntity.push_back(part);
            // The callback outlives this loop, so it keeps its own copies of the bone's name and
            // the view.
            figure->AppendBoneEvent([part, bone = bone, view = view](const Engine::SkeletonPlayer& skeleton) {
                Follow(part, bone, view, skeleton);
            });
        }
    }

    template <class T>
    static void HandOn(Entity owner, const Buffer<T>& received) {
        // The elements arrive unchanged, still naming their attacker and effect. Without the
        // clearing below they would be handed on again in each frame.
        for (const T& element : received) Manager::AddBufferElement(owner, element);
        received.Clear();
    }
};
VARNOK_SYSTEM(HitPartSystem);

}  // namespace
}  // namespace VK_Battle
