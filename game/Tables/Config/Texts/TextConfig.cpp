/*
 * Finds a text by its key and gives it in the language that ThePlayer holds at the moment of the
 * call, so a switch of language shows in the next lookup.
 */
#include "game/Tables/Config/Texts/TextConfig.h"

#include "game/Tables/Config/PlayerFacts.h"
#include "game/Tables/Config/TableClass.h"

CONFIG_FIELDS(TextConfig, SerializationConfigBase, chinese, english)
CONFIG_FIELDS(ErrorConfig, SerializationConfigBase, text)

CONFIG_TABLE(TextDataConfig, "本地化")
CONFIG_TABLE(ErrorDataConfig, "错误码")

const std::string& TextConfig::In(int32_t language) const {
    // Returns a reference into the row. A column left empty is returned empty, without falling
    // back to the key.
    return language == 0 ? chinese : language == 1 ? english : Name;
}

std::string TextDataConfig::Language(const std::string& key) {
    const TextConfig* text = DataConfig::Get<TextDataConfig>().Find(std::string_view(key));
    return text ? text->In(ThePlayer->Language) : key;
}
