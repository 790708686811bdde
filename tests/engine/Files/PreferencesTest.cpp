/*
 * Checks what Preferences and ProtectedStorage keep on disk by writing with one object and reading
 * with a new one on the same path. Setters change only memory; Flush and Commit bring the changes
 * to the file. Current() of either class works in the persistent folder, which is a setting of the
 * whole process, so tests that use it set it again at their end. Content that can't be read is
 * moved or copied to a file with the ending .damaged, and the object starts empty.
 */
#include "engine/Files/Preferences.h"

#include <sys/stat.h>

#include "engine/Files/Files.h"
#include "engine/Files/Folders.h"
#include "engine/Files/ProtectedStorage.h"
#include "tests/engine/Files/TestFolder.h"
#include "tests/LogLines.h"

using namespace Engine;

TEST(Preferences, LiveInOneFileFromFlushOn) {
    const TestFolder folder;
    Files::SetPersistentFolder(folder / "game/");
    const std::string path = folder / "game/Preferences.json";
    Preferences& written = Preferences::Current();
    // The smallest int is written as a difference because 2147483648 doesn't fit into an int
    // literal.
    written.SetInt("_GAME_SPEED_", -2147483647 - 1);
    written.SetFloat("volume", 0.1f);
    // The last byte is not valid UTF-8. It comes back as the replacement character U+FFFD, while
    // the rest of the text survives.
    written.SetText("name", "你好 \"x\"\n\xFF");
    written.SetInt("gone", 1);
    written.Delete("gone");
    EXPECT_FALSE(std::filesystem::exists(path));
    EXPECT_TRUE(written.Flush());

    Preferences read(path);
    EXPECT_EQ(read.GetInt("_GAME_SPEED_"), -2147483647 - 1);
    EXPECT_EQ(read.GetFloat("volume"), 0.1f);
    EXPECT_EQ(read.GetText("name"), "你好 \"x\"\n\uFFFD");
    EXPECT_FALSE(read.Has("gone"));
    EXPECT_EQ(read.GetInt("gone", 7), 7);
    // A value of another type counts like a missing one: the caller gets the default.
    EXPECT_EQ(read.GetInt("name", 7), 7);
    read.DeleteAll();
    EXPECT_TRUE(read.Flush());
    EXPECT_FALSE(Preferences(path).Has("volume"));

    // Elsewhere, others hold. What can't be written is told, and stays to be written.
    Files::SetPersistentFolder(folder / "other");
    EXPECT_FALSE(Preferences::Current().Has("volume"));
    // A folder under the file's name makes the write fail.
    std::filesystem::create_directories(folder / "other/Preferences.json/in the way");
    Preferences::Current().SetInt("a", 1);
    EXPECT_FALSE(Preferences::Current().Flush());
    std::filesystem::remove_all(folder / "other/Preferences.json");
    // Nothing was set since the failed Flush, so this one writes the change that was still
    // pending.
    EXPECT_TRUE(Preferences::Current().Flush());
    EXPECT_EQ(Preferences(folder / "other/Preferences.json").GetInt("a"), 1);
    Files::SetPersistentFolder("");
}

TEST(Preferences, GamesSideBySideForgetNothingOfEachOther) {
    const TestFolder folder;
    Files::SetPersistentFolder(folder.Path);
    const std::string path = folder / "Preferences.json";
    Preferences first(path);
    first.SetInt("volume", 1);
    first.SetInt("speed", 1);
    first.Flush();
    // This object loads volume 1 and speed 1 before the first one changes anything more, so its
    // copy is out of date when it flushes.
    Preferences second(path);
    first.SetInt("language", 1);
    first.Delete("speed");
    second.SetInt("volume", 2);
    EXPECT_TRUE(first.Flush() && second.Flush());
    // Flush puts only an object's own changes onto what the file holds by then. The second one
    // therefore changes volume, keeps the new language and doesn't bring the deleted speed back.
    EXPECT_EQ(*Files::Read(path), "{\n  \"volume\": 2,\n  \"language\": 1\n}");

    ProtectedStorage::Current().Set("first", "a");
    ProtectedStorage::Current().Commit();
    ProtectedStorage other(folder / "Protected.bin");
    other.Set("second", "b");
    other.Commit();
    // Current() also shows what another object has committed to the same file in the meantime.
    EXPECT_EQ(ProtectedStorage::Current().Get("second"), "b");
    EXPECT_EQ(ProtectedStorage::Current().Get("first"), "a");
    Files::SetPersistentFolder("");
}

TEST(Preferences, ADamagedFileIsReportedKeptAsideAndReplacedByDefaults) {
    const TestFolder folder;
    const std::string path = folder / "file";
    Preferences good(path);
    good.SetText("a", "text");
    good.SetInt("b", 2);
    good.Flush();
    const std::string content = *Files::Read(path);
    // Zero bytes of the right length, valid JSON that is not an object, and two objects in a row.
    std::vector<std::string> damaged = {std::string(content.size(), '\0'), "[]", content + content};
    // The text ends with its closing brace, so each shorter piece is incomplete, down to the empty
    // file.
    for (size_t length = 0; length < content.size(); ++length) damaged.push_back(content.substr(0, length));
    for (const std::string& bytes : damaged) {
        Files::Save(path, bytes);
        // Has to exist before the preferences do, since the report comes while they load.
        LogLines log;
        Preferences preferences(path);
        EXPECT_FALSE(preferences.Has("a") || preferences.Has("b")) << bytes;
        EXPECT_THAT(log.Take(), testing::Contains(testing::HasSubstr(path))) << bytes;
        EXPECT_EQ(Files::Read(path + ".damaged"), bytes);
        preferences.SetInt("b", 3);
        EXPECT_TRUE(preferences.Flush());
        EXPECT_EQ(Preferences(path).GetInt("b"), 3);
    }
}

TEST(ProtectedStorage, OnlyItsOwnerOnItsMachineReadsIt) {
    const TestFolder folder;
    const std::string path = folder / "new/file";
    LogLines log;
    ProtectedStorage storage(path);
    storage.Set("ACCOUNT", "somebody");
    storage.Set("PASSWORD", "s3cret");
    storage.Set("gone", "x");
    storage.Delete("gone");
    EXPECT_TRUE(storage.Commit());
    struct stat status;
    ASSERT_EQ(stat(path.c_str(), &status), 0);
    // Only the owner may read and write; group and others get no rights.
    EXPECT_EQ(status.st_mode & 0777, 0600u);
    const std::string content = *Files::Read(path);
    for (const char* word : {"ACCOUNT", "somebody", "PASSWORD", "s3cret"}) EXPECT_EQ(content.find(word), content.npos);

    const ProtectedStorage read(path);
    EXPECT_EQ(read.Get("ACCOUNT"), "somebody");
    EXPECT_EQ(read.Get("PASSWORD"), "s3cret");
    EXPECT_EQ(read.Get("gone"), "");
    EXPECT_TRUE(storage.Commit());
    EXPECT_NE(*Files::Read(path), content) << "the same secrets must not look the same";

    // From another machine, cut short anywhere, or with any bit turned, it is set aside and the game goes on.
    EXPECT_EQ(ProtectedStorage(path, "another").Get("ACCOUNT"), "");
    EXPECT_TRUE(std::filesystem::exists(path + ".damaged"));
    // The file is moved aside, not copied, so nothing is left under its own name.
    EXPECT_FALSE(std::filesystem::exists(path));
    for (size_t i = 0; i < content.size(); ++i) {
        std::string turned = content;
        // The shift binds before the exclusive or, so each round turns one bit of byte i: for i =
        // 10 it is bit 2.
        turned[i] = static_cast<char>(turned[i] ^ 1 << i % 8);
        for (const std::string& bytes : {turned, content.substr(0, i)}) {
            Files::Save(path, bytes);
            EXPECT_EQ(ProtectedStorage(path).Get("ACCOUNT"), "") << i;
            EXPECT_EQ(Files::Read(path + ".damaged"), bytes);
        }
    }
    // The log has been collecting since the start of the test, so it covers the successful commits
    // as well as each damaged load.
    const auto lines = log.Take();
    for (const char* word : {"ACCOUNT", "somebody", "PASSWORD", "s3cret"})
        EXPECT_THAT(lines, testing::Each(testing::Not(testing::HasSubstr(word))));
}
