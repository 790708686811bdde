/*
 * Measures the processor time that the minds of a thousand soldiers take per frame. Armies places
 * the two sides a few at a time, warms them up, and then plays one frame per call. Health, clock
 * and avoidance are prepared before the measured stretch, and the world is updated after it. The
 * clock counts this thread alone, which is why jobs are set to run synchronously first. The
 * benchmarks report single frames and the slowest of 300.
 */
#include <ctime>

#include "bench/Bench.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/MainThread.h"
#include "engine/Core/Time.h"
#include "engine/Scene/Scene.h"
#include "game/Battle/SummonManager.h"
#include "game/Framework/Actors/MainManager.h"
#include "game/Framework/Log/LogManager.h"
#include "game/Minds/UnitMinds.h"
#include "game/World/Avoidance/EntityOrcaController.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace {

using namespace Varnok;

// Of this thread, whatever else the machine does.
double ProcessorTime() {
    // Time in which the thread is not running doesn't count, and neither does work on other
    // threads. Seconds and nanoseconds are joined into one number: 2 s and 500,000,000 ns give
    // 2.5.
    timespec now{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return static_cast<double>(now.tv_sec) + 1e-9 * static_cast<double>(now.tv_nsec);
}

// Two armies that fight without end. What counts is what their minds need: trees, timers, answers and searches.
class Armies {
public:
    explicit Armies(int count) {
        Engine::Jobs::SetWorkers(1);
        // Work handed to another thread would be missing from ProcessorTime.
        Engine::Jobs::SetSynchronous(true);
        LogManager::currentLogLevels = LogManager::LogLevel::CRITICAL;
        Engine::Assets::LoadSceneNow("Units");
        AI::UnitMinds::ClearAllAI();
        EntityWorldManager::World().DestroyAll(Engine::All<BaseTag>());
        SystemGroupManager::AddSystem(SystemGroupManager::Classify::Core);
        OrcaFriendController::Initialize();
        OrcaOpponentController::Initialize();
        PlayerSelfDatabase::SyncEntity(VK_Base::SummonManager::CreatePlayer({10001, {0, 0, 0}}));
        for (const auto& row : SystemGroups::RowsOf("VarnokLogicGroup"))
            if (std::string_view(row.Function).find("FindNearestEnemySystem") != std::string_view::npos)
                m_search = row.Factory();
        // Has to be ready before the soldiers are placed, because that loop already calls Frame,
        // which runs the search.
        m_search->Create(EntityWorldManager::World());
        constexpr int32_t Knights = 20001, Swords = 20005;  // of the formation, and free
        for (int i = 0; i < count; ++i) {
            // Sides alternate with each soldier and kinds with each pair: 0 and 1 are Knights, 2
            // and 3 Swords, one of each pair an enemy.
            const bool isEnemy = i % 2;
            // Rows of 25, centred on zero in height. With 1,000 soldiers, number 27 is an enemy at
            // (4, -19), while number 26 is a friend whose place (3, -19) is mirrored to (-3, 19).
            // Enemies thus stand at x from 2 to 26 and friends from -2 to -26.
            const Engine::Vector3 place(2 + i % 25, i / 25 - count / 50, 0);
            VK_Base::SummonManager::CreateSoldier({i % 4 < 2 ? Knights : Swords, 1, isEnemy, isEnemy ? place : -place},
                                                  "", true, true);
            // Spreads the creation over frames: 1,000 soldiers take 20 of them, the first right
            // after soldier 0.
            if (i % 50 == 0) Frame();
        }
        for (int i = 0; i < 300; ++i) Frame();
    }
    // Minds are cleared first, while the units and controllers they may work with still exist.
    ~Armies() {
        AI::UnitMinds::ClearAllAI();
        m_search.reset();
        OrcaFriendController::Exit();
        OrcaOpponentController::Exit();
        Engine::Scenes::Reset();
        Engine::Jobs::SetSynchronous(false);
    }

    double Frame() {
        static const Engine::Query Units = Engine::All<HealthComponent, BaseTag>();
        Engine::World& world = EntityWorldManager::World();
        // Keeps every unit at full health from frame to frame, so the load stays that of two whole
        // armies.
        world.Each(Units, [](HealthComponent& health) { health.current = health.limitValue = 2000000000; });
        m_clock.Advance(0.016);
        Engine::Time::BeginFrame();
        std::vector<EntityOrcaController*> crowds;
        for (auto* crowd : {&OrcaFriendController::Instance(), &OrcaOpponentController::Instance()}) {
            // ForEach is used here just to learn whether the crowd has a member. An empty crowd is
            // still scheduled, but it isn't put on the list that is waited for below.
            bool isEmpty = true;
            crowd->ForEach([&](auto&) { isEmpty = false; });
            if (!isEmpty) crowds.push_back(crowd);
            crowd->Schedule(0.016f);
        }

        const double start = ProcessorTime();
        Engine::MainThread::RunPosted();
        Engine::Tasks::RunDue();
        Logic::MainManager::Instance->Process();
        m_search->Update(world);
        Logic::MainManager::Instance->LateUpdate();
        const double spent = ProcessorTime() - start;

        EntityWorldManager::Update(0.016f, 1);
        // Spins until each listed crowd is finished, so the next frame doesn't schedule it again
        // while it is still at work. This lies outside the measured stretch.
        for (auto* crowd : crowds)
            while (!crowd->TryComplete()) {
            }
        return spent;
    }

private:
    Engine::Time::Manual m_clock;
    std::unique_ptr<Engine::System> m_search;
};

void MindsOfThousandUnits(benchmark::State& state) {
    Armies armies(1000);
    for (auto _ : state) state.SetIterationTime(armies.Frame());
}
BENCHMARK(MindsOfThousandUnits)->UseManualTime()->Iterations(300)->Unit(benchmark::kMicrosecond);
BENCH_BUDGET(1.5, MindsOfThousandUnits);

void SlowestFrameOfMinds(benchmark::State& state) {
    Armies armies(1000);
    for (auto _ : state) {
        // Starts anew in each iteration, so the result is the worst of these 300 frames and leaves
        // out the warm-up.
        double slowest = 0;
        for (int i = 0; i < 300; ++i) slowest = std::max(slowest, armies.Frame());
        state.SetIterationTime(slowest);
    }
}
BENCHMARK(SlowestFrameOfMinds)->UseManualTime()->Iterations(1)->Unit(benchmark::kMicrosecond);
BENCH_BUDGET(2, SlowestFrameOfMinds);

}  // namespace
