/*
 * Makes events by name from the factories registered on the one instance, and writes log lines
 * with a prefix for their level; while there is no instance, it makes and writes nothing.
 */
#include "game/BaseHot/Actors/EventCenter.h"

#include "game/BaseHot/LOG.h"

namespace Logic {

std::unique_ptr<EventCenter> EventCenter::Instance;

std::shared_ptr<tEvent> EventCenter::Start(const std::string& eventTypeName) {
    if (!Instance) return nullptr;
    const auto factory = Instance->m_factories.find(eventTypeName);
    return factory == Instance->m_factories.end() ? nullptr : factory->second();
}

void EventCenter::Log(LOG_LEVEL level, std::string_view info) {
    if (!Instance) return;
    // GENERAL and unknown values get no prefix.
    const char* prefix = level == LOG_LEVEL::WARN    ? "WARN: "
                         : level == LOG_LEVEL::ERROR ? "ERROR:"
                         : level == LOG_LEVEL::HIGH  ? "HIGH: "
                                                     : "";
    LOG::log(prefix + std::string(info));
}

}  // namespace Logic
