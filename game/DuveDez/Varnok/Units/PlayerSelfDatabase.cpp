/*
 * Keeps the state of the local player in statics, so there is one such player at a time and all
 * callers share it. The position isn't stored but read from the entity's transform on each call,
 * while the joystick direction is pushed in from outside.
 */
#include "game/DuveDez/Varnok/Units/PlayerSelfDatabase.h"

#include "engine/Ecs/Transforms.h"
#include "game/DuveDez/Varnok/World/EntityWorldManager.h"

namespace Varnok {

// Both ids are -1 until something sets them.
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
const HeroConfig* PlayerSelfDatabase::msHeroConfig = nullptr;
std::vector<int32_t> PlayerSelfDatabase::skills;
std::map<int32_t, std::shared_ptr<VK_Base::SoldierInGameData>> PlayerSelfDatabase::soldiers;
std::vector<const LuckConfig*> PlayerSelfDatabase::luckPools;
int32_t PlayerSelfDatabase::upgradeLevel = 0;

// Without an entity, a world or a transform the result is the zero vector, which looks the same as
// a player standing at the origin.
Engine::Vector3 PlayerSelfDatabase::Position() {
    if (!ExistEntity() || !EntityWorldManager::Exists()) return {};
    const Engine::World& world = EntityWorldManager::World();
    if (!world.Has<Engine::LocalToWorld>(entity)) return {};
    return Engine::Vector3(world.Get<Engine::LocalToWorld>(entity).Value[3]);
}

void PlayerSelfDatabase::SyncJoystick(Engine::Vector3 direction) {
    // After (0, 0, 1) and then (0, 0, 0), joystickDir is zero while joystickLast still holds (0,
    // 0, 1).
    joystickDir = direction;
    // Exactly: the tiniest push gives a direction.
    if (direction.x != 0 || direction.y != 0 || direction.z != 0) joystickLast = direction;
}

// The ids, name, exp and entity stay as they are. The luck pools hold plain pointers, so clearing
// them leaves the configs alone.
void PlayerSelfDatabase::ClearSkillAndSoilderPool() {
    level = 0;
    skills.clear();
    soldiers.clear();
    luckPools.clear();
    upgradeLevel = 0;
}

}  // namespace Varnok
