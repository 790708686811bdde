#pragma once

#include <deque>
#include <optional>

#include "engine/Core/OrderedMap.h"
#include "engine/Ecs/World.h"
#include "game/Framework/Data/Lifetime.h"
#include "game/Framework/Triggers/TriggerBus.h"
#include "game/Rules/Managers/SoldierAgent.h"

class SoldierConfig;

namespace Varnok {

// What the player has told his soldiers: wait here, fight freely, stay with him.
ENGINE_ENUM(CommandMode, int32_t, Wait = 0, Free = 1, Guard = 2)

inline constexpr AI::Event<Engine::Vector2Int> OnSoldierAdd{"ON_SOLDIER_ADD"};  // kind and count
inline constexpr AI::Event<int32_t> OnSoldierDestroy{"ON_SOLDIER_DESTROY"};     // kind
inline constexpr AI::Event<Engine::Entity> SoldierAllRevive{"SOLDIER_ALL_REVIVE"};
inline constexpr AI::Event<Engine::Entity> RunRushSkill{"RUN_RUSH_SKILL"};

// The books of the player's soldiers: those to come, the living ones in a group for each kind, and the dead ones, who
// wait as ghosts until somebody brings them back. Main thread only.
class SoldierManager {
public:
    using Entity = Engine::Entity;
    using Agents = std::vector<SoldierAgent>;

    struct BornElement {
        int32_t soldierID = 0, soldierCount = 0;
        float bornTime = 0;  // on this manager's clock; 0 means in the next frame

        bool IsValid() const { return soldierID >= 1 && soldierCount > 0; }
        std::string Log() const {
            return Engine::Format("soldier( {0}-{1} ) bornTime( {2} )", soldierID, soldierCount, bornTime);
        }
    };

    // The soldiers of a kind. The first one leads the others.
    class Group {
    public:
        const SoldierConfig* Config = nullptr;  // null for an id without a row
        int32_t Count = 0;                      // that have been born in this battle
        Agents Living, Ghosts;                  // those who died last come last

        int32_t Alive() const { return static_cast<int32_t>(Living.size()); }
        EntityElement Master() const { return Living.empty() ? EntityElement::Null : Living[0]; }
        void CountIncrease(int32_t count) { Count += std::max(count, 0); }
        void Clear() { *this = Group{Config, 0, {}, {}}; }
    };

    static void Initialize();
    static void Tick();
    static void Exit();
    static void Clear();
    static void ClearSoldier();  // their entities

    // --- Birth and death
    static void AddSoldier(const BornElement& element);
    // The avoidance hands over each one that it has taken.
    static void RegisterSoldier(int32_t soldierID, const EntityElement& element);
    // It becomes a ghost.
    static void RemoveSoldier(int32_t soldierID, const EntityElement& element);
    // It never comes back.
    static void DestroySoldier(int32_t soldierID, const EntityElement& element, bool isRemoveSkill);

    // --- Revival. The answers are those who are back in their groups; their bodies are up to the caller.
    // Up to so many, kinds of high rank first, and of each the last one that died.
    static Agents ReviveGhost(int32_t expect);
    static Agents ReviveAllGhosts() { return ReviveGhost(INT32_MAX); }
    // Only those whom the hero's oath lets him lead.
    static Agents ForceReviveGhost();
    // The same; without an oath, those who come back at no cost.
    static Agents FreeReviveGhost();
    // All of these kinds, the living ones, too.
    static Agents ReviveSoldier(const std::vector<int32_t>& soldierIDs);

    // --- Commands
    static void MassSoldier(Engine::Vector3 position);
    static void RushSoldier(const std::vector<int32_t>& soldierIDs, Engine::Vector3 origin, Engine::Vector3 target);
    static void SetCommandMode(CommandMode mode);
    static CommandMode GetCommandMode() { return ms_CmdMode; }

    // --- Questions. Counts hold the dead, too.
    static Group& GetGroup(int32_t soldierID);
    struct Number {
        int32_t Alive = 0, Sum = 0;
        bool operator==(const Number&) const = default;
    };
    static Number FindSoldierNumber();
    struct Kinds {
        int32_t Remote = 0, Melee = 0;
    };
    static Kinds GetRemoteAndMeleeSoldiersCount();
    static int32_t GetTargetOccSoldiersCount(int32_t occ);
    static Agents GetTargetOccSoldiers(int32_t occ);
    static std::optional<EntityElement> FindMasterSoldier(int32_t soldierID);
    static const Engine::Query& SoldierDesc();
    static bool IsSoldier(Entity entity);
    static float GetReviveTime(float time) { return ms_Time + time; }

private:
    template <class F>
    static Agents Revive(int32_t most, F&& choose);
    static void Join(const SoldierAgent& soldier);
    static std::optional<SoldierAgent> Leave(int32_t soldierID, int32_t uniqueID);

    static inline bool& ms_Enabled = PerBattle();
    static inline CommandMode ms_CmdMode = CommandMode::Guard;
    static inline float& ms_Time = PerBattle();
    static inline std::deque<BornElement>& ms_BornQueue = PerBattle();
    static inline Engine::OrderedMap<int32_t, Group>& ms_Group = PerBattle();
};

}  // namespace Varnok
