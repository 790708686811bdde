/*
 * Works out speed, heading and look for things that fly. Acceleration::Begin has to run before
 * Accelerate, which relies on ordered bounds. TurnTowards picks the point to aim at and leaves the
 * turning to AlignTo, while IsNear only measures.
 */
#include "game/Fishery/Hits/Flight.h"

#include "engine/Core/Class.h"
#include "engine/Core/Time.h"
#include "game/Basics/Utilities/TrajectoryUtils.h"

namespace Varnok {

using Engine::Quaternion, Engine::SceneObject, Engine::Vector3;

ENGINE_REGISTER(FlightPicture, Engine::Component);

void FlightLook::Switch(bool on) const {
    if (m_RenderNode) m_RenderNode->SetActive(on);
}
void FlightLook::ClearTrails() const {
    for (const auto& trail : m_TrailRenderers)
        if (trail) trail->Clear();
}
void FlightLook::FadeOut(const SceneObject& object, bool continues) const {
    // Without particles that burn on, nothing is touched at all. Otherwise the listed ones are
    // spared the Clear, so that their sparks can end by themselves.
    if (m_DelayParticles.empty()) return;
    for (const auto& sparks : object.GetComponentsInChildren<Engine::ParticleSystem>(true)) {
        if (!continues) sparks->Stop();
        if (!std::ranges::count(m_DelayParticles, sparks)) sparks->Clear();
    }
}

void Acceleration::Begin(float velocity) {
    m_OriginVelocity = velocity;
    // Accelerate calls std::clamp, which is undefined when the lower bound is above the upper one.
    if (m_MinVelocity > m_MaxVelocity) std::swap(m_MinVelocity, m_MaxVelocity);
}
bool Acceleration::Accelerate(float& velocity) const {
    // At 490 with 600 a second and a frame of 0.02 s, the sum 502 is cut to 500; from then on this
    // test returns false.
    if (m_Acceleration == 0 || velocity <= m_MinVelocity || velocity >= m_MaxVelocity) return false;
    velocity = std::clamp(velocity + m_Acceleration * Engine::Time::Delta(), m_MinVelocity, m_MaxVelocity);
    return true;
}

bool Pursuit::IsNear(const SceneObject& object, Vector3 target) const {
    const Vector3 way = target - object.Position();
    // Compares squares and so needs no root: a value of 9 means 3 units.
    return glm::dot(way, way) <= m_DetonationDistance;
}
void Pursuit::TurnTowards(SceneObject& object, Vector3 target, float velocity) {
    if (m_MissileType == WeaponMissileType::Unguided) return;
    Vector3 aim = target;
    if (m_MissileType == WeaponMissileType::Predictive) {
        // The prediction needs the target's place from the call before, so that is overwritten
        // only afterwards.
        aim = TrajectoryUtils::CalculatePredict(object.Position(), target, m_TargetLastPos, velocity);
        m_TargetLastPos = target;
    }
    AlignTo(object, aim, m_AlignSpeed * Engine::Time::Delta());
}

void FlightPicture::LateUpdate() {
    const SceneObject* flying = Object().Parent();
    if (!flying) return;
    const Vector3 way = flying->Forward();
    Object().SetRotation(Engine::AngleAxis(std::atan2(way.y, way.x) * Engine::RadiansToDegrees, Engine::Axis::Forward));
}

void AlignTo(SceneObject& object, Vector3 point, float step) {
    const Quaternion from = object.Rotation(), look = Engine::LookRotation(point - object.Position());
    // A quaternion and its negative are the same rotation. Taking the one on the same side as
    // `from` makes the blend go the shorter way round.
    const Quaternion to = glm::dot(from, look) < 0 ? -look : look;
    const float t = Engine::Clamp01(step);
    object.SetRotation(Engine::Normalize(from * (1 - t) + to * t));
}

}  // namespace Varnok
