/*
 * Sends out balls that bounce off the edges of the view and off what they hit, until each has used
 * up its hits. OnBorrow leads to TriggerImpact, which aims some balls at special fish, turns the
 * rest at random and calls Show; from then on each ball moves in its own Update, while its
 * assistor reports contacts to Hit. Hide undoes Show, either after the last hit or when the whole
 * is given back.
 */
#include "game/Fishery/Behaviours/PopupPinball.h"

#include "engine/Core/Time.h"
#include "game/Basics/Text/StringConverter.h"
#include "game/Basics/Utilities/GeometryUtils.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/World/Cameras/CameraCenterLocator.h"
#include "game/World/Entities/EntityCommonManager.h"

namespace Varnok {

using Engine::Vector2, Engine::Vector3;

ENGINE_REGISTER(BallElement, Engine::Component);
ENGINE_REGISTER(PopupPinball, SpecialBehaviorElement);

// --- A ball

void BallElement::Awake() {
    // Hide puts the ball back here, so that the next use starts from the same place.
    m_OriginalPos = Object().LocalPosition();
    m_Assistor = Object().GetComponent<SpecialCollisionAssistor>();
}

void BallElement::Show() {
    m_CurrentPopup = 0;
    RandomVelocity();
    if (!m_Assistor) return;
    m_Assistor->AddCallback({this, &BallElement::Hit});
    m_Assistor->Begin();
}
void BallElement::Hide() {
    if (m_Assistor) {
        m_Assistor->End();
        m_Assistor->RemoveCallback({this, &BallElement::Hit});
    }
    Object().SetActive(false);
    Object().SetLocalPosition(m_OriginalPos);
}

void BallElement::LookAt(Vector3 position) {
    Object().SetForward(position - Object().Position());
}
void BallElement::RandomRotate() {
    Object().SetForward(Engine::SharedRandom().OnUnitSphere());
}
void BallElement::RandomVelocity() {
    m_Velocity = RandomUtils::GetRandomFloat(velocity);
    // In ray mode the assistor works with the speed, so it must be told of every new one.
    if (m_Assistor && m_Assistor->IsRayQueryMode())
        m_Assistor->RefreshRayParameter(m_Velocity, RandomUtils::GetRandomFloat(advance));
}

void BallElement::Update() {
    // Hit only counts; the ball is hidden here, in the next Update, so its callback is not removed
    // while the assistor is still calling it.
    if (m_CurrentPopup >= popupCount) return Hide();
    const auto pinball = Object().GetComponentInParent<PopupPinball>();
    const Vector2 depth = pinball ? pinball->m_BoundaryZ : Vector2();
    Vector3 way = Object().Forward();
    // Equal bounds mean a flat game. Normalizing after z is dropped keeps the full speed: (0.6, 0,
    // 0.8) becomes (1, 0, 0).
    if (depth.x == depth.y) way = Engine::Normalize(Vector3(Vector2(way), 0));
    Object().SetPosition(Object().Position() + way * (m_Velocity * Engine::Time::Delta()));

    const Vector3 here = Object().Position();
    const Engine::Vector4 seen = CameraCenterLocator::LocateBoundary(here, 0, 0);
    const Vector2 edges[] = {{seen.x, seen.y}, {seen.z, seen.w}, depth};
    // Sets the sign instead of flipping it: with inwards at -1, both 0.6 and -0.6 become -0.6. A
    // ball that is still outside in the next frame therefore does not turn back out.
    for (int axis = 0; axis < 3; ++axis)
        if (const int inwards = GeometryUtils::BoundaryBounce(0, here[axis], edges[axis]))
            way[axis] = std::abs(way[axis]) * static_cast<float>(inwards);
    Object().SetForward(way);
}

// Needs at least one hit and uses only the first. The normal is made unit length because
// glm::reflect expects that.
void BallElement::Hit(const CollisionStorerBase::Hits& hits) {
    ++m_CurrentPopup;
    RandomVelocity();
    Object().SetForward(glm::reflect(Object().Forward(), Engine::Normalize(hits.front().normal)));
}

// --- All of them

void PopupPinball::OnBorrow() {
    // Hide left the balls inactive, so they are woken before TriggerImpact. With an empty extra
    // they stay off, and TriggerImpact returns at once.
    for (const auto& ball : m_Elements) ball->Object().SetActive(!m_Special.extra.empty());
    ManualImpact::OnBorrow();
    TriggerImpact();
}
void PopupPinball::OnRevert() {
    for (const auto& ball : m_Elements) ball->Hide();
}

// Extra lists the IDs of the balls that aim. Targets are dealt in turn: three aiming balls and two
// targets get 0, 1, 0. The test for empty targets also guards the remainder by zero.
void PopupPinball::TriggerImpact() {
    if (m_Special.extra.empty()) return;
    const std::vector<int32_t> aiming = StringConverter::ParseListAny<int32_t>(m_Special.extra, ',');
    const std::vector<Vector3> targets = FindTargets();
    size_t next = 0;
    for (const auto& ball : m_Elements) {
        if (!m_RandomRotate && !targets.empty() && std::ranges::count(aiming, ball->ballID))
            ball->LookAt(targets[next++ % targets.size()]);
        else
            ball->RandomRotate();
        ball->Show();
    }
}

// The callback fills a local vector by reference, so this relies on the cast calling it before it
// returns.
std::vector<Vector3> PopupPinball::FindTargets() const {
    std::vector<Vector3> targets;
    const Vector3 here = Object().Position();
    const Engine::Collider around = Engine::Collider::Sphere(m_FindRadius);
    EntityCommonManager::ColliderCastMultiQueryByDesc(
        &around, here, here,
        [&](bool hit, const std::vector<Engine::ContactHit>& found) {
            for (const Engine::ContactHit& each : found)
                if (hit) targets.push_back(each.Position);
        },
        SpecialBehaviorSet::QueryDesc());
    return targets;
}

}  // namespace Varnok
