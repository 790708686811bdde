/*
 * Freezes units and thaws them by real time, in two kinds: one changes colours and emission, the
 * other stops the picture through shader properties or an animation. Both share FreezePass, which
 * keeps the steps in order: Begin marks the unit, a later update shows the frozen look, and GoOn
 * takes it back when endRealTime has come. FreezeTag asks for the freeze and FreezeRefreshTag sets
 * its end, so a unit needs both. Tags change through the command buffer, so a unit begun in one
 * update is not yet treated as frozen in it.
 */
#include "game/Rules/States/Freeze.h"

#include "engine/Core/Time.h"
#include "engine/Ecs/CommandBuffer.h"
#include "engine/Ecs/Transforms.h"
#include "game/World/Animation/AnimationComponents.h"
#include "game/World/Effects/ColorChanges.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Simulation/SyncObjects.h"

namespace Varnok {
namespace {

using Engine::All, Engine::Child, Engine::CommandBuffer, Engine::Entity, Engine::Material, Engine::Picture,
    Engine::PropertyOf, Engine::Query, Engine::Ref, Engine::World;

ENGINE_REGISTER(FreezeAuthoring, Authoring);
ENGINE_REGISTER(SimpleFreezeAuthoring, Authoring);

const Engine::Baker<FreezeAuthoring> FreezeBaker([](const FreezeAuthoring& from, World& world, Entity to) {
    world.Add(to, FreezeComponent{.dataID = from.dataID,
                                  .colorFromID = from.colorFromID,
                                  .colorToID = from.colorToID,
                                  .freezeTime = from.freezeTime});
    world.Add<MaterialInitializeTag>(to);  // who freezes needs a look of his own
});
const Engine::Baker<SimpleFreezeAuthoring> SimpleFreezeBaker([](const SimpleFreezeAuthoring& from, World& world,
                                                                Entity to) {
    world.Add(to, SimpleFreezeComponent{.freezeTime = from.freezeTime});
    world.Add<MaterialInitializeTag>(to);  // who freezes needs a look of his own
});

const Engine::PropertyId EmissionMap = PropertyOf("_EmissionMap"), EmissionColor = PropertyOf("_EmissionColor"),
                         Moving = PropertyOf("USE_STATE_DEFAULT"), Frozen = PropertyOf("USE_STATE_FROZEN"),
                         AnimMultiple = PropertyOf("_AnimMultiple");

// One frame of the freezes of a kind.
template <class Freeze>
struct FreezePass {
    explicit FreezePass(World& world) : In(world) {}

    // Runs before GoOn, so that a refresh arriving in the very update in which the freeze would
    // end still prolongs it. The end is counted from now, not added to the old one: with a
    // freezeTime of 2, a refresh at 11 gives 13, even if the old end was 12. A request for a unit
    // without FrozenTag yet keeps its tag and waits for a later update.
    void Refresh() {
        static const Query again = All<FrozenTag, FreezeRefreshTag, Freeze>().template None<RemoveTag, InterlayerTag>();
        In.EachParallel(again, [&](Entity unit, Freeze& freeze) {
            freeze.endRealTime = Now + freeze.freezeTime;
            Commands.Remove<FreezeRefreshTag>(unit);
        });
    }
    void Begin(Entity unit, Freeze& freeze) {
        // Leaves a note for GoOn, which can reach the unit only once FrozenTag has been played
        // back.
        freeze.adjustShader = true;
        Commands.Add(unit, Engine::TypesOf<FrozenTag, IgnoreAnimTag, IgnoreShakeTag>());
    }
    // Calls look(true) when the unit shall look frozen, look(false) when that is over.
    template <class F>
    void GoOn(Entity unit, Freeze& freeze, F&& look) {
        // The note is taken before the end is checked, so look(true) comes before look(false) even
        // for a very short freeze. The end can then follow in the next update at the earliest.
        if (std::exchange(freeze.adjustShader, false)) {
            look(true);
        } else if (Now >= freeze.endRealTime) {
            look(false);
            // FreezeTag has to go as well; if it stayed, the unit would count as asked again and
            // freeze anew.
            Commands.Remove(unit, Engine::TypesOf<FreezeTag, FrozenTag, IgnoreAnimTag, IgnoreShakeTag>());
        }
    }

    // Must stay declared before Commands: members are initialised in this order, and Commands is
    // taken from In.
    World& In;
    CommandBuffer& Commands = In.Commands(Engine::Playback::EndSimulation);
    const float Now = static_cast<float>(Engine::Time::Real());
};

}  // namespace

// Both tags have to reach the parts: with FreezeTag alone a part would freeze without getting an
// end time from Refresh.
void FreezeRefreshSystem::Update(World& world) {
    CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
    PassOn<FreezeRefreshTag, IgnoreFreezeTag>(world, commands);
    PassOn<FreezeTag, IgnoreFreezeTag>(world, commands);
}

void FreezeSystem::Update(World& world) {
    static const Query able = All<FreezeComponent, ColorChangeComponent>().None<RemoveTag, IgnoreFreezeTag>();
    // Leaving out units that are frozen already protects the saved colours. A second start would
    // store the freeze colours as the unit's own, and the end would bring back the wrong ones.
    static const Query asked = able.All<FreezeTag>().None<FrozenTag>();
    static const Query frozen = able.All<Child, FrozenTag>().None<InterlayerTag>();
    FreezePass<FreezeComponent> pass(world);
    pass.Refresh();
    world.EachParallel(asked, [&](Entity unit, FreezeComponent& freeze, ColorChangeComponent& colours) {
        // Swaps in one step: if fromDataID is 3 and colorFromID is 7, recoverFromID becomes 3 and
        // fromDataID 7. The end writes the 3 back.
        freeze.recoverFromID = std::exchange(colours.fromDataID, freeze.colorFromID);
        freeze.recoverToID = std::exchange(colours.toDataID, freeze.colorToID);
        pass.Begin(unit, freeze);
    });
    world.Each(frozen, [&](Entity unit, FreezeComponent& freeze, ColorChangeComponent& colours) {
        const UnitLook look{world, pass.Commands, unit};
        pass.GoOn(unit, freeze, [&](bool begins) {
            if (begins) {
                const auto* data = ShaderDataManager::GetEmissionData(freeze.dataID);
                look.Begin([&](Material& own) {
                    // Without emission data the materials keep their values, while the colours
                    // have been changed all the same.
                    if (!data) return;
                    own.Set(EmissionMap, Picture::Load(data->emissionMap));
                    own.Set(EmissionColor, data->emissionColor);
                });
            } else {
                look.End([](Material& own) {  // the next one who needs these materials doesn't shine
                    own.Set(EmissionMap, Ref<const Picture>());
                    own.Set(EmissionColor, Engine::Vector4());
                });
                colours.fromDataID = freeze.recoverFromID;
                colours.toDataID = freeze.recoverToID;
            }
        });
    });
}

void SimpleFreezeSystem::Update(World& world) {
    static const Query able = All<SimpleFreezeComponent>().None<RemoveTag>();
    static const Query asked = able.All<FreezeTag>().None<FrozenTag, IgnoreFreezeTag>();
    static const Query frozen = able.All<Child, FrozenTag>().None<SyncObjComponent, InterlayerTag>();
    // The opposite of the query above with regard to SyncObjComponent, so no unit is in both. That
    // matters because GoOn uses up adjustShader, and a second call in the same update would miss
    // the beginning.
    static const Query linked = able.All<FrozenTag, SyncObjComponent>().None<IgnoreFreezeTag>();
    FreezePass<SimpleFreezeComponent> pass(world);
    pass.Refresh();
    world.EachParallel(asked, [&](Entity unit, SimpleFreezeComponent& freeze) { pass.Begin(unit, freeze); });
    world.Each(frozen, [&](Entity unit, SimpleFreezeComponent& freeze) {
        const UnitLook look{world, pass.Commands, unit};
        pass.GoOn(unit, freeze, [&](bool begins) {
            const auto change = [&](Material& own) {
                // Moving and Frozen are always set against each other, and an AnimMultiple of 0
                // goes with the frozen state. The end sets 1, 0 and 1, whatever the values were
                // before the freeze.
                own.Set(Moving, begins ? 0.0f : 1.0f);
                own.Set(Frozen, begins ? 1.0f : 0.0f);
                own.Set(AnimMultiple, begins ? 0.0f : 1.0f);
            };
            begins ? look.Begin(change) : look.End(change);
        });
    });
    // Scene objects have an animation for it, in which they stay.
    world.Each(linked, [&](Entity unit, SimpleFreezeComponent& freeze) {
        pass.GoOn(unit, freeze, [&](bool begins) {
            // Nothing is to be done for the look at the end, but GoOn still takes the tags away.
            if (!begins) return;
            pass.Commands.Add<AnimStateChangeTag>(unit);
            pass.Commands.Add(unit, AnimLinkComponent{AnimStateID::Freeze});
        });
    });
}

}  // namespace Varnok
