#pragma once

#include "game/Fishery/Players.h"
#include "game/Fishery/Seats.h"

// The events of the fishery that carry something, with its types:
//     EventDispatcher::TriggerEvent(FisheryEvents::WeaponOff, SeatTag::Self());
// Those that carry nothing are used by their names in Events.h. What the server of a match announces arrives by those
// of the first group.
namespace Varnok {

// A boss comes.
struct BossParameter {
    SeatTag tag;  // whose boss it is; only he reports what it hits
    int32_t uniqueID = -1, classifyID = -1, verifyID = -1;
    int32_t multiple = 0;     // the stake of its hits
    int32_t expectAward = 0;  // what it pays in all
    float currentTime = 0;    // how long it has been here, in seconds
    float liveTime = 0;       // how long it stays
    float serverTime = 0;

    static const BossParameter Null;
    bool operator==(const BossParameter& other) const {
        return tag == other.tag && uniqueID == other.uniqueID && classifyID == other.classifyID
               && verifyID == other.verifyID;
    }
};
inline const BossParameter BossParameter::Null;

// Somebody uses an item.
struct ItemParameter {
    SeatTag tag;
    int32_t verifyID = -1, targetID = -1;
    int32_t targetSeat = -1;
    float serverTime = -1;  // when its effect ends
    Engine::Vector3 targetPos{};

    static const ItemParameter Null;
    bool operator==(const ItemParameter& other) const {
        return tag == other.tag && verifyID == other.verifyID && serverTime == other.serverTime;
    }
};
inline const ItemParameter ItemParameter::Null;

// An attack unit on its way to a target.
struct AttackUnitElement {
    int32_t unitID = 0;
    int32_t uniqueID = 0;  // of the target; 0 for none
    Engine::Vector3 position;
};

// What the sight of the player's weapon lies on.
struct SightRefreshData {
    bool isFish = false;
    Engine::Entity entity;
    Engine::Vector3 position;
};

}  // namespace Varnok

namespace Varnok::FisheryEvents {

// --- From the server
inline constexpr Event<BossParameter> BossBehavior{Events::BossEvent::BossBehavior};
inline constexpr Event<int32_t, Engine::Vector3> BossAwait{Events::BossEvent::BossAwait};  // classify id
inline constexpr Event<int32_t, ItemParameter> UsageItem{Events::ItemEvent::UsageItem};
inline constexpr Event<SeatTag, std::vector<AttackUnitElement>> SyncAttackUnit{Events::WeaponEvent::SyncAttackUnit};
inline constexpr Event<int32_t, Engine::Vector3> ArtifactGo{Events::ArtifactEvent::Go};  // verify id

// --- Players and seats
inline constexpr Event<int32_t> PlayerDataChanged{Events::GlobalDataEvent::PlayerDataChanged};  // player id
inline constexpr Event<SeatDirection> SeatEnter{Events::SeatEvent::SeatEnter};
inline constexpr Event<SeatDirection> SeatExit{Events::SeatEvent::SeatExit};
inline constexpr Event<int32_t> SeatLeave{Events::SeatEvent::SeatLeave};                // seat id
inline constexpr Event<int32_t, bool> RefreshWeapon{Events::SeatEvent::RefreshWeapon};  // player id, with its entrance

// --- Weapons
inline constexpr Event<int32_t, PlayerPersonalData::WeaponState, bool> WeaponState{Events::WeaponEvent::ChangeState};
inline constexpr Event<SeatTag> WeaponOn{Events::WeaponEvent::WeaponOn};
inline constexpr Event<SeatTag> WeaponOff{Events::WeaponEvent::WeaponOff};
inline constexpr Event<int32_t> LackUnitExpend{Events::WeaponEvent::LackUnitExpend};  // attack unit
inline constexpr Event<SeatDirection> TurretShow{Events::WeaponEvent::TurretShow};
inline constexpr Event<SeatDirection> TurretHide{Events::WeaponEvent::TurretHide};
inline constexpr Event<SeatDirection> SwordShow{Events::WeaponEvent::SwordShow};
inline constexpr Event<SeatDirection> SwordHide{Events::WeaponEvent::SwordHide};
inline constexpr Event<int32_t> SelfUnitExpend{Events::WeaponEvent::SelfUnitExpend};  // attack unit
inline constexpr Event<SeatTag> StopAttack{Events::WeaponEvent::StopAttack};
inline constexpr Event<SeatTag, int32_t> ChangeLinear{Events::WeaponEvent::ChangeLinear};  // another look of its laser
inline constexpr Event<Engine::Vector3> OutsideRange{Events::WeaponEvent::OutsideRange};
inline constexpr Event<SightRefreshData> RefreshWeaponSight{Events::UIEvent::RefreshWeaponSight};

// --- The match. Times are what is left and the limit, in seconds.
inline constexpr Event<float, float> InformPrepareTime{Events::ArenaEvent::InformPrepareTime};
inline constexpr Event<float, float> InformReadyTime{Events::ArenaEvent::InformReadyTime};
inline constexpr Event<float, float> InformMatchTime{Events::ArenaEvent::InformMatchTime};
inline constexpr Event<float, float> AlterMatchTime{Events::ArenaEvent::AlterMatchTime};  // what is left, the change
inline constexpr Event<int32_t> InformMatchScore{Events::ArenaEvent::InformMatchScore};
inline constexpr Event<int32_t> WeaponChooseOff{Events::ArenaEvent::WeaponChooseOff};

// --- Fish
inline constexpr Event<int32_t> BossInvade{Events::FishEvent::BossInvade};                   // classify id
inline constexpr Event<int32_t, BossParameter> BossBegin{Events::BossEvent::BehaviorBegin};  // boss id
inline constexpr Event<int32_t, BossParameter> BossEnd{Events::BossEvent::BehaviorEnd};
inline constexpr Event<int32_t, int32_t, BossParameter> BossImpact{Events::BossEvent::BehaviorImpact};  // and assistor
// A boss calls his helpers: his unique id, into how many parts they are divided, radius, how long they live.
inline constexpr Event<int32_t, int32_t, float, float> BossCooperate{Events::BehaviorEvent::BossBehaviorCooperate};
inline constexpr Event<int32_t, int32_t> BiteExpect{Events::BehaviorEvent::CumsumBiteExpect};  // unique id, award

}  // namespace Varnok::FisheryEvents
