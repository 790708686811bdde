/*
 * Gives monsters and soldiers their states and the decisions these rest on. The state sets
 * register shared state objects with StateFactory; the objects hold nothing of an agent, which is
 * handed to each call. A following soldier walks to a point near its primary, the hero or its
 * master, and goes on guard once it has arrived or walked long enough and is in range. Soldiers
 * without a hero to follow fall back to Idle.
 */
#include "game/Rules/Agents/UnitStateAgents.h"

#include "engine/Core/Random.h"
#include "game/Rules/Managers/SoldierManager.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace Varnok {
namespace {

using Engine::Vector2, Engine::Vector3;

EntityElement Hero() {
    if (!PlayerSelfDatabase::ExistEntity()) return EntityElement::Null;
    return {PlayerSelfDatabase::uniqueID, PlayerSelfDatabase::entity};
}

// In the plane, border included: for a distance of 5, a way of (3, 4) gives 25 <= 25, which is
// within.
bool IsWithin(Vector3 one, Vector3 other, float distance) {
    const Vector2 way = Vector2(one) - Vector2(other);
    return glm::dot(way, way) <= distance * distance;
}

// All that most states do: nothing. The agent goes on as it was.
template <class I, class Agent>
class Rest : public AgentState<I, Agent*> {
public:
    using AgentState<I, Agent*>::AgentState;
    void Enter(Agent*) override {}
    void Exit(Agent*) override {}
    void Tick(Agent*) override {}
};

// Exit doesn't make the agent movable again; for soldiers SetOff does that when they begin to
// follow.
template <class I, class Agent>
class Stand final : public Rest<I, Agent> {
public:
    using Rest<I, Agent>::Rest;
    void Enter(Agent* agent) override { agent->movable = false; }
};

using MonsterState = Rest<MonsterStateID, MonsterStateAgent>;
using SoldierState = Rest<SoldierStateID, SoldierStateAgent>;

class MonsterStateIdle final : public MonsterState {
public:
    using MonsterState::MonsterState;
    void Enter(MonsterStateAgent* monster) override {
        monster->movable = false;
        // Without a hero the monster keeps the primary it had.
        if (const EntityElement hero = Hero(); hero != EntityElement::Null) monster->primary = hero;
    }
    void Tick(MonsterStateAgent* monster) override { monster->AutoReciprocal(); }
};

class MonsterStateAttack final : public MonsterState {
public:
    using MonsterState::MonsterState;
    void Enter(MonsterStateAgent* monster) override { monster->movable = false; }
    void Tick(MonsterStateAgent* monster) override {
        if (!monster->IsInReach()) monster->AutoReciprocal();
    }
};

// Must make the soldier movable, since TryMovement does nothing otherwise. The follow regulator is
// only reset, so that its first answer is left to UpdateFollowPosition.
void SetOff(SoldierStateAgent& soldier) {
    soldier.movable = true;
    soldier.ResetTarget();
    soldier.m_FollowRegulator.Reset();
    soldier.m_GuardRegulator.Reset();
    soldier.m_GuardRegulator.IsReady();  // not before a whole period
}

// Whether it has come as far as it wants, or has walked for long enough.
bool MayGuard(SoldierStateAgent& soldier) {
    // Comes first, as it also does the walking of this tick and may move the point that the
    // arrival is measured against.
    soldier.UpdateFollowPosition();
    return soldier.IsArrivedFollowPosition() || soldier.m_GuardRegulator.IsReady();
}

class SoldierStateFollow final : public SoldierState {
public:
    using SoldierState::SoldierState;
    void Enter(SoldierStateAgent* soldier) override {
        SetOff(*soldier);
        // Comes last, because it may switch to Idle when there is no hero, and a SetOff after that
        // could make the soldier movable again.
        soldier->DeterminePrimary();
    }
    void Tick(SoldierStateAgent* soldier) override {
        // A master has to be near the hero, the others near their primary.
        if (MayGuard(*soldier)
            && (soldier->IsMaster() ? soldier->WithinPlayerGuardRange() : soldier->WithinMasterFollowRange()))
            soldier->AutoGuard();
    }
};

class SoldierStateFollowPlayer final : public SoldierState {
public:
    using SoldierState::SoldierState;
    void Enter(SoldierStateAgent* soldier) override {
        SetOff(*soldier);
        soldier->FollowPlayer();
    }
    void Tick(SoldierStateAgent* soldier) override {
        // The others go on to Follow, which looks for their master again.
        if (MayGuard(*soldier) && soldier->WithinPlayerGuardRange())
            soldier->ChangeState(soldier->IsMaster() ? SoldierStateID::Guard : SoldierStateID::Follow);
    }
};

// The states of one kind of agents.
template <class I, class Agent>
class States {
    using Any = AgentState<I, Agent*>;
    using Factory = StateFactory<I, Any>;

public:
    // Fills each id from Idle to last that has no special state with a Rest. This counts on Idle
    // being the lowest id and on last being the highest; an id beyond it would get no state.
    States(std::initializer_list<Engine::Ref<Any>> special, I last) : m_States(special) {
        for (auto id = static_cast<int32_t>(I::Idle); id <= static_cast<int32_t>(last); ++id)
            if (std::ranges::find(m_States, static_cast<I>(id), &Any::ID) == m_States.end())
                m_States.push_back(Engine::Make<Rest<I, Agent>>(static_cast<I>(id)));
    }
    void Register() const {
        for (const auto& state : m_States) Factory::Instance().RegisterState(state);
    }
    void Unregister() const {
        for (const auto& state : m_States) Factory::Instance().UnregisterState(state);
    }

private:
    std::vector<Engine::Ref<Any>> m_States;
};

const auto& MonsterStates() {
    using ID = MonsterStateID;
    // Built at the first call and kept, so that Unregister hands over the same objects as
    // Register.
    static const States<ID, MonsterStateAgent> states(
        {Engine::Make<MonsterStateIdle>(ID::Idle), Engine::Make<Stand<ID, MonsterStateAgent>>(ID::EntityCommand),
         Engine::Make<MonsterStateAttack>(ID::Attack)},
        ID::Strike);
    return states;
}

const auto& SoldierStates() {
    using ID = SoldierStateID;
    static const States<ID, SoldierStateAgent> states(
        {Engine::Make<SoldierStateFollow>(ID::Follow), Engine::Make<SoldierStateFollowPlayer>(ID::FollowPlayer),
         Engine::Make<Stand<ID, SoldierStateAgent>>(ID::Idle), Engine::Make<Stand<ID, SoldierStateAgent>>(ID::Guard),
         Engine::Make<Stand<ID, SoldierStateAgent>>(ID::EntityCommand)},
        ID::Rush);
    return states;
}

}  // namespace

void MonsterStateSet::Initialize() {
    MonsterStates().Register();
}
void MonsterStateSet::Exit() {
    MonsterStates().Unregister();
}
void SoldierStateSet::Initialize() {
    SoldierStates().Register();
}
void SoldierStateSet::Exit() {
    SoldierStates().Unregister();
}

bool MonsterStateAgent::IsInReach() {
    // A target decides alone: if it is out of reach, a primary close by doesn't count.
    if (ExistTarget()) return IsWithin(position, GetTargetPosition(), attackDist);
    return ExistPrimary() && IsWithin(position, GetPrimaryPosition(), attackDist);
}

// --- Soldiers

void SoldierStateAgent::SetDutyMode(DutyMode mode) {
    StatefulSoldier::SetDutyMode(mode);
    StateSoldierComponent state;
    // The unit's component repeats the mode for those who read it there; a unit without one keeps
    // the mode in the agent only.
    if (!QueryComponent(state)) return;
    state.dutyMode = mode;
    SetComponent(state);
}

void SoldierStateAgent::DeterminePrimary() {
    // A master looks for no other master and follows the hero, as does a soldier whose classifyID
    // has no master.
    const auto master = IsMaster() ? std::nullopt : SoldierManager::FindMasterSoldier(classifyID);
    if (!master) return FollowPlayer();
    primary = *master;
}

void SoldierStateAgent::FollowPlayer() {
    const EntityElement hero = Hero();
    if (hero == EntityElement::Null) return ChangeState(SoldierStateID::Idle);
    primary = hero;
}

// The argument is the one to follow from now on. If it is null the hero takes its place, and
// without a hero the old primary stays.
void SoldierStateAgent::MasterDeath(const EntityElement& master) {
    const EntityElement next = master == EntityElement::Null ? Hero() : master;
    if (next != EntityElement::Null) primary = next;
}

void SoldierStateAgent::UpdateFollowPosition() {
    Vector3 there;
    // Between two periods, or when the primary can't be found, the soldier walks on to the last
    // point.
    if (m_FollowRegulator.IsReady() && ExistPrimary() && FindPrimaryPosition(there)) {
        const Vector2 beside(Engine::SharedSphereRandom().InsideUnitSphere());
        // Only x and y of the random point are used. A master keeps up to m_FollowRadius from its
        // primary, 3 by default, the others up to 1, so that they don't all press to one spot.
        m_FollowPos = there + Vector3(beside * (IsMaster() ? m_FollowRadius : 1), 0);
    }
    TryMovement(m_FollowPos);
}

// The command mode sets the range: by default 8 for Guard and 12 for Wait. In other modes any
// distance will do.
bool SoldierStateAgent::WithinPlayerGuardRange() const {
    const Vector3 hero = PlayerSelfDatabase::Position();
    switch (SoldierManager::GetCommandMode()) {
        case CommandMode::Guard: return IsWithin(position, hero, m_DistParam.guardDist);
        case CommandMode::Wait: return IsWithin(position, hero, m_DistParam.generalDist);
        default: return true;
    }
}

bool SoldierStateAgent::WithinMasterFollowRange() const {
    Vector3 there;
    // A primary that can't be found counts as near, so that the soldier can go on guard instead of
    // following nobody.
    return !FindPrimaryPosition(there) || IsWithin(position, there, m_DistParam.followDist);
}

}  // namespace Varnok
