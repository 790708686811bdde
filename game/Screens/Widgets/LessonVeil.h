#pragma once

#include "engine/UI/Rectangle.h"

namespace VK_UI {

// Keeps words beside what they speak of, on the side where they hide the fewest others, such as a price.
class WordsBeside {
public:
    // `words` hang on the middle of their parent, a whole screen; `lit` may lie on another one.
    void Place(Engine::Rectangle& words, const Engine::Rectangle& lit);

private:
    std::vector<Engine::Rect> m_around;  // where the other words lie; looked for now and then
    double m_lookAgain = 0;
};

// On the mask of a lesson, with its words in "Bubble". A press beside what the mask lights ends the lesson, unless its
// screen does more with that: nobody has to do as he is told.
class LessonVeil final : public Engine::Component {
public:
    void OnEnable() override;
    void LateUpdate() override;

private:
    WordsBeside m_place;
};

}  // namespace VK_UI
