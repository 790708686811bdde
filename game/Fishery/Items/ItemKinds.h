#pragma once

#include "game/Fishery/Hits/PointerDrag.h"
#include "game/Fishery/Hits/ThunderBall.h"
#include "game/Fishery/Items/ItemElement.h"

// The items that templates use.
namespace Varnok {

class ItemCommon final : public ItemElement {};
class ItemDeepSeaBomb final : public ItemSpawnElement {};

// Hits around its focus as long as it lasts.
class ItemArrowRain final : public ItemFocusElement {
    void BehaviorBeginImpl() override { BeginAssistors(); }
    void BehaviorEndImpl() override { EndAssistors(); }
};

// Its missiles come from the user's weapon.
class ItemClusterMissile final : public ItemSpawnElement {
public:
    Engine::Vector3 m_SpawnOffset;
    ENGINE_RECORD_OF(ItemClusterMissile, ItemSpawnElement, m_SpawnOffset)

private:
    Engine::Vector3 SpawnPosition() const override;
    Engine::Quaternion SpawnRotation() const override;
};

// A ball that moves to the focus, and beyond.
class ItemBeamBall final : public ItemAccelerationElement, public ThunderBall {
public:
    void OnBorrow() override;
    void OnRevert() override;
    void HandleHitEntity(const Entities& entities) override { BeamThunders(*this, entities); }
    void SendHit(const Ids&) override {}  // only what its lines reach is reported

    Engine::Ref<Engine::SceneObject> m_BallNode;
    ENGINE_RECORD_OF(ItemBeamBall, ItemAccelerationElement, m_AttackDelay, m_BeamPeriod, m_SendDelay, m_HitEffect,
                     m_Thunders, m_BallNode)

private:
    void Movement(float deltaTime) override;
    void UpdateEnd() override;
};

// Changes the state of some of the fish that it hits, once.
class ItemChangeState final : public ItemAnimElement {
public:
    void Update() override;
    void OnBorrow() override;
    void HandleHitEntity(const Entities&) override {}
    void SendHit(const Ids& uniqueIDs) override;

    int32_t m_TenthsOfFew = 3;  // of ten
    float m_DelayTime = 0.5f;   // seconds before it hits
    ENGINE_RECORD_OF(ItemChangeState, ItemAnimElement, m_TenthsOfFew, m_DelayTime)

private:
    bool m_Delay = false;
    float m_Time = 0;
};

// A creature that the player drags, and that strikes what lies under the pointer.
class ItemSummonLineation final : public ItemAppointLocationElement, public PointerDrag, public FlightLook {
public:
    ItemSummonLineation() : PointerDrag(true) {}
    void Update() override;
    void OnBorrow() override;
    void OnRevert() override;

    float m_ModelThreshold = 0.04f;
    Engine::Ref<Engine::SceneObject> m_ModelParent, m_ModelNode;  // it leans over to where it goes
    ENGINE_RECORD_OF(ItemSummonLineation, ItemAppointLocationElement, m_EnableTurn, m_EnableOffset, m_TurnSpeed,
                     m_AttackPeriod, m_RenderNode, m_TrailRenderers, m_ModelThreshold, m_ModelParent, m_ModelNode)

private:
    void BehaviorEndImpl() override { m_Attack = false; }
    void ModelAnim(Engine::Vector3 way) const;
    bool m_Attack = false;  // the player presses
};

}  // namespace Varnok
