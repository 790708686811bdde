#pragma once
// In reserve: for panels whose texts have links.

#include "engine/UI/Pointer.h"
#include "engine/UI/Text.h"

namespace Varnok {

// A text with links: <a href=https://example.org>words</a>. The words are blue, and a click on them raises OnLinkClick
// with the target. By default that opens it for the player. A target has neither spaces nor ">".
class LinkClickText : public Engine::Text, public Engine::ClickHandler {
public:
    Engine::Listeners<void(const std::string& target)>& OnLinkClick() { return m_ClickEvent; }
    const std::string& GetHyperlinkInfo() const { return GetText(); }  // with the links as they were written

    void OnEnable() override;
    void OnDisable() override;
    void OnClick(const Engine::PointerEvent& event) override;
    void ReleaseReferences() override;

protected:
    std::string Markup() const override { return GetOutputText(GetText()); }
    // Puts the tags that a text draws in the place of the links.
    virtual std::string GetOutputText(std::string_view outputText) const;

private:
    void OnHyperlinkTextInfo(const std::string& info);
    Engine::Listeners<void(const std::string&)> m_ClickEvent;
};

}  // namespace Varnok
