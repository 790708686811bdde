/*
 * Opens the windows of a battle one by one, without playing the battle, and checks how they pause
 * it, queue up, take taps and close. The tests set the static state that the windows read, such as
 * InGamingData and PlayerSelfDatabase, then open a form and let time pass before they look. Those
 * values outlive a single test, so the fixture sets the basics before and clears up after. The
 * tests of luck also call LuckDraw directly, to see which cards can come and with what weight.
 */
#include "game/Screens/Battle/BattleWindow.h"

#include "engine/App/Application.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Battle/InGamingData.h"
#include "game/Screens/Battle/BattleResultUIForm.h"
#include "game/Screens/Battle/BattleStopUIform.h"
#include "game/Screens/Battle/Chests/ChestForms.h"
#include "game/Screens/Battle/Chests/ChestRandomUIForm.h"
#include "game/Screens/Battle/LevelUpUIForm.h"
#include "game/Screens/Battle/Luck/LevelLuckNewUIForm.h"
#include "game/Screens/Battle/Luck/LuckDraw.h"
#include "game/Screens/Common/ChoosenPageUIItem.h"
#include "game/Screens/Details/SkillDesUIForm.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Tables/Config/Battle/LuckConfig.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/World/Scenes/GameManager.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "tests/game/Screens/FormFixture.h"

using namespace VK_UI;
using Varnok::GameManager, Varnok::PlayerSelfDatabase;
using VK_Base::InGamingData;

namespace {

// Each test starts on map 1 with empty statistics. The destructor also resets the map type and the
// count of open luck, which single tests change and which would otherwise leak into the next one.
class BattleWindowTest : public FormTest {
protected:
    BattleWindowTest() {
        InGamingData::ClearStatistics();
        InGamingData::mapConfig = MapConfig::Get(1);
    }
    ~BattleWindowTest() override {
        InGamingData::ClearStatistics();
        InGamingData::mMapType = {};
        VKTools::LuckOpenCount = 0;
    }

    // The pointers lead into the loaded table, so they have to be fetched again after Replace has
    // exchanged it.
    static std::vector<const LuckConfig*> Luck(std::initializer_list<int32_t> ids) {
        std::vector<const LuckConfig*> cards;
        for (const int32_t id : ids) cards.push_back(LuckConfig::Get(id));
        return cards;
    }
    static VK_Battle::ChestRandomUIData GrabBag() {
        return {{}, nullptr, {{103, 3, 1, 0}, {110, 1, 1, 1}}, {{103, 3, 1, 0}}};
    }
};

}  // namespace

TEST_F(BattleWindowTest, WhateverClosesAWindowTheBattleGoesOnAndNothingIsLeftOver) {
    const VK_Battle::ChallengeRewardData prize{{103, 5}, {}};
    // Each window is paired with data of the type it is opened with; the empty value stands for
    // those that are given none. Nine windows and four ways to close make 36 rounds.
    const std::pair<const char*, Engine::Value> windows[] = {
        {"LevelUpUIForm", {}},
        {"LevelLuckNewUIForm", Luck({1, 2, 3})},
        {"BattleStopUIform", {}},
        {"TrialStopUIform", {}},
        {"BattleResultUIForm", GameEndMode::Victory},
        {"ChestMonsterUIForm", VK_Battle::ChallengeUIData{"chest", 1, prize}},
        {"ChestMonsterRewardUIForm", prize},
        {"SkillChestUIForm", std::vector<int32_t>{100011}},
        {"ChestRandomUIForm", GrabBag()},
    };
    const std::pair<const char*, void (*)(UIFormBase & form)> ways[] = {
        {"the player", [](UIFormBase& form) { form.Close(); }},
        {"a form that takes its place", [](UIFormBase& form) { form.Close({}, false); }},
        {"another scene", [](UIFormBase&) { VKUIManager::CloseAllUI(); }},
        {"the end of the battle",
         [](UIFormBase& form) {
             // Without a map the choices of a battle have to close by themselves, so only the
             // other forms are closed by hand here. The check at the end expects both kinds to be
             // gone.
             InGamingData::mapConfig = nullptr;
             if (!dynamic_cast<BattleChoice*>(&form)) form.Close();
         }},
    };
    for (const auto& [name, data] : windows)
        for (const auto& [who, close] : ways) {
            SCOPED_TRACE(std::string(name) + ", closed by " + who);
            // The last way leaves this null, so each round sets it again.
            InGamingData::mapConfig = MapConfig::Get(1);
            // The ways are told apart by their function pointers; this holds for the first row
            // only.
            const bool byPlayer = close == ways[0].second;
            // The player's own closing is tried with values of 1 and 0, the other ways with 3 and
            // 2. In those the window must not come back or keep the pause, although the counts are
            // higher.
            PlayerSelfDatabase::upgradeLevel = byPlayer ? 1 : 3;
            VKTools::LuckOpenCount = byPlayer ? 0 : 2;
            VKUIManager::Open(name, UIScene::Battle, data);
            Pass(0.5);
            const auto form = VKUIManager::GetByName(name);
            // The form is dereferenced below, so a missing one has to end the test here.
            ASSERT_TRUE(form);
            EXPECT_TRUE(GameManager::TimeScalePause());
            close(*form);
            Pass(1);
            EXPECT_FALSE(VKUIManager::GetByName(name));
            EXPECT_FALSE(GameManager::TimeScalePause());
        }
}

TEST_F(BattleWindowTest, ThePauseShowsWhatLuckGivesToAllAndToOneClass) {
    using Target = VK_Base::AffectAttributeTargetType;
    for (const Target whom : {Target::eAllHeroAndAllSoldier, Target::eAllQiShi}) {
        // The list is indexed by the target's enum value. One entry is for everybody, the other
        // for a single class.
        auto& luck = InGamingData::msLuckAttributeList[size_t(whom)];
        luck = std::make_shared<VK_Base::Data::ExtraAttribute>();
        luck->percentAtk = 0.1f;
    }
    const auto pause = Open<BattleStopUIform>(UIScene::Battle);
    // Exactly one row in each list: neither bonus is missing, shown twice or put into the wrong
    // list as well.
    for (const char* list : {"m_AttributeList", "m_OcpData"})
        EXPECT_EQ(pause->Object().FindAnywhere(list)->ChildCount(), 1u) << list;
}

TEST_F(BattleWindowTest, LuckFoundMeanwhileIsChosenInTheSameWindow) {
    const auto form = Open<LevelLuckNewUIForm>(UIScene::Battle, Luck({1, 2}));
    // The window is already open with cards 1 and 2, so card 3 has to wait its turn.
    VKUIManager::Open<LevelLuckNewUIForm>(UIScene::Battle, Luck({3}));
    form->Close();
    Pass(1);
    // The first closing only ends the first choice: the window and the pause stay for card 3, and
    // the same form is closed a second time to be rid of it.
    EXPECT_TRUE(VKUIManager::Has<LevelLuckNewUIForm>());
    EXPECT_TRUE(GameManager::TimeScalePause());
    form->Close();
    Pass(1);
    EXPECT_FALSE(VKUIManager::Has<LevelLuckNewUIForm>());
}

TEST_F(BattleWindowTest, AnotherDrawOfLuckIsSpentOnlyWhereThereAreOtherCards) {
    for (const auto& [cards, mayDraw] : {std::pair(Luck({1, 2, 4}), false), {Luck({1, 2, 4, 13}), true}}) {
        // Set anew in each round, so that a draw is left both times and only the cards make the
        // difference. With three cards nothing else could come; with card 13 there is a fourth.
        InGamingData::luckRefreshTime = 1;
        const auto form = Open<LevelLuckNewUIForm>(UIScene::Battle, cards);
        EXPECT_EQ(form->Object().FindAnywhere("m_RefreshButton")->GetComponent<Engine::Button>()->IsInteractable(),
                  mayDraw);
        form->Close();
        Pass(1);
    }
}

TEST_F(BattleWindowTest, WhoeverHasNoSoldiersStillChoosesOneOfThreeCardsOfLuck) {
    // Counts what is left of a list once the cards that can't come now are taken out.
    const auto count = [](const std::vector<int32_t>& ids) {
        std::vector<const LuckConfig*> cards;
        for (const int32_t id : ids) cards.push_back(LuckConfig::Get(id));
        return LuckDraw::Candidates(cards).size();
    };
    for (const auto& hero : DataConfig::Get<HeroDataConfig>().values) {
        PlayerSelfDatabase::heroID = hero->id;
        // Replaces the account's heroes with just this one, so no other hero's cards help to reach
        // three.
        VK_Base::Data::AccountInfo::GetInstance().accountHeroAttributeDetails = {hero->GetHeroAttributeDetail()};
        // The end of the round before has filled it with the whole table.
        PlayerSelfDatabase::luckPools.clear();
        // Generic, because the three tables hold different types of level. A level without a list
        // of its own falls back on the hero's starting pool.
        const auto check = [&](const auto& levels) {
            for (const auto& level : levels.values)
                EXPECT_GE(count(level->startBattleLuckList.empty() ? hero->start_pool : level->startBattleLuckList), 3u)
                    << level->id;
        };
        check(DataConfig::Get<MapDesDataConfig>());
        check(DataConfig::Get<MapCollectDataConfig>());
        check(DataConfig::Get<VarnokMapDesDataConfig>());
        // Late in a battle he has taken all that comes only once.
        PlayerSelfDatabase::luckPools = DataConfig::Get<LuckDataConfig>().All([](const LuckConfig&) { return true; });
        // With the whole table marked as taken, only cards that may repeat are left, and the elite
        // pool must still hold three of them.
        EXPECT_GE(count(hero->elites_pool), 3u) << hero->id;
    }
}

TEST_F(BattleWindowTest, ChoicesThatComeTogetherShowOneAfterTheOther) {
    const auto luck = Open<LevelLuckNewUIForm>(UIScene::Battle, Luck({1, 2}));
    const auto cards = Open<LevelUpUIForm>(UIScene::Battle);
    // The luck form is tested first because it is gone by the last call; the cards are still there
    // then.
    const auto show = [&] { return std::pair(luck && luck->Object().IsActive(), cards->Object().IsActive()); };
    // The one opened first shows, the other exists but is hidden.
    EXPECT_EQ(show(), std::pair(true, false));
    BattleChoice::HoldBack(true);
    EXPECT_EQ(show(), std::pair(false, false));
    BattleChoice::HoldBack(false);
    // Ending the hold restores the same order: it must not bring up both, nor the second before
    // the first.
    EXPECT_EQ(show(), std::pair(true, false));
    luck->Close();
    Pass(1);
    EXPECT_EQ(show(), std::pair(false, true));
}

TEST_F(BattleWindowTest, ABattleRoyaleGoesOnBehindThePauseAndCoversNothingOfIt) {
    InGamingData::mMapType = MapType::Varnok;
    // Opens the pause and taps to give up, which lays a question over it. The pause is handed back
    // so that the caller can close it beneath that question.
    const auto ask = [&] {
        const auto pause = Open<BattleStopUIform>(UIScene::Battle);
        EXPECT_TRUE(Player.Click("m_giveup"));
        Pass(1);
        return pause;
    };
    ask()->Close();
    Pass(1);
    EXPECT_FALSE(VKUIManager::Has<ChoosenPageUIItem>()) << "a question is left whose form has gone";

    ask();
    EXPECT_EQ(Player.Text("Sheet/Title"), UIFormBase::Language("Battle_Details"));
    // The battle runs on in this mode, so a level-up can arrive while the question is open. It
    // must cover neither the answer nor the button that goes on.
    Open<LevelUpUIForm>(UIScene::Battle);
    for (const char* tap : {"m_LButton", "m_continue"}) {
        EXPECT_TRUE(Player.Click(tap)) << tap << " is covered";
        Pass(0.6);
    }
    const std::string card = "LevelUpUIForm(Clone)/m_CardSelet/m_Db";
    // The tap reaches the card about 0.6 seconds after the pause was told to close, and must have
    // no effect. The next one, a second later, takes it.
    EXPECT_TRUE(Player.Click(card));
    Pass(0.2);
    ASSERT_TRUE(Player.IsActive(card)) << "he has taken a card that the pause hid until now";
    Pass(0.8);
    Player.Click(card);
    Pass(0.6);
    EXPECT_FALSE(Player.IsActive(card));
}

TEST_F(BattleWindowTest, ATapThatWasMeantForTheBattleChoosesNothing) {
    VKUIManager::Open<LevelLuckNewUIForm>(UIScene::Battle, Luck({1, 2, 3}));
    VKUIManager::Open<LevelUpUIForm>(UIScene::Battle);
    // In the order of opening: the cards of the level-up become active only after the luck has
    // been chosen.
    const std::pair<const char*, const char*> choices[] = {{"LevelLuckNewUIForm", "m_LuckSelect/m_Luckdb"},
                                                           {"LevelUpUIForm", "m_CardSelet/m_Db"}};
    for (const auto& [form, card] : choices) {
        const std::string path = std::string(form) + "(Clone)/" + card;
        // Looks every 0.02 seconds, so that the times below count from the moment the card
        // appears. After 5 real seconds it gives up, and the checks below fail.
        for (double end = Engine::Time::Real() + 5; !Player.IsActive(path) && Engine::Time::Real() < end;) Pass(0.02);
        // The first tap comes 0.4 seconds after the card appears and must be ignored; the second
        // comes at about 1 second and must count.
        Pass(0.4);
        EXPECT_TRUE(Player.Click(path)) << form;
        Pass(0.1);
        ASSERT_TRUE(Player.IsActive(path)) << form << " took a card that he hasn't seen";
        Pass(0.5);
        Player.Click(path);
        Pass(0.5);
        EXPECT_FALSE(Player.IsActive(path)) << form;
    }
}

TEST_F(BattleWindowTest, ACardOfAChestOfSkillsTellsWhatTheSkillDoes) {
    VKUIManager::Open<SkillChestUIForm>(UIScene::Battle, std::vector<int32_t>{1000101});
    const std::string card = "SkillChestUIForm(Clone)/m_SkillContent/LevelUpCardUIItem(Clone)/";
    Pass(0.4);
    // The tap hits the card, yet it comes only 0.4 seconds after the opening and may not show any
    // details.
    EXPECT_TRUE(Player.Click(card + "m_Db"));
    Pass(1);
    EXPECT_FALSE(VKUIManager::Has<SkillDesUIForm>()) << "that tap was meant for the fight";
    // The picture is tapped again at the end, to show that it still works after details have been
    // opened and closed.
    for (const char* part : {"m_Db", "m_SoldierDes", "m_Db"}) {
        EXPECT_TRUE(Player.Click(card + part)) << part;
        Pass(1);
        EXPECT_TRUE(VKUIManager::Has<SkillDesUIForm>()) << part;
        EXPECT_TRUE(Player.Click("SkillDesUIForm(Clone)/m_ShutBtn"));
        // Long enough for a second window, waiting behind the closed one, to come up.
        Pass(4);
        EXPECT_FALSE(VKUIManager::Has<SkillDesUIForm>()) << part << " opens two";
    }
    EXPECT_TRUE(Player.Click("m_closeBg"));
    Pass(1);
    EXPECT_FALSE(VKUIManager::Has<SkillChestUIForm>());
}

TEST_F(BattleWindowTest, LuckFollowsWhatThePlayerChooses) {
    // Small tables take the place of the real ones, so that each rule shows in one card. Card 5 is
    // in none of the expected lists, and card 6 stays in them with its weight of 0.
    Replace("LuckDataConfig", {R"({"id": 1, "weight": 100, "occupation": "Archer"})",
                               R"({"id": 2, "weight": 100, "occupation": "Knight"})",
                               R"({"id": 3, "weight": 50, "selectCardTags": ["Knight"]})",
                               R"({"id": 4, "weight": 9, "isSoldierExclusive": true, "exclusiveSoldierID": 20001})",
                               R"({"id": 5, "weight": 9, "luckType": "ChangeAllSoldierToMax"})",
                               R"({"id": 6, "weight": 0})", R"({"id": 7, "weight": 9})", R"({"id": 8, "weight": 9})",
                               R"({"id": 9, "weight": 9, "luckType": "SummonRankRate", "param1": 4})",
                               R"({"id": 10, "weight": 9, "canRepeat": true, "attribute": ["2:20:13"]})"});
    Replace("SoldierDataConfig", {R"({"id": 20005, "rank": "Epic", "profession": "Swordsman"})",
                                  R"({"id": 20002, "rank": "Rare", "profession": "Archer"})"});
    Replace("MapDesDataConfig", {R"({"id": 7, "luckWeightRate": 5})"});
    Replace("ParamDataConfig", {R"({"id": 8, "param": "10"})"});
    InGamingData::mapConfig = MapConfig::Get(1);  // the old tables are gone
    InGamingData::currentMapId = 7;
    // Cards 7 and 8 are left out here; they serve the repeated draws at the end.
    const auto cards = Luck({1, 2, 3, 4, 5, 6, 9, 10});
    // Writes the candidates in their order, so one comparison covers both which cards can come and
    // how much they weigh.
    const auto weights = [&] {
        std::string all;
        for (const auto& card : LuckDraw::Candidates(cards))
            all += Engine::Format("{0}: {1}; ", card->id, card->weight);
        return all;
    };
    // The changes add up: each step keeps what the former ones have set, and its expected text
    // depends on them. A step can't be moved or dropped alone.
    const struct {
        const char* When;
        std::function<void()> Change;
        const char* Weights;
    } steps[] = {
        {"nothing is chosen", [] {}, "1: 100; 2: 100; 3: 50; 6: 0; "},
        {"the first of equals counts",
         [] {
             // Both are counted once, the archer first. Only card 1 rises, from 100 to 120, while
             // the knight's card 2 stays at 100.
             for (const auto who : {VK_Base::Occupation::Archer, VK_Base::Occupation::Knight})
                 LevelLuckNewUIForm::AddLuckOccupationTotal(who);
         },
         "1: 120; 2: 100; 3: 50; 6: 0; "},
        {"a tag is liked, and cut to a whole number",
         [] {
             // Only card 3 carries this tag in selectCardTags, so it alone rises, from 50 to 64.
             // Card 2 names the knight as its occupation and isn't touched.
             InGamingData::weightUpCard = {{SelectCardTag::Knight, 30.f}};
         },
         "1: 120; 2: 100; 3: 64; 6: 0; "},
        {"its soldier is owned",
         [] { VK_Base::Data::AccountInfo::GetInstance().accountSoldierInfos.emplace_back().id = 20001; },
         "1: 120; 2: 100; 3: 64; 4: 9; 6: 0; "},
        {"it helps soldiers who can still be called",
         [] {
             // Cards 9 and 10 were missing until now because the line-up was empty.
             for (const int32_t id : {20005, 20002})
                 InGamingData::lineupSoldierConfigs.push_back(SoldierConfig::Get(id));
         },
         "1: 120; 2: 100; 3: 64; 4: 9; 6: 0; 9: 9; 10: 9; "},
        {"they have been called, and only the archers gain by it",
         [] {
             for (const int32_t id : {20005, 20002})
                 PlayerSelfDatabase::soldiers[id] =
                     std::make_shared<VK_Base::SoldierInGameData>(VK_Base::SoldierInGameData{.num = 1, .isOnly = true});
         },
         "1: 120; 2: 100; 3: 64; 4: 9; 6: 0; 10: 9; "},
        {"what comes once has been taken",
         [] {
             // Both cards are marked as taken, but only card 1 goes: card 10 has canRepeat set.
             PlayerSelfDatabase::luckPools = {LuckConfig::Get(1), LuckConfig::Get(10)};
         },
         "2: 100; 3: 64; 4: 9; 6: 0; 10: 9; "},
    };
    for (const auto& [when, change, expected] : steps) {
        change();
        EXPECT_EQ(weights(), expected) << when;
    }
    // Card 1 is offered again in the draws below, so it may no longer count as taken.
    PlayerSelfDatabase::luckPools.clear();
    // What has no weight comes only where there is nothing to choose from.
    EXPECT_EQ(LuckDraw::Draw(Luck({1, 6, 6, 6})).size(), 1u);
    // Of four cards, only the one with weight can be drawn, so one comes. Two cards leave nothing
    // to choose, so both come, even the one that weighs 0.
    EXPECT_EQ(LuckDraw::Draw(Luck({1, 6})).size(), 2u);
    // Another draw brings others, as far as there are any.
    const auto again = [&](std::initializer_list<int32_t> all, std::initializer_list<int32_t> shown) {
        // A set, because the order of a draw is left to chance.
        std::set<int32_t> ids;
        for (const auto* card : LuckDraw::Draw(Luck(all), Luck(shown))) ids.insert(card->id);
        return ids;
    };
    // Three of the six were shown, and the three others replace them completely.
    EXPECT_EQ(again({1, 2, 3, 4, 7, 8}, {1, 2, 3}), (std::set{4, 7, 8}));
    // Only card 4 is new here. The others that come with it are from those already shown and may
    // differ from draw to draw, so they aren't compared.
    EXPECT_TRUE(again({1, 2, 3, 4}, {1, 2, 3}).contains(4));
    // Nothing new is left, so the same three come back instead of an empty window.
    EXPECT_EQ(again({1, 2, 3}, {1, 2, 3}), (std::set{1, 2, 3}));
}
