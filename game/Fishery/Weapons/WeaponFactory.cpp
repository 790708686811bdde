/*
 * Builds weapon objects from templates whose path is put together from weapon, star level and
 * skin, at once or through a callback. The creating functions check these numbers first, so a bad
 * one is logged and never reaches the loader. A battle weapon takes the synchronous path, then is
 * hung on its mount and told its seat before the caller receives it.
 */
#include "game/Fishery/Weapons/WeaponFactory.h"

#include "game/Basics/Assets/AddressManager.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Basics/Utilities/NodeUtils.h"
#include "game/Fishery/Weapons/WeaponController.h"

namespace Varnok {
namespace {

// Star level 0 is allowed, while weapon and skin count from 1.
bool IsValid(int32_t weaponID, int32_t starLevel, int32_t skinID) {
    if (weaponID > 0 && starLevel >= 0 && skinID > 0) return true;
    LogManager::FormatError("WeaponFactory create weapon parameter is invalid: {0} {1} {2}", weaponID, starLevel,
                            skinID);
    return false;
}

}  // namespace

std::string WeaponFactory::ConvertName(int32_t weaponID, int32_t starLevel, int32_t skinID, bool display) {
    // Only the star level is padded to two digits: 101, 0 and 12 give "W1010012".
    return Engine::Format("Fishery/Weapons/{0}{1}{2:D2}{3}{4}", display ? "M" : "W", weaponID, starLevel, skinID,
                          SystemConfig::TEMPLATE_EXTENSION);
}

WeaponFactory::Object WeaponFactory::CreateWeaponSync(int32_t weaponID, int32_t starLevel, int32_t skinID,
                                                      bool display) {
    if (!IsValid(weaponID, starLevel, skinID)) return {};
    Engine::AssetHandle<Engine::SceneObject> handle;
    return AddressManager::InstantiateSync(ConvertName(weaponID, starLevel, skinID, display), handle);
}

void WeaponFactory::CreateWeaponAsync(int32_t weaponID, int32_t starLevel, int32_t skinID, const Created& created,
                                      bool display) {
    if (!IsValid(weaponID, starLevel, skinID) || !created) return;
    const std::string name = ConvertName(weaponID, starLevel, skinID, display);
    // Name and callback are captured by value because loading may end after this call has
    // returned. On failure the callback isn't called.
    AddressManager::InstantiateAsync(name, [name, created](const Object& weapon) {
        if (!weapon) return LogManager::FormatError("WeaponFactory prefab( {0} ) loading failure!", name);
        GameObjectExtension::TrimCloneNameSuffix(*weapon);
        created(weapon);
    });
}

void WeaponFactory::CreateBattleWeapon(int32_t weaponID, int32_t starLevel, int32_t skinID, SeatTag tag,
                                       const Object& mount, bool initAnim, bool clone, const Created& created) {
    const Object weapon = CreateWeaponSync(weaponID, starLevel, skinID, false);
    if (!weapon) return;
    weapon->SetParent(mount.Get(), false);
    // Set after the parent, so that the zeros are relative to the mount.
    weapon->SetLocalPosition({});
    weapon->SetLocalRotation({});
    // A weapon without the component is logged, but stays on the mount and is still passed to the
    // callback.
    if (const auto controller = weapon->GetComponent<WeaponController>())
        controller->Signature(tag, initAnim, clone);
    else
        LogManager::FormatError("Weapon {0}: lack of components<WeaponController>!", weapon->Name());
    if (created) created(weapon);
}

}  // namespace Varnok
