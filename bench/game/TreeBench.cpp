/*
 * Times behaviour trees: starting them on many actors, their first frame and the frames in which
 * they merely wait, and also reads from a blackboard against a hash map. Units builds the
 * managers, one tree and the actors, and drives the frames by a manual clock. The managers are
 * global, so one Units has to be gone before the next is made.
 */
#include "bench/Bench.h"
#include "engine/Core/MainThread.h"
#include "engine/Core/Time.h"
#include "engine/Scene/Scene.h"
#include "game/Framework/Actors/ActorManager.h"
#include "game/Framework/BehaviourTree/ActorAIComponent.h"
#include "game/Framework/BehaviourTree/NewAINode.h"
#include "game/Framework/BehaviourTree/TreeFile.h"

namespace {

// Does nothing, as an action of a tree.
struct BenchActions : Logic::tComponent {
    bool Act(Engine::Ref<Trellisk::Blackboard>, std::shared_ptr<NiceData>,
             Engine::Ref<Trellisk::BehaviourTree::NewAINode>) {
        return true;
    }
};
// The tree names its action as text, so the method has to be registered under just this name.
ENGINE_REGISTER(BenchActions, Logic::tComponent).Method("Act", &BenchActions::Act);

// Units whose trees act a little and then wait for a trigger or a timer.
class Units {
public:
    explicit Units(int count) {
        Logic::MainManager::Reset();
        Logic::ActorManager::Instance = std::make_unique<Logic::ActorManager>();
        std::vector<std::string> problems;
        // Each run acts, then stays in the switch, since nothing here sends STOP_ALL. The timer's
        // 2,000,000,000 ms are about 23 days and still fit into 32 bits. The last action is
        // therefore not reached.
        m_tree = Trellisk::ReadTree(Engine::Xml::Parse(R"(<Tree>
  <Int name="COUNT" value="1"/>
  <NewSequencerNode>
    <ActorActionNode funName="Act"/>
    <ActorActionNode funName="Act"><ActorActionNode funName="Act"/></ActorActionNode>
    <NewSwitchNode mbNeedNodeReturn="true">
      <NewTriggerNode mTriggerName="STOP_ALL"/>
      <WaitTimeNode MilSecond="2000000000"><ActorActionNode funName="Act"/></WaitTimeNode>
    </NewSwitchNode>
    <ActorActionNode funName="Act"/>
  </NewSequencerNode>
</Tree>)"),
                                    "bench", "bench", nullptr, problems);
        for (int i = 0; i < count; ++i) {
            m_actors.push_back(Logic::ActorManager::Instance->CreateCommonActor(1, static_cast<uint64_t>(i)));
            m_actors.back()->AddComponent<BenchActions>();
        }
        // Gives the new actors and their components a first frame before a tree runs on them.
        Frame();
    }
    ~Units() {
        Logic::ActorManager::Instance->Clear();
        Logic::ActorManager::Instance.reset();
        Logic::MainManager::Reset();
        // Work that was posted but not yet run would otherwise reach the next benchmark.
        Engine::MainThread::DiscardPosted();
        Engine::Scenes::Reset();
    }
    void RunTrees() const {
        // The actors are all started from the one tree that was read, so parsing isn't part of any
        // time taken here.
        for (const auto& actor : m_actors) AI::ActorAIComponent::RunAI(actor, m_tree, nullptr, {});
    }
    void Frame() {
        // The clock moves first, so that the frame begun next sees the new time.
        m_clock.Advance(0.016);
        Engine::Time::BeginFrame();
        Logic::MainManager::Instance->Process();
        Logic::MainManager::Instance->LateUpdate();
    }
    const Engine::Ref<Logic::Actor>& First() const { return m_actors.front(); }

private:
    Engine::Time::Manual m_clock;
    Engine::Ref<Engine::SceneObject> m_tree;
    std::vector<Engine::Ref<Logic::Actor>> m_actors;
};

void FrameOfWaitingTrees(benchmark::State& state) {
    Units units(2000);
    units.RunTrees();
    // After 20 frames, or 0.32 seconds, the actions are over and the timed frames consist of
    // waiting.
    for (int i = 0; i < 20; ++i) units.Frame();
    for (auto _ : state) units.Frame();
    std::vector<std::string> running;
    const auto tree = units.First()->GetComponent<AI::ActorAIComponent>()->mBTAI;
    Engine::Cast<Trellisk::BehaviourTree::NewAINode>(tree->primeNode())->GetRunData(running);
    // A tree that had ended, or had stopped at another node, would give another number of running
    // entries and make the frames look too cheap.
    if (running.size() != 4) state.SkipWithError("the trees don't wait");
}
BENCHMARK(FrameOfWaitingTrees);
BENCH_BUDGET(0.1, FrameOfWaitingTrees);

void MakeTrees(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        // Building and destroying the 500 actors is kept out of the time. The pointer allows them
        // to be destroyed while the timer is paused, before the next round makes its own.
        auto units = std::make_unique<Units>(500);
        state.ResumeTiming();
        units->RunTrees();
        state.PauseTiming();
        units.reset();
        state.ResumeTiming();
    }
}
BENCHMARK(MakeTrees);

void StartTrees(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        auto units = std::make_unique<Units>(500);
        // The counterpart of MakeTrees: here the start is left out and the first frame after it is
        // timed.
        units->RunTrees();
        state.ResumeTiming();
        units->Frame();
        state.PauseTiming();
        units.reset();
        state.ResumeTiming();
    }
}
BENCHMARK(StartTrees);
BENCH_BUDGET(2, StartTrees);

void ReadBlackboard(benchmark::State& state) {
    const auto board = Engine::Make<Trellisk::Blackboard>();
    for (int i = 0; i < 30; ++i) board->SetDataValue("KEY_" + std::to_string(i), i);
    // The key is made before the loop, so that building the string doesn't count; the hash map's
    // benchmark does likewise.
    const std::string key = "KEY_7";
    for (auto _ : state) benchmark::DoNotOptimize(board->GetDataValue<int32_t>(key));
}
BENCHMARK(ReadBlackboard);

void LookUpByHash(benchmark::State& state) {
    std::unordered_map<std::string, int32_t> map;
    for (int i = 0; i < 30; ++i) map["KEY_" + std::to_string(i)] = i;
    const std::string key = "KEY_7";
    for (auto _ : state) benchmark::DoNotOptimize(map.find(key)->second);
}
BENCHMARK(LookUpByHash);
BENCH_AT_MOST(3, ReadBlackboard, LookUpByHash);

}  // namespace
