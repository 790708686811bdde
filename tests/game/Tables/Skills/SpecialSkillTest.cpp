/*
 * Starts one skill per table row in a small battle and compares a line of text, made of what then
 * appeared and what happened to the hero, with the text the row expects. The parameterised test
 * writes the tables, places the hero, an enemy and sometimes soldiers, starts the skill and calls
 * the row's follow-up. Sent then looks at the world again and again while time runs, and LookAt
 * gathers the hero's changes in m_changes, which Sent appends to its counts. A separate test
 * checks which of three chained monsters go on losing life after one falls and after the hero is
 * dizzied.
 */
#include "engine/App/WorldView.h"
#include "game/Rules/Areas/Areas.h"
#include "game/Rules/Areas/Falls.h"
#include "game/Rules/Areas/Hands.h"
#include "game/Rules/Items/ItemPickUp.h"
#include "game/Rules/Life/DeadTrigger.h"
#include "game/Rules/Life/HpSystem.h"
#include "game/Rules/Managers/SoldierManager.h"
#include "game/Rules/Projectiles/FireBalls.h"
#include "game/Rules/Projectiles/Shots.h"
#include "game/Tables/Skills/SkillComponents.h"
#include "game/World/Damage/StatusComponents.h"
#include "game/World/Records/ItemComponents.h"
#include "tests/game/Minds/MindFixture.h"

namespace {

using namespace Varnok;
using Engine::All, Engine::Vector3;
using Happens = void (*)(Engine::Entity hero);

// One skill and the exact text that Sent must return for it. The trailing fields have defaults, so
// a row names them only when it needs soldiers or an event.
struct Case {
    const char* Name;
    const char* Skill;  // its row, without class and id; 2 is a shotgun
    const char* Class;
    const char* Sends;
    // Null means that no soldier table is written and no soldier is placed.
    const char* Soldiers = nullptr;  // two of this occupation
    // Called once the skill has been started, for skills that wait for an event. It is a plain
    // function pointer, so the lambdas in the rows can't capture anything and get the hero as
    // argument. The default does nothing, which spares the caller a null check.
    Happens Then = [](Engine::Entity) {};
    // How long Sent watches after Then was called. The rows below all keep the default.
    int Milliseconds = 3000;
};

// Expected texts list new bodies first, by kind in alphabetical order, and then the hero's changes
// in the order they were noticed. Hands, for example, has 2 rows of 3 columns and so expects 6
// hands, and Fires has 3 rows of 1 and expects 3 fires. Ids 2, 3 and 4 in fields such as
// shotgunSkillID, useSkillID and shotSkillID point to the helper rows that the test writes beside
// the tested one.
const Case s_cases[] = {
    {"Claps", R"("groundFissureEffectID": 2, "groundFissureInterval": 0.2, "leftOffset": "-1,0",
      "clapTime": 0.1, "shotgunTime": 0.2, "shotgunSkillID": 2)",
     "ClapAttackSkillConfig", "6 bullets, 2 grounds"},
    {"Treasury",
     R"("effectId": 2, "startEffectID": 2, "rayCount": 5, "lifeTime": 1, "interval": 0.3, "rotateSpeed": 90)",
     "KingTreasurySkill", "10 grounds"},
    {"Hands",
     R"("effectId": 2, "warningEffectId": 2, "isTopDown": true, "rowCount": 2, "colCount": 3, "rowDis": 1, "colDis": 1, "lifeTime": 1)",
     "KrakenHandAndFireRainSkill", "6 hands"},
    {"Fires",
     R"("effectId": 2, "warningEffectId": 2, "boomEffectId": 2, "isFireRain": true, "rowCount": 3, "colCount": 1)",
     "KrakenHandAndFireRainSkill", "3 fires"},
    {"Archers", R"("shotSkillID": 4)", "OathOfArcherMainSkill", "2 grounds", "Archer"},
    {"Spearmen", R"("useSkillID": 3)", "OathOfSpearmanSkill", "2 balls", "Spearman"},
    {"Swordsmen", R"("useSkill": 3, "r": 3, "duringTime": 1)", "OathOfSwordManSkill", "2 balls", "Swordsman"},
    {"Magicians", R"("effectId": 2, "r": 3, "duringTime": 1)", "OathOfMagicianSkill", "1 grounds", "Magician"},
    {"Assassins", R"("effectId": 2, "flyTime": 0.2, "downTime": 0.2)", "OathOfAssassinSkill", "2 grounds", "Assassin"},
    {"Slimes", R"("summonId": 30001, "summonCount": 3, "summonMonsterParameter": {"level": 1, "hpRate": 1})",
     "SlimeSummoningSkill", "3 monsters"},
    {"Souls", R"("effectId": 2, "summonMonsterId": 30001, "summonCount": 3, "skillDuringTime": 1,
      "summonMonsterParameter": {"level": 1, "hpRate": 1})",
     "PeelSoulSkill", "3 monsters"},
    {"Things", R"("cd": 1, "buffStartCD": 1.5, "kingChestItemData": [{"id": 101, "count": 2, "probability": 1}])",
     "KingChestSkill", "4 things"},
    {"Flags", R"("effectId": 2, "shotEffectId": 2, "amountOneSide": 2, "angle": 15, "lifeTime": 1, "interval": 9,
      "speed": 5, "dis": 9, "penetration": 1)",
     "FranceFlagSkill", "5 bullets", nullptr,
     [](Engine::Entity hero) {
         // Two healings, 0.2 s apart, fall well inside the row's interval of 9, and still only 5
         // bullets are expected in all.
         for (const float seconds : {0.f, 0.2f})
             AITIME::AITimer::ExWaitSecond(seconds, [=] {
                 // Runs later, after the outer lambda has returned, so the hero must be captured
                 // by value.
                 AI::TriggerBus::PostTrigger(VK_Battle::OnHealingToDamage, {hero, 10});
             });
     }},
    {"Charge", R"("effectId": 2, "sideCount": 1, "attackTime": 2, "fireInterval": 0.2, "chargeTime": 9, "cd": 9,
      "speed": 5, "distance": 9, "penetration": 1)",
     "ChargeShotSkill", "6 bullets", nullptr,
     [](Engine::Entity hero) { AI::TriggerBus::PostTrigger(VK_Battle::OnHurt, hero); }},
    {"Double", R"("effectId": 2, "speed": 40, "bounceCount": 2)", "AvatarSkillConfig", "hides, is safe, shows again"},
    {"Blink", R"("posOffset": "4,0,0", "punishmentCounter": 0, "dizzyTime": 1)", "BlinkShurikenSkill",
     "jumps, is dizzy"},
    {"Domain", R"("effectId": 2)", "AssassinDomainSkill", "jumps"},
    {"Chains", R"("effectId": 2, "damageRate": 1)", "DepravitySkill", "hurts"},
    {"InItsPlace", R"("cloneSoldierLifeTime": 1)", "CloneSoldierAndRunSkillConfig", "1 soldiers, hides, shows again",
     "Knight"},
    {"Copies", R"("soldierRank": "Rare", "triggerHpRate": 1.1)", "CloneSoldierSkillConfig", "2 copies", "Knight"},
    {"Rises", R"("summonId": 30001, "summonMonsterParameter": {"level": 1, "hpRate": 1})", "AnimateDeadSkill",
     "1 monsters", nullptr,
     [](Engine::Entity hero) { AI::TriggerBus::PostTrigger(VK_Battle::MonsterDieBefore, hero); }},
    {"Angel", R"("skillAnimID": 1, "skillAnimTime": 1)", "FallenAngelSkill", "is safe", nullptr,
     [](Engine::Entity hero) {
         AI::TriggerBus::PostTrigger(FallenAngelEvolves,
                                     std::make_shared<FallenAngelEvolve>(FallenAngelEvolve{hero, 1}));
     }},
    {"Any", R"("ranks": ["Rare"], "summonCountRate": 1)", "RandomSummoningSkill", "calls 6", "Knight"},
    {"Level", R"("levelUpNum": 2)", "LevelUpSkill", "rises"},
    {"Strength", R"("buffList": ["2:10:0"], "duringTime": 1)", "PickItemBuffSkill", "is stronger", nullptr,
     [](Engine::Entity) { AI::TriggerBus::PostTrigger(VK_Battle::OnItemGet, 101); }},
};

// Holds the hero's changes between looks. Only Sent clears them, so a test that called LookAt
// alone would go on adding to the old list.
class SpecialSkillTest : public MindTest, public testing::WithParamInterface<Case> {
protected:
    // Notes a change once, at its first sight. A state that lasts over many looks would otherwise
    // fill the text with repeats, and the order of the list is the order in the expected text.
    void Change(const std::string& change) {
        if (std::ranges::find(m_changes, change) == m_changes.end()) m_changes.push_back(change);
    }
    // Turns the hero's present state into words. It is called at every look, so short states are
    // caught even if they are over when the time is up.
    void LookAt(Entity hero) {
        // Lets "shows again" depend on an earlier "hides"; a hero who was never hidden would
        // otherwise be reported as showing again at the first look.
        const auto has = [&](const char* change) { return std::ranges::find(m_changes, change) != m_changes.end(); };
        if (World().Has<VK_Battle::InvisibleTag>(hero))
            Change("hides");
        else if (has("hides"))
            Change("shows again");
        if (World().Has<DizzyingTag>(hero)) Change("is dizzy");
        if (World().Has<VK_Battle::InvincibleTag>(hero)) Change("is safe");
        // Measured from the point (1, -1), with a tolerance of 1, so a small shift doesn't count
        // as a jump.
        if (glm::distance(PlaceOf(hero), Engine::Vector2(1, -1)) > 1) Change("jumps");
        // A threshold, not a comparison with an earlier value: an attack of exactly 200 isn't
        // reported.
        if (Get<VK_Battle::AttributeDataComponent>(hero).atk() > 200) Change("is stronger");
        if (PlayerSelfDatabase::level > 0) Change("rises");
        // Reads only the first kind of soldier in the record, which is enough while a row deals
        // with one kind.
        if (const auto& kinds = PlayerSelfDatabase::soldiers; !kinds.empty())
            Change("calls " + std::to_string(kinds.begin()->second->num));
    }

    // Everything that comes up within the time, by kinds, and what happens to the hero. Otherwise whether the enemy is
    // hurt.
    std::string Sent(Entity hero, Entity enemy, int milliseconds) {
        // The names are the words of the expected texts. Monsters leave out those with
        // SoldierMonsterTag, which are counted as copies; without that a copy could show up under
        // both words.
        const std::pair<const char*, Engine::Query> kinds[] = {
            {"balls", All<VK_Battle::FireBallComponent>()},
            {"bullets", All<VK_Battle::ShotgunComponent>()},
            {"grounds", All<VK_Battle::TrampleComponent>()},
            {"hands", All<VK_Battle::KrakenHandComponent>()},
            {"fires", All<VK_Battle::FallWarning<VK_Battle::FireRainComponent>>()},
            {"monsters", All<MonsterTag>().None<SoldierMonsterTag>()},
            {"soldiers", All<SoldierTag>()},
            {"copies", All<SoldierMonsterTag>()},
            {"things", All<VK_Battle::ItemComponent>()}};
        // Sorted by name, which gives the text its fixed order. The sets keep bodies that have
        // vanished since, so the counts are of all that were seen and not of those left at the
        // end.
        std::map<std::string, std::unordered_set<Entity>> seen;
        const auto look = [&] {
            for (const auto& [name, query] : kinds)
                for (const Entity body : World().Entities(query)) seen[name].insert(body);
            LookAt(hero);
        };
        look();
        // What stood there at the first look is subtracted later. If two soldiers were present and
        // a third came, the set grows to 3 and the text says "1 soldiers".
        const auto before = seen;
        const int32_t life = Get<HealthComponent>(enemy).current;
        // Drops what the first look noted. A state that still lasts is noted again by the next
        // look, so only one that ended in between gets lost.
        m_changes.clear();
        Run(milliseconds, look);
        std::string text;
        const auto add = [&](const std::string& part) { text += (text.empty() ? "" : ", ") + part; };
        for (const auto& [name, bodies] : seen)
            if (const size_t count = bodies.size() - (before.contains(name) ? before.at(name).size() : 0); count > 0)
                add(std::to_string(count) + " " + name);
        for (const std::string& change : m_changes) add(change);
        // Checked only at the end: soldiers may hide for a while, but any still hidden now add
        // words that no row expects.
        if (!World().IsEmpty(All<SoldierTag, VK_Battle::InvisibleTag>())) add("hidden soldiers");
        // Lost life is reported only when there is nothing else to say, so a skill that sends
        // bullets isn't also said to hurt.
        return text.empty() && Get<HealthComponent>(enemy).current < life ? "hurts" : text;
    }

    std::vector<std::string> m_changes;
};

// Row 1 is the skill under test, put together from the case's class and fields; the rows after it
// serve skills that call another one by id.
TEST_P(SpecialSkillTest, SendsAndChanges) {
    const Case& test = GetParam();
    Write("SkillDataConfig", std::string(R"([
{"class": ")") + test.Class + R"(", "id": 1, )"
                                 + test.Skill + R"(},
{"class": "ShotgunSkill", "id": 2, "effectId": 2, "amount": 1, "amountOneSide": 1, "angle": 20, "speed": 5,
 "distance": 9, "penetration": 1},
{"class": "FireBallOneSkill", "id": 3, "effectId": 2, "amount": 1, "speed": 5, "distance": 9, "penetration": 1},
{"class": "OathOfArcherSkill", "id": 4, "effectId": 2, "boomEffect": 2, "flySpeed": 10}
])");
    Write("ItemInGameDataConfig", R"([
{"id": 101, "effectId": 1, "itemInGameType": "ExpStone"}
])");
    // The occupation goes into the profession field, and the closing quote, brace and bracket
    // follow it, since the raw string ends in the middle of the row.
    if (test.Soldiers)
        Write("SoldierDataConfig", std::string(R"([
{"id": 20001, "rank": "Rare", "effectId": 1, "ai": [3, 4, 5],
 "atk": 100, "hp": 1000, "num": 2, "aiResource": "soldier_ai", "profession": ")")
                                       + test.Soldiers + "\"}\n]");
    const auto camera = Engine::SceneObject::Create("Camera")->AddComponent<Engine::CameraView>();
    const Entity hero = Hero();
    auto order = Order(30001);
    order.bornPos = {5, 0, 0};
    // Much life, because Sent reads the enemy's health after the skill has done its work.
    order.parameter.hpRate = 1000;
    const Entity enemy = Monster(order);
    Mind(hero);
    if (test.Soldiers) {
        Soldier(false, 2);
        auto& account = VK_Base::Data::AccountInfo::GetInstance();
        account.accountSoldierInfos.emplace_back().id = 20001;
        // Comes after the id was added, so that the refreshed details can include this soldier.
        account.RefreshSoldierDetails(true);
        for (const Rank rank : {Rank::Rare, Rank::Default}) VK_Base::InGamingData::SummonRankRateAdd(int32_t(rank), 1);
    }
    Run(200);
    const SkillConfig& skill = *SkillConfig::Get(1);
    skill.executeSkill(hero, -1);
    Run(60);
    // Skills marked isBuffer are only executed; the others are also run once, by their id.
    if (!VK_Base::BattleParts::TraitsOf(skill).isBuffer) AI::AIManager::RunOnceSkill(hero, 1);
    // Must follow the start of the skill, or the event would be posted before the skill could
    // answer it.
    test.Then(hero);
    EXPECT_EQ(Sent(hero, enemy, test.Milliseconds), test.Sends);
}
// The case's name becomes part of the test's name, so it has to be unique and made of letters,
// digits or underscores.
INSTANTIATE_TEST_SUITE_P(, SpecialSkillTest, testing::ValuesIn(s_cases),
                         [](const auto& test) { return test.param.Name; });

using ChainTest = MindTest;

// Three monsters stand in a column, 3 apart. One is marked as fallen, then the hero is dizzied,
// and after each step burn tells who still loses life.
TEST_F(ChainTest, WhoFallsFreesOnlyHimself) {
    Write("SkillDataConfig", R"([
{"class": "DepravitySkill", "id": 1, "effectId": 2, "damageRate": 1, "range": 9}
])");
    const Entity hero = Hero();
    std::vector<Entity> monsters;
    for (const float y : {0.f, 3.f, -3.f}) {
        auto order = Order(30001);
        order.bornPos = {5, y, 0};
        order.parameter.hpRate = y == 0 ? 2000 : 1000;  // the chains begin at the strongest
        monsters.push_back(Monster(order));
    }
    Mind(hero);
    World().Add(hero, AI::SkillAI::FallenAngelComponent{.owner = hero, .killThreeGear = 1});
    Run(200);
    SkillConfig::Get(1)->executeSkill(hero, -1);
    AI::AIManager::RunOnceSkill(hero, 1);
    // Returns the indices of the monsters that lost life within 1.5 s. The first pass only notes
    // their lives, the second waits and compares; both start afresh at each call, so earlier
    // damage doesn't count.
    const auto burn = [&] {
        std::vector<int32_t> lives(monsters.size());
        std::string text;
        for (const bool isOver : {false, true}) {
            if (isOver) Run(1500);
            for (size_t i = 0; i < monsters.size(); ++i) {
                if (!World().Exists(monsters[i])) continue;
                // Stores the present life and yields the one noted before. A fall from 500 to 480
                // at index 2 would add "2"; an unchanged life adds nothing.
                const int32_t before = std::exchange(lives[i], Get<HealthComponent>(monsters[i]).current);
                if (isOver && lives[i] < before) text += std::to_string(i);
            }
        }
        return text;
    };
    EXPECT_EQ(burn(), "012");
    // Marks the monster without touching its health, so a missing "1" below means that it is no
    // longer hurt or is gone.
    World().Add<VK_Battle::HPZeroTag>(monsters[1]);
    EXPECT_EQ(burn(), "02");
    World().Add<DizzyingTag>(hero);
    // Gives the tag time to work before burn notes the lives; damage from these 100 ms would
    // otherwise be counted.
    Run(100);
    EXPECT_EQ(burn(), "");
}

}  // namespace
