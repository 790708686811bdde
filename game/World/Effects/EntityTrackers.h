#pragma once

#include "engine/App/LineRenderer.h"
#include "engine/Ecs/Entity.h"
#include "engine/Scene/SceneObject.h"

// Effects that reach for an entity in every frame, and hide when it is gone. They belong to the effect pool, which
// tells them by name, "OnBorrow" and "OnRevert", when they come and go.
namespace Varnok {

class EntityTracker : public Engine::Component {
public:
    void Awake() override { Initialize(); }
    void Update() override;
    bool IsSingle() const override { return true; }

    virtual void OnBorrow() {}
    void OnRevert() { Hide(); }
    // Forgets the target, where the tracker keeps it, and switches the object off.
    virtual void Hide() = 0;

protected:
    virtual void Initialize() {}
    virtual Engine::Entity Target() const = 0;
    virtual void Reach(Engine::Vector3 target) = 0;
    void Show();
};

// A beam that is stretched to the target, and a point there.
class EntityEffectTracker : public EntityTracker {
public:
    void Track() { Show(); }
    void OnBorrow() override { Track(); }
    void Hide() override;

    Engine::Entity target;
    Engine::Ref<Engine::SceneObject> m_Line, m_Point;
    ENGINE_RECORD(EntityEffectTracker, m_Line, m_Point)

protected:
    void Initialize() override;
    Engine::Entity Target() const override { return target; }
    void Reach(Engine::Vector3 position) override;

private:
    Engine::Vector3 m_Scale{1, 1, 1};  // of the beam at the start
};

// A drawn line that grows until its last point is as far away as the target.
class EntityLineTracker : public EntityTracker {
public:
    void Track(Engine::Entity entity);
    void ResetTarget() { m_Target = {}; }
    void Hide() override;
    void AddRequired(Engine::SceneObject& object) override;

    Engine::Ref<Engine::LineRenderer> m_Renderer;
    ENGINE_RECORD(EntityLineTracker, m_Renderer)

protected:
    void Initialize() override;
    Engine::Entity Target() const override { return m_Target; }
    void Reach(Engine::Vector3 position) override;

private:
    Engine::Entity m_Target;
    Engine::Vector3 m_Scale{1, 1, 1};
};

// A beam of the length to the target, with an effect where it hits.
class EntityScaleTracker : public EntityTracker {
public:
    struct Node {
        Engine::Ref<Engine::SceneObject> linearFX, impactFX;
        void On() const { Switch(true); }
        void Off() const { Switch(false); }
        ENGINE_RECORD(Node, linearFX, impactFX)

    private:
        void Switch(bool on) const;
    };

    void Track(Engine::Entity entity);
    void Hide() override;
    // Whether it may take a new target that is this far away: it has none, the old one is out of view or farther.
    bool IsIdle(float distance, Engine::Entity& target) const;

    void ResetTarget();
    void ResetIndex() { m_Index = 0; }
    void ResetNode();
    void NodeOn(int32_t index) const;
    void NodeOff(int32_t index) const;
    Engine::Ref<Engine::SceneObject> GetLinearFX() const { return Current().linearFX; }
    Engine::Ref<Engine::SceneObject> GetImpactFX() const { return Current().impactFX; }
    void ImpactFX(Engine::Vector3 position) const;
    void ResetLinearLength();
    void RefreshLinearLength();

    bool m_Viewport = false;  // what is out of view counts as lost
    std::vector<Node> m_Nodes;
    ENGINE_RECORD(EntityScaleTracker, m_Viewport, m_Nodes)

protected:
    void Initialize() override;
    Engine::Entity Target() const override { return m_Target; }
    void Reach(Engine::Vector3 position) override;

private:
    const Node& Current() const;

    int32_t m_Index = 0;
    float m_Distance = 0;
    Engine::Entity m_Target;
    Engine::Vector3 m_TargetPos, m_LocalScale{1, 1, 1};
};

}  // namespace Varnok
