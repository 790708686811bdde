#pragma once

#include "engine/App/LineRenderer.h"
#include "engine/App/ParticleSystem.h"
#include "engine/Scene/SceneObject.h"

// What bullets and items that fly have in common. Each part is a base class that brings fields for the templates.
namespace Varnok {

// Its look. At the end of the flight it goes out; some of its sparks may burn on for a while.
class FlightLook {
public:
    Engine::Ref<Engine::SceneObject> m_RenderNode;
    std::vector<Engine::Ref<Engine::ParticleSystem>> m_DelayParticles;  // those that burn on
    std::vector<Engine::Ref<Engine::TrailRenderer>> m_TrailRenderers;

protected:
    void RenderNodeOn() const { Switch(true); }
    void RenderNodeOff() const { Switch(false); }
    void ClearTrails() const;  // before it appears elsewhere
    // All its sparks go out but those that burn on; these come to an end unless they shall `continue`.
    void FadeOut(const Engine::SceneObject& object, bool continues = false) const;

private:
    void Switch(bool on) const;
};

// Its speed grows or falls until it reaches one of two bounds, and then stays.
class Acceleration {
public:
    float m_Acceleration = 0;  // in each second
    float m_MinVelocity = 50, m_MaxVelocity = 500;

protected:
    void Begin(float velocity);
    bool Accelerate(float& velocity) const;  // whether it has changed
    float m_OriginVelocity = 0;              // with which each flight begins
};

ENGINE_ENUM(WeaponMissileType, int32_t, Unguided = 0, Guided, Predictive)

// Turns towards its target, or to where that will be.
class Pursuit {
public:
    bool m_AutoFindTarget = true;  // when it has none
    WeaponMissileType m_MissileType = WeaponMissileType::Guided;
    float m_AlignSpeed = 1;
    float m_DetonationDistance = 9;  // squared: it hits from this near

protected:
    bool IsNear(const Engine::SceneObject& object, Engine::Vector3 target) const;
    void TurnTowards(Engine::SceneObject& object, Engine::Vector3 target, float velocity);
    Engine::Vector3 m_TargetLastPos;
};

// On a picture below what flies: shows it to the viewer, its right side ahead.
class FlightPicture final : public Engine::Component {
    void LateUpdate() override;
};

// A step of the way round to where an object should look.
void AlignTo(Engine::SceneObject& object, Engine::Vector3 point, float step);

}  // namespace Varnok
