#pragma once

#include "engine/Core/Task.h"
#include "engine/UI/Control.h"
#include "engine/UI/Text.h"
#include "game/World/LegacyUI/UIAssistant.h"

// Messages that the player answers, and tips that go by themselves. The local ones come with the program and work
// before anything has been loaded.
namespace Varnok {

// A message with one button or two. Each button ends it.
class UIMessagePanelBase : public UIAssistantElement {
public:
    ENGINE_NESTED_ENUM(ShowMode, int32_t, None = 0, One = 1, Two = 2)
    using Callback = Engine::Action<>;

    void Show(ShowMode mode, std::string_view message, const std::vector<std::string>& buttonTexts = {},
              std::string_view title = {});
    // For this message only. It may show the next one at once.
    void SetCloseCallback(Callback callback) { m_Close = std::move(callback); }
    void SetConfirmCallback(Callback callback) { m_Confirm = std::move(callback); }
    void SetCancelCallback(Callback callback) { m_Cancel = std::move(callback); }

    void Awake() override;
    void ReleaseReferences() override;

    Engine::Ref<Engine::Button> m_CloseButton, m_ConfirmButton, m_CancelButton;
    Engine::Ref<Engine::Text> m_TitleText, m_MessageText, m_ConfirmText, m_CancelText;
    ENGINE_RECORD(UIMessagePanelBase, m_CloseButton, m_ConfirmButton, m_CancelButton, m_TitleText, m_MessageText,
                  m_ConfirmText, m_CancelText)

protected:
    void Unloaded() override { m_Close = m_Confirm = m_Cancel = nullptr; }

private:
    virtual std::string OwnName() const = 0;
    void Answer(Callback UIMessagePanelBase::*callback);
    Callback m_Close, m_Confirm, m_Cancel;
};

class UIMessageTipsBase : public UIAssistantElement {
public:
    void Show(std::string_view message, float seconds);
    void Off() { InformAssistantUnload(OwnName()); }

    Engine::Ref<Engine::Text> m_Text;
    ENGINE_RECORD(UIMessageTipsBase, m_Text)

private:
    virtual std::string OwnName() const = 0;
};

// The four differ in where they come from.
#define VARNOK_MESSAGE(Type, Base)                              \
    class Type final : public Base {                            \
    public:                                                     \
        static constexpr const char* UIName = #Type;            \
                                                                \
    private:                                                    \
        std::string OwnName() const override { return UIName; } \
    };
VARNOK_MESSAGE(UIMessagePanel, UIMessagePanelBase)
VARNOK_MESSAGE(UILocalMessagePanel, UIMessagePanelBase)
VARNOK_MESSAGE(UIMessageTips, UIMessageTipsBase)
VARNOK_MESSAGE(UILocalMessageTips, UIMessageTipsBase)
#undef VARNOK_MESSAGE

// From here on what the network has to tell the player (RequestNotices::ShowText) is a tip.
void ShowNetworkTips();

}  // namespace Varnok
