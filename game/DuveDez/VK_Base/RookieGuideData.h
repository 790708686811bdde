#pragma once

#include <functional>
#include <string>
#include <utility>

namespace VK_Base {

// What the screens remember across a battle.
class RookieGuideData {
public:
    // Steps of a battle-royale room, as the server counts them.
    static constexpr int32_t ePickHero = 3, eLoad = 4;

    static inline bool UseSoldier = false;                 // fights with a borrowed soldier
    static inline std::string LastOpenBeforeBattleUIType;  // the form from which the battle was started
    static inline std::pair<std::string, std::string> mOpenPanelAfterBattle;  // a form, and its button to click
    static inline std::function<void()> mGoToPanel;
    static inline int32_t mNeedOpenUI = 0;  // the step of the room to go back to
};

}  // namespace VK_Base
