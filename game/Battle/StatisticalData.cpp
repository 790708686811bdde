/*
 * Adds up what units did in a battle and turns it into the rows of its result. The Add methods sum
 * into static tables by unit, and for damage also by occupation and skill. A deadly hit goes on to
 * CountKill, which sends out events and lets a fallen angel grow. GetStatisticsDetails joins the
 * tables by unit id and marks the best; its rates and control scores need an arrival time.
 */
#include "game/Battle/StatisticalData.h"

#include "engine/Core/Numbers.h"
#include "engine/Core/Time.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Battle/BattleNews.h"
#include "game/Battle/BattleParts.h"
#include "game/Framework/Triggers/TriggerBus.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Skills/SkillComponents.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Records/BattleRecords.h"

namespace VK_Base::Data {
namespace {

using Detail = VK_UI::StatisticsDetail;
using Details = std::vector<std::shared_ptr<Detail>>;
using Manager = Varnok::EntityCommonManager;

float Now() {
    return static_cast<float>(Engine::Time::Game());
}

// Per minute; nothing within the first second.
int64_t PerMinute(int64_t amount, const Detail& row) {
    // Both times are cut to whole seconds first: 600 damage from 10.9 to 40.2 count over 30
    // seconds and make 1200. An arriveTime of 0 stands for none known and gives 0.
    const auto seconds = static_cast<int64_t>(Now()) - static_cast<int64_t>(row.arriveTime);
    return seconds != 0 && row.arriveTime > 0 ? amount * 60 / seconds : 0;
}

// The health comes from the account, not from the battle. An id that is neither a known hero nor a
// known soldier gives 0, and with it a control score of 0.
float LifeOf(int32_t unit) {
    const AccountInfo& account = AccountInfo::GetInstance();
    if (const auto hero = IsHeroId(unit) ? account.FindHeroDetail(unit) : nullptr) return float(hero->hp);
    if (const auto soldier = IsSoldierId(unit) ? account.FindSoldierDetail(unit) : nullptr) return float(soldier->hp);
    return 0;
}

// Of equal rows the first wins, so a column full of zeros still marks the first row. The key may
// be a field or a method, as std::invoke takes both.
template <class T>
void MarkBest(const Details& rows, bool Detail::*mark, T&& key) {
    const auto best = std::max_element(rows.begin(), rows.end(), [&](const auto& a, const auto& b) {
        return std::invoke(key, *a) < std::invoke(key, *b);
    });
    if (best != rows.end()) (**best).*mark = true;
}

}  // namespace

void StatisticalData::AddArriveTimeStatistics(int32_t id) {
    soldierArriveTimeStatistics.Add(id, Now());
}

void StatisticalData::AddHealStatistics(int32_t id, int32_t heal) {
    if (heal < 0) return LOG::logError(Engine::Format("发现存在负数的治疗 : {0} : {1}", id, heal));
    soldierHealStatistics[id] += heal;
}

void StatisticalData::AddKillerStatistics(Occupation occupation, int32_t soldier, int32_t skill, int32_t damage,
                                          bool iskilled, Engine::Entity entity) {
    occupationDamageStatistics[occupation] += damage;
    soldierDamageStatistics[soldier] += damage;
    skillDamageStatistics[skill] += damage;
    if (!iskilled) return;
    ++occupationKillStatistics[occupation];
    CountKill(soldier, entity);
    ++skillKillStatistics[skill];
}

void StatisticalData::CountKill(int32_t soldier, Engine::Entity entity) {
    const int32_t kills = ++soldierKillStatistics[soldier];
    const std::vector<int32_t> steps = DataConfig::ParseIntList(ParamConfig::Get(ParamId::KillMilestones), ',');
    // Only an exact hit counts, so a step is told once as the kills go up by one. With steps 10,
    // 50, 100 the 50th kill sends an mStep of 2.
    const auto step = std::find(steps.begin(), steps.end(), kills);
    if (step != steps.end())
        AI::TriggerBus::PostTrigger(VK_UI::KillsCounted,
                                    std::make_shared<VK_UI::KillData>(VK_UI::KillData{
                                        soldier, kills, {}, static_cast<int32_t>(step - steps.begin()) + 1}));

    if (soldier == SoldierId::Learner || soldier == SoldierId::FallenAngel)
        AI::TriggerBus::PostTrigger(BattleNews::LayersChanged, soldier);
    if (soldier == SoldierId::FallenAngel) GrowFallenAngel(kills, entity);
    if (Manager::HasTag<Varnok::EnhancementAfterKillSkillTag>(entity))
        BattleParts::UpdateEnhancementAfterKillSkillData(soldier);
}

void StatisticalData::GrowFallenAngel(int32_t kills, Engine::Entity entity) {
    AI::SkillAI::FallenAngelComponent angel;
    Varnok::HealthComponent health;
    VK_Battle::AttributeDataComponent attributes;
    // All three components must be there. These are copies, so a change counts only once it is
    // written back.
    if (!Manager::QueryComponent(entity, angel, health, attributes)) return;
    attributes.atkFixValue += angel.addAtkPer;
    Manager::SetComponentImmediate(entity, attributes);

    // With gears at 10, 20 and 30, 18 kills and a DevilBaptismCount of 4 make 22, which is level
    // 2.
    const int32_t total = kills + angel.DevilBaptismCount;
    if (total < angel.killOneGear) return;
    const int32_t level = total >= angel.killThreeGear ? 3 : total >= angel.killTwoGear ? 2 : 1;
    if (level != angel.evolveLevel) {
        angel.evolveLevel = level;
        Manager::SetComponentImmediate(entity, angel);
        AI::TriggerBus::PostTrigger(FallenAngelEvolves,
                                    std::make_shared<FallenAngelEvolve>(FallenAngelEvolve{entity, level}));
    }
    // Reached at each kill from the first gear on, not only when the level changes. The rate is a
    // fraction: 0.05 of 2000 heals 100.
    const float heal = angel.evolvedHealMaxHp * static_cast<float>(health.limit());
    Manager::AddBufferElement(entity, VK_Battle::HPRestoredBuffer{Engine::Truncate(heal), false, entity});
}

Details StatisticalData::GetStatisticsDetails() {
    Details rows;
    // The reference stays good while rows grows, because it leads to the shared object and not
    // into the vector.
    const auto row = [&rows](int32_t id) -> Detail& {
        for (const auto& known : rows)
            if (known->id == id) return *known;
        rows.push_back(std::make_shared<Detail>());
        rows.back()->id = id;
        return *rows.back();
    };
    // Arrival times go first because PerMinute reads them from the row; without them the rates
    // would be 0.
    for (const auto& [id, time] : soldierArriveTimeStatistics) row(id).arriveTime = time;
    for (const auto& [id, damage] : soldierDamageStatistics) {
        Detail& unit = row(id);
        unit.damage = damage;
        unit.damagePerTime = PerMinute(damage, unit);
    }
    for (const auto& [id, damage] : soldierUnderDamageStatistics) {
        Detail& unit = row(id);
        unit.underDamage = damage;
        unit.underDamagePerTime = PerMinute(damage, unit);
    }
    for (const auto& [id, heal] : soldierHealStatistics) row(id).heal = heal;

    const float control = ParamConfig::GetFloat(ParamId::ScorePerControl);
    const float slow = ParamConfig::GetFloat(ParamId::ScorePerSlowing),
                life = ParamConfig::GetFloat(ParamId::ScoreOfHealth);
    const auto seconds = [](const Table<int32_t, float>& times, int32_t id) {
        const float* time = times.Find(id);
        return time ? *time : 0;
    };
    // Only units with an arrival time get a control score. With a life factor of 0.01, 1000
    // health, 3 seconds of control at 2 and 4 of slowing at 1 it is 10 * (6 + 4) = 100.
    for (const auto& [id, time] : soldierArriveTimeStatistics)
        row(id).controlScore = std::trunc(life * LifeOf(id)
                                          * (control * seconds(soldierTakeDisAbleStatistics, id)
                                             + slow * seconds(soldierTakeSlowDownStatistics, id)));
    for (const auto& [id, kills] : soldierKillStatistics) row(id).killNum = kills;

    // Marking comes last, since the score adds up finished columns. Kills are not part of it.
    MarkBest(rows, &Detail::isMvp, &Detail::GetScore);
    MarkBest(rows, &Detail::isHighestDamage, &Detail::damage);
    MarkBest(rows, &Detail::isHighestDamagePerTime, &Detail::damagePerTime);
    MarkBest(rows, &Detail::isHighestUnderDamage, &Detail::underDamage);
    MarkBest(rows, &Detail::isHighestUnderDamagePerTime, &Detail::underDamagePerTime);
    MarkBest(rows, &Detail::isHighestHeal, &Detail::heal);
    MarkBest(rows, &Detail::isHighestControl, &Detail::controlScore);
    MarkBest(rows, &Detail::isHighestKillNum, &Detail::killNum);
    return rows;
}

}  // namespace VK_Base::Data
