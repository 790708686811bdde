#pragma once

#include "game/Fishery/FisheryEvents.h"
#include "game/World/Animation/AnimDataStorer.h"
#include "game/World/Collision/MouseClickManager.h"

namespace Varnok {

// The player can aim with a stick on the screen. Meanwhile presses start no shots.
class WeaponRockerManager {
public:
    static bool IsOn() { return MouseClickManager::IsRocker(); }
    static void On() { MouseClickManager::RockerOn(); }
    static void Off() { MouseClickManager::RockerOff(); }
    static void UpdateScreenPosition(Engine::Vector3 screenPos);
};

// Shows and hides the turret and the sword of a seat. During fights there is no turret, and no weapon shoots.
class WeaponUIListener final : public AnimBaseAssistor {
public:
    void Start() override;
    void OnDestroy() override;

    SeatDirection m_Direction = SeatDirection::Bottom;
    int32_t m_ShowTurretID = 1, m_HideTurretID = 2, m_ShowSwordID = 3, m_HideSwordID = 4;  // animations
    ENGINE_RECORD_OF(WeaponUIListener, AnimBaseAssistor, m_Direction, m_ShowTurretID, m_HideTurretID, m_ShowSwordID,
                     m_HideSwordID)

private:
    template <int32_t WeaponUIListener::*Anim>
    void Play(SeatDirection direction) {
        if (direction == m_Direction) AnimPlay(this->*Anim);
    }
    void FightBegin();
    void FightEnd();
};

}  // namespace Varnok
