/*
 * Times how long an account takes to refresh the details of all its heroes and soldiers. The
 * account is a singleton, so it is recreated before it is filled and again at the end, which keeps
 * these units away from other benchmarks. Filling it happens once, outside the timed loop.
 */
#include "bench/Bench.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Tables/Config/Growth/EquipmentConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"

namespace {

using namespace VK_Base::Data;

// 40 heroes, 200 soldiers and 600 pieces of equipment; the tables are those of the game, whose units repeat.
void BM_AccountRefresh(benchmark::State& state) {
    AccountInfo::RecreateInstance();
    AccountInfo& account = AccountInfo::GetInstance();
    const auto& heroes = DataConfig::Get<HeroDataConfig>().values;
    const auto& soldiers = DataConfig::Get<SoldierDataConfig>().values;
    const auto& pieces = DataConfig::Get<EquipmentDataConfig>().values;
    for (size_t i = 0; i < 600; ++i) {
        EquipmentInfo piece;
        // The index wraps around the table, so a short table repeats its ids, while onlyId stays
        // unique from 1 to 600. The table must not be empty.
        piece.id = pieces[i % pieces.size()]->id;
        piece.onlyId = i + 1;
        for (int32_t entry = 0; entry < 2; ++entry) piece.equipmentEntrys.push_back({entry, {{1, 10, 0}, {2, 5, 5}}});
        account.accountEquipmentInfos.push_back(piece);
    }
    for (size_t i = 0; i < 40; ++i) {
        HeroInfo hero;
        hero.id = heroes[i % heroes.size()]->id;
        // All 40 heroes carry the same eight numbers, which are also the onlyId values of the
        // first eight pieces.
        hero.equips = {1, 2, 3, 4, 5, 6, 7, 8};
        hero.relicEquips.resize(6);
        account.accountHeroInfos.push_back(hero);
    }
    for (size_t i = 0; i < 200; ++i) {
        SoldierInfo soldier;
        soldier.id = soldiers[i % soldiers.size()]->id;
        soldier.star = 5;
        soldier.hunYinLevel = 1;
        account.accountSoldierInfos.push_back(soldier);
    }
    // The role info has to be created before its fields can be set, and the hero list filled
    // before its front is read.
    account.accountRoleInfo.emplace();
    account.accountRoleInfo->heroId = account.accountHeroInfos.front().id;
    account.accountRoleInfo->mainCityLevel = 5;
    for (auto _ : state) {
        account.RefreshHeroDetails(true);
        account.RefreshSoldierDetails(true);
    }
    AccountInfo::RecreateInstance();
}
BENCHMARK(BM_AccountRefresh)->Unit(benchmark::kMillisecond);
BENCH_BUDGET(5, BM_AccountRefresh);

}  // namespace
