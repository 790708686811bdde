// What players say to each other.
#include "server/Chat.h"

#include "game/Tables/Config/ChatLines.h"
#include "game/Tables/Messages/AllChatInfo.h"
#include "game/Tables/Messages/C2SSendChatMessage.h"
#include "game/Tables/Messages/ChatInfo.h"
#include "game/Tables/Messages/ChatTextInfo.h"
#include "game/Tables/Messages/CommonPlayerInfo.h"
#include "game/Tables/Messages/KeptNotices.h"
#include "game/Tables/Messages/KeptTeam.h"
#include "game/Tables/Messages/S2CSendChatMessage.h"
#include "server/Answer.h"
#include "server/Clock.h"
#include "server/Errors.h"
#include "server/Royale.h"
#include "server/Society.h"
#include "server/Teams.h"

namespace Server {
namespace {

constexpr size_t LongestText = 600;  // bytes; the client counts letters

// For everybody who is here.
void Announce(Player& player, std::vector<ChatRef>& channel, const ChatRef& message) {
    // The message is kept for those who come later and pushed to those who are here. The speaker
    // is left out, as he gets it in his reply.
    Keep(channel, message);
    Msg::S2CSendChatMessage news;
    news.SetInfo(message);
    for (Player* other : player.Others().Everybody())
        if (other != &player && other->IsHere()) other->Push(news);
}

// Who says it, and when, is known here. Notices come from the server alone.
void SendChatMessage(Player& player, const Msg::C2SSendChatMessage& request, Msg::S2CSendChatMessage& reply) {
    const auto& words = request.Info() ? request.Info()->TextInfo() : nullptr;
    // A call for a mate needs no words, so it must be handled before they are checked. It is kept
    // among the server's chat but bears its own channel.
    if (request.Info() && static_cast<Channel>(request.Info()->ChatType()) == Channel::Recruiting) {
        const auto message = Said(player, Channel::Recruiting);
        message->SetChickenRoomInfo(OpenRoyaleRoom(player));
        reply.SetInfo(message);
        return Announce(player, player.Others().Common<Msg::AllChatInfo>().ServerChat(), message);
    }
    // An expression may stand without text, but one of the two is needed. A text of exactly 600
    // bytes still passes.
    if (!words || (words->Text().empty() && !words->Expression()) || words->Text().size() > LongestText)
        throw Refusal{InvalidRequest};
    // Any number can come out of this cast; one that fits none of the branches below is refused by
    // the last.
    const auto channel = static_cast<Channel>(request.Info()->ChatType());
    const auto message = Said(player, channel, words->Text());
    message->TextInfo()->SetExpression(words->Expression());
    reply.SetInfo(message);
    auto& heard = player.Others().Common<Msg::AllChatInfo>();
    if (channel == Channel::World) {
        Announce(player, heard.WorldChat(), message);
    } else if (channel == Channel::Server) {
        Announce(player, heard.ServerChat(), message);
    } else if (channel == Channel::Room) {
        Msg::S2CSendChatMessage news;
        news.SetInfo(message);
        // Talk in a room isn't kept here. Without a mate nobody else hears it, and the speaker
        // still gets his reply.
        if (Player* mate = RoyaleMate(player)) mate->Push(news);
    } else if (channel == Channel::Team) {
        if (!TeamOf(player)) throw Refusal{NoSuchTeam};
        SayInTeam(player, message);
    } else if (channel == Channel::Friend) {
        // Friendship is checked before the other player is looked up by an id that comes from the
        // client.
        if (!IsFriend(player, request.FriendRoleId())) throw Refusal{NoFriend};
        Say(player, player.Others().Find(request.FriendRoleId()), message);
        reply.SetFriendRoleId(request.FriendRoleId());
    } else {
        throw Refusal{InvalidRequest};
    }
}
const Answer s_sendChatMessage(SendChatMessage);

}  // namespace

// Makes a message with the speaker's card and the server's time. TextInfo is there even when the
// text is empty, so SendChatMessage can set the expression without a test.
ChatRef Said(Player& player, Channel channel, std::string text) {
    auto message = std::make_shared<Msg::ChatInfo>();
    message->SetChatType(static_cast<uint32_t>(channel));
    message->SetTextInfo(std::make_shared<Msg::ChatTextInfo>());
    message->TextInfo()->SetText(std::move(text));
    message->TextInfo()->SetPlayerInfo(player.Card());
    message->SetSendTime(TimeStamp());
    return message;
}

// Old messages are cleared out when a new one is added, not by a timer. The new one goes in first,
// so it is part of what KeepNewest judges.
void Keep(std::vector<ChatRef>& talk, ChatRef message, const IsOpen& isOpen) {
    talk.push_back(std::move(message));
    KeepNewest(talk, TimeStamp(), isOpen);
}

std::shared_ptr<Msg::AllChatInfo> RecentChat(Player& player) {
    // This has to be a copy: the chat of his team goes into it, which mustn't get into the record
    // that all players share.
    auto heard = std::make_shared<Msg::AllChatInfo>(player.Others().Common<Msg::AllChatInfo>());
    if (const auto* team = TeamOf(player)) heard->TeamSmallChat() = team->Chat();
    return heard;
}

// Raises the shared counter and then returns it, so after a Last of 0 the first notice has the
// number 1, and two calls don't get the same one.
uint32_t NextNotice(Player& player) {
    auto& notices = player.Others().Common<Msg::KeptNotices>();
    notices.SetLast(notices.Last() + 1);
    return notices.Last();
}

}  // namespace Server
