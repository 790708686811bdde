/*
 * Checks how a unit's look changes while it flashes, shines or dissolves, and that the material
 * shared with others stays untouched. The fixture gives the unit two child parts, one with a
 * sprite. Each test adds a component and a tag, runs a single system by hand and reads the
 * material that the visible part wears. Time moves through Clock between the runs.
 */
#include "game/World/Effects/ColorChanges.h"

#include "tests/game/World/Effects/EffectFixture.h"

using namespace Varnok;
using Engine::Entity, Engine::Material;

namespace {

// A unit of two parts, of which one can be seen, and the systems that no list has.
class UnitLookTest : public EffectTest {
protected:
    UnitLookTest() {
        const auto arrays = Engine::Make<Engine::SpriteArrays>();
        arrays->Materials = {m_shared};
        m_unit = World().Create();
        m_part = World().Create(Engine::TypesOf<Engine::LocalTransform>());
        World().Add(m_part, Engine::EntitySprite{arrays});
        const Entity hidden = World().Create(Engine::TypesOf<Engine::LocalTransform>());
        for (const Entity part : {m_part, hidden}) World().Add(part, Engine::Parent{m_unit});
        World().Add<MaterialInitializeTag>(m_unit);
        Pass();
        Run<MaterialInitializeSystem>();
    }
    template <class System>
    void Run() {
        // The system is made anew for each run, so what it has to remember must be kept in the
        // world. The queued changes are played back at the end, so that the checks see them.
        Engine::Systems systems(World(), {""});
        const Engine::SystemRow rows[] = {Engine::SystemRow::Of<System>("")};
        systems.Attach(rows);
        systems.Update(0);
        World().Play(Engine::Playback::EndSimulation);
    }
    const Material& Worn() const { return *Get<Engine::EntitySprite>(m_part).Arrays->Materials[0]; }
    bool Shines() const { return Worn().Float(Engine::PropertyOf("USE_FRESNEL_ON")) == 1; }

    const Engine::Ref<Material> m_shared = Engine::Make<Material>("knight");
    Entity m_unit, m_part;
};

}  // namespace

TEST_F(UnitLookTest, AUnitWearsItsOwnMaterialWhileSomethingNeedsIt) {
    World().Add(m_unit, SimpleColorChangeComponent{.changeTime = 1});
    World().Add<ColorChangeTag>(m_unit);
    Run<SimpleColorChangeSystem>();
    EXPECT_TRUE(&Worn() != m_shared.Get() && Shines());

    // It dies meanwhile: the end of the flash doesn't end that.
    World().Add<DissolveTag>(m_unit);
    // Dissolving takes over the private material and turns the shine off. When the flash ends
    // after 1.1 of its 1 second, it drops its tag but must leave this material on, as the
    // dissolving still needs it.
    Run<DissolveSystem>();
    EXPECT_FALSE(Shines());
    Clock.Advance(1.1);
    Run<SimpleColorChangeSystem>();
    EXPECT_FALSE(World().Has<ColorChangeTag>(m_unit));
    EXPECT_EQ(Worn().Float(Engine::PropertyOf("USE_DISSOLVE_ON")), 1);
    EXPECT_EQ(m_shared->Float(Engine::PropertyOf("USE_DISSOLVE_ON")), 0);

    // Without its elements the unit has no private material to ask for, so the system logs the
    // unit and part instead.
    EntityMaterialManager::RemoveElements(m_unit);
    World().Add<DissolveTag>(m_unit);
    Run<DissolveSystem>();
    EXPECT_THAT(Errors(),
                testing::ElementsAre(Engine::Format("EntityMaterialManager begin privatization a nonexistent element( "
                                                    "{0}-{1} )",
                                                    m_unit.Index, m_part.Index)));
}

// Both ways of showing it go through the same values.
TEST_F(UnitLookTest, AShineRunsFromOneRowToTheOther) {
    const auto rows = std::make_shared<const std::vector<FresnelDataBaker::FresnelData>>(
        std::vector<FresnelDataBaker::FresnelData>{{1, {9, 0, 0}, {}}, {2, {0, 0, 0}, {}}, {3, {8, 0, 0}, {}}});
    const auto start = [&] {
        World().Add(m_unit, ColorChangeComponent{false, 1, 2, 3, 4, 0, rows});
        World().Add<ColorChangeTag>(m_unit);
    };
    // The component names row 1 for the end, rows 2 and 3 for the way, and 4 seconds. The value
    // climbs from 0 to 8: after 1 second 8 * 1 / 4 = 2, after 3 it is 6, after 3.5 it is 7. At 4.5
    // the time is over and row 1 gives 9.
    const struct {
        double After;
        float Value;
    } steps[] = {{1, 2}, {2, 6}, {0.5, 7}, {1, 9}};
    start();
    Run<ColorChangeSystem>();
    EXPECT_FALSE(World().Has<FresnelParamComponent>(m_part));
    for (const auto& [after, value] : steps) {
        Clock.Advance(after);
        Run<ColorChangeSystem>();
        EXPECT_FLOAT_EQ(Get<FresnelParamComponent>(m_part).Value.x, value);
    }
    start();
    Run<FresnelChangeSystem>();
    EXPECT_TRUE(Shines());
    for (const auto& [after, value] : steps) {
        // Held before the run, because the last one puts the shared material back on the part, and
        // the final value is then found on the private one alone.
        const Engine::Ref<const Material> worn = &Worn();
        Clock.Advance(after);
        Run<FresnelChangeSystem>();
        EXPECT_FLOAT_EQ(worn->Float(Engine::PropertyOf("_FresnelParam")), value);
    }
    EXPECT_EQ(&Worn(), m_shared.Get());
}
