#pragma once

#include "game/Tables/Config/Limits.h"
#include "game/Tables/Config/Ranks/RankConfig.h"
#include "server/Society.h"

namespace Msg {
class ChatChickenRoomInfo;
class ChickTeam;
class ChickenPlayerInfo;
class ChickenRoomInfo;
class ChickenSettlement;
class KeptRoyaleRoom;
class S2CLoginInfo;
}  // namespace Msg

// The battle royale, up to the match itself, which is RoyaleMatch.h.
namespace Server {

// --- What players have reached. Invented ones have points, too.
uint32_t RoyalePoints(Player& player);
const RankVarnokConfig& RoyaleTier(Player& player);
uint32_t RoyaleTierId(Player& player);
// Players of a ranked match are about as good as each other.
bool MayMeetRanked(Player& one, Player& other);

// What the player gets for the end of a match. His client shows it when he next looks, unless it has seen it by then.
void KeepRoyaleResult(Player& player, const std::shared_ptr<Msg::ChickenSettlement>& result);
// Null when he has seen it.
std::shared_ptr<Msg::ChickenSettlement> RoyaleResultOf(Player& player);

// For a client that logs in, maybe in the middle of a match, or after its end.
void TellRoyale(Player& player, Msg::S2CLoginInfo& login);

// --- The room in which up to two players wait for a match
std::shared_ptr<Msg::KeptRoyaleRoom> RoyaleRoomOf(Player& player);  // null without one
// Also at each log-in: his client may have missed who came and went.
void TellRoyaleRoom(Player& player);
std::shared_ptr<Msg::ChickenRoomInfo> ShownRoom(Society& all, const Msg::KeptRoyaleRoom& room);
Player* RoyaleMate(Player& player);
// He looks for somebody who joins him, in the chat. Throws Refusal without a room that has a place.
std::shared_ptr<Msg::ChatChickenRoomInfo> OpenRoyaleRoom(Player& player);

// --- Players as the client sees them; what is kept has their roles alone. Robots take the faces of invented players.
constexpr uint64_t Robots = Limits::RolesPerServer;  // have roles below
uint64_t RoleOf(const std::shared_ptr<Msg::ChickenPlayerInfo>& player);
std::shared_ptr<Msg::ChickenPlayerInfo> ShownRoyalePlayer(Society& all, const Msg::ChickenPlayerInfo& player);
void ShowRoyaleTeams(Society& all, std::vector<std::shared_ptr<Msg::ChickTeam>>& teams);
// Whose face, hero and points he has.
inline uint64_t FaceOfRoyale(uint64_t role) {
    return role < Robots ? role + Robots : role;
}
std::shared_ptr<Msg::ChickenPlayerInfo> NewRoyalePlayer(uint64_t role);

}  // namespace Server
