/*
 * Plays luck cards and things found in battle against a small fixed army and checks the whole
 * effect of each as one text. Facts turns the hero, a monster, the soldiers, the records of them,
 * skills and several global settings into named numbers. Changes lets the effects settle, writes
 * what differs from the last call and makes the new state the base for the next one. So a card
 * fails also when it changes something it shouldn't. Most kinds of cards are rows of a
 * parameterized test, while those which wait for a level or a wound, or follow each other, have
 * tests of their own.
 */
#include "game/Account/Data/RookieGuideData.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Battle/BattleItems.h"
#include "game/Rules/Bonuses/LuckCards.h"
#include "game/Rules/Bonuses/UnitBonuses.h"
#include "game/Rules/Items/HeroLevels.h"
#include "game/Rules/Life/HpSystem.h"
#include "game/Rules/Life/LifeParts.h"
#include "game/Rules/Managers/Recruits.h"
#include "game/Rules/Managers/SoldierManager.h"
#include "game/Tables/Config/Battle/ItemInGameConfig.h"
#include "game/Tables/Config/Units/MonsterConfig.h"
#include "game/Tables/Skills/HitModifiers.h"
#include "game/Tables/Skills/LifeModifiers.h"
#include "game/World/Records/ItemComponents.h"
#include "game/World/Simulation/RemovalTags.h"
#include "tests/game/Rules/Bonuses/BonusFixture.h"

using namespace VK_Battle;
using Varnok::PlayerSelfDatabase;
using VK_Base::InGamingData, VK_Base::Data::AccountInfo;
using VK_UI::VKTools::InvokeLuck;

namespace {

// A hero who leads three knights of a low rank, a mage and a legendary archer, against a monster.
class LuckCardTest : public BonusTest {
protected:
    // Names for the texts. Each kind which appears in the facts has to be listed here, as NameOf
    // doesn't check for a miss.
    static constexpr std::pair<int32_t, const char*> Kinds[] = {
        {20001, "knights"}, {20002, "archers"}, {20003, "mages"}};

    void SetUp() override {
        BonusTest::SetUp();
        // Three kinds with different ranks and professions, so that a card for one rank or kind
        // can be told from a card for all. The tables are written before the first unit reads
        // them.
        Write("SoldierDataConfig", R"([
{"id": 20001, "profession": "Knight", "rank": "Rare", "effectId": 1, "ai": [3, 4, 5], "hp": 1000, "sp": 2},
{"id": 20002, "profession": "Archer", "rank": "Legend", "effectId": 1, "ai": [3, 4, 5], "hp": 1000, "sp": 2},
{"id": 20003, "profession": "Magician", "rank": "Epic", "effectId": 1, "ai": [3, 4, 5], "hp": 1000, "sp": 2}
])");
        Write("SkillDataConfig", R"([
{"class": "NotedSkill", "id": 1, "runtime": "NotedBuffer"},
{"class": "NotedSkill", "id": 2, "runtime": "NotedBuffer"},
{"class": "NotedSkill", "id": 3, "runtime": "NotedBuffer"}
])");
        // One row for each way in which a thing acts. Row 105 leads on to the luck row 9 below, so
        // a thing can give what a card gives.
        Write("ItemInGameDataConfig", R"([
{"id": 101, "itemInGameType": "ExpStone", "effectId": 2},
{"id": 102, "itemInGameType": "RefreshNum", "addRefreshNum": 3},
{"id": 103, "itemInGameType": "SkillToPlayer", "skillId": 2},
{"id": 104, "itemInGameType": "SkillToSoldier", "param1": 1, "skillId": 3},
{"id": 105, "itemInGameType": "ItemWithLuck", "param1": 9},
{"id": 106, "itemInGameType": "ItemSummonSoldier"}
])");
        Write("LuckDataConfig", R"([
{"id": 9, "luckType": "OnlySkillBuffer", "attribute": ["2:10:0"]}
])");
        // Events have to work before units and the soldier manager come, and TearDown closes both
        // in the opposite order.
        Varnok::EventDispatcher::Initialize();
        m_hero = Hero();
        m_mind = Mind(m_hero);
        Varnok::SoldierManager::Initialize();
        for (const auto& [kind, name] : Kinds) {
            AccountInfo::GetInstance().accountSoldierAttributeDetails.push_back(
                SoldierConfig::Get(kind)->GetSoldierAttributeDetail());
            // Three knights against one archer and one mage: the knights are clearly the most
            // numerous kind, which cards about the largest or smallest group need. Recruits also
            // books them, which the facts compare with the world.
            for (const Entity soldier : Varnok::Recruits::Create(kind, kind == 20001 ? 3 : 1)) Mind(soldier);
        }
        m_monster = Monster(Order(30001));
        // The skill is listed and executed, so both "skill 1" and "use of skill 1" stand at 1
        // before a card replaces it.
        PlayerSelfDatabase::skills = {1};
        SkillConfig::Get(1)->executeSkill(m_hero, -1);
        // Cards which wait for a level count from here, so the next one is 6.
        PlayerSelfDatabase::level = 5;
        Pass(40);
        // Taken after the army has settled, so that its arrival isn't part of the first card's
        // effect.
        m_before = Facts();
    }
    void TearDown() override {
        Varnok::SoldierManager::Exit();
        Varnok::EventDispatcher::Exit();
        BonusTest::TearDown();
    }

    // A name which is missing counts as 0 in Changes, so optional things may simply be left out.
    std::map<std::string, float> Facts() const {
        std::map<std::string, float> facts;
        for (const auto& [name, value] : Of(m_hero)) facts[std::string("hero's ") + name] = value;
        for (const auto& [name, value] : Of(m_monster)) facts[std::string("monster's ") + name] = value;
        // Soldiers with RemoveTag are still in the world but on their way out, so they would make
        // a loss come too late.
        static const auto Soldiers =
            Engine::All<Varnok::SoldierTag, AttributeDataComponent>().None<Varnok::RemoveTag>();
        World().Each(Soldiers, [&](const AttributeDataComponent& soldier) {
            ++facts[NameOf(soldier.id)];
            facts["attack of all"] += soldier.atkFixValue;
        });
        // The booked number is kept apart from the units. Cards have to move both, which is why
        // the expected texts name, for instance, both "mages +2" and "mages booked +2".
        for (const auto& [kind, soldiers] : PlayerSelfDatabase::soldiers) {
            facts[NameOf(kind) + " booked"] = static_cast<float>(soldiers->num);
            facts[NameOf(kind) + " to train"] = static_cast<float>(soldiers->enhancementMaxTime);
        }
        // What soldiers created later will bring along, in contrast to the skills which the hero's
        // mind is using now.
        for (const auto& soldier : AccountInfo::GetInstance().accountSoldierAttributeDetails)
            for (const int32_t skill : soldier->battleSkill)
                ++facts[Engine::Format("new {0} with skill {1}", NameOf(soldier->id), skill)];
        for (const int32_t skill : PlayerSelfDatabase::skills) ++facts[Engine::Format("skill {0}", skill)];
        // Uses are counted from the mind itself, so a skill which is merely listed among the
        // hero's skills doesn't appear here.
        for (const auto& [skill, runtime] : m_mind->mSkillList) ++facts[Engine::Format("use of skill {0}", skill)];
        for (const auto& [rank, rate] : InGamingData::SummonRankRate)
            facts[Engine::Format("{0} summoned", rank)] = static_cast<float>(rate);
        facts["reach"] = VK_Base::BattleItemData::itemPickDis();
        facts["draws"] = static_cast<float>(VK_Base::BattleItemData::refreshTime);
        facts["learning"] = Get<LevelComponent>(m_hero).expRate;
        facts["things"] = static_cast<float>(World().Count(Engine::All<ItemComponent>()));
        facts["drops"] = VK_Base::MonsterAttribute::msNormalBufferAttribute->extraDropRate;
        facts["forced soldiers"] = static_cast<float>(InGamingData::levelUpForceAddSoldier.second);
        for (const auto& [kind, ids] : InGamingData::SoldierEnhancementRemove)
            facts["trainings less"] += static_cast<float>(ids.size());
        for (const auto& [kind, ids] : InGamingData::SoldierEnhancementAdd)
            facts["trainings more"] += static_cast<float>(ids.size());
        // Find gives null when the hero has no such component. The fact is then absent, and its
        // first appearance is written with its full value.
        if (const auto* life = World().Find<VK_Base::PlayerRebornFateComponent>(m_hero))
            facts["next life"] = static_cast<float>(life->maxHp);
        if (const auto* push = World().Find<AllFriendKnockbackConvertToDamageTag>(m_hero))
            facts["damage for pushes"] = push->convertRate;
        if (const auto* push = World().Find<IgnoreKnockbackAfterConvertToDamageTag>(m_hero))
            facts["damage for vain pushes"] = push->convertRate;
        facts["no pushes"] = World().Has<NoKnockbackAfterConvertToDamageTag>(m_hero);
        return facts;
    }
    static std::string NameOf(int32_t kind) {
        // Takes the result without a check, so the kind has to be one of Kinds.
        return std::ranges::find(Kinds, kind, &std::pair<int32_t, const char*>::first)->second;
    }
    // Since the last call.
    std::string Changes() {
        // The soldier manager gets its turn before time passes, so that what it starts is finished
        // when the facts are read.
        Varnok::SoldierManager::Tick();
        Pass(80);
        std::map<std::string, float> now = Facts(), all = now;
        // Joins the names of both states, so that something which has vanished is reported too.
        // Values in this map are not used, just its keys. Being sorted, they fix the order of the
        // text: capitals first, then by alphabet.
        all.insert(m_before.begin(), m_before.end());
        std::string text;
        for (const auto& [name, value] : all) {
            // Reading with [] adds a missing name as 0 to either map, so a new fact becomes "+"
            // and a lost one "-". For example, 1 before and nothing now gives -1.
            const float change = std::round((now[name] - m_before[name]) * 100) / 100;
            if (change != 0)
                text += Engine::Format("{0}{1} {2}{3}", text.empty() ? "" : ", ", name, change > 0 ? "+" : "", change);
        }
        m_before = Facts();
        return text;
    }

    Entity m_hero, m_monster;
    Engine::Ref<Skill::BaseAIData> m_mind;
    std::map<std::string, float> m_before;
};

// One row of the table: the kind of card, what its fields hold, and the text which Changes must
// give.
struct Case {
    LuckType Type;
    // A plain function pointer, so the lambdas in the table can't capture anything.
    void (*Set)(LuckConfig&);
    const char* Changes;
};
std::ostream& operator<<(std::ostream& out, const Case& one) {
    // Lets a failure name the kind of card. Without it the test library would print the bytes of
    // the struct.
    return out << Engine::ToText(one.Type);
}
class EachLuckCardTest : public LuckCardTest, public testing::WithParamInterface<Case> {};

// Each row starts with a new army from SetUp, so the numbers in the table don't depend on each
// other.
TEST_P(EachLuckCardTest, GivesWhatItsKindSays) {
    LuckConfig card;
    card.luckType = GetParam().Type;
    GetParam().Set(card);
    InvokeLuck(card);
    EXPECT_EQ(Changes(), GetParam().Changes);
}
using enum LuckType;
INSTANTIATE_TEST_SUITE_P(
    Kinds, EachLuckCardTest,
    testing::Values(
        Case{Common,
             [](LuckConfig& card) {
                 // Three effects in one card. Target 0 gives the hero 10, the atk of 5 goes to the
                 // three knights of the rank Rare, 3 * 5 = 15, and skill 2 is for knights to come.
                 card.attribute = {{2, 10, 0}};
                 card.enhancementTarget = KillEnhancementType::Rank;
                 card.enhancementTargetRank = Rank::Rare;
                 card.atk = 5;
                 card.skillId = 2;
             },
             "attack of all +15, hero's attack +10, new knights with skill 2 +1"},
        Case{ExpRate, [](LuckConfig& card) { card.param1 = 20; }, "learning +20"},
        Case{ExpRadius, [](LuckConfig& card) { card.param3 = 2; }, "reach +2"},
        Case{SkillUp,
             [](LuckConfig& card) {
                 // The old skill goes and the new one comes, in the hero's list as well as in his
                 // mind. A leftover use of skill 1 would show.
                 card.param1 = 1;
                 card.param2 = 2;
             },
             "skill 1 -1, skill 2 +1, use of skill 1 -1, use of skill 2 +1"},
        Case{SummonRankRate,
             [](LuckConfig& card) {
                 card.param1 = 4;
                 card.param2 = 20;
             },
             "Epic summoned +20"},
        Case{SummonItem,
             [](LuckConfig& card) {
                 card.param1 = 101;
                 card.param2 = 2;
             },
             "things +2"},
        Case{GetSkill, [](LuckConfig& card) { card.param1 = 2; }, "skill 2 +1, use of skill 2 +1"},
        Case{EnhancementTimeUp,
             [](LuckConfig& card) {
                 // Two more trainings for each kind in the list. The mages aren't in it and must
                 // stay as they are.
                 card.param1 = 2;
                 card.param5 = {20001, 20002};
             },
             "archers to train +2, knights to train +2"},
        Case{ChangeMaxSoldierCount, [](LuckConfig& card) { card.param3 = 1.9f; }, "knights +2, knights booked +2"},
        Case{ChangeMaxSoldierCount, [](LuckConfig& card) { card.param3 = 1; }, "knights +1, knights booked +1"},
        Case{LowerDevouring,
             [](LuckConfig& card) {
                 // Three knights and the mage are devoured, the legendary archer stays. Four
                 // soldiers give 4 * 3 = 12 attack and 4 * 5 = 20 percent of 1000 life, so 200.
                 card.param1 = 4;
                 card.param2 = 3;
                 card.param3 = 5;
             },
             "hero's attack +12, hero's life +200, hero's limit +200, knights -3, knights booked -3, mages -1, mages "
             "booked -1"},
        Case{ChangeAllSoldierToMax, [](LuckConfig&) {},
             "archers -1, archers booked -1, knights +2, knights booked +2, mages -1, mages booked -1"},
        Case{HeroRevive, [](LuckConfig& card) { card.param1 = 50; }, "next life +50"},
        Case{AllFriendKnockbackConvertToDamage, [](LuckConfig& card) { card.param3 = 2; },
             "damage for pushes +2, no pushes +1"},
        Case{AllFriendKnockbackAddDamage, [](LuckConfig& card) { card.param3 = 2; }, "damage for pushes +2"},
        Case{OnlySkillBuffer, [](LuckConfig& card) { card.bufferSkillID = 2; }, "use of skill 2 +1"},
        Case{AllFriendNoKnockbackConvertToDamage, [](LuckConfig& card) { card.param3 = 2; },
             "damage for vain pushes +2"},
        Case{SoldierAddSkill,
             [](LuckConfig& card) {
                 // Skill 2 is named twice, and 77 has no row in the table. New archers still get
                 // skill 2 just once and nothing else.
                 card.param7 = {2, 77, 2};
                 card.param5 = {20002};
             },
             "new archers with skill 2 +1"},
        Case{EnhanceMonsterIncreaseDropsCount,
             [](LuckConfig& card) {
                 // The monster is on the field already and must gain as well, not only those to
                 // come. The 40 shows up as 0.4 in the rate of drops.
                 card.param5 = {1, 3};
                 card.param7 = {30, 50, 1.5f, 40, 0};
             },
             "drops +0.4, monster's attack +30, monster's life +250, monster's limit +250"},
        Case{CreateSoldier,
             [](LuckConfig& card) {
                 // Two mages come, and the 0 in the list brings nobody.
                 card.param1 = 2;
                 card.param5 = {20003, 0};
             },
             "mages +2, mages booked +2"},
        Case{ChangeSoldierToMin, [](LuckConfig&) {}, "knights -3, knights booked -3, mages +3, mages booked +3"},
        Case{SoldierAddSummon, [](LuckConfig& card) { card.param1 = 1; },
             "archers +1, archers booked +1, knights +1, knights booked +1, mages +1, mages booked +1"},
        Case{SoldierAddRateSummon, [](LuckConfig& card) { card.param1 = 2; },
             "archers +2, archers booked +2, knights +6, knights booked +6, mages +2, mages booked +2"},
        Case{AddSoldierByLevel, [](LuckConfig& card) { card.param2 = 3; }, "forced soldiers +3"},
        Case{CreateSoldierChangeEnhancement,
             [](LuckConfig& card) {
                 // One mage comes at once. The two ids in param5 are counted as trainings removed,
                 // the one in param7 as added.
                 card.param1 = 20003;
                 card.param2 = 1;
                 card.param5 = {1, 2};
                 card.param7 = {3};
             },
             "mages +1, mages booked +1, trainings less +2, trainings more +1"}));

// Events of a battle royale make monsters stronger, too.
TEST_F(LuckCardTest, MonstersWhoCameStrongerArentMadeSoAgain) {
    // This is shared state of the battle, so it has to be raised before the monster is created: he
    // is then born with the bonus.
    auto& total = *VK_Base::MonsterAttribute::msNormalBufferAttribute;
    total.percentHp = 30;
    total.percentAtk = 20;
    const Entity monster = Monster(Order(30001));
    const auto strength = [&] {
        return std::pair(Get<AttributeDataComponent>(monster).atk(), Get<Varnok::HealthComponent>(monster).limit());
    };
    const auto before = strength();
    // Applies the same total to all monsters on the field. Whoever has it from birth must come out
    // with the same attack and life.
    VK_UI::VKTools::ApplyAllMonstersCurrentAttribute(total, MonsterType::Nomal);
    EXPECT_EQ(strength(), before);
}

TEST_F(LuckCardTest, SoldiersChangeTheirSkills) {
    auto& knight = *AccountInfo::GetInstance().FindSoldierDetail(20001);
    knight.battleSkill = {1};
    // Books skill 1 as given by knights and used by the hero. A replacement has to change this
    // record, the knights to come and the running use.
    InGamingData::currentSoldierSkills = {{SkillConfig::Get(1), SoldierConfig::Get(20001), {m_hero}, true}};
    // What was set up by hand above is the new base and must not appear as an effect of the card.
    m_before = Facts();
    LuckConfig card;
    card.luckType = ReplaceSoldierSkill;
    card.param5 = {20001};
    // A pair from old to new: skill 1 becomes 2 for the kind in param5.
    card.param6 = {{1, 2}};
    InvokeLuck(card);
    EXPECT_EQ(Changes(),
              "new knights with skill 1 -1, new knights with skill 2 +1, use of skill 1 -1, use of skill 2 +1");
    EXPECT_EQ(InGamingData::currentSoldierSkills[0].skill, SkillConfig::Get(2));
    // The card is used again and still names the knights in param5. This time just the knights to
    // come lose skill 2, while the use by the hero goes on.
    card.luckType = SoldierRemoveSkill;
    card.param7 = {2};
    InvokeLuck(card);
    EXPECT_EQ(Changes(), "new knights with skill 2 -1");
}

TEST_F(LuckCardTest, WhatCardsWaitForEndsWithTheBattle) {
    LuckConfig some, more, gift, brittle;
    // Both bring mages again and again: param1 is the number of levels between, param4 how many
    // come. From level 5 on, the first acts at 7 and 9, the second at 8.
    some.luckType = more.luckType = CreateSoldierPlus;
    some.param1 = 2;
    more.param1 = 3;
    some.param2 = more.param2 = 20003;
    some.param4 = 1;
    more.param4 = 10;
    // Acts at one level only: a single thing of row 101 at level 7.
    gift.luckType = AddItemByLevel;
    gift.param1 = 7;
    gift.param2 = 101;
    gift.param3 = 1;
    brittle.luckType = Common;
    // The one card here which acts at once. Its attack must be taken back when the hero is hurt.
    brittle.isRemoveByHeroHurt = true;
    brittle.attribute = {{2, 10, 0}};
    const auto take = [&] {
        for (const LuckConfig* card : {&some, &more, &gift, &brittle}) InvokeLuck(*card);
    };
    // A new level is announced in two ways, as an event with data and as a trigger. Both are sent,
    // so that a card is reached whichever of them it waits for.
    const auto rise = [](int32_t level) {
        const auto data = std::make_shared<VK_Base::HeroLevelUpData>();
        data->level = level;
        AI::TriggerBus::PostEvent("ON_HERO_LEVELUP_InThread", data);
        AI::TriggerBus::PostTrigger(OnHeroLevelUp, level, true);
    };
    take();
    EXPECT_EQ(Changes(), "hero's attack +10");
    // The same 10 has to go again, and the cards which wait for levels must not react to a wound.
    AI::TriggerBus::PostTrigger(OnHurt, m_hero, true);
    EXPECT_EQ(Changes(), "hero's attack -10");
    // Starts with level 6, where nothing is due. At 7 the first card and the thing meet, at 8 the
    // second card brings ten, at 9 only the first is due again.
    const char* levels[] = {"", "mages +1, mages booked +1, things +1", "mages +10, mages booked +10",
                            "mages +1, mages booked +1"};
    for (int32_t level = 6; level <= 9; ++level) {
        rise(level);
        EXPECT_EQ(Changes(), levels[level - 6]) << level;
    }

    take();
    // Called for its side effects: it lets the cards settle. The text was checked the first time.
    Changes();
    Lifetime::EndBattle();
    // Ending the battle may itself change facts, so the base is taken after it. From here on any
    // change would come from a card which still listens.
    m_before = Facts();
    // A level far above those the cards wait for, followed by a wound: neither may wake anything
    // now.
    rise(50);
    AI::TriggerBus::PostTrigger(OnHurt, m_hero, true);
    EXPECT_EQ(Changes(), "");
}

TEST_F(LuckCardTest, ThingsGiveWhatTheirRowsSay) {
    const Entity thing = World().Create();
    // Says which soldiers lie in the thing, two mages. It is passed along with each row, but only
    // 106 makes use of it.
    World().Add(thing, ItemSoldierComponent{20003, 2});
    // The ExpStone changes none of the facts in this way. Skill 3 of row 104 also appears as a use
    // in the hero's mind, and 105 gives the attack of the luck row 9.
    const std::pair<int32_t, const char*> cases[] = {{101, ""},
                                                     {102, "draws +3"},
                                                     {103, "use of skill 2 +1"},
                                                     {104, "use of skill 3 +1"},
                                                     {105, "hero's attack +10"},
                                                     {106, "mages +2, mages booked +2"}};
    for (const auto& [item, changes] : cases) {
        LifeParts::InvokeSimpleItem(item, thing);
        // Changes starts anew with each call, so the effects of earlier things don't add up in the
        // later texts.
        EXPECT_EQ(Changes(), changes) << item;
    }
}

}  // namespace
