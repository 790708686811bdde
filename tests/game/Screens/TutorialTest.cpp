#include "engine/UI/HollowOutMask.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/AccountNews.h"
#include "game/Account/State/GuideNews.h"
#include "game/Account/State/HeroState.h"
#include "game/Screens/Equipment/Gear.h"
#include "game/Screens/Guides/GuideUIForm.h"
#include "game/Screens/Guides/HubLessons.h"
#include "tests/game/Screens/BattleSteps.h"

using VK_Base::Data::AccountInfo, VK_Base::Data::EquipmentInfo;
using VK_UI::GuideUIForm, VK_UI::VKUIManager;

namespace {

// Presses what the tutorial points at. Tells which of these keys its words had.
std::string Follow(Playthrough& game, std::initializer_list<const char*> keys) {
    std::string followed;
    game.Until("a step of the tutorial", [&] {
        game.CloseNews();
        for (const std::string key : keys) {
            if (!game.Has("GuideUIForm(Clone)") || game.Text("GuideUIForm(Clone)/m_Words") != VK_UI::Language(key))
                continue;
            game.Picture("tutorial-" + key);
            if (!VKUIManager::Has<GuideUIForm>()) break;
            game.Click("GuideUIForm(Clone)/mask_image");
            // It goes with the press. When something has come in between, it will point there again.
            if (!VKUIManager::Has<GuideUIForm>()) followed = key;
            break;
        }
        return !followed.empty();
    });
    return followed;
}

void WinAndReturn(Playthrough& game, int32_t level) {
    Win(game, level);
    game.LeaveResult();
    game.ReadNews();
}

// Taps the place that is lit, and gives it to the first who is offered.
void GivePlace(Playthrough& game) {
    game.See("m_placeGuide");
    game.Pass(0.5);
    game.Picture("tutorial-place");
    const auto mask = game.Node("m_placeGuide")->GetComponent<Engine::HollowOutMask>();
    game.Click(Engine::Vector2(mask->Object().ToWorld(Engine::Vector3(mask->Hole().Centre(), 0))));
    game.Press("m_HeroList/HeroIconUIitem(Clone)/m_HeroIcon");  // the first one
    game.Press("m_SelectHeroButton");
}

void VisitLineUp(Playthrough& game) {
    game.See("m_stepGuide01");
    game.See("m_lineupPage/m_Red");  // he can pay for a better one
    game.Pass(0.5);
    game.Picture("tutorial-army");
    for (const char* next : {"m_NextGuideButton", "m_Next01", "m_Next02"}) game.Press(next);
    while (VK_UI::LineUpNewUIFormState::PlaceForIdle()) GivePlace(game);  // whom his first victories have brought
    game.Press("m_NextGuideSoldierbutton02");
    EXPECT_NE(VK_UI::LineUpNewUIFormState::CurrentData().SoldierIds()[2]->SoldierIds().back(), 0u);
    // They have paid for it, too.
    game.Until("a better line-up", [] { return VK_UI::LineUpNewUIFormState::mLineupLvs.at(0) == 2; });
}

void VisitHeroes(Playthrough& game) {
    game.See("m_EquipmentGuide");
    game.Pass(0.5);
    game.Picture("tutorial-equipment");
    for (const char* next : {"EquipmentUIItem(Clone)/m_Close", "m_equipEnd"}) {  // he only looks; and one isn't all
        game.Press("m_AllEquipScrollView/m_Rare");
        game.See("m_equipEnd");
        game.Press(next);
    }
    game.See("m_EquipmentGuide");
    game.Press("m_EquipAll");
    game.Press("m_All_Relic");  // he has had these from the start
    game.See("m_CloseHeroUiFormGuide");
    const auto worn = VK_UI::WornBy<EquipmentInfo>(VK_UI::CurrentHero());
    EXPECT_GT(std::ranges::count_if(worn, [](uint64_t one) { return one != 0; }), 4);
    game.Press("HeroUIform(Clone)/m_return");
}

// Past what its new level has brought.
void CloseCity(Playthrough& game) {
    game.Press("LvupNormalUIItem(Clone)/m_db");
    game.ReadNews();
    for (const char* next : {"m_CloseLvUp", "CityUIform(Clone)/m_return"}) game.Press(next);
}

}  // namespace

// A new player presses what is lit. Before the third level he wears what he has found, and before the fourth he has
// summoned, lined up all who came, raised a star and forged: else he would lose them.
TEST_F(PlaythroughTest, TheTutorialLeadsThroughCityLineUpHeroesAndSoldiers) {
    Playthrough::WithPlenty = false;
    Play([](Playthrough& game) {
        game.Register();
        game.Press("MainUIForm(Clone)/m_Zx");
        Follow(game, {"Guide_Level"});
        game.Press("m_ready");
        BattleBegins(game);
        WinAndReturn(game, 1);
        Fight(game, 2);
        WinAndReturn(game, 2);

        for (const char* step : {"Guide_CityLevel", "Guide_Keep", "Guide_Raise"}) Follow(game, {step});
        CloseCity(game);
        game.Press("MainUIForm(Clone)/m_Shop");  // it has opened, and has a lesson of its own
        for (const char* next : {"ShopUIForm(Clone)/m_NextGuideButton", "DiscountFiveUIForm(Clone)/m_Button_click",
                                 "m_getGuideReward", "m_EndGuide", "ShopUIForm(Clone)/m_return"}) {
            game.See(next);
            game.Pass(1);
            game.Picture("tutorial-" + std::string(next).substr(std::string(next).find('/') + 1));
            game.Press(next);
        }

        // The hub shows one thing at each visit, but not the ways that he has found: to the map and the city.
        Follow(game, {"Guide_LineUp"});
        game.See("m_stepGuide01");
    });
    Play([](Playthrough& game) {  // he has closed the game there
        game.Press("m_StartButton");
        game.See("m_MainUIFormGuide");
        Check(game.Click("MainUIForm(Clone)/m_Lineup"), "his army stays as it was");
        VisitLineUp(game);
        Follow(game, {"Guide_Heroes"});
        VisitHeroes(game);
        game.See("m_MainUIFormGuide");
        Check(game.Click("MainUIForm(Clone)/m_Zx"), "it doesn't lead to the next battle");
        Fight(game, 3);
        WinAndReturn(game, 3);
        for (const char* step : {"Guide_Hub", "Guide_Talents"}) Follow(game, {step});
        for (const char* next : {"m_TurnToTalentUIFormGuideButton", "m_SelectTalent", "m_FirstUpGradeGuideButton",
                                 "TalentNewUIForm(Clone)/m_return", "HeroUIform(Clone)/m_return"})
            game.Press(next);
        Follow(game, {"Guide_Pool"});
        game.See("m_GachaGuide");
    });
    Play([](Playthrough& game) {
        game.Press("m_StartButton");
        game.See("m_MainUIFormGuide");
        Check(game.Click("MainUIForm(Clone)/m_CardPool"), "nobody leads him to the summoning");
        game.See("m_GachaGuide");
        game.Press("m_tenSummon");  // the level has brought what that costs
        game.Press("m_Opening");
        while (!game.IsActive("m_skip")) game.Click("m_skipAnimation"), game.Pass(0.6);
        game.Press("m_skip");
        game.Press("m_shut");
        game.See("m_CloseGuide");
        game.Press("PoolUIForm(Clone)/m_return");
        Follow(game, {"Guide_Join"});  // or the new soldiers would stay at home
        while (VK_UI::LineUpNewUIFormState::PlaceForIdle()) GivePlace(game);
        game.Press("LineUpNewUIForm(Clone)/m_return");
        Follow(game, {"Guide_OwnSoldiers"});
        game.See("m_StarUpGuide");
        game.Picture("tutorial-star");
        game.Press("m_LvupBtn");
        game.Until("a star", [] {
            const auto& soldiers = AccountInfo::GetInstance().accountSoldierInfos;
            return std::ranges::any_of(soldiers, [](const auto& soldier) { return soldier.star > 1; });
        });
        game.Press("m_Tip/m_CancelBtn");
        game.Press("SoldierUIform(Clone)/m_return");
        const size_t pieces = AccountInfo::GetInstance().accountEquipmentInfos.size();
        for (const char* step : {"Guide_Forge", "Guide_Forge", "Guide_Forging"}) Follow(game, {step});
        game.See("EquipmentForgingUIItem(Clone)");
        Check(AccountInfo::GetInstance().accountEquipmentInfos.size() > pieces, "the forge has made nothing");
        for (const char* next : {"EquipmentForgingUIItem(Clone)/m_confirmButton", "ForgingUIForm(Clone)/m_back"})
            game.Press(next);
        for (const char* step : {"Guide_Keep", "Guide_Raise"}) Follow(game, {step});  // the fourth level asks for it
        game.Until("a larger city", [] { return AccountInfo::GetInstance().accountRoleInfo->mainCityLevel == 3; });
        CloseCity(game);

        // Before the next one he is led the same way.
        game.Press("MainUIForm(Clone)/m_Zx");
        Fight(game, 4);
        game.Command("item 20007 1");  // he may have summoned already whom it brings
        WinAndReturn(game, 4);
        VK_Base::RookieGuideData::mShopGuide = true;   // whatever else the hub has to show waits until he has a place
        VK_Base::RookieGuideData::mJoinGuide = false;  // as for those who have won the level with an earlier version
        for (std::string step; step != "Guide_Raise";) {
            step = Follow(game, {"Guide_Hub", "Guide_Join", "Guide_CityLevel", "Guide_Keep", "Guide_Raise"});
            if (step != "Guide_Join") continue;
            while (VK_UI::LineUpNewUIFormState::PlaceForIdle()) GivePlace(game);
            game.Press("LineUpNewUIForm(Clone)/m_return");
            game.Press("MainUIForm(Clone)/m_Zx");
        }
        game.Until("a city for the fifth level",
                   [] { return AccountInfo::GetInstance().accountRoleInfo->mainCityLevel == 4; });
        EXPECT_FALSE(VK_UI::LineUpNewUIFormState::PlaceForIdle()) << "somebody waits at home";
    });
}

// The hub lights the shop first. Whoever has other plans than that doesn't go into the third battle as he is either.
TEST_F(PlaythroughTest, TheMapLeadsBackWhoeverHasMoreToTakeAlong) {
    Playthrough::WithPlenty = false;
    Play([](Playthrough& game) {
        game.Register();
        game.Press("MainUIForm(Clone)/m_Zx");
        for (const int32_t level : {1, 2}) {
            Fight(game, level);
            WinAndReturn(game, level);
        }
        for (const char* step : {"Guide_CityLevel", "Guide_Keep", "Guide_Raise"}) Follow(game, {step});
        CloseCity(game);
        game.Press("GiftCityUIForm(Clone)/m_close");
        game.See("m_MainUIFormGuide");
        game.See("m_Gifts/m_icon");  // the way back to that pack
        game.Picture("tutorial-shop");
        game.Pass(1);  // he reads it first
        game.Node("m_MainUIFormGuide")->GetComponent<Engine::Button>()->Invoke();
        game.Press("MainUIForm(Clone)/m_Zx");
        for (const char* step : {"Guide_Gear", "Guide_LineUp"}) Follow(game, {step});
        VisitLineUp(game);
        Follow(game, {"Guide_Heroes"});
        VisitHeroes(game);
    });
}

// A look isn't enough, nor is it to leave before he wears the relics.
TEST_F(PlaythroughTest, TheHubLeadsBackToEquipmentAndRelicsOnceEach) {
    static const auto comeBack = [](Playthrough& game) {
        game.Press("HeroUIform(Clone)/m_return");
        game.Pass(2);
        return game.IsActive("m_MainUIFormGuide");
    };
    Play([](Playthrough& game) {
        game.Register();
        game.Command("story 2");
        game.ReadNews();
        VK_Base::RookieGuideData::EquipmentGuide = true;
        game.Press("MainUIForm(Clone)/m_Yx");  // on his own
        game.See("m_EquipmentFrame");
        AI::TriggerBus::PostTrigger(VK_UI::GuideNews::Hub, VK_UI::GuideNews::Story);  // as the line-up's lesson does
        Check(comeBack(game), "nobody leads him to his equipment");
        Check(game.Click("MainUIForm(Clone)/m_Yx"), "it leads elsewhere");
        game.Press("m_EquipAll");
        game.See("m_RelicFrame");
        game.Press("m_EquipmentToggle");
        AI::TriggerBus::PostTrigger(VK_UI::ItemsChanged);
        game.Pass(1);
        Check(game.IsActive("m_EquipmentPage"), "news turn the page");
        Check(comeBack(game), "nobody leads him to his relics");
    });
    Play([](Playthrough& game) {
        game.Press("m_StartButton");
        game.ReadNews();
        game.See("m_MainUIFormGuide");
        Check(game.Click("MainUIForm(Clone)/m_Yx"), "it leads elsewhere");
        game.See("m_RelicFrame");
        Check(!comeBack(game), "the hub insists");
        game.Press("MainUIForm(Clone)/m_Yx");
        game.Press("m_All_Relic");
        game.See("m_CloseHeroUiFormGuide");
    });
}

// Before 1-4 he has won far more than the equipment that he didn't want to put on before 1-3.
TEST_F(PlaythroughTest, TheMapLeadsBackBeforeTheFourthLevelWhateverHeHasDeclined) {
    Play([](Playthrough& game) {
        game.Register();
        VK_Base::RookieGuideData::EquipmentGuide = true;
        for (const auto& [command, words] : {std::pair("story 2", "Guide_Gear"), std::pair("story 3", "Guide_Hub")}) {
            game.Command(command);
            game.ReadNews();
            VKUIManager::Open("MainLevelUIForm", VK_UI::UIScene::OutSide);  // whatever the hub may light
            game.SeeText("GuideUIForm(Clone)/m_Words", VK_UI::Language(words));
            for (const char* next : {"GuideUIForm(Clone)/m_Skip", "MainLevelUIForm(Clone)/m_return"}) game.Press(next);
        }
    });
}

// The city has opened new screens. The hub leads to their lessons one after the other, also after a restart, and never
// again to one that he has had.
TEST_F(PlaythroughTest, LessonsOutliveTheGame) {
    using Guides = VK_Base::RookieGuideData;
    Play([](Playthrough& game) {
        game.Register();
        for (const char* command : {"story 8", "city 3", "item 1 600", "item 5 40"}) game.Command(command);
        game.ReadNews();
        game.Press("MainUIForm(Clone)/m_City");
        game.Press("m_MainCity");
        game.Press("m_Lvup");
        game.Until("the lesson about bosses", []() -> bool { return Guides::mBossGuide; });
        Guides::mShopGuide = true;  // as after the second level
    });
    Play([](Playthrough& game) {
        game.Press("m_StartButton");
        game.ReadNews();
        game.See("m_MainUIFormGuide");
        game.Picture("lesson-shop");
        Check(game.Click("MainUIForm(Clone)/m_Shop"), "it leads elsewhere");
        for (const char* next : {"ShopUIForm(Clone)/m_NextGuideButton", "DiscountFiveUIForm(Clone)/m_Button_click",
                                 "m_getGuideReward", "m_EndGuide", "ShopUIForm(Clone)/m_return"})
            game.Press(next);
        game.See("m_MainUIFormGuide");
        Check(game.Click("MainUIForm(Clone)/m_Wf"), "it leads elsewhere");
        game.See("m_PlayModGuide");
    });
    Play([](Playthrough& game) {  // he hasn't seen the boss yet
        game.Press("m_StartButton");
        game.ReadNews();
        game.See("m_MainUIFormGuide");
        Check(game.Click("MainUIForm(Clone)/m_Wf"), "it leads elsewhere");
        game.See("m_PlayModGuide");
        game.Pass(1);
        Check(game.Click("m_BossChallenge"), "it leads elsewhere");
        game.See("m_bossGuide01");
    });
    Play([](Playthrough& game) {
        game.Press("m_StartButton");
        game.ReadNews();
        Check(!game.IsActive("m_MainUIFormGuide"), "the hub leads to what he knows");
    });
}

// Whoever taps beside a way, or has looked where it leads, isn't led there again, neither now nor after a restart. What
// the screens themselves explain still waits for him.
TEST_F(PlaythroughTest, DeclinedLessonsAreDeclined) {
    Play([](Playthrough& game) {
        using Guides = VK_Base::RookieGuideData;
        const auto isLed = [&game](std::initializer_list<VK_Base::DueLesson*> toNew) {  // once he has been elsewhere
            game.Press("MainUIForm(Clone)/m_Bag");
            for (auto* lesson : toNew) *lesson = true;
            game.Press("StorageUIForm(Clone)/m_return");
            game.Pass(2);
            return game.IsActive("m_MainUIFormGuide");
        };
        const auto leaveThemAtHome = [&game] {
            Guides::mJoinGuide = true;
            for (const char* next : {"MainUIForm(Clone)/m_Lineup", "m_SkipGuide", "LineUpNewUIForm(Clone)/m_return"})
                game.Press(next);
        };
        game.Register();
        game.Command("story 1");
        game.ReadNews();
        leaveThemAtHome();  // as after a defeat on 1-2
        game.Command("story 2");
        game.ReadNews();
        Check(isLed({&Guides::mLineupGuide}), "he never hears what the line-up is for");
        Check(game.Click("MainUIForm(Clone)/m_Lineup"), "it leads elsewhere");
        game.See("m_stepGuide01");
        for (const char* next : {"m_SkipGuide", "LineUpNewUIForm(Clone)/m_return"}) game.Press(next);
        for (const char* step : {"heroes", "HeroUIform"}) GuideUIForm::SetOver(step);  // as a no to the tutorial does
        Check(!isLed({&Guides::EquipmentGuide}), "he is asked again for his equipment");

        game.Command("story 4");
        game.ReadNews();
        leaveThemAtHome();
        game.Command("story 5");
        Check(!VK_UI::HubLessons::LeadToLineUp(), "he is led again to those whom he has left at home");

        for (const char* command : {"story 8", "city 5"}) game.Command(command);
        game.ReadNews();
        for (auto* lesson : {&Guides::mShopGuide, &Guides::mAuctionHousesGuide}) {
            Check(isLed({lesson}), "nobody leads him to what is new");
            game.Node("m_MainUIFormGuide")->GetComponent<Engine::Button>()->Invoke();
            VK_UI::UIFormBase::ShowTips("a tip is no visit elsewhere");
            game.Pass(4);
            Check(!game.IsActive("m_MainUIFormGuide"), "the hub insists");
        }
        Check(isLed({&Guides::WFGuide, &Guides::mBossGuide, &Guides::JJCGuide}), "nobody leads him to new battles");
        Check(game.Click("MainUIForm(Clone)/m_Wf"), "it leads elsewhere");
        game.See("m_PlayModGuide");
        game.Node("m_PlayModGuide")->GetComponent<Engine::Button>()->Invoke();
        game.Press("PlayModeLevelUIForm(Clone)/m_return");
        Check(!isLed({}), "it leads to the same list for each kind of battle");
    });
    Play([](Playthrough& game) {
        game.Press("m_StartButton");
        game.ReadNews();
        Check(!game.IsActive("m_MainUIFormGuide"), "the hub has forgotten what he has declined");
        game.Press("MainUIForm(Clone)/m_Wf");
        game.See("m_PlayModGuide");
        game.Pass(1);
        Check(game.Click("m_BossChallenge"), "the list points again at what he has declined");
        game.See("m_bossGuide01");
    });
}
