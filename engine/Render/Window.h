#pragma once

#include <memory>
#include <string>

#include "engine/Input/Input.h"
#include "engine/Render/Painter.h"

namespace Engine {

// The place where pictures appear: a window, or memory alone. There is one at a time, on the main thread.
//
//     Window window({.Title = "Tovenkar"});
//     if (!window.IsOpen()) ... window.Problem() says why; everything but drawing works without it
//     window.Paint().Begin(window.Size());
//     window.Paint().Draw(canvas, toPixels);
//     window.Show();
class Window {
public:
    struct Options {
        std::string Title;
        Vector2Int Size{1280, 720};
        bool Offscreen = false;  // draw into memory; needs no display
    };
    explicit Window(const Options& options);
    ~Window();
    Window(const Window&) = delete;

    bool IsOpen() const { return m_back != nullptr; }
    const std::string& Problem() const { return m_problem; }  // one sentence

    Vector2Int Size() const;  // in pixels
    void SetSize(Vector2Int size);
    void SetVerticalSync(bool on);

    Painter& Paint() { return m_painter; }
    // Draws what has been painted; with vertical sync this waits for the display. False when the same picture was there
    // already: then it neither draws nor waits.
    bool Show();
    // Writes the picture that was shown last; false when that isn't possible.
    bool SavePng(const std::string& file);
    Pixels Read();

    // Adds what has happened since the last call.
    void ReadEvents(Input& input);
    // Text comes only between these two; where there is an on-screen keyboard, it shows meanwhile. Beginning once more
    // brings it back. What an input method was putting together is gone with the end.
    void BeginTyping(const Rect& area);
    void EndTyping();
    bool IsTyping() const;  // false also once the player has put the keyboard away
    // Where the player is typing, in pixels from the lower left, so that an input method can show its choices there.
    void SetTextArea(const Rect& area);

private:
    struct Back;
    std::unique_ptr<Back> m_back;
    std::string m_problem;
    Painter m_painter;
    bool m_disturbed = false;  // the display may have lost the picture
};

}  // namespace Engine
