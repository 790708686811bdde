#pragma once

#include <memory>
#include <optional>

#include "engine/Core/OrderedMap.h"
#include "engine/Ecs/World.h"
#include "game/Framework/Data/Lifetime.h"
#include "game/World/Simulation/Bakers.h"

// Chooses what an automatic weapon shoots at: of all that can be clicked, is in view and near enough, the one whose
// class is worth most in the current way of looking. Main thread only.
namespace Varnok {

// What a class is worth, by mode. A negative one is never chosen.
using PriorityBlob = std::vector<int32_t>;
struct TargetFindComponent {
    std::shared_ptr<const PriorityBlob> blob;  // the same for the whole class
};

// The priorities of the classes, as their table says.
class PriorityBlobManager {
public:
    // None for a class without a row. The tool mode reads the table anew.
    static std::shared_ptr<const PriorityBlob> GetBlob(int32_t id);
    static bool ExistBlob(int32_t id) { return ms_Blobs.contains(id); }
    static void UnloadBlob(int32_t id) { ms_Blobs.Remove(id); }
    static void Exit() { Clear(); }
    static void Clear() { ms_Blobs.clear(); }

private:
    static inline Engine::OrderedMap<int32_t, std::shared_ptr<const PriorityBlob>> ms_Blobs;
};

class TargetFindAuthoring : public Authoring {
public:
    int32_t classifyID = -1;
    ENGINE_RECORD(TargetFindAuthoring, classifyID)
};

class CommonTargetManager {
public:
    using Entity = Engine::Entity;
    using Vector3 = Engine::Vector3;

    // For searches in a query.
    ENGINE_NESTED_ENUM(FindMode, int32_t, None = 0, First = 1, Last = 2, Random = 3)

    struct Target {
        int32_t uniqueID = -1, classifyID = -1;
        Vector3 position;
        Entity entity;

        static const Target Null;
        bool operator==(const Target& other) const;
    };

    static void Exit() { Clear(); }
    static void Clear() { ResetTarget(); }

    // The place of a mode in the priorities; a negative one takes anybody. Another mode forgets the target.
    static void SetFindMode(int32_t mode);
    // The picture that shows a mode.
    static std::string ConvertFindModeImageName(int32_t mode);

    static void SetTarget(const Target& target) { ms_Target = target; }
    static void ResetTarget() { ms_Target = {}; }
    static const Target& GetTarget() { return ms_Target; }
    static bool ExistTarget();
    // It can still be clicked, is in view and near enough.
    static bool IsValidTarget(Vector3 origin, float distanceSq);

    // Looks for a new target and keeps it; without one there is none any more.
    static bool FindTarget(Vector3 origin, float distanceSq = 400 * 400);
    // Keeps the current target as long as it is valid.
    static std::optional<Target> FindValidTarget(Vector3 origin, float distanceSq);
    // Anybody; the current target stays as it is.
    static std::optional<Target> FindRandomTarget(Vector3 origin, float distanceSq) {
        return Search(-1, origin, distanceSq);
    }
    // One of those that match, wherever they are; null when nobody does.
    static Entity FindTarget(FindMode mode, const Engine::Query& query);
    template <class T>
    static Entity FindTarget(FindMode mode) {
        return FindTarget(mode, Engine::All<T>());
    }

private:
    static std::optional<Target> Search(int32_t mode, Vector3 origin, float distanceSq);

    static inline int32_t& ms_Mode = PerBattle(-1);
    static inline Target& ms_Target = PerBattle();
};
inline const CommonTargetManager::Target CommonTargetManager::Target::Null;

}  // namespace Varnok
