#pragma once

#include "engine/Core/Log.h"

// Collects what is logged while it lives: everything, or only messages of some kinds.
class LogLines {
public:
    LogLines(std::initializer_list<Engine::LogKind> kinds = {}) : m_kinds(kinds) {}
    ~LogLines() { Engine::Log::Unsubscribe(m_subscription); }
    LogLines(const LogLines&) = delete;
    // Those since the last call.
    std::vector<std::string> Take() { return std::exchange(m_lines, {}); }

private:
    void Add(const std::string& line, Engine::LogKind kind) {
        if (m_kinds.empty() || std::find(m_kinds.begin(), m_kinds.end(), kind) != m_kinds.end())
            m_lines.push_back(line);
    }
    const std::vector<Engine::LogKind> m_kinds;
    std::vector<std::string> m_lines;
    const int m_subscription = Engine::Log::Subscribe([this](auto& line, auto&, auto kind) { Add(line, kind); });
};
