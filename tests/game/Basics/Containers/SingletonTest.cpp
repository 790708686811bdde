/*
 * Checks that singletons are started once and are ready before anyone receives them. It tries a
 * counted class asked from several threads, one whose start throws, one whose asset isn't found
 * and a scene component. Started counts the runs of InitInstance.
 */
#include <thread>

#include "game/Basics/Containers/Singleton.h"
#include "game/Basics/Containers/SingletonBehaviour.h"
#include "game/Basics/Containers/SingletonSO.h"
#include "tests/engine/Scene/SceneFixture.h"

using namespace Varnok;

namespace {

class Registry : public Engine::Counted, public Singleton<Registry> {
public:
    void InitInstance() override {
        // Asking for the instance during its own start must return it instead of waiting or
        // starting again.
        EXPECT_EQ(&Instance(), this);
        // Keeps the start open long enough for the other threads to ask during it.
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        ++Started;
    }
    void Listen() {}
    std::atomic<int> Started = 0;

private:
    friend class Singleton<Registry>;
    Registry() = default;
};

class Broken : public Singleton<Broken> {
public:
    void InitInstance() override { throw std::runtime_error("no data"); }
};

class Controller : public SingletonBehaviour<Controller> {
public:
    void InitInstance() override { ++Started; }
    int Started = 0;
};

struct Settings : SingletonSO<Settings> {
    static Engine::Ref<Settings> Load(const std::string&) { return {}; }
    void InitInstance() override { ++Started; }
    int Started = 0;
};

}  // namespace

TEST(SingletonTest, ThreadsThatAskAtOnceGetOneInstanceThatIsReady) {
    std::vector<std::thread> threads;
    for (int i = 0; i < 4; ++i) threads.emplace_back([] { EXPECT_EQ(Registry::Instance().Started, 1); });
    for (auto& thread : threads) thread.join();
    // It outlives its last delegate.
    { const Engine::Delegate<void()> listener(&Registry::Instance(), &Registry::Listen); }
    EXPECT_EQ(Registry::Instance().Started, 1);

    EXPECT_THROW(Broken::Instance(), std::runtime_error);
    // InitInstance always throws, so a second call that returns quietly has not run it again.
    EXPECT_NO_THROW(Broken::Instance());
    EXPECT_EQ(Settings::Instance().Started + Settings::Instance().Started, 2);
}

TEST(SingletonBehaviourTest, OneComponentStaysUntilTheGameEnds) {
    class Game : public SceneTest {
    public:
        void TestBody() override {
            const auto controller = Controller::Instance();
            EXPECT_EQ(controller->Name(), "Singleton_Controller");
            Engine::Scenes::ReplaceWithEmpty();
            EXPECT_EQ(Controller::Instance(), controller);
            EXPECT_EQ(controller->Started, 1);

            const auto second = Engine::SceneObject::Create("Another");
            second->AddComponent<Controller>();
            Frames(1);
            EXPECT_FALSE(second);

            // Once destroyed, the component isn't made again within the same game.
            controller->Object().DestroyNow();
            EXPECT_FALSE(Controller::Instance());
        }
    };
    // TestBody is called directly, so SetUp and TearDown don't run and each game lasts from the
    // fixture's constructor to its destructor.
    Game().TestBody();
    Game().TestBody();  // the next run has one again
}
