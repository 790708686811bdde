#include "game/DuveDez/VK_UI/Language.h"

#include "game/DuveDez/Config/Texts/TextConfig.h"

namespace VK_UI {
namespace {

std::string InLanguage(const TextConfig* row, const std::string& otherwise) {
    if (!row) return otherwise;
    switch (UISetting::mCurrentLanguage) {
        case 0: return row->chinese;
        case 1: return row->english;
        default: return otherwise;
    }
}

}  // namespace

std::string Language(const std::string& configText) {
    return InLanguage(DataConfig::Get<TextDataConfig>().Find(configText), configText);
}

std::string Language(int32_t textKey) {
    return InLanguage(DataConfig::GetConfig<TextConfig>(textKey, true), {});
}

}  // namespace VK_UI
