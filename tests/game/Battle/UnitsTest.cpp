/*
 * Creates units and effects through SummonManager and the fixture's helpers, then reads their
 * components back from the entity world. What a creation defers to the end of the frame needs
 * Manager::Playback() before it can be checked. Several tests steer creation through static battle
 * state, such as the map type, the time scale and the skill hooks, and set it back by hand because
 * it outlives a test. The last test works without the fixture and loads a scene from the game's
 * own content.
 */
#include "engine/Assets/Assets.h"
#include "engine/Files/Preferences.h"
#include "game/Account/Data/MonsterDataComponent.h"
#include "game/Account/Tools/PlayerSettings.h"
#include "game/Minds/UnitMinds.h"
#include "game/Tables/Config/Battle/SpawnConfiguration.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/MonsterConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Skills/SkillComponents.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Movement/DirectionComponents.h"
#include "game/World/Records/BattleRecords.h"
#include "game/World/Records/GrowthComponents.h"
#include "game/World/Units/UnitComponents.h"
#include "tests/game/Battle/UnitFixture.h"
#include "tests/LogLines.h"
#include "tests/ProjectRoot.h"

using namespace Varnok;
using namespace VK_Base;
using namespace VK_Battle;
using Engine::Entity, Engine::TypesOf;

// What a battle feels of the difference between the kinds.
TEST_F(UnitTest, EachKindOfUnitHasItsOwn) {
    using Direction = Direction2DComponent::Direction;
    // One row for each kind. Has and Lacks aren't full lists of components: they name those that
    // tell a kind from its neighbours, so a component in neither list goes unchecked. A new kind
    // needs only a new row, as the loop below treats them all alike.
    const struct {
        const char* Name;
        std::function<Entity()> Make;
        InfluenceFlag Side;
        int32_t Atk, Hp;
        float Speed;
        Direction Facing;
        float Depth;  // half, of its collider
        Engine::ComponentTypes Has, Lacks;
    } kinds[] = {
        {"soldier", [] { return Soldier(); }, InfluenceFlag::Friend, 100, 1000, 2, Direction::Right, 10,
         TypesOf<SoldierTag, FriendTag, HateTag, KillerBuffer, DirectionTargetTag, HealthUITag>(),
         TypesOf<MonsterTag, LevelComponent, MonsterDropBuffer>()},
        {"soldier of the other side", [] { return Soldier(true); }, InfluenceFlag::Opponent, 100, 1000, 2,
         Direction::Right, 10, TypesOf<SoldierMonsterTag, OpponentTag, invincibleBuffer>(),
         TypesOf<SoldierTag, HateTag, MonsterTag>()},
        {"monster", [] { return Monster(Order(30001)); }, InfluenceFlag::Opponent, 50, 500, 3, Direction::Right, 10,
         TypesOf<MonsterTag, OpponentTag, HateTargetTag, MonsterDropBuffer>(),
         TypesOf<invincibleBuffer, StatisticalBuffer, OrcaAgentInitComponent, HealthUITag, EliteTag>()},
        {"elite", [] { return Monster(Order(30002)); }, InfluenceFlag::Opponent, 50, 500, 3, Direction::Right, 10,
         TypesOf<EliteTag, IgnoreHateTag>(), TypesOf<BossTag, HateTargetTag>()},
        {"hero", [] { return Hero(); }, InfluenceFlag::Friend, 200, 1000, 4, Direction::Right, 0.5f,
         TypesOf<PlayerTag, FriendTag, LevelComponent, ExpAddBuffer, DirectionalSteerComponent, InspectionTag>(),
         TypesOf<SoldierTag, DirectionTargetTag, OrcaAgentInitComponent>()},
        {"hero of an arena",
         [] {
             // The arena heroes are made straight through SummonManager. Both come from hero 10001
             // and so share attack, life and speed; the side, the facing and the tags are what
             // differs.
             return SummonManager::CreateArenaSelfPlayer({10001, {}});
         },
         InfluenceFlag::Friend, 200, 1000, 4, Direction::Right, 0.5f,
         TypesOf<PlayerTag, DirectionTargetTag, OrcaAgentInitComponent>(),
         TypesOf<LevelComponent, DirectionalSteerComponent>()},
        {"hero of the other side",
         [] {
             return SummonManager::CreateArenaEnemyPlayer({10001, {}});
         },
         InfluenceFlag::Opponent, 200, 1000, 4, Direction::Left, 0.5f,
         TypesOf<VK_UI::ArenaEnemyPlayerTag, MonsterTag, OpponentTag, HealthUITag>(), TypesOf<PlayerTag>()},
        {"hidden hero", [] { return SummonManager::CreateBuffEnemyPlayer(); }, InfluenceFlag::Opponent, 200, 1000, 4,
         Direction::Left, 0.5f, TypesOf<VK_UI::ArenaEnemyPlayerTag, VK_Battle::InvisibleTag>(), TypesOf<HealthUITag>()},
    };
    for (const auto& kind : kinds) {
        SCOPED_TRACE(kind.Name);
        // The unit is made only now, inside the trace, so a failure during its creation is
        // reported with the name of its kind. Units of earlier rows aren't removed by the loop.
        const Entity unit = kind.Make();
        ASSERT_TRUE(World().Exists(unit));
        // The lists of components are compared after this step, since a tag or buffer that was
        // only queued wouldn't be found on the unit before it.
        Manager::Playback();  // what comes at the end of the frame
        EXPECT_EQ(Get<InfluenceComponent>(unit).flags, kind.Side);
        EXPECT_EQ(Get<VK_Battle::AttributeDataComponent>(unit).atk(), kind.Atk);
        EXPECT_EQ(Get<HealthComponent>(unit).current, kind.Hp);
        EXPECT_EQ(Get<SpeedComponent>(unit).currentMove, kind.Speed);
        EXPECT_EQ(Get<Direction2DComponent>(unit).currentDirection, kind.Facing);
        // Width and height are half a unit for every kind, so the table holds the depth alone: 10
        // for soldiers and monsters, 0.5 for heroes.
        EXPECT_EQ(Get<Engine::Collider>(unit).HalfSize, Engine::Vector3(0.5f, 0.5f, kind.Depth));
        EXPECT_TRUE(World().Has<DamageBufElement>(unit));
        // The name of the type is added because the expectation stands in a loop, and a bare
        // failure wouldn't say which component it was about.
        for (const auto type : kind.Has) EXPECT_TRUE(World().Has(unit, type)) << type.Info().Name();
        for (const auto type : kind.Lacks) EXPECT_FALSE(World().Has(unit, type)) << type.Info().Name();
    }
}

// Follows skills from soldier to soldier within one battle. The steps build on each other: the
// counts, the upgrade to 14 and the summon skill that was already used all carry over, so a step
// can't be moved or removed without changing the numbers after it.
TEST_F(UnitTest, SoldiersOfAKindShareTheirSkills) {
    // Both hooks are static, so their fillings are kept here and put back at the end. Otherwise
    // later tests would call lambdas whose captured vectors are gone.
    const auto execute = BattleParts::ExecuteSkill;
    const auto add = BattleParts::AddSkill;
    std::vector<std::pair<Entity, int32_t>> skills;
    BattleParts::ExecuteSkill.Fill(
        [&](Entity unit, const SkillConfig& skill, int32_t) { skills.emplace_back(unit, skill.id); });
    // Empties the record as it reads it, so each expectation sees only the skills run since the
    // last call.
    const auto ids = [&] {
        std::vector<int32_t> found;
        for (const auto& [unit, id] : std::exchange(skills, {})) found.push_back(id);
        return found;
    };
    // The summon skill comes once in a battle, the others with each soldier, and as upgraded by then.
    Soldier(false, 2);
    // Two soldiers give five entries: 13 once for the battle, then 11 and 12 for the first soldier
    // and again for the second.
    EXPECT_THAT(ids(), testing::ElementsAre(13, 11, 12, 11, 12));
    // Three different skills have run, and both soldiers are owners of the same entry instead of
    // having one each. The size is asserted because the next line looks into the container.
    ASSERT_EQ(InGamingData::currentSoldierSkills.size(), 3u);
    EXPECT_EQ(InGamingData::currentSoldierSkills[1].owners.size(), 2u);
    // With 14 added to this list, the next soldier runs 14 where the earlier ones ran 11. Skill 12
    // stays as it was.
    InGamingData::msAllLevelUpSkillList[1].push_back(14);
    Soldier();
    EXPECT_THAT(ids(), testing::ElementsAre(14, 12));
    Soldier(false, 5, true);
    // Five soldiers with two skills each, 14 and 12, make 10. Skill 13 doesn't come back, or there
    // would be 11.
    EXPECT_EQ(ids().size(), 10u);
    // The total is 2 + 1 = 3: the five soldiers made with the third argument set to true aren't
    // counted.
    EXPECT_EQ(InGamingData::msTotalSummonSoldier[20001], 3);

    // On a Trial map the enemy soldier has an attack of 150, against 100 for the one in the table
    // of kinds. It also runs the upgraded 14, so the list changed above holds for both sides.
    InGamingData::mMapType = MapType::Trial;
    const Entity enemy = Soldier(true);
    EXPECT_EQ(Get<VK_Battle::AttributeDataComponent>(enemy).atk(), 150);
    EXPECT_THAT(ids(), testing::ElementsAre(14));  // 12 is banned
    // The map type is static and has to go back before the hero is made, or the steps below would
    // run under the rules of the trial.
    InGamingData::mMapType = MapType::MainLevel;

    // A hero who fights alone takes their skills, and a knight's oath gives one more.
    const Entity hero = Hero();
    std::vector<int32_t> taken;
    // AddSkill is the second way for a skill to reach a unit. Recording it apart from ExecuteSkill
    // shows which of the two was used.
    BattleParts::AddSkill.Fill([&](Entity, const SkillConfig& skill) { taken.push_back(skill.id); });
    World().Add<AI::SkillAI::OathOfKnightTag>(hero);
    // Drops what was recorded since the last ids(), so that only the next soldier's skills are
    // looked at.
    skills.clear();
    Soldier();
    EXPECT_EQ(ids().back(), 200017);
    // From here on the request for a soldier gives a false result, and his skills 14 and 12 go
    // through AddSkill instead. The exact match below also shows that the soldier made just
    // before, under the oath, added nothing that way.
    World().Add(hero, AI::SkillAI::GodSonComponent{});
    EXPECT_FALSE(SummonManager::CreateSoldier({20001, 1}, "", false, false));
    EXPECT_THAT(taken, testing::ElementsAre(14, 12));
    BattleParts::ExecuteSkill = execute;
    BattleParts::AddSkill = add;
}

// Checks which attribute number of the equipment ends up in which battle number. The equipment is
// changed after the first hero was made, so the numbers are read from a second one created
// afterwards.
TEST_F(UnitTest, AHeroFightsWithAllThatHisGearGives) {
    Hero();
    const auto& hero = *Data::AccountInfo::GetInstance().accountHeroAttributeDetails[0];
    // The values all differ, so two attributes that were swapped on their way would show: 5 gives
    // increasedDamage 10, 6 damageReduction 11, 7 strikes 12, 8 strikesCounteract 13 and 11
    // strikesDamage 14.
    const std::pair<int32_t, float> gear[] = {{5, 10}, {6, 11}, {7, 12}, {8, 13}, {11, 14}};
    for (const auto& [attribute, value] : gear) Data::AddAttribute(*hero.EquipmentAttribute, attribute, value);
    const auto& numbers = Get<VK_Battle::AttributeDataComponent>(SummonManager::CreatePlayer({10001, {1, -1, 0}}));
    // The two casts are there because a braced list of floats accepts no narrowing from an
    // integer.
    EXPECT_THAT((std::vector<float>{numbers.increasedDamage(), numbers.damageReduction(), float(numbers.strikes()),
                                    float(numbers.strikesCounteract()), numbers.strikesDamage()}),
                testing::ElementsAre(10, 11, 12, 13, 14));
}

TEST_F(UnitTest, ARefreshedSoldierIsAsNewAndSafeForAMoment) {
    const Entity soldier = Soldier();
    // Leaves the soldier as a fallen one would be: no life, the tag for it, and a hit still
    // waiting in his buffer. A hit that survived the refresh could hurt him again at once.
    World().Get<HealthComponent>(soldier).current = 0;
    World().Add<VK_Battle::HPZeroTag>(soldier);
    World().Buffer<DamageBufElement>(soldier).Add({});
    SummonManager::RefreshSoldierData(20001, soldier);
    // Life, tag and buffer are checked before Playback(), so the refresh has to change these
    // directly. Only the invincibility may be queued.
    EXPECT_EQ(Get<HealthComponent>(soldier).current, 1000);
    EXPECT_FALSE(World().Has<VK_Battle::HPZeroTag>(soldier));
    EXPECT_TRUE(World().Buffer<DamageBufElement>(soldier).IsEmpty());
    Manager::Playback();
    EXPECT_TRUE(World().Has<VK_Battle::InvincibleTag>(soldier));
    // Exactly one entry is expected, and the size is asserted first because the next line reads
    // entry 0.
    ASSERT_EQ(World().Buffer<VK_Battle::invincibleBuffer>(soldier).Size(), 1);
    EXPECT_EQ(World().Buffer<VK_Battle::invincibleBuffer>(soldier)[0].time, 0.5f);
}

TEST_F(UnitTest, MonstersFollowTheirOrderAndTheBonusesOfTheBattle) {
    auto& extra = *MonsterAttribute::msNormalBufferAttribute;
    // Five ordered monsters times 1.5 make 7.5, and the fraction is dropped, so the wave below has
    // 7.
    extra.extraSummonRate = 1.5f;
    extra.percentHp = 10;
    extra.moveSpeed = 2;
    auto order = Order(30001);
    order.bornCount = 5;
    order.parameter.crtRate = 5;
    order.parameter.crtdRate = 20;
    std::vector<Entity> wave;
    SummonManager::CreateMonster(order, &wave);
    // Clears the bonuses of the battle before anything is read, which proves that the numbers were
    // written into the monsters at birth and aren't worked out from the shared bonus later.
    Lifetime::EndBattle();  // they keep what they came with
    ASSERT_EQ(wave.size(), 7u);
    // The last of the wave is one of the two extra monsters, so this also shows that those get the
    // same bonuses as the five that were ordered.
    const auto& numbers = Get<VK_Battle::AttributeDataComponent>(wave[6]);
    EXPECT_EQ(numbers.strikes(), 8);
    EXPECT_EQ(numbers.strikesDamage(), 170);
    // The 500 life of monster 30001 plus 10 percent is 550.
    EXPECT_EQ(Get<HealthComponent>(wave[6]).current, 550);
    // The bonus works as a factor, 3 * 2 = 6, and touches the current speed alone; originSpeed
    // keeps the 3 from before the bonus.
    EXPECT_EQ(Get<SpeedComponent>(wave[6]).currentMove, 6);
    EXPECT_EQ(Get<SpeedComponent>(wave[6]).originSpeed, 3);

    // Everything that a boss drops is there, and its wave's drops only once. A part falls at the first victory alone,
    // and pieces of soldiers have no picture on the field.
    LevelMonsterConfiguration config;
    config.monsterDrop = {{{601, 100}}};
    order = Order(30003);
    order.boss = order.parameter.isFinalBoss = order.parameter.stopMonsterBorn = true;
    // The order holds a pointer to the local config, which therefore has to live until the last
    // monster of this test is made.
    order.levelMonsterConfiguration = &config;
    // Copies the drops in the order of the buffer, and the matchers compare that order too.
    const auto dropsOf = [](Entity boss) {
        std::vector<std::pair<int32_t, int32_t>> drops;
        for (const MonsterDropBuffer& drop : World().Buffer<MonsterDropBuffer>(boss))
            drops.emplace_back(drop.id, drop.count);
        return drops;
    };
    const Entity boss = Monster(order);
    EXPECT_THAT(dropsOf(boss), testing::ElementsAre(testing::Pair(5, 2), testing::Pair(2, 30), testing::Pair(601, 0)));
    EXPECT_TRUE(World().Has<BossTag>(boss));
    EXPECT_EQ(Get<FinalBossComponent>(boss).id, 30003);
    // The order's stopMonsterBorn sets the shared speed of births to 0. ClearStatistics() brings
    // it back to 1, so the stop doesn't reach into the next battle.
    EXPECT_EQ(InGamingData::MonsterBornSpeed, 0);
    InGamingData::ClearStatistics();
    EXPECT_EQ(InGamingData::MonsterBornSpeed, 1);
    // Once the account has an entry for a map, the drop with id 2 is missing from the same order,
    // while 5 and 601 still come.
    VK_Base::Data::AccountInfo::GetInstance().accountMapInfos = {{7, 1, 0}};
    EXPECT_THAT(dropsOf(Monster(order)), testing::ElementsAre(testing::Pair(5, 2), testing::Pair(601, 0)));
}

TEST_F(UnitTest, ABossBringsTheNormalSpeedToWhoWantsThat) {
    auto order = Order(30003);
    order.boss = true;
    Engine::Preferences::Current().SetText("_GAME_SPEED_", "1.5");
    // Each row gives the player's setting, the speed at the time and the speed recorded
    // afterwards. The loop doesn't clear the record between rounds, so the round that leaves 1.5
    // has to be the last.
    for (const auto& [wants, speed, kept] : std::initializer_list<std::tuple<bool, float, const char*>>{
             {false, 1.5f, ""}, {true, 1, ""}, {true, 1.5f, "1.5"}}) {
        VK_UI::PlayerSettings::mShowSpeed = wants;
        InGamingData::currentTimeScale = speed;
        Monster(order);
        EXPECT_EQ(InGamingData::msRecordGameSpeed, kept) << wants << " " << speed;
    }
    // Setting and time scale are static, and a scale of 1.5 would change how time runs for later
    // tests.
    VK_UI::PlayerSettings::mShowSpeed = false;
    InGamingData::currentTimeScale = 1;
}

TEST_F(UnitTest, EffectsCarryWhatTheirRowSays) {
    const Entity effect = SummonManager::CreateEffectEntity(2, {1, 2, 0}, true, 1.5f, true);
    EXPECT_EQ(Get<Engine::LocalTransform>(effect).Scale, 1.5f);
    EXPECT_EQ(Get<Engine::Collider>(effect).HalfSize, Engine::Vector3(1, 1.5f, 10));
    EXPECT_EQ(Get<VK_Battle::LifeTimeComponent>(effect).lifeTime, 0.8f);
    EXPECT_TRUE(World().Has<VK_Battle::SkillDamageDataComponent>(effect));
    // Throws away the lines logged so far, so the message found below can only come from the
    // missing effect.
    Log();
    // Effect 3 has no row: the caller gets a null entity, and the log names the number that wasn't
    // found.
    EXPECT_TRUE(SummonManager::CreateEffectEntity(3, {}, false, 1, false).IsNull());
    EXPECT_THAT(Log(), testing::Contains(testing::HasSubstr("特效配置不存在: 3")));
}

TEST(UnitsOfTheGame, AllCanTakePart) {
    // Switches to the game's real content. The tables are cleared along with the folder, as those
    // already loaded would otherwise stay in use.
    Engine::Content::SetFolder(ProjectRoot() + "/content");
    DataConfig::ClearDatConfigHandle();
    // Has to listen before the scene loads, since the lines of interest are logged during the
    // loading.
    LogLines errors{Engine::LogKind::Error, Engine::LogKind::Exception};
    EXPECT_TRUE(Engine::Assets::LoadSceneNow("Units"));
    EXPECT_EQ(errors.Take(), std::vector<std::string>());
    // The scene is expected to hold one living unit for each row of the three tables. A unit that
    // failed to appear, or an extra one, makes the counts differ.
    const size_t rows = DataConfig::Get<HeroDataConfig>().values.size()
                        + DataConfig::Get<SoldierDataConfig>().values.size()
                        + DataConfig::Get<MonsterDataConfig>().values.size();
    EXPECT_EQ(EntityWorldManager::World().Entities(Engine::All<HealthComponent>()).size(), rows);
    // Minds, scenes, folder and tables are all shared by the process, so they are cleared here for
    // the tests that follow.
    AI::UnitMinds::ClearAllAI();
    Engine::Scenes::Reset();
    Engine::Content::SetFolder({});
    DataConfig::ClearDatConfigHandle();
}
