/*
 * Tests the parts that run behaviour over several frames: single actions, lists of actions, a
 * graph that executes them, events sent by enumeration value, and a queue that lets operations run
 * one after the other. An action is started with an agent and a blackboard, is updated each frame,
 * and reports its end through a callback. The fixture collects these reports in Ended, so one
 * string shows how often, in which order and with what success things ended.
 */
#include "engine/Scene/SceneObject.h"
#include "game/Framework/BehaviourTree/AgentUtilities.h"
#include "game/Framework/BehaviourTree/Tasks.h"
#include "game/Framework/WaitFinishTool.h"
#include "tests/engine/Scene/SceneFixture.h"

ENGINE_ENUM(TestNews, int32_t, OnSun = 1, OnRain = 2)

using namespace Trellisk;

// Ends when the test says so.
struct TestWork : ActionTask {
    BBValue<int32_t> Strength{this, "Strength", true};
    int32_t Updates = 0;
    bool Stopped = false;
    std::string Heard;
    void OnCustomEvent(std::string name) { Heard += name; }

protected:
    // The names of the messages to receive. They are delivered by name, so each also has to be
    // registered as a method, as is done below the type.
    std::vector<std::string> messages() const override { return {"OnCustomEvent"}; }
    void OnUpdate() override { ++Updates; }
    void OnStop() override { Stopped = true; }
};
ENGINE_REGISTER(TestWork).Method("OnCustomEvent", &TestWork::OnCustomEvent);

struct TestListener : Engine::Component {
    // Shared by the listeners, so the string shows the order in which they were called.
    static inline std::string Heard;
    void OnSun(std::string message) { Heard += Name() + message; }
};
ENGINE_REGISTER(TestListener, Engine::Component).Method("OnSun", &TestListener::OnSun);

class TaskTest : public SceneTest {
protected:
    Engine::Ref<TestWork> Work() {
        auto work = Engine::Make<TestWork>();
        work->Strength.Set(1);
        return work;
    }
    const Engine::Ref<Engine::SceneObject> Object = Engine::SceneObject::Create("agent");
    // Made from Object, so it has to be declared after it: members are initialised in the order of
    // their declaration.
    const Engine::Ref<Blackboard> Board = Object->AddComponent<Blackboard>();
    std::string Ended;
    ActionTask::Callback End = [this](bool success) { Ended += success ? "true " : "false "; };
};

TEST_F(TaskTest, ActionsRunUntilTheyEnd) {
    const auto work = Work();
    work->ExecuteAction(Board, Board, End);
    // A second start while the action runs changes nothing: three frames give 3 updates, not 6,
    // and the callback comes once.
    work->ExecuteAction(Board, Board, End);
    Frames(3, 0.125);
    EXPECT_EQ(work->Updates, 3);
    Board->Object().SendMessage("OnCustomEvent", std::string("bell"));
    EXPECT_EQ(work->Heard, "bell");
    work->EndAction();
    // The action has already ended, so this adds no second "true ".
    work->EndAction();
    Frames(1);
    EXPECT_EQ(Ended, "true ");
    // Three frames of 0.125 seconds. The frame after the end does not count, and these values are
    // exact in binary, so they can be compared directly.
    EXPECT_EQ(work->estimatedLength(), 0.375f);

    // What it needs comes from the blackboard, and is missing there.
    work->Strength.dataName = "STRENGTH";
    const auto other = Engine::SceneObject::Create("other")->AddComponent<Blackboard>();
    // The other blackboard has no STRENGTH, so the action fails within this call, before a frame
    // has run.
    work->ExecuteAction(other, other, End);
    EXPECT_EQ(Ended, "true false ");
}

TEST_F(TaskTest, ListsOfActions) {
    for (const bool parallel : {false, true}) {
        SCOPED_TRACE(parallel);
        Ended.clear();
        const auto list = Engine::Make<ActionList>();
        list->runInParallel = parallel;
        const std::vector work = {Work(), Work(), Work()};
        list->actions.assign(work.begin(), work.end());
        list->ExecuteAction(Board, Board, End);
        EXPECT_EQ(work[1]->isRunning(), parallel);
        work[0]->EndAction();
        // Holds in both modes: in turn, the end of the first action starts the second at once,
        // without a frame between.
        EXPECT_TRUE(work[1]->isRunning());
        EXPECT_EQ(work[2]->isRunning(), parallel);
        // One failure ends the whole list with false. In parallel the third action is running and
        // is stopped; in turn it was not started at all.
        work[1]->EndAction(false);
        EXPECT_EQ(Ended, "false ");
        EXPECT_EQ(work[2]->Stopped, parallel);
    }
}

TEST_F(TaskTest, AGraphOfTasksRunsFrameByFrame) {
    const auto tree = Object->AddComponent<BehaviourTree::BTContainer>();
    const auto node = Engine::Cast<BehaviourTree::BTActionNode>(
        tree->AddNewNode(*Engine::Classes::Find(typeid(BehaviourTree::BTActionNode))));
    const auto work = Work();
    node->action = work;
    EXPECT_EQ(node->Execute(Board, Board), NodeStates::Running);
    // With this off the graph ends together with its node instead of starting over. It goes on
    // while the action is running and calls back once the action has ended.
    tree->runForever = false;
    tree->StartGraph(Board, Board, [this] { Ended += "graph "; });
    Frames(2);
    EXPECT_EQ(Ended, "");
    work->EndAction();
    Frames(2);
    EXPECT_EQ(Ended, "graph ");
    EXPECT_FALSE(tree->isRunning);
}

TEST_F(TaskTest, EventsByEnumeration) {
    const auto listen = [](const char* name, int32_t priority, bool once) {
        EventHandler::Subscribe(Engine::SceneObject::Create(name)->AddComponent<TestListener>(), TestNews::OnSun,
                                priority, once);
    };
    listen("a", 5, false);
    listen("b", 10, true);
    EXPECT_TRUE(EventHandler::Dispatch(TestNews::OnSun, std::string("1 ")));
    EXPECT_TRUE(EventHandler::Dispatch(TestNews::OnSun, std::string("2 ")));
    // The higher priority is called first, so b with 10 comes before a with 5. b listens only once
    // and misses the second message.
    EXPECT_EQ(TestListener::Heard, "b1 a1 a2 ");
    EXPECT_FALSE(EventHandler::Dispatch(TestNews::OnRain));
}

TEST_F(TaskTest, OperationsTakeTurns) {
    AI::WaitFinishTool tool;
    const auto first = tool.WaitFinishAndReset();
    const auto second = tool.WaitFinishAndReset();
    const auto third = tool.WaitFinishAndReset();
    EXPECT_TRUE(first.IsDone());
    EXPECT_FALSE(second.IsDone());
    // The result of a wait is the ticket to hand back when the operation is over, which lets the
    // next one begin.
    tool.Finish(first.Result());
    // The same ticket again has no effect. If it counted, the third operation would start while
    // the second still runs.
    tool.Finish(first.Result());
    EXPECT_TRUE(second.IsDone());
    EXPECT_FALSE(third.IsDone());
    tool.Finish(second.Result());
    tool.Finish(third.Result());
    EXPECT_TRUE(tool.WaitFinishAndReset().IsDone());
}
