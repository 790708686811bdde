/*
 * Checks the compression, packages, path rules and settings files that the updates build on.
 * Compression is held to exact bytes as well as to a round trip, so a change of the format shows
 * even if both directions change together. Packages are also cut short at each length.
 */
#include "game/Basics/Patch/PackageUtils.h"

#include "engine/Core/Codecs.h"
#include "engine/Files/Files.h"
#include "engine/Files/Folders.h"
#include "game/Basics/Assets/PathUtils.h"

using namespace Varnok;

TEST(PackageUtils, TheSameInputGivesTheseBytes) {
    std::string ascending;
    // 33 different characters, '0' to 'P', one more than a run of plain bytes can hold.
    for (char i = 0; i < 33; ++i) ascending += static_cast<char>('0' + i);
    // A first byte below 20 hex announces that many plain bytes plus one: 01 is followed by two.
    // The 40 X are two plain ones, then e01b00, which copies 7 + 27 + 2 = 36 from one byte back,
    // then two plain ones again.
    const std::pair<std::string, std::string> cases[] = {
        {"", ""},
        {"a", "0061"},
        {"ab", "016162"},
        {"abc", "02616263"},
        {std::string(40, 'X'), "015858e01b00015858"},
        {ascending, "1f" + Engine::Hex(std::string_view(ascending).substr(0, 32)) + "0050"},
    };
    for (const auto& [plain, packed] : cases) {
        const std::string bytes = LZFUtils::Compress(plain);
        EXPECT_EQ(Engine::Hex(bytes), packed);
        EXPECT_EQ(LZFUtils::Decompress(bytes), plain);
    }
    std::string text;
    // The squares repeat their remainders every 977 numbers, so the text must get smaller. The
    // largest, 19999 squared, still fits an int.
    for (int i = 0; i < 20000; ++i) text += std::to_string(i * i % 977) + (i % 7 ? "," : "\n");
    const std::string bytes = LZFUtils::Compress(text);
    EXPECT_LT(bytes.size(), text.size());
    EXPECT_EQ(LZFUtils::Decompress(bytes), text);
}

TEST(PackageUtils, FilesComeBackAndDamagedOnesAreRefused) {
    for (const std::string content : {"", "a", "Rising sun, 升起的太阳", "walk walk walk walk walk"}) {
        const std::string file = PackageUtils::Pack(PackageUtils::FileType::Animation, content);
        // Bytes after the end of a package don't disturb it, while each shorter piece of it is
        // refused.
        const auto read = PackageUtils::Parse(file + "more");
        ASSERT_TRUE(read) << content;
        EXPECT_EQ(read->data, content);
        for (size_t length = 0; length < file.size(); ++length)
            EXPECT_FALSE(PackageUtils::Parse(std::string_view(file).substr(0, length))) << content << length;
    }
    // Asks for a copy of three bytes from one back, when nothing has been written yet. The length
    // is given because the zero would end the string.
    EXPECT_THROW(LZFUtils::Decompress(std::string("\x20\0", 2)), std::runtime_error);
}

TEST(PathUtils, JoinsAndChecksPaths) {
    EXPECT_EQ(PathUtils::CombineSlash("a", "b"), "a/b");
    EXPECT_EQ(PathUtils::CombineSlash("a\\", "b"), "a\\b");
    // A second path that starts at the root replaces the first.
    EXPECT_EQ(PathUtils::CombineSlash("a", "/b"), "/b");
    EXPECT_EQ(PathUtils::CombineSlash("a", ""), "a");
    EXPECT_EQ(PathUtils::FixTrailingDirectorySeparators("a/\\"), "a\\");
    EXPECT_EQ(PathUtils::FixTrailingDirectorySeparators("a/"), "a/");
    // Case doesn't matter, a question mark stands for exactly one character, and a plus is just a
    // plus.
    EXPECT_TRUE(PathUtils::FitsWildcard("DATA1.BIN", "data?.bin"));
    EXPECT_FALSE(PathUtils::FitsWildcard("data12.bin", "data?.bin"));
    EXPECT_TRUE(PathUtils::FitsWildcard("a+bc", "a+b*"));
    for (const char* good : {"a", "assets/ui.bundle", "a..b/c"}) EXPECT_TRUE(PathUtils::StaysWithin(good)) << good;
    // Two dots are refused as a whole part of a path, but not inside a name such as a..b.
    for (const char* bad : {"", "/a", "../a", "a/../../b", "a//b", "a\\b", "C:/a", "./a", "a/"})
        EXPECT_FALSE(PathUtils::StaysWithin(bad)) << bad;
}

TEST(IniUtils, AValueIsFoundInItsSectionOnly) {
    const std::string file = (Engine::Files::PersistentFolder() / "settings.ini").string();
    // The file lies in a lasting folder and could hold the values of an earlier run.
    std::filesystem::remove(file);
    IniUtils::WritePrivateProfileString("Global", "UpgradeMode", "program", file);
    // This key is also the end of UpgradeMode, which stands before it, so a search for part of a
    // line would find the wrong value.
    IniUtils::WritePrivateProfileString("Global", "Mode", "fast", file);
    IniUtils::WritePrivateProfileString("Other", "Mode", "slow", file);
    IniUtils::WritePrivateProfileString("Global", "Mode", "faster", file);
    EXPECT_EQ(IniUtils::GetPrivateProfileString("Global", "UpgradeMode", "", file), "program");
    EXPECT_EQ(IniUtils::GetPrivateProfileString("Global", "Mode", "", file), "faster");
    EXPECT_EQ(IniUtils::GetPrivateProfileString("Other", "Mode", "", file), "slow");
    EXPECT_EQ(IniUtils::GetPrivateProfileString("Other", "UpgradeMode", "none", file), "none");
}
