#pragma once

#include "engine/UI/Pointer.h"

namespace Varnok {

// Whether the pointer is pressed on a surface, and over it, as the others of this frame see it. All surfaces share
// that.
class UIToucher final : public Engine::Component, public Engine::PressHandler, public Engine::HoverHandler {
public:
    static bool Down() { return ms_ClickStep == Began; }
    static bool Press() { return ms_ClickStep == Began || ms_ClickStep == Held; }
    static bool Up() { return ms_ClickStep == Ended; }
    static bool Touches() { return ms_ClickStep != Idle; }  // pressed, or let go in this frame
    static bool Enter() { return ms_EnterStep == Began; }
    static bool Within() { return ms_EnterStep == Began || ms_EnterStep == Held; }
    static bool Exit() { return ms_EnterStep == Ended; }
    // Of the finger on a surface, which may be another than the first one.
    static Engine::Vector3 MousePosition();

    void Awake() override { Reset(); }
    void OnDestroy() override { Reset(); }
    void LateUpdate() override;
    int Rank() const override { return 1000; }  // after all who look
    void OnApplicationFocus(bool focused) override;
    void OnPress(const Engine::PointerEvent& event) override;
    void OnRelease(const Engine::PointerEvent& event) override;
    void OnEnter(const Engine::PointerEvent&) override { ms_EnterStep = Began; }
    void OnLeave(const Engine::PointerEvent&) override { ms_EnterStep = Ended; }

private:
    enum Step { Idle, Began, Held, Ended };
    static void Reset() { ms_ClickStep = ms_EnterStep = Idle; }
    static inline Step ms_ClickStep = Idle, ms_EnterStep = Idle;
    static inline int64_t ms_Finger = Engine::PointerEvent::Mouse;  // the last that pressed
};
using TouchManager = UIToucher;

}  // namespace Varnok
