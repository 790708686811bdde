/*
 * Keeps a stock of revive points and puts dead soldiers back into play for points, for the hero's
 * health or for nothing. Tick moves the timers, which add points and start the timed revivals,
 * while battle events reach the same state through the listeners that Start adds and Stop removes.
 * Each kind of revival gets its list of soldiers from SoldierManager and hands it to Restore.
 * Growth and point revivals end in FixCurrent, which brings the points back between 0 and the
 * limit and reports the first time they run out.
 */
#include "game/Rules/Managers/SoldierRevival.h"

#include "engine/Core/Numbers.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/SummonManager.h"
#include "game/Framework/LOG.h"
#include "game/Rules/Managers/ManagerParts.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/World/Avoidance/OrcaUtils.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Records/BattleRecords.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace Varnok {

using Manager = EntityCommonManager;

// The one list of events and their handlers. Start and Stop both walk it, so a pair added here is
// also removed; a listener added elsewhere would outlive Stop.
template <class F>
void SoldierRevival::EachEvent(F&& call) {
    using namespace Events::SoldierEvent;
    call(Events::SoldierEvent::AddGrowthStep, &SoldierRevival::AddGrowthStep);
    call(Events::SoldierEvent::SetCurrent, &SoldierRevival::SetCurrent);
    call(Events::SoldierEvent::RestoreLimit, &SoldierRevival::RestoreLimit);
    call(AddRevivePoint, &SoldierRevival::AddCurrent);
    call(AddRevivePointByRate, &SoldierRevival::AddCurrentByRate);
    call(ReviveSoldiers, &SoldierRevival::ForceReviveFreeSoldiers);
    call(ReviveAllSoldiers, &SoldierRevival::ForceReviveAllSoldiers);
}

// The listeners are added before the hero is looked up, so Stop is needed even when no hero is
// found. In that case the defaults of the header stay in force.
void SoldierRevival::Start() {
    EachEvent([this](const auto& event, auto method) { EventDispatcher::AddEventListener(event, {this, method}); });
    if (ParamConfig::GetInt(ParamId::SecondsBetweenSacrifices) <= 0) LOG::logError("未配置献祭 CD时间");
    if (ParamConfig::GetInt(ParamId::HealthAfterSacrifice) <= 0) LOG::logError("未配置英雄最少剩余 hp 百分比");
    const auto hero = VK_Base::Data::AccountInfo::GetInstance().FindHeroDetail(PlayerSelfDatabase::heroID);
    if (!hero) return;
    m_Limit = hero->reviveLimit;
    m_GrowthStep = hero->realReviveStep();
    m_Growth = {hero->reviveGrowthTime};
    m_AutoRevive = m_FreeRevive = {hero->realAutoReviveInterval()};
    // Must come after m_Limit is set, because SetCurrent raises the limit when the starting points
    // exceed it: a limit of 5 with 7 points becomes 7.
    SetCurrent(hero->reviveInit + hero->realAddRevivePoint());
    FixCurrent();
}
void SoldierRevival::Stop() {
    EachEvent([this](const auto& event, auto method) { EventDispatcher::RemoveEventListener(event, {this, method}); });
}

// --- Points

bool SoldierRevival::Interval::Passes(float delta) {
    // The call that fills the period still returns false; the next one returns true and starts
    // again from 0, without carrying the surplus over. With a period of 2 and steps of 0.5, the
    // fifth call passes. A period of 0 passes at each call.
    if (Time < Period) {
        Time += delta;
        return false;
    }
    Time = 0;
    return true;
}

void SoldierRevival::Tick(float delta) {
    m_Recovery = std::max(m_Recovery - delta, 0.f);
    // Growth keeps its rhythm at the limit too, and FixCurrent cuts off what is too much.
    if (m_Growth.Passes(delta)) {
        m_Current += m_GrowthStep;
        FixCurrent();
    }
    // The flag is tested first, so this timer stands still while AutoRevive is off and goes on
    // from the same time later.
    if (AutoRevive && m_AutoRevive.Passes(delta)) ReviveByPoint();
    if (m_FreeRevive.Passes(delta)) ForceReviveFreeSoldiers();
}

// A gift may go beyond the limit, and raises it.
void SoldierRevival::SetCurrent(int32_t count) {
    m_Current = count;
    m_Limit = std::max(m_Limit, count);
}
// Unlike SetCurrent this can lower the limit, and the points follow: 7 of 8 with a count of 5
// become 5 of 5.
void SoldierRevival::RestoreLimit(int32_t count) {
    m_Limit = count;
    m_Current = std::min(m_Current, count);
}
void SoldierRevival::FixCurrent() {
    m_Current = std::min(std::max(m_Current, 0), m_Limit);
    // The exchange comes last in the condition, so the flag is set only when the points are really
    // below 1. Nothing here clears it again, which keeps the trigger to one post for each object.
    if (m_Current < 1 && !std::exchange(mbPointIsZero, true)) AI::TriggerBus::PostTrigger(FirstRevivePointZero);
}

// Points go first: the recovery time does not matter while at least one is left.
SoldierRevival::Offer SoldierRevival::Offers() const {
    if (m_Current >= 1) return Offer::Points;
    return m_Recovery > 0 ? Offer::Wait : Offer::Sacrifice;
}
float SoldierRevival::Growth() const {
    // A full stock counts as complete, and so does a period that cannot be divided by. Time can
    // run past Period by part of a frame, hence the upper bound.
    return m_Current >= m_Limit || m_Growth.Period <= 0 ? 1 : std::min(m_Growth.Time / m_Growth.Period, 1.f);
}
float SoldierRevival::Recovery() const {
    const int32_t all = ParamConfig::GetInt(ParamId::SecondsBetweenSacrifices);
    return all > 0 ? m_Recovery / static_cast<float>(all) : 0;
}

// --- Revival

bool SoldierRevival::Revive() {
    // The offer is read once. ReviveByPoint may spend the last point, and a second question would
    // then answer Sacrifice and take health in the same press.
    const Offer offer = Offers();
    if (offer == Offer::Points) ReviveByPoint();
    if (offer == Offer::Sacrifice) ReviveBySacrifice();
    return offer != Offer::Wait;
}

// The ghost tag goes first, so that the AI and the data are renewed for a soldier who counts as
// living. His place is worked out from where the hero stands now.
void SoldierRevival::Restore(const SoldierManager::Agents& soldiers) {
    for (const SoldierAgent& soldier : soldiers) {
        Manager::RemoveTagImmediate<GhostTag>(soldier.entity);
        ManagerParts::RestartSoldierAI(soldier.entity);
        VK_Base::SummonManager::RefreshSoldierData(soldier.soldierID, soldier.entity);
        const Engine::Vector3 place = soldier.Gather(PlayerSelfDatabase::Position());
        OrcaUtils::SetMoveData(soldier.uniqueID, InfluenceMode::Friend, {EMoveState::eSetPosition, place, 0});
    }
}

// Tick calls this without asking Offers, so m_Current may be 0 here. Without soldiers nothing is
// paid.
void SoldierRevival::ReviveByPoint() {
    const SoldierManager::Agents soldiers = SoldierManager::ReviveGhost(m_Current);
    if (soldiers.empty()) return;
    Restore(soldiers);
    m_Current -= static_cast<int32_t>(soldiers.size());
    // Each revived soldier cost one point and gets one roll for a return. Three soldiers out of 5
    // points leave 2; one hit that returns 1 makes it 3. FixCurrent waits until after the rolls,
    // so a returned point can still prevent the report of zero.
    const auto& [chance, points] = VK_Base::InGamingData::resurrectionPointReturn;
    for (size_t i = 0; i < soldiers.size(); ++i)
        if (RandomUtils::GetRandomInt(0, 100) < chance) m_Current += points;
    FixCurrent();
}

void SoldierRevival::ForceReviveAllSoldiers() {
    Restore(SoldierManager::ForceReviveGhost());
}
void SoldierRevival::ForceReviveFreeSoldiers() {
    Restore(SoldierManager::FreeReviveGhost());
}

// Each ghost adds its share of the price of its whole troop. With reviveParam 10 and num 3, two
// ghosts give 6.67, cut to 6, and three give 10. Soldiers without a row or with a num of 0 add
// nothing.
int32_t SoldierRevival::XianJiHeroHpRate() {
    static const Engine::Query ghosts =
        Engine::All<VK_Battle::AttributeDataComponent, GhostTag, SoldierTag>().None<RemoveTag>();
    double rate = 0;
    if (EntityWorldManager::Exists())
        EntityWorldManager::World().Each(ghosts, [&](const VK_Battle::AttributeDataComponent& ghost) {
            const SoldierConfig* soldier = SoldierConfig::Get(ghost.id);
            if (soldier && soldier->num > 0) rate += static_cast<double>(soldier->reviveParam) / soldier->num;
        });
    return Engine::Truncate<int32_t>(rate + 1e-9);  // thirds add up to a whole
}

void SoldierRevival::ReviveBySacrifice() {
    // The price has to be taken before the revival: Restore removes the ghost tags, and the query
    // would then find nobody to count.
    const int32_t rate = XianJiHeroHpRate();
    const SoldierManager::Agents soldiers = SoldierManager::ReviveAllGhosts();
    if (soldiers.empty()) return;
    Restore(soldiers);
    HealthComponent health;
    if (Manager::QueryComponent(PlayerSelfDatabase::entity, health)) {
        const auto part = [limit = static_cast<float>(health.limit())](int32_t percent) {
            return static_cast<float>(percent) * 0.01f * limit;
        };
        // The hero pays no more than what he has above the reserve. With a limit of 1000, 450
        // health and a reserve of 10 percent, most is 350, so a rate of 40 takes 350 instead of
        // 400. At or below the reserve he pays nothing.
        const float most =
            static_cast<float>(health.current) - part(ParamConfig::GetInt(ParamId::HealthAfterSacrifice));
        if (most > 0)
            Manager::AddBufferElement(
                PlayerSelfDatabase::entity,
                VK_Battle::HPReductionBuffer{.value = Engine::Truncate(std::min(part(rate), most)),
                                             .damageType = VK_Battle::DamageType::Nomal});
    }
    // The wait starts after any sacrifice that revived somebody, even if no health was taken.
    m_Recovery = static_cast<float>(ParamConfig::GetInt(ParamId::SecondsBetweenSacrifices));
}

}  // namespace Varnok
