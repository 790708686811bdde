/*
 * Small components that connect buttons, toggles, events, settings and loaded files to the nodes
 * of a template. Most of them hook up their handlers in Awake and then wait; the handlers switch
 * nodes on or off, set an animator's trigger or pass on an event. Parts that the template leaves
 * out are skipped. What is loaded arrives later, so its handlers check again what they are about
 * to fill.
 */
#include "game/World/LegacyUI/UISwitches.h"

#include "game/Basics/Assets/AddressManager.h"
#include "game/Basics/Assets/ImageCacheManager.h"
#include "game/Basics/Settings/SystemParameter.h"
#include "game/Basics/Settings/SystemSwitch.h"
#include "game/Basics/Timers/TimerManager.h"

namespace Varnok {

using namespace Events;

ENGINE_REGISTER(UISystemParameter, Engine::Component);
ENGINE_REGISTER(LocalAlwaysShowUI, UISystemParameter);
ENGINE_REGISTER(UIInvisibilityBackground, Engine::Component);
ENGINE_REGISTER(UIHideShowOther, Engine::Component);
ENGINE_REGISTER(UIHideSelfShowOther, UIHideShowOther);
ENGINE_REGISTER(UIScrollEventListener, Engine::Component);
ENGINE_REGISTER(UISceneChangeAssistor, Engine::Component);
ENGINE_REGISTER(UIToggleAnimAssistor, Engine::Component);
ENGINE_REGISTER(UILoadTextContent, Engine::Component);
ENGINE_REGISTER(UIUrlImage, Engine::Component);
ENGINE_REGISTER(UIEditorHide, Engine::Component);

void UISystemParameter::Awake() {
    if (!m_UINode) m_UINode = &Object();
}
void UISystemParameter::Start() {
    // With a key below 0, or in local mode, the node stays as the template has it.
    if (!SystemSwitch::LocalMode() && m_SystemKey >= 0) SetShown(SystemParameter::GetParameter(m_SystemKey, false));
}
void UISystemParameter::SetShown(bool shown) {
    if (m_UINode) m_UINode->SetActive(shown);
}

void LocalAlwaysShowUI::Awake() {
    // First, because it settles which node Show and Hide work on.
    UISystemParameter::Awake();
    ListenTo(UIEvent::AlwaysShowUI, {this, &LocalAlwaysShowUI::Show});
    ListenTo(UIEvent::AlwaysHideUI, {this, &LocalAlwaysShowUI::Hide});
    if (SystemSwitch::LocalMode())
        m_TimerID = TimerManager::AddTimer(5000, [this] {
            // The timer has run, so OnDestroy has nothing left to remove.
            m_TimerID = 0;
            Show();
        });
}
void LocalAlwaysShowUI::OnDestroy() {
    // The timer's function holds this object, so it must not outlive it.
    if (m_TimerID) TimerManager::RemoveTimer(m_TimerID);
    UISystemParameter::OnDestroy();
}

void UIInvisibilityBackground::Awake() {
    ListenTo(UIEvent::InvisibilityOn, {this, &UIInvisibilityBackground::On});
}
void UIInvisibilityBackground::OnClick(const Engine::PointerEvent&) {
    // Hidden before the event goes out, so a listener that answers by turning it on again isn't
    // undone. Off by itself sends no event.
    Off();
    EventDispatcher::TriggerEvent(UIEvent::InvisibilityOff);
}

void UIHideShowOther::Awake() {
    if (m_SelfButton) m_SelfButton->Clicked.Add({this, &UIHideShowOther::OnSelfClick});
}
void UIHideShowOther::OnSelfClick() {
    if (m_ShowGo) m_ShowGo->SetActive(true);
    // Hiding comes second: if both are the same node, it ends up hidden.
    if (m_HideGo) m_HideGo->SetActive(false);
}
void UIHideSelfShowOther::Awake() {
    // Replaces whatever node the template named here.
    m_HideGo = &Object();
    UIHideShowOther::Awake();
}

void UIScrollEventListener::Awake() {
    ListenTo(UIEvent::ScrollRectOn, {this, &UIScrollEventListener::ScrollEnabled});
    ListenTo(UIEvent::ScrollRectOff, {this, &UIScrollEventListener::ScrollDisabled});
}
void UIScrollEventListener::SetScrolls(bool on) {
    // Only the component is switched, the object stays active. It is looked up at each event, and
    // a node without one ignores them.
    if (const auto scroll = Object().GetComponent<Engine::ScrollView>()) scroll->SetEnabled(on);
}

void UISceneChangeAssistor::Awake() {
    if (m_Button) m_Button->Clicked.Add({this, &UISceneChangeAssistor::ChangeScene});
}

void UIToggleAnimAssistor::Awake() {
    m_Animator = Object().GetComponent<Engine::Animator>();
    m_Toggle = Object().GetComponent<Engine::Toggle>();
    if (m_Toggle) m_Toggle->Changed.Add({this, &UIToggleAnimAssistor::AnimTrigger});
}
void UIToggleAnimAssistor::OnEnable() {
    // A toggle that is already on doesn't change when its node appears, so its animation is
    // started here. One that is off gets no trigger.
    if (m_Toggle && m_Toggle->IsOn()) AnimTrigger(true);
}
void UIToggleAnimAssistor::AnimTrigger(bool isOn) {
    // Both names are needed: if m_Off is empty, going on plays nothing either.
    if (m_Animator && !m_On.empty() && !m_Off.empty()) m_Animator->Player.SetTrigger(isOn ? m_On : m_Off);
}

void UILoadTextContent::Awake() {
    if (m_Filename.empty() || !m_Text) return;
    // The function keeps the text and not this component. If the file gives no result, the words
    // of the template stay.
    AddressManager::LoadAssetAsync<Engine::TextAsset>(
        m_Filename, AddressManager::HandleCall<Engine::TextAsset>([text = m_Text](const auto& handle) {
            if (text && handle.Result()) text->SetText(handle.Result()->Text);
        }));
}

void UIUrlImage::LoadTexture(const std::string& url) {
    if (!url.empty()) ImageCacheManager::LoadTexture(url, {this, &UIUrlImage::SetImage});
}
void UIUrlImage::SetImage(const Engine::Ref<const Engine::Picture>& texture) {
    // The picture may come when this component no longer runs. Without a picture the old one
    // stays.
    if (!IsRunning() || !texture) return;
    if (m_Image) m_Image->SetSprite(texture);
    if (m_RawImage) m_RawImage->SetTexture(texture);
}

}  // namespace Varnok
