/*
 * Measures talents by what they change in the account. The fixture fills the account with a hero
 * and a soldier for each row of the tables, Learn swaps the set of active talents, and Strength
 * flattens the numbers of heroes and soldiers into a list that can be compared with an earlier
 * one. The first test needs no screen: it compares such lists. The other two call Learn before
 * they open the form, then click talents and look at which nodes are active.
 */
#include "engine/UI/Rectangle.h"
#include "game/Account/State/AccountNews.h"
#include "game/Screens/Talents/TalentNewUIForm.h"
#include "game/Tables/Config/Growth/TalentConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/Hero.h"
#include "game/Tables/Messages/S2CGetHeroes.h"
#include "game/Tables/Messages/S2CGetSoldiers.h"
#include "game/Tables/Messages/Soldier.h"
#include "tests/game/Screens/FormFixture.h"

using namespace VK_UI;
using VK_Base::Data::AccountInfo;

namespace {

class TalentTest : public FormTest {
protected:
    // Somebody who has everybody.
    TalentTest() {
        AccountInfo& account = AccountInfo::GetInstance();
        account.accountRoleInfo.emplace().heroId = 10001;
        Msg::S2CGetHeroes heroes;
        for (const auto& row : DataConfig::Get<HeroDataConfig>().values) {
            // Only the id is set; everything else in the message keeps its default.
            heroes.Heroes().push_back(std::make_shared<Msg::Hero>());
            heroes.Heroes().back()->SetId(static_cast<uint32_t>(row->id));
        }
        account.InitHeroInfos(heroes);
        Msg::S2CGetSoldiers soldiers;
        for (const auto& row : DataConfig::Get<SoldierDataConfig>().values) {
            soldiers.Soldiers().push_back(std::make_shared<Msg::Soldier>());
            soldiers.Soldiers().back()->SetId(static_cast<uint32_t>(row->id));
        }
        account.InitSoldierInfos(soldiers);
    }

    static void Learn(std::vector<uint32_t> talents) {
        // Replaces the whole set instead of adding to it, so Learn({}) takes everything back. The
        // ids go in first because TalentNewActivation has no parameter to take them by.
        TalentNewUIFormState::mActTalentIds = std::move(talents);
        AccountInfo::GetInstance().TalentNewActivation();
    }
    // What battles ask about heroes and soldiers.
    static std::vector<float> Strength() {
        std::vector<float> all;
        // Pushes its arguments from left to right, so a number has the same place in each list as
        // long as the units stay the same. The cast lets counts and rates share one vector.
        const auto add = [&](auto... numbers) { (all.push_back(static_cast<float>(numbers)), ...); };
        const auto addUnit = [&](const auto& unit) {
            add(unit.realAtk(), unit.realHp(), unit.realDamageRate(), unit.realDefentrate(), unit.realCriticalRate(),
                unit.realCritDamage(), unit.realMoveSpeed(), unit.realHpRecover(), unit.realSkillCDRate(),
                unit.realBallistiSckillsScale());
        };
        const AccountInfo& account = AccountInfo::GetInstance();
        for (const auto& hero : account.accountHeroAttributeDetails) {
            addUnit(*hero);
            const auto& talents = *hero->TalentAttribute;
            // Skills go in by their number only: one more is noticed, one swapped for another
            // isn't.
            add(hero->skill.size() + hero->extraSkill.size(), hero->realPickUpDis(), hero->realExpRate(),
                hero->realRefreshTime(), hero->realAddRevivePoint(), talents.talentAddBossDamageRate,
                talents.talentRestoreHeroHpRateAtLevelUp, talents.talentAddWeightSSRSoliderRate,
                talents.talentEliteExtraLuck);
        }
        for (const auto& soldier : account.accountSoldierAttributeDetails) {
            addUnit(*soldier);
            add(soldier->realSummonNum(), soldier->realEnhancementMaxTime());
        }
        return all;
    }
};

}  // namespace

TEST_F(TalentTest, EachTalentCanBeReachedAndDoesSomething) {
    const auto& talents = DataConfig::Get<TalentNewDataConfig>().values;
    const auto weak = Strength();
    std::vector<uint32_t> learned;
    // Starts at 1 against an empty list, so that the first round runs at all. Rounds go on until
    // one adds nothing, which lets a talent late in the table open the way to an earlier one.
    for (size_t before = 1; learned.size() != before;) {
        before = learned.size();
        for (const auto& talent : talents) {
            // Learn takes a copy, so learned survives the move in there. What the row before has
            // added counts at once for this one. The loop can end only because IsCanActive refuses
            // what is already learned.
            Learn(learned);
            if (TalentNewUIFormState::IsCanActive(*talent)) learned.push_back(static_cast<uint32_t>(talent->id));
        }
    }
    EXPECT_EQ(learned.size(), talents.size());
    for (const auto& talent : talents) {
        // Each talent alone, without those that lead to it, so that a change can't come from
        // another one.
        Learn({static_cast<uint32_t>(talent->id)});
        EXPECT_NE(Strength(), weak) << talent->Name;
    }
    Learn({});
    EXPECT_EQ(Strength(), weak);
}

TEST_F(TalentTest, TheTreeShowsAllTalentsAndTheirLines) {
    Learn({1});
    const auto form = Open<TalentNewUIForm>(UIScene::OutSide);
    const auto& lines = DataConfig::Get<TalentLineDataConfig>().values;
    for (const auto& talent : DataConfig::Get<TalentNewDataConfig>().values) {
        const auto node = form->Object().FindAnywhere("m_talent" + std::to_string(talent->id));
        // ASSERT and not EXPECT, as the next line goes through the node.
        ASSERT_TRUE(node) << talent->id;
        EXPECT_TRUE(node->GetComponent<TalentNode>()) << talent->id;
        for (const int32_t front : talent->frontId)
            EXPECT_TRUE(std::ranges::any_of(lines,
                                            [&](const auto& line) {
                                                // A line counts in either direction: for 2 leading
                                                // to 7, both the pair 2, 7 and the pair 7, 2 will
                                                // do.
                                                const auto [from, to] = line->frontId.EntryAt(0);
                                                return (from == front && to == talent->id)
                                                       || (from == talent->id && to == front);
                                            }))
                << front << " leads to " << talent->id;
    }
    for (const auto& line : lines) EXPECT_TRUE(form->Object().FindAnywhere("m_line" + std::to_string(line->id)));

    Player.Click("m_talent2");
    EXPECT_TRUE(Player.IsActive("m_ActiveGrayBtn"));  // no points
    EXPECT_FALSE(Player.IsActive("m_After"));
    Player.Click("m_talent7");
    EXPECT_TRUE(Player.IsActive("m_After"));
}

TEST_F(TalentTest, WhoGetsAPointMeanwhileCanLearn) {
    Learn({1});
    Open<TalentNewUIForm>(UIScene::OutSide);
    // The talent is chosen before the point arrives, so the button has to change without another
    // click.
    Player.Click("m_talent2");
    EXPECT_FALSE(Player.IsActive("m_ActiveBtn"));
    AccountInfo::GetInstance().accountItems.emplace()[ItemId::TalentPoint] = 1;
    // Writing into the account tells nobody; the form learns of the new item by this trigger and
    // gets a moment to act on it.
    AI::TriggerBus::PostTrigger(ItemsChanged);
    Pass(0.1);
    EXPECT_TRUE(Player.IsActive("m_ActiveBtn"));
}
