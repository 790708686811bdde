/*
 * Follows contacts from colliders to damage requests, and checks the queries and the pointer that
 * look for entities in the same world. Units and effects get their colliders from StatefulUtils;
 * frames turn their contacts into entries of each unit's damage buffer. The query tests skip that
 * part and ask EntityCommonManager directly, and the pointer tests add a camera so that a place on
 * the screen becomes a ray. Entities have to be placed before the frame after which they are
 * looked for.
 */
#include "engine/App/Application.h"
#include "engine/App/WorldView.h"
#include "engine/Contacts/ContactEvent.h"
#include "engine/Input/Input.h"
#include "game/World/Collision/MouseClickManager.h"
#include "game/World/Collision/MouseSystems.h"
#include "game/World/Collision/StatefulUtils.h"
#include "game/World/Damage/DamageRequests.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/Identity.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Movement/MovementComponents.h"
#include "tests/game/World/Battle.h"

using namespace Varnok;
using Engine::Entity, Engine::Vector3;
using Manager = EntityCommonManager;

namespace {

// Means nothing to the game; it gives the queries a component to ask for that no system knows.
struct Armour {
    int Value = 0;
};

class CollisionTest : public Battle {
protected:
    static Entity Place(Vector3 position) {
        const Entity entity = World().Create();
        const Engine::LocalTransform place{position, 1, {}};
        World().Add(entity, place);
        // The matrix is set along with the transform, so both agree before the first frame.
        World().Add(entity, Engine::LocalToWorld{place.ToMatrix()});
        return entity;
    }
    static Entity Unit(Vector3 position, InfluenceFlag side = InfluenceFlag::Opponent) {
        const Entity unit = Place(position);
        World().Add(unit, InfluenceComponent{side});
        // Requests are written into this buffer, and the tests read and empty it.
        World().AddBuffer<DamageBufElement>(unit);
        StatefulUtils::CollisionDest(World(), unit, {CollisionMode::Sphere, 1, 0.5f, {}, {}});
        return unit;
    }
};

}  // namespace

// Effects are made in one frame, touch in the next, and the request is there when that one ends.
TEST_F(CollisionTest, ContactsBecomeOneRequestForEachTarget) {
    using enum DamageOptions;
    // As numbers, Calculate is 1 and Knockback 2, so a full request reads 3. The second unit flies
    // and can't be knocked back, which leaves it 1.
    constexpr auto Push = Calculate | Knockback;
    // Each unit that is hit takes one from the pierce: 9 - 5 = 4 are left after the opponents, 9 -
    // 1 = 8 after the friend. An effect whose pierce reaches 0 goes, and so does one that had none
    // to begin with. The harmless one stays, since it has no damage to spend.
    const struct {
        const char* Name;
        InfluenceFlag Targets;
        int Pierce;
        DamageOptions Options;
        std::vector<int> Requests;  // on five opponents and a friend, in the order of their creation
        int Left;                   // of the pierce
        int Frames;                 // until the effect is gone; 0 for never
    } cases[] = {
        {"three of five", InfluenceFlag::Opponent, 3, Push, {3, 1, 3, 0, 0, 0}, 0, 2},
        {"all of them, spent on the last", InfluenceFlag::Opponent, 5, Push, {3, 1, 3, 3, 3, 0}, 0, 2},
        {"more than there are", InfluenceFlag::Opponent, 9, Push, {3, 1, 3, 3, 3, 0}, 4, 0},
        {"friends", InfluenceFlag::Friend, 9, Calculate, {0, 0, 0, 0, 0, 1}, 8, 0},
        {"spent before", InfluenceFlag::ALL, 0, Push, {0, 0, 0, 0, 0, 0}, 0, 2},
        {"harmless", InfluenceFlag::ALL, 0, None, {0, 0, 0, 0, 0, 0}, 0, 0},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.Name);
        std::vector<Entity> units;
        for (int i = 0; i < 6; ++i)
            units.push_back(Unit({i * 0.1f, 0, 0}, i < 5 ? InfluenceFlag::Opponent : InfluenceFlag::Friend));
        World().Add<FlyTag>(units[1]);
        // The box reaches one unit to each side, from x = -0.8 to 1.2, and so covers the units
        // from 0 to 0.5. Who is hit depends on side and pierce alone.
        const Entity effect = Place({0.2f, 0.1f, 0});
        World().Add(effect, EffectParamComponent{test.Targets, test.Pierce, {.options = test.Options}});
        StatefulUtils::CollisionSrc(World(), effect, {CollisionMode::Cube, 1, 0, {2, 2, 0}, {}});
        Frame(0);  // a pause
        for (const Entity unit : units) EXPECT_TRUE(World().Buffer<DamageBufElement>(unit).IsEmpty());

        Frame();
        for (size_t i = 0; i < units.size(); ++i) {
            const auto requests = World().Buffer<DamageBufElement>(units[i]);
            // At most one request for each unit, compared as 0 or 1.
            ASSERT_EQ(requests.Size(), test.Requests[i] != 0) << i;
            if (requests.IsEmpty()) continue;
            EXPECT_EQ(static_cast<int>(requests[0].data.options), test.Requests[i]) << i;
            EXPECT_EQ(requests[0].data.position, Vector3(0.2f, 0.1f, 0));
            // Emptied by hand, so that the frames below show whether the lasting contact asks
            // again. It must not.
            requests.Clear();
        }
        EXPECT_EQ(World().Get<EffectParamComponent>(effect).pierce, test.Left);
        for (int frame = 0; frame < 4; ++frame) {
            Frame();
            for (const Entity unit : units) EXPECT_TRUE(World().Buffer<DamageBufElement>(unit).IsEmpty());
        }
        // Four more frames have passed, so the number of frames in the case matters only as zero
        // or not.
        EXPECT_EQ(World().Exists(effect), test.Frames == 0);
        // Otherwise the next effect would touch the units of this case as well.
        World().Clear();
    }
}

TEST_F(CollisionTest, CollidersFollowTheirDescription) {
    using Engine::Collider;
    const StatefulUtils::ColliderParam box{CollisionMode::Cube, 2, 0, {2, 3, 9}, {1, 1, 0}};
    const Entity effect = Place({}), hero = Place({}), soldier = Place({}), ray = Place({}), nothing = Place({});
    StatefulUtils::CollisionSrc(World(), effect, box);
    // Half the size times the scale: 2 * 2 / 2 = 2 and 3 * 2 / 2 = 3. The depth of an effect is 10
    // whatever the description says, here 9, and the centre isn't scaled.
    EXPECT_EQ(World().Get<Collider>(effect).HalfSize, Vector3(2, 3, 10));
    EXPECT_EQ(World().Get<Collider>(effect).Centre, Vector3(1, 1, 0));

    const StatefulUtils::ColliderParam ball{CollisionMode::Sphere, 2, 0.5f, {}, {}};
    StatefulUtils::CollisionDest(World(), hero, ball);
    Engine::CommandBuffer commands;
    StatefulUtils::CollisionDest(commands, soldier, ball);
    StatefulUtils::CollisionSrc(commands, ray, {.mode = CollisionMode::Ray});
    StatefulUtils::CollisionSrc(commands, nothing, {});
    // Until they are played, the commands have changed nothing in the world.
    commands.Play(World());
    EXPECT_EQ(World().Get<Collider>(hero).HalfSize, Vector3(1, 1, 1));
    // Radius 0.5 times scale 2 gives 1. Made through commands the target is 10 deep, made directly
    // in the world it is a plain ball of depth 1.
    EXPECT_EQ(World().Get<Collider>(soldier).HalfSize, Vector3(1, 1, 10));
    EXPECT_FALSE(World().Has<Engine::StatefulTriggerEvent>(soldier));
    EXPECT_TRUE(World().Has<Engine::StatefulTriggerEvent>(ray));
    // A ray gets the events but no collider; an empty description gets neither.
    EXPECT_FALSE(World().Has<Collider>(ray));
    EXPECT_FALSE(World().Has<Engine::StatefulTriggerEvent>(nothing));
}

// Units at x = 1, 2 and 3; the first two have armour, the second can be clicked.
TEST_F(CollisionTest, QueriesKeepWhatFulfilsTheirCondition) {
    const Entity a = Unit({1, 0, 0}), b = Unit({2, 0, 0}), c = Unit({3, 0, 0});
    World().Add<Armour>(a);
    World().Add<Armour>(b);
    World().Add<ClickTag>(b);
    Frame();
    const Vector3 from, to(10, 0, 0);
    const CollisionQuery::Ray ray{from, {1, 0, 0}};
    const auto name = [&](Entity entity) {
        // Tells no entity, "-", from one that isn't among the three, "?".
        return entity == a ? "a" : entity == b ? "b" : entity == c ? "c" : entity.IsNull() ? "-" : "?";
    };
    std::string all;
    // Ray hits and shape hits spell their member differently, and the right branch is chosen at
    // compile time. The letters keep the order of the hits, so the text checks the sorting too.
    const auto collect = [&](bool hit, const auto& hits) {
        all = hit ? "" : "none ";
        for (const auto& each : hits)
            if constexpr (requires { each.entity; })
                all += name(each.entity);
            else
                all += name(each.Entity);
    };
    const Engine::Query armoured = Engine::All<Armour>();
    const Engine::Collider shape = Engine::Collider::Box({1, 1, 1});

    // A ray's nearest entity hides the others, even if it doesn't count.
    EXPECT_STREQ(name(Manager::RaycastSingleQuery(ray, 10).Entity), "a");
    EXPECT_STREQ(name(Manager::RaycastSingleQueryAndExist<ClickTag>(ray, 10).Entity), "-");
    // If nothing counts, the position is the end of the ray, 10 along x.
    EXPECT_EQ(Manager::RaycastSingleQueryAndExist<ClickTag>(ray, 10).Position, to);
    Manager::RaycastMultiQueryNonexist<ClickTag>(ray, 10, collect);
    EXPECT_EQ(all, "ac");
    Manager::RaycastMultiQueryByDesc(ray, 10, collect, armoured);
    EXPECT_EQ(all, "ab");

    EXPECT_STREQ(name(Manager::SphereSingleQueryAndExist<ClickTag>(from, to, 1).entity), "b");
    // The first argument is left out of the search: a has armour too, but the answer is b.
    EXPECT_STREQ(name(Manager::SphereSingleQueryByDesc(a, from, to, 1, armoured).entity), "b");
    EXPECT_STREQ(name(Manager::CubeSingleQueryExistNonexist<Armour, ClickTag>(from, to, Vector3(1)).entity), "a");
    // Nobody can have a component and lack it as well.
    EXPECT_STREQ(name(Manager::CubeSingleQueryExistNonexist<Armour, Armour>(from, to, Vector3(1)).entity), "-");
    EXPECT_STREQ(name(Manager::ClosestQueryByDesc(from, to, 1, armoured).entity), "b");
    EXPECT_STREQ(name(Manager::ClosestQuery(from, to, 1).entity), "c");
    Manager::SphereMultiQuery(from, to, 1, 2, collect);
    // The limit of 2 leaves no room for c, which a search with room for nine puts first.
    EXPECT_EQ(all, "ba");
    Manager::CubeMultiQueryNonexist<Armour>(from, to, Vector3(1), 9, collect);
    EXPECT_EQ(all, "c");
    Manager::ColliderCastMultiQueryByDesc(a, &shape, from, to, collect, armoured);
    EXPECT_EQ(all, "b");
    Manager::ColliderCastMultiQuery(&shape, from, to, 9, collect);
    EXPECT_EQ(all, "cba");

    // What the ray meets comes first and takes a place; it is found again around itself.
    Manager::RaySphereMultiQueryAndExist<ClickTag>(ray, 10, 5, 1, collect);
    EXPECT_EQ(all, "b");
    Manager::RaySphereMultiQuery(ray, 10, 1, 9, collect);
    // The ray meets a, and radius 1 around that reaches b but not c.
    EXPECT_EQ(all, "ab");
    Manager::RaySphereMultiQuery({{0, 5, 0}, {1, 0, 0}}, 3, 6, 9, collect);
    // At y = 5 the ray misses everybody, so the search is made around its end, (3, 5, 0). From
    // there c is 5 away, b about 5.1 and a about 5.4, hence the order.
    EXPECT_EQ(all, "cba");
    Manager::RaySphereSingleQueryNonexist<Armour>({{0, 5, 0}, {1, 0, 0}}, 2, 6, [&](bool hit, const auto& result) {
        EXPECT_TRUE(hit);
        EXPECT_STREQ(name(result.entity), "c");
    });

    // No camera: nothing is in view.
    EXPECT_STREQ(name(Manager::SphereSingleQuery(from, to, 1, true).entity), "-");
    // The position is then the middle between both ends.
    EXPECT_EQ(Manager::SphereSingleQuery(from, to, 1, true).position, Vector3(5, 0, 0));
}

TEST_F(CollisionTest, QueriesWithoutSenseCallNobodyAndFailuresEndInTheLog) {
    Unit({1, 0, 0});
    Frame();
    const CollisionQuery::Ray ray{{}, {1, 0, 0}};
    const float none = std::numeric_limits<float>::quiet_NaN();
    // Fails the test as soon as it is called. Length 0 or not a number, a negative radius, no room
    // for results, a box without size and a missing collider must all end before the callback.
    const auto never = [](bool, const auto&) { ADD_FAILURE(); };
    Manager::RaycastSingleQuery(ray, 0, never);
    Manager::RaycastMultiQuery(ray, none, never);
    Manager::SphereSingleQuery(ray, -1, 1, never);
    Manager::SphereMultiQuery(Vector3(), Vector3(), 1, 0, never);
    Manager::RaySphereSingleQuery(ray, 10, 0, never);
    Manager::RaySphereMultiQuery(ray, 10, 1, 0, never);
    Manager::CubeSingleQuery(Vector3(), Vector3(4, 0, 0), {0.000001f, 0, 0}, never);
    Manager::ColliderCastSingleQuery(nullptr, Vector3(), Vector3(), never);
    // Here the sizes are fine and the callback is empty; this too passes without an error.
    Manager::SphereSingleQuery(Vector3(), Vector3(), 1, CollisionQueries::SingleQueryCallback());
    EXPECT_EQ(Manager::ClosestQuery(Vector3(1), Vector3(5), 0), HitResultData::Null);
    EXPECT_THAT(Errors(), testing::IsEmpty());

    // An exception from a callback is caught and logged and doesn't reach the caller.
    const auto fail = [](bool, const auto&) { throw std::runtime_error("no"); };
    Manager::ClosestQuery(Vector3(), Vector3(), 1, fail);
    Manager::RaySphereSingleQuery({{0, 5, 0}, {1, 0, 0}}, 1, 1, fail);
    const auto errors = Errors();
    ASSERT_EQ(errors.size(), 2);
    // The closest entity is sought by way of the multi query, so the message names that one.
    EXPECT_THAT(errors[0], testing::HasSubstr("Sphere multi query callback exception: no"));
    EXPECT_THAT(errors[1], testing::HasSubstr("Sphere single query callback exception: no"));
}

TEST_F(CollisionTest, TheFingerPicksTheNearestClickableEntity) {
    const auto camera = Engine::SceneObject::Create("Camera");
    camera->SetLocalPosition({0, 0, -100});
    camera->AddComponent<Engine::CameraView>()->Size = 10;
    Engine::Input& player = Engine::Application::Player();
    const Engine::Vector2 middle = Engine::Vector2(Engine::Application::ScreenSize()) * 0.5f;
    const Entity target = Unit({0, 0, 5});
    World().Add<ClickTag>(target);
    World().Add(target, UniqueIDComponent{77});
    Frame();

    MouseClickManager::ClickData click;
    player.MovePointer(middle);
    // Pointing at a target is no click as long as the button is up.
    EXPECT_FALSE(MouseClickManager::GetClickData(click));
    player.Press(Engine::PointerButton::Left);
    EXPECT_TRUE(MouseClickManager::GetClickData(click));
    EXPECT_EQ(click.entity, target);
    EXPECT_EQ(click.uniqueID, 77);

    // The ray stops at the nearest entity even if it can't be clicked, so this one covers the
    // target behind it.
    Unit({0, 0, -5});  // in front, and not clickable
    Frame();
    Vector3 position;
    EXPECT_TRUE(MouseClickManager::RecordClickData(position));
    // Without a target the position is the end of the ray, which starts 0.3 before the camera and
    // is 405 long: -100 + 0.3 + 405 = 305.3.
    EXPECT_FLOAT_EQ(position.z, -100 + 0.3f + 405);
    EXPECT_TRUE(MouseClickManager::LastClickData(click));
    EXPECT_FALSE(click.ExistTarget());
    // A recorded click can be fetched once.
    EXPECT_FALSE(MouseClickManager::LastClickData(click));

    player.BeginFrame();
    player.Release(Engine::PointerButton::Left);
    // The frame of the release still counts as a click; the one after it doesn't.
    EXPECT_TRUE(MouseClickManager::GetClickData(click));
    player.BeginFrame();
    EXPECT_FALSE(MouseClickManager::GetClickData(click));
    // With the rocker on there is click data without any press, but still no position on the
    // screen.
    MouseClickManager::RockerOn();
    EXPECT_TRUE(MouseClickManager::GetClickData(click));
    EXPECT_FALSE(MouseClickManager::GetClickScreenPosition(position));
    // The switch is static and would stay on for later tests.
    MouseClickManager::RockerOff();
}

TEST_F(CollisionTest, ADraggedBodyFollowsThePointerWithinItsLimit) {
    const auto camera = Engine::SceneObject::Create("Camera");
    camera->SetLocalPosition({0, 0, -50});
    camera->AddComponent<Engine::CameraView>()->Size = 10;
    Engine::Input& player = Engine::Application::Player();
    const Engine::Vector2 middle = Engine::Vector2(Engine::Application::ScreenSize()) * 0.5f;
    const Entity body = Unit({0, 0, 0});
    World().Add(body, MousePickComponent{0});
    World().Add(body, PhysicsMass{});
    Frame();

    MouseSpringSystem spring;
    spring.PickOn(World(), middle);
    // The rest makes sense only if the body was picked, so the test stops here otherwise.
    ASSERT_EQ(spring.springData.entity, body);
    player.MovePointer(middle + Engine::Vector2(100, 0));
    spring.Update(World());
    const Vector3 pulled = World().Get<PhysicsVelocity>(body).Linear;
    EXPECT_GT(pulled.x, 0.5f);
    EXPECT_NEAR(pulled.y, 0, 1e-3f);
    player.MovePointer(middle + Engine::Vector2(1e6f, 0));
    spring.Update(World());
    // The pull of a pointer this far away is capped. An update keeps 0.95 of the velocity and adds
    // at most 5, so 2 would become 1.9 + 5 = 6.9.
    EXPECT_NEAR(World().Get<PhysicsVelocity>(body).Linear.x, pulled.x * 0.95f + 5, 1e-3f);
    World().Get<PhysicsMass>(body).InverseMass = 0;
    spring.Update(World());
    EXPECT_GT(World().Get<PhysicsVelocity>(body).Linear.x, 5);
}
