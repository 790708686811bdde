#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/Core/Math.h"
#include "engine/Ecs/Entity.h"
#include "game/Framework/Data/Lifetime.h"
#include "game/Tables/Config/PlayerFacts.h"

class HeroConfig;
class LuckConfig;
namespace VK_Base {
struct SoldierInGameData;
}

namespace Varnok {

class EntityWorldManager;

// What a hero needs for each level in a battle, in the order of the level table.
class LevelExperience {
public:
    // Grows where it has to.
    int32_t& Slot(size_t level) {
        if (level >= m_exp.size()) m_exp.resize(level + 1);
        return m_exp[level];
    }
    // Beyond the last level of the table it stays the same.
    int32_t operator[](int32_t level) const {
        if (m_exp.empty()) return 0;
        return m_exp[std::min(static_cast<size_t>(std::max(level, 0)), m_exp.size() - 1)];
    }
    size_t size() const { return m_exp.size(); }

private:
    std::vector<int32_t> m_exp;
};

// The local player: who he is to the server, and how his hero fares in the battle that runs. Whoever knows better
// writes the fields. Nothing here is saved. Main thread only.
struct PlayerSelfDatabase {
    static inline uint64_t& userID = ThePlayer->RoleId;
    static inline int32_t& uniqueID = PerSession(-1);
    static inline int32_t& heroID = PerSession(-1);
    static inline int32_t& exp = PerSession();
    static inline int32_t& level = PerBattle();
    static inline std::string& userName = PerSession();
    static inline Engine::Entity& entity = PerSession();
    static inline Engine::Vector3& joystickDir = PerSession();   // of this frame
    static inline float& dirSignal = PerBattle(1);               // -1 while the controls are reversed
    static inline Engine::Vector3& joystickLast = PerSession();  // the last one that wasn't zero
    static inline Engine::Vector3& touchPos = PerSession();
    static inline LevelExperience expPerLevel;
    static inline const HeroConfig*& msHeroConfig = PerSession();  // of heroID, while a battle runs
    static inline std::vector<int32_t>& skills = PerBattle();
    static inline std::map<int32_t, std::shared_ptr<VK_Base::SoldierInGameData>>& soldiers = PerBattle();  // by rows
    static inline std::vector<const LuckConfig*>& luckPools = PerBattle();  // cards taken in this battle
    static inline int32_t& upgradeLevel = PerBattle();  // offers of a level-up that are still to come

    static void Initialize() {}
    static void Exit() { ResetEntity(); }

    static Engine::Vector3 Position();  // zero when there is no hero
    static void ResetEntity() { entity = {}; }
    // Whether there was a hero; he may have died since.
    static bool ExistEntity() { return !entity.IsNull(); }
    static bool IsPlayer(int32_t id) { return id >= 1 && id == uniqueID; }
    static uint64_t GetUserID() { return userID; }
    static void SyncUserID(uint64_t id) { userID = id; }
    static void SyncUniqueID(int32_t id) { uniqueID = id; }
    static void SyncEntity(Engine::Entity e) { entity = e; }
    static void SyncJoystick(Engine::Vector3 direction);

    // A component of the hero; its defaults when he has none. The caller includes EntityWorldManager.h.
    template <class T, class Worlds = EntityWorldManager>
    static T GetPlayerComponentData() {
        const bool has = ExistEntity() && Worlds::Exists() && Worlds::World().template Has<T>(entity);
        return has ? Worlds::World().template Get<T>(entity) : T();
    }
};

}  // namespace Varnok
