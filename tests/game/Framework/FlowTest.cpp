/*
 * Runs small flows of AI nodes on the frame loop and compares what they did as one line of text.
 * The leaf nodes note their names and end themselves, and the helper that runs a flow adds how its
 * start node ended. A flow hangs under a root node, moves on as frames are run, and is stopped by
 * the STOP_ALL trigger. The notes are emptied whenever they are read, so each case starts with a
 * blank line.
 */
#include "game/Framework/Flows/AIRootNode.h"
#include "tests/game/Framework/FrameFixture.h"

using namespace AI;
using Node = BaseAINode::Node;

class FlowTest : public FrameTest {
protected:
    // Notes its name and ends at once: with the next node, or as a failure.
    Node Do(const std::string& name, bool succeeds = true) {
        // The action must end its node itself, by StartNext or Return. The callback captures the
        // fixture, so the node may run only while the test lives.
        return Engine::Make<ActionAINode>(name, [this, succeeds](const Engine::Ref<ActionAINode>& node) {
            Note(node->Info());
            if (succeeds)
                node->StartNext();
            else
                node->Return(false);
        });
    }
    Node Sequence(const std::vector<Node>& nodes) {
        const auto sequence = Engine::Make<SequenceNode>();
        for (const Node& node : nodes) sequence->AppendNode(node);
        return sequence;
    }
    // Gives a function, not a task, so a node gets a new, already finished task whenever it asks.
    static std::function<Engine::Task<bool>()> Answer(bool value) {
        return [value] { return Engine::Task<bool>::From(value); };
    }
    // Runs the node as a part of a flow, and notes how it ended.
    void Run(const Node& node) {
        const auto root = Engine::Make<AIRootNode>("test");
        root->SetStartNode(node);
        root->WaitStart(nullptr);
        // Twenty frames of 10 ms make 200 ms, enough for the 5 ms delay and the 50 ms timeout used
        // below.
        Frames(20);
        Note(node->IsFinish() ? node->IsSucceed() ? "=true" : "=false" : "=waits");
        // The stop is posted to the bus and takes effect in a frame, hence the extra one. Without
        // it a node that still waits would go on listening during later cases.
        TriggerBus::PostTrigger("STOP_ALL", 1);
        Frame();
    }
};

TEST_F(FlowTest, FlowOfControl) {
    // Only the left side is set, so the answer false leads to no node at all, and that counts as
    // success.
    const auto choice = [&](bool left) {
        const auto node = Engine::Make<BinaryChoiceNode>("", Answer(left));
        node->SetLeftNode(Do("left"));
        return node;
    };
    // A failing side doesn't keep the other from running, but it makes the whole node fail.
    const auto both = Engine::Make<ConcurrentNode>("");
    both->SetLeftNode(Do("l"));
    both->SetRightNode(Do("r", false));
    // The condition holds, yet the node fails, because its result includes that of the node after
    // it.
    const auto condition = Engine::Make<ConditionAINode>(Answer(true));
    condition->SetNextNode(Do("then", false));
    const auto pick = Engine::Make<SwitchNode>();
    pick->AppendNode(Do("x"));
    pick->AppendNode(Do("y"));
    pick->mSelectFunction = [](const BaseAINode::NodeList& nodes) { return nodes[1]; };
    // The exception comes after a wait, so it is thrown in a later frame and not in the call that
    // starts the node.
    const auto fails = Engine::Make<ConditionAINode>([]() -> Engine::Task<bool> {
        co_await Engine::Tasks::Delay(5);
        throw std::runtime_error("on purpose");
    });
    // The event is delivered inside the action, so the node must already be listening before the
    // action runs. If it began to listen afterwards, the event would be missed and the case would
    // end as "=waits".
    const auto event = Engine::Make<RunAndWaitEventNode>(
        "NEWS",
        [](const Engine::Ref<ActionAINode>& node) {
            TriggerBus::PostTrigger("NEWS", 1, true);
            node->StartNext();
        },
        nullptr);

    const struct {
        const char* Name;
        Node Start;
        const char* Notes;
    } cases[] = {
        {"a sequence", Sequence({Do("a"), Do("b")}), "a b =true"},
        {"a failure ends it", Sequence({Do("a"), Do("b", false), Do("c")}), "a b =false"},
        {"nothing to do", Sequence({}), "=true"},
        {"left", choice(true), "left =true"},
        {"a missing side succeeds", choice(false), "=true"},
        {"both at once", both, "l r =false"},
        {"a condition and what follows", condition, "then =false"},
        {"one of several", pick, "y =true"},
        {"an error fails", fails, "=false"},
        {"an action that posts its event", event, "=true"},
        {"a trigger that doesn't come", Engine::Make<TriggerNode>("NEWS", nullptr, 50), "=false"},
        {"a trigger without end", Engine::Make<TriggerNode>("NEWS"), "=waits"},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.Name);
        Run(test.Start);
        EXPECT_EQ(Notes(), test.Notes);
    }
}

TEST_F(FlowTest, AJumpGoesBackUntilTheFlowIsStopped) {
    const auto root = Engine::Make<AIRootNode>("log-in");
    const Node first = Do("connect");
    // The jump goes to a node that is itself part of the sequence, so the flow has no end of its
    // own.
    root->SetStartNode(Sequence({first, Do("enter"), Engine::Make<GotoNode>(first)}));
    root->WaitStart(nullptr);
    Frames(10);
    // Only the beginning is compared, since the number of rounds in ten frames doesn't matter
    // here.
    EXPECT_THAT(Notes(), testing::StartsWith("connect enter connect enter"));
    TriggerBus::PostTrigger("STOP_ALL", 1);
    Frame();
    // Drops what was noted up to the stop, so that anything noted in the next ten frames would
    // come from a flow that still runs.
    Notes();
    Frames(10);
    EXPECT_EQ(Notes(), "");
    EXPECT_TRUE(root->IsStop());
}
