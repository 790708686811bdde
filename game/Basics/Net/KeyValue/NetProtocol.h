#pragma once

#include <cstdint>

#include "engine/Core/Enum.h"

namespace Varnok {

// The ids of the key/value messages.
ENGINE_ENUM(NetProtocol, int32_t, Purchase = 1000, InformOthers = 2000, EffectRevert = 2500, RefreshBulletID = 2800,
            RefreshPlayerInfo = 2900, VerifyMode = 2999, UnitVerify = 3000, UnitVerifies = 3001, SyncAttackUnit = 3002,
            CommonHit = 9001, CommonDevourHit = 9002, CommonAssignDestination = 9003, CommonAssignTarget = 9004,
            CommonSpecial = 9005, CommonSyncPosition = 9006, EquipWeapon = 8014, StateHit = 10001, BossHit = 9101,
            BiteHit = 9102, ItemHit = 9201, ItemBehavior = 9202, BulletExpend = 10002, SpecialSingleHit = 10004,
            SpecialMultiHit = 10005, BossBehaviorHit = 10006, CounterBehaviorHit = 10007, CounterBehaviorEffect = 11007,
            ChangeTargetFindMode = 10011, ChangeWeaponRatio = 10012, ChangeChooseItem = 10013, ArenaMode = 11930,
            ArenaPrepareEnded = 11931, Guided = 50000)

// Keep-alive messages: as key/value messages, whose answer has the same id, and as frames.
enum class NetHeartbeatProtocol : uint16_t { SendJson = 10000, ReceiveJson = 10000, SendBytes = 26, ReceiveBytes = 27 };

}  // namespace Varnok
