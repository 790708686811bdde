// Friends, and what they give each other every day.
#include "server/Friends.h"

#include "game/Tables/Config/SocialIds.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/BarrierHelp.h"
#include "game/Tables/Messages/C2SDeleteFriend.h"
#include "game/Tables/Messages/C2SFriendAgreeWithIgnore.h"
#include "game/Tables/Messages/C2SFriendApplyAdd.h"
#include "game/Tables/Messages/C2SFriendOneKeyTake.h"
#include "game/Tables/Messages/C2SFriendSearch.h"
#include "game/Tables/Messages/C2SFriendSendVit.h"
#include "game/Tables/Messages/C2SFriendTakeVit.h"
#include "game/Tables/Messages/C2SGetFriendApplyInfo.h"
#include "game/Tables/Messages/C2SGetFriendsInfo.h"
#include "game/Tables/Messages/C2SGetRecommendFriend.h"
#include "game/Tables/Messages/C2SLookFriendChat.h"
#include "game/Tables/Messages/ChatInfo.h"
#include "game/Tables/Messages/CommonPlayerInfo.h"
#include "game/Tables/Messages/FriendBaseInfo.h"
#include "game/Tables/Messages/FriendInfo.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/KeptFriends.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/S2CDeleteFriend.h"
#include "game/Tables/Messages/S2CFriendAgreeWithIgnore.h"
#include "game/Tables/Messages/S2CFriendApplyAdd.h"
#include "game/Tables/Messages/S2CFriendOneKeyTake.h"
#include "game/Tables/Messages/S2CFriendSearch.h"
#include "game/Tables/Messages/S2CFriendSendVit.h"
#include "game/Tables/Messages/S2CFriendTakeVit.h"
#include "game/Tables/Messages/S2CGetFriendApplyInfo.h"
#include "game/Tables/Messages/S2CGetFriendsInfo.h"
#include "game/Tables/Messages/S2CGetRecommendFriend.h"
#include "game/Tables/Messages/S2CLookFriendChat.h"
#include "game/Tables/Messages/S2CSendChatMessage.h"
#include "server/Answer.h"
#include "server/Chat.h"
#include "server/Errors.h"
#include "server/Gear.h"
#include "server/Periods.h"
#include "server/Society.h"

namespace Server {
namespace {

using Ids = std::vector<uint64_t>;
// The answer that accepts an applicant. Each other value counts as ignoring him.
constexpr uint32_t Agrees = 1;

bool Holds(const Ids& ids, uint64_t id) {
    return std::ranges::count(ids, id) > 0;
}
size_t Most(int32_t param) {
    // A negative parameter becomes 0. Cast as it is, it would turn into a huge size and lift the
    // limit.
    return static_cast<size_t>(std::max(ParamConfig::GetInt(param), 0));
}

// Older servers left them with the giver, until his day ended. Those that the player hasn't taken wait, too.
void OlderGifts(Player& player, Msg::KeptGifts& gifts) {
    // Reads both states directly and not through Kept, which would empty SentTo and TakenFrom on a
    // new day, the very lists that are compared here. GiftsFor can't be used either, as the gifts
    // are only now being filled.
    const auto& own = player.State<Msg::KeptFriends>();
    for (const auto& one : own.Friends()) {
        const auto& theirs = player.Others().Find(one->RoleId()).State<Msg::KeptFriends>();
        // What the player has taken says something about this gift only if both lists are of the
        // same day. If his is of day 9 and the giver's of day 10, the gift is a newer one and
        // waits, even if he took from this friend on day 9. A giver's list older than the player's
        // own is passed over.
        const bool isTaken = theirs.Day() == own.Day() && Holds(own.TakenFrom(), one->RoleId());
        if (theirs.Day() >= own.Day() && !isTaken && Holds(theirs.SentTo(), player.RoleId()))
            gifts.From().push_back(one->RoleId());
    }
}

// Each day everybody may send and take again.
Msg::KeptFriends& Kept(Player& player) {
    // The day's lists are emptied on the first access of a new day, not at midnight, so the lists
    // should be reached through here and not through State. Friends, applicants and waiting gifts
    // outlast the day.
    auto& kept = player.State<Msg::KeptFriends>();
    if (HasGoneOn(kept.Day(), Today())) {
        kept.SetDay(Today());
        kept.SentTo().clear();
        kept.TakenFrom().clear();
    }
    return kept;
}

// These aren't emptied with the day: a gift waits until it is taken. The gifts object must exist
// already; s_olderGifts below provides it.
Ids& GiftsFor(Player& player) {
    return Kept(player).Gifts()->From();
}

// Returns the kept record itself, not a copy, so what a caller sets on it stays with the player.
// Null means that the two aren't friends, and most checks in this file rest on that.
std::shared_ptr<Msg::FriendBaseInfo> Find(Player& player, uint64_t roleId) {
    for (const auto& one : Kept(player).Friends())
        if (one->RoleId() == roleId) return one;
    return nullptr;
}

// Describes a player to somebody who needn't be his friend, so it says nothing of gifts or unread
// messages. The offline time is how long ago he was last seen, not a point in time.
std::shared_ptr<Msg::FriendInfo> Described(Player& other) {
    auto info = std::make_shared<Msg::FriendInfo>();
    info->SetInfo(std::make_shared<Msg::FriendBaseInfo>());
    info->Info()->SetRoleId(other.RoleId());
    info->Info()->SetIsNewChat(false);
    info->SetPlayerInfo(other.Card());
    info->SetMainLv(other.Role().MainLevel());
    info->SetIsOnLine(other.IsHere());
    info->SetOffLineTime(TimeStamp() - other.SeenAt());
    return info;
}

std::shared_ptr<Msg::FriendInfo> DescribedFriend(Player& player, const Msg::FriendBaseInfo& kept) {
    Player& other = player.Others().Find(kept.RoleId());
    auto info = Described(other);
    // A copy, so that the times set below go out with the message and don't end up in the kept
    // record. They tell that something was sent, taken or is waiting, not when it happened: each
    // is simply the present time.
    const auto base = std::make_shared<Msg::FriendBaseInfo>(kept);
    if (Holds(Kept(player).SentTo(), kept.RoleId())) base->SetSendVitTime(TimeStamp());
    if (Holds(Kept(player).TakenFrom(), kept.RoleId())) base->SetTakeVitTime(TimeStamp());
    if (Holds(GiftsFor(player), kept.RoleId())) base->SetReceiveVitTime(TimeStamp());  // it is always one of today
    info->SetInfo(base);
    return info;
}

// --- Who is whose friend

void GetFriendsInfo(Player& player, const Msg::C2SGetFriendsInfo&, Msg::S2CGetFriendsInfo& reply) {
    reply.MergeFrom(FriendsOf(player));
}
void GetFriendApplyInfo(Player& player, const Msg::C2SGetFriendApplyInfo&, Msg::S2CGetFriendApplyInfo& reply) {
    reply.MergeFrom(ApplicantsOf(player));
}

// Those who have come about as far as he.
void GetRecommendFriend(Player& player, const Msg::C2SGetRecommendFriend&, Msg::S2CGetRecommendFriend& reply) {
    constexpr size_t some = 10;
    auto others = player.Others().Everybody();
    // Friends are left out, and so is the player himself, who is among everybody.
    std::erase_if(others, [&](Player* other) { return other == &player || Find(player, other->RoleId()); });
    const auto distance = [&](Player* other) {
        // Signed, because the difference of two unsigned levels would wrap around when the other's
        // is lower.
        return std::abs(int64_t(other->Role().MainLevel()) - int64_t(player.Role().MainLevel()));
    };
    // False sorts before true, so those who are here come first, and nearness in level decides
    // only within each group. For a player of level 20, one who is here at level 50 comes before
    // one who is away at level 20. Equals keep their order.
    std::ranges::stable_sort(others, {}, [&](Player* other) { return std::pair(!other->IsHere(), distance(other)); });
    if (others.size() > some) others.resize(some);
    for (Player* other : others) reply.Friends().push_back(Described(*other));
}

void FriendSearch(Player& player, const Msg::C2SFriendSearch& request, Msg::S2CFriendSearch& reply) {
    reply.SetInfo(Described(player.Others().Find(request.RoleId())));
}

// False when one of them has no room for more.
bool Befriend(Player& one, Player& other) {
    // Makes the friendship on both sides at once; the rest of the file relies on its being mutual.
    // Room is checked on both sides before anything is changed, so false leaves both players as
    // they were. If they are friends already, full lists don't matter.
    const size_t most = Most(ParamId::MostFriends);
    if (!Find(one, other.RoleId()) && (Kept(one).Friends().size() >= most || Kept(other).Friends().size() >= most))
        return false;
    for (const auto& [player, friendId] : {std::pair(&one, other.RoleId()), std::pair(&other, one.RoleId())}) {
        // Both directions are cleared, since each may have applied to the other. The list is sent
        // again only to the one for whom it has changed.
        if (std::erase(Kept(*player).Applicants(), friendId)) player->Push(ApplicantsOf(*player));
        // Keeps a friend from getting a second record, which would split his messages between the
        // two.
        if (Find(*player, friendId)) continue;
        const auto& added = Kept(*player).Friends().emplace_back(std::make_shared<Msg::FriendBaseInfo>());
        added->SetRoleId(friendId);
        added->SetIsNewChat(false);
    }
    return true;
}

// Sends the applicant the same kind of message that the one who agrees gets as his reply, but seen
// from the other side: the list names the applicant, and the source is his new friend.
void TellOfAgreement(Player& applicant, Player& friend_) {
    Msg::S2CFriendAgreeWithIgnore news;
    news.RoleIds() = {applicant.RoleId()};
    news.SetLogicType(Agrees);
    news.SetSourceRoleId(friend_.RoleId());
    news.SetInfo(Described(friend_));
    applicant.Push(news);
}

// Nobody sits there who could answer for an invented player, so he agrees.
void FriendApplyAdd(Player& player, const Msg::C2SFriendApplyAdd& request, Msg::S2CFriendApplyAdd& reply) {
    if (request.RoleId() == player.RoleId()) throw Refusal{InvalidRequest};
    Player& other = player.Others().Find(request.RoleId());
    // Set before the early returns below. Who is a friend already, has applied before or meets a
    // full list gets an ordinary reply and no refusal.
    reply.SetRoleId(request.RoleId());
    if (Find(player, other.RoleId())) return;
    if (other.IsInvented()) {
        // Without room on either side nothing happens, and the player gets no news of an
        // agreement.
        if (Befriend(player, other)) TellOfAgreement(player, other);
        return;
    }
    auto& applicants = Kept(other).Applicants();
    if (Holds(applicants, player.RoleId()) || applicants.size() >= Most(ParamId::MostApplicants)) return;
    applicants.push_back(player.RoleId());
    other.Push(ApplicantsOf(other));
    other.Push(reply);
}

// The reply names those for whom the answer counts: not who has no room for another friend.
void FriendAgreeWithIgnore(Player& player, const Msg::C2SFriendAgreeWithIgnore& request,
                           Msg::S2CFriendAgreeWithIgnore& reply) {
    reply.SetLogicType(request.LogicType());
    reply.SetSourceRoleId(player.RoleId());
    for (const uint64_t id : request.RoleIds()) {
        if (!Holds(Kept(player).Applicants(), id)) {
            if (request.LogicType() == Agrees && Find(player, id)) reply.RoleIds().push_back(id);  // he agreed first
            continue;
        }
        if (request.LogicType() == Agrees) {
            Player& applicant = player.Others().Find(id);
            // The application stays in the list, so the player can agree again once there is room.
            if (!Befriend(player, applicant)) continue;
            TellOfAgreement(applicant, player);
        }
        // After an agreement Befriend has removed the application already and this finds nothing.
        // It is needed for those who are ignored.
        std::erase(Kept(player).Applicants(), id);
        reply.RoleIds().push_back(id);
    }
}

// Ends the friendship on both sides, and the messages kept in the two records go with it. The
// day's lists stay, so becoming friends again on the same day doesn't allow a second gift. A gift
// still waiting can't be taken while they aren't friends.
void DeleteFriend(Player& player, const Msg::C2SDeleteFriend& request, Msg::S2CDeleteFriend& reply) {
    if (!Find(player, request.RoleId())) throw Refusal{InvalidRequest};
    Player& other = player.Others().Find(request.RoleId());
    const auto forget = [](Player& who, uint64_t id) {
        std::erase_if(Kept(who).Friends(), [id](const auto& one) { return one->RoleId() == id; });
    };
    forget(player, other.RoleId());
    forget(other, player.RoleId());
    // The other asked for nothing and gets no reply, so he is sent his whole list anew.
    other.Push(FriendsOf(other));
    reply.SetRoleId(request.RoleId());
}

// --- Gifts

bool CanSend(Player& player, uint64_t to) {
    return Find(player, to) && !Holds(Kept(player).SentTo(), to);
}

// Doesn't check by itself; callers ask CanSend first, or the same friend could be noted twice for
// the day.
void Send(Player& player, uint64_t to) {
    Kept(player).SentTo().push_back(to);
    Player& other = player.Others().Find(to);
    // At most one gift waits from each friend. If yesterday's hasn't been taken, today's adds
    // nothing to it, though the giver has still used up his turn for today.
    if (!Holds(GiftsFor(other), player.RoleId())) GiftsFor(other).push_back(player.RoleId());
    Msg::S2CFriendSendVit news;
    news.SetTargetRoleId(to);
    other.Push(news);
    other.Push(FriendsOf(other));
}

bool CanTake(Player& player, uint64_t from) {
    // Three things must hold: they are still friends, nothing was taken from this one today, and a
    // gift from him is waiting. A gift taken this morning and sent anew thus waits until tomorrow.
    return Find(player, from) && !Holds(Kept(player).TakenFrom(), from) && Holds(GiftsFor(player), from);
}

size_t LeftToTake(Player& player) {
    const size_t most = Most(ParamId::GiftsADay), taken = Kept(player).TakenFrom().size();
    // The count goes one beyond the parameter: with 5, six can be taken. The minimum keeps the
    // unsigned difference from wrapping if more were taken than that, as after the parameter was
    // lowered: 8 taken gives 6 - 6 = 0.
    return most + 1 - std::min(most + 1, taken);  // the client asks until he has taken more
}

// Expects ids that have passed CanTake and fit into LeftToTake. Each moves from the waiting gifts
// to those taken today and brings one battle ticket. With an empty list nothing is given.
void Take(Player& player, const Ids& from, std::vector<std::shared_ptr<Msg::Item>>& told) {
    auto& taken = Kept(player).TakenFrom();
    taken.insert(taken.end(), from.begin(), from.end());
    std::erase_if(GiftsFor(player), [&](uint64_t id) { return Holds(from, id); });
    if (!from.empty()) Give(player, {{ItemId::BattleTicket, static_cast<int32_t>(from.size())}}, told);
}

void FriendSendVit(Player& player, const Msg::C2SFriendSendVit& request, Msg::S2CFriendSendVit& reply) {
    if (!CanSend(player, request.TargetRoleId())) throw Refusal{TakenAlready};
    Send(player, request.TargetRoleId());
    reply.SetTargetRoleId(request.TargetRoleId());
}

void FriendTakeVit(Player& player, const Msg::C2SFriendTakeVit& request, Msg::S2CFriendTakeVit& reply) {
    // The day's limit is checked first, so a player who has reached it is told so even if this
    // friend has nothing for him.
    if (!LeftToTake(player)) throw Refusal{EnoughGifts};
    if (!CanTake(player, request.TargetRoleId())) throw Refusal{TakenAlready};
    Take(player, {request.TargetRoleId()}, reply.Items());
    reply.SetTargetRoleId(request.TargetRoleId());
}

// Takes what it can and sends to each friend who has had nothing today. Having nothing to do isn't
// refused; the lists in the reply are then empty.
void FriendOneKeyTake(Player& player, const Msg::C2SFriendOneKeyTake&, Msg::S2CFriendOneKeyTake& reply) {
    for (const uint64_t id : FriendIds(player)) {
        // The gifts are only gathered here and taken together after the loop, so LeftToTake stays
        // the same meanwhile and can be compared with the number gathered. With two left and three
        // waiting, the first two in the friends' order are taken and the third stays. Sending goes
        // on regardless.
        if (CanTake(player, id) && reply.TargetRoleIds().size() < LeftToTake(player))
            reply.TargetRoleIds().push_back(id);
        if (!CanSend(player, id)) continue;
        Send(player, id);
        reply.SendRoleIds().push_back(id);
    }
    Take(player, reply.TargetRoleIds(), reply.Items());
}

void LookFriendChat(Player& player, const Msg::C2SLookFriendChat& request, Msg::S2CLookFriendChat& reply) {
    // Marks the messages as seen. For somebody who isn't a friend there is no record, and the
    // reply is the same.
    if (const auto talk = Find(player, request.RoleId())) talk->SetIsNewChat(false);
    reply.SetRoleId(request.RoleId());
}

const Beginning s_olderGifts(&Msg::KeptFriends::Gifts, &Msg::KeptFriends::SetGifts, OlderGifts);
const Answer s_friendsAnswers[] = {Answer(GetFriendsInfo, Look),
                                   Answer(GetFriendApplyInfo, Look),
                                   Answer(GetRecommendFriend, Look),
                                   Answer(FriendSearch, Look),
                                   Answer(FriendApplyAdd),
                                   Answer(FriendAgreeWithIgnore),
                                   Answer(DeleteFriend),
                                   Answer(FriendSendVit),
                                   Answer(FriendTakeVit),
                                   Answer(FriendOneKeyTake),
                                   Answer(LookFriendChat)};

}  // namespace

// Built anew each time, for replies as well as for pushes. The number taken is today's, because
// Kept has emptied yesterday's list before it is counted.
Msg::S2CGetFriendsInfo FriendsOf(Player& player) {
    Msg::S2CGetFriendsInfo all;
    for (const auto& one : Kept(player).Friends()) all.Friends().push_back(DescribedFriend(player, *one));
    all.SetTakeVitNum(static_cast<uint32_t>(Kept(player).TakenFrom().size()));
    return all;
}

Msg::S2CGetFriendApplyInfo ApplicantsOf(Player& player) {
    Msg::S2CGetFriendApplyInfo all;
    for (const uint64_t id : Kept(player).Applicants()) all.Friends().push_back(Described(player.Others().Find(id)));
    return all;
}

// Looks at this player's list alone. That is enough as long as friends are added and removed on
// both sides together.
bool IsFriend(Player& player, uint64_t roleId) {
    return Find(player, roleId) != nullptr;
}

// A list of its own, so a caller can go through it while the friends themselves change.
std::vector<uint64_t> FriendIds(Player& player) {
    Ids ids;
    for (const auto& one : Kept(player).Friends()) ids.push_back(one->RoleId());
    return ids;
}

// Say sends the message to the other alone; this one shows it to the sender as well, under the
// friend's id.
void Notify(Player& sender, Player& other, const ChatRef& message) {
    Say(sender, other, message);
    Msg::S2CSendChatMessage news;
    news.SetInfo(message);
    news.SetFriendRoleId(other.RoleId());
    sender.Push(news);
}

// Keeps the message in both friends' records and sends it to the receiver. Between two who aren't
// friends there is nowhere to keep it, but it is still sent. The sender's record gets a message
// object of its own, the receiver's holds the one passed in.
void Say(Player& sender, Player& other, const ChatRef& message) {
    // A friend's thanks, and his help for which the player can still thank.
    const auto openFrom = [](const Player& friend_) {
        // Takes the id by value, so the test doesn't depend on the player object it was made from.
        // Most messages carry no help, so that is asked before its fields are read.
        return [id = friend_.RoleId()](const Msg::ChatInfo& one) {
            const auto& help = one.BarrierHelp();
            return help && !help->IsLogic() && help->TextConfigId() != ChatNotice::HelpAsked
                   && one.TextInfo()->PlayerInfo()->RoleId() == id;
        };
    };
    if (const auto talk = Find(sender, other.RoleId()))
        Keep(talk->ChatInfos(), std::make_shared<Msg::ChatInfo>(*message), openFrom(other));
    if (const auto talk = Find(other, sender.RoleId())) {
        Keep(talk->ChatInfos(), message, openFrom(sender));
        // Only the receiver has something unread; the sender's own record isn't marked.
        talk->SetIsNewChat(true);
    }
    Msg::S2CSendChatMessage news;
    news.SetInfo(message);
    news.SetFriendRoleId(other.RoleId());
    other.Push(news);
}

// Gathers the help notices that the friend wrote, not the player's own, in the order in which they
// are kept. The pointers are those of the kept messages, so a change to one shows in the player's
// record. Empty if the two aren't friends.
std::vector<std::shared_ptr<Msg::BarrierHelp>> NoticesOf(Player& player, uint64_t friendId) {
    std::vector<std::shared_ptr<Msg::BarrierHelp>> notices;
    if (const auto talk = Find(player, friendId))
        for (const auto& message : talk->ChatInfos())
            if (message->BarrierHelp() && message->TextInfo()->PlayerInfo()->RoleId() == friendId)
                notices.push_back(message->BarrierHelp());
    return notices;
}

}  // namespace Server
