/*
 * Turns the hero's experience into levels. Learn gathers what has come in and counts the levels it
 * pays for in levelUpNum; LevelUpTag then hands the hero to Rise, which applies them one by one,
 * sends the events and adds to the number of cards he may choose. The shared values in
 * InGamingData, BattleItemData and PlayerSelfDatabase connect this with pick-ups and screens. A
 * second system adds experience and health over time through the hero's buffers.
 */
#include "engine/Core/Numbers.h"
#include "engine/Ecs/CommandBuffer.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Battle/BattleItems.h"
#include "game/Battle/InGamingData.h"
#include "game/Rules/Items/HeroLevels.h"
#include "game/Rules/Items/ItemParts.h"
#include "game/Tables/Skills/Definitions/TagSkills.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Records/GrowthComponents.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Records/SkillCast.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_Battle {
namespace {

using Engine::Buffer, Engine::Entity, Engine::Truncate, Engine::World;
using Varnok::EntityCommonManager, Varnok::GhostTag, Varnok::PlayerSelfDatabase, Varnok::RemoveTag;
using VK_Base::BattleItemData, VK_Base::InGamingData;

// The rate is a percentage and fractions are cut: 7 at a rate of 150 gives 10. Each gain is cut by
// itself, so two gains of 7 make 20, not 21.
int32_t Scaled(int32_t gain, float rate) {
    return Truncate<int32_t>(static_cast<float>(gain) * rate / 100);
}

// What the hero learns makes him rise a frame later.
class LevelSystem final : public Engine::System {
    const Engine::Query m_learning = Engine::All<ExpAddBuffer, LevelComponent>().None<RemoveTag, GhostTag>();
    const Engine::Query m_rising = Engine::All<LevelUpTag, LevelComponent>();

    static void Learn(Entity hero, LevelComponent& level, Buffer<ExpAddBuffer> gains) {
        // The exchange empties the shared total while reading it; otherwise the same sparks would
        // count again in the next update.
        level.expNum += Scaled(std::exchange(InGamingData::msTotalExp, 0), level.expRate);
        for (const ExpAddBuffer& gain : gains) level.expNum += Scaled(gain.expAddNum, level.expRate);
        gains.Clear();
        const int32_t before = level.levelUpNum;
        while (true) {
            // A level that needs nothing isn't one.
            const int32_t needed = PlayerSelfDatabase::expPerLevel[level.level + level.levelUpNum];
            if (needed < 1 || level.expNum < needed) break;
            level.expNum -= needed;
            ++level.levelUpNum;
        }
        if (level.levelUpNum > before) EntityCommonManager::AddTag<LevelUpTag>(hero);
    }

    static void Rise(LevelComponent& level) {
        // One level goes up for each one owed that goes down, so level + levelUpNum, the index
        // used by Learn, stays the same throughout.
        for (; level.levelUpNum > 0; --level.levelUpNum) {
            ++level.level;
            const int32_t now = ++PlayerSelfDatabase::level;
            // Refreshes come once per step, counted from the last level that gave some: with a
            // step of 5 and a last level of 10, the next are due at 15.
            if (now >= BattleItemData::refreshLevelStep + BattleItemData::lastRefreshLevel) {
                BattleItemData::lastRefreshLevel = now;
                BattleItemData::refreshTime += BattleItemData::refreshTimeAddWhenLevelUp;
            }
            // Each level gets its own data object, so a listener that keeps one doesn't see it
            // change with the next level.
            const auto data = std::make_shared<VK_Base::HeroLevelUpData>();
            data->level = now;
            AI::TriggerBus::PostInThread("ON_HERO_LEVELUP_InThread", data);
            AI::TriggerBus::PostTrigger(OnHeroLevelUp, now);
            ++PlayerSelfDatabase::upgradeLevel;
        }
    }

    void Update(World& world) override {
        world.Each(m_learning,
                   [](Entity hero, LevelComponent& level, Buffer<ExpAddBuffer> gains) { Learn(hero, level, gains); });
        for (const Entity hero : world.Entities(m_rising)) {
            auto& level = world.Get<LevelComponent>(hero);
            // Has to come before Rise, which counts levelUpNum down to 0.
            if (world.Has<SkillCast<InfiniteGrowthSkill>>(hero))
                EntityCommonManager::AddComponent(hero, InfiniteGrowTag{level.levelUpNum});
            Rise(level);
            EntityCommonManager::RemoveTag<LevelUpTag>(hero);
            // In a duel the cards aren't offered, but upgradeLevel keeps its count.
            if (PlayerSelfDatabase::upgradeLevel > 0 && !InGamingData::InDuel()) ItemParts::OfferCards();
        }
    }
};
VARNOK_SYSTEM(LevelSystem);

// Some heroes learn and recover by themselves, once a second.
class AutoAddElementSystem final : public Engine::System {
    template <class Gain, class Of>
    static Engine::Query Those() {
        return Engine::All<Gain, Of>().template None<HPZeroTag, RemoveTag, GhostTag>();
    }
    const Engine::Query m_learning = Those<AutoAddExpComponent, LevelComponent>();
    const Engine::Query m_recovering = Those<AutoAddHpComponent, Varnok::HealthComponent>();

    // The update that finds the timer full reports it and starts again from 0; its own delta and
    // any surplus aren't carried over. With steps of 0.25 the timer is full after four updates,
    // and the fifth reports it.
    static bool IsDue(float& timer, float delta) {
        const bool isDue = timer >= 1;
        timer = isDue ? 0 : timer + delta;
        return isDue;
    }
    void Update(World& world) override {
        Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
        world.EachParallel(m_learning, [&](Entity hero, AutoAddExpComponent& gain, const LevelComponent& level) {
            if (IsDue(gain.timer, world.Delta()))
                commands.Append(hero, ExpAddBuffer{Scaled(gain.value, level.expRate)});
        });
        world.EachParallel(m_recovering,
                           [&](Entity hero, AutoAddHpComponent& gain, const Varnok::HealthComponent& health) {
                               if (!IsDue(gain.timer, world.Delta())) return;
                               // Here the value is a fraction of the limit, not a percentage as
                               // with potions: 0.25 at a limit of 50 gives 12.5, cut to 12.
                               const auto life = Truncate<int32_t>(gain.value * static_cast<float>(health.limit()));
                               commands.Append(hero, HPRestoredBuffer{.value = life, .healer = hero});
                           });
    }
};
VARNOK_SYSTEM(AutoAddElementSystem);

}  // namespace
}  // namespace VK_Battle
