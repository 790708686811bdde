#pragma once

#include "game/Fishery/FisheryEvents.h"
#include "game/Fishery/Hits/AttackElement.h"
#include "game/Fishery/Hits/Flight.h"
#include "game/Fishery/Items/ItemBehaviors.h"
#include "game/World/Animation/AnimDataStorer.h"
#include "game/World/Collision/CollisionAssistors.h"

// An item in use is an effect of the default pool with one of these. It lives until the time that the server has named.
namespace Varnok {

class ItemElement : public AttackElement<CollisionAssistorElementBase> {
public:
    struct TargetParameter {
        int32_t uniqueID = -1;
        Engine::Entity entity;
        Engine::Vector3 position;
    };

    // Before it becomes active. Its behaviour begins.
    void Use(int32_t itemID, const ItemParameter& parameter);
    const ItemBehaviorParameter& StaticParameter() const { return m_ParameterStatic; }
    const ItemParameter& DynamicParameter() const { return m_ParameterDynamic; }
    void ForceRevert() { RevertImpl(); }
    virtual void ChangeFocus(Engine::Vector3 /*screenPosition*/) {}

    void Update() override;
    virtual void OnBorrow() {}
    virtual void OnRevert() {}

    TargetParameter m_Target;

protected:
    AttackKind Kind() const override;
    int32_t AttackID() const override { return m_ParameterStatic.itemID; }
    virtual void BehaviorBeginImpl() {}
    virtual void BehaviorEndImpl() {}
    bool IsUsed() const { return m_Behavior; }

    ItemParameter m_ParameterDynamic;

private:
    void BehaviorEnd();
    void RevertImpl();

    const ItemBehavior* m_Behavior = nullptr;  // while it is in use
    ItemBehaviorParameter m_ParameterStatic;
};

class ItemCollisionAssistor final : public CommonCollisionAssistor {
protected:
    HitSourceMode HitSource() const override { return HitSourceMode::Item; }
    void InitStorer(CommonCollisionStorer& storer) override;
};

// --- What the kinds are made of

// Aims at a point, which can follow the finger.
class ItemFocusElement : public ItemElement {
public:
    void ChangeFocus(Engine::Vector3 screenPosition) override;
    void OnBorrow() override;

    Engine::Ref<Engine::SceneObject> m_FocusNode;
    ENGINE_RECORD(ItemFocusElement, m_FocusNode)

protected:
    Engine::Vector3 FocusPosition() const { return m_FocusNode ? m_FocusNode->Position() : Engine::Vector3(); }

private:
    float m_FocusZ = 0;
};

// Flies straight on. With m_DelayRevert some of its sparks burn on after its time.
class ItemMoveElement : public ItemFocusElement, public FlightLook {
public:
    void Start() override { ChangeAssistorsRayParameter(); }
    void Update() override;
    void OnBorrow() override;
    void OnRevert() override;

    bool m_DelayRevert = false;
    float m_DelayTime = 0;  // seconds
    float m_RaycastAdvance = 1, m_Velocity = 100;
    ENGINE_RECORD_OF(ItemMoveElement, ItemFocusElement, m_DelayRevert, m_DelayTime, m_RaycastAdvance, m_Velocity,
                     m_RenderNode, m_DelayParticles, m_TrailRenderers)

protected:
    RayParameter GetRayParameter() const override { return {m_Velocity, m_RaycastAdvance}; }
    void BehaviorEndImpl() override { RenderNodeOff(); }
    virtual void UpdateBegin() {}
    virtual void Movement(float deltaTime);
    virtual void UpdateEnd() {}

private:
    bool m_Delay = false;
    float m_RevertTime = 0;  // when its time is over
};

class ItemAccelerationElement : public ItemMoveElement, public Acceleration {
public:
    void Awake() override;
    void OnBorrow() override;
    ENGINE_RECORD_OF(ItemAccelerationElement, ItemMoveElement, m_Acceleration, m_MinVelocity, m_MaxVelocity)

protected:
    void UpdateBegin() override;
};

// Sends out small elements, one after the other.
class ItemSpawnElement : public ItemFocusElement {
public:
    void Update() override;
    void OnBorrow() override;

    float m_SpawnPeriod = 0.5f;         // seconds
    float m_SpawnRange = 0;             // how far they scatter
    Engine::Vector2 m_VelocityRange{};  // zero: their own
    std::string m_SpawnTiny;            // an effect with an ItemTinyElement
    ENGINE_RECORD_OF(ItemSpawnElement, ItemFocusElement, m_SpawnPeriod, m_SpawnRange, m_VelocityRange, m_SpawnTiny)

protected:
    virtual Engine::Vector3 SpawnPosition() const;
    virtual Engine::Quaternion SpawnRotation() const { return {1, 0, 0, 0}; }

private:
    void SpawnTinyElement();
    TimeRegulator m_SpawnRegulator{true};
};

// Begins at a place of its own.
class ItemAppointLocationElement : public ItemElement {
public:
    void OnBorrow() override { Object().SetPosition(m_InitialPos); }

    Engine::Vector3 m_InitialPos;
    ENGINE_RECORD(ItemAppointLocationElement, m_InitialPos)
};

// Has an animation for its beginning and one for its end.
class ItemAnimElement : public ItemAppointLocationElement {
public:
    int32_t m_AnimBehaviorBegin = -1, m_AnimBehaviorEnd = -1;
    Engine::Ref<AnimDataStorer> m_AnimStorer;
    ENGINE_RECORD_OF(ItemAnimElement, ItemAppointLocationElement, m_AnimBehaviorBegin, m_AnimBehaviorEnd, m_AnimStorer)

protected:
    void BehaviorBeginImpl() override { AnimPlay(m_AnimBehaviorBegin); }
    void BehaviorEndImpl() override { AnimPlay(m_AnimBehaviorEnd); }

private:
    void AnimPlay(int32_t animID) const {
        if (m_AnimStorer) m_AnimStorer->AnimTrigger(animID);
    }
};

}  // namespace Varnok
