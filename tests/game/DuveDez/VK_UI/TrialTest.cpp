/*
 * Tests the trial island, from the rules of its camp to a played run. Two tests call the rules
 * directly: what a dropped unit does, and which cells a large enemy covers. The last one starts a
 * run, walks to a cell, recruits a soldier and drags him onto his twin, so that both join. Its
 * helpers turn cells and places into points on the screen and read the outcome from the shared
 * state in TrialRun.
 */
#include "engine/Core/Random.h"
#include "engine/UI/Rectangle.h"
#include "game/DuveDez/Config/IslandIds.h"
#include "game/DuveDez/Config/Maps/TrialCamp.h"
#include "game/DuveDez/Msg/C2SGMRequest.h"
#include "game/DuveDez/Msg/C2STrialCampInfoGo.h"
#include "game/DuveDez/Msg/C2STrialInnerShopBuy.h"
#include "game/DuveDez/Msg/CampInfo.h"
#include "game/DuveDez/Msg/PosXY.h"
#include "game/DuveDez/Msg/S2CApplyTrialCampInfo.h"
#include "game/DuveDez/Msg/S2CGMRequest.h"
#include "game/DuveDez/Msg/TrialCampSoldier.h"
#include "game/DuveDez/VK_Base/Data/AccountInfo.h"
#include "game/DuveDez/VK_UI/State/TrialRun.h"
#include "game/DuveDez/VK_UI/Trials/TrialGrid.h"
#include "game/DuveDez/VK_UI/Trials/TrialMapUIForm.h"
#include "tests/game/DuveDez/VK_UI/BattleSteps.h"

using namespace VK_UI;
using VK_Base::Data::AccountInfo;

// What becomes of a unit that is dropped somewhere in the camp.
TEST(TrialCampTest, UnitsChangePlacesOrJoin) {
    using enum TrialCamp::Drop;
    using TrialCamp::Unit;
    // A unit is written as soldier, stars and place. Place 0 is the bag, and 26 lies outside the
    // camp.
    constexpr uint32_t Hero = 10001, Bows = 20001, Spears = 20002;
    constexpr Unit Nobody;
    // Joining needs the same soldier with the same stars, fewer than three, and no hero: two and
    // two stars merge, three and three swap. A unit from the bag has no place to give in exchange,
    // so it replaces another, but it never drives out a hero.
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

TEST(TrialCampTest, LargeEnemiesCoverTheirNeighbours) {
    using testing::ElementsAre;
    const auto covered = &TrialMonsterGridUIItem::GetSurroundingIndices;
    EXPECT_THAT(covered(13, 2), testing::IsEmpty());
    // The square lies around the cell and is cut off at the edge. Cells count from 1 in rows of
    // five, so three by three around the corner cell 1 leaves 2, 6 and 7.
    EXPECT_THAT(covered(1, 3), ElementsAre(2, 6, 7));
    // Five by five around the middle cell 13 fills the whole grid of 25, less the cell itself. A
    // far larger size, beyond the range of a signed 32-bit number, has to give the same.
    EXPECT_EQ(covered(13, 5).size(), 24u);
    EXPECT_EQ(covered(13, 4'000'000'000).size(), 24u);  // whatever a server says
}

namespace {

void Check(bool holds, const std::string& otherwise) {
    if (!holds) throw std::runtime_error(otherwise);
}

void Command(Playthrough& game, const std::string& words) {
    Msg::C2SGMRequest command;
    command.SetContent(words);
    const auto reply = Ask(command);
    game.Until(words, [&] { return reply.IsDone(); });
}

// A tap on a cell of the island.
void Tap(Playthrough& game, int32_t x, int32_t y) {
    const auto map = game.Node("map");
    // Cells are 128 units wide, and half a cell is added to hit the middle: cell (7, 25) gives
    // (960, 3264) on the map. ToWorld then accounts for where the map has been moved.
    const Engine::Vector2 cell = (Engine::Vector2(x, y) + 0.5f) * 128.0f;
    // Names the base class to reach the click on a point; the Click of Playthrough takes an
    // object's name.
    game.Driver::Click(Engine::Vector2(map->ToWorld(Engine::Vector3(cell, 0))));
    game.Pass(0.6);
}

bool StandsAt(int32_t x, int32_t y) {
    // Needs the island's info to have arrived, so ask only once a run exists. An info without a
    // camp counts as standing nowhere.
    const auto& run = TrialRun::msApplyTrialCampInfo->CampInfo();
    return run && run->PlayerPos()->X() == uint32_t(x) && run->PlayerPos()->Y() == uint32_t(y);
}

// The first tap only asks; the tip has to be confirmed before he sets out. Arrival is read from
// the run's data, not from the picture. Rewards found on the way are closed one after the other,
// with time for the next to appear, since they would cover the map.
void Walk(Playthrough& game, int32_t x, int32_t y) {
    Tap(game, x, y);
    game.Press("TrialTipsUIForm(Clone)/m_YChangeTip");
    game.Until("the end of the way", [&] { return StandsAt(x, y); });
    game.Pass(0.5);
    while (game.Has("RewardUIForm(Clone)/Title")) game.Press("RewardUIForm(Clone)/Title"), game.Pass(0.5);
}

Engine::Vector2 MiddleOf(const Engine::SceneObject& node) {
    // The centre is in the node's own coordinates, so it has to go through ToWorld before it can
    // be a point for the pointer.
    return Engine::Vector2(node.ToWorld(Engine::Vector3(Engine::Rectangle::Of(node)->Area().Centre(), 0)));
}

TrialRun::Unit UnitOf(uint64_t id) {
    // The id must belong to a soldier of the run: the result of the search is dereferenced without
    // a test for the end.
    return *std::ranges::find(TrialRun::allTrialSoldiers, id, &Msg::TrialCampSoldier::OnlyId);
}

// In the camp, from where he is to another place.
void Drag(Playthrough& game, uint64_t unit, uint32_t place) {
    const auto screen = game.Node("TrialIslandReadyUIForm(Clone)");
    for (const auto& item : screen->GetComponentsInChildren<TrialUnitItem>()) {
        // Items without a soldier are passed over. The comparison uses OnlyId, because twins share
        // their SoldierId.
        if (!item->trialSoldier || item->trialSoldier->OnlyId() != unit) continue;
        // Places count from 1 and children from 0, so place 15 is child 14.
        game.Driver::Drag(MiddleOf(item->Object()), MiddleOf(game.Node("m_grids")->Child(place - 1)));
        return game.Pass(1);
    }
    // A unit that isn't shown ends the playthrough here, instead of letting later steps wait for a
    // change that never comes.
    throw std::runtime_error("nobody to drag");
}

void OpenIsland(Playthrough& game) {
    game.Press("m_Wf");
    game.Press("m_TrialIsland");
}

}  // namespace

TEST_F(PlaythroughTest, ARunOverTheTrialIsland) {
    Playthrough::WithPlenty = false;
    Play([](Playthrough& game) {
        // The seeds stay fixed as long as this object lives, so it has to stand before everything
        // that draws by chance. The fixed cell and the number of soldiers below rely on it.
        const Engine::FixedRandomSeeds seeds(3);
        game.Register();
        Command(game, "story 6");
        Command(game, "item 223 200");
        game.Press("LockUIForm(Clone)/m_close");
        game.Press("m_Skip");
        game.Until("the end of the guide", [&] { return !game.Has("m_Skip"); });
        OpenIsland(game);
        game.See("m_start");
        game.Pass(1);
        game.Picture("trial-begin");
        game.Press("m_start");
        game.Until("the run", [] { return TrialRun::HasRun(); });
        game.Pass(2);
        game.Picture("trial-map");

        // Friends lend somebody whom he has already.
        Walk(game, 7, 25);
        game.See("m_CardSelet/LevelUpCardUIItem(Clone)");
        game.Pass(1);
        game.Picture("trial-recruits");
        game.Press("m_CardSelet/LevelUpCardUIItem(Clone)/m_Db");
        game.Until("another soldier", [] { return TrialRun::allTrialSoldiers.size() == 4; });

        // In the camp he joins with him.
        game.Press("m_set");
        game.See("m_soldierContent/SoldierUIItem(Clone)");
        game.Pass(1);
        game.Picture("trial-camp");
        // The recruit is the last in the list. The search for his SoldierId starts at the front
        // and so finds the twin who was there before him.
        const uint64_t joined = TrialRun::allTrialSoldiers.back()->OnlyId();
        const uint32_t soldier = UnitOf(joined)->SoldierId();
        const auto twin = *std::ranges::find(TrialRun::allTrialSoldiers, soldier, &Msg::TrialCampSoldier::SoldierId);
        const uint64_t first = twin->OnlyId();
        // A twin in the bag has place 0 and can't be dropped on, so he goes to place 15 first.
        if (!twin->PosId()) Drag(game, first, 15);
        // The twin's place is looked up again by id, since the drag before may have changed it.
        Drag(game, joined, UnitOf(first)->PosId());
        game.See("m_LevelUpUIForm/LevelUpCardUIItem(Clone)");
        game.Pass(1);
        game.Picture("trial-learn");
        game.Press("m_LevelUpUIForm/LevelUpCardUIItem(Clone)/m_Db");
        game.Until("what they have learned", [] { return TrialRun::allSelectedDataWights.size() == 1; });
        // The recruit made four soldiers; joining makes one of two, so three remain, and exactly
        // one of them has two stars.
        Check(TrialRun::allTrialSoldiers.size() == 3, "they haven't joined");
        Check(std::ranges::count(TrialRun::allTrialSoldiers, 2u, &Msg::TrialCampSoldier::StarLv) == 1,
              "without a star");
    });
}
