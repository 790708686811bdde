/*
 * Plays the game against a local patch server and checks on the log-in screen whether a text, a
 * picture and a form are the published or the packaged ones. Follow builds a project folder that
 * is the game's own content with the update step switched on, and See compares the three signs
 * with what is expected. The plays of the test build on each other through the files that the one
 * before left behind, so their order matters.
 */
#include "engine/Platform/Platform.h"
#include "engine/UI/Graphic.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "tests/game/Basics/Patch/PatchServer.h"
#include "tests/game/Screens/Playthrough.h"

namespace fs = std::filesystem;

namespace {

constexpr const char *Words = "DataConfig/TextDataConfig/Screens.json", *Picture = "PicBackGround/login.png",
                     *Form = "Login/NewLoginUIForm.xml";

std::string Packaged(const std::string& address) {
    // Throws if the file is missing, so a renamed one ends the test at once.
    return Engine::Files::Read(ProjectRoot() + "/content/" + address).value();
}

// The game as it is, but that it looks for updates: the steps of docs/updates.md.
void Follow(const fs::path& content) {
    // Made before the links, so that Scenes is a folder of its own. Through a link, the changed
    // Logo.xml would be written into the project itself.
    fs::create_directories(content / "Scenes");
    for (const auto& entry : fs::directory_iterator(ProjectRoot() + "/content"))
        if (!fs::exists(content / entry.path().filename()))
            fs::create_symlink(entry.path(), content / entry.path().filename());
    for (const std::string folder : {"Scenes", "Config"})
        fs::copy(ProjectRoot() + "/content/" + folder, content / folder,
                 fs::copy_options::recursive | fs::copy_options::skip_existing);
    const std::string driver = "<Varnok.Initializer/>";
    Engine::Files::Save(content / "Scenes/Logo.xml",
                        Engine::Replace(Packaged("Scenes/Logo.xml"), driver, driver + "<UpgradeInitializer/>"));
    Engine::Content::SetFolder(content);
    Engine::Platform::Program().Version = Engine::Trim(Packaged("Config/ClientVersion.txt"));
}

// On the screen of the log-in: a word of a table, a picture, a node of a form.
void See(Playthrough& game, bool words, bool picture, bool form) {
    game.See("NewLoginUIForm(Clone)/m_LoginWindow");
    // Compares with the expected answer, so that false demands the old title instead of merely
    // allowing it.
    EXPECT_EQ(game.Text("NewLoginUIForm(Clone)/Title") == "Harbour", words);
    EXPECT_EQ(game.Node("LoginBack/Back")->GetComponent<Engine::Image>()->Sprite()->HasFile(), picture);
    EXPECT_EQ(game.Has("NewLoginUIForm(Clone)/News"), form);
}

}  // namespace

TEST_F(PlaythroughTest, AnUpdateIsWhatThePlayerSeesAndWhatIsDamagedIsAsBefore) {
    Play([](Playthrough& game) {
        const fs::path project = Engine::Files::PersistentFolder() / "project";
        // Lives only during the first play. What the later ones show of the update comes from what
        // was kept.
        PatchServer server(project);
        Follow(project / "content");
        // The Chinese name is replaced here and the English one below, so the title reads
        // "Harbour" in either language.
        const std::string words = Engine::Replace(Packaged(Words), "\"托文卡尔\"", "\"Harbour\"");
        server.Publish({{Words, Engine::Replace(words, "\"Tovenkar\"", "\"Harbour\"")},
                        {Picture, Packaged("ItemIcon/ui20_tb_b.png")},
                        {Form, Engine::Replace(Packaged(Form), "<Object name=\"Tips\"",
                                               "<Text name=\"News\">New</Text><Object name=\"Tips\"")}});
        See(game, true, true, true);
        game.Until("the end of the loading", [&] { return !game.IsActive("LoadingWindow"); });
        game.Pass(1);
        game.Picture("update");
    });
    Play([](Playthrough& game) {
        See(game, true, true, true);
        // Spoils only the cached picture. The next play must fall back to the packaged one and
        // still show the new words and form.
        Engine::Files::Save(Varnok::SystemConfig::CacheFolder() + "assets/picbackground/login.png", "damaged");
    });
    Play([](Playthrough& game) {
        See(game, true, false, true);
        // Without the cache nothing of the update is left, so the last play expects all three as
        // they were packaged.
        fs::remove_all(Varnok::SystemConfig::CacheFolder());
    });
    Play([](Playthrough& game) { See(game, false, false, false); });
}
