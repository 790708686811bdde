/*
 * Switches timed bonuses on and off for living units. Each update hands a unit's buffered times
 * and the frame's delta to RunDown, whose callback reads two flags per bonus and adds the values,
 * takes them back or leaves them. The units are worked on in parallel, so the callback touches
 * just its own unit and buffer.
 */
#include "game/Rules/Bonuses/Bonus.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Records/GrowthComponents.h"
#include "game/World/Records/RunDown.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"

namespace VK_Battle {
namespace {

// Gives units their bonuses for a time. Who dies keeps them.
class LimitedTimeEnhancementSyetem final : public Engine::System {
    const Engine::Query limitedTimeEnhancementBufferQuery =
        Engine::All<AttributeDataComponent, LimitedTimeEnhancementBuffer>()
            .None<HPZeroTag, Varnok::RemoveTag, Varnok::GhostTag>();

    void Create(Engine::World&) override { Require(limitedTimeEnhancementBufferQuery); }

    void Update(Engine::World& world) override {
        world.EachParallel(limitedTimeEnhancementBufferQuery,
                           [&](AttributeDataComponent& unit, Engine::Buffer<LimitedTimeEnhancementBuffer> times) {
                               if (times.IsEmpty()) return;
                               RunDown(times, world.Delta(), 1, [&](LimitedTimeEnhancementBuffer& bonus) {
                                   // Both flags false is a fresh bonus, added with 1; both true is
                                   // one that is over, added with -1.
                                   if (bonus.isUsed != bonus.isEnd) return;  // it runs, or ends before it began
                                   AddBonus(unit, bonus, bonus.isEnd ? -1 : 1);
                                   bonus.isUsed = true;
                               });
                           });
    }
};
VARNOK_SYSTEM(LimitedTimeEnhancementSyetem);

}  // namespace
}  // namespace VK_Battle
