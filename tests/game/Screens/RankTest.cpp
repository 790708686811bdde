/*
 * Checks that a first victory gives the player a place in the story's ranking, then walks through
 * the other rankings and their rewards and takes pictures of them. The ranking is opened before
 * the battle and after it by the same helper, so the two results can be compared. The order
 * matters: the account has to be without a victory at the first look.
 */
#include "game/Account/Data/AccountInfo.h"
#include "game/Screens/Tools/MessageTools.h"
#include "tests/game/Screens/BattleSteps.h"

using namespace VK_UI;
using VK_Base::Data::AccountInfo;

namespace {

// As the screens of the levels do it. Gives the player's own place; 0 for none.
int OpenRanking(Playthrough& game, const char* tab) {
    VKTools::OpenUIAndClickButton("RankUIForm", tab, 200);
    // The row at the bottom counts as filled once it bears the player's name; read earlier, its
    // rank could still be that of an empty row. The text for having no place isn't a number, so it
    // is turned into 0 before std::stoi sees it.
    game.Until("the player's own place", [&] {
        return game.Has("DownDb/m_username")
               && game.Text("DownDb/m_username") == AccountInfo::GetInstance().accountRoleInfo->name;
    });
    game.Pass(1);
    const std::string place = game.Text("DownDb/m_rank");
    return place == Language("31") ? 0 : std::stoi(place);
}

}  // namespace

TEST_F(PlaythroughTest, AVictoryLeadsUpTheRanking) {
    Playthrough::WithPlenty = false;
    Play([](Playthrough& game) {
        Playthrough::WithPlenty = false;
        game.Register();
        // Any place but 0 here would make the check after the battle worthless.
        if (OpenRanking(game, "m_MainLine")) throw std::runtime_error("a place for nothing");
        game.Press("RankUIForm(Clone)/m_return");
        game.Press("m_Zx");
        Fight(game);
        Win(game, 1);
        game.LeaveResult();
        game.Press("LockUIForm(Clone)/m_close");
        const int place = OpenRanking(game, "m_MainLine");
        if (!place) throw std::runtime_error("no place for a victory");
        if (game.Text("DownDb/m_userLevelText") != "1-1") throw std::runtime_error("another level than he won");
        game.Picture("ranks-story");

        for (const char* tab : {"m_Get", "m_Boss", "m_Ranked", "m_Trial"}) {
            game.Press(std::string("RankUIForm(Clone)/LeftPanel/") + tab);
            game.Pass(1.5);
            // Skips the "m_" in front: "m_Get" gives "ranks-Get".
            game.Picture(std::string("ranks-") + (tab + 2));
            game.Press("RankUIForm(Clone)/LeftPanel/m_Gift");
            game.Pass(1);
            game.Picture(std::string("ranks-") + (tab + 2) + "-rewards");
            // Compares the letters, not the pointers. Only this ranking has rewards to take here,
            // and its button disappears once all are taken.
            if (std::string_view(tab) == "m_Get") {
                game.Press("m_oneallTack");  // others have won these levels first
                game.Press("RewardUIForm(Clone)/m_barImg");
                game.Until("all rewards", [&] { return !game.IsActive("m_oneallTack"); });
                game.Press("m_Rewardclose");
            } else {
                game.Press("m_AllRankReward/m_close");
            }
        }

        VKUIManager::Open("ActSummonUIForm", UIScene::OutSide);
        game.Press("ActSummonUIForm(Clone)/m_RankPage");
        game.Until("the ranking of the sprint",
                   [&] { return game.IsActive("ActSummonUIForm(Clone)/m_Content/m_rank"); });
        game.Pass(1);
        game.Picture("ranks-sprint");
    });
}
