#pragma once

#include <functional>
#include <string>

#include "engine/Core/Math.h"

namespace Engine {

class Painter;
class Window;
struct Input;

// The running program: its window, and the loop that gives it one frame after the other. Main thread only.
class Application {
public:
    struct Options {
        std::string Title{};
        bool Headless = false;     // no window; a picture is drawn in memory when one is asked for
        bool Silent = false;       // no sound output
        int Frames = 0;            // end after so many frames; 0 runs until somebody quits
        std::string Screenshot{};  // PNG of the last frame
        Vector2Int Size{1280, 720};
    };

    // Opens what the options ask for, calls `start`, and runs frames to the end; then every object gets its last hooks.
    // Returns the exit status of the program: not 0 without a window that was wanted, and without a picture.
    static int Run(const Options& options, const std::function<void()>& start);

    // Tells the player why the program can't run, on standard error and in a window, until he closes it.
    static void ShowProblem(const Options& options, const std::string& problem);

    // Ends the program after this frame.
    static void Quit();

    // What the player does. Without a window it is there too, and tests fill it.
    static Input& Player();
    // For FramePhase::Draw. Null when nobody would see what is drawn.
    static Painter* Paint();
    // In pixels; that of the window, or 1280 x 720.
    static Vector2Int ScreenSize();
    static Engine::Window* Window();
};

}  // namespace Engine
