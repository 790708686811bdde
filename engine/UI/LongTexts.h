#pragma once

#include <functional>

namespace Engine {

class Text;

// Whoever looks for texts that are too long for their places hears of each one when it is laid out: its end is left
// out, or it runs over the edge.
void TellLongTexts(std::function<void(const Text&)> tell);

}  // namespace Engine
