#pragma once

#include <map>

#include "engine/Core/Enum.h"
#include "engine/Core/OrderedMap.h"
#include "engine/Core/Value.h"
#include "game/BaseHot/Actors/GameTimeManager.h"

ENGINE_ENUM(LOG_LEVEL, int32_t, GENERAL = 0, WARN = 1, ERROR = 2, HIGH = 3)

namespace Logic {

// Something that the framework does by name, with values that are set before.
class tEvent {
public:
    virtual ~tEvent() = default;
    virtual void set(std::string_view key, Engine::Value value) { m_data[std::string(key)] = std::move(value); }
    virtual void Do() = 0;

protected:
    Engine::OrderedMap<std::string, Engine::Value> m_data;
};

class EventCenter {
public:
    using Factory = std::function<std::shared_ptr<tEvent>()>;

    static std::unique_ptr<EventCenter> Instance;
    virtual ~EventCenter() = default;

    void RegisterEvent(std::string name, Factory factory) { m_factories[std::move(name)] = std::move(factory); }
    virtual bool ExistEventFactory(const std::string& eventName) const { return m_factories.contains(eventName); }
    // None without an event centre or a factory of that name.
    static std::shared_ptr<tEvent> Start(const std::string& eventTypeName);
    static void Log(LOG_LEVEL level, std::string_view info);

    std::unique_ptr<TimeEventManager> mTimeEventManager = std::make_unique<GameTimeManager>();

private:
    std::map<std::string, Factory> m_factories;
};

}  // namespace Logic
