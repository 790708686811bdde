#pragma once

#include <algorithm>

#include "game/Tables/Config/SocialIds.h"
#include "game/Tables/Config/Texts/ParamConfig.h"

// A conversation has an end: what was said first goes. Lines that are open, as with a present that nobody has taken,
// stay for a day.
template <class Lines, class IsOpen>
void KeepNewest(Lines& talk, uint64_t now, const IsOpen& isOpen) {
    constexpr uint64_t day = 24 * 3600;
    const auto most = static_cast<size_t>(std::max(ParamConfig::GetInt(ParamId::ChatLines), 1));
    const auto mayGo = [&](const auto& line) { return line->SendTime() + day <= now || !isOpen(*line); };
    while (talk.size() > most) {
        const auto last = std::prev(talk.end()), old = std::find_if(talk.begin(), last, mayGo);
        if (old == last) break;
        talk.erase(old);
    }
}
