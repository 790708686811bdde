/*
 * Checks text held as UTF-8 but counted in UTF-16 units, character classes and case beyond ASCII,
 * decoding of other encodings, and the plain string helpers. Broken input is never refused here:
 * it turns into replacement characters.
 */
#include "engine/Core/Unicode.h"

#include "engine/Core/Text.h"

using namespace Engine;
using namespace std::string_literals;

TEST(Unicode, CountsAndCutsInUtf16Units) {
    const std::string text = "aé中😀z";  // 1, 2, 3, 4 and 1 bytes; the fourth takes two units
    EXPECT_EQ(Utf16Length(text), 6u);
    EXPECT_EQ(Utf16Find(text, "z"), 5u);
    EXPECT_EQ(Utf16Substring(text, 1, 2), "é中");
    // The emoji fills units 3 and 4, which puts z at 5.
    EXPECT_EQ(Utf16Substring(text, 3, 2), "😀");
    EXPECT_EQ(Utf16Substring(text, 5), "z");
    EXPECT_EQ(Utf16Substring(text, 99), "");
    // One question mark for each UTF-16 unit, so the emoji gives two.
    EXPECT_EQ(ToAscii(text), "a????z");
    EXPECT_EQ(FromUtf16(ToUtf16(text)), text);
    // Broken bytes: a lone trail, a cut character, an overlong form.
    EXPECT_EQ(Utf16Length("\x80x\xE4\xB8"), 4u);
    // Both bytes of the overlong form are replaced, each by its own mark.
    EXPECT_EQ(FromUtf16(ToUtf16("\xC0\xAF")), "\uFFFD\uFFFD");
}

TEST(Unicode, KnowsLettersDigitsAndCaseOfAllScripts) {
    const std::tuple<char32_t, bool, bool> cases[] = {
        {U'a', true, false},   {U'É', true, false},  {U'中', true, false},      {U'я', true, false},
        {U'7', false, true},   {U'٣', false, true},  {U'½', false, false},      {U'_', false, false},
        {U'，', false, false}, {U'😀', false, false}, {0xFFFFFFFF, false, false}};
    for (const auto& [character, letter, digit] : cases) {
        EXPECT_EQ(IsLetter(character), letter) << uint32_t(character);
        EXPECT_EQ(IsDigit(character), digit) << uint32_t(character);
    }
    // The ß has no single capital letter and stays as it is.
    EXPECT_EQ(ToUpper("straße я"), "STRAßE Я");
    EXPECT_TRUE(EqualsIgnoringCase("ÉCOLE 中", "école 中"));
    EXPECT_FALSE(EqualsIgnoringCase("ab", "abc"));
    // This position is in bytes, unlike that of Utf16Find: three for 中 and two for "He".
    EXPECT_EQ(FindIgnoringCase("中Hello", "LL"), 5u);
    EXPECT_EQ(FindIgnoringCase("abc", "cd"), std::string::npos);
}

TEST(Unicode, ReadsFilesInOtherEncodings) {
    const std::string text = "中a😀";
    EXPECT_EQ(DecodeText(text), text);
    EXPECT_EQ(DecodeText("\xEF\xBB\xBF" + text), text);
    EXPECT_EQ(DecodeText(std::string(Utf16Mark) + EncodeUtf16(text)), text);
    // Big-endian with its mark. The s suffix keeps the zero byte, at which a plain literal would
    // end.
    EXPECT_EQ(DecodeText("\xFE\xFF\x4E\x2D\0a"s), "中a");
    // The literal is split because the a would otherwise be read as another hex digit.
    EXPECT_EQ(ToGb18030("中a"), "\xD6\xD0"s + "a");
    EXPECT_EQ(FromGb18030(ToGb18030(text)), text);
    EXPECT_EQ(FromGb18030("a\xFF"), "a\uFFFD");
}

TEST(Text, SplitsJoinsAndReplaces) {
    // Empty parts are kept, also at the end, and empty text gives one empty part.
    EXPECT_THAT(Split("a,,b,", ","), testing::ElementsAre("a", "", "b", ""));
    EXPECT_THAT(Split("", ","), testing::ElementsAre(""));
    EXPECT_EQ(Join(std::vector{1, 2, 3}, ", "), "1, 2, 3");
    // The inserted text holds the search text itself and must not be searched again.
    EXPECT_EQ(Replace("XaXX", "X", "XY"), "XYaXYXY");
    EXPECT_EQ(Trim("\t a b\r\n"), "a b");
}
