#pragma once

#include "game/Fishery/Players.h"
#include "game/World/Collision/CollisionAssistors.h"
#include "game/World/Entities/FishMarkers.h"
#include "game/World/Entities/IdentifyStorer.h"
#include "game/World/Simulation/Bakers.h"

// Fish that bite others. Some chase one fish, others swallow all around them; the states ChaseBite and DevourBite let
// them begin.
namespace Varnok {

struct BiteComponent {
    int32_t selfVerifyID = -1;
    int32_t targetUniqueID = -1;
    Engine::Entity target{};
    float biteInterval = 0;   // seconds between two bites
    float biteSendDelay = 0;  // until a bite hits
    float biteRangeSqr = 0, biteTurnSpeed = 0;
    float queryRadius = 0;  // where it looks for the next one; 0 for nowhere
    Engine::Vector3 queryCenter{};
};
struct ChaseBiteComponent : BiteComponent {
    SeatTag playerTag{};
    float biteTime = 0;  // since the last bite
    float endRealTime = 0;
    bool IsSelf() const { return playerTag.IsSelf() && selfVerifyID > 0; }
};
ENGINE_ENUM(SwarmTargetQueryMode, int32_t, Small = 0, Big = 1)
struct DevourBiteComponent : BiteComponent {
    SwarmTargetQueryMode queryMode = SwarmTargetQueryMode::Small;
    int32_t biteLimit = 0;  // how many it swallows beside its target
    float biteRadius = 0;
    float time = 0;  // since the last bite or search
    float queryInterval = 0;
};

class ChaseBiteAuthoring : public Authoring {
public:
    float biteInterval = 0, biteSendDelay = 0, biteRangeSqr = 0, biteTurnSpeed = 0, queryRadius = 0;
    Engine::Vector3 queryCenter;
    ENGINE_RECORD(ChaseBiteAuthoring, biteInterval, biteSendDelay, biteRangeSqr, biteTurnSpeed, queryRadius,
                  queryCenter)
};
class DevourBiteAuthoring final : public ChaseBiteAuthoring {
public:
    SwarmTargetQueryMode queryMode = SwarmTargetQueryMode::Small;
    int32_t biteLimit = 0;
    float biteRadius = 0, queryInterval = 0;
    ENGINE_RECORD_OF(DevourBiteAuthoring, ChaseBiteAuthoring, queryMode, biteLimit, biteRadius, queryInterval)
};

// On the scene object of a biting fish; its assistors bite when an animation says so.
class BiteElement : public CollisionAssistorIndexElementBase {
public:
    void Awake() override;

    int32_t GetUniqueID() const { return m_Storer ? m_Storer->UniqueID() : -1; }
    int32_t GetTag() const { return m_Storer ? m_Storer->Tag() : -1; }
    int32_t GetVerifyID() const { return m_Storer ? m_Storer->VerifyID() : -1; }
    bool IsSelf() const { return SeatTag(GetTag()).IsSelf(); }
    void TriggerImpact(int32_t assistorID) { BeginAssistors(assistorID); }

    bool NeedSend() const override { return IsSelf() && GetVerifyID() > 0; }
    void HandleHitEntity(const Entities& entities) override;
    void SendHit(const std::vector<int32_t>& uniqueIDs, const std::vector<int32_t>& expects) override;

    void AddListeners();
    void RemoveListeners();
    // What the fish is to win with its bites grows.
    void CumsumExpect(int32_t uniqueID, int32_t expect);

    int32_t m_ExpectCount = 1;  // among how many assistors it is divided
    Engine::Ref<IdentifyStorer> m_Storer;
    ENGINE_RECORD(BiteElement, m_ExpectCount, m_Storer)

private:
    int32_t m_Expect = 0;
};
class BiteCommon final : public BiteElement {};

struct BiteManager {
    static const Engine::Query& QueryDesc();  // who can be bitten
};

// The fish that the player's chasing fish shall hunt, all of them; it is given out once.
class ChaseBiteManager {
public:
    struct ChaseTarget {
        int32_t uniqueID = -1;
        Engine::Entity entity;
        bool operator==(const ChaseTarget&) const = default;
    };

    static void SetTarget(const ChaseTarget& target);
    static const ChaseTarget& GetTarget();
    static void ResetTarget() { SetTarget({}); }
    static bool ExistTarget() { return GetTarget() != ChaseTarget(); }
    static bool IsValidTarget();
    // False when it has this target already.
    static bool AssignTarget(ChaseBiteComponent& bite);

    // To one fish. Without such a fish or target nothing happens.
    static void SingleAssignTarget(int32_t uniqueID, int32_t targetID);
    static void SingleAssignDevourTarget(int32_t uniqueID, int32_t targetID);
};

}  // namespace Varnok
