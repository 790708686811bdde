/*
 * Draws a match from what is reported to it: the countdown before it, the clock, the score and the
 * tasks. The handlers registered in Awake each redraw one part, from their arguments or from
 * ArenaManager, and ResetUI puts everything back whenever the screen is entered. Items go through
 * the base class, which asks ItemOf what a slot shows and calls Use to spend it; both read the
 * slots of ArenaManager's data. The clock's functions share m_DifferenceEnd, a moment in real time
 * until which the clock is held.
 */
#include "game/Fishery/UI/UIArenaRoot.h"

#include "engine/Core/Time.h"
#include "game/Basics/Text/StringConverter.h"
#include "game/Fishery/FisheryEvents.h"
#include "game/Fishery/Items/ItemManager.h"
#include "game/Fishery/UI/FisheryPanels.h"
#include "game/Fishery/Weapons/BulletIdentifyManager.h"
#include "game/Tables/Config/Texts/TextConfig.h"
#include "game/World/LegacyUI/UIManager.h"

namespace Varnok {

using namespace Events;

ENGINE_REGISTER(UIArenaRoot, UIElement);

// A slot's node is the first of the row plus the slot, so the picture of slot 2 is node 29.
// ResetUI repeats the 36 of Wait, so the two must change together.
UIArenaRoot::UIArenaRoot()
    : FisheryHud(
        {.Target = 21, .Auto = 20, .Use = 24, .Image = 27, .SecondImage = 30, .UseCount = 39, .Look = 33, .Wait = 36}) {
}

void UIArenaRoot::Awake() {
    FisheryHud::Awake();
    Current = this;
    m_Regulator.SetPeriodPerSecond(m_ReadyPeriod);
    AddButtonCallback(TargetMode, [] { UIManager::PushElement(FisheryPanel::ArenaTargets); });
    Listen(FisheryEvents::InformReadyTime, {this, &UIArenaRoot::InformReadyTime});
    Listen(FisheryEvents::InformMatchTime, {this, &UIArenaRoot::InformMatchTime});
    Listen(FisheryEvents::AlterMatchTime, {this, &UIArenaRoot::AlterMatchTime});
    Listen(FisheryEvents::InformMatchScore, {this, &UIArenaRoot::InformMatchScore});
    ListenTo(ArenaEvent::InformTask, {this, &UIArenaRoot::InformTask});
    ListenTo(ArenaEvent::RefreshTaskNumber, {this, &UIArenaRoot::RefreshTaskNumber});
    ListenTo(ArenaEvent::RefreshTaskTime, {this, &UIArenaRoot::RefreshTaskTime});
}

void UIArenaRoot::OnDestroy() {
    FisheryHud::OnDestroy();
    // Another screen may have put itself into Current meanwhile, and that one must stay.
    if (Current == this) Current = nullptr;
}

void UIArenaRoot::UIEnter() {
    FisheryHud::UIEnter();
    ResetUI();
    UIManager::ShowElement(FisheryPanel::Seats);
}

void UIArenaRoot::ResetUI() {
    if (const auto score = FindComponent<UINumberScroller>(Score)) score->ResetNumber();
    SetProgress(1);
    // Arms the single "out" that InformReadyTime triggers near the end of the countdown.
    m_CountsDown = true;
    m_Regulator.Reset();
    Trigger(Ready, "nom");
    SetTextContent(ReadyText,
                   StringConverter::PackTimeByUnit(ArenaManager::GetLimitTime(ArenaManager::TimeType::Ready)));
    for (int32_t slot = 0; slot < SlotCount; ++slot)
        if (const auto wait = FindComponent<UICDAssistor>(36 + slot)) wait->Off();
    SetTextContent(Clock, StringConverter::PackTimeByMinute(ArenaManager::GetLimitTime(ArenaManager::TimeType::Match)));
    FreezeOff();
    ClearingPromptOff();
    CloseTasks();
}

// --- The clock

void UIArenaRoot::SetProgress(float part) {
    for (const int32_t bar : {ProgressLeft, ProgressRight}) SetImageFillAmount(bar, part);
}

// From half a second on downwards the countdown leaves, once, because the exchange disarms it.
// Before that the time is rounded up: 2.3 shows as 3 and 0.6 as 1, so 0 is never written here.
void UIArenaRoot::InformReadyTime(float time, float limit) {
    if (limit > 0)
        for (const int32_t bar : {ReadyLeft, ReadyRight}) SetImageFillAmount(bar, time / limit);
    if (time < 0.5f) {
        if (std::exchange(m_CountsDown, false)) Trigger(Ready, "out");
    } else if (m_Regulator.IsReady()) {
        Trigger(Ready, "count");
        SetTextContent(ReadyText, StringConverter::PackTimeByUnit(std::ceil(time)));
    }
}

// While time is being added, only the rest of the pause is written, and the clock and its bars
// stand still. The first report after m_DifferenceEnd ends the pause and then draws the clock as
// usual in the same call.
void UIArenaRoot::InformMatchTime(float time, float limit) {
    const double now = Engine::Time::Real();
    if (now <= m_DifferenceEnd)
        return SetTextContent(Freeze, StringConverter::PackTimeByMinute(static_cast<float>(m_DifferenceEnd - now)));
    if (m_DifferenceEnd > 0) FreezeOff();
    SetTextContent(Clock, StringConverter::PackTimeByMinute(time));
    if (limit > 0) SetProgress(time / limit);
}

// Added time lengthens a pause that is still running. With 5 seconds added at 100 the pause ends
// at 105; 5 more at 102 move the end to 110, without triggering the look again. A difference of 0
// or less is ignored.
void UIArenaRoot::AlterMatchTime(float, float difference) {
    if (difference <= 0) return;
    const double now = Engine::Time::Real();
    if (now <= m_DifferenceEnd) {
        m_DifferenceEnd += difference;
        return;
    }
    m_DifferenceEnd = now + difference;
    Trigger(ClockLook, "count_pause");
}

void UIArenaRoot::FreezeOff() {
    m_DifferenceEnd = 0;
    Trigger(ClockLook, "count_game");
}

void UIArenaRoot::InformMatchScore(int32_t score) {
    if (const auto number = FindComponent<UINumberScroller>(Score)) number->ScrollingNumber(score);
}

// --- Tasks

void UIArenaRoot::InformTask() {
    // Becomes the first row without a task: entries 0 and 1 leave it at 2, so the loop below hides
    // only the third row. This needs the entries to come in rising order of index.
    int32_t row = 0;
    ArenaManager::GetTaskData().ForEachEntries([&](int32_t index, const ArenaManager::TaskEntry& entry) {
        if (index >= TaskCount) return;
        // Lets the row play its "finish" again for the new task.
        m_Finished[static_cast<size_t>(index)] = false;
        const TaskRowData* task = TaskDataManager::Instance().GetData(entry.id);
        SetTextContent(TaskInfo + index, task ? TextDataConfig::Language(task->description) : "");
        SetTextContent(TaskNumber + index, entry.GetNumber());
        ShowNode(TaskRow + index);
        row = index + 1;
    });
    for (; row < TaskCount; ++row) HideNode(TaskRow + row);
    const FishRowData* boss = FishDataManager::Instance().GetData(ArenaManager::GetTaskData().GetBossID());
    SetTextContent(BossInfo, boss ? TextDataConfig::Language(boss->name) : "");
    SetTextContent(BossTime, StringConverter::PackTimeByMinute(ArenaManager::GetTaskData().GetBossTime()));
    ShowNode(TaskPanel);
    Trigger(TaskPanel, "show");
}

void UIArenaRoot::RefreshTaskNumber() {
    ArenaManager::GetTaskData().ForEachEntries([&](int32_t index, const ArenaManager::TaskEntry& entry) {
        if (index >= TaskCount) return;
        SetTextContent(TaskNumber + index, entry.GetNumber());
        // The exchange runs only once Detection holds, so each finished task triggers its row a
        // single time however often the numbers are refreshed.
        if (entry.Detection() && !std::exchange(m_Finished[static_cast<size_t>(index)], true))
            Trigger(TaskRow + index, "finish");
    });
    if (ArenaManager::GetTaskData().BossBehavior()) CloseTasks();
}

void UIArenaRoot::RefreshTaskTime() {
    SetTextContent(BossTime, StringConverter::PackTimeByMinute(ArenaManager::GetTaskData().GetBossTime()));
    if (ArenaManager::GetTaskData().BossTimeOver()) CloseTasks();
}

// Only the looks go back; the nodes stay active, and m_Finished keeps its values until the next
// InformTask.
void UIArenaRoot::CloseTasks() {
    Trigger(TaskPanel, "out");
    for (int32_t row = 0; row < TaskCount; ++row) Trigger(TaskRow + row, "nom");
}

// --- Items

std::optional<FisheryHud::Slot> UIArenaRoot::ItemOf(int32_t slot) {
    constexpr int32_t EmptySlot = 100;  // has a picture of its own
    const auto& data = ArenaManager::GetData();
    const int32_t item = data.GetSlotItem(slot);
    // An empty slot gets its own picture and no count, as Uses stays at -1. An item that
    // ExistShowItem doesn't know gives none, which leaves the slot's picture alone.
    if (item < 1) return Slot{.Item = EmptySlot, .IsLacking = true};
    if (!ItemDataManager::Instance().ExistShowItem(item)) return {};
    const int32_t uses = data.GetItemNumber(slot);
    return Slot{item, uses, uses <= 0};
}

// The match's own condition is asked first, then the item's, and each refusal shows its own
// prompt. Nothing is sent, counted or made to wait until both have passed; the second check also
// fills row, whose cd is needed below.
bool UIArenaRoot::Use(int32_t slot) {
    auto& data = ArenaManager::GetData();
    const int32_t item = data.GetSlotItem(slot);
    if (item < 1) return false;
    if (!data.ItemCondition(slot)) {
        data.ItemPrompt(slot);
        return false;
    }
    ItemBehaviorParameter row;
    if (!ItemManager::ItemCondition(item, row)) {
        ItemManager::ItemPrompt(item);
        return false;
    }
    ItemManager::SendItemBehavior(item, BulletIdentifyManager::GenerateBulletID(), -1, {});
    data.UseItemNumber(slot);
    // With a cd of 5 and the default offset of 1, the slot waits for 6 seconds.
    ItemCDOn(slot, row.cd + m_CDOffset);
    return true;
}

}  // namespace Varnok
