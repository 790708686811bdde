#pragma once

#include "engine/Core/Delegate.h"
#include "engine/Core/Task.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/PointerTarget.h"
#include "game/World/LegacyUI/UIListener.h"

namespace Varnok {

// Lies on the thing that a guide points at: it tells the guide what the player does, and hands it on to that thing.
class GuidePermeatePointer final : public Engine::Component, public Engine::ClickHandler, public Engine::PressHandler {
public:
    using PointerFunc = Engine::Action<>;
    struct Callbacks {
        PointerFunc Click, Down, Up, Press;  // the last one when it is held for long
    };
    void SetTarget(Engine::Ref<Engine::SceneObject> target) { m_Target = std::move(target); }
    void SetCallbacks(Callbacks callbacks);

    void Update() override;
    void ReleaseReferences() override;
    void OnClick(const Engine::PointerEvent& event) override;
    void OnPress(const Engine::PointerEvent& event) override;
    void OnRelease(const Engine::PointerEvent& event) override;

    float m_PressInterval = 3;  // seconds
    ENGINE_RECORD(GuidePermeatePointer, m_PressInterval)

private:
    bool m_Pressing = false;
    double m_PressTime = 0;
    Callbacks m_Callbacks;
    Engine::Ref<Engine::SceneObject> m_Target;
    Engine::PointerTarget<Engine::PressHandler> m_Pressed;
};

// Darkens its node, which fills the canvas, but for a hole that shrinks onto the target.
class GuideMaskController : public Engine::Graphic {
public:
    void SetTarget(Engine::Ref<Engine::Rectangle> target);
    void LateUpdate() override;
    void Draw(const Engine::DrawItem& base, Engine::DrawList& list) override;

protected:
    explicit GuideMaskController(bool round) : m_Round(round) {}
    Engine::Colour OwnColour() const override { return {0.02f, 0.027f, 0.047f, 0.72f}; }

private:
    struct Hole {
        Engine::Vector2 Centre{0, 0}, Half{0, 0};
        bool operator==(const Hole&) const = default;
    };
    Hole Around() const;

    const bool m_Round;
    Engine::Ref<Engine::Rectangle> m_Target;
    Hole m_Current;
    Engine::Vector2 m_ShrinkVelocity{0, 0};
};
class GuideCircleMaskController final : public GuideMaskController {
public:
    GuideCircleMaskController() : GuideMaskController(true) {}
};
class GuideRectMaskController final : public GuideMaskController {
public:
    GuideRectMaskController() : GuideMaskController(false) {}
};

// Puts a canvas of the world on the screen as long as a guide runs.
class GuideCanvasRenderModeSwitcher final : public UIListener {
public:
    void Awake() override;

private:
    void GuideBegin();
    void GuideEnded();
    Engine::Canvas::Space m_RenderMode = Engine::Canvas::Space::Screen;
};

}  // namespace Varnok
