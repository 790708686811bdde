/*
 * Drives the families of state machines with states that write each call into one journal, then
 * compares that journal and the log with the expected order. The machines find their states in
 * shared factories, so these are filled before a machine changes state. A hook named after a
 * journal entry lets a test act from within that very call, for example change the state again,
 * drop the machine or throw. The scene tests let frames pass to follow exits that take time and
 * the clearing of memory between two states.
 */
#include "game/Basics/States/StateMachine.h"

#include "game/Basics/States/AgentStateMachine.h"
#include "game/Basics/States/InstanceStateMachine.h"
#include "game/Basics/States/SimpleStateMachine.h"
#include "tests/engine/Scene/SceneFixture.h"
#include "tests/game/World/LoggedLines.h"

using namespace Varnok;
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// Unregistered is given to no factory, so that a change to it asks for a state that cannot be
// found.
ENGINE_ENUM(Id, int32_t, A, B, C, Unregistered)

struct Cat : Engine::Counted {};
const auto s_cat = Engine::Make<Cat>();
// The same 7 and "x" that the Check functions expect, for the machines that take their arguments
// as a list.
const std::vector<Engine::Value> s_values = {7, "x"};

// What the machines do to their states: "+A" enters, "-A" leaves, "<A" reverts and ".A" updates.
std::string s_journal;
// Done once, by the call of that name.
std::map<std::string, std::function<void()>> s_hooks;

// The overloads are picked by argument type and prove that a machine hands its arguments on
// unchanged; the cat is compared by address. They must stand before Note, since a call with a
// plain int finds only what was declared before the template.
void Check(Cat* cat) {
    EXPECT_EQ(cat, s_cat.Get());
}
void Check(int number) {
    EXPECT_EQ(number, 7);
}
void Check(const std::string& text) {
    EXPECT_EQ(text, "x");
}
void Check(ArgumentList args) {
    EXPECT_THAT(args, testing::ElementsAreArray(s_values));
}

template <class... A>
void Note(char what, const std::string& state, const A&... arguments) {
    (Check(arguments), ...);
    // The entry is written before the hook runs, so calls that the hook causes appear after the
    // one that caused them.
    const std::string call = what + state;
    s_journal += (s_journal.empty() ? "" : " ") + call;
    // Extracting takes the hook out of the map before it runs. It thus fires once, even if it
    // throws, and may lead back into Note or set new hooks while the node keeps the function
    // alive.
    if (auto hook = s_hooks.extract(call)) hook.mapped()();
}

// Base is the class under which the state is registered; it has either updates or ticks.
template <class Base, class... T>
struct Noting : Base {
    using Registered = Base;
    using Base::Base;
    void Enter(T... arguments) override { Note('+', Engine::ToText(this->ID()), arguments...); }
    void Exit(T... arguments) override { Note('-', Engine::ToText(this->ID()), arguments...); }
    // Update and Tick carry no override because a Base has only one of the two, and the word would
    // not compile for the other. Tick passes on to Update, so both kinds leave the same "." in the
    // journal.
    void Update(T... arguments) { Note('.', Engine::ToText(this->ID()), arguments...); }
    void Tick(T... arguments) { Update(arguments...); }
    void FixedUpdate(T...) {}
};
struct NotingSimple : SimpleState<Cat*> {
    using SimpleState::SimpleState;
    void Enter(Cat* cat) override { Note('+', Name(), cat); }
    void Exit(Cat* cat) override { Note('-', Name(), cat); }
    void Update(Cat* cat) override { Note('.', Name(), cat); }
    // Only B reports the click as handled, which makes it visible whether the global state is
    // still asked afterwards.
    bool ClickDown(Cat* cat, Engine::Vector3&) override {
        Note('!', Name(), cat);
        return Name() == "B";
    }
};
struct NotingInstance : InstanceState<Cat*> {
    using InstanceState::InstanceState;
    void Enter(Cat* cat, ArgumentList args) override { Note('+', Name(), cat, args); }
    void Revert(Cat* cat) override { Note('<', Name(), cat); }
    void Exit(Cat* cat) override { Note('-', Name(), cat); }
};

// A machine behind one face for all families.
struct Family {
    // What the first change to A logs, as a single line; empty if that change logs nothing.
    const char* FirstLog;
    const char* Journal;
    std::function<void(Id)> Change;
    std::function<void()> Revert, Tick;
};

// The script traced: A enters, asking for A again does nothing, B replaces it and updates, the
// revert brings A back, a second revert and the unregistered id do nothing, A updates, and B
// replaces it once more.
constexpr const char* ByIdJournal = "+A -A +B .B -B +A .A -A +B";

template <class S, class M, class... A>
Family ById(const char* firstLog, Engine::Ref<M> machine, A... arguments) {
    // The factory is one shared object for each id and base type. Clearing it removes states that
    // an earlier call left there.
    auto& factory = StateFactory<Id, typename S::Registered>::Instance();
    factory.Clear();
    for (const Id id : {Id::A, Id::B, Id::C}) factory.RegisterState(Engine::Make<S>(id));
    // The lambdas hold their own reference to the machine, so it lives as long as the Family.
    // Reverting names the state to be left, hence the current id is read at the time of the call.
    return {firstLog, ByIdJournal, [=](Id id) { machine->ChangeState(id, arguments...); },
            [=] { machine->RevertState(machine->GetCurrentStateID(), arguments...); },
            [=] {
                // Decided at compile time: machines with a Tick are ticked, the others updated.
                if constexpr (requires { machine->Tick(arguments...); })
                    machine->Tick(arguments...);
                else
                    machine->Update(arguments...);
            }};
}
using UnitState = Noting<AgentState<Id, Cat*>, Cat*>;
using UnitMachine = AgentStateMachine<Id, Cat*>;

class StateMachineTest : public SceneTest {
protected:
    StateMachineTest() {
        LogManager::currentLogLevels = LogManager::LogLevel(61);
        // Hooks and journal are globals and would otherwise carry over from the test before.
        s_hooks.clear();
        s_journal.clear();
        for (const char* name : {"A", "B", "C"}) {
            SimpleStateFactory<Cat*>::Instance().RegisterState(Engine::Make<NotingSimple>(name));
            InstanceStateFactory<Cat*>::Instance().RegisterState(Engine::Make<NotingInstance>(name));
        }
    }
    // Reading empties the journal, so each check sees only the calls since the last one.
    std::string Journal() { return std::exchange(s_journal, {}); }

    LoggedLines Logged;
};

}  // namespace

TEST_F(StateMachineTest, AllFamiliesFollowOneScript) {
    const std::string text = "x";
    const ArgumentList list = s_values;
    const auto simple = Engine::Make<SimpleStateMachine<Cat*>>(s_cat.Get());
    const auto instance = Engine::Make<InstanceStateMachine<Cat*>>(s_cat.Get());
    const Family families[] = {
        ById<Noting<State<Id>>>("StateMachine<I> change state: Null->A", Engine::Make<StateMachine<Id>>()),
        ById<Noting<State<Id, int>, int>>("StateMachine<I, T1> change state: Null->A",
                                          Engine::Make<StateMachine<Id, int>>(), 7),
        ById<Noting<State<Id, int, std::string>, int, std::string>>("StateMachine<I, T1, T2> change state: Null->A",
                                                                    Engine::Make<StateMachine<Id, int, std::string>>(),
                                                                    7, text),
        ById<Noting<ParamState<Id>, ArgumentList>>("ParamStateMachine<I> change state: Null->A",
                                                   Engine::Make<ParamStateMachine<Id>>(), list),
        ById<UnitState>("AgentStateMachine<I> change state: Null->A", Engine::Make<UnitMachine>(s_cat.Get())),
        ById<Noting<AgentState<Id, Cat*, int>, Cat*, int>>("AgentStateMachine<I, T1> change state: Null->A",
                                                           Engine::Make<AgentStateMachine<Id, Cat*, int>>(s_cat.Get()),
                                                           7),
        ById<Noting<AgentParamState<Id, Cat*>, Cat*, ArgumentList>>(
            "AgentParamStateMachine<I> change state: Null->A",
            Engine::Make<AgentParamStateMachine<Id, Cat*>>(s_cat.Get()), list),
        // Reverts swap the two states.
        {"", "+A -A +B .B -B +A -A +B .B", [&](Id id) { simple->ChangeState(Engine::ToText(id)); },
         [&] { simple->RevertState(); }, [&] { simple->Update(); }},
        // Begins in a state of its own, has no frames, and tells a revert from a change.
        {"Cat ChangeInstanceState: Default->A", "+A -A +B -B <A -A +B",
         [&](Id id) { instance->ChangeState(Engine::ToText(id), s_values); }, [&] { instance->RevertState(); }, [] {}},
    };
    for (const Family& family : families) {
        SCOPED_TRACE(family.FirstLog);
        // There is no state to update yet, and the journal must show nothing for it.
        family.Tick();
        Logged.Take();
        family.Change(Id::A);
        // Comparing printed lists keeps one form for both cases: one expected line, or none if
        // FirstLog is empty.
        EXPECT_EQ(testing::PrintToString(Logged.Take()),
                  testing::PrintToString(std::vector<std::string>(*family.FirstLog ? 1 : 0, family.FirstLog)));
        family.Change(Id::A);
        family.Change(Id::B);
        family.Tick();
        family.Revert();
        // Here the families differ. The simple machine swaps back to B, so its next tick writes
        // ".B" and the last change to B does nothing; the others stay in A.
        family.Revert();
        family.Change(Id::Unregistered);
        family.Tick();
        family.Change(Id::B);
        EXPECT_EQ(Journal(), family.Journal);
    }
}

TEST_F(StateMachineTest, StatesMayChangeTheMachineThatCallsThem) {
    auto machine = Engine::Make<UnitMachine>(s_cat.Get());
    // Only the registration is wanted. The returned Family and its references die at once, which
    // leaves the local variable as the owner that is dropped further down.
    ById<UnitState>("", machine);
    machine->ChangeState(Id::A);
    machine->RevertState(Id::A);  // nowhere to go
    Journal();
    Logged.Take();

    // Nested changes: the update of A asks for B, and B asks for C from within its Enter. B is
    // already current by then, so it leaves properly before C enters and is the previous state
    // afterwards.
    s_hooks[".A"] = [&] { machine->ChangeState(Id::B); };
    s_hooks["+B"] = [&] { machine->ChangeState(Id::C); };
    machine->Tick();
    EXPECT_EQ(Journal(), ".A -A +B -B +C");
    EXPECT_EQ(machine->GetPreviousState()->ID(), Id::B);
    // The inner change ends first, and the outer one tells how things stand then.
    EXPECT_THAT(Logged.Take(),
                ElementsAre("AgentStateMachine<I> change state: B->C", "AgentStateMachine<I> change state: B->C"));

    machine->RevertState(Id::B);  // not the current one
    EXPECT_EQ(machine->GetCurrentStateID(), Id::C);

    // A unit that dies drops its machine.
    s_hooks["-C"] = [&] { machine = nullptr; };
    machine->ChangeState(Id::A);
    EXPECT_EQ(Journal(), "-C +A");
}

TEST_F(StateMachineTest, EventsAskTheCurrentStateBeforeTheGlobalOne) {
    const auto machine = Engine::Make<SimpleStateMachine<Cat*>>(s_cat.Get());
    // Setting the global state does not enter it: no "+C" appears in the journal.
    machine->SetGlobalState(SimpleStateFactory<Cat*>::Instance().GetState("C"));
    Engine::Vector3 position;
    machine->ChangeState("A");
    EXPECT_FALSE(machine->ClickDown(position));
    machine->ChangeState("B");
    EXPECT_TRUE(machine->ClickDown(position));
    machine->Update();
    // A declines the click, so C is asked as well; B accepts it and C is not. Updates go the other
    // way round, the global state first.
    EXPECT_EQ(Journal(), "+A !A !C -A +B !B .C .B");
}

namespace {

struct Slow : Noting<State<Id>> {
    using Noting::Noting;
    // As long as this is false the machine keeps the old state current and holds the next one
    // back.
    bool ExitFinish() override { return Finished; }
    bool Finished = false;
};
struct Hungry : Noting<State<Id>> {
    using Noting::Noting;
    bool NeedClearGC() override { return true; }
};

// A is slow to leave, C wants memory.
class SceneFlowTest : public StateMachineTest {
protected:
    SceneFlowTest() {
        auto& factory = StateFactory<Id, State<Id>>::Instance();
        factory.Clear();
        // The factory gets the very object that the test keeps, so setting Leaving->Finished
        // reaches the state in the machine.
        factory.RegisterState(Leaving);
        factory.RegisterState(Engine::Make<Noting<State<Id>>>(Id::B));
        factory.RegisterState(Engine::Make<Hungry>(Id::C));
        Machine->ChangeState(Id::A);
        Journal();
        Logged.Take();
    }
    const Engine::Ref<Slow> Leaving = Engine::Make<Slow>(Id::A);
    const Engine::Ref<StateMachine<Id>> Machine = Engine::Make<StateMachine<Id>>();
};

}  // namespace

TEST_F(SceneFlowTest, TheNextStateWaitsUntilTheOldOneHasFinishedItsExit) {
    Machine->ChangeState(Id::B);
    Frames(16);  // 250 ms
    // The exit of A has been called, but A is still current and goes on receiving updates.
    Machine->Update();
    EXPECT_TRUE(Machine->IsCurrentState(Id::A));
    Leaving->Finished = true;
    // Finishing is not noticed at once. After 18 frames, about 281 ms, B is still outside; after
    // 22, about 344 ms, it has entered.
    Frames(2);
    EXPECT_EQ(Journal(), "-A .A");
    Frames(4);
    EXPECT_EQ(Journal(), "+B");
    EXPECT_THAT(Logged.Take(), ElementsAre(HasSubstr(" ---> Wait finish exist and enter next Slow Exit > Enter Noting"),
                                           "Wait exist finish: StateMachine<I> change state: A->B"));
    // The wait ends with the change and must not enter B a second time.
    Frames(20);
    EXPECT_EQ(Journal(), "");
}

TEST_F(SceneFlowTest, TheLastRequestCountsAndAnEndlessExitIsReported) {
    Machine->ChangeState(Id::C);
    Machine->ChangeState(Id::B);
    // 768 frames of 1/64 second are 12 seconds, past the limit of 10. The waiting is reported
    // once, not again at later checks.
    Frames(64 * 12);
    EXPECT_THAT(Logged.Take(), ElementsAre("Slow has not finished its exit after 10 seconds: the next state waits"));
    // Asking for the current state normally does nothing. Here its exit has already run, so A has
    // to enter anew: one "-A" for three requests, then "+A".
    Machine->ChangeState(Id::A);  // again, though it is still current
    Leaving->Finished = true;
    Frames(8);
    EXPECT_EQ(Journal(), "-A +A");

    // An error ends its change only.
    s_hooks["-A"] = [] { throw std::runtime_error("no way out"); };
    Machine->ChangeState(Id::B);
    EXPECT_TRUE(Machine->IsCurrentState(Id::A));
    Machine->ChangeState(Id::B);
    EXPECT_EQ(Journal(), "-A -A +B");
}

TEST_F(SceneFlowTest, MemoryIsClearedBeforeAStateThatAsksForIt) {
    Leaving->Finished = true;
    const auto left = Engine::SceneObject::Create("Left over");
    // Kept in a variable because the same delegate is needed to remove it. DropCaches is shared,
    // and the delegate would otherwise be called by later clearings too.
    const Engine::Delegate<void()> dropForms = [] { Note('~', "forms"); };
    MemoryClearing::DropCaches().Add(dropForms);
    Machine->ChangeState(Id::C);
    EXPECT_TRUE(left);  // the request may come from it
    // A leaves at once, but clearing and the entry of C come with the next frames: caches are
    // dropped and leftover objects destroyed before C enters.
    Frames(2);
    MemoryClearing::DropCaches().Remove(dropForms);
    EXPECT_FALSE(left);
    EXPECT_EQ(Journal(), "-A ~forms +C");
}

TEST(MemoryClearingTest, ReportsNameTheClearingThatHasLeftMost) {
    constexpr int64_t MB = 1 << 20;
    MemoryClearing memory;
    // 3.00 MB before and 1.50 after give 1.50 freed. The second report grows from 0 to 1.50, so
    // its difference is -1.50; it leaves just as much as the first, and a tie keeps the earlier
    // time.
    EXPECT_EQ(memory.Report(3 * MB, 3 * MB / 2, "10:00:00:7"),
              "====> 内存清理结果 : 3.00 ---> 1.50 = 1.50\r\n最大内存 [10:00:00:7]  > 1.50");
    EXPECT_EQ(memory.Report(0, 3 * MB / 2, "10:00:01:0"),
              "====> 内存清理结果 : 0.00 ---> 1.50 = -1.50\r\n最大内存 [10:00:00:7]  > 1.50");
}
