/*
 * Runs a match through its states: preparation, a countdown, play, a pause before the clearing,
 * and the clearing. Tick updates the state machine, whose states take their steps from the table
 * Rows; those steps talk to the screen, fire events and ask CheckTime whether to go on. There is
 * one clock, the end time in s_match, which ChangeEndTime sets anew for a state with a limit. The
 * same object holds the player's weapon and item slots and the progress towards the boss.
 * ArenaInitializer leads from the preparation to the countdown, after telling the server what was
 * chosen.
 */
#include "game/Fishery/Match/ArenaManager.h"

#include "engine/Core/Time.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Net/KeyValue/NetSendData.h"
#include "game/Basics/Net/NetConnectorManager.h"
#include "game/Basics/Net/RequestNotices.h"
#include "game/Basics/States/StateMachine.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/Fishery/Fish/FishManager.h"
#include "game/Framework/Data/Lifetime.h"
#include "game/Tables/Config/Texts/TextConfig.h"
#include "game/World/LegacyUI/UIManager.h"

namespace Varnok {
namespace {

using TimeType = ArenaManager::TimeType;
using Machine = StateMachine<ArenaStateID>;

// As an end time it is never reached, so CheckTime stays false until ChangeEndTime sets a real
// one.
constexpr double Never = std::numeric_limits<double>::max();
constexpr int32_t MatchScreen = 200;

// EndTime is a moment on the real clock, while Left and the limits are lengths in seconds. Left
// holds what remained at the last update of the match, and SetMatchTime measures its change
// against it.
struct Match {
    ArenaManager::Data Data;
    ArenaManager::TaskData Task;
    bool Tasking = false;
    double EndTime = Never;
    float Left = 60;
    struct {
        float Prepare = -1, Ready = 3, Match = 60;
    } Limits;
    Engine::OrderedMap<int32_t, int32_t> Items;
};
Match& s_match = PerSession();

Machine& Arena() {
    static const auto machine = Engine::Make<Machine>();
    return *machine;
}

// Never below zero, even if the update comes after the end.
float Remaining() {
    return static_cast<float>(std::max(s_match.EndTime - Engine::Time::Real(), 0.0));
}

void Trigger(std::string_view event) {
    EventDispatcher::TriggerEvent(event);
}
// Listeners get what remains and the whole limit, enough to show a proportion.
void TellTime(const Event<float, float>& event, TimeType type) {
    EventDispatcher::TriggerEvent(event, Remaining(), ArenaManager::GetLimitTime(type));
}
// Without a current screen the call is dropped, so the states also run when no screen is there.
void OnScreen(void (IArenaScreen::*call)()) {
    if (IArenaScreen::Current) (IArenaScreen::Current->*call)();
}

// --- What happens in each state

void BeginReady() {
    OnScreen(&IArenaScreen::UIPause);
    // Before the countdown begins, so that score, task and item uses start fresh in each match.
    ArenaManager::ResetMatch();
    ArenaManager::ChangeEndTime(TimeType::Ready);
    Trigger(Events::WeaponEvent::SelfWeaponOff);
}
// Without a limit for this state, the first update goes straight on to the match. With a limit of
// 3 it reports the remaining time for three seconds and then goes on.
void CountReady() {
    if (ArenaManager::ExistLimitTime(TimeType::Ready)) {
        TellTime(FisheryEvents::InformReadyTime, TimeType::Ready);
        if (!ArenaManager::CheckTime()) return;
    }
    ArenaManager::ChangeState(ArenaStateID::Match);
}

void BeginMatch() {
    OnScreen(&IArenaScreen::UIResume);
    ArenaManager::ChangeEndTime(TimeType::Match);
    Trigger(Events::WeaponEvent::SelfWeaponOn);
    Trigger(Events::ArenaEvent::MatchBegin);
}
void PlayMatch() {
    // Kept up to date on each call, so that SetMatchTime compares with the present remainder and
    // not with the one at the start.
    s_match.Left = Remaining();
    TellTime(FisheryEvents::InformMatchTime, TimeType::Match);
    if (s_match.Tasking) {
        Trigger(Events::ArenaEvent::RefreshTaskTime);
        // Only the task ends with the boss's time; the match itself goes on.
        if (s_match.Task.BossTimeOver()) ArenaManager::TaskOff();
    }
    if (ArenaManager::CheckTime()) ArenaManager::ChangeState(ArenaStateID::PreClear);
}

uint32_t s_clearing = 0;  // the timer of PreClear

void BeginPreClear() {
    OnScreen(&IArenaScreen::ClearingPromptOn);
    OnScreen(&IArenaScreen::UIPause);
    Trigger(Events::WeaponEvent::SelfWeaponOff);
    Trigger(Events::UIEvent::HideWeaponSight);
    s_clearing = TimerManager::AddTimer(5000, [] {
        // Forgotten before the change of state, because that change leads to EndPreClear, which
        // would otherwise remove a timer that has already fired.
        s_clearing = 0;
        ArenaManager::ChangeState(ArenaStateID::Clearing);
    });
}
void EndPreClear() {
    OnScreen(&IArenaScreen::ResetUI);
    FishManager::OutsideClearAllFish();
    // If the state is left early, for instance by ArenaManager::Exit, the timer has to go too, or
    // it would still force the change to Clearing later. The exchange also leaves the ID at zero
    // for the next time.
    TimerManager::RemoveTimer(std::exchange(s_clearing, 0));
}

// What one state does on entering, on each update and on leaving. A null step does nothing.
struct Row {
    ArenaStateID Id;
    void (*Begin)() = nullptr;
    void (*Run)() = nullptr;
    void (*End)() = nullptr;
};
// One row for each state that gets registered. Prepare has no step that watches the time, so its
// limit is shown but doesn't end it; the change to Ready comes from ArenaInitializer. Clearing has
// no steps at all and stays until somebody else changes the state.
const Row Rows[] = {
    {ArenaStateID::Idle},
    {ArenaStateID::Prepare, [] { Trigger(Events::ArenaEvent::PrepareBegin); }, nullptr,
     [] { Trigger(Events::ArenaEvent::PrepareEnd); }},
    {ArenaStateID::Ready, &BeginReady, &CountReady},
    {ArenaStateID::Match, &BeginMatch, &PlayMatch, [] { Trigger(Events::ArenaEvent::MatchEnd); }},
    {ArenaStateID::PreClear, &BeginPreClear, nullptr, &EndPreClear},
    {ArenaStateID::Clearing},
};

// Adapts a row to the interface of the state machine, so a new state needs a row and no class.
class ArenaState final : public State<ArenaStateID> {
public:
    explicit ArenaState(const Row& row) : State(row.Id), m_row(row) {}
    void Enter() override { Do(m_row.Begin); }
    void Exit() override { Do(m_row.End); }
    void Update() override { Do(m_row.Run); }
    void FixedUpdate() override {}

private:
    static void Do(void (*step)()) {
        if (step) step();
    }
    // A reference, so the row has to outlive the state. The rows of the static table do.
    const Row& m_row;
};
using States = StateFactory<ArenaStateID, State<ArenaStateID>>;

ENGINE_REGISTER(ArenaInitializer, Engine::Component);

}  // namespace

// --- The player's choices

bool ArenaManager::Data::Check(int32_t slot, const char* action) {
    // The calls that go through here log a wrong slot and return a fallback; SetItemNumber and
    // ResetSlot ignore one silently.
    if (IsSlot(slot)) return true;
    LogManager::FormatError("ArenaManager {0} slot index out of bounds: {1}", action, slot);
    return false;
}

void ArenaManager::Data::Reset() {
    *this = {};
}

// Invalid IDs and the present weapon change nothing. The event names the weapon that is given up
// and fires while it is still the current one; a first choice fires none.
void ArenaManager::Data::SetWeaponID(int32_t weaponID) {
    if (weaponID < 1 || weaponID == m_WeaponID) return;
    if (m_WeaponID > 0) EventDispatcher::TriggerEvent(FisheryEvents::WeaponChooseOff, m_WeaponID);
    m_WeaponID = weaponID;
}

void ArenaManager::Data::FillItemNumber() {
    // Overwrites what is left of the uses with the arena's full number.
    for (Slot& slot : m_Slots) slot.Uses = GetItemUseNumber(slot.Item);
    Trigger(Events::UIEvent::RefreshItemPanel);
}

// Picks the first slot not taken. If there is none, it returns false and slot is -1.
bool ArenaManager::Data::FindIdleSlot(int32_t& slot) const {
    const auto idle = std::ranges::find(m_Slots, false, &Slot::Taken);
    slot = idle == m_Slots.end() ? -1 : static_cast<int32_t>(idle - m_Slots.begin());
    return slot >= 0;
}

bool ArenaManager::Data::SetSlotItem(int32_t itemID) {
    int32_t slot;
    if (!FindIdleSlot(slot)) return false;
    SetSlotItemImpl(slot, itemID);
    return true;
}

// An unknown item still takes the slot, as -1 with no uses. The slot then counts as taken for
// FindIdleSlot and GetSlotPlaceholder, though it holds nothing to use.
void ArenaManager::Data::SetSlotItemImpl(int32_t slot, int32_t itemID) {
    if (!Check(slot, "set item")) return;
    const int32_t item = ItemDataManager::Instance().ExistShowItem(itemID) ? itemID : -1;
    m_Slots[slot] = {item, GetItemUseNumber(item), true};
    LogManager::FormatDebug("ArenaManager set item slot: {0} --> {1}", slot, item);
}

void ArenaManager::Data::ResetSlot(int32_t slot) {
    if (IsSlot(slot)) m_Slots[slot] = {};
}

bool ArenaManager::Data::IsSlotItem(int32_t itemID, int32_t& slot) const {
    const auto found = std::ranges::find(m_Slots, itemID, &Slot::Item);
    // The test of the ID matters because a taken slot can hold -1: a search for -1 would otherwise
    // find it.
    const bool holds = itemID > 0 && found != m_Slots.end();
    slot = holds ? static_cast<int32_t>(found - m_Slots.begin()) : -1;
    return holds;
}

int32_t ArenaManager::Data::GetSlotItem(int32_t slot) const {
    return Check(slot, "get item") ? m_Slots[slot].Item : -1;
}

// Has an entry for every slot, taken or not, so the index in the list is the slot.
std::vector<int32_t> ArenaManager::Data::GetSlotItems() const {
    std::vector<int32_t> items;
    for (const Slot& slot : m_Slots) items.push_back(slot.Item);
    return items;
}

int32_t ArenaManager::Data::GetSlotPlaceholder() const {
    return static_cast<int32_t>(std::ranges::count(m_Slots, true, &Slot::Taken));
}

void ArenaManager::Data::SetItemNumber(int32_t slot, int32_t number) {
    if (IsSlot(slot)) m_Slots[slot].Uses = number;
}
int32_t ArenaManager::Data::GetItemNumber(int32_t slot) const {
    return Check(slot, "get item number") ? m_Slots[slot].Uses : 0;
}
// Returns what is left after this use: 3 gives 2. A wrong slot gives 0 as well, so it looks like
// one with nothing left.
int32_t ArenaManager::Data::UseItemNumber(int32_t slot) {
    return Check(slot, "use item number") ? --m_Slots[slot].Uses : 0;
}

void ArenaManager::Data::ItemPrompt(int32_t) {
    RequestNotices::ShowText(TextDataConfig::Language("次数已经用完!"), 2);
}

// --- The boss and what comes before him

void ArenaManager::TaskData::SetBoss(int32_t id, int32_t verifyID, float seconds) {
    m_BossID = id;
    m_VerifyID = verifyID;
    // The length becomes a moment on the real clock, so nobody has to count it down.
    m_BossEndTime = Engine::Time::Real() + seconds;
}
float ArenaManager::TaskData::GetBossTime() const {
    return static_cast<float>(std::max(m_BossEndTime - Engine::Time::Real(), 0.0));
}
bool ArenaManager::TaskData::BossTimeOver() const {
    return Engine::Time::Real() >= m_BossEndTime;
}

ArenaManager::TaskEntry* ArenaManager::TaskData::Find(int32_t id) {
    // Searches from the back: if two entries share an ID, the later one is found and gets the
    // progress.
    const auto last = std::ranges::find(m_Entries.rbegin(), m_Entries.rend(), id, &TaskEntry::id);
    return last == m_Entries.rend() ? nullptr : &*last;
}
void ArenaManager::TaskData::SetCompleteNumber(int32_t id, int32_t number) {
    if (TaskEntry* entry = Find(id)) entry->SetCurrent(number);
}
void ArenaManager::TaskData::AccumulationCompleteNumber(int32_t id, int32_t number) {
    if (TaskEntry* entry = Find(id)) entry->Accumulation(number);
}
bool ArenaManager::TaskData::BossBehavior() const {
    // The test for empty is needed because all_of is true for an empty list, and a boss would then
    // be due without any task.
    return !m_Entries.empty() && std::ranges::all_of(m_Entries, &TaskEntry::Detection);
}

// --- The match

void ArenaManager::Initialize() {
    s_match.Data.SetWeaponID(GlobalWeaponData::GetCurrentWeapon());
    // Without common data the former items stay.
    if (const auto* common = ArenaDataManager::Instance().GetCommonData()) s_match.Items = common->items;
    ChangeState(ArenaStateID::Prepare);
}

// The change to Idle runs the last step of the present state, so leaving during a match still
// fires MatchEnd, and leaving PreClear cancels its timer.
void ArenaManager::Exit() {
    s_match.EndTime = Never;
    s_match.Task.Reset();
    TaskOff();
    ChangeState(ArenaStateID::Idle);
}

void ArenaManager::Tick() {
    Arena().Update();
}
void ArenaManager::ChangeState(ArenaStateID id) {
    Arena().ChangeState(id);
}
ArenaStateID ArenaManager::CurrentState() {
    const auto& state = Arena().GetCurrentState();
    // Before the first change there is no state, which counts as Idle.
    return state ? state->ID() : ArenaStateID::Idle;
}

ArenaManager::Data& ArenaManager::GetData() {
    return s_match.Data;
}
ArenaManager::TaskData& ArenaManager::GetTaskData() {
    return s_match.Task;
}

// Forgets the player's choices too, while ResetMatch keeps weapon and slots and only fills up the
// uses.
void ArenaManager::ResetData() {
    s_match.Data.Reset();
    s_match.Task.Reset();
    TaskOff();
}
void ArenaManager::ResetMatch() {
    s_match.Data.FillItemNumber();
    SetMatchScore(0);
    s_match.Task.Reset();
    TaskOff();
}
void ArenaManager::SetMatchScore(int32_t score) {
    s_match.Data.SetScore(score);
    EventDispatcher::TriggerEvent(FisheryEvents::InformMatchScore, score);
}
void ArenaManager::TaskOn() {
    s_match.Tasking = true;
}
void ArenaManager::TaskOff() {
    s_match.Tasking = false;
}

// A match limit of zero or less keeps the former one; the other two are taken as they are. If the
// state concerned is already running, its clock starts again with the full new limit: a ready time
// of 5 that arrives during the countdown ends 5 seconds from now.
void ArenaManager::InitLimitTime(float prepare, float ready, float match) {
    s_match.Limits = {prepare, ready, match > 0 ? match : s_match.Limits.Match};
    switch (CurrentState()) {
        case ArenaStateID::Prepare: return ChangeEndTime(TimeType::Prepare);
        case ArenaStateID::Ready: return ChangeEndTime(TimeType::Ready);
        case ArenaStateID::Match: return ChangeEndTime(TimeType::Match);
        default: break;
    }
}

float ArenaManager::GetLimitTime(TimeType type) {
    switch (type) {
        case TimeType::Prepare: return s_match.Limits.Prepare;
        case TimeType::Ready: return s_match.Limits.Ready;
        case TimeType::Match: return s_match.Limits.Match;
        case TimeType::Clearing: break;
    }
    return 0;
}

void ArenaManager::ChangeEndTime(TimeType type) {
    // Indexed by the time type, so its order has to be that of Prepare, Ready and Match. Clearing
    // has no entry and must return before the lookup.
    static constexpr const Event<float, float>* Told[] = {
        &FisheryEvents::InformPrepareTime, &FisheryEvents::InformReadyTime, &FisheryEvents::InformMatchTime};
    if (type == TimeType::Clearing) return;
    const float limit = GetLimitTime(type);
    s_match.EndTime = Engine::Time::Real() + limit;
    // Without this, a SetMatchTime before the first update of the match would measure against an
    // old remainder.
    if (type == TimeType::Match) s_match.Left = limit;
    // At the start the remaining time is the limit itself, hence the same value twice.
    EventDispatcher::TriggerEvent(*Told[size_t(type)], limit, limit);
}

bool ArenaManager::CheckTime() {
    return Engine::Time::Real() >= s_match.EndTime;
}

// Corrects the remaining time during a match; in other states it does nothing. With 20 seconds
// left and a new time of 30, the change is 10: the end moves 10 seconds back and the listeners get
// 30 and 10.
void ArenaManager::SetMatchTime(float matchTime) {
    if (CurrentState() != ArenaStateID::Match || matchTime == s_match.Left) return;
    const float change = matchTime - std::exchange(s_match.Left, matchTime);
    s_match.EndTime += change;
    EventDispatcher::TriggerEvent(FisheryEvents::AlterMatchTime, matchTime, change);
    LogManager::FormatDebug("ArenaManager set match time: {0} -> {1}", matchTime, change);
}

// The arena has to offer the item and the item data has to know it.
bool ArenaManager::ExistItem(int32_t itemID) {
    return s_match.Items.contains(itemID) && ItemDataManager::Instance().ExistShowItem(itemID);
}
int32_t ArenaManager::GetItemUseNumber(int32_t itemID) {
    // Asks ExistItem first, because the index operator would add an entry for an unknown ID.
    return ExistItem(itemID) ? s_match.Items[itemID] : 0;
}
void ArenaManager::ForEachItems(const std::function<void(int32_t itemID, int32_t uses)>& action) {
    if (!action) return;
    for (const auto& [item, uses] : s_match.Items)
        if (item >= 1 && ExistItem(item)) action(item, uses);
}

void ArenaStateSet::Initialize() {
    for (const Row& row : Rows) States::Instance().RegisterState(Engine::Make<ArenaState>(row));
}
void ArenaStateSet::Exit() {
    // Looks the states up by ID, as nobody here keeps the registered objects.
    for (const Row& row : Rows) States::Instance().UnregisterState(States::Instance().GetState(row.Id));
}

// Reports the end of the preparation with weapon and slots, then equips the weapon. The second
// message needs the player's own data and is left out without it.
void ArenaInitializer::SendServer() {
    const ArenaManager::Data& data = s_match.Data;
    const int32_t weapon = data.GetWeaponID();
    NetSendData ended({"WeaponID", weapon, "Slots", NetSendData::List(data.GetSlotItems())});
    NetConnectorManager::Send("竞技场准备结束", int32_t(NetProtocol::ArenaPrepareEnded), ended);
    const auto self = GlobalPlayerData::GetSelf();
    if (!self) return;
    NetSendData equip({"PlayerID", self->playerID, "WeaponID", weapon, "SkinID",
                       GlobalWeaponData::GetWeapon(weapon).skinID, "SeatID", self->seatID});
    NetConnectorManager::Send("装备武器", int32_t(NetProtocol::EquipWeapon), equip);
}

void ArenaInitializer::Start() {
    UIManager::ShowElement(MatchScreen);
    SendServer();
    // Comes last: the first step of Ready talks to the current screen, so that is asked for
    // beforehand, and the server has the choices before the countdown starts.
    ArenaManager::ChangeState(ArenaStateID::Ready);
}

}  // namespace Varnok
