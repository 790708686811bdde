/*
 * Sets up a battle for tests that need real units: tables first, then the entity world, the
 * materials, a new account and a current map. Helpers then summon a hero, soldiers or monsters
 * through SummonManager, as the game does, and return the entity to look at. Much of the battle is
 * static state, so it is cleared before and after each test, and the tables refer to each other by
 * id and must be changed together.
 */
#pragma once

#include "engine/Scene/Scene.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Battle/BattleParts.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/StatisticalData.h"
#include "game/Battle/SummonManager.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/World/Effects/Material2DAssistor.h"
#include "game/World/Entities/Entity2DCreator.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "tests/game/Tables/Config/TableFixture.h"

// A battle with small tables: the least that its units need.
class UnitTest : public TableTest {
protected:
    using Entity = Engine::Entity;
    using Manager = Varnok::EntityCommonManager;

    void SetUp() override {
        TableTest::SetUp();
        ForgetBattle();
        // Effect 1, with a circle and an agent radius, is the body of the hero, the soldier and
        // the monsters. Effect 2, with a box, serves the soldier's head and feet when summoned.
        Write("EffectsDataConfig", R"([
{"id": 1, "effectStr": "fighter", "width": 2, "hight": 2, "horizontal": 8, "vertical": 3, "colliderInGameType": "Circle",
  "radius": 0.5, "colliderCenterPointY": 0.25, "agentRadius": 0.7, "maxNeighbors": 9},
{"id": 2, "effectStr": "flash", "width": 1, "hight": 1, "horizontal": 4, "vertical": 1, "colliderInGameType": "Cube",
  "colliderWidth": 2, "colliderHight": 3, "animTotalTime": 0.8},
{"id": 83002, "effectStr": "sign", "width": 1, "hight": 1, "horizontal": 1, "vertical": 1, "colliderInGameType": "None"}
])");
        Write("BattleInGameDataConfig", R"([
{"class": "DamageRateConfig", "id": 0, "followTime": 4}
])");
        Write("SoldierDataConfig", R"([
{"id": 20001, "profession": "Knight", "rank": "Rare", "effectId": 1, "ai": [3, 4, 5], "atk": 100, "hp": 1000, "sp": 2,
  "criticalrate": 7, "criticdamage": 150, "num": 3, "finalMoveRange": 6, "hateRadius": 2, "taunt": 4, "summonHeadEffectId": 2,
  "summonFeetEffectId": 2, "trialRate": 1.5, "removeSkill": [12]}
])");
        Write("StarDataConfig", R"([
{"id": 1, "soldier": 20001, "level": 0, "battleSkill": [11, 12], "summonSkill": [13]},
{"id": 2, "soldier": 20001, "level": 50, "battleSkill": [11]}
])");
        // These rows hold nothing but ids, so that the skills named by stars, soldier and hero can
        // be found: 11 to 13 by the stars, 14 by the hero.
        Write("SkillDataConfig", R"([
{"id": 11},
{"id": 12},
{"id": 13},
{"id": 14},
{"id": 200017}
])");
        Write("MonsterDataConfig", R"([
{"id": 30001, "monsterType": "Nomal", "effectId": 1, "sp": 3, "criticdamage": 150, "ai": "Hate", "dieTime": 0.8},
{"id": 30002, "monsterType": "Elite", "effectId": 1, "sp": 3},
{"id": 30003, "monsterType": "Boss", "effectId": 1, "sp": 3, "uiHealthShow": true}
])");
        Write("MonsterLevelDataConfig", R"([
{"id": 1, "level": 1, "atk": 10, "hp": 100, "criticalrate": 2},
{"id": 2, "level": 5, "atk": 50, "hp": 500, "criticalrate": 3}
])");
        Write("MapDesDataConfig", R"([
{"id": 7, "mapBaseLevel": 4, "bossId": 30003, "rewardRound": {"5": 2, "1003": 10}, "rewardshow": {"2": 30}}
])");
        Write("HeroDataConfig", R"([
{"id": 10001, "profession": "Magician", "effectId": 1, "atk": 200, "hp": 1000, "moveSpeed": 4, "summonHeadEffectId": -1,
  "pkAtk": 0.5, "trialRate": 1.2, "skill": {"14": "a"}}
])");

        Varnok::EntityWorldManager::Initialize();
        Varnok::Entity2DCreator::Initialize();
        const auto scene = Engine::SceneObject::Create("Materials");
        // The object stays inactive until the list is full, so the assistor becomes active with
        // its materials in place.
        scene->SetActive(false);
        const auto materials = scene->AddComponent<Varnok::Material2DAssistor>();
        for (const int32_t id : {0, 1, 2, 21, 22, 23}) materials->m_Materials.push_back({id, "", "Sprite", {}});
        scene->SetActive(true);
        VK_Base::Data::AccountInfo::RecreateInstance();
        // Must be the id of the row in MapDesDataConfig above.
        VK_Base::InGamingData::currentMapId = 7;
    }
    // Goes backwards through SetUp(): the battle is forgotten while the world still exists, and
    // the tables go last.
    void TearDown() override {
        ForgetBattle();
        Varnok::EntityWorldManager::Exit();
        Varnok::Entity2DCreator::Exit();
        Engine::Scenes::Reset();
        TableTest::TearDown();
    }

    // Called at both ends, so that a test also starts clean after one that does not use this
    // fixture.
    static void ForgetBattle() {
        VK_Base::InGamingData::ClearStatistics();
        Varnok::PlayerSelfDatabase::ResetEntity();
        Varnok::EntityWorldManager::m_MainRectObstacles.clear();
        Varnok::EntityWorldManager::ms_MoveRange.InitClear();
    }

    static Engine::World& World() { return Varnok::EntityWorldManager::World(); }
    // A fixed step of 0.02 keeps results independent of the real clock.
    static void Frame() { Varnok::EntityWorldManager::Update(0.02f, 1); }
    template <class T>
    static const T& Get(Entity unit) {
        return World().Get<T>(unit);
    }

    // Puts the hero's details into the account before he is summoned. This replaces the whole
    // list, so details that a test has set there earlier are lost.
    static Entity Hero() {
        auto& heroes = VK_Base::Data::AccountInfo::GetInstance().accountHeroAttributeDetails;
        heroes = {HeroConfig::Get(10001)->GetHeroAttributeDetail()};
        return VK_Base::SummonManager::CreatePlayer({10001, {1, -1, 0}});
    }
    // With a count above 1 the others are in the world too, but only the first is returned. An
    // empty entity means that nothing was summoned.
    static Entity Soldier(bool isMonster = false, int32_t count = 1, bool clone = false) {
        const auto soldiers =
            VK_Base::SummonManager::CreateSoldier({20001, count, isMonster, {5, 0, 0}}, "", clone, false);
        return soldiers ? soldiers->at(0) : Entity();
    }
    // Rates of 1 leave the table's numbers as they are. The order is returned by value, so a test
    // can change it before it passes it to Monster().
    static Varnok::MonsterCreateElement Order(int32_t monster) {
        Varnok::MonsterCreateElement order;
        order.monsterID = monster;
        order.bornCount = 1;
        order.parameter.level = 1;
        order.parameter.atkRate = order.parameter.hpRate = order.parameter.spRate = 1;
        return order;
    }
    // Returns the first monster made, or an empty entity if the order made none.
    static Entity Monster(const Varnok::MonsterCreateElement& order) {
        std::vector<Entity> monsters;
        VK_Base::SummonManager::CreateMonster(order, &monsters);
        return monsters.empty() ? Entity() : monsters[0];
    }
};
