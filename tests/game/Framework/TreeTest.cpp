/*
 * Runs small behaviour trees written as XML text and compares the words they leave behind. The
 * actions of TreeTestActions are registered under the names that the trees call, and their Note
 * leads back into the fixture; Ended adds =true or =false when a tree is over. Reading the notes
 * also empties them, so one test can check several stretches in turn. A tree does its work in the
 * frames that a test lets pass after Run. Further tests cover the blackboard and the life of
 * actors and components.
 */
#include <regex>

#include "engine/Assets/Content.h"
#include "engine/Files/Files.h"
#include "engine/Files/Preferences.h"
#include "game/Framework/Actors/ActorManager.h"
#include "game/Framework/BehaviourTree/ActorAIComponent.h"
#include "game/Framework/BehaviourTree/AIRunFunction.h"
#include "game/Framework/BehaviourTree/NewAINode.h"
#include "game/Framework/BehaviourTree/TreeFile.h"
#include "game/Framework/Triggers/TriggerBus.h"
#include "tests/engine/Files/TestFolder.h"
#include "tests/game/Framework/FrameFixture.h"

using AI::ActorAIComponent;
using AI::TriggerBus;
using Trellisk::Blackboard;
using Trellisk::BehaviourTree::NewAINode;
using Board = Engine::Ref<Blackboard>;
using Payload = std::shared_ptr<NiceData>;
using Node = Engine::Ref<NewAINode>;

// Notes what it is told to, by the data of the calling node, and answers true, false, or when the test wants it.
class TreeTestActions : public Logic::tComponent {
public:
    using Tasks = std::map<std::string, Engine::Completion<bool>>;

    bool Yes(Board, Payload, Node node) { return Say(node), true; }
    bool No(Board, Payload, Node node) { return Say(node), false; }
    // True as many times as the number in the entry TIMES says.
    bool Times(Board blackboard, Payload, Node node) {
        Say(node);
        // The answer depends on the number before it is lowered: TIMES 2 gives true, true, false
        // and leaves -1. Later calls find less than zero and answer false.
        const int32_t left = blackboard->Item("TIMES").Int();
        blackboard->SetDataValue("TIMES", left - 1);
        return left > 0;
    }
    // The subscript makes a completion under the node's Info on first use, so the tree stands at
    // this node until the test settles it through Waiting.
    Engine::Task<bool> Later(Board, Payload, Node node) {
        Say(node);
        return Waiting[node->Info()].Wait();
    }
    Engine::Task<bool> Fail(Board, Payload, Node node) {
        Say(node);
        co_await Engine::Tasks::Delay(5);
        throw std::runtime_error("on purpose");
    }
    bool Is3(Board, Payload data, Node) {
        // The cast gives null for an empty payload or data of another type, so the check is then
        // simply false. Nothing is noted, hence a refused trigger leaves no word.
        const auto* number = dynamic_cast<AI::TriggerEventData<int32_t>*>(data.get());
        return number && number->mData == 3;
    }

    std::function<void(const std::string&)> Note;
    // Tests take an entry out before the node runs again, since a second run would otherwise find
    // the old completion under the same name.
    Tasks Waiting;

private:
    void Say(const Node& node) const {
        // A SAY entry wins over Info. Info belongs to the node and not to the called method, so an
        // action called by a trigger node is noted as STOP_ALL.
        const Board data = node->GetNodeBlackboard();
        const std::string text = data ? data->GetDataValue<std::string>("SAY") : "";
        Note(text.empty() ? node->Info() : text);
    }
};
ENGINE_REGISTER(TreeTestActions, Logic::tComponent)
    .Method("Yes", &TreeTestActions::Yes)
    .Method("No", &TreeTestActions::No)
    .Method("Times", &TreeTestActions::Times)
    .Method("Later", &TreeTestActions::Later)
    .Method("Fail", &TreeTestActions::Fail)
    .Method("Is3", &TreeTestActions::Is3);

namespace {

class TreeTest : public FrameTest {
protected:
    // The manager comes first because the actor is made through it. The actions sit on the actor
    // to which Run gives its trees.
    TreeTest() {
        Logic::ActorManager::Instance = std::make_unique<Logic::ActorManager>();
        Actor = Logic::ActorManager::Instance->CreateCommonActor(1, 7);
        Actions = Actor->AddComponent<TreeTestActions>();
        Actions->Note = [this](const std::string& what) { Note(what); };
    }
    // Clear runs while Instance is still set, so whatever ends with the actors can still reach the
    // manager.
    ~TreeTest() override {
        Logic::ActorManager::Instance->Clear();
        Logic::ActorManager::Instance.reset();
    }

    // <Yes say='a'> is an action that notes "a" and answers true; <No say='a'> answers false.
    static std::string Expand(std::string text) {
        // $1 becomes Yes or No and $2 the word. The self-closing form gets its end tag at once,
        // the form with children from the last replacement. Only letters, digits and underscores
        // match, so a word with a space stays unexpanded.
        const std::string node = "<ActorActionNode funName='$1'><Text name='SAY' value='$2'/>";
        text = std::regex_replace(text, std::regex("<(Yes|No) say='(\\w+)'/>"), node + "</ActorActionNode>");
        text = std::regex_replace(text, std::regex("<(Yes|No) say='(\\w+)'>"), node);
        return std::regex_replace(text, std::regex("</(Yes|No)>"), "</ActorActionNode>");
    }
    Engine::Ref<ActorAIComponent> Run(const std::string& nodes) {
        std::vector<std::string> problems;
        const auto tree = Trellisk::ReadTree(Engine::Xml::Parse("<Tree>" + Expand(nodes) + "</Tree>"), "test",
                                             "test.xml", nullptr, problems);
        EXPECT_THAT(problems, testing::IsEmpty());
        return ActorAIComponent::RunAI(Actor, tree, nullptr, Ended());
    }
    Blackboard::AIFinishCall Ended() {
        return [this](auto&, bool succeeded) { Note(succeeded ? "=true" : "=false"); };
    }

    Engine::Ref<Logic::Actor> Actor;
    Engine::Ref<TreeTestActions> Actions;
};

TEST_F(TreeTest, FlowOfControl) {
    // The cases follow each other on one actor, so each must be over within its frames. In the
    // jump case TIMES is 2: Times answers true and b follows, twice; then Times finds 0, answers
    // false and the jump isn't reached, which gives "Times b Times b Times =false".
    const struct {
        const char* Name;
        // To leads to the node with that id, so two branches can share one node. At the
        // NewSyncNode both go through in turn and "in" comes twice; at the NewCheckSyncNode the
        // second passes by and it comes once.
        const char* Nodes;
        // In the case of the loops the first one calls Times with 2, 1 and 0 and stops at the
        // false. The second finds -1 and stops after one call, which makes four in all.
        const char* Notes;
    } cases[] = {
        {"a chain ends with its last node", "<Yes say='a'><Yes say='b'><No say='c'/></Yes></Yes>", "a b c =false"},
        {"a sequence stops at a failure",
         "<NewSequencerNode><Yes say='a'/><No say='b'/><Yes say='c'/></NewSequencerNode>", "a b =false"},
        {"an empty sequence succeeds", "<NewSequencerNode/>", "=true"},
        {"all at once, and all must succeed",
         "<NewConcurrentNode><No say='a'/><Yes say='b'><Yes say='c'/></Yes></NewConcurrentNode>", "a b c =false"},
        {"the first to begin decides",
         "<NewSwitchNode><WaitTimeNode mWaitDoMilTime='40'><Yes say='a'/></WaitTimeNode>"
         "<Yes say='b'/><Yes say='c'/></NewSwitchNode>",
         "b =true"},
        {"the first to succeed decides",
         "<NewSwitchNode mbNeedNodeReturn='true'><No say='a'/><Yes say='b'/><WaitTimeNode MilSecond='50'/>"
         "</NewSwitchNode>",
         "a b =true"},
        {"a condition picks its branch",
         "<NewSequencerNode><NewJudgeNode funName='No'><Yes say='a'/><Yes say='b'/></NewJudgeNode>"
         "<NewJudgeNode funName='Yes'><Yes say='c'/></NewJudgeNode><NewJudgeNode funName='No'><Yes say='d'/>"
         "</NewJudgeNode></NewSequencerNode>",
         "No b Yes c No =false"},
        {"a jump makes a loop",
         "<Int name='TIMES' value='2'/><NewSequencerNode><ActorActionNode id='again' "
         "funName='Times'><Yes say='b'><NewGotoNode><To id='again'/></NewGotoNode></Yes>"
         "</ActorActionNode></NewSequencerNode>",
         "Times b Times b Times =false"},
        {"branches share their end",
         "<NewJudgeNode funName='No'><AIEndNode id='end' funName='Yes'/><Yes say='x'><To "
         "id='end'/></Yes></NewJudgeNode>",
         "No x Yes =true"},
        {"also one after the other",
         "<NewSequencerNode><Yes say='a'><AIEndNode id='end' funName='Yes'/></Yes><Yes say='b'><To id='end'/></Yes>"
         "</NewSequencerNode>",
         "a Yes b Yes =true"},
        {"a gate serves one after the other",
         "<NewConcurrentNode><Yes say='a'><NewSyncNode id='gate'><WaitTimeNode MilSecond='20'><Yes say='in'/>"
         "</WaitTimeNode></NewSyncNode></Yes><Yes say='b'><To id='gate'/></Yes></NewConcurrentNode>",
         "a b in in =true"},
        {"a gate that lets the second pass",
         "<NewConcurrentNode><Yes say='a'><NewCheckSyncNode id='gate'><WaitTimeNode MilSecond='20'><No say='in'/>"
         "</WaitTimeNode></NewCheckSyncNode></Yes><Yes say='b'><To id='gate'/></Yes></NewConcurrentNode>",
         "a b in =false"},
        {"a gate may be the first node", "<NewSyncNode><Yes say='in'/></NewSyncNode>", "in =true"},
        {"a loop without an action fails", "<NewLoopActionNode mLoopOnceMilSecond='30'/>", "=false"},
        {"an action that fails ends its node", "<NewSequencerNode><ActorActionNode funName='Fail'/></NewSequencerNode>",
         "Fail =false"},
        {"loops end when their action has had enough",
         "<Int name='TIMES' value='2'/><NewSequencerNode><FastLoopActionNode mLoopActionName='Times'/>"
         "<FastLoopActionNode mLoopActionName='Times' mbLateRun='true'/>"
         "<NewLoopActionNode mLoopActionName='Yes' mLoopBeforeActionName='No' mLoopEndActionName='No' "
         "mLoopOnceMilSecond='30' mLoopOverMilSecond='1'/></NewSequencerNode>",
         "Times Times Times Times Yes Yes Yes =true"},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.Name);
        Run(test.Nodes);
        Frames(20);
        EXPECT_EQ(Notes(), test.Notes);
    }
}

TEST_F(TreeTest, WhatComesLateChangesNothing) {
    const auto ai = Run("<NewSequencerNode><ActorActionNode funName='Later'/><Yes say='next'/></NewSequencerNode>");
    // Taking the completion out of the map lets the next run make a fresh one. The node must have
    // been reached before, or there is no entry to take.
    const auto answer = [&](bool result) { Actions->Waiting.extract("Later").mapped().Settle(result); };
    Frames(2);
    EXPECT_EQ(Notes(), "Later");

    ai->Stop();
    answer(true);
    Frames(5);
    EXPECT_EQ(Notes(), "");

    ai->Restart();
    Frames(2);
    const auto early = Actions->Waiting.extract("Later").mapped();
    ai->Restart();
    Frames(2);
    early.Settle(false);  // of the run before
    Frames(5);
    // If the old false counted, the sequence would fail and =false would appear. Only the two
    // starts are noted, and the second run still waits for its own answer.
    EXPECT_EQ(Notes(), "Later Later");
    answer(true);
    Frames(5);
    EXPECT_EQ(Notes(), "next =true");

    ai->Restart();
    ai->Stop();
    ai->Restart(Ended());  // one start comes of it
    Frames(2);
    const auto orphan = Actions->Waiting.extract("Later").mapped();
    Actor->Destory();
    Frame();
    EXPECT_FALSE(Logic::ActorManager::Instance->FindActor(1, 7));
    EXPECT_FALSE(ai);
    orphan.Settle(true);
    Frames(5);
    // One Later for the three calls without a frame between them, and no word for the answer that
    // came after the actor's end.
    EXPECT_EQ(Notes(), "Later");
}

TEST_F(TreeTest, TheEndOfATreeMayEndItsActor) {
    const auto ai = Run("<NewSequencerNode><Yes say='a'/></NewSequencerNode>");
    ai->mBlackboard->mFinishAction = [this](auto&, bool) {
        Note("end");
        // The actor goes from within the call that its own tree makes at its end, so what the tree
        // still does after this call must not need the actor.
        Logic::ActorManager::Instance->ImmediatelyDestoryActor(Actor);
    };
    Frames(5);
    EXPECT_EQ(Notes(), "a end");
}

TEST_F(TreeTest, TriggerNodes) {
    const auto post = [&](int32_t number) {
        TriggerBus::PostTrigger("STOP_ALL", number);
        Frames(3);
        return Notes();
    };
    const std::string trigger = "mTriggerName='STOP_ALL' mCheckFunctionName='Is3'";
    Run("<NewTriggerNode " + trigger + "><Yes say='a'/></NewTriggerNode>");
    Frames(2);
    EXPECT_EQ(post(2), "");
    EXPECT_EQ(post(3), "a =true");
    EXPECT_EQ(post(3), "");

    // Waits after its action only if that answered true.
    Run("<NewSequencerNode><ActionAndWaitTrggerNode mActionFunctionName='No' " + trigger
        + "/><ActionAndWaitTrggerNode mActionFunctionName='Yes' " + trigger + "/></NewSequencerNode>");
    // The first action answers false, so its node doesn't wait and the second one gets its turn.
    // That false is no failure of the sequence, or =false would stand here.
    Frames(3);
    EXPECT_EQ(Notes(), "STOP_ALL STOP_ALL");
    EXPECT_EQ(post(3), "=true");

    // Checks first, and again at each trigger; then the action decides whether the child follows.
    for (const bool goesOn : {true, false}) {
        Run("<CheckTriggerActionNode mbActionFinishNode='true' mActionFunctionName='"
            + std::string(goesOn ? "Yes" : "No") + "' " + trigger + "><Yes say='b'/></CheckTriggerActionNode>");
        Frames(2);
        EXPECT_EQ(Notes(), "");
        EXPECT_EQ(post(3), goesOn ? "STOP_ALL b =true" : "STOP_ALL =true");
    }
    // A loop until the trigger comes.
    Run("<Int name='TIMES' value='1'/><NewSwitchNode mbNeedNodeReturn='true'><NewTriggerNode mTriggerName='STOP_ALL'/>"
        "<NewJudgeNode id='look' funName='Times'><Yes say='hit'><NewGotoNode><To id='look'/></NewGotoNode></Yes>"
        "<WaitTimeNode MilSecond='30'><NewGotoNode><To id='look'/></NewGotoNode></WaitTimeNode></NewJudgeNode>"
        "</NewSwitchNode>");
    // TIMES is 1: the first look hits and jumps back at once, the second finds 0 and waits 30
    // before it looks again, the third finds -1 and waits too.
    Frames(8);
    EXPECT_EQ(Notes(), "Times hit Times Times");
    // This trigger node has no check function, so a 1 will do. It decides the switch, and the loop
    // beside it is dropped without another Times.
    EXPECT_EQ(post(1), "=true");

    const auto stopped = Run("<NewTriggerNode mTriggerName='STOP_ALL'/>");
    Frames(2);
    stopped->Stop();
    EXPECT_EQ(post(3), "");
}

TEST_F(TreeTest, WaitsStandStillInAPause) {
    Run("<Int name='TIME' value='50'/><NewSequencerNode><WaitTimeNode MilSecond='50'/><Yes say='a'/>"
        "<WaitKeyTimeNode MilSecondKey='TIME'/></NewSequencerNode>");
    // Part of the first wait passes before the pause. The twenty frames at scale 0 would outlast
    // the rest of it if it went by the real clock.
    Frames(4);
    Engine::Time::SetScale(0);
    Frames(20);
    EXPECT_EQ(Notes(), "");
    Engine::Time::SetScale(1);
    Frames(5);
    EXPECT_EQ(Notes(), "a");
    Frames(8);
    EXPECT_EQ(Notes(), "=true");
}

TEST_F(TreeTest, FilesAndTheirMistakes) {
    TestFolder folder;
    const auto write = [&](const std::string& name, const std::string& text) {
        Engine::Files::Save(folder / name, text);
    };
    write("Trees/Triggers.xml", "<Triggers><Trigger name=\"NEWS\"/></Triggers>");
    // NewDataChildAI takes the name of its tree from the entry PART, runs part.xml and goes on to
    // its own child when that has ended.
    write("Trees/parent.xml",
          "<Tree>\n  <Text name=\"PART\" value=\"part\"/>\n  <NewDataChildAI aiResDataKey=\"PART\">"
          "<ActorActionNode funName=\"Yes\"/></NewDataChildAI>\n</Tree>");
    write("Trees/part.xml", "<Tree><NewTriggerNode mTriggerName=\"NEWS\"/></Tree>");
    write("Trees/wrong.xml", R"(<Tree>
  <Int name="COUNT" value="many"/>
  <NewSequencerNode mWrong="1">
    <NewTriggerNode mTriggerName="OLDS"/>
    <ActorActionNode funName="Sing"><NewTriggerNode/><NewTriggerNode/></ActorActionNode>
    <NewDancingNode/>
    <To id="nowhere"/>
  </NewSequencerNode>
</Tree>)");
    Engine::Content::SetFolder(folder.Path);

    const auto ai = ActorAIComponent::RunAI(Actor, "parent", nullptr, Ended());
    ASSERT_TRUE(ai);
    Frames(3);
    // The child tree runs as a second component of the same actor. Its own end isn't noted, so a
    // single =true comes, from the parent.
    EXPECT_EQ(Actor->GetComponents<ActorAIComponent>().size(), 2u);
    TriggerBus::PostTrigger("NEWS", 1);
    Frames(3);
    EXPECT_EQ(Notes(), "Yes =true");
    EXPECT_EQ(Actor->GetComponents<ActorAIComponent>().size(), 1u);

    EXPECT_FALSE(ActorAIComponent::RunAI(Actor, "missing", nullptr, {}));
    std::vector<std::string> problems;
    EXPECT_FALSE(Trellisk::ReadTree(Engine::Xml::Parse(*Engine::Content::Read("Trees/wrong.xml")), "wrong", "wrong.xml",
                                    nullptr, problems));
    EXPECT_THAT(problems, testing::ElementsAre(testing::StartsWith("wrong.xml:2: an entry is written"),
                                               testing::StartsWith("wrong.xml:3: NewSequencerNode.mWrong"),
                                               testing::StartsWith("wrong.xml:4: there is no trigger OLDS"),
                                               "wrong.xml:5: there is no action Sing",
                                               "wrong.xml:5: Source node can have no more out connections.",
                                               "wrong.xml:6: there is no node NewDancingNode",
                                               "wrong.xml:7: no node has the id \"nowhere\""));
    Engine::Content::SetFolder({});
}

TEST_F(TreeTest, AllTreesOfTheGameCanBeRead) {
    const auto files = Engine::Content::List("Trees", ".xml");
    // Without this an empty list would pass, as the loop would have nothing to read.
    EXPECT_THAT(files, testing::Contains("Trees/Triggers.xml"));
    std::vector<std::string> problems;
    for (const std::string& file : files)
        if (file != "Trees/Triggers.xml")
            Trellisk::ReadTree(Engine::Xml::Parse(*Engine::Content::Read(file)), file, file, nullptr, problems);
    EXPECT_THAT(problems, testing::IsEmpty());
}

TEST_F(TreeTest, BlackboardHoldsOneValueForAName) {
    const auto board = Engine::Make<Blackboard>();
    board->SetDataValue("COUNT", 3);
    EXPECT_EQ(board->GetDataValue<int32_t>("COUNT"), 3);
    // Types aren't converted: an int asked for as a float counts as absent and gives 0.
    EXPECT_EQ(board->GetDataValue<float>("COUNT"), 0);
    EXPECT_EQ(board->Item("COUNT").String(), "3");
    board->SetDataValue("PLACE", Engine::Vector3(1, 2, 3));
    // The float replaces the int of the same name and moves COUNT behind PLACE; the empty value
    // after it changes nothing.
    board->SetDataValue("COUNT", 2.5f);
    board->SetDataValue("COUNT", {});
    EXPECT_EQ(board->GetDataValue<float>("COUNT"), 2.5f);
    EXPECT_THAT(board->RetrieveDataNames(), testing::ElementsAre("PLACE", "COUNT"));

    board->blackboardName = "test";
    board->Save();
    const auto later = Engine::Make<Blackboard>();
    later->blackboardName = "test";
    EXPECT_TRUE(later->Load());
    EXPECT_EQ(later->GetDataValue<Engine::Vector3>("PLACE"), Engine::Vector3(1, 2, 3));
    Engine::Preferences::Current().SetText("Blackboard-test-test", "damaged");
    EXPECT_FALSE(later->Load());
    EXPECT_TRUE(later->HasData<float>("COUNT"));
}

TEST_F(TreeTest, BlackboardFindsItsSceneObjectsAgain) {
    using Objects = std::vector<Engine::Ref<Engine::SceneObject>>;
    const auto camp = Engine::SceneObject::Create("Camp"), tent = Engine::SceneObject::Create("Tent", camp.Get());
    const auto gone = Engine::SceneObject::Create("Gone"), left = Engine::SceneObject::Create("Left");
    const auto board = camp->AddComponent<Blackboard>(), other = tent->AddComponent<Blackboard>();
    board->SetDataValue("PLACES", Objects{tent, gone, {}, camp});
    board->SetDataValue("NONE", Objects());
    board->SetDataValue("OTHER", other);
    board->SetDataValue("LOST", left->AddComponent<Blackboard>());
    board->Save();
    gone->DestroyNow();
    left->DestroyNow();

    ASSERT_TRUE(board->Load());
    // A destroyed object leaves an empty place, so the others keep their positions in the list. A
    // single value that is lost, like LOST, goes together with its name.
    EXPECT_EQ(board->GetDataValue<Objects>("PLACES"), (Objects{tent, {}, {}, camp}));
    EXPECT_TRUE(board->HasData<Objects>("NONE"));
    EXPECT_EQ(board->GetDataValue<Board>("OTHER"), other);
    EXPECT_THAT(board->RetrieveDataNames(), testing::ElementsAre("PLACES", "NONE", "OTHER"));
}

// ---- Actors without a tree

struct Part : Logic::tComponent {
    explicit Part(std::function<void(std::string)> note) : Note(std::move(note)) {}
    void Awake() override { Note("awake"); }
    void Start() override { Note("start"); }
    void OnDestroy() override { Note("end"); }
    std::function<void(std::string)> Note;
};

TEST_F(TreeTest, ActorsAndTheirComponents) {
    auto& manager = *Logic::ActorManager::Instance;
    const auto note = [this](const std::string& what) { Note(what); };
    const auto part = Engine::Make<Part>(note);
    Actor->AddComponent(part, Noting("started"));
    Actor->AddComponent(part);
    EXPECT_EQ(Notes(), "awake");
    Frame();
    EXPECT_EQ(Notes(), "start started");

    part->Destory();
    // The part has already been asked to end, so this removal comes too late and its callback
    // isn't called.
    Actor->RemoveComponent(part, Noting("never"));
    const auto second = Engine::Make<Part>(note);
    Actor->AddComponent(second);
    second->Destory();  // asked for before the end of its actor: it ends once
    // Takes over the id while the old actor still exists. Lookups give the new one from here on,
    // and the end of the old one must not take it out. The packed id has type 1 above the lower 32
    // bits and 7 in them.
    const auto next = manager.CreateCommonActor(1, 7);
    EXPECT_EQ(manager.FindActor(0x100000007), next);
    Actor->Destory();
    manager.ImmediatelyDestoryActor(Actor);
    // The awake is that of the second component, which never starts because no frame passes before
    // its actor ends. Each of the two ends once, although two calls destroy the actor.
    EXPECT_EQ(Notes(), "awake end end");
    Frames(2);
    EXPECT_EQ(Notes(), "");
    EXPECT_EQ(manager.FindActor(1, 7), next);
    EXPECT_EQ(second->Owner(), Actor);

    EXPECT_TRUE(manager.RemoveActor(next));
    next->mID = UnitID(-1, 1001);
    EXPECT_TRUE(manager.AppendActor(next));
    EXPECT_FALSE(manager.AppendActor(next));
    // The type keeps 16 bits, so -1 stands as 0xFFFF above the lower 32 bits, which hold 1001, or
    // 0x3E9.
    EXPECT_EQ(manager.FindActor(0xFFFF000003E9), next);
}

}  // namespace
