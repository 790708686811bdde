#pragma once

#include "engine/Core/Enum.h"
#include "engine/Ecs/Systems.h"
#include "game/Fishery/Players.h"
#include "game/World/Simulation/Bakers.h"

// The states of a fish. Those that last take the arguments
//     {the server's time of their end (float), whose they are, their verify id [, the id of a target]}
// and lead back to the state before. Change them through the ElementStateManager.
namespace Varnok {

ENGINE_ENUM(FishStateID, int32_t, Idle = 0, Move, Hit, Freeze, Poisoning, Variant, ChaseBite, HitCounter, DevourBite,
            SwarmBattle, LineAttack, RandomAttack, Hidden, Die)

// "FishStates.Freeze"; Move where there is no such state.
struct FishStateConverter {
    static std::string Convert(int32_t id);
    static std::string Convert(FishStateID id) { return Convert(int32_t(id)); }
    static int32_t Convert(std::string_view name);
};

struct FishStateSet {
    static void Initialize();
    static void Exit();
};

struct HitCounterTag {};  // its hits are counted

// Poison hits a fish again and again until it ends.
struct PoisoningTag {};
struct PoisoningComponent {
    SeatTag playerTag{};  // whose poison it is
    int32_t verifyID = -1;
    float elapsedTime = 0;  // since the last hit
    float endRealTime = 0;
    float intervalTime = 0;
    bool IsSelf() const { return playerTag.IsSelf() && verifyID > 0; }
};
class PoisoningAuthoring final : public Authoring {
public:
    float intervalTime = 0;
    ENGINE_RECORD(PoisoningAuthoring, intervalTime)
};
class PoisoningSystem final : public Engine::System {
public:
    void Create(Engine::World&) override { Require(Engine::All<PoisoningTag>()); }
    void Update(Engine::World& world) override;
};

}  // namespace Varnok
