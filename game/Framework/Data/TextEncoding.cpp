/*
 * Turns texts into bytes and back by a pair of functions for each code page, and finds the pair by
 * its number.
 */
#include "game/Framework/Data/TextEncoding.h"

#include "engine/Core/Unicode.h"

namespace {

std::string Same(std::string_view text) {
    return std::string(text);
}

std::string DecodeUtf16(std::string_view bytes) {
    std::u16string units;
    // The lower byte comes first, so 41 00 gives 0x0041; an odd last byte is dropped.
    for (size_t i = 0; i + 1 < bytes.size(); i += 2)
        units += static_cast<char16_t>(static_cast<uint8_t>(bytes[i]) | static_cast<uint8_t>(bytes[i + 1]) << 8);
    return Engine::FromUtf16(units);
}

}  // namespace

const TextEncoding TextEncoding::Utf8 = {65001, Same, Same};
const TextEncoding TextEncoding::Unicode = {1200, Engine::EncodeUtf16, DecodeUtf16};

const TextEncoding* TextEncoding::Find(int codePage) {
    // Static, so the returned pointer stays valid.
    static const TextEncoding chinese = {936, Engine::ToGb18030, Engine::FromGb18030};
    for (const TextEncoding* encoding : {&Utf8, &Unicode, &chinese})
        if (encoding->CodePage == codePage) return encoding;
    return nullptr;
}
