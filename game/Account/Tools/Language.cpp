/*
 * Applies the stored choice of language and looks up texts by key or by row number.
 */
#include "game/Account/Tools/Language.h"

#include "engine/Files/Preferences.h"
#include "engine/Platform/Platform.h"
#include "engine/UI/Text.h"
#include "game/Tables/Config/Texts/TextConfig.h"

namespace VK_UI {

void UISetting::LoadLanguage() {
    const int32_t chosen = Engine::Preferences::Current().GetInt("Language");
    const bool known = Engine::Platform::Locales().Select(static_cast<size_t>(chosen));
    // A number that Select turns down falls back to 0. This has to be set before the texts are
    // refreshed, since they follow it.
    mCurrentLanguage = known ? chosen : 0;
    Engine::TextTable::Refresh();
}

std::string Language(const std::string& configText) {
    return TextDataConfig::Language(configText);
}

std::string Language(int32_t textKey) {
    const auto* row = DataConfig::GetConfig<TextConfig>(textKey);
    return row ? TextDataConfig::Language(row->Name) : std::string();
}

}  // namespace VK_UI
