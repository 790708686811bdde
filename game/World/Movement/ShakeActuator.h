#pragma once

#include "engine/Core/Type.h"
#include "engine/Scene/SceneObject.h"

namespace Varnok {

// Lets one node of an object jitter for a short real time.
class ShakeActuator : public Engine::Component {
public:
    void ShakeOn();      // a call during a shake lengthens it
    void RefreshTime();  // the same, but starts none
    void ShakeOff();
    void Update() override;

    bool m_Zero = true;  // the node's place is zero, not where it is now
    float m_Offset = 0.5f;
    float m_ShakeTime = 0.3f;
    Engine::Ref<Engine::SceneObject> m_ShakeNode;
    ENGINE_RECORD(ShakeActuator, m_Zero, m_Offset, m_ShakeTime, m_ShakeNode)

private:
    bool m_Shaking = false;
    double m_EndRealTime = 0;
    Engine::Vector3 m_OriginPos;
};

// Takes note of where an impact is expected.
class ImpactActuator : public Engine::Component {
public:
    void ImpactOn(Engine::Vector3 targetPos) {
        if (m_Node) m_ExpectTarget = targetPos;
    }
    void ImpactOff() {}
    bool IsSingle() const override { return true; }

    Engine::Ref<Engine::SceneObject> m_Node;
    Engine::Vector3 m_ExpectTarget;
    ENGINE_RECORD(ImpactActuator, m_Node, m_ExpectTarget)
};

}  // namespace Varnok
