#pragma once

#include "game/World/Entities/EntityElement.h"
#include "game/World/Units/StateControl.h"
#include "game/World/Units/UnitComponents.h"

namespace Varnok {

ENGINE_ENUM(SoldierStateID, int32_t, Unknown = -1, Idle = 0, EntityCommand = 1, Follow = 2, FollowPlayer = 3, Death = 4,
            Ghost = 5, Revive = 6, Guard = 7, Attack = 8, MobileAttack = 9, Rush = 10)

// A unit whose state others ask for. A value: the unit may be gone.
struct MonsterAgent : EntityElement {
    void ChangeState(int32_t id) const { StateControlManager::InformChangeImmediate(entity, id); }
    void RevertState(int32_t id) const { StateControlManager::InformRevertImmediate(entity, id); }
};

struct SoldierAgent : MonsterAgent {
    int32_t soldierID = 0;  // its kind

    void SetDutyMode(DutyMode mode) const;
    DutyMode GetDutyMode() const;
    float GetMassRadius() const;  // how far from a meeting point it may stand
    // Somewhere about that point, at once. Tells where.
    Engine::Vector3 Gather(Engine::Vector3 point) const;
};

}  // namespace Varnok
