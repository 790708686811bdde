#pragma once

#include "engine/Ecs/World.h"
#include "game/Basics/Timers/TimeRegulator.h"
#include "game/Fishery/FisheryEvents.h"
#include "game/Fishery/Hits/AttackElement.h"
#include "game/Framework/Data/Lifetime.h"

namespace Varnok {

class WeaponController;

// The weapons at the seats, and what the player does with his: "WeaponEvent.SelfAutoOn" lets it shoot by itself. All
// tags are taken in both forms. Main thread only.
class WeaponManager {
public:
    using Weapon = Engine::Ref<WeaponController>;
    using UnitElement = AttackUnitElement;
    using SendMultiElement = HitReport;

    static void Initialize();
    static void Exit();
    static void Clear();

    // A seat has one weapon, and clones of it for a while.
    static void RegisterWeapon(SeatTag tag, const Weapon& controller);
    static void UnregisterWeapon(SeatTag tag, const Weapon& controller);  // the clones go, too
    static void RegisterCloneWeapon(SeatTag tag, const Weapon& controller);
    static void UnregisterCloneWeapon(SeatTag tag, const Weapon& controller);
    static Weapon GetWeapon(SeatTag tag);
    static Weapon GetSelfWeapon();
    static std::vector<Weapon> GetOpponentWeapons();

    static const Engine::Query& QueryDesc();  // what bullets hit
    static std::string ConvertWeaponImageName(int32_t weaponID);
    static void SelfTurretRotation(Engine::Vector3 target);

    // What the others see of an attack: its units, and one with the id -100 at its end.
    static void SendUnitBegin(const UnitElement& element) { SendUnit(element, false); }
    static void SendUnitEnd(const UnitElement& element) { SendUnit(element, true); }
    static void SendHit(const HitReport& report);

private:
    static void SendUnit(const UnitElement& element, bool atOnce);
};

// While weapons pause, none shoots by itself.
class WeaponStateManager {
public:
    static void PauseOn() { ms_Pause = true; }
    static void PauseOff() { ms_Pause = false; }
    static bool IsPause() { return ms_Pause; }

private:
    static inline bool& ms_Pause = PerSession(false);
};

// Gathers what the player has shot and hit, and reports it once in a second.
class WeaponCacheManager {
public:
    static void Initialize();
    static void Exit();  // reports the rest
    static void Tick();
    static void PauseOn() { ms_Pause = true; }
    static void PauseOff() { ms_Pause = false; }

    static void AddCache(int32_t unitID, int32_t verifyID);
    static void AddHit(const HitReport& report) { ms_Hits.push_back(report); }
    static void ImmediateSendCaches();
    static void Clear();

private:
    static inline bool& ms_Pause = PerSession(false);
    static inline TimeRegulator ms_Regulator{true};
    static inline std::vector<std::string>& ms_Caches = PerSession();
    static inline std::vector<HitReport>& ms_Hits = PerSession();
};

}  // namespace Varnok
