/*
 * Keeps what the game knows of its own player in static fields, with one place for the whole
 * program.
 */
#include "game/DuveDez/Varnok/Net/PlayerSelfDatabase.h"

#include "engine/Ecs/Transforms.h"
#include "game/DuveDez/Varnok/World/EntityWorldManager.h"

namespace Varnok {

uint64_t PlayerSelfDatabase::userID = 0;
int32_t PlayerSelfDatabase::uniqueID = -1;
int32_t PlayerSelfDatabase::heroID = -1;
int32_t PlayerSelfDatabase::exp = 0;
int32_t PlayerSelfDatabase::level = 0;
std::string PlayerSelfDatabase::userName;
Engine::Entity PlayerSelfDatabase::entity;
Engine::Vector3 PlayerSelfDatabase::joystickDir;
float PlayerSelfDatabase::dirSignal = 1;
Engine::Vector3 PlayerSelfDatabase::joystickLast;
Engine::Vector3 PlayerSelfDatabase::touchPos;
LevelExperience PlayerSelfDatabase::expPerLevel;
std::vector<int32_t> PlayerSelfDatabase::skills;
int32_t PlayerSelfDatabase::upgradeLevel = 0;

// Gives the origin when there is no entity, no world or no transform yet, so a caller that must
// tell these apart from a real zero has to ask ExistEntity first.
Engine::Vector3 PlayerSelfDatabase::Position() {
    if (!ExistEntity() || !EntityWorldManager::Exists()) return {};
    const Engine::World& world = EntityWorldManager::World();
    return world.Has<Engine::LocalToWorld>(entity) ? Engine::Vector3(world.Get<Engine::LocalToWorld>(entity).Value[3])
                                                   : Engine::Vector3();
}

void PlayerSelfDatabase::SyncJoystick(Engine::Vector3 direction) {
    // Falls back to zero when the stick is released, while joystickLast keeps the last push.
    joystickDir = direction;
    // Exactly: the tiniest push gives a direction.
    if (direction.x != 0 || direction.y != 0 || direction.z != 0) joystickLast = direction;
}

// The hero, the name and the experience stay; only level, skills and upgrade level start afresh.
void PlayerSelfDatabase::ClearSkillAndSoilderPool() {
    level = 0;
    skills.clear();
    upgradeLevel = 0;
}

}  // namespace Varnok
