/*
 * Finds the hero's place in the world and takes in the stick, keeping its last push apart from the
 * present one.
 */
#include "game/World/Units/PlayerSelfDatabase.h"

#include "engine/Ecs/Transforms.h"
#include "game/World/Simulation/EntityWorldManager.h"

namespace Varnok {

Engine::Vector3 PlayerSelfDatabase::Position() {
    if (!ExistEntity() || !EntityWorldManager::Exists()) return {};
    const Engine::World& world = EntityWorldManager::World();
    if (!world.Has<Engine::LocalToWorld>(entity)) return {};
    // The fourth column of the matrix is the translation, so it is the position in the world.
    return Engine::Vector3(world.Get<Engine::LocalToWorld>(entity).Value[3]);
}

void PlayerSelfDatabase::SyncJoystick(Engine::Vector3 direction) {
    joystickDir = direction;
    // Exactly: the tiniest push gives a direction.
    if (direction.x != 0 || direction.y != 0 || direction.z != 0) joystickLast = direction;
}

}  // namespace Varnok
