/*
 * Plays battles from start to end in the running game, with scripts handed to Play that press
 * nodes by name and wait until the game reaches a state. A script registers, goes from the hub
 * into a battle and then forces what would take long or depend on chance: it stops experience,
 * drops things, kills the hero or the boss. Battle state is global, in InGamingData,
 * PlayerSelfDatabase and the entity world, so the steps of a script build on each other and can't
 * be reordered freely. A broken condition throws where the script stops for it, and is an EXPECT
 * where it can go on.
 */
#include "engine/UI/Pointer.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/LevelState.h"
#include "game/Battle/SummonManager.h"
#include "game/Rules/Life/LifeParts.h"
#include "game/Rules/Managers/PlayerMaker.h"
#include "game/Rules/Support/SkillButtons.h"
#include "game/Screens/Guides/GuideUIForm.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Messages/C2SBarrierBattleStart.h"
#include "game/Tables/Messages/C2SBarrierTriggerOpenHide.h"
#include "game/World/Scenes/GameManager.h"
#include "tests/game/Screens/BattleSteps.h"

using namespace Varnok;
using Engine::Vector2, Engine::Vector3;
using Manager = EntityCommonManager;
using VK_Base::Data::AccountInfo, VK_Base::InGamingData;

namespace {

namespace ItemInGame {
constexpr int32_t Clover = 116, Chest = 120, RandomChest = 121, SkillChest = 122, ChallengeChest = 123;
}

// Drags the stick there for a while; answers where the hero went.
Vector2 Steer(Playthrough& game, Vector2 way) {
    // The way is a direction, while the answer is measured in the world between two positions,
    // with the height dropped by Vector2.
    const Vector3 start = PlayerSelfDatabase::Position();
    const Vector2 thumb(300, 250);
    // The qualified name picks the Press that takes a point; the plain Press in these scripts
    // takes the name of a node.
    game.Driver::Press(thumb);
    // For the way {-1, 0} the thumb slides from (300, 250) to (100, 250); for {0, 1} it goes up to
    // (300, 450).
    game.Move(thumb + 200.0f * way);
    game.Pass(0.7);
    game.Release();
    // He gets a tenth of a second to come to rest. After that, even the smallest drift within the
    // next 0.3 seconds fails the comparison.
    game.Pass(0.1);
    const Vector3 end = PlayerSelfDatabase::Position();
    game.Pass(0.3);
    EXPECT_EQ(PlayerSelfDatabase::Position(), end);  // he stands
    return Vector2(end - start);
}

// With two fingers. The first one lifts a moment before the other.
void TapTogether(Playthrough& game, const std::string& first, const std::string& second) {
    // Both buttons have to be there and uncovered before a finger goes down, since no waiting is
    // possible between the two touches.
    for (const std::string& button : {first, second})
        game.Until("a free way to " + button, [&] { return game.Has(button) && game.IsFree(button); });
    game.Pass(1);  // some listen only after a moment
    game.AwaitAnswers();
    Engine::Input& input = Engine::Application::Player();
    // Both fingers go down in one input frame and lift in the next, with no game frame run in
    // between. What the first button does therefore gets no time to show before the second one is
    // answered. The order of the arguments decides which finger lifts first.
    input.BeginFrame();
    input.BeginTouch(1, game.PointOf(first));
    input.BeginTouch(2, game.PointOf(second));
    Engine::Pointers::Answer(input);
    input.BeginFrame();
    for (const int64_t finger : {1, 2}) input.EndTouch(finger);
    Engine::Pointers::Answer(input);
    input.BeginFrame();
}

}  // namespace

TEST_F(PlaythroughTest, TwoButtonsTappedTogetherLeaveNoWindowOverTheBattle) {
    Play([](Playthrough& game) {
        game.Register();
        game.Press("m_Zx");
        game.Press("Level1/m_levelicon");
        // The line-up lifts first and must win: its window opens and the level screen stays, so no
        // battle has started. Below, the order is turned round and the battle must win instead.
        TapTogether(game, "m_lineup", "m_ready");
        game.Pass(2);
        EXPECT_TRUE(game.Has("LineUpNewUIForm(Clone)") && game.Has("MainLevelUIForm(Clone)"));
        game.Press("LineUpNewUIForm(Clone)/m_return");
        TapTogether(game, "m_ready", "m_lineup");
        BattleBegins(game);
        // A window that opens late would show up within this second.
        game.Pass(1);
        EXPECT_FALSE(game.Has("LineUpNewUIForm(Clone)"));

        // One button opens a window above the screen, the other one closes the screen.
        StayAtThisLevel();
        // Opens names the button that lays another window above Screen, Closes the one that shuts
        // Screen. Show is a plain function pointer, so its lambdas can't capture anything.
        const struct {
            void (*Show)();
            std::string Screen, Opens, Closes;
        } pairs[] = {
            {[] { VK_UI::VKUIManager::Open("BattleStopUIform", VK_UI::UIScene::Battle); }, "BattleStopUIform(Clone)",
             "m_giveup", "m_continue"},
            {[] { VK_UI::VKUIManager::Open("LevelUpUIForm", VK_UI::UIScene::Battle); }, "LevelUpUIForm(Clone)",
             "LevelUpCardUIItem(Clone)/m_SoldierDes", "LevelUpCardUIItem(Clone)/m_Db"},
        };
        // Each pair is tried in both orders, which makes four rounds.
        for (const auto& [show, screen, opens, closes] : pairs)
            for (const bool closesFirst : {false, true}) {
                SCOPED_TRACE(opens + (closesFirst ? " comes second" : " comes first"));
                // Taken before the screen opens, so that the later comparison notices the screen
                // itself as well as whatever it opened.
                const std::string before = Playthrough::Screens();
                show();
                closesFirst ? TapTogether(game, closes, opens) : TapTogether(game, opens, closes);
                game.Pass(2);
                // The first button to lift decides. If it closes, the screen is gone and the list
                // of screens is as before; if it opens, the screen stays with something more above
                // it.
                EXPECT_EQ(game.Has(screen), !closesFirst);
                EXPECT_EQ(Playthrough::Screens() == before, closesFirst) << Playthrough::Screens();
                // Where the opening button won, windows are still up. They are closed from the
                // last one down, or the next round would begin beneath them.
                while (!closesFirst && Playthrough::Screens() != before) {
                    VK_UI::VKUIManager::GetLastFrom()->Close();
                    game.Pass(1);
                }
            }
    });
}

TEST_F(PlaythroughTest, ABattleIsFoughtLostAndWon) {
    Play([](Playthrough& game) {
        game.Register();
        game.Press("m_Zx");
        Fight(game);
        game.Pass(4);
        game.Picture("battle");
        StayAtThisLevel();

        const Vector2 left = Steer(game, {-1, 0}), up = Steer(game, {0, 1});
        // The main direction must gain at least 1 and the other may stray by 0.1 at most: {-3,
        // 0.05} passes for the left, {-3, 0.2} doesn't.
        if (left.x > -1 || std::abs(left.y) > 0.1f || up.y < 1 || std::abs(up.x) > 0.1f)
            throw std::runtime_error("the hero doesn't go where he is steered");

        // Static, so that the callback reaches it without a capture.
        static std::vector<Vector3> chosen;
        AI::SkillButtons::ChoosePoint([](Vector3 point) { chosen.push_back(point); });
        game.See("m_ChooseHint");
        game.Until("a free way there", [&] { return game.IsFree("m_ChoosePlace"); });
        // The point is looked up once, before the taps, because the first tap may already take the
        // node away.
        const Vector2 middle = game.PointOf("m_ChoosePlace");
        for (int tap = 0; tap < 2; ++tap) game.Driver::Click(middle);
        game.Until("the chosen point", [&] { return !game.Has("m_ChooseHint"); });
        // Two quick taps on one spot must yield a single point: the second comes when the choice
        // is already made.
        if (chosen.size() != 1) throw std::runtime_error("the skill got no point, or two");

        game.Press("m_Setting");
        game.See("m_continue");
        const float time = MonsterManager::GetTime();
        game.Pass(1);
        game.Picture("battle-pause");
        // The clock must stand exactly still for a whole second. The same reading then serves to
        // tell that it runs again.
        if (MonsterManager::GetTime() != time) throw std::runtime_error("the battle runs on in a pause");
        game.Press("m_continue");
        game.Until("the battle to go on", [&] { return MonsterManager::GetTime() > time; });

        // Put up right before the death, so that it would still be there when the result appears
        // unless something clears it.
        VK_UI::UIFormBase::ShowTips("The last notice of the battle", 60);
        Kill(PlayerSelfDatabase::entity);
        game.See("m_CancelReborn");
        // This tap lands as soon as the button shows, and has to be ignored. The Press after it
        // comes later and really gives up.
        game.Click("m_CancelReborn");
        EXPECT_TRUE(game.IsActive("m_RebornTips")) << "a tap that was meant for the fight gives it up";
        game.Press("m_CancelReborn");
        game.See("m_HeroDeadText");
        game.Pass(1.5);
        EXPECT_FALSE(game.Has("TipsUIForm(Clone)")) << "a notice lies on the result";
        game.Picture("battle-defeat");
        game.LeaveResult();

        Fight(game);
        Kill(PlayerSelfDatabase::entity);
        game.Press("m_ReBorn");
        // The return has two parts, the hero alive again and the clock running; his protection is
        // awaited after both. The entity is read anew on each check.
        game.Until("the hero's return", [] { return !PlayerMaker::msDead && !GameManager::TimeScalePause(); });
        game.Until("his shelter", [] { return Manager::HasTag<VK_Battle::InvincibleTag>(PlayerSelfDatabase::entity); });
        FellTheLastBoss(game, 1);
        // Waits for the decision and not for the victory screen, because the death below must fall
        // into the gap between them.
        game.Until("the victory", [] { return VK_Base::InGamingData::IsDecided(); });
        VK_Base::InGamingData::rebornTimes = 1;
        // Reports the death by hand without killing him. The offer to come back, which the first
        // battle showed, must stay shut, and the victory must still appear.
        VK_Battle::LifeParts::OnHeroDie(PlayerSelfDatabase::entity);
        EXPECT_FALSE(game.IsActive("m_RebornTips")) << "who falls after the victory needn't come back";
        game.See("m_VictoryText");
        game.See("m_Reward/m_Rare");
        game.Pass(1);
        game.Picture("battle-victory");
        game.LeaveResult();
        // The hub announces what the first victory has opened.
        game.See("LockUIForm(Clone)/m_close");
        game.Pass(1);
        game.Picture("hub-news");
        game.Press("LockUIForm(Clone)/m_close");
        // Winning level 1 opens the card pool but not yet the city, so one lock has to be gone and
        // the other still there.
        if (game.IsActive("m_CardPoolLock") || !game.IsActive("m_CityLock"))
            throw std::runtime_error("the wrong parts of the game are open");
        if (AccountInfo::GetInstance().accountCurrentMapId != 2) throw std::runtime_error("the next level is closed");

        // He gives up.
        Fight(game, 2);
        StayAtThisLevel();
        game.Press("m_Setting");
        game.Pass(1);
        game.Picture("battle-pause-luck");
        // There is a card in this list because Fight picked one at the start of level 2.
        game.Press("m_LuckList/m_Frame");
        game.Press("m_luckCard/m_Luckdb");  // away again
        game.Press("m_giveup");
        game.Press("m_RButton");
        game.See("m_Zx");
        // He left from inside a pause, so the clock must have been released on the way to the hub.
        if (GameManager::TimeScalePause()) throw std::runtime_error("a pause is left over");
    });
}

TEST_F(PlaythroughTest, ACardBringsSoldiersWhoFight) {
    Play([](Playthrough& game) {
        game.Register();
        game.Press("m_Zx");
        Fight(game);
        // Experience isn't stopped in this test, since the level-up that brings the cards is what
        // it waits for.
        game.See("m_CardSelet/m_Db");
        game.Pass(1);
        game.Picture("battle-cards");
        game.Press("m_CardSelet/m_Db");

        static const Engine::Query soldiers = Engine::All<SoldierTag, VK_Battle::AttributeDataComponent>();
        game.Until("soldiers", [] { return EntityWorldManager::World().Count(soldiers) > 0; });
        game.Until("a soldier's target", [] {
            const auto& world = EntityWorldManager::World();
            return std::ranges::any_of(world.Entities(soldiers), [&](const Engine::Entity soldier) {
                // A soldier may have no target component yet, or one whose entity is already gone;
                // neither counts as a target.
                const auto* target = world.Find<TargetComponent>(soldier);
                return target && world.Exists(target->entity);
            });
        });
        game.Pass(1.5);
        game.Picture("battle-soldiers");
    });
}

TEST_F(PlaythroughTest, TheFirstBattleExplainsItself) {
    Play([](Playthrough& game) {
        game.Register();
        game.Press("m_Zx");
        Fight(game);
        game.See("m_HeroMoveGuide");
        game.Pass(1);
        game.Picture("guide-walk");
        // Walking is what ends the first lesson, and the next one is awaited only after that.
        Steer(game, {0, 1});
        game.Until("the end of the first lesson", [&] { return !game.IsActive("m_HeroMoveGuide"); });
        game.See("m_ExpGuide");
        game.Picture("guide-sparks");
        game.See("m_CardSelet/m_Db");
        game.Pass(1);
        game.Picture("guide-cards");
        game.Press("m_CardSelet/m_Db");
        // Not earlier, because the lesson on cards needs a first level-up. From here on, further
        // cards would cover the remaining lessons.
        StayAtThisLevel();
        game.See("m_CommandGuide");
        game.Picture("guide-commands");
        game.See("m_SoldierGuide");
        game.Picture("guide-soldiers");
        game.See("m_SkillGuide");
        game.Picture("guide-skill");
        const Vector3 before = PlayerSelfDatabase::Position();
        game.Press("SkillButton/m_SkillIcon");
        // Measured right after the press: the leap has to carry him at least 5 away.
        if (glm::distance(PlayerSelfDatabase::Position(), before) < 5)
            throw std::runtime_error("the hero doesn't leap");
        game.Until("the end of the lessons", [&] { return !game.IsActive("m_SkillGuide"); });
        if (GameManager::TimeScalePause()) throw std::runtime_error("a lesson has left a pause over");
    });
}

// Each thing lies at the hero's feet; he opens it, and the player answers its window.
TEST_F(PlaythroughTest, TheFieldOffersLuckChestsAndFights) {
    Play([](Playthrough& game) {
        game.Register();
        game.Press("m_Zx");
        Fight(game);
        StayAtThisLevel();
        SpareTheHero();
        // Without a second argument the thing lies where the hero stands; an offset keeps it out
        // of his reach.
        const auto drop = [](int32_t thing, Vector3 aside = {}) {
            VK_Base::SummonManager::CreateItem(
                {.itemID = thing, .itemCount = 1, .bornPos = PlayerSelfDatabase::Position() + aside}, false, -1);
        };
        // It returns only when the clock runs again, so the next thing is dropped into a battle
        // that goes on.
        const auto answer = [&](const char* picture, const char* button) {
            game.See(button);
            game.Pass(2);
            game.Picture(std::string("battle-") + picture);
            game.Press(button);
            game.Until("the battle to go on", [] { return !GameManager::TimeScalePause(); });
        };

        // Both land on the same spot, so their labels would coincide if nothing moved them apart.
        for (const int32_t good : {ItemId::Copper, ItemId::Timber}) drop(good, {6, 0, 0});
        game.Pass(1);
        std::vector<float> names;
        for (const auto& mark : Engine::SceneObject::FindActive("UIRoot/Main")->Children())
            if (mark->Name() == "BattleEquipmentText(Clone)")
                names.push_back(Engine::Rectangle::Of(*mark)->AnchoredPosition().y);
        // With fewer than two labels, at() throws instead of comparing nothing.
        EXPECT_GE(std::abs(names.at(0) - names.at(1)), 30) << "names lie on each other";

        // Too far off to be opened, this chest is there for its mark, which tells the distance.
        drop(ItemInGame::Chest, {60, 20, 0});
        game.See("Distance");
        drop(ItemInGame::SkillChest);
        game.See("m_persent");
        game.Pass(1);
        game.Picture("battle-marks");
        answer("skill-chest", "m_closeBg");
        drop(ItemInGame::Clover);
        // PlainLuck runs before the answer does, so the window is already filled and shows a card
        // that lays no further chest at his feet.
        answer("luck", PlainLuck(game));
        drop(ItemInGame::RandomChest);
        answer("random-chest", "m_recive");
        drop(ItemInGame::ChallengeChest);
        answer("challenge", "m_Accept");
        game.See("m_challengeTime");
        game.Pass(1);
        game.Picture("battle-challenge-runs");
        game.Pass(30);  // of 45 seconds, which last longer on a busy machine
        answer("challenge-won", "m_shut");
    });
}

// The water lies on both sides of it, and out of sight behind that there is nothing.
TEST_F(PlaythroughTest, WhoeverLeapsOverTheRailingOfTheTollBridgeStaysOnIt) {
    Play([](Playthrough& game) {
        constexpr int32_t TollBridge = 4;
        game.Register();
        game.Until("the hub", [&] { return VK_UI::GuideUIForm::IsInReach(game.Node("m_Zx")); });
        // The map is set before the scene changes, and the battle is entered directly instead of
        // through the levels that lead there.
        InGamingData::currentMapId = TollBridge;
        GameManager::ChangeScene(SceneStateID::Varnok);
        BattleBegins(game);
        game.Press(PlainLuck(game));
        StayAtThisLevel();
        Manager::AddTag<VK_Battle::InvincibleTag>(PlayerSelfDatabase::entity);
        while (Steer(game, {0, 1}).y > 0.1f) continue;
        // The loop above walks him up until a whole push gains no more than 0.1, so he now stands
        // against the railing.
        const float railing = PlayerSelfDatabase::Position().y;
        game.Press("SkillButton/m_SkillIcon");
        game.Pass(1);
        // With the railing at 12, an end at 12.9 passes and one at 13 fails. Walking back down
        // afterwards shows that he isn't stuck either.
        EXPECT_LT(PlayerSelfDatabase::Position().y, railing + 1);
        EXPECT_LT(Steer(game, {0, -1}).y, -1) << "he can't walk on";
    });
}

TEST_F(PlaythroughTest, AMiniBattleIsWonAndLost) {
    Play([](Playthrough& game) {
        game.Register();
        static const Engine::Query bosses = Engine::All<VK_Base::FinalBossComponent>(),
                                   soldiers = Engine::All<SoldierTag, VK_Battle::AttributeDataComponent>();
        static constexpr int32_t FordRun = 9901;
        // Used for the victory and again for the defeat. It ends with the boss in the field, and
        // begins by waiting for the hub, since the second run follows directly on the first
        // result.
        const auto run = [&] {
            game.Until("the hub", [&] { return VK_UI::GuideUIForm::IsInReach(game.Node("m_Zx")); });
            InGamingData::currentMapId = FordRun;
            GameManager::ChangeScene(SceneStateID::Varnok);
            game.Until("the run", [&] {
                return InGamingData::msBattleState == EBattleState::eStarted && !game.IsActive("LoadingWindow");
            });
            game.Pass(1.5);
            game.Picture("mini-run");
            // Cards are taken as they come, because they hold up the run until one is chosen. Nine
            // are allowed; at the tenth the run counts as endless.
            for (int cards = 0; EntityWorldManager::World().Count(bosses) == 0;) {
                if (game.Has("m_CardSelet/m_Db") && game.IsActive("m_CardSelet/m_Db")) {
                    game.Press("m_CardSelet/m_Db");
                    if (++cards > 9) throw std::runtime_error("the run has no end");
                } else {
                    game.Pass(0.3);
                }
            }
        };
        Msg::C2SBarrierTriggerOpenHide found;
        found.ConfigIds() = {FordRun};
        Msg::C2SBarrierBattleStart start;
        start.SetConfigId(FordRun);
        // The run skips the screens of the hub, so the finding and the start are reported by hand.
        // Both answers must be in before the scene changes.
        const auto finding = Ask(found);
        const auto starting = Ask(start);
        game.Until("the way there", [&] { return finding.IsDone() && starting.IsDone(); });
        run();
        game.Pass(3);
        game.Picture("mini-boss");
        Kill(EntityWorldManager::World().Entities(bosses).front());
        // The server has to know of the victory before the result window opens, not only once the
        // player closes it.
        game.Until("the victory on the server", [] { return VK_UI::MainLevelUIFormState::HasWon(FordRun); });
        EXPECT_FALSE(game.Has("BattleResultUIForm(Clone)")) << "it comes too late";
        // All of them may fall before the result shows.
        for (const Engine::Entity soldier : EntityWorldManager::World().Entities(soldiers)) Kill(soldier);
        game.See("m_VictoryText");
        game.LeaveResult();
        game.See("m_Zx");

        run();
        game.Pass(1);
        // Now the boss lives and the soldiers fall, which must count as a defeat.
        for (const Engine::Entity soldier : EntityWorldManager::World().Entities(soldiers)) Kill(soldier);
        game.See("m_HeroDeadText");
        game.Press("m_InfoMask");
        game.See("m_Zx");
        if (GameManager::TimeScalePause()) throw std::runtime_error("a pause is left over");
    });
}
