/*
 * Plays through the hero screen by tapping as the player does, and then asks the account data
 * whether the taps have had their effect. The helpers read CurrentHero() afresh when they are
 * called, so their results move with the hero who is shown. Both tests call Play twice: the first
 * run registers a player, and the second enters with the start button and meets the account as it
 * was left. They keep apart the hero who is looked at and the hero who leads, and check whose gear
 * counts and who fights.
 */
#include "game/Account/State/AccountNews.h"
#include "game/Account/State/HeroState.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Equipment/Gear.h"
#include "game/Screens/LineUp/LineUpItems.h"
#include "game/Screens/VKUIManager.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "tests/game/Screens/BattleSteps.h"

using namespace VK_UI;
using namespace VK_Base::Data;
using Varnok::PlayerSelfDatabase;

namespace {

void OpenHeroes(Playthrough& game) {
    VKUIManager::Open("HeroUIform", UIScene::OutSide);
    game.See("m_EquipmentPage");
    game.Pass(1);
}

int32_t Attack() {
    return AccountInfo::GetInstance().FindHeroDetail(CurrentHero())->battleInitAtk();
}

// The name in m_Ocptext shows that the tap has arrived, so the caller may go on with this hero at
// once. The icon is found by the hero's title in the config.
void LookAt(Playthrough& game, int32_t hero) {
    game.Press("m_SoldierContent/" + HeroConfig::Get(hero)->title + "/m_HeroIcon");
    game.SeeText("m_Ocptext", HeroConfig::Get(hero)->Names());
}

// From the heroes, over what one of his items is and where it is found.
void GoToTheMap(Playthrough& game) {
    game.Press("HeroUIform(Clone)/m_CoinIcon");
    game.Press("ItemDesFromUIItem(Clone)/m_goButton");
    game.See("MainLevelUIForm(Clone)");
}

// WornBy gives 0 for an empty place, so counting the other ids gives the filled ones: 8 with all
// equipment on, 7 once the ring is off.
template <class Piece>
ptrdiff_t Worn() {
    return std::ranges::count_if(WornBy<Piece>(CurrentHero()), [](uint64_t onlyId) { return onlyId != 0; });
}

}  // namespace

TEST_F(PlaythroughTest, WhatAHeroWearsIsKeptAndCounts) {
    Playthrough::ToldAgain = true;
    Play([](Playthrough& game) {
        game.Register();
        OpenHeroes(game);
        game.Picture("hero-new");

        // The first one in the storage is for an empty place.
        const int32_t bare = Attack();
        game.Press("m_AllEquipScrollView/m_Rare");
        game.See("m_onBtn");
        game.Picture("hero-piece");
        game.Press("m_onBtn");
        game.SeeTip("50");
        game.Until("a worn piece", [] { return Worn<EquipmentInfo>() == 1; });
        game.Press("m_EquipAll");
        game.Until("all places", [] { return Worn<EquipmentInfo>() == 8; });
        // All eight places are filled by now, so the attack must exceed the one read before the
        // first piece was put on.
        EXPECT_GT(Attack(), bare);
        game.Pass(3);
        game.Picture("hero-equipment");

        // A better ring: compared, put on, and taken off.
        game.Command("item 30202 1");
        // The new piece is expected at the end of what he owns, hence back().
        game.Until("the ring", [] { return Gear<EquipmentInfo>::Owned().back().id == 30202; });
        AI::TriggerBus::PostTrigger(HeroesChanged);
        game.Pass(3);
        game.Press("m_AllEquipScrollView/m_Rare");
        game.See("m_change");
        game.See("m_Choose/m_up");
        game.Pass(0.5);
        game.Picture("hero-compare");
        game.Press("m_onBtn");
        game.SeeTip("262");
        game.Pass(1);
        game.Press("m_RingEquipArea/m_Rare");
        game.Press("m_offBtn");
        game.Until("an empty place", [] { return Worn<EquipmentInfo>() == 7; });

        game.Press("m_RelicToggle");
        game.Press("m_All_Relic");
        game.Until("all relics", [] { return Worn<RelicEquipmentInfo>() == 6; });
        game.Pass(3);
        game.Picture("hero-relics");
        game.Press("m_AttributeToggle");
        game.Picture("hero-attributes");
        game.Press("m_ExcWeapon");
        game.Picture("hero-weapon");

        // Another hero shows, and wears the same things; the one who led still leads.
        const int32_t leader = CurrentHero();
        game.Press("m_OpenBigView");
        game.Picture("hero-all");
        LookAt(game, HeroId::Maren);
        game.Press("m_CloseBigView");
        game.Press("m_EquipmentToggle");
        game.Press("m_EquipAll");
        game.Until("Maren's gear", [] { return CurrentHero() == HeroId::Maren && Worn<EquipmentInfo>() == 8; });
        game.Press("m_Expansion");
        game.Pass(0.5);
        game.Picture("hero-bag");
        game.Press("m_UpGrade");
        game.SeeText("m_EquipNum", "/120");
        // CurrentHero() is Maren here while LeadingHero() must not have moved. Leaving the screen
        // then brings CurrentHero() back to the leader.
        EXPECT_EQ(LeadingHero(), leader);
        game.Press("m_return");
        game.Until("the leader's gear", [=] { return CurrentHero() == leader; });
    });
    Play([](Playthrough& game) {
        game.Press("m_StartButton");
        game.See("m_Zx");
        // These are the numbers the first run ended with: eight pieces less the ring, and six
        // relics.
        game.Until("the account", [] { return Worn<EquipmentInfo>() == 7 && Worn<RelicEquipmentInfo>() == 6; });
        OpenHeroes(game);
        EXPECT_FALSE(game.Has("m_RingEquipArea/m_Rare"));
        EXPECT_TRUE(game.Has("m_WeaponEquipArea/m_Rare"));

        // Whom he chooses to lead stays when he leaves, and is the hero of the line-up.
        LookAt(game, HeroId::Oskar);
        game.Press("m_Choose");
        ChooseHero(game, HeroId::Oskar);
        game.Press("HeroUIform(Clone)/m_return");
        game.Until("the other leader", [] {
            return CurrentHero() == HeroId::Oskar && LineUpNewUIFormState::CurrentData().HeroId() == HeroId::Oskar;
        });
    });
}

TEST_F(PlaythroughTest, OnlyTheHeroWhoIsChosenFights) {
    Play([](Playthrough& game) {
        game.Register();
        OpenHeroes(game);
        LookAt(game, HeroId::Maren);
        // This way off the hero screen goes over an item's description and not over m_return, so
        // Maren is still the one looked at when the map opens.
        GoToTheMap(game);
        Fight(game);
        Check(PlayerSelfDatabase::heroID == HeroId::Ilva, "he fights at whom the player has only looked");
        Check(CurrentHero() == HeroId::Ilva, "and his gear counts");
    });
    Play([](Playthrough& game) {
        game.Press("m_StartButton");
        game.See("m_Zx");
        OpenHeroes(game);
        LookAt(game, HeroId::Maren);
        GoToTheMap(game);
        game.Press("Level1/m_levelicon");
        game.Press("m_lineup");
        game.Press("m_character");
        ChooseHero(game, HeroId::Oskar);
        // He only has a look at another page, which has the hero of before.
        game.BeforeTheAnswer([&] {
            const auto tabs = game.Node("m_lineupPage")->GetComponentsInChildren<LineupPageUIItem>();
            // Page 1 and then page 0 again, while the answer to the choice of Oskar is still
            // outstanding. Turning the pages must not put the earlier hero back in his place.
            for (const size_t page : {1, 0}) {
                tabs[page]->mButton->Invoke();
                game.Pass(0.6);
            }
        });
        game.Press("LineUpNewUIForm(Clone)/m_return");
        game.Press("m_ready");
        BattleBegins(game);
        Check(PlayerSelfDatabase::heroID == HeroId::Oskar, "the hero of the line-up doesn't fight");
    });
}
