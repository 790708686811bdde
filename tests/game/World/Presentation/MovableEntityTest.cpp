/*
 * Checks how entities are found by id, how their motion is foreseen, which forces the steering
 * behaviours give and how tags are kept. Walker answers the questions of MovableEntity from plain
 * fields, so a test sets friction, prey, hunter or neighbours by assignment. The fixture empties
 * the entity registry first, so ids start again with 1 in each test. Steering tests read
 * CalculateForce() directly and let no frame pass, so positions and velocities stay as they were
 * set.
 */
#include "game/World/Presentation/MovableEntity.h"

#include "game/Basics/Utilities/BaseEntityManager.h"
#include "game/World/Presentation/SteeringManager.h"
#include "game/World/Presentation/TagEntity.h"
#include "tests/engine/Scene/SceneFixture.h"
#include "tests/LogLines.h"

using namespace Varnok;
using Engine::Vector3;

namespace {

class Walker final : public MovableEntity {
public:
    float Friction() const override { return Slowness; }
    float ColliderRadius() const override { return 1; }
    MovableEntity* PursuitEntity() const override { return Prey; }
    MovableEntity* EvadeEntity() const override { return Hunter; }
    EntityBase* RelativeEntity() const override { return Guarded; }
    std::vector<MovableEntity*> Neighbors() const override { return Near; }

    float Slowness = 0;
    MovableEntity *Prey = nullptr, *Hunter = nullptr, *Guarded = nullptr;
    std::vector<MovableEntity*> Near;
};

class MovableEntityTest : public SceneTest {
protected:
    MovableEntityTest() { BaseEntityManager::Clear(); }
    // The force limit of 100 is high enough not to cut anything unless a test lowers it, while the
    // speed limit of 4 goes into the expected forces. The reference holds only until the walker's
    // object is destroyed.
    static Walker& At(Vector3 place, Vector3 velocity = {}) {
        const auto object = Engine::SceneObject::Create("Walker");
        object->SetPosition(place);
        object->AddComponent<Rigidbody>()->Velocity = velocity;
        const auto walker = object->AddComponent<Walker>();
        walker->Initialize();
        walker->SetMaxSpeed(4);
        walker->SetMaxForce(100);
        return *walker;
    }
    LogLines Errors{Engine::LogKind::Error};
};

}  // namespace

TEST_F(MovableEntityTest, EntitiesAreKnownAsLongAsTheyExist) {
    Walker &first = At({0, 5, 0}), &second = At({1.5f, 0, 0});
    EXPECT_EQ(BaseEntityManager::GetEntity(2), &second);
    // Both radii are 1, so the two need a distance of 2. They are 1.5 apart on the ground, and the
    // first is pushed back by the missing 0.5, to x = -0.5; its height of 5 becomes 0.
    BaseEntityManager::EnforceNonPenetration(first);
    EXPECT_EQ(first.Position(), Vector3(-0.5f, 0, 0));
    // An entity that isn't valid pushes nobody away: the first may stay 0.5 from it.
    second.ValidOff();
    first.SetPosition({1, 0, 0});
    BaseEntityManager::EnforceNonPenetration(first);
    EXPECT_EQ(first.Position(), Vector3(1, 0, 0));

    second.Object().DestroyNow();
    EXPECT_FALSE(BaseEntityManager::GetEntity(2));
    EXPECT_EQ(Errors.Take().size(), 1u);

    // A point to the left, on the ground.
    EXPECT_TRUE(first.IsFaceLeft({-3, 9, 0}));
    EXPECT_FALSE(first.IsFaceLeft({3, 0, 0}));
    // Height is left out: from (1, 0, 0) the way on the ground is 3 and 4, which makes 5.
    EXPECT_FLOAT_EQ(first.GetDistanceToPositionYZero({4, 80, 4}), 5);
    first.ChangeScale(2);
    // A change by 1 leaves the scale at 2, so it is no way back; only RecoverDefaultScale() is.
    first.ChangeScale(1);
    EXPECT_EQ(first.LocalScale(), Vector3(2));
    first.RecoverDefaultScale();
    EXPECT_EQ(first.LocalScale(), Vector3(1));
}

TEST_F(MovableEntityTest, MotionIsForeseenAndFrozen) {
    Walker& walker = At({0, 3, 0}, {4, 0, 0});
    walker.Slowness = -2;
    // Friction of -2 slows it: 4 * 1 - 2 * 1 / 2 = 3. The height of 3 is dropped.
    EXPECT_EQ(walker.FuturePosition(1), Vector3(3, 0, 0));
    // 8 units at a speed of 4 take 2 seconds. Friction isn't counted here, since with it the
    // walker would stop after 4 units.
    EXPECT_EQ(walker.ArriveForecastTime({8, 0, 0}), 2);
    EXPECT_EQ(walker.TimeToTarget({}, {5, 0, 0}, 4), -1);  // it stops after 4
    // The starting speed v must fulfil v * 1 - 1 = 3, hence 4. The next check goes the other way;
    // 4t - t * t = 3 holds for 1 and 3 seconds, and the earlier one counts.
    const float force = walker.ForceToTarget({}, {3, 0, 0}, 1);
    EXPECT_FLOAT_EQ(force, 4);
    EXPECT_FLOAT_EQ(walker.TimeToTarget({}, {3, 0, 0}, force), 1);

    walker.Freeze();
    // Freezing twice needs only one Unfreeze(), and the velocity of 4 from before is back
    // afterwards.
    walker.Freeze();
    Frames(64);
    EXPECT_EQ(walker.Position(), Vector3(0, 3, 0));
    walker.Unfreeze();
    Frames(64);
    EXPECT_NEAR(walker.Position().x, 4, 0.1f);
}

// The numbers of content/SteeringData.xml: arriving takes 0.3 seconds for each unit of the way.
TEST_F(MovableEntityTest, BehavioursPullTogetherAsFarAsThereIsForce) {
    Walker &walker = At({}, {0, 0, 1}), &other = At({0, 0, 2}, {1, 0, 0});
    SteeringManager& steering = *walker.Steering();
    EXPECT_EQ(steering.CalculateForce(), Vector3());
    steering.SeekOn();
    EXPECT_EQ(steering.CalculateForce(), Vector3(0, 0, -1));  // it is there, and brakes
    steering.SetDestination({5, 0, 0});
    // The wished velocity is (4, 0, 0), the maximum speed towards the destination; less the
    // present (0, 0, 1) this gives the force.
    EXPECT_EQ(steering.CalculateForce(), Vector3(4, 0, -1));
    walker.SetMaxForce(2);
    // The force would be about 4.12 long and is cut to the limit of 2.
    EXPECT_FLOAT_EQ(glm::length(steering.CalculateForce()), 2);
    walker.SetMaxForce(100);

    // Whoever comes first counts again.
    walker.Near = {&walker, &other};
    steering.SeparationOn();
    // The neighbour 2 units ahead adds (0, 0, -1) to the force of seeking. The walker is in its
    // own list too and must not push itself.
    EXPECT_EQ(steering.CalculateForce(), Vector3(4, 0, -2));
    steering.SeparationOff();
    steering.SeekOff();

    steering.PursuitOn();
    EXPECT_EQ(steering.CalculateForce(), Vector3());
    walker.Prey = &other;
    steering.CalculateForce();
    // The prey makes 1 unit a second along x, so this is its place in 2 seconds, as long as the
    // walker needs for the 2 units between them at its present speed of 1.
    EXPECT_EQ(steering.Destination(), Vector3(2, 0, 2));
    steering.PursuitOff();

    steering.EvadeOn();
    walker.Hunter = &At({0, 0, -3});
    // Away from the hunter at full speed is (0, 0, 4), less the present (0, 0, 1). At 11 units the
    // hunter is too far to matter, and there is no braking either.
    EXPECT_EQ(steering.CalculateForce(), Vector3(0, 0, 3));
    walker.Hunter->SetPosition({0, 0, -11});
    EXPECT_EQ(steering.CalculateForce(), Vector3());
    steering.EvadeOff();

    steering.InterposeOn();
    steering.SetDestination({9, 0, 0});
    steering.SetInterposeDist(9);
    walker.Guarded = walker.Hunter;
    walker.Guarded->SetPosition({-9, 0, 0});
    // 9 units from the guarded entity at x = -9 towards x = 9 is the origin, where the walker is.
    EXPECT_EQ(steering.CalculateForce(), Vector3());  // it stands between them
}

TEST_F(MovableEntityTest, ValuesStayOnAnEntityUntilItGoes) {
    const auto entity = Engine::SceneObject::Create("Gate")->AddComponent<TagEntity>();
    entity->TagOn("open");
    // An empty tag isn't kept.
    entity->TagOn("");
    entity->SetTag("guards", 3);
    EXPECT_TRUE(entity->CheckTag("open"));
    EXPECT_FALSE(entity->CheckTag("") || entity->CheckTag("burnt"));
    EXPECT_EQ(entity->GetTag<int>("guards"), 3);
    entity->TagOff("open");
    EXPECT_FALSE(entity->CheckTag("open"));
    entity->Object().DestroyNow();
    // The reference still holds the component, but after its object is destroyed values are
    // neither kept nor found, and a missing int reads as 0.
    entity->SetTag("guards", 5);
    EXPECT_EQ(entity->GetTag<int>("guards"), 0);
}
