/*
 * Leads the player to one button: it frames the target, places a bubble with words beside it and
 * reports once how the step ended. PointAt starts a step, and OnUpdate then follows the target
 * each frame until the target is out of reach or the step has ended. m_End doubles as the mark of
 * a running step; whoever takes it out is the one to call it.
 */
#include "game/DuveDez/VK_UI/Guides/GuideUIForm.h"

#include "engine/UI/Pointer.h"

namespace VK_UI {

using Engine::Rectangle, Engine::Vector2, Engine::Vector3;

ENGINE_REGISTER(GuideUIForm, UIFormBase);

// The target's own button comes first, then one among its children, inactive ones included.
Engine::Ref<Engine::Button> GuideUIForm::ButtonOf(const Ref<SceneObject>& target) {
    if (!target) return {};
    const auto own = target->GetComponent<Button>();
    return own ? own : target->GetComponentInChildren<Button>(true);
}

bool GuideUIForm::IsInReach(const Ref<SceneObject>& target) {
    const auto button = target && target->IsActive() ? ButtonOf(target) : Ref<Button>();
    if (!button || !button->IsRunning() || !button->IsInteractable()) return false;
    const auto place = button->Object().GetComponent<Rectangle>();
    const Vector2 middle(button->Object().ToWorld(Vector3(place->Area().Centre(), 0)));
    // Being active isn't enough: the topmost hit at the button's middle must belong to this same
    // button, or something covers it.
    const auto under = Engine::Pointers::Under(middle);
    // A lock on it is a button of its own.
    return !under.empty() && under.front()->GetComponentInParent<Button>() == button;
}

// The target must exist and have a Rectangle. The end is called by Finish or OnClose, whichever
// comes first.
void GuideUIForm::PointAt(const Ref<SceneObject>& target, const std::string& words, End end) {
    m_Target = target;
    m_End = std::move(end);
    SetText(m_Words, words);
    m_Veil->PointAt(target->GetComponent<Rectangle>());
    m_Button = ButtonOf(target);
    if (m_Button) m_Button->Clicked.Add(Pressed());
    AddClick(m_Skip, [this] { Finish(Ending::Skipped); });
    Place();
}

void GuideUIForm::OnUpdate() {
    if (!m_End) return;
    // Another screen may have opened over it meanwhile.
    if (!IsInReach(m_Target)) return Finish(Ending::Gone);
    Place();
}

void GuideUIForm::Place() {
    const auto corners = m_Target->GetComponent<Rectangle>()->WorldCorners();
    const Vector2 low(Object().ToLocal(corners[0])), high(Object().ToLocal(corners[2])), middle = (low + high) / 2.f;
    const auto frame = mask_image->GetComponent<Rectangle>();
    // Leaves a margin of 10 around the target on each side.
    frame->SetSize(high - low + Vector2(20, 20));
    frame->SetAnchoredPosition(middle);

    // Below it, where nothing is that explains it, as long as there is room; never over the edge of the screen.
    const auto bubble = m_Bubble->GetComponent<Rectangle>();
    const Vector2 room = (Object().GetComponent<Rectangle>()->Size() - bubble->Size()) / 2.f - Vector2(24, 24);
    const float away = (frame->Size().y + bubble->Size().y) / 2 + 20;
    // With a room.y of 376 and an away of 180, a target at 0 gets its bubble at -180. One at -250
    // would need -430, which is too low, so the bubble goes above it to -70.
    const Vector2 place(middle.x, middle.y + (middle.y - away > -room.y ? -away : away));
    bubble->SetAnchoredPosition(glm::clamp(place, -room, room));
}

void GuideUIForm::Finish(Ending ending) {
    // Taken out before closing, so that OnClose doesn't report Gone as well. It is called last
    // because the form is done with the step by then.
    const End end = std::exchange(m_End, {});
    Close({}, false);
    if (end) end(ending);
}

void GuideUIForm::OnClose(const Value& userdata) {
    UIFormBase::OnClose(userdata);
    // The button belongs to another screen and may outlive this form, so the handler has to be
    // taken off it.
    if (const auto button = std::exchange(m_Button, {})) button->Clicked.Remove(Pressed());
    if (const End end = std::exchange(m_End, {})) end(Ending::Gone);
}

}  // namespace VK_UI
