#pragma once

namespace VK_Battle {

// The player's hero is enchanted: purple, and he goes where the player doesn't want him to.
struct EnchantTimeComponent {
    float time = 0;  // seconds left
};

// For so many seconds more. Nothing happens to a hero who is invincible.
void EnchantPlayer(float seconds);

}  // namespace VK_Battle
