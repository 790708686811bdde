/*
 * Decides whether the hub's chat button has a red dot. SmallTeam adds one node for each message in
 * the team's chat, MessageWaits judges each of them, and the hub asks the whole tree.
 */
#include "game/DuveDez/VK_UI/Chat/ChatReds.h"

#include "game/DuveDez/Msg/ChatInfo.h"
#include "game/DuveDez/Msg/S2CLoginInfo.h"
#include "game/DuveDez/Varnok/Units/PlayerSelfDatabase.h"
#include "game/DuveDez/VK_UI/RedDots/HubDot.h"
#include "game/DuveDez/VK_UI/State/LevelState.h"
#include "game/DuveDez/VK_UI/State/SocialState.h"

namespace VK_UI::RedDots {
namespace {

// By the number of the notice that the message is about; 0 for what a player wrote.
bool MessageWaits(uint32_t, std::shared_ptr<Msg::ChatInfo> message) {
    constexpr uint32_t Reward = 251;  // a notice that brings something
    const auto& sender = message->TextInfo() ? message->TextInfo()->PlayerInfo() : nullptr;
    // What the player wrote himself never waits for him.
    if (sender && sender->RoleId() == Varnok::PlayerSelfDatabase::userID) return false;
    const auto& notice = message->TeamSmallInfo();
    const auto& login = MainUIFormState::mSeeHeroIds;
    // The ids of taken rewards come with the login data. Without that data no reward counts as
    // taken.
    const bool isTaken = login && login->RoleTeamInfo() && notice
                         && std::ranges::count(login->RoleTeamInfo()->TakeChatOnlyIds(), notice->OnlyId()) > 0;
    // A reward waits wherever it stands in the chat. Everything else, a taken reward included,
    // goes on to the test below and counts only as the last message of the list.
    if (notice && notice->TextConfigId() == Reward && !isTaken) return true;
    const auto& all = ChatUIFormState::mSmallTeamChat;
    return !all.empty() && all.back() == message && ChatUIFormState::IsNewestChatInfo(*message);
}

constexpr RedDot<uint32_t, std::shared_ptr<Msg::ChatInfo>> SmallTeamChat{"ShowRewardRed", &MessageWaits};

}  // namespace

constinit const RedDot<> SmallTeam{.Shows = "ShowSmallTeam", .Below = [](BaseRed& node) {
                                       for (const auto& message : ChatUIFormState::mSmallTeamChat) {
                                           const auto& notice = message->TeamSmallInfo();
                                           node.Add(SmallTeamChat, notice ? notice->OnlyId() : 0, message);
                                       }
                                   }};

namespace {

const HubDot s_chat("m_ChatOpen", [] { return RedTree(SmallTeam).NeedRed(); });

}  // namespace
}  // namespace VK_UI::RedDots
