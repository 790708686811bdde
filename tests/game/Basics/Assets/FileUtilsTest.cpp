/*
 * Checks the path helpers against a table of inputs and results, then saves, finds and copies real
 * files in a temporary folder. The second test is one chain: each step works on what the earlier
 * ones left on disk, so the order of its lines matters.
 */
#include "game/Basics/Assets/FileUtils.h"

#include "tests/engine/Files/TestFolder.h"
#include "tests/game/World/LoggedLines.h"

using namespace Varnok;

TEST(FileUtils, Paths) {
    // Some results are surprising but fixed here: the extension is cut at the last dot even if
    // that dot is in a folder's name, a name without a folder is its own directory, and a second
    // path that starts with a slash replaces the first.
    const struct {
        std::string Result, Expected;
    } cases[] = {
        {FileUtils::GetFilename("a\\b/c.txt"), "c.txt"},
        {FileUtils::GetFilenameWithoutExtension("a.b/c.tar.gz"), "c.tar"},
        {FileUtils::GetFilePathWithoutExtension("notes.old/readme"), "notes"},
        {FileUtils::GetDirectoryName("a\\b\\c"), "a/b"},
        {FileUtils::GetDirectoryName("name"), "name"},
        {FileUtils::GetParentPath("a/b/"), "a"},
        {FileUtils::GetParentPath("a//"), "a"},
        {FileUtils::PathCombine("a/", "b\\c"), "a/b/c"},
        {FileUtils::PathCombine("a", "/b"), "/b"},
        {FileUtils::PathNormalize("A\\B"), "a/b"},
        {FileUtils::GetRelativePath("game/Bundle/Resources/ui/a.txt", "Bundle/Resources"), "ui/a.txt"},
        {FileUtils::GetRelativePath("ui/a.txt", "Bundle"), "ui/a.txt"},
        {FileUtils::GetResourcesFilename("x/Bundle/Resources/ui/a.txt"), "ui/a"},
    };
    for (const auto& one : cases) EXPECT_EQ(one.Result, one.Expected);
}

TEST(FileUtils, SavingNeverDestroysAFolder) {
    const TestFolder folder;
    LoggedLines logged;
    FileUtils::SaveText(folder / "new/deep/a.TXT", "one");
    FileUtils::SaveText(folder / "new/deep/a.TXT", "two");
    EXPECT_EQ(FileUtils::LoadFileText(folder / "new/deep/a.TXT"), "two");
    EXPECT_THAT(logged.Take(), testing::IsEmpty());

    // "new" is a folder by now, so saving a text under that name has to fail with a logged line
    // and leave its contents alone.
    FileUtils::SaveText(folder / "new", "three");
    EXPECT_THAT(logged.Take(), testing::Contains(testing::HasSubstr(folder / "new")));
    EXPECT_EQ(FileUtils::LoadFileText(folder / "new/deep/a.TXT"), "two");

    // The search goes down into subfolders and ignores the case of the extension.
    EXPECT_THAT(FileUtils::FindFilenameByDirectory(folder.Path, {".txt"}).value(),
                testing::ElementsAre(folder / "new/deep/a.TXT"));
    FileUtils::CopyDirectory(folder / "new", folder / "copy", false);
    EXPECT_EQ(FileUtils::LoadFileText(folder / "copy/deep/a.TXT"), "two");
    FileUtils::InitDirectory(folder / "new");
    // The source has just been emptied. Copying it with true first removes the old target, and
    // since there is nothing to copy, no target is created again.
    FileUtils::CopyDirectory(folder / "new", folder / "copy", true);
    EXPECT_FALSE(std::filesystem::exists(folder / "copy"));
}
