#include "game/Tables/Config/Texts/TextConfig.h"

#include "game/Tables/Config/PlayerFacts.h"
#include "game/Tables/Config/TableClass.h"

CONFIG_FIELDS(TextConfig, SerializationConfigBase, chinese, english)
CONFIG_FIELDS(ErrorConfig, SerializationConfigBase, text)

CONFIG_TABLE(TextDataConfig, "本地化")
CONFIG_TABLE(ErrorDataConfig, "错误码")

std::string TextDataConfig::Language(const std::string& key) {
    const TextConfig* text = DataConfig::Get<TextDataConfig>().Find(std::string_view(key));
    if (!text) return key;
    return ThePlayer.Language == 0 ? text->chinese : ThePlayer.Language == 1 ? text->english : key;
}
