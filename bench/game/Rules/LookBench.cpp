/*
 * Times five chosen animation and colour systems alone, on a crowd of monsters that keeps getting
 * new orders. The rows of these systems are picked out of the game's own groups and attached to a
 * separate runner, so that the rest of the world costs nothing here. Writing the orders belongs to
 * the timed part as well.
 */
#include "bench/Bench.h"
#include "engine/Assets/Assets.h"
#include "engine/Scene/Scene.h"
#include "game/Battle/SummonManager.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Animation/AnimationComponents.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Records/BattleRecords.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Simulation/SystemGroups.h"

namespace {

using namespace Varnok;

// Which row and which colour 2,000 monsters show in a frame, while some of them strike, are hit and are enchanted.
void LooksOf2000(benchmark::State& state) {
    Engine::Jobs::SetWorkers(1);
    LogManager::currentLogLevels = LogManager::LogLevel::CRITICAL;
    Engine::Assets::LoadSceneNow("Units");
    Engine::World& world = EntityWorldManager::World();
    world.DestroyAll(Engine::All<BaseTag>());
    MonsterCreateElement order;
    order.monsterID = 40001;
    order.bornCount = 2000;
    order.parameter.level = 1;
    order.parameter.atkRate = order.parameter.hpRate = order.parameter.spRate = 1;
    std::vector<Engine::Entity> units;
    VK_Base::SummonManager::CreateMonster(order, &units);

    std::vector<Engine::SystemRow> rows;
    std::vector<std::string> groups;
    for (const std::string& group : SystemGroups::InFrameOrder())
        for (const Engine::SystemRow& row : SystemGroups::RowsOf(group))
            for (const char* name : {"AnimBufferSystem", "AnimColorSystem", "AnimStateAutoSwitchSystem",
                                     "MonsterUnderAttackSystem", "LockColorSystem"})
                if (std::string_view(row.Function).find(name) != std::string_view::npos) {
                    // A system is found by a part of its function's name, so renaming one breaks
                    // the search.
                    rows.push_back(row);
                    // Rows come group by group, so a look at the last name is enough to keep each
                    // group from being listed twice.
                    if (groups.empty() || groups.back() != group) groups.push_back(group);
                }
    Engine::Systems systems(world, groups);
    systems.Attach(rows);
    if (systems.Count() != 5) state.SkipWithError("systems are missing");

    size_t frame = 0;
    for (auto _ : state) {
        ++frame;
        // With 2,000 units, each frame touches 100 of them: frame 21 takes units 1, 21, 41 and so
        // on. A unit's turn comes again after 20 frames.
        for (size_t i = frame % 20; i < units.size(); i += 20) {
            // The row changes every 20 frames: 1 up to frame 19, 2 up to 39, 3 up to 59, then 1
            // again. So a unit is asked for another one at each turn.
            world.Buffer<AnimBufElement>(units[i]).Add({.animID = 1 + int32_t(frame / 20 % 3), .animTime = 0.5f});
            if (i % 3 == 0) world.Buffer<AnimColorBufElement>(units[i]).Add({{1, 0.5f, 1, 1}});
            world.Get<VK_Battle::MonsterUnderAttackComponent>(units[i]) = {.time = 0.1f, .scrColor = {1, 1, 1, 1}};
        }
        systems.Update(0.02f);
    }
    Engine::Scenes::Reset();
}
BENCHMARK(LooksOf2000)->Unit(benchmark::kMicrosecond);
BENCH_BUDGET(0.1, LooksOf2000);

}  // namespace
