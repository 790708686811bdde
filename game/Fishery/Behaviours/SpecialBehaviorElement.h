#pragma once

#include "game/Fishery/Behaviours/SpecialBehaviors.h"

// What a special behaviour places in the water: an effect of the default pool with one of these, and collision
// assistors below it.
namespace Varnok {

// It strikes at once. Other parts of its template end it.
class SpecialBehaviorElement : public AttackElement<CollisionAssistorElementBase> {
public:
    void Fill(const SpecialBehavior& special, const SpecialParameter& parameter);  // before it becomes active
    virtual void TriggerImpact() { BeginAssistors(); }

    virtual void OnBorrow();
    virtual void OnRevert() {}

protected:
    AttackKind Kind() const override;
    int32_t AttackID() const override { return m_Special.behaviorID; }
    void RefreshAssistors();  // they share its hits
    void RevertImpl();

    int32_t m_OwnerID = -1;
    SpecialBehavior m_Special;
    SpecialTargetData m_TargetData;
};
class ChaseBite final : public SpecialBehaviorElement {};

// It strikes when it is told to, and goes by itself.
class ManualImpact : public SpecialBehaviorElement {
public:
    void OnBorrow() override;
    void Update() override;

    float m_LiveTime = 5;  // seconds
    ENGINE_RECORD(ManualImpact, m_LiveTime)

protected:
    virtual void Ended() {}
    float m_Time = 0;

private:
    bool m_Lives = false;
};

// It strikes after a while.
class DelayBomb : public ManualImpact {
public:
    void OnBorrow() override;
    void Update() override;

    float m_DelayTime = 0;  // seconds
    ENGINE_RECORD_OF(DelayBomb, ManualImpact, m_DelayTime)

private:
    void Ended() override;
    bool m_Waits = false;
};

// Those who are hit are poisoned.
class HarmFog final : public DelayBomb {
    AttackKind Kind() const override;
};

// It hits only whom special behaviours are aimed at.
class FiltrationBomb : public DelayBomb {
public:
    void OnBorrow() override;
};

// They are devoured.
class DevourBomb final : public FiltrationBomb {
public:
    void SendHit(const Ids& uniqueIDs) override;
    using FiltrationBomb::SendHit;

    int32_t m_ClassifyID = -1;  // by whom
    ENGINE_RECORD_OF(DevourBomb, FiltrationBomb, m_ClassifyID)
};

// Fish around it fall in, and go their way again when it closes.
class BlackholeBomb final : public DelayBomb {
public:
    void HandleHitEntity(const Entities& entities) override;
    void OnRevert() override;

    float m_Radius = 8, m_Pull = 0.5f, m_MaxVelocity = 9;
    ENGINE_RECORD_OF(BlackholeBomb, DelayBomb, m_Radius, m_Pull, m_MaxVelocity)

private:
    Entities m_Falling;
};

}  // namespace Varnok
