/*
 * Checks what the hub shows for a given state of the account: open and locked entries, red dots,
 * lessons, invitations and the time to the next ticket. Most tests write the account's static data
 * directly, open a single form and hand it the server's messages through Answer, while Pass and
 * Clock move the time. Since such direct writes tell nobody, a test that wants the hub to notice
 * them posts a trigger or calls SetFuncActive. The last test plays the whole game instead and
 * walks through the hub's entries.
 */
#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/AccountNews.h"
#include "game/Account/State/GuideNews.h"
#include "game/Account/State/LevelState.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Battle/InGamingData.h"
#include "game/Screens/Chat/VarnokMsgUIItem.h"
#include "game/Screens/City/CityUIform.h"
#include "game/Screens/Guides/GuideUIForm.h"
#include "game/Screens/Hub/ChangeCharacterUIForm.h"
#include "game/Screens/Hub/MainUIForm.h"
#include "game/Screens/Hub/PlayModeLevelUIForm.h"
#include "game/Screens/Levels/MainLevelUIForm.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Texts/ScreenConfig.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/OpItem.h"
#include "game/Tables/Messages/RoleTeamInfo.h"
#include "game/Tables/Messages/S2CChickenInvite.h"
#include "game/Tables/Messages/S2CGetBattleTicket.h"
#include "game/Tables/Messages/S2CGetChickenFriend.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "tests/game/Screens/FormFixture.h"
#include "tests/game/Screens/Playthrough.h"

using namespace VK_UI;
using VK_Base::Data::AccountInfo;

namespace {

class HubTest : public FormTest {
protected:
    // The preferences outlive a single test, so they are emptied before each one, and the session
    // is ended after it. Otherwise a lesson marked as over in one test could be missing in the
    // next.
    HubTest() { Engine::Preferences::Current().DeleteAll(); }
    ~HubTest() override { Lifetime::EndSession(); }

    static AccountInfo& Account() { return AccountInfo::GetInstance(); }
    // The player has passed these levels of the story, and his city is that high.
    static void ComeTo(int32_t passed, int32_t city) {
        // This replaces the whole role info, so whatever a test sets in it has to come after
        // ComeTo.
        Account().accountRoleInfo.emplace().mainCityLevel = city;
        Account().accountRoleInfo->bgId = 10001;
        // The current level is the one after the last he has passed: 1 for a new player, 7 after
        // six levels.
        Account().accountCurrentMapId = passed + 1;
        // The list is built anew from the table, so a second call with other numbers leaves no
        // function open from the first.
        Account().accountUnlockFunc.clear();
        for (const auto& function : DataConfig::Get<LockDataConfig>().values)
            if (function->IsOpen(city, passed)) Account().accountUnlockFunc.push_back(function->id);
    }
};

}  // namespace

TEST_F(HubTest, EntriesOpenAsThePlayerGetsOn) {
    ComeTo(0, 1);
    const auto hub = Open<MainUIForm>(UIScene::OutSide);
    ASSERT_TRUE(hub);
    // Each row gives the levels passed, the city's level and the nodes expected to be open, locked
    // or hidden then. A row names only what it wants checked, not the whole hub.
    const struct {
        int32_t Passed, City;
        const char* Open;
        const char* Locked;
        const char* Hidden;
    } cases[] = {
        {0, 1, "m_Zx m_Yx m_Yl m_Lineup m_Bag m_Wf", "m_CardPool m_Task", "m_City m_Mail m_Shop m_Auction m_Pass"},
        {1, 1, "m_CardPool m_Task", "m_City m_Mail", "m_Shop m_Friend"},
        {2, 1, "m_City m_Mail", "m_Shop m_Brqd", "m_Friend"},  // the city's next level opens the shop
        {2, 2, "m_Shop", "m_Brqd", "m_Friend"},
        {6, 5, "m_Friend m_Temple m_Auction m_Brqd m_Month m_Pass m_Team m_ChatOpen", "", ""},
    };
    for (const auto& [passed, city, open, locked, hidden] : cases) {
        ComeTo(passed, city);
        hub->SetFuncActive();
        // Splits the names at the spaces and leaves out entries whose screen doesn't exist. Each
        // name must be the Node of one of the HubEntries, because the result of the search is used
        // without a look at whether it was found.
        const auto each = [](const char* nodes, auto check) {
            for (const std::string_view node : Engine::Split(nodes, " "))
                if (!node.empty() && HasScreen(*std::ranges::find(HubEntries(), node, &HubEntry::Node)))
                    check(std::string(node));
        };
        const std::string where = std::to_string(passed) + "/" + std::to_string(city) + " ";
        // An entry is locked while a node of its name with "Lock" at the end is active. Has comes
        // first, since an entry may be without such a node.
        const auto isLocked = [&](const std::string& node) {
            return Player.Has(node + "Lock") && Player.IsActive(node + "Lock");
        };
        each(open,
             [&](const std::string& node) { EXPECT_TRUE(Player.IsActive(node) && !isLocked(node)) << where << node; });
        each(locked,
             [&](const std::string& node) { EXPECT_TRUE(Player.IsActive(node) && isLocked(node)) << where << node; });
        each(hidden, [&](const std::string& node) { EXPECT_FALSE(Player.IsActive(node)) << where << node; });
    }
}

// After a rest in a hidden window nobody knows how old an invitation is, and the host may have begun without him.
TEST_F(HubTest, AnInvitationFromAHiddenWindowShowsOnlyWhileItsHostWaits) {
    ComeTo(6, 1);
    Open<MainUIForm>(UIScene::OutSide);
    for (const double rest : {0, 40}) {
        EndRequests();
        Msg::S2CChickenInvite invitation;
        invitation.SetSourceRoleId(77);
        invitation.SetName("Berta");
        invitation.SetType(1);
        // The clock jumps without a Pass, so the game gets no frame during the 40 seconds, as in a
        // hidden window.
        Clock.Advance(rest);
        Answer(311, invitation);
        Answer(355, Msg::S2CGetChickenFriend());  // nobody waits
        // The list of waiting hosts is empty in both rounds. Without a rest the invitation shows
        // all the same; after 40 seconds the empty list keeps it away.
        EXPECT_EQ(static_cast<bool>(VKUIManager::Get<VarnokMsgUIItem>()), rest == 0) << rest;
        VKUIManager::CloseUI<VarnokMsgUIItem>();
        Pass(0.5);
    }
}

// Where the server's clock has been set back, its beginning lies ahead, and no ticket comes at first.
TEST_F(HubTest, TheNextTicketIsAlwaysOnItsWay) {
    // Worked out anew at each call, so it falls as the clock advances and drops to 0 or below once
    // the ticket is due.
    const auto left = [] { return ServerTime::SecondsUntil(static_cast<uint64_t>(MainUIFormState::mTicketTimeEnd)); };
    const int64_t wait = MainUIFormState::SecondsPerTicket();
    Msg::S2CLoginInfo login;
    login.SetRoleTeamInfo(std::make_shared<Msg::RoleTeamInfo>());
    // The beginning lies two hours ahead of the server's present time. The wait must still be one
    // ticket long, and not two hours longer.
    login.SetBattleTicketStartTime(static_cast<uint64_t>(ServerTime::GetNowServerSecondTime(false) + 7200));
    Answer(static_cast<uint16_t>(login.Descriptor().Id), login);
    EXPECT_NEAR(left(), wait, 2);
    // With a wait of 400 seconds this advances 500, so the ticket has been due for 100.
    Clock.Advance(static_cast<double>(wait) * 1.25);
    EXPECT_LE(left(), 0);
    Answer(static_cast<uint16_t>(Msg::S2CGetBattleTicket::Descriptor().Id), Msg::S2CGetBattleTicket());
    // The next ticket is counted from when the last was due, not from when the answer came: of 400
    // seconds 100 are gone, and 300 are left.
    EXPECT_NEAR(left(), wait * 3 / 4, 2) << "the server has counted on while he was away";
    Clock.Advance(static_cast<double>(wait) / 4);
    Msg::OpItem spent;
    const auto& tickets = spent.Update().emplace_back(std::make_shared<Msg::Item>());
    tickets->SetId(ItemId::BattleTicket);
    tickets->SetNum(3);
    Account().ChangeItems(spent);
    // In the same example another 100 seconds have passed, so 200 are left. A changed number of
    // tickets must not start a new wait of 400.
    EXPECT_NEAR(left(), wait / 2, 2) << "a battle has put it off";
}

TEST_F(HubTest, ADotShowsWhereSomethingWaits) {
    ComeTo(6, 1);
    const auto hub = Open<MainUIForm>(UIScene::OutSide);
    ASSERT_TRUE(hub);
    // Writes straight into the account without telling anyone. The items must exist already, which
    // the emplace at the start of each round sees to.
    const auto give = [](int32_t item, int32_t count) { (*Account().accountItems)[item] = count; };
    const struct {
        const char* Dot;
        std::function<void()> Happens;
    } cases[] = {
        {"m_BagRed", [&] { give(29, 1); }},
        {"m_ZxRed",
         [] {
             // One flag that is set is enough for the dot, even if the first is not.
             VK_Base::InGamingData::MainLevelBoxesRed[1] = {false, true};
         }},
        {"m_CityRed",
         [&] {
             give(619, 1);
             for (const int32_t item : {1, 5}) give(item, 100000);
             Account().accountBuildInfo.emplace();
         }},
        {"m_ChangeRed",
         [] {
             // The list of heroes he has seen is empty, so the one added to the account next
             // counts as new.
             MainUIFormState::mSeeHeroIds = std::make_shared<Msg::S2CLoginInfo>();
             Account().accountHeroInfos.emplace_back().id = 10001;
         }},
        {"m_YxRed", [] { Account().accountEquipmentInfos.emplace_back().isNewGet = true; }},
        {"m_YlRed",
         [] {
             auto& soldier = Account().accountSoldierInfos.emplace_back();
             soldier.id = 20001;
             soldier.star = 1;
             soldier.soldierTaskCount = 1'000'000;
         }},
    };
    for (const auto& [dot, happens] : cases) {
        // Only the items are emptied between the rounds; heroes, equipment and boxes stay as
        // earlier cases left them. The check before happens() therefore also shows that none of
        // these lights the wrong dot.
        Account().accountItems.emplace();
        AI::TriggerBus::PostTrigger(ItemsChanged);
        Pass(0.1);
        EXPECT_FALSE(Player.IsActive(dot)) << dot;
        happens();
        AI::TriggerBus::PostTrigger(ItemsChanged);
        Pass(0.1);
        EXPECT_TRUE(Player.IsActive(dot)) << dot;
    }

    Account().accountRoleInfo->mainCityLevel = 19;  // of 20: hardly anything is left to raise
    AI::TriggerBus::PostTrigger(ItemsChanged);
    Pass(0.1);
    EXPECT_FALSE(Player.IsActive("m_CityRed"));
}

// Nothing is worked out while nothing happens; other screens may have changed what the server doesn't tell.
TEST_F(HubTest, DotsAreLookedAtAnewOnceOtherScreensAreGone) {
    ComeTo(6, 1);
    ASSERT_TRUE(Open<MainUIForm>(UIScene::OutSide));
    Pass(4);  // it gives up waiting for the server
    // Set without a trigger, so the hub can't know of it. Three seconds alone must not light the
    // dot, nor must the opening of another screen; its closing does.
    VK_Base::InGamingData::MainLevelBoxesRed[1] = {true};
    Pass(3);
    EXPECT_FALSE(Player.IsActive("m_ZxRed"));
    const auto other = Open<PlayModeLevelUIForm>(UIScene::OutSide);
    Pass(1);
    EXPECT_FALSE(Player.IsActive("m_ZxRed"));
    other->Close();
    Pass(1);
    EXPECT_TRUE(Player.IsActive("m_ZxRed"));
}

TEST_F(HubTest, ATutorialLeavesOneEntryFree) {
    ComeTo(6, 1);
    const auto hub = Open<MainUIForm>(UIScene::OutSide);
    ASSERT_TRUE(hub);
    hub->SetFuncActive();
    AI::TriggerBus::PostTrigger(GuideNews::Hub, GuideNews::Shop);  // there is no way on from there
    Pass(0.1);
    EXPECT_FALSE(Player.IsActive("m_MainUIFormGuide"));
    VK_Base::RookieGuideData::mLineupGuide = true;
    for (const bool knowsLineUp : {false, true}) {  // he may have been at the heroes first
        // The same news is posted in both rounds. The guide to the story stays away until the
        // lesson on the line-up is over.
        if (knowsLineUp) GuideUIForm::SetOver("lineup");
        AI::TriggerBus::PostTrigger(GuideNews::Hub, GuideNews::Story);
        Pass(0.1);
        EXPECT_EQ(Player.IsActive("m_MainUIFormGuide"), knowsLineUp);
    }
    AI::TriggerBus::PostTrigger(GuideNews::Hub, GuideNews::OtherBattles);
    Pass(0.1);
    // Click tells whether the tap got through. The guide covers the bag and leaves m_Wf free, and
    // the tap on that entry ends the guide.
    EXPECT_FALSE(Player.Click("m_Bag"));
    EXPECT_TRUE(Player.Click("m_Wf"));
    Pass(0.1);
    EXPECT_FALSE(Player.IsActive("m_MainUIFormGuide"));
}

// After a battle the map lies above it, and he may go on to the next battle from there.
TEST_F(HubTest, ALessonComesAgainUntilThePlayerHasAnsweredIt) {
    ComeTo(6, 5);
    VK_Base::RookieGuideData::SLDGuide = true;
    // Closes the hub and opens it again, so that it chooses its lesson anew, and tells whether one
    // is shown. The first call finds no hub to close.
    const auto isGiven = [this] {
        VKUIManager::CloseUI<MainUIForm>();
        Pass(1);
        Open<MainUIForm>(UIScene::OutSide);
        Pass(4);  // it gives up waiting for the server
        return Player.IsActive("m_MainUIFormGuide");
    };
    EXPECT_TRUE(isGiven());
    // Asked twice, because merely having been shown must not end a lesson.
    EXPECT_TRUE(isGiven());
    // The tap doesn't reach the bag, but it counts as his answer to the lesson, which is why it
    // isn't given again.
    EXPECT_FALSE(Player.Click("m_Bag"));  // he has other plans
    EXPECT_FALSE(isGiven());

    // SLDGuide is still set but has been answered, so the lesson that shows now is the one on the
    // forge, for which he gets the crystals.
    VK_Base::RookieGuideData::mForgingGuide = true;
    Account().accountItems.emplace()[ItemId::RedCrystal] = 1000;
    EXPECT_TRUE(isGiven());
    GuideUIForm::SetOver("cityforge");
    EXPECT_FALSE(isGiven()) << "the city has shown him the forge already";
}

TEST_F(HubTest, ATapOnItsWayEndsNoLesson) {
    ComeTo(6, 5);
    VK_Base::RookieGuideData::SLDGuide = true;
    VKUIManager::Open<MainUIForm>(UIScene::OutSide);
    while (!Player.Has("m_MainUIFormGuide") || !Player.IsActive("m_MainUIFormGuide")) Pass(0.02);
    // The first tap falls in the very moment the lesson appears and must leave it standing. After
    // 0.7 seconds he has had time to see it, and the same tap ends it.
    for (const bool hasSeenIt : {false, true}) {
        Player.Click("m_Bag");
        EXPECT_EQ(Player.IsActive("m_MainUIFormGuide"), !hasSeenIt);
        Pass(0.7);
    }
}

TEST_F(HubTest, TheMapLeadsBackToWhatMakesThePlayerStronger) {
    Account().accountSoldierInfos.emplace_back().id = 20001;
    // Sets up a soldier without a place: 20001 is owned, and the current line-up has a row with
    // nothing but empty places. Emptying the items rules out that the way back shows because he
    // can summon.
    const auto waits = [] {
        Account().accountItems.emplace();  // he can't summon
        const auto& lineup =
            LineUpNewUIFormState::mLineupBaseInfo.emplace_back(std::make_shared<Msg::LineupBaseInfo>());
        lineup->SoldierIds().emplace_back(std::make_shared<Msg::LineupRowInfo>())->SoldierIds() = {0, 0, 0};
        LineUpNewUIFormState::mCurrentID = 1;
    };
    // Each case changes one thing or a few in the state that the loop sets up, in which he can
    // summon and the way back is shown. The last case has to stay last: the loop doesn't close the
    // screens it opens.
    const struct {
        const char* What;
        std::function<void()> Happens;
        bool Leads;
    } cases[] = {
        {"he can summon", [] {}, true},
        {"he can't", [] { Account().accountItems.emplace(); }, false},
        {"he has done so", [] { VK_Base::RookieGuideData::GachaGuide = false; }, false},
        {"he doesn't want to", [] { GuideUIForm::SetOver("pool"); }, false},
        {"somebody waits at home", waits, true},
        {"the hub has shown him that", [&] { waits(), GuideUIForm::SetOver(GuideUIForm::AtLevel("join")); }, false},
        {"he doesn't want to know", [&] { waits(), GuideUIForm::SetOver("Guide_Join"); }, false},
        {"the hub doesn't show it any more", [&] { waits(), Account().accountCurrentMapId = 9; }, false},
        {"he has come from the city",
         [this] {
             Open<CityUIform>(UIScene::OutSide);
             VKUIManager::Open("MainLevelUIForm", UIScene::OutSide);
         },
         false},
    };
    ComeTo(3, 2);
    Open<MainUIForm>(UIScene::OutSide);
    const auto map = Open<MainLevelUIForm>(UIScene::OutSide);
    for (const auto& [what, happens, leads] : cases) {
        // Everything the cases change in the account, the preferences and the line-up is put back
        // before happens(), so their order doesn't matter to these. The level is 4, as ComeTo(3,
        // 2) had set it.
        Engine::Preferences::Current().DeleteAll();
        VK_Base::RookieGuideData::GachaGuide = true;
        Account().accountItems.emplace()[ItemId::Summonings[0]] = 10;
        LineUpNewUIFormState::mLineupBaseInfo.clear();
        Account().accountCurrentMapId = 4;
        happens();
        EXPECT_EQ(static_cast<bool>(map->GetGuideButton("hub")), leads) << what;
    }
}

TEST_F(HubTest, ATutorialGoesOnAmongTheKindsOfBattles) {
    ComeTo(6, 5);
    using Guides = VK_Base::RookieGuideData;
    // Must be set before the form opens. The guide then covers the other kinds of battles and
    // leaves the one against the boss free.
    Guides::mBossGuide = true;
    ASSERT_TRUE(Open<PlayModeLevelUIForm>(UIScene::OutSide));
    EXPECT_FALSE(Player.Click("m_CollectLevel"));
    EXPECT_TRUE(Player.Click("m_BossChallenge"));
}

TEST_F(HubTest, ASoldierWhoStandsElsewhereChangesPlaces) {
    const auto lineup = std::make_shared<Msg::LineupBaseInfo>();
    lineup->SetLineupId(1);
    for (const uint32_t soldier : {20001, 20002, 0}) {
        const auto row = std::make_shared<Msg::LineupRowInfo>();
        row->SoldierIds() = {0, 0, soldier};
        lineup->SoldierIds().push_back(row);
    }
    // The line-up in the state is the same object the test holds, so the changes can be read from
    // lineup afterwards.
    LineUpNewUIFormState::mLineupBaseInfo = {lineup};
    LineUpNewUIFormState::mCurrentID = 1;
    for (const int32_t id : {20001, 20002, 20003}) Account().accountSoldierInfos.emplace_back().id = id;
    // The cases build on one another. From 20001, 20002, 0 the choice of 20002 for group 0 swaps
    // the first two; moving him on to group 2 leaves the empty place behind in group 0. 20003
    // stands nowhere and simply fills it, and choosing him again for his own place changes
    // nothing.
    const struct {
        int32_t Group;
        int32_t Soldier;
        std::vector<uint32_t> After;
    } cases[] = {{0, 20002, {20002, 20001, 0}},
                 {2, 20002, {0, 20001, 20002}},
                 {0, 20003, {20003, 20001, 20002}},
                 {0, 20003, {20003, 20001, 20002}}};
    for (const auto& [group, soldier, after] : cases) {
        ASSERT_TRUE(Open<ChangeCharacterUIForm>(UIScene::OutSide, ChooseSoldierData{group, Rank::Rare}));
        for (const auto& card : Player.Node("m_HeroList")->GetComponentsInChildren<HeroIconUIitem>(true))
            if (card->currentId == soldier) card->SelectButton->Invoke();
        Player.Node("m_SelectHeroButton")->GetComponent<Engine::Button>()->Invoke();
        Pass(4);
        std::vector<uint32_t> now;
        // The soldiers were put in the last place of their rows, so that is the one compared.
        for (const auto& row : lineup->SoldierIds()) now.push_back(row->SoldierIds().back());
        EXPECT_EQ(now, after);
    }
}

TEST_F(PlaythroughTest, EveryEntryOfTheHubLeadsOn) {
    Play([](Playthrough& game) {
        game.Register();
        game.See("m_Zx");
        game.Pass(1);
        game.Picture("hub-new");
        game.Command("story 6");
        game.Press("LockUIForm(Clone)/m_close");
        game.Press("m_Skip");  // he knows what a line-up is
        game.Until("the end of the guide", [&] { return !game.Has("m_Skip"); });
        game.Pass(1);
        game.Picture("hub");
        for (const HubEntry& entry : HubEntries()) {
            const std::string form = entry.Form;
            // The way into the story is pressed elsewhere, and there is no event now.
            if (form == "MainLevelUIForm" || !game.IsActive(entry.Node)) continue;
            if (game.IsActive(entry.Node + std::string("Lock"))) continue;
            game.Press(entry.Node);
            // An entry may answer with a tip instead of its screen, and either will do.
            game.Until(form, [&] { return VKUIManager::GetByName(form) || VKUIManager::GetByName("TipsUIForm"); });
            game.Pass(0.5);
            if (form == "PlayModeLevelUIForm") game.Picture("hub-modes");
            if (form == "ChangeCharacterUIForm") {
                game.See("m_HeroList/HeroIconUIitem(Clone)");
                game.Picture("hub-company");
                game.Press("m_HeroList/HeroIconUIitem(Clone)/m_HeroIcon");
                game.Press("m_SelectHeroButton");
                // The hero picked in the list must also appear on the hub itself, behind the form
                // that is still to be closed.
                game.Until("the first hero on the hub",
                           [&] { return game.Sprite("m_CharacterImg") == "CharacterPic/Hero_10001.png"; });
            }
            // The form may be missing if there was a tip or if it has closed by itself. The next
            // entry is pressed only when both are gone, or they could lie above it.
            if (const auto open = VKUIManager::GetByName(form)) open->Close();
            game.Until("the hub",
                       [&] { return !VKUIManager::GetByName(form) && !VKUIManager::GetByName("TipsUIForm"); });
        }
    });
}
