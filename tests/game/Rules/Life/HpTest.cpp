/*
 * Checks how the buffers of a unit turn into life, numbers on screen, triggers and statistics:
 * damage, healing and kills. A test fills a buffer, lets a frame pass and then reads Life and
 * Notes. Reading Notes also empties them, which is why some tests call it without using the result
 * before the part that matters.
 */
#include "game/Battle/StatisticalData.h"
#include "game/Rules/Life/HpSystem.h"
#include "game/Tables/Skills/LifeModifiers.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Records/KillGrowth.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"
#include "tests/game/Rules/Life/LifeFixture.h"

using namespace VK_Battle;
using VK_Base::Data::StatisticalData;

namespace {

// Each case gives a fresh soldier 1000 life and several hits in one frame. The numbers and the
// death are noted while the hits are worked through, the hurt triggers after them. Once life is at
// 0 the remaining hits do nothing: of 800, 800 and 1, the last leaves neither a number nor a hurt.
TEST_F(LifeTest, HitsTakeWhatTheUnitHasLeft) {
    using namespace AI::SkillAI;
    using Hits = std::vector<HPReductionBuffer>;
    const auto hit = [](int32_t value, bool ignore = false) {
        return HPReductionBuffer{.value = value, .damageType = DamageType::Nomal, .ignore = ignore};
    };
    const struct {
        const char* Name;
        // Iron makes the size of a hit irrelevant: 5 and 500 together cost 200, which is 10
        // percent of 1000 for each, though the numbers still show 5 and 500. The resisting soldier
        // loses the full 600 here and merely shows no numbers.
        Engine::ComponentTypes Has;
        Hits Takes;
        int32_t Left;
        const char* Notes;
    } cases[] = {
        {"lives on", {}, {hit(300), hit(99)}, 601, "Nomal 300, Nomal 99, hurt, hurt"},
        {"has no more than 1000", {}, {hit(800), hit(800), hit(1)}, 0, "Nomal 800, dead, Nomal 800, hurt, hurt"},
        {"shows no number", {}, {hit(300, true), hit(0)}, 700, "hurt, hurt"},
        {"resists in this frame", Engine::TypesOf<ResistDamageComponent>(), {hit(300), hit(300)}, 400, "hurt, hurt"},
        {"is made of iron",
         Engine::TypesOf<IronBastionsComponent>(),
         {hit(5), hit(500)},
         800,
         "Nomal 5, Nomal 500, hurt, hurt"},
    };
    const auto hurt = AI::TriggerBus::AddTrigger(OnHurt, [this](Entity) { Note("hurt"); });
    const auto dead = AI::TriggerBus::AddTrigger(OnDead, [this](const DeadEventData&) { Note("dead"); });
    for (const auto& test : cases) {
        SCOPED_TRACE(test.Name);
        const Entity soldier = Soldier();
        World().Set(soldier, Varnok::HealthComponent{.current = 1000, .limitValue = 1000});
        World().Add(soldier, test.Has);
        // Adding by type brings no chosen value, so the 10 percent is written separately.
        World().Set(soldier, IronBastionsComponent{10});
        Pass();
        Notes();
        for (const auto& one : test.Takes) World().Buffer<HPReductionBuffer>(soldier).Add(one);
        Pass();
        EXPECT_EQ(Life(soldier), test.Left);
        EXPECT_EQ(Notes(), test.Notes);
        // The resistance holds for one frame and has to be gone after it.
        EXPECT_FALSE(World().Has<ResistDamageComponent>(soldier));
        World().Destroy(soldier);
    }
}

TEST_F(LifeTest, WhomeverAnArmyHitsFlashesNowAndThen) {
    const Entity monster = Monster(Order(30001));
    World().Set(monster, Varnok::HealthComponent{.current = 1000, .limitValue = 1000});
    VK_Base::InGamingData::monsterUnderAttackColor = {2, 2, 2, 1};
    VK_Base::InGamingData::monsterUnderAttackColorTime = 0.05f;
    VK_Base::InGamingData::monsterUnderAttackColorWaitTime = 0.07f;
    Pass(0.2);
    std::string flashes;
    for (int frame = 0; frame < 14; ++frame) {
        // The monster is hit in every frame, yet lights up for two frames out of seven. A hit
        // during the flash or the wait after it must not start a new one, or the monster would
        // stay bright.
        Hit(monster, {1});
        Pass();
        flashes += Get<Varnok::AFPropertyColorComponent>(monster).Value.x > 1 ? '+' : '-';
    }
    EXPECT_EQ(flashes, "++-----++-----");
}

TEST_F(LifeTest, WhatThePlayersHeroLosesLooksOtherwise) {
    const Entity hero = Varnok::PlayerSelfDatabase::entity = Hero(), soldier = Soldier();
    Pass();
    Notes();
    Hit(hero, {7});
    Pass();
    Hit(soldier, {9});
    Pass();
    EXPECT_EQ(Notes(), "own Nomal 7, Nomal 9");
    // The field is static and must not go on naming an entity of this test.
    Varnok::PlayerSelfDatabase::entity = {};
}

TEST_F(LifeTest, HealingStopsAtTheLimit) {
    const Entity healer = Hero(), soldier = Soldier();
    Pass();
    const auto heal = [&](int32_t current, int32_t value, bool ignore = false) {
        // The soldier's heal of 50 raises what he receives by half, so 40 becomes 60.
        World().Set(soldier, Varnok::HealthComponent{.current = current, .limitValue = 100, .heal = 50});
        World().Buffer<HPRestoredBuffer>(soldier).Add({value, ignore, healer});
        Pass();
        return Engine::Format("{0}: {1}", Life(soldier), Notes());
    };
    // The number shows the full 60 although only 10 were missing.
    EXPECT_EQ(heal(90, 40), "100: Heal 60");
    EXPECT_EQ(heal(10, 40), "70: Heal 60");
    EXPECT_EQ(heal(10, 40, true), "70: ");
    EXPECT_EQ(heal(100, 40), "100: ");
    World().Add<AI::SkillAI::ForbiddenTreatmentTag>(soldier);
    EXPECT_EQ(heal(10, 40), "10: ");
    Pass();
    // Counts the life really restored, 10 + 60 + 60. The heal without a number is included; those
    // at full life or under the ban add nothing.
    EXPECT_EQ(StatisticalData::soldierHealStatistics[Get<AttributeDataComponent>(healer).id], 130);
}

TEST_F(LifeTest, KillsMakeStronger) {
    const Entity hero = Hero(), soldier = Soldier();
    World().Add(soldier,
                EnhancementByKillComponent{
                    .maxLayers = 5, .currentLayers = 2, .layersAffterKill = 2, .atkFixValue = 10, .limitFixValue = 1});
    World().Add(soldier, AttributesEnhancementLimitSkillComponent{KillerType::Skill, 11, {}});
    Pass();
    // Both references follow the component as it changes, while atFirst keeps a copy to compare
    // with.
    const auto& strength = Get<AttributeDataComponent>(soldier).atkFixValue;
    const auto& layers = Get<EnhancementByKillComponent>(soldier).currentLayers;
    const float atFirst = strength;
    // Three kills, whatever the skill, bring 2 layers each while the count is below 5: 2, 4, 6,
    // and the third adds none. The hero's limit grows only for the two kills made with skill 11.
    for (const int32_t skill : {11, 12, 11}) World().Buffer<KillerBuffer>(soldier).Add({{}, 40, skill, true});
    World().Buffer<KillerBuffer>(soldier).Add({{}, 30, 11, false});
    Pass();
    EXPECT_EQ(layers, 6);  // the last step may go beyond
    EXPECT_EQ(strength, atFirst + 40);
    EXPECT_EQ(World().Buffer<AttributeLimitEnhancementBuffer>(hero).Size(), 2);
    // Damage counts whether or not it killed: 40 + 40 + 30.
    EXPECT_EQ(StatisticalData::skillDamageStatistics[11], 110);
    EXPECT_EQ(StatisticalData::skillKillStatistics[11], 2);

    VK_Base::SummonManager::RefreshSoldierData(20001, soldier);
    Pass(0.06);
    // All 6 layers now count at 10 each, including the two he began with, which had added nothing
    // to atFirst. Adding to the earlier 40 instead of starting afresh would give 100.
    EXPECT_EQ(strength, atFirst + 60) << "who comes back has the bonuses of his layers, once";
}

}  // namespace
