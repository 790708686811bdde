#pragma once
// In reserve: for templates whose texts have links.

#include "engine/UI/Pointer.h"
#include "engine/UI/Text.h"

// Opens the web addresses behind the links of a text: <link=https://...>our terms</link>.
class HyperlinkHandler : public Engine::Component, public Engine::ClickHandler {
public:
    void OnClick(const Engine::PointerEvent& event) override;
    void ReleaseReferences() override { textComponent = nullptr; }

    Engine::Ref<Engine::Text> textComponent;
    ENGINE_RECORD(HyperlinkHandler, textComponent)
};
