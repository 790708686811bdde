#pragma once

#include <memory>

#include "game/Basics/Events/Events.h"
#include "game/Fishery/FisheryTables.h"

// Who plays a match of the fishery, and what he has. Main thread only.
namespace Varnok {

// Somebody at a seat. The player at this machine has a number like all others, but to the server, and in all that is
// shot, he is 0; both mean him. Below 0 is nobody.
class SeatTag {
public:
    constexpr SeatTag(int32_t either = -1) : m_tag(either) {}
    static constexpr SeatTag Self() { return 0; }

    int32_t Wire() const { return IsSelf() ? 0 : m_tag; }  // as messages say it
    int32_t Own() const;                                   // his real number
    bool IsSelf() const;
    bool IsValid() const { return Own() >= 0; }
    bool operator==(SeatTag other) const { return Own() == other.Own(); }

private:
    int32_t m_tag;
};

struct WeaponData {
    int32_t weaponID = -1, skinID = -1, verifyID = -1, starLevel = 1, exp = -1;

    void Reset() { *this = {.exp = exp}; }
    bool IsChange(int32_t weapon, int32_t star, int32_t skin) const {
        return weaponID != weapon || starLevel != star || skinID != skin;
    }
    void Log() const;
};

// The items at hand, and how many charges there are of each.
class ItemData {
public:
    static constexpr int32_t mc_SlotLength = 3;

    void Reset() { *this = {}; }
    void AddItemChip(int32_t itemID, int32_t chips) { m_ItemChips[itemID] = chips; }
    int32_t GetItemChip(int32_t itemID) const {
        const int32_t* chips = m_ItemChips.Find(itemID);
        return chips ? *chips : 0;
    }
    bool IsSlotItem(int32_t itemID, int32_t& slot) const;
    // An item that nobody may choose empties the slot.
    void SetSlotItem(int32_t slot, int32_t itemID);
    int32_t GetSlotItem(int32_t slot) const;  // -1 when it is empty
    const std::vector<int32_t>& GetSlotItems() const { return m_SlotItems; }

private:
    std::vector<int32_t> m_SlotItems = std::vector<int32_t>(mc_SlotLength, -1);
    Engine::OrderedMap<int32_t, int32_t> m_ItemChips;
};

class PlayerPersonalData {
public:
    // They are joined by |.
    ENGINE_NESTED_ENUM(UIState, int32_t, None = 0, AutoAttack = 2)
    ENGINE_NESTED_ENUM(WeaponState, int32_t, None = 0, Pause = 2, AutoAttack = 4, LockTarget = 8, UnderControl = 16,
                       Accelerate = 32, Decelerate = 64)

    explicit PlayerPersonalData(int32_t id = -1) : playerID(id) {}

    void ResetWeaponState() { m_weaponStates = 0; }
    void ResetUIState() { m_uiStates = 0; }
    void ResetState() { m_weaponStates = m_uiStates = 0; }
    bool IsWeaponState(WeaponState state) const { return m_weaponStates & int32_t(state); }
    bool IsUIState(UIState state) const { return m_uiStates & int32_t(state); }
    // These tell of it: switching on always does, switching off only when it was on.
    void WeaponStateOn(WeaponState state);
    void WeaponStateOff(WeaponState state);
    void UIStateOn(UIState state) { m_uiStates |= int32_t(state); }
    void UIStateOff(UIState state) { m_uiStates &= ~int32_t(state); }
    void DataChanged() const;

    int32_t playerID = -1;  // the number of his tag
    int32_t seatID = -1;    // 1 to 3
    int32_t headID = -1, headFrameID = -1, loyalty = -1, loyaltyExp = -1, achievement = -1;
    int32_t limitHP = -1, currentHP = -1, currentLevel = -1;
    int32_t currentMultiple = -1;  // his stake
    int32_t currentFindMode = -1;  // how he looks for targets
    int64_t currentExp = -1, currentGold = -1, currentDiamond = -1, currentCurrency = -1;
    WeaponData currentWeapon;
    ItemData currentItem;
    std::string name, headUrl;

private:
    int32_t m_uiStates = 0, m_weaponStates = 0;
};

class GlobalPlayerData {
public:
    using Player = std::shared_ptr<PlayerPersonalData>;

    static bool IsValidTag(SeatTag tag) { return tag.IsValid(); }
    static bool IsSelf(SeatTag tag) { return tag.IsSelf(); }
    static int32_t PackTag(SeatTag tag) { return tag.Wire(); }
    static int32_t ParseTag(SeatTag tag) { return tag.Own(); }
    static int32_t GetSelfTag();

    static void RegisterSelf(int32_t tag);
    static void RegisterPlayer(SeatTag tag, const Player& data);
    static void UnregisterPlayer(SeatTag tag);
    static void UnregisterPlayerBySeatID(int32_t seatID, bool ignoreSelf);

    static Player FindPlayer(int32_t seatID);  // null when nobody sits there
    static SeatTag FindTag(int32_t seatID);
    // Somebody new is entered here. Null for nobody.
    static Player GetPlayer(SeatTag tag);
    static Player GetSelf();  // null, and an error in the log, before RegisterSelf
    static std::vector<Player> GetOpponents();
    static void ClearOpponents();
};

// The weapons that the player owns.
class GlobalWeaponData {
public:
    struct Data {
        bool lockTag = false;
        int32_t weaponID = 0, skinID = 0, exp = 0;
    };

    static void Exit();  // the current one stays
    static void SetCurrentWeapon(int32_t id);
    static int32_t GetCurrentWeapon();
    static void AddWeapon(int32_t id, const Data& data);
    static void RemoveWeapon(int32_t id);
    static Data GetWeapon(int32_t id);
    static void ForEach(const std::function<void(const Data&)>& action);
};

struct GlobalCoreData {
    static inline int32_t currentScene = -1;
};

}  // namespace Varnok
