/*
 * Checks that an account adds up attributes correctly from what the server sends and what the
 * tables say. The fixture writes small tables, then makes a fresh account; static functions each
 * feed it one part, such as heroes, equipment or talents, and Attack reads the resulting totals of
 * one hero and one soldier. The table numbers are chosen so that a missing or doubled source shows
 * in the sum. The account is a single shared instance and some of its input lies in static state,
 * so it is recreated before and after a test.
 */
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/HeroState.h"
#include "game/Account/State/TempleState.h"
#include "game/Battle/InGamingData.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/Tables/Messages/OpEquipment.h"
#include "game/Tables/Messages/OpHero.h"
#include "game/Tables/Messages/OpItem.h"
#include "game/Tables/Messages/OpRelic.h"
#include "game/Tables/Messages/OpSoldier.h"
#include "game/Tables/Messages/S2CBuildLevelUp.h"
#include "game/Tables/Messages/S2CGetEquipments.h"
#include "game/Tables/Messages/S2CGetHeroes.h"
#include "game/Tables/Messages/S2CGetItems.h"
#include "game/Tables/Messages/S2CGetRelic.h"
#include "game/Tables/Messages/S2CGetRole.h"
#include "game/Tables/Messages/S2CGetSoldiers.h"
#include "tests/game/Tables/Config/TableFixture.h"

using VK_Base::Data::AccountInfo;

namespace {

constexpr uint32_t Hero = 10001, Soldier = 20001;

// An entry lists its id, the attribute, the value and the target. M is the message type, since
// equipment and relics are filled through the same calls.
template <class M>
std::shared_ptr<M> Piece(uint64_t onlyId, uint32_t id,
                         std::vector<std::tuple<uint32_t, uint32_t, double, uint32_t>> entries) {
    auto piece = std::make_shared<M>();
    piece->SetId(id);
    piece->SetOnlyId(onlyId);
    for (const auto& [entryId, attribute, value, target] : entries) {
        auto entry = std::make_shared<Msg::EquipmentEntry>();
        auto values = std::make_shared<Msg::EquipAttribute>();
        entry->SetEntryId(entryId);
        values->SetAttributeId(attribute);
        values->SetValue(value);
        values->SetActionObj(target);
        entry->EquipAttributes().push_back(values);
        piece->Entry().push_back(entry);
    }
    return piece;
}

class AccountTest : public TableTest {
protected:
    void SetUp() override {
        TableTest::SetUp();
        Write("HeroDataConfig", R"([
{"id": 10001, "profession": "Knight", "atk": 100, "hp": 1000, "attributeAdd": ["2:10"]}
])");
        Write("SoldierDataConfig", R"([
{"id": 20001, "rank": "Rare", "profession": "Archer", "atk": 10, "hp": 100}
])");
        Write("StarDataConfig", R"([
{"id": 1, "soldier": 20001, "level": 5, "attribute_all": ["1:7:5"]}
])");
        Write("SoulSealDataConfig", R"([
{"id": 1, "rank": "Rare", "level": 1, "attribute_all": ["1:3:0", "1:4:1"]}
])");
        Write("EquipmentDataConfig", R"([
{"id": 30001, "equipment": "WeaponEquip"}
])");
        Write("RelicEquipmentDataConfig", R"([
{"id": 80001, "equipment": "GuanEquip"}
])");
        // Rows 7, 8 and 9 are reached through the entry ids of the weapon and the relic below.
        // Their param1 values come back in the results: tag 3 as Archer, 55 as luck, 77 as a
        // skill.
        Write("EquipmentEffectDataConfig", R"([
{"id": 7, "type": "eAddWeightByTag", "param1": [3]},
{"id": 8, "type": "eGetLuck", "param1": [55]},
{"id": 9, "type": "eGetHero", "param1": [77]}
])");
        Write("EquipmentMythDataConfig", R"([
{"id": 15, "baseatt": ["0:1:500:0"]}
])");
        Write("MainLevelDataConfig", R"([
{"id": 1, "attribute_all": ["1:1:5"]},
{"id": 2, "attribute_all": ["1:2:5"]},
{"id": 15, "attribute_all": ["1:15:5"]}
])");
        // This potential counts only once the talents are active: its 40 is missing from a total
        // made from role and heroes alone.
        Write("PotentialDataConfig", R"([
{"id": 1, "soldierid": 10001, "potentialnum": 1, "hero_type": 20}
])");
        Write("PotentialGroupDataConfig", R"([
{"id": 900, "rank": "Legend", "attribute": ["1:40:21"]}
])");
        Write("ParamDataConfig", R"([
{"id": 188, "param": "1:0:2:0:40,1:1:4:0:40"}
])");
        Write("TalentNewDataConfig", R"([
{"id": 20, "talent": ["17:1:9:0", "5:3", "19:40"]},
{"id": 200, "talent": ["0:1"]}
])");
        // The new account comes after the tables, so that it starts with the rows written above.
        AccountInfo::RecreateInstance();
    }
    void TearDown() override {
        AccountInfo::RecreateInstance();
        VK_Base::InGamingData::mMonsterAddLevel = 0;
        TableTest::TearDown();
    }

    AccountInfo& Account = AccountInfo::GetInstance();

    // The instance is asked for anew at each call, because RecreateInstance puts another one in
    // its place between the steps of a test.
    static AccountInfo& Now() { return AccountInfo::GetInstance(); }
    static void Role() {
        Msg::S2CGetRole reply;
        const auto role = std::make_shared<Msg::Role>();
        role->SetHeroId(Hero);
        role->SetMainLevel(1);
        reply.SetRoleInfo(role);
        Now().InitRoleInfo(reply);
    }
    // The ids 501 and 601 tie the hero to the weapon and the relic made further down. Either side
    // may arrive first, so the link must work in both directions.
    static std::shared_ptr<Msg::Hero> MakeHero() {
        const auto hero = std::make_shared<Msg::Hero>();
        hero->SetId(Hero);
        hero->EquipOnlyIds() = {501};
        hero->RelicOnlyIds() = {601};
        const auto potential = std::make_shared<Msg::PotentialInfo>();
        potential->SetCurConfigId(900);
        hero->Potentials().push_back(potential);
        return hero;
    }
    static void Heroes() {
        Msg::S2CGetHeroes reply;
        reply.Heroes().push_back(MakeHero());
        Now().InitHeroInfos(reply);
    }
    // Star 5 picks the star row with level 5, and soul level 1 the seal row for the soldier's
    // rank, Rare.
    static void Soldiers() {
        Msg::S2CGetSoldiers reply;
        const auto soldier = std::make_shared<Msg::Soldier>();
        soldier->SetId(Soldier);
        soldier->SetStar(5);
        soldier->SetSoulLv(1);
        reply.Soldiers().push_back(soldier);
        Now().InitSoldierInfos(reply);
    }
    static void Equipment() {
        Msg::S2CGetEquipments reply;
        reply.Equips().push_back(Piece<Msg::Equipment>(501, 30001, {{0, 1, 300, 0}, {7, 1, 2, 0}, {9, 1, 0, 0}}));
        Now().InitEquipmentInfos(reply);
    }
    // The 30 is meant for target 4 and reaches the soldier, not the hero who wears the relic. The
    // weapon's 300, with target 0, goes to the hero.
    static void Relics() {
        Msg::S2CGetRelic reply;
        reply.Relics().push_back(Piece<Msg::Relic>(601, 80001, {{0, 1, 30, 4}, {8, 1, 0, 0}}));
        Now().InitRelicEquipmentInfos(reply);
    }
    // The list is stored first, because the activation takes no arguments. Temple and LineUp work
    // in the same way: fill the static state, then tell the account.
    static void Talents() {
        VK_UI::TalentNewUIFormState::mActTalentIds = {20, 200};
        Now().TalentNewActivation();
    }
    static void Temple() {
        const auto temple = std::make_shared<Msg::S2CGetTempleInfo>();
        temple->ConfigId() = {Hero};
        VK_UI::TempleUIFormState::mTempleInfo = temple;
        Now().LoadGlobalProperties();
    }
    static void LineUp() {
        const auto lineUp = std::make_shared<Msg::LineupBaseInfo>();
        lineUp->SetHeroId(Hero);
        VK_UI::LineUpNewUIFormState::mLineupBaseInfo = {lineUp};
        VK_UI::LineUpNewUIFormState::mCurrentID = 1;
        Now().LoadLineupLv();
    }
    // -1 stands for a missing hero or soldier, so that it can't be mistaken for an attack of 0.
    static std::pair<int32_t, int32_t> Attack() {
        const auto hero = Now().FindHeroDetail(Hero);
        const auto soldier = Now().FindSoldierDetail(Soldier);
        return {hero ? hero->battleInitAtk() : -1, soldier ? soldier->battleInitAtk() : -1};
    }
};

TEST_F(AccountTest, TotalsAreTheSameInWhateverOrderTheServerTells) {
    // The hero: base 100, city 1, star 7, soul mark 3, weapon 300, potential 40, talent 9. The soldier: base 10, city
    // 1, star 7, soul mark 4, relic 30. Both get half as much again, from the temple and the line-up.
    const std::pair<int32_t, int32_t> expected(460 * 3 / 2, 52 * 3 / 2);
    std::vector<void (*)()> parts = {&Role, &Heroes, &Soldiers, &Equipment, &Relics, &Talents, &Temple, &LineUp};
    // Rotating by one before each round gives eight orders, in which each part comes first once
    // and last once. A part that needs another to be there already would fail in at least one of
    // them.
    for (size_t order = 0; order < parts.size(); ++order) {
        AccountInfo::RecreateInstance();
        std::ranges::rotate(parts, parts.begin() + 1);
        for (const auto part : parts) part();
        Now().RefreshHeroHunYinAttribute();
        EXPECT_EQ(Attack(), expected) << order;
        EXPECT_EQ(Now().FindHeroDetail(Hero)->skill, std::vector<int32_t>{77}) << order;
        // Refreshing again without new data must rebuild the same totals, not add the sources a
        // second time.
        Now().RefreshHeroDetails(false);
        Now().RefreshSoldierDetails(false);
        EXPECT_EQ(Attack(), expected) << order;
    }
    const auto hero = Now().FindHeroDetail(Hero);
    EXPECT_EQ(hero->weightUpCard, (Engine::OrderedMap<SelectCardTag, float>{{SelectCardTag::Archer, 2.0f}}));
    EXPECT_EQ(hero->startInvokeLuck, std::vector<int32_t>{55});
    EXPECT_FLOAT_EQ(hero->TalentAttribute->talentAddBossDamageRate, 0.4f);
    EXPECT_EQ(Now().mTalentArcanaData->mRareEquipment, 3);
    EXPECT_EQ(Now().mTalentArcanaData->mCityCoin, 1440);

    // A relic that changes alone neither doubles nor drops what the equipment gives.
    Relics();
    EXPECT_EQ(hero->weightUpCard.at(SelectCardTag::Archer), 2.0f);
    EXPECT_EQ(hero->startInvokeLuck, std::vector<int32_t>{55});
}

TEST_F(AccountTest, TheNextPlayerHasNothingOfTheLastOne) {
    for (const auto part : {&Role, &Heroes, &Talents, &Temple, &LineUp}) part();
    VK_Base::InGamingData::msHaveRechrgeCode = true;
    // Without soldiers and equipment the sum is base 100, city 1, potential 40 and talent 9, that
    // is 150, and with the half on top 225.
    EXPECT_EQ(Attack().first, 150 * 3 / 2);
    AccountInfo::RecreateInstance();
    Role();
    Heroes();
    // What is left is base 100 and city 1. Talents, temple and line-up of the last player, and the
    // potential that hangs on the talents, must not show.
    EXPECT_EQ(Attack().first, 101);
    EXPECT_FALSE(VK_Base::InGamingData::msHaveRechrgeCode);
}

TEST_F(AccountTest, ChangesReachTheTotals) {
    for (const auto part : {&Role, &Heroes, &Soldiers, &Equipment, &Relics, &Talents}) part();
    Msg::OpEquipment weapon;
    weapon.Update().push_back(Piece<Msg::Equipment>(501, 30001, {{0, 1, 200, 0}}));
    Now().ChangeEquipmentInfos(weapon);
    // The weapon falls from 300 to 200, so the sum is 100 + 1 + 7 + 3 + 200 + 40 + 9. Temple and
    // line-up aren't loaded here, hence no half on top.
    EXPECT_EQ(Attack().first, 360);

    Msg::S2CBuildLevelUp city;
    city.SetBuildId(0);
    city.SetLv(2);
    Now().ChangeBuildLevel(city);
    // City level 2 gives 2 instead of 1, to the hero and to the soldier alike.
    EXPECT_EQ(Attack(), std::pair(361, 53));

    // In a wave against monsters of level 15, the last one, a weak weapon and a low city count as of that level.
    for (const int32_t level : {15, 40}) {
        VK_Base::InGamingData::mMonsterAddLevel = level;
        Now().ActiveEquipmentAttribute();
        Now().ActiveMainCityAttribute();
        // The weapon counts as 500 instead of 200 and the city as 15 instead of 2, so 300 and 13
        // are added. Level 40 is beyond the last row and falls back to 15.
        EXPECT_EQ(Attack().first, 361 + 300 + 13) << level;
    }
    VK_Base::InGamingData::mMonsterAddLevel = 0;

    Msg::OpHero unknown;
    unknown.Insert().push_back(std::make_shared<Msg::Hero>());
    unknown.Insert().front()->SetId(10999);
    unknown.Update().push_back(MakeHero());
    unknown.Update().front()->RelicOnlyIds().clear();
    Now().HeroInfoChange(unknown);
    // The known hero is updated in the same message. The relic it loses had helped only the
    // soldier, and the raise from the wave is gone, so its attack is back at 361.
    EXPECT_EQ(Attack().first, 361) << "a hero without a table row disturbs no other";
    // An empty relic list from the server is kept as six places holding 0, not as an empty vector.
    EXPECT_EQ(Now().accountHeroInfos.back().relicEquips, std::vector<uint64_t>(6));
}

TEST_F(AccountTest, ABattleKeepsTheNumbersItBeganWith) {
    for (const auto part : {&Role, &Heroes, &Soldiers}) part();
    const auto before = Now().FindSoldierDetail(Soldier);
    before->OnInitBossMap(std::make_shared<VK_Base::Data::ExtraAttribute>());
    const MapConfig map;
    // A map that is set means a battle is running: the reply from the server then leaves the
    // soldier's details as the same object. The pointer refers to a local variable and has to be
    // cleared before the test ends.
    VK_Base::InGamingData::mapConfig = &map;
    Soldiers();
    EXPECT_EQ(Now().FindSoldierDetail(Soldier), before);
    // Passing true rebuilds the details even during the battle. The new object must take over the
    // extra attributes collected by the old one.
    Now().RefreshSoldierDetails(true);
    VK_Base::InGamingData::mapConfig = nullptr;
    EXPECT_NE(Now().FindSoldierDetail(Soldier), before);
    EXPECT_EQ(Now().FindSoldierDetail(Soldier)->mBattleExtraAttributeList, before->mBattleExtraAttributeList);
}

TEST_F(AccountTest, ItemsFollowTheirChanges) {
    const auto item = [](uint32_t id, uint32_t count) {
        auto made = std::make_shared<Msg::Item>();
        made->SetId(id);
        made->SetNum(count);
        return made;
    };
    EXPECT_EQ(AccountInfo::GetItemCount(5), 0);
    Msg::S2CGetItems all;
    // Item 5 is listed twice, and the first count, 10, stays.
    all.Items() = {item(5, 10), item(5, 99), item(6, 1)};
    Now().InitItems(all);
    Msg::OpItem change;
    change.Insert() = {item(5, 50), item(7, 2)};
    change.Update() = {item(6, 4), item(8, 1)};
    change.Delete() = {8, 9};
    Now().ChangeItems(change);
    // Inserting an item that is already there changes nothing, so 5 keeps its 10 and not 50.
    // Update sets 6 to 4. Item 8 is updated and deleted in the same message and must not remain,
    // and deleting the unknown 9 does no harm.
    EXPECT_EQ(*Now().accountItems, (Engine::OrderedMap<int32_t, int32_t>{{5, 10}, {6, 4}, {7, 2}}));
    EXPECT_TRUE(Now().CanAfford({{5, 10}, {6, 4}}));
    EXPECT_FALSE(Now().CanAfford({{5, 11}}));
    // An item the account doesn't hold can't be paid with, even when none of it is asked for. An
    // empty price can always be paid.
    EXPECT_FALSE(Now().CanAfford({{99, 0}}));
    EXPECT_TRUE(Now().CanAfford({}));
}

}  // namespace
