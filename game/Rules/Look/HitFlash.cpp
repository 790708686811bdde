/*
 * Adds the frame time to the timer of each matching entity and paints it monsterUnderAttackColor
 * until the timer reaches flash.time; that frame puts scrColor back, and after it the colour is
 * left alone. Ghosts and entities marked for removal are passed over.
 */
#include "game/Battle/InGamingData.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Records/BattleRecords.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"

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
        const Engine::Vector4 hitColour = VK_Base::InGamingData::monsterUnderAttackColor;
        world.EachParallel(m_MonsterUnderAttackColorJobQuery,
                           [=](MonsterUnderAttackComponent& flash, AFPropertyColorComponent& colour) {
                               flash.timer += delta;  // on and on: the next one waits
                               if (flash.isComponleted) return;
                               // With a time of 0.1 and frames of 0.04 s, 0.04 and 0.08 show the
                               // hit colour and 0.12 brings scrColor back.
                               flash.isComponleted = flash.timer >= flash.time;
                               // Stays true once a hit colour was shown; a first frame of at least
                               // flash.time leaves it as it was.
                               flash.isChanged |= !flash.isComponleted;
                               colour.Value = flash.isComponleted ? flash.scrColor : hitColour;
                           });
    }
};
VARNOK_SYSTEM(MonsterUnderAttackSystem);

}  // namespace
}  // namespace VK_Battle
