/*
 * Applies things that take effect as soon as the hero stands on them. The system template finds
 * the near ones and handles sound and removal, while the Give function of each kind holds the
 * effect: more refreshes, or a skill.
 */
#include "engine/Ecs/Transforms.h"
#include "game/Battle/BattleItems.h"
#include "game/Rules/Items/ItemPickUp.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Records/GrowthComponents.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_Battle {
namespace {

using Engine::Entity, Engine::LocalTransform, Engine::Vector2, Engine::World;
using Varnok::PlayerSelfDatabase;
using VK_Base::BattleItemData;

// Things that act on a hero who steps on them, and need nothing but this component.
template <class Effect, void (*Give)(World& world, const Effect& effect)>
class NearItemSystem final : public Engine::System {
    const Engine::Query m_items =
        Engine::All<LocalTransform, Effect, ItemComponent>().template None<Varnok::RemoveTag, Varnok::GhostTag>();

    void Create(World&) override { Require(m_items); }
    void Update(World& world) override {
        const auto hero = HeroPlace();
        if (!hero) return;
        // Works on a list, since the loop itself adds tags to the items and Give may change the
        // hero.
        for (const Entity item : world.Entities(m_items)) {
            const Vector2 place(world.Get<LocalTransform>(item).Position);
            if (glm::distance(place, Vector2(*hero)) > BattleItemData::itemOffsetDis) continue;
            PlaySound(world.Get<ItemComponent>(item));
            Give(world, world.Get<Effect>(item));
            // Added whatever Give did, so a thing acts once and is used up even if its skill isn't
            // in the table.
            world.Add<Varnok::RemoveTag>(item);
        }
    }
};

void GiveRefreshes(World&, const AddParentAttributeItemComponent& item) {
    // The same counter that LevelSystem raises at certain levels, so both sources add up.
    BattleItemData::refreshTime += item.addRefreshNum;
}
VARNOK_SYSTEM_AS("AddParentAttributeItemSystem", NearItemSystem<AddParentAttributeItemComponent, &GiveRefreshes>);

void GiveSkill(World& world, const AddSkillToPlayerItemComponent& item) {
    const Entity hero = PlayerSelfDatabase::entity;
    const SkillConfig* skill = SkillConfig::Get(item.SkillId);
    if (!skill) return;
    skill->executeSkill(hero, -1);
    // A time of 0 or less leaves no entry here, so nothing in this function sets an end to the
    // skill. With a positive time the hero gets an entry that names the skill and how long it
    // lasts.
    if (item.Time > 0)
        world.AddBuffer<RemoveComponentWhenTimeBuffer>(hero).Add({.skillId = item.SkillId, .lifeTime = item.Time});
}
VARNOK_SYSTEM_AS("AddSkillToPlayerItemSystem", NearItemSystem<AddSkillToPlayerItemComponent, &GiveSkill>);

}  // namespace
}  // namespace VK_Battle
