#pragma once

#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// Counts down to the end of an event: in days, and from the last one on in hours, minutes and seconds.
Engine::Ref<AI::Timer> ShowEnd(UIFormBase& form, const Engine::Ref<Engine::Text>& text, uint64_t end);

}  // namespace VK_UI
