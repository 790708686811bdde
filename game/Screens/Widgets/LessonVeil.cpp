/*
 * Places the words of a lesson on one of four sides of the lit node, where they cover the least of
 * it and of other texts. Each frame LessonVeil takes the hole and the target from the mask and
 * hands them to WordsBeside, which calculates in the coordinates of the words' parent. The target
 * is measured anew each time, while the texts around it are collected at most four times a second
 * and kept in between.
 */
#include "game/Screens/Widgets/LessonVeil.h"

#include <limits>

#include "engine/Core/Time.h"
#include "engine/UI/HollowOutMask.h"
#include "game/Screens/UIFormBase.h"

namespace VK_UI {

using Engine::Rect, Engine::Rectangle, Engine::SceneObject, Engine::Vector2;

ENGINE_REGISTER(LessonVeil, Engine::Component);

namespace {

// Two opposite corners, brought into the node's own coordinates, make areas from different screens
// comparable: local corners (10, 20) and (110, 60) give {10, 20, 100, 40}.
Rect AreaIn(const SceneObject& node, const Rectangle& of) {
    const auto corners = of.WorldCorners();
    const Vector2 low(node.ToLocal(corners[0])), size = Vector2(node.ToLocal(corners[2])) - low;
    return {low.x, low.y, size.x, size.y};
}

// Those of the target's screen, as they lie on the node.
std::vector<Rect> WordsAround(const SceneObject& node, const SceneObject& target) {
    const UIFormBase* screen = node.GetComponentInParent<UIFormBase>().Get();
    // The root of all screens is a form, too.
    if (screen && !target.IsBelow(screen->Object())) {
        screen = nullptr;
        // Climbs from the target until it meets something that holds the node as well. Each form
        // on the way replaces the one before, so the outermost form that does not hold the node
        // wins.
        for (const SceneObject* above = &target; above && !node.IsBelow(*above); above = above->Parent())
            if (const auto form = above->GetComponent<UIFormBase>()) screen = &*form;
    }
    std::vector<Rect> words;
    if (!screen) return words;
    // Empty texts hide nothing, and those below the node are the lesson's own words, which must
    // not push themselves away.
    for (const auto& text : screen->Object().GetComponentsInChildren<Engine::Text>())
        if (!text->GetText().empty() && !text->Object().IsBelow(node))
            words.push_back(AreaIn(node, *Rectangle::Of(text->Object())));
    return words;
}

}  // namespace

void WordsBeside::Place(Rectangle& words, const Rectangle& lit) {
    const SceneObject& node = *words.Object().Parent();
    const Rect target = AreaIn(node, lit);
    if (Engine::Time::Real() >= m_lookAgain) {
        m_lookAgain = Engine::Time::Real() + 0.25;
        m_around = WordsAround(node, lit.Object());
    }
    // Distance between the centres: half of both sizes and a gap of 30. A target 100 wide and
    // words 300 wide stand 230 apart sideways.
    const Vector2 size = words.Size(), away = (Vector2(target.width, target.height) + size) / 2.f + Vector2(30, 30);
    // How far the centre of the words may lie from the middle, with 24 left to the edge: 326 for
    // words 300 wide on a node 1000 wide.
    const Vector2 room = (Rectangle::Of(node)->Size() - size) / 2.f - Vector2(24, 24);
    Vector2 best{0, 0};
    float least = std::numeric_limits<float>::max();
    // Below it when that makes no difference.
    for (const Vector2& side : {Vector2(0, -1), Vector2(0, 1), Vector2(1, 0), Vector2(-1, 0)}) {
        const Vector2 place = glm::clamp(target.Centre() + side * away, -room, room);  // never over the edge
        const auto hidden = [&](const Rect& area) {
            const Vector2 both = glm::min(Vector2(area.Right(), area.Top()), place + size / 2.f)
                                 - glm::max(Vector2(area.x, area.y), place - size / 2.f);
            // Without the zeros, two areas that miss each other on both axes would count as
            // covered: -10 times -5 is 50.
            return std::max(both.x, 0.f) * std::max(both.y, 0.f);
        };
        // The clamp above can push the words back over the target, so covering 1 unit of it weighs
        // as much as 100 of other text.
        float covers = hidden(target) * 100;  // what they speak of least of all
        for (const Rect& text : m_around) covers += hidden(text);
        // A tie keeps the earlier side, so the order of the list is the order of preference.
        if (covers >= least) continue;
        least = covers;
        best = place;
    }
    words.SetAnchoredPosition(best);
}

void LessonVeil::OnEnable() {
    // A fresh WordsBeside has a time of 0 and looks for the texts at once, instead of using those
    // of the last showing.
    m_place = {};
    const auto button = Object().GetComponent<Engine::Button>();
    // Once added, this click makes the list non-empty, so enabling the veil again does not add
    // another.
    if (button && button->Clicked.IsEmpty()) button->Clicked.Add([this] { Object().SetActive(false); });
}

void LessonVeil::LateUpdate() {
    const auto mask = Object().GetComponent<Engine::HollowOutMask>();
    const auto words = Object().Find("Bubble");
    if (!mask || !words) return;
    words->SetActive(mask->Hole().width > 0);
    if (words->IsActive()) m_place.Place(*Rectangle::Of(*words), *mask->Target());
}

}  // namespace VK_UI
