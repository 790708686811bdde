#pragma once

#include "game/Tables/Config/DataConfig.h"

// What a task counts.
ENGINE_ENUM(ETaskConditionType, int32_t, eNum = 0, eMapName = 1, eMapCollect = 2, eBoss = 3, eRecharge = 4, eVarnok = 5,
            eArena = 8)
ENGINE_ENUM(ETaskType, int32_t, eNone = 0, eDailyTask = 1, eWeekTask = 2, eFourteenDay = 3, eMontyTask = 4,
            eStarTask = 5, eAchieve = 6, eTeamTask = 7, eNewSoldier = 8, eCardSummon = 9, eRefresh = 10)

// What there is to do; the tables below set it as a task, with a target and a reward.
class TaskConfig : public SerializationConfigBase {
public:
    using Table = class TaskDataConfig;

    std::string des;  // key; a 0 in the text stands for the target
    ETaskConditionType type = ETaskConditionType::eNum;

    static const TaskConfig* Get(int32_t id) { return DataConfig::GetConfig<TaskConfig>(id); }
    static const Engine::FieldTable& Fields();
};
class TaskDataConfig : public DataConfigSerializationBase<TaskConfig> {};

class TaskType {
public:
    static ETaskType Get(int32_t taskId);
};

// What all tasks have in common: a definition, a target, and what the player reads about both.
class TaskRow : public SerializationConfigBase {
public:
    virtual int32_t GetTaskID() const = 0;
    virtual int32_t GetTargetCount() const = 0;
    const TaskConfig* GetTask() const;

    // A map is reached or not: such tasks show 0 or 1 of 1.
    int32_t GetShowCount(int32_t count) const;
    int32_t GetShowTargetCount() const;
    // The target in words, where the kind of task has some: the name of a map, of a rank ...
    std::string GetTargetString() const;

protected:
    using Conditions = std::vector<ETaskConditionType>;
    // Those whose target this kind of task puts in words.
    virtual Conditions Worded() const { return {}; }
    // Where a payment is the target.
    virtual int32_t MoneyTier() const { return GetTargetCount(); }

private:
    bool IsReachedOrNot() const;
};

// "definition:target"
class TextTaskRow : public TaskRow {
public:
    std::string taskid;

    int32_t GetTaskID() const override;
    int32_t GetTargetCount() const override;

    static const Engine::FieldTable& Fields();
};

// A function that isn't open yet hides its tasks. False for those.
bool IsTaskUnlocked(int32_t lockId);

ENGINE_ENUM(EAchieveType, int32_t, eBattle = 1, eOther = 2, eHide = 3, eGrowth = 4)

class AchieveConfig : public TextTaskRow {
public:
    using Table = class AchieveDataConfig;

    EAchieveType type = {};  // the page
    std::string des, icon;
    IntMap Award;
    int32_t pre = 0;

    static const AchieveConfig* Get(int32_t id) { return DataConfig::GetConfig<AchieveConfig>(id); }
    static const Engine::FieldTable& Fields();

protected:
    Conditions Worded() const override { return {ETaskConditionType::eMapName, ETaskConditionType::eMapCollect}; }
};
class AchieveDataConfig : public DataConfigSerializationBase<AchieveConfig> {};

class DailyTaskConfig : public TextTaskRow {
public:
    using Table = class DailyTaskDataConfig;

    ETaskType type = ETaskType::eNone;
    std::string des;
    IntMap reward;
    std::string gotoui;  // the screen where it is done
    int32_t lockId = 0;

    static const DailyTaskConfig* Get(int32_t id) { return DataConfig::GetConfig<DailyTaskConfig>(id); }
    bool NeedUnlockFunciton() const { return IsTaskUnlocked(lockId); }
    static bool IsAchieve(int32_t dailyConfigID) { return dailyConfigID >= 300 && dailyConfigID <= 499; }
    static ETaskType GetTaskType(int32_t dailyConfigID);

    static const Engine::FieldTable& Fields();

protected:
    Conditions Worded() const override { return {ETaskConditionType::eMapName, ETaskConditionType::eMapCollect}; }
};
class DailyTaskDataConfig : public DataConfigSerializationBase<DailyTaskConfig> {};

class FourteenTaskConfig : public TextTaskRow {
public:
    using Table = class FourteenTaskDataConfig;

    int32_t day = 0;
    std::string des;
    IntMap reward;
    std::string gotoui;
    int32_t lockId = 0;

    static const FourteenTaskConfig* Get(int32_t id) { return DataConfig::GetConfig<FourteenTaskConfig>(id); }
    bool NeedUnlockFunciton() const { return IsTaskUnlocked(lockId); }

    static const Engine::FieldTable& Fields();

protected:
    Conditions Worded() const override {
        return {ETaskConditionType::eMapName, ETaskConditionType::eMapCollect, ETaskConditionType::eBoss,
                ETaskConditionType::eArena};
    }
};
class FourteenTaskDataConfig : public DataConfigSerializationBase<FourteenTaskConfig> {};

class MonthTaskConfig : public TaskRow {
public:
    using Table = class MonthTaskDataConfig;

    ENGINE_NESTED_ENUM(MonthType, int32_t, eMainCity = 0, eHero = 1, eSoldier = 2)

    int32_t month = 0;
    int32_t type = 0;  // a MonthType
    IntMap taskid;     // definition -> target
    IntMap progress;   // points that it gives
    std::string des;
    int32_t next = 0;  // the goal after this one
    std::string gotoui;
    int32_t lockId = 0;

    static const MonthTaskConfig* Get(int32_t id) { return DataConfig::GetConfig<MonthTaskConfig>(id); }
    int32_t GetTaskID() const override { return FirstKey(taskid); }
    int32_t GetTargetCount() const override { return FirstValue(taskid); }
    int32_t GetTaskType() const { return type; }
    bool NeedUnlockFunciton() const { return IsTaskUnlocked(lockId); }
    static std::vector<const MonthTaskConfig*> GetMonthConfigs(int32_t month);
    static std::vector<const MonthTaskConfig*> GetMonthTypeConfigs(int32_t month, MonthType type);

    static const Engine::FieldTable& Fields();

protected:
    Conditions Worded() const override {
        return {ETaskConditionType::eMapName, ETaskConditionType::eMapCollect, ETaskConditionType::eBoss,
                ETaskConditionType::eVarnok};
    }
};
class MonthTaskDataConfig : public DataConfigSerializationBase<MonthTaskConfig> {};

class TaskTeamConfig : public TextTaskRow {
public:
    using Table = class TaskTeamDataConfig;

    int32_t type = 0;  // 1: the target is the third number
    std::string taskName, awardActive;
    IntMap award;
    std::string gotoui;
    int32_t lockId = 0;

    static const TaskTeamConfig* Get(int32_t id) { return DataConfig::GetConfig<TaskTeamConfig>(id); }
    int32_t GetTargetCount() const override;
    bool NeedUnlockFunciton() const { return IsTaskUnlocked(lockId); }
    // As the server last told; 1 or more when its reward can be taken.
    float GetAchievePercent() const;

    static const Engine::FieldTable& Fields();

protected:
    Conditions Worded() const override {
        return {ETaskConditionType::eMapName, ETaskConditionType::eMapCollect, ETaskConditionType::eRecharge};
    }
    int32_t MoneyTier() const override;
};
class TaskTeamDataConfig : public DataConfigSerializationBase<TaskTeamConfig> {};

// What the points of a kind of task give.
class TaskAwardConfig : public SerializationConfigBase {
public:
    using Table = class TaskAwardDataConfig;

    ETaskType type = ETaskType::eNone;
    IntMap num;  // points -> how many are needed
    IntMap award, awardfinish;
    int32_t season = 0;  // or month
    IntMap expired;
    std::string awardText, picture;
    float offsetX = 0, offsetY = 0, scale = 0;

    static const TaskAwardConfig* Get(int32_t id) { return DataConfig::GetConfig<TaskAwardConfig>(id); }
    static std::vector<const TaskAwardConfig*> Find(ETaskType type);
    static std::vector<const TaskAwardConfig*> FindMonth(ETaskType type, int32_t month);
    int32_t GetNeedItemID() const { return FirstKey(num); }
    int32_t GetTargetCount() const { return FirstValue(num); }

    static const Engine::FieldTable& Fields();
};
class TaskAwardDataConfig : public DataConfigSerializationBase<TaskAwardConfig> {};
