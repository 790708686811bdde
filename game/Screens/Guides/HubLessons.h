#pragma once

#include <cstdint>

namespace VK_UI {

// What the screens beside the battles explain after the first victory on a level of the story. It is noted as that is
// won: the player may close the game before he sees the hub.
struct HubLessons {
    static void Await(int32_t level);
    static void Begin();  // for the hub
};

}  // namespace VK_UI
