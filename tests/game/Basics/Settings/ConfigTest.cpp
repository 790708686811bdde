/*
 * Runs the settings classes against two temporary folders, one standing for the persistent data
 * and one for the content that ships with the game, and reads back what they make of the files
 * there. A test writes a file with Cached or Packaged, calls Initialize, and then compares the
 * getters, the log lines and the file that was saved. The settings are reached through static
 * calls, so their state outlives a single step, and a changed file counts only after the next
 * Initialize.
 */
#include "engine/Assets/Content.h"
#include "engine/Files/Files.h"
#include "engine/Files/Folders.h"
#include "game/Basics/Settings/ChannelConfig.h"
#include "game/Basics/Settings/LocalCacheManager.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Basics/Settings/SystemSwitch.h"
#include "tests/engine/Files/TestFolder.h"
#include "tests/game/World/LoggedLines.h"

using namespace Varnok;
using testing::Contains;
using testing::HasSubstr;
using testing::Not;

namespace {

// A fresh machine.
class ConfigTest : public testing::Test {
protected:
    ConfigTest() {
        Engine::Files::SetPersistentFolder(m_data.Path);
        Engine::Content::SetFolder(m_content.Path);
    }
    // This body runs before m_data and m_content are destroyed, so the engine has let go of both
    // paths by the time the folders go.
    ~ConfigTest() override {
        Engine::Files::SetPersistentFolder("");
        Engine::Content::SetFolder("");
    }
    void Cached(const std::string& name, std::string_view text) {
        Engine::Files::Save(SystemConfig::CacheFolder() + name, text);
    }
    static std::string Cached(const std::string& name) {
        return Engine::Files::ReadText(SystemConfig::CacheFolder() + name);
    }
    void Packaged(const std::string& name, std::string_view text) { Engine::Files::Save(m_content / name, text); }

    // Take hands over the lines gathered so far and empties the list. Tests therefore also call it
    // just to drop earlier lines before the step they want to observe.
    LoggedLines Logged;

private:
    TestFolder m_data, m_content;
};

}  // namespace

TEST_F(ConfigTest, SettingsSurviveWhatIsWrongInTheirFile) {
    // A row without a Complaint searches the log for an empty text, which matches whatever is
    // there, so such a row makes no demand on the log.
    const struct {
        const char* File;
        int32_t FrameRate;
        float SoundVolume;
        const char* Complaint = "";
    } cases[] = {
        {"<root><FrameRate>30</FrameRate><SoundVolume>0.4</SoundVolume></root>", 30, 0.4f},
        {"<root><FrameRate>0</FrameRate><Password>secret</Password></root>", 60, 1},
        {"<root><FrameRate>fast</FrameRate><SoundVolume>0.5</SoundVolume></root>", 60, 0.5f,
         "\"fast\" is no FrameRate"},
        {"<root><FrameRate>30</Frame", 60, 1, "Config.xml is damaged"},
        {"", 60, 1, "Config.xml is damaged"},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.File);
        Cached("Config.xml", one.File);
        // One volume stands at 0.4 before loading, yet rows without a SoundVolume expect 1: the
        // setting must not pick up the volume that is in effect.
        SystemConfig::Volumes->SetVolumes(0.4f, 1);  // as the program starts
        Logged.Take();
        // Even a damaged or empty file counts as a successful start. The defaults, 60 and 1, take
        // its place and only the log tells of it.
        EXPECT_TRUE(SystemConfig::Initialize());
        EXPECT_EQ(SystemConfig::Setting().FrameRate, one.FrameRate);
        EXPECT_EQ(SystemConfig::Setting().SoundVolume, one.SoundVolume);
        EXPECT_THAT(Engine::Join(Logged.Take(), "\n"), HasSubstr(one.Complaint));

        // What is saved is whole again.
        SystemConfig::SaveConfig();
        EXPECT_THAT(Cached("Config.xml"), Not(HasSubstr("Password")));
        // Drops the complaint of the first load, so that the check below sees only what the second
        // load says about the saved file.
        Logged.Take();
        SystemConfig::Initialize();
        EXPECT_THAT(Logged.Take(), Not(Contains(HasSubstr("Config.xml"))));
        EXPECT_EQ(SystemConfig::Setting().FrameRate, one.FrameRate);
    }
}

TEST_F(ConfigTest, ServersAreReadOnceAndLinesThatMakeNoSenseArePassedOver) {
    SystemConfig::Initialize();
    EXPECT_EQ(SystemConfig::GetServerIP(1), "");
    EXPECT_THAT(Logged.Take(), Contains(HasSubstr("server info file not found")));
    // Only the first and third lines are plain entries. The space and the \r around the first
    // address must be trimmed, the blank line skipped, and Port3 (two colons), Port4 (no number),
    // IPx (no number as key) and name passed over.
    Cached("Server.txt", "IP1: 10.0.0.5\r\nPort1:8001\n\nPort2:8002\nPort3:a:b\nPort4:high\nIPx:10.0.0.6\nname:game");
    // The file exists by now, but the earlier result stands until Initialize runs again.
    EXPECT_EQ(SystemConfig::GetServerPort(1), 0);

    SystemConfig::Initialize();
    EXPECT_EQ(SystemConfig::GetServerIP(1), "10.0.0.5");
    EXPECT_EQ(SystemConfig::GetServerPort(2), 8002);
    Logged.Take();
    for (const int32_t unknown : {3, 4}) EXPECT_EQ(SystemConfig::GetServerPort(unknown), 0);
    EXPECT_THAT(Logged.Take(), Contains(HasSubstr("is not found the server port: key=4")));
}

TEST_F(ConfigTest, SwitchLines) {
    // Read holds the values of the saved file in their saved order, joined by blanks. In the
    // second row "ReleaseMode : false" has a space before its colon and leaves the default true,
    // while case and a leading space do no harm. In the third row "on" does not count as true, and
    // the later, unknown UpgradeMode ends as test.
    const struct {
        const char* File;
        const char* Read;
    } cases[] = {
        {"", "true false false hideinfo test"},
        {"ReleaseMode : false\nlocalmode:YES\r\n AUTOUPGRADEPACK: 1\nLogMode:\nUpgradeMode:Online\nFirstGame:true",
         "true true true none online"},
        {"ReleaseMode:on\nUpgradeMode:data\nUpgradeMode:nonsense\nLogMode:HideError",
         "false false false hideerror test"},
    };
    for (const auto& one : cases) {
        Cached("SystemSwitch.txt", one.File);
        SystemSwitch::Initialize();
        // A cached file is there, even if empty, so this is no first game. The FirstGame line in
        // the second row has no say in it.
        EXPECT_FALSE(SystemSwitch::FirstGame());
        SystemSwitch::Save();
        const std::string saved = Cached("SystemSwitch.txt");
        std::string read;
        // A line without a colon would be taken whole, because npos + 1 wraps round to 0.
        for (const auto line : Engine::Split(saved, "\n"))
            read += (read.empty() ? "" : " ") + std::string(line.substr(line.find(':') + 1));
        EXPECT_EQ(read, one.Read);
    }
}

TEST_F(ConfigTest, TheFirstRunTakesOverWhatTheGameCameWith) {
    Packaged("Config/SystemSwitch.txt", "LocalMode:true");
    Packaged("Config/ChannelConfig.txt", "CurrentChannel:Mi\nCurrentChannel: Vivo \r\n");
    // The first pass finds no cached files and takes the packaged ones. The second finds the
    // copies, so LocalMode and the channel name stay. The control tag follows the package instead:
    // it comes from the first CurrentChannel line there, while the name comes from the last.
    for (const bool first : {true, false}) {
        SystemSwitch::Initialize();
        ChannelConfig::Initialize();
        EXPECT_EQ(SystemSwitch::FirstGame(), first);
        EXPECT_TRUE(SystemSwitch::LocalMode());
        EXPECT_EQ(ChannelConfig::GetCurrentName(), "Vivo");
        EXPECT_EQ(ChannelConfig::GetChannelControlTag(), first ? "mi_" : "huawei_");
        // A newer package changes nothing here but the original.
        Packaged("Config/SystemSwitch.txt", "LocalMode:false");
        Packaged("Config/ChannelConfig.txt", "CurrentChannel:Huawei");
    }
    EXPECT_EQ(SystemSwitch::GetOriginalUpgradeMode(), UpgradeMode::Middle);

    // What a crash may leave counts for nothing.
    Packaged("Config/SystemSwitch.txt", "LocalMode:true");
    // The package says LocalMode true again, which differs from the default false, so falling back
    // to mere defaults instead of the package would show.
    for (const char* file : {"SystemSwitch.txt", "ChannelConfig.txt", "Server.txt"}) Cached(file, "\x01\x02");
    SystemSwitch::Initialize();
    ChannelConfig::Initialize();
    SystemConfig::Initialize();
    SystemConfig::LoadServerInfo();
    EXPECT_TRUE(SystemSwitch::LocalMode());
    EXPECT_EQ(ChannelConfig::GetCurrentName(), "Huawei");
    const std::string log = Engine::Join(Logged.Take(), "\n");
    for (const char* file : {"SystemSwitch.txt", "ChannelConfig.txt", "Server.txt"})
        EXPECT_THAT(log, HasSubstr(std::string(file) + " is damaged"));
}

TEST_F(ConfigTest, ALocalGameTakesOverTheServersThatItCameWith) {
    Packaged("Config/LoginServer.txt",
             "-AndroidIP: 10.1.1.2\r\n-androidport:7000\n//-androidip:9.9.9.9\n-androidport:7001");
    // With local mode off nothing is copied, and reading the absent file gives an empty text.
    SystemSwitch::LocalOff();
    LocalCacheManager::CacheServerInfoFile();
    EXPECT_EQ(Cached("Server.txt"), "");
    SystemSwitch::LocalOn();
    // Keys match in any case, the commented line is skipped, and ports are numbered in their
    // order: 7000 is Port1, 7001 is Port2. The second pass meets a changed package and must leave
    // Server.txt alone.
    for (int i = 0; i < 2; ++i) {
        LocalCacheManager::CacheServerInfoFile();
        EXPECT_EQ(Cached("Server.txt"), "IP1:10.1.1.2\nPort1:7000\nPort2:7001\n");
        Packaged("Config/LoginServer.txt", "-androidip:10.1.1.3");
    }
}

TEST_F(ConfigTest, TheCacheKnowsWhatAVersionNoLongerNeeds) {
    for (const char* file : {"assets/ui.bundle", "assets/old.bundle", "assets/torn.bundle", "Patch1.zip", "log/1.txt"})
        Cached(file, "abc");
    // The first Hash line counts, trimmed to 1f2e; the later 0 is ignored.
    Cached("assets/ui.bundle.manifest", "Version: 1\n  Hash: 1f2e \nHash: 0");
    Cached("assets/old.bundle.manifest", "Hash: 77");
    Cached("Config.xml", "abc");
    // Filling goes on after the call returns, so the lookups below have to wait for IsFilled.
    LocalCacheManager::FillCacheFileInfo();
    while (!LocalCacheManager::IsFilled()) std::this_thread::yield();

    // Tells a file that is not known ("none") from one that is known without a hash (""), as a
    // manifest is. A bundle without its manifest, such as torn.bundle, is not known at all.
    const auto hash = [](const char* path) {
        const auto file = LocalCacheManager::FindCacheFile(path);
        return file ? file->hash : "none";
    };
    EXPECT_EQ(hash("assets/ui.bundle"), "1f2e");
    EXPECT_EQ(hash("assets/ui.bundle.manifest"), "");
    EXPECT_EQ(hash("assets/torn.bundle"), "none");
    EXPECT_EQ(hash("Config.xml"), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(hash("log/1.txt"), "none");

    const auto isListed = [](const std::string& name) {
        return name == "assets/ui.bundle" || name == "assets/torn.bundle";
    };
    // ui.bundle.manifest is not listed by name either, but it stays because its bundle is listed.
    // Patch1.zip and Config.xml are not offered for deletion.
    EXPECT_THAT(LocalCacheManager::FindDeleteFiles(isListed),
                testing::ElementsAre("assets/old.bundle", "assets/old.bundle.manifest"));

    // In test mode the logs outlive the clean-up, while online mode removes them together with the
    // patches.
    SystemSwitch::SwitchTest();
    LocalCacheManager::DeleteVersionRelationFiles();
    EXPECT_THAT(Engine::Files::List(SystemConfig::CacheFolder()), testing::IsSupersetOf({"Config.xml", "log/1.txt"}));
    SystemSwitch::SwitchOnline();
    LocalCacheManager::DeleteVersionRelationFiles();
    EXPECT_THAT(Engine::Files::List(SystemConfig::CacheFolder()),
                Not(Contains(testing::AnyOf("log/1.txt", "Patch1.zip"))));
    LocalCacheManager::Exit();
    SystemSwitch::SwitchTest();
}
