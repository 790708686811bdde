/*
 * Plays whole sessions through the screens to prove that choices about the line-up outlast the
 * session and reach the battle. In both tests a first session makes the choices and a second
 * begins again at the start button and compares what has come back. One test learns talents, leads
 * with another hero and bans a soldier, then fights to see the effect. The other makes its choices
 * while the line is broken, so the client's state has to hold against what the server tells after
 * the reconnect.
 */
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/HeroState.h"
#include "game/Screens/Battle/CardDraw.h"
#include "game/Screens/LineUp/LineUpItems.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "tests/game/Screens/BattleSteps.h"

using namespace VK_UI;
using VK_Base::Data::AccountInfo, Varnok::PlayerSelfDatabase;

namespace {

// Epic is put into the line-up and banned afterwards, so its absence from the drawn cards speaks
// for the ban and not for a soldier that was missing anyway.
constexpr int32_t Legend = 23001, Epic = 20005;

// Opens a form by its name, without a way through the lobby, and waits for its node, which carries
// the suffix: "TalentNewUIForm" is awaited as "TalentNewUIForm(Clone)".
void OpenScreen(Playthrough& game, const std::string& name) {
    VKUIManager::Open(name, UIScene::OutSide);
    game.See(name + "(Clone)");
    game.Pass(0.5);
}
bool Knows(uint32_t talent) {
    return TalentNewUIFormState::IsActive(talent);
}
int32_t Points() {
    return AccountInfo::GetItemCount(ItemId::TalentPoint);
}

}  // namespace

TEST_F(PlaythroughTest, TalentsAndLineUpsAreKeptAndFelt) {
    Play([](Playthrough& game) {
        game.Register();
        // Taken before any talent is learned, as the measure for the harder blows below.
        const int32_t attack = AccountInfo::GetInstance().FindHeroDetail(HeroId::Oskar)->realAtk();

        OpenScreen(game, "TalentNewUIForm");
        const int32_t points = Points();
        game.Press("m_talent1");
        game.Picture("talents");
        game.Press("m_ActiveBtn");
        game.Until("the first talent", [] { return Knows(1); });
        game.Press("m_reset");
        game.Press("m_YChangeTip");
        // Both halves are needed: the talent has to be gone and the count has to be back at
        // exactly what it was before the talent was bought.
        game.Until("the points", [=] { return !Knows(1) && Points() == points; });
        game.Press("RewardUIForm(Clone)/m_barImg");
        for (const char* talent : {"m_talent1", "m_talent2"}) {
            game.Press(talent);
            game.Press("m_ActiveBtn");
        }
        // The first talent was given back, so both are bought here. The attack has to rise above
        // the starting value, not merely stay there.
        game.Until("harder blows", [=] {
            return Knows(2) && AccountInfo::GetInstance().FindHeroDetail(HeroId::Oskar)->realAtk() > attack;
        });
        game.Picture("talents-learned");
        game.Press("TalentNewUIForm(Clone)/m_return");

        game.Press("MainUIForm(Clone)/m_Lineup");
        game.SeeText("m_name1", Language("HeroConfig_Name_10003"));
        game.Picture("line-up");
        game.Press("m_character");
        game.See("ChangeHeroUIForm(Clone)");
        game.Pass(1);
        game.Picture("line-up-hero");
        ChooseHero(game, HeroId::Oskar);
        game.SeeText("m_name1", Language("HeroConfig_Name_10002"));
        // An epic soldier joins the first group.
        LineUpNewUIFormState::mLineupBaseInfo[0]->SoldierIds()[0]->SoldierIds()[1] = Epic;
        // The soldier was written past the screen into group 0, place 1. So the test itself calls
        // SetData and posts Changed, and then waits for the name on the card. The second session
        // reads the same place.
        LineUpNewUIFormState::SetData();
        AI::TriggerBus::PostTrigger(LineUpNewUIFormState::Changed);
        game.SeeText("m_soldier_shishi/m_name_textE", Language("SoldierConfig_Name_20005"));
        game.Press("LineUpNewUIForm(Clone)/m_return");
        game.Until("the other hero", [] { return PlayerSelfDatabase::heroID == HeroId::Oskar; });

        OpenScreen(game, "ForbiddenUIForm");
        game.Press("m_EpicScroll/m_add");
        game.Press("m_HeroListScrollView/m_Icon");
        game.Picture("bans-choice");
        game.Press("m_ConfirmButton");
        game.Until("a soldier at home", [] { return ForbiddenUIFormState::mBanIDs.Find(Epic); });
        game.Pass(1);
        game.Picture("bans");
    });
    Play([](Playthrough& game) {
        game.Press("m_StartButton");
        game.See("m_Zx");
        // The third talent was not learned; without this check, a game that counts every talent as
        // active would pass.
        Check(Knows(1) && Knows(2) && !Knows(3), "talents are forgotten");
        const auto& lineup = LineUpNewUIFormState::CurrentData();
        Check(lineup.HeroId() == HeroId::Oskar && lineup.SoldierIds()[0]->SoldierIds()[1] == Epic,
              "the line-up is forgotten");
        Check(ForbiddenUIFormState::mBanIDs.Find(Epic), "a ban is forgotten");

        game.Press("m_Zx");
        Fight(game);
        Check(PlayerSelfDatabase::heroID == HeroId::Oskar, "another hero fights");
        const auto hero = AccountInfo::GetInstance().FindHeroDetail(HeroId::Oskar);
        // Compares with the hero's own base value, because the figure from the first session isn't
        // at hand here.
        Check(hero->realAtk() > hero->atk, "he hits no harder");
        bool legend = false;
        // A banned soldier must be missing from every candidate, while one card with the legend is
        // enough.
        for (const auto& card : CardDraw::Candidates()) {
            Check(card->id != Epic, "somebody comes who should stay at home");
            legend |= card->id == Legend;
        }
        Check(legend, "the legend of the line-up doesn't come");
    });
}

// The server first tells of everything as it knows it, and only then hears what he has done meanwhile.
TEST_F(PlaythroughTest, AnOutageTurnsNoLineUpBack) {
    // Static, so that the lambdas given to Play can use it without capturing anything.
    static const auto expectChoices = [] {
        EXPECT_EQ(LineUpNewUIFormState::mCurrentID, 2);
        std::vector<uint32_t> heroes;
        for (const auto& lineup : LineUpNewUIFormState::mLineupBaseInfo) heroes.push_back(lineup->HeroId());
        // Compares the first three pages. With fewer pages the list is filled up with zeros, and
        // the comparison fails.
        heroes.resize(3);
        EXPECT_THAT(heroes, testing::ElementsAre(HeroId::Oskar, HeroId::Dunstan, HeroId::Ilva));
    };
    Play([](Playthrough& game) {
        game.Register();
        for (const char* cheat : {"city 2", "item 33 100", "item 201 100"}) game.Command(cheat);
        VKUIManager::CloseAllUI();
        const auto lead = [&](int32_t hero) {
            game.Press("LineUpNewUIForm(Clone)/m_character");
            ChooseHero(game, hero);
        };
        const auto turnTo = [&](size_t page) {
            // Pages count from 1 and the items from 0, so turnTo(3) invokes item 2.
            game.Node("m_lineupPage")->GetComponentsInChildren<LineupPageUIItem>()[page - 1]->mButton->Invoke();
            game.Pass(1);
        };
        OpenScreen(game, "LineUpNewUIForm");
        game.BreakLine();
        game.Press("m_onelvup");  // its answer shows the page anew
        lead(HeroId::Oskar);
        turnTo(3);
        turnTo(2);
        lead(HeroId::Maren);
        game.MendLine();
        game.AwaitAnswers();
        EXPECT_GT(LineUpNewUIFormState::mLineupLvs[0], 1u);
        // Page 2 was in view when the line came back. Dunstan takes Maren's place there, which
        // also shows that the answers haven't turned the page.
        lead(HeroId::Dunstan);
        game.AwaitAnswers();
        expectChoices();
    });
    Play([](Playthrough& game) {
        game.Press("m_StartButton");
        game.See("m_Zx");
        expectChoices();
    });
}
