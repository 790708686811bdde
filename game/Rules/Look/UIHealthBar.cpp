/*
 * Keeps the number that is shown, m_Current, apart from the one to reach, m_Real. With m_Scroll
 * on, Update runs the first towards the second; with m_Smooth on, it moves the object towards
 * m_TargetPos. Without these switches, SyncNumber and SyncPosition apply their values at once.
 */
#include "game/Rules/Look/UIHealthBar.h"

#include "engine/Core/Class.h"
#include "engine/Core/Numbers.h"
#include "engine/Core/Time.h"
#include "game/Basics/Utilities/Utils.h"

namespace Varnok {

ENGINE_REGISTER(UIHealthBar, Engine::Component);

void UIHealthBar::SetTime(float seconds) {
    if (seconds > 0) m_ScrollTime = seconds;
}
void UIHealthBar::SetLimit(int32_t limit) {
    if (limit > 0) m_Limit = limit;
}

void UIHealthBar::SetNumber(int32_t number) {
    m_Current = m_Real = number;
    m_Cumulative = 0;
    RefreshSlider();
}
void UIHealthBar::ScrollingNumber(int32_t number) {
    if (number < 0) return;
    m_Real = number;
    m_Cumulative = 0;
}
void UIHealthBar::SyncNumber(int32_t current, int32_t limit) {
    // The limit goes first, as SetNumber draws with it at once.
    SetLimit(limit);
    m_Scroll ? ScrollingNumber(current) : SetNumber(current);
}

void UIHealthBar::SyncPosition(Engine::Vector3 position) {
    if (m_Smooth)
        m_TargetPos = position;
    else
        Object().SetPosition(position);
}
void UIHealthBar::Synchronize(const Parameter& parameter) {
    SyncNumber(parameter.current, parameter.limit);
    SyncPosition(parameter.position);
}

void UIHealthBar::SetBackground(const std::string& name) {
    if (!m_Background) return;
    if (const auto sprite = Engine::Picture::Load(name)) m_Background->SetSprite(sprite);
}

void UIHealthBar::UnLoad() {
    m_Limit = 1;
    ResetNumber();
}

void UIHealthBar::Awake() {
    // Until a position is sent, a smooth bar stays where it was placed.
    m_TargetPos = Object().Position();
    if (m_ScrollTime == 0) m_ScrollTime = 0.1f;
}

void UIHealthBar::Update() {
    const float delta = Engine::Time::Delta();
    if (m_Scroll && m_Current != m_Real) {
        m_Cumulative += delta;
        // With m_ScrollTime 1 and frames of 0.25 s, 100 to 60 runs 90, 75, 64, 60. Beyond 0.9999
        // it takes m_Real itself, since truncated steps can stop short.
        const float share = m_Cumulative / m_ScrollTime;
        // From where it has come to, so that it slows down.
        m_Current =
            share > 0.9999f ? m_Real : m_Current + Engine::Truncate(static_cast<float>(m_Real - m_Current) * share);
        RefreshSlider();
    }
    const Engine::Vector3 now = Object().Position();
    const bool isThere = Utils::IsEqual(now.x, m_TargetPos.x) && Utils::IsEqual(now.y, m_TargetPos.y)
                         && Utils::IsEqual(now.z, m_TargetPos.z);
    // The clamp keeps a long frame from overshooting: at speed 10, 0.02 s covers a fifth of the
    // way left, and 0.1 s or more all of it.
    if (m_Smooth && !isThere)
        Object().SetPosition(Engine::Lerp(now, m_TargetPos, std::clamp(delta * m_SmoothSpeed, 0.0f, 1.0f)));
}

void UIHealthBar::ReleaseReferences() {
    m_Background = m_Image = nullptr;
    m_Slider = nullptr;
}

void UIHealthBar::RefreshSlider() {
    // At or above the limit the bar is full. m_Limit never falls below 1, so this doesn't divide
    // by zero.
    const float share = m_Current < m_Limit ? static_cast<float>(m_Current) / static_cast<float>(m_Limit) : 1;
    if (m_Image) m_Image->SetFillAmount(share);
    if (m_Slider) m_Slider->SetValue(share);
}

}  // namespace Varnok
