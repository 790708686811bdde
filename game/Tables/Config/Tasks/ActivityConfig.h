/*
 * Two kinds of event tasks that differ in how they store definition and target: one inherits the
 * reading of a text from TextTaskRow, the other takes both from a map. Either way TaskRow works
 * with GetTaskID and GetTargetCount alone, and asks Worded which targets to show by name.
 */
#pragma once

#include "game/Tables/Config/Tasks/TaskConfig.h"

// A task of the events around summoning.
class ActivityLimitTimeConfig : public TextTaskRow {
public:
    using Table = class ActivityLimitTimeDataConfig;

    ENGINE_NESTED_ENUM(EActivityType, int32_t, eNewSoldier = 1, eCardSummon = 2, eRefresh = 3, eZuanWu = 4)
    ENGINE_NESTED_ENUM(ESoldierRank, int32_t, eNone = 0, eSSR = 1, eSR = 2, eNewSoldier = 3)
    ENGINE_NESTED_ENUM(EFinishCount, int32_t, eOnce = 1, eDay = 2, eNoLimit = 3)

    EActivityType activitytype = {};
    int32_t soldier = 0;
    ESoldierRank tasknewsoldier = {};
    int32_t tasksoldierid = 0;
    std::string des;
    IntMap reward;
    EFinishCount tasktype = {};
    std::string gotoui;
    int32_t lockId = 0;

    bool NeedUnlockFunciton() const { return IsTaskUnlocked(lockId); }

    static const Engine::FieldTable& Fields();

protected:
    // GetTargetString names the target for these conditions only; others, such as arena or
    // recharge, appear as plain numbers in these events.
    Conditions Worded() const override {
        return {ETaskConditionType::eMapName, ETaskConditionType::eMapCollect, ETaskConditionType::eBoss};
    }
};
class ActivityLimitTimeDataConfig : public DataConfigSerializationBase<ActivityLimitTimeConfig> {};

class ActivityWindConfig : public TaskRow {
public:
    using Table = class ActivityWindDataConfig;

    IntMap taskid;  // definition -> target
    IntMap reward;
    std::string gotoui;

    // Only the first entry counts: 12 -> 30 means definition 12 with target 30. An empty map gives
    // 0 for both.
    int32_t GetTaskID() const override { return FirstKey(taskid); }
    int32_t GetTargetCount() const override { return FirstValue(taskid); }

    static const Engine::FieldTable& Fields();

protected:
    Conditions Worded() const override {
        return {ETaskConditionType::eMapName, ETaskConditionType::eMapCollect, ETaskConditionType::eBoss};
    }
};
class ActivityWindDataConfig : public DataConfigSerializationBase<ActivityWindConfig> {};
