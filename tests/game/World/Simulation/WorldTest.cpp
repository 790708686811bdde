/*
 * Checks the rules by which entities of a battle change and go: how many frames each way of
 * removal takes, which records are settled with it, when deferred changes test the world and when
 * they act. It also covers queries on an entity and below it, and the end of the world. Most tests
 * ask for something, run a fixed number of frames and look again, so the number of frames is part
 * of what is tested. The last one pins the order of the groups in a frame, on which these timings
 * rest.
 */
#include "game/Framework/Triggers/TriggerBus.h"
#include "game/World/Avoidance/OrcaUtils.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Presentation/Globle.h"
#include "game/World/Simulation/ElementRemoveManager.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Simulation/WorldEvents.h"
#include "tests/game/World/Battle.h"

using namespace Varnok;
using Engine::Entity;

namespace {

struct Wound {
    // Not a limit on the size: a test below puts 300 of them into one buffer.
    static constexpr int BufferRoom = 4;
    int Depth = 0;
};
struct Armour {
    int Value = 0;
};

class BattleWorldTest : public Battle {};

}  // namespace

TEST_F(BattleWorldTest, AMarkedEntityGoesInTheFrameOfItsRoad) {
    struct Road {
        const char* Name;
        std::function<void(Entity)> Ask;
        int Frames;  // that it still lives through
    };
    using Engine::Playback;
    // The count starts at the first frame after asking. RemoveTag added at once leaves 1 frame,
    // but through AddTag 2, since the deferred change needs a frame of its own before the tag is
    // there.
    const Road roads[] = {
        {"RelatedRemove", [](Entity e) { ElementRemoveManager::RelatedRemove(e); }, 1},
        {"Remove", [](Entity e) { ElementRemoveManager::Remove(e); }, 2},
        {"AddTag<RemoveTag>", [](Entity e) { EntityCommonManager::AddTag<RemoveTag>(e); }, 2},
        {"RemoveTag at once", [](Entity e) { EntityCommonManager::AddTagImmediate<RemoveTag>(e); }, 1},
        {"ReleaseTag", [](Entity e) { World().Add<ReleaseTag>(e); }, 1},
        {"PrepareRemoveTag at the end",
         [](Entity e) { World().Commands(Playback::EndSimulation).Add<PrepareRemoveTag>(e); }, 2},
        {"RemoveTag at the end", [](Entity e) { World().Commands(Playback::EndSimulation).Add<RemoveTag>(e); }, 2},
    };
    // Walks one road with a parent and its child. Only the parent is marked, so the child shows
    // whether the removal reaches down the hierarchy.
    const auto walk = [](const Road& road, bool hidden) {
        const Entity parent = World().Create(), child = World().Create();
        World().Add<Engine::LocalTransform>(parent);
        World().Add<Engine::LocalTransform>(child);
        World().Add(child, Engine::Parent{parent});
        // The link between the two has to be worked out before the parent is marked.
        Frame();
        // Disabled entities are left out of ordinary queries, so the removal has to look for them
        // expressly; hidden ones must go in the same frame as the others.
        World().SetEnabled(parent, !hidden);
        World().SetEnabled(child, !hidden);
        road.Ask(parent);
        for (int frame = 0; frame < road.Frames; ++frame) {
            Frame();
            EXPECT_TRUE(World().Exists(parent)) << road.Name << ", frame " << frame;
        }
        Frame();
        EXPECT_FALSE(World().Exists(parent)) << road.Name;
        // ReleaseTag alone passes by the stage that takes the children along.
        EXPECT_EQ(World().Exists(child), std::string(road.Name) == "ReleaseTag") << road.Name;
    };
    for (const Road& road : roads)
        for (const bool hidden : {false, true}) walk(road, hidden);
}

TEST_F(BattleWorldTest, BookKeepingAppliesOnceAndOnlyOnItsRoad) {
    int enemies = 5;
    RemovalRegistrations::Get().DecreaseEnemies = [&](int count) { enemies -= count; };
    OrcaOpponentController::Initialize();
    // The influence is set on the component and in the registered agent alike, because an agent is
    // found by id and influence together.
    const auto enemy = [&](int32_t id) {
        const Entity entity = World().Create(Engine::TypesOf<EnemyTag, OrcaAgentTag, OrcaAgentComponent>());
        World().Add(entity, UniqueIDComponent{id});
        World().Get<OrcaAgentComponent>(entity).influence = InfluenceMode::Opponent;
        OrcaUtils::RegisterAgent({.influence = InfluenceMode::Opponent, .uniqueID = id});
        return entity;
    };
    // The shield is an enemy below another, so it goes along with its rider without being asked
    // for.
    const Entity rider = enemy(2), shield = enemy(3);
    World().Add(shield, Engine::Parent{rider});
    Frame();
    ElementRemoveManager::RelatedRemove(enemy(1));
    ElementRemoveManager::Remove(rider);
    // Remove needs three frames, and the fourth would show a record that is settled twice.
    for (int i = 0; i < 4; ++i) Frame();
    // Three enemies go but the count falls by 1 only, while the agents of all three must be gone.
    EXPECT_EQ(enemies, 4);
    for (const int32_t id : {1, 2, 3}) EXPECT_FALSE(OrcaUtils::FindAgent(id, InfluenceMode::Opponent));
    OrcaOpponentController::Exit();
}

TEST_F(BattleWorldTest, DeferredChangesTestTheWorldAsItIsAndImmediateOnesActAtOnce) {
    const Entity unit = World().Create();
    // SetComponent changes only what is there. The unit has no Armour, so nothing comes of this.
    EntityCommonManager::SetComponent(unit, Armour{1});
    Frame();
    EXPECT_FALSE(World().Has<Armour>(unit));

    // The addition is queued, so SetComponent still finds no Armour and drops its 3. The frame
    // then leaves the 2.
    EntityCommonManager::AddComponent(unit, Armour{2});
    EntityCommonManager::SetComponent(unit, Armour{3});  // still lacks it
    EXPECT_FALSE(World().Has<Armour>(unit));
    Frame();
    EXPECT_EQ(World().Get<Armour>(unit).Value, 2);
    // The unit has Armour now, so the 4 is queued. The immediate 5 shows first, and the frame puts
    // the earlier 4 over it.
    EntityCommonManager::SetComponent(unit, Armour{4});
    EntityCommonManager::AddComponentImmediate(unit, Armour{5});
    EXPECT_EQ(World().Get<Armour>(unit).Value, 5);
    Frame();
    EXPECT_EQ(World().Get<Armour>(unit).Value, 4);

    for (int i = 0; i < 300; ++i) EntityCommonManager::AddBufferElement(unit, Wound{i});
    Frame();
    EXPECT_EQ(World().Buffer<Wound>(unit).Size(), 300);
    EntityCommonManager::AddBufferElement(unit, Wound{});  // full: dropped
    Frame();
    EXPECT_EQ(World().Buffer<Wound>(unit).Size(), 300);
    // Requests for a buffer keep their order: the clearing takes what came before it, and only the
    // 7 asked for afterwards is left.
    EntityCommonManager::AddBufferElement(unit, Wound{});
    EntityCommonManager::ClearBufferElement<Wound>(unit);
    EntityCommonManager::AddBufferElement(unit, Wound{7});
    Frame();
    EXPECT_EQ(World().Buffer<Wound>(unit).Size(), 1);

    // A null entity has to be passed over without harm to the frame.
    EntityCommonManager::AddComponent(Entity(), Armour{});
    EntityCommonManager::RemoveComponent<Armour>(unit);
    EntityCommonManager::AddComponent(unit, Armour{9});
    // The two changes above are still queued when their unit is destroyed; playing them must
    // neither fail nor bring it back.
    World().Destroy(unit);
    Frame();
    EXPECT_FALSE(EntityCommonManager::ExistEntity(unit));
}

TEST_F(BattleWorldTest, QuestionsAnswerAllOrNothingAndFindTheNearestHolder) {
    const Entity unit = World().Create();
    World().Add(unit, Armour{5});
    Armour armour;
    Engine::LocalTransform place;
    // A value other than the default, to show that a failed query resets its outputs. Armour is
    // there with 5, but the missing transform makes that one 0 as well.
    place.Position.x = 7;
    EXPECT_FALSE(EntityCommonManager::QueryComponent(unit, armour, place));
    EXPECT_EQ(armour.Value, 0);
    EXPECT_EQ(place.Position.x, 0);
    World().Add(unit, Engine::LocalTransform{{3, 0, 0}, 1, {}});
    // A tag without data counts like the other components: lacking it makes the whole query fail.
    RemoveTag tag;
    EXPECT_FALSE(EntityCommonManager::QueryComponent(unit, armour, place, tag));
    EXPECT_TRUE(EntityCommonManager::QueryComponent(unit, armour, place));
    // Both outputs in one number: 5 + 3 = 8.
    EXPECT_EQ(armour.Value + place.Position.x, 8);

    // a and b below the root, a1 and a2 below a, a1a below a1, b1 below b
    const Entity root = World().Create();
    std::map<std::string, Entity> below;
    const auto add = [&](const char* name, Entity parent) {
        below[name] = World().Create(Engine::TypesOf<Engine::LocalTransform>());
        World().Add(below[name], Engine::Parent{parent});
    };
    add("a", root), add("b", root), add("a1", below["a"]), add("a2", below["a"]);
    add("a1a", below["a1"]), add("b1", below["b"]);
    // The search goes down from the root, and the lists of children are made from the Parent
    // components by a frame.
    Frame();
    // All children of an entity are tried before the search goes below the first of them. So b
    // comes before a1a, and a2 before a1a, but a1a comes before b1: the whole branch of a is
    // searched before that of b, even though b1 is nearer to the root.
    const struct {
        std::vector<const char*> Holders;
        const char* Found;
    } cases[] = {{{"a1a", "b"}, "b"}, {{"a1a", "b1"}, "a1a"}, {{"a2", "a1a"}, "a2"}, {{}, nullptr}};
    for (const auto& [holders, found] : cases) {
        for (const auto& [name, entity] : below) World().Remove<Armour>(entity);
        for (const char* name : holders) World().Add(below[name], Armour{1});
        // Only the holder that the search finds may get the 9; the others keep their 1.
        EntityCommonManager::SetComponentInChildren(root, Armour{9});
        Frame();
        EXPECT_EQ(EntityCommonManager::QueryComponentInChildren(root, armour), found != nullptr);
        for (const char* name : holders)
            EXPECT_EQ(World().Get<Armour>(below[name]).Value, name == std::string(found) ? 9 : 1) << name;
    }
    EXPECT_FALSE(EntityCommonManager::QueryComponentInChildren(Entity(), armour));
}

TEST_F(BattleWorldTest, TheEndOfAWorldIsToldOnceItIsOver) {
    Globle::SetPlayerEntity(World().Create());
    Globle::SetFindEntityExcludeStaticMonster(true);
    EXPECT_TRUE(World().Exists(World().Single<DotsGlobleParam>()->playerEntity));
    bool told = false;
    // The trigger is told by Process and not from within Exit, so whoever listens already finds no
    // world.
    const auto trigger = AI::TriggerBus::AddTrigger(WorldEvents::Cleared, [&] {
        told = true;
        EXPECT_FALSE(EntityWorldManager::Exists());
    });
    EntityWorldManager::Exit();
    EXPECT_FALSE(told);
    AI::TriggerBus::Process();
    EXPECT_TRUE(told);
    // The trigger refers to a local variable and the bus is static, so it has to be taken off
    // before the test ends.
    AI::TriggerBus::RemoveTrigger(trigger);
    EXPECT_TRUE(Globle::GetPlayerEntity().IsNull());
    EntityWorldManager::Initialize();
    // The flag was set to true in the old world; a new one has to start from the defaults.
    EXPECT_FALSE(Globle::GetGolbleParam().mbExcludeStaticMonster);
}

TEST(SystemGroups, EverySystemHasItsPlaceInTheTable) {
    // An empty list: a system that has no row in the table shows up here by name.
    EXPECT_THAT(SystemGroups::Unlisted(), testing::ElementsAre());
    // The whole order is compared, so a new group needs its place here too. Systems rely on it,
    // such as those around Transforms and those whose traces LastSystemGroup clears after
    // StatsSystemGroup.
    EXPECT_THAT(
        SystemGroups::InFrameOrder(),
        testing::ElementsAre("FirstSystemGroup", "BeginSimulation", "Contacts", "ToolSystemGroup", "OtherSystemGroup",
                             "LobbySystemGroup", "CommonLogicGroup", "VarnokLogicGroup", "BoidSystemGroup",
                             "DebugLogicGroup", "SyncShaderGroup", "TrajectoryGroup", "SwarmGroup", "PreTransformGroup",
                             "Transforms", "PostTransformGroup", "StatsSystemGroup", "LastSystemGroup", "EndSimulation",
                             "BeginPresentation", "LateSystemGroup"));
}
