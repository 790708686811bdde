#pragma once

#include "game/Framework/Log/LogManager.h"
#include "tests/LogLines.h"

// What the game logs while this lives, with levels that it hides otherwise: from warnings up, or all.
class LoggedLines : public LogLines {
public:
    static constexpr int FromWarnings = 60, All = 63;
    explicit LoggedLines(int levels = FromWarnings) {
        Varnok::LogManager::currentLogLevels = Varnok::LogManager::LogLevel(levels);
    }
    ~LoggedLines() { Varnok::LogManager::currentLogLevels = m_levels; }

private:
    const Varnok::LogManager::LogLevel m_levels = Varnok::LogManager::currentLogLevels;
};
