#pragma once
// In reserve: for scenes whose soldiers and monsters think as a crowd; in battles they have trees (Minds/).

#include "game/Rules/Agents/StatefulAgent.h"
#include "game/Tables/Config/Battle/SpawnTypes.h"

// Minds of soldiers and monsters that walk as a crowd of their own (OrcaStateController). What they do in a state
// stands in the .cpp file.
namespace Varnok {

ENGINE_ENUM(MonsterStateID, int32_t, Unknown = -1, Idle = 0, EntityCommand = 1, Reciprocal = 2, Pursuit = 3, Attack = 4,
            MobileAttack = 5, Strike = 6)

// Goes for the hero.
class MonsterStateAgent final : public StatefulAgent<PrimaryStateAgent, MonsterStateID, MonsterStateAgent> {
public:
    void AutoReciprocal() { ChangeState(MonsterStateID::Reciprocal); }
    bool IsLockPlayer() const { return m_Mode == Spawn::FindMode::Player; }
    bool IsInReach();  // its target, or else whom it follows

    Spawn::FindMode m_Mode = Spawn::FindMode::Hate;
    float attackDist = 5;

private:
    std::string Name() const override { return Engine::Format("Monster( {0}-{1} )", uniqueID, entity.Index); }
};

// Follows the first soldier of its kind, or as that one the hero, and guards when it is near enough.
class SoldierStateAgent final : public StatefulSoldier<PrimaryStateAgent, SoldierStateAgent> {
public:
    SoldierStateAgent() { m_DistParam.attackDist = 6; }

    void SetDutyMode(DutyMode mode) override;  // its unit knows, too
    void DeterminePrimary();                   // whom it follows; idle when there is nobody
    void FollowPlayer();
    void MasterDeath(const EntityElement& master);  // the next one; Null leaves the hero
    void UpdateFollowPosition();                    // a place beside whom it follows
    bool WithinPlayerGuardRange() const;            // how far that is, the command to all soldiers says
    bool WithinMasterFollowRange() const;
};

// Their states, which are there between the two calls.
struct MonsterStateSet {
    static void Initialize();
    static void Exit();
};
struct SoldierStateSet {
    static void Initialize();
    static void Exit();
};

}  // namespace Varnok
