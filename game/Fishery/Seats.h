#pragma once

#include "engine/Scene/SceneObject.h"
#include "game/Fishery/Players.h"

// The three places around the water. The server numbers them 1 to 3; each player sees himself at the bottom.
namespace Varnok {

struct SeatData {
    int32_t seatID = -1, playerID = -1;
};

ENGINE_ENUM(SeatDirection, int32_t, Bottom = 0, Left = 1, Right = 2)

// The scene object of a place, which carries the weapon there.
class ISeatStorer {
public:
    virtual void Register(const std::shared_ptr<SeatData>& data) = 0;
    virtual void Unregister() = 0;
    virtual bool ExistData() const = 0;
    virtual std::shared_ptr<SeatData> GetData() const = 0;
    virtual SeatDirection GetDirection() const = 0;
    virtual Engine::Vector3 GetPosition() const = 0;
    virtual Engine::Ref<Engine::SceneObject> GetMount() const = 0;
    virtual void RefreshWeapon(bool initAnim) = 0;
    virtual void CloneWeapon(bool initAnim, float time) = 0;

protected:
    ~ISeatStorer() = default;
};

class GlobalSeatData {
public:
    using Direction = SeatDirection;
    static constexpr int32_t Limit = 3;

    static void Exit();
    static void Clear();
    static void ResetSeats() { Clear(); }
    static int32_t Count();
    static int32_t EmptyCount() { return Limit - Count(); }

    static bool IsValidSeatID(int32_t seatID) { return seatID >= 1 && seatID <= Limit; }
    static bool IsValidPlayerID(int32_t id) { return id >= 0; }
    static bool IsSelf(int32_t seatID);

    // Whoever leaves is still seated while "SeatEvent.SeatExit" tells of it.
    static void Enter(Direction direction, int32_t playerID);
    static void Leave(Direction direction);
    static bool CheckEmpty(Direction direction) { return IDOfSeat(direction) < 0; }
    static int32_t IDOfSeat(Direction direction);  // -1 for an empty one

    static void RegisterStorer(ISeatStorer* storer);
    static void UnregisterStorer(Direction direction);
    static ISeatStorer* FindStorer(Direction direction);
    static void RegisterData(Direction direction, const std::shared_ptr<SeatData>& data);
    static void UnregisterData(Direction direction);
    static void CloneWeapon(Direction direction, bool initAnim, float time);

    static Direction SelfDirection() { return Direction::Bottom; }
    // These give Bottom or zero with false.
    static bool SittingByPlayerID(int32_t playerID, Direction& direction);
    static bool SittingBySeatID(int32_t seatID, Direction& direction);
    static bool FindEmptyDirection(Direction& direction);  // never that of the player himself
    static bool FindDirectionBySeatID(int32_t seatID, Direction& direction);
    static bool FindDirectionByTag(SeatTag tag, Direction& direction);
    static bool FindPositionBySeatID(int32_t seatID, Engine::Vector3& position);
    static bool FindPositionByTag(SeatTag tag, Engine::Vector3& position);
};

}  // namespace Varnok
