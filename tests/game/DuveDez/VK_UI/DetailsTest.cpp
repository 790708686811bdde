/*
 * Opens the description forms for skills, soldiers, heroes and monsters, and reads texts, icons
 * and visibility as the player would see them. Rows are replaced or the account is changed first,
 * then a form is opened, since the expectations are about what it shows from then on. Clicks go
 * through the same player object, and some time passes after those that close a form.
 */
#include "game/DuveDez/Config/Units/HeroConfig.h"
#include "game/DuveDez/Config/Units/MonsterConfig.h"
#include "game/DuveDez/Config/Units/SoldierConfig.h"
#include "game/DuveDez/VK_UI/Details/SkillDesUIForm.h"
#include "game/DuveDez/VK_UI/Details/UnitDescriptions.h"
#include "tests/game/DuveDez/VK_UI/FormFixture.h"

using namespace VK_UI;
using testing::ElementsAre;
using VK_Base::Data::AccountInfo;

namespace {

class DetailsTest : public FormTest {
protected:
    // Gives the names in the order of the icons and marks the locked ones, so a test can check
    // names and locks from one list.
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

TEST_F(DetailsTest, ASkillTellsWhatItHas) {
    Replace(
        "SkillDataConfig",
        {R"({"class": "CommonAttackSkill", "id": 1, "level": 2, "skillType": "passive", "cd": 1.5, "damageRate": 2})",
         R"({"class": "CommonAttackSkill", "id": 2, "showAttribute": true})"});
    // The path starts at the form itself, so a node of the same name in another form isn't read by
    // mistake.
    const auto text = [&](const char* node) { return Player.Text(std::string("SkillDesUIForm(Clone)/") + node); };
    Open<SkillDesUIForm>(UIScene::OutSide, Boxed(SkillConfig::Get(1)));
    EXPECT_EQ(text("m_leveltext"), "(2级)");
    EXPECT_EQ(text("m_typetext"), "被动");
    EXPECT_EQ(text("m_cdtime"), "1.5秒");
    EXPECT_EQ(text("m_Num1"), "2");
    EXPECT_EQ(text("m_Num8"), "/");
    EXPECT_FALSE(Player.IsActive("m_db3"));
    EXPECT_TRUE(Player.Click("m_ShutBtn"));
    Pass(4);

    // A new star brings one.
    const StarConfig& star = *DataConfig::Get<StarDataConfig>().values[3];
    // Skill 2 has no cd in its row, so its text is a slash where skill 1 showed 1.5 seconds.
    Open<SkillDesUIForm>(UIScene::OutSide, SkillDesUIForm::SkillUpData{SkillConfig::Get(2), &star, true});
    EXPECT_EQ(text("m_cdtime"), "/");
    EXPECT_EQ(text("m_StarLevel"), std::to_string(star.level));
    EXPECT_TRUE(Player.IsActive("m_upText"));
    EXPECT_FALSE(Player.IsActive("m_db2"));
}

TEST_F(DetailsTest, ASoldierIsDescribedAsThePlayerHasHim) {
    const SoldierConfig& wardens = *SoldierConfig::Get(20001);
    const auto describe = [&] {
        // Closes the earlier form and lets a moment pass, so that the texts come from a form
        // opened after the account changed.
        VKUIManager::CloseAllUI();
        Pass(0.1);
        Open<SoldierDesUIForm>(UIScene::OutSide, Boxed(&wardens));
    };
    describe();
    EXPECT_EQ(Player.Text("m_starNum"), "0");
    // The player doesn't own this soldier yet, so the form falls back to the attack in the table,
    // no stars and a locked second skill.
    EXPECT_EQ(Player.Text("m_Attribute/m_atk"), "攻击:" + std::to_string(wardens.atk));
    const std::vector<std::string> names = Skills();
    ASSERT_EQ(names.size(), 2u);
    EXPECT_TRUE(names[1].ends_with(" (locked)"));

    auto& owned = AccountInfo::GetInstance().accountSoldierInfos.emplace_back();
    owned.id = wardens.id;
    owned.star = 25;
    // The details are worked out from the list of owned soldiers, so this has to follow the new
    // entry and precede the search for its detail.
    AccountInfo::GetInstance().RefreshSoldierDetails(true);
    const auto detail = AccountInfo::GetInstance().FindSoldierDetail(wardens.id);
    // A value set by hand shows that the form now reads the player's detail and not the table. The
    // text is compared with realAtk(), which the form shows in place of the plain atk.
    detail->atk = 77;
    describe();
    EXPECT_EQ(Player.Text("m_Attribute/m_atk"), "攻击:" + std::to_string(detail->realAtk()));
    EXPECT_FALSE(Skills()[1].ends_with(" (locked)"));
    std::vector<float> stars;
    for (const char* slot : {"Star1", "Star2", "Star3", "Star4"})
        stars.push_back(Player.Fill(std::string("m_StarUIItem/") + slot + "/starProgress"));
    // Ten stars fill a slot: 25 fill two, half of the third and none of the fourth.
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
    // The callback counts instead of setting a flag, so a click that reached it twice would be
    // noticed.
    const auto open = [&](bool isActive) {
        Open<HeroDesUIForm>(UIScene::OutSide, TempleEntry{Boxed(hero), isActive, [&] { ++activated; }});
    };
    open(false);
    EXPECT_THAT(Player.Text("m_Attribute/m_reborn"), testing::StartsWith("试炼攻击:"));
    EXPECT_TRUE(Player.Click("m_ActiveBtn"));
    Pass(4);
    // One click both calls back and closes the form, which is gone once the time has passed.
    EXPECT_EQ(activated, 1);
    EXPECT_FALSE(VKUIManager::Has<HeroDesUIForm>());
    // For a hero who is already active the area with the button is hidden and a text stands in its
    // place.
    open(true);
    EXPECT_FALSE(Player.IsActive("m_TempleArea"));
    EXPECT_TRUE(Player.IsActive("m_YesActiviText"));
}

TEST_F(DetailsTest, AMonsterShowsTheSkillsThatItHas) {
    // Skill 77 isn't in the table. The form leaves it out and shows the other two, and the log
    // names both the skill and the monster that asked for it.
    Replace("MonsterDataConfig",
            {R"({"id": 40001, "Name": "MonsterConfig_Name_40001", "skill": [200011, 77, 200021]})"});
    Open<MonsterDesUIForm>(UIScene::OutSide, Boxed(MonsterConfig::Get(40001)));
    EXPECT_EQ(Player.Text("m_name"), "泥团子");
    EXPECT_EQ(Skills().size(), 2u);
    EXPECT_THAT(Logged.Take(), testing::Contains(testing::HasSubstr("技能不存在: 77 在怪物配置 40001")));
}
