#include "engine/App/WorldView.h"
#include "game/Minds/MatrixData.h"
#include "game/Minds/MonsterAIManager.h"
#include "game/Rules/Life/DeadTrigger.h"
#include "game/Rules/Life/HpSystem.h"
#include "tests/game/Minds/MindFixture.h"

using Engine::Vector2, Engine::Vector3;
using MonsterAI::MonsterAIManager, MonsterAI::MatrixData;
using Spawn::StateMode;

namespace {

// Notes that a monster storms.
class NotedCharge final : public Skill::BaseSkill {
    bool NeedTarget() const override { return false; }
    bool DoSkill(Skill::Entity, Skill::BlackboardRef data, Skill::NodeRef) override {
        // The note tells whether the tree had set IS_NEED_DIR before it called the skill; the test
        // of the storm accepts only "charge".
        SkillTest::Note(data->GetDataValue<bool>("IS_NEED_DIR") ? "charge" : "charge anywhere");
        return true;
    }
};
ENGINE_REGISTER(NotedCharge, Skill::BaseSkill);

class MonsterMindTest : public MindTest {
protected:
    void SetUp() override {
        MindTest::SetUp();
        // Fixed seeds make each test see the same places and choices in every run.
        Engine::SharedRandom() = Engine::Random(7);
        Engine::SharedSphereRandom() = Engine::Random(7);  // where a wave appears
        Engine::SceneObject::Create("Maker")->AddComponent<Varnok::PlayerMaker>();
        Write("EffectsDataConfig", R"([
{"id": 1, "effectStr": "fighter", "width": 2, "hight": 2, "horizontal": 8, "vertical": 3, "colliderInGameType": "Circle",
  "radius": 0.5, "agentRadius": 0.4, "maxNeighbors": 10, "neighborDist": 4, "timeHorizon": 0.5},
{"id": 2, "effectStr": "flash", "width": 1, "hight": 1, "horizontal": 4, "vertical": 1, "colliderInGameType": "None"}
])");
        Write("SkillDataConfig", R"([
{"class": "CommonAttackSkill", "id": 21, "attackDis": 1.5, "damageRate": 1, "cd": 0.5, "attackStartupTime": 0.1},
{"class": "NotedSkill", "id": 410110, "runtime": "NotedCharge", "attackRecoveryTime": 0.5},
{"class": "NotedSkill", "id": 22, "runtime": "NotedRescue", "hpCheckLimit": 0.5, "cd": 9},
{"class": "AnimateDeadSkill", "id": 23, "summonId": 1, "summonMonsterParameter": {"level": 1, "hpRate": 1}},
{"class": "AffectAttributeBufferConfig", "id": 24, "strikes": 5}
])");
        Write("MonsterDataConfig", R"([
{"defaults": {"monsterType": "Nomal", "effectId": 1, "sp": 3, "attackRange": 1.4, "dieTime": 0.2, "skill": [21], "startAIOnBorn": true}},
{"id": 1, "title": "plain"},
{"id": 2, "title": "guard", "isGuard": true, "bossImage": "Guard", "guardTalkTime": 3},
{"id": 3, "title": "late", "startAIOnBorn": false},
{"id": 4, "title": "item", "aiResource": "static_item"},
{"id": 5, "title": "flyer", "aiMode": "eFly"},
{"id": 6, "title": "lost", "aiResource": "no_such_tree"},
{"id": 7, "title": "tough", "skill": [21, 22, 23]}
])");
    }
    // The hero whom the player steers.
    static Entity Player() {
        // The hero's details and his id have to be in place before CreatePlayer is called, as it
        // gets no arguments.
        auto& heroes = VK_Base::Data::AccountInfo::GetInstance().accountHeroAttributeDetails;
        heroes = {HeroConfig::Get(10001)->GetHeroAttributeDetail()};
        Varnok::PlayerSelfDatabase::heroID = 10001;
        EXPECT_TRUE(Varnok::PlayerMaker::CreatePlayer());
        return Varnok::PlayerMaker::PlayerEntity();
    }
    static std::vector<Entity> Monsters(const Varnok::MonsterCreateElement& order) {
        std::vector<Entity> monsters;
        VK_Base::SummonManager::CreateMonster(order, &monsters);
        return monsters;
    }
    static int32_t Life(Entity unit) { return Get<Varnok::HealthComponent>(unit).current; }
    static Varnok::MonsterCreateElement Group(int32_t id, int32_t count, Vector3 place, StateMode mode = {}) {
        auto order = Order(id);
        order.bornCount = count;
        // A single monster appears exactly at the given place, several are spread around it.
        order.bornRadius = count > 1 ? 2 : 0;
        order.bornPos = place;
        order.stateMode = mode;
        return order;
    }
    static const Varnok::MonsterCreateElement Matrix(Vector3 place) {
        auto order = Group(1, 6, place, StateMode::Matrix);
        // A grid of 2 by 3 has just the six places that the six monsters fill.
        order.matrixParam = {2, 3, 1, 1.5f};
        return order;
    }
    static std::shared_ptr<MatrixData> GroupOf(Entity monster) {
        // Empty for a monster that marches in no group. The monster needs a mind, as the group
        // hangs on its data.
        return Engine::Cast<MonsterAI::MonsterAIData>(AI::AIManager::FindAIData(monster))->mMatrixData;
    }
};

TEST_F(MonsterMindTest, AWaveClosesInSurroundsTheHeroAndStrikes) {
    const Entity hero = Player();
    const int32_t life = Life(hero);
    const auto wave = Monsters(Group(1, 14, {-9, 0, 0}));
    ASSERT_EQ(wave.size(), 14u);
    Run(9000);
    int quarters[4] = {};
    for (const Entity monster : wave) {
        const Vector2 way = PlaceOf(monster) - PlaceOf(hero);
        EXPECT_LT(glm::length(way), 4);
        // Right counts 1 and above counts 2, so the index runs from 0 for below on the left to 3
        // for above on the right. No quarter may stay empty, or the hero isn't surrounded.
        ++quarters[(way.x > 0 ? 1 : 0) + (way.y > 0 ? 2 : 0)];
    }
    for (const int count : quarters) EXPECT_GT(count, 0);
    EXPECT_LT(Life(hero), life);
}

// Meanwhile the monster fights on with its plain blow.
TEST_F(MonsterMindTest, GreatSkillsWaitForTheirOwnConditions) {
    const Entity hero = Player();
    // Three of the skills wait for low life. The last has a limit of 1.1, which full life already
    // meets, so it is the distance of 4 that holds it back.
    const struct {
        const char* Skill;
        float From;  // it walks 3 a second
    } cases[] = {
        {R"("class": "SlimeFallSkill", "useLimitByHp": 50, "flySecondTime": 0.2, "flySpeed": 9, "flyBackSpeed": 9)", 2},
        {R"("class": "KrakenHandAndFireRainSkill", "hasHpLimit": true, "hpLimit": 0.5)", 2},
        {R"("class": "WitchcraftSkill", "hasHpLimit": true, "hpLimit": 0.5)", 2},
        {R"("class": "ShurikenSkill", "warningEffectId": 2, "hpCheckLimit": 1.1, "distance": 4)", 12},
    };
    std::string skills = R"([
{"class": "CommonAttackSkill", "id": 21, "attackDis": 1.5, "damageRate": 1, "cd": 0.5, "attackStartupTime": 0.1})";
    std::string monsters = R"([
{"defaults": {"monsterType": "Nomal", "effectId": 1, "sp": 3, "attackRange": 1.4, "startAIOnBorn": true}})";
    int32_t id = 30;
    for (const auto& one : cases) {
        // The id is raised here and used again for the monster in the next statement, so skill 31
        // belongs to monster 31, and so on up to 34. Doubled braces stand for plain ones in the
        // text.
        skills += Engine::Format(",\n{{{0}, \"id\": {1}, \"effectId\": 2, \"cd\": 99}}", one.Skill, ++id);
        monsters += Engine::Format(",\n{{\"id\": {0}, \"skill\": [21, {0}]}}", id);
    }
    Write("SkillDataConfig", skills + "\n]");
    Write("MonsterDataConfig", monsters + "\n]");
    // Starts over, so that the second loop meets the same ids in the same order.
    id = 30;
    for (const auto& one : cases) {
        SCOPED_TRACE(one.Skill);
        const int32_t life = Life(hero);
        const Entity monster = Monsters(Group(++id, 1, {one.From, 0, 0}))[0];
        Run(2000);
        const auto skill = AI::AIManager::FindAIData(monster)->mSkillList.at(id);
        // Nothing has started the cd, so the great skill hasn't been used yet.
        EXPECT_TRUE(skill->IsCDFinish());
        // From 2 away the monster arrives and strikes with its plain blow. From 12 it has walked
        // about 6 in two seconds, is still far off, and the hero's life must be unchanged.
        EXPECT_EQ(Life(hero) < life, one.From < 9);
        auto& health = World().Get<Varnok::HealthComponent>(monster);
        // A third is below the limits of a half. The monster from 12 away has walked about 12 by
        // the end of this stretch and comes within its 4.
        health.current = health.limit() / 3;
        Run(2000);
        EXPECT_FALSE(skill->IsCDFinish());
        // The mind is cleared before its entity is destroyed, and the next case begins without an
        // opponent from this one.
        MonsterAIManager::ClearMonsterAI(monster);
        World().Destroy(monster);
    }
}

TEST_F(MonsterMindTest, AGroupMarchesAsOneUntilSomebodyAttacksIt) {
    const Entity hero = Player();
    const auto members = Monsters(Matrix({-30, 0, 0}));
    Run(3000);  // they gather
    const auto group = GroupOf(members[0]);
    const auto gaps = [&] {
        std::vector<Vector2> all;
        // Places are taken relative to the last member, so the march itself cancels out and only
        // shifts within the group remain.
        for (const Entity member : members)
            if (World().Exists(member)) all.push_back(PlaceOf(member) - PlaceOf(members.back()));
        return all;
    };
    const auto formation = gaps();
    // How much nearer the last member comes to the hero in one second; at a speed of 3 that should
    // be about 3.
    const auto march = [&] {
        const float before = glm::distance(PlaceOf(members.back()), PlaceOf(hero));
        Run(1000);
        return before - glm::distance(PlaceOf(members.back()), PlaceOf(hero));
    };
    EXPECT_NEAR(march(), 3, 0.5f);
    EXPECT_THAT(gaps(), testing::Pointwise(testing::Truly([](const auto& pair) {
                                               return glm::distance(std::get<0>(pair), std::get<1>(pair)) < 0.2f;
                                           }),
                                           formation));

    // Whoever leads falls, and another one leads from where he is.
    const Entity leader = group->mNowMainAI.Lock()->mOwnerEntity;
    // The group must name a new leader as soon as the old one's mind is cleared, without a frame
    // in between, and keep its pace.
    World().Get<Varnok::HealthComponent>(leader).current = 0;
    MonsterAIManager::ClearMonsterAI(leader);
    ASSERT_TRUE(group->mNowMainAI);
    EXPECT_NE(group->mNowMainAI.Lock()->mOwnerEntity, leader);
    EXPECT_NEAR(march(), 3, 0.5f);

    // One attacked member is enough to break up the whole group: the list is emptied and the
    // others lose their tag and their link to it.
    MatrixData::CheckJieSan(members.back(), hero);
    EXPECT_TRUE(group->mMatrixMember.empty());
    for (const Entity member : members) {
        // The fallen leader's mind is already gone, so there is no data to ask.
        if (member == leader) continue;
        EXPECT_FALSE(World().Has<Varnok::MatrixMonsterTag>(member));
        EXPECT_FALSE(GroupOf(member));
    }
    // Now each finds its own way, so less is asked than of the march in formation.
    EXPECT_GT(march(), 1.5f);
}

TEST_F(MonsterMindTest, GroupsOfAnySizeHaveALeaderInTheMiddle) {
    Player();
    struct Case {
        Engine::Vector4 Grid;
        int32_t Count;
        size_t Leader;  // his slot
    };
    // The third row fills only 4 of its 12 places, and the leader is then found among those, in
    // slot 1 and not in slot 4 as with a full grid.
    for (const Case& row :
         {Case{{3, 4, 1, 1}, 12, 4}, Case{{4, 5, 1, 1}, 20, 9}, Case{{3, 4, 1, 1}, 4, 1}, Case{{3, 3, 1, 1}, 1, 0}}) {
        auto order = Matrix({-20, 0, 0});
        order.matrixParam = row.Grid;
        order.bornCount = row.Count;
        const auto group = GroupOf(Monsters(order)[0]);
        const auto leader = group->mNowMainAI.Lock();
        ASSERT_TRUE(leader);
        EXPECT_EQ(group->mMatrixMember.at(row.Leader), leader->mOwnerEntity) << row.Count;
    }
}

TEST_F(MonsterMindTest, AMonsterThatStormsDoesSoOnceAndLeavesNoMindForOthers) {
    Player();
    const Entity monster = Monsters(Group(1, 1, {-9, 0, 0}, StateMode::Strike))[0];
    Run(300);
    EXPECT_EQ(Notes(), "charge");
    // Shortly after the charge it must still be alive; only the longer stretch that follows
    // removes it.
    EXPECT_FALSE(World().Has<VK_Battle::HPZeroTag>(monster));
    Run(1500);
    EXPECT_FALSE(World().Exists(monster));
    const Entity next = Monsters(Group(1, 1, {-9, 0, 0}))[0];
    Run(2000);
    ASSERT_TRUE(World().Exists(next));
    // The next one comes from the same place and kind but without the order to storm. It has to
    // walk more than 2 towards the hero and note no charge.
    EXPECT_GT(PlaceOf(next).x, -7);
    EXPECT_EQ(Notes(), "");
}

TEST_F(MonsterMindTest, TheMindOfADeadMonsterGoesOnInTheNextOfItsKind) {
    Player();
    std::string talks;
    AI::TriggerBus::AddTrigger(VK_UI::GuardTalk, [&](const auto& talk) { talks += talk.talkImg + " "; });
    for (const int32_t kind : {1, 2}) {
        Engine::Ref<Logic::Actor> mind;
        for (int life = 0; life < 2; ++life) {
            const Entity monster = Monsters(Group(kind, 1, {-12, 0, 0}))[0];
            const auto actor = AI::AIManager::FindActor(monster);
            // In the second life the same actor must come back, as the first one's mind was given
            // up when MonsterDie was posted.
            if (mind) {
                EXPECT_EQ(actor, mind);
            }
            mind = actor;
            Run(1000);
            if (kind == 2) {
                EXPECT_LT(PlaceOf(monster).x, -9) << "it stands guard";
                // Two hits and a restart, yet the guard may speak only once in each life. Two
                // lives make the two pictures expected at the end, and the plain kind adds none.
                for (int hit = 0; hit < 2; ++hit) AI::TriggerBus::PostTrigger(VK_Battle::OnHurt, monster, true);
                AI::AIManager::FindAIData(monster)->RestartAI();
                Run(1500);
            }
            EXPECT_GT(PlaceOf(monster).x, -11);
            AI::TriggerBus::PostTrigger(VK_Battle::MonsterDie, monster, true);
            EXPECT_FALSE(AI::AIManager::FindActor(monster));
            World().Destroy(monster);
        }
    }
    EXPECT_EQ(talks, "CharacterPic/Guard CharacterPic/Guard ");
}

// What its predecessor has used is there again; what others gave that one isn't.
TEST_F(MonsterMindTest, TheNextOfAKindCanDoAsMuchAsTheFirst) {
    Player();
    std::string strikes;
    // A life lasts 1.3 seconds and the rescue has a cd of 9, so it can appear in each life only if
    // the cd starts afresh with the next monster.
    for (int life = 0; life < 3; ++life) {
        const Entity monster = Monsters(Group(7, 1, {-12, 0, 0}))[0];
        Run(400);
        // Given to the second monster alone. Its 5 strikes must not pass to the third, hence "0 5
        // 0".
        if (life == 1) AI::AIManager::AddSkill(monster, *SkillConfig::Get(24));
        auto& health = World().Get<Varnok::HealthComponent>(monster);
        health.current = health.limit() / 3;
        Run(800);
        EXPECT_EQ(Notes(), "rescue") << life;
        strikes += Engine::ToText(World().Get<VK_Battle::AttributeDataComponent>(monster).strikesFixValue) + " ";

        const auto count = [] { return World().Count(Engine::All<Varnok::MonsterTag>()); };
        const auto before = count();
        AI::TriggerBus::PostTrigger(VK_Battle::MonsterDieBefore, monster, true);
        Run(100);
        // The dying monster isn't destroyed yet and still counts, so the one more is what its
        // skill 23 has called up.
        EXPECT_EQ(count(), before + 1) << life;
        AI::TriggerBus::PostTrigger(VK_Battle::MonsterDie, monster, true);
        World().Destroy(monster);
    }
    EXPECT_EQ(strikes, "0 5 0 ");
}

// The camera sees 10 units upwards and 17.8 to the sides.
TEST_F(MonsterMindTest, WhoAppearsFarOutOfViewWalksInBeforeItThinks) {
    const auto camera = Engine::SceneObject::Create("Camera")->AddComponent<Engine::CameraView>();
    camera->Size = 10;
    camera->Object().SetLocalPosition({0, 0, -100});
    Player();
    struct Case {
        const char* Name;
        int32_t Kind;
        Vector3 Place;
        StateMode Mode;
        bool Waits;
    };
    // Kind 3 doesn't think from birth, so it waits when it appears far enough outside. Upwards the
    // view ends at 10: 12.5 is still near enough to begin at once, 13.5 isn't. Kind 1, the guard
    // and members of a group begin at once even far away.
    const Case cases[] = {
        {"far above", 3, {0, 13.5f, 0}, {}, true},     {"just above", 3, {0, 12.5f, 0}, {}, false},
        {"far to the left", 3, {-30, 0, 0}, {}, true}, {"as its row says", 1, {-30, 0, 0}, {}, false},
        {"a guard", 2, {-30, 0, 0}, {}, false},        {"in a group", 3, {-30, 0, 0}, StateMode::Matrix, false}};
    for (const auto& [name, kind, place, mode, waits] : cases) {
        auto order = Group(kind, 1, place, mode);
        order.matrixParam = {1, 1, 1, 1};
        const Entity monster = Monsters(order)[0];
        EXPECT_EQ(World().Has<Varnok::MonsterWaitStartAITag>(monster), waits) << name;
        // A monster has a mind exactly when it isn't waiting.
        EXPECT_NE(static_cast<bool>(AI::AIManager::FindActor(monster)), waits) << name;
        if (!waits) continue;
        // The first round follows the monster made above. The second makes another from the same
        // order and gives it the hero as its target before it has walked; both must arrive, get a
        // mind and lose their waiting tags.
        for (const bool drawn : {false, true}) {
            const Entity walker = drawn ? Monsters(order)[0] : monster;
            if (drawn) World().Set(walker, Varnok::TargetComponent{Varnok::PlayerMaker::PlayerEntity()});
            Run(6000);
            EXPECT_TRUE(AI::AIManager::FindActor(walker)) << name;
            EXPECT_FALSE(World().Has<Varnok::MonsterWaitStartAITag>(walker));
            EXPECT_FALSE(World().Has<Varnok::MonsterOrcaWaitStartAITag>(walker));
        }
    }
}

}  // namespace
