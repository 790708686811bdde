/*
 * Freezes a unit in both ways, fully with changed colours and simply with a stopped picture, and
 * checks what is left after it thaws. Tags ask for the freeze, the attached systems act on them,
 * and the changes they record are played back at the end of each step. Some results therefore need
 * another After(0) to show.
 */
#include "game/Rules/States/Freeze.h"

#include "game/World/Animation/AnimationComponents.h"
#include "game/World/Effects/ColorChanges.h"
#include "game/World/Simulation/SyncObjects.h"
#include "tests/game/World/Effects/EffectFixture.h"

using namespace Varnok;
using Engine::Material;

namespace {

// A unit with one part that can be seen, and the systems that no list has.
class FreezeTest : public EffectTest {
protected:
    // The unit itself has no sprite; the part hangs on it as a child and is registered with the
    // shared material, the one it must wear again after a freeze.
    FreezeTest() {
        const auto arrays = Engine::Make<Engine::SpriteArrays>();
        arrays->Materials = {m_shared};
        m_part = World().Create(Engine::TypesOf<Engine::LocalTransform>());
        World().Add(m_part, Engine::EntitySprite{arrays});
        World().Add(m_part, Engine::Parent{m_unit});
        Pass();
        EntityMaterialManager::AddElement(m_unit, m_part, m_shared);
        m_systems.Attach(std::vector{Engine::SystemRow::Of<FreezeRefreshSystem>(""),
                                     Engine::SystemRow::Of<FreezeSystem>(""),
                                     Engine::SystemRow::Of<SimpleFreezeSystem>("")});
    }
    // The battle stands still meanwhile.
    void After(double seconds) {
        // Freeze times are measured by this clock, as the systems are updated with a time step of
        // 0.
        Clock.Advance(seconds);
        m_systems.Update(0);
        World().Play(Engine::Playback::EndSimulation);
    }
    // The refresh tag starts the time, so adding it again later begins the time anew.
    void Freeze(Entity unit) { World().Add(unit, Engine::TypesOf<FreezeTag, FreezeRefreshTag>()); }
    bool IsFrozen() const { return World().Has<FrozenTag>(m_unit); }
    // Comparing its address with that of m_shared tells whether the part wears a material of its
    // own.
    const Material& Worn() const { return *Get<Engine::EntitySprite>(m_part).Arrays->Materials[0]; }

    const Engine::Ref<Material> m_shared = Engine::Make<Material>("knight");
    Entity m_unit = World().Create(), m_part;
    Engine::Systems m_systems{World(), {""}};
};

TEST_F(FreezeTest, AFullFreezeChangesColoursForItsTime) {
    World().Add(m_unit, ColorChangeComponent{.fromDataID = 5, .toDataID = 6});
    World().Add(m_unit, FreezeComponent{.dataID = 404, .colorFromID = 20, .colorToID = 21, .freezeTime = 2});
    const auto colours = [&] {
        return std::pair(Get<ColorChangeComponent>(m_unit).fromDataID, Get<ColorChangeComponent>(m_unit).toDataID);
    };
    Freeze(m_unit);
    After(0);
    EXPECT_TRUE(IsFrozen());
    After(0);
    EXPECT_NE(&Worn(), m_shared.Get());
    EXPECT_EQ(Errors().size(), 1);  // nothing shines: there is no such row
    // 1.9 of the 2 seconds are over here, and the next 0.2 go past the end.
    After(1.9);
    EXPECT_EQ(colours(), std::pair(20, 21));
    After(0.2);
    EXPECT_FALSE(IsFrozen());
    // The unit's earlier colour change comes back instead of being lost to the freeze.
    EXPECT_EQ(colours(), std::pair(5, 6));
    EXPECT_EQ(&Worn(), m_shared.Get());

    // With this tag the request has no effect, although the unit still has its FreezeComponent.
    World().Add<IgnoreFreezeTag>(m_unit);
    Freeze(m_unit);
    After(0);
    EXPECT_FALSE(IsFrozen());
}

TEST_F(FreezeTest, ASimpleFreezeStopsThePictureAndCanBeProlonged) {
    World().Add(m_unit, SimpleFreezeComponent{.freezeTime = 2});
    Freeze(m_unit);
    After(0);
    After(0);
    EXPECT_EQ(Worn().Float(Engine::PropertyOf("USE_STATE_FROZEN")), 1);
    After(1);
    // The refresh is taken up at 1.5 s, so the freeze lasts until 3.5: at 3.4 the unit is still
    // frozen, at 3.6 no longer.
    World().Add<FreezeRefreshTag>(m_unit);
    After(0.5);
    After(1.9);
    EXPECT_TRUE(IsFrozen());
    After(0.2);
    EXPECT_FALSE(IsFrozen());
    EXPECT_EQ(&Worn(), m_shared.Get());
}

TEST_F(FreezeTest, ASceneObjectPlaysItsOwnFreezeAndALayerPassesItOn) {
    const Entity layer = World().Create(Engine::TypesOf<InterlayerTag>());
    World().Add(m_unit, Engine::Parent{layer});
    World().Add<SyncObjComponent>(m_unit);
    World().Add(m_unit, SimpleFreezeComponent{.freezeTime = 2});
    Pass();
    // The layer is the one asked; it gives up its own tag and the unit below it freezes.
    Freeze(layer);
    After(0);
    EXPECT_FALSE(World().Has<FreezeTag>(layer));
    After(0);
    // The request first has to reach the unit and then its animation, which takes more than one
    // step.
    After(0);
    EXPECT_EQ(Get<AnimLinkComponent>(m_unit).stateID, AnimStateID::Freeze);
    // Here the animation shows the freeze, so the part keeps its shared material.
    EXPECT_EQ(&Worn(), m_shared.Get());
}

}  // namespace
