/*
 * Turns what the pointer does to a control into a tint, and clicks into template calls and
 * listeners. Press, release, enter and leave end in SetState, which passes a change on to
 * ShowState; that picks one colour and fades the graphic to it. Button::Invoke runs the calls set
 * by the template before the listeners in Clicked. Toggles share the list in their group, and Turn
 * goes through it to decide which of them may be on.
 */
#include "engine/UI/Control.h"

namespace Engine {

ENGINE_REGISTER(Control, Widget);
ENGINE_REGISTER(Button, Control).Method("Invoke", &Button::Invoke);
ENGINE_REGISTER(Toggle, Control).Method("SetOn", &Toggle::SetOn);
ENGINE_REGISTER(ToggleGroup, Component);

const FieldTable& Control::Fields() {
    static const FieldTable fields({StoredField<&Control::m_interactable>("Interactable"),
                                    StoredField<&Control::m_colours>("Colours"),
                                    StoredField<&Control::m_tinted>("Tinted")});
    return fields;
}
const FieldTable& Button::Fields() {
    static const FieldTable fields = StoredFields<Button, Control>({StoredField<&Button::m_onClick>("OnClick")});
    return fields;
}
const FieldTable& Toggle::Fields() {
    static const FieldTable fields =
        StoredFields<Toggle, Control>({StoredField<&Toggle::m_isOn>("IsOn"), StoredField<&Toggle::m_mark>("Mark"),
                                       StoredField<&Toggle::m_group>("Group")});
    return fields;
}

// The first component with a method of that name gets the call, and the search ends there. A
// method without parameters is called without the argument.
void TemplateCall::Run() const {
    if (!Target) return;
    const Value argument = Argument;
    for (const auto& one : Target->Components()) {
        const Ref<Component> component = one;  // the call may destroy it
        const ClassInfo* type = Classes::Of(*component);
        const MethodInfo* method = type ? type->FindMethod(Method) : nullptr;
        if (!method) continue;
        Guarded(Method, [&] { method->Call(*component, {&argument, method->Parameters.empty() ? 0u : 1u}); });
        return;
    }
    Log::Error(Target->Path() + " has no method " + Method);
}

// --- Control

void Control::SetInteractable(bool interactable) {
    if (m_interactable == interactable) return;
    m_interactable = interactable;
    ShowState();
}
void Control::SetResting(bool resting) {
    m_isResting = resting;
    ShowState();
}
void Control::SetColours(const StateColours& colours) {
    m_colours = colours;
    ShowState(true);
}
Ref<Graphic> Control::Tinted() const {
    return m_tinted ? m_tinted : Object().GetComponent<Graphic>();
}
void Control::SetTinted(Ref<Graphic> graphic) {
    if (const auto before = Tinted()) before->SetStateTint({1, 1, 1, 1});
    m_tinted = std::move(graphic);
    ShowState(true);
}

void Control::OnEnable() {
    Widget::OnEnable();
    ShowState(true);
}
void Control::OnDisable() {
    // Forgotten here, so that the next OnEnable shows the control at rest.
    m_isPressed = m_isOver = false;
    m_fade.Kill();
    Widget::OnDisable();
}

void Control::SetState(bool pressed, bool over) {
    if (pressed == m_isPressed && over == m_isOver) return;
    m_isPressed = pressed;
    m_isOver = over;
    ShowState();
}

void Control::ShowState(bool atOnce) {
    if (!IsRunning()) return;
    const Ref<Graphic> graphic = Tinted();
    if (!graphic) return;
    // The first that holds wins: a toggle that is on stays Selected under the pointer, and Pressed
    // goes before both.
    Colour to = !IsInteractable() ? m_colours.Disabled
                : m_isPressed     ? m_colours.Pressed
                : IsSelected()    ? m_colours.Selected
                : m_isOver        ? m_colours.Highlighted
                                  : m_colours.Normal;
    to = {to.r * m_colours.Multiplier, to.g * m_colours.Multiplier, to.b * m_colours.Multiplier, to.a};
    // Two fades must not write to one graphic. The next starts from the tint reached so far, so
    // the colour doesn't jump.
    m_fade.Kill();
    if (atOnce || m_colours.FadeTime <= 0) return graphic->SetStateTint(to);
    if (graphic->StateTint() == to) return;
    m_fade = Tweens::Start(Ref<Control>(this), graphic->StateTint(), to, m_colours.FadeTime, TweenClock::Real,
                           [graphic](const Colour& tint) { graphic->SetStateTint(tint); });
}

// --- Button

void Button::Invoke() {
    const Ref<Button> self(this);
    // A call may change the button or destroy it, so the loop goes over a copy and ends once the
    // button is gone.
    const auto calls = m_onClick;
    for (const TemplateCall& call : calls) {
        call.Run();
        if (!self) return;
    }
    Clicked.FireWhile([&] { return static_cast<bool>(self); });
}

void Button::ReleaseReferences() {
    Clicked.Clear();
    m_onClick.clear();
    Control::ReleaseReferences();
}

// --- Toggle

Ref<Toggle> ToggleGroup::On() const {
    for (Toggle* toggle : m_toggles)
        if (toggle->IsOn()) return toggle;
    return {};
}

void Toggle::Awake() {
    // The stored field names the group, but the group doesn't list this toggle yet; SetGroup does
    // both.
    const Ref<ToggleGroup> group = m_group;
    m_group = {};
    SetGroup(group);
    ShowMark();
}

void Toggle::SetGroup(Ref<ToggleGroup> group) {
    // The list holds bare pointers, so a toggle leaves the old one before it joins another.
    // OnDestroy leaves the same way.
    if (m_group) std::erase(m_group->m_toggles, this);
    m_group = std::move(group);
    if (m_group) m_group->m_toggles.push_back(this);
}

void Toggle::Turn(bool on, bool tell) {
    if (on == m_isOn) return;
    const Ref<ToggleGroup> group = m_group;
    // Unless the group allows none, the last one that is on refuses to go off.
    if (group && !on && !group->AllowsNone) {
        const auto& all = group->m_toggles;
        if (std::none_of(all.begin(), all.end(), [&](const Toggle* t) { return t != this && t->m_isOn; })) return;
    }
    // Set before the others go off: with A on and B being turned on, A finds B on and gives way.
    // In the other order A would be the last one on and refuse.
    m_isOn = on;
    ShowMark();
    ShowState();
    if (group && on) {
        const std::vector<Toggle*> toggles = group->m_toggles;
        for (const Ref<Toggle> other : toggles)
            if (other && other != this) other->Turn(false, tell);
    }
    const Ref<Toggle> self(this);
    if (tell) Changed.FireWhile([&] { return static_cast<bool>(self); }, on);
}

void Toggle::ShowMark() {
    if (const Ref<Graphic> mark = Part(m_mark, "Mark")) mark->SetEnabled(m_isOn);
}

void Toggle::ReleaseReferences() {
    Changed.Clear();
    Control::ReleaseReferences();
}

}  // namespace Engine
