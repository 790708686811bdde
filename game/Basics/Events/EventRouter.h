#pragma once

#include "game/Basics/Events/ListenerList.h"

namespace Varnok {

// One event, defined once and for the rest of the run.
class EventRouter : public ListenerList {
public:
    EventRouter(int32_t id, std::string name) : ListenerList("Event", id), m_Name(std::move(name)) {}
    const std::string& Name() const { return m_Name; }

private:
    std::string m_Name;
};

// Events are addressed by name, or by the id that the name got in this run.
class EventKey {
public:
    EventKey(int32_t id) : m_id(id) {}
    EventKey(std::string_view name) : m_name(name), m_isName(true) {}
    EventKey(const char* name) : m_name(name ? name : ""), m_isName(true) {}
    EventKey(const std::string& name) : m_name(name), m_isName(true) {}

    bool IsName() const { return m_isName; }
    std::string_view Name() const { return m_name; }
    int32_t Id() const { return m_id; }

private:
    std::string_view m_name;
    int32_t m_id = -1;
    bool m_isName = false;
};

}  // namespace Varnok
