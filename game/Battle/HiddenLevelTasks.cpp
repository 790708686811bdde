/*
 * Finds out which hidden levels the player can open on the current map, and asks the server to
 * open them. TotalLockLevelTask reads the conditions from the table, the On... methods compare
 * them with what happens in the battle, and Reach sends a request for each one met. The static
 * lists are shared by all of these, so TotalLockLevelTask has to run for a map before its events
 * can count.
 */
#include "game/Battle/HiddenLevelTasks.h"

#include "game/Account/State/FormHooks.h"
#include "game/Account/State/LevelState.h"
#include "game/Account/Tools/Language.h"
#include "game/Basics/Net/KeptRequests.h"
#include "game/Battle/BattleParts.h"
#include "game/Framework/LOG.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Messages/BarrierHideInfo.h"
#include "game/Tables/Messages/C2SBarrierTriggerOpenHide.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_Base {
namespace {

using TaskData = HiddenLevelTasks::TaskData;
using Type = HiddenLevelTasks::ETaskType;

// Nothing for a text that is for another map, or wrong.
std::shared_ptr<TaskData> ReadTask(const MapDesConfig& level, const std::string& text, int32_t mapID) {
    const std::vector<int32_t> numbers = DataConfig::ParseInt(text);
    if (numbers.size() < 2) return nullptr;
    const auto type = static_cast<Type>(numbers[0]);
    if (type != Type::eItem) {
        // Tasks for items and story choices hold on any map. For the others the second number is
        // the map; checking it before the length keeps broken texts of other maps out of the log.
        if (type != Type::eStoryChoose && numbers[1] != mapID) return nullptr;
        if (numbers.size() < 3) {
            LOG::logError(Engine::Format("{0} task {1} config error", level.id, text));
            return nullptr;
        }
    }
    auto task = std::make_shared<TaskData>();
    task->mTaskTypeID = numbers[0];
    task->mLevelID = mapID;
    // Everything after the type is kept: a text with a type, 12 and 60 gives {12, 60}. For tasks
    // bound to a map the first parameter is thus the map, which is why their conditions look only
    // at the second.
    task->mParam.assign(numbers.begin() + 1, numbers.end());
    task->mUnlockLevel = level.id;
    return task;
}

// Calls `reach` for the tasks of that type that have a second parameter.
template <class Is, class Reach>
void EachTask(Type type, Is&& is, Reach&& reach) {
    for (const auto& task : HiddenLevelTasks::Tasks(HiddenLevelTasks::msTaskList))
        if (task->mTaskTypeID == static_cast<int32_t>(type) && task->mParam.size() >= 2
            && is(task->mParam[0], task->mParam[1]))
            reach(*task);
}

}  // namespace

// Starts afresh for a map. Levels that are already revealed, or have fewer than two texts, give no
// tasks. Each text becomes a task of its own, and meeting one of them is enough to ask for the
// level.
void HiddenLevelTasks::TotalLockLevelTask(int32_t mapID) {
    msTaskList.clear();
    for (const auto& level : DataConfig::Get<MapDesDataConfig>().values) {
        const auto& known = VK_UI::MainLevelUIFormState::mUnlockBarrierHideInfos;
        if (level->unlock.size() < 2 || std::any_of(known.begin(), known.end(), [&](const auto& info) {
                return static_cast<int32_t>(info->ConfigId()) == level->id;
            }))
            continue;
        for (const std::string& text : level->unlock)
            if (auto task = ReadTask(*level, text, mapID)) msTaskList.push_back(std::move(task));
    }
    msItemTask.emplace();
    // Both lists point to the same tasks, so a change to isAsked or mParam shows in both.
    for (const auto& task : msTaskList)
        if (task->mTaskTypeID == static_cast<int32_t>(Type::eItem)) msItemTask->push_back(task);
}

void HiddenLevelTasks::OnStoryChoosed(int32_t storyStepID, int32_t chooseIndex) {
    EachTask(
        Type::eStoryChoose, [&](int32_t step, int32_t choice) { return step == storyStepID && choice == chooseIndex; },
        Reach);
}

void HiddenLevelTasks::OnPickUpItem(int32_t itemID) {
    if (!msItemTask) return;
    for (const auto& task : Tasks(*msItemTask)) {
        const auto found = std::find(task->mParam.begin(), task->mParam.end(), itemID);
        // Takes out one entry for each pick-up: {7, 7, 9} needs two of item 7 and one of 9, in any
        // order. A task that is already empty calls Reach at every later pick-up, which lets it
        // ask again after a failed request.
        if (found != task->mParam.end()) task->mParam.erase(found);
        if (task->mParam.empty()) Reach(*task);
    }
}

void HiddenLevelTasks::OnMonsterDie(int32_t monsterID) {
    EachTask(
        Type::eKillMonster, [&](int32_t, int32_t monster) { return monster == monsterID; }, Reach);
}

void HiddenLevelTasks::OnLevelWin() {
    const float seconds = BattleParts::BattleTime();
    Varnok::HealthComponent health;
    Varnok::EntityCommonManager::QueryComponent(Varnok::PlayerSelfDatabase::entity, health);
    // Widened before the multiplication so that large health can't overflow. The division rounds
    // down: 199 of 200 is 99 percent. A limit of 0 counts as 0 percent.
    const int64_t percent = health.limit() > 0 ? int64_t(health.current) * 100 / health.limit() : 0;
    EachTask(
        Type::eLevelWinTime, [&](int32_t, int32_t limit) { return seconds <= static_cast<float>(limit); }, Reach);
    EachTask(
        Type::eLevelWinHp, [&](int32_t, int32_t least) { return percent >= least; }, Reach);
}

void HiddenLevelTasks::Reach(TaskData& task) {
    // The flag is set before sending, so a task met again while the request is under way doesn't
    // send another.
    if (!std::exchange(task.isAsked, true)) SendUnlockMsg(task.mUnlockLevel);
}

Engine::FreeTask<> HiddenLevelTasks::SendUnlockMsg(int32_t unlockID) {
    LOG::log("发送解锁 : " + std::to_string(unlockID));
    Msg::C2SBarrierTriggerOpenHide request;
    request.ConfigIds().push_back(static_cast<uint32_t>(unlockID));
    // The lists may have been rebuilt for another map during this wait, so tasks are looked up
    // again by level afterwards instead of being held across it.
    const auto reply = co_await Insist(request);
    const auto isOpen = [unlockID](const std::shared_ptr<TaskData>& task) { return task->mUnlockLevel == unlockID; };
    if (!reply) {
        // Done again, they are asked for again.
        for (const auto& task : msTaskList)
            if (isOpen(task)) task->isAsked = false;
        co_return;
    }
    LOG::log("解锁回复 : " + std::to_string(unlockID));
    // Drops all tasks of the level, also those whose conditions weren't met. Both lists hold their
    // own pointers, so both must be cleared.
    std::erase_if(msTaskList, isOpen);
    if (msItemTask) std::erase_if(*msItemTask, isOpen);
    const auto level = std::make_shared<Msg::BarrierHideInfo>();
    level->SetIsPass(false);
    level->SetConfigId(static_cast<uint32_t>(unlockID));
    // TotalLockLevelTask checks this list, so the level gives no tasks the next time.
    VK_UI::MainLevelUIFormState::mUnlockBarrierHideInfos.push_back(level);
    VK_UI::FormHooks::ShowTips(VK_UI::Language(TextId::LevelRevealed));
}

}  // namespace VK_Base
