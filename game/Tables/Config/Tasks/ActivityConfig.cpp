/*
 * Lists the fields that both event tasks add to their task bases, and registers their tables under
 * the designers' names.
 */
#include "game/Tables/Config/Tasks/ActivityConfig.h"

#include "game/Tables/Config/TableClass.h"

CONFIG_FIELDS(ActivityLimitTimeConfig, TextTaskRow, activitytype, soldier, tasknewsoldier, tasksoldierid, des, reward,
              tasktype, gotoui, lockId)
CONFIG_FIELDS(ActivityWindConfig, TaskRow, taskid, reward, gotoui)

CONFIG_TABLE(ActivityLimitTimeDataConfig, "召唤任务", "冲刺活动")
CONFIG_TABLE(ActivityWindDataConfig, "风龙活动")
