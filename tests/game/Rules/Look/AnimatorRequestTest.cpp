/*
 * Drives the four systems that answer animation requests over a small tree of root, unit and part.
 * A request tag put on the root is handed down to the unit first and takes effect in a later step,
 * on the material that the part wears. After moves the clock, runs the systems and plays back
 * their recorded changes, so tests step through time with it and read the material with Worn.
 */
#include "game/Rules/Look/AnimatorRequests.h"

#include "tests/game/World/Effects/EffectFixture.h"

using namespace Varnok;

namespace {

// A template with a middle layer, and below it the unit whose part can be seen.
class AnimatorRequestTest : public EffectTest {
protected:
    AnimatorRequestTest() {
        const auto arrays = Engine::Make<Engine::SpriteArrays>();
        arrays->Materials = {m_shared};
        World().Add(m_part, Engine::EntitySprite{arrays});
        World().Add<InterlayerTag>(m_root);
        for (const Entity entity : {m_root, m_unit, m_part}) World().Add(entity, Engine::LocalTransform{});
        World().Add(m_unit, Engine::Parent{m_root});
        World().Add(m_part, Engine::Parent{m_unit});
        Pass();
        EntityMaterialManager::AddElement(m_unit, m_part, m_shared);
        m_systems.Attach(std::vector{
            Engine::SystemRow::Of<AnimRefreshSystem>(""), Engine::SystemRow::Of<AnimTORefreshSystem>(""),
            Engine::SystemRow::Of<AnimSpeedChangeSystem>(""), Engine::SystemRow::Of<AnimStateChangeSystem>("")});
    }
    // The clock and the systems get the same step, so that times taken from either agree. Changes
    // recorded for the end of the simulation become visible only with the playback, which
    // therefore comes last.
    void After(double seconds) {
        Clock.Advance(seconds);
        m_systems.Update(static_cast<float>(seconds));
        World().Play(Engine::Playback::EndSimulation);
    }
    // Reads the material the part has now, which need not be m_shared while a request is at work.
    float Worn(const char* property) const {
        return Get<Engine::EntitySprite>(m_part).Arrays->Materials[0]->Float(Engine::PropertyOf(property));
    }

    const Engine::Ref<Engine::Material> m_shared = Engine::Make<Engine::Material>("knight");
    const Entity m_root = World().Create(), m_unit = World().Create(), m_part = World().Create();
    Engine::Systems m_systems{World(), {""}};
};

}  // namespace

// The first step only passes the request on, and the second sets the speed of 6 for 1.2 seconds.
TEST_F(AnimatorRequestTest, AUnitIsFasterForAWhileWhichCanBeProlonged) {
    World().Add(m_unit, AnimComponent{.originSpeed = 1, .changeSpeed = 6, .changeTime = 1.2f});
    World().Add<AnimSpeedChangeTag>(m_root);
    After(0.1);
    EXPECT_EQ(Worn("_AnimMultiple"), 0);  // the unit has been told
    After(0.1);
    EXPECT_EQ(Worn("_AnimMultiple"), 6);
    After(1);
    // Without this the speed would be over long before the next check, about 2.3 seconds after it
    // was set. The refresh starts the 1.2 seconds again, and they outlast the 1.1 but not the
    // further 0.2.
    World().Add<AnimRefreshTag>(m_unit);
    After(0.1);
    After(1.1);
    EXPECT_EQ(Worn("_AnimMultiple"), 6);
    After(0.2);
    EXPECT_FALSE(World().Has<AnimSpeedChangeTag>(m_unit));
    // The part has to end up with the very material it shared before, not with one that merely has
    // the same values.
    EXPECT_EQ(Get<Engine::EntitySprite>(m_part).Arrays->Materials[0], m_shared);
}

TEST_F(AnimatorRequestTest, AStateBeginsWhenItIsAskedFor) {
    World().Add(m_unit, AnimComponent{.animLoop = true, .animState = {3, 1}});
    World().Add<AnimStateChangeTag>(m_root);
    After(0.1);
    // A second step is needed because the first one takes the request from the root to the unit.
    After(0.5);
    EXPECT_FALSE(World().Has<AnimStateChangeTag>(m_root) || World().Has<AnimStateChangeTag>(m_unit));
    EXPECT_EQ(Worn("_AnimState"), 3);
    EXPECT_EQ(Worn("_AnimLoop"), 1);

    // A link goes along to those below.
    World().Add(m_root, AnimLinkComponent{AnimStateID::Die});
    World().Add<AnimStateChangeTag>(m_root);
    After(0.1);
    EXPECT_EQ(Get<AnimLinkComponent>(m_unit).stateID, AnimStateID::Die);

    // A row that begins anew; not in a pause.
    World().Add(m_part, AFPropertyOriginComponent{-1});
    World().Add<AnimTORefreshTag>(m_part);
    // With no time passing, the request must wait and keep its tag for the next step.
    After(0);
    EXPECT_EQ(Get<AFPropertyOriginComponent>(m_part).Value, -1);
    After(0.1);
    EXPECT_EQ(Get<AFPropertyOriginComponent>(m_part).Value, Engine::GlobalValue(Engine::Property::Time).y);
    EXPECT_FALSE(World().Has<AnimTORefreshTag>(m_part));
}
