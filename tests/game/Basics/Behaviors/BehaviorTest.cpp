/*
 * Tests the registries for behaviors and states and the static managers that run what is
 * registered in them. Test doubles write each call into one shared journal string, so a whole
 * sequence can be compared as a single text, while the log is compared separately. A factory
 * exists once for each combination of template arguments, and managers look up their entry there
 * by key. Because these factories outlive a test, each test clears the ones it has filled.
 */
#include "game/Basics/Behaviors/Behavior.h"

#include "game/Basics/States/InstanceStateMachine.h"
#include "game/Basics/States/StateManager.h"
#include "tests/game/World/LoggedLines.h"

using namespace Varnok;
using testing::ElementsAre;

namespace {

ENGINE_ENUM(Job, int32_t, None, Timeline)

std::string s_journal;

// Plus stands for being registered and minus for being taken out again. The name tells apart
// objects that share the key Timeline.
struct NotedBehavior : TBehavior<Job, int> {
    explicit NotedBehavior(std::string name) : TBehavior(Job::Timeline), Name(std::move(name)) {}
    void Initialize() override { s_journal += "+" + Name; }
    void Exit() override { s_journal += "-" + Name; }
    void Begin(int number) override { s_journal += "begin" + std::to_string(number); }
    void End(int) override {}
    void Tick(int) override {}
    std::string Name;
};
struct NotedState : State<Job> {
    explicit NotedState(std::string name) : State(Job::Timeline), Name(std::move(name)) {}
    void Initialize() override { s_journal += "+" + Name; }
    void Release() override { s_journal += "-" + Name; }
    void Enter() override {}
    void Exit() override {}
    void Update() override {}
    void FixedUpdate() override { s_journal += "fixed"; }
    std::string Name;
};
template <class Base>
struct NotedNamed : Base {
    // The base gets the same name for each object, since that name is the key here. Object holds
    // what differs, for the journal.
    explicit NotedNamed(std::string name) : Base("One name"), Object(std::move(name)) {}
    void Initialize() override { s_journal += "+" + Object; }
    void Release() override { s_journal += "-" + Object; }
    std::string Object;
};

// Registers two objects under one key, and unregisters the second, which isn't the one that stands there.
template <class S, class F, class Register, class Unregister>
std::string Story(F& factory, Register add, Unregister remove) {
    s_journal.clear();
    const auto first = Engine::Make<S>("1"), second = Engine::Make<S>("2");
    (factory.*add)(first);
    (factory.*add)(second);
    (factory.*add)(nullptr);
    (factory.*remove)(second);
    (factory.*remove)(second);
    (factory.*add)(second);
    // The journal is read after clearing, so it shows whether a factory also ends what it still
    // holds at that point.
    factory.Clear();
    return s_journal;
}

// Notes only how many arguments arrive, which is enough to see whether a call got through.
struct Values : TBehaviorLua<Job> {
    using TBehaviorLua::TBehaviorLua;
    void Begin(ArgumentList args) override { s_journal += std::to_string(args.size()); }
    void End(ArgumentList) override {}
    void Tick(ArgumentList) override {}
};

}  // namespace

TEST(RegistryTest, TheFirstOfAKeyStaysAndTheOneThatGoesIsEnded) {
    LoggedLines logged;
    using Behaviors = TBehaviorFactory<Job, TBehavior<Job, int>>;
    // Registering 1 gives +1, and neither 2 under the taken key nor null changes anything.
    // Unregistering goes by key, so passing 2 ends the 1 that stands there, and doing it again
    // finds nothing. Then the key is free and 2 gives +2. Clearing adds no -2 here.
    EXPECT_EQ(Story<NotedBehavior>(Behaviors::Instance(), &Behaviors::RegisterBehavior, &Behaviors::UnregisterBehavior),
              "+1-1+2");
    EXPECT_THAT(logged.Take(), ElementsAre());

    using States = StateFactory<Job, State<Job>>;
    EXPECT_EQ(Story<NotedState>(States::Instance(), &States::RegisterState, &States::UnregisterState), "+1-1+2");
    // Only this factory logs what it does. The null and the second unregistering leave no line.
    EXPECT_THAT(
        logged.Take(),
        ElementsAre("StateFactory register state finish: Timeline", "StateFactory repeat register state: Timeline",
                    "StateFactory unregister state: Timeline", "StateFactory register state finish: Timeline"));

    // These release what they still hold when they are cleared.
    using Instances = InstanceStateFactory<int>;
    EXPECT_EQ(Story<NotedNamed<InstanceState<int>>>(Instances::Instance(), &Instances::RegisterState,
                                                    &Instances::UnregisterState),
              "+1-1+2-2");
    EXPECT_THAT(logged.Take(), ElementsAre());
}

TEST(BehaviorTest, ManagersRunWhatIsRegisteredForTheirArguments) {
    LoggedLines logged;
    s_journal.clear();
    const auto behavior = Engine::Make<NotedBehavior>("1");
    const auto state = Engine::Make<NotedState>("2");
    const auto values = Engine::Make<Values>(Job::Timeline);
    TBehaviorFactory<Job, TBehavior<Job, int>>::Instance().RegisterBehavior(behavior);
    TBehaviorFactory<Job, TBehaviorLua<Job>>::Instance().RegisterBehavior(values);
    StateFactory<Job, State<Job>>::Instance().RegisterState(state);
    // Drops the line that registering the state has logged, so that the checks below see only what
    // the managers say.
    logged.Take();

    const std::vector<Engine::Value> nine(9, 1);
    TBehaviorManager<Job, int>::Begin(Job::Timeline, 5);
    // Eight arguments are the most that is let through, so this call still arrives and notes an 8.
    TBehaviorLuaManager<Job>::Begin(Job::Timeline, ArgumentList(nine).first(8));
    StateManagerOf<Job>::FixedUpdate(Job::Timeline);
    // The tail reads as begin5, then 8 for the number of arguments, then fixed. The values object
    // notes nothing when it is registered.
    EXPECT_EQ(s_journal, "+1+2begin58fixed");
    EXPECT_THAT(logged.Take(), ElementsAre());

    // From here on nothing may run. The key is registered, but for one int and not for none or
    // two: other argument types mean another factory, which is empty.
    TBehaviorManager<Job>::Begin(Job::Timeline);
    TBehaviorManager<Job, int, int>::Tick(Job::Timeline, 1, 2);
    // One argument too many: the behavior is registered, but the call is refused with a logged
    // line instead of being cut to eight.
    TBehaviorLuaManager<Job>::Begin(Job::Timeline, nine);
    TBehaviorLuaManager<Job>::End(Job::None, nine);
    EXPECT_FALSE(BehaviorManager<int>::Trigger("Bomb", 1));
    // States log a failed search twice, first in the factory and then in the manager, while
    // behaviors log it once.
    StateManagerOf<Job, int>::FixedUpdate(Job::Timeline, 1);
    ParamStateManager<Job>::Exit(Job::None);
    EXPECT_EQ(s_journal, "+1+2begin58fixed");
    EXPECT_THAT(logged.Take(), ElementsAre("TBehaviorManager<I> begin an unregistered behavior: Timeline",
                                           "TBehaviorManager<I, T1, T2> tick an unregistered behavior: Timeline",
                                           "TBehaviorLua<I> begin parameters of the largest only 8",
                                           "TBehaviorLuaManager<I> end an unregistered behavior: None",
                                           "BehaviorManager trigger an unregistered behavior: Bomb",
                                           "StateFactory get an unregistered state: Timeline",
                                           "StateManager<I, T1> fixed update an unregistered state: Timeline",
                                           "StateFactory get an unregistered state: None",
                                           "ParamStateManager<I> exit an unregistered state: None"));
    // Without this, later tests would find these objects still registered under Timeline.
    TBehaviorFactory<Job, TBehavior<Job, int>>::Instance().Clear();
    TBehaviorFactory<Job, TBehaviorLua<Job>>::Instance().Clear();
    StateFactory<Job, State<Job>>::Instance().Clear();
}
