/*
 * Stages duels between two actors built from XML and follows them through a journal of events and
 * animation clips. The fixture sets up the fight's data, and Play moves the clock in small steps.
 * Watch has to be called once an actor is on the scene, since it notes only the clips that start
 * afterwards. The second test breaks a fight off early and checks that it still reports its end.
 */
#include "engine/App/WorldView.h"
#include "engine/Assets/Assets.h"
#include "game/Fishery/Fights/FightManager.h"
#include "game/Fishery/Fish/FishManager.h"
#include "game/World/Entities/ElementCommonManager.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "tests/game/World/GameClock.h"

using namespace Varnok;
using Engine::SceneObject, Engine::Vector3;

namespace {

// "Actors/Knight.xml" and "Actors/Wolf.xml". Both strike twice; the second blow of each needs part 2 of the screen.
Engine::Ref<Engine::Template> MakeActor(const std::string& address) {
    // An empty result means that the address isn't one of these actors.
    if (!address.starts_with("Actors/")) return {};
    // "Actors/" has 7 characters and ".xml" has 4, together 11: "Actors/Wolf.xml" has 15, which
    // leaves the 4 of "Wolf".
    const std::string name = address.substr(7, address.size() - 11);
    return Engine::Template::Read(Engine::Xml::Parse("<Object name='" + name + R"('><Animator/><TimeLineAssistant/>
<MoveOnceActuator m_Origin="-9,0,0"/>
<FightBehavior m_PrepareAnim="Bow" m_DeathAnim="Fall" m_EndDelay="200" m_DestroyDelay="100">
  <m_Element defaultID="3"><behaviors><Item unitID="1" time="0.1"/><Item unitID="2" dependID="2" time="0.1"/></behaviors></m_Element>
</FightBehavior></Object>)"),
                                  address);
}

class DuelTest : public GameClockTest {
protected:
    DuelTest() {
        // Makers are kept outside the fixture, so a static local adds this one only once, however
        // many tests run.
        static const bool s_once = (Engine::Assets::AddTemplateMaker(&MakeActor), true);
        (void)s_once;
        EntityWorldManager::Initialize();
        SceneObject::Create("Camera")->AddComponent<Engine::CameraView>();
        const auto scene = SceneObject::Create("Fights");
        // Kept inactive while the units and fights are filled in, so that the data is complete
        // when the object becomes active.
        scene->SetActive(false);
        const auto data = scene->AddComponent<FightDataManager>();
        data->m_Units = {{1, "Slash", {}, {50, "Hurt"}}, {2, "Spell", {}, {}}, {3, "Kick", {}, {}}};
        FightUnit duel{.id = 1,
                       .perform = {.noneTime = 200, .oneTime = 100, .twoTime = 0, .threeTime = 50},
                       .uiUnit = {.moveTime = 0.2f, .oneName = "", .twoName = "", .threeName = ""},
                       .prepareTime = 0.5f,
                       .selfPos = {-2, 0, 0},
                       .selfEA = {},
                       .opponentPos = {2, 0, 0},
                       .opponentEA = {},
                       .selfName = "Actors/Knight",
                       .opponents = {"Actors/Wolf"}};
        data->m_Fights = {duel};
        scene->SetActive(true);
        EventDispatcher::AddEventListener(Events::FightEvent::FightBegin, [this] { Journal += "begin "; });
        EventDispatcher::AddEventListener(Events::FightEvent::FightEnd, [this] { Journal += "end "; });
    }
    ~DuelTest() override { EntityWorldManager::Exit(); }

    // A step of 1/64 is exact in binary, so the steps add up without rounding. A part of a step
    // counts as a whole one: 0.05 seconds take 4 steps, which is 0.0625.
    void Play(double seconds) {
        for (constexpr double step = 1.0 / 64; seconds > 0; seconds -= step) {
            Pass(step);
            TimerManager::FrameTick();
        }
    }
    // Notes what an actor does from now on.
    Engine::Ref<FightBehavior> Watch(const char* name) {
        // An actor that isn't there gives an empty reference, which the tests assert on.
        const auto actor = SceneObject::FindActive(name);
        if (!actor) return {};
        auto& player = actor->GetComponent<Engine::Animator>()->Player;
        // Each clip gets an event at its very start that carries its own name, so "Knight:Slash "
        // in the journal means that the knight has begun that clip. The first clip has no event
        // and stays silent.
        std::vector<Engine::AnimatorClip> clips{{.Name = "Default"}};
        for (const char* clip : {"Bow", "Slash", "Spell", "Kick", "Hurt", "Fall"})
            clips.push_back({.Name = clip, .Events = {{0, clip}}});
        player = Engine::AnimatorPlayer(clips);
        // Added after the assignment, which replaces the whole player; a listener on the old one
        // would be lost.
        player.Event.Add([this, name](const std::string& what) { Journal += std::string(name) + ":" + what + " "; });
        return actor->GetComponent<FightBehavior>();
    }
    std::string Journal;
};

}  // namespace

TEST_F(DuelTest, ADuelFromTheOpeningToTheDeathOfOne) {
    const Engine::Entity caught = EntityWorldManager::World().Create(Engine::TypesOf<Engine::LocalTransform>());
    // The fight below names this entity by the same id, 7.
    ElementCommonManager::RegisterEntity(7, caught, false);
    float offTime = 0;
    // Only part 1 of the screen is registered. The blow with unit 2 depends on part 2, so "Spell"
    // must never appear.
    FightUIManager::RegisterUI(1, {}, [&](Vector3, float time) { offTime = time; });

    FightManager::Fighting({.mode = 2, .uniqueID = 7, .unitID = 1, .depends = {1}});
    Play(0.05);
    EXPECT_EQ(Journal, "begin ");
    EXPECT_TRUE(FishManager::IsIgnoring());
    EXPECT_EQ(offTime, 0.2f);
    const auto knight = Watch("Knight");
    ASSERT_TRUE(knight);
    EXPECT_FALSE(SceneObject::FindActive("Wolf")) << "he comes after the opening";
    FightManager::Fighting({.unitID = 1, .depends = {}});  // one at a time

    Play(0.5);  // 0.2 until it opens, 0.3 for the opening
    const auto wolf = Watch("Wolf");
    ASSERT_TRUE(wolf);
    Play(0.5);
    EXPECT_NEAR(knight->Object().Position().x, -2, 0.3f);
    EXPECT_NEAR(wolf->Object().Position().x, 2, 0.5f);
    Play(0.4);
    for (const char* part : {"Knight:Slash", "Wolf:Slash", "Wolf:Hurt", "Knight:Hurt", "Knight:Kick", "Wolf:Kick"})
        EXPECT_THAT(Journal, testing::HasSubstr(part));
    EXPECT_THAT(Journal, testing::Not(testing::HasSubstr("Spell"))) << "part 2 of the screen isn't there";
    Play(0.5);
    // The end is told after the loser's last clip, and nothing may follow it.
    EXPECT_THAT(Journal, testing::EndsWith("Wolf:Fall end "));
    // Both references have become empty, so the actors are destroyed and not merely hidden.
    EXPECT_FALSE(knight);
    EXPECT_FALSE(wolf);
    // The fish manager was ignoring since the fight began; that has to be undone with its end.
    EXPECT_FALSE(FishManager::IsIgnoring());
}

TEST_F(DuelTest, AFightThatCantGoOnEnds) {
    FightManager::Fighting({.mode = 0, .unitID = 1, .depends = {}});  // only the opening
    Play(1);
    EXPECT_EQ(Journal, "begin end ");
    FightManager::Fighting({.unitID = 1, .depends = {}});
    Play(0.1);
    // Takes the fight's data away in the middle of it. The fight must still tell its end and
    // remove the knight, not wait for what no longer comes.
    SceneObject::FindActive("Fights")->Destroy();
    Play(2);
    // The journal is never emptied here, so it holds both fights: two beginnings, each with one
    // end.
    EXPECT_EQ(Journal, "begin end begin end ");
    EXPECT_FALSE(SceneObject::FindActive("Knight"));
}
