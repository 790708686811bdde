/*
 * Soldiers are born, die, become ghosts and return through the static SoldierManager, which keeps
 * a group of living soldiers and ghosts for each kind. The tests check who leads a group, who
 * returns first, and what a revival costs in points or in the hero's health. Births and
 * registration are separate steps: Tick creates the entities, and a soldier joins the living of
 * his group when RegisterSoldier is called. The manager and the dispatcher are shared by all
 * tests, so each one sets them up and takes them down.
 */
#include "engine/Core/Time.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Rules/Managers/SoldierRevival.h"
#include "game/Tables/Skills/SkillComponents.h"
#include "game/World/Entities/Identity.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Records/BattleRecords.h"
#include "tests/game/Battle/UnitFixture.h"

using namespace Varnok;

namespace {

// Kinds: 20001 knights of a low rank, 20002 archers of a high one.
class SoldierManagerTest : public UnitTest {
protected:
    // The tables are written and the hero exists before the manager starts.
    void SetUp() override {
        UnitTest::SetUp();
        Write("SoldierDataConfig", R"([
{"id": 20001, "profession": "Knight", "rank": "Rare", "effectId": 1, "ai": [3, 4, 5], "hp": 1000, "sp": 2, "num": 4,
  "reviveParam": 15},
{"id": 20002, "profession": "Archer", "rank": "Legend", "effectId": 1, "ai": [3, 4, 5], "hp": 1000, "sp": 2, "num": 1,
  "reviveParam": 10, "remotePt": 1}
])");
        Write("ParamDataConfig", R"([
{"id": 184, "param": "20"},
{"id": 185, "param": "60"}
])");
        EventDispatcher::Initialize();
        Hero();
        SoldierManager::Initialize();
    }
    void TearDown() override {
        SoldierManager::Exit();
        EventDispatcher::Exit();
        UnitTest::TearDown();
    }

    // They are born, and the avoidance hands them over.
    static void Join(int32_t kind, int32_t count) {
        SoldierManager::AddSoldier({kind, count, 0});
        SoldierManager::Tick();
        // IsSoldier is asked first because the other units in this query needn't have a
        // StateSoldierComponent. Known keeps soldiers from an earlier Join from being registered
        // twice.
        for (const auto& [id, entity] : EntityWorldManager::QueryComponent<UniqueIDComponent>())
            if (SoldierManager::IsSoldier(entity) && !Known(id.identify)
                && Get<StateSoldierComponent>(entity).classifyID == kind)
                SoldierManager::RegisterSoldier(kind, {id.identify, entity});
    }
    // Ghosts count as known too; otherwise a later Join would register a dead soldier among the
    // living.
    static bool Known(int32_t id) {
        for (const int32_t kind : {20001, 20002})
            for (const auto* some : {&SoldierManager::GetGroup(kind).Living, &SoldierManager::GetGroup(kind).Ghosts})
                for (const SoldierAgent& one : *some)
                    if (one.uniqueID == id) return true;
        return false;
    }
    static SoldierAgent Kill(int32_t kind, size_t place) {
        // This has to be a copy: RemoveSoldier takes the entry out of Living, and a reference into
        // it would no longer be valid. Those behind it move up, so killing place 0 again and again
        // takes one soldier after another.
        const SoldierAgent soldier = SoldierManager::GetGroup(kind).Living.at(place);
        SoldierManager::RemoveSoldier(kind, soldier);
        World().Add<GhostTag>(soldier.entity);
        return soldier;
    }
    static std::vector<int32_t> Ids(const SoldierManager::Agents& soldiers) {
        std::vector<int32_t> ids;
        for (const SoldierAgent& one : soldiers) ids.push_back(one.uniqueID);
        return ids;
    }
};

TEST_F(SoldierManagerTest, ADeadMasterLeavesHisGroupToAnotherAndComesBackAsOneOfThem) {
    Join(20001, 3);
    auto& group = SoldierManager::GetGroup(20001);
    ASSERT_EQ(group.Alive(), 3);
    EXPECT_EQ(group.Living[0].GetDutyMode(), DutyMode::Master);
    EXPECT_EQ(group.Living[1].GetDutyMode(), DutyMode::Slave);

    // Death writes the next state into this component, which is checked below, so it has to be
    // there before the kill.
    World().Add<StateControlComponent>(group.Living[0].entity);
    const SoldierAgent master = Kill(20001, 0);
    EXPECT_EQ(group.Living[0].GetDutyMode(), DutyMode::Master);
    EXPECT_NE(group.Living[0].uniqueID, master.uniqueID);
    EXPECT_EQ(Get<StateControlComponent>(master.entity).nextState, static_cast<int32_t>(SoldierStateID::Ghost));
    // The pair is living and sum: a ghost still counts in the sum, so one death among three gives
    // 2 and 3.
    EXPECT_EQ(SoldierManager::FindSoldierNumber(), (SoldierManager::Number{2, 3}));

    EXPECT_EQ(Ids(SoldierManager::ReviveAllGhosts()), std::vector{master.uniqueID});
    // Whoever returns is put at the end of the group, and the master's duty stays with the one who
    // took over.
    EXPECT_EQ(group.Living.back().uniqueID, master.uniqueID);
    EXPECT_EQ(master.GetDutyMode(), DutyMode::Slave);
    EXPECT_EQ(SoldierManager::FindSoldierNumber(), (SoldierManager::Number{3, 3}));
}

TEST_F(SoldierManagerTest, TheMostRecentGhostsOfTheHighestRankComeBackFirst) {
    Join(20001, 1);
    Join(20002, 3);
    Kill(20001, 0);
    // The archers are killed from the back, so the places of the others don't shift between kills.
    // The one killed last is the first to return.
    const int32_t first = Kill(20002, 2).uniqueID, second = Kill(20002, 1).uniqueID, third = Kill(20002, 0).uniqueID;
    EXPECT_EQ(Ids(SoldierManager::ReviveGhost(2)), (std::vector{third, second}));
    EXPECT_EQ(SoldierManager::ReviveGhost(0).size(), 0u);
    const SoldierAgent ghost = SoldierManager::GetGroup(20002).Ghosts.at(0);
    EXPECT_EQ(ghost.uniqueID, first);
    SoldierManager::DestroySoldier(20002, ghost, false);
    // A destroyed ghost can't be revived any more, which leaves the knight who died first of all.
    EXPECT_EQ(SoldierManager::ReviveAllGhosts().size(), 1u);  // the other kind
}

TEST_F(SoldierManagerTest, AnOathBringsBackItsOwnAndLosesNobody) {
    Join(20001, 2);
    Join(20002, 1);
    const SoldierAgent free = Kill(20001, 1);
    const int32_t knight = Kill(20001, 0).uniqueID, archer = Kill(20002, 0).uniqueID;
    // Only the tagged ghost returns for free, though two others are waiting; the second call finds
    // nobody left with the tag.
    World().Add(free.entity, FreeReviveTag{true});
    EXPECT_EQ(Ids(SoldierManager::FreeReviveGhost()), std::vector{free.uniqueID});
    EXPECT_TRUE(SoldierManager::FreeReviveGhost().empty());

    const auto sworn = static_cast<int32_t>(VK_Base::Occupation::Knight);
    // While the hero has sworn to an occupation, a forced revival picks ghosts of that occupation
    // alone. Without the oath the archer, passed over before, comes as well.
    World().Add(PlayerSelfDatabase::entity, AI::SkillAI::OathComponent{sworn});
    EXPECT_EQ(Ids(SoldierManager::ForceReviveGhost()), std::vector{knight});
    World().Remove<AI::SkillAI::OathComponent>(PlayerSelfDatabase::entity);
    EXPECT_EQ(Ids(SoldierManager::ForceReviveGhost()), std::vector{archer});
}

// The second order has the shorter delay but waits for the first. After 16 quarter seconds, at
// second 4, the archers' delay of 1 is long over and still nobody is there; by second 5 all three
// are. Nobody is registered here, so Sum counts soldiers from their birth on.
TEST_F(SoldierManagerTest, BirthsKeepTheirOrder) {
    SoldierManager::AddSoldier({20001, 1, 5});
    SoldierManager::AddSoldier({20002, 2, 1});
    Engine::Time::Manual time;
    const auto bornAt = [&](double seconds) {
        time.Advance(seconds);
        // The clock is moved by hand, and a new frame has to begin for Tick to see the new time.
        Engine::Time::BeginFrame();
        SoldierManager::Tick();
        return SoldierManager::FindSoldierNumber().Sum;
    };
    EXPECT_EQ(bornAt(0), 0);
    for (int i = 0; i < 16; ++i) EXPECT_EQ(bornAt(0.25), 0);
    for (int i = 0; i < 4; ++i) bornAt(0.25);
    EXPECT_EQ(SoldierManager::FindSoldierNumber().Sum, 3);
}

TEST_F(SoldierManagerTest, FallenSoldiersCostPointsAndThenTheHerosBlood) {
    using Offer = SoldierRevival::Offer;
    // The hero's ID is set before the revival starts.
    PlayerSelfDatabase::heroID = 10001;
    const auto revival = Engine::Make<SoldierRevival>();
    revival->Start();
    EventDispatcher::TriggerEvent(Events::SoldierEvent::SetCurrent, 3);
    Join(20001, 5);
    Join(20002, 1);
    Kill(20002, 0);
    for (int i = 0; i < 4; ++i) Kill(20001, 0);
    const auto hero = PlayerSelfDatabase::entity;
    const auto& health = Get<HealthComponent>(hero);
    // The cost is read from the queue of reductions rather than from the hero's health. The queue
    // is cleared each time, so that every call shows only what was added since the last one.
    const auto blood = [&] {
        Frame();
        const auto costs = World().Buffer<VK_Battle::HPReductionBuffer>(hero);
        const int32_t cost = costs.IsEmpty() ? 0 : costs[0].value;
        costs.Clear();
        return cost;
    };

    EXPECT_TRUE(revival->Revive());
    // One knight lived and three points were there, so 1 + 3 = 4. The archer is among the three
    // because of his rank, which leaves two knights as ghosts.
    EXPECT_EQ(SoldierManager::FindSoldierNumber().Alive, 4);
    EXPECT_EQ(revival->Current(), 0);
    EXPECT_EQ(revival->Offers(), Offer::Sacrifice);
    // Two ghosts times the knights' reviveParam of 15, divided by their num of 4, is 7.5, and the
    // fraction is dropped.
    EXPECT_EQ(SoldierRevival::XianJiHeroHpRate(), 7);  // 2 * 15 / 4
    EXPECT_EQ(blood(), 0);

    // With no points left the same call takes the hero's health instead, and brings back both
    // ghosts at once.
    EXPECT_TRUE(revival->Revive());
    EXPECT_EQ(SoldierManager::FindSoldierNumber().Alive, 6);
    EXPECT_EQ(blood(), health.limit() * 7 / 100);
    Kill(20001, 0);
    EXPECT_FALSE(revival->Revive());  // he has to recover
    for (int i = 0; i < 4; ++i) revival->Tick(1);
    EXPECT_EQ(revival->Offers(), Offer::Wait);

    // He never gives his last blood.
    for (int i = 0; i < 61; ++i) revival->Tick(1);
    EventDispatcher::TriggerEvent(Events::SoldierEvent::SetCurrent, 0);
    // The hero stands one point above a fifth of his limit. The price is cut to that one point,
    // and the ghost still returns.
    World().Get<HealthComponent>(hero).current = health.limit() / 5 + 1;
    EXPECT_TRUE(revival->Revive());
    EXPECT_EQ(blood(), 1);
    Kill(20001, 0);

    // A gift may go beyond the limit.
    EventDispatcher::TriggerEvent(Events::SoldierEvent::AddRevivePoint, 12);
    // The limit is raised along with the points, so that the two are equal after the gift.
    EXPECT_EQ(revival->Limit(), revival->Current());
    EXPECT_TRUE(revival->Revive());
    EXPECT_EQ(SoldierManager::FindSoldierNumber().Alive, 6);
    // The revival stops here, while the dispatcher it works with is still up; TearDown ends that
    // later.
    revival->Stop();
}

}  // namespace
