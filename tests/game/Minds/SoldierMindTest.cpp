/*
 * Plays whole stretches of soldier life and checks what shows from outside: where they stand,
 * which behaviour tree they have, whom they hit, how opaque they are. The fixture writes the
 * config tables and then makes the hero; each test summons soldiers, lets time pass with Run and
 * asks SoldierAIManager for the mind of an entity. Commands reach the minds through shared state
 * in PlayerMaker and through triggers, so a test sets the state first and posts afterwards. The
 * last part skips the passing of time and puts made-up skills straight to the choice of skills.
 */
#include "game/Minds/MonsterAIManager.h"
#include "game/Minds/Skills/Active/ActiveParts.h"
#include "game/Minds/Soldiers/SoldierActions.h"
#include "game/Rules/Look/Colours.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Entities/UnitTags.h"
#include "tests/game/Minds/MindFixture.h"

namespace {

using namespace Varnok;
using AI::AIManager, Trellisk::SoldierAIManager;
using Engine::Vector2, Engine::Vector3;

class SoldierMindTest : public MindTest {
protected:
    // The two kinds differ in their aiResource alone. Until a command changes it, a Knight has the
    // formation tree and a Rover the free one.
    static constexpr int32_t Knight = 20001, Rover = 20002;

    void SetUp() override {
        MindTest::SetUp();
        // Both tables below name this skill by its id 11, and the command test looks it up by that
        // id, so the number has to change everywhere together.
        Write("SkillDataConfig", R"([
{"class": "CommonAttackSkill", "id": 11, "attackDis": 1.5, "cd": 0.4, "damageRate": 1, "skillType": "auto"}
])");
        Write("SoldierDataConfig", R"([
{"defaults": {"profession": "Knight", "rank": "Rare", "effectId": 1, "ai": [8, 8, 6], "atk": 50, "hp": 1000, "sp": 5,
  "num": 1, "finalMoveRange": 1.2, "followSpeedFix": 1, "battleSkill": [11]}},
{"id": 20001, "aiResource": "main_soldier_ai"},
{"id": 20002, "aiResource": "soldier_ai"}
])");
        Write("StarDataConfig", R"([
{"id": 1, "soldier": 20001, "level": 0, "battleSkill": [11]},
{"id": 2, "soldier": 20002, "level": 0, "battleSkill": [11]}
])");
        m_hero = Hero();
    }
    // A creation that fails comes back as an empty vector, so taking [0] relies on its success.
    static std::vector<Entity> Summon(int32_t kind, int32_t count = 1, bool isMonster = false, Vector3 place = {}) {
        const auto made = VK_Base::SummonManager::CreateSoldier({kind, count, isMonster, place}, "", true, false);
        return made.value_or(std::vector<Entity>());
    }
    // It stands where it is.
    static Entity Enemy(Vector3 place) {
        auto order = Order(30001);
        order.bornPos = place;
        const Entity enemy = Monster(order);
        // With its mind gone the monster holds its place, so a change of distance is the soldiers'
        // doing.
        MonsterAI::MonsterAIManager::ClearMonsterAI(enemy);
        return enemy;
    }
    // The slot is an offset from the hero, not a place in the world. The soldier must have a mind
    // here, while TreeOf answers "none" for one without.
    static Vector2 SlotOf(Entity soldier) { return Vector2(SoldierAIManager::FindMind(soldier)->mFormationPosition); }
    static std::string TreeOf(Entity soldier) {
        const auto mind = SoldierAIManager::FindMind(soldier);
        return !mind ? "none" : mind->InFormation() ? "formation" : "free";
    }
    // Walks him on; the soldiers hear of it as from the joystick.
    void MoveHero(Vector2 step) {
        auto& place = World().Get<Engine::LocalTransform>(m_hero).Position;
        place += Vector3(step, 0);
        // A step of zero is how a test halts him: the place stays, the flag drops, and the
        // soldiers are told once more.
        PlayerMaker::mbMoving = step != Vector2();
        ManagerParts::FollowHero(place);
    }
    // One straggler decides the result. With the hero at (1, 0), a slot of (0, -2.5) and the
    // soldier at (1, -2) it is 0.5. An empty list gives 0 and would pass any upper limit.
    float FarthestFromPlace(const std::vector<Entity>& soldiers) const {
        float farthest = 0;
        for (const Entity soldier : soldiers)
            farthest = std::max(farthest, glm::distance(PlaceOf(soldier), PlaceOf(m_hero) + SlotOf(soldier)));
        return farthest;
    }
    Entity m_hero;
};

TEST_F(SoldierMindTest, TheFormationSurroundsAHeroWhoRuns) {
    const auto outer = Summon(Rover);  // it gathers with the others, but has the last place
    auto soldiers = Summon(Knight, 9);
    ASSERT_EQ(soldiers.size(), 9u);
    // The first eight slots make a square ring round the hero, 2.5 apart, beginning below him. The
    // ninth opens a further row at y = -5, where the Rover gets the next slot although he was
    // summoned first.
    const Vector2 places[] = {{0, -2.5f},    {2.5f, -2.5f}, {2.5f, 0},      {2.5f, 2.5f}, {0, 2.5f},
                              {-2.5f, 2.5f}, {-2.5f, 0},    {-2.5f, -2.5f}, {-2.5f, -5}};
    for (size_t i = 0; i < soldiers.size(); ++i) EXPECT_EQ(SlotOf(soldiers[i]), places[i]) << i;
    EXPECT_EQ(SlotOf(outer[0]), Vector2(0, -5));

    Run(1500);
    EXPECT_LT(FarthestFromPlace(soldiers), 0.1f);
    Run(2000, [&] {
        // The limit is 0.3 while he runs and 0.1 at rest, because they can only follow a step he
        // has already taken.
        MoveHero({0.1f, 0.05f});
        EXPECT_LT(FarthestFromPlace(soldiers), 0.3f) << "he leaves them behind";
    });
    MoveHero({});
    Run(1000);
    EXPECT_LT(FarthestFromPlace(soldiers), 0.1f);
    EXPECT_LT(Distance(outer[0], m_hero), 8.1f) << "who fights freely runs after him";

    // Two slots fall free in two ways, one by clearing the mind and one by just leaving the
    // formation. The last of the nine therefore moves up from places[8] to places[6].
    SoldierAIManager::ClearAI(soldiers[0]);
    const auto mind = SoldierAIManager::FindMind(soldiers[8]);
    SoldierAIManager::RemoveSoldierFromDuiXing(SoldierAIManager::FindMind(soldiers[1]));
    EXPECT_EQ(Vector2(mind->mFormationPosition), places[6]) << "the others close up";
}

// Both kinds go for an enemy near the hero, and none stands idle beside it. Nobody goes for one that is far away.
TEST_F(SoldierMindTest, SoldiersGoForWhatThreatensTheHeroAndComeBack) {
    for (const int32_t kind : {Knight, Rover}) {
        SCOPED_TRACE(kind);
        const Entity soldier = Summon(kind)[0];
        Run(1500);
        const Entity distant = Enemy({30, 0, 0});
        Run(1000);
        EXPECT_LT(Distance(soldier, m_hero), 4);

        const Entity enemy = Enemy({7, 2, 0});
        int idle = 0, longest = 0, health = Get<HealthComponent>(enemy).current;
        Vector2 last = PlaceOf(soldier);
        Run(8000, [&] {
            // Once the enemy has fallen, standing still no longer counts as idling. Existence is
            // asked first because the health of an entity that is gone cannot be read.
            if (!Manager::ExistEntity(enemy) || Get<HealthComponent>(enemy).current <= 0) return;
            // He acts if he has moved or the enemy's health has changed since the last call, so
            // waiting between two blows counts as idle.
            const bool acts = last != PlaceOf(soldier) || health != Get<HealthComponent>(enemy).current;
            last = PlaceOf(soldier);
            health = Get<HealthComponent>(enemy).current;
            // The inner assignment runs before the maximum is taken. Three calls without action
            // and then a hit make idle 20, 40, 60, 0, and longest stays 60.
            longest = std::max(longest, idle = acts ? 0 : idle + 20);
        });
        EXPECT_LE(longest, 1000);
        EXPECT_TRUE(!Manager::ExistEntity(enemy) || Get<HealthComponent>(enemy).current <= 0) << "it still lives";
        Run(1500);
        // A Knight must be back on his slot; for a Rover it is enough to be within 8.1 of the
        // hero.
        EXPECT_LT(kind == Knight ? FarthestFromPlace({soldier}) : Distance(soldier, m_hero) - 8, 0.1f);
        // The mind goes before its entity, and the distant enemy goes too, so that the next kind
        // starts on an empty field.
        SoldierAIManager::ClearAI(soldier);
        World().Destroy(soldier);
        World().Destroy(distant);
    }
}

TEST_F(SoldierMindTest, CommandsExchangeTheirTreesAndTheDeadGetTheirsLater) {
    const Entity knight = Summon(Knight)[0], rover = Summon(Rover)[0], ghost = Summon(Knight)[0];
    Run(1500);
    Manager::AddTagImmediate<GhostTag>(ghost);
    // The ghost's mind is stopped but not removed. That is why its tree still reads "formation",
    // even after the others have changed to free.
    SoldierAIManager::HideAndStopAI(ghost);
    const auto trees = [&] { return TreeOf(knight) + " " + TreeOf(rover) + " " + TreeOf(ghost); };
    const auto command = [&](CommandMode mode) {
        // The exchange stores the new mode and hands the old one to lastMode. Both, and the flag
        // below, are set before a trigger goes out, so that its listeners find the new command.
        PlayerMaker::lastMode = std::exchange(PlayerMaker::currentMode, mode);
        VK_Base::InGamingData::changeFormationToFree = mode == CommandMode::Free;
        // Wait posts its own trigger only when it follows Free; coming from any other mode it
        // posts nothing. Here Free, Wait, Guard post formation, wait, formation.
        if (mode != CommandMode::Wait)
            AI::TriggerBus::PostTrigger(OnFormationChanged);
        else if (PlayerMaker::lastMode == CommandMode::Free)
            AI::TriggerBus::PostTrigger(OnWaitChanged);
        Run(1500);
        return trees();
    };
    EXPECT_EQ(trees(), "formation free formation");
    EXPECT_EQ(command(CommandMode::Free), "free free formation");
    EXPECT_TRUE(SoldierAIManager::FindMind(knight)->mSkillList.Find(11)) << "it keeps its skills";
    Manager::RemoveTagImmediate<GhostTag>(ghost);
    // Free was ordered while the ghost was stopped, so the restart has to give it the tree of the
    // present mode and not its old one.
    SoldierAIManager::RestartAI(ghost);
    Run(100);
    EXPECT_EQ(TreeOf(ghost), "free");

    PlayerMaker::waitPoint = {-6, 0, 0};
    EXPECT_EQ(command(CommandMode::Wait), "formation formation formation");
    MoveHero({10, 0});
    MoveHero({});
    Run(3000);
    // Measured from the wait point, since the hero has meanwhile gone 10 to the right.
    EXPECT_LT(glm::distance(PlaceOf(knight), Vector2(-6, 0) + SlotOf(knight)), 1.1f) << "it waits where it was told";
    int changes = 0;
    // Only the flag says that he walks; his place stays the same.
    PlayerMaker::mbMoving = true;
    // The lambda keeps the last value in its own capture, hence mutable. Each call swaps in the
    // present value and counts one if it differs.
    Run(1000, [&, shown = Get<AFPropertyRowComponent>(knight).Value]() mutable {
        const float now = Get<AFPropertyRowComponent>(knight).Value;
        changes += std::exchange(shown, now) != now;
    });
    PlayerMaker::mbMoving = false;
    EXPECT_LE(changes, 1) << "it twitches while he walks about";
    EXPECT_EQ(command(CommandMode::Guard), "formation free formation");
    Run(1000);
    EXPECT_LT(FarthestFromPlace({knight, ghost}), 0.1f);

    // Who fights freely gathers, and goes on.
    AI::TriggerBus::PostTrigger(AI::OnMass, 2.0f);
    Run(1900);
    // The Rover has a slot as well, though his free tree doesn't hold him to it, so the same
    // measure serves for him.
    EXPECT_LT(FarthestFromPlace({rover}), 0.1f);
    EXPECT_TRUE(Manager::HasTag<VK_Battle::InvincibleTag>(rover));
}

TEST_F(SoldierMindTest, SoldiersOfBothSidesFightToTheEndAndNothingOfTheirMindsOutlivesTheBattle) {
    Summon(Knight, 4);
    Summon(Rover, 4);
    const auto enemies = Summon(Knight, 6, true, {7, 0, 0});
    ASSERT_EQ(enemies.size(), 6u);
    // Far below the 1000 of the table, so that the fight is over within the rounds allowed.
    for (const Entity enemy : enemies) World().Get<HealthComponent>(enemy).current = 100;
    // Counts rounds of Run(200), not single frames: the loop gives up after 99 of them, and the
    // check below then fails instead of the test hanging.
    int frames = 0;
    const auto living = [&] {
        return std::ranges::count_if(enemies, [](Entity enemy) {
            return Manager::ExistEntity(enemy) && !Manager::HasTag<VK_Battle::HPZeroTag>(enemy);
        });
    };
    while (living() > 0 && ++frames < 100) Run(200);
    EXPECT_EQ(living(), 0);

    Summon(Rover, 2);  // these still gather
    AI::UnitMinds::ClearAllAI();
    EXPECT_THAT(Logic::ActorManager::Instance->ActorList(), testing::IsEmpty());
    (void)Log();
    // Two triggers and a step of the hero would each reach a listener that was left behind. The
    // list is looked at again only after 1500, so that a late reaction shows too.
    AI::TriggerBus::PostTrigger(AI::OnMass, 1.0f);
    AI::TriggerBus::PostTrigger(OnFormationChanged);
    ManagerParts::FollowHero({1, 1, 0});
    Run(1500);
    EXPECT_THAT(Logic::ActorManager::Instance->ActorList(), testing::IsEmpty()) << "an order woke somebody";
}

// --- Which skill comes first

struct Trait {
    int32_t id;
    float cd, reach;
    // The cases fill these by position: {2, 2, 1, true, false, true} is id 2, cooldown 2, reach 1,
    // needs a target, not passive, has priority.
    bool needsTarget = true, passive = false, priority = false, forced = false;
};
class TraitSkill final : public Skill::BaseSkill {
public:
    explicit TraitSkill(const Trait& trait) : m_trait(trait) {
        m_row.id = trait.id;
        // Points into this very object, so the row lives exactly as long as the skill, and a copy
        // would still point to the first one's row.
        mSkillConfig = &m_row;
        mbBeginCDFinish = true;
        forceToRun = trait.forced;
    }
    float CDTime() const override { return m_trait.cd; }
    float AttackDistance() const override { return m_trait.reach; }
    bool NeedTarget() const override { return m_trait.needsTarget; }
    bool IsPassiveTriggering() const override { return m_trait.passive; }
    bool IsPriorityRun() const override { return m_trait.priority; }

private:
    const Trait m_trait;
    NotedSkill m_row;
};

TEST_F(SoldierMindTest, SoldiersChooseTheRarestSkillThatReaches) {
    const Entity soldier = Summon(Knight)[0], enemy = Enemy({3, 0, 0});
    Run(100);
    // Chosen 0 means that no skill is found. In the first case 2 and 3 cool down equally long and
    // the earlier one wins. A reach of 3 is enough at distance 3, one of 2.9 is not, and 0.1
    // counts as no reach at all.
    const struct {
        const char* Why;
        float Distance;  // of the enemy; 0 for none
        std::vector<Trait> Skills;
        int32_t Chosen;
    } cases[] = {
        {"what cools down longest", 3, {{1, 2, 3}, {2, 5, 3}, {3, 5, 3}}, 2},
        {"what reaches", 3, {{1, 5, 2.9f}, {2, 2, 3}}, 2},
        {"what has no reach works anywhere", 9, {{1, 5, 3}, {2, 2, 0.1f}}, 2},
        {"nothing without a target", 0, {{1, 2, 3}}, 0},
        {"but what needs none", 0, {{1, 5, 3}, {2, 2, 3, false}}, 2},
        {"never what works by itself", 3, {{1, 5, 3, true, true}, {2, 2, 3}}, 2},
        {"first what has priority, wherever", 9, {{1, 5, 9}, {2, 2, 1, true, false, true}}, 2},
        {"before all what is forced", 9, {{1, 5, 9, true, false, true}, {2, 2, 1, true, true, false, true}}, 2},
    };
    const auto mind = SoldierAIManager::FindMind(soldier);
    const auto actor = AIManager::FindActor(soldier);
    for (const auto& one : cases) {
        // Takes away the soldier's own skill 11, so that just the skills of the case compete.
        mind->mSkillList.clear();
        for (const Trait& trait : one.Skills) {
            const auto skill = Engine::Make<TraitSkill>(trait);
            mind->mSkillList[trait.id] = skill;
        }
        World().Get<Engine::LocalTransform>(soldier).Position = {};
        World().Get<Engine::LocalTransform>(enemy).Position = {one.Distance, 0, 50};  // depth doesn't count
        World().Set(soldier, TargetComponent{one.Distance > 0 ? enemy : Entity()});
        const auto choice = Engine::Make<Trellisk::Blackboard>();
        // Returns true when nothing was found; the id of the chosen skill goes to the blackboard,
        // which is new for each case so that no earlier choice is read.
        const bool hasNone = actor->GetComponent<Trellisk::SoldierActions>()->CheckSelectSkill(choice, {}, {});
        EXPECT_EQ(choice->Item("SKILL").Int(), one.Chosen) << one.Why;
        EXPECT_EQ(hasNone, one.Chosen == 0) << one.Why;
        mind->mSkillList.clear();
        mind->mCurrentUseSkill = nullptr;
    }
}

TEST_F(SoldierMindTest, OneSeesTheLastBossThroughTheSoldiersThoughHeIsAnElite) {
    SoldierAIManager::SetSoldierAlpha(0.5f, true);
    const Entity soldier = Summon(Knight)[0];
    const auto alpha = [soldier] { return Get<SyncAlphaTag>(soldier).alpha; };
    auto order = Order(30001);
    const Entity other = Monster(order);
    // The 0.5 set above is merely kept ready: an ordinary monster doesn't bring it into force, the
    // final boss does.
    EXPECT_EQ(alpha(), 1);
    order.parameter.isFinalBoss = true;
    const Entity last = Monster(order);
    EXPECT_EQ(alpha(), 0.5f);
    World().Add<VK_Battle::HPZeroTag>(last);
    // The call names the other monster, yet the soldiers must become opaque again, so the fallen
    // boss has to be noticed whichever entity is passed.
    SoldierAIManager::UpdateAllAlpha(other);  // who falls right after him
    EXPECT_EQ(alpha(), 1);
    // The value was set before the soldier was there and doesn't belong to him, so it is put back
    // for whoever comes next.
    SoldierAIManager::SetSoldierAlpha(1, true);
}

}  // namespace
