#pragma once

#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// For taps that lead on from what comes by itself: they count once the player has looked at the form so long. Those
// that come before were meant for what stood there until then.
void ClickOnceSeen(UIFormBase& form, std::vector<Engine::Ref<Engine::Button>> buttons, ClickAction action,
                   double seconds = 0.5);

}  // namespace VK_UI
