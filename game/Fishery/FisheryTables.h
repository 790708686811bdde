/*
 * Declares the rows of the fishery's tables and the managers that load and hold them. Each manager
 * names its table through DataFilename and gets its storage from JsonAddressManager, or from
 * SceneRowsManager where rows are grouped by scene. AddData is overridden where a row has to be
 * mended, renamed, grouped or announced. Fields missing from an ENGINE_RECORD list, such as
 * impactInterval, aren't read with the row, and AddData has to fill them where they are needed.
 */
#pragma once

#include "game/Basics/Containers/SceneRows.h"
#include "game/Fishery/FisheryAttackInfoManager.h"
#include "game/World/Collision/HitSource.h"

// The tables of the fishery mode.
namespace Varnok {

// A match; row 0 counts.
struct ArenaData {
    int32_t id = 0, ratio = 0, repeatCount = 0;
    float additionRepeat = 0, additionLimit = 0, prepareTime = 0, readyTime = 0, matchTime = 0, taskDelayTime = 0,
          taskRefreshTime = 0, taskDurationTime = 0;
    // The map of items isn't listed, because the table holds it as one text in "freeItem" that
    // ArenaDataManager::AddData parses.
    ENGINE_RECORD(ArenaData, id, ratio, repeatCount, additionRepeat, additionLimit, prepareTime, readyTime, matchTime,
                  taskDelayTime, taskRefreshTime, taskDurationTime)

    Engine::OrderedMap<int32_t, int32_t> items;  // how often each free item may be used
};
class ArenaDataManager : public JsonAddressManager<ArenaDataManager, ArenaData> {
public:
    using Data = ArenaData;

protected:
    std::string DataFilename() const override { return "Arena"; }
    void AddData(int32_t id, const Engine::Json& row) override;
};

struct TaskRowData {
    int32_t taskID = 0, taskType = 0, taskValue = 0;
    // Here parameters is still the plain text of the table; nothing in this record splits it.
    std::string parameters, name, description;
    ENGINE_RECORD(TaskRowData, taskID, taskType, taskValue, parameters, name, description)
};
// Doesn't override AddData, as the columns have the names of the fields and need no mending.
class TaskDataManager : public JsonAddressManager<TaskDataManager, TaskRowData> {
public:
    using Data = TaskRowData;

protected:
    std::string DataFilename() const override { return "Tasks"; }
};

// --- Fish

ENGINE_ENUM(FishType, int32_t, Boid = 0, Small, Middle, Big, Boss, Special, BossTarget, Attack, Item)
ENGINE_ENUM(FishBehaviorType, int32_t, Default = 0, Perform, Special)

struct FishRowData {
    int32_t fishID = 0, fishValue = 0;
    FishType fishType = FishType::Boid;
    FishBehaviorType behaviorType = FishBehaviorType::Default;
    float radius = 0;
    std::string name;
    ENGINE_RECORD(FishRowData, fishID, fishValue, fishType, behaviorType, radius, name)
};
class FishDataManager : public JsonAddressManager<FishDataManager, FishRowData> {
public:
    using Data = FishRowData;
    // Public, while DataFilename is protected, so that other code can name the table without a
    // manager at hand.
    static constexpr const char* mc_Filename = "Fish";

protected:
    std::string DataFilename() const override { return mc_Filename; }
    // The shown name comes from the column "notes", the same one that the attack tables use for
    // theirs.
    void AddData(int32_t id, const Engine::Json& row) override { Add(id, Read(id, row, {{"name", "notes"}})); }
};

// Which fish a scene needs.
struct FishAtlas {
    // The row's own key is atlasID; classifyID is the fish, and several rows may name the same
    // one.
    int32_t atlasID = 0, sceneID = 0, classifyID = 0;
    ENGINE_RECORD(FishAtlas, atlasID, sceneID, classifyID)
};
// Holds the rows of one scene by atlasID and, beside them, a plain list of the fish they name, so
// that a caller who needs only the fish doesn't go through the rows.
class SceneFishAtlas : public SceneRows<FishAtlas> {
public:
    using SceneRows::SceneRows;
    void AddAtlas(const FishAtlas& atlas);
    const FishAtlas* GetAtlas(int32_t atlasID) const { return Get(atlasID); }
    // In the order in which the rows were added. A fish named by two atlas rows is in it twice.
    const std::vector<int32_t>& GetClassify() const { return m_Classify; }

private:
    std::vector<int32_t> m_Classify;
};
class FishAtlasManager : public SceneRowsManager<FishAtlasManager, SceneFishAtlas> {
public:
    static constexpr const char* mc_Filename = "FishAtlas";

protected:
    std::string DataFilename() const override { return mc_Filename; }
    // Passes the row on to the SceneFishAtlas of its scene, whose AddAtlas also extends the list
    // of fish.
    void AddData(int32_t id, const Engine::Json& row) override;
};

// --- What hits the fish. Rows with the same id are equal; Null is the row that isn't there.

// How many hits an attack makes.
struct ImpactLimits {
    // These are the table's numbers as they stand; of the limits, MendLimits changes only
    // hitLimit.
    int32_t onceValid = 0, maxValid = 0, validLimit = 0;
    int32_t hitLimit = 0;  // at least validLimit
    int32_t impactCount = 0;
    int32_t impactInterval = 0;  // milliseconds; seconds in the table
};

ENGINE_ENUM(SpecialBehaviorElementMode, int32_t, Remove = 0, Keep, Die, Variant)
struct SpecialBehavior : ImpactLimits {
    int32_t behaviorID = 0;
    SpecialBehaviorElementMode elementMode = SpecialBehaviorElementMode::Remove;
    float duration = 0;
    // An effectName that the table gives as "null" is stored empty, so test for empty and not for
    // the word.
    std::string effectName, behaviorName, extra;
    // Leaves out impactInterval: the table has it in seconds, and MendLimits converts it. Listing
    // it here would mix the two units.
    ENGINE_RECORD(SpecialBehavior, behaviorID, elementMode, onceValid, maxValid, validLimit, hitLimit, impactCount,
                  duration, effectName, behaviorName, extra)
};
class SpecialBehaviorManager : public JsonAddressManager<SpecialBehaviorManager, SpecialBehavior> {
protected:
    std::string DataFilename() const override { return "SpecialBehavior"; }
    // Mends the limits and the effect's name before the row is stored, since the stored copy is
    // what others get.
    void AddData(int32_t id, const Engine::Json& row) override;
};

ENGINE_ENUM(BossBehaviorMode, int32_t, None = 0, Timeline)
struct BossBehaviorParameter {
    // The default of -1 is also the id of Null, so no real row may use it.
    int32_t bossID = -1;
    bool await = false;
    BossBehaviorMode behaviorMode = BossBehaviorMode::None;
    // Repeats three fields of ImpactLimits without deriving from it, so AddData has to keep
    // hitLimit at or above validLimit by itself.
    int32_t maxValid = 0, validLimit = 0, hitLimit = 0, award = 0, minAward = 0;
    float probAward = 0, duration = 0, variant = 0, latency = 0;
    ENGINE_RECORD(BossBehaviorParameter, bossID, await, behaviorMode, maxValid, validLimit, hitLimit, award, minAward,
                  probAward, duration, variant, latency)

    static const BossBehaviorParameter Null;
    // Awards and times don't count. Comparing with Null therefore asks just whether bossID is -1.
    bool operator==(const BossBehaviorParameter& other) const { return bossID == other.bossID; }
};
class BossBehaviorParameterManager : public JsonAddressManager<BossBehaviorParameterManager, BossBehaviorParameter> {
protected:
    std::string DataFilename() const override { return "BossBehavior"; }
    void AddData(int32_t id, const Engine::Json& row) override;
};

ENGINE_ENUM(BuffType, int32_t, None = 0)
ENGINE_ENUM(BuffTarget, int32_t, None = 0, Player, Weapon, Fish)
ENGINE_ENUM(BuffOverlay, int32_t, None = 0, StackedLayer, StackedTime, ResetTime)
ENGINE_ENUM(BuffEffectMode, int32_t, Once = 0, Loop)
ENGINE_ENUM(BuffStopMode, int32_t, All = 0, Monolayer)
struct BuffParameter {
    // As with bosses, -1 stands for no buff and is what a comparison with Null tests.
    int32_t buffID = -1;
    BuffType buffType = BuffType::None;
    BuffTarget target = BuffTarget::None;
    BuffOverlay overlay = BuffOverlay::None;
    BuffEffectMode effectMode = BuffEffectMode::Once;
    BuffStopMode stopMode = BuffStopMode::All;
    int32_t callbackID = 0, layerLimit = 0;
    float effectValue = 0, duration = 0, interval = 0;
    // Two of these have other names in the table: buffType is its "type" and interval its
    // "loopInterval". BuffParameterManager::AddData maps them, so a renamed field must be changed
    // there too.
    ENGINE_RECORD(BuffParameter, buffID, buffType, target, overlay, effectMode, stopMode, callbackID, layerLimit,
                  effectValue, duration, interval)

    static const BuffParameter Null;
    bool operator==(const BuffParameter& other) const { return buffID == other.buffID; }
};
class BuffParameterManager : public JsonAddressManager<BuffParameterManager, BuffParameter> {
protected:
    std::string DataFilename() const override { return "BuffBehavior"; }
    void AddData(int32_t id, const Engine::Json& row) override;
};

// --- Items

ENGINE_ENUM(ItemType, int32_t, None = 0, State, Weapon)
ENGINE_ENUM(ItemClassify, int32_t, None = 0, Item, Skill)
ENGINE_ENUM(ItemUsageMode, int32_t, None = 0, Socket, Seat)
ENGINE_ENUM(ItemTargetMode, int32_t, None = 0, Self, Opponent, Seat)
ENGINE_ENUM(ItemBehaviorMode, int32_t, None = 0, AttackStatic, AttackDynamic, WeaponAccelerate, WeaponDecelerate,
            WeaponRepair, WeaponClone, SummonWeapon, SummonFish, LockingFish, ChangeFishState)
struct ItemBehaviorParameter : ImpactLimits {
    int32_t itemID = -1;
    // The default of 0 already counts as offered; it takes a negative number, such as -1, to keep
    // an item out of the choice.
    int32_t siteID = 0;  // offered for choice from 0 up
    ItemType itemType = ItemType::None;
    ItemClassify itemClassify = ItemClassify::None;
    ItemUsageMode usageMode = ItemUsageMode::None;
    ItemTargetMode targetMode = ItemTargetMode::None;
    ItemBehaviorMode behaviorMode = ItemBehaviorMode::None;
    int32_t impactState = 0, impactHP = 0, expend = 0;
    float duration = 0, cd = 0;
    // Of the inherited fields onceValid and impactInterval aren't listed. The first keeps its 0,
    // and MendLimits sets the second.
    ENGINE_RECORD(ItemBehaviorParameter, itemID, siteID, itemType, itemClassify, usageMode, targetMode, behaviorMode,
                  maxValid, validLimit, hitLimit, impactCount, impactState, impactHP, expend, duration, cd)

    static const ItemBehaviorParameter Null;
    bool operator==(const ItemBehaviorParameter& other) const { return itemID == other.itemID; }
};
// Keeps two maps under the same item id: the rows in the base and the names of the effects in
// m_Elements. AddData fills both, so code that adds or drops items has to treat them together.
class ItemDataManager : public JsonAddressManager<ItemDataManager, ItemBehaviorParameter> {
public:
    static constexpr const char* mc_Filename = "ItemBehavior";
    // Templates; empty for none.
    struct FxElement {
        // An element always has the id it is stored under; -1 is only the default.
        int32_t itemID = -1;
        std::string self;     // only its user sees it
        std::string general;  // carries the element that acts
    };

    // The test for null comes first, so an unknown id gives false. A known item at site 0 gives
    // true, one at site -1 false.
    bool ExistShowItem(int32_t itemID) const { return GetData(itemID) && GetData(itemID)->siteID >= 0; }
    template <class F>
    void ForEachShow(F&& func) const {
        ForEach([&](int32_t id, const ItemBehaviorParameter& item) {
            // Of items at the sites 0, -1 and 2, the first and the third reach func. Nothing here
            // sorts them by site, so a caller that needs that order has to make it.
            if (item.siteID >= 0 && item.itemID != -1) func(id, item);
        });
    }
    // Null, after a line in the log, when there is no such item.
    const FxElement* GetEffectData(int32_t itemID) const;

protected:
    std::string DataFilename() const override { return mc_Filename; }
    void AddData(int32_t id, const Engine::Json& row) override;
    // The base doesn't know m_Elements. Without this the effects of the former session would
    // outlast their items.
    void ExitImpl() override { m_Elements.clear(); }

private:
    Engine::OrderedMap<int32_t, FxElement> m_Elements;
};

struct ItemUIData {
    // Only the texts of an item are here; how it acts is in ItemBehaviorParameter.
    int32_t itemID = 0;
    std::string itemName, itemInfo;
    ENGINE_RECORD(ItemUIData, itemID, itemName, itemInfo)
};
class ItemUIManager : public JsonAddressManager<ItemUIManager, ItemUIData> {
public:
    using Data = ItemUIData;
    static constexpr const char* mc_Filename = "Item";

protected:
    std::string DataFilename() const override { return mc_Filename; }
    void AddData(int32_t id, const Engine::Json& row) override {
        // In the table the columns are plainly "name" and "info"; the pairs lead them to the
        // longer field names.
        Add(id, Read(id, row, {{"itemName", "name"}, {"itemInfo", "info"}}));
    }
};

// --- Weapons

struct WeaponParameter {
    int32_t weaponID = 0;
    // Negative keeps a weapon out of the list. As with items, the default of 0 shows it.
    int32_t siteID = 0;  // in the list of weapons from 0 up
    float acceleration = 0, deceleration = 0;
    ENGINE_RECORD(WeaponParameter, weaponID, siteID, acceleration, deceleration)
};
class WeaponParameterManager : public JsonAddressManager<WeaponParameterManager, WeaponParameter> {
public:
    // False for an unknown weapon as well as for a hidden one, so it can't tell the two apart.
    bool ExistShow(int32_t weaponID) const { return GetData(weaponID) && GetData(weaponID)->siteID >= 0; }
    template <class F>
    void ForEachShow(F&& func) const {
        ForEach([&](int32_t id, const WeaponParameter& weapon) {
            // Unlike the loop over items this tests the site alone; there is no weaponID that
            // marks an empty row.
            if (weapon.siteID >= 0) func(id, weapon);
        });
    }

protected:
    std::string DataFilename() const override { return "Weapon"; }
    // Weapons aren't announced to FisheryAttackInfoManager, whose InfoType has no kind for them.
    // What is announced is the attack unit.
    void AddData(int32_t id, const Engine::Json& row) override { Add(id, Read(id, row), "weapon"); }
};

struct AttackUnitParameter : ImpactLimits {
    int32_t unitID = 0, pierce = 0;
    OnceMode onceMode = OnceMode::Average;
    int32_t expend = 0;
    float distance = 0;
    // Here too impactInterval is missing, because MendLimits fills it in milliseconds.
    ENGINE_RECORD(AttackUnitParameter, unitID, pierce, onceMode, onceValid, maxValid, validLimit, hitLimit, impactCount,
                  expend, distance)
};
class AttackUnitParameterManager : public JsonAddressManager<AttackUnitParameterManager, AttackUnitParameter> {
protected:
    std::string DataFilename() const override { return "AttackUnit"; }
    // Mends the limits, stores the unit and announces it as InfoType::AttackUnit. Without the
    // announcement ShowInfo would skip its hits.
    void AddData(int32_t id, const Engine::Json& row) override;
};

// The stakes of a scene.
struct WeaponRatio {
    // The key within the scene is ratioID and not ratioValue, so look a stake up by its id.
    int32_t ratioID = 0, sceneID = 0, ratioValue = 0, uiLevel = 0;
    float uiHeight = 0;
    ENGINE_RECORD(WeaponRatio, ratioID, sceneID, ratioValue, uiLevel, uiHeight)
};
// The rows of one scene by ratioID. It needs no list beside them, unlike SceneFishAtlas.
class SceneRatio : public SceneRows<WeaponRatio> {
public:
    using SceneRows::SceneRows;
    void AddRatio(const WeaponRatio& ratio);
    const WeaponRatio* GetRatio(int32_t ratioID) const { return Get(ratioID); }
};
class WeaponRatioManager : public SceneRowsManager<WeaponRatioManager, SceneRatio> {
protected:
    std::string DataFilename() const override { return "WeaponRatio"; }
    // Sends the row to the SceneRatio of its scene by way of AddRatio, which logs a ratioID that
    // the scene already has.
    void AddData(int32_t id, const Engine::Json& row) override;
};

}  // namespace Varnok
