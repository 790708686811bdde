// Two players meet in a room, and look for a match together. Those who have no partner find one there.
#include "engine/Core/Text.h"
#include "game/Tables/Config/RoyaleIds.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/C2SChickenAcceptInvite.h"
#include "game/Tables/Messages/C2SChickenEndMatch.h"
#include "game/Tables/Messages/C2SChickenInvite.h"
#include "game/Tables/Messages/C2SChickenKickPlayer.h"
#include "game/Tables/Messages/C2SChickenQuitTeam.h"
#include "game/Tables/Messages/C2SChickenStartMatch.h"
#include "game/Tables/Messages/C2SChickenStartMatchBefore.h"
#include "game/Tables/Messages/C2SChickenStartMatchOK.h"
#include "game/Tables/Messages/C2SEnterChickenMatch.h"
#include "game/Tables/Messages/C2SGetChickenFriend.h"
#include "game/Tables/Messages/ChatChickenRoomInfo.h"
#include "game/Tables/Messages/KeptRoyale.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/S2CChickenAcceptInvite.h"
#include "game/Tables/Messages/S2CChickenInvite.h"
#include "game/Tables/Messages/S2CChickenKickPlayer.h"
#include "game/Tables/Messages/S2CChickenQuitTeam.h"
#include "game/Tables/Messages/S2CChickenStartMatch.h"
#include "game/Tables/Messages/S2CChickenStartMatchBefore.h"
#include "game/Tables/Messages/S2CChickenStartMatchOK.h"
#include "game/Tables/Messages/S2CEnterChickenMatch.h"
#include "game/Tables/Messages/S2CGetChickenFriend.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "server/Answer.h"
#include "server/Clock.h"
#include "server/Errors.h"
#include "server/Friends.h"
#include "server/RoyaleMatch.h"

namespace Server {
namespace {

using RoomRef = std::shared_ptr<Msg::KeptRoyaleRoom>;
constexpr uint64_t SearchTime = 6;  // seconds, until robots fill the match

bool IsIn(const Msg::KeptRoyaleRoom& room, uint64_t role) {
    return std::ranges::count(room.Info()->PlayerInfos(), role, RoleOf) > 0;
}
// Whoever stands first leads. Nothing else records it, so the order of the list matters, and when
// the leader leaves, the next one takes over. The room must not be empty.
bool Leads(const Msg::KeptRoyaleRoom& room, const Player& player) {
    return RoleOf(room.Info()->PlayerInfos().front()) == player.RoleId();
}
bool IsFull(const Msg::KeptRoyaleRoom& room) {
    return room.Info()->PlayerInfos().size() >= Limits::RoyalePlaces;
}

// Throws Refusal without a room.
RoomRef Room(Player& player) {
    auto room = RoyaleRoomOf(player);
    if (!room) throw Refusal{InvalidRequest};
    return room;
}
// Tells two failures apart: no room at all gives InvalidRequest, somebody else's lead gives
// NotCaptain.
RoomRef LedRoom(Player& player) {
    auto room = Room(player);
    if (!Leads(*room, player)) throw Refusal{NotCaptain};
    return room;
}

// --- Who is in it

Msg::S2CChickenStartMatch Search(Society& all, const Msg::KeptRoyaleRoom& room) {
    // A start time of 0 means that nobody searches, so the same message tells both that a search
    // has begun and that it has ended.
    Msg::S2CChickenStartMatch news;
    const uint64_t since = room.Info()->StartMatch();
    news.SetIsMatch(since != 0);
    news.SetStartTime(since);
    news.SetNeedTime(SearchTime);
    news.SetRoomInfo(ShownRoom(all, room));
    return news;
}
// The time is cleared before the news is built, or it would still speak of a search. The player
// who caused it is left out, and a room that isn't searching sends nothing.
void StopSearch(Player& player, Msg::KeptRoyaleRoom& room) {
    if (!room.Info()->StartMatch()) return;
    room.Info()->SetStartMatch(0);
    for (const auto& member : room.Info()->PlayerInfos())
        if (RoleOf(member) != player.RoleId()) player.Others().Find(RoleOf(member)).Push(Search(player.Others(), room));
}

void Leave(Player& player) {
    // Holds its own reference, so the room stays alive to the end even when it is taken off the
    // list below. Without a room nothing happens, which lets Open and Join call this for anybody.
    const auto room = RoyaleRoomOf(player);
    if (!room) return;
    auto& members = room->Info()->PlayerInfos();
    // The player goes first, so the news below reaches only those who stay, and the test at the
    // end sees who is left.
    std::erase_if(members, [&](const auto& member) { return RoleOf(member) == player.RoleId(); });
    StopSearch(player, *room);
    Msg::S2CChickenQuitTeam news;
    news.SetRoleId(player.RoleId());
    for (const auto& member : members) player.Others().Find(RoleOf(member)).Push(news);
    for (const uint64_t guest : room->Guests()) player.Others().Find(guest).Push(news);  // nobody waits for them there
    // Somebody invented doesn't stay alone.
    if (members.empty() || player.Others().Find(RoleOf(members.front())).IsInvented())
        std::erase(player.Others().Common<Msg::KeptRoyale>().Rooms(), room);
}

// Leaving comes first for two reasons: nobody may be in two rooms, and Leave can erase from the
// very list that the reference below points into.
RoomRef Open(Player& player, uint32_t type) {
    Leave(player);
    const auto& room =
        player.Others().Common<Msg::KeptRoyale>().Rooms().emplace_back(std::make_shared<Msg::KeptRoyaleRoom>());
    room->SetInfo(std::make_shared<Msg::ChickenRoomInfo>());
    room->Info()->SetMatchType(type);
    room->Info()->SetCreateTime(TimeStamp());
    room->Info()->SetStartMatch(0);
    room->Info()->PlayerInfos().push_back(NewRoyalePlayer(player.RoleId()));
    return room;
}

// The room must be held by the caller and not be a reference into the list of rooms, as Leave may
// erase there. The newcomer goes to the back, so the lead doesn't change. Joining ends a running
// search and lets all other invitations lapse.
void Join(Player& player, const RoomRef& room) {
    Leave(player);
    StopSearch(player, *room);
    room->Info()->PlayerInfos().push_back(NewRoyalePlayer(player.RoleId()));
    room->Guests().clear();
    room->SetIsOpen(false);
    Msg::S2CChickenAcceptInvite news;
    news.SetRoomInfo(ShownRoom(player.Others(), *room));
    player.Others().Find(RoleOf(room->Info()->PlayerInfos().front())).Push(news);
}

// A match that still runs goes on without him.
void EnterMatch(Player& player, const Msg::C2SEnterChickenMatch& request, Msg::S2CEnterChickenMatch& reply) {
    if (request.MatchType() != 1 && request.MatchType() != Limits::RankedRoyale) throw Refusal{InvalidRequest};
    // Two hours with a colon between them, the first included and the second not: 10:22 lets
    // players in from 10 until just before 22. Without exactly two numbers there is no limit.
    const auto hours = ParamConfig::NewGetInt(ParamId::RoyaleHours, ':');
    const auto hour = static_cast<int32_t>(WallClock() % ADay / 3600);
    if (hours && hours->size() == 2 && (hour < (*hours)[0] || hour >= (*hours)[1])) throw Refusal{ClosedNow};
    if (RoyaleMatch::Has(player)) RoyaleMatch::Of(player).Leave(player.RoleId());
    Open(player, request.MatchType());
    reply.SetMatchType(request.MatchType());
}

void Invite(Player& player, const Msg::C2SChickenInvite& request, Msg::S2CChickenInvite& reply) {
    const auto room = Room(player);
    Player& guest = player.Others().Find(request.TargetRoleId());
    // Somebody who is already in the room gets the same refusal as a full one.
    if (IsFull(*room) || IsIn(*room, guest.RoleId())) throw Refusal{TeamFull};
    if (!guest.IsHere() || RoyaleMatch::Has(guest)) throw Refusal{NoSuchPlayer};
    if (room->Info()->MatchType() == Limits::RankedRoyale && !MayMeetRanked(player, guest)) throw Refusal{LevelTooLow};
    // Noted once, however often the invitation is sent. Guests who are real answer with
    // AcceptInvite, and invented ones are brought in by RunRooms.
    if (!std::ranges::count(room->Guests(), guest.RoleId())) room->Guests().push_back(guest.RoleId());
    reply.SetSourceRoleId(player.RoleId());
    reply.SetName(player.Role().Name());
    reply.SetType(room->Info()->MatchType());
    // The guest gets the same message as the player who invites, which is why it names the player
    // and the type of match.
    guest.Push(reply);
}

void AcceptInvite(Player& player, const Msg::C2SChickenAcceptInvite& request, Msg::S2CChickenAcceptInvite& reply) {
    Player& host = player.Others().Find(request.RoleId());
    // The request names a player and not a room. Any member will do, since the room is found by
    // who is in it.
    const auto room = Room(host);
    // An open room takes anybody, and a closed one only its guests. Join resets both, so an old
    // invitation doesn't work once somebody has come.
    const bool mayCome = room->IsOpen() || std::ranges::count(room->Guests(), player.RoleId());
    if (!mayCome || IsIn(*room, player.RoleId()) || RoyaleMatch::Has(player)) throw Refusal{InvalidRequest};
    if (IsFull(*room)) throw Refusal{TeamFull};
    Join(player, room);
    reply.SetRoomInfo(ShownRoom(player.Others(), *room));
}

void KickPlayer(Player& player, const Msg::C2SChickenKickPlayer& request, Msg::S2CChickenKickPlayer& reply) {
    const auto room = LedRoom(player);
    const uint64_t role = request.TargetRoleId();
    // The leader can't throw himself out: that is what QuitTeam is for.
    if (role == player.RoleId() || !IsIn(*room, role)) throw Refusal{NoSuchPlayer};
    // Taken out before the search is stopped, so the one who goes hears only of being kicked.
    std::erase_if(room->Info()->PlayerInfos(), [&](const auto& member) { return RoleOf(member) == role; });
    StopSearch(player, *room);
    reply.SetTargetRoleId(role);
    player.Others().Find(role).Push(reply);
}

// Answers the same way when there is no room to leave.
void QuitTeam(Player& player, const Msg::C2SChickenQuitTeam&, Msg::S2CChickenQuitTeam& reply) {
    Leave(player);
    reply.SetRoleId(player.RoleId());
}

// Friends, or anybody else who is here.
void GetFriend(Player& player, const Msg::C2SGetChickenFriend& request, Msg::S2CGetChickenFriend& reply) {
    constexpr uint32_t friends = 1, away = 0, free = 1, playing = 2;
    reply.SetType(request.Type());
    const auto& recent = player.State<Msg::S2CLoginInfo>().ChickenInfo()->RecentlyRoleIds();
    for (Player* other : player.Others().Everybody()) {
        const bool isFriend = IsFriend(player, other->RoleId());
        // Type 1 lists friends, even those who are away. Any other type lists only players who are
        // no friends and are here.
        if (other == &player || isFriend != (request.Type() == friends) || (!isFriend && !other->IsHere())) continue;
        const auto& shown = reply.Players().emplace_back(std::make_shared<Msg::ChickenFriendInfo>());
        shown->SetPlayerInfo(other->Card());
        shown->SetDan(RoyaleTierId(*other));
        // Being away goes before playing, so somebody who has left in the middle of a match is
        // shown as away.
        shown->SetState(!other->IsHere() ? away : RoyaleMatch::Has(*other) ? playing : free);
        shown->SetIsRecently(std::ranges::count(recent, other->RoleId()) > 0);
    }
}

// --- They look for a match. The partner is asked first.

void StartMatchBefore(Player& player, const Msg::C2SChickenStartMatchBefore&, Msg::S2CChickenStartMatchBefore&) {
    const auto room = LedRoom(player);
    if (!IsFull(*room)) throw Refusal{InvalidRequest};
    Player& partner = player.Others().Find(RoleOf(room->Info()->PlayerInfos().back()));
    // Somebody invented can't answer, so the leader is told at once what StartMatchOK would tell
    // him after a real partner's yes.
    if (partner.IsInvented()) {
        Msg::S2CChickenStartMatchOK agreed;
        agreed.SetRoleId(player.RoleId());
        return player.Push(agreed);
    }
    if (!partner.IsHere() || RoyaleMatch::Has(partner)) throw Refusal{NotReady};
    Msg::S2CChickenStartMatchBefore question;
    question.SetSourceRoleId(player.RoleId());
    question.SetTargetRoleId(partner.RoleId());
    partner.Push(question);
}

void StartMatchOK(Player& player, const Msg::C2SChickenStartMatchOK& request, Msg::S2CChickenStartMatchOK&) {
    const auto room = Room(player);
    Player& leader = player.Others().Find(RoleOf(room->Info()->PlayerInfos().front()));
    // An answer that fits neither this player nor the present leader belongs to an earlier
    // question and is dropped without an error.
    if (request.TargetRoleId() != player.RoleId() || request.SourceRoleId() != leader.RoleId()) return;
    if (request.ErrorId()) return leader.Push(Search(player.Others(), *room));  // he isn't there: nothing begins
    // No search begins here. The leader only learns that his partner agrees, and his own
    // StartMatch sets the time.
    Msg::S2CChickenStartMatchOK agreed;
    agreed.SetRoleId(leader.RoleId());
    leader.Push(agreed);
}

void StartMatch(Player& player, const Msg::C2SChickenStartMatch& request, Msg::S2CChickenStartMatch& reply) {
    const auto room = LedRoom(player);
    if (request.IsMatch() && RoyaleMatch::Has(player)) throw Refusal{InvalidRequest};
    // Has to be set before Search reads it. Asking to stop sets 0, and asking again to start
    // begins the waiting anew.
    room->Info()->SetStartMatch(request.IsMatch() ? TimeStamp() : 0);
    reply.MergeFrom(Search(player.Others(), *room));
    if (IsFull(*room)) player.Others().Find(RoleOf(room->Info()->PlayerInfos().back())).Push(reply);
}

// Ranked rooms are compared by their leaders alone: the tier of a partner was compared with that
// of the one who invited him.
bool MayMeet(Society& all, const Msg::KeptRoyaleRoom& one, const Msg::KeptRoyaleRoom& other) {
    return one.Info()->MatchType() == other.Info()->MatchType()
           && (one.Info()->MatchType() != Limits::RankedRoyale
               || MayMeetRanked(all.Find(RoleOf(one.Info()->PlayerInfos().front())),
                                all.Find(RoleOf(other.Info()->PlayerInfos().front()))));
}

// Those who search together with somebody who has waited long enough play with him.
void BeginMatch(Society& all, const Msg::KeptRoyaleRoom& first) {
    // Goes through the rooms in the order of the list, and the first one passes its own test like
    // any other. Rooms with A, with B and C, and with D become the teams A and D, B and C.
    std::vector<RoyaleMatch::Team> teams;
    for (const auto& room : all.Common<Msg::KeptRoyale>().Rooms()) {
        if (!room->Info()->StartMatch() || !MayMeet(all, first, *room)) continue;
        RoyaleMatch::Team roles;
        for (const auto& member : room->Info()->PlayerInfos()) roles.push_back(RoleOf(member));
        // Looks for a team that still has one player. A single player can fill it even when no
        // further team has room.
        const auto alone = std::ranges::find(teams, size_t(1), &RoyaleMatch::Team::size);
        if (roles.size() == 1 && alone != teams.end())
            alone->push_back(roles.front());
        else if (teams.size() < Limits::RoyaleTeams)
            teams.push_back(roles);
        else
            continue;
        // Marks the room as served, so that RunRooms doesn't begin a second match for it. Rooms
        // that found no place skip this and go on searching.
        room->Info()->SetStartMatch(0);
    }
    RoyaleMatch::Begin(all, first.Info()->MatchType(), teams);
}

// Whoever doesn't come back leaves.
void NoteAbsence(Society& all, const Msg::KeptRoyaleRoom& room) {
    constexpr uint64_t patience = 120;
    // Goes through a copy, because Leave erases from the list itself. Somebody last seen exactly
    // 120 seconds ago still stays.
    for (const auto& member : std::vector(room.Info()->PlayerInfos()))
        if (Player& player = all.Find(RoleOf(member)); TimeStamp() > player.SeenAt() + patience) Leave(player);
}

// Looks after all rooms and returns the time at which it wants to run again, or 0 if there are no
// rooms left.
uint64_t RunRooms(Society& all) {
    constexpr uint64_t nextLook = 30;
    uint64_t next = 0;
    auto& rooms = all.Common<Msg::KeptRoyale>().Rooms();
    // A copy, since leaving and joining change the list on the way. It also keeps a room alive
    // that is taken off meanwhile.
    for (const RoomRef& room : std::vector(rooms)) {
        NoteAbsence(all, *room);
        // Everything below needs a first member, so a room that has just been emptied is passed
        // over.
        if (room->Info()->PlayerInfos().empty()) continue;
        // A copy again, because Join clears the guests. The test for a full room keeps a second
        // invented guest out.
        for (const uint64_t guest : std::vector(room->Guests())) {
            Player& invited = all.Find(guest);
            if (invited.IsInvented() && !IsFull(*room)) Join(invited, room);
        }
        // Read after the guests have come in, as Join ends a search.
        const uint64_t since = room->Info()->StartMatch();
        if (since && since + SearchTime <= TimeStamp()) BeginMatch(all, *room);
        // Read again, since BeginMatch may have cleared it. The earliest due time wins: searches
        // begun at 100 and 103 give 106.
        if (const uint64_t due = room->Info()->StartMatch(); due && (!next || due + SearchTime < next))
            next = due + SearchTime;
    }
    // Rooms without a search are looked at every 30 seconds, to find absent members.
    return !next && !rooms.empty() ? TimeStamp() + nextLook : next;
}
const Due s_rooms(RunRooms);

const Answer s_royaleRoomsAnswers[] = {
    Answer(EnterMatch), Answer(Invite),          Answer(AcceptInvite),           Answer(KickPlayer),
    Answer(QuitTeam),   Answer(GetFriend, Look), Answer(StartMatchBefore, Look), Answer(StartMatchOK, Look),
    Answer(StartMatch)};

}  // namespace

// Nobody is in more than one room, as Open and Join both leave the old one first, so the first hit
// is the right one.
RoomRef RoyaleRoomOf(Player& player) {
    for (const auto& room : player.Others().Common<Msg::KeptRoyale>().Rooms())
        if (IsIn(*room, player.RoleId())) return room;
    return nullptr;
}
void TellRoyaleRoom(Player& player) {
    if (RoyaleMatch::Has(player)) return;  // which leads back to it
    const auto room = RoyaleRoomOf(player);
    // Without a room the player is told that he has been kicked, with his own id, so a client that
    // still shows a room learns that it is gone.
    if (!room) {
        Msg::S2CChickenKickPlayer gone;
        gone.SetTargetRoleId(player.RoleId());
        return player.Push(gone);
    }
    Msg::S2CChickenAcceptInvite news;
    news.SetRoomInfo(ShownRoom(player.Others(), *room));
    player.Push(news);
    if (room->Info()->StartMatch()) player.Push(Search(player.Others(), *room));
}
// The kept room holds little more than role ids. The members are replaced in a copy, so that cards
// and tiers are as of now and nothing of them is stored.
std::shared_ptr<Msg::ChickenRoomInfo> ShownRoom(Society& all, const Msg::KeptRoyaleRoom& room) {
    auto shown = room.Info()->Clone();
    for (auto& member : shown->PlayerInfos()) member = ShownRoyalePlayer(all, *member);
    return shown;
}
// Gives null without a room and also for a player who is alone in one.
Player* RoyaleMate(Player& player) {
    if (const auto room = RoyaleRoomOf(player))
        for (const auto& member : room->Info()->PlayerInfos())
            if (RoleOf(member) != player.RoleId()) return &player.Others().Find(RoleOf(member));
    return nullptr;
}
std::shared_ptr<Msg::ChatChickenRoomInfo> OpenRoyaleRoom(Player& player) {
    const auto room = Room(player);
    if (IsFull(*room)) throw Refusal{TeamFull};
    room->SetIsOpen(true);
    auto told = std::make_shared<Msg::ChatChickenRoomInfo>();
    // The room has no id of its own. It goes by the role id of the player, which is what
    // AcceptInvite looks up.
    told->SetChickenRoomId(player.RoleId());
    told->SetDan(RoyaleTierId(player));
    told->SetMatchType(room->Info()->MatchType());
    return told;
}

uint64_t RoleOf(const std::shared_ptr<Msg::ChickenPlayerInfo>& player) {
    return player->PlayerInfo()->RoleId();
}
// Only the id is filled in, as ShownRoyalePlayer adds the rest. With 1 HP, a player who hasn't
// reported any yet doesn't count as fallen in Kill.
std::shared_ptr<Msg::ChickenPlayerInfo> NewRoyalePlayer(uint64_t role) {
    auto player = std::make_shared<Msg::ChickenPlayerInfo>();
    player->SetPlayerInfo(std::make_shared<Msg::CommonPlayerInfo>());
    player->PlayerInfo()->SetRoleId(role);
    player->SetCurHp(1);
    player->SetMaxHp(1);
    return player;
}
std::shared_ptr<Msg::ChickenPlayerInfo> ShownRoyalePlayer(Society& all, const Msg::ChickenPlayerInfo& player) {
    auto shown = player.Clone();
    const uint64_t role = player.PlayerInfo()->RoleId();
    Player& face = all.Find(FaceOfRoyale(role));
    shown->SetPlayerInfo(face.Card());
    // The card comes from the face, whose id can differ, so the member's own id is written over
    // it. Otherwise RoleOf would give the wrong player.
    shown->PlayerInfo()->SetRoleId(role);
    shown->SetRank(RoyaleTierId(face));
    return shown;
}
// Changes the caller's list, but puts copies into it, so teams that are shared with others keep
// their entries.
void ShowRoyaleTeams(Society& all, std::vector<std::shared_ptr<Msg::ChickTeam>>& teams) {
    for (auto& team : teams) {
        team = team->Clone();
        for (auto& player : team->PlayerInfos()) player = ShownRoyalePlayer(all, *player);
    }
}

}  // namespace Server
