/*
 * Gathers the units that a scene's component carries into two maps by id, and answers lookups from
 * them. The maps belong to the file and not to a component: Awake moves the units in, and
 * OnDestroy empties both maps whole. Before that it calls FightManager::Exit, so that no fight
 * goes on without its data.
 */
#include "game/Fishery/Fights/FightData.h"

#include "engine/Core/OrderedMap.h"
#include "game/Fishery/Fights/FightManager.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

ENGINE_REGISTER(FightDataManager, Engine::Component);

namespace {

Engine::OrderedMap<int32_t, BehaviorUnit> s_units;
Engine::OrderedMap<int32_t, FightUnit> s_fights;

template <class T>
void Fill(Engine::OrderedMap<int32_t, T>& all, std::vector<T>& units, const std::string& object, const char* kind) {
    // Counted before the exchange below empties the vector. The log sets it beside the size of the
    // whole map: three units, two of them with the same id, give count=2 expect=3.
    const size_t expected = units.size();
    for (T& unit : std::exchange(units, {}))
        if (const int32_t id = unit.id; !all.Add(id, std::move(unit)))
            LogManager::FormatError("Obj {0} fill a duplicate {1} unit: {2}", object, kind, id);
    if (expected > 0)
        LogManager::FormatDebug("{0} fill {1} units complete: count={2} expect={3}", object, kind, all.size(),
                                expected);
}

template <class T>
const T* Get(const Engine::OrderedMap<int32_t, T>& all, int32_t id, const char* kind) {
    // The pointer leads into the map and is good until OnDestroy clears it. Whoever waits in
    // between needs a copy, as FightManager::Fighting makes.
    const T* found = all.Find(id);
    if (!found) LogManager::FormatError("FightDataManager get a nonexistent {0} unit: {1}", kind, id);
    return found;
}

}  // namespace

std::string UIUnit::FindEffectName(int32_t id) const {
    return id == 1 ? oneName : id == 2 ? twoName : id == 3 ? threeName : std::string();
}

// With noneTime 3000, oneTime 500 and threeTime 800, the parts 1 and 3 give 4300. An id outside 1
// to 3 adds nothing, and one that is listed twice counts twice.
int32_t FightUnit::GetPerformTime(const std::vector<int32_t>& depends) const {
    int32_t time = perform.noneTime;
    for (const int32_t id : depends)
        time += id == 1 ? perform.oneTime : id == 2 ? perform.twoTime : id == 3 ? perform.threeTime : 0;
    return time;
}

void FightDataManager::Awake() {
    Fill(s_units, m_Units, Name(), "behavior");
    Fill(s_fights, m_Fights, Name(), "fight");
}
void FightDataManager::OnDestroy() {
    FightManager::Exit();
    s_units.clear();
    s_fights.clear();
}

const BehaviorUnit* FightDataManager::GetBehaviorUnit(int32_t id) {
    return Get(s_units, id, "behavior");
}
const FightUnit* FightDataManager::GetFightUnit(int32_t id) {
    return Get(s_fights, id, "fight");
}

}  // namespace Varnok
