/*
 * Changes single units and answers questions about them, by entity. Opacity, speed and the enabled
 * state are written straight into the world, while tags and other components go through
 * EntityCommonManager, so a question asked right after a call may still see the old tags. Flight
 * has two sides: tags for the rest of the battle, and move data for the avoidance agent, which is
 * told only if the unit has all the components that this needs.
 */
#include "game/World/Entities/UnitOperations.h"

#include "game/World/Animation/AnimationComponents.h"
#include "game/World/Avoidance/OrcaUtils.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/Identity.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Presentation/SpineInBattleManager.h"

namespace Varnok {

using Engine::Child, Engine::Entity, Engine::LocalTransform, Engine::Query, Engine::Vector2, Engine::Vector3;
using Manager = EntityCommonManager;

void UnitOperations::SetShow(Entity entity, bool bShow, bool bSetDisable) {
    if (!Manager::ExistEntity(entity)) return;
    // Only the alpha changes, so the unit has its old colour when it is shown again.
    if (auto* color = World().Find<AFPropertyColorComponent>(entity)) color->Value.w = bShow ? 1.0f : 0.0f;
    const auto live = World().Buffer<Child>(entity);
    // Enabling and disabling can move the data that the buffer refers to, so the loop runs over a
    // copy.
    for (const Child& child : std::vector<Child>(live.begin(), live.end())) World().SetEnabled(child.Value, bShow);
    // Showing enables the unit whatever bSetDisable says, so one that was hidden and disabled
    // comes back with any call that shows it.
    if (bShow || bSetDisable) World().SetEnabled(entity, bShow);
    bShow ? Manager::RemoveTag<VK_Battle::InvisibleTag>(entity) : Manager::AddTag<VK_Battle::InvisibleTag>(entity);
}

namespace {

void ShowSkeleton(Entity entity, bool show) {
    if (const auto* view = EntityWorldManager::World().Find<SpineAniComponent>(entity))
        VK_Base::SpineInBattleManager::ShowSpine(view->ClassesId, show);
}

// What an avoidance agent needs to be told; only units that have all of it are.
struct Agent {
    // Made right before use and not kept: the pointers lead to component data of the world, which
    // may move when components are added or removed.
    explicit Agent(Entity entity)
        : Unit(entity),
          Layer(EntityWorldManager::World().Find<LayerAutoYZComponent>(entity)),
          Id(EntityWorldManager::World().Find<UniqueIDComponent>(entity)),
          Orca(EntityWorldManager::World().Find<OrcaAgentComponent>(entity)) {}

    explicit operator bool() const { return Layer && Id && Orca; }
    void Move(bool fly, const AgentMoveData& data) const {
        if (!*this) return;
        // A copy is changed, because the new value is to go through SetComponent and not straight
        // into the world.
        LayerAutoYZComponent layer = *Layer;
        layer.bFly = fly;
        Manager::SetComponent(Unit, layer);
        OrcaUtils::SetMoveData(Id->identify, Orca->influence, data);
    }

    Entity Unit;
    const LayerAutoYZComponent* Layer;
    const UniqueIDComponent* Id;
    const OrcaAgentComponent* Orca;
};

// Flying "with all attack" leaves out FlyTag, so the unit can still be hit. The automatic switch
// of animations ends in both cases.
void TakeOff(Entity entity, bool outOfReach) {
    if (outOfReach) Manager::AddTag<FlyTag>(entity);
    Manager::RemoveTag<AnimAutoSwitchComponent>(entity);
}

}  // namespace

void UnitOperations::HideActor(Entity entity, bool bDisable) {
    SetShow(entity, false, bDisable);
    ShowSkeleton(entity, false);
}

void UnitOperations::ShowActor(Entity entity) {
    SetShow(entity, true, true);
    ShowSkeleton(entity, true);
}

void UnitOperations::SetColor(Entity entity, const Engine::Colour& color) {
    const auto* current = World().Find<AFPropertyColorComponent>(entity);
    if (!current) return;
    // The alpha comes from the current colour, so a hidden unit stays hidden: red on an alpha of 0
    // gives (1, 0, 0, 0).
    const Engine::Vector4 wanted(color.r, color.g, color.b, current->Value.w);
    // The colour is handed on as a buffer element and as ColorChangedComponent;
    // AFPropertyColorComponent itself isn't written here.
    Manager::AddBufferElement(entity, AnimColorBufElement{wanted});
    Manager::AddComponent(entity, ColorChangedComponent{wanted});
}

void UnitOperations::SetCanFly(Entity entity) {
    TakeOff(entity, true);
    Agent(entity).Move(true, {EMoveState::eFlyByMoveParam});
}

void UnitOperations::SetCanFlyWithAllAttack(Entity entity) {
    TakeOff(entity, false);
    Agent(entity).Move(true, {EMoveState::eFlyByMoveParam});
}

void UnitOperations::SetFly(Entity entity, Vector2 dir, float flySpeed, bool bWithAllAttack) {
    TakeOff(entity, !bWithAllAttack);
    Agent(entity).Move(true, {EMoveState::eFly, dir, flySpeed});
}

bool UnitOperations::FlyToTargetPositon(Entity entity, Vector2 targetPostion, float flySpeed, bool bWithAllAttack) {
    TakeOff(entity, !bWithAllAttack);
    const Agent agent(entity);
    // TakeOff has already asked for its tag changes by now, so false means that no movement was
    // ordered, not that nothing was changed.
    if (!agent) return false;
    OrcaUtils::ChangeMovable(agent.Id->identify, agent.Orca->influence, true);
    agent.Move(true, {EMoveState::eMoveToTarget, targetPostion, flySpeed});
    return true;
}

void UnitOperations::RemoveFly(Entity entity) {
    Manager::RemoveTag<FlyTag>(entity);
    Agent(entity).Move(false, {});
}

void UnitOperations::ClearSpeed(Entity entity) {
    if (auto* speed = World().Find<SpeedComponent>(entity))
        speed->accelRate = speed->decelRate = speed->fixMove = speed->fixTurn = 0;
}

bool UnitOperations::IsSatisfyEntity(Entity entity, const Query& desc) {
    const auto has = [&](Engine::ComponentType type) { return World().Has(entity, type); };
    // A query leaves out disabled entities by itself; here that is no condition.
    const auto isAsked = [](Engine::ComponentType type) {
        return type != Engine::ComponentType::Of<Engine::Disabled>()
               && type != Engine::ComponentType::Of<Engine::Prototype>();
    };
    // The three lists must hold together. std::any_of is false for an empty range, so an empty any
    // list needs its own check, while all_of and none_of are true there by themselves. A query
    // with nothing but DieTag in its none list thus accepts each entity without DieTag, disabled
    // ones included.
    return (desc.AnyTypes().empty() || std::any_of(desc.AnyTypes().begin(), desc.AnyTypes().end(), has))
           && std::all_of(desc.AllTypes().begin(), desc.AllTypes().end(), has)
           && std::none_of(desc.NoneTypes().begin(), desc.NoneTypes().end(),
                           [&](Engine::ComponentType type) { return isAsked(type) && has(type); });
}

bool UnitOperations::IsClickEntity(Entity entity) {
    return World().Has<ClickTag>(entity);
}
bool UnitOperations::IsNoOutsideClickEntity(Entity entity) {
    return IsClickEntity(entity) && !World().Has<MoveOutsideTag>(entity);
}

bool UnitOperations::QueryChildren(Entity entity, Engine::Buffer<Child>& children) {
    children = World().Buffer<Child>(entity);
    return static_cast<bool>(children);
}

bool UnitOperations::QueryPosition(Entity entity, Vector3& position) {
    const auto* place = World().Find<LocalTransform>(entity);
    position = place ? place->Position : Vector3();
    return place != nullptr;
}

bool UnitOperations::QueryUniqueID(Entity entity, int32_t& uniqueID) {
    const auto* id = World().Find<UniqueIDComponent>(entity);
    uniqueID = id ? id->identify : -1;
    // True says only that the component is there; its number may still be 0 or less.
    return id != nullptr;
}

bool UnitOperations::QueryUniqueID(const std::vector<Entity>& entities, std::vector<int32_t>& uniqueIDs) {
    // Sized before the loop, since each call below writes to its own place by reference.
    uniqueIDs.assign(entities.size(), -1);
    bool found = false;
    for (size_t i = 0; i < entities.size(); ++i) found |= QueryUniqueID(entities[i], uniqueIDs[i]);
    return found;
}

bool UnitOperations::QueryValidUniqueID(const std::vector<Entity>& entities, std::vector<int32_t>& uniqueIDs,
                                        std::vector<int32_t>* invalidIndexes) {
    if (entities.empty()) return false;
    uniqueIDs.clear();
    if (invalidIndexes) invalidIndexes->clear();
    // For three entities with the ids 7, none and 9 this gives uniqueIDs {7, 9} and invalidIndexes
    // {1}. The ids no longer stand at the places of their entities; the indexes tell which ones to
    // skip when matching them.
    for (size_t i = 0; i < entities.size(); ++i) {
        int32_t id;
        if (QueryUniqueID(entities[i], id))
            uniqueIDs.push_back(id);
        else if (invalidIndexes)
            invalidIndexes->push_back(static_cast<int32_t>(i));
    }
    return !uniqueIDs.empty();
}

bool UnitOperations::QueryEntity(int32_t, Entity& resultEntity, Vector3& resultPos) {
    resultEntity = {};
    resultPos = {};
    return false;
}

bool UnitOperations::QueryEntities(const std::vector<int32_t>& uniqueIDs, std::vector<Entity>& entities,
                                   std::vector<Vector3>& positions) {
    // No ids leave both outputs as they were; any other list empties them.
    if (uniqueIDs.empty()) return false;
    entities.clear();
    positions.clear();
    return false;
}

int32_t UnitOperations::QueryFilterCount(const std::vector<Entity>& entities, const Query& filterDesc) {
    return static_cast<int32_t>(std::count_if(entities.begin(), entities.end(),
                                              [&](Entity entity) { return IsSatisfyEntity(entity, filterDesc); }));
}

void UnitOperations::FilterEntities(std::vector<Entity>& entities, const Query& filterDesc) {
    // Negated, because erase_if drops what it matches. The rest closes up, so indexes into the
    // list that were taken before no longer fit.
    std::erase_if(entities, [&](Entity entity) { return !IsSatisfyEntity(entity, filterDesc); });
}

}  // namespace Varnok
