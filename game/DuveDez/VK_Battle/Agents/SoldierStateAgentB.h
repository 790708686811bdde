#pragma once

#include "game/DuveDez/Varnok/States/AgentStateMachine.h"
#include "game/DuveDez/Varnok/Timers/TimeRegulator.h"
#include "game/DuveDez/VK_Battle/Agents/StateControllers.h"
#include "game/DuveDez/VK_Battle/Managers/SoldierAgent.h"

namespace Varnok {

// The behaviour of a soldier that is a stand. Its states are AgentState<SoldierStateID, SoldierStateAgentB*>; there is
// none so far, so it does nothing by itself.
class SoldierStateAgentB final : public EntityStateAgent {
public:
    struct DistanceParameter {
        float generalDist = 12, guardDist = 8, followDist = 5, attackDist = 8;
        float massRadius = 2;
    };

    void Initialize() override;
    void Update() override;
    void Exit() override { m_Machine = {}; }
    void ChangeState(int32_t id) override;
    void RevertState(int32_t id) override;
    void AutoGuard() { ChangeState(static_cast<int32_t>(SoldierStateID::Guard)); }

    bool IsMaster() const { return m_Mode == DutyMode::Master; }
    void SetDutyMode(DutyMode mode);
    DutyMode GetDutyMode() const { return m_Mode; }

    // In the plane
    bool IsArrivedFollowPosition() const;

    float m_FollowSpeedFix = 5, m_FollowRadius = 3;
    Vector3 m_FollowPos;
    DistanceParameter m_DistParam;
    // When it may follow, guard and attack again.
    TimeRegulator m_FollowRegulator{0.01f}, m_GuardRegulator{5.0f}, m_AttackRegulator{2.0f};

private:
    void Log(std::string_view what) const;

    DutyMode m_Mode = DutyMode::Slave;
    Engine::Ref<AgentStateMachine<SoldierStateID, SoldierStateAgentB*>> m_Machine;
};

class SoldierStateController final : public EntityStateController<SoldierStateController, SoldierStateAgentB> {
public:
    void InitInstance() override;  // agents leave with their units
};

}  // namespace Varnok
