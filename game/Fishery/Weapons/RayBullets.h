#pragma once

#include "game/Fishery/Weapons/WeaponBulletElement.h"
#include "game/World/Effects/EntityTrackers.h"

// Lasers and beams. They stay where they were put, mostly at a muzzle, and hit what is first ahead of them.
namespace Varnok {

// Looks along its way in every frame, and reaches from its place to where that ends.
class BulletRayElement : public WeaponBulletElement {
public:
    void Update() override;

    Engine::Ref<Engine::SceneObject> m_RenderNode;
    ENGINE_RECORD_OF(BulletRayElement, WeaponBulletElement, m_RenderNode)

protected:
    void PrePiercing(const HitParameter& hit) override;

    virtual bool IsRaycast() const { return true; }
    virtual void Hitting(Engine::Entity /*entity*/) {}
    virtual void Missing() {}
    // Shows it with its current length, and an effect where it ends.
    virtual void Reach(Engine::Vector3 end) = 0;

    void Raycast();
    void MaxLength();
    void RenderNode(bool on) const;
    float m_CurrentLength = 0;
};

// Made of effects that are stretched.
class BulletLinearElement : public BulletRayElement {
public:
    using LinearNode = EntityScaleTracker::Node;

    void Awake() override;
    void OnBorrow() override;
    void OnRevert() override;
    void OnDestroy() override;

    LinearNode m_LinearNode;          // what is stretched, and what shows its end
    std::vector<LinearNode> m_Nodes;  // looks, of which one shows
    ENGINE_RECORD_OF(BulletLinearElement, BulletRayElement, m_LinearNode, m_Nodes)

protected:
    void Reach(Engine::Vector3 end) override;

private:
    void ChangeLinearNodeIndex(SeatTag tag, int32_t index);
    void ShowNode(int32_t index);
    void Stretch(float length) const;
    int32_t m_FxIndex = 0;
    Engine::Vector3 m_LocalScale{1, 1, 1};
};

// A line with a picture on it, which moves along or changes from frame to frame.
class BulletBeamElement : public BulletRayElement {
public:
    void Awake() override;
    void Update() override;
    void OnBorrow() override;
    void OnRevert() override;
    void OnDestroy() override;

    bool m_UVAnim = false;
    float m_UVSpeed = 0;    // pictures in a second
    float m_BeamScale = 1;  // pictures on 10 units of its length
    std::vector<std::string> m_BeamFrames;
    int32_t m_StepInterval = 50;  // milliseconds
    Engine::Ref<Engine::SceneObject> m_ImpactFX;
    Engine::Ref<Engine::LineRenderer> m_Renderer;  // that of its object when empty
    ENGINE_RECORD_OF(BulletBeamElement, BulletRayElement, m_UVAnim, m_UVSpeed, m_BeamScale, m_BeamFrames,
                     m_StepInterval, m_ImpactFX, m_Renderer)

protected:
    void Reach(Engine::Vector3 end) override;
    virtual bool IsRefreshRenderer() const { return true; }  // the line is straight
    virtual bool IsFrameRandomize() const { return false; }
    virtual float UVTime();

private:
    void FrameStep();
    void FrameAnimOff();
    float m_InitUVOffset = 0;
    int32_t m_FrameIndex = 0;
    uint32_t m_FrameTimerID = 0;
    Engine::Ref<Engine::Material> m_Look;
};

// --- Kinds

class WeaponLaser final : public BulletLinearElement {};

// Where it hits, further lasers reach for the fish around. Their hits are reported as those of another unit.
class WeaponClusterLaser final : public BulletLinearElement {
public:
    void Awake() override;

    bool m_Viewport = true;       // only what is in view
    int32_t m_LasersUnitID = -1;  // none: they aren't reported
    float m_AttackRadius = 10, m_AttackPeriod = 0.5f;
    std::vector<Engine::Ref<EntityScaleTracker>> m_Lasers;
    ENGINE_RECORD_OF(WeaponClusterLaser, BulletLinearElement, m_Viewport, m_LasersUnitID, m_AttackRadius,
                     m_AttackPeriod, m_Lasers)

private:
    void Hitting(Engine::Entity entity) override;
    void Missing() override;
    TimeRegulator m_AttackRegulator;
};

// Hits once, when it is shot, and keeps its length.
class WeaponBeam final : public BulletBeamElement {
public:
    void OnBorrow() override;

    bool m_OneShot = true;
    ENGINE_RECORD_OF(WeaponBeam, BulletBeamElement, m_OneShot)

private:
    bool IsRaycast() const override { return !m_OneShot; }
    float UVTime() override;
    float m_UVTime = 0;
};

class WeaponLightning final : public BulletBeamElement {
public:
    void OnBorrow() override;
    void OnRevert() override;
    void OnDestroy() override;

    bool m_Oscillate = true, m_FrameRandomize = true;
    int32_t m_OscillatePoints = 2;     // on 10 units of its length
    int32_t m_OscillateInterval = 50;  // milliseconds
    float m_Amplitude = 0.5f;
    ENGINE_RECORD_OF(WeaponLightning, BulletBeamElement, m_Oscillate, m_FrameRandomize, m_OscillatePoints,
                     m_OscillateInterval, m_Amplitude)

private:
    bool IsRefreshRenderer() const override { return !m_Oscillate; }
    bool IsFrameRandomize() const override { return m_FrameRandomize; }
    void Oscillate();
    uint32_t m_OscillateTimerID = 0;
};

}  // namespace Varnok
