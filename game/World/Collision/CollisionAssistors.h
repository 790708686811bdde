#pragma once

#include "game/Basics/Timers/TimeRegulator.h"
#include "game/World/Collision/AssistorOwners.h"
#include "game/World/Collision/HitSource.h"

// What a hit means. An assistor stands beside a storer and belongs to an owner. From Begin to End it attacks: it lets
// the storer look, shows the effects of all hits, tells its owner, and reports those that count.
//
//     <Object name="Bomb" BombElement="" >
//         <Object CommonCollisionStorer.m_Mode="Sphere" SpecialCollisionAssistor.m_Owner=".." />
//     </Object>
//
// Kinds differ in what counts, and in what their storer looks for (InitStorer). Main thread only.
namespace Varnok {

class CollisionAssistorBase : public Engine::Component {
public:
    using Entities = ICollisionAssistorElement::Entities;
    using HitParameter = CollisionStorerBase::HitParameter;
    using Hits = CollisionStorerBase::Hits;
    using HitCallback = CollisionStorerBase::HitCallback;
    using ImpactParameter = CollisionStorerBase::ImpactParameter;

    void Awake() override;
    void OnDestroy() override;

    int32_t AssistorID() const { return m_AssistorID; }
    void AddCallback(const HitCallback& callback) const;
    void RemoveCallback(const HitCallback& callback) const;
    void ResetPriorityHit() const;
    void SetPriorityHit(const HitParameter& priority) const;
    bool IsRayQueryMode() const { return m_Collision && m_Collision->IsRayMode(); }
    void RefreshRayParameter(float velocity, float advance) const;
    void RefreshQueryLimit() const { SetQueryLimit(QueryLimit()); }
    void SetQueryLimit(int32_t limit) const;  // at least 1
    void SetQueryParameter(const CollisionStorerBase::CollisionParameter& parameter) const;
    void SetQueryDesc(const Engine::Query& queryDesc) const;
    void SetSendDesc(const Engine::Query& sendDesc) { m_SendDesc = sendDesc; }
    void SetImpactParameter(const ImpactParameter& parameter);
    virtual void SetExtra(const CollisionStorerBase::ExtraParameter&) {}
    CollisionStorerBase::CollisionParameter GetQueryParameter() const;  // all zeros without a storer

    // A hit that nobody had to look for.
    void HittingEntity(Engine::Entity entity);
    virtual void Begin() { ImpactImpl(); }
    virtual void End();

    // From the pool that lends the object.
    virtual void OnBorrow() {}
    void OnRevert() { End(); }

    int32_t m_AssistorID = 0;
    Engine::Ref<ICollisionAssistorElement> m_Owner;
    Engine::Ref<CommonCollisionStorer> m_Collision;  // that of the same object when empty
    std::string m_ImpactEffect, m_HitEffect;         // once for all hits, and one for each
    ImpactParameter m_Parameter;
    ENGINE_RECORD(CollisionAssistorBase, m_AssistorID, m_Owner, m_Collision, m_ImpactEffect, m_HitEffect, m_Parameter)

protected:
    virtual HitSourceMode HitSource() const { return HitSourceMode::None; }  // None: the screen isn't told
    virtual void InitStorer(CommonCollisionStorer& /*storer*/) {}
    virtual int32_t QueryLimit() const { return m_Parameter.hitLimit; }
    virtual bool IsAudioMute() const { return !m_Owner || m_Owner->IsAudioMute(); }

    virtual void HandleHitEffect(const Hits& hits);
    virtual void HandleHitEntity(const Entities& entities);
    // Only hits that satisfy the send description, while the attack has any left.
    virtual bool IsValidImpactCount() const { return true; }
    virtual int32_t ResidualImpactCount() const { return 1; }
    virtual void CostImpactCount(int32_t /*count*/) {}
    virtual void ResetImpactCount() {}
    virtual void SendSingleHit(Engine::Entity entity) { SendMultiHit({entity}); }
    virtual void SendMultiHit(const Entities& entities);

    void ImpactImpl();  // looks once
    void PlayImpactEffect(Engine::Vector3 position) const;

private:
    void OnHit(const Hits& hits) { Handle(hits, m_Collision && m_Collision->IsSingleMode()); }
    void Handle(const Hits& hits, bool single);
    void HandleTriggerUIHit(const Hits& hits, bool single) const;
    void Report(const Hits& hits, bool single);

    Engine::Query m_SendDesc = Engine::Any<FishTag>();
};

// So many valid hits in an attack, and several looks, so many milliseconds apart.
class CommonCollisionAssistor : public CollisionAssistorBase {
public:
    void OnDestroy() override;
    // Looks now when impactCount is 1, otherwise impactCount - 1 times, for the first time in the next frame.
    void Begin() override;
    void End() override;

protected:
    bool IsValidImpactCount() const override { return m_CurrentCount < m_Parameter.maxValid; }
    int32_t ResidualImpactCount() const override {
        return std::min(m_Parameter.maxValid - m_CurrentCount, m_Parameter.validLimit);
    }
    void CostImpactCount(int32_t count) override { m_CurrentCount += count * m_Parameter.onceValid; }
    void ResetImpactCount() override { m_CurrentCount = 0; }

private:
    int32_t m_CurrentCount = 0;
    uint32_t m_TimerID = 0;
};

// Looks again and again until the attack ends.
class TinyCollisionAssistor : public CommonCollisionAssistor {
public:
    void Awake() override;
    void Update() override;
    void Begin() override { m_Enable = true; }
    void End() override;

    bool m_Enable = false;
    float m_Period = 0.5f;  // in seconds of real time; 0 is each frame, and less is never
    ENGINE_RECORD_OF(TinyCollisionAssistor, CollisionAssistorBase, m_Enable, m_Period)

protected:
    void InitStorer(CommonCollisionStorer&) override { RefreshQueryLimit(); }

private:
    TimeRegulator m_Regulator{true};
};

// Reports all targets of an attack together, each of them once: when there are enough, or at the end.
class CacheCollisionAssistor : public CollisionAssistorBase {
public:
    void OnDestroy() override;
    void End() override;
    void OnBorrow() override { Clear(); }

protected:
    virtual void AddCacheHit(int32_t /*uniqueID*/) {}
    // The ids in their order, and as often as each counts.
    virtual void SendCacheHit(const std::vector<int32_t>& caches, const std::vector<int32_t>& uniqueIDs);

    bool IsValidImpactCount() const override { return !m_Sended; }
    int32_t ResidualImpactCount() const override { return m_Parameter.validLimit; }
    void SendMultiHit(const Entities& entities) override;

private:
    void Clear();
    void SendCaches();

    bool m_Sended = false;
    int32_t m_CurrentCount = 0;
    std::vector<int32_t> m_Caches;
};

// Reports the fish whose values fit into what is expected, the greatest first.
class ExpectCollisionAssistor : public CollisionAssistorBase {
public:
    void SetExtra(const CollisionStorerBase::ExtraParameter& parameter) override { m_Expect = parameter; }

protected:
    int32_t QueryLimit() const override { return m_Parameter.maxValid; }
    int32_t ResidualImpactCount() const override { return m_Parameter.maxValid; }
    void SendSingleHit(Engine::Entity entity) override;
    void SendMultiHit(const Entities& entities) override;
    // The most that one of several may be worth.
    virtual int32_t CalculateExpect(int32_t expect) const;

private:
    CollisionStorerBase::ExtraParameter m_Expect;
};

class AssignCollisionAssistor : public ExpectCollisionAssistor {
protected:
    int32_t CalculateExpect(int32_t expect) const override { return expect; }
};

// --- Those of the fishery mode's attacks

class SpecialCollisionAssistor final : public CommonCollisionAssistor {
public:
    bool IsSingle() const override { return true; }

protected:
    HitSourceMode HitSource() const override { return HitSourceMode::Special; }
    bool IsAudioMute() const override { return false; }
    void InitStorer(CommonCollisionStorer& storer) override;
};

class BossCollisionAssistor final : public ExpectCollisionAssistor {
public:
    bool IsSingle() const override { return true; }

protected:
    HitSourceMode HitSource() const override { return HitSourceMode::Boss; }
    bool IsAudioMute() const override { return false; }
    void InitStorer(CommonCollisionStorer& storer) override;
};

class BiteCollisionAssistor final : public AssignCollisionAssistor {
public:
    bool IsSingle() const override { return true; }

protected:
    bool IsAudioMute() const override { return false; }
    void InitStorer(CommonCollisionStorer& storer) override;
};

}  // namespace Varnok
