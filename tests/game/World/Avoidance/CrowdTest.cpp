/*
 * Runs the crowd avoidance step by step and checks where the units end up. The fixture switches
 * the jobs to synchronous and initialises the opponents' controller; Add registers a unit there
 * together with its entity, the tests set its preferred velocity or move state, and Pass schedules
 * and completes the steps. Results are read from the agent or, through PlaceOf, from the entity's
 * transform. The last test goes the other way round: it makes entities and lets the systems
 * register them in a frame.
 */
#include "engine/Core/Time.h"
#include "engine/Ecs/Transforms.h"
#include "game/World/Avoidance/OrcaUtils.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"
#include "tests/game/World/Battle.h"
#include "tests/Workers.h"

using namespace Varnok;
using Engine::Entity, Engine::Vector2, Engine::Vector3;

namespace {

constexpr float Step = 0.02f;

class CrowdTest : public Battle {
protected:
    CrowdTest() {
        // Pass calls TryComplete once after each Schedule and doesn't wait, so the work has to be
        // finished by then.
        Engine::Jobs::SetSynchronous(true);
        EntityOrcaApply::Enable(true);
        Crowd().Initialize();
        OrcaFriendController::Exit();  // a battle that ran before may have been left without its end
    }
    ~CrowdTest() override {
        Crowd().Exit();
        Engine::Jobs::SetSynchronous(false);
    }
    static EntityOrcaController& Crowd() { return OrcaOpponentController::Instance(); }

    // A unit of radius 0.7 and speed 4 that may walk.
    static EntityAgent& Add(Vector2 position, Vector2 prefVelocity = {}) {
        // The number goes on from test to test, so no two units share an id, which the controller
        // would refuse.
        static int32_t id = 0;
        const Entity entity = World().Create(Engine::TypesOf<Engine::LocalTransform>());
        AgentParameter parameter;
        parameter.uniqueID = ++id;
        parameter.maxNeighbors = 10;
        parameter.neighborDist = 4;
        parameter.radius = 0.7f;
        parameter.timeHorizon = 1;
        parameter.timeObst = 0.5f;
        parameter.maxSpeed = 4;
        parameter.position = Vector3(position, 0);
        parameter.entity = entity;
        EXPECT_TRUE(Crowd().RegisterAgent(parameter));
        // Tests hold on to this reference while they add more units, so the controller must not
        // move its agents when it grows.
        EntityAgent& agent = *Crowd().FindAgent(id);
        agent.moveData = {};
        agent.movable = true;
        agent.prefVelocity = Vector3(prefVelocity, 0);
        return agent;
    }
    static void Pass(int count = 1) {
        for (int i = 0; i < count; ++i) {
            // The first step after a start has no time in it and moves nobody, so n calls give n -
            // 1 steps of movement.
            Crowd().Schedule(Step);
            Crowd().TryComplete();
        }
    }
    // Reads the entity's transform and not the agent, and so also shows that the result was
    // written back.
    static Vector3 PlaceOf(const EntityAgent& agent) {
        return World().Get<Engine::LocalTransform>(agent.entity).Position;
    }
};

struct Walker {
    EntityAgent* Agent;
    Vector2 Goal;
    float Near;  // enough to have arrived
};
struct Scene {
    const char* Name;
    // A function and not a list, because the units are made anew for each number of workers.
    std::function<std::vector<Walker>()> Make;
    int Frames;  // in which all must have arrived
};

}  // namespace

// The one thing that the avoidance is for. Nobody overlaps, waits for ever or trembles, and any number of workers gives
// the same.
TEST_F(CrowdTest, CrowdsGetThroughEachOtherAndRoundWalls) {
    const auto ring = [] {
        std::vector<Walker> all;
        for (int i = 0; i < 40; ++i) {
            // 40 units at 9 degrees each fill the circle. Each one's goal is the point opposite,
            // so all paths cross in the centre.
            const float angle = static_cast<float>(i) * Engine::Pi / 20;
            const Vector2 place = 20.0f * Vector2(std::cos(angle), std::sin(angle));
            all.push_back({&Add(place), -place, 1.5f});
        }
        return all;
    };
    // They walk on when they are through, or the first would stand in the way of the last.
    const auto block = [](std::vector<Walker>& all, Vector2 corner, float way, int columns, int rows) {
        for (int i = 0; i < columns * rows; ++i) {
            // The index runs along a row first: with 6 columns, unit 7 stands at column 1, row 1.
            // The gap of 1.8 is wider than two radii, 1.4, so nobody overlaps at the start.
            const Vector2 place = corner + 1.8f * Vector2(i % columns, i / columns);
            // The goal lies ten times the way off and counts as reached within nine times. With a
            // way of 40 that is 400 and 360, so a unit has arrived after 40 but keeps walking. A
            // negative way goes left, hence the absolute value.
            all.push_back({&Add(place), place + Vector2(way * 10, 0), std::abs(way * 9)});
        }
    };
    const auto crossing = [&] {
        std::vector<Walker> all;
        block(all, {-25, 0}, 40, 6, 6);
        // The 0.3 shifts the rows against each other, so the two blocks don't meet exactly head
        // on.
        block(all, {10, 0.3f}, -40, 6, 6);
        return all;
    };
    const auto wall = [&] {
        // The corners run counter-clockwise, as with the other walls here. The wall is 10 high and
        // the block about as much, so most units have to turn aside.
        Crowd().AddObstacle({false, {{-1, -5, 0}, {1, -5, 0}, {1, 5, 0}, {-1, 5, 0}}});
        std::vector<Walker> all;
        block(all, {-18, -6}, 30, 5, 7);
        return all;
    };
    for (const Scene& scene : {Scene{"ring", ring, 1500}, {"crossing", crossing, 1100}, {"wall", wall, 900}}) {
        std::vector<Vector3> first;
        for (const int workers : {1, 8}) {
            const Workers team(workers);
            const std::vector<Walker> all = scene.Make();
            int frame = 0, arrived = 0, overlaps = 0, jerks = 0;
            for (; frame < scene.Frames && arrived < static_cast<int>(all.size()); ++frame) {
                std::vector<Vector3> before;
                for (const auto& [agent, goal, near] : all) {
                    const Vector2 to = goal - Vector2(agent->position);
                    // Full speed 4 until the goal is 4 away, then as fast as the distance left: 2
                    // away gives a speed of 2. The 0.001 avoids a division by zero on the goal
                    // itself.
                    agent->prefVelocity = Vector3(to * std::min(4 / (glm::length(to) + 0.001f), 1.0f), 0);
                    before.push_back(agent->velocity);
                }
                Pass();
                // Counted afresh in each frame, so all have to be near their goals at the same
                // time.
                arrived = 0;
                for (size_t i = 0; i < all.size(); ++i) {
                    const EntityAgent& agent = *all[i].Agent;
                    // One value that is not finite spoils the whole sum, so a single check covers
                    // all three.
                    ASSERT_TRUE(std::isfinite(agent.position.x + agent.position.y + agent.velocity.x));
                    arrived += glm::distance(Vector2(agent.position), all[i].Goal) < all[i].Near;
                    // The product of old and new velocity is negative only for a turn of more than
                    // 90 degrees: from (4, 0) to (-1, 0) it is -4 and counts, to (0, 4) it is 0
                    // and doesn't.
                    jerks += glm::dot(before[i], agent.velocity) < -1;  // turns on the spot
                    // Each pair is looked at once per frame. Two radii make 1.4, so the 1.3 leaves
                    // 0.1 for units that press against each other.
                    for (size_t j = 0; j < i; ++j)
                        overlaps += glm::distance(agent.position, all[j].Agent->position) < 1.3f;
                }
            }
            EXPECT_EQ(arrived, static_cast<int>(all.size())) << scene.Name;
            EXPECT_EQ(overlaps, 0) << scene.Name;
            EXPECT_LT(jerks, 10) << scene.Name;

            std::vector<Vector3> places;
            for (const Walker& walker : all) places.push_back(PlaceOf(*walker.Agent));
            if (workers == 1) first = places;
            // The bytes are compared, without any tolerance: even a different order of additions
            // among the workers would show.
            EXPECT_EQ(std::memcmp(first.data(), places.data(), places.size() * sizeof(Vector3)), 0) << scene.Name;
            Crowd().Clear();
        }
    }
}

TEST_F(CrowdTest, WhoeverOverlapsParts) {
    // All on one spot, and one that can't move: even in the first pass, which has no time, nothing breaks.
    std::vector<EntityAgent*> all;
    for (int i = 0; i < 30; ++i) all.push_back(&Add({3, 3}));
    all[0]->movable = false;
    // Units on the same spot give no direction in which to part, and none of them wants to walk,
    // so the avoidance alone has to spread them.
    Pass(400);
    EXPECT_EQ(PlaceOf(*all[0]), Vector3(3, 3, 0));
    for (size_t i = 0; i < all.size(); ++i)
        for (size_t j = 0; j < i; ++j) EXPECT_GT(glm::distance(all[i]->position, all[j]->position), 1.35f);
}

TEST_F(CrowdTest, WallsStopWhoeverTouchesThemAnywhere) {
    // A long wall of many corners: its one long side begins far from the unit.
    ObstacleGroup::Points points{{-100, 0, 0}, {100, 0, 0}};
    for (int i = 0; i < 12; ++i) points.push_back({100 - i * 0.1f, 5 + i * 0.1f, 0});
    const auto wall = Crowd().AddObstacle({false, points});
    EntityAgent& unit = Add({0, -3}, {0, 4});
    Pass(200);
    // The side of the wall lies at 0 and the radius is 0.7, so the centre stops at -0.7. In the
    // same time an open field would let the unit walk about 16.
    EXPECT_NEAR(unit.position.y, -0.7f, 0.05f);

    // Another one with as many corners takes its place.
    Crowd().RemoveStaticObstacle(wall);
    // The side is now at 10, which gives 9.3. If anything of the first wall were left, the unit
    // would stop at -0.7 again.
    for (Vector3& point : points) point.y += 10;
    Crowd().AddObstacle({false, points});
    unit.position = {0, -3, 0};
    Pass(300);
    EXPECT_NEAR(unit.position.y, 9.3f, 0.05f);

    // Exactly beside a corner
    unit.position = {100, 9.5f, 0};
    Pass(5);
    EXPECT_TRUE(std::isfinite(unit.position.x + unit.position.y));
}

TEST_F(CrowdTest, WhoIsSlowedGoesStraightOn) {
    EntityAgent& unit = Add({0, 0}, {4, 0});
    // The preferred speed of 4 is beyond reach now. Cutting it to 1 must shorten the velocity
    // without turning it, so y stays exactly 0.
    unit.maxSpeed = 1;
    Pass(100);
    EXPECT_GT(unit.position.x, 1.5f);
    EXPECT_EQ(unit.position.y, 0);
}

TEST_F(CrowdTest, RaysSeeTheNearestAgentAndTheFrontOfWalls) {
    EntityAgent& near = Add({5, 0});
    Add({8, 0.2f});
    near.layerOccupation = LayerOf(3);
    const auto wall =
        Crowd().AddObstacle({.dynamic = false, .vertices = {{6, -2, 0}, {7, -2, 0}, {7, 2, 0}, {6, 2, 0}}});
    RaycastGroup rays;
    // The groups are built again for each cast, and the ray's hits must be too: a miss has to give
    // 0 even after an earlier hit.
    const auto cast = [&](Raycast& ray) {
        ObstacleGroup walls;
        walls.Add(wall);
        VertexGroup<EntityAgent> agents;
        Crowd().ForEach([&](EntityAgent& agent) { agents.Add(Crowd().FindAgent(agent.uniqueID)); });
        rays.Cast(AxisPair::XY, agents, walls, {});
        return std::pair(ray.hitAgentLocation.x, ray.hitObstacleLocation.x);
    };
    Raycast& ray = rays.Add({0, 0, 0}, {2, 0, 0}, 10);
    // The agent at 5 with radius 0.7 is met at 4.3, the wall at its front, 6.
    EXPECT_EQ(cast(ray), std::pair(4.3f, 6.0f));
    ray.layerIgnore = LayerOf(3);
    // With layer 3 ignored, the agent at 8 is found at about 7.3 although the wall stands before
    // it: agents and walls are looked for separately.
    EXPECT_GT(cast(ray).first, 7);
    // The distance counts in units and not in lengths of the direction, which is 2 long: the ray
    // ends at 5, short of the wall at 6.
    ray.distance = 5;
    EXPECT_EQ(cast(ray), std::pair(0.0f, 0.0f));
    EXPECT_FALSE(ray.IsAnyHit());
    ray.position.x = 6.5f;
    EXPECT_EQ(cast(ray).second, 0) << "from within it";
    ray.twoSided = true;
    EXPECT_EQ(cast(ray).second, 7);
}

TEST_F(CrowdTest, MoveStatesOverrideTheAvoidance) {
    const Engine::Time::Manual clock;
    struct Case {
        AgentMoveData Data;
        Vector2 After;  // two steps, the first of which has no time
    };
    // The one step with time lasts 0.02, so a speed of 50 covers 1 and a speed of 100 covers 2. A
    // target at 1.05 is reached outright, since only 0.05 would be left. The last case has no
    // speed of its own: 0.08 is the top speed of 4 times 0.02, along the velocity set below.
    const Case cases[] = {
        {{EMoveState::eSetPosition, {7, 8}, 0}, {7, 8}},           {{EMoveState::eMoveToTarget, {5, 0}, 50}, {1, 0}},
        {{EMoveState::eMoveToTarget, {1.05f, 0}, 50}, {1.05f, 0}}, {{EMoveState::eFly, {0, 1}, 100}, {0, 2}},
        {{EMoveState::eFlyByMoveParam, {}, 0}, {0.08f, 0}},
    };
    for (const Case& c : cases) {
        Crowd().Clear();
        EntityAgent& unit = Add({0, 0});
        unit.velocity = {1, 0, 0};
        unit.moveData = c.Data;
        Pass(2);
        EXPECT_EQ(Vector2(unit.position), c.After) << static_cast<int>(c.Data.moveState);
    }
}

TEST_F(CrowdTest, UnitsStayOnTheMap) {
    // A rectangle from the left, the border of the map on the right; units that fly ignore both.
    EntityWorldManager::m_MainRectObstacles = {{{2, -5}, {4, 5}, {0, 0}}};
    EntityWorldManager::ms_MoveRange = {SteerUtils::RangeType::Rectangle, {-10, -10, 10, 10}, 0, {}};
    EntityAgent &blocked = Add({0, 0}, {4, 1}), &flying = Add({0, 8}, {4, 0}), &bordered = Add({8, -8}, {4, 1});
    World().Add(flying.entity, LayerAutoYZComponent{.bFly = true});
    World().Add(bordered.entity, LayerAutoYZComponent{.offset = 0.1f, .fix = 5});
    Pass(100);
    // The rectangle begins at 2, less the radius of 0.7. Only the movement in x is lost; y goes on
    // at 1 per second.
    EXPECT_NEAR(blocked.position.x, 1.3f, 0.01f);  // and slides along
    EXPECT_GT(blocked.position.y, 1.5f);
    EXPECT_GT(flying.position.x, 7.5f);
    Pass(100);
    EXPECT_GT(flying.position.x, 15);
    // The border at 10 holds the unit back by its radius as well, while the flying one is past 15
    // by now.
    EXPECT_LE(bordered.position.x, 9.3f);
    EXPECT_GT(bordered.position.y, -5);
    EXPECT_GT(PlaceOf(bordered).z, 2);  // its depth stays that of its place
}

TEST_F(CrowdTest, NewUnitsJoinTheirSideOnceItIsOn) {
    SystemGroupManager::AddSystem(SystemGroupManager::Classify::Core);
    const auto unit = [](int32_t id, InfluenceMode side) {
        const Entity entity = World().Create(Engine::TypesOf<Engine::LocalTransform, SpeedComponent>());
        World().Add(entity, UniqueIDComponent{id});
        World().Add(entity, OrcaAgentInitComponent{.influence = side, .radius = 1});
        return entity;
    };
    const Entity first = unit(5000, InfluenceMode::Opponent), twin = unit(5000, InfluenceMode::Opponent);
    const Entity early = unit(5001, InfluenceMode::Friend), nameless = unit(0, InfluenceMode::Opponent);
    // The friends' controller is still off, since the fixture closed it. The early unit is left
    // without a tag, which lets a later frame try it again.
    Frame();
    EXPECT_EQ(OrcaUtils::FindAgent(first)->entity, first);
    EXPECT_FALSE(World().Has<OrcaAgentTag>(twin));  // or it would take the first one's agent along
    // An id of 0 can't be registered, so the entity is marked for removal; either stage of that
    // will do.
    EXPECT_TRUE(World().Has<PrepareRemoveTag>(nameless) || World().Has<RemoveTag>(nameless));
    EXPECT_FALSE(World().Has<OrcaAgentTag>(early));
    OrcaFriendController::Initialize();
    Frame();
    EXPECT_TRUE(World().Has<OrcaAgentTag>(early));
    EXPECT_TRUE(OrcaUtils::FindAgent(5001, InfluenceMode::Friend));
    OrcaFriendController::Exit();
    EXPECT_THAT(Errors(), testing::Contains("EntityOrcaController repeat to register agent: 5000"));
}
