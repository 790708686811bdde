#pragma once

#include "game/Fishery/Weapons/WeaponParameters.h"
#include "game/World/Animation/AnimDataStorer.h"

namespace Varnok {

// Turns the two parts of a weapon to where it aims: one up and down, the other, on which it stands, sideways. Angles
// are in degrees.
class WeaponTurret final : public Engine::Component {
public:
    void SetTarget(Engine::Vector3 target) { m_TargetPos = target; }
    Engine::Vector3 GetTargetPos() const { return m_TargetPos; }
    void SetMomentTarget(Engine::Vector3 target);  // turns at once
    void AutoTurnOn() { m_AutoTurn = true; }
    void AutoTurnOff() { m_AutoTurn = false; }

    void Start() override;
    void OnEnable() override { m_AutoTurn = true; }
    void Update() override;

    bool m_VerticalTurn = true, m_HorizontalTurn = true;
    float m_VerticalSpeed = 2, m_HorizontalSpeed = 2;
    Engine::Ref<Engine::SceneObject> m_VerticalMount, m_HorizontalMount;
    // The first one is for sideways, the second one for up and down.
    Engine::Vector2 m_VerticalLimit{-60, 60}, m_HorizontalLimit{-60, 60};
    ENGINE_RECORD(WeaponTurret, m_VerticalTurn, m_HorizontalTurn, m_VerticalSpeed, m_HorizontalSpeed, m_VerticalMount,
                  m_HorizontalMount, m_VerticalLimit, m_HorizontalLimit)

private:
    void TurnImpl(bool smooth);
    void TurnPart(Engine::SceneObject& part, float speed, bool smooth) const;
    bool IsFullAccess() const { return m_VerticalLimit.y - m_VerticalLimit.x >= 359.9f; }

    bool m_AutoTurn = true;
    Engine::Vector3 m_TargetPos;
};

// A weapon at a seat, or a clone of it: joins the WeaponManager, and shoots when the player presses or when it may by
// itself.
class WeaponController final : public Engine::Component, public IShootController {
public:
    using WeaponState = PlayerPersonalData::WeaponState;

    // Says whose it is, once, after it was made.
    void Signature(SeatTag tag, bool initAnim, bool clone);

    bool IsOn() const override { return m_Enabled; }
    void On() override { m_Enabled = true; }
    void Off() override;
    int32_t Tag() const override;
    bool IsSelf() const override { return m_Tag.IsSelf(); }
    bool IsClone() const override { return m_Clone; }
    bool IsValid() const;  // the player moves it
    bool IsAutoValid() const override { return !WeaponStateManager::IsPause() && IsValid(); }
    bool IsAudioMute() const { return !IsSelf() || m_Clone; }
    bool FindPosition(Engine::Vector3& position) const override;
    Engine::Ref<Engine::SceneObject> FindTransform() const override { return &Object(); }
    bool FindSocketPos(int32_t index, Engine::Vector3& position) const override;
    Engine::Ref<Engine::SceneObject> FindSocket(int32_t index) const override;
    void RotationSocket(Engine::Vector3 target, bool moment) override;
    float ShootSpeed() const override { return m_Speed; }
    void ResetShootSpeed() override;
    void ZoomShootSpeed(float multiplier) override;
    void ChangeShootSpeed(float speed) override;
    void AnimReset() override;
    void AnimAutoPlay(int32_t animID) override;
    Engine::Ref<WeaponTurret> GetTurret() const { return m_Turret; }

    void ImmediateOffBehavior();
    void SyncAttackUnit(const std::vector<AttackUnitElement>& units);

    void Awake() override;
    void Update() override;
    void OnDestroy() override;

    int32_t m_WeaponID = -1, m_StartAnimID = -1;
    float m_StartAnimTime = 0.5f;  // seconds that it is off meanwhile
    std::vector<Engine::Ref<Engine::SceneObject>> m_TurretSocket;
    Engine::Ref<WeaponTurret> m_Turret;
    Engine::Ref<AnimDataStorer> m_AnimStorer;
    Engine::Ref<WeaponParameters> m_Parameters;
    std::vector<EffectPool::LoadParameter> m_Effects;  // loaded with it
    ENGINE_RECORD(WeaponController, m_WeaponID, m_StartAnimID, m_StartAnimTime, m_TurretSocket, m_Turret, m_AnimStorer,
                  m_Parameters, m_Effects)

private:
    void OffImpl();
    void OnBehaviorImpl();
    void OffBehavior(bool immediate);
    void ManualOn();
    void ManualOff();
    void WeaponStateChange(int32_t player, WeaponState state, bool on);
    void UpdateManual();
    void AimAtClick();

    bool m_Enabled = true, m_Clone = false;
    bool m_Switch = false;      // a press that hasn't started an attack yet
    bool m_IsFireHeld = false;  // the button, while another finger may aim on the water
    SeatTag m_Tag;
    uint32_t m_StartID = 0;
    float m_Speed = 1;
};

}  // namespace Varnok
