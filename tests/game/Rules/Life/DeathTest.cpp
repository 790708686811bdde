/*
 * Follows units from a deadly hit to what comes after: loot and removal for monsters, a ghost for
 * soldiers, revival for heroes and the limitless boss, and victory when the last final boss falls.
 * Damage enters through the HP reduction buffer, Pass lets the systems work, and Marks, Life and
 * Notes show the result. Much of the setting lives in static InGamingData fields and replaceable
 * LifeParts hooks, so a test must set these before the blow that depends on them.
 */
#include "game/Battle/BattleItems.h"
#include "game/Battle/StatisticalData.h"
#include "game/Rules/Life/DeadTrigger.h"
#include "game/Tables/Config/Maps/BossChallengeConfig.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/Tables/Skills/LifeModifiers.h"
#include "game/World/Audio/AudioManager.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Records/ItemComponents.h"
#include "game/World/Records/KillGrowth.h"
#include "game/World/Units/UnitComponents.h"
#include "tests/game/Rules/Life/LifeFixture.h"

using namespace VK_Battle;
using VK_Base::InGamingData;

namespace {

TEST_F(LifeTest, AMonsterGoesFromItsLastHitToItsLoot) {
    Write("ItemInGameDataConfig", R"([
{"id": 101, "itemInGameType": "ExpStone", "effectId": 2}
])");
    const Entity hero = Hero(), monster = Monster(Order(30001));
    World().Set(monster, Varnok::HealthComponent{.current = 100, .limitValue = 100});
    World().Buffer<MonsterDropBuffer>(monster).Add({101, 1});
    // Two pieces of equipment, which make up half of the four items counted after the death.
    InGamingData::equipDropMonster[0] = {{101, 7}, {101, 8}};
    VK_Base::MonsterAttribute::msNormalBufferAttribute->extraDropRate = 1.5f;
    Pass();

    Hit(monster, {80, 80, 80}, hero);
    // The first pass takes the life and sets only the zero mark; the second handles the death,
    // with its loot and statistics.
    Pass();
    EXPECT_EQ(Marks(monster), "zero");
    EXPECT_EQ(Life(monster), 0);
    // The first hit leaves 20 of 100 and the second uses them up, so the third finds nothing and
    // shows no number.
    EXPECT_EQ(Notes(), "Nomal 80, Nomal 80");
    Pass();
    EXPECT_EQ(Marks(monster), "zero processed declared dying");
    EXPECT_EQ(World().Count(Engine::All<ItemComponent>()), 4);  // two for the bonus, and the equipment
    const int32_t unit = Get<AttributeDataComponent>(hero).id;
    // The hero is credited with the life really lost, 80 + 20, and not with the 240 of the three
    // hits.
    EXPECT_EQ(VK_Base::Data::StatisticalData::soldierDamageStatistics[unit], 100);
    EXPECT_EQ(VK_Base::Data::StatisticalData::soldierKillStatistics[unit], 1);

    Pass(0.4);
    EXPECT_LT(Get<Varnok::AFPropertyColorComponent>(monster).Value.w, 0.7f);
    Pass(0.4);
    EXPECT_EQ(Marks(monster), "gone");
}

// --- Who comes back

TEST_F(LifeTest, ASoldierWaitsAsAGhostAndKeepsSomeOfItsLayers) {
    const Entity soldier = Soldier();
    World().Add(soldier, EnhancementByKillComponent{.currentLayers = 9, .reduceAfterDeath = 50});
    Pass();
    Hit(soldier, {5000});
    Pass(0.04);
    EXPECT_EQ(Marks(soldier), "zero processed ghost");
    EXPECT_EQ(Notes(), "Nomal 5000");
    // Half of 9 is 4.5, and the odd half layer stays with the soldier: he keeps 5 and loses 4.
    EXPECT_EQ(Get<EnhancementByKillComponent>(soldier).currentLayers, 5);
}

TEST_F(LifeTest, AHeroComesBackAsOftenAsHisGiftsAllow) {
    Replace(LifeParts::InvokeSimpleItem, [this](int32_t item, Entity) { Note(Engine::Format("item {0}", item)); });
    Replace(LifeParts::OnHeroDie, [this](Entity) { Note("lost"); });
    const Entity hero = Hero();
    Replace(VK_Base::BattleParts::ApplyLuck, [this](const LuckConfig&, bool) { Note("his luck ends"); });
    const LuckConfig luck;
    AI::TriggerBus::AppendTrigger(Engine::Make<VK_Base::RemoveFateByHeroHurtTrigger>(&luck));
    // Two returns at 50 percent come first, each with item 106. The other gift, one return at 20
    // percent with item 109, is left until these are used up.
    World().Add(hero, AI::SkillAI::HeroResurrectionComponent{50, 2, 0});
    World().Add(hero, VK_Base::PlayerRebornFateComponent{20, 109});
    Pass();
    const int32_t limit = Get<Varnok::HealthComponent>(hero).limit();
    const struct {
        // The luck ends with the first blow only, so its note is missing from the later rows.
        int32_t Percent;
        const char* Notes;
    } lives[] = {{50, "his luck ends, item 106"}, {50, "item 106"}, {20, "item 109"}};
    for (const auto& life : lives) {
        // With ignore set the blow shows no number, which keeps Notes down to what the revival
        // itself does.
        World().Buffer<HPReductionBuffer>(hero).Add({.value = 9999, .ignore = true});
        Pass(0.04);
        EXPECT_EQ(Marks(hero), "");
        EXPECT_EQ(Life(hero), limit * life.Percent / 100);
        EXPECT_EQ(Notes(), life.Notes);
    }
    World().Buffer<HPReductionBuffer>(hero).Add({.value = 9999, .ignore = true});
    Pass(0.04);
    EXPECT_EQ(Marks(hero), "zero processed declared dying");
    EXPECT_EQ(Notes(), "");
    Pass(2);
    EXPECT_EQ(Notes(), "lost");
    const auto row = [hero] { return Get<Varnok::AFPropertyRowComponent>(hero).Value; };
    EXPECT_EQ(Marks(hero), "zero processed declared dying") << "he lies, and waits for what the battle decides";
    EXPECT_EQ(row(), 4);
    // This hit is still waiting when he is called back. It must not count against his new life, or
    // he would drop below the 50 percent checked next.
    Hit(hero, {9999});  // met him as he fell
    DeadTrigger::ComeBack(hero, 50, 106);
    Pass(0.1);
    EXPECT_EQ(Marks(hero), "");
    EXPECT_EQ(Life(hero), limit * 50 / 100);
    EXPECT_EQ(row(), 1);
    // He must be able to die again after ComeBack, so no mark of the first death may linger. His
    // own gifts are spent, and this time nothing raises him.
    World().Buffer<HPReductionBuffer>(hero).Add({.value = 9999, .ignore = true});
    Pass(0.04);
    EXPECT_EQ(Marks(hero), "zero processed declared dying");
}

TEST_F(LifeTest, TheLimitlessBossComesBackStrongerUntilNumbersEnd) {
    MapConfig map;
    map.battleType = EMapBattleType::eBoss;
    BossChallengeConfig challenge;
    challenge.bossid = 30003;
    challenge.level = 6;
    InGamingData::mapConfig = &map;
    InGamingData::mBossChallengeConfig = &challenge;
    Write("ParamDataConfig", R"([
{"id": 148, "param": "50"}
])");
    const Entity boss = Monster(Order(30003));
    World().Add(boss, VK_Base::FinalBossComponent{30003});
    World().Set(boss, Varnok::HealthComponent{.current = 1, .limitValue = 1000000000});
    const int32_t atk = Get<AttributeDataComponent>(boss).atk();
    Pass();
    // Each return doubles his life until int32_t is full: 1000000000 becomes 2000000000, and the
    // next step stops at 2147483647 instead of overflowing.
    for (const int32_t life : {2000000000, 2147483647}) {
        Hit(boss, {life});
        Pass(0.04);
        EXPECT_EQ(Marks(boss), "");
        EXPECT_EQ(Life(boss), life);
    }
    // The total adds the lives he lost, 1000000000 + 2000000000, not the larger hits. It no longer
    // fits into 32 bits, so the sum needs a wider type.
    EXPECT_EQ(InGamingData::mTotalLimitlessBossDamge, 3000000000);
    // Attack grows by half at each return and is cut to a whole number each time: 5 would become 7
    // and then 10, not 11. The expression has to keep this order of steps.
    EXPECT_EQ(Get<AttributeDataComponent>(boss).atk(), atk * 3 / 2 * 3 / 2);
    InGamingData::mBossChallengeConfig = nullptr;
}

// --- The level

class VictoryTest : public LifeTest {
protected:
    // Sets up a running battle with two final bosses, both of which must fall before it is won.
    // The delay of 500 is in milliseconds: the result arrives about half a second after the last
    // death.
    void SetUp() override {
        LifeTest::SetUp();
        Replace(LifeParts::LastBossFell, [this](int64_t damage) { Note("won " + std::to_string(damage)); });
        InGamingData::msBattleState = EBattleState::eStarted;
        InGamingData::gameEndAfterBossDead = 500;
        for (Entity& boss : m_bosses) {
            boss = Monster(Order(30003));
            World().Add(boss, VK_Base::FinalBossComponent{30003});
        }
        InGamingData::totalBossNum = 2;
        Pass();
    }
    // Strikes without a number, so that Notes stays free for the result of the battle, and waits
    // long enough for the death to be handled.
    void Kill(Entity boss) {
        World().Buffer<HPReductionBuffer>(boss).Add({.value = 9999, .ignore = true});
        Pass(0.04);
    }
    Entity m_bosses[2];
};

// The player's mate fights the same boss on his own machine, and the others fight on.
TEST_F(VictoryTest, ATeamsBossReportsWhatHeLostHereAndEndsNothing) {
    Replace(LifeParts::UpdateBossHp, [this](Entity, int32_t lost) { Note("lost " + std::to_string(lost)); });
    InGamingData::mMapType = MapType::Varnok;
    World().Set(m_bosses[0], Varnok::HealthComponent{.current = 100, .limitValue = 100});
    World().Buffer<HPReductionBuffer>(m_bosses[0]).Add({.value = 30, .ignore = true});
    // A mirrored hit lowers the boss's life here as well, but is left out of the report: 100 - 30
    // - 50 leaves 20, and only the 30 are told.
    World().Buffer<HPReductionBuffer>(m_bosses[0]).Add({.value = 50, .ignore = true, .isMirrored = true});
    Pass();
    EXPECT_EQ(Life(m_bosses[0]), 20);
    EXPECT_EQ(Notes(), "lost 30");
    for (const Entity boss : m_bosses) Kill(boss);
    EXPECT_EQ(InGamingData::msBattleState, EBattleState::eStarted);
    EXPECT_EQ(Engine::Time::Scale(), 1);
    // The map type is static and would otherwise carry over into the tests that follow.
    InGamingData::mMapType = MapType::MainLevel;
}

TEST_F(VictoryTest, TheLastFinalBossEndsTheLevelEvenIfHisLootFails) {
    Kill(m_bosses[0]);
    EXPECT_EQ(InGamingData::msBattleState, EBattleState::eStarted);
    // No monster is known by this id, so working out the loot throws. The failure may be logged,
    // but must not keep the victory from being declared.
    World().Set(m_bosses[1], Varnok::ClassifyComponent{404});
    // Empties the log, so that the message found below stems from this death.
    Log();
    Kill(m_bosses[1]);
    EXPECT_THAT(Log(), testing::Contains(testing::HasSubstr("Monster drop exception : \r\n")));
    EXPECT_EQ(InGamingData::msBattleState, EBattleState::eWin);
    // The battle counts as won at once, but time runs at half speed and nothing is announced until
    // the delay is over.
    EXPECT_EQ(Engine::Time::Scale(), 0.5f);
    EXPECT_EQ(Notes(), "");
    Pass(0.5);
    EXPECT_THAT(Notes(), testing::StartsWith("won "));
    EXPECT_EQ(Engine::Time::Scale(), 1);
    Pass(2);
    EXPECT_EQ(Marks(m_bosses[1]), "gone");
}

TEST_F(VictoryTest, TheLevelsMusicComesBackWhenAnEliteWasItsLastBoss) {
    const Entity elite = Monster(Order(30002));
    World().Add(elite, VK_Base::FinalBossComponent{30002});
    // The two bosses from SetUp count too, so the elite, killed last, is the third.
    InGamingData::totalBossNum = 3;
    for (const Entity boss : m_bosses) Kill(boss);
    constexpr int32_t music = 7;
    InGamingData::mCurrentBGMusic = music;
    Kill(elite);
    EXPECT_EQ(Varnok::AudioManager::msLastMusicID, music);
}

TEST_F(VictoryTest, WhoLeavesBeforeTheEndSeesNoResult) {
    for (const Entity boss : m_bosses) Kill(boss);
    // The announcement waits on a timer. Clearing the timers in that gap drops it, and the
    // following second is longer than the delay.
    AITIME::AITimer::ExClearAllTimer();  // as the end of a battle does
    Pass(1);
    EXPECT_EQ(Notes(), "");
}

}  // namespace
