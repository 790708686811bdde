/*
 * Shows the hit colour on a monster until its flash has run out, then puts its own colour back.
 * Each flash carries its own timer and the colour to return to, so the monsters can be handled in
 * parallel.
 */
#include "game/DuveDez/Varnok/Effects/ShaderProperties.h"
#include "game/DuveDez/Varnok/Entities/UnitTags.h"
#include "game/DuveDez/Varnok/World/RemovalTags.h"
#include "game/DuveDez/Varnok/World/SystemGroups.h"
#include "game/DuveDez/VK_Base/InGamingData.h"
#include "game/DuveDez/VK_Battle/Records/BattleRecords.h"

namespace VK_Battle {
namespace {

using Varnok::AFPropertyColorComponent;

// A monster that loses life changes its colour for a moment.
class MonsterUnderAttackSystem final : public Engine::System {
    const Engine::Query m_MonsterUnderAttackColorJobQuery =
        Engine::All<MonsterUnderAttackComponent, AFPropertyColorComponent>()
            .None<Varnok::RemoveTag, Varnok::GhostTag>();

    void Create(Engine::World&) override { Require(m_MonsterUnderAttackColorJobQuery); }
    void Update(Engine::World& world) override {
        const float delta = world.Delta();
        // Copied before the parallel part, because InGamingData is for the main thread only.
        const Engine::Vector4 hitColour = VK_Base::InGamingData::monsterUnderAttackColor;
        world.EachParallel(m_MonsterUnderAttackColorJobQuery,
                           [=](MonsterUnderAttackComponent& flash, AFPropertyColorComponent& colour) {
                               // A finished flash no longer writes the colour, which leaves it
                               // free for others.
                               if (flash.isComponleted) return;
                               flash.timer += delta;
                               // With a time of 0.1 and steps of 0.04, the timer shows the hit
                               // colour at 0.04 and 0.08, and at 0.12 scrColor returns.
                               flash.isComponleted = flash.timer >= flash.time;
                               flash.isChanged |= !flash.isComponleted;
                               colour.Value = flash.isComponleted ? flash.scrColor : hitColour;
                           });
    }
};
VARNOK_SYSTEM(MonsterUnderAttackSystem);

}  // namespace
}  // namespace VK_Battle
