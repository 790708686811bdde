/*
 * Shows numbers as text, either at once or rolling to a new value beside a bar. The scroll bar
 * keeps the shown number apart from its goal; Update moves one towards the other and rests when
 * they are equal.
 */
#include "game/DuveDez/Varnok/LegacyUI/UINumbers.h"

#include "engine/Core/Time.h"
#include "engine/Scene/SceneObject.h"

namespace Varnok {

ENGINE_REGISTER(UINumberAssistor, Engine::Component);
ENGINE_REGISTER(UINumberScrollBar, Engine::Component);

void UINumberAssistor::Awake() {
    if (!m_Image) m_Image = Object().GetComponent<Engine::Image>();
    if (!m_Text) m_Text = Object().GetComponent<Engine::Text>();
}
void UINumberAssistor::SetImage(const std::string& address) {
    if (m_Image) m_Image->SetSprite(address);
}
void UINumberAssistor::RefreshNumber(int32_t number) {
    if (m_Text) m_Text->SetText(Engine::ToText(number));
}

void UINumberScrollBar::SetImage(const std::string& address) {
    if (m_Image) m_Image->SetSprite(address);
}
void UINumberScrollBar::SetLimit(int32_t limit) {
    // The limit starts at 1 and takes only values above 0, so Refresh never divides by zero.
    if (limit > 0) m_Limit = limit;
    Refresh();
}
void UINumberScrollBar::SetNumber(int32_t number) {
    // Both are set, which also ends a roll that is under way.
    m_Current = m_Real = number;
    Refresh();
}
void UINumberScrollBar::ScrollingNumber(int32_t number) {
    if (number < 0) return;
    m_Real = number;
    m_Cumulative = 0;
}

void UINumberScrollBar::Update() {
    if (m_Current == m_Real) return;
    m_Cumulative += Engine::Time::Delta();
    // From what shows now, so it slows down on its way.
    const float part = m_Cumulative / m_Time;
    // From 0 to 100 in 1 second with frames of 0.25, it shows 25, 62, 90 and 100. The cast drops
    // fractions, so the last step sets the goal itself.
    m_Current =
        part < 0.9999f ? m_Current + static_cast<int32_t>(static_cast<float>(m_Real - m_Current) * part) : m_Real;
    Refresh();
}

void UINumberScrollBar::Refresh() {
    if (m_Text) m_Text->SetText(Engine::ToText(m_Current));
    if (m_Slider) m_Slider->SetFillAmount(std::min(static_cast<float>(m_Current) / static_cast<float>(m_Limit), 1.0f));
}

}  // namespace Varnok
