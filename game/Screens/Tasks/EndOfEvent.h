#pragma once

#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// Counts down to the end of an event: in days, and from the last one on in hours, minutes and seconds. Then the next
// one may begin, with an end of its own.
Engine::Ref<AI::Timer> ShowEnd(UIFormBase& form, const Engine::Ref<Engine::Text>& text, std::function<uint64_t()> end);

}  // namespace VK_UI
