#pragma once

#include "game/Basics/Containers/JsonManagers.h"

// Events of the show around a battle: a table says which listener each of them goes to.
namespace Varnok {

ENGINE_ENUM(PerformTriggerMode, int32_t, SceneArea = 0, TargetCount, TargetLive, SelfLive, Loop)
ENGINE_ENUM(PerformConditionOperation, int32_t, Equal = 0, GreaterThan, LessThan)

struct PerformEventParameter {
    int32_t eventID = 0;
    PerformConditionOperation operation = PerformConditionOperation::Equal;
    std::string args;
};

class IPerformEventListener {
public:
    virtual ~IPerformEventListener() = default;
    virtual std::string Name() const = 0;
    virtual void Initialize() {}
    virtual void Exit() {}
    virtual void Trigger(const PerformEventParameter& parameter) = 0;
};

// Listeners by name. The first of a name stays.
class PerformEventListenerFactory : public Singleton<PerformEventListenerFactory> {
public:
    using Listener = std::shared_ptr<IPerformEventListener>;
    void RegisterListener(const Listener& listener);
    // Null, after a line in the log, for an unknown name.
    Listener GetListener(const std::string& name) const;
    void Clear();

private:
    Engine::OrderedMap<std::string, Listener> m_Listeners;
};

// Registers a listener for each trigger mode. They take their events and leave it at that.
class PerformEventListenerSet {
public:
    static void Initialize();
};

// Starts and stops the shows of the current area.
class PerformTrigger {
public:
    static void Run();
    static void Exit();
};

// A row of the table, with the listener that was there when it was read.
class PerformEventInfo {
public:
    PerformEventInfo() = default;
    PerformEventInfo(int32_t eventID, const std::string& triggerMode)
        : m_EventID(eventID), m_Listener(PerformEventListenerFactory::Instance().GetListener(triggerMode)) {}
    void Trigger(const std::string& args) const;

    PerformConditionOperation operation = PerformConditionOperation::Equal;

private:
    int32_t m_EventID = 0;
    PerformEventListenerFactory::Listener m_Listener;
};

// The listeners come first: the first read of Instance looks them up.
class PerformEventInfoManager : public JsonAddressManager<PerformEventInfoManager, PerformEventInfo> {
public:
    static constexpr const char* mc_Filename = "PerformEvent";
    void TriggerEvent(int32_t eventID, const std::string& args) const;
    // In any case and with blanks around them; other texts stay as they are, and mean Equal.
    static std::string ConvertTriggerMode(const std::string& text);
    static PerformConditionOperation ConvertOperation(const std::string& text);

protected:
    std::string DataFilename() const override { return mc_Filename; }
    void AddData(int32_t id, const Engine::Json& row) override;
};

}  // namespace Varnok
