/*
 * Moves and shows an arc that bends to its target, flames that last while the pointer is pressed,
 * a blade that is dragged or hunts by itself, and a wave that grows and fades. Bullets come from a
 * pool and are used again, so the OnBorrow methods set the starting state anew. Only the blade
 * looks for hits here, and passes them to Hit of the base class. Flames and blade answer the
 * pointer only when they belong to the player himself.
 */
#include "game/Fishery/Weapons/TouchBullets.h"

#include "engine/Core/Class.h"
#include "engine/Core/Time.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/Fishery/Weapons/WeaponManager.h"
#include "game/World/Cameras/UIToucher.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/Identity.h"

namespace Varnok {

using Engine::Vector3;

ENGINE_REGISTER(WeaponCurvedBeam, WeaponBulletElement);
ENGINE_REGISTER(WeaponFlamethrower, WeaponBulletElement);
ENGINE_REGISTER(WeaponLineation, WeaponBulletElement);
ENGINE_REGISTER(WeaponPulsewave, WeaponBulletElement);

void WeaponCurvedBeam::Awake() {
    WeaponBulletElement::Awake();
    if (!m_Renderer) m_Renderer = Object().GetComponent<Engine::LineRenderer>();
    m_InitUVOffset = RandomUtils::GetRandomFloat(0, 5);
    if (!m_Renderer) return;
    // A copy of its own, so that the scale and the scrolling set here don't reach other lines with
    // the same material.
    m_Look = m_Renderer->Material ? m_Renderer->Material->Copy() : Engine::Make<Engine::Material>("beam");
    m_Look->TextureScale.x = m_Renderer->Width * m_BeamScale * 0.1f;
    m_Renderer->Material = m_Look;
}
void WeaponCurvedBeam::Update() {
    if (!m_Renderer || m_CurvePoints < 2 || !ExistTargetEntity()
        || !EntityCommonManager::QueryPosition(m_Target.entity, m_Target.position))
        return;
    static const Engine::PropertyId scroll = Engine::PropertyOf("_Scroll");
    m_Look->Set(scroll, static_cast<float>(Engine::Time::Game()) * m_UVSpeed + m_InitUVOffset);
    const Vector3 from = Object().Position(), up = Object().Up();
    auto& points = m_Renderer->Line.Points;
    points.clear();
    // With 3 points the parts are 0, 0.5 and 1 and their sines 0, 1 and 0: both ends stay in place
    // and the middle rises by m_CurveHeight. A single point would divide by zero, hence the check
    // above.
    for (int32_t i = 0; i < m_CurvePoints; ++i) {
        const float part = static_cast<float>(i) / static_cast<float>(m_CurvePoints - 1);
        const Vector3 place = from + (m_Target.position - from) * part;
        points.push_back(m_Renderer->Object().ToLocal(place + up * (std::sin(Engine::Pi * part) * m_CurveHeight)));
    }
}

void WeaponFlamethrower::OnBorrow() {
    WeaponBulletElement::OnBorrow();
    m_LightState = Light::Igniting;
    if (m_Light) m_Light->Colour.a = 0;
}
// Clearing the id together with the timer marks the flames as burning again, which Update relies
// on when a new press comes.
void WeaponFlamethrower::OnRevert() {
    TimerManager::RemoveTimer(std::exchange(m_RevertTimerID, 0));
}
void WeaponFlamethrower::OnDestroy() {
    OnRevert();
    WeaponBulletElement::OnDestroy();
}
void WeaponFlamethrower::Update() {
    if (m_RevertTimerID && IsSelf() && TouchManager::Press()) {  // pressed again before it has gone out
        OnRevert();
        for (const auto& flames : {m_SubParticle, Object().GetComponent<Engine::ParticleSystem>()})
            if (flames) flames->Play();
        m_LightState = Light::Igniting;
    }
    // The id is set while the flames go out, so a release starts the timer only once. ForceRevert
    // gives the bullet back after m_DelayTime unless a new press removes the timer first.
    if (IsSelf() && TouchManager::Up() && m_RevertTimerID == 0) {
        m_RevertTimerID = TimerManager::AddTimer(m_DelayTime, {this, &WeaponFlamethrower::ForceRevert});
        for (const auto& flames : {m_SubParticle, Object().GetComponent<Engine::ParticleSystem>()})
            if (flames) flames->Stop();
        if (m_Light) m_Light->Colour.a = 0.6f;
        m_LightState = Light::Dimming;
    }
    if (!m_Light || m_LightState == Light::Steady) return;
    const bool ignites = m_LightState == Light::Igniting;
    float& light = m_Light->Colour.a;
    // Both goals lie beyond the thresholds below, since a lerp only nears its goal. Dimming from
    // 0.6 with a frame of 0.02 seconds gives 0.6 - 0.7 * 0.2 = 0.46.
    light = std::max(0.0f, Engine::Lerp(light, ignites ? 0.7f : -0.1f, Engine::Time::Delta() * 10));
    if (ignites ? light >= 0.5f : light <= 0) m_LightState = Light::Steady;
}

void WeaponLineation::OnBorrow() {
    WeaponBulletElement::OnBorrow();
    InitScreenParameter(Object());
    m_AttackUpdate = true;
    m_Time = 0;
    RenderNodeOn();
    ClearTrails();
}
void WeaponLineation::RefreshBullet(int32_t verifyID, const TargetParameter& target) {
    WeaponBulletElement::RefreshBullet(verifyID, target);
    Rekindle();
}
// Pressed or shot again before its sparks have burnt down.
void WeaponLineation::Rekindle() {
    if (!std::exchange(m_AttackUpdate, true)) RenderNodeOn();
}
// There are two phases: while m_AttackUpdate is true it moves and strikes, and after the release
// it only waits for its sparks. m_Time starts over at the release, so m_DelayRevertTime counts
// from there. A new press returns to the first phase before the wait is checked, so the blade
// isn't given back in that frame.
void WeaponLineation::Update() {
    m_Time += Engine::Time::Delta();
    const bool isDragged = IsSelf() && TouchManager::Press();
    if (isDragged) Rekindle();
    if (!m_AttackUpdate) {
        if (!m_DelayRevert || m_Time >= m_DelayRevertTime) RevertImpl();
        return;
    }
    if (isDragged) CheckInputDrag(Object());
    if (const auto hit = isDragged ? Strike(WeaponManager::QueryDesc()) : Hunt()) Hit(*hit);
    if (!IsSelf() || !TouchManager::Up()) return;
    m_AttackUpdate = false;
    m_Time = 0;
    RenderNodeOff();
    if (m_DelayRevert) FadeOut(Object());
}

// Keeps its target as long as that is a fish, and otherwise takes the first one ahead. It moves in
// each frame, but a strike waits until it is due. Without a position it stays where it is and hits
// nothing.
std::optional<CollisionStorerBase::HitParameter> WeaponLineation::Hunt() {
    if (!ExistTargetEntity()) m_Target.entity = FirstAhead();
    if (!EntityCommonManager::QueryPosition(m_Target.entity, m_Target.position)) return {};
    MoveTo(Object(), m_Target.position);
    if (!IsStrikeDue()) return {};
    return HitParameter{m_Target.entity, m_Target.position, m_Target.position, m_Target.position};
}

// Past those that die, and those that are only to be looked at: these have no id. It looks from the muzzle, since the
// blade itself may be anywhere.
Engine::Entity WeaponLineation::FirstAhead() const {
    static const Engine::Query prey = WeaponManager::QueryDesc().All<UniqueIDComponent>();
    const Engine::SceneObject& muzzle = Object().Parent() ? *Object().Parent() : Object();
    Engine::Entity first;
    EntityCommonManager::RaycastMultiQueryByDesc(
        {muzzle.Position(), muzzle.Forward()}, m_Impact.distance,
        [&](bool, const std::vector<Engine::ContactHit>& hits) {
            // The smallest fraction of the ray belongs to the nearest contact.
            first = std::ranges::min_element(hits, {}, &Engine::ContactHit::Fraction)->Entity;
        },
        prey, true);
    return first;
}

void WeaponPulsewave::Awake() {
    WeaponBulletElement::Awake();
    if (!m_Renderer) m_Renderer = Object().GetComponent<Engine::SpriteRenderer>();
    if (m_Renderer) m_DefaultColor = m_Renderer->Colour;
}
void WeaponPulsewave::OnBorrow() {
    WeaponBulletElement::OnBorrow();
    Object().SetLocalScale({});
    m_FadeOutTime = Engine::Time::Real() + m_FadeOutInterval * 0.001;
    if (m_Renderer) m_Renderer->Colour = m_DefaultColor;
}
void WeaponPulsewave::Update() {
    if (m_Renderer && m_Renderer->Colour.a <= 0) return;
    const float deltaTime = Engine::Time::Delta();
    Object().SetLocalScale(Engine::Lerp(Object().LocalScale(), m_ScaleSize, deltaTime * m_ScaleSpeed));
    if (!m_Renderer || Engine::Time::Real() < m_FadeOutTime) return;
    // The alpha aims at -0.1 so that it gets to 0 and not merely near it. At 0 the check at the
    // top of Update ends the growing as well.
    m_Renderer->Colour = Engine::Lerp(m_Renderer->Colour, {0, 0, 0, -0.1f}, deltaTime * m_FadeOutSpeed);
    m_Renderer->Colour.a = std::max(m_Renderer->Colour.a, 0.0f);
}

}  // namespace Varnok
