#pragma once

#include "engine/Core/Delegate.h"
#include "engine/UI/Pointer.h"
#include "game/World/LegacyUI/UIListener.h"

// What templates add to nodes so that they answer the pointer.
namespace Varnok {

// Tells when its object is pressed and released.
class UIDownUpHandler final : public Engine::Component, public Engine::PressHandler {
public:
    Engine::Listeners<void()> onDown, onUp;

    void OnPress(const Engine::PointerEvent&) override { onDown.Fire(); }
    void OnRelease(const Engine::PointerEvent&) override { onUp.Fire(); }
    void ReleaseReferences() override {
        onDown.Clear();
        onUp.Clear();
    }
};

// Tells the place in the world where its object is clicked.
class UIClickAssistor final : public Engine::Component, public Engine::ClickHandler {
public:
    Engine::Listeners<void(Engine::Vector3 point)> onClick;

    void OnClick(const Engine::PointerEvent& event) override;
    void ReleaseReferences() override { onClick.Clear(); }
};

// Hears of clicks on its own object that are sent as an event.
class InputClickAssistor : public UIListener {
public:
    void Awake() override;

protected:
    virtual void ClickedFunc(Engine::Vector3 /*worldPos*/, Engine::SceneObject& /*clicked*/) {}

private:
    void Clicked(Engine::Vector3 worldPos, Engine::SceneObject* clicked) {
        if (clicked == &Object()) ClickedFunc(worldPos, *clicked);
    }
};

// Makes a node smaller while it is pressed.
class UIClickEffector final : public Engine::Component, public Engine::PressHandler, public Engine::HoverHandler {
public:
    void Awake() override;
    void Update() override;
    void OnPress(const Engine::PointerEvent&) override;
    void OnRelease(const Engine::PointerEvent&) override { End(); }
    void OnEnter(const Engine::PointerEvent&) override {}
    void OnLeave(const Engine::PointerEvent&) override { End(); }
    void End();
    void Recover();

    bool m_AutoAnchor = true;  // it shrinks about m_ScalePivot, whatever its own pivot is
    float m_ScaleTime = 0.1f;  // seconds until it is small, and from the release until it is back
    float m_ScaleFactor = 0.9f;
    Engine::Vector2 m_ScalePivot{0.5f, 0.5f};
    Engine::Ref<Engine::SceneObject> m_ScaleNode;  // by default its own
    ENGINE_RECORD(UIClickEffector, m_AutoAnchor, m_ScaleTime, m_ScaleFactor, m_ScalePivot, m_ScaleNode)

private:
    void TurnAbout(Engine::Vector2 pivot);

    bool m_Begin = false;
    float m_Time = 0;
    Engine::Vector2 m_OrignPivot{0, 0};
    Engine::Vector3 m_OrignScale{1, 1, 1};
};

// The sound of a button: another one when what it offers can't be had now.
class UIClickSoundAssistor final : public Engine::Component {
public:
    void Awake() override;
    void Valid() { m_Valid = true; }
    void Invalid() { m_Valid = false; }
    void HandleClick();

    bool m_Valid = true;
    ENGINE_RECORD(UIClickSoundAssistor, m_Valid)
};

}  // namespace Varnok
