#pragma once

#include "engine/Core/Log.h"
#include "game/DotsBase/LogManager.h"

// Shows every level of the log while it lives, and keeps the lines.
class CapturedLog {
public:
    CapturedLog() {
        Varnok::LogManager::currentLogLevels = static_cast<Varnok::LogManager::LogLevel>(63);
        m_subscription =
            Engine::Log::Subscribe([this](const std::string& text, auto&, auto) { m_lines.push_back(text); });
    }
    ~CapturedLog() {
        Engine::Log::Unsubscribe(m_subscription);
        Varnok::LogManager::currentLogLevels = m_levels;
    }
    CapturedLog(const CapturedLog&) = delete;
    // What came since the last call.
    std::vector<std::string> Take() { return std::exchange(m_lines, {}); }

private:
    Varnok::LogManager::LogLevel m_levels = Varnok::LogManager::currentLogLevels;
    std::vector<std::string> m_lines;
    int m_subscription;
};
