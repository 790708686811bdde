/*
 * An enemy march is run in a real entity world: a scene node gives the place, a table row the
 * numbers, and a registered prototype the enemy to spawn. Each step moves the clock, ticks the
 * manager and then updates the world, and the living enemies are counted afterwards. Removal and
 * Exit come last, since they end the state that the earlier counts rest on.
 */
#include "game/Rules/Managers/EnemyMarches.h"

#include "engine/Ecs/Transforms.h"
#include "game/World/Entities/Identity.h"
#include "game/World/Simulation/ElementRemoveManager.h"
#include "game/World/Simulation/EntityConvertManager.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Simulation/SystemGroups.h"
#include "tests/game/Basics/Text/TextFixture.h"

using namespace Varnok;
using Engine::Entity, Engine::LocalTransform, Engine::Vector3;

TEST_F(TextTest, EnemiesMarchInUntilThereAreEnough) {
    Write("EnemyCommon.json", R"([{"id": 0, "minMarch": 3, "maxMarch": 3, "marchLimit": 7, "marchDelay": 1,
"marchInterval": 2, "minLive": 300, "maxLive": 300, "minRadius": 2, "maxRadius": 2, "marchZ": 0, "enemyIDs": "5,0"}])");
    EntityWorldManager::Initialize();
    SystemGroupManager::AddSystem(SystemGroupManager::Classify::Battle);
    Engine::World& world = EntityWorldManager::World();
    const Entity prototype = world.Create(Engine::TypesOf<LocalTransform, Engine::Prototype>());
    EntityConvertCacheManager::AddEntity(5, prototype);
    const auto node = Engine::SceneObject::Create("Node");
    node->SetLocalPosition({10, 20, 0});
    node->AddComponent<EnemiesMarchNode>();
    node->AddComponent<EnemiesMarchZ>()->m_OffsetZ = 4;

    EnemyManager::Initialize();
    // A frame is a quarter of a second, so pass(4) covers just the marchDelay of 1 and still finds
    // nobody.
    const auto pass = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            Frames(1, 0.25);
            EnemyManager::Tick();
            EntityWorldManager::Update(0.02f, 1);
        }
        return world.Count(EnemyManager::EnemyDesc());
    };
    EXPECT_EQ(pass(4), 0);
    EXPECT_EQ(pass(4), 3);
    // Ten more seconds leave time for many marches of three, but marchLimit cuts them short: 3 + 3
    // + 1 = 7.
    EXPECT_EQ(pass(40), 7);
    EXPECT_EQ(EnemyManager::EnemyCount(), 7);
    std::set<int32_t> ids;
    world.Each(Engine::All<EnemyTag, UniqueIDComponent, LocalTransform>(),
               [&](const UniqueIDComponent& id, const LocalTransform& place) {
                   ids.insert(id.identify);
                   // The centre is the node's place with m_OffsetZ added, and the radius is 2; the
                   // extra 0.001 absorbs float rounding.
                   EXPECT_LE(glm::distance(place.Position, Vector3(10, 20, 4)), 2.001f);
               });
    EXPECT_EQ(ids.size(), 7u);

    world.Add<PrepareRemoveTag>(world.First(EnemyManager::EnemyDesc()));
    // Twelve frames are 3 seconds, longer than the marchInterval of 2, so the gap must be filled
    // by then.
    EXPECT_EQ(pass(12), 7) << "another one takes its place";
    EnemyManager::Exit();
    EXPECT_EQ(pass(12), 0);
    EXPECT_TRUE(world.Exists(prototype));
    EntityWorldManager::Exit();
    RemovalRegistrations::Get() = {};
}
