#pragma once

#include "engine/Core/Delegate.h"
#include "engine/Tween/Tween.h"
#include "engine/UI/Pointer.h"

namespace Engine {

// A call that a template sets: a registered method of a component on that object, with a text if it takes one.
//     <Button name="Buy"><OnClick><Call Target="." Method="Buy" Argument="gold"/></OnClick></Button>
struct TemplateCall {
    Ref<SceneObject> Target;
    std::string Method, Argument;
    void Run() const;
    ENGINE_RECORD(TemplateCall, Target, Method, Argument)
};

// Something that the player operates: it answers the pointer and shows its state by tinting a graphic.
class Control : public Widget, public PressHandler, public HoverHandler {
public:
    // While it isn't, it still swallows clicks, and looks disabled. Switched off (SetEnabled), it lets them through to
    // what handles them around it.
    bool IsInteractable() const { return m_interactable && !m_isResting; }
    void SetInteractable(bool interactable);
    // For a pause after a click: it isn't interactable meanwhile, and afterwards only if it is otherwise.
    void SetResting(bool resting);
    const StateColours& Colours() const { return m_colours; }
    void SetColours(const StateColours& colours);
    // By default the first graphic on its own node.
    Ref<Graphic> Tinted() const;
    void SetTinted(Ref<Graphic> graphic);

    void OnEnable() override;
    void OnDisable() override;
    void OnPress(const PointerEvent&) override { SetState(true, m_isOver); }
    void OnRelease(const PointerEvent&) override { SetState(false, m_isOver); }
    void OnEnter(const PointerEvent&) override { SetState(m_isPressed, true); }
    void OnLeave(const PointerEvent&) override { SetState(m_isPressed, false); }
    static const FieldTable& Fields();

protected:
    virtual bool IsSelected() const { return false; }
    void ShowState(bool atOnce = false);
    void SetState(bool pressed, bool over);
    // A part given by the template, else the node of that name below this one.
    template <class T>
    Ref<T> Part(Ref<T>& part, std::string_view name) const {
        if (!part)
            if (const Ref<SceneObject> node = Object().FindAnywhere(name)) part = node->GetComponent<T>();
        return part ? part : Ref<T>();
    }

private:
    bool m_interactable = true, m_isResting = false, m_isPressed = false, m_isOver = false;
    StateColours m_colours = Theme::Controls();
    Ref<Graphic> m_tinted;
    Tween m_fade;
};

class Button : public Control, public ClickHandler {
public:
    // Run after the calls of the template, in the order of adding. They may do anything, also destroy the button, which
    // ends the round. Clear removes these only.
    Listeners<void()> Clicked;
    // Runs all of them, interactable or not.
    void Invoke();

    void OnClick(const PointerEvent&) override {
        if (IsInteractable()) Invoke();
    }
    void ReleaseReferences() override;
    static const FieldTable& Fields();

private:
    std::vector<TemplateCall> m_onClick;
};

class Toggle;

// Of the toggles that name it, one is on.
class ToggleGroup final : public Component {
public:
    bool AllowsNone = false;
    Ref<Toggle> On() const;
    ENGINE_RECORD(ToggleGroup, AllowsNone)

private:
    friend class Toggle;
    std::vector<Toggle*> m_toggles;
};

// A switch; the graphic "Mark" shows while it is on.
class Toggle final : public Control, public ClickHandler {
public:
    bool IsOn() const { return m_isOn; }
    void SetOn(bool on) { Turn(on, true); }
    void SetOnSilently(bool on) { Turn(on, false); }
    Listeners<void(bool on)> Changed;  // also when code turns it
    void SetGroup(Ref<ToggleGroup> group);

    void Awake() override;
    void OnDestroy() override { SetGroup({}); }
    void OnClick(const PointerEvent&) override {
        if (IsInteractable()) SetOn(!m_isOn);
    }
    void ReleaseReferences() override;
    static const FieldTable& Fields();

protected:
    bool IsSelected() const override { return m_isOn; }

private:
    void Turn(bool on, bool tell);
    void ShowMark();
    bool m_isOn = false;
    Ref<Graphic> m_mark;
    Ref<ToggleGroup> m_group;
};

}  // namespace Engine
