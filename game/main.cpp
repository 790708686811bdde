/*
 * Turns the command line into one of several runs: help, the draft of a template, publishing an
 * upgrade, or the game in its window. The first three return before the persistent folder or a
 * server is touched. For the game, folder, update and language come first, then the server, which
 * takes its first language from what was loaded, and the window last. The exit status is 2 for a
 * bad option or a scene that isn't found, and 1 for a failed start or publishing.
 */
#include <cstdio>

#include "engine/App/Application.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Format.h"
#include "engine/Core/Numbers.h"
#include "engine/Core/Timing.h"
#include "engine/Files/Folders.h"
#include "engine/Files/Preferences.h"
#include "engine/Platform/Platform.h"
#include "engine/UI/Gallery.h"
#include "game/Account/Tools/Language.h"
#include "game/Basics/Assets/ResourceManager.h"
#include "game/Basics/Net/NetworkConnectors.h"
#include "game/Basics/Patch/UpdateStage.h"
#include "game/Basics/Patch/UpgradeExportUtils.h"
#include "game/Basics/Settings/DataManagers.h"
#include "game/Framework/Log/LogManager.h"
#include "game/Screens/FormTemplates.h"
#include "game/Screens/Range/SkillRange.h"
#include "game/Screens/Recharge/StandIns.h"
#include "game/Startup/Greeting.h"
#include "game/Startup/Options.h"
#include "game/Startup/PictureStyles.h"
#include "game/Startup/Scenes/WorldScene.h"
#include "game/Startup/StartupSteps.h"
#include "server/Commands.h"
#include "server/InventedPlayers.h"
#include "server/SharedServer.h"

int main(int argc, char** argv) {
    const auto options = Bootstrap::Options::Parse({argv + 1, static_cast<size_t>(argc - 1)});
    if (!options.Error.empty()) {
        std::fprintf(stderr, "%s\n", options.Error.c_str());
        return 2;
    }
    if (options.Help) {
        std::fputs(Bootstrap::Options::HelpText(), stdout);
        return 0;
    }

    if (options.Verbose) Varnok::LogManager::ShowEverything();
    Bootstrap::SetPictureStyles();
    VK_UI::UseFormTemplates();
    VK_UI::UseServiceStandIns();
    Bootstrap::RegisterGreeting();
    Varnok::RegisterWorldScene();
    // Scenes are looked up by name while the application runs, so their builders have to be there
    // before Run.
    Engine::Assets::AddSceneBuilder("Gallery", Engine::BuildGallery);
    if (!options.Template.empty()) {
        const std::string draft = VK_UI::DraftTemplate(options.Template);
        std::fputs(draft.c_str(), stdout);
        return draft.empty() ? 2 : 0;
    }

    if (!options.Publish.empty()) {
        using Export = Varnok::UpgradeExportUtils;
        // The slash makes it a folder that paths can be appended to: "out" becomes "out/".
        Export::ms_ProjectPath = options.Publish + "/";
        try {
            Export::SetPlatform(Export::Platform::Android);
            return Export::Publish() ? 0 : 1;
        } catch (const std::exception& error) {
            std::fprintf(stderr, "%s\n", error.what());
            return 1;
        }
    }

    const std::string version = Varnok::ResourceManager::FindResourcesConfigFile("ClientVersion");
    Engine::Platform::Program() = {"Tovenkar", std::string(Engine::Trim(version)), "com.tovenkar.game"};
    const Engine::Application::Options window{.Title = Engine::Platform::Program().Name,
                                              .Headless = options.Headless,
                                              .Silent = options.Silent,
                                              .Frames = options.Frames,
                                              .Screenshot = options.Screenshot,
                                              .Size = {options.Width, options.Height}};
    // The function keeps a reference to the window's options. They are declared before the server
    // and so destroyed after it, which lets it still be called while the server shuts down.
    Server::Accounts::NotSaved = [&window](const std::string& why) {
        Engine::Application::ShowProblem(window, Engine::Format(VK_UI::Language("Progress_NotSaved"), why));
    };
    // Declared outside the try block, since it has to live as long as the window runs.
    std::unique_ptr<Server::SharedServer> server;
    Varnok::NetworkConnectors::GivenServer = options.Server;
    try {
        Engine::Files::PreparePersistentFolder();
        Varnok::UpdateStage::Apply();
        // A negative number means that no language was asked for, and the preference stays. It is
        // set before LoadLanguage, so that the same start already uses it.
        if (options.Language >= 0) Engine::Preferences::Current().SetInt("Language", options.Language);
        VK_UI::UISetting::LoadLanguage();
        // The game's own server, unless it plays elsewhere.
        if (options.Server.empty()) {
            const Varnok::SwitchData* switches = Varnok::SwitchDataManager::Instance().GetCommonData();
            Server::TakesCommands = switches && switches->showGM;
            Server::FirstLanguage = static_cast<uint32_t>(VK_UI::UISetting::mCurrentLanguage);
            server = std::make_unique<Server::SharedServer>(Engine::Files::PersistentFolder() / "Accounts.json");
            // Replaces the empty address from the options, so connectors find the server in the
            // same place whether it is this one or another.
            Varnok::NetworkConnectors::GivenServer = server->Address();
        }
    } catch (const std::exception& error) {
        Engine::Application::ShowProblem(window, error.what());
        return 1;
    }
    Engine::Platform::UseBrowser(!options.Headless);
    VK_UI::SkillRange::First = options.Skill;
    Engine::Timing::IsOn = options.Timing;

    // Set from inside the run, because the scene is loaded there. Run's own status doesn't tell
    // that a scene was missing, so this turns it into 2 at the end.
    bool found = true;
    const int status = Engine::Application::Run(window, [&] {
        if (options.Scene.ends_with(Engine::Assets::TemplateExtension)) {
            found = Engine::ShowTemplate(options.Scene);
            if (!found) Engine::Application::Quit();
            return;
        }
        // The states of the game need its start-up; other scenes stand alone.
        const auto state = Engine::Parse<Varnok::SceneStateID>(options.Scene);
        // A state is reached through "Start", which goes on to FirstState. So no scene at all
        // loads "Start" with its usual first state, the name of a state loads "Start" too, and
        // another name is loaded as it stands.
        if (state) Varnok::StartupSteps::FirstState = *state;
        found = Engine::Assets::LoadSceneNow(options.Scene.empty() || state ? "Start" : options.Scene);
        if (!found) Engine::Application::Quit();
    });
    if (options.Timing) std::fputs(Engine::Timing::Table().c_str(), stdout);
    return found ? status : 2;
}
