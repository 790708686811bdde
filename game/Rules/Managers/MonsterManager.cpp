/*
 * Plans the waves of a level, lets them come on the battle's clock and counts who is alive.
 * Initialize cuts each row into waves with Cut and queues them through AddBorn, and passes the
 * boss rows on to MonsterBossManager. When a wave is due, Come checks its condition against the
 * living counts, and Born finds the place, starts the warning and orders the monsters.
 * RemoveMonster lowers the counts again, and Exit stops what is still queued. Waves keep pointers
 * to their rows, so the rows must outlive the queue.
 */
#include "game/Rules/Managers/MonsterManager.h"

#include "engine/Core/Numbers.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/Battle/BattleParts.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/SummonManager.h"
#include "game/Framework/LOG.h"
#include "game/Rules/Managers/BattleTimerManger.h"
#include "game/Rules/Managers/ManagerParts.h"
#include "game/Rules/Managers/MonsterBossManager.h"
#include "game/Rules/Managers/SpawnNodes.h"
#include "game/Rules/Managers/WarningManager.h"
#include "game/Tables/Config/Battle/EffectConfig.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/World/Animation/AnimationComponents.h"
#include "game/World/Avoidance/EntityOrcaController.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Presentation/SpineInBattleManager.h"
#include "game/World/Simulation/ElementRemoveManager.h"
#include "game/World/Units/UnitComponents.h"

namespace Varnok {
namespace {

using Engine::Entity, Engine::Truncate, Engine::Vector3;
using Spawn::StateMode;
using Wave = MonsterManager::BornElement;

BattleWaits s_waves;
// Exists only for its initializer, which hands the battle's clock to BattleParts during static
// initialization, without a call from elsewhere.
const bool s_clock = [] {
    VK_Base::BattleParts::BattleTime = &MonsterManager::GetTime;
    return true;
}();

// The monster's row alone isn't enough: its effect must have a row too.
bool CanCome(const MonsterConfig* monster) {
    return monster && EffectConfig::Get(monster->effectId);
}

// In a formation the rate applies to each side, so numbers grow faster than the rate: 3 by 4 at
// 1.5 becomes 4 by 6, which is 24 and not 18. Otherwise a random count from the range is
// multiplied once, and 5 becomes 7.
int32_t CountOf(const LevelMonsterConfiguration& row, float rate) {
    const auto more = [rate](float count) { return Truncate<int32_t>(count * rate); };
    return row.stateMode == StateMode::Matrix ? more(row.matrixParam.x) * more(row.matrixParam.y)
                                              : more(static_cast<float>(RandomUtils::GetRandomInt(row.countRange)));
}

WarningParameter WarningOf(const LevelMonsterConfiguration& row) {
    if (!row.monsterRangeEnable) return {};
    return {.areaType = row.monsterRangeType,
            .effectID = row.rangeEffectID,
            .areaRadius = row.monsterCircleRadius,
            .areaSize = row.monsterRectangleSize};
}

// The final bosses of a schedule. Where a level means to have one, and none of them can come, the last boss that can
// takes his place.
std::vector<MonsterBossManager::BossElement> BossesOf(const BronMonsterParam& level, float start) {
    std::vector<MonsterBossManager::BossElement> bosses;
    bool wanted = false, found = false;
    for (const LevelBossConfiguration& row : level.levelBossConfigurations) {
        const bool isFinal = row.bornParameter.isFinalBoss;
        wanted |= isFinal;
        const MonsterConfig* monster = row.monsterCfg();
        if (!CanCome(monster)) {
            LOG::logError(Engine::Format("{0} 怪物配置 ID {1} 错误, 可能不存在", level.debugString, row.monsterId));
            continue;
        }
        found |= isFinal;
        bosses.push_back(
            {&row, monster->id, RandomUtils::GetRandomInt(row.countRange), row.startTime + start, isFinal});
    }
    // The last one in the order of the rows, whatever his time is. If no boss can come at all,
    // there is nobody to promote.
    if (wanted && !found && !bosses.empty()) bosses.back().isFinalBoss = true;
    return bosses;
}

}  // namespace

std::string MonsterManager::BornElement::Log() const {
    return Engine::Format("monster( {0}-{1} ) time( {2} ) radius( {3} )", monsterID, monsterCount, bornTime,
                          bornRadius);
}

// The timer counts in thousandths: 12500 becomes 12.5.
float MonsterManager::GetTime() {
    return static_cast<float>(BattleTimerManger::Instance->NowTime()) * 0.001f;
}

const Engine::Query& MonsterManager::MonsterDesc() {
    static const Engine::Query living = Engine::All<MonsterTag>().None<PrepareRemoveTag, RemoveTag>();
    return living;
}
// Asks for the tag alone, so a monster already marked for removal is still one, though MonsterDesc
// leaves it out.
bool MonsterManager::IsMonster(Entity entity) {
    return EntityCommonManager::HasTag<MonsterTag>(entity);
}

// --- The schedule

void MonsterManager::Initialize(const MapConfig& map) {
    Initialize({Engine::Format("{0} {1}", map.id, map.title), map.monsterLimit, map.levelBossConfigurations,
                map.levelMonsterConfigurations},
               false, false);
}

void MonsterManager::Initialize(const BronMonsterParam& mapConfig, bool bAppend, bool isMonsterChallenge) {
    // A challenge begun at 12.7 counts from 12, so a row with a start time of 5 comes at 17.
    const float start = isMonsterChallenge ? std::floor(GetTime()) : 0;
    // Must precede the loop, because AddBorn and AddBoss add their final bosses to this number. An
    // appended schedule keeps those still awaited.
    if (!bAppend) VK_Base::InGamingData::totalBossNum = 0;
    for (const LevelMonsterConfiguration& row : mapConfig.levelMonsterConfigurations)
        for (const Wave& wave : Cut(row, CountOf(row, 1 + addMonsterCountRate), start)) AddBorn(wave);
    ms_LimitMonster = mapConfig.monsterLimit;
    for (const auto& boss : BossesOf(mapConfig, start)) MonsterBossManager::AddBoss(boss);
    OrcaOpponentController::Initialize();
    ms_CurrentMonster = 0;
}

// Spreads a count over the pulses of a row. A duration of 10 with an interval of 4 gives 3 waves,
// at 0, 4 and 8 after the start; 10 monsters come as 3, 3 and 4. An interval of 0 means a single
// wave.
std::vector<Wave> MonsterManager::Cut(const LevelMonsterConfiguration& configuration, int32_t count, float start) {
    const MonsterConfig* monster = configuration.monsterCfg();
    const float duration = configuration.durationTime, interval = configuration.intervalTime;
    const float pulses = interval > 0 ? std::ceil(duration / interval) : 1;
    std::vector<Wave> waves;
    // Written as a negated range so that a NaN fails as well, before the number is cast to an
    // integer. A duration of 0 with a positive interval has no pulse and so gives no waves.
    if (!CanCome(monster) || !(pulses >= 1 && pulses < 1e6f)) return waves;

    auto n = static_cast<int32_t>(pulses);
    const bool isMatrix = configuration.stateMode == StateMode::Matrix;
    // A formation can't be split, so each wave brings the whole of it.
    const int32_t share = isMatrix ? count : count / n;
    const int32_t rest = isMatrix ? 0 : count % n;
    // Fewer monsters than pulses come together in the first wave: with 2 over 3 pulses the share
    // is 0 and the rest 2, and the only wave left takes the rest.
    if (share == 0) n = 1;
    for (int32_t i = 0; i < n; ++i) {
        const int32_t size = i == n - 1 ? share + rest : share;
        if (size > 0)
            waves.push_back({&configuration, monster->id, size,
                             configuration.startTime + interval * static_cast<float>(i) + start,
                             RandomUtils::GetRandomFloat(configuration.radiusRange)});
    }
    return waves;
}

void MonsterManager::AddBorn(const BornElement& element) {
    // Counted while the wave is still to come, so that the level isn't seen as won before it. Come
    // puts the number right later.
    if (element.IsFinalBoss()) FinalBosses::Await(element.monsterCount);
    s_waves.At(element.bornTime, [element] { Come(element); });
}

// A wave comes at its time or never.
void MonsterManager::Come(const BornElement& element) {
    const LevelMonsterConfiguration& row = *element.levelMonsterConfiguration;
    const bool isFinal = element.IsFinalBoss();
    const bool fits = CheckCondition(row.condition, row.conditionParam);
    // Drop is asked only for a final wave whose condition fails. If it refuses, the wave comes
    // regardless of the condition.
    if (!fits && (!isFinal || FinalBosses::Drop(element.monsterCount))) return;
    const auto born = static_cast<int32_t>(Born(element, false).size());
    if (born > 0) {
        Accumulation(element.monsterCount);
        ms_Condition[element.monsterID] += element.monsterCount;
    }
    // Swaps the planned number for the real one: 4 planned and 3 born adds -1. When no place was
    // found, born is 0 and all 4 are taken back.
    if (isFinal) FinalBosses::Await(born - element.monsterCount);
}

bool MonsterManager::CheckCondition(BornCondition condition, Engine::Vector2Int idAndCount) {
    switch (condition) {
        // Tested before a wave and not for each monster: with a limit of 50 and 49 alive, a wave
        // of 10 still comes and makes it 59.
        case BornCondition::LimitSum: return ms_CurrentMonster < ms_LimitMonster;
        // Looks at bosses already born. One who is only announced doesn't hold a wave back.
        case BornCondition::NoBoss: return !MonsterBossManager::ExistBoss();
        case BornCondition::ClassifyCount: {
            // x is the monster's ID and y the number at which waves stop. A kind with none alive
            // fits even when y is 0.
            const int32_t* living = ms_Condition.Find(idAndCount.x);
            return !living || *living == 0 || *living < idAndCount.y;
        }
        default: return true;
    }
}

// --- Birth and death

std::vector<Entity> MonsterManager::Born(const BornElement& element, bool bUseWarningPos) {
    std::vector<Entity> monsters;
    const LevelMonsterConfiguration& row = *element.levelMonsterConfiguration;
    // Without a place the wave is given up before a warning starts, and the empty list tells the
    // caller that nobody came.
    auto place = SpawnNodeManager::FindSpawnPosition(row.bornMode, row.relativeDirection, row.absolutePosition);
    if (!place) {
        LogManager::FormatError("MonsterManager born failure, spawn node not found: {0} <=> {1}", row.bornMode,
                                row.relativeDirection);
        return monsters;
    }
    place->z = SpawnNodeManager::GetZ();
    WarningParameter warning = WarningOf(row);
    warning.bUseWarningPos = bUseWarningPos;

    MonsterCreateElement order;
    order.boss = element.IsFinalBoss();
    order.stateMode = row.stateMode;
    order.fillMode = SpawnNodeManager::GetFillMode(row.bornMode);
    // The warning has to begin before the order goes out, since its ID ties the monsters to it.
    order.bindID = WarningManager::WarningBegin({warning, *place});
    order.monsterID = element.monsterID;
    order.bornCount = element.monsterCount;
    order.bornRadius = element.bornRadius;
    order.bornPos = *place;
    order.parameter = row.bornParameter;
    if (row.stateMode == StateMode::Matrix) order.matrixParam = row.matrixParam;
    order.levelMonsterConfiguration = &row;
    VK_Base::SummonManager::CreateMonster(order, &monsters);
    return monsters;
}

// Skips the clock and the conditions, and leaves addMonsterCountRate out: the numbers are those of
// the row. The start passed to Cut doesn't matter, as the waves' times aren't looked at.
std::vector<Entity> MonsterManager::BornMonster(const LevelMonsterConfiguration& configuration, bool bUseBossPosWarn) {
    const auto& matrix = configuration.matrixParam;
    const int32_t count = configuration.stateMode == StateMode::Matrix ? Truncate<int32_t>(matrix.x * matrix.y)
                                                                       : CountOf(configuration, 1);
    std::vector<Entity> all;
    for (const Wave& wave : Cut(configuration, count, 0)) {
        const std::vector<Entity> monsters = Born(wave, bUseBossPosWarn);
        // These waves never went through AddBorn, so the final ones are counted here, by the
        // number really born.
        if (wave.IsFinalBoss()) FinalBosses::Await(static_cast<int32_t>(monsters.size()));
        all.insert(all.end(), monsters.begin(), monsters.end());
    }
    return all;
}

// Both counts stop at 0, and an unknown ID lowers the total alone. BossDie lowers the same total,
// so one death must not go through both.
void MonsterManager::RemoveMonster(int32_t monsterID) {
    Decrease(1);
    if (int32_t* living = ms_Condition.Find(monsterID)) *living = std::max(*living - 1, 0);
}

// --- The end

void MonsterManager::ClearMonster() {
    if (EntityWorldManager::Exists()) {
        // Takes the views away before their entities are removed. This query is wider than
        // MonsterDesc: it also finds monsters already marked for removal, unless they have a
        // ReleaseTag.
        EntityWorldManager::World().Each(
            Engine::All<MonsterTag, SpineAniComponent>().None<ReleaseTag>(),
            [](const SpineAniComponent& view) { VK_Base::SpineInBattleManager::RemoveSpineObject(view, 0); });
        ElementRemoveManager::Remove(MonsterDesc());
    }
    ms_Condition.clear();
    ms_CurrentMonster = 0;
}

// Stops the waves but not the queued bosses, which only MonsterBossManager::Exit does.
void MonsterManager::Clear() {
    ClearMonster();
    s_waves.Stop();
}

void MonsterManager::Exit(bool bClearOrca, bool bClearAI) {
    MonsterBossManager::Exit();
    WarningManager::Clear();
    // Has to run before Clear, while the monsters can still be found by the query.
    if (bClearAI && EntityWorldManager::Exists())
        for (const Entity monster : EntityWorldManager::World().Entities(MonsterDesc()))
            ManagerParts::ClearMonsterAI(monster);
    Clear();
    if (bClearOrca) OrcaOpponentController::Exit();
    // Goes back to 0 so that the waves of the next level aren't enlarged by this one's bonus.
    addMonsterCountRate = 0;
}

}  // namespace Varnok
