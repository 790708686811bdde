#pragma once

#include "engine/Core/Type.h"
#include "engine/Scene/Component.h"
#include "game/World/Collision/CollisionQueries.h"
#include "game/World/Collision/HitSource.h"
#include "game/World/Collision/StatefulUtils.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Simulation/RemovalTags.h"

namespace Varnok {

// Finds what a scene object touches, whenever it is asked to: along the way that it flies in this frame, or in a sphere
// or a box around it. Those who want to know are called before Collision returns.
class CommonCollisionStorer final : public Engine::Component {
public:
    struct HitParameter {
        Engine::Entity entity;
        Engine::Vector3 position;    // on its surface
        Engine::Vector3 fxPosition;  // where the effects of the hit belong
        Engine::Vector3 normal;

        static const HitParameter Null;
        bool operator==(const HitParameter& other) const {
            return entity == other.entity && IsSamePlace(position, other.position) && IsSamePlace(normal, other.normal);
        }
        int32_t GetHashCode() const {
            return static_cast<int32_t>(static_cast<uint32_t>(entity.Index)
                                        + static_cast<uint32_t>(PlaceHash(position)));
        }
    };
    using Hits = std::vector<HitParameter>;
    using HitCallback = Engine::Delegate<void(const Hits& hits)>;

    struct CollisionParameter {
        float rayVelocity = 100;  // of the object, in a second
        float rayAdvance = 1;     // how much further than this frame's way it looks
        float sphereRadius = 1;
        Engine::Vector3 cubeSize{1, 1, 1};
        Engine::Vector3 colliderCenter{};
        ENGINE_RECORD(CollisionParameter, rayVelocity, rayAdvance, sphereRadius, cubeSize, colliderCenter)
    };
    // Of an attack; each kind of assistor reads what it needs.
    struct ImpactParameter {
        OnceMode onceMode = OnceMode::Average;
        int32_t onceValid = 1;   // how many valid hits one target counts for
        int32_t maxValid = 1;    // valid hits in the whole attack
        int32_t validLimit = 1;  // targets reported at once
        int32_t hitLimit = 1;    // entities found at once
        int32_t impactCount = 1, impactInterval = 0;
        ENGINE_RECORD(ImpactParameter, onceMode, onceValid, maxValid, validLimit, hitLimit, impactCount, impactInterval)
    };
    struct ExtraParameter {
        int32_t expect = 10, minProb = 5;
        float probability = 1;
    };
    // Shows the shape to developers.
    struct DebugParameter {
        bool ignore = false;
        uint32_t time = 500;
        float scale = 1.1f;
        bool IsValid() const;
        ENGINE_RECORD(DebugParameter, ignore, time, scale)
    };

    bool IsSingle() const override { return true; }

    bool IsRayMode() const { return m_Mode == CollisionMode::Ray; }
    bool IsSingleMode() const { return m_Single; }  // one hit at most
    void SetQueryDesc(const Engine::Query& queryDesc) { m_QueryDesc = queryDesc; }
    void SetQueryLimit(int32_t queryLimit) {
        m_QueryLimit = queryLimit;
        m_Single = queryLimit == 1;
    }
    void SetCollider(CollisionMode mode, const CollisionParameter& parameter) {
        m_Mode = mode;
        m_Parameter = parameter;
    }
    // Takes what belongs to its shape.
    void SetParameter(const CollisionParameter& parameter);
    // Both must be above 0.
    void SetRayParameter(float velocity, float advance);
    const CollisionParameter& GetParameter() const { return m_Parameter; }

    // A hit that the owner knows of. The next call delivers it: alone in single mode, otherwise before the others.
    void SetPriorityHit(const HitParameter& priority) { m_Priority = priority; }
    void ResetPriorityHit() { m_Priority = {}; }
    const HitParameter& GetPriorityHit() const { return m_Priority; }
    bool ExistPriorityHit() const { return m_Priority != HitParameter::Null; }

    void AddHitCallback(const HitCallback& callback) { m_Hit.Add(callback); }
    void RemoveHitCallback(const HitCallback& callback) { m_Hit.Remove(callback); }
    void ReleaseReferences() override { m_Hit.Clear(); }

    void Collision();

    CollisionMode m_Mode = CollisionMode::Ray;
    int32_t m_QueryLimit = 5;
    float m_FxOffset = 0;    // from the surface
    bool m_Advance = false;  // looks where it will be in the next frame
    CollisionParameter m_Parameter;
    DebugParameter m_Debug;
    ENGINE_RECORD(CommonCollisionStorer, m_Mode, m_QueryLimit, m_FxOffset, m_Advance, m_Parameter, m_Debug)

private:
    Engine::Vector3 LocateCollisionPos() const;
    void CastRay();
    void CastCollider();
    void Deliver(std::span<const Engine::ContactHit> found);
    void Tell(const Hits& hits) const;
    void ShowShape() const;

    bool m_Single = false;
    HitParameter m_Priority;
    Engine::Listeners<void(const Hits&)> m_Hit;
    Engine::Query m_QueryDesc = Engine::Any<ClickTag>().None<DieTag, RemoveTag>();
};
inline const CommonCollisionStorer::HitParameter CommonCollisionStorer::HitParameter::Null;

// Under this name its records are known.
using CollisionStorerBase = CommonCollisionStorer;

}  // namespace Varnok
