#pragma once

#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// Whether the player sees the node, and not a screen or a list that is only being made.
bool IsSeen(const Engine::SceneObject& node);

// For taps that lead on from what comes by itself, and for those that cost something where it opens or slides under the
// finger that has just tapped: they count once the player has looked at the form so long. Those that come before were
// meant for what stood there until then. In a list, the form is the row.
void ClickOnceSeen(UIFormBase& form, std::vector<Engine::Ref<Engine::Button>> buttons, ClickAction action,
                   double seconds = 0.5);

}  // namespace VK_UI
