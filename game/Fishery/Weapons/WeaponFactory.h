#pragma once

#include "engine/Scene/SceneObject.h"
#include "game/Fishery/Players.h"

namespace Varnok {

// Makes weapons from their templates: to be shown, or to be shot with at a seat.
class WeaponFactory {
public:
    using Object = Engine::Ref<Engine::SceneObject>;
    using Created = std::function<void(const Object& weapon)>;

    // "Fishery/Weapons/W101032.xml" is weapon 101 with 3 stars and skin 2; those to be shown begin with M.
    static std::string ConvertName(int32_t weaponID, int32_t starLevel, int32_t skinID, bool display);
    static Object CreateWeaponSync(int32_t weaponID, int32_t starLevel, int32_t skinID, bool display);
    static void CreateWeaponAsync(int32_t weaponID, int32_t starLevel, int32_t skinID, const Created& created,
                                  bool display);
    static void CreateBattleWeapon(int32_t weaponID, int32_t starLevel, int32_t skinID, SeatTag tag,
                                   const Object& mount, bool initAnim, bool clone, const Created& created = {});
    static void ReleaseWeapon(const Object& weapon) {
        if (weapon) weapon->Destroy();
    }
};

}  // namespace Varnok
