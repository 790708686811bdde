/*
 * Checks how the battle systems turn the state of a unit into what is seen of it: its colour, its
 * health bar, things that follow it and how long it stays disabled. The fixture builds one unit
 * with a bar as its child; tests add components to the unit, run a frame and read the shader
 * values of both. Only the test of resistance runs a system set of its own, to count whole
 * seconds.
 */
#include "engine/Ecs/Transforms.h"
#include "game/Battle/InGamingData.h"
#include "game/Rules/Look/Colours.h"
#include "game/Rules/Look/Disable.h"
#include "game/World/Animation/AnimationComponents.h"
#include "game/World/Damage/HealthBarEntityCreator.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Simulation/SystemGroups.h"
#include "tests/game/World/Battle.h"

using namespace Varnok;
using namespace VK_Battle;
using Engine::Entity, Engine::Vector3, Engine::Vector4;

namespace {

const Vector4 White(1), Red(1, 0, 0, 1), Blue(0, 0, 1, 1);

// A unit with a bar, in a battle with all systems.
class LookTest : public Battle {
protected:
    LookTest() {
        SystemGroupManager::AddSystem(SystemGroupManager::Classify::Battle);
        m_unit = World().Create(Engine::TypesOf<Engine::LocalTransform, Engine::LocalToWorld, AnimColorBufElement>());
        World().Add(m_unit, AFPropertyColorComponent{White});
        // The bar is linked by Parent alone, and the systems have to find it from the unit through
        // that.
        m_bar = World().Create(
            Engine::TypesOf<HPropertyHealthComponent, HPropertyShowComponent, HPropertyAlphaComponent>());
        World().Add(m_bar, Engine::Parent{m_unit});
        Frame();
    }
    template <class T>
    static auto Value(Entity entity) {
        return World().Get<T>(entity).Value;
    }
    Vector4 Colour() const { return Value<AFPropertyColorComponent>(m_unit); }
    void Ask(Vector4 colour) const { World().Buffer<AnimColorBufElement>(m_unit).Add({colour}); }

    Entity m_unit, m_bar;
};

// Of two requests in a frame the later one wins, and the colour stays when no more come.
TEST_F(LookTest, TheLastColourThatIsAskedForStaysUnlessTheUnitIsHeldAtAnother) {
    Ask(Red);
    Ask(Blue);
    Frame();
    EXPECT_EQ(Colour(), Blue);

    World().Add(m_unit, LockColorComponent{Red});
    Frame();
    EXPECT_EQ(Colour(), Red);
    // The unit is still locked to Red. A request with an alpha of 0 gets through all the same, and
    // the lock must not bring the unit back in the second frame.
    Ask({1, 0, 0, 0});
    Frame();
    Frame();
    EXPECT_EQ(Colour(), Vector4(1, 0, 0, 0)) << "it may be hidden";
}

TEST_F(LookTest, ASoldierFadesWithItsBar) {
    World().Add(m_unit, SyncAlphaTag{0.5f});
    Frame();
    EXPECT_EQ(Colour(), Vector4(1, 1, 1, 0.5f));
    EXPECT_EQ(Value<HPropertyAlphaComponent>(m_bar), 0.5f);
    // Hiding beats the alpha of 0.5, which is still on the unit, and takes the bar along.
    World().Add<InvisibleTag>(m_unit);
    Frame();
    EXPECT_EQ(Colour().w, 0);
    EXPECT_EQ(Value<HPropertyAlphaComponent>(m_bar), 0);
}

// The fill is current health over limitValue and limitFixValue together, kept within 0 and 1: 90 /
// (100 + 50) is 0.6, and 120 / 100 becomes 1. A full bar is hidden unless fullShow is set, an
// empty one is hidden even then, and bHideUIBar overrules fullShow.
TEST_F(LookTest, ABarShowsWhatIsMissing) {
    const struct {
        const char* Name;
        HealthComponent Health;
        float Fill, Show;
    } cases[] = {
        {"a hurt unit", {.current = 90, .limitFixValue = 50, .limitValue = 100}, 0.6f, 1},
        {"a whole one hides it", {.current = 100, .limitValue = 100}, 1, 0},
        {"a hero doesn't", {.fullShow = true, .current = 100, .limitValue = 100}, 1, 1},
        {"nobody may see it", {.bHideUIBar = true, .fullShow = true, .current = 50, .limitValue = 100}, 0.5f, 0},
        {"more than all", {.current = 120, .limitValue = 100}, 1, 0},
        {"nothing is left", {.fullShow = true, .limitValue = 100}, 0, 0},
    };
    World().Add<HealthUITag>(m_unit);
    World().Add(m_unit, HealthCommonComponent{});
    for (const auto& one : cases) {
        SCOPED_TRACE(one.Name);
        // Relies on Add replacing the health of the case before, since the same unit serves for
        // all of them.
        World().Add(m_unit, one.Health);
        Frame();
        EXPECT_FLOAT_EQ(Value<HPropertyHealthComponent>(m_bar), one.Fill);
        EXPECT_EQ(Value<HPropertyShowComponent>(m_bar), one.Show);
    }
}

TEST_F(LookTest, AMonsterThatIsHitFlashes) {
    VK_Base::InGamingData::monsterUnderAttackColor = Red;
    // The flash lasts 0.03 seconds: the first frame shows the colour set for the battle, and from
    // the second one on the unit is back at scrColor.
    World().Add(m_unit, MonsterUnderAttackComponent{.time = 0.03f, .scrColor = Blue});
    for (const Vector4& colour : {Red, Blue, Blue}) {
        Frame();
        EXPECT_EQ(Colour(), colour);
    }
    // This colour is static and would otherwise reach later tests.
    VK_Base::InGamingData::monsterUnderAttackColor = {};
}

// The follower gets the unit's place plus its own offset, and 0.1 more in depth: y is 3 + 1, z is
// 5 + 0.1. The mark is told not to follow and stays at the origin, yet it shares the unit's end.
TEST_F(LookTest, AFollowerGoesWithItsUnit) {
    const auto place = [](Entity entity) { return World().Get<Engine::LocalTransform>(entity).Position; };
    World().Get<Engine::LocalTransform>(m_unit).Position = {2, 3, 5};
    const Entity follower = World().Create(Engine::TypesOf<Engine::LocalTransform>()),
                 mark = World().Create(Engine::TypesOf<Engine::LocalTransform>());
    World().Add(follower, FakeParentComponent{m_unit, true, {0, 1, 0}});
    World().Add(mark, FakeParentComponent{m_unit, false});
    Frame();
    EXPECT_EQ(place(follower), Vector3(2, 4, 5.1f));
    EXPECT_EQ(place(mark), Vector3());

    World().Add<GhostTag>(m_unit);
    // The removal may take more than one frame, as the ghost has to be noticed first and its
    // followers destroyed after that.
    for (int i = 0; i < 3; ++i) Frame();
    EXPECT_FALSE(World().Exists(follower) || World().Exists(mark));
}

// Resistance is a percentage taken off the time: 4 seconds become 2 at 50 and nothing at 100,
// where the unit isn't disabled at all.
TEST_F(LookTest, ResistanceShortensWhatDisablesAUnit) {
    const struct {
        float Resistance;
        int Frames;  // of a second each
    } cases[] = {{0, 4}, {50, 2}, {100, 0}};
    Engine::Systems systems(World(), {"Test", "End"});
    // The playback has to come after the system, in a group of its own, so that a tag recorded in
    // an update is there when the loop below looks for it.
    systems.Attach(std::array{Engine::SystemRow::Of<DisableSystem>("Test"),
                              Engine::SystemRow::Of<Engine::PlaybackSystem<Engine::Playback::EndSimulation>>("End")});
    World().Add(m_unit, Engine::TypesOf<OrcaAgentComponent, AnimBufElement>());
    for (const auto& one : cases) {
        World().Add(m_unit, DisableResistanceComponent{one.Resistance});
        World().AddBuffer<DisableBuffer>(m_unit).Add({.time = 4});
        int frames = 0;
        // The first update takes in the request and isn't counted; the count is of updates after
        // which the unit is still disabled.
        for (systems.Update(1); World().Has<DisableTag>(m_unit); systems.Update(1)) ++frames;
        EXPECT_EQ(frames, one.Frames) << one.Resistance;
        EXPECT_TRUE(World().Buffer<DisableBuffer>(m_unit).IsEmpty());
    }
}

}  // namespace
