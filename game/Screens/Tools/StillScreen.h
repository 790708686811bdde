#pragma once

namespace VK_UI {

// As long as one exists, taps meet none of the screens, and without a line UIRoot tells the player what he waits for.
// For the way into a battle that the server knows of already: whoever leaves it, or opens something else, has lost that
// battle.
//
//     const StillScreen still;
//     const auto fight = co_await Ask(start);
class StillScreen {
public:
    StillScreen();
    ~StillScreen();
    StillScreen(const StillScreen&) = delete;
    StillScreen& operator=(const StillScreen&) = delete;

    static bool Exists();
};

}  // namespace VK_UI
