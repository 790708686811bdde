/*
 * Brings bosses from the schedule to the field in two timed steps and keeps the count of final
 * ones. AddBoss queues Announce, which checks the row's condition, picks the place and starts the
 * warning; that queues Born, which creates the bosses and lists them as living until BossDie.
 * Final bosses count from the moment they are queued, and the count is put right when they stay
 * away or fewer are born.
 */
#include "game/Rules/Managers/MonsterBossManager.h"

#include "game/Battle/InGamingData.h"
#include "game/Battle/SummonManager.h"
#include "game/Framework/Log/LogManager.h"
#include "game/Rules/Managers/BattleTimerManger.h"
#include "game/Rules/Managers/SpawnNodes.h"
#include "game/Rules/Managers/WarningManager.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Units/UnitComponents.h"

namespace Varnok {
namespace {

using VK_Base::InGamingData;

BattleWaits s_bosses;

}  // namespace

void FinalBosses::Await(int32_t count) {
    InGamingData::totalBossNum += count;
}
// Leaves the count alone when it would fall to 0 or below. Of 3 awaited, 1 can be dropped and 2
// remain; of 1 awaited, none can.
bool FinalBosses::Drop(int32_t count) {
    if (InGamingData::totalBossNum <= count) return false;
    InGamingData::totalBossNum -= count;
    return true;
}

const Engine::Query& MonsterBossManager::QueryDesc() {
    static const Engine::Query living = Engine::All<BossTag>().None<PrepareRemoveTag, RemoveTag>();
    return living;
}

void MonsterBossManager::AddBoss(const BossElement& element) {
    if (!element.IsValid()) return LogManager::Error("MonsterBossManager add parameter is invalid: " + element.Log());
    if (element.isFinalBoss) FinalBosses::Await(element.count);
    s_bosses.At(element.time, [element] { Announce(element); });
    LogManager::Debug("MonsterBossManager add boss to the queue: " + element.Log());
}

void MonsterBossManager::Announce(const BossElement& element) {
    const LevelBossConfiguration& row = *element.configuration;
    const bool fits = MonsterManager::CheckCondition(row.condition, row.conditionParam);
    // An ordinary boss whose condition fails just doesn't come. A final one stays away only if
    // Drop can spare him, and otherwise comes in spite of the condition.
    if (!fits && (!element.isFinalBoss || FinalBosses::Drop(element.count))) return;
    // Chosen once and handed on to Born, so that the warning and the boss share a place. Without a
    // spawn node it's the origin.
    const Engine::Vector3 place =
        SpawnNodeManager::FindSpawnPosition(row.bornMode, row.relativeDirection, row.relativeOffset)
            .value_or(Engine::Vector3());
    const int32_t bindID = WarningManager::WarningBegin({{.showLocation = true,
                                                          .areaType = row.bossRangeType,
                                                          .effectID = row.enchantmentEffectId,
                                                          .time = row.warnTime,
                                                          .areaRadius = row.bossCircleRadius,
                                                          .areaSize = row.bossRectangleSize},
                                                         place});
    // Counted from the planned time: a boss due at 60 with a warning of 3 is born at 63.
    s_bosses.At(element.time + row.warnTime, [element, place, bindID] { Born(element, place, bindID); });
    LogManager::FormatDebug("MonsterBossManager boss {0} warning: {1}", element.id, place);
}

void MonsterBossManager::Born(const BossElement& element, Engine::Vector3 place, int32_t bindID) {
    const LevelBossConfiguration& row = *element.configuration;
    MonsterCreateElement order;
    order.boss = true;
    order.fillMode = row.bornParameter.positionType;
    order.bindID = bindID;
    order.monsterID = element.id;
    order.bornCount = element.count;
    order.bornRadius = 3;
    order.bornPos = place;
    order.parameter = row.bornParameter;
    order.parameter.isFinalBoss = element.isFinalBoss;
    order.bossBornConfig = &row;
    std::vector<Entity> bosses;
    VK_Base::SummonManager::CreateMonster(order, &bosses);
    for (const Entity boss : bosses) {
        constexpr int32_t Smoke = 83004;  // most come in the middle of the picture
        Engine::Vector3 at;
        if (EntityCommonManager::QueryPosition(boss, at))
            VK_Base::SummonManager::CreateEffectEntity(Smoke, at, false, 1, true);
    }
    ms_Living.insert(ms_Living.end(), bosses.begin(), bosses.end());
    MonsterManager::Accumulation(static_cast<int32_t>(bosses.size()));
    // AddBoss has counted the planned number. With 3 planned and 2 born this adds -1; with none
    // born it takes back all 3.
    if (element.isFinalBoss) FinalBosses::Await(static_cast<int32_t>(bosses.size()) - element.count);
}

// A second call for the same boss finds nothing to erase and gives false, so the total of monsters
// falls once per death. The count of final bosses isn't touched here.
bool MonsterBossManager::BossDie(Entity boss) {
    if (std::erase(ms_Living, boss) == 0) return false;
    MonsterManager::Decrease(1);
    return true;
}

void MonsterBossManager::Exit() {
    s_bosses.Stop();
    ms_Living.clear();
}

}  // namespace Varnok
