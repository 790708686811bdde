#pragma once

#include <cstdint>

namespace VK_Battle {

// Nothing for an id below 1.
void SoundAfter(float seconds, int32_t sound);

}  // namespace VK_Battle
