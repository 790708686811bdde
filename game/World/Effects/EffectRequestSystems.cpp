/*
 * Registers two systems that serve buffered effect requests: one for effects that may fly and
 * hurt, one for plain pictures. Both inherit the frame loop of EffectRequestSystem and supply
 * their own Serve.
 */
#include "game/World/Effects/EffectRequestSystems.h"

#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {
namespace {

// Without further components T. Requests with another list of T are another element type, which
// this system's query doesn't match.
VARNOK_SYSTEM_AS("EffectBorrowSystem", EffectBorrowSystem<>);

class EffectSimpleBorrowSystem final : public EffectRequestSystem<EffectSimpleBufElement> {
    void Serve(const EffectSimpleBorrow& request) override {
        EntityEffectPool::BorrowSimpleEffects(request.effectCount, {.effectID = request.effectID,
                                                                    .duration = request.duration,
                                                                    .scale = request.scale,
                                                                    .position = request.position,
                                                                    .parent = request.parent});
    }
    const char* Name() const override { return "EffectSimpleBorrowSystem"; }
};
VARNOK_SYSTEM(EffectSimpleBorrowSystem);

}  // namespace
}  // namespace Varnok
