#pragma once
// In reserve: for the panels of a citadel; the city of the game is Screens/City/.

#include <functional>

#include "engine/Core/Math.h"
#include "engine/Core/OrderedMap.h"
#include "game/World/LegacyUI/Panels/CitadelData.h"

// The player's city: what he has, who he is, what he has built, and his heroes. Whoever changes something here tells of
// it by the events of DatabaseEvent, SelfEvent and UIEvent; the panels of the citadel show it. All of it lasts for the
// session.
namespace Varnok {

// A limit of -1 is none.
class GameResDatabase {
public:
    using Element = ICitadelData::Resource;

    static void AddResource(const Element& element);
    static Element GetResource(int32_t id);  // -1 for one that he doesn't have
    // These four begin with none of it, and the limit of its table, when it is new.
    static void UpdateResourceNumber(int32_t id, int32_t number, bool ignoreLimit = false);
    static void UpdateResourceLimit(int32_t id, int32_t limit);
    static int32_t IncreaseResourceNumber(int32_t id, int32_t number, bool ignoreLimit = false);  // what was too much
    static void IncreaseResourceLimit(int32_t id, int32_t limit);
    static void ForEach(const std::function<void(const Element&)>& action);
    static void ForEachLimited(const std::function<void(const Element&)>& action);

private:
    static Element& Own(int32_t id);
};

class PlayerDatabase {
public:
    struct Element : ICitadelData::Player {
        int32_t popular = 0, popularLevel = 0;
    };

    static Element& GetSelf();
    static int32_t GetSelfID() { return GetSelf().uniqueID; }
    // A level once reached stays; popularity also falls.
    static void UpdateSelfExp(int32_t exp);
    static void IncreaseSelfExp(int32_t exp);
    static void UpdateSelfPopular(int32_t popular);
    static void IncreaseSelfPopular(int32_t popular);

private:
    static void RefreshSelfLevel();
    static void RefreshSelfPopularLevel();
};

class BuildingDatabase {
public:
    struct Element {
        int32_t uniqueID = -1, buildingID = -1, level = -1;
        Engine::Vector2Int gridPos{};
    };

    static void AddBuilding(const Element& element);
    static int32_t GetLastUniqueID();              // the highest so far
    static Element GetBuilding(int32_t uniqueID);  // -1 for none
    static int32_t GetBuildingNumber(int32_t buildingID);
    static int32_t GetBuildingHighestLevel(int32_t buildingID);  // -1 when there is none
    static void UpdateBuildingLevel(int32_t uniqueID, int32_t level);
    static void UpdateBuildingGridPos(int32_t uniqueID, Engine::Vector2Int gridPos);
    static void ForEach(const std::function<void(const Element&)>& action);
};

class HeroDatabase {
public:
    struct HeroInfo {
        int32_t heroID = 0, level = 0;
    };

    static bool AddHeroInfo(const HeroInfo& info);       // false when he is there already
    static const HeroInfo* GetHeroInfo(int32_t heroID);  // null when he isn't
};

class FormationDatabase {
public:
    struct HeroGridInfo {
        int32_t heroID = 0, gridX = 0, gridY = 0;
    };
    using Formation = std::vector<HeroGridInfo>;
    static constexpr int32_t MaxFormationCount = 5;

    static void SetDefaultFormationID(int32_t id);  // one of the five
    static int32_t GetDefaultFormationID();
    static void AdjustFormationInfo(int32_t id, const Formation& formation);
    static const Formation* GetFormationInfo(int32_t id);  // null before it is adjusted
};

struct CoreDatabase {
    // From then on events change the player's name, experience and formation, and the citadel shows what is here.
    static void Initialize();
    static void Exit();
};

}  // namespace Varnok
