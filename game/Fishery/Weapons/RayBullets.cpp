/*
 * Drives weapons that strike along a line at once instead of flying. Update either hits the locked
 * target directly or casts a ray, and the outcome goes to Hitting or Missing, which the kinds fill
 * in. The visible length follows from m_CurrentLength: it is set first, then Reach draws it, as a
 * stretched effect or as a line. Listeners and timers started in OnBorrow hold a pointer to the
 * object, so they must be gone after OnRevert and OnDestroy.
 */
#include "game/Fishery/Weapons/RayBullets.h"

#include "engine/Core/Class.h"
#include "engine/Core/Time.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/Fishery/Fish/FishManager.h"
#include "game/Fishery/Weapons/BulletIdentifyManager.h"
#include "game/Fishery/Weapons/WeaponManager.h"
#include "game/World/Entities/EntityCommonManager.h"

namespace Varnok {

using Engine::Entity, Engine::Vector3;

ENGINE_REGISTER(BulletRayElement, WeaponBulletElement);
ENGINE_REGISTER(BulletLinearElement, BulletRayElement);
ENGINE_REGISTER(BulletBeamElement, BulletRayElement);
ENGINE_REGISTER(WeaponLaser, BulletLinearElement);
ENGINE_REGISTER(WeaponClusterLaser, BulletLinearElement);
ENGINE_REGISTER(WeaponBeam, BulletBeamElement);
ENGINE_REGISTER(WeaponLightning, BulletBeamElement);

void BulletRayElement::Update() {
    if (!IsRaycast()) return;
    if (!Locking()) return Raycast();
    const Entity target = m_Target.entity;
    // Also refreshes m_Target.position, which the hit below uses for all of its places.
    if (EntityCommonManager::QueryPosition(target, m_Target.position)) {
        Hit({target, m_Target.position, m_Target.position, m_Target.position});
        Hitting(target);
    } else {
        // The target is gone: this frame counts as a miss, and the next one casts a ray.
        m_Target.locking = false;
        Missing();
    }
}

void BulletRayElement::Raycast() {
    // On a hit the length comes from PrePiercing; only a miss needs MaxLength here.
    const Entity hit = HitAhead(m_Impact.distance);
    if (!hit.IsNull()) return Hitting(hit);
    MaxLength();
    Missing();
}
void BulletRayElement::MaxLength() {
    m_CurrentLength = m_Impact.distance;
    Reach(Object().Position() + Object().Forward() * m_CurrentLength);
}
void BulletRayElement::PrePiercing(const HitParameter& hit) {
    // Set before Reach, which reads it. A hit 30 units ahead gives a length of 30, while the end
    // passed on lies at 29.5, half a unit in front of the surface.
    m_CurrentLength = glm::distance(Object().Position(), hit.position);
    Reach(hit.position - Object().Forward() * 0.5f);
}
void BulletRayElement::RenderNode(bool on) const {
    if (m_RenderNode) m_RenderNode->SetActive(on);
}

// --- Stretched effects

void BulletLinearElement::Awake() {
    BulletRayElement::Awake();
    // Only the first node's scale is kept; Stretch uses its x and y for whichever node it
    // stretches.
    if (!m_Nodes.empty() && m_Nodes.front().linearFX) m_LocalScale = m_Nodes.front().linearFX->LocalScale();
}
void BulletLinearElement::OnBorrow() {
    BulletRayElement::OnBorrow();
    for (const LinearNode& node : m_Nodes) node.Off();
    RenderNode(true);
    ShowNode(0);
    MaxLength();
    // Added at each borrow and taken away in OnRevert, with the same pair of object and method.
    EventDispatcher::AddEventListener(FisheryEvents::ChangeLinear, {this, &BulletLinearElement::ChangeLinearNodeIndex});
}
void BulletLinearElement::OnRevert() {
    EventDispatcher::RemoveEventListener(FisheryEvents::ChangeLinear,
                                         {this, &BulletLinearElement::ChangeLinearNodeIndex});
    RenderNode(false);
    Stretch(m_LocalScale.z);
}
void BulletLinearElement::OnDestroy() {
    // A laser can be destroyed while it is in use, and its listener must not outlive it.
    OnRevert();
    BulletRayElement::OnDestroy();
}

void BulletLinearElement::ChangeLinearNodeIndex(SeatTag tag, int32_t index) {
    // The event reaches the lasers of all seats, so others are ignored. An unchanged index is left
    // alone, which saves switching the node off and on.
    if (tag == m_Tag && index != m_FxIndex) ShowNode(index);
}
void BulletLinearElement::ShowNode(int32_t index) {
    const auto node = [&](int32_t at) {
        // An index outside the list gives an empty node instead of reading past the end.
        return at >= 0 && at < static_cast<int32_t>(m_Nodes.size()) ? m_Nodes[static_cast<size_t>(at)] : LinearNode();
    };
    node(std::exchange(m_FxIndex, index)).Off();
    node(index).On();
}
void BulletLinearElement::Reach(Vector3 end) {
    // The length becomes the z scale itself, 30 units a scale of 30, which suits an effect that is
    // one unit long.
    Stretch(m_CurrentLength);
    if (m_LinearNode.impactFX) m_LinearNode.impactFX->SetPosition(end);
}
void BulletLinearElement::Stretch(float length) const {
    if (m_LinearNode.linearFX) m_LinearNode.linearFX->SetLocalScale({m_LocalScale.x, m_LocalScale.y, length});
}

void WeaponClusterLaser::Awake() {
    BulletLinearElement::Awake();
    m_AttackRegulator.SetPeriodPerSecond(m_AttackPeriod);
}

// Lasers that still hold a target keep it; the idle ones get new targets from around the impact
// point. Between two ticks of the regulator nothing happens, although the ray hits in each frame.
void WeaponClusterLaser::Hitting(Entity major) {
    if (!m_AttackRegulator.IsReady()) return;
    std::vector<EntityScaleTracker*> idle;
    Entities targets;
    for (const auto& laser : m_Lasers) {
        Entity target;
        if (!laser) continue;
        // A laser that isn't idle names its target here. Two lasers on one fish put it in the list
        // once.
        if (laser->IsIdle(m_AttackRadius, target))
            idle.push_back(laser.Get());
        else if (!std::ranges::count(targets, target))
            targets.push_back(target);
    }
    if (!idle.empty() && m_LinearNode.impactFX) {
        const Vector3 centre = m_LinearNode.impactFX->Position();
        const auto around = Engine::Collider::Sphere(m_AttackRadius);
        // The callback fills locals by reference and they are read right after, so the query has
        // to call it before it returns. Centre to centre is a sphere that stays in place.
        EntityCommonManager::ColliderCastMultiQueryByDesc(
            major, &around, centre, centre,
            [&](bool isHit, const std::vector<Engine::ContactHit>& hits) {
                if (!isHit) return;
                auto next = idle.begin();
                for (const Engine::ContactHit& hit : hits) {
                    if (next == idle.end()) break;
                    // Skips a fish that another laser already has, without using up the idle
                    // laser.
                    if (std::ranges::count(targets, hit.Entity)) continue;
                    targets.push_back(hit.Entity);
                    (*next++)->Track(hit.Entity);
                }
            },
            FishManager::FishDesc(), m_Viewport);
    }
    // Marks them on every tick, also when nothing is sent.
    AttackHits::Mark(targets);
    Ids ids;
    // The id is generated only after all conditions hold, so a tick that sends nothing uses up
    // none.
    if (NeedSend() && m_LasersUnitID > 0 && EntityCommonManager::QueryValidUniqueID(targets, ids))
        WeaponManager::SendHit({m_LasersUnitID, BulletIdentifyManager::GenerateBulletID(), ids});
}
void WeaponClusterLaser::Missing() {
    for (const auto& laser : m_Lasers)
        if (laser) laser->Hide();
}

// --- Lines

void BulletBeamElement::Awake() {
    BulletRayElement::Awake();
    if (!m_Renderer) m_Renderer = Object().GetComponent<Engine::LineRenderer>();
    // Another start for each beam, so that several don't scroll in step.
    m_InitUVOffset = RandomUtils::GetRandomFloat(0, 5);
    if (!m_Renderer) return;
    m_Renderer->Line.Points.resize(2);
    // A material of its own: scrolling and frames change it, and must not show on other beams.
    m_Look = Engine::Make<Engine::Material>("beam");
    // A line repeats its picture at each length that equals its width.
    m_Look->TextureScale.x = m_Renderer->Width * m_BeamScale * 0.1f;
    m_Renderer->Material = m_Look;
    if (!m_BeamFrames.empty()) m_Look->Set(Engine::Property::MainTex, Engine::Picture::Load(m_BeamFrames.front()));
}
void BulletBeamElement::Update() {
    static const Engine::PropertyId scroll = Engine::PropertyOf("_Scroll");
    // UVTime may be called only once in a frame, because WeaponBeam moves its clock on with each
    // call.
    if (m_UVAnim && m_Look) m_Look->Set(scroll, UVTime() * m_UVSpeed + m_InitUVOffset);
    BulletRayElement::Update();
}
float BulletBeamElement::UVTime() {
    return static_cast<float>(Engine::Time::Game());
}
void BulletBeamElement::OnBorrow() {
    BulletRayElement::OnBorrow();
    RenderNode(true);
    // One picture needs no steps, and a scrolling beam keeps its first frame.
    if (m_BeamFrames.size() < 2 || m_UVAnim) return;
    m_FrameIndex = 0;
    m_FrameTimerID = TimerManager::AddTimer(0, {this, &BulletBeamElement::FrameStep}, m_StepInterval, 0, true);
}
void BulletBeamElement::OnRevert() {
    RenderNode(false);
    FrameAnimOff();
}
void BulletBeamElement::OnDestroy() {
    FrameAnimOff();
    BulletRayElement::OnDestroy();
}
void BulletBeamElement::FrameAnimOff() {
    // The id is cleared as it is handed over, so a later call can't remove the old one again.
    // OnRevert and OnDestroy may both come here.
    TimerManager::RemoveTimer(std::exchange(m_FrameTimerID, 0));
}
void BulletBeamElement::FrameStep() {
    const auto count = static_cast<int32_t>(m_BeamFrames.size());
    const std::string& frame = m_BeamFrames[static_cast<size_t>(m_FrameIndex)];
    if (m_Look) m_Look->Set(Engine::Property::MainTex, Engine::Picture::Load(frame));
    // Chosen for the next step, after this one is shown: three frames run 0, 1, 2, 0. The timer
    // starts only with two or more, so count is never 0 here.
    m_FrameIndex = IsFrameRandomize() ? RandomUtils::GetRandomInt(0, count) : (m_FrameIndex + 1) % count;
}
void BulletBeamElement::Reach(Vector3 end) {
    // From the object itself along its z axis, so the points are local to the renderer.
    if (IsRefreshRenderer() && m_Renderer) m_Renderer->Line.Points = {{}, {0, 0, m_CurrentLength}};
    if (m_ImpactFX) m_ImpactFX->SetPosition(end);
}

void WeaponBeam::OnBorrow() {
    BulletBeamElement::OnBorrow();
    m_UVTime = 0;
    // Casts at once instead of waiting for Update.
    if (m_OneShot) Raycast();
}
float WeaponBeam::UVTime() {
    m_UVTime += Engine::Time::Delta();
    // Falls back to 0 rather than keeping the rest: steps of 0.4 give 0.4, 0.8, 0.
    if (m_UVTime > 1) m_UVTime = 0;
    return m_UVTime;
}

void WeaponLightning::OnBorrow() {
    BulletBeamElement::OnBorrow();
    if (m_Oscillate && m_OscillatePoints > 0)
        m_OscillateTimerID =
            TimerManager::AddTimer(0, {this, &WeaponLightning::Oscillate}, m_OscillateInterval, 0, true);
}
void WeaponLightning::OnRevert() {
    BulletBeamElement::OnRevert();
    TimerManager::RemoveTimer(std::exchange(m_OscillateTimerID, 0));
}
void WeaponLightning::OnDestroy() {
    // The base knows nothing of this second timer, so it has to be removed here as well as in
    // OnRevert.
    TimerManager::RemoveTimer(std::exchange(m_OscillateTimerID, 0));
    BulletBeamElement::OnDestroy();
}
void WeaponLightning::Oscillate() {
    if (!m_Renderer) return;
    // Longer bolts get more points: a length of 35 with m_OscillatePoints 1 gives 3, at z 0, 17.5
    // and 35. At least 2 keeps the division by count - 1 from being one by zero.
    const auto count =
        std::max(2, static_cast<int32_t>(m_CurrentLength * 0.1f * static_cast<float>(m_OscillatePoints)));
    auto& points = m_Renderer->Line.Points;
    points.assign(static_cast<size_t>(count), {});
    for (int32_t i = 1; i < count; ++i) {
        const float z = m_CurrentLength * static_cast<float>(i) / static_cast<float>(count - 1);
        // The last point gets no noise, and the first stays at the origin, so the bolt keeps its
        // ends and only the middle shakes.
        const auto noise = [&] { return i < count - 1 ? RandomUtils::GetRandomFloat(-m_Amplitude, m_Amplitude) : 0; };
        const float x = noise(), y = noise();
        points[static_cast<size_t>(i)] = {x, y, z};
    }
}

}  // namespace Varnok
