/*
 * Makes effect entities by copying one template per effect id. The public borrowing functions
 * check their parameters, wrap them in a Loan and meet in Borrow, which copies the template, fits
 * out the copies in AdjustData, starts one timer for the end of them all, adds collision if there
 * is a target, and runs the callback last. CreateEffect takes the same template but starts no
 * timer. Templates, meshes and mesh indices are shared static state; ClearTemplates drops only the
 * templates, so mesh indices stay valid.
 */
#include "game/World/Effects/EntityEffectPool.h"

#include "engine/Render/EntitySprites.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/Basics/Utilities/DisplayUtils.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Entities/AddressEntityManager.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/Identity.h"
#include "game/World/Entities/UniqueIdentifyManager.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Movement/DirectionComponents.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/WorldEvents.h"

namespace Varnok {

using Engine::Entity, Engine::LocalToWorld, Engine::LocalTransform, Engine::Quaternion, Engine::Ref, Engine::Vector2,
    Engine::Vector3, Engine::World;

namespace {

constexpr Vector3 OriginPos{1000, 1000, -10000};  // of the templates: out of sight

void Place(World& world, Entity effect, const LocalTransform& place) {
    // A copy starts with the template's matrix, which lies at 1000, 1000, -10000, so the matrix is
    // rewritten together with the place.
    world.Add(effect, place);
    world.Add(effect, LocalToWorld{place.ToMatrix()});
}

// A pass of 0.5 seconds is recorded as 0.58. Manual starts at 0, Auto at the present shader time;
// in any other mode the effect gets none of these components.
void Animate(World& world, Entity effect, DynamicMode mode, float totalTime) {
    if (mode != DynamicMode::Manual && mode != DynamicMode::Auto) return;
    constexpr float Rest = 0.08f;  // who lives as long as one pass is removed a little later, and must not begin anew
    world.Add(effect, AFPropertyTotalComponent{totalTime + Rest});
    if (mode == DynamicMode::Manual)
        world.Add(effect, AFPropertyManualComponent{0});
    else
        world.Add(effect, AFPropertyOriginComponent{ShaderUtils::CurrentTime()});
}

void AddLayer(World& world, Entity effect, LayerAutoMode mode, float fix, float fixOffY) {
    world.Add(effect, LayerAutoYZComponent{.autoMode = mode,
                                           .adjustMode = LayerAdjustMode::OffsetYZ,
                                           .offset = LayerCommonManager::AUTO_YZ_OFFSET,
                                           .fix = fix,
                                           .fixOffY = fixOffY});
}

// What the callback records is done when this returns.
template <class Callback, class Made>
void Complete(World& world, const Callback& callback, const Made& made) {
    if (!callback) return;
    Engine::CommandBuffer commands;
    callback(commands, made);
    commands.Play(world);
}

}  // namespace

// --- Templates

[[maybe_unused]] const bool s_leaves = [] {
    WorldEvents::Leaving().Add(&EntityEffectPool::ClearTemplates);
    return true;
}();

int32_t EntityEffectPool::GetIndex(Key key) {
    // The size is read before the mesh is added, so it is the index the mesh will have: with two
    // meshes stored, a new key gets 2. Meshes are never removed, which keeps the indices handed
    // out valid.
    const auto [found, isNew] = ms_MeshsIndex.try_emplace(key, static_cast<int32_t>(ms_Meshs.size()));
    if (isNew) {
        ms_Meshs.push_back(Engine::Mesh::Quad(key.width, key.height));
        LogManager::FormatInfo("EntityEffectPool add index: {0} {1}", found->second, key.Log());
    }
    return found->second;
}

Entity EntityEffectPool::GetTemplate(int32_t id, const EffectConfig& row) {
    const auto found = ms_Templates.find(id);
    // An entry can outlive its entity, so being in the map isn't enough.
    if (found != ms_Templates.end() && EntityCommonManager::ExistEntity(found->second)) return found->second;
    return GetTemplate(id, row, {row.width, row.hight},
                       {row.materialID, row.horizontal, row.vertical, row.effect(), row.renderQueue});
}

Entity EntityEffectPool::GetTemplate(int32_t id, const EffectConfig& row, Key key,
                                     const Material2DAssistor::DynamicParameter& request) {
    // A new id gets an empty slot here, and made refers to the slot itself, so the assignment
    // below also stores the template. A template that still exists is returned whatever key and
    // request say.
    Entity& made = ms_Templates[id];
    if (EntityCommonManager::ExistEntity(made)) return made;
    made = EntityWorldManager::World().Create();
    Material2DAssistor::DynamicParameter sheet = request;
    // The queue of the row wins over the one in the request, for created effects too.
    sheet.renderQueue = row.renderQueue;
    if (const Ref<Engine::Material> material = Material2DAssistor::CreateMaterial(sheet))
        AddOriginData(made, key, material, sheet.mainTex);
    else
        LogManager::Error("EntityEffectPool the material of the template entity is null: " + std::to_string(id));
    return made;
}

void EntityEffectPool::AddOriginData(Entity entity, Key key, const Ref<Engine::Material>& material,
                                     const std::string& address) {
    World& world = EntityWorldManager::World();
    // This must come before the mesh list is assigned below, since it may add the very mesh the
    // sprite points to.
    const int32_t mesh = GetIndex(key);
    const auto arrays = Engine::Make<Engine::SpriteArrays>();
    arrays->Materials = {material};
    arrays->Meshes = ms_Meshs;
    world.Add(entity, Engine::EntitySprite{arrays, 0, mesh});
    AddressEntityManager::Add(entity, {address, material});
    world.Add<AddressReleaseTag>(entity);
    world.Add<BaseTag>(entity);
    Place(world, entity, {OriginPos, 1, {}});
    world.Add(entity, AFPropertyColorComponent{{1, 1, 1, 1}});
}

// --- Effects that stay

Entity EntityEffectPool::CreateEffect(Key key, const Material2DAssistor::DynamicParameter& material,
                                      const Parameter& parameter, const EntityCallback& callback) {
    const EffectConfig* row = key.IsValid() ? EffectConfig::Get(parameter.configID) : nullptr;
    if (!row) return {};
    World& world = EntityWorldManager::World();
    const Entity effect = world.Copy(GetTemplate(parameter.configID, *row, key, material));
    world.Remove<AddressReleaseTag>(effect);  // the template's alone
    Place(world, effect, {parameter.matrixParam.position, parameter.matrixParam.scale, {}});
    world.Add(effect, UniqueIDComponent{UniqueIdentifyManager::GenerateID()});
    // The mode is the caller's here, while borrowed effects take it from their row.
    Animate(world, effect, parameter.dynamicMode, row->animTotalTime);
    const Entity2DCreator::LayerParam& layer = parameter.layerParam;
    if (layer.addLayer) AddLayer(world, effect, layer.autoMode, layer.fix, row->fixOffY);
    Complete(world, callback, effect);
    EntityCommonManager::AddTag<EffectTag>(effect);
    return effect;
}

// --- Effects that end by themselves

std::string EntityEffectPool::SimpleParameter::Log() const {
    return Engine::Format("simple effect( {0} ): duration={1} scale={2} pos={3}", effectID, duration, scale, position);
}
std::string EntityEffectPool::BorrowParameter::Log() const {
    return Engine::Format("effect( {0} ): pierce={1} duration={2} scale={3} pos={4}", effectID, pierce, duration, scale,
                          position);
}

namespace {

template <class P>
bool Check(const char* kind, const P& parameter) {
    if (parameter.IsValid()) return true;
    // kind brings its own trailing space, so "simple " logs as "borrow simple parameter" and an
    // empty one leaves no gap.
    LogManager::FormatError("EntityEffectPool borrow {0}parameter is invalid: {1}", kind, parameter.Log());
    return false;
}
template <class P>
bool Check(const char* kind, const P& parameter, int32_t count) {
    if (count > 0 && parameter.IsValid()) return true;
    LogManager::FormatError("EntityEffectPool borrows {0}parameter is invalid: {1} count={2}", kind, parameter.Log(),
                            count);
    return false;
}

// targetFlag keeps its default of None, so Borrow gives a simple effect no collision. The rotation
// has no place in BorrowParameter and travels in the Loan instead.
EntityEffectPool::BorrowParameter Plain(const EntityEffectPool::SimpleParameter& simple) {
    return {.effectID = simple.effectID,
            .duration = simple.duration,
            .scale = simple.scale,
            .position = simple.position,
            .parent = simple.parent};
}

EntityEffectPool::EntitiesCallback ForOne(const EntityEffectPool::EntityCallback& callback) {
    if (!callback) return {};
    // callback is held by reference, which works because Borrow runs it before returning. If it
    // were run later, it would have to be copied.
    return [&callback](Engine::CommandBuffer& commands, const std::vector<Entity>& effects) {
        callback(commands, effects.front());
    };
}
Entity One(const std::vector<Entity>& effects) {
    return effects.empty() ? Entity() : effects.front();
}

}  // namespace

Entity EntityEffectPool::BorrowSimpleEffect(const SimpleParameter& parameter, Ref<AITIME::AITimer>* lifeTimer) {
    // Cleared first, so that after a refusal the caller doesn't hold the timer of an earlier
    // effect.
    if (lifeTimer) *lifeTimer = nullptr;
    if (!Check("simple ", parameter)) return {};
    // The Loan only refers to its parameter. The temporary from Plain lives until the end of this
    // statement, so Borrow must not keep the Loan for its timers.
    return One(Borrow({Plain(parameter), nullptr, parameter.rotation}, 1, {}, lifeTimer));
}
void EntityEffectPool::BorrowSimpleEffects(int32_t count, const SimpleParameter& parameter) {
    if (Check("simple ", parameter, count)) Borrow({Plain(parameter)}, count, {});
}
Entity EntityEffectPool::BorrowEffect(const BorrowParameter& parameter, const EntityCallback& callback) {
    return Check("", parameter) ? One(Borrow({parameter}, 1, ForOne(callback))) : Entity();
}
void EntityEffectPool::BorrowEffects(int32_t count, const BorrowParameter& parameter,
                                     const EntitiesCallback& callback) {
    if (Check("", parameter, count)) Borrow({parameter}, count, callback);
}
Entity EntityEffectPool::BorrowMoveEffect(const BorrowParameter& parameter, const MoveParameter& move,
                                          const EntityCallback& callback) {
    return Check("move ", parameter) ? One(Borrow({parameter, &move}, 1, ForOne(callback))) : Entity();
}
void EntityEffectPool::BorrowMoveEffects(int32_t count, const BorrowParameter& parameter, const MoveParameter& move,
                                         const EntitiesCallback& callback) {
    if (Check("move ", parameter, count)) Borrow({parameter, &move}, count, callback);
}

std::vector<Entity> EntityEffectPool::Borrow(const Loan& loan, int32_t count, const EntitiesCallback& callback,
                                             Ref<AITIME::AITimer>* lifeTimer) {
    const BorrowParameter& what = loan.What;
    const EffectConfig* row = EffectConfig::Get(what.effectID);
    if (!row) return {};
    World& world = EntityWorldManager::World();
    const std::vector<Entity> effects = world.Copy(GetTemplate(what.effectID, *row), count);
    AdjustData(effects, loan, *row);
    // One timer serves the whole batch and holds its own copy of the list, since it fires after
    // this call has returned.
    const auto life = AITIME::AITimer::ExWaitSecond(what.duration, [effects] {
        for (const Entity effect : effects) EntityCommonManager::AddTagImmediate<ReleaseTag>(effect);
    });
    if (lifeTimer) *lifeTimer = life;
    // With a delay of 0 the collision is there before the callback runs; otherwise it follows
    // later.
    if (what.targetFlag != InfluenceFlag::None) AddPhysicsData(effects, *row, what.scale, what.delay);
    Complete(world, callback, effects);
    return effects;
}

void EntityEffectPool::AdjustData(const std::vector<Entity>& effects, const Loan& loan, const EffectConfig& row) {
    World& world = EntityWorldManager::World();
    const BorrowParameter& what = loan.What;
    // A moving effect is never mounted, even if a parent is given.
    const bool isMounted = !loan.Move && !what.parent.IsNull();
    LocalTransform place{what.position, what.scale, loan.Rotation};
    // Under a parent the depth comes from the row and the rotation is dropped: a position of 1, 2,
    // 5 with a layerFix of 0.3 becomes 1, 2, 0.3.
    if (isMounted) place = {{what.position.x, what.position.y, row.layerFix}, what.scale, {}};
    Vector2 way;
    if (loan.Move) {
        // Only x and y count for the flight. A direction of 0, 5, 0 gives a way of 0, 1, and
        // atan2(1, 0) turns the picture by 90 degrees about the forward axis.
        way = Engine::Normalize(Vector2(loan.Move->direction));
        if (loan.Move->turn2D)
            place.Rotation =
                Engine::AngleAxis(std::atan2(way.y, way.x) * Engine::RadiansToDegrees, Engine::Axis::Forward);
    }

    for (const Entity effect : effects) {
        world.Remove<AddressReleaseTag>(effect);
        if (isMounted) {
            // Only the local place is written, as it is relative to the parent and its matrix
            // would not be a world matrix.
            world.Add(effect, place);
            world.Add(effect, Engine::Parent{what.parent});
            world.Add(effect, DirectionOriginComponent{row.layerFix});
            EntityCommonManager::AddTag<DirectionOriginTag>(effect);
        } else {
            Place(world, effect, place);
            AddLayer(world, effect, LayerAutoMode::Always, row.layerFix, row.fixOffY);
        }
        Animate(world, effect, row.dynamicMode, row.animTotalTime);
        if (const MoveParameter* move = loan.Move) {
            world.Add(effect, SpeedComponent{.currentMove = move->speedMove,
                                             .currentTurn = move->speedTurn,
                                             .baseMove = move->speedMove,
                                             .baseTurn = move->speedTurn});
            world.Add(effect, Move2DDirectionComponent{way});
            if (move->limitDistance > 0)
                world.Add(effect, EffectDistanceComponent{move->limitDistance, 0, what.position});
        }
        // An effect without a target gets neither id nor damage data, as Borrow gives it no
        // collision either; the two conditions must stay alike.
        if (what.targetFlag != InfluenceFlag::None) {
            world.Add(effect, UniqueIDComponent{UniqueIdentifyManager::GenerateID()});
            world.Add(effect, EffectParamComponent{what.targetFlag, what.pierce, what.damageData});
        }
    }
}

StatefulUtils::ColliderParam EntityEffectPool::CreateColliderParam(const EffectConfig& row, float scale) {
    // Any type but Circle and Cube ends as None. The scale is passed on next to the sizes and not
    // multiplied in: a radius of 2 at scale 1.5 stays 2 and 1.5.
    const CollisionMode mode = row.colliderInGameType == ColliderInGameType::Circle ? CollisionMode::Sphere
                               : row.colliderInGameType == ColliderInGameType::Cube ? CollisionMode::Cube
                                                                                    : CollisionMode::None;
    return {mode,
            scale,
            row.radius,
            {row.colliderWidth, row.colliderHight, 1},
            {row.colliderCenterPointX, row.colliderCenterPointY, 0}};
}

void EntityEffectPool::AddPhysicsData(const std::vector<Entity>& effects, const EffectConfig& row, float scale,
                                      uint32_t delay) {
    // Everything is captured by value, because with a delay this runs after the call has returned.
    // Some of the effects may have ended by then, and those are skipped.
    const auto add = [effects, shape = CreateColliderParam(row, scale)] {
        for (const Entity effect : effects)
            if (EntityCommonManager::ExistEntity(effect))
                StatefulUtils::CollisionSrc(EntityWorldManager::World(), effect, shape);
    };
    // The cast makes both branches void, whatever AddFrameTimer returns.
    delay == 0 ? add() : void(TimerManager::AddFrameTimer(delay, add));
}

}  // namespace Varnok
