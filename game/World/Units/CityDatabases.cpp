/*
 * Keeps the player's own state in memory: resources, profile, buildings, heroes and formations.
 * The databases are static functions over shared session stores. Resource changes go through Own,
 * which creates a missing entry, and then trigger events; experience and popularity go through a
 * refresh that derives the level and tells listeners when it changes. CoreDatabase::Initialize
 * publishes a reading view as ICitadelData::Current and connects the event listeners, and Exit
 * undoes both.
 */
#include "game/World/Units/CityDatabases.h"

#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Settings/DataManagers.h"
#include "game/Framework/Data/Lifetime.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Units/UnitTables.h"

namespace Varnok {
namespace {

using Resource = GameResDatabase::Element;
using Building = BuildingDatabase::Element;

constexpr Event<int32_t> LevelUpgrade{Events::SelfEvent::LevelUpgrade},
    PopularUpgrade{Events::SelfEvent::PopularUpgrade}, PopularDowngrade{Events::SelfEvent::PopularDowngrade};
constexpr Event<std::string> ChangePlayerName{Events::DatabaseEvent::ChangePlayerName};
constexpr Event<int32_t> AdjustDefaultFormation{Events::DatabaseEvent::AdjustDefaultFormation},
    AddPlayerExp{Events::DatabaseEvent::AddPlayerExp};

Engine::OrderedMap<int32_t, Resource>& s_resources = PerSession();
PlayerDatabase::Element& s_self = PerSession();
Engine::OrderedMap<int32_t, Building>& s_buildings = PerSession();
Engine::OrderedMap<int32_t, HeroDatabase::HeroInfo>& s_heroes = PerSession();
Engine::OrderedMap<int32_t, FormationDatabase::Formation>& s_formations = PerSession();
int32_t& s_defaultFormation = PerSession();

// A limit of -1 means none. With a limit of 100, 150 becomes 100, unless ignoreLimit is set.
int32_t Limited(const Resource& resource, int32_t number, bool ignoreLimit) {
    return ignoreLimit || resource.limit == -1 ? number : std::min(number, resource.limit);
}
// Triggers the event after each update, even if the number came out the same.
void TellNumber(const Resource& resource) {
    LogManager::FormatDebug("GameRes {0} update number: {1} <-> {2}", resource.id, resource.number, resource.limit);
    EventDispatcher::TriggerEvent(Events::DatabaseEvent::ChangeResourceNumber, resource.id, resource.number);
}

// Hands out copies, so whoever reads through ICitadelData can't change the stores.
class City final : public ICitadelData {
    std::optional<Player> GetSelf() const override {
        // Until a positive uniqueID is set there is no player to show.
        return s_self.uniqueID > 0 ? std::optional<Player>(s_self) : std::nullopt;
    }
    std::optional<Resource> GetResource(int32_t id) const override {
        const Resource* resource = s_resources.Find(id);
        return resource ? std::optional(*resource) : std::nullopt;
    }
    std::vector<Resource> LimitedResources() const override {
        std::vector<Resource> limited;
        GameResDatabase::ForEachLimited([&](const Resource& resource) { limited.push_back(resource); });
        return limited;
    }
};

void TakeName(const std::string& name) {
    if (!name.empty()) s_self.name = name;
}

}  // namespace

// --- What he has

Resource& GameResDatabase::Own(int32_t id) {
    // Add has to leave an existing entry alone, because this runs before each change and would
    // otherwise set the number back to 0. The panel is refreshed only when an entry is new.
    if (s_resources.Add(id, {id, 0, CoreResDataManager::Instance().GetBaseLimit(id)}))
        EventDispatcher::TriggerEvent(Events::UIEvent::RefreshGameResPanel);
    return s_resources[id];
}

void GameResDatabase::AddResource(const Element& element) {
    if (!s_resources.Add(element.id, element))
        LogManager::FormatError("GameResDatabase repeat to add resource: {0}", element.id);
}

// Unlike Own, this creates nothing: an unknown id gives a default Element.
Resource GameResDatabase::GetResource(int32_t id) {
    const Element* resource = s_resources.Find(id);
    return resource ? *resource : Element();
}

// Sets the number outright, where IncreaseResourceNumber adds to it. Negative numbers are ignored,
// and don't create an entry either.
void GameResDatabase::UpdateResourceNumber(int32_t id, int32_t number, bool ignoreLimit) {
    if (number < 0) return;
    Element& resource = Own(id);
    resource.number = Limited(resource, number, ignoreLimit);
    TellNumber(resource);
}

void GameResDatabase::UpdateResourceLimit(int32_t id, int32_t limit) {
    // The number isn't cut when the limit falls below it. That happens at the next update or
    // increase that respects the limit.
    Own(id).limit = limit;
    EventDispatcher::TriggerEvent(Events::DatabaseEvent::ChangeResourceLimit, id, limit);
}

// Returns what didn't fit: 90 plus 30 under a limit of 100 stores 100 and returns 20. Taking away
// more than there is stops at 0 and returns 0, so the caller has to check beforehand whether there
// is enough.
int32_t GameResDatabase::IncreaseResourceNumber(int32_t id, int32_t number, bool ignoreLimit) {
    Element& resource = Own(id);
    // Added in 64 bits, since two large int32_t values could overflow before the clamp.
    const int64_t sum = int64_t(resource.number) + number;
    const auto wanted = static_cast<int32_t>(std::clamp<int64_t>(sum, 0, INT32_MAX));
    // Who has more than the limit already doesn't lose it by giving some away.
    resource.number = Limited(resource, wanted, ignoreLimit || number <= 0);
    TellNumber(resource);
    return wanted - resource.number;
}

void GameResDatabase::IncreaseResourceLimit(int32_t id, int32_t limit) {
    if (limit >= 1) UpdateResourceLimit(id, Own(id).limit + limit);
}

void GameResDatabase::ForEach(const std::function<void(const Element&)>& action) {
    // The entry with id -1 is passed over, here and in whatever builds on this.
    for (const auto& [id, resource] : s_resources)
        if (id != -1 && action) action(resource);
}

void GameResDatabase::ForEachLimited(const std::function<void(const Element&)>& action) {
    ForEach([&](const Element& resource) {
        // Takes limits of 0 and above, so resources without a limit are left out. The action is
        // tested here because the lambda given to ForEach is never empty itself.
        if (resource.limit >= 0 && action) action(resource);
    });
}

// --- Who he is

PlayerDatabase::Element& PlayerDatabase::GetSelf() {
    // A reference to the store itself: writing through it refreshes no level and triggers no
    // event.
    return s_self;
}

// Takes the new total, not a gain. Zero and below are ignored.
void PlayerDatabase::UpdateSelfExp(int32_t exp) {
    if (exp <= 0) return;
    s_self.exp = exp;
    RefreshSelfLevel();
}
void PlayerDatabase::IncreaseSelfExp(int32_t exp) {
    if (exp > 0) UpdateSelfExp(s_self.exp + exp);
}
void PlayerDatabase::UpdateSelfPopular(int32_t popular) {
    // Zero is accepted here, unlike with experience.
    if (popular < 0) return;
    s_self.popular = popular;
    RefreshSelfPopularLevel();
}
// A negative amount takes popularity away, and the popular level can fall with it.
void PlayerDatabase::IncreaseSelfPopular(int32_t popular) {
    if (popular == 0) return;
    s_self.popular += popular;
    RefreshSelfPopularLevel();
}

void PlayerDatabase::RefreshSelfLevel() {
    const int32_t level = PlayerDataManager::Instance().GetExpLevel(s_self.exp);
    // This level only rises. A smaller total of experience leaves it as it is.
    if (level <= s_self.level) return;
    // Stored before the events, so listeners that read the player see the new level. A jump from 3
    // to 6 triggers LevelUpgrade once, with 6.
    s_self.level = level;
    EventDispatcher::TriggerEvent(LevelUpgrade, level);
    EventDispatcher::TriggerEvent(Events::UIEvent::RefreshPlayerPanel, s_self.uniqueID);
}

void PlayerDatabase::RefreshSelfPopularLevel() {
    const int32_t level = PlayerDataManager::Instance().GetPopularLevel(s_self.popular);
    // The exchange keeps the old level for the comparison, which decides between upgrade and
    // downgrade. Here the level follows in both directions.
    const int32_t before = std::exchange(s_self.popularLevel, level);
    if (level == before) return;
    EventDispatcher::TriggerEvent(level > before ? PopularUpgrade : PopularDowngrade, level);
    EventDispatcher::TriggerEvent(Events::UIEvent::RefreshPlayerPanel, s_self.uniqueID);
}

// --- What he has built

void BuildingDatabase::AddBuilding(const Element& element) {
    // Both IDs must be positive, which lets GetLastUniqueID use 0 for an empty store.
    if (element.uniqueID <= 0 || element.buildingID <= 0)
        return LogManager::FormatError("BuildingDatabase add number is invalid: {0} -> {1}", element.buildingID,
                                       element.uniqueID);
    if (!s_buildings.Add(element.uniqueID, element))
        LogManager::FormatError("BuildingDatabase repeat to add building: {0}", element.uniqueID);
}

int32_t BuildingDatabase::GetLastUniqueID() {
    int32_t last = 0;
    for (const auto& [id, building] : s_buildings) last = std::max(last, id);
    return last;
}

Building BuildingDatabase::GetBuilding(int32_t uniqueID) {
    const Element* building = s_buildings.Find(uniqueID);
    return building ? *building : Element();
}

int32_t BuildingDatabase::GetBuildingNumber(int32_t buildingID) {
    int32_t number = 0;
    // The comparison counts as 1 or 0.
    for (const auto& [id, building] : s_buildings) number += building.buildingID == buildingID;
    return number;
}

int32_t BuildingDatabase::GetBuildingHighestLevel(int32_t buildingID) {
    // Stays -1 if there is no such building, so that differs from one at level 0.
    int32_t highest = -1;
    for (const auto& [id, building] : s_buildings)
        if (building.buildingID == buildingID) highest = std::max(highest, building.level);
    return highest;
}

// An unknown uniqueID is ignored. Neither this nor UpdateBuildingGridPos triggers an event, so the
// caller has to refresh what shows the building.
void BuildingDatabase::UpdateBuildingLevel(int32_t uniqueID, int32_t level) {
    if (Element* building = s_buildings.Find(uniqueID)) building->level = level;
}
void BuildingDatabase::UpdateBuildingGridPos(int32_t uniqueID, Engine::Vector2Int gridPos) {
    if (Element* building = s_buildings.Find(uniqueID)) building->gridPos = gridPos;
}
void BuildingDatabase::ForEach(const std::function<void(const Element&)>& action) {
    if (!action) return;
    for (const auto& [id, building] : s_buildings) action(building);
}

// --- His heroes

bool HeroDatabase::AddHeroInfo(const HeroInfo& info) {
    if (s_heroes.Add(info.heroID, info)) return true;
    LogManager::FormatError("Hero info add repeat: id={0} level={1}", info.heroID, info.level);
    return false;
}
const HeroDatabase::HeroInfo* HeroDatabase::GetHeroInfo(int32_t heroID) {
    // Points into the store rather than at a copy, and is null for an unknown hero.
    return s_heroes.Find(heroID);
}

void FormationDatabase::SetDefaultFormationID(int32_t id) {
    // Valid ids run from 0 to MaxFormationCount - 1; any other leaves the default as it was.
    if (id >= 0 && id < MaxFormationCount) s_defaultFormation = id;
}
int32_t FormationDatabase::GetDefaultFormationID() {
    return s_defaultFormation;
}
void FormationDatabase::AdjustFormationInfo(int32_t id, const Formation& formation) {
    // Replaces the whole formation. An empty one is ignored, so this can't be used to clear a
    // place.
    if (id >= 0 && id < MaxFormationCount && !formation.empty()) s_formations[id] = formation;
}
const FormationDatabase::Formation* FormationDatabase::GetFormationInfo(int32_t id) {
    return s_formations.Find(id);
}

void CoreDatabase::Initialize() {
    // Static, so the pointer in Current stays valid after this function returns.
    static const City city;
    ICitadelData::Current = &city;
    EventDispatcher::AddEventListener(ChangePlayerName, &TakeName);
    EventDispatcher::AddEventListener(AdjustDefaultFormation, &FormationDatabase::SetDefaultFormationID);
    EventDispatcher::AddEventListener(AddPlayerExp, &PlayerDatabase::IncreaseSelfExp);
}

// Takes away the same pairs of event and function that Initialize added. A listener added there
// needs its counterpart here. The stores themselves aren't emptied by this.
void CoreDatabase::Exit() {
    ICitadelData::Current = nullptr;
    EventDispatcher::RemoveEventListener(ChangePlayerName, &TakeName);
    EventDispatcher::RemoveEventListener(AdjustDefaultFormation, &FormationDatabase::SetDefaultFormationID);
    EventDispatcher::RemoveEventListener(AddPlayerExp, &PlayerDatabase::IncreaseSelfExp);
}

}  // namespace Varnok
