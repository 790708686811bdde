/*
 * Shows numbers that roll to their new value, waiting times that run down, and panels with the
 * amount of a resource. RollingNumber does the counting for both the components and the panels:
 * their Update advances it in each frame and redraws only if it moved. A resource panel takes its
 * first amount from the citadel's data at Start, and later ones from an event that makes it roll.
 */
#include "game/World/LegacyUI/UINumbers.h"

#include "engine/Core/Format.h"
#include "engine/Core/Time.h"
#include "game/Basics/Settings/DataManagers.h"
#include "game/Basics/Utilities/EcsUtils.h"
#include "game/World/LegacyUI/Panels/CitadelData.h"

namespace Varnok {

ENGINE_REGISTER(UINumberAssistor, Engine::Component);
ENGINE_REGISTER(UINumberScroller, UINumberAssistor);
ENGINE_REGISTER(UINumberScrollBar, UINumberScroller);
ENGINE_REGISTER(UICDAssistor, Engine::Component);
ENGINE_REGISTER(UIScrollElement, UIElement);
ENGINE_REGISTER(UIUnlimitedResAssistor, UIScrollElement);
ENGINE_REGISTER(UICurrencyAssistor, UIUnlimitedResAssistor);

void RollingNumber::Set(int32_t number) {
    m_Current = m_Real = number;
    m_Cumulative = 0;
}
void RollingNumber::RollTo(int32_t number) {
    // A negative number is ignored and the roll under way goes on; Set takes any number.
    if (number < 0) return;
    m_Real = number;
    m_Cumulative = 0;
}
bool RollingNumber::Advance(float seconds, float wholeWay) {
    if (m_Current == m_Real) return false;
    m_Cumulative += seconds;
    // Each step starts from the number now shown, while the share grows with the time. From 0 to
    // 100 in 1 second, with frames of 0.25, it shows about 25, 62, 90 and then 100.
    m_Current = Utils::IntLerp(m_Current, m_Real, m_Cumulative / wholeWay);
    return true;
}

void UINumberAssistor::Awake() {
    if (!m_Image) m_Image = Object().GetComponent<Engine::Image>();
    if (!m_Text) m_Text = Object().GetComponent<Engine::Text>();
}
void UINumberAssistor::SetImage(const std::string& address) {
    if (m_Image && !address.empty()) m_Image->SetSprite(address);
}
void UINumberAssistor::RefreshNumber(int32_t number) {
    if (m_Text) m_Text->SetText(Engine::ToText(number));
}

void UINumberScroller::SetNumber(int32_t number) {
    m_Number.Set(number);
    Refresh();
}
void UINumberScroller::Update() {
    if (m_Number.Advance(Engine::Time::Delta(), m_Time)) Refresh();
}

void UINumberScrollBar::SetLimit(int32_t limit) {
    // The limit starts at 1 and stays above 0, because Refresh divides by it.
    if (limit > 0) m_Limit = limit;
    Refresh();
}
void UINumberScrollBar::Refresh() {
    UINumberScroller::Refresh();
    // 30 of 120 fills a quarter. 150 of 120 fills the whole bar, while the text still says 150.
    const float part = static_cast<float>(m_Number.Current()) / static_cast<float>(m_Limit);
    if (m_Slider) m_Slider->SetFillAmount(std::min(part, 1.0f));
}

// --- Waiting times

void UICDAssistor::On(double beginTime) {
    m_Enabled = true;
    m_BeginTime = beginTime;
    if (m_Control) Object().SetActive(true);
}

void UICDAssistor::Off() {
    m_Enabled = false;
    // Listeners hear this also when somebody calls Off before the time is over.
    onEnded.Fire();
    if (m_Control) Object().SetActive(false);
}

void UICDAssistor::Update() {
    if (!m_Enabled) return;
    // Subtracted as doubles and only then narrowed, so that a large clock value doesn't cost the
    // fractions of a second.
    const auto elapsed = static_cast<float>(Engine::Time::Real() - m_BeginTime);
    if (elapsed > m_CDTime) return Off();
    // The picture fills up while the text counts down: 4 seconds into 10 give 0.4 and "6.0s".
    if (m_Image) m_Image->SetFillAmount(elapsed / m_CDTime);
    if (m_Text) m_Text->SetText(Engine::Format("{0:0.0}s", m_CDTime - elapsed));
    onProgress.Fire(elapsed / m_CDTime);
}

void UICDAssistor::ReleaseReferences() {
    Component::ReleaseReferences();
    onEnded.Clear();
    onProgress.Clear();
}

// --- Panels

void UIScrollElement::SetNumber(int32_t number) {
    m_Number.Set(number);
    RefreshText();
}
void UIScrollElement::Update() {
    if (m_Number.Advance(Engine::Time::Delta(), m_Time)) RefreshText();
}

void UIUnlimitedResAssistor::Awake() {
    UIScrollElement::Awake();
    AddButtonCallback(1, {this, &UIUnlimitedResAssistor::HandleInfoClick});
    Listen(Events::DatabaseEvent::ChangeResourceNumber, {this, &UIUnlimitedResAssistor::ChangeResNumber});
}

void UIUnlimitedResAssistor::Start() {
    // The id must be there by now, from the template or SignatureID. One that is set later changes
    // which events count, but not the picture.
    if (m_ResID < 1) return;
    SetImageResource(m_Picture, CoreResManager::ConvertImageName(m_ResID));
    const auto resource = ICitadelData::Current ? ICitadelData::Current->GetResource(m_ResID) : std::nullopt;
    if (resource) SetNumber(resource->number);
}

void UIUnlimitedResAssistor::ChangeResNumber(int32_t resID, int32_t number) {
    if (resID > 0 && resID == m_ResID) ScrollingNumber(number);
}

void UIUnlimitedResAssistor::RefreshText() {
    // The amount is node 3 here, and node 4 in UICurrencyAssistor, whose picture is node 3.
    SetTextContent(m_Picture + 1, Engine::ToText(Current()));
}

void UIUnlimitedResAssistor::HandleInfoClick() {
    if (m_ResID > 0) EventDispatcher::TriggerEvent(Events::TipsEvent::GameRes, m_ResID, Object().Position());
}

void UICurrencyAssistor::Awake() {
    UIUnlimitedResAssistor::Awake();
    AddButtonCallback(2, [] { EventDispatcher::TriggerEvent(Events::UIEvent::ShowRechargePanel); });
}

}  // namespace Varnok
