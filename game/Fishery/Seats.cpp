/*
 * Tracks who sits where around the water, as seen by the player at this machine. Player numbers
 * and scene objects are kept in two arrays, both indexed by direction. Enter and Leave change the
 * first and raise events, while storers register themselves in the second. Lookups for others go
 * from a tag or seat number through the records in GlobalPlayerData to a direction, and from there
 * to the position of its storer. They need the player's own seatID to be set, because directions
 * are relative to it.
 */
#include "game/Fishery/Seats.h"

#include <array>

#include "game/Basics/Events/EventDispatcher.h"
#include "game/Fishery/FisheryEvents.h"
#include "game/Framework/Data/Lifetime.h"

namespace Varnok {
namespace {

using Direction = SeatDirection;
using enum SeatDirection;
using Engine::Vector3;

// The order must match the values of SeatDirection, because SittingByPlayerID turns an index of
// ms_Seats into a direction with it.
constexpr Direction All[] = {Bottom, Left, Right};

std::array<int32_t, 3>& ms_Seats = PerBattle([] { return std::array{-1, -1, -1}; });
std::array<ISeatStorer*, 3> ms_Storers{};  // they come and go with their scene objects

int32_t& At(Direction direction) {
    return ms_Seats[size_t(direction)];
}
ISeatStorer*& Storer(Direction direction) {
    return ms_Storers[size_t(direction)];
}

// Writes a direction in either case, so a caller that ignores the result still reads Bottom and
// not something stale.
bool Answer(Direction& to, std::optional<Direction> found) {
    to = found.value_or(Bottom);
    return found.has_value();
}

// Where the player of one seat sees another one.
std::optional<Direction> Seen(int32_t from, int32_t seatID) {
    // The row is the seat that looks, the column the seat looked at. Seen from seat 2, seat 3 is
    // Directions[1][2], which is Left, and seat 1 is Right; the diagonal is always Bottom.
    constexpr Direction Directions[3][3] = {{Bottom, Left, Right}, {Right, Bottom, Left}, {Left, Right, Bottom}};
    if (!GlobalSeatData::IsValidSeatID(from) || !GlobalSeatData::IsValidSeatID(seatID)) return {};
    return Directions[from - 1][seatID - 1];
}

// False has two causes: no direction was found, or no scene object is registered there. Both give
// a zero position.
bool Locate(bool found, Direction direction, Vector3& position) {
    const ISeatStorer* storer = found ? Storer(direction) : nullptr;
    position = storer ? storer->GetPosition() : Vector3();
    return storer;
}

}  // namespace

void GlobalSeatData::Exit() {
    // Empties the seats without any SeatExit event, unlike Leave.
    Clear();
    ms_Storers = {};
}

void GlobalSeatData::Clear() {
    ms_Seats.fill(-1);
}

int32_t GlobalSeatData::Count() {
    return static_cast<int32_t>(std::ranges::count_if(ms_Seats, &IsValidPlayerID));
}

bool GlobalSeatData::IsSelf(int32_t seatID) {
    const auto self = GlobalPlayerData::GetSelf();
    return self && self->seatID == seatID;
}

void GlobalSeatData::Enter(Direction direction, int32_t playerID) {
    LogManager::FormatInfo("Seat Enter: {0} --> {1}", direction, playerID);
    // Seated before the event, so listeners can already read the newcomer with IDOfSeat. Whoever
    // sat there before is replaced without a SeatExit.
    At(direction) = playerID;
    EventDispatcher::TriggerEvent(FisheryEvents::SeatEnter, direction);
}

void GlobalSeatData::Leave(Direction direction) {
    LogManager::FormatInfo("Seat Leave: {0} <-- {1}", direction, At(direction));
    EventDispatcher::TriggerEvent(FisheryEvents::SeatExit, direction);
    At(direction) = -1;
}

int32_t GlobalSeatData::IDOfSeat(Direction direction) {
    return At(direction);
}

void GlobalSeatData::RegisterStorer(ISeatStorer* storer) {
    if (!storer) return;
    const Direction direction = storer->GetDirection();
    // The first storer keeps its place; it has to be unregistered before another can take over.
    if (Storer(direction)) return LogManager::FormatError("GlobalSeatData repeated register storer: {0}", direction);
    Storer(direction) = storer;
    LogManager::FormatDebug("GlobalSeatData register storer: {0}", direction);
}

void GlobalSeatData::UnregisterStorer(Direction direction) {
    // The pointer is cleared before Leave raises its event, so listeners find no storer there any
    // more. A second call stops here and raises no second SeatExit.
    if (!std::exchange(Storer(direction), nullptr)) return;
    Leave(direction);
    LogManager::FormatDebug("GlobalSeatData unregister storer: {0}", direction);
}

ISeatStorer* GlobalSeatData::FindStorer(Direction direction) {
    return Storer(direction);
}

void GlobalSeatData::RegisterData(Direction direction, const std::shared_ptr<SeatData>& data) {
    // Data for a place without a storer is dropped, not kept until one registers.
    if (data && IsValidPlayerID(data->playerID) && Storer(direction)) Storer(direction)->Register(data);
}

void GlobalSeatData::UnregisterData(Direction direction) {
    if (Storer(direction)) Storer(direction)->Unregister();
}

void GlobalSeatData::CloneWeapon(Direction direction, bool initAnim, float time) {
    if (time > 0 && Storer(direction)) Storer(direction)->CloneWeapon(initAnim, time);
}

bool GlobalSeatData::SittingByPlayerID(int32_t playerID, Direction& direction) {
    const auto found = std::ranges::find(ms_Seats, playerID);
    // Empty seats hold -1, so the number must be checked as well. With seats 5, -1, 9, player 9 is
    // at index 2 and gives Right, while -1 would match index 1 and pass for somebody on the Left.
    if (!IsValidPlayerID(playerID) || found == ms_Seats.end()) return Answer(direction, {});
    return Answer(direction, All[found - ms_Seats.begin()]);
}

bool GlobalSeatData::SittingBySeatID(int32_t seatID, Direction& direction) {
    // Answers with the place where Enter put the player, not with the one that Seen would work out
    // from seat numbers.
    const auto player = GlobalPlayerData::FindPlayer(seatID);
    return SittingByPlayerID(player ? player->playerID : -1, direction);
}

bool GlobalSeatData::FindEmptyDirection(Direction& direction) {
    for (const Direction side : {Left, Right})
        if (CheckEmpty(side)) return Answer(direction, side);
    return Answer(direction, {});
}

bool GlobalSeatData::FindDirectionBySeatID(int32_t seatID, Direction& direction) {
    const auto self = GlobalPlayerData::GetSelf();
    // Fails as well when the player himself has no record or no seat yet, since Seen rejects -1 as
    // the viewer.
    if (Answer(direction, Seen(self ? self->seatID : -1, seatID))) return true;
    LogManager::FormatError("GlobalSeatData can't find the seat direction: {0}", seatID);
    return false;
}

bool GlobalSeatData::FindDirectionByTag(SeatTag tag, Direction& direction) {
    // Needs no seat number, so the player is found at the bottom even before he has one. IsValid
    // rules out the tag 0 before RegisterSelf.
    if (tag.IsValid() && tag.IsSelf()) return Answer(direction, Bottom);
    // GetPlayer enters a record for a valid number it doesn't know. Its seatID is -1, so the
    // search then fails with the error below.
    const auto self = GlobalPlayerData::GetSelf(), other = GlobalPlayerData::GetPlayer(tag);
    if (self && other && Answer(direction, Seen(self->seatID, other->seatID))) return true;
    LogManager::FormatError("GlobalSeatData can't find the player direction: {0}", tag.Own());
    return Answer(direction, {});
}

bool GlobalSeatData::FindPositionBySeatID(int32_t seatID, Vector3& position) {
    Direction direction = Bottom;
    const bool found = FindDirectionBySeatID(seatID, direction);
    return Locate(found, direction, position);
}

bool GlobalSeatData::FindPositionByTag(SeatTag tag, Vector3& position) {
    Direction direction = Bottom;
    const bool found = FindDirectionByTag(tag, direction);
    return Locate(found, direction, position);
}

}  // namespace Varnok
