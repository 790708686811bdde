/*
 * Gives nodes their answers to the pointer: a place in the world, a shrinking effect and a sound.
 * The effect keeps the node's scale and pivot in Awake; OnPress starts it, Update shrinks the node
 * frame by frame, and End schedules Recover, which puts both back. The parts that listen to an
 * event or a button sign up in Awake and act when called back.
 */
#include "game/World/LegacyUI/UIClicks.h"

#include "engine/Core/Time.h"
#include "engine/UI/Control.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/LegacyUI/SimpleEffectManager.h"

namespace Varnok {

using Engine::Rectangle, Engine::Vector2, Engine::Vector3;

ENGINE_REGISTER(UIDownUpHandler, Engine::Component);
ENGINE_REGISTER(UIClickAssistor, Engine::Component);
ENGINE_REGISTER(InputClickAssistor, Engine::Component);
// End and OnPress refer to this method by its text in Invoke and CancelInvoke, so the spellings
// must agree.
ENGINE_REGISTER(UIClickEffector, Engine::Component).Method("Recover", &UIClickEffector::Recover);
ENGINE_REGISTER(UIClickSoundAssistor, Engine::Component);

void UIClickAssistor::OnClick(const Engine::PointerEvent& event) {
    if (const auto camera = CameraManager::MainCamera())
        onClick.Fire(camera->Current().ScreenToWorld({event.Position, 0}));
}

void InputClickAssistor::Awake() {
    ListenTo(Events::InputEvent::Clicked, {this, &InputClickAssistor::Clicked});
}

void UIClickEffector::Awake() {
    if (!m_ScaleNode) m_ScaleNode = &Object();
    m_OrignScale = m_ScaleNode->LocalScale();
    if (const Rectangle* node = Rectangle::Of(*m_ScaleNode)) m_OrignPivot = node->Pivot();
}

// It stays where it is, wherever its layout has put it meanwhile.
void UIClickEffector::TurnAbout(Vector2 pivot) {
    Rectangle* node = m_AutoAnchor && m_ScaleNode ? Rectangle::Of(*m_ScaleNode) : nullptr;
    if (!node) return;
    // Makes up for the move of the pivot: a node 200 wide at scale 1 whose pivot goes from 0 to
    // 0.5 shifts by 100. The kept scale is used, not the current one, so it doesn't matter how far
    // the node has shrunk. Setting the same pivot again shifts by 0.
    const Vector2 shift = node->Size() * (pivot - node->Pivot()) * Vector2(m_OrignScale);
    node->SetPivot(pivot);
    node->SetAnchoredPosition(node->AnchoredPosition() + shift);
}

void UIClickEffector::OnPress(const Engine::PointerEvent&) {
    // A Recover still due from the last release would otherwise end this press early.
    CancelInvoke("Recover");
    m_Begin = true;
    m_Time = 0;
    TurnAbout(m_ScalePivot);
}

void UIClickEffector::Update() {
    // A time of 0 or less means no shrinking, and keeps the division below from zero.
    if (!m_Begin || !m_ScaleNode || m_ScaleTime <= 0 || m_Time > m_ScaleTime) return;
    m_Time += Engine::Time::Delta();
    // With factor 0.9 and time 0.1, the size after 0.05 seconds is 0.95. The frame that passes the
    // end is still applied, clamped to 0.9; later ones return above.
    const float size = 1 + (m_ScaleFactor - 1) * std::clamp(m_Time / m_ScaleTime, 0.0f, 1.0f);
    m_ScaleNode->SetLocalScale(m_OrignScale * Vector3(size, size, 1));
}

void UIClickEffector::End() {
    // Both release and leaving come here; the flag lets only the first of them after a press
    // schedule Recover.
    if (std::exchange(m_Begin, false)) Invoke("Recover", m_ScaleTime);
}

void UIClickEffector::Recover() {
    TurnAbout(m_OrignPivot);
    if (m_ScaleNode) m_ScaleNode->SetLocalScale(m_OrignScale);
}

void UIClickSoundAssistor::Awake() {
    if (const auto button = Object().GetComponent<Engine::Button>())
        button->Clicked.Add({this, &UIClickSoundAssistor::HandleClick});
}

void UIClickSoundAssistor::HandleClick() {
    // The flag is read at the click, so Valid and Invalid take effect without touching the
    // listener.
    m_Valid ? SimpleEffectManager::UIValidClickSound() : SimpleEffectManager::UIInvalidClickSound();
}

}  // namespace Varnok
