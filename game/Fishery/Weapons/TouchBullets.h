#pragma once

#include "engine/App/SpriteRenderer.h"
#include "game/Fishery/Hits/Flight.h"
#include "game/Fishery/Hits/PointerDrag.h"
#include "game/Fishery/Weapons/WeaponBulletElement.h"

// Bullets that neither fly nor look ahead. But for the lineation, they hit by assistors that look by themselves.
namespace Varnok {

// An arc from its place to the target.
class WeaponCurvedBeam final : public WeaponBulletElement {
public:
    void Awake() override;
    void Update() override;

    int32_t m_CurvePoints = 3;
    float m_CurveHeight = 1;
    float m_BeamScale = 1;  // pictures on 10 units of its length
    float m_UVSpeed = 0;    // pictures in a second
    Engine::Ref<Engine::LineRenderer> m_Renderer;
    ENGINE_RECORD_OF(WeaponCurvedBeam, WeaponBulletElement, m_CurvePoints, m_CurveHeight, m_BeamScale, m_UVSpeed,
                     m_Renderer)

private:
    float m_InitUVOffset = 0;
    Engine::Ref<Engine::Material> m_Look;
};

// Burns as long as the player presses.
class WeaponFlamethrower final : public WeaponBulletElement {
public:
    void Update() override;
    void OnBorrow() override;
    void OnRevert() override;
    void OnDestroy() override;

    uint32_t m_DelayTime = 1000;  // milliseconds that it needs to go out
    Engine::Ref<Engine::SpriteRenderer> m_Light;
    Engine::Ref<Engine::ParticleSystem> m_SubParticle;
    ENGINE_RECORD_OF(WeaponFlamethrower, WeaponBulletElement, m_DelayTime, m_Light, m_SubParticle)

private:
    enum class Light : int8_t { Dimming = -1, Steady, Igniting };
    Light m_LightState = Light::Igniting;
    uint32_t m_RevertTimerID = 0;  // while it goes out
};

// Goes where its player drags it, and strikes what lies under the pointer. Otherwise it goes to its target, or to the
// first fish ahead of the muzzle.
class WeaponLineation final : public WeaponBulletElement, public PointerDrag, public FlightLook {
public:
    WeaponLineation() : PointerDrag(false) {}
    void Update() override;
    void OnBorrow() override;
    void RefreshBullet(int32_t verifyID, const TargetParameter& target) override;

    bool m_DelayRevert = true;
    float m_DelayRevertTime = 1;  // seconds that its sparks burn on
    ENGINE_RECORD_OF(WeaponLineation, WeaponBulletElement, m_EnableTurn, m_EnableOffset, m_TurnSpeed, m_AttackPeriod,
                     m_DelayRevert, m_DelayRevertTime, m_RenderNode, m_DelayParticles, m_TrailRenderers)

private:
    std::optional<HitParameter> Hunt();
    Engine::Entity FirstAhead() const;
    void Rekindle();

    bool m_AttackUpdate = true;
    float m_Time = 0;
};

// Grows, and fades out.
class WeaponPulsewave final : public WeaponBulletElement {
public:
    void Awake() override;
    void Update() override;
    void OnBorrow() override;

    int32_t m_FadeOutInterval = 200;  // milliseconds before it begins to fade
    float m_FadeOutSpeed = 1, m_ScaleSpeed = 1;
    Engine::Vector3 m_ScaleSize{1, 1, 1};
    Engine::Ref<Engine::SpriteRenderer> m_Renderer;  // that of its object when empty
    ENGINE_RECORD_OF(WeaponPulsewave, WeaponBulletElement, m_FadeOutInterval, m_FadeOutSpeed, m_ScaleSpeed, m_ScaleSize,
                     m_Renderer)

private:
    double m_FadeOutTime = 0;
    Engine::Colour m_DefaultColor{1, 1, 1};
};

}  // namespace Varnok
