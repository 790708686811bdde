#pragma once

#include "engine/App/LineRenderer.h"
#include "engine/App/ParticleSystem.h"
#include "engine/Ecs/Entity.h"
#include "engine/Scene/SceneObject.h"
#include "game/Framework/Timers/AITimer.h"
#include "game/Framework/Triggers/TriggerBus.h"
#include "game/Rules/Motion/Flights.h"

// Pictures from the effect pool that belong to something in a battle. Who borrows one sets it up before it shows, and
// it goes back by itself:
//     pool->Borrow(203, [=](const auto& trail) {
//         trail->SetPosition(place);
//         trail->template GetComponent<FollowTargetEntity>()->InitReset(arrow, offset, 2000);
//     });

class PooledEffect : public Engine::Component {
public:
    virtual void OnBorrow() {}
    virtual void OnRevert() {}
    void OnDestroy() override;

protected:
    void Leave();              // back to the pool
    void ListenForWorldEnd();  // from the moment when it is set up
    virtual void OnWorldEnd() { Leave(); }

private:
    AI::TriggerRef mTrigger;
};

// Stays with an entity until that ends, becomes a ghost, or for a time.
class EntityFollower : public PooledEffect {
public:
    // Milliseconds; below 0 it goes when the target does.
    void InitReset(Engine::Entity target, Engine::Vector3 offset, int32_t revertDelay = -1);
    void SetOffset(Engine::Vector3 value) { offset = value; }

    void OnBorrow() override;
    void OnRevert() override;
    void Update() override;
    void OnDestroy() override;

    Engine::Entity entity;
    Engine::Vector3 offset{};

protected:
    virtual bool IsThere() const;
    virtual void Follow();
    void OnWorldEnd() override;

private:
    void RevertWhenGuardianGotGhosted(Engine::Entity ghost);
    Engine::Ref<AITIME::AITimer> mRevertTimer;
    int32_t mRevertDelay = -1;
};

class FollowTargetEntity final : public EntityFollower {};
// Only while it lives.
class TianmaFollowEntity final : public EntityFollower {
    bool IsThere() const override;
};
// Flies along a line for as long as its entity is there.
class FlyEntity final : public EntityFollower {
public:
    void Awake() override;
    void InitReset(Engine::Entity target, Engine::Vector3 offset, float speed, Engine::Vector3 dir,
                   int32_t revertDelay = -1);
    void OnBorrow() override;

    float speed = 0;
    Engine::Vector3 dir{};

private:
    void Follow() override;
};
// The golden car: looks where its entity looks.
class GoldenCarFollow final : public EntityFollower {
public:
    void Awake() override;
    std::vector<Engine::Ref<Engine::SceneObject>> flipTrans;
    std::vector<Engine::Ref<Engine::ParticleSystem>> flipParticleSystems;  // begin anew when it turns round
    ENGINE_RECORD(GoldenCarFollow, flipTrans, flipParticleSystems)

private:
    void Follow() override;
    bool m_flipped = false;
};

// In front of somebody, where the joystick points. EffectRevert ends it.
class JoyStickFollower : public PooledEffect {
public:
    void AddRequired(Engine::SceneObject& object) override;
    void Update() override;
    float radius = 0;
    ENGINE_RECORD(JoyStickFollower, radius)

protected:
    virtual Engine::Entity Target() const = 0;
    virtual float Depth() const = 0;
};
class FollowPlayerEntity final : public JoyStickFollower {
    Engine::Entity Target() const override;
    float Depth() const override { return -10; }
};
class FollowTargetEntityByJoyStick final : public JoyStickFollower {
public:
    void OnBorrow() override;
    void OnRevert() override;
    Engine::Entity targetEntity;

private:
    Engine::Entity Target() const override { return targetEntity; }
    float Depth() const override;
    void RevertWhenGuardianGotGhosted(Engine::Entity ghost);
};

// Circles a unit.
class CircleMoveEffect final : public PooledEffect {
public:
    void Init(const VK_Battle::VK2DMoveComponent& move, float revertTime);  // whole seconds count
    void OnRevert() override { AITIME::AITimer::Stop(mWaitRevertTimer); }
    void OnDisable() override { OnRevert(); }
    void Update() override;

private:
    VK_Battle::VK2DMoveComponent ss2DMoveComponent;
    Engine::Ref<AITIME::AITimer> mWaitRevertTimer;
};
