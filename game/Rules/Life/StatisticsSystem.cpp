/*
 * Turns the kills, damage and healing noted for friendly units into growth and into the totals of
 * StatisticalData. Rewards for kills come first, then the units whose layers must be applied anew,
 * and only then are the kills counted and their buffers emptied, so both loops over the noted
 * units see the same entries. The remaining events are added up last. HpSystem is one source of
 * these buffers.
 */
#include "game/Battle/StatisticalData.h"
#include "game/Rules/Bonuses/Bonus.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Records/KillGrowth.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

namespace VK_Battle {
namespace {

using Engine::Buffer, Engine::Entity, Engine::Query, Engine::World;
using VK_Base::Data::StatisticalData;
using Manager = Varnok::EntityCommonManager;

// Adds the effect of the given layers on top of what the unit has, so callers pass only those not
// yet applied. With a limitFixValue of 5, 3 layers pass 15 to FixMaxHp.
void AddLayers(World& world, Entity unit, const EnhancementByKillComponent& each, int32_t layers) {
    const auto count = static_cast<float>(layers);
    AddBonus(world.Get<AttributeDataComponent>(unit), each, count);
    world.Get<Varnok::HealthComponent>(unit).FixMaxHp(count * each.limitFixValue);
}

// Works off what friendly units have done and suffered since the last frame: it makes them stronger, and counts for the
// result of the battle.
class StatisticsSystem final : public Engine::System {
    // Must stay first: the other queries are built from it, and members are initialised in the
    // order of their declaration.
    const Query m_friends = Engine::All<Varnok::FriendTag, AttributeDataComponent>().None<Varnok::RemoveTag>();
    const Query m_killers = m_friends.All<KillerBuffer>();
    const Query m_growing = m_friends.All<Varnok::HealthComponent, EnhancementByKillComponent>();
    const Query m_renewed = m_growing.All<EnhancementByKillReduceTag>();
    const Query m_suffering = m_friends.All<StatisticalBuffer>();
    std::vector<Entity> m_units;

    void Update(World& world) override {
        // A kill can change the unit, so that they are noted first.
        world.Each(m_killers, [&](Entity unit, Buffer<KillerBuffer> kills) {
            if (!kills.IsEmpty()) m_units.push_back(unit);
        });
        for (const Entity unit : m_units) {
            for (const KillerBuffer& kill : world.Buffer<KillerBuffer>(unit))
                if (kill.isKilled) Reward(world, unit, kill.skill);
        }
        world.Each(m_renewed, [&](Entity unit, const EnhancementByKillComponent& growth) {
            // Here all current layers count as not yet applied, unlike in Reward, which applies
            // just the new ones.
            AddLayers(world, unit, growth, growth.currentLayers);
            Manager::RemoveTag<EnhancementByKillReduceTag>(unit);
        });
        for (const Entity unit : m_units) {
            const auto kills = world.Buffer<KillerBuffer>(unit);
            for (const KillerBuffer& kill : kills) {
                const auto& killer = world.Get<AttributeDataComponent>(unit);
                // Hits that didn't kill are counted too, for their damage.
                StatisticalData::AddKillerStatistics(killer.occupation, killer.id, kill.skill, kill.damage,
                                                     kill.isKilled, unit);
            }
            kills.Clear();
        }
        m_units.clear();
        world.Each(m_suffering, [](const AttributeDataComponent& unit, Buffer<StatisticalBuffer> events) {
            // HpSystem fills one field for each element, underDamage for the unit that was hit or
            // heal for the healer, yet each element is passed to all four totals.
            for (const StatisticalBuffer& event : events) {
                StatisticalData::AddUnderDamageStatistics(unit.id, event.underDamage);
                StatisticalData::AddHealStatistics(unit.id, event.heal);
                StatisticalData::AddControlStatistics(unit.id, event.disAbleControl);
                StatisticalData::AddSlowDownStatistics(unit.id, event.slowTime);
            }
            events.Clear();
        });
    }

    void Reward(World& world, Entity unit, int32_t skill) const {
        // This gift goes to the hero, not to the unit that killed. With KillerType::Skill only a
        // kill by that very skill earns it.
        if (const auto* gift = world.Find<AttributesEnhancementLimitSkillComponent>(unit))
            if (gift->killer == KillerType::Self || (gift->killer == KillerType::Skill && skill == gift->killerSkillId))
                Manager::AddBufferElement(Varnok::PlayerSelfDatabase::entity, gift->enhancementBuffer);
        // A unit that waits for its renewal gains no layer here, since the renewal applies all
        // current ones: with 4 layers, a fifth would be applied now and again among the 5, making
        // 6.
        if (!world.Matches(m_growing, unit) || world.Has<EnhancementByKillReduceTag>(unit)) return;
        auto& growth = world.Get<EnhancementByKillComponent>(unit);
        if (growth.currentLayers >= growth.maxLayers) return;
        growth.currentLayers += growth.layersAffterKill;
        AddLayers(world, unit, growth, growth.layersAffterKill);
    }
};
VARNOK_SYSTEM(StatisticsSystem);

}  // namespace
}  // namespace VK_Battle
