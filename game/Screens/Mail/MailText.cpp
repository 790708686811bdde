#include "game/Screens/Mail/MailText.h"

#include "engine/Core/Numbers.h"
#include "engine/Render/Text.h"
#include "game/Account/Tools/Language.h"
#include "game/Tables/Config/Maps/BossChallengeConfig.h"
#include "game/Tables/Config/Ranks/RankConfig.h"
#include "game/Tables/Config/SocialIds.h"
#include "game/Tables/Config/Texts/ScreenConfig.h"
#include "game/Tables/Messages/Mail.h"

namespace VK_UI {
namespace {

// Which letters of a template stand for its parameters, in their order.
std::string_view PlacesOf(uint32_t templateId) {
    switch (templateId) {
        case 4: return "0";
        case 10:
        case 11:
        case 12:
        case 13:
        case 14:  // the number of a rank in the battle royale
        case 16:
        case 17: return "X";
        case 15:
        case 18: return "XY";
        default: return "";
    }
}

// "a#b#c" has a red b.
std::string WithMarks(const std::string& text) {
    const auto parts = Engine::Split(text, "#");
    std::string marked;
    for (size_t i = 0; i < parts.size(); ++i) {
        const bool isRed = i % 2 && i + 1 < parts.size();
        marked += isRed ? "<color=red>" + std::string(parts[i]) + "</color>" : std::string(parts[i]);
    }
    return marked;
}

// Null when the text isn't the number of a row.
template <class Row>
const SerializationConfigBase* Named(const std::string& text) {
    const auto id = Engine::Parse<int32_t>(text);
    return id ? DataConfig::GetConfig<Row>(*id, false) : nullptr;
}

std::string BodyOf(const Msg::Mail& mail, std::string text) {
    std::vector<std::string> values = mail.Params();
    // They begin with the number of a boss or of a rank.
    const bool isOfBoss = mail.ConfigId() == LetterId::WeekOfBoss;
    if (!values.empty() && (isOfBoss || mail.ConfigId() == LetterId::WeekOfRoyale)) {
        const auto* row = isOfBoss ? Named<BossChallengeConfig>(values[0]) : Named<RankVarnokConfig>(values[0]);
        if (!row) return WithMarks(text);
        values[0] = row->Names();
    }
    const std::string_view places = PlacesOf(mail.ConfigId());
    if (values.empty() || places.empty()) return WithMarks(text);
    std::string filled;
    for (const char letter : text) {
        const size_t place = places.find(letter);
        if (place < values.size())
            filled += Engine::EscapeTags(values[place]);
        else
            filled += letter;
    }
    return filled;
}

}  // namespace

std::optional<MailText> TextOf(const Msg::Mail& mail) {
    if (!mail.ConfigId()) return MailText{mail.Title(), mail.SenderName(), BodyOf(mail, mail.Text())};
    const auto* row = DataConfig::GetConfig<EmailConfig>(static_cast<int32_t>(mail.ConfigId()), false);
    if (!row) return {};
    return MailText{Language(row->title), Language(row->addresser), BodyOf(mail, Language(row->content))};
}

}  // namespace VK_UI
