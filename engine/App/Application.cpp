/*
 * Opens the window and the sound that the options ask for, then makes one picture after the other
 * until somebody quits or the asked number is reached. The work hangs on the phases of Frame: the
 * player is read in the Input phase, while clearing and showing the window take the ranks -1000
 * and 1000 of the Draw phase, so that what draws with a rank between them lands on a clean picture
 * before it is shown. Window, player and resting flag outlive each picture and are shared by the
 * loop, its hooks and the static getters, which also answer when there is no window.
 */
#include "engine/App/Application.h"

#include <csignal>
#include <thread>

#include "engine/App/Loop.h"
#include "engine/Audio/SoundOutput.h"
#include "engine/Core/Log.h"
#include "engine/Core/Time.h"
#include "engine/Platform/Platform.h"
#include "engine/Render/Window.h"
#include "engine/Scene/Frame.h"
#include "engine/Scene/Pictures.h"
#include "engine/Scene/Scene.h"

namespace Engine {
namespace {

std::unique_ptr<Window> s_window;
Input s_player;
bool s_isResting = false;  // as the components know it

// The display sets the pace as long as the picture changes. A still one, a headless run, and a game that asks for a
// rate keep to the clock.
void KeepPace(double frameStart, int framesPerSecond) {
    // A frame sleeps only for what is left of its share. At 60 per second that share is about 16.7
    // ms, so after 10 ms of work it sleeps 6.7. A frame that took longer doesn't sleep, and the
    // next one starts its own count. The rate must be above 0.
    const double left = frameStart + 1.0 / framesPerSecond - Time::Real();
    if (left > 0) std::this_thread::sleep_for(std::chrono::duration<double>(left));
}

template <class F>
void TellComponents(const char* hook, F&& tell) {
    // Each component is tested just before its turn, because a hook that ran earlier in the loop
    // may have ended it.
    for (const auto& component : SceneObject::FindComponents<Component>())
        if (component) Guarded(hook, [&] { tell(*component); });
}

void ReadPlayer() {
    s_player.BeginFrame();
    if (s_window) s_window->ReadEvents(s_player);
    if (s_player.FocusLost) TellComponents("OnApplicationFocus", [](Component& c) { c.OnApplicationFocus(false); });
    if (s_player.FocusGained) TellComponents("OnApplicationFocus", [](Component& c) { c.OnApplicationFocus(true); });
    // The exchange stores the new state and compares the old one, so sound and components hear of
    // a change once and not in each frame. The hook can read s_isResting, which is the new value
    // by then.
    if (std::exchange(s_isResting, s_player.Hidden) != s_player.Hidden) {
        SoundOutput::Hold(s_isResting);
        TellComponents("OnApplicationPause", [](Component& c) { c.OnApplicationPause(s_isResting); });
    }
    if (s_player.QuitRequested) Application::Quit();
}

// What the game asks of the screen, and what the screen has become.
void FitScreen() {
    Platform::Screen& screen = Platform::TheScreen();
    // Taking the request empties it, so one wish sets the size once and the player can still
    // change it afterwards.
    if (const auto wanted = std::exchange(screen.Requested, std::nullopt))
        s_window->SetSize({wanted->Width, wanted->Height});
    // Starts at 1, so the window hears nothing until the game asks for another value.
    static int verticalSync = 1;
    if (std::exchange(verticalSync, screen.VerticalSync) != screen.VerticalSync)
        s_window->SetVerticalSync(screen.VerticalSync > 0);
    // Read back from the window, not from the request, so the game sees the size that it really
    // got.
    screen.Width = s_window->Size().x;
    screen.Height = s_window->Size().y;
}

// A terminal that is closed ends the game as the system does, with all that is still to be saved; "nohup" forbids it.
void EndWithTerminal() {
    struct sigaction closed {};
    // This call only asks for the present handler. Under "nohup" the signal is ignored, which
    // isn't SIG_DFL, so it stays as it is.
    if (sigaction(SIGHUP, nullptr, &closed) != 0 || closed.sa_handler != SIG_DFL) return;
    closed.sa_handler = [](int) { raise(SIGTERM); };
    sigaction(SIGHUP, &closed, nullptr);
}

// The hooks run while the scenes still stand; after the reset there would be nobody left to tell.
// Quit comes first because the loop may have ended by its number of frames.
void End() {
    Application::Quit();
    TellComponents("OnApplicationQuit", [](Component& c) { c.OnApplicationQuit(); });
    Scenes::Reset();
}

}  // namespace

int Application::Run(const Options& options, const std::function<void()>& start) {
    // A headless run with a screenshot needs a window too, an offscreen one.
    if (!options.Headless || !options.Screenshot.empty()) {
        s_window = std::make_unique<Engine::Window>(
            Window::Options{.Title = options.Title, .Size = options.Size, .Offscreen = options.Headless});
        if (!s_window->IsOpen()) {
            std::fprintf(stderr, "%s\n", s_window->Problem().c_str());
            s_window.reset();
            return 1;
        }
    }
    if (!options.Silent && !options.Headless) SoundOutput::Open();

    EndWithTerminal();
    // A quit that remains from before would end the loop ahead of its first picture.
    Platform::ForgetQuit();
    const int input = Frame::Join(FramePhase::Input, ReadPlayer, -1000);
    const int clear = Frame::Join(
        FramePhase::Draw,
        [] {
            if (s_window) s_window->Paint().Begin(s_window->Size());
        },
        -1000);
    // Stays false without a window; then the clock has to set the pace.
    bool waited = false;
    const int show = Frame::Join(
        FramePhase::Draw,
        [&waited] {
            if (s_window) waited = s_window->Show();
        },
        1000);

    start();
    for (int picture = 0; !Platform::HasQuit() && (options.Frames == 0 || picture < options.Frames); ++picture) {
        constexpr int RestingRate = 20;
        const double begun = Time::Real();
        RunPicture();
        SoundOutput::Keep();
        if (s_window) FitScreen();
        const int rate = s_isResting ? RestingRate : Platform::TheScreen().TargetFrameRate;
        // With a rate of 30 the clock keeps 30. With none, a Show that waited has already set the
        // pace, and otherwise 60 holds. A resting game always has a rate, 20.
        if (rate > 0 || options.Headless || !waited) KeepPace(begun, rate > 0 ? rate : 60);
    }
    int status = 0;
    // Has to come before the window goes. No test for null is needed, as a wanted screenshot has
    // opened a window above or Run has returned.
    if (!options.Screenshot.empty() && !s_window->SavePng(options.Screenshot)) {
        std::fprintf(stderr, "The picture can't be written to %s.\n", options.Screenshot.c_str());
        status = 1;
    }

    End();
    // The show step refers to the local `waited`, so it must leave before Run returns.
    for (const int joined : {input, clear, show}) Frame::Leave(joined);
    SoundOutput::Close();
    s_window.reset();
    return status;
}

void Application::ShowProblem(const Options& options, const std::string& problem) {
    std::fprintf(stderr, "%s\n", problem.c_str());
    if (options.Headless) return;
    Engine::Window window({.Title = options.Title, .Size = {960, 360}});
    if (!window.IsOpen()) return;
    Input player;
    // Events are read at the end of each round and judged at the start of the next, so the text is
    // drawn at least once before a key, a click or a quit closes it.
    for (int frame = 0; options.Frames == 0 || frame < options.Frames; ++frame) {
        if (player.QuitRequested || player[PointerButton::Left].Up || !player.Keys.empty()) return;
        const Vector2 size(window.Size());
        DrawItem text;
        text.Area = {40, 40, size.x - 80, size.y - 80};
        text.Text = LayOutText(
            problem, {.Size = 28},
            {.Size = {text.Area.width, text.Area.height}, .Horizontal = Align::Centre, .Vertical = Align::Centre});
        window.Paint().Begin(window.Size());
        window.Paint().Draw({text}, Placement2D());
        window.Show();
        std::this_thread::sleep_for(std::chrono::milliseconds(30));
        player.BeginFrame();
        window.ReadEvents(player);
    }
}

void RunPicture() {
    // Reading goes on while hidden, or nothing would ever notice that the window is back.
    s_player.Hidden ? ReadPlayer() : Frame::RunPicture();
}

void Application::Quit() {
    Platform::Quit();
}
Input& Application::Player() {
    return s_player;
}
Painter* Application::Paint() {
    return s_window ? &s_window->Paint() : nullptr;
}
Vector2Int Application::ScreenSize() {
    return s_window ? s_window->Size() : Vector2Int{1280, 720};
}
Engine::Window* Application::Window() {
    return s_window.get();
}

}  // namespace Engine
