#pragma once

#include "engine/Core/Math.h"

namespace VK_UI::VKTools {

// Of a price: red while the player has less.
inline Engine::Colour PriceColour(bool canPay) {
    return canPay ? Engine::Colour{1, 1, 1, 1} : Engine::Colour{0.95f, 0.4f, 0.35f, 1};
}

}  // namespace VK_UI::VKTools
