/*
 * Shows pooled scene objects for a limited time and hands out the numbers by which they are asked
 * for. RegisterEffect makes one pool for a new name, and both forms of ShowEffect check their
 * arguments and meet in Show, which borrows an object, switches it on and leaves its return to a
 * timer. Initialize has to run before the first registration, since a pool is given ms_Mount as it
 * is at that moment.
 */
#include "game/World/Effects/EcsEffectManager.h"

#include "engine/Core/Class.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {
namespace {
ENGINE_REGISTER(InitEffectManager, Engine::Component);
}

void EcsEffectManager::Initialize(const Object& mount) {
    ms_Mount = mount;
    if (!mount) LogManager::Error("EcsEffectManager mount is null!!!");
}

void EcsEffectManager::Exit() {
    // Numbers start from 1 again after this, so those handed out earlier must not be used any
    // longer.
    ms_EffectIndexes.clear();
    for (const auto& pool : std::exchange(ms_Effects, {})) pool->Clear();
    ms_Mount = nullptr;
}

int32_t EcsEffectManager::RegisterEffect(const std::string& effectName) {
    if (effectName.empty()) return 0;
    // The number is worked out before the pool is pushed: with two pools present a new name gets
    // 3, and its pool lands at index 2.
    const auto [found, isNew] = ms_EffectIndexes.try_emplace(effectName, static_cast<int32_t>(ms_Effects.size() + 1));
    const int32_t id = found->second;
    if (!isNew) {
        ms_Effects[static_cast<size_t>(id - 1)]->Cache(1);
        return id;
    }
    ms_Effects.push_back(Engine::Make<GameObjectPool>(effectName + SystemConfig::TEMPLATE_EXTENSION, ms_Mount));
    LogManager::FormatDebug("EcsEffectManager add a effect pool: {0}->( {1} )", id, effectName);
    return id;
}

void EcsEffectManager::ShowEffect(int32_t effectID, int32_t showTime, const Callback& showCallback,
                                  const Callback& hideCallback) {
    if (effectID < 1 || showTime < 1)
        return LogManager::FormatError("Ecs show effect parameter is invalid: id={0} time={1}", effectID, showTime);
    Show({}, effectID, showTime, showCallback, hideCallback);
}

void EcsEffectManager::ShowEffect(const Object& mount, int32_t effectID, int32_t showTime, const Callback& showCallback,
                                  const Callback& hideCallback) {
    if (effectID < 1 || showTime < 1)
        return LogManager::FormatError("Ecs show mount effect parameter is invalid: id={0} time={1}", effectID,
                                       showTime);
    Show(mount, effectID, showTime, showCallback, hideCallback);
}

void EcsEffectManager::Show(const Object& mount, int32_t effectID, int32_t showTime, const Callback& showCallback,
                            const Callback& hideCallback) {
    // With three pools, number 4 ends here without a line in the log. Both callers have ruled out
    // numbers below 1, so the subtraction below can't wrap.
    if (static_cast<size_t>(effectID) > ms_Effects.size()) return;
    const auto pool = ms_Effects[static_cast<size_t>(effectID - 1)];
    const Object object = pool->Borrow();
    if (!object) return;
    if (mount) object->SetParent(mount.Get(), false);
    if (showCallback) showCallback(object);
    object->SetActive(true);
    // The timer holds the pool itself and not its number, so the way back doesn't depend on
    // ms_Effects.
    TimerManager::AddTimer(static_cast<uint32_t>(showTime), [pool, object, hideCallback, isMounted = bool(mount)] {
        // The object may have been destroyed in the meantime, for instance along with its mount.
        // Then hideCallback doesn't run and nothing goes back to the pool.
        if (!object) return;
        object->SetActive(false);
        if (hideCallback) hideCallback(object);
        if (isMounted) object->SetParent(ms_Mount.Get(), false);
        pool->Revert(object);
    });
}

}  // namespace Varnok
