#pragma once

#include "game/World/Animation/AnimDataStorer.h"
#include "game/World/Units/IShootController.h"

namespace Varnok {

// A figure that a stick moves, and that can shoot in several ways, one at a time. The hero of a battle is no such: he
// is an entity.
class PlayerController final : public Engine::Component, public IShootController {
public:
    using Vector3 = Engine::Vector3;
    // The last one that woke up.
    static Engine::Ref<PlayerController> Instance() { return ms_Instance.Lock(); }

    // One step in this direction, at its speed.
    void Movement(Vector3 direction);
    // Without a step; x and y of the stick are sideways and ahead.
    void AnimMovement(Vector3 direction);
    float MoveSpeed() const { return m_MoveSpeed; }
    void ResetMoveSpeed() { m_MoveSpeed = 1; }
    void ZoomMoveSpeed(float multiplier) { m_MoveSpeed *= multiplier; }
    void ChangeMoveSpeed(float speed) { m_MoveSpeed = speed; }

    int32_t ParameterCount() const { return static_cast<int32_t>(m_Parameters.size()); }
    int32_t ParameterIndex() const { return m_ShootIndex; }
    bool IsValidIndex() const { return m_ShootIndex >= 0 && m_ShootIndex < ParameterCount(); }
    void ChangeParameter(int32_t index);  // nothing for one that there isn't

    bool IsOn() const override { return m_Enabled; }
    void On() override { m_Enabled = true; }
    void Off() override { m_Enabled = false; }
    int32_t Tag() const override { return -1; }
    bool IsSelf() const override { return true; }
    bool IsClone() const override { return false; }
    bool IsAutoValid() const override { return true; }
    bool FindPosition(Vector3& position) const override;
    Engine::Ref<Engine::SceneObject> FindTransform() const override { return &Object(); }
    bool FindSocketPos(int32_t index, Vector3& position) const override;  // always that of the first
    Engine::Ref<Engine::SceneObject> FindSocket(int32_t index) const override;
    void RotationSocket(Vector3 target, bool moment) override;
    float ShootSpeed() const override { return m_AttackSpeed; }
    void ResetShootSpeed() override { m_AttackSpeed = 1; }
    void ZoomShootSpeed(float multiplier) override { m_AttackSpeed *= multiplier; }
    void ChangeShootSpeed(float speed) override { m_AttackSpeed = speed; }
    void AnimReset() override;
    void AnimAutoPlay(int32_t animID) override;

    void AudioMuteOn();
    void AudioMuteOff();

    void Awake() override;
    void Update() override;
    void OnDestroy() override;

    float m_MoveSpeed = 1;                           // units in a second
    int32_t m_MoveAnimID = -1, m_AttackAnimID = -1;  // how fast it goes ahead, and sideways
    Engine::Ref<AnimDataStorer> m_AnimStorer;
    std::vector<Engine::Ref<Engine::SceneObject>> m_Sockets;
    std::vector<Engine::Ref<ShootState>> m_Parameters;
    ENGINE_RECORD(PlayerController, m_MoveSpeed, m_MoveAnimID, m_AttackAnimID, m_AnimStorer, m_Sockets, m_Parameters)

private:
    bool m_Enabled = true;
    int32_t m_ShootIndex = 0;
    float m_AttackSpeed = 1;
    static inline Engine::Weak<PlayerController> ms_Instance;
};

}  // namespace Varnok
