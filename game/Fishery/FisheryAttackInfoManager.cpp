/*
 * Keeps the board of recent attacks and passes it to the panel. ShowInfo finds or claims a row,
 * adds to its counts and, for a report, starts a timer after which the server is asked to verify
 * it. The answer arrives as an event in RefreshServerInfo, which looks for the same row by type,
 * id and verify id. Both ignore attacks whose element wasn't added before, and both need On.
 */
#include "game/Fishery/FisheryAttackInfoManager.h"

#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Net/KeyValue/NetCacheSendManager.h"
#include "game/Basics/Net/KeyValue/NetworkMessageManager.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

using namespace Events;
using Manager = FisheryAttackInfoManager;

namespace {

struct State {
    bool Enabled = false;
    uint32_t Delay = 1000;  // milliseconds until the server is asked about a report
    int32_t Cursor = 0;     // the row that the next attack takes
    Manager::Board Displays;
} s_state;

int32_t FindRow(Manager::InfoType type, int32_t id, int32_t verifyID) {
    const auto& all = s_state.Displays;
    const auto row =
        std::ranges::find_if(all, [&](const Manager::ShowElement& shown) { return shown.Suited(type, id, verifyID); });
    return row == all.end() ? -1 : static_cast<int32_t>(row - all.begin());
}

}  // namespace

void FisheryAttackInfoManager::On() {
    s_state.Enabled = true;
}
void FisheryAttackInfoManager::Off() {
    s_state.Enabled = false;
}

void FisheryAttackInfoManager::Initialize() {
    // Half a second more than the send period: a period of 2 seconds gives 2500 milliseconds.
    s_state.Delay = static_cast<uint32_t>((NetCacheSendManager::Period() + 0.5f) * 1000);
    Reset();
    EventDispatcher::AddEventListener(ServerEvent::RefreshAttackInfo, &FisheryAttackInfoManager::RefreshServerInfo);
}

void FisheryAttackInfoManager::Exit() {
    EventDispatcher::RemoveEventListener(ServerEvent::RefreshAttackInfo, &FisheryAttackInfoManager::RefreshServerInfo);
    Off();
    Reset();
}

void FisheryAttackInfoManager::Reset() {
    s_state.Cursor = 0;
    // Empty rows have the type Unkown and the id -1. ShowInfo refuses both before it searches, so
    // an empty row is never taken for a match.
    s_state.Displays = {};
}

void FisheryAttackInfoManager::AddElement(InfoType type, Element element) {
    // Read before the element is moved away, since the log line still needs it.
    const int32_t id = element.id;
    if (!ms_Elements[type].Add(id, std::move(element)))
        LogManager::FormatError("FisheryAttackInfoManager repeat to add the info element( {0}-{1} )", id, type);
}

void FisheryAttackInfoManager::ShowInfo(InfoType type, int32_t id, int32_t verifyID, int32_t count, bool hit) {
    if (!s_state.Enabled || type == InfoType::Unkown || count <= 0 || id <= 0) return;
    const Element* source = FindElement(type, id);
    if (!source) return;
    int32_t row = FindRow(type, id, verifyID);
    if (row < 0) {
        // The rows are used in a ring. At cursor 5 the attack takes row 5 and the cursor goes back
        // to 0, so the next new attack replaces the one that has held its row longest.
        row = std::exchange(s_state.Cursor, (s_state.Cursor + 1) % showCount);
        // Writes the whole row, so that no counts or server figures of the former attack remain.
        s_state.Displays[static_cast<size_t>(row)] = {type, id, verifyID, 0, 0, {}};
    }
    ShowElement& shown = s_state.Displays[static_cast<size_t>(row)];
    (hit ? shown.hitCount : shown.sendCount) += count;
    EventDispatcher::TriggerEvent(UIEvent::RefreshAttackInfoPanel, *source, s_state.Displays, row);
    if (!hit)
        TimerManager::AddTimer(s_state.Delay, [type, id, verifyID] {
            // The keys are captured and not the row, which may belong to another attack when the
            // time is up.
            NetworkMessageManager::SendVerify(static_cast<int32_t>(type), id, verifyID);
        });
}

void FisheryAttackInfoManager::RefreshServerInfo(InfoType type, int32_t id, int32_t verifyID, ServerInfo serverInfo) {
    const Element* source = s_state.Enabled && id > 0 ? FindElement(type, id) : nullptr;
    const int32_t row = source ? FindRow(type, id, verifyID) : -1;
    // An answer whose attack has lost its row to newer ones is dropped; it doesn't claim a row
    // again.
    if (row < 0) return;
    s_state.Displays[static_cast<size_t>(row)].serverInfo = serverInfo;
    EventDispatcher::SendDelayEvent(UIEvent::RefreshAttackInfoPanel, 1, *source, s_state.Displays, row);
}

}  // namespace Varnok
