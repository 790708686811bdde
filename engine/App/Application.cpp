#include "engine/App/Application.h"

#include <thread>

#include "engine/Audio/SoundOutput.h"
#include "engine/Core/Log.h"
#include "engine/Core/Time.h"
#include "engine/Platform/Platform.h"
#include "engine/Render/Window.h"
#include "engine/Scene/Frame.h"
#include "engine/Scene/Scene.h"

namespace Engine {
namespace {

constexpr double FrameLength = 1.0 / 60;

std::unique_ptr<Window> s_window;
Input s_player;

// The display sets the pace where there is one; a headless run keeps to the clock by itself.
void KeepPace(double frameStart) {
    const double left = frameStart + FrameLength - Time::Real();
    if (left > 0) std::this_thread::sleep_for(std::chrono::duration<double>(left));
}

void ReadPlayer() {
    s_player.BeginFrame();
    if (s_window) s_window->ReadEvents(s_player);
    if (s_player.QuitRequested) Application::Quit();
}

void End() {
    Application::Quit();
    for (const auto& component : SceneObject::FindComponents<Component>())
        Guarded("OnApplicationQuit", [&] { component->OnApplicationQuit(); });
    Scenes::Reset();
}

}  // namespace

int Application::Run(const Options& options, const std::function<void()>& start) {
    if (!options.Headless || !options.Screenshot.empty()) {
        s_window =
            std::make_unique<Engine::Window>(Window::Options{.Title = options.Title, .Offscreen = options.Headless});
        if (!s_window->IsOpen()) {
            std::fprintf(stderr, "%s\n", s_window->Problem().c_str());
            s_window.reset();
            return 1;
        }
    }
    if (!options.Silent && !options.Headless) SoundOutput::Open();

    Platform::ForgetQuit();
    const int input = Frame::Join(FramePhase::Input, ReadPlayer, -1000);
    const int clear = Frame::Join(
        FramePhase::Draw,
        [] {
            if (s_window) s_window->Paint().Begin(s_window->Size());
        },
        -1000);
    const int show = Frame::Join(
        FramePhase::Draw,
        [] {
            if (s_window) s_window->Show();
        },
        1000);

    start();
    for (int frame = 0; !Platform::HasQuit() && (options.Frames == 0 || frame < options.Frames); ++frame) {
        const double frameStart = Time::Real();
        Frame::Run();
        if (options.Headless) KeepPace(frameStart);
    }
    int status = 0;
    if (!options.Screenshot.empty() && !s_window->SavePng(options.Screenshot)) {
        std::fprintf(stderr, "The picture can't be written to %s.\n", options.Screenshot.c_str());
        status = 1;
    }

    End();
    for (const int joined : {input, clear, show}) Frame::Leave(joined);
    SoundOutput::Close();
    s_window.reset();
    return status;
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
