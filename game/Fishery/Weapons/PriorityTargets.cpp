/*
 * Gives fish classes their priorities and picks targets by them. The baker hangs a shared list of
 * priorities on an entity; Search later walks the entities that carry one and compares the entry
 * for the current mode. FindValidTarget is the usual way in: it keeps the current target while
 * IsValidTarget agrees and otherwise has FindTarget replace it. Mode and target are shared state,
 * so all callers see the same choice.
 */
#include "game/Fishery/Weapons/PriorityTargets.h"

#include "engine/Ecs/Transforms.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/Collision/CollisionQueries.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/Identity.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Simulation/ToolManager.h"
#include "game/World/Units/UnitTables.h"

namespace Varnok {

using Engine::Entity, Engine::LocalTransform, Engine::Vector3;

ENGINE_REGISTER(TargetFindAuthoring, Authoring);

namespace {

// Search asks for TargetFindComponent, so an entity whose class has no row gets none and is never
// chosen there.
const Engine::Baker<TargetFindAuthoring> TargetFindBaker([](const TargetFindAuthoring& from, Engine::World& world,
                                                            Entity to) {
    // Sorts out the default of -1 quietly, where GetBlob would log an error.
    if (from.classifyID < 1) return;
    if (const auto blob = PriorityBlobManager::GetBlob(from.classifyID)) world.Add(to, TargetFindComponent{blob});
});

// Compares squares, and the limit itself is outside: a way of (3, 4, 0) gives 25, which is near
// for 36 but not for 25.
bool IsNear(Vector3 a, Vector3 b, float distanceSq) {
    const Vector3 way = a - b;
    return glm::dot(way, way) < distanceSq;
}

}  // namespace

std::shared_ptr<const PriorityBlob> PriorityBlobManager::GetBlob(int32_t id) {
    if (id < 1) {
        LogManager::FormatError("PriorityBlobManager get blob parameter is invalid: {0}", id);
        return {};
    }
    // In tool mode the cache is neither read nor filled.
    const bool keeps = !ToolManager::IsTool();
    if (const auto* kept = keeps ? ms_Blobs.Find(id) : nullptr) return *kept;
    const TargetFindData* data = TargetFindDataManager::Instance().GetData(id);
    // A missing row isn't remembered, so the next call looks it up again.
    if (!data) return {};
    const auto blob = std::make_shared<const PriorityBlob>(data->Get());
    // Components share the list, so those already baked keep it alive after UnloadBlob or Clear.
    if (keeps) ms_Blobs.Add(id, blob);
    return blob;
}

bool CommonTargetManager::Target::operator==(const Target& other) const {
    // The position counts too: the same fish at another place is another target.
    return uniqueID == other.uniqueID && classifyID == other.classifyID && entity == other.entity
           && IsSamePlace(position, other.position);
}

void CommonTargetManager::SetFindMode(int32_t mode) {
    // Compares with the old mode, so setting the same one again keeps the target.
    if (std::exchange(ms_Mode, mode) != mode) ResetTarget();
}
std::string CommonTargetManager::ConvertFindModeImageName(int32_t mode) {
    return Engine::Format("find_target_mode_{0}.png", mode);
}

bool CommonTargetManager::ExistTarget() {
    // Target::Null has only default values, so one differing field is enough to exist.
    return !(ms_Target == Target::Null);
}
// QueryPosition writes the present place into ms_Target, and view and distance are then tested
// with it. The order matters, and the call is more than a question: it updates the kept target.
bool CommonTargetManager::IsValidTarget(Vector3 origin, float distanceSq) {
    return ExistTarget() && EntityCommonManager::IsClickEntity(ms_Target.entity)
           && EntityCommonManager::QueryPosition(ms_Target.entity, ms_Target.position)
           && CameraManager::WithinViewport(ms_Target.position) && IsNear(ms_Target.position, origin, distanceSq);
}

bool CommonTargetManager::FindTarget(Vector3 origin, float distanceSq) {
    const auto found = Search(ms_Mode, origin, distanceSq);
    // Overwrites the old target even when nothing was found.
    ms_Target = found.value_or(Target::Null);
    return found.has_value();
}
std::optional<CommonTargetManager::Target> CommonTargetManager::FindValidTarget(Vector3 origin, float distanceSq) {
    if (IsValidTarget(origin, distanceSq) || FindTarget(origin, distanceSq)) return ms_Target;
    return {};
}

Entity CommonTargetManager::FindTarget(FindMode mode, const Engine::Query& query) {
    if (!EntityWorldManager::Exists()) return {};
    const std::vector<Entity> found = EntityWorldManager::World().Entities(query);
    if (found.empty()) return {};
    if (mode == FindMode::Random) return RandomUtils::GetRandomElement(found);
    // None is treated like First. First and last mean the order in which the world lists the
    // entities.
    return mode == FindMode::Last ? found.back() : found.front();
}

std::optional<CommonTargetManager::Target> CommonTargetManager::Search(int32_t mode, Vector3 origin, float distanceSq) {
    static const Engine::Query candidates =
        Engine::All<LocalTransform, UniqueIDComponent, BoidClassifyComponent, TargetFindComponent, ClickTag>()
            .None<RemoveTag, DieTag, MoveOutsideTag>();
    if (!EntityWorldManager::Exists()) return {};
    // Priorities 0, 5, 3, 5 in this order: the 0 is taken, the first 5 clears it, the 3 is passed
    // over and the second 5 joins, which leaves two.
    std::vector<Target> best;  // all that are worth the same
    int32_t most = 0;
    EntityWorldManager::World().Each(
        candidates, [&](Entity entity, const LocalTransform& place, const UniqueIDComponent& id,
                        const BoidClassifyComponent& kind, const TargetFindComponent& worth) {
            if (!IsNear(place.Position, origin, distanceSq) || !CameraManager::WithinViewport(place.Position)) return;
            // A mode that the class doesn't know leaves it at 0.
            const bool known = mode >= 0 && worth.blob && static_cast<size_t>(mode) < worth.blob->size();
            const int32_t priority = known ? (*worth.blob)[static_cast<size_t>(mode)] : 0;
            if (priority < 0 || (!best.empty() && priority < most)) return;
            if (priority > most) best.clear();
            most = priority;
            best.push_back({id.identify, kind.classifyID, place.Position, entity});
        });
    if (best.empty()) return {};
    // A negative mode gives everybody 0, so all candidates are still in the list and chance
    // decides. Otherwise the first of the best wins, in the order of the walk.
    return mode < 0 ? RandomUtils::GetRandomElement(best) : best.front();
}

}  // namespace Varnok
