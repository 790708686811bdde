/*
 * Runs a scene of swarms and obstacles that have no pictures of their own. Awake starts the entity
 * world, attaches the system groups, creates the pictures and bakes the child objects into that
 * world. After that each frame looks for units that are still bare and hangs a copy of the fish or
 * the rock on them.
 */
#include "engine/Ecs/Baking.h"
#include "game/Fishery/Swarms/Boids.h"
#include "game/World/Entities/Entity2DCreator.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {
namespace {

using Engine::Entity, Engine::LocalTransform, Engine::World;

// Shows the swarms and obstacles below its object: the scene "Swarm".
class SwarmView : public Engine::Component {
    void Awake() override {
        EntityWorldManager::Initialize();
        Entity2DCreator::Initialize();
        SystemGroupManager::AddSystem(SystemGroupManager::Classify::Battle);
        for (const char* group : {"TrajectoryGroup", "SwarmGroup"}) SystemGroups::Attach(group);
        Picture("Fishery/Water.png", {208, 117}, 50);
        m_fish = Picture("Fishery/Fish/Sardine.png", {1, 1}, 0);
        m_rock = Picture("CharacterPic/Rock.png", {12, 12}, 10);
        // These two are only the originals that Dress copies. The water isn't among them, as it is
        // shown itself.
        for (const Entity picture : {m_fish, m_rock}) EntityWorldManager::World().Add<Engine::Prototype>(picture);
        for (const auto& child : Object().Children()) Engine::Bake(EntityWorldManager::World(), *child.Get());
    }
    void OnDestroy() override { EntityWorldManager::Exit(); }

    // Units may appear at any time, so the search is repeated in each frame. Leaving out those
    // with a Child keeps a dressed unit from getting a second picture.
    void Update() override {
        World& world = EntityWorldManager::World();
        // A fish swims to where it looks; its picture looks to the right.
        Dress(world.Entities(Engine::All<BoidTag>().None<Engine::Child>()), m_fish,
              {{}, 1.9f, Engine::AngleAxis(-90, Engine::Axis::Up)});
        Dress(world.Entities(Engine::All<BoidObstacleTag>().None<Engine::Child>()), m_rock, {{0, 0, 10}, 1, {}});
    }

    static Entity Picture(const char* name, Entity2DCreator::Key size, float z) {
        Entity2DCreator::Parameter parameter;
        parameter.matrixParam.position = {0, 0, z};
        return Entity2DCreator::CreateEntity(size, {1, name, 1000}, parameter);
    }
    // Makes one copy for each bare unit, matched by index. The place is relative to the unit,
    // because the copy becomes its child and so moves along with it.
    static void Dress(const std::vector<Entity>& bare, Entity picture, const LocalTransform& place) {
        World& world = EntityWorldManager::World();
        const std::vector<Entity> clothes = world.Copy(picture, static_cast<int>(bare.size()));
        for (size_t i = 0; i < bare.size(); ++i) {
            world.Add(clothes[i], place);
            world.Add(clothes[i], Engine::Parent{bare[i]});
        }
    }

    Entity m_fish, m_rock;
};
ENGINE_REGISTER(SwarmView, Engine::Component);

}  // namespace
}  // namespace Varnok
