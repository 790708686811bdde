#pragma once

#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// How long it is until then: in days, or in days and hours, and from the last one on in hours, minutes and seconds.
std::string TimeUntil(uint64_t end, bool withHours = false);

// Counts down to the end of an event. Then the next one may begin, with an end of its own. `words` is the key of a text
// that has it as {0}.
Engine::Ref<AI::Timer> ShowEnd(UIFormBase& form, const Engine::Ref<Engine::Text>& text, std::function<uint64_t()> end,
                               const char* words = nullptr, bool withHours = false);

}  // namespace VK_UI
