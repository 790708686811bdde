#pragma once

#include "game/Fishery/Fish/FishManager.h"
#include "game/World/Lines/LineManagers.h"

// What fish and swarms have in common when they come.
namespace Varnok::FishLines {

// Their line, as far as they have come. None, and an error in the log, when there is no such line.
std::optional<LineUtils::Start> FindStart(const FishManager::LineData& line, float passed, const char* who);

template <class Element>
bool Check(const Element& element, const char* action) {
    if (element.IsValid()) return true;
    LogManager::FormatError("{0} parameter is invalid: {1}", action, element.Text());
    return false;
}

}  // namespace Varnok::FishLines
