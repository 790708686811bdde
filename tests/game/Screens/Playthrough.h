#pragma once

#include <fstream>
#include <iostream>
#include <thread>

#include "engine/App/Application.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Time.h"
#include "engine/Files/Folders.h"
#include "engine/Files/Preferences.h"
#include "engine/Render/Window.h"
#include "engine/Scene/Frame.h"
#include "engine/UI/Driver.h"
#include "engine/UI/LongTexts.h"
#include "engine/UI/TextInput.h"
#include "game/Account/Tools/Language.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Basics/Net/NetworkConnectors.h"
#include "game/Basics/Patch/UpdateStage.h"
#include "game/Screens/FormTemplates.h"
#include "game/Screens/Recharge/StandIns.h"
#include "game/Screens/Story/StoryUIForm.h"
#include "game/Startup/PictureStyles.h"
#include "game/Tables/Messages/C2SFlush.h"
#include "game/Tables/Messages/C2SGMRequest.h"
#include "game/Tables/Messages/ClientSaveInfo.h"
#include "game/Tables/Messages/S2CGetClientSaveInfo.h"
#include "server/Answer.h"
#include "server/GameServer.h"
#include "server/InventedPlayers.h"
#include "tests/engine/Files/TestFolder.h"
#include "tests/game/Screens/BadLine.h"
#include "tests/ProjectRoot.h"
#include "tests/SecondPlayer.h"

// Plays the game from its first scene, with its own server, as a player does who acts on what he sees. Each run is a
// process of its own, and finds what the runs before have left on the device:
//
//     TEST_F(PlaythroughTest, APlayerComesBack) {
//         Play([](Playthrough& game) { game.See("LoginPanel/m_StartButton"); ... });
//         Play([](Playthrough& game) { ... });
//     }
//
// With PICTURES=docs in the environment, the game speaks English, and Picture("login") draws docs/login.png; what is
// too long for its place goes into build/long-texts.txt. With CHINESE=1 as well, the game speaks Chinese; PHONE=1 has
// the screen of a phone, and TABLET=1 that of a tablet. LINE=500,20 gives it a bad line to the server (BadLine.h).
class Playthrough : public Engine::Driver {
public:
    // Stories end at once, and the first one has been told already. A test that wants them sets this first of all.
    static inline bool WithStories = false;
    // New players own everything. Without it they begin as players do.
    static inline bool WithPlenty = true;
    // The server tells everything again before each press in the hub, as it does after an outage: what the player has
    // opened, chosen or written has to stay. AGAIN=1 in the environment does so in all stories.
    static inline bool ToldAgain = std::getenv("AGAIN");
    // The connection is cut instead of answering the next request with this id.
    static inline std::atomic<int> LoseReplyTo = -1;
    // The server carries requests out, but no answer comes as long as this is true.
    static inline std::atomic<bool> HoldReplies = false;

    // A story may fail while the server waits.
    ~Playthrough() {
        HoldReplies = false;
        HoldReplies.notify_all();
    }

    void StartServer() {
        m_server = std::make_unique<Server::GameServer>(
            Server::GameServer::Options{.Accounts = Engine::Files::PersistentFolder() / "Accounts.json",
                                        .Port = m_port,
                                        .Entrance = m_line.Port(),
                                        .WithPlenty = WithPlenty,
                                        .LoseReply = [](uint16_t id) {
                                            HoldReplies.wait(true);
                                            int wanted = id;
                                            return LoseReplyTo.compare_exchange_strong(wanted, -1);
                                        }});
        m_port = m_server->Port();
        SecondPlayer::Server = m_server->GameAddress();
        Varnok::NetworkConnectors::GivenServer = "127.0.0.1:" + std::to_string(m_line.Port());
        MendLine();
    }
    void StopServer() {
        m_server.reset();
        m_isReached = false;
    }
    // The game loses the server, which goes on.
    void BreakLine() { LeadTo(0); }
    // What they say to each other waits on the way until the line is mended.
    void StallLine() {
        m_line.Stall();
        m_isReached = false;
    }
    void MendLine() { LeadTo(m_port); }
    void LoseAnswer() { m_line.LoseAnswer(); }

    // A frame of so many seconds, however fast the machine is.
    void Frame(double seconds) {
        m_clock.Advance(seconds);
        Engine::Frame::Run();
        if (!WithStories) VK_UI::VKUIManager::CloseUI<VK_UI::StoryUIForm>();
    }
    void Pass(double seconds) {
        for (const double end = Engine::Time::Real() + seconds; Engine::Time::Real() < end;) Frame();
    }
    void Until(const std::string& what, const std::function<bool()>& condition) {
        for (const double end = Engine::Time::Real() + 60; !condition(); Frame())
            if (Engine::Time::Real() > end) throw std::runtime_error("waits in vain for " + what + ", on" + Screens());
    }
    // Those that show, the uppermost last.
    static std::string Screens() {
        std::string names;
        const auto root = Engine::SceneObject::FindActive("UIRoot");
        for (const auto& layer : root ? root->Children() : std::span<const Engine::Ref<Engine::SceneObject>>())
            for (const auto& screen : layer->Children())
                if (screen->IsActive()) names += " " + screen->Name();
        return names;
    }
    // Whatever he has done reaches the server before he goes on, as long as it can be reached: buttons rest meanwhile.
    void AwaitAnswers() {
        for (const double end = Engine::Time::Real() + 30; Engine::Time::Real() < end; Frame())
            if (!m_isReached || HoldReplies || !Varnok::NetworkBytesMessageManager::IsAsking()) return;
    }
    // The server carries out what he does first, but its answer takes long, and he goes on meanwhile.
    template <class Action>
    void BeforeTheAnswer(Action goOn) {
        HoldReplies = true;
        goOn();
        HoldReplies = false;
        HoldReplies.notify_all();
        AwaitAnswers();
        Pass(1);
    }
    // What another player is told of it.
    template <class T>
    std::shared_ptr<T> Hear(SecondPlayer& other) {
        AwaitAnswers();
        return other.Hear<T>();
    }
    // Waits until it shows, and is there to be clicked.
    void See(const std::string& path) {
        Until(path, [&] { return Has(path) && IsActive(path); });
    }
    void SeeText(const std::string& path, const std::string& text) {
        try {
            Until(path + ": " + text,
                  [&] { return Has(path) && IsActive(path) && Text(path).find(text) != std::string::npos; });
        } catch (const std::runtime_error& error) {
            throw std::runtime_error(error.what() + (Has(path) ? ", where it says " + Text(path) : ""));
        }
    }
    // A short notice, by its key in the text table. It goes by itself, and the next one comes later. On a bad line,
    // those of an outage may take its place.
    void SeeTip(const std::string& key) {
        const std::string path = "m_TipStr", text = VK_UI::Language(key);
        const double patience = Engine::Time::Real() + 10;
        Until("the notice " + text, [&] {
            return (Has(path) && IsActive(path) && Text(path).find(text) != std::string::npos)
                   || (m_line.HasFailed() && Engine::Time::Real() > patience);
        });
    }
    void Press(const std::string& path) {
        AwaitAnswers();
        See(path);
        if (ToldAgain && m_isReached && !HoldReplies && Has("MainUIForm(Clone)")) {
            HearAllAgain();
            See(path);
        }
        // Screens that still wait for the server don't listen yet.
        Until("somebody who listens to " + path, [&] {
            const auto button = Has(path) ? Node(path)->GetComponentInParent<Engine::Button>() : nullptr;
            return !button || !button->Clicked.IsEmpty();
        });
        // What lies on it may be a screen that goes or comes; what stays is tapped away.
        const double patience = Engine::Time::Real() + 2;
        std::string cover = "nothing";
        const auto isMet = [&] {
            if (IsFree(path)) return Click(path);
            const auto under = Engine::Pointers::Under(PointOf(path));
            cover = under.empty() ? "nothing" : under.front()->Path();
            if (Engine::Time::Real() < patience) return false;
            // Which lessons the hub has depends on what was summoned: he does as he likes.
            const std::string skip = "GuideUIForm(Clone)/m_Skip";
            const bool isSkipped = IsActive(skip) && (Click(skip), true);
            if (!isSkipped && Click(path)) return true;
            Pass(0.6);  // until then, a tap there counts as the same one
            return false;
        };
        try {
            Until("a free way to " + path, isMet);
        } catch (const std::runtime_error& error) {
            throw std::runtime_error(error.what() + (", where there is " + cover));
        }
        Pass(0.6);  // clicks that follow at once count as the same one
    }
    void Write(const std::string& path, const std::string& text) {
        Press(path);
        Node(path)->GetComponent<Engine::TextInput>()->SetText("");
        Type(text);
    }
    // For those who build the game: "story 6", "city 4", "item 2 500".
    void Command(const std::string& words) {
        Msg::C2SGMRequest command;
        command.SetContent(words);
        const auto reply = Ask(command);
        Until(words, [&] { return reply.IsDone(); });
    }
    // He doesn't want to wait for the line, though the screen can't be left.
    void ReturnToLogin() {
        const std::string way = "m_NetConnectError/m_ReturnButton";
        See(way);
        Until("the way to the log-in", [&] { return Click(way), !IsActive(way); });
    }
    // Taps one of the hub's announcements away. False when there is none.
    bool CloseNews() {
        for (const std::string news : {"LockUIForm(Clone)/m_close", "DeployNewSoldierUIForm(Clone)/m_close"})
            if (IsActive(news)) return Click(news), true;
        return false;
    }
    // After a battle of the story, past all that it has changed.
    void LeaveResult() {
        const std::string tap = "BattleResultUIForm(Clone)/m_SoldierUI";
        See(tap);
        Until("the end of the result", [&] {
            for (const std::string& next : {std::string("EquipRewardUIForm(Clone)/m_shadow"),
                                            std::string("CollectRewardUpUIItem(Clone)/m_db"), tap})
                if (IsActive(next)) return Click(next), false;
            return !Has("BattleResultUIForm(Clone)");
        });
    }
    void CloseReward() {
        Press("RewardUIForm(Clone)/Title");
        Until("the end of the reward", [&] { return !Has("RewardUIForm(Clone)"); });
    }
    // The player comes into the hub and reads all that the server has to tell.
    void ReadNews() {
        See("MainUIForm(Clone)");
        double last = Engine::Time::Real();
        Until("the end of the news", [&] {
            if (CloseNews() || Varnok::NetworkBytesMessageManager::IsAsking()) last = Engine::Time::Real();
            return Engine::Time::Real() > last + 1;
        });
    }
    // A new player on a new device, with Ilva for a hero.
    void Register() {
        Register([this] { Press("m_BtName"); });
    }
    void Register(const std::function<void()>& confirm) {
        Press("m_gotoRegister");
        Write("m_RegisterUsername", "maren");
        Write("m_RegisterPassword", "secret");  // as a SecondPlayer has it, who may play the same account
        Press("m_UserRegister");
        Press("m_changeDistrict");
        Press("m_ChooseContent/m_Label");
        Press("m_CorfirmBtn");
        Press("m_checkToggle");
        Press("m_StartButton");
        Press("m_Panel3");
        Press("m_BtChoose");
        confirm();
        See("m_Zx");
    }
    void Picture(const std::string& name) {
        if (!Draws()) return;
        Frame();
        Engine::Application::Window()->SavePng(ProjectRoot() + "/" + std::getenv("PICTURES") + "/" + name + ".png");
    }
    static bool Draws() { return std::getenv("PICTURES"); }

private:
    // The game's clock runs ahead of the real one, but not while the server works: on a busy machine it takes long.
    static constexpr double Speed = 5, LongestFrame = 0.1;
    void Frame() {
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
        const auto now = std::chrono::steady_clock::now();
        const std::chrono::duration<double> passed = now - std::exchange(m_lastFrame, now);
        const bool isAnswering = m_server && m_isReached && Varnok::NetworkBytesMessageManager::IsAsking();
        const double speed = isAnswering ? 0.5 : Speed;
        Frame(std::min(passed.count() * speed, LongestFrame));
    }

    void LeadTo(uint16_t port) {
        m_line.LeadTo(port);
        m_isReached = port != 0;
    }

    void HearAllAgain() {
        Msg::C2SFlush everything;
        everything.SetIsLogin(true);
        Post(everything);
        AwaitAnswers();
        Pass(0.5);
    }

    bool m_isReached = false;
    std::chrono::steady_clock::time_point m_lastFrame = std::chrono::steady_clock::now();
    Engine::Time::Manual m_clock;
    BadLine m_line;
    std::unique_ptr<Server::GameServer> m_server;
    uint16_t m_port = 0;
};

// Ends the play-through unless it is so.
inline void Check(bool holds, const std::string& otherwise) {
    if (!holds) throw std::runtime_error(otherwise);
}

inline void TellTheBeginning(Server::Player&, Msg::S2CGetClientSaveInfo& saved) {
    if (Playthrough::WithStories) return;
    const auto& told = saved.Infos().emplace_back(std::make_shared<Msg::ClientSaveInfo>());
    told->SetKey("BIGIN_STORY");
    told->SetValue("true");
}
inline const Server::Beginning s_toldBeginning(TellTheBeginning);

class PlaythroughTest : public testing::Test {
protected:
    PlaythroughTest() {
        GTEST_FLAG_SET(death_test_style, "threadsafe");
        // The new process comes by here, too.
        if (!std::getenv("PLAYTHROUGH")) setenv("PLAYTHROUGH", m_folder.emplace().Path.c_str(), 1);
    }
    ~PlaythroughTest() override {
        if (m_folder) unsetenv("PLAYTHROUGH");
    }

    static void Play(void (*story)(Playthrough& game)) { EXPECT_EXIT(Run(story), testing::ExitedWithCode(0), ""); }

private:
    static void Run(void (*story)(Playthrough& game)) {
        Engine::Files::SetPersistentFolder(std::getenv("PLAYTHROUGH"));
        Engine::Content::SetFolder(ProjectRoot() + "/content");
        Varnok::UpdateStage::Apply();
        const bool isPhone = std::getenv("PHONE"), isTablet = std::getenv("TABLET");
        if (Playthrough::Draws()) {
            Engine::Preferences::Current().SetInt("Language", std::getenv("CHINESE") ? 0 : 1);
            Engine::TellLongTexts([](const Engine::Text& text) {
                std::ofstream(ProjectRoot() + "/build/long-texts.txt", std::ios::app)
                    << text.Object().Path() + "\t" + text.GetText() + "\n";
            });
        }
        // He has read the news that open by themselves before the log-in.
        Engine::Preferences::Current().SetText("NoticeLookData", "1|2");
        Server::FirstLanguage = static_cast<uint32_t>(Engine::Preferences::Current().GetInt("Language"));
        Bootstrap::SetPictureStyles();
        VK_UI::UseFormTemplates();
        VK_UI::UseServiceStandIns();
        std::string problem;
        const std::string last = Playthrough::Draws() ? std::getenv("PLAYTHROUGH") + std::string("/last.png") : "";
        const auto size = isPhone    ? Engine::Vector2Int(1200, 540)
                          : isTablet ? Engine::Vector2Int(1024, 768)
                                     : Engine::Vector2Int(1280, 720);
        Engine::Application::Run({.Headless = true, .Silent = true, .Frames = 1, .Screenshot = last, .Size = size},
                                 [&] {
                                     Playthrough game;
                                     try {
                                         game.StartServer();
                                         Engine::Assets::LoadSceneNow("Start");
                                         story(game);
                                     } catch (const std::exception& error) {
                                         problem = error.what();
                                         game.Picture("problem");
                                     }
                                 });
        // Google Test keeps silent in the new process.
        const testing::TestResult& result = *testing::UnitTest::GetInstance()->current_test_info()->result();
        for (int i = 0; i < result.total_part_count(); ++i) {
            const testing::TestPartResult& part = result.GetTestPartResult(i);
            if (part.failed())
                problem += (problem.empty() ? "" : "\n") + std::to_string(part.line_number()) + ": " + part.message();
        }
        if (!problem.empty()) std::cerr << "THE STORY FAILS: " << problem << std::endl;
        std::_Exit(problem.empty() ? 0 : 1);
    }

    std::optional<TestFolder> m_folder;
};
