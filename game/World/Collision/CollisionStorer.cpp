/*
 * Looks for what a scene object touches, when Collision is called, and tells the listeners. In
 * single mode a waiting priority hit goes out at once, without a query. Otherwise a ray or a
 * collider that stays in place goes through the queries, and Deliver turns the engine's hits into
 * HitParameters, with the priority hit before them. Telling comes last on each path, and no member
 * may be used after it, because a listener may end the object.
 */
#include "game/World/Collision/CollisionStorer.h"

#include "engine/Core/Class.h"
#include "engine/Core/Time.h"
#include "game/Basics/Settings/SystemSwitch.h"
#include "game/Basics/Utilities/MeshUtils.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/World/Entities/EntityCommonManager.h"

namespace Varnok {

using Engine::Collider, Engine::ContactHit, Engine::Vector3;

ENGINE_REGISTER(CommonCollisionStorer, Engine::Component);

bool CommonCollisionStorer::DebugParameter::IsValid() const {
    return !ignore && time != 0 && scale > 0 && SystemSwitch::IsProgramMode();
}

void CommonCollisionStorer::SetParameter(const CollisionParameter& parameter) {
    if (m_Mode == CollisionMode::Cube) m_Parameter.cubeSize = parameter.cubeSize;
    if (m_Mode == CollisionMode::Sphere) m_Parameter.sphereRadius = parameter.sphereRadius;
    if (m_Mode != CollisionMode::Ray) return;
    m_Parameter.rayVelocity = parameter.rayVelocity;
    m_Parameter.rayAdvance = parameter.rayAdvance;
}
void CommonCollisionStorer::SetRayParameter(float velocity, float advance) {
    // Written as a negation so that NaN, which is not above 0, is refused too.
    if (!(velocity > 0 && advance > 0)) return;
    m_Parameter.rayVelocity = velocity;
    m_Parameter.rayAdvance = advance;
}

void CommonCollisionStorer::Collision() {
    // With no listener nothing is looked for, and a priority hit keeps waiting.
    if (m_QueryLimit < 1 || m_Hit.IsEmpty() || m_Mode == CollisionMode::None) return;
    if (m_Debug.IsValid()) ShowShape();
    if (m_Single && ExistPriorityHit())
        Tell({std::exchange(m_Priority, {})});
    else if (m_Mode == CollisionMode::Ray)
        CastRay();
    else if (m_Mode != CollisionMode::Frustum)
        CastCollider();
}

Vector3 CommonCollisionStorer::LocateCollisionPos() const {
    const Vector3 here = Object().Position();
    // At a velocity of 100 and a frame of 0.02 s this is 2 units ahead.
    return m_Advance ? here + Object().Forward() * (Engine::Time::Delta() * m_Parameter.rayVelocity) : here;
}

void CommonCollisionStorer::CastRay() {
    if (!(m_Parameter.rayVelocity > 0 && m_Parameter.rayAdvance > 0)) return;
    const Engine::Camera::Ray ray{Object().Position(), Object().Forward()};
    // At a velocity of 100, an advance of 1.5 and a frame of 0.02 s the ray is 3 long.
    const float distance = Engine::Time::Delta() * m_Parameter.rayVelocity * m_Parameter.rayAdvance;
    if (m_Single) {
        const ContactHit hit = EntityCommonManager::RaycastSingleQueryByDesc(ray, distance, m_QueryDesc);
        return Deliver({&hit, hit.Entity.IsNull() ? 0u : 1u});
    }
    EntityCommonManager::RaycastMultiQueryByDesc(
        ray, distance,
        [this](bool hit, const std::vector<ContactHit>& all) {
            // Even an empty list is passed on, as a priority hit may be waiting to go out.
            if (!hit) return Deliver({});
            // With 12 hits and a limit of 5, five indexes are drawn; with 3 hits the limit drops
            // to 3. If the draw fails, the first ones go out as they came.
            const auto count = static_cast<int32_t>(all.size()), limit = std::min(m_QueryLimit, count);
            std::vector<int32_t> chosen;
            if (!RandomUtils::GetRandomIndexes(limit, count, chosen))
                return Deliver({all.data(), static_cast<size_t>(limit)});
            std::vector<ContactHit> some;
            for (const int32_t index : chosen) some.push_back(all[static_cast<size_t>(index)]);
            Deliver(some);
        },
        m_QueryDesc);
}

void CommonCollisionStorer::CastCollider() {
    const auto& [velocity, advance, radius, size, centre] = m_Parameter;
    const bool isSphere = m_Mode == CollisionMode::Sphere;
    if (isSphere ? !(radius > 0) : IsSamePlace(size, {})) return;
    const Collider collider = isSphere ? Collider::Sphere(radius, centre) : Collider::Box(size, centre);
    const Vector3 place = LocateCollisionPos();
    if (m_Single) {
        const ContactHit hit = EntityCommonManager::ColliderCastSingleQueryByDesc(&collider, place, place, m_QueryDesc);
        return Deliver({&hit, hit.Entity.IsNull() ? 0u : 1u});
    }
    EntityCommonManager::ColliderCastMultiQueryByDesc(
        &collider, place, place, m_QueryLimit,
        [this](bool hit, const std::vector<ContactHit>& hits) {
            Deliver(hit ? std::span(hits) : std::span<const ContactHit>());
        },
        m_QueryDesc);
}

void CommonCollisionStorer::Deliver(std::span<const ContactHit> found) {
    Hits hits;
    const bool hasPriority = ExistPriorityHit();
    // Cleared before anybody is told, so that a listener can already set the next one.
    if (hasPriority) hits.push_back(std::exchange(m_Priority, {}));
    for (const ContactHit& hit : found) {
        const HitParameter one{hit.Entity, hit.Position, hit.Position + hit.Normal * m_FxOffset, hit.Normal};
        // The query may have found the priority hit as well. It then takes the measured place and
        // stays first, so that its entity isn't listed twice. If it wasn't found, a limit of 5 can
        // give 6 hits.
        if (hasPriority && one.entity == hits.front().entity)
            hits.front() = one;
        else
            hits.push_back(one);
    }
    if (!hits.empty()) Tell(hits);
}

// A hit may end its own object.
void CommonCollisionStorer::Tell(const Hits& hits) const {
    const Engine::Ref<const CommonCollisionStorer> self(this);
    m_Hit.FireWhile([&] { return static_cast<bool>(self); }, hits);
}

void CommonCollisionStorer::ShowShape() const {
    const Vector3 centre = LocateCollisionPos() + m_Parameter.colliderCenter;
    constexpr float Alpha = 60;
    // The mesh is sized by diameter: a radius of 1 at a scale of 1.1 gives 2.2.
    if (m_Mode == CollisionMode::Sphere && m_Parameter.sphereRadius > 0)
        MeshUtils::CreateDelayMesh(MeshUtils::Sphere, centre, Vector3(2 * m_Parameter.sphereRadius * m_Debug.scale),
                                   m_Debug.time, Alpha);
    if (m_Mode == CollisionMode::Cube)
        MeshUtils::CreateDelayMesh(MeshUtils::Cube, centre, m_Parameter.cubeSize * m_Debug.scale, m_Debug.time, Alpha);
}

}  // namespace Varnok
