#pragma once

#include <array>

#include "engine/Scene/Component.h"
#include "game/Fishery/FisheryEvents.h"

// A match: the player prepares, a countdown, the match itself, and a while in which the last shots land.
namespace Varnok {

ENGINE_ENUM(ArenaStateID, int32_t, Idle = 0, Prepare, Ready, Match, PreClear, Clearing)

// The screen of the match, while there is one.
class IArenaScreen {
public:
    virtual void UIPause() = 0;
    virtual void UIResume() = 0;
    virtual void ClearingPromptOn() = 0;
    virtual void ResetUI() = 0;

    static inline IArenaScreen* Current = nullptr;

protected:
    ~IArenaScreen() = default;
};

class ArenaManager {
public:
    ENGINE_NESTED_ENUM(TimeType, int32_t, Prepare = 0, Ready, Match, Clearing)

    // What the player has chosen, and his score. Slots go from 0 to 2; an empty one holds -1.
    class Data {
    public:
        static constexpr int32_t mc_SlotLength = 3;

        void Reset();
        void SetWeaponID(int32_t weaponID);
        int32_t GetWeaponID() const { return m_WeaponID; }
        bool IsCurrentWeapon(int32_t id) const { return id >= 1 && id == m_WeaponID; }

        // Gives each item its uses again.
        void FillItemNumber();
        bool IsIdleSlot() const { return GetSlotPlaceholder() < mc_SlotLength; }
        bool FindIdleSlot(int32_t& slot) const;
        bool SetSlotItem(int32_t itemID);  // false when all are taken
        void SetSlotItemImpl(int32_t slot, int32_t itemID);
        void ResetSlot(int32_t slot);
        bool IsSlotItem(int32_t itemID, int32_t& slot) const;
        int32_t GetSlotItem(int32_t slot) const;
        std::vector<int32_t> GetSlotItems() const;
        int32_t GetSlotPlaceholder() const;  // how many are taken
        static int32_t GetSlotLength() { return mc_SlotLength; }

        void SetItemNumber(int32_t slot, int32_t number);
        int32_t GetItemNumber(int32_t slot) const;
        int32_t UseItemNumber(int32_t slot);  // what is left
        bool ItemCondition(int32_t slot) const { return IsSlot(slot) && m_Slots[slot].Uses > 0; }
        static void ItemPrompt(int32_t slot);  // tells the player that it is used up

        int32_t GetScore() const { return m_Score; }
        void SetScore(int32_t score) { m_Score = score; }
        void ResetScore() { m_Score = 0; }

    private:
        struct Slot {
            int32_t Item = -1, Uses = 0;
            bool Taken = false;  // also by an item that isn't offered
        };
        static bool IsSlot(int32_t slot) { return slot >= 0 && slot < mc_SlotLength; }
        static bool Check(int32_t slot, const char* action);

        int32_t m_Score = 0, m_WeaponID = -1;
        std::array<Slot, mc_SlotLength> m_Slots;
    };

    struct TaskEntry {
        int32_t id = 0, total = 0, current = 0;

        std::string GetNumber() const { return std::to_string(current) + "/" + std::to_string(total); }
        void SetCurrent(int32_t number) { current = std::min(total, number); }
        void Accumulation(int32_t number) { SetCurrent(current + number); }
        bool Detection() const { return total >= 1 && current >= total; }  // done
    };

    // What the players shall do before the boss comes.
    class TaskData {
    public:
        void Reset() { *this = {}; }
        bool ExistTask() const { return m_BossID > 0; }
        int32_t GetBossID() const { return m_BossID; }
        int32_t GetBossVerifyID() const { return m_VerifyID; }
        void SetBoss(int32_t id, int32_t verifyID, float seconds);
        float GetBossTime() const;  // what is left, in seconds
        bool BossTimeOver() const;

        // A repeated id takes the place of the first one, but for the list.
        void AddEntry(const TaskEntry& entry) { m_Entries.push_back(entry); }
        template <class F>
        void ForEachEntries(F&& action) const {
            for (int32_t i = 0; i < static_cast<int32_t>(m_Entries.size()); ++i) action(i, m_Entries[i]);
        }
        void SetCompleteNumber(int32_t id, int32_t number);
        void AccumulationCompleteNumber(int32_t id, int32_t number);
        bool BossBehavior() const;  // all is done: he is due

    private:
        TaskEntry* Find(int32_t id);
        int32_t m_BossID = 0, m_VerifyID = 0;
        double m_BossEndTime = 0;
        std::vector<TaskEntry> m_Entries;
    };

    static void Initialize();  // the player begins to prepare
    static void Exit();        // his choices stay
    static void Tick();
    static void ChangeState(ArenaStateID id);
    static ArenaStateID CurrentState();

    static Data& GetData();
    static TaskData& GetTaskData();
    static void ResetData();
    static void ResetMatch();
    static void SetMatchScore(int32_t score);
    static void TaskOn();
    static void TaskOff();

    // Seconds of real time. A limit of 0 or less is none.
    static void InitLimitTime(float prepare, float ready, float match);
    static bool ExistLimitTime(TimeType type) { return GetLimitTime(type) > 0; }
    static float GetLimitTime(TimeType type);
    static void ChangeEndTime(TimeType type);   // begins to count down
    static bool CheckTime();                    // it is over
    static void SetMatchTime(float matchTime);  // corrects what is left

    // The items that everybody has in a match, and how often.
    static bool ExistItem(int32_t itemID);
    static int32_t GetItemUseNumber(int32_t itemID);
    static void ForEachItems(const std::function<void(int32_t itemID, int32_t uses)>& action);
};

struct ArenaStateSet {
    static void Initialize();
    static void Exit();
};

// Drives the match while its scene is there.
class ArenaInitializer : public Engine::Component {
public:
    // Tells the server with what the player begins.
    static void SendServer();

    void Start() override;
    void Update() override { ArenaManager::Tick(); }
    void OnDestroy() override { ArenaManager::Exit(); }
};

}  // namespace Varnok
