/*
 * Lets crowds of agents walk round one another and checks where they end up and which state they
 * are in. A test registers agents with a controller, gives them a target, a velocity or a state,
 * lets Frames pass and finds them again by id. Where the parameter names an entity, the crowd
 * moves that along as well. World, jobs, state factories and controllers are shared by the whole
 * process, so the fixture and the tests that switch something on also switch it off again.
 */
#include "game/Rules/Agents/SoldierStateAgentB.h"
#include "game/Rules/Agents/TargetCrowds.h"
#include "game/Rules/Agents/UnitStateAgents.h"
#include "game/Rules/Motion/Stands.h"
#include "game/World/Avoidance/OrcaSetups.h"
#include "game/World/Simulation/ElementRemoveManager.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "tests/engine/Scene/SceneFixture.h"
#include "tests/LogLines.h"

using namespace Varnok;
using Engine::Entity, Engine::LocalTransform, Engine::SceneObject, Engine::Vector3;

namespace {

class AgentsTest : public SceneTest {
protected:
    AgentsTest() {
        // Jobs run at once on the calling thread, so their results are there after Frames, and in
        // the same order each time.
        Engine::Jobs::SetSynchronous(true);
        EntityOrcaApply::Enable(true);
        EntityWorldManager::Initialize();
    }
    ~AgentsTest() override {
        // The world goes while jobs are still synchronous. The registrations are emptied after it,
        // so that the next test's world doesn't inherit them.
        EntityWorldManager::Exit();
        RemovalRegistrations::Get() = {};
        Engine::Jobs::SetSynchronous(false);
    }
    static Engine::World& World() { return EntityWorldManager::World(); }
    static Entity Unit(Vector3 place) {
        const Entity entity = World().Create(Engine::TypesOf<Engine::LocalToWorld>());
        World().Add(entity, LocalTransform{place, 1, {}});
        return entity;
    }
    // The entity is left out, so an agent moves in its crowd alone unless the test fills one in.
    // Two radii of 0.5 keep agents about 1 apart, and arriveDist is why walkers stop 1 short of
    // their target.
    static AgentParameter At(int32_t id, Vector3 place) {
        return {.uniqueID = id,
                .maxNeighbors = 5,
                .neighborDist = 3,
                .radius = 0.5f,
                .arriveDist = 1,
                .maxSpeed = 4,
                .position = place};
    }
};

// A state of soldiers for this test: they hold their position.
int s_ticks = 0;
struct Idle : AgentState<SoldierStateID, SoldierStateAgentB*> {
    Idle() : AgentState(SoldierStateID::Idle) {}
    // The 5 is a mark: a stand placed at z = 3 that is later found at z = 5 has entered this
    // state.
    void Enter(SoldierStateAgentB* soldier) override { soldier->SetPositionZ(5); }
    void Exit(SoldierStateAgentB*) override {}
    void Tick(SoldierStateAgentB*) override { ++s_ticks; }
};

// Goes to its target, and counts who has come.
struct Runner : StateAgent {
    void Initialize() override {}
    void Exit() override {}
    void Update() override {
        // The call does two things: it fills in the place of the target and says whether it is
        // reached. The variable is still in scope in the else branch, which walks there.
        if (Vector3 there; IsTargetPosArrived(there))
            prefVelocity = {};
        else
            TryMovement(there);
    }
};
// Each controller passes itself as the first argument and so has an Instance of its own: agent 1
// of the Soldiers is not agent 1 of the Monsters. The class name also appears in the message the
// Runners test expects.
class Runners final : public OrcaStateController<Runners, Runner> {};
class Soldiers final : public OrcaStateController<Soldiers, SoldierStateAgent> {};
class Monsters final : public OrcaStateController<Monsters, MonsterStateAgent> {};

}  // namespace

TEST_F(AgentsTest, AStandHasAMindAsLongAsItIsThere) {
    using Factory = StateFactory<SoldierStateID, AgentState<SoldierStateID, SoldierStateAgentB*>>;
    const auto idle = Engine::Make<Idle>();
    // Has to be known before the frames below make the agent, which begins in Idle. The factory
    // outlives the test, so the state is taken out again at the end.
    Factory::Instance().RegisterState(idle);
    SystemGroupManager::AddSystem(SystemGroupManager::Classify::Core);
    const Engine::SystemRow rows[] = {Engine::SystemRow::Of<StandOrcaInitSystem>("FirstSystemGroup", 100)};
    EntityWorldManager::Systems().Attach(rows);
    const Entity entity = Unit({1, 2, 3});
    World().Add(entity, UniqueIDComponent{42});
    World().Add(entity, SpeedComponent{});
    World().Add(entity, TargetComponent{});
    // This is what the init system picks up. The agent it makes gets its id from the
    // UniqueIDComponent, hence FindAgent(42), and its classifyID from here.
    World().Add(entity, StandOrcaInitComponent{.influence = InfluenceMode::Friend, .classifyID = 9});
    Frames(3);

    const auto minds = SoldierStateController::Instance();
    const auto soldier = minds->FindAgent(42);
    ASSERT_TRUE(soldier);
    EXPECT_EQ(soldier->classifyID, 9);
    EXPECT_EQ(soldier->GetPosition(), Vector3(1, 2, 5));
    EXPECT_GT(s_ticks, 0);
    soldier->MovableOff();
    soldier->SetTarget({1, entity, {}});
    // The agent's settings reach the component of the entity with the next frame, not at once.
    Frames(1);
    EXPECT_FALSE(World().Get<StandAgentComponent>(entity).movable);
    EXPECT_EQ(soldier->GetTargetEntity(), entity);
    soldier->m_FollowPos = {1.8f, 2, 99};  // height doesn't count
    // From (1, 2) to (1.8, 2) it is 0.8 in the plane; with z counted it would be about 94.
    EXPECT_TRUE(soldier->IsArrivedFollowPosition());
    // An id can't be registered twice while its agent lives.
    EXPECT_FALSE(minds->RegisterAgent({.uniqueID = 42}));

    // The test touches only the entity; the agent has to go along with it by itself.
    World().Add<RemoveTag>(entity);
    Frames(2);
    EXPECT_FALSE(minds->FindAgent(42));
    Factory::Instance().UnregisterState(idle);
}

TEST_F(AgentsTest, StateAgentsWalkAsACrowd) {
    LogLines errors{Engine::LogKind::Error};
    const auto crowd = Runners::Instance();
    EXPECT_FALSE(crowd->RegisterAgent(At(1, {})));  // not on yet
    EXPECT_THAT(errors.Take(), testing::Contains("Runners repeat to register agent: 1"));
    crowd->Initialize();
    const Entity goals[] = {Unit({10, 0, 0}), Unit({-10, 0, 0})};
    for (int32_t id : {0, 1}) {
        // They start at opposite ends and each wants to go where the other begins, so they meet
        // head-on in the middle.
        AgentParameter parameter = At(id, {id == 0 ? -10 : 10, 0, 0});
        parameter.entity = Unit(parameter.position);
        ASSERT_TRUE(crowd->RegisterAgent(parameter));
        crowd->ChangeTarget(id, {id, goals[id], {}});
    }
    // Anything above the 20 between them at the start will do. It is taken anew after every frame,
    // so that even a short overlap is seen.
    float nearest = 100;
    for (int i = 0; i < 500; ++i) {
        Frames(1);
        nearest = std::min(nearest, glm::distance(crowd->FindAgent(0)->position, crowd->FindAgent(1)->position));
    }
    // The two radii add up to 1; the rest is tolerance.
    EXPECT_GT(nearest, 0.95f);
    // Its own entity has come along.
    EXPECT_LT(glm::distance(World().Get<LocalTransform>(crowd->FindEntity(0)).Position, {10, 0, 0}), 2.1f);
    crowd->Exit();
    EXPECT_FALSE(crowd->FindAgent(0));
}

TEST_F(AgentsTest, SoldiersFollowTheHeroAndMonstersLookForHim) {
    // The states come before the controllers whose agents enter them, and leave after them at the
    // end.
    SoldierStateSet::Initialize();
    MonsterStateSet::Initialize();
    const Entity hero = Unit({20, 0, 0});
    PlayerSelfDatabase::SyncEntity(hero);
    Frames(1);  // from then on others see where he is
    const auto soldiers = Soldiers::Instance();
    const auto monsters = Monsters::Instance();
    soldiers->Initialize();
    monsters->Initialize();
    ASSERT_TRUE(soldiers->RegisterAgent(At(1, {})));
    ASSERT_TRUE(monsters->RegisterAgent(At(1, {24, 0, 0})));

    const auto soldier = soldiers->FindAgent(1);
    soldier->SetDutyMode(DutyMode::Master);
    soldier->ChangeState(SoldierStateID::Follow);
    // He has 20 to go at a speed of 4 at most, so after 60 frames he is still on his way; the 600
    // that follow are ample.
    Frames(60);
    EXPECT_FALSE(soldier->IsCurrentState(SoldierStateID::Guard));
    Frames(600);
    EXPECT_TRUE(soldier->IsCurrentState(SoldierStateID::Guard));
    EXPECT_LT(glm::distance(soldier->position, {20, 0, 0}), soldier->m_DistParam.guardDist);

    const auto monster = monsters->FindAgent(1);
    EXPECT_TRUE(monster->IsCurrentState(MonsterStateID::Reciprocal));
    monster->ChangeState(MonsterStateID::Attack);
    Frames(5);
    EXPECT_TRUE(monster->IsCurrentState(MonsterStateID::Attack));
    // The hero jumps from 20 to 30 while the monster began at 24, so it must drop Attack by
    // itself.
    World().Get<LocalTransform>(hero).Position = {30, 0, 0};
    Frames(2);
    EXPECT_TRUE(monster->IsCurrentState(MonsterStateID::Reciprocal)) << "out of reach";

    // Taken down in reverse: first the hero, then the agents, and last the states they were in.
    PlayerSelfDatabase::ResetEntity();
    soldiers->Exit();
    monsters->Exit();
    SoldierStateSet::Exit();
    MonsterStateSet::Exit();
}

TEST_F(AgentsTest, CrowdsOfScenesGoToTheirTargetAndStop) {
    const auto crowd = OrcaEntityController::Instance();
    const auto swarm = OrcaSwarmer::Instance();
    ASSERT_TRUE(crowd->RegisterAgent(At(1, {5, 0, 0})));
    ASSERT_TRUE(swarm->RegisterAgent(At(1, {5, 0, 0})));
    const Entity prey = Unit({0, 6, 0});
    // Only the swarm is told of the prey; the crowd has no target yet and heads for the origin.
    swarm->RegisterTarget(prey);
    Frames(400);
    EXPECT_NEAR(glm::length(crowd->FindAgent(1)->position), 1, 0.1f) << "without a target they go to the middle";
    EXPECT_EQ(swarm->FindAgent(1)->position, Vector3(5, 0, 0)) << "nobody has set it off";

    const auto mark = SceneObject::Create("Mark");
    mark->SetPosition({0, -8, 0});
    // The component alone makes the object the target of the crowd; nothing is registered by hand.
    mark->AddComponent<OrcaTargetNode>();
    // The swarm has had its target all along, but its agent stands still until it is made movable.
    swarm->ChangeMovable(1, true);
    Frames(500);
    EXPECT_NEAR(glm::distance(crowd->FindAgent(1)->position, {0, -8, 0}), 1, 0.1f);
    EXPECT_NEAR(glm::distance(swarm->FindAgent(1)->position, {0, 6, 0}), 1, 0.1f);
    // By now the swarm's agent has arrived, so it should not run after the prey. The crowd loses
    // its mark in the same moment and goes back to the middle.
    World().Get<LocalTransform>(prey).Position = {9, 9, 0};
    mark->DestroyNow();
    Frames(300);
    EXPECT_NEAR(glm::distance(swarm->FindAgent(1)->position, {0, 6, 0}), 1, 0.1f) << "who has arrived stays";
    EXPECT_NEAR(glm::length(crowd->FindAgent(1)->position), 1, 0.1f);
}

TEST_F(AgentsTest, ASimpleCrowdTakesItsUnitsWhereItIsSent) {
    const auto crowd = EntityOrcaSimpleController::Instance();
    const Entity unit = Unit({});
    AgentParameter parameter = At(1, {});
    parameter.entity = unit;
    ASSERT_TRUE(crowd->RegisterAgent(parameter));
    // There is no target here: the unit goes by the preferred velocity alone, and it is made
    // movable separately.
    crowd->ChangePrefVelocity(1, {2, 0, 0});
    crowd->ChangeData(1, {.movable = true});
    Frames(50);
    EXPECT_GT(World().Get<LocalTransform>(unit).Position.x, 1);
}

TEST_F(AgentsTest, ADemonstrationIsTheSameEachTime) {
    std::vector<std::vector<Vector3>> places;
    for (int run = 0; run < 2; ++run) {
        const auto object = SceneObject::Create("Ring");
        // Kept inactive while the numbers are filled in, so that the ring is built with them and
        // not with its defaults once it is switched on.
        object->SetActive(false);
        const auto ring = object->AddComponent<OrcaRingSetup>();
        ring->agentCount = 20;
        ring->maxAgentRadius = 0.5f;
        ring->maxSpeed = 4;
        ring->dynamicObstacleCount = 2;
        ring->staticObstacleCount = 2;
        ring->maxObstacleRadius = 2;
        object->SetActive(true);
        Frames(1);
        const Vector3 start = ring->Agents().GetVertex(1)->position;
        Frames(400);
        auto& seen = places.emplace_back();
        for (const auto& agent : ring->Agents().GetVertices()) seen.push_back(agent->position);
        // The goal lies opposite, through the middle. Started at (10, 0), the agent passes as soon
        // as its x is below 0.
        EXPECT_LT(glm::distance(seen[1], -start), glm::distance(seen[1], start)) << "it wants to the other side";
        // The first ring must be gone before the second is built, or their agents would get in
        // each other's way.
        object->DestroyNow();
    }
    // Compared without any tolerance, so one step that depends on thread timing or on a changing
    // random seed would break it.
    EXPECT_EQ(places[0], places[1]);
}
