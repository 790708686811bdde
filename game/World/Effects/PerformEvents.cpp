/*
 * Routes numbered events from a table to listeners found by name. PerformEventListenerSet
 * registers one listener per trigger mode, and this must happen before the table is read, since
 * the constructor of PerformEventInfo looks its listener up and keeps it. TriggerEvent then finds
 * the row and passes event id, operation and arguments to that listener. PerformTrigger stands
 * apart and talks to the EventDispatcher directly.
 */
#include "game/World/Effects/PerformEvents.h"

#include "engine/Core/Unicode.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {
namespace {

// The member whose name the text gives in any case.
template <class E>
std::optional<E> FindMember(const std::string& text) {
    // Compares names, not values, so a number as text finds no member.
    for (const auto& [name, value] : EnumNamesOf(E()).Entries())
        if (Engine::EqualsIgnoringCase(name, Engine::Trim(text))) return static_cast<E>(value);
    return {};
}

class ModeListener : public IPerformEventListener {
public:
    explicit ModeListener(std::string name) : m_name(std::move(name)) {}
    std::string Name() const override { return m_name; }
    void Trigger(const PerformEventParameter&) override {}

private:
    std::string m_name;
};

}  // namespace

void PerformEventListenerFactory::RegisterListener(const Listener& listener) {
    // Initialize runs just for a listener that was taken in. One refused for its name is left
    // untouched, so registering the set twice does not initialize anything twice.
    if (listener && m_Listeners.Add(listener->Name(), listener)) listener->Initialize();
}

PerformEventListenerFactory::Listener PerformEventListenerFactory::GetListener(const std::string& name) const {
    if (const Listener* listener = m_Listeners.Find(name)) return *listener;
    LogManager::Error("PerformEventListenerFactory get unregistered event listener: " + name);
    return nullptr;
}

// Rows that were read before share ownership of their listeners, so these live on and still get
// events after Exit.
void PerformEventListenerFactory::Clear() {
    for (const auto& [name, listener] : m_Listeners) listener->Exit();
    m_Listeners.clear();
}

void PerformEventListenerSet::Initialize() {
    for (const auto& mode : EnumNamesOf(PerformTriggerMode()).Entries())
        PerformEventListenerFactory::Instance().RegisterListener(std::make_shared<ModeListener>(mode.Name));
}

void PerformTrigger::Run() {
    // The area is set to 0 before the pause is lifted. Exit puts the pause on and sends no area.
    EventDispatcher::TriggerEvent(Events::PerformEvent::ChangeArea, 0);
    EventDispatcher::TriggerEvent(Events::PerformEvent::PauseOff);
}
void PerformTrigger::Exit() {
    EventDispatcher::TriggerEvent(Events::PerformEvent::PauseOn);
}

void PerformEventInfo::Trigger(const std::string& args) const {
    // A default row has id 0 and no listener, so triggering it does nothing.
    if (m_Listener && m_EventID > 0) m_Listener->Trigger({m_EventID, operation, args});
}

// " targetcount " becomes "TargetCount", the name its listener is registered under. Unknown text
// passes through, and the lookup then logs it and leaves the row without a listener.
std::string PerformEventInfoManager::ConvertTriggerMode(const std::string& text) {
    const auto mode = FindMember<PerformTriggerMode>(text);
    return mode ? Engine::ToText(*mode) : text;
}

PerformConditionOperation PerformEventInfoManager::ConvertOperation(const std::string& text) {
    const std::string_view sign = Engine::Trim(text);
    // Signs are no member names, so they are tested first. "=" matches nothing and ends as Equal
    // by the default.
    if (sign == ">") return PerformConditionOperation::GreaterThan;
    if (sign == "<") return PerformConditionOperation::LessThan;
    return FindMember<PerformConditionOperation>(text).value_or(PerformConditionOperation::Equal);
}

void PerformEventInfoManager::AddData(int32_t id, const Engine::Json& row) {
    PerformEventInfo info(id, ConvertTriggerMode(JsonExtension::Get<std::string>(row, "triggerMode")));
    info.operation = ConvertOperation(JsonExtension::Get<std::string>(row, "operation"));
    Add(id, std::move(info), "event");
}

void PerformEventInfoManager::TriggerEvent(int32_t eventID, const std::string& args) const {
    if (const PerformEventInfo* info = GetData(eventID))
        info->Trigger(args);
    else
        LogManager::FormatDebug("Perform trigger nonexistent event( {0} )...", eventID);
}

}  // namespace Varnok
