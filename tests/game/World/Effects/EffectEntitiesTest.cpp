/*
 * Borrows effects from the pool, directly or through requests in a unit's buffer, and checks what
 * they consist of, how they move and when they go. The time of a frame is 1/64, so Pass() with a
 * number of frames stands for a known time against which durations, delays and speeds are set.
 * Borrowing leaves part of the work to command buffers, so an effect is complete only after these
 * have been played, by a frame or by hand.
 */
#include "engine/Contacts/Collider.h"
#include "engine/Render/EntitySprites.h"
#include "game/World/Effects/EffectRequests.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Movement/DirectionComponents.h"
#include "game/World/Scenes/GameManager.h"
#include "game/World/Simulation/RemovalTags.h"
#include "tests/game/World/Effects/EffectFixture.h"

using namespace Varnok;
using Engine::All, Engine::Entity, Engine::Vector3;

namespace {

// Marks a test's own effects, so that they can be found and counted among other entities.
struct MarkTag {};

}  // namespace

TEST_F(EffectTest, ARequestBecomesAnEffectThatFliesAndGoes) {
    const Entity archer = Unit({5, 1, 0});
    World().Add<OrcaAgentTag>(archer);
    World().AddBuffer<EffectBufElement<>>(archer).Add({{.effectID = 1,
                                                        .duration = 9,
                                                        .moveSpeed = 64,  // 1 a frame
                                                        .moveDistance = 3,
                                                        .moveDir = {0, 2, 0},
                                                        .position = {5, 1, 0},
                                                        .addTags = EffectTags::Of<MarkTag>()}});
    std::vector<std::string> frames;
    for (int i = 0; i < 6; ++i) {
        Pass();
        // Looked up anew each frame, because the arrow is made and destroyed by the systems. After
        // its end this is a null entity.
        const Entity arrow = World().First(All<MarkTag>());
        frames.push_back(arrow.IsNull() ? "gone" : Engine::Format("at {0}", PlaceOf(arrow).y));
        if (World().Has<ReleaseTag>(arrow)) frames.back() += ", ends";
    }
    // It starts at y = 1 and moves 1 a frame: the direction has length 2 but doesn't double the
    // speed. At 4 it has flown its 3; the end is marked one frame later, at 5, and after that it
    // is gone, long before its duration of 9.
    EXPECT_THAT(frames, testing::ElementsAre("at 2", "at 3", "at 4", "at 5, ends", "gone", "gone"));
}

// What a borrowed effect is made of.
TEST_F(EffectTest, EachKindHasWhatItNeeds) {
    const Entity unit = Unit({});
    // The fourth value limits the distance. Of the three only "down" has one, and only its effect
    // gets the component that measures the flight.
    const Pool::MoveParameter up{true, 3, 1, 0, {0, 5, 0}}, down{true, 3, 1, 7, {0, -1, 0}}, still{true, 3, 1, 0, {}};
    const auto look = [](Entity effect) {
        // The effects below have all been borrowed by the time of the first look, and their
        // components may still wait in either of these buffers.
        World().Play(Engine::Playback::EndSimulation);
        EntityCommonManager::Playback();
        const auto& place = Get<Engine::LocalTransform>(effect);
        std::string text = Engine::Format("at {0}, turned {1:0}", place.Position, Engine::ToEuler(place.Rotation).z);
        const auto add = [&](bool has, const char* what) { text += has ? what : ""; };
        add(World().Has<Engine::Parent>(effect) && World().Has<DirectionOriginTag>(effect), ", on a unit");
        add(World().Has<LayerAutoYZComponent>(effect), ", in depth");
        add(World().Has<AFPropertyOriginComponent>(effect), ", plays");
        add(World().Has<AFPropertyManualComponent>(effect), ", plays by hand");
        add(World().Has<Move2DDirectionComponent>(effect), ", flies");
        add(World().Has<EffectDistanceComponent>(effect), " so far");
        add(World().Has<EffectParamComponent>(effect), ", hurts");
        add(World().Has<Engine::Collider>(effect), " by touch");
        return text;
    };
    // An effect hurts if it has a target side. One that flies is turned into its direction, 90
    // degrees for up and 270 for down; without a direction it keeps its rotation. On a unit it
    // isn't sorted by depth, and its z changes from 3 to -2.
    const struct {
        Entity Effect;
        const char* Look;
    } cases[] = {
        {Pool::BorrowSimpleEffect({.effectID = 1,
                                   .duration = 1,
                                   .position = {1, 2, 3},
                                   .rotation = Engine::AngleAxis(30, Engine::Axis::Forward)}),
         "at (1,2,3), turned 30, in depth, plays"},
        {Pool::BorrowSimpleEffect({.effectID = 1, .duration = 1, .position = {1, 2, 3}, .parent = unit}),
         "at (1,2,-2), turned 0, on a unit, plays"},
        {Pool::BorrowEffect({.effectID = 2, .duration = 1, .position = {1, 2, 3}}),
         "at (1,2,3), turned 0, in depth, plays by hand"},
        {Pool::BorrowEffect({.targetFlag = InfluenceFlag::Opponent, .effectID = 1, .duration = 1}),
         "at (0,0,0), turned 0, in depth, plays, hurts by touch"},
        {Pool::BorrowMoveEffect({.targetFlag = InfluenceFlag::Friend, .effectID = 2, .duration = 1, .parent = unit},
                                up),
         "at (0,0,0), turned 90, in depth, plays by hand, flies, hurts"},
        {Pool::BorrowMoveEffect({.effectID = 1, .duration = 1}, down),
         "at (0,0,0), turned 270, in depth, plays, flies so far"},
        {Pool::BorrowMoveEffect({.effectID = 1, .duration = 1}, still), "at (0,0,0), turned 0, in depth, plays, flies"},
    };
    for (const auto& one : cases) EXPECT_EQ(look(one.Effect), one.Look);
}

TEST_F(EffectTest, WhatIsBorrowedTogetherEndsTogether) {
    std::vector<Entity> effects;
    Pool::BorrowEffects(3, {.targetFlag = InfluenceFlag::Opponent, .delay = 100, .effectID = 1, .duration = 0.5f},
                        [&](Engine::CommandBuffer& commands, const std::vector<Entity>& made) {
                            // The callback runs while the effects are being made, so the tags have
                            // to go through the same commands.
                            effects = made;
                            for (const Entity effect : made) commands.Add<MarkTag>(effect);
                        });
    const Engine::Query marked = All<MarkTag>(), touching = All<MarkTag, Engine::Collider>();
    EXPECT_EQ(World().Count(marked), 3);
    // During the delay of 100 milliseconds they are there but can't touch anybody.
    EXPECT_EQ(World().Count(touching), 0);
    // One that goes early must not disturb the timer it shares with the others, nor cause an
    // error.
    World().Destroy(effects[1]);  // the others know nothing of it
    // 30 frames are 0.47 seconds, past the delay but short of the duration of 0.5. Four more make
    // 0.53, and the remaining two end.
    Pass(30);
    EXPECT_EQ(World().Count(touching), 2);
    Pass(4);
    EXPECT_EQ(World().Count(marked), 0);

    // Who stops the timer keeps the effect.
    Engine::Ref<AITIME::AITimer> timer;
    const Entity mark = Pool::BorrowSimpleEffect({.effectID = 1, .duration = 0.5f}, &timer);
    timer->Stop();
    // 40 frames are 0.625 seconds, more than the duration, so a running timer would have ended it.
    Pass(40);
    EXPECT_TRUE(World().Exists(mark));
    EXPECT_THAT(Errors(), testing::IsEmpty());
}

TEST_F(EffectTest, WhatMakesNoSenseIsRefused) {
    // The first lacks an effect, the second a duration and the third a count. Each refusal logs
    // one line with the values it was given.
    EXPECT_TRUE(Pool::BorrowSimpleEffect({.effectID = 0, .duration = 1}).IsNull());
    EXPECT_TRUE(Pool::BorrowEffect({.effectID = 1, .pierce = 2}).IsNull());
    Pool::BorrowMoveEffects(0, {.effectID = 1, .duration = 1}, {});
    EXPECT_THAT(Errors(),
                testing::ElementsAre("EntityEffectPool borrow simple parameter is invalid: simple effect( 0 ): "
                                     "duration=1 scale=1 pos=(0,0,0)",
                                     "EntityEffectPool borrow parameter is invalid: effect( 1 ): pierce=2 duration=0 "
                                     "scale=1 pos=(0,0,0)",
                                     "EntityEffectPool borrows move parameter is invalid: effect( 1 ): pierce=0 "
                                     "duration=1 scale=1 pos=(0,0,0) count=0"));
}

TEST_F(EffectTest, EffectsOfOneKindShareTheirLook) {
    const auto create = [](int32_t id, Engine::Vector2 size, int32_t across) {
        return Pool::CreateEffect(
            {int32_t(size.x), int32_t(size.y)}, {1, across, 1, "CharacterPic/knight.png", 0},
            {.configID = id, .matrixParam = {2, {}, {4, 5, 6}}, .layerParam = {.addLayer = true}},
            [](Engine::CommandBuffer& commands, Entity effect) { commands.Add<MarkTag>(effect); });
    };
    const auto look = [](Entity effect) -> const Engine::EntitySprite& { return Get<Engine::EntitySprite>(effect); };
    // A size with a zero in it is refused.
    EXPECT_TRUE(create(1, {0, 3}, 4).IsNull());
    // The second asks for another size and another number of frames under the same id. It gets the
    // look of the first, since the id decides; the third has its own id but the same size.
    const Entity first = create(1, {2, 3}, 4), second = create(1, {9, 9}, 7), other = create(2, {2, 3}, 2);
    EXPECT_TRUE(World().Has<MarkTag>(first));
    EXPECT_EQ(PlaceOf(first), Vector3(4, 5, 6));
    EXPECT_EQ(Get<LayerAutoYZComponent>(first).fixOffY, 0.25f);
    EXPECT_EQ(look(first).Arrays, look(second).Arrays);
    // The mesh is shared by size, even between different ids.
    EXPECT_EQ(look(first).Mesh, look(other).Mesh);
    const auto sheet = [&](Entity effect) {
        const Engine::Material& material = *look(effect).Arrays->Materials[0];
        return Engine::Format("{0} frames, queue {1}", material.Float(Engine::Property::Horizontal),
                              material.RenderQueue);
    };
    EXPECT_EQ(sheet(first), "4 frames, queue 3010");
    EXPECT_EQ(sheet(other), "2 frames, queue 2510");

    // The next battle makes its templates anew, and its effects look the same.
    EntityWorldManager::Exit();
    Begin();
    // What was cached for the old world must neither be missing nor point into it.
    EXPECT_EQ(sheet(create(1, {2, 3}, 4)), "4 frames, queue 3010");
    EXPECT_THAT(Errors(), testing::IsEmpty());

    // Without a material, it is there but can't be seen.
    const Entity hidden = Pool::BorrowSimpleEffect({.effectID = 3, .duration = 1});
    EXPECT_TRUE(World().Exists(hidden) && !World().Has<Engine::EntitySprite>(hidden));
    EXPECT_THAT(Errors(), testing::Contains("EntityEffectPool the material of the template entity is null: 3"));
}

TEST_F(EffectTest, RequestsWaitInAPauseAndGoWithTheirUnit) {
    const Entity unit = Unit({}), leaving = Unit({});
    const auto ask = [](Entity whom, EffectSimpleBorrow request) {
        World().AddBuffer<EffectSimpleBufElement>(whom).Add({request});
    };
    ask(unit, {.effectID = 1, .effectCount = 2, .duration = 1, .parent = unit});
    // A scale of 0 shows nothing, so this request adds no effect to the two of the first.
    ask(unit, {.effectID = 1, .duration = 1, .scale = 0});
    ask(leaving, {.effectID = 1, .duration = 1, .parent = leaving});
    // It leaves before its request is carried out, so no effect may appear for it.
    World().Add<RemoveTag>(leaving);
    const Engine::Query shown = All<DirectionOriginComponent>();
    GameManager::SetGamePause(true, "test");
    Pass();
    EXPECT_EQ(World().Count(shown), 0);
    GameManager::SetGamePause(false, "test");
    Pass();
    // The requests weren't dropped in the pause, and they are carried out once, not once for each
    // frame they waited.
    EXPECT_EQ(World().Count(shown), 2);
    for (const Entity effect : World().Entities(shown)) EXPECT_EQ(Get<Engine::Parent>(effect).Value, unit);
}

TEST_F(EffectTest, MountedEffectsFollowTheirUnit) {
    const Entity unit = Unit({10, 4, 0}, 2), shield = Unit({0, 1.5f, 0}, 3);
    World().Add(shield, InitEffectParentTag{{0, 1.5f, 0}});
    Pass(2);
    EXPECT_EQ(PlaceOf(shield), Vector3(0, 1.5f, 0));  // it has no unit yet
    World().Add(shield, Engine::Parent{unit});
    Pass(2);
    // The offset is scaled by the unit: 4 + 2 * 1.5 = 7. The shield's own scale stays 3, as
    // checked below.
    EXPECT_EQ(PlaceOf(shield), Vector3(10, 7, 0));
    World().Get<Engine::LocalTransform>(unit).Position.x = 20;
    Pass();
    EXPECT_EQ(PlaceOf(shield), Vector3(20, 7, 0));
    EXPECT_EQ(Get<Engine::LocalTransform>(shield).Scale, 3);
    World().Destroy(unit);
    // Nobody destroys the shield; it goes because its parent is gone.
    Pass(4);
    EXPECT_FALSE(World().Exists(shield));
}

TEST_F(EffectTest, SmallStepsOfAFlightAddUp) {
    const Entity effect = Unit({});
    World().Add<Engine::LocalToWorld>(effect);
    World().Add(effect, EffectDistanceComponent{.limitDist = 5});
    // Steps too small to count aren't lost: the distance is measured from the last place that
    // counted. The first two add nothing, the third makes up for them with 0.000012, and the last
    // adds 5, from 3 in x and 4 in y. The 7 in z is ignored.
    const struct {
        Vector3 Place;
        float Flown;
    } steps[] = {
        {{0.000004f, 0, 0}, 0}, {{0.000008f, 0, 7}, 0}, {{0.000012f, 0, 7}, 0.000012f}, {{3.000012f, 4, 0}, 5.000012f}};
    for (const auto& step : steps) {
        World().Get<Engine::LocalTransform>(effect).Position = step.Place;
        Pass();
        Pass();
        EXPECT_FLOAT_EQ(Get<EffectDistanceComponent>(effect).moveDist, step.Flown);
    }
    // The distance of 5.000012 is beyond the limit of 5, which ends the effect.
    Pass(2);
    EXPECT_FALSE(World().Exists(effect));
}
