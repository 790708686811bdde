/*
 * Puts the profile of a player into those nodes that a row or window has, and turns raw values
 * into words for display. ShowPlayer sends the name through PlainText before it reaches a text. No
 * state is kept here but the copy of the player that a click on the card holds.
 */
#include "game/Screens/Widgets/PlayerNodes.h"

#include "engine/Render/Text.h"
#include "game/Account/State/LoginState.h"
#include "game/Screens/Widgets/TitleUIItem.h"
#include "game/Tables/Config/SocialIds.h"
#include "game/Tables/Config/Texts/PortraitConfig.h"
#include "game/Tables/Messages/CommonPlayerInfo.h"

namespace VK_UI {

void ShowPlayer(UIFormBase& form, const Msg::CommonPlayerInfo& player, const PlayerNodes& nodes) {
    // An icon of 0 means that he has chosen none; the head of a fixed hero then stands in.
    if (nodes.Head && player.Icon())
        form.SetOtherHead(nodes.Head, static_cast<int32_t>(player.Icon()));
    else if (nodes.Head)
        form.SetHeroHead(nodes.Head, HeroId::Maren);
    const auto* frame = DataConfig::GetConfig<FrameConfig>(static_cast<int32_t>(player.Frame()), false);
    // A frame without a row leaves the node's picture as it was.
    if (nodes.Frame && frame) form.SetSprite(nodes.Frame, "CharacterPic/" + frame->icon);
    ShowTitle(form, nodes.Title, static_cast<int32_t>(player.Title()));
    UIFormBase::SetText(nodes.Name, PlainText(player.Name()));
    UIFormBase::SetText(nodes.Level, std::to_string(player.MainLv()));
    UIFormBase::SetText(nodes.Server, std::to_string(ServerOf(player.RoleId())));
    if (!nodes.Card) return;
    // The click comes after `player`, a mere reference, may be gone, so it shares ownership of a
    // copy.
    const auto card = std::make_shared<Msg::CommonPlayerInfo>(player);
    UIFormBase::AddClick(nodes.Card, [card] { VKUIManager::Open("UserDesUIForm", UIScene::OutSide, card); });
}

std::string LastSeen(uint64_t seconds) {
    // Units are rounded down and days stop at `most`: 7199 seconds are 1 hour, ten days read as 3.
    constexpr uint64_t hour = 3600, day = 24 * hour, most = 3;
    if (!seconds) return "<color=green>" + Language(TextId::Online) + "</color>";
    if (seconds < hour) return Language(TextId::JustLeft);
    if (seconds < day) return std::to_string(seconds / hour) + Language(TextId::HoursAgo);
    return std::to_string(std::min(seconds / day, most)) + Language(TextId::DaysAgo);
}

// Each break becomes one space, so "a\nb" turns into "a b"; tags are escaped after that.
std::string PlainText(std::string_view text) {
    std::string line(text);
    std::ranges::replace_if(
        line, [](char c) { return c == '\n' || c == '\r'; }, ' ');
    return Engine::EscapeTags(line);
}

}  // namespace VK_UI
