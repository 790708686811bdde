/*
 * Lends effects from a pool and shows them through the managers built for moving, entity-bound and
 * numbered effects, then checks when they come back. Install fills the pool, Borrow hands out a
 * copy, and the copy's own component, the test or a manager returns it. Results arrive through
 * callbacks, so most steps let some time pass before they look. The pool hangs its copies below
 * one mount per effect, which is how tests count them. The managers keep static state, so a test
 * that starts one also ends it.
 */
#include "engine/App/Application.h"
#include "engine/Audio/SoundPlayer.h"
#include "engine/Input/Input.h"
#include "game/World/Effects/EcsEffectManager.h"
#include "game/World/Effects/EffectManager.h"
#include "game/World/Effects/EffectPoolManager.h"
#include "game/World/Effects/EffectReverts.h"
#include "game/World/Effects/EffectSync.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Simulation/SynchronizationTimeManager.h"
#include "tests/game/World/GameClock.h"
#include "tests/game/World/LoggedLines.h"

using namespace Varnok;
using Engine::SceneObject;
using Copy = EffectPool::Copy;

namespace {

// Each effect carries the component after which it is named.
Engine::Ref<Engine::Template> MakeEffect(const std::string& address) {
    // The text between "Effect/" and a four-letter ending becomes an element: the 19 letters of
    // "Effect/Animator.xml" leave 19 - 11 = 8, "Animator". Attributes may follow the name, as the
    // AudioSource test does with its clip. Other addresses get an empty result.
    if (!address.starts_with("Effect/")) return {};
    const std::string component = address.substr(7, address.size() - 11);
    const std::string file =
        component == "Plain" ? "<Object/>" : "<Object><" + component + "/><Animator/><AnimDataStorer/></Object>";
    return Engine::Template::Read(Engine::Xml::Parse(file), address);
}

class EffectPoolTest : public GameClockTest {
protected:
    EffectPoolTest() {
        // The fixture is built anew for each test, but the maker must be registered just once per
        // process, which the static initializer ensures.
        static const bool s_once = (Engine::Assets::AddTemplateMaker(&MakeEffect), true);
        (void)s_once;
        // The manager's component has to exist before Initialize, and DefaultPool is asked for
        // after that.
        SceneObject::Create("EffectPools")->AddComponent<EffectPoolManager>()->databaseName = "EffectPools";
        EffectPoolManager::Initialize();
        Pool = EffectPoolManager::DefaultPool();
        Pool->Exit();  // without the effects of the game
        Pass(0.05);
    }
    void Install(std::vector<EffectPoolElement> elements) {
        // Initialize works on the elements set just before it; the 0.2 seconds give the copies
        // made in advance time to appear.
        Pool->SetPoolElements(std::move(elements));
        Pool->Initialize();
        Pass(0.2);
    }
    Copy Borrow(int32_t id, const EffectPool::PreActivated& prepare = {}) {
        // The callback writes into this local, so the loan has to happen within the 0.05 seconds
        // passed below. The copy is prepared inside the callback, which is where a return
        // component gets its delay, time or signature.
        Copy lent;
        Pool->Borrow(id, [&](const Copy& copy) {
            if (prepare) prepare(copy);
            lent = copy;
        });
        Pass(0.05);
        return lent;
    }
    Engine::Ref<EffectPool> Pool;
};

}  // namespace

TEST_F(EffectPoolTest, EachReturnComponentBringsItsCopyBackOnce) {
    Install({{1, 1, EffectCacheMode::Forever, "Effect/EffectRevert.xml"},
             {2, 1, EffectCacheMode::Forever, "Effect/EffectMouseUpRevert.xml"},
             {3, 0, EffectCacheMode::ByClear, "Effect/EffectServerSyncRevert.xml"},
             {4, 0, EffectCacheMode::Never, "Effect/EffectAnimRevert.xml"}});
    // Taken once before the loop, so the deadlines of later rows also count the time spent on
    // earlier ones. The row with now + 5 begins after about 2.2 seconds, is still out at 3.2 and
    // is back at 7.2; the one with now + 9 is checked at about 8.3 and 12.3.
    const float now = SynchronizationTimeManager::GetServerTime();
    Engine::Input& player = Engine::Application::Player();
    const auto wait = [this] { Pass(1); };
    // Early is something that must leave the copy out, Due is what must bring it back. For the
    // delay of 1500 milliseconds both are one second: out after 1, back after 2.
    const struct {
        int32_t Id;
        EffectPool::PreActivated Prepare;
        std::function<void()> Early, Due;
    } cases[] = {
        {1, [](auto& copy) { copy->template GetComponent<EffectRevert>()->SetRevertDelay(1500); }, wait, wait},
        {2, [](auto& copy) { copy->template GetComponent<EffectMouseUpRevert>()->Signature(0); },
         [&] {
             player.Press(Engine::PointerButton::Left);
             Pass(0.02);
         },
         [&] {
             player.Release(Engine::PointerButton::Left);
             Frames(1);
         }},
        {2, [](auto& copy) { copy->template GetComponent<EffectMouseUpRevert>()->Signature(7); },
         [] { EventDispatcher::TriggerEvent("EffectEvent.MouseUpRevert", 6); },
         [] { EventDispatcher::TriggerEvent("EffectEvent.MouseUpRevert", 7); }},
        {3, [&](auto& copy) { copy->template GetComponent<EffectServerSyncRevert>()->SetServerTime(now + 5); }, wait,
         [this] { Pass(4); }},
        {4, [&](auto& copy) { copy->template GetComponent<EffectAnimRevert>()->SetServerTime(now + 9); }, wait,
         [this] { Pass(4); }},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(row.Id);
        const Copy copy = Borrow(row.Id, row.Prepare);
        ASSERT_TRUE(copy && copy->IsActive());
        row.Early();
        EXPECT_TRUE(copy->IsActive());
        row.Due();
        EXPECT_FALSE(copy->IsActive());
        // The copy is back already, so this second return must change nothing. Had it been stored
        // twice, the next two loans would both be the same copy.
        Pool->Revert(copy);
        Pool->Borrows(row.Id, 2, [&](const auto& copies) {
            EXPECT_EQ(copies[0], copy);
            EXPECT_NE(copies[1], copy);
        });
        player.BeginFrame();
    }

    // One that went back with all others waits for nothing any more. Whoever shows an idle copy keeps it.
    const Copy last =
        Borrow(3, [&](const Copy& copy) { copy->GetComponent<EffectServerSyncRevert>()->SetServerTime(now + 20); });
    Pool->RevertAll();
    EXPECT_FALSE(last->IsActive());
    last->SetActive(true);
    // About 12 seconds have gone since now was taken, so these 20 lead well past the deadline of
    // now + 20. A wait that was still running would switch the copy off here.
    Pass(20);
    EXPECT_TRUE(last->IsActive());
    EXPECT_NE(Borrow(3), last);
}

TEST_F(EffectPoolTest, ClearKeepsWhatTheModeSays) {
    // The numbers of a row are its id and how many copies to make in advance. The second row with
    // id 3 and the row with id 0 get no mount, so five rows give three counts.
    Install({{1, 2, EffectCacheMode::Forever, "Effect/Plain.xml"},
             {2, 2, EffectCacheMode::ByClear, "Effect/Animator.xml"},
             {3, 2, EffectCacheMode::ByLoad, "Effect/AudioSource.xml"},
             {3, 0, EffectCacheMode::Never, "Effect/Twice.xml"},
             {0, 0, EffectCacheMode::Never, "Effect/Nobody.xml"}});
    const auto copies = [this] {
        std::vector<size_t> counts;
        for (const auto& mount : Pool->Object().Children()) counts.push_back(mount->ChildCount());
        return counts;
    };
    using testing::ElementsAre;
    // ByLoad makes nothing in advance even though its row asks for 2; its copies come with
    // LoadEffects.
    EXPECT_THAT(copies(), ElementsAre(2, 2, 0));
    // The 9 asked for ids 1 and 2 add nothing to their 2 copies; id 3 gets its 3.
    Pool->LoadEffects({{1, 9}, {2, 9}, {3, 3}});
    Pass(0.05);
    EXPECT_THAT(copies(), ElementsAre(2, 2, 3));
    const Copy lent[] = {Borrow(1), Borrow(2), Borrow(3)};
    // Clearing reaches lent copies too: those of ids 2 and 3 are destroyed while the test holds
    // them, and their references turn false. The Forever copies stay, lent or not.
    EffectPoolManager::Clear();
    Pass(0.05);
    EXPECT_THAT(copies(), ElementsAre(2, 0, 0));
    EXPECT_TRUE(lent[0] && !lent[1] && !lent[2]);

    // A copy that dies with its scene is forgotten; one without a pool is destroyed when it comes back.
    lent[0]->Destroy();
    Copy stranger;
    Pool->Borrow("Effect/Stranger", [&](const Copy& copy) { stranger = copy; });
    // One of the two copies of id 1 has just been destroyed, so three loans use the one left and
    // make two more: 1 + 2 = 3. The address leads to the same mount as the id.
    Pool->Borrows("Effect/Plain.xml", 3);
    Pass(0.05);
    EXPECT_THAT(copies(), ElementsAre(3, 0, 0));
    ASSERT_TRUE(stranger);
    Pool->Revert(stranger);
    Pass(0.05);
    EXPECT_FALSE(stranger);
}

TEST_F(EffectPoolTest, EachBorrowerHearsItsEffect) {
    Install({{1, 1, EffectCacheMode::Forever, R"(Effect/AudioSource Clip="Hit" PlayOnAwake="true".xml)"}});
    // The recorder starts after Install, so it hears the loans and not the making of the copy.
    // That copy is idle, so both loans take place without a Pass.
    Engine::SoundRecorder recorder;
    Pool->Borrow(1);
    Pool->RevertAll();
    // The clip given here replaces the copy's own before it sounds; otherwise "Hit" would be heard
    // a second time.
    Pool->Borrow(1, Engine::AudioClip::Load("Boom"), {});
    std::vector<std::string> heard;
    for (const auto& sound : recorder.Started) heard.push_back(sound.Clip);
    EXPECT_THAT(heard, testing::ElementsAre("Hit", "Boom"));
}

TEST_F(EffectPoolTest, MovingEffectsReachTheirTargetInTime) {
    const auto mount = SceneObject::Create("Mount");
    EffectManager::Initialize(mount);
    // Registered under a number and a name, so the calls below can ask for 5 or "spark".
    EffectManager::RegisterEffect(5, "Effect/Plain", "spark");
    Pass(0.05);
    int arrived = 0;
    const auto arrive = [&] { ++arrived; };
    EffectManager::ShowLinearConstantEffect(5, {}, {100, 0, 0}, 2, 0, arrive);
    EffectManager::ShowLinearAccelerateEffect("spark", {}, {0, 1, 0}, 2, -0.5f, 0.25f, arrive);
    EffectManager::ShowLinearDecelerateEffect("spark", {}, {0, 0, 9}, 1, 0, arrive);
    // All three effects raise the same counter, which is read after about 0.45, 0.9, 1.35 and 1.8
    // seconds. 1, 2, 2, 3 thus means one arrival in the first, second and fourth stretch and none
    // in the third.
    std::vector<int> after;
    for (int i = 0; i < 4; ++i) {
        Pass(0.45);
        after.push_back(arrived);
    }
    EXPECT_THAT(after, testing::ElementsAre(1, 2, 2, 3));
    for (const auto& effect : mount->Children()) EXPECT_FALSE(effect->IsActive());

    // Has a top mount alone; the other two are empty.
    struct Tower : IEffectEntity {
        std::string EffectEntityName() const override { return "tower"; }
        Copy TopMount() const override { return Top; }
        Copy MiddleMount() const override { return {}; }
        Copy BottomMount() const override { return {}; }
        Copy Top = SceneObject::Create("Top");
    } tower;
    // Position 2 leads to the top mount. The effect is its child for 200 milliseconds and has left
    // it after 0.25 seconds.
    EffectManager::ShowSingleEntityEffect(&tower, 200, "spark", 2);
    EXPECT_EQ(tower.Top->ChildCount(), 1);
    Pass(0.25);
    EXPECT_EQ(tower.Top->ChildCount(), 0);
    LoggedLines log{LoggedLines::All};
    // The unknown position 3 logs two lines, one for the position and one for the mount that
    // wasn't found. The empty name and zero time of the next call share the third.
    EffectManager::ShowSingleEntityEffect(&tower, 200, 5, 3);
    EffectManager::ShowMultiEntityEffect({&tower}, 0, "", 2);
    EXPECT_THAT(log.Take(),
                testing::ElementsAre(testing::HasSubstr("tower effect mount pos 3 is invalid!"),
                                     testing::HasSubstr("tower show single entity effect mount 3 is not exist."),
                                     testing::HasSubstr("parameter is invalid: name=Null time=0")));
    EffectManager::Exit();
}

TEST_F(EffectPoolTest, AnEffectFollowsItsEntityForAWhile) {
    Install({{1, 1, EffectCacheMode::Forever, "Effect/EffectSyncEntity.xml"},
             {2, 1, EffectCacheMode::Forever, "Effect/Plain.xml"}});
    EntityWorldManager::Initialize();
    const Engine::SystemRow rows[] = {Engine::SystemRow::Of<EffectSyncSystem>("PostTransformGroup")};
    EntityWorldManager::Systems().Attach(rows);
    Engine::World& world = EntityWorldManager::World();
    const Engine::Entity fish = world.Create();
    world.Add(fish, Engine::LocalTransform{{3, 4, 5}, 2, {}});

    LoggedLines log;
    // Looks at the first copy below the first mount, the one that Install made for id 1.
    const auto isShown = [this] { return Pool->Object().Children()[0]->Children()[0]->IsActive(); };
    // The last argument is a point in time, not a duration. An empty address and an end that has
    // passed are turned down without a word, while an effect that lacks the sync component is
    // logged.
    EffectSyncManager::ShowEffect("", fish, 9);
    EffectSyncManager::ShowEffect("Effect/EffectSyncEntity", fish, 0);
    EffectSyncManager::ShowEffect("Effect/Plain", fish, 99);
    EXPECT_FALSE(isShown());
    EXPECT_THAT(log.Take(), testing::ElementsAre(testing::HasSubstr("Effect Effect/Plain lack required component")));

    EffectSyncManager::ShowEffect("Effect/EffectSyncEntity", fish, Engine::Time::Real() + 0.5);
    EXPECT_TRUE(isShown());
    Pass(0.1);
    // The entity's buffer holds the effect's unique id, through which the manager finds the
    // component.
    const EffectSyncEntity* effect =
        EffectFindManager::GetSync(world.Buffer<EffectSyncBufElement>(fish)[0].effectUniqueID);
    ASSERT_TRUE(effect);
    EXPECT_EQ(effect->Object().Position(), Engine::Vector3(3, 4, 5));
    EXPECT_EQ(effect->Object().LocalScale(), Engine::Vector3(2));
    // With the 0.1 seconds before, 0.6 have passed of the 0.5 allowed. The entity loses its tag,
    // and the copy gets its scale of 1 back for its next use.
    Pass(0.5);
    EXPECT_FALSE(world.Has<EffectSyncTag>(fish));
    EXPECT_FALSE(isShown());
    EXPECT_EQ(effect->Object().LocalScale(), Engine::Vector3(1));
    EntityWorldManager::Exit();
}

TEST_F(EffectPoolTest, EffectsByNumberComeAndGo) {
    const auto home = SceneObject::Create("Home"), hand = SceneObject::Create("Hand");
    EcsEffectManager::Initialize(home);
    // Zero stands for no effect. Numbers count up from 1, and an address registered again keeps
    // its number.
    EXPECT_EQ(EcsEffectManager::RegisterEffect(""), 0);
    EXPECT_EQ(EcsEffectManager::RegisterEffect("Effect/Plain"), 1);
    EXPECT_EQ(EcsEffectManager::RegisterEffect("Effect/Animator"), 2);
    EXPECT_EQ(EcsEffectManager::RegisterEffect("Effect/Plain"), 1);
    Pass(0.05);
    std::string told;
    const auto tell = [&](const char* what) { return [&told, what](const Copy&) { told += what; }; };
    // The time is in milliseconds: the effect hangs on the hand for 300 and is off it when 350
    // have passed, each callback having come once.
    EcsEffectManager::ShowEffect(hand, 1, 300, tell("shown "), tell("hidden "));
    EXPECT_EQ(hand->ChildCount(), 1u);
    Pass(0.35);
    EXPECT_EQ(hand->ChildCount(), 0u);
    EXPECT_EQ(told, "shown hidden ");
    LoggedLines log;
    EcsEffectManager::ShowEffect(0, 500);
    EXPECT_THAT(log.Take(), testing::ElementsAre(testing::HasSubstr("parameter is invalid: id=0 time=500")));
    EcsEffectManager::Exit();
    // Exit forgets the numbers, so the address that was 2 before becomes 1.
    EXPECT_EQ(EcsEffectManager::RegisterEffect("Effect/Animator"), 1);
    EcsEffectManager::Exit();
    Pass(0.05);
}
