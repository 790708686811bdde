#pragma once

namespace VK_Battle {

// Stuns everybody in it, of either side, again and again. Seconds.
struct RandomStunComponent {
    float interval = 0, timer = 0;
    float stunnedTime = 0;
};

}  // namespace VK_Battle
