/*
 * Opens the description forms for skills, soldiers, heroes and monsters, the summary of bonuses
 * and the sale of equipment, and reads what they show. Each test first puts config rows or owned
 * things into the shared AccountInfo, then opens a form and looks up its nodes by name through
 * Player. The account has to be filled before the form opens, and where a test opens a form twice,
 * the earlier one is closed and given time to go.
 */
#include "game/Screens/Details/DetailUIForm.h"
#include "game/Screens/Details/EquipSaleUIItem.h"
#include "game/Screens/Details/SkillDesUIForm.h"
#include "game/Screens/Details/UnitDescriptions.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/MonsterConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "tests/game/Screens/FormFixture.h"

using namespace VK_UI;
using testing::ElementsAre;
using VK_Base::Data::AccountInfo, VK_Base::Data::SoldierInfo;

namespace {

// Adds to the form fixture a way to read a list of skill icons as plain strings.
class DetailsTest : public FormTest {
protected:
    // Gives the names in the order in which the icons are found below the list node, with "
    // (locked)" after those whose m_Aidlock is active. Tests can so check number and lock
    // together.
    std::vector<std::string> Skills(const std::string& list = "m_Content") {
        std::vector<std::string> names;
        for (const auto& item : Player.Node(list)->GetComponentsInChildren<SkillIconUIItem>()) {
            const auto& icon = item->Object();
            names.push_back(icon.FindAnywhere("m_skillname")->GetComponent<Engine::Text>()->GetText()
                            + (icon.FindAnywhere("m_Aidlock")->IsActiveSelf() ? " (locked)" : ""));
        }
        return names;
    }
};

}  // namespace

// Fields that the config leaves out matter as much as those it has: skill 1 has no value for
// m_Num8 and skill 2 no cooldown, and both places show "/".
TEST_F(DetailsTest, ASkillTellsWhatItHas) {
    Replace(
        "SkillDataConfig",
        {R"({"class": "CommonAttackSkill", "id": 1, "level": 2, "skillType": "passive", "cd": 1.5, "damageRate": 2})",
         R"({"class": "CommonAttackSkill", "id": 2, "showAttribute": true})"});
    // The path begins with the form's own clone, so a node of the same name in another form isn't
    // read by mistake.
    const auto text = [&](const char* node) { return Player.Text(std::string("SkillDesUIForm(Clone)/") + node); };
    Open<SkillDesUIForm>(UIScene::OutSide, Boxed(SkillConfig::Get(1)));
    EXPECT_EQ(text("m_leveltext"), "(2级)");
    EXPECT_EQ(text("m_typetext"), "被动");
    EXPECT_EQ(text("m_cdtime"), "1.5秒");
    EXPECT_EQ(text("m_Num1"), "2");
    EXPECT_EQ(text("m_Num8"), "/");
    EXPECT_FALSE(Player.IsActive("m_db3"));
    EXPECT_TRUE(Player.Click("m_ShutBtn"));
    // Time for the form to go before the same one is opened again under the same name.
    Pass(4);

    // A new star brings one.
    const StarConfig& star = *DataConfig::Get<StarDataConfig>().values[3];
    // The same form takes either a boxed skill or this bundle of skill and star. With the bundle
    // it also shows the star's level and m_upText.
    Open<SkillDesUIForm>(UIScene::OutSide, SkillDesUIForm::SkillUpData{SkillConfig::Get(2), &star, true});
    EXPECT_EQ(text("m_cdtime"), "/");
    EXPECT_EQ(text("m_StarLevel"), std::to_string(star.level));
    EXPECT_TRUE(Player.IsActive("m_upText"));
    EXPECT_FALSE(Player.IsActive("m_db2"));
}

TEST_F(DetailsTest, ASoldierIsDescribedAsThePlayerHasHim) {
    const SoldierConfig& wardens = *SoldierConfig::Get(20001);
    // Closes what is open and lets a moment pass, so that the node names below lead to the new
    // form and not to the one before.
    const auto describe = [&] {
        VKUIManager::CloseAllUI();
        Pass(0.1);
        Open<SoldierDesUIForm>(UIScene::OutSide, Boxed(&wardens));
    };
    // He isn't owned yet: no stars, the attack straight from the config, and the second skill
    // locked.
    describe();
    EXPECT_EQ(Player.Text("m_starNum"), "0");
    EXPECT_EQ(Player.Text("m_Attribute/m_atk"), "攻击: " + std::to_string(wardens.atk));
    const std::vector<std::string> names = Skills();
    ASSERT_EQ(names.size(), 2u);
    EXPECT_TRUE(names[1].ends_with(" (locked)"));

    auto& owned = AccountInfo::GetInstance().accountSoldierInfos.emplace_back();
    owned.id = wardens.id;
    owned.star = 25;
    // The details have to be built from the owned soldiers before one can be found and changed. A
    // refresh after the changes below could put computed values in their place.
    AccountInfo::GetInstance().RefreshSoldierDetails(true);
    const auto detail = AccountInfo::GetInstance().FindSoldierDetail(wardens.id);
    detail->atk = 77;
    detail->sp = 7;
    // 7 * 1.14 = 7.98, which the form shows as 8.
    detail->TalentAttribute->moveSpeed = 0.14f;
    describe();
    EXPECT_EQ(Player.Text("m_Attribute/m_atk"), "攻击: " + std::to_string(detail->realAtk()));
    EXPECT_EQ(Player.Text("m_Attribute/m_speed"), "移动速度: 8");
    EXPECT_FALSE(Skills()[1].ends_with(" (locked)"));
    std::vector<float> stars;
    // 25 stars over slots of ten: the first two are full, the third is half full with 5 of 10, the
    // fourth is empty.
    for (const char* slot : {"Star1", "Star2", "Star3", "Star4"})
        stars.push_back(Player.Fill(std::string("m_StarUIItem/") + slot + "/starProgress"));
    EXPECT_THAT(stars, ElementsAre(1, 1, 0.5f, 0));

    EXPECT_TRUE(Player.Click("m_attrdes"));
    EXPECT_TRUE(Player.IsActive("m_Attribute"));
    EXPECT_TRUE(Player.Click("m_CloseAttbriute"));
    EXPECT_FALSE(Player.IsActive("m_Attribute"));
}

TEST_F(DetailsTest, AHeroIsPutIntoTheTempleFromHisDescription) {
    const HeroConfig* hero = HeroConfig::Get(10001);
    AccountInfo::GetInstance().accountHeroInfos.emplace_back().id = hero->id;
    int activated = 0;
    const auto open = [&](bool isActive) {
        // The callback stands in for the request to the temple. It counts its calls and is done at
        // once, so the form can go on to close itself.
        Open<HeroDesUIForm>(UIScene::OutSide, TempleEntry{Boxed(hero), isActive, [&] {
                                                              ++activated;
                                                              return Engine::Task<>::Done();
                                                          }});
    };
    open(false);
    EXPECT_THAT(Player.Text("m_Attribute/m_reborn"), testing::StartsWith("试炼攻击:"));
    EXPECT_TRUE(Player.Click("m_ActiveBtn"));
    // The form closes after the callback's task is done, and that takes a while.
    Pass(4);
    EXPECT_EQ(activated, 1);
    EXPECT_FALSE(VKUIManager::Has<HeroDesUIForm>());
    // A hero who is already in the temple gets a note in place of the area with the button.
    open(true);
    EXPECT_FALSE(Player.IsActive("m_TempleArea"));
    EXPECT_TRUE(Player.IsActive("m_YesActiviText"));
}

TEST_F(DetailsTest, AMonsterShowsTheSkillsThatItHas) {
    // Skill 77 doesn't exist. It is left out of the list and named in the log together with the
    // monster, and the two others are still shown.
    Replace("MonsterDataConfig",
            {R"({"id": 40001, "Name": "MonsterConfig_Name_40001", "skill": [200011, 77, 200021]})"});
    Open<MonsterDesUIForm>(UIScene::OutSide, Boxed(MonsterConfig::Get(40001)));
    EXPECT_EQ(Player.Text("m_name"), "泥团子");
    EXPECT_EQ(Skills().size(), 2u);
    EXPECT_THAT(Logged.Take(), testing::Contains(testing::HasSubstr("技能不存在: 77 在怪物配置 40001")));
}

TEST_F(DetailsTest, BonusesAreAddedUpBySource) {
    // The two attributes of city level 2 come out below as attack and health of the whole army, 4%
    // each.
    Replace("MainLevelDataConfig", {R"({"id": 2, "attribute_all": ["2:4:5", "4:4:5"]})"});
    AccountInfo& account = AccountInfo::GetInstance();
    account.accountRoleInfo.emplace().heroId = 10001;
    account.accountRoleInfo->mainCityLevel = 2;
    // Adds a piece worn by one hero: entry 1 carries the plain attack, and each id in effects gets
    // an entry of its own with the same effect value.
    const auto wear = [&](int32_t hero, double attack, std::vector<int32_t> effects, double effect = 0) {
        auto& piece = account.accountEquipmentInfos.emplace_back();
        piece.id = 30001;
        piece.heroIds = {hero};
        piece.equipmentEntrys.push_back({1, {{1, attack, 0}}});
        for (const int32_t id : effects) piece.equipmentEntrys.push_back({id, {{2, effect, 0}}});
    };
    // Attack: 10.9 + 5 = 15.9, shown as 15, so the fraction is dropped and not rounded. Effect
    // 101: 1.1 + 2.2 = 3.3. The entry with id 0 also has 2.2 and mustn't get into that sum, which
    // would then be 5.5.
    wear(10001, 10.9, {101}, 1.1);
    wear(10001, 5, {101, 0}, 2.2);
    // Worn by another hero than the one in the role info, so its 1000 must not show up.
    wear(10002, 1000, {});
    const auto open = [&](DetailUIForm::ShowType type) {
        VKUIManager::CloseAllUI();
        Pass(0.1);
        Open<DetailUIForm>(UIScene::OutSide, type);
    };
    open(DetailUIForm::ShowType::eAll);
    // ElementsAre wants exactly these texts, so an extra line of bonuses fails too.
    EXPECT_THAT(Player.Texts("m_EquipDetail/m_Equip"), ElementsAre("英雄攻击", "15"));
    EXPECT_THAT(Player.Texts("m_CityDetail/m_City"), ElementsAre("全军攻击", "4%", "全军生命", "4%"));
    EXPECT_FALSE(Player.IsActive("m_RelicDetail"));
    open(DetailUIForm::ShowType::eEquip);
    EXPECT_THAT(Player.Texts("m_EquipEffect"), testing::Contains("攻击 +3.3%"));
    SoldierInfo& wardens = account.accountSoldierInfos.emplace_back();
    wardens.id = 20001;
    wardens.star = 3;
    // His star bonus is read from the details, which don't know the new soldier before this
    // refresh.
    account.RefreshSoldierDetails(true);
    open(DetailUIForm::ShowType::eSoldier);
    EXPECT_FALSE(Player.IsActive("m_EquipDetail") || Player.IsActive("m_CityDetail"));
    EXPECT_THAT(Player.Texts("m_Star"), ElementsAre("篱墙卫士攻击", "15%", "篱墙卫士生命", "15%"));
}

TEST_F(DetailsTest, OnlyWhatIsChosenAndNotWornIsSold) {
    // The prices are far enough apart that a sum tells which pieces are in it. Level adds
    // priceLevel for each level above the first: 30001 costs 100 + 10 = 110 at level 2 and 100 +
    // 10 * 10 = 200 at level 11.
    Replace("EquipmentDataConfig", {R"({"id": 30001, "rank": "Rare", "price": {"1": 100}, "priceLevel": 10})",
                                    R"({"id": 30002, "rank": "Epic", "price": {"1": 1000}})",
                                    R"({"id": 30003, "rank": "Myth", "price": {"1": 5000}})",
                                    R"({"id": 30004, "rank": "Fine", "price": {"1": 10}})"});
    AccountInfo& account = AccountInfo::GetInstance();
    account.accountRoleInfo.emplace().mainCityLevel = 12;
    // Makes a piece with the given number of blank entries and one FitsAll entry after them. The
    // first blank one counts as the base, so entries = 1 falls under m_Entry0Toggle and entries =
    // 2 under m_Entry1Toggle.
    const auto add = [&](int32_t id, int32_t level, size_t entries, std::vector<int32_t> heroes = {}) {
        auto& piece = account.accountEquipmentInfos.emplace_back();
        piece.id = id;
        piece.level = level;
        piece.heroIds = std::move(heroes);
        piece.equipmentEntrys.resize(entries);
        piece.equipmentEntrys.push_back({EntryId::FitsAll, {}});
    };
    add(30001, 2, 1);
    add(30001, 11, 2);
    // The same as the first piece but worn. If it were counted, the first price would be 220 and
    // not 110.
    add(30001, 2, 1, {10001});
    add(30002, 1, 1);
    add(30003, 1, 1);
    Open<EquipSaleUIItem>(UIScene::UIItem);
    // The city is at level 12, so the choice for level 15 isn't offered.
    EXPECT_FALSE(Player.IsActive("m_Toggle15"));
    // Sets one toggle and gives the price that the form shows right after it.
    const auto turn = [&](const char* toggle, bool on) {
        Player.Node(toggle)->GetComponent<Engine::Toggle>()->SetOn(on);
        return Player.Text("m_price");
    };
    // Switches these off first, so that the sums below don't depend on how the form starts.
    for (const char* one : {"m_NormalToggle", "m_FineToggle", "m_EpicToggle", "m_LegendToggle", "m_Entry1Toggle",
                            "m_Entry2Toggle", "m_Entry3Toggle", "m_EntrySkillToggle"})
        turn(one, false);
    turn("m_Entry0Toggle", true);
    EXPECT_EQ(turn("m_RareToggle", true), "110");
    // Adds the piece of level 11 with its second entry: 110 + 200 = 310.
    EXPECT_EQ(turn("m_Entry1Toggle", true), "310");
    EXPECT_EQ(turn("m_EpicToggle", true), "1310");
    // The limit takes the piece of level 11 out again: 1310 - 200 = 1110.
    EXPECT_EQ(turn("m_Toggle10", true), "1110");
    turn("m_Entry0Toggle", false);
    // Without m_Entry0Toggle the pieces for 110 and 1000 come back through their FitsAll entry,
    // and the price is the same as before.
    EXPECT_EQ(turn("m_EntrySkillToggle", true), "1110");
    turn("m_RareToggle", false);
    EXPECT_EQ(turn("m_EpicToggle", false), "0");
    EXPECT_EQ(turn("m_FineToggle", true), "0");
    // It fits the toggles, but the price was worked out without it. The sale has to keep to what
    // the price stood for, which is nothing, so a tip comes and the piece stays.
    add(30004, 1, 1);  // comes when the price shows already
    EXPECT_TRUE(Player.Click("m_SaleBtn"));
    Pass(1);
    EXPECT_EQ(Player.Text("m_TipStr"), "没有符合条件的装备");
}
