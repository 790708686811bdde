/*
 * Tests the trial island, from its plain rules up to whole runs that are played through the
 * screens against a server. The first tests call the rules for dropping units, drawing luck and
 * placing large enemies directly. The playthroughs press nodes by name, wait until TrialRun shows
 * what the server has answered, and compare that with the screen. Where the order of events
 * matters, replies are held back through Playthrough::HoldReplies and let go by ReleaseReplies.
 * The steps of a run build on each other: places, the number of units and the cell he stands on
 * are carried from one step to the next. The last tests cover the timer for stamina and a session
 * that is lost on the way into a battle.
 */
#include "engine/Core/Random.h"
#include "engine/UI/Rectangle.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/TrialRun.h"
#include "game/Screens/Tools/StillScreen.h"
#include "game/Screens/Trials/TrialGrid.h"
#include "game/Screens/Trials/TrialMapUIForm.h"
#include "game/Screens/Trials/TrialOffers.h"
#include "game/Tables/Config/Battle/LuckConfig.h"
#include "game/Tables/Config/IslandIds.h"
#include "game/Tables/Config/Maps/TrialCamp.h"
#include "game/Tables/Messages/C2SGetRank.h"
#include "game/Tables/Messages/C2STrialCampInfoBattleEnd.h"
#include "game/Tables/Messages/C2STrialCampInfoGo.h"
#include "game/Tables/Messages/C2STrialInnerShopBuy.h"
#include "game/Tables/Messages/CampInfo.h"
#include "game/Tables/Messages/PosXY.h"
#include "game/Tables/Messages/RankBaseData.h"
#include "game/Tables/Messages/RankItem.h"
#include "game/Tables/Messages/S2CApplyTrialCampInfo.h"
#include "game/Tables/Messages/S2CGetTrialStrength.h"
#include "game/Tables/Messages/S2CGMRequest.h"
#include "game/Tables/Messages/TrialCampLoginInfo.h"
#include "game/Tables/Messages/TrialCampSoldier.h"
#include "game/World/Scenes/GameManager.h"
#include "server/Clock.h"
#include "server/Island.h"
#include "tests/game/Screens/BattleSteps.h"
#include "tests/game/Screens/FormFixture.h"
#include "tests/game/Screens/RoyaleNews.h"

using namespace VK_UI;
using VK_Base::Data::AccountInfo;

// What becomes of a unit that is dropped somewhere in the camp.
TEST(TrialCampTest, UnitsChangePlacesOrJoin) {
    using enum TrialCamp::Drop;
    using TrialCamp::Unit;
    constexpr uint32_t Hero = 10001, Bows = 20001, Spears = 20002;
    constexpr Unit Nobody;
    // A unit is its id, its stars and its place, where place 0 is the bag. Two of the same soldier
    // with equal stars merge until they have three. Otherwise they change places if the dropped
    // one stood in the camp; if he came from the bag he replaces the other. Heroes neither merge
    // nor go into the bag, so a soldier from the bag can't push one out.
    const struct {
        const char* What;
        Unit Dropped;
        uint32_t Place;
        Unit There;
        TrialCamp::Drop Outcome;
    } cases[] = {{"on itself", {Bows, 1, 3}, 3, {Bows, 1, 3}, Back},
                 {"beside the camp", {Bows, 1, 3}, 26, Nobody, Back},
                 {"out of the bag", {Bows, 1, 0}, 3, Nobody, Place},
                 {"to an empty place", {Hero, 1, 3}, 4, Nobody, Place},
                 {"on the same", {Bows, 2, 0}, 4, {Bows, 2, 4}, Merge},
                 {"on the same with another star", {Bows, 1, 3}, 4, {Bows, 2, 4}, Swap},
                 {"on the same with all stars", {Bows, 3, 3}, 4, {Bows, 3, 4}, Swap},
                 {"heroes don't merge", {Hero, 1, 3}, 4, {Hero, 1, 4}, Swap},
                 {"from the bag on others", {Bows, 1, 0}, 4, {Spears, 1, 4}, Replace},
                 {"from the bag on a hero", {Bows, 1, 0}, 4, {Hero, 1, 4}, Back},
                 {"a hero into the bag", {Hero, 1, 3}, 0, Nobody, Back},
                 {"into the bag", {Bows, 1, 3}, 0, Nobody, ToBag}};
    for (const auto& one : cases)
        EXPECT_EQ(TrialCamp::Judge(one.Dropped, one.Place, one.There), one.Outcome) << one.What;
}

TEST(TrialCampTest, AllLuckHelpsThere) {
    Engine::Content::SetFolder(ProjectRoot() + "/content");
    std::set<uint32_t> drawn;
    // One seed draws just a part of the cards, so the cards of 199 seeds are put together to see
    // the whole pool. Fixed seeds make the result the same each time. Whoever adds a card to the
    // pool has to add it to the list below.
    for (uint32_t seed = 1; seed < 200; ++seed)
        for (const uint32_t luck : Server::Island::DrawLuck(seed, {})) drawn.insert(luck);
    EXPECT_THAT(drawn, testing::ElementsAre(1, 2, 3, 8, 9, 10, 11, 15, 16, 17, 18, 19, 20,
                                            21));  // the others are for those who learn, call and come back
}

TEST(TrialCampTest, LargeEnemiesCoverTheirNeighbours) {
    using testing::ElementsAre;
    // Cells are counted from 1, row by row, five to a row. An enemy of size 3 on cell 1 would
    // cover nine cells, but the edges leave its own and 2, 6 and 7. The cell itself is not in the
    // answer, and an even size such as 2 covers no neighbours.
    const auto covered = &TrialMonsterGridUIItem::GetSurroundingIndices;
    EXPECT_THAT(covered(13, 2), testing::IsEmpty());
    EXPECT_THAT(covered(1, 3), ElementsAre(2, 6, 7));
    EXPECT_EQ(covered(13, 5).size(), 24u);
    // From the middle, size 5 already reaches the whole grid. A larger one has to be cut to the
    // grid before it is used in a loop or turned into a signed number.
    EXPECT_EQ(covered(13, 4'000'000'000).size(), 24u);  // whatever a server says
}

namespace {

template <class Request>
void MustRefuse(Playthrough& game, const Request& request, const std::string& what) {
    // The request goes to the server without passing through a screen, since the screens wouldn't
    // offer it. A finished reply without a result is a refusal; until it is finished, an empty
    // result says nothing, hence the wait.
    const auto reply = Ask(request);
    game.Until("an answer", [&] { return reply.IsDone(); });
    Check(!reply.Result(), what + " is allowed");
}

// What only a false client would ask.
void MustRefuseTricks(Playthrough& game) {
    const struct {
        const char* What;
        std::vector<std::array<uint32_t, 2>> Way;
    } walks[] = {{"a leap", {{8, 23}}},
                 {"a walk over water", {{8, 24}, {8, 23}, {8, 22}}},
                 {"a way past enemies", {{9, 25}, {10, 25}}},
                 {"nowhere", {{4'000'000'000, 25}}}};
    // The cells of a way are sent in the order in which they would be walked. That lets the leap,
    // a single cell that is not next to him, be told from the walk over water, which gets to the
    // same cell step by step.
    for (const auto& walk : walks) {
        Msg::C2STrialCampInfoGo request;
        for (const auto& [x, y] : walk.Way) {
            const auto& step = request.Pos().emplace_back(std::make_shared<Msg::PosXY>());
            step->SetX(x);
            step->SetY(y);
        }
        MustRefuse(game, request, walk.What);
    }
    // Too many at once, an id that is not for sale, and a purchase of nothing.
    for (const auto& [soldier, count] : {std::pair(20001u, 99u), {1u, 1u}, {20001u, 0u}}) {
        Msg::C2STrialInnerShopBuy request;
        request.SetId(soldier);
        request.SetNum(count);
        MustRefuse(game, request, "this purchase");
    }
    Msg::C2STrialCampInfoBattleEnd victory;
    victory.SetIsVictory(true);
    MustRefuse(game, victory, "a victory without a battle");
}

// Pointer positions are taken from the world position of a node's centre, so this can be passed
// straight to the driver for clicks and drags.
Engine::Vector2 MiddleOf(const Engine::SceneObject& node) {
    return Engine::Vector2(node.ToWorld(Engine::Vector3(Engine::Rectangle::Of(node)->Area().Centre(), 0)));
}

// A tap on a cell of the island, which comes into sight before.
void Tap(Playthrough& game, int32_t x, int32_t y) {
    // An answer that comes in later could move him or open a form between the look at the map and
    // the click.
    game.AwaitAnswers();
    // On a slow line, the tutorial may come after him.
    const std::string skip = "GuideUIForm(Clone)/m_Skip";
    if (game.IsActive(skip)) game.Press(skip);
    const auto map = game.Node("map");
    // A function and not a value, since each drag moves the map and the cell with it. Cells are
    // 128 wide and the half leads to the centre: cell (10, 25) lies at (1344, 3264) on the map.
    const auto place = [&] {
        const Engine::Vector2 cell = (Engine::Vector2(x, y) + 0.5f) * 128.0f;
        return Engine::Vector2(map->ToWorld(Engine::Vector3(cell, 0)));
    };
    const Engine::Vector2 middle = MiddleOf(*game.Node("Sea")), reach = middle * 0.6f;
    // Dragging by middle - place brings the cell towards the middle. The clamp keeps the finger on
    // the screen, so a far cell takes several drags, and the loop ends early once the cell is
    // within reach. After five it clicks in any case, so that a map that won't move fails in a
    // later check instead of hanging here.
    for (int drags = 0; drags < 5 && glm::any(glm::greaterThan(glm::abs(place() - middle), reach)); ++drags) {
        game.Driver::Drag(middle, middle + glm::clamp(middle - place(), -reach, reach));
        game.Pass(0.5);
    }
    game.Driver::Click(place());
    game.Pass(0.6);
}

bool StandsAt(int32_t x, int32_t y) {
    // There may be no run yet while a caller is waiting, and then he stands nowhere.
    const auto& run = TrialRun::msApplyTrialCampInfo->CampInfo();
    return run && run->PlayerPos()->X() == uint32_t(x) && run->PlayerPos()->Y() == uint32_t(y);
}

// The tap only proposes the way and the tip confirms it. The end is read from the position in
// TrialRun and not from the figure. Rewards that lie on the way are closed, or they would cover
// the map for the next tap.
void Walk(Playthrough& game, int32_t x, int32_t y) {
    Tap(game, x, y);
    game.Press("TrialTipsUIForm(Clone)/m_YChangeTip");
    game.Until("the end of the way", [&] { return StandsAt(x, y); });
    game.Pass(0.5);
    while (game.Has("RewardUIForm(Clone)/Title")) game.Press("RewardUIForm(Clone)/Title"), game.Pass(0.5);
}

TrialRun::Unit UnitOf(uint64_t id) {
    // There is no check for a missing id, so the unit has to be in the list. Callers look him up
    // again each time instead of keeping him, and so see the list as it is after the latest
    // answer.
    return *std::ranges::find(TrialRun::allTrialSoldiers, id, &Msg::TrialCampSoldier::OnlyId);
}

void ReleaseReplies() {
    // The flag has to change before the waiting threads are woken: one that still read true would
    // go back to sleep.
    Playthrough::HoldReplies = false;
    Playthrough::HoldReplies.notify_all();
}

// On the screen of the camp.
Engine::Vector2 PointOf(Playthrough& game, uint64_t unit) {
    const auto screen = game.Node("TrialIslandReadyUIForm(Clone)");
    for (const auto& item : screen->GetComponentsInChildren<TrialUnitItem>())
        if (item->trialSoldier && item->trialSoldier->OnlyId() == unit) return MiddleOf(item->Object());
    throw std::runtime_error("nobody to drag");
}
// The type of the number chooses the overload: 64 bits are the id of a unit, 32 bits a place. That
// is why a literal place is written 7u. Places count from 1 and the children of the grid from 0.
Engine::Vector2 PointOf(Playthrough& game, uint32_t place) {
    return MiddleOf(game.Node("m_grids")->Child(place - 1));
}

// Who has joined, what they have learned, and what one of them may learn now, as the game knows it.
Varnok::NetBytes TheCamp() {
    // The message is used as a container and is not sent. Written to bytes, two states of the camp
    // can be compared whole, including the order of the units.
    Msg::S2CEnterTrialCampInfo camp;
    camp.AllSoldiers() = TrialRun::allTrialSoldiers;
    camp.StrengthenInfos() = TrialRun::msApplyTrialCampInfo->CampInfo()->StrengthenInfos();
    Varnok::NetBytes bytes;
    camp.WriteTo(bytes);
    return bytes;
}

// Whoever is in the player's hand is as large as in his place, and below the finger.
void ExpectInHand(Playthrough& game, Engine::Vector2 finger, Engine::Vector2 size) {
    // A dragged unit is the last child of the screen, which keeps it in front of the others. This
    // holds only during a drag, so it has to be called between the press and the release.
    const auto& unit = *game.Node("TrialIslandReadyUIForm(Clone)")->Children().back();
    EXPECT_EQ(unit.Name(), "m_content");
    EXPECT_LT(glm::distance(MiddleOf(unit), finger), 20);
    EXPECT_LT(glm::distance(Engine::Rectangle::Of(unit)->Size(), size), 1);
}

void OpenIsland(Playthrough& game) {
    game.Press("m_Wf");
    game.Press("m_TrialIsland");
}

// The camp of enemies on this cell.
void Attack(Playthrough& game, int32_t x, int32_t y) {
    Tap(game, x, y);
    game.See("m_battleReady");
    game.Pass(1);
    game.Picture("trial-enemies");
    // Whatever is still on its way has to arrive first, since the next line holds back all that
    // follows.
    game.AwaitAnswers();
    Playthrough::HoldReplies = true;
    game.Press("m_battleReady");
    game.Pass(0.5);
    if (game.Has("QuestionUIForm(Clone)")) game.Press("m_Yes");  // it is the last one, and there is more on the island
    if (TrialRun::CheckBattleTip()) game.Press("TrialSoldierCheckTipsUIForm(Clone)/m_YChangeTip");  // some wait idly
    game.Pass(0.5);
    // With the replies held he is sure to be still on his way into the battle, and a click on the
    // camp must do nothing then. Without the hold, a fast answer could begin the battle first, and
    // the check below would prove nothing.
    game.Click("TrialMapUIForm(Clone)/m_set");
    game.Pass(0.5);
    Check(!game.Has("TrialIslandReadyUIForm(Clone)"), "the camp opens on the way into the battle");
    ReleaseReplies();
    BattleBegins(game);
}

// The pause that lists the camp. No screen opens it yet.
void Pause(Playthrough& game, bool onlyLooks = false) {
    VKUIManager::Open("TrialStopUIform", UIScene::Battle, onlyLooks);
    game.See("TrialStopUIform(Clone)");
    game.Pass(1);
    Check(Varnok::GameManager::TimeScalePause(), "the battle goes on behind the pause");
}

// What it shows of the camp, and of the luck of the run.
void LookAtThePause(Playthrough& game) {
    const std::string pause = "TrialStopUIform(Clone)/";
    Varnok::PlayerSelfDatabase::luckPools.push_back(LuckConfig::Get(1));
    // The real camp is put aside for a made-up one with known units. It comes back right after the
    // pause has opened, because by then the lists are filled and the battle and later steps need
    // the real one.
    const auto camp = std::exchange(TrialRun::allTrialSoldiers, {});
    for (const auto& [unit, place] : {std::pair(10001u, 13u), {20001u, 1u}, {20001u, 2u}, {20002u, 3u}, {20003u, 0u}}) {
        const auto& one = TrialRun::allTrialSoldiers.emplace_back(std::make_shared<Msg::TrialCampSoldier>());
        one->SetSoldierId(unit);
        one->SetPosId(place);
    }
    Pause(game);
    TrialRun::allTrialSoldiers = camp;
    std::string army;
    for (const char* occupation : {"Knight", "Warrior", "Archer", "Spearman", "Swordsman", "Assassin", "Magician"}) {
        const std::string name = pause + "m_" + occupation;
        army += game.Text(name + "Num") + " ";
        EXPECT_EQ(std::to_string(game.Node(name + "List")->ChildCount()), game.Text(name + "Num")) << occupation;
    }
    // Five units go in and three are counted, two under Knight and one under Archer, in the order
    // of the loop. The loop also compares each number with the entries that are really in its
    // list.
    EXPECT_EQ(army, "2 0 1 0 0 0 0 ");
    game.Press(pause + "LuckIconUIItem(Clone)/m_Frame");
    game.See(pause + "m_luckMask/LuckdbNewUIItem(Clone)");
    game.Pass(1);
    game.Picture("trial-pause-luck");
    game.Press(pause + "m_luckMask");
    game.Press(pause + "m_checkTrialqh");
    game.Press("TrialDetailsUIForm(Clone)/m_BackButton");
    game.Press(pause + "m_SoldierDetail");
    game.Press("StatisticsDetailUIForm(Clone)/m_CloseButton");
    game.Picture("trial-pause");
    game.Press(pause + "m_continue");
    // The pause is opened again below, and its check of the time scale would pass by itself if the
    // first pause were still in force.
    game.Until("the battle again", [] { return !Varnok::GameManager::TimeScalePause(); });

    Pause(game, true);
    Check(!game.IsActive(pause + "m_continue") && !game.IsActive(pause + "m_giveup"), "he could leave");
    game.Picture("trial-pause-looks");
    game.Press(pause + "m_CLose");
    game.Until("the battle again", [] { return !Varnok::GameManager::TimeScalePause(); });
}

// Only the enemies are killed; the victory itself has to be noticed by the game, as after a real
// fight.
void Conquer(Playthrough& game) {
    using Varnok::EntityWorldManager;
    static const Engine::Query enemies = Engine::All<Varnok::MonsterTag>();
    for (const Engine::Entity enemy : EntityWorldManager::World().Entities(enemies)) Kill(enemy);
    game.See("m_VictoryText");
    game.Pass(1);
}

void BackToTheMap(Playthrough& game) {
    game.Press("m_InfoMask");
    game.See("TrialMapUIForm(Clone)");
    // The map can be there while the loading window still covers it and would take the taps.
    game.Until("a quiet map", [&] { return !game.IsActive("LoadingWindow"); });
    game.Pass(3);
}

}  // namespace

TEST_F(PlaythroughTest, ARunOverTheTrialIsland) {
    Playthrough::WithPlenty = false;
    Play([](Playthrough& game) {
        const Engine::FixedRandomSeeds seeds(3);
        game.Register();
        game.Command("story 6");
        game.Command("item 223 200");
        game.Press("LockUIForm(Clone)/m_close");
        game.Press("m_Skip");
        game.Until("the end of the guide", [&] { return !game.Has("m_Skip"); });
        VK_Base::RookieGuideData::SLDGuide = true;  // as after a victory
        OpenIsland(game);
        game.See("m_start");
        EXPECT_FALSE(VK_Base::RookieGuideData::SLDGuide) << "the hub would point here for good";
        game.Pass(1);
        game.Picture("trial-begin");
        game.Press("m_init_luck/LuckIconUIItem(Clone)/m_Frame");
        game.Press("LuckdbNewUIItem(Clone)/m_Luckdb");
        game.Press("m_start");
        game.Until("the run", [] { return TrialRun::HasRun(); });
        game.Pass(2);
        game.Picture("trial-map");

        // Comes before the first step, because the ways are chosen for the cell where a run
        // begins. The refused requests must also leave the run as it was, since the walk to (7,
        // 25) starts from there.
        MustRefuseTricks(game);
        Tap(game, 10, 25);  // behind enemies
        game.SeeTip("无法移动至该地区");
        game.Pass(1);  // the lesson comes back

        // Friends lend somebody whom he has already.
        Walk(game, 7, 25);
        game.See("m_CardSelet/LevelUpCardUIItem(Clone)");
        game.Pass(1);
        game.Picture("trial-recruits");
        game.Press("TrialRecruitUIForm(Clone)/m_Refresh_Diamond");
        game.SeeTip("Error_1017");  // he has no other soldiers yet
        game.Picture("trial-no-others");
        // Who leaves before he has chosen finds them there when he comes back.
        VKUIManager::CloseUI<TrialRecruitUIForm>();
        game.Press("TrialMapUIForm(Clone)/m_return");
        game.Press("m_TrialIsland");
        game.Press("m_CardSelet/LevelUpCardUIItem(Clone)/m_Db");
        // He begins with three, and the chosen one is the fourth. That he can still be chosen
        // after leaving shows that the offer is kept with the run and not with the form.
        game.Until("another soldier", [] { return TrialRun::allTrialSoldiers.size() == 4; });

        // In the camp he joins with him.
        game.Press("m_set");
        game.See("m_soldierContent/SoldierUIItem(Clone)");
        game.Pass(1);
        game.Picture("trial-camp");
        const uint64_t joined = TrialRun::allTrialSoldiers.back()->OnlyId();
        const uint32_t soldier = UnitOf(joined)->SoldierId();
        // The newcomer is last in the list, so the search from the front finds the older unit with
        // the same soldier id.
        const auto twin = *std::ranges::find(TrialRun::allTrialSoldiers, soldier, &Msg::TrialCampSoldier::SoldierId);
        const uint64_t first = twin->OnlyId();
        // The server tells of the first one when the other is in the player's hand.
        constexpr uint32_t place = 15;
        // The first unit's move to place 15 is asked for but not answered while the second is
        // already being dragged. The answer then refreshes the camp in the middle of the drag,
        // which must not take the unit out of the player's hand.
        Playthrough::HoldReplies = true;
        game.Driver::Drag(PointOf(game, first), PointOf(game, place));
        game.Driver::Press(PointOf(game, joined));
        for (int i = 0; i < 2; ++i) game.Move(PointOf(game, place));
        game.Pass(0.1);
        game.Picture("trial-drag-bag");
        ExpectInHand(game, PointOf(game, place), {156, 196});
        ReleaseReplies();
        // Until the first one stands on place 15, the place is empty, and a release there would
        // put the second one down instead of merging them.
        game.Until("him in the camp", [&] { return UnitOf(first)->PosId() == place; });
        game.Pass(0.5);
        game.Release();
        game.See("m_LevelUpUIForm/LevelUpCardUIItem(Clone)");
        game.Pass(1);
        game.Picture("trial-learn");
        // Who leaves finds the cards there when he comes back, and then reads once what the new star is worth.
        const auto isTold = [&] { return game.Node("m_grids")->Child(place - 1).Find("m_lvUp")->IsActive(); };
        EXPECT_FALSE(isTold()) << "the cards hide it";
        // The form is open before its units are, so this waits until the grid item of the place
        // has its soldier. The number of items is checked first, since there may be too few to
        // index yet.
        const auto comeBack = [&] {
            game.Press("TrialIslandReadyUIForm(Clone)/m_backButton");
            game.Press("m_set");
            game.Until("him in his place", [&] {
                const auto places = game.Node("m_grids")->GetComponentsInChildren<TrialGridUIItem>();
                return places.size() >= place && places[place - 1]->trialSoldier;
            });
        };
        comeBack();
        game.Press("m_LevelUpUIForm/LevelUpCardUIItem(Clone)/m_Db");
        game.Until("what the star is worth", isTold);
        game.Picture("trial-star");
        game.Until("what they have learned", [] { return TrialRun::allSelectedDataWights.size() == 1; });
        comeBack();
        EXPECT_FALSE(isTold()) << "he has read it";
        // Four less one merged leaves three, and exactly one of them has two stars.
        Check(TrialRun::allTrialSoldiers.size() == 3, "they haven't joined");
        Check(std::ranges::count(TrialRun::allTrialSoldiers, 2u, &Msg::TrialCampSoldier::StarLv) == 1,
              "without a star");
        // Something may still lie over the grid and would take the press, so it waits until the
        // topmost thing under the finger belongs to the grid.
        game.Until("the camp to show", [&] {
            const auto under = Engine::Pointers::Under(PointOf(game, place));
            return !under.empty() && under.front()->IsBelow(*game.Node("m_grids"));
        });
        game.Driver::Press(PointOf(game, place));
        for (int i = 0; i < 2; ++i) game.Move(PointOf(game, 7u));
        game.Pass(0.1);
        game.Picture("trial-drag-place");
        // The size differs from the drag before, as he comes from a place in the camp and not from
        // the bag. He is then let go on his own place, which changes nothing, so place 7 is still
        // free for the bought soldier below.
        ExpectInHand(game, PointOf(game, 7u), {172, 172});
        game.Move(PointOf(game, place));
        game.Release();
        game.Press("TrialIslandReadyUIForm(Clone)/m_backButton");

        // The shop's drum brings somebody else.
        game.Press("m_Shop2");
        game.See("ShopItemUIItem(Clone)/m_buy");
        game.Pass(1);
        game.Picture("trial-shop");
        game.Press("ShopItemUIItem(Clone)/m_buy");  // something free comes first
        game.CloseReward();
        game.Press("ShopItemUIItem(Clone)/m_buy");
        game.See("BuyItemShopUIForm(Clone)/m_buy");
        EXPECT_FALSE(game.IsActive("BuyItemShopUIForm(Clone)/m_buyNum")) << "he chooses one at a time";
        game.Press("BuyItemShopUIForm(Clone)/m_buy");
        game.Press("m_CardSelet/LevelUpCardUIItem(Clone)/m_Db");
        game.Until("the bought soldier", [] { return TrialRun::allTrialSoldiers.size() == 4; });
        game.Press("TrialShopUIForm(Clone)/m_return");

        // He joins with another one, and chooses what to learn. The camp is closed before the server has agreed.
        const uint64_t bought = TrialRun::allTrialSoldiers.back()->OnlyId();
        // The second one is bought by a request of its own, so that it is surely the same soldier
        // and the two can merge.
        Msg::C2STrialInnerShopBuy another;
        another.SetId(UnitOf(bought)->SoldierId());
        another.SetNum(1);
        const auto buying = Ask(another);
        game.Until("another one like him", [&] { return buying.IsDone(); });
        const uint64_t last = TrialRun::allTrialSoldiers.back()->OnlyId();
        game.Press("m_set");
        game.Until("both in the bag", [&] { return game.Node("m_soldierContent")->ChildCount() > 1; });
        game.Pass(1);
        constexpr uint32_t free = 7;
        game.Driver::Drag(PointOf(game, bought), PointOf(game, free));
        // As with the first pair, he has to be in his place before the other is dropped on him, or
        // they wouldn't merge.
        game.Until("him in the camp", [&] { return UnitOf(bought)->PosId() == free; });
        game.Pass(1);
        game.Driver::Drag(PointOf(game, last), PointOf(game, free));
        game.See("m_LevelUpUIForm/LevelUpCardUIItem(Clone)");
        game.BeforeTheAnswer([&] {
            game.Press("m_LevelUpUIForm/LevelUpCardUIItem(Clone)/m_Db");
            game.Press("TrialIslandReadyUIForm(Clone)/m_backButton");
        });
        // What the client believes after the hasty exit. It is compared again after the battle,
        // when the map has come back, to show that the late answer didn't leave the two sides
        // apart.
        const Varnok::NetBytes camp = TheCamp();

        // Of two equal cards each acts in the next battle.
        Msg::S2CTrialCampItemUpdate luck;
        luck.SetMsgId(0);
        // Two messages with the same card have to add up: a client that kept its cards as a set
        // would go into the battle with one.
        for (int card = 0; card < 2; ++card) {
            luck.FateIds() = {2};
            RoyaleNews::Tell(luck);
        }
        Attack(game, 9, 25);
        game.Pass(2);
        EXPECT_EQ(std::ranges::count(Varnok::PlayerSelfDatabase::luckPools, LuckConfig::Get(2)), 2);
        // Two merges have each taught one thing, so the sum is 2. The second was chosen just
        // before the camp closed and is the one that could get lost.
        int32_t lessons = 0;
        for (const auto& [card, times] : VK_Base::InGamingData::SoldierEnhancementDict) lessons += times;
        EXPECT_EQ(lessons, 2) << "somebody fights without what he has learned";
        game.Picture("trial-battle");
        LookAtThePause(game);
        Conquer(game);
        game.Picture("trial-victory");
        BackToTheMap(game);
        EXPECT_EQ(TheCamp(), camp) << "the server has it otherwise";
        Check(StandsAt(9, 25), "he doesn't hold the camp");
        Msg::C2SGetRank ranking;
        ranking.SetRankType(5);
        ranking.SetDifficulty(1);
        const auto ranks = Ask(ranking);
        game.Until("the ranking", [&] { return ranks.IsDone(); });
        Check(ranks.Result()->RankTrialCampInfo()->MyRankItem()->RankInfo()->Rank() > 0, "he isn't in the ranking");
        Attack(game, 12, 21);  // and the game ends in the middle of it
    });
    Play([](Playthrough& game) {
        game.Press("m_StartButton");
        OpenIsland(game);
        // He has attacked (12, 21) without winning, so he is found on the cell before it. Five
        // units less the second merge make four.
        game.Until("the run as he left it", [] { return StandsAt(12, 22) && TrialRun::allTrialSoldiers.size() == 4; });
        EXPECT_EQ(std::ranges::count(AccountInfo::GetInstance().mFates, 2u), 1) << "the temple lacks his luck";
        game.Pass(2);
        Attack(game, 12, 21);
        Pause(game);
        game.Press("TrialStopUIform(Clone)/m_giveup");
        game.Picture("trial-give-up");
        game.Click("m_RButton");
        // Giving up is settled in the client alone. He therefore stands on (12, 22) as before and
        // can attack the same camp again.
        Check(!Varnok::NetworkBytesMessageManager::IsAsking(), "the server is told of it");
        game.See("TrialMapUIForm(Clone)");
        game.Until("him back where he was", [] { return StandsAt(12, 22); });
        game.Pass(3);
        for (const int32_t y : {21, 14, 7}) {
            Attack(game, 12, y);
            // The line is cut before the victory and mended two minutes after it, so the client
            // has to keep the result and deliver it later. That he stands on (12, 14) afterwards
            // proves that it has arrived.
            const bool isAlone = y == 14;  // for two minutes, without a line to the server
            if (isAlone) game.BreakLine();
            Conquer(game);
            for (int second = 0; isAlone && second < 120; ++second) game.Frame(1);
            if (isAlone) game.MendLine();
            BackToTheMap(game);
            game.Until("the camp that he has won", [y] { return StandsAt(12, y); });
        }
        Attack(game, 12, 2);
        static const Engine::Query bosses = Engine::All<Varnok::BossTag>();
        const std::string life = "TrialStageAreaUIGroup/m_BOSS";
        game.See(life);
        // The boss goes first and alone, so that the bar of his life can be seen to vanish while
        // his guards still stand. Conquer then kills the rest, without which there is no victory.
        Kill(Varnok::EntityWorldManager::World().Entities(bosses).front());
        game.Pass(1);
        EXPECT_FALSE(game.IsActive(life)) << "he has fallen before his guards";
        Conquer(game);
        game.Picture("trial-great-camp");
        game.Press("TrialsuccessUIForm(Clone)/m_db");
        game.Press("m_InfoMask");
        game.See("m_LvNum");
        game.Pass(3);
        game.Picture("trial-risen");

        // Its rewards come once a week, and the client hears that another one has begun.
        game.Press("TrialIslandLevelupUIForm(Clone)/m_db");
        const auto taken = [] { return TrialRun::msTrialCampLoginInfo->TakeProgressIds().size(); };
        // There has to be something taken first, or the wait for an empty list below would be over
        // at once.
        EXPECT_GT(taken(), 0u);
        Server::ClockAhead = 7 * Server::ADay;
        game.Until("the rewards of another week", [&] { return taken() == 0; });

        // The next run ends with the week, while he looks at it.
        game.Press("m_start");
        game.Until("the next run", [] { return TrialRun::HasRun(); });
        game.Press("m_set");
        // The second week is over while the camp is open, and the game has to lead back to the
        // start by itself. The clock is static, so it is set back at the end for the tests that
        // follow.
        Server::ClockAhead = 14 * Server::ADay;
        game.See("m_start");
        Server::ClockAhead = 0;
    });
}

// Where the game's clock is ahead of the server's, the time has come here that the server tells once more.
TEST_F(FormTest, TheIslandsStaminaIsAskedForOnceASecondAtMost) {
    // Tells the client a time for its next stamina, due seconds from now, and returns whether it
    // has asked again within three seconds. Open requests are ended first, or one from the case
    // before would be taken for the answer. Right after the news nothing may be asked, even for a
    // time 30 seconds past: asking at once would go round without a pause for as long as the
    // clocks differ.
    const auto askedAfter = [this](int64_t due, bool logsOut) {
        EndRequests();
        Msg::S2CGetTrialStrength told;
        told.SetSendTime(static_cast<uint64_t>(ServerTime::GetNowServerSecondTime(false) + due));
        Answer(static_cast<uint16_t>(told.Descriptor().Id), told);
        EXPECT_FALSE(Varnok::NetworkBytesMessageManager::IsAsking()) << due;
        // The new account must not inherit the timer of the old one. Without this step the same
        // time, 2 seconds ahead, does lead to a question.
        if (logsOut) AccountInfo::RecreateInstance();
        Pass(3);
        return Varnok::NetworkBytesMessageManager::IsAsking();
    };
    EXPECT_TRUE(askedAfter(-30, false));
    EXPECT_TRUE(askedAfter(2, false));
    EXPECT_FALSE(askedAfter(2, true)) << "the next player's requests would wait for the answer";
}

// His account is used elsewhere while his figure walks, and he goes back to the log-in before it arrives.
TEST_F(PlaythroughTest, AWayIntoABattleOfTheIslandEndsWithItsSession) {
    Play([](Playthrough& game) {
        game.Register();
        VKUIManager::Open("TrialMapUIForm", UIScene::OutSide);
        game.Press("m_start");
        game.Until("the run", [] { return TrialRun::HasRun(); });
        game.Pass(2);
        Tap(game, 9, 25);
        game.See("m_battleReady");
        game.Pass(1);
        // The walk takes a thousand times as long, which leaves room to lose the session before he
        // arrives. The scale is global and is set back as soon as he is at the log-in.
        Engine::Time::SetScale(0.001f);  // he has a long way to go
        game.Press("m_battleReady");
        game.Press("TrialSoldierCheckTipsUIForm(Clone)/m_YChangeTip");  // some wait idly
        const SecondPlayer elsewhere("maren");
        game.See("m_ReturnButton");
        // The still screen exists as long as he is on the way into the battle. If it were gone, he
        // would have arrived and the test would no longer cover the case.
        Check(StillScreen::Exists(), "he has arrived");
        game.ReturnToLogin();
        Engine::Time::SetScale(1);
        game.SeeText("m_welcome", "maren");
        game.Press("m_StartButton");
        // The main screen has to come up after the new log-in; a walk that had outlived its
        // session would lead into the battle instead.
        game.See("MainUIForm(Clone)");
    });
}
