/*
 * Measures the part of a frame in which a thousand soldiers decide what to do. Armies builds the
 * two sides, lets them fight for a while, and then plays one frame per call, returning the seconds
 * spent on posted work, due tasks, the main manager and the enemy search. Avoidance and the
 * world's own update run in the same call but outside the clock. One benchmark reports single
 * frames, the other the slowest of 300.
 */
#include <chrono>

#include "bench/Bench.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/MainThread.h"
#include "engine/Core/Time.h"
#include "engine/Scene/Scene.h"
#include "game/BaseHot/Actors/MainManager.h"
#include "game/DotsBase/LogManager.h"
#include "game/DuveDez/AI/Minds/UnitMinds.h"
#include "game/DuveDez/Varnok/Avoidance/EntityOrcaController.h"
#include "game/DuveDez/Varnok/Damage/HealthComponents.h"
#include "game/DuveDez/Varnok/Entities/UnitTags.h"
#include "game/DuveDez/Varnok/Units/PlayerSelfDatabase.h"
#include "game/DuveDez/Varnok/World/EntityWorldManager.h"
#include "game/DuveDez/Varnok/World/SystemGroups.h"
#include "game/DuveDez/VK_Base/SummonManager.h"

namespace {

using namespace Varnok;
using Seconds = std::chrono::duration<double>;

// Two armies that fight without end. What counts is what their minds need: trees, timers, answers and searches.
class Armies {
public:
    // What an earlier benchmark left is cleared before new units are made, and the avoidance
    // controllers are set up before the player and the soldiers are created.
    explicit Armies(int count) {
        Engine::Jobs::SetWorkers(1);
        Engine::Jobs::SetSynchronous(true);
        LogManager::currentLogLevels = LogManager::LogLevel::CRITICAL;
        Engine::Assets::LoadSceneNow("Units");
        AI::UnitMinds::ClearAllAI();
        EntityWorldManager::World().DestroyAll(Engine::All<BaseTag>());
        OrcaFriendController::Initialize();
        OrcaOpponentController::Initialize();
        PlayerSelfDatabase::SyncEntity(VK_Base::SummonManager::CreatePlayer({10001, {0, 0, 0}}));
        constexpr int32_t Knights = 20001, Swords = 20005;  // of the formation, and free
        // Four calls, one for each kind and side, share the count: 1,000 gives 250 each. The
        // division rounds down, so 1,002 also makes 1,000 soldiers.
        for (const int32_t kind : {Knights, Swords})
            for (const bool isEnemy : {false, true})
                VK_Base::SummonManager::CreateSoldier({kind, count / 4, isEnemy, {isEnemy ? 9 : 0, 0, 0}}, "", true,
                                                      false);
        // Takes the search out of its group by function name, so that Frame can run it inside the
        // measured stretch. A match has to exist, since it is used right after the loop.
        for (const auto& row : SystemGroups::RowsOf("VarnokLogicGroup"))
            if (std::string_view(row.Function).find("FindNearestEnemySystem") != std::string_view::npos)
                m_search = row.Factory();
        m_search->Create(EntityWorldManager::World());
        // 300 frames of 0.016 are 4.8 simulated seconds, so what gets measured is a fight under
        // way and not its first moments.
        for (int i = 0; i < 300; ++i) Frame();
    }
    // The search and the controllers go before the scenes are reset, and jobs stop being
    // synchronous last, when the units' work is over.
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
        // Refilled before every frame, so damage can't add up over frames and thin out the armies.
        // The value still fits a signed 32-bit integer.
        world.Each(Units, [](HealthComponent& health) { health.current = health.limitValue = 2000000000; });
        m_clock.Advance(0.016);
        Engine::Time::BeginFrame();
        OrcaFriendController::Instance().Schedule(0.016f);
        OrcaOpponentController::Instance().Schedule(0.016f);

        const auto start = std::chrono::steady_clock::now();
        Engine::MainThread::RunPosted();
        Engine::Tasks::RunDue();
        Logic::MainManager::Instance->Process();
        m_search->Update(world);
        Logic::MainManager::Instance->LateUpdate();
        const Seconds spent = std::chrono::steady_clock::now() - start;

        // The world moves on after the clock has stopped: its cost isn't counted, but the next
        // frame's minds see the new state.
        EntityWorldManager::Update(0.016f, 1);
        OrcaFriendController::Instance().TryComplete();
        OrcaOpponentController::Instance().TryComplete();
        return spent.count();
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
BENCH_BUDGET(0.5, MindsOfThousandUnits);

void SlowestFrameOfMinds(benchmark::State& state) {
    Armies armies(1000);
    for (auto _ : state) {
        double slowest = 0;
        // A mean would hide a single long frame, so the worst one is kept and becomes the time of
        // the whole iteration.
        for (int i = 0; i < 300; ++i) slowest = std::max(slowest, armies.Frame());
        state.SetIterationTime(slowest);
    }
}
BENCHMARK(SlowestFrameOfMinds)->UseManualTime()->Iterations(1)->Unit(benchmark::kMicrosecond);
BENCH_BUDGET(2, SlowestFrameOfMinds);

}  // namespace
