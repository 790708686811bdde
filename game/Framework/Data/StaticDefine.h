#pragma once

#include <string>
#include <string_view>
#include <typeinfo>

#include "engine/Core/Value.h"
#include "game/Framework/Data/FieldType.h"
#include "game/Framework/Data/TextEncoding.h"

// What the data classes share: the encoding of their texts, the hash of names, and the codes of value kinds.
class StaticDefine {
public:
    inline static const std::string CloneIDKey = "mCloneActorID";  // the payload key of a cloned actor's id
    static bool debug;                                             // logs keys that an array refuses

    // Of every text in every byte form; UTF-8 unless SetCodePage, which throws for an unknown page, chose another.
    static const TextEncoding* mUseCodePage;
    static void SetCodePage(int codepage);
    static std::string GetBytes(std::string_view strVal) { return mUseCodePage->Encode(strVal); }
    static std::string GetString(std::string_view scrData) { return mUseCodePage->Decode(scrData); }
    // Copies the bytes of the text into destData; false when they don't fit.
    static bool GetBytes(std::string_view strVal, std::string& destData, size_t destPos);

    // Turns the name of a message, an event or a text key into a number. 0 for no text and beyond 1040 bytes.
    static int32_t StringID(std::string_view strVal);

    // FIELD_NULL for none and for a kind that the byte forms don't know.
    static FIELD_TYPE GetType(const Engine::Value& obj);
    static std::string ToStringType(FIELD_TYPE eType);            // "INT"; empty for a code without a name
    static FIELD_TYPE ToType(std::string_view strType);           // of the types that a table in text form can hold
    static const std::type_info* ToObjectType(FIELD_TYPE eType);  // null for a code without values
    // The value as tables and dumps print it.
    static std::string ToText(const Engine::Value& obj);
};
