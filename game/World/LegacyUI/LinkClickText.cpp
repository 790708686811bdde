/*
 * Rewrites links into the colour and link tags that the text draws, and answers clicks on them.
 * OnClick asks LinkAt for the target under the pointer and fires the click event, whose default
 * listener opens the address and is attached only while the text is enabled.
 */
#include "game/World/LegacyUI/LinkClickText.h"

#include "engine/Platform/Platform.h"

namespace Varnok {

ENGINE_REGISTER(LinkClickText, Engine::Text);

std::string LinkClickText::GetOutputText(std::string_view outputText) const {
    constexpr std::string_view Open = "<a href=", Close = "</a>";
    std::string output;
    while (true) {
        const size_t begin = outputText.find(Open);
        output += outputText.substr(0, begin);
        if (begin == outputText.npos) return output;
        outputText.remove_prefix(begin);
        const std::string_view rest = outputText.substr(Open.size());
        const size_t target = rest.find_first_of("> \t\r\n\v\f");
        const size_t end = target == rest.npos ? target : rest.find(Close, target);
        // An empty target, white space in it or a missing end tag makes it no link. The check of
        // `end` comes first, since without a `target` the index would be out of range.
        if (target == 0 || end == rest.npos || rest[target] != '>') {
            output += Open;  // no link
            // Going on behind the opening keeps the loop moving and still finds later links.
            outputText = rest;
            continue;
        }
        // The ">" is copied along and closes the link tag: <a href=x>go</a> becomes
        // <color=blue><link=x>go</link></color>.
        output.append("<color=blue><link=").append(rest.substr(0, target + 1));
        output.append(rest.substr(target + 1, end - target - 1)).append("</link></color>");
        outputText = rest.substr(end + Close.size());
    }
}

void LinkClickText::OnEnable() {
    Text::OnEnable();
    m_ClickEvent.Add({this, &LinkClickText::OnHyperlinkTextInfo});
}

void LinkClickText::OnDisable() {
    Text::OnDisable();
    m_ClickEvent.Remove({this, &LinkClickText::OnHyperlinkTextInfo});
}

void LinkClickText::ReleaseReferences() {
    Text::ReleaseReferences();
    m_ClickEvent.Clear();
}

void LinkClickText::OnClick(const Engine::PointerEvent& event) {
    if (const std::string target = LinkAt(event.Position); !target.empty()) m_ClickEvent.Fire(target);
}

void LinkClickText::OnHyperlinkTextInfo(const std::string& info) {
    Engine::Platform::OpenAddress(info);
    Engine::Log::Info("超链接信息：" + info);
}

}  // namespace Varnok
