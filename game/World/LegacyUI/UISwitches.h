#pragma once

#include "engine/Animation/Animator.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Control.h"
#include "engine/UI/ScrollView.h"
#include "engine/UI/Text.h"
#include "game/World/LegacyUI/UIListener.h"

// Small things that templates add to nodes: they show, hide, load and switch by themselves.
namespace Varnok {

// Shows a node if a parameter of the system says so. In local mode it stays as it is.
class UISystemParameter : public UIListener {
public:
    void Awake() override;
    void Start() override;
    void Show() { SetShown(true); }
    void Hide() { SetShown(false); }

    int32_t m_SystemKey = -1;
    Engine::Ref<Engine::SceneObject> m_UINode;  // by default its own
    ENGINE_RECORD(UISystemParameter, m_SystemKey, m_UINode)

private:
    void SetShown(bool shown);
};

// The same, and events show and hide it. In local mode it shows after 5 seconds instead.
class LocalAlwaysShowUI final : public UISystemParameter {
public:
    void Awake() override;
    void OnDestroy() override;

private:
    uint32_t m_TimerID = 0;
};

// Lies unseen behind a panel; a click beside the panel ends both.
class UIInvisibilityBackground final : public UIListener, public Engine::ClickHandler {
public:
    void Awake() override;
    void Start() override { Off(); }
    void On() { Object().SetActive(true); }
    void Off() { Object().SetActive(false); }
    void OnClick(const Engine::PointerEvent&) override;
};

// A button that shows one node and hides another; by default its own.
class UIHideShowOther : public Engine::Component {
public:
    void Awake() override;
    void OnSelfClick();

    Engine::Ref<Engine::SceneObject> m_ShowGo, m_HideGo;
    Engine::Ref<Engine::Button> m_SelfButton;
    ENGINE_RECORD(UIHideShowOther, m_ShowGo, m_HideGo, m_SelfButton)
};
class UIHideSelfShowOther final : public UIHideShowOther {
public:
    void Awake() override;
};

// Events stop and release a list.
class UIScrollEventListener final : public UIListener {
public:
    void Awake() override;
    void ScrollEnabled() { SetScrolls(true); }
    void ScrollDisabled() { SetScrolls(false); }

private:
    void SetScrolls(bool on);
};

// A button to another state of the game.
class UISceneChangeAssistor final : public Engine::Component {
public:
    void Awake() override;
    void SetSceneID(SceneStateID id) { m_SceneID = id; }
    void ChangeScene() { EventDispatcher::TriggerEvent(Events::SceneEvent::ChangeSceneState, m_SceneID); }

    SceneStateID m_SceneID = SceneStateID::Lobby;
    Engine::Ref<Engine::Button> m_Button;
    ENGINE_RECORD(UISceneChangeAssistor, m_SceneID, m_Button)
};

// Plays an animation for a toggle that goes on, and one for the way back.
class UIToggleAnimAssistor final : public Engine::Component {
public:
    void Awake() override;
    void OnEnable() override;
    void AnimTrigger(bool isOn);

    std::string m_On = "On", m_Off = "Off";
    ENGINE_RECORD(UIToggleAnimAssistor, m_On, m_Off)

private:
    Engine::Ref<Engine::Toggle> m_Toggle;
    Engine::Ref<Engine::Animator> m_Animator;
};

// The text of a file.
class UILoadTextContent final : public Engine::Component {
public:
    void Awake() override;

    Engine::Ref<Engine::Text> m_Text;
    std::string m_Filename;
    ENGINE_RECORD(UILoadTextContent, m_Text, m_Filename)
};

// A picture from the web.
class UIUrlImage final : public Engine::Component {
public:
    void LoadTexture(const std::string& url);
    void SetImage(const Engine::Ref<const Engine::Picture>& texture);

    Engine::Ref<Engine::Image> m_Image;
    Engine::Ref<Engine::RawImage> m_RawImage;
    ENGINE_RECORD(UIUrlImage, m_Image, m_RawImage)
};

// Marks what only those who make the templates look at.
class UIEditorHide final : public Engine::Component {};

}  // namespace Varnok
