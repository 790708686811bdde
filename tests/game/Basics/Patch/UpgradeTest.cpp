#include "engine/Assets/Content.h"
#include "engine/Core/Codecs.h"
#include "engine/Files/Files.h"
#include "engine/Files/Folders.h"
#include "engine/Net/LoopbackServer.h"
#include "engine/Platform/Platform.h"
#include "game/Basics/Patch/DownloadManager.h"
#include "game/Basics/Patch/UpgradeExportUtils.h"
#include "game/Basics/Patch/UpgradeManager.h"
#include "game/Basics/Settings/LocalCacheManager.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Basics/Timers/TimerManager.h"
#include "tests/game/Basics/Net/NetFixture.h"

using namespace Varnok;
using Export = UpgradeExportUtils;
namespace fs = std::filesystem;

namespace {

// A server of files that are built by the exporter, and a game that follows it.
class UpgradeTest : public NetTest {
protected:
    UpgradeTest() {
        fs::remove_all(m_folder);
        fs::remove_all(SystemConfig::CacheFolder());
        Export::ms_ProjectPath = (m_folder / "project/").string();
        Write("project/content/Config/SystemSwitch.txt", "UpgradeMode:test\nAutoUpgradePack:true");
        Write("project/content/Config/LoginServer.txt", "-androidip:Game.example\n-androidport:7000");
        Write("project/content/Config/ClientVersion.txt", "1.4.2");
        Write("project/content/Config/ResourceVersion.txt", "0");
        Write("project/ProjectSettings/ResourceDownloadUrl.txt", "-testandroidurl:" + Url("Files"));
        Write("project/ProjectSettings/PackDownloadUrl.txt", "-TestPack:com.example.game," + Url("game_{0}.apk"));
        Export::SetPlatform(Export::Platform::Android);

        // The game's own lists of addresses.
        Write("content/Config/UpgradeControlUrl.txt", "-Android:" + Url("Verify"));
        Write("content/Config/UpgradeUrl.txt", "-TestAndroid:" + Url("Now"));
        Write("content/Config/SystemSwitch.txt", "UpgradeMode:test\nAutoUpgradePack:true");
        Engine::Content::SetFolder(m_folder / "content");
        Engine::Platform::Program() = {"Game", "1.4.2", "com.example.game"};
        SystemSwitch::Initialize();
    }
    ~UpgradeTest() override {
        UpgradeManager::Exit();
        LocalCacheManager::Exit();
        TimerManager::Clear();
        Engine::Content::SetFolder(m_content);
        Engine::Platform::Program() = m_program;
        Export::ms_ProjectPath.clear();
        fs::remove_all(SystemConfig::CacheFolder());
        SystemConfig::Initialize();
        SystemSwitch::Initialize();
    }

    // Builds the next version from these bundles, and offers it.
    void Publish(const std::map<std::string, std::string>& bundles) {
        Export::IncreaseResourceVersion();
        const fs::path output = Export::GetBundlesOutputPath(Export::Platform::Android);
        fs::remove_all(output);
        std::string listing;
        for (const auto& [name, content] : bundles) {
            const std::string hash = Engine::Md5("hash of " + content);
            Engine::Files::Save(output / name, content);
            Engine::Files::Save(output / (name + ".manifest"), "Hash: " + hash + "\n");
            listing += "bundle:" + name + "," + hash + "\nasset:Assets/" + name + ".xml\n";
        }
        Engine::Files::Save(output / "Android", listing);
        Engine::Files::Save(output / "Android.manifest", "of the listing");
        Engine::Files::Save(output / "abManifest", "all");
        Engine::Files::Save(output / "abManifest.manifest", "of all");
        Export::WriteManifestFile(Export::LoadEngineManifest(Export::Platform::Android, true).get(),
                                  Export::Platform::Android);
        Export::CopyBundlesToVersionFolder();
        ASSERT_TRUE(Export::CreateMajorVersionFile());
        Export::CreateVersionVerifyFile();
    }

    // A start of the game; true when the update went to its end before `steps` answers of the server were over.
    bool Run(int answers = 1 << 30) {
        TimerManager::Clear();
        m_answersLeft = answers;
        LocalCacheManager::Initialize();
        bool hasFinished = false;
        UpgradeManager::Initialize({.Finished = [&] { hasFinished = true; },
                                    .Progress = [this](int64_t current, int64_t total) { m_left = total - current; },
                                    .Failure = [this](const std::string& info) { m_failures.push_back(info); },
                                    .PackFinished = [this](const std::string& path) { m_package = path; },
                                    .Unreachable = Asked});
        const bool ended = Until(
            [&] {
                TimerManager::Tick();
                return hasFinished || !m_package.empty() || (m_answersLeft < 0 && !Asked);
            },
            0.05);
        EXPECT_TRUE(ended);
        UpgradeManager::Exit();
        LocalCacheManager::Exit();
        return hasFinished;
    }

    // What the game would find.
    static std::map<std::string, std::string> Assets() {
        std::map<std::string, std::string> assets;
        const fs::path cache = SystemConfig::CacheFolder();
        for (const std::string& name : Engine::Files::List(cache))
            if (name.starts_with("assets") && !name.ends_with(".manifest"))
                assets[name] = *Engine::Files::Read(cache / name);
        return assets;
    }

    std::string Url(const std::string& path) {
        return Engine::Format("http://127.0.0.1:{0}/{1}", m_server.Port(), path);
    }
    void Write(const std::string& path, const std::string& text) { Engine::Files::Save(m_folder / path, text); }

    // Changes an answer on its way.
    std::function<void(const std::string& path, Engine::HttpResponse& answer)> Fault = [](auto&, auto&) {};
    std::function<void(std::function<void()> again)> Asked;  // whether the player tries once more
    std::vector<std::string> m_failures;
    std::string m_package;
    int64_t m_left = 0;  // bytes

    std::atomic<int> m_answersLeft = 0;

private:
    Engine::HttpResponse Answer(const Engine::LoopbackServer::Request& request) {
        // "Now" is the latest version, "Files" has a folder for each.
        const std::string path = request.Target.substr(1);
        const fs::path project = m_folder / "project";
        const auto below = [&](const char* start, const fs::path& folder) {
            return path.starts_with(start) ? Engine::Files::Read(folder / path.substr(std::strlen(start)))
                                           : std::nullopt;
        };
        auto body = below("Files/", project / "BundlesOutput");
        if (!body) body = below("Now/", Export::GetVersionBundlesOutputPath());
        if (!body) body = below("Verify/", project / "VerifyOutput/Android");
        if (!body && path == "game_1.5.apk")
            body = Engine::Files::Read(project / "BuildResult/Android/kestrum_1.5.apk");
        if (!body) return {.Status = 404};
        Engine::HttpResponse answer{.Status = 200, .Body = *body};
        if (const std::string* range = request.Headers.Find("Range")) {
            const size_t start = std::stoul(range->substr(std::strlen("bytes=")));
            if (start >= body->size()) return {.Status = 416};
            answer = {.Status = 206, .Body = body->substr(start, PieceOfServer)};
            answer.Headers.Set("Content-Range", Engine::Format("bytes {0}-{1}/{2}", start,
                                                               start + answer.Body.size() - 1, body->size()));
        }
        Fault(path, answer);
        return answer;
    }

    static constexpr size_t PieceOfServer = 1000;
    const fs::path m_folder = Engine::Files::PersistentFolder() / "upgrade", m_content = Engine::Content::Folder();
    const Engine::Platform::Identity m_program = Engine::Platform::Program();
    Engine::LoopbackServer m_server{{.Requested = [this](const auto& request, auto answer) {
        answer(--m_answersLeft >= 0 ? Answer(request) : Engine::HttpResponse{.Status = 500});
    }}};
};

const std::map<std::string, std::string> First{
    {"assets/ui.bundle", std::string(2500, 'u')}, {"assets/old.bundle", "old"}, {"assets/map.bundle", "a map"}},
    Second{{"assets/ui.bundle", std::string(3500, 'v')}, {"assets/new.bundle", "new"}, {"assets/map.bundle", "a map"}};

}  // namespace

TEST_F(UpgradeTest, AnUpdateBrokenOffAnywhereLeavesOneWholeVersion) {
    Publish(First);
    ASSERT_TRUE(Run()) << testing::PrintToString(m_failures);
    EXPECT_EQ(Assets(), First);
    EXPECT_EQ(SystemConfig::GetClientVersion(), "1.4.2");

    Publish(Second);
    int answers = 0;
    while (!Run(answers++)) ASSERT_EQ(Assets(), First) << "after " << answers << " answers";
    EXPECT_GT(answers, 5);
    EXPECT_EQ(Assets(), Second);
    EXPECT_TRUE(m_failures.empty()) << testing::PrintToString(m_failures);

    // Nothing to do but to look, and then to mend what has been damaged.
    EXPECT_TRUE(Run());
    Engine::Files::Save(SystemConfig::CacheFolder() + "assets/ui.bundle", "torn");
    EXPECT_TRUE(Run());
    EXPECT_EQ(Assets(), Second);

    // Something is in the way of the last step; the next start goes on with it.
    Publish(First);
    const fs::path obstacle = SystemConfig::CacheFolder() + "assets/old.bundle";
    fs::create_directories(obstacle / "full");
    EXPECT_TRUE(Run());
    EXPECT_EQ(m_failures.size(), 1);
    fs::remove_all(obstacle);
    EXPECT_FALSE(Run(0));
    EXPECT_EQ(Assets(), First);
}

TEST_F(UpgradeTest, WhatTheServerSpoilsChangesNothing) {
    Publish(First);
    ASSERT_TRUE(Run());
    Publish(Second);
    using Answer = Engine::HttpResponse;
    const std::tuple<const char*, const char*, std::function<void(Answer&)>> faults[] = {
        {"another content of the same size", "new.bundle", [](Answer& answer) { answer.Body = "odd"; }},
        {"too much", "new.bundle", [](Answer& answer) { answer = {.Status = 200, .Body = "new and more"}; }},
        {"nothing", "ui.bundle", [](Answer& answer) { answer.Body.clear(); }},
        {"gone", "ui.bundle", [](Answer& answer) { answer = {.Status = 404}; }},
        {"out of order", "ui.bundle", [](Answer& answer) { answer = {.Status = 500}; }},
        {"another version file", "_Version.txt", [](Answer& answer) { answer.Body += "\n-file:../../evil,0,0"; }},
    };
    for (const auto& [name, file, spoil] : faults) {
        Fault = [&](const std::string& path, Answer& answer) {
            if (path.ends_with(file)) spoil(answer);
        };
        m_failures.clear();
        fs::remove_all(SystemConfig::CacheFolder() + "Patch");
        EXPECT_TRUE(Run()) << name;
        EXPECT_FALSE(m_failures.empty()) << name;
        EXPECT_EQ(Assets(), First) << name;
    }
    // A server that fails for a while is asked again.
    int failures = 3;
    Fault = [&](const std::string& path, Answer& answer) {
        if (path.ends_with("new.bundle") && failures-- > 0) answer = {.Status = 503};
    };
    EXPECT_TRUE(Run());
    EXPECT_EQ(Assets(), Second);
}

TEST_F(UpgradeTest, ThePlayerGoesOnWithAnUpdateWhenTheServerIsBack) {
    Publish(First);
    int asked = 0;
    Asked = [&](const std::function<void()>& again) {
        ++asked;
        EXPECT_TRUE(Assets().empty());
        m_answersLeft = 1 << 30;
        again();
    };
    int answers = -1;
    do {
        asked = 0;
        fs::remove_all(SystemConfig::CacheFolder());
        EXPECT_TRUE(Run(++answers));
        EXPECT_EQ(Assets(), First) << answers;
        EXPECT_EQ(m_left, 0) << answers;
    } while (asked == 1);
    EXPECT_EQ(asked, 0);
    EXPECT_GT(answers, 10);
}

TEST_F(UpgradeTest, ASwitchIsSetWhereItStands) {
    Write("project/content/Config/SystemSwitch.txt", "// of the build\nupgrademode:test\nLocalMode:true");
    Export::SetSwitchParameter("UpgradeMode", "Online");
    EXPECT_EQ(Engine::Files::Read(Export::ms_ProjectPath + "content/Config/SystemSwitch.txt"),
              "// of the build\nUpgradeMode:online\nLocalMode:true");
}

TEST_F(UpgradeTest, ANewApplicationIsInstalledOnlyAsAnnounced) {
    Publish(First);  // whose control file stays where old clients look for it
    Write("project/content/Config/ClientVersion.txt", "1.5.0");
    Publish(First);
    EXPECT_TRUE(Run()) << "without a digest, there is nothing to install";
    EXPECT_EQ(m_package, "");

    Write("project/BuildResult/Android/kestrum_1.5.apk", std::string(2500, 'p'));
    Publish(First);
    Run();
    EXPECT_TRUE(m_package.ends_with("Pack/Android_Pack_1.5.0.apk")) << testing::PrintToString(m_failures);
    EXPECT_EQ(Engine::Files::Read(m_package), std::string(2500, 'p'));
}

TEST_F(UpgradeTest, AListOfFilesIsFetchedOneAfterTheOther) {
    Publish(First);
    auto& manager = DownloadManager::Instance();
    const std::string folder = (Engine::Files::PersistentFolder() / "upgrade/list").string();
    std::vector<std::string> course;
    const auto add = [&](const std::string& name, const std::string& digest) {
        const auto task = std::make_shared<DownloadTask>();
        task->Url = Url("Files/Android/" + name);
        task->Filename = folder + "/" + name;
        task->MD5 = digest;
        task->Finished = [&course, name] { course.push_back(name); };
        task->Error = [&course, name] { course.push_back("no " + name); };
        manager.tasks.push_back(task);
    };
    add("assets/map.bundle", Engine::Md5("a map"));
    add("assets/lost.bundle", "");
    add("assets/ui.bundle", Engine::Md5(First.at("assets/ui.bundle")));
    manager.AllDownloadFinished = [&course] { course.push_back("all"); };
    const auto run = [&](size_t events) {
        manager.CheckDownLoadList();
        return Until([&] { return course.size() == events; });
    };
    m_answersLeft = 100;
    EXPECT_TRUE(run(2));
    manager.tasks[1]->isFinished = true;
    EXPECT_TRUE(run(4));
    EXPECT_THAT(course, testing::ElementsAre("assets/map.bundle", "no assets/lost.bundle", "assets/ui.bundle", "all"));

    // A file that can't be had leaves the old one.
    const std::string map = folder + "/assets/map.bundle";
    EXPECT_FALSE(Await(DownloadManager::DownloadFile(Url("Files/nothing"), map, map + ".old")));
    EXPECT_EQ(Engine::Files::Read(map), "a map");
    EXPECT_TRUE(Await(DownloadManager::DownloadFile(Url("Files/Android/assets/old.bundle"), map, map + ".old")));
    EXPECT_EQ(Engine::Files::Read(map), "old");
}

TEST(VersionComparer, TheFirstTwoNumbersDecide) {
    const std::tuple<const char*, const char*, bool> cases[] = {
        {"1.9.0", "1.10.0", true}, {"2.0", "1.9", false}, {"1.4.2", "1.4.9", false}, {"1.4", "2.0", true},
        {"1", "1.0", true},        {"1.4", "2", false},   {"1.4", "", false},
    };
    const auto program = Engine::Platform::Program();
    for (const auto& [own, server, isOld] : cases) {
        Engine::Platform::Program().Version = own;
        EXPECT_EQ(VersionComparer::CompareApplicationVersion(server), isOld) << own << " " << server;
    }
    Engine::Platform::Program() = program;
}

TEST(VersionComparer, DamagedFilesAreNone) {
    for (const char* content : {"", "Version:2023", "-file:a,b", "-file:a,b,many", "-file:../a,b,1", "-file:/a,b,1",
                                "-assetbundle:a,b,1", "-resourceversion:new"})
        EXPECT_FALSE(VersionComparer::CreateVersionData(content)) << content;
    const auto version = VersionComparer::CreateVersionData(
        "Version:2023\r\n-resourcepath:Android_7\r\n-resourceurl:http://a\r\n-resourceurl:http://b/\r\n-file: a , b , "
        "1\r\n"
        "-pack:game,http://c\n-pack:game,http://d\n-pack:too,many,parts");
    ASSERT_TRUE(version);
    EXPECT_EQ(version->platform, "Android");
    EXPECT_EQ(version->ConcatDownloadUrl(1, "x"), "http://b/Android_7/x");
    EXPECT_EQ(version->ConcatDownloadUrl(3, "x"), "http://a/Android_7/x");
    EXPECT_EQ(version->fileMap.at("a").hash, "b");
    EXPECT_EQ(version->FindPack("game")->urls.front(), "http://c");
    EXPECT_FALSE(version->FindPack("too"));
}
