#pragma once

#include "game/Tables/Config/DataConfig.h"

// A text of the game under the key Name.
class TextConfig : public SerializationConfigBase {
public:
    using Table = class TextDataConfig;

    std::string chinese;
    std::string english;

    const std::string& In(int32_t language) const;  // 0 Chinese, 1 English; else its key

    static const Engine::FieldTable& Fields();
};

class TextDataConfig : public DataConfigSerializationBase<TextConfig> {
public:
    // The text in the player's language; the key itself when there is none.
    static std::string Language(const std::string& key);
};

// The message of a server error.
class ErrorConfig : public SerializationConfigBase {
public:
    using Table = class ErrorDataConfig;

    std::string text;  // key

    static const Engine::FieldTable& Fields();
};

class ErrorDataConfig : public DataConfigSerializationBase<ErrorConfig> {};
