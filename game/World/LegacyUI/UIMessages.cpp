/*
 * Shows messages that wait for an answer and tips that time out, and gives them up again. Show
 * fills in the texts; then a click leads to Answer, or the timer to Off, and both pass on the
 * element's own name to be unloaded. Callbacks hold for one message, since Unloaded drops them.
 */
#include "game/World/LegacyUI/UIMessages.h"

#include "game/Basics/Net/RequestNotices.h"

namespace Varnok {

ENGINE_REGISTER(UIMessagePanelBase, UIAssistantElement);
ENGINE_REGISTER(UIMessageTipsBase, UIAssistantElement).Method("Off", &UIMessageTipsBase::Off);
ENGINE_REGISTER(UIMessagePanel, UIMessagePanelBase);
ENGINE_REGISTER(UILocalMessagePanel, UIMessagePanelBase);
ENGINE_REGISTER(UIMessageTips, UIMessageTipsBase);
ENGINE_REGISTER(UILocalMessageTips, UIMessageTipsBase);

namespace {

void Fill(const Engine::Ref<Engine::Text>& text, std::string_view words) {
    if (text) text->SetText(words);
}

}  // namespace

void UIMessagePanelBase::Awake() {
    UIAssistantElement::Awake();
    const auto answer = [this](const Engine::Ref<Engine::Button>& button, Callback UIMessagePanelBase::*callback) {
        // The button remembers which field to read, not what is in it, so a callback set after
        // Awake still counts.
        if (button) button->Clicked.Add([this, callback] { Answer(callback); });
    };
    answer(m_CloseButton, &UIMessagePanelBase::m_Close);
    answer(m_ConfirmButton, &UIMessagePanelBase::m_Confirm);
    answer(m_CancelButton, &UIMessagePanelBase::m_Cancel);
}

void UIMessagePanelBase::ReleaseReferences() {
    UIAssistantElement::ReleaseReferences();
    Unloaded();
}

void UIMessagePanelBase::Answer(Callback UIMessagePanelBase::*callback) {
    // Taken out before the unload, because Unloaded empties all three. It runs last, so that it
    // can set up the next message without losing that one's callbacks.
    const Callback answer = std::move(this->*callback);
    InformAssistantUnload(OwnName());
    if (answer) answer();
}

void UIMessagePanelBase::Show(ShowMode mode, std::string_view message, const std::vector<std::string>& buttonTexts,
                              std::string_view title) {
    Fill(m_TitleText, title);
    Fill(m_MessageText, message);
    if (m_CancelButton) m_CancelButton->Object().SetActive(mode == ShowMode::Two);
    // Missing texts give empty labels: Two with only "Yes" shows "Yes" and a blank.
    const auto label = [&](size_t index) { return index < buttonTexts.size() ? buttonTexts[index] : std::string(); };
    if (mode != ShowMode::None) Fill(m_ConfirmText, label(0));
    if (mode == ShowMode::Two) Fill(m_CancelText, label(1));
}

void UIMessageTipsBase::Show(std::string_view message, float seconds) {
    Fill(m_Text, message);
    // Otherwise a tip of 3 seconds, shown 2 seconds after another of 3, would go after 1.
    CancelInvoke("Off");  // of the tip before
    Invoke("Off", seconds);
}

void ShowNetworkTips() {
    RequestNotices::ShowText = [](std::string_view text, float seconds) {
        UIAssistant::ResourcesLoad<UILocalMessageTips>(UIAssistant::UIType::Node,
                                                       [&](UILocalMessageTips& tips) { tips.Show(text, seconds); });
    };
}

}  // namespace Varnok
