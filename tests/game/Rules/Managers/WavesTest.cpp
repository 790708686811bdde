/*
 * Levels are built from rows of monsters and bosses, and the tests watch when and how many arrive.
 * The fixture moves a manual clock in quarter seconds, lets the battle timer process each step and
 * compares the monster count from second to second. Rows are gathered in the fixture's fields
 * first and handed over by Begin, so later changes to the fields need another Begin. Managers and
 * battle clock are static, and tests with several cases reset both between them.
 */
#include "engine/Core/Time.h"
#include "game/Rules/Life/DeadTrigger.h"
#include "game/Rules/Managers/BattleTimerManger.h"
#include "game/Rules/Managers/MonsterBossManager.h"
#include "game/Rules/Managers/SpawnNodes.h"
#include "game/World/Units/UnitComponents.h"
#include "tests/game/Battle/UnitFixture.h"
#include "tests/LogLines.h"

using namespace Varnok;
using VK_Base::InGamingData;

namespace {

// A level whose rows come at their times. 30001 is a monster, 30003 a boss.
class WavesTest : public UnitTest {
protected:
    void SetUp() override {
        UnitTest::SetUp();
        // The battle clock has to start at zero and run, or Until would never reach its second.
        BattleTimerManger::ResetBattleTime();
        BattleTimerManger::StartBattle();
    }
    void TearDown() override {
        MonsterManager::Exit();
        BattleTimerManger::StopAll();
        UnitTest::TearDown();
    }

    // Waves come every interval within the duration, so 30 and 10 make three; an interval of 0
    // means one wave. The count is drawn from a range whose upper end is excluded unless both ends
    // are equal.
    static LevelMonsterConfiguration Row(float start, float duration, float interval, Engine::Vector2Int count) {
        LevelMonsterConfiguration row;
        row.startTime = start;
        row.durationTime = duration;
        row.intervalTime = interval;
        row.countRange = count;
        row.monsterId = 30001;
        row.bornMode = Spawn::SpawnMode::AbsolutePosition;
        row.bornParameter = Order(30001).parameter;
        return row;
    }
    static LevelBossConfiguration Boss(int32_t monster, float start) {
        LevelBossConfiguration row;
        row.startTime = start;
        // A boss comes only after his warning: a start of 7 means arrival at 10.
        row.warnTime = 3;
        row.countRange = {1, 1};
        row.monsterId = monster;
        row.bornParameter = Order(monster).parameter;
        row.bornParameter.isFinalBoss = true;
        return row;
    }
    void Begin(bool append = false, bool challenge = false) {
        MonsterManager::Initialize({"1 level", m_limit, m_bosses, m_monsters}, append, challenge);
    }
    // Lets the battle's clock reach that second.
    void Until(float second) {
        // Quarters are exact in floating point, so the clock lands on whole seconds without
        // rounding. A second that has already passed returns at once.
        while (MonsterManager::GetTime() < second) {
            m_time.Advance(0.25);
            Engine::Time::BeginFrame();
            BattleTimerManger::Instance->Process();
        }
    }
    // "10: 2, 20: 2": when how many have come.
    std::string Arrivals(float seconds) {
        std::string text;
        for (float now = 0; now <= seconds; ++now) {
            const int32_t before = MonsterManager::MonsterCount();
            Until(now);
            // This is the net change, so a monster that died within the same second would hide an
            // arrival.
            const int32_t come = MonsterManager::MonsterCount() - before;
            if (come > 0) text += Engine::Format("{0}{1}: {2}", text.empty() ? "" : ", ", now, come);
        }
        return text;
    }

    Engine::Time::Manual m_time;
    // The level's limit on living monsters, which the LimitSum condition checks.
    int32_t m_limit = 100;
    std::vector<LevelMonsterConfiguration> m_monsters;
    std::vector<LevelBossConfiguration> m_bosses;
};

TEST_F(WavesTest, ARowComesInWavesThatShareItsMonsters) {
    LevelMonsterConfiguration matrix = Row(5, 20, 10, {});
    matrix.stateMode = Spawn::StateMode::Matrix;
    matrix.matrixParam = {3, 4, 0, 0};
    LevelMonsterConfiguration unknown = Row(1, 1, 0, {5, 5});
    unknown.monsterId = 1;
    // Seven in three waves are 7 / 3 = 2 each, and the last takes the remaining 3. Two can't fill
    // three waves and come together in the first. The extra rate rounds down: 5 * 1.5 gives 7. A
    // formation ignores the count and grows by its sides, 3 to 4 and 4 to 6, so each wave has 4 *
    // 6 = 24.
    const struct {
        const char* Name;
        LevelMonsterConfiguration Row;
        float More;
        const char* Arrivals;
    } cases[] = {{"the last one takes the rest", Row(10, 30, 10, {7, 8}), 0, "10: 2, 20: 2, 30: 3"},
                 {"too few for all waves", Row(10, 30, 10, {2, 3}), 0, "10: 2"},
                 {"one wave", Row(3, 30, 0, {5, 4}), 0, "3: 4"},
                 {"half as many again", Row(3, 30, 0, {5, 5}), 0.5f, "3: 7"},
                 {"each side of a formation grows", matrix, 0.5f, "5: 24, 15: 24"},
                 {"never", Row(3, 0, 10, {5, 5}), 0, ""},
                 {"nobody", Row(3, 0, 0, {0, 0}), 0, ""},
                 {"no such monster", unknown, 0, ""}};
    for (const auto& one : cases) {
        MonsterManager::Exit();
        BattleTimerManger::ResetBattleTime();
        // The rate is static, so every case sets it, including those that need 0.
        MonsterManager::addMonsterCountRate = one.More;
        m_monsters = {one.Row};
        Begin();
        EXPECT_EQ(Arrivals(40), one.Arrivals) << one.Name;
    }
}

TEST_F(WavesTest, AChallengeCountsFromItsBeginning) {
    Until(65.75f);
    m_monsters = {Row(5, 1, 0, {2, 2})};
    // The challenge begins at 65.75, but its start is taken as the whole second: 65 + 5 = 70, not
    // 70.75.
    Begin(true, true);
    Until(69.75f);
    EXPECT_EQ(MonsterManager::MonsterCount(), 0);
    Until(70);
    EXPECT_EQ(MonsterManager::MonsterCount(), 2);
}

TEST_F(WavesTest, AWaveWhoseConditionFailsStaysAway) {
    using Spawn::BornCondition;
    m_limit = 5;
    const auto wave = [](float start, BornCondition condition, Engine::Vector2Int param = {}) {
        LevelMonsterConfiguration row = Row(start, 1, 0, {5, 5});
        row.condition = condition;
        row.conditionParam = param;
        return row;
    };
    // Wave 4 comes although five already live and the limit is 5, because its condition looks only
    // at the number of 30002, which is still zero.
    m_monsters = {wave(1, BornCondition::LimitSum),
                  wave(2, BornCondition::LimitSum),                   // five live
                  wave(3, BornCondition::ClassifyCount, {30001, 5}),  // five of them
                  wave(4, BornCondition::ClassifyCount, {30002, 1}),
                  wave(12, BornCondition::NoBoss),  // the boss lives
                  wave(14, BornCondition::NoBoss)};
    m_bosses = {Boss(30002, 7)};  // any kind of monster can be a boss
    // The death of a final boss could end the battle before wave 14, so this one isn't final.
    m_bosses[0].bornParameter.isFinalBoss = false;
    Begin();
    EXPECT_EQ(Arrivals(13), "1: 5, 4: 5, 10: 1");
    VK_Battle::DeadTrigger::TriggerDead(World().First(Engine::All<EliteTag>()));
    // The ten are the five from wave 1 and the five from wave 4.
    for (int i = 0; i < 10; ++i) MonsterManager::RemoveMonster(30001);
    // Counting starts again from second 0, but the seconds already passed add nothing to the text.
    EXPECT_EQ(Arrivals(15), "14: 5");
}

// The battle ends when totalBossNum final bosses have died.
TEST_F(WavesTest, ALevelCanBeWonWhateverItsRowsHold) {
    const int32_t missing = 1;
    const auto picky = [](int32_t monster, float start, Spawn::BornCondition condition) {
        LevelBossConfiguration row = Boss(monster, start);
        row.condition = condition;
        return row;
    };
    LevelBossConfiguration pair = Boss(30003, 1);
    pair.countRange = {2, 2};
    LevelBossConfiguration plain = Boss(30003, 1);
    plain.bornParameter.isFinalBoss = false;
    // With a limit of 0 a LimitSum condition can't hold. The only boss with such a condition comes
    // all the same, as there would be nobody to defeat otherwise.
    m_limit = 0;
    const struct {
        const char* Name;
        std::vector<LevelBossConfiguration> Rows;
        int32_t Bosses;
    } cases[] = {
        {"one", {Boss(30003, 1)}, 1},
        {"two of one row", {pair}, 2},
        {"one that doesn't exist", {Boss(missing, 1), Boss(30003, 1)}, 1},
        {"another in his place", {Boss(missing, 1), plain}, 1},
        {"one that can't come", {picky(30003, 1, Spawn::BornCondition::LimitSum)}, 1},
        {"one that stays away", {Boss(30003, 1), picky(30003, 9, Spawn::BornCondition::NoBoss)}, 1},
    };
    for (const auto& one : cases) {
        MonsterManager::Exit();
        BattleTimerManger::ResetBattleTime();
        m_bosses = one.Rows;
        Begin();
        // The latest boss would arrive at 9 + 3 = 12, so by second 20 every row has been decided.
        Until(20);
        EXPECT_EQ(InGamingData::totalBossNum, one.Bosses) << one.Name;
        EXPECT_EQ(MonsterBossManager::BossCount(), one.Bosses) << one.Name;
    }
}

}  // namespace
