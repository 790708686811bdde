#pragma once

#include "engine/Core/Log.h"
#include "game/DotsBase/LogManager.h"

// Collects what is logged while it lives, warnings too.
class LoggedLines {
public:
    LoggedLines() { Varnok::LogManager::currentLogLevels = Varnok::LogManager::LogLevel(60); }
    ~LoggedLines() {
        Engine::Log::Unsubscribe(m_subscription);
        Varnok::LogManager::currentLogLevels = m_levels;
    }
    // Those since the last call.
    std::vector<std::string> Take() { return std::exchange(m_lines, {}); }

private:
    std::vector<std::string> m_lines;
    const Varnok::LogManager::LogLevel m_levels = Varnok::LogManager::currentLogLevels;
    const int m_subscription =
        Engine::Log::Subscribe([this](const std::string& text, auto&, auto) { m_lines.push_back(text); });
};
