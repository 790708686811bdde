#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "engine/Core/Math.h"

namespace Engine {

enum class Key : uint8_t { Enter, Escape, Tab, Backspace, Delete, Left, Right, Up, Down, Home, End, PageUp, PageDown };
enum class PointerButton : uint8_t { Left, Right, Middle };
enum class TouchPhase : uint8_t { Began, Moved, Stationary, Ended, Cancelled };

struct Touch {
    int64_t Id = 0;
    TouchPhase Phase = TouchPhase::Began;
    Vector2 Position{0, 0}, Movement{0, 0};
};

// What the player did in this frame, and what is still held. A Window fills it; tests call the same functions by hand.
// Positions are pixels from the lower left.
struct Input {
    struct Button {
        bool Down = false;  // went down in this frame
        bool Held = false;
        bool Up = false;  // went up in this frame
    };
    Vector2 Pointer{0, 0}, PointerMovement{0, 0};
    std::array<Button, 3> Buttons;
    Vector2 Wheel{0, 0};  // notches: right and away from the player
    std::vector<Touch> Touches;
    std::vector<Key> Keys;    // pressed or repeated, in order
    std::string Text;         // typed or pasted
    std::string Composition;  // what an input method is still putting together; stays until it changes
    bool FocusLost = false, FocusGained = false, Resized = false, QuitRequested = false;
    bool Hidden = false;  // minimised, or in the background: stays until the player comes back

    const Button& operator[](PointerButton button) const { return Buttons[size_t(button)]; }

    // Forgets what holds for one frame only; comes before the events of the next.
    void BeginFrame();

    void MovePointer(Vector2 position);
    void Press(PointerButton button);
    void Release(PointerButton button);
    void BeginTouch(int64_t id, Vector2 position);
    void MoveTouch(int64_t id, Vector2 position);
    void EndTouch(int64_t id, bool cancelled = false);
    // Lets go of everything that is held.
    void LoseFocus();
};

}  // namespace Engine
