#pragma once

#include "game/Fishery/Behaviours/SpecialBehaviorElement.h"
#include "game/World/Collision/CollisionAssistors.h"

// Balls that fly about in what the camera sees, and hit as they go.
namespace Varnok {

// One of them, on an object below the behaviour, with an assistor beside it. It flies where it looks.
class BallElement final : public Engine::Component {
    using Vector3 = Engine::Vector3;

public:
    bool IsSingle() const override { return true; }
    void Awake() override;
    void Update() override;

    void Show();
    void Hide();  // and goes back to where it began
    void LookAt(Vector3 position);
    void RandomRotate();

    int32_t ballID = 0;
    int32_t popupCount = 2;  // so many hits, and it is gone
    Engine::Vector2 velocity{1, 10}, advance{1, 1};
    ENGINE_RECORD(BallElement, ballID, popupCount, velocity, advance)

private:
    void Hit(const CollisionStorerBase::Hits& hits);
    void RandomVelocity();

    int32_t m_CurrentPopup = 0;
    float m_Velocity = 1;
    Vector3 m_OriginalPos;
    Engine::Ref<SpecialCollisionAssistor> m_Assistor;
};

// The balls that its row names aim at somebody, and the others fly anywhere.
class PopupPinball final : public ManualImpact {
public:
    PopupPinball() { m_LiveTime = 10; }
    void TriggerImpact() override;
    void OnBorrow() override;
    void OnRevert() override;

    bool m_RandomRotate = false;  // none of them aims
    float m_FindRadius = 100;
    Engine::Vector2 m_BoundaryZ{5, 200};  // two equal ones: they stay in their plane
    std::vector<Engine::Ref<BallElement>> m_Elements;
    ENGINE_RECORD_OF(PopupPinball, ManualImpact, m_RandomRotate, m_FindRadius, m_BoundaryZ, m_Elements)

private:
    std::vector<Engine::Vector3> FindTargets() const;
};

}  // namespace Varnok
