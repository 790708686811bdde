/*
 * Keeps the events thrown at the player and turns them into changes of his waves. BeginWave
 * applies the waiting events, lets the wave come and adds their extra batches; EndWave takes back
 * the looks and attributes and drops the events that are used up. Add does the same work at once
 * for an event that comes in the middle of a wave. Much of the effect lies in shared values of
 * MonsterManager and InGamingData, so BeginWave and EndWave must alternate.
 */
#include "game/Screens/BattleRoyale/Battle/ThrownEvents.h"

#include "game/Account/State/RoyaleMatch.h"
#include "game/Battle/InGamingData.h"
#include "game/Rules/Bonuses/UnitBonuses.h"
#include "game/Rules/Items/VarnokItemManager.h"
#include "game/Rules/Managers/MonsterManager.h"
#include "game/Rules/Managers/Recruits.h"
#include "game/Tables/Config/Battle/LuckConfig.h"
#include "game/Tables/Config/Battle/WaveConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/ChickenPlayerInfo.h"

namespace VK_UI {

using Varnok::MonsterManager, VK_Base::InGamingData;

namespace {

// On top of what is still to come, its times count from now.
void Come(const VarnokBatchConfig& row, bool onTop) {
    MonsterManager::Initialize({Engine::Format("{0} {1}", row.id, row.title), row.monsterLimit,
                                row.levelBossConfigurations, row.levelMonsterConfigurations},
                               onTop, onTop);
    Varnok::VarnokItemManager::Initialize(row.levelItemConfigurations);
}

void ComeExtra(const BattleEffectConfig& event) {
    const auto* more = event.monster_id > 0 ? VarnokBatchConfig::Get(event.monster_id) : nullptr;
    if (more) Come(*more, true);
}

// The wave's monsters have been counted already: so many more come beside them.
void ComeMore(const VarnokBatchConfig& wave, float share) {
    // The rate is an addition to the normal number, so a share of 0.3 becomes -0.7, which leaves
    // 0.3 of the wave. The wave's own rate is put back afterwards.
    const float all = std::exchange(MonsterManager::addMonsterCountRate, share - 1);
    // The list of bosses is empty, so that the wave's boss doesn't come a second time.
    MonsterManager::Initialize({wave.title, wave.monsterLimit, {}, wave.levelMonsterConfigurations}, true, false);
    MonsterManager::addMonsterCountRate = all;
}

// Of the kinds in the player's line-up the best one up to that rank, or else the first.
const SoldierConfig* BestSoldier(Rank most) {
    const auto self = RoyaleMatch::Self();
    const SoldierConfig* best = nullptr;
    if (!self) return best;
    for (const uint32_t id : self->SoldierId())
        if (const auto* soldier = SoldierConfig::Get(static_cast<int32_t>(id));
            soldier && (!best || (soldier->rank > best->rank && soldier->rank <= most)))
            best = soldier;
    return best;
}

}  // namespace

void ThrownEvents::Add(const BattleEffectConfig& event) {
    // The count starts with the waves that the event lasts. When it isn't applied now, it keeps
    // them all for the waves to come.
    auto& data = mBattleEffectList.emplace_back(SelfBattleEffectData{&event, event.lasting});
    // Monsters who have been counted stay: fewer of them come with the next wave.
    if (!m_Wave || event.monster_num < 0) return;
    Apply(data);
    if (event.monster_num > 0) ComeMore(*m_Wave, static_cast<float>(event.monster_num) * 0.01f);
    ComeExtra(event);
}

void ThrownEvents::BeginWave(const VarnokBatchConfig& wave) {
    m_Wave = &wave;
    // The rates must be set before Come, which counts the monsters with them. The extra batches
    // follow on top, since Come without onTop starts afresh.
    for (auto& data : mBattleEffectList) Apply(data);
    Come(wave, false);
    for (const auto& data : mBattleEffectList) ComeExtra(*data.Event);
}

void ThrownEvents::EndWave() {
    m_Wave = nullptr;
    InGamingData::msBodyScaleRate = 0;
    InGamingData::msMonsterColor = {1, 1, 1, 1};
    // Each change is undone by its negative, and the list is emptied in the same step, so that a
    // second call takes nothing away twice.
    for (const auto& [attribute, value] : std::exchange(m_Attributes, {}))
        VKTools::ModifyMonsterAttribute(attribute, -value);
    std::erase_if(mBattleEffectList, [](const SelfBattleEffectData& data) {
        // An event lasting 2 waves drops to 1 in the first and stays; in the second it drops to 0
        // and goes at the end, together with its soldiers.
        if (data.mApplyCount > 0) return false;
        if (data.Soldier > 0) Varnok::Recruits::Dismiss(data.Soldier, data.mSummonSoldierList);
        return true;
    });
}

void ThrownEvents::Apply(SelfBattleEffectData& data) {
    const BattleEffectConfig& event = *data.Event;
    // Thrown in the middle of a wave, an event spends one of its waves on the rest of that one.
    --data.mApplyCount;
    // Events add up: 20 and 30 together raise the rate by 0.5.
    MonsterManager::addMonsterCountRate += static_cast<float>(event.monster_num) * 0.01f;
    InGamingData::msBodyScaleRate += event.bodyType;
    // A colour needs three parts; with fewer, the present one stays. Among several events with a
    // colour the last one applied wins.
    if (const auto& colour = event.color; colour.size() > 2)
        InGamingData::msMonsterColor = {static_cast<float>(colour[0]) / 255, static_cast<float>(colour[1]) / 255,
                                        static_cast<float>(colour[2]) / 255, 1};
    for (const auto& [attribute, value] : event.monster_attribute) {
        VKTools::ModifyMonsterAttribute(attribute, value);
        m_Attributes.emplace_back(attribute, value);
    }
    CallSoldiers(data);
}

void ThrownEvents::CallSoldiers(SelfBattleEffectData& data) {
    const Rank most = data.Event->soldier_rank;
    const SoldierConfig* soldier = most > Rank::Default ? BestSoldier(most) : nullptr;
    if (!soldier) return;
    data.Soldier = soldier->id;
    // The soldiers are noted one by one, because EndWave needs these very entities to dismiss
    // them.
    for (const Engine::Entity one : Varnok::Recruits::Invite(soldier->id, soldier->num))
        data.mSummonSoldierList.push_back(one);
}

}  // namespace VK_UI
