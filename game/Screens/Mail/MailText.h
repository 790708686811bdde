#pragma once

#include <string>

namespace Msg {
class Mail;
}  // namespace Msg

namespace VK_UI {

// What the player reads of a mail: its own words, or those of its template.
struct MailText {
    std::string Title, Sender, Body;
};
// Throws nothing; a mail of an unknown template has no words, and isn't shown.
std::optional<MailText> TextOf(const Msg::Mail& mail);

}  // namespace VK_UI
