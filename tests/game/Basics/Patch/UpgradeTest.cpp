/*
 * Lets the game's updater follow a server in the same process, and checks after each start which
 * version the game finds. Run plays one start and Assets reads the outcome; in between, tests
 * change the published version, the answers, the locks or the stored files. The cache outlasts a
 * Run, so a broken update can be taken up by the next. The content folder, the program's identity
 * and the switches belong to the whole test program, so the fixture puts them back. Later tests
 * use the downloader and the version parser on their own.
 */
#include "engine/Assets/Content.h"
#include "engine/Core/Codecs.h"
#include "engine/Files/FileLock.h"
#include "engine/Files/Files.h"
#include "engine/Files/Folders.h"
#include "engine/Platform/Platform.h"
#include "game/Basics/Patch/DownloadManager.h"
#include "game/Basics/Patch/UpdateStage.h"
#include "game/Basics/Patch/UpgradeManager.h"
#include "game/Basics/Settings/LocalCacheManager.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Basics/Timers/TimerManager.h"
#include "tests/game/Basics/Net/NetFixture.h"
#include "tests/game/Basics/Patch/PatchServer.h"

using namespace Varnok;
using Export = UpgradeExportUtils;
namespace fs = std::filesystem;

namespace {

// A game that follows a server of updates.
class UpgradeTest : public NetTest {
protected:
    // The server has already made its project when this runs. The switches come last, when the
    // content folder and the program's identity are those of the test.
    UpgradeTest() {
        fs::remove_all(SystemConfig::CacheFolder());
        Server.Write("content/Config/LoginServer.txt", "-androidip:Game.example\n-androidport:7000");
        Server.Write("content/Config/ClientVersion.txt", "1.4.2");
        Engine::Content::SetFolder(m_folder / "content");
        Engine::Platform::Program() = {"Game", "1.4.2", "com.example.game"};
        SystemSwitch::Initialize();
    }
    // The managers end before their folders change under them. The stage, the configuration and
    // the switches are set up again only after the old content folder and identity are back and
    // the cache is gone.
    ~UpgradeTest() override {
        UpgradeManager::Exit();
        LocalCacheManager::Exit();
        TimerManager::Clear();
        Engine::Content::SetFolder(m_content);
        Engine::Platform::Program() = m_program;
        fs::remove_all(SystemConfig::CacheFolder());
        UpdateStage::Apply();
        SystemConfig::Initialize();
        SystemSwitch::Initialize();
    }

    // A start of the game; true when the update went to its end before so many answers of the server were over.
    bool Run(int answers = 1 << 30) {
        TimerManager::Clear();
        Server.AnswersLeft = answers;
        m_failures.clear();
        // Comes before the managers, as what an earlier start has left ready must be in place
        // before the content is used.
        UpdateStage::Apply();
        LocalCacheManager::Initialize();
        bool hasFinished = false;
        UpgradeManager::Initialize({.Finished = [&] { hasFinished = true; },
                                    .Progress = [this](int64_t current, int64_t total) { m_left = total - current; },
                                    .Failure = [this](const std::string& info) { m_failures.push_back(info); },
                                    .PackFinished = [this](const std::string& path) { m_package = path; },
                                    .Unreachable = Asked});
        // A start ends in one of three ways: the update is through, a new application has been
        // fetched, or the server gave out and nobody is there to try again. With Asked set, the
        // last doesn't count, since the player's answer may bring the server back.
        EXPECT_TRUE(Goes([&] { return hasFinished || !m_package.empty() || (Server.AnswersLeft < 0 && !Asked); }));
        // The callbacks refer to hasFinished, so the manager has to end before this method
        // returns.
        UpgradeManager::Exit();
        LocalCacheManager::Exit();
        return hasFinished;
    }
    // What failed is tried again after a while.
    template <class F>
    bool Goes(F&& condition) {
        // Timers move only when ticked, so without this the waiting retries would never begin.
        const auto tick = [&] {
            TimerManager::Tick();
            return condition();
        };
        return Until(tick, 0.05);
    }

    // What the game finds of the updates.
    static std::map<std::string, std::string> Assets() {
        std::map<std::string, std::string> assets;
        // A bundle that is listed but can't be read stays in the map as "none", so a comparison
        // fails instead of missing it.
        for (const std::string& address : Engine::Content::List("", ".bundle"))
            assets[address] = Engine::Content::Read(address).value_or("none");
        return assets;
    }
    static std::string Cache(const std::string& name) { return SystemConfig::CacheFolder() + name; }

    std::function<void(std::function<void()> again)> Asked;  // whether the player tries once more
    std::vector<std::string> m_failures;
    // Run doesn't clear this, and while it is set the next Run ends at once.
    std::string m_package;
    int64_t m_left = 0;  // bytes

    const fs::path m_folder = Engine::Files::PersistentFolder() / "upgrade";
    // Wipes m_folder and builds its project there, so the folder has to be declared first.
    PatchServer Server{m_folder};

private:
    // Both are noted before the constructor's body changes them, for the destructor to put back.
    const fs::path m_content = Engine::Content::Folder();
    const Engine::Platform::Identity m_program = Engine::Platform::Program();
};

// A file turns into a folder, and back.
const std::map<std::string, std::string> First{
    {"ui.bundle", std::string(2500, 'u')}, {"old.bundle", "old"}, {"map.bundle", "a map"}},
    Second{{"ui.bundle", std::string(3500, 'v')}, {"old.bundle/new.bundle", "new"}, {"map.bundle", "a map"}};

}  // namespace

TEST_F(UpgradeTest, AnUpdateBrokenOffAnywhereLeavesOneWholeVersion) {
    Server.Publish(First);
    ASSERT_TRUE(Run()) << testing::PrintToString(m_failures);
    EXPECT_EQ(Assets(), First);
    EXPECT_EQ(SystemConfig::GetClientVersion(), "1.4.2");

    Server.Publish(Second);
    // The server answers 0 requests in the first start, then 1, then 2, until an update gets
    // through. What earlier starts have fetched stays in the cache.
    int answers = 0;
    while (!Run(answers++)) ASSERT_EQ(Assets(), First) << "after " << answers << " answers";
    // Makes sure that the update was broken off at several places, and didn't succeed at once.
    EXPECT_GT(answers, 5);
    EXPECT_EQ(Assets(), Second);
    EXPECT_TRUE(m_failures.empty()) << testing::PrintToString(m_failures);

    // The game ends while the files go to their places.
    for (const std::string name : {"assets/ui.bundle", "Android_Version.txt"}) {
        // Two files go back to where they wait, as if the program had ended after moving only the
        // others.
        fs::create_directories(fs::path(Cache("Patch/Ready/Files/" + name)).parent_path());
        fs::rename(Cache(name), Cache("Patch/Ready/Files/" + name));
    }
    // The server answers nothing, so the files can only come from the disk. The start doesn't
    // finish, yet the version is whole.
    EXPECT_FALSE(Run(0));
    EXPECT_EQ(Assets(), Second);

    // What is damaged doesn't count, and comes again.
    Engine::Files::Save(Cache("assets/ui.bundle"), std::string(3500, 'w'));
    // The damaged file has its old size of 3500, so only its content gives it away. With no server
    // to replace it, it is left out.
    EXPECT_FALSE(Run(0));
    EXPECT_FALSE(Assets().contains("ui.bundle"));
    EXPECT_TRUE(Run());
    EXPECT_EQ(Assets(), Second);
    fs::remove(Cache("Android_Verify.bytes"));
    // Without the control file the whole stored version counts for nothing, although its bundles
    // are still there.
    EXPECT_FALSE(Run(0));
    EXPECT_TRUE(Assets().empty());
    EXPECT_TRUE(Run());
    EXPECT_EQ(Assets(), Second);

    // Back, past something that nobody knows.
    Server.Publish(First);
    // In the second version old.bundle is a folder, and the first needs a file there. The unknown
    // folder inside must not keep it from being replaced.
    fs::create_directories(Cache("assets/old.bundle/full"));
    EXPECT_TRUE(Run());
    EXPECT_EQ(Assets(), First);

    // A newer application has newer content.
    Engine::Platform::Program().Version = "1.5.0";
    // The stored update belongs to 1.4.2. It is dropped without asking a server.
    UpdateStage::Apply();
    EXPECT_TRUE(Assets().empty());
}

TEST_F(UpgradeTest, GamesSideBySideKeepTheirVersions) {
    Server.Publish(First);
    ASSERT_TRUE(Run());
    {
        // Stands for another running game that reads these files. The start comes to its end, but
        // the new version has to wait.
        Engine::FileLock other(Cache("InUse.lock"));
        other.Share();
        Server.Publish(Second);
        EXPECT_TRUE(Run());
        EXPECT_EQ(Assets(), First);
        EXPECT_EQ(Engine::Files::Read(Cache("assets/ui.bundle")), First.at("ui.bundle"));
    }
    {
        // Stands for another game that is busy with the update. This one doesn't wait for it and
        // goes on with what it has.
        Engine::FileLock other(Cache("Updating.lock"));
        ASSERT_TRUE(other.TakeAlone());
        EXPECT_TRUE(Run());
        EXPECT_EQ(Assets(), First);
    }
    // What has arrived needn't come again.
    Server.Fault = [](const std::string& path, auto&) { EXPECT_FALSE(path.starts_with("Files/")) << path; };
    // Both locks are free now, and the files fetched in the earlier starts are put in place.
    EXPECT_TRUE(Run());
    EXPECT_EQ(Assets(), Second);
}

TEST_F(UpgradeTest, WhatTheServerSpoilsChangesNothing) {
    Server.Publish(First);
    ASSERT_TRUE(Run());
    Server.Publish(Second);
    using Answer = Engine::HttpResponse;
    // Each has a name for messages, the end of the path it spoils, and what it does to the answer.
    // "odd" is as long as "new", so the size alone can't tell them apart.
    const std::tuple<const char*, const char*, std::function<void(Answer&)>> faults[] = {
        {"another content of the same size", "new.bundle", [](Answer& answer) { answer.Body = "odd"; }},
        {"a large file with a damage", "ui.bundle", [](Answer& answer) { answer.Body.back() = '?'; }},
        {"too much", "new.bundle", [](Answer& answer) { answer = {.Status = 200, .Body = "new and more"}; }},
        {"nothing", "ui.bundle", [](Answer& answer) { answer.Body.clear(); }},
        {"gone", "ui.bundle", [](Answer& answer) { answer = {.Status = 404}; }},
        {"out of order", "ui.bundle", [](Answer& answer) { answer = {.Status = 500}; }},
        {"another version file", "_Version.txt", [](Answer& answer) { answer.Body += "\n-file:../../evil,0,0"; }},
    };
    for (const auto& [name, file, spoil] : faults) {
        Server.Fault = [&](const std::string& path, Answer& answer) {
            if (path.ends_with(file)) spoil(answer);
        };
        // Drops what the case before has fetched, or a file could be taken from there and never
        // meet its fault.
        fs::remove_all(Cache("Patch"));
        // The start still comes to its end: the game goes on with the version it has, and the
        // failure is only reported.
        EXPECT_TRUE(Run()) << name;
        EXPECT_FALSE(m_failures.empty()) << name;
        EXPECT_EQ(Assets(), First) << name;
    }
    // A server that fails for a while is asked again.
    int failures = 3;
    Server.Fault = [&](const std::string& path, Answer& answer) {
        // True for 3, 2 and 1, so three requests for this file fail and the fourth gets it, all
        // within one start.
        if (path.ends_with("new.bundle") && failures-- > 0) answer = {.Status = 503};
    };
    EXPECT_TRUE(Run());
    EXPECT_EQ(Assets(), Second);

    Server.Publish(First);
    // The bundle itself arrives unharmed; only its digest in the list is another one. Edit renews
    // the control file, so the list is accepted and the fault shows at the bundle.
    Server.Edit("," + Engine::Md5("old"), "," + Engine::Md5("new"));
    EXPECT_TRUE(Run());
    EXPECT_FALSE(m_failures.empty()) << "with a wrong digest";
    EXPECT_EQ(Assets(), Second);
}

TEST_F(UpgradeTest, AnUpdateWithoutRoomLeavesTheDiskAsItWas) {
    Server.Publish(First);
    ASSERT_TRUE(Run());
    Server.Publish(Second);
    // The disk fills up meanwhile.
    Server.Fault = [](const std::string& path, Engine::HttpResponse& answer) {
        if (path.ends_with("new.bundle")) answer = {.Status = 404};
    };
    // Fetches what it can, so that the next start takes up a half finished update.
    EXPECT_TRUE(Run());
    const std::string waiting = UpdateStage::PathOf("assets/old.bundle/new.bundle");
    fs::create_directories(fs::path(waiting).parent_path());
    // On Linux, each write to /dev/full fails for lack of space, so the missing bundle can't be
    // stored.
    fs::create_symlink("/dev/full", waiting);
    Server.Fault = [](auto&, auto&) {};
    EXPECT_TRUE(Run());
    EXPECT_EQ(m_failures.size(), 1);
    // The half finished update is cleared away to give the space back, and the version in use
    // stays.
    EXPECT_FALSE(fs::exists(Cache("Patch/New")));
    EXPECT_EQ(Assets(), First);

    // It never had the room.
    std::string files;
    // Lists files of 2147483647 bytes until their sum is no less than the free space. With 5 GiB
    // free, three are listed, about 6 GiB together. They exist only in the list.
    for (uintmax_t size = 0, i = 0; size < fs::space(m_folder).available; size += INT32_MAX)
        files += Engine::Format("\n-file:huge{0},0,{1}", i++, INT32_MAX);
    Server.Edit("\n-file:abManifest,", files + "\n-file:abManifest,");
    std::atomic<int> begun = 0;
    Server.Fault = [&](const std::string& path, auto&) { begun += path.starts_with("Files/"); };
    EXPECT_TRUE(Run());
    EXPECT_EQ(m_failures.size(), 1);
    // The sizes in the list must be enough to refuse the update, before any bundle is asked for.
    EXPECT_EQ(begun, 0);
    EXPECT_EQ(Assets(), First);
}

TEST_F(UpgradeTest, ThePlayerGoesOnWithAnUpdateWhenTheServerIsBack) {
    Server.Publish(First);
    int asked = 0;
    Asked = [&](const std::function<void()>& again) {
        ++asked;
        EXPECT_TRUE(Assets().empty());
        // Has to come before the new try, which would otherwise find the server still out of
        // order.
        Server.AnswersLeft = 1 << 30;
        again();
    };
    int answers = -1;
    do {
        asked = 0;
        // Each round starts from nothing, so the server gives out one answer later each time:
        // before the first, after the first, after the second and so on. The rounds end when a
        // start needs no question.
        fs::remove_all(SystemConfig::CacheFolder());
        EXPECT_TRUE(Run(++answers));
        EXPECT_EQ(Assets(), First) << answers;
        // Progress has to reach its total also when a part arrived before the break and the rest
        // after it.
        EXPECT_EQ(m_left, 0) << answers;
    } while (asked == 1);
    // The loop would also end if the player had been asked twice; this tells the two apart.
    EXPECT_EQ(asked, 0);
    EXPECT_GT(answers, 10);
}

TEST_F(UpgradeTest, ASwitchIsSetWhereItStands) {
    // The key is found although its case differs. Its line stays in place, takes the new spelling
    // with the value in small letters, and the comment above it is kept.
    Server.Write("content/Config/SystemSwitch.txt", "// of the build\nupgrademode:test\nLocalMode:true");
    Export::SetSwitchParameter("UpgradeMode", "Online");
    EXPECT_EQ(Engine::Files::Read(Export::ms_ProjectPath + "content/Config/SystemSwitch.txt"),
              "// of the build\nUpgradeMode:online\nLocalMode:true");
}

TEST_F(UpgradeTest, ANewApplicationIsInstalledOnlyAsAnnounced) {
    Server.Publish(First);  // whose control file stays where old clients look for it
    // The program still runs as 1.4.2, so this announces a newer application, but no package has
    // been built for it.
    Server.Write("content/Config/ClientVersion.txt", "1.5.0");
    Server.Publish(First);
    EXPECT_TRUE(Run()) << "without a digest, there is nothing to install";
    EXPECT_EQ(m_package, "");

    Server.Write("BuildResult/Android/kestrum_1.5.apk", std::string(2500, 'p'));
    Server.Publish(First);
    // The result isn't checked, since this start ends with the package and not with a finished
    // update.
    Run();
    EXPECT_TRUE(m_package.ends_with("Pack/Android_Pack_1.5.0.apk")) << testing::PrintToString(m_failures);
    EXPECT_EQ(Engine::Files::Read(m_package), std::string(2500, 'p'));

    m_package.clear();
    // The announced version becomes part of the package's file name, so this one would lead out of
    // the folder. The start goes on without a package.
    Server.Edit("-clientversion:1.5.0", "-clientversion:9.9/../../../evil");
    EXPECT_TRUE(Run());
    EXPECT_EQ(m_package, "") << "a name that leaves the folder";
}

TEST_F(UpgradeTest, AListOfFilesIsFetchedOneAfterTheOther) {
    Server.Publish(First);
    auto& manager = DownloadManager::Instance();
    const std::string folder = (m_folder / "list").string();
    std::vector<std::string> course;
    const auto add = [&](const std::string& name, const std::string& digest) {
        const auto task = std::make_shared<DownloadTask>();
        task->Url = Server.Url("Files/Android/" + name);
        task->Filename = folder + "/" + name;
        task->MD5 = digest;
        // The name is copied, as the tasks run after this call is over; the course is shared, so
        // it shows the order of all events.
        task->Finished = [&course, name] { course.push_back(name); };
        task->Error = [&course, name] { course.push_back("no " + name); };
        manager.tasks.push_back(task);
    };
    add("assets/map.bundle", Engine::Md5("a map"));
    add("assets/lost.bundle", "");
    add("assets/ui.bundle", Engine::Md5(First.at("ui.bundle")));
    manager.AllDownloadFinished = [&course] { course.push_back("all"); };
    // Counts all events since the beginning, not just those of this call: two at first, then four.
    const auto run = [&](size_t events) {
        manager.CheckDownLoadList();
        return Goes([&] { return course.size() == events; });
    };
    // The map arrives, the lost bundle fails, and the list stops there without trying the third.
    EXPECT_TRUE(run(2));
    // Marks the failed task as done, so that the next check passes it and goes on with the last
    // one.
    manager.tasks[1]->isFinished = true;
    EXPECT_TRUE(run(4));
    EXPECT_THAT(course, testing::ElementsAre("assets/map.bundle", "no assets/lost.bundle", "assets/ui.bundle", "all"));

    // A file that can't be had leaves the old one.
    const std::string map = folder + "/assets/map.bundle";
    EXPECT_FALSE(Await(DownloadManager::DownloadFile(Server.Url("Files/nothing"), map, map + ".old")));
    // The failed request must leave the earlier content alone; the one after it replaces that
    // content.
    EXPECT_EQ(Engine::Files::Read(map), "a map");
    EXPECT_TRUE(Await(DownloadManager::DownloadFile(Server.Url("Files/Android/assets/old.bundle"), map, map + ".old")));
    EXPECT_EQ(Engine::Files::Read(map), "old");
}

TEST_F(UpgradeTest, AServerWithoutRangesShowsItsProgressToo) {
    const std::string large(3 << 20, 'l');
    // The file has to exist, or the server would answer 404 before Fault gets to replace the
    // answer.
    Server.Write("BundlesOutput/large", large);
    // Sends all 3 MiB with status 200, whatever range was asked for.
    Server.Fault = [&](const std::string&, Engine::HttpResponse& answer) { answer = {.Status = 200, .Body = large}; };
    int64_t seen = 0;
    const auto receiving = Receive({.Url = Server.Url("Files/large"),
                                    .File = (m_folder / "copy").string(),
                                    .Progress = [&](int64_t received, int64_t total) {
                                        seen = received;
                                        EXPECT_EQ(total, std::ssize(large));
                                    }});
    EXPECT_EQ(Await(receiving), TransferEnd::Arrived);
    // Progress must have been told at least once, with some bytes received.
    EXPECT_GT(seen, 0);
}

TEST(VersionComparer, TheFirstTwoNumbersDecide) {
    // Own version, the server's, and whether the own one is too old. Numbers are compared, not
    // text, so 1.9 is older than 1.10, while 1.4.2 and 1.4.9 count as equal. An own 1 is older
    // than 1.0, but a server's 2 without a second number makes nothing old.
    const std::tuple<const char*, const char*, bool> cases[] = {
        {"1.9.0", "1.10.0", true}, {"2.0", "1.9", false}, {"1.4.2", "1.4.9", false}, {"1.4", "2.0", true},
        {"1", "1.0", true},        {"1.4", "2", false},   {"1.4", "", false},        {"2.1", "1", false},
    };
    const auto program = Engine::Platform::Program();
    for (const auto& [own, server, isOld] : cases) {
        Engine::Platform::Program().Version = own;
        EXPECT_EQ(VersionComparer::CompareApplicationVersion(server), isOld) << own << " " << server;
    }
    Engine::Platform::Program() = program;
    EXPECT_FALSE(VersionComparer::IsNewer("1.5.0", "1"));
    EXPECT_TRUE(VersionComparer::IsNewer("2.0.0", "1"));
}

TEST(VersionComparer, DamagedFilesAreNone) {
    for (const char* content :
         {"", "Version:2023", "-file:a,b", "-file:a,b,many", "-file:../a,b,1", "-file:/a,b,1", "-assetbundle:a,b,1",
          "-resourceversion:new", "-file:Patch/Ready,b,1", "-clientversion:../1"})
        EXPECT_FALSE(VersionComparer::CreateVersionData(content)) << content;
    // Lines may end in either way, and spaces around the parts are dropped. The last pack line has
    // a part too many; it is passed over and doesn't spoil the rest.
    const auto version = VersionComparer::CreateVersionData(
        "Version:2023\r\n-resourcepath:Android_7\r\n-resourceurl:http://a\r\n-resourceurl:http://b/\r\n-file: a , b , "
        "1\r\n"
        "-pack:game,http://c\n-pack:game,http://d\n-pack:too,many,parts");
    ASSERT_TRUE(version);
    EXPECT_EQ(version->platform, "Android");
    // Index 1 is the second address, whose own slash isn't doubled. Index 3 is beyond the two and
    // leads to the first.
    EXPECT_EQ(version->ConcatDownloadUrl(1, "x"), "http://b/Android_7/x");
    EXPECT_EQ(version->ConcatDownloadUrl(3, "x"), "http://a/Android_7/x");
    EXPECT_EQ(version->fileMap.at("a").hash, "b");
    EXPECT_EQ(version->FindPack("game")->urls.front(), "http://c");
    EXPECT_FALSE(version->FindPack("too"));
}
