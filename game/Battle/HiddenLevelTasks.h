#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/Core/Enum.h"
#include "engine/Core/Task.h"
#include "game/Framework/Data/Lifetime.h"

namespace VK_Base {

// Deeds that reveal a hidden level: part of InGamingData. The server is asked to open the level; the task is done when
// it has answered.
class HiddenLevelTasks {
public:
    ENGINE_NESTED_ENUM(ETaskType, int32_t, eItem = 106, eStoryChoose = 107, eKillMonster = 108, eLevelWinTime = 109,
                       eLevelWinHp = 110)
    struct TaskData {
        int32_t mTaskTypeID = 0;
        int32_t mLevelID = 0;         // the map of this battle
        std::vector<int32_t> mParam;  // of an item task, the items that are still to be found
        int32_t mUnlockLevel = 0;
        bool isAsked = false;  // the server has still to answer
    };
    using Tasks = std::vector<std::shared_ptr<TaskData>>;
    static inline Tasks& msTaskList = PerBattle();
    static inline std::optional<Tasks>& msItemTask = PerBattle();  // those among them

    // At the start of a battle.
    static void TotalLockLevelTask(int32_t mapID);

    static void OnStoryChoosed(int32_t storyStepID, int32_t chooseIndex);
    static void OnPickUpItem(int32_t itemID);
    static void OnMonsterDie(int32_t monsterID);
    static void OnLevelWin();

    // Requests follow one another.
    static Engine::FreeTask<> SendUnlockMsg(int32_t unlockID);

private:
    static void Reach(TaskData& task);
};

}  // namespace VK_Base
