/*
 * Lets the pointer click bodies that have a PhysicsVelocity and drag them on a spring. Both
 * systems cast their ray through FindMovingBody: ClickOn writes down what it met, while PickOn
 * stores the body, the held point and its screen depth in springData. Update reads springData and
 * changes only the body's speed, not its place.
 */
#include "game/World/Collision/MouseSystems.h"

#include "engine/App/Application.h"
#include "engine/Core/Time.h"
#include "engine/Ecs/Transforms.h"
#include "engine/Input/Input.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/Collision/CollisionQueries.h"
#include "game/World/Collision/StatefulUtils.h"

namespace Varnok {
namespace {

using Engine::Vector2, Engine::Vector3;

ENGINE_REGISTER(MouseClickAuthoring, Authoring);
ENGINE_REGISTER(MousePickAuthoring, Authoring);
const Engine::Baker<MouseClickAuthoring> s_click([](const MouseClickAuthoring& from, Engine::World& world,
                                                    Engine::Entity to) {
    world.Add(to, MouseClickComponent{from.ignoreTrigger});
});
const Engine::Baker<MousePickAuthoring> s_pick([](const MousePickAuthoring& from, Engine::World& world,
                                                  Engine::Entity to) {
    world.Add(to, MousePickComponent{from.ignoreTrigger});
});

}  // namespace

Engine::ContactHit FindMovingBody(Vector3 from, Vector3 to, bool ignoreTrigger) {
    Engine::ContactHit nearest;
    // A miss is reported as this start value: no entity, at the far end. Fraction 1 is also the
    // bar to beat, so a hit exactly at the end doesn't count.
    nearest.Position = to;
    nearest.Fraction = 1;
    if (ignoreTrigger) return nearest;
    CollisionQueries::RaycastMultiQueryAndExist<PhysicsVelocity>(
        {from, to - from}, 1, [&](bool, const std::vector<Engine::ContactHit>& hits) {
            for (const Engine::ContactHit& hit : hits)
                if (!hit.Entity.IsNull() && hit.Fraction < nearest.Fraction) nearest = hit;
        });
    return nearest;
}

void MouseClickSystem::ClickOn(Engine::World& world, Vector2 clickPosition) {
    static const Engine::Query clickable = Engine::All<MouseClickComponent>().None<RemoveTag>();
    // Only the first entity with the component decides about triggers. If there is none, the
    // search still runs.
    const auto* first = world.Find<MouseClickComponent>(world.First(clickable));
    const auto ray = CameraManager::ClickRay(0, Vector3(clickPosition, 0));
    const Engine::ContactHit hit =
        FindMovingBody(ray.Origin, ray.Origin + ray.Direction * mc_MaxDistance, first && first->ignoreTrigger != 0);
    const auto type = hit.Entity.IsNull() ? MouseClickResultType::Miss : MouseClickResultType::Hit;
    clickResultDatas[0] = {0, type, hit.Entity, hit.Position};
}

void MouseSpringSystem::PickOn(Engine::World& world, Vector2 clickPosition) {
    static const Engine::Query pickable = Engine::All<MousePickComponent>().None<RemoveTag>();
    // Cleared first, so that a pick which fails below leaves dragging at 0 and Update idle.
    springData = {};
    const auto camera = CameraManager::MainCamera();
    const auto* first = world.Find<MousePickComponent>(world.First(pickable));
    if (!camera || !first) return;
    const auto ray = CameraManager::ClickRay(0, Vector3(clickPosition, 0));
    const Engine::ContactHit hit =
        FindMovingBody(ray.Origin, ray.Origin + ray.Direction * mc_MaxDistance, first->ignoreTrigger != 0);
    const auto* place = world.Find<Engine::LocalTransform>(hit.Entity);
    if (!place) return;
    // The depth lets Update turn a flat pointer position back into a place in the world. The
    // conjugate undoes the body's turn: a body at (2, 0, 0), turned by 90 degrees about z and hit
    // at (3, 1, 0), is held at (1, -1, 0).
    springData = {1, hit.Entity, camera->Current().WorldToScreen(hit.Position).z,
                  conjugate(place->Rotation) * (hit.Position - place->Position)};
}

void MouseSpringSystem::Update(Engine::World& world) {
    static const Engine::Query pickable = Engine::All<MousePickComponent>().None<RemoveTag>();
    const auto* place = world.Find<Engine::LocalTransform>(springData.entity);
    const auto* mass = world.Find<PhysicsMass>(springData.entity);
    auto* speed = world.Find<PhysicsVelocity>(springData.entity);
    const auto camera = CameraManager::MainCamera();
    if (springData.dragging == 0 || world.IsEmpty(pickable) || !place || !mass || !speed || !camera) return;
    // An inverse mass of 0 would also end up as a divisor in the limit below.
    if (mass->InverseMass == 0) return;

    constexpr float Damping = 0.95f, Stiffness = 0.1f, PointDamping = 0.5f, MaxAcceleration = 250;
    constexpr auto Step = static_cast<float>(Engine::Time::FixedStep);
    speed->Linear *= Damping;
    speed->Angular *= Damping;

    // The grip, as the world and as the body's own axes of turning see it.
    const Vector3 grip = place->Position + place->Rotation * springData.pointOnBody;
    const Vector3 arm = conjugate(mass->InertiaOrientation) * (springData.pointOnBody - mass->CentreOfMass);
    const glm::mat3 axes = glm::mat3_cast(place->Rotation * mass->InertiaOrientation);
    const Vector2 pointer = Engine::Application::Player().Pointer;
    const Vector3 wanted = camera->Current().ScreenToWorld(Vector3(pointer, springData.mouseDepth));
    const Vector3 gripSpeed = speed->Linear + axes * cross(speed->Angular, arm);
    // The spring asks for a speed that closes a tenth of the gap in one step, less half the grip's
    // present speed. If the step were 0.02, a gap of 2 with the grip at rest would ask for 10.
    const Vector3 change = (wanted - grip) * (Stiffness / Step) - gripSpeed * PointDamping;

    // How hard the body is to move at the grip.
    const Vector3 a = grip - (place->Position + place->Rotation * mass->CentreOfMass);
    // Multiplying by this matrix is the cross product with a; glm fills it column by column.
    const glm::mat3 skew(0, a.z, -a.y, -a.z, 0, a.x, a.y, -a.x, 0);
    glm::mat3 turning = axes;
    for (int i = 0; i < 3; ++i) turning[i] *= mass->InverseInertia[i];
    // Maps an impulse at the grip to the change of speed it causes there, by push and turn
    // together. The inverse then gives the impulse for the wanted change.
    const glm::mat3 ease = glm::mat3(mass->InverseMass) - skew * (turning * transpose(axes)) * skew;
    Vector3 impulse = inverse(ease) * change;
    // Caps the impulse so that the linear speed gains at most MaxAcceleration * Step, whatever the
    // mass. Its direction stays.
    const float limit = Step * MaxAcceleration / mass->InverseMass, size = length(impulse);
    if (size > limit) impulse *= limit / size;

    speed->Linear += impulse * mass->InverseMass;
    // The angular speed is held in the axes of inertia, so the impulse is turned into them first.
    speed->Angular += cross(arm, transpose(axes) * impulse) * mass->InverseInertia;
}

}  // namespace Varnok
