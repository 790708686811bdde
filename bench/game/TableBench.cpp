/*
 * Times the loading of all the game's tables, and compares finding a row by its id with the same
 * search in a standard hash map.
 */
#include "bench/Bench.h"
#include "game/Tables/Config/Economy/ItemConfig.h"

namespace {

void LoadAllTables(benchmark::State& state) {
    size_t rows = 0;
    for (auto _ : state) {
        // Loaded tables are kept, so without this each round after the first would time nothing
        // but the lookup.
        DataConfig::ClearDatConfigHandle();
        rows = 0;
        for (const std::string& name : DataConfig::Names()) rows += DataConfig::Find(name)->GetValue().size();
    }
    if (rows < 1000) state.SkipWithError("there are too few rows: the content is missing");
    state.counters["rows"] = static_cast<double>(rows);
}
BENCHMARK(LoadAllTables)->Unit(benchmark::kMillisecond);
// 300 ms are allowed for 20,000 rows.
BENCH_BUDGET(30, LoadAllTables);

constexpr int Count = 1000;

void GetRowsById(benchmark::State& state) {
    const auto& rows = DataConfig::Get<ItemDataConfig>().values;
    // The index wraps round if the table has fewer than 1,000 rows. Both searches take the same
    // ids in the same order.
    for (auto _ : state)
        for (int i = 0; i < Count; ++i)
            benchmark::DoNotOptimize(DataConfig::GetConfig<ItemConfig>(rows[i % rows.size()]->id));
}
BENCHMARK(GetRowsById);

void FindInHashMap(benchmark::State& state) {
    const auto& rows = DataConfig::Get<ItemDataConfig>().values;
    std::unordered_map<int32_t, const ItemConfig*> map;
    for (const auto& row : rows) map[row->id] = row.get();
    // The result is used without a test, as each id comes from the rows that filled the map.
    for (auto _ : state)
        for (int i = 0; i < Count; ++i) benchmark::DoNotOptimize(map.find(rows[i % rows.size()]->id)->second);
}
BENCHMARK(FindInHashMap);
BENCH_AT_MOST(3, GetRowsById, FindInHashMap);

}  // namespace
