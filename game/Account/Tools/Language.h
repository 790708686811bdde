#pragma once

#include <string>

#include "game/Tables/Config/PlayerFacts.h"

namespace VK_UI {

class UISetting {
public:
    static inline int32_t& mCurrentLanguage = ThePlayer->Language;  // 0 Chinese, 1 English

    // The player's choice, a preference; Chinese without one. The texts on the screen follow it.
    static void LoadLanguage();
};

// Texts of the text table in the player's language. A key without a row is its own text; a number without one is none.
std::string Language(const std::string& configText);
std::string Language(int32_t textKey);

}  // namespace VK_UI
