#pragma once

#include <functional>
#include <map>

#include "engine/Core/Class.h"
#include "engine/Core/Task.h"
#include "game/Framework/Actors/TimeEventManager.h"
#include "game/Framework/Data/NiceData.h"

ENGINE_ENUM(LOG_LEVEL, int32_t, GENERAL = 0, WARN = 1, ERROR = 2, HIGH = 3)

namespace Logic {

// Something that the framework does by name, with values that are set before: at once, after a time, or again and
// again.
class tEvent : public std::enable_shared_from_this<tEvent> {
public:
    virtual ~tEvent() = default;

    void Start();  // an error is logged
    virtual void Do() {}
    void WaitTime(double seconds);  // until OnTimeOver
    void StopWaitTime() { ++mWaitTimeFlag; }
    void StartUpdate();  // Update at each pass of the centre
    void StopUpdate() { ++mUpdateFlag; }
    void Finish();
    bool GetFinished() const { return mFinish; }

    void set(const std::string& key, const Engine::Value& value) { mData->set(key, value); }
    Engine::Value getObject(const std::string& key) const { return mData->getObject(key); }
    void setData(std::shared_ptr<NiceData> data) { mData = std::move(data); }
    const std::shared_ptr<NiceData>& getData() const { return mData; }
    const std::string& GetEventName() const { return mName; }

protected:
    virtual void OnBegin() {}
    virtual void OnFinish() {}
    virtual void OnTimeOver() {}
    virtual void Update(double /*seconds*/) {}  // since the last pass

private:
    friend class EventCenter;
    friend class TimeEventManager;
    std::string mName;
    std::shared_ptr<NiceData> mData = std::make_shared<NiceData>();
    uint16_t mWaitTimeFlag = 0;
    uint16_t mUpdateFlag = 0;
    bool mFinish = false;
};

// Events by name, and what they wait for. Whoever wants one makes it, and calls Process regularly. Main thread only.
class EventCenter {
public:
    using Event = std::shared_ptr<tEvent>;
    using Factory = std::function<Event()>;

    static std::unique_ptr<EventCenter> Instance;
    EventCenter();
    virtual ~EventCenter() = default;

    void RegisterEvent(const std::string& eventName, Factory factory);
    bool RemoveRegisterEvent(const std::string& eventName) { return mFactoryMap.erase(eventName) > 0; }
    virtual bool ExistEventFactory(const std::string& eventName) const { return mFactoryMap.contains(eventName); }
    // Made, but not started. None without a factory of that name.
    Event StartEvent(const std::string& eventName, bool bWarn = true);
    // A plain event when there is no factory.
    Event StartDefaultEvent(const std::string& eventName);
    void Process() { mTimeEventManager->Update(); }

    // Listening events get the data, and are done, in the order in which they came.
    void AppendListen(const Event& event, bool bCheckExist = false);
    void RemoveListen(const Event& event);
    void RemoveListen(const std::string& eventName) { mListenEventList.erase(eventName); }
    bool DispatchEvent(const std::string& eventName, const std::shared_ptr<NiceData>& eventData);
    uint64_t AlloctEventID();

    // These use the one centre, if there is one.
    static Event Start(const std::string& eventTypeName);
    static void Log(LOG_LEVEL level, std::string_view info);
    // Calls once after a time, or a registered method with one argument.
    static Event WaitAction(Engine::Action<> action, double waitSecond);
    static Event WaitAction(const Engine::Ref<Engine::Counted>& object, const std::string& fun,
                            const Engine::Value& param, double waitSecond);
    // Again and again, until the method answers false.
    static Event WaitUpdate(const Engine::Ref<Engine::Counted>& object, const std::string& fun,
                            const Engine::Value& param, double waitSecond);

    std::unique_ptr<TimeEventManager> mTimeEventManager = std::make_unique<GameTimeManager>();

private:
    std::map<std::string, Factory> mFactoryMap;
    std::map<std::string, std::vector<Event>> mListenEventList;
    uint32_t mNowSecond = 0;
    uint16_t mTimePeriod = 0;
    uint16_t mCode = 0;
};

}  // namespace Logic
