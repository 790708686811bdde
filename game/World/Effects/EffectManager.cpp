/*
 * Hangs pooled scene objects on entities for a while, or sends them along a line, and takes them
 * back afterwards. A number or name leads to a resource and the resource to its pool, so that
 * several keys can share one pool. The calls for entities meet in Show, which gives the objects
 * back by a timer; those for lines meet in ShowLinear, where the arrival gives the object back
 * through HideMoveEffect. Initialize has to come before the first registration, because a new pool
 * is given ms_Mount as it is then.
 */
#include "game/World/Effects/EffectManager.h"

#include "game/Basics/Containers/ListPool.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Basics/Timers/TagTimer.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Cameras/CameraManager.h"

namespace Varnok {

ENGINE_REGISTER(EffectManagerMount, Engine::Component);

void EffectManager::Initialize(const Object& mount) {
    // A null mount is logged but stored all the same, so an earlier one doesn't stay in use.
    ms_Mount = mount;
    if (!mount) LogManager::Error("EffectManager mount is null!!!");
}

void EffectManager::Exit() {
    // The timers from Show go first, since their callbacks would park objects and revert them to
    // pools that are cleared below.
    TagTimer::ClearTimer(TagTimer::Effect);
    ms_EffectID.clear();
    ms_EffectName.clear();
    for (const auto& [resource, pool] : std::exchange(ms_Effects, {})) pool->Clear();
    ms_Mount = nullptr;
}

void EffectManager::RegisterEffect(int32_t effectID, const std::string& resName, const std::string& effectName) {
    // A new resource gets an empty entry here, which is filled before a number or name can point
    // to it. GetEffectPool relies on that: its at() would throw for a resource without an entry.
    if (Pool& pool = ms_Effects[resName]; !pool) {
        pool = Engine::Make<GameObjectPool>(resName + SystemConfig::TEMPLATE_EXTENSION, ms_Mount);
        LogManager::FormatDebug("EffectManager add a effect pool: {0}->( {1}, {2} )", resName, effectID,
                                EffectKey(effectName).Text());
    }
    // The first registration of a number wins, since emplace doesn't overwrite. After 5 with "a",
    // a call for 5 with "b" makes a pool for "b" but leaves 5 at "a". Names below follow the same
    // rule.
    if (!ms_EffectID.emplace(effectID, resName).second)
        LogManager::FormatWarning("EffectManager repeat to add effect: {0}", effectID);
    if (effectName.empty())
        LogManager::FormatWarning("EffectManager added a no name effect: {0}", effectID);
    else if (!ms_EffectName.emplace(effectName, resName).second)
        LogManager::FormatWarning("EffectManager repeat to add name effect: {0}( {1} )", effectID, effectName);
}

EffectManager::Pool EffectManager::GetEffectPool(const EffectKey& effect) {
    const auto byId = ms_EffectID.find(effect.ID);
    const auto byName = ms_EffectName.find(effect.Name);
    // Both tables have been searched, but only the one that fits the kind of key counts. An
    // unregistered key gives an empty Pool, which the callers have to check.
    if (effect.ByName) return byName == ms_EffectName.end() ? Pool() : ms_Effects.at(byName->second);
    return byId == ms_EffectID.end() ? Pool() : ms_Effects.at(byId->second);
}

// --- On entities

EffectManager::Object EffectManager::GetEffectMount(const IEffectEntity& entity, int32_t mountPos) {
    // The number comes from the caller as it is: 0, 1 and 2 match a case, and others fall out of
    // the switch to the warning.
    switch (static_cast<EffectNodeMode>(mountPos)) {
        case EffectNodeMode::Bottom: return entity.BottomMount();
        case EffectNodeMode::Middle: return entity.MiddleMount();
        case EffectNodeMode::Top: return entity.TopMount();
    }
    LogManager::FormatWarning("{0} effect mount pos {1} is invalid!", entity.EffectEntityName(), mountPos);
    return {};
}

// Arguments, pool and mount are checked in this order, so nothing is borrowed unless the effect
// can be hung up.
void EffectManager::ShowSingleEntityEffect(const IEffectEntity* entity, uint32_t showTime, const EffectKey& effect,
                                           int32_t mountPos) {
    if (!entity || showTime == 0 || !effect.IsValid())
        return LogManager::FormatError("Show single entity effect parameter is invalid: {0} time={1}",
                                       effect.Parameter(), showTime);
    const Pool pool = GetEffectPool(effect);
    if (!pool)
        return LogManager::FormatError("{0} show single entity effect {1} unregistered!", entity->EffectEntityName(),
                                       effect.Text());
    if (const Object mount = GetEffectMount(*entity, mountPos))
        Show(pool, {mount}, showTime);
    else
        LogManager::FormatError("{0} show single entity effect mount {1} is not exist.", entity->EffectEntityName(),
                                mountPos);
}

// One bad entity doesn't spoil the others: of four, one null and one without a mount, two still
// get the effect. The null one is passed over silently, the other leaves a line in the log.
void EffectManager::ShowMultiEntityEffect(const std::vector<const IEffectEntity*>& entities, uint32_t showTime,
                                          const EffectKey& effect, int32_t mountPos) {
    if (entities.empty() || showTime == 0 || !effect.IsValid())
        return LogManager::FormatError("Show multi entity effect parameter is invalid: {0} time={1}",
                                       effect.Parameter(), showTime);
    const Pool pool = GetEffectPool(effect);
    if (!pool) return LogManager::FormatError("Show multi entity effect {0} unregistered!", effect.Text());
    // The list is needed only until Show returns, since its timer keeps the pool and the objects
    // but not the mounts.
    const auto mounts = ListPool<Object>::Borrow();
    for (const IEffectEntity* entity : entities) {
        if (!entity) continue;
        if (const Object mount = GetEffectMount(*entity, mountPos))
            mounts->push_back(mount);
        else
            LogManager::FormatError("{0} show multi entity effect mount {1} is not exist.", entity->EffectEntityName(),
                                    mountPos);
    }
    if (!mounts->empty()) Show(pool, *mounts, showTime);
}

void EffectManager::Show(const Pool& pool, const std::vector<Object>& mounts, uint32_t showTime) {
    // Objects and mounts are matched by index, so Borrow has to return a list as long as asked,
    // with an empty entry where there is no object.
    const auto objects = pool->Borrow(static_cast<int32_t>(mounts.size()));
    for (size_t i = 0; i < mounts.size(); ++i) {
        if (!objects[i]) continue;
        objects[i]->SetParent(mounts[i].Get(), false);
        // A pooled object may still carry the turn and place of an earlier use. Set to zero after
        // the change of parent, they put it exactly on the mount.
        objects[i]->SetLocalAngles({});
        objects[i]->SetLocalPosition({});
        objects[i]->SetActive(true);
    }
    // One timer takes back the whole group. It is registered under the tag so that Exit can find
    // it.
    TagTimer::RegisterTag(TagTimer::Effect, TimerManager::AddTimer(showTime, [pool, objects] {
                              for (const Object& object : objects) Park(object);
                              pool->Revert(objects);
                          }));
}

// Hides the object and takes it off its entity; otherwise it would lie in the pool while still
// hanging on the entity's scene object. Objects destroyed meanwhile are skipped.
void EffectManager::Park(const Object& object) {
    if (!object) return;
    object->SetActive(false);
    object->SetParent(ms_Mount.Get(), false);
}

void EffectManager::HideEffect(const EffectKey& effect, const Object& object) {
    const std::string name = object ? object->Name() : "Null";
    if (!effect.IsValid() || !object)
        return LogManager::FormatError("Hide effect parameter is invalid: {0} obj={1}", effect.Parameter(), name);
    // Parked before the pool is looked up, so the object disappears from view even when the key is
    // unknown.
    Park(object);
    if (const Pool pool = GetEffectPool(effect))
        pool->Revert(object);
    else
        LogManager::FormatError("EffectManager hide a unregistered effect: {0} obj={1}", effect.Parameter(), name);
}

// --- Along a line

template <class T, class SetLinear>
void EffectManager::ShowLinear(const char* kind, const EffectKey& effect, float speed, const Arrived& arrived,
                               SetLinear&& setLinear) {
    if (!effect.IsValid() || speed <= 0)
        return LogManager::FormatError("Show linear {0} effect parameter is invalid: {1} speed={2}", kind,
                                       effect.Parameter(), speed);
    const Pool pool = GetEffectPool(effect);
    if (!pool) return LogManager::FormatError("Show linear {0} effect {1} unregistered!", kind, effect.Text());
    const Object object = pool->Borrow();
    if (!object) return;
    object->SetLocalAngles(CameraManager::MainEulerAngles());  // it faces the player
    // The callback runs after this method has returned, so it copies the key, the object and the
    // caller's callback. On arrival the caller is told first, while the object hasn't been hidden
    // yet, and then it goes back to the pool.
    setLinear(*object->GetOrAddComponent<T>(), [effect, object, arrived] {
        if (arrived) arrived();
        HideMoveEffect(effect, object);
    });
    // Switched on last, when the movement has its line and its callback.
    object->SetActive(true);
}

// The three public variants differ in the component and in the call that sets it up. Their lambda
// runs before ShowLinear returns, which is why it may refer to the parameters instead of copying
// them.
void EffectManager::ShowLinearConstantEffect(const EffectKey& effect, Vector3 origin, Vector3 target, float speed,
                                             float offset, const Arrived& arrived) {
    ShowLinear<LinearConstantEffect>("constant", effect, speed, arrived, [&](auto& move, Arrived hide) {
        move.SetLinear(origin, target, speed, std::move(hide), offset);
    });
}
void EffectManager::ShowLinearDecelerateEffect(const EffectKey& effect, Vector3 origin, Vector3 target, float speed,
                                               float offset, const Arrived& arrived) {
    ShowLinear<LinearDecelerateEffect>("decelerate", effect, speed, arrived, [&](auto& move, Arrived hide) {
        move.SetLinear(origin, target, speed, std::move(hide), offset);
    });
}
void EffectManager::ShowLinearAccelerateEffect(const EffectKey& effect, Vector3 origin, Vector3 target, float speed,
                                               float accelerate, float offset, const Arrived& arrived) {
    ShowLinear<LinearAccelerateEffect>("accelerate", effect, speed, arrived, [&](auto& move, Arrived hide) {
        move.SetLinear(origin, target, speed, accelerate, std::move(hide), offset);
    });
}

// Doesn't change the parent as Park does, because ShowLinear hasn't hung the object on anything.
// The pool is looked up by the key once more.
void EffectManager::HideMoveEffect(const EffectKey& effect, const Object& object) {
    if (!object) return LogManager::FormatError("Hide a null game object move effect: {0}", effect.Parameter());
    object->SetActive(false);
    if (const Pool pool = GetEffectPool(effect))
        pool->Revert(object);
    else
        LogManager::FormatError("Hide a unregistered move effect: {0} obj={1}", effect.Parameter(), object->Name());
}

}  // namespace Varnok
