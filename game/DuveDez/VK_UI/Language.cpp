/*
 * Turns a text, or the key of a row in TextConfig, into the player's wording; a key without a row
 * gives an empty string.
 */
#include "game/DuveDez/VK_UI/Language.h"

#include "game/DuveDez/Config/Texts/TextConfig.h"

namespace VK_UI {

std::string Language(const std::string& configText) {
    return TextDataConfig::Language(configText);
}

std::string Language(int32_t textKey) {
    const auto* row = DataConfig::GetConfig<TextConfig>(textKey);
    return row ? TextDataConfig::Language(row->Name) : std::string();
}

}  // namespace VK_UI
