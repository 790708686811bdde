/*
 * Plays an actor's list of blows by the clock. Begin resets him and waits out the preparation,
 * Update then takes one behaviour after another, and Strike shows the blow and hands its hit to
 * FightManager, which passes it to the other actor's HitSelf. After the last blow End sees him
 * off, reports to FightManager and destroys him. He may be destroyed during a wait, so delayed
 * code holds a Ref and tests it before it touches him.
 */
#include "game/Fishery/Fights/FightBehavior.h"

#include "engine/Core/Time.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/Fishery/Fights/FightManager.h"
#include "game/World/Effects/EffectPoolManager.h"
#include "game/World/Trajectories/MoveActuators.h"

namespace Varnok {

ENGINE_REGISTER(FightBehavior, Engine::Component);

namespace {

// On the clock of the fixed steps.
void After(int32_t delay, const Engine::Delegate<void()>& action) {
    // A delay of 0 or less acts within this call. The test also keeps a negative number from
    // turning into a huge uint32_t.
    if (delay > 0)
        TimerManager::AddFrameTimer(static_cast<uint32_t>(delay), action);
    else
        action();
}

void ShowEffect(const std::string& name, Engine::Vector3 place) {
    if (const auto pool = EffectPoolManager::DefaultPool())
        pool->Borrow(name, [place](const auto& effect) { effect->SetPosition(place); });
}

}  // namespace

void FightBehavior::Awake() {
    if (!m_Animator) m_Animator = Object().GetComponentInChildren<Engine::Animator>();
}
void FightBehavior::TriggerAnim(const std::string& name) {
    if (m_Animator && !name.empty()) m_Animator->Player.SetTrigger(name);
}

Engine::FreeTask<> FightBehavior::Begin(bool death, std::vector<int32_t> depends) {
    const Engine::Ref<FightBehavior> self(this);
    m_CurrentID = 0;
    m_Time = 0;
    m_Death = death;
    m_Depends = std::move(depends);
    TriggerAnim(m_PrepareAnim);
    if (m_PrepareTime > 0) co_await Engine::Tasks::Delay(m_PrepareTime);
    if (self) m_Begin = true;
}

void FightBehavior::Update() {
    if (!m_Begin || m_Element.behaviors.empty()) return;
    m_Time += Engine::Time::Delta();
    // End lowers m_Begin before its first wait, so the next frame doesn't call it again.
    if (m_CurrentID >= m_Element.behaviors.size()) {
        End();
        return;
    }
    const Behavior& next = m_Element.behaviors[m_CurrentID];
    if (m_Time < next.time) return;
    // With dependID 2 and m_Depends of 1 and 3, the blow is replaced by defaultID's. If the chosen
    // unit doesn't exist, the step passes without a blow and the list goes on.
    const bool isFree = next.dependID == -1 || std::ranges::count(m_Depends, next.dependID) > 0;
    if (const BehaviorUnit* unit = FightDataManager::GetBehaviorUnit(isFree ? next.unitID : m_Element.defaultID))
        Strike(*unit);
    ++m_CurrentID;
    // Times count from the step before: 1 and 0.5 fall at about 1 and 1.5 seconds.
    m_Time = 0;
}

void FightBehavior::Strike(const BehaviorUnit& unit) {
    TriggerAnim(unit.animName);
    // The place is taken now, so a delayed effect appears where he stood when he struck.
    if (!unit.fxUnit.name.empty())
        After(unit.fxUnit.delay, [self = Engine::Ref<FightBehavior>(this), name = unit.fxUnit.name,
                                  place = (m_Mount ? *m_Mount : Object()).Position()] {
            if (self) ShowEffect(name, place);
        });
    FightManager::FightHit(*this, unit.hitUnit);
}
void FightBehavior::HitSelf(const HitUnit& hit) {
    After(hit.delay, [self = Engine::Ref<FightBehavior>(this), anim = hit.anim] {
        if (self) self->TriggerAnim(anim);
    });
}

Engine::FreeTask<> FightBehavior::End() {
    const Engine::Ref<FightBehavior> self(this);
    m_Begin = false;
    if (m_EndDelay > 0) co_await Engine::Tasks::Delay(m_EndDelay);
    if (!self) co_return;
    if (m_DestroyDelay > 0) {
        if (m_Death && !m_DeathAnim.empty())
            TriggerAnim(m_DeathAnim);
        else {
            const auto way = Object().GetOrAddComponent<OutsideMoveActuator>();
            way->SetLocateMode(OutsideLocateMode::Horizontal);
            // Destroying him is left to the end of this method, after the report.
            way->ArrivedDestroyOff();
            way->Run();
        }
        co_await Engine::Tasks::Delay(m_DestroyDelay);
        if (!self) co_return;
    }
    // This comes before Destroy because FightManager knows him by comparing his address with the
    // actors it still holds.
    FightManager::FightBehaviorEnded(*this);
    Object().Destroy();
}

}  // namespace Varnok
