/*
 * Makes events by name, runs them after a time or at each pass, and hands data to listening
 * events. Factories create the events, and WaitTime and StartUpdate queue them with the
 * TimeEventManager, whose Update is driven by Process. An entry carries the flag value its event
 * had when it was queued; stopping or queuing again raises the flag, so older entries no longer
 * count and are dropped later. The static helpers at the end build waits and repeats from these
 * parts and return null without an Instance.
 */
#include "game/Framework/Actors/EventCenter.h"

#include "engine/Core/Log.h"
#include "game/Framework/LOG.h"

namespace Logic {

std::unique_ptr<EventCenter> EventCenter::Instance;

// ---- The clock

void TimeEventManager::OnWaitEvent(const std::shared_ptr<tEvent>& event, double timeSecond) {
    // Raising the flag makes an earlier wait of this event void: the first wait is stamped 1, a
    // second one 2, and the entry with 1 is then dropped. The entry goes to a separate list, so
    // callbacks can queue waits while Update works on the main one.
    mWillWaitEventList.push_back({event, ++event->mWaitTimeFlag, GetNowTime() + timeSecond});
}
void TimeEventManager::StartUpdate(const std::shared_ptr<tEvent>& event) {
    mWillUpdateList.push_back({event, ++event->mUpdateFlag, 0});
}
void TimeEventManager::RemoveAll() {
    // Active entries are made void rather than erased, so this can be called from a callback in
    // the middle of Update, which then removes them itself.
    for (const auto& entry : mWaitEventList) entry.Event->StopWaitTime();
    for (const auto& entry : mUpdateList) entry.Event->StopUpdate();
    mWillWaitEventList.clear();
    mWillUpdateList.clear();
}

void TimeEventManager::Update() {
    const double now = GetNowTime();
    const double passed = now - std::exchange(mLastTime, now);
    for (auto& entry : std::exchange(mWillWaitEventList, {})) {
        // Keeps the list sorted by due time, with equal times in the order of their arrival. With
        // 3, 5 and 5 in the list, a new 4 goes after the 3 and a new 5 to the end.
        const auto place = std::find_if(mWaitEventList.begin(), mWaitEventList.end(),
                                        [&](const Entry& other) { return other.Due > entry.Due; });
        mWaitEventList.insert(place, std::move(entry));
    }
    while (!mWaitEventList.empty()) {
        const Entry entry = mWaitEventList.front();
        const bool counts = !entry.Event->mFinish && entry.Flag == entry.Event->mWaitTimeFlag;
        // Entries further back are due no earlier, so the first valid one that isn't due ends the
        // loop. Void entries are dropped before their time, but not until they reach the front.
        if (counts && now < entry.Due) break;
        // Removed before the call. If OnTimeOver calls WaitTime again, even with 0 seconds, that
        // wait is handled in the next pass, so the loop can't run on forever.
        mWaitEventList.pop_front();
        if (counts) Engine::Guarded(entry.Event->mName, [&] { entry.Event->OnTimeOver(); });
    }
    // An event that called StartUpdate in OnTimeOver above gets its first Update in this same
    // pass; one that does so during the walk below waits for the next.
    for (auto& entry : std::exchange(mWillUpdateList, {})) mUpdateList.push_back(std::move(entry));
    for (auto place = mUpdateList.begin(); place != mUpdateList.end();) {
        // The copy keeps the event alive during its call. A StopUpdate in there only raises the
        // flag, and the entry is erased in the next pass.
        const Entry entry = *place;
        if (entry.Event->mFinish || entry.Flag != entry.Event->mUpdateFlag) {
            place = mUpdateList.erase(place);
            continue;
        }
        Engine::Guarded(entry.Event->mName, [&] { entry.Event->Update(passed); });
        ++place;
    }
}

// ---- Events

void tEvent::Start() {
    try {
        OnBegin();
        Do();
    } catch (...) {
        LOG::logError(mName + " >Error: do event fail >>> " + LOG::ErrorText());
    }
}
void tEvent::WaitTime(double seconds) {
    // The event has to be owned by a shared_ptr already, so this can't be called from its
    // constructor. Without a centre nothing is queued.
    if (EventCenter::Instance) EventCenter::Instance->mTimeEventManager->OnWaitEvent(shared_from_this(), seconds);
}
void tEvent::StartUpdate() {
    if (EventCenter::Instance) EventCenter::Instance->mTimeEventManager->StartUpdate(shared_from_this());
}
void tEvent::Finish() {
    // Set before OnFinish, so that runs once even if it calls Finish itself. A finished event
    // can't wait or update again, because the clock drops its entries.
    if (std::exchange(mFinish, true)) return;
    StopWaitTime();
    StopUpdate();
    OnFinish();
}

namespace {

// A registered method with one argument.
struct Call {
    Engine::Ref<Engine::Counted> Object;
    const Engine::MethodInfo* Method = nullptr;
    Engine::Value Param;

    Engine::Value operator()() const { return Method->Call(*Object, std::span(&Param, 1)); }
};
std::optional<Call> FindCall(const Engine::Ref<Engine::Counted>& object, const std::string& fun,
                             const Engine::Value& param) {
    // A null object, a class that isn't registered and an unknown method all end in the same log
    // line and an empty result.
    const Engine::ClassInfo* type = object ? Engine::Classes::Of(*object) : nullptr;
    const Engine::MethodInfo* method = type ? type->FindMethod(fun) : nullptr;
    if (method) return Call{object, method, param};
    LOG::logError("Not find fun >" + fun);
    return {};
}

class TM_WaitToRunAction final : public tEvent {
public:
    Engine::Action<> mPreferedAction;
    void OnTimeOver() override {
        if (mPreferedAction) mPreferedAction();
    }
};

// Due at whole multiples of the time from the start on, and at most once in a pass.
class TM_WaitUpdateAction final : public tEvent {
public:
    std::function<bool()> mFunction;
    double mSpaceTime = 1;
    void Do() override {
        m_start = EventCenter::Instance->mTimeEventManager->GetNowTime();
        StartUpdate();
    }
    void Update(double) override {
        // With a time of 1, the first run comes once more than 1 second has passed, the second
        // after more than 2. Late runs are caught up one per pass: if the first pass comes at 3.5,
        // that pass and the next two run it, and then it waits until after 4.
        if (EventCenter::Instance->mTimeEventManager->GetNowTime() - m_start <= mSpaceTime * m_runCount) return;
        ++m_runCount;
        // Stays false unless the function returns true, so an empty function also stops the
        // repetition.
        bool goesOn = false;
        Engine::Guarded("Run action", [&] { goesOn = mFunction && mFunction(); });
        if (!goesOn) StopUpdate();
    }

private:
    double m_start = 0;
    int32_t m_runCount = 1;
};

}  // namespace

// ---- The centre

EventCenter::EventCenter() {
    RegisterEvent("TM_WaitToRunAction", [] { return std::make_shared<TM_WaitToRunAction>(); });
    RegisterEvent("TM_WaitUpdateAction", [] { return std::make_shared<TM_WaitUpdateAction>(); });
}

void EventCenter::RegisterEvent(const std::string& eventName, Factory factory) {
    if (ExistEventFactory(eventName)) LOG::log("Warn: event alread exist :" + eventName);
    mFactoryMap[eventName] = std::move(factory);
}

EventCenter::Event EventCenter::StartEvent(const std::string& eventName, bool bWarn) {
    const auto factory = mFactoryMap.find(eventName);
    if (factory == mFactoryMap.end()) {
        if (bWarn) Log(LOG_LEVEL::ERROR, "Warning: no exist [" + eventName + "] event factory.");
        return nullptr;
    }
    const Event event = factory->second();
    if (event)
        event->mName = eventName;
    else
        Log(LOG_LEVEL::ERROR, "Factory create null event");
    return event;
}

EventCenter::Event EventCenter::StartDefaultEvent(const std::string& eventName) {
    // The plain factory stays registered, so StartEvent finds this name from now on too.
    if (!ExistEventFactory(eventName)) RegisterEvent(eventName, [] { return std::make_shared<tEvent>(); });
    return StartEvent(eventName, false);
}

void EventCenter::AppendListen(const Event& event, bool bCheckExist) {
    auto& list = mListenEventList[event->GetEventName()];
    // Without the check an event can be listed twice; it is then done twice per dispatch, and
    // RemoveListen takes out both entries.
    if (!bCheckExist || std::find(list.begin(), list.end(), event) == list.end()) list.push_back(event);
}
void EventCenter::RemoveListen(const Event& event) {
    const auto found = mListenEventList.find(event->GetEventName());
    if (found != mListenEventList.end()) std::erase(found->second, event);
}
bool EventCenter::DispatchEvent(const std::string& eventName, const std::shared_ptr<NiceData>& eventData) {
    const auto found = mListenEventList.find(eventName);
    // False means that there is no list for the name. A list that RemoveListen has emptied event
    // by event still gives true.
    if (found == mListenEventList.end()) return false;
    // Walks a copy, because Do may add or remove listeners. One that is removed meanwhile still
    // gets its turn in this round.
    for (const Event& event : std::vector(found->second)) {
        event->setData(eventData);
        Engine::Guarded(eventName, [&] { event->Do(); });
    }
    return true;
}

uint64_t EventCenter::AlloctEventID() {
    const auto now = static_cast<uint32_t>(static_cast<uint64_t>(mTimeEventManager->GetNowTime() * 1000));
    // The milliseconds are cut to 32 bits, so they start again from 0 after about 49.7 days; the
    // period then adds 65536 to the sum. A first call at 5 seconds gives 5000 + 1 = 5001.
    if (now < mNowSecond) ++mTimePeriod;
    mNowSecond = now;
    ++mCode;
    return now + mCode + (uint32_t(mTimePeriod) << 16);
}

EventCenter::Event EventCenter::Start(const std::string& eventTypeName) {
    return Instance ? Instance->StartEvent(eventTypeName) : nullptr;
}

void EventCenter::Log(LOG_LEVEL level, std::string_view info) {
    if (!Instance) return;
    const char* prefix = level == LOG_LEVEL::WARN    ? "WARN: "
                         : level == LOG_LEVEL::ERROR ? "ERROR:"
                         : level == LOG_LEVEL::HIGH  ? "HIGH: "
                                                     : "";
    LOG::log(prefix + std::string(info));
}

EventCenter::Event EventCenter::WaitAction(Engine::Action<> action, double waitSecond) {
    // Start only makes the event here. The cast gives null if another kind of event was registered
    // under this name.
    const auto event = std::dynamic_pointer_cast<TM_WaitToRunAction>(Start("TM_WaitToRunAction"));
    if (!event) return nullptr;
    event->mPreferedAction = std::move(action);
    event->WaitTime(waitSecond);
    return event;
}

EventCenter::Event EventCenter::WaitAction(const Engine::Ref<Engine::Counted>& object, const std::string& fun,
                                           const Engine::Value& param, double waitSecond) {
    const auto call = FindCall(object, fun, param);
    return call ? WaitAction([call = *call] { call(); }, waitSecond) : nullptr;
}

EventCenter::Event EventCenter::WaitUpdate(const Engine::Ref<Engine::Counted>& object, const std::string& fun,
                                           const Engine::Value& param, double waitSecond) {
    const auto call = FindCall(object, fun, param);
    const auto event = std::dynamic_pointer_cast<TM_WaitUpdateAction>(Start("TM_WaitUpdateAction"));
    if (!call || !event) return nullptr;
    event->mSpaceTime = waitSecond;
    // A result that holds no bool reads as false, which ends the repetition after one run.
    event->mFunction = [call = *call] { return call().AsOr<bool>(false); };
    // Has to come after the two fields are set: Do takes the starting time and queues the updates.
    event->Start();
    return event;
}

}  // namespace Logic
