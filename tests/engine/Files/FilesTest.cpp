/*
 * Saves, reads and lists real files in a temporary folder, then indexes the same content as a zip
 * archive and as a plain folder. Each test has its own TestFolder, but the persistent folder is a
 * setting of the whole process, so the test that changes it sets it again at its end. A
 * PackageIndex is used in a fixed order: Step until it returns false, then Find, then Open on the
 * entry found.
 */
#include "engine/Files/Files.h"

#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/Core/Codecs.h"
#include "engine/Files/Folders.h"
#include "engine/Files/PackageIndex.h"
#include "tests/engine/Core/MakeZip.h"
#include "tests/engine/Files/TestFolder.h"

using namespace Engine;

TEST(Files, SavedFilesComeBackAndNothingInTheWayIsLost) {
    const TestFolder folder;
    const std::string path = folder / "a/b/text.txt";
    EXPECT_EQ(Files::Read(path), std::nullopt);
    EXPECT_EQ(Files::ReadText(path), "");
    // The order matters: the empty text must cut off what "first" left, and the zero bytes show
    // that the length doesn't come from a terminator.
    for (const std::string& content : {std::string("first"), std::string(), std::string(200'000, '\0')}) {
        Files::Save(path, content);
        EXPECT_EQ(Files::Read(path), content);
    }
    EXPECT_THROW(Files::Save(folder / "a/b", "a folder stands here"), std::runtime_error);
    EXPECT_THROW(Files::Save(path + "/below", "a file stands here"), std::runtime_error);
    Files::Save(folder / "a/marked.txt", "\xFF\xFEh\0i\0");
    // The two failed saves must leave nothing behind, not even a partly written file. Paths are
    // relative to the listed folder.
    EXPECT_EQ(Files::List(folder.Path), (std::vector<std::string>{"a/b/text.txt", "a/marked.txt"}));
    EXPECT_EQ(Files::List(folder / "a", false), std::vector<std::string>{"marked.txt"});
    EXPECT_TRUE(Files::List(folder / "none").empty());
}

TEST(Files, AProgramKilledWhileSavingLeavesAWholeFile) {
    const TestFolder folder;
    // The contents differ in letter and length, so a mixed or shortened file equals neither.
    const std::string path = folder / "file", contents[] = {std::string(300'000, 'a'), std::string(500'000, 'b')};
    Files::Save(path, contents[0]);
    for (int i = 0; i < 20; ++i) {
        const pid_t saver = fork();
        if (saver == 0) {
            // The loop has no end, so the child never returns into the test framework; only the
            // signal stops it.
            for (int turn = 0;; ++turn) Files::Save(path, contents[turn % 2]);
        }
        // The wait grows from 3000 to 10049 microseconds over the rounds, so that the kill hits
        // different moments of a save.
        usleep(3000 + static_cast<useconds_t>(i) * 371);
        kill(saver, SIGKILL);
        // Once the child is reaped, nothing can change the file while it is read.
        waitpid(saver, nullptr, 0);
        EXPECT_THAT(contents, testing::Contains(*Files::Read(path)));
    }
    Files::ClearUnfinished(folder.Path);
    EXPECT_EQ(Files::List(folder.Path), std::vector<std::string>{"file"});
}

TEST(Files, WhatCannotBeReadOrWrittenIsNamedAndStaysWhereItIs) {
    const TestFolder folder;
    std::filesystem::create_directories(folder
                                        / "accounts");  // nobody reads this as a file, not even the administrator
    EXPECT_THROW(Files::Load(folder / "accounts", [](auto&) {}), std::runtime_error);
    EXPECT_TRUE(std::filesystem::exists(folder / "accounts"));

    Files::Save(folder / "data/Log/old.txt", "");
    Files::SetPersistentFolder(folder / "data");
    EXPECT_NO_THROW(Files::PreparePersistentFolder());
    EXPECT_EQ(Files::List(folder / "data"), std::vector<std::string>{"Log/old.txt"});
    // A file can't serve as the folder, and the error has to name the path.
    Files::SetPersistentFolder(folder / "data/Log/old.txt");
    try {
        Files::PreparePersistentFolder();
        ADD_FAILURE() << "a file stands in its way";
    } catch (const std::runtime_error& error) {
        EXPECT_THAT(error.what(), testing::HasSubstr("data/Log/old.txt"));
    }
    Files::SetPersistentFolder("");
}

TEST(PackageIndex, FindsTheFilesOfFoldersAndArchivesAndReadsThemInPlace) {
    const TestFolder folder;
    std::string large;
    for (int i = 0; i < 5000; ++i) large += std::to_string(i) + "\n";
    // Only ui.bundle and readme.txt get indexed: the others are marked false, lie in assets/bin or
    // lie outside assets.
    Files::Save(folder / "package.zip", MakeZip({{"assets/Bundles/ui.bundle", large},
                                                 {"assets/bundles/big.bundle", "compressed", false},
                                                 {"assets/bin/engine", "own data"},
                                                 {"classes", "elsewhere"},
                                                 {"assets/readme.txt", "read me"}}));
    Files::Save(folder / "folder/Bundles/ui.bundle", large);
    Files::Save(folder / "folder/readme.txt", "read me");

    for (const std::string& package : {folder / "package.zip", folder / "folder"}) {
        PackageIndex index(package);
        int frames = 1;
        // Nothing can be found until the last step is done. The archive takes three steps that
        // return true and a final one that returns false, hence 4 frames.
        for (; index.Step(); ++frames) EXPECT_EQ(index.Find("readme.txt"), nullptr);
        EXPECT_EQ(frames, package.ends_with(".zip") ? 4 : 1);
        ASSERT_EQ(index.Entries().size(), 2u);
        EXPECT_EQ(index.Find("bundles"), nullptr);
        const auto* entry = index.Find("BUNDLES/UI.bundle");
        ASSERT_TRUE(entry);
        EXPECT_EQ(entry->Path, "Bundles/ui.bundle");

        const auto stream = PackageIndex::Open(*entry);
        EXPECT_EQ(std::string(std::istreambuf_iterator<char>(*stream), {}), large);
        stream->clear();
        // The text has 23890 bytes, so each place is inside it. The jumps go both forward and
        // back, and positions count from the start of the entry, not of the archive.
        for (const int place : {9000, 5, 23000, 0}) {
            char part[3];
            stream->seekg(place).read(part, 3);
            EXPECT_EQ(std::string(part, 3), large.substr(static_cast<size_t>(place), 3));
            EXPECT_EQ(stream->tellg(), place + 3);
        }
        stream->seekg(-2, std::ios::end);
        EXPECT_EQ(stream->get(), large[large.size() - 2]);
        // In the archive more bytes follow the entry, so the stream itself must keep to the
        // entry's end.
        EXPECT_FALSE(stream->seekg(1, std::ios::end));
    }
    // Lookup ignores case, so these two names would be the same entry.
    Files::Save(folder / "twice.zip", MakeZip({{"assets/a", ""}, {"assets/A", ""}}));
    for (const char* bad : {"twice.zip", "none.zip"}) {
        PackageIndex index(folder / bad);
        // The constructor stands outside the check: even for a missing archive, the error must
        // come from Step.
        EXPECT_THROW(while (index.Step()), std::runtime_error) << bad;
        EXPECT_TRUE(index.Entries().empty());
    }
}
