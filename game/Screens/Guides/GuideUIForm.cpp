#include "game/Screens/Guides/GuideUIForm.h"

#include <limits>

#include "engine/Core/Time.h"
#include "engine/UI/Pointer.h"

namespace VK_UI {

using Engine::Rect, Engine::Rectangle, Engine::Vector2, Engine::Vector3;

ENGINE_REGISTER(GuideUIForm, UIFormBase);

Engine::Ref<Engine::Button> GuideUIForm::ButtonOf(const Ref<SceneObject>& target) {
    if (!target) return {};
    const auto own = target->GetComponent<Button>();
    return own ? own : target->GetComponentInChildren<Button>(true);
}

// What a press on the button would meet.
static Engine::Ref<Engine::SceneObject> TopOf(const Engine::Ref<Engine::Button>& button) {
    if (!button || !button->IsRunning() || !button->IsInteractable()) return {};
    const auto place = button->Object().GetComponent<Rectangle>();
    const Vector2 middle(button->Object().ToWorld(Vector3(place->Area().Centre(), 0)));
    const auto under = Engine::Pointers::Under(middle);
    return under.empty() ? Engine::Ref<Engine::SceneObject>() : under.front();
}

bool GuideUIForm::IsInReach(const Ref<SceneObject>& target) {
    const auto button = target && target->IsActive() ? ButtonOf(target) : Ref<Button>();
    const auto top = TopOf(button);
    // A lock on it is a button of its own.
    return top && top->GetComponentInParent<Button>() == button;
}

bool GuideUIForm::IsBehind(const Ref<SceneObject>& target) {
    const auto top = target && target->IsActive() ? TopOf(ButtonOf(target)) : Ref<SceneObject>();
    return top
           && (top->GetComponentInParent<Engine::HollowOutMask>()
               || top->GetComponentInParent<UIFormBase>() != target->GetComponentInParent<UIFormBase>());
}

void GuideUIForm::PointAt(const Ref<SceneObject>& target, const Ref<SceneObject>& lit, const std::string& words,
                          End end) {
    m_Target = target;
    m_LookAgain = 0;
    m_End = std::move(end);
    SetText(m_Words, words);
    m_Veil->PointAt((lit ? lit : target)->GetComponent<Rectangle>());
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
    frame->SetSize(high - low + Vector2(20, 20));
    frame->SetAnchoredPosition(middle);

    // On the side where it hides the fewest words, such as a price; below it when that makes no difference.
    const auto bubble = m_Bubble->GetComponent<Rectangle>();
    const Vector2 size = bubble->Size(), away = (frame->Size() + size) / 2.f + Vector2(20, 20);
    const Vector2 room = (Object().GetComponent<Rectangle>()->Size() - size) / 2.f - Vector2(24, 24);
    if (Engine::Time::Real() >= m_LookAgain) {
        m_LookAgain = Engine::Time::Real() + 0.25;
        m_Around = WordsAround();
    }
    Vector2 best{0, 0};
    float least = std::numeric_limits<float>::max();
    for (const Vector2& side : {Vector2(0, -1), Vector2(0, 1), Vector2(1, 0), Vector2(-1, 0)}) {
        const Vector2 place = glm::clamp(middle + side * away, -room, room);  // never over the edge of the screen
        const auto hidden = [&](Vector2 from, Vector2 to) {
            const Vector2 both = glm::min(to, place + size / 2.f) - glm::max(from, place - size / 2.f);
            return std::max(both.x, 0.f) * std::max(both.y, 0.f);
        };
        float covers = hidden(low, high) * 100;  // the button itself least of all
        for (const Rect& text : m_Around) covers += hidden({text.x, text.y}, {text.Right(), text.Top()});
        if (covers >= least) continue;
        least = covers;
        best = place;
    }
    bubble->SetAnchoredPosition(best);
}

std::vector<Engine::Rect> GuideUIForm::WordsAround() const {
    const UIFormBase* screen = nullptr;
    // The root of all screens is a form, too.
    for (const SceneObject* above = &*m_Target; above && !Object().IsBelow(*above); above = above->Parent())
        if (const auto form = above->GetComponent<UIFormBase>()) screen = &*form;
    std::vector<Rect> words;
    if (!screen) return words;
    for (const auto& text : screen->Object().GetComponentsInChildren<Text>()) {
        if (text->GetText().empty()) continue;
        const auto corners = text->Object().GetComponent<Rectangle>()->WorldCorners();
        const Vector2 low(Object().ToLocal(corners[0])), size = Vector2(Object().ToLocal(corners[2])) - low;
        words.push_back({low.x, low.y, size.x, size.y});
    }
    return words;
}

void GuideUIForm::Finish(Ending ending) {
    const End end = std::exchange(m_End, {});
    Close({}, false);
    if (end) end(ending);
}

void GuideUIForm::OnClose(const Value& userdata) {
    UIFormBase::OnClose(userdata);
    if (const auto button = std::exchange(m_Button, {})) button->Clicked.Remove(Pressed());
    if (const End end = std::exchange(m_End, {})) end(Ending::Gone);
}

}  // namespace VK_UI
