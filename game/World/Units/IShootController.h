#pragma once

#include "engine/Scene/SceneObject.h"
#include "game/Basics/States/StateBehaviour.h"

namespace Varnok {

// Whoever shoots, as the ways to shoot know him.
class IShootController {
public:
    virtual bool IsOn() const = 0;
    virtual void On() = 0;
    virtual void Off() = 0;
    virtual int32_t Tag() const = 0;  // to whom his shots count
    virtual bool IsSelf() const = 0;  // to the player
    virtual bool IsClone() const = 0;
    virtual bool IsAutoValid() const = 0;  // he may shoot by himself
    virtual bool FindPosition(Engine::Vector3& position) const = 0;
    virtual Engine::Ref<Engine::SceneObject> FindTransform() const = 0;
    // The muzzles, from 0.
    virtual bool FindSocketPos(int32_t index, Engine::Vector3& position) const = 0;
    virtual Engine::Ref<Engine::SceneObject> FindSocket(int32_t index) const = 0;
    virtual void RotationSocket(Engine::Vector3 target, bool moment) = 0;
    virtual float ShootSpeed() const = 0;  // 1 is the usual
    virtual void ResetShootSpeed() = 0;
    virtual void ZoomShootSpeed(float multiplier) = 0;
    virtual void ChangeShootSpeed(float speed) = 0;
    virtual void AnimReset() = 0;
    virtual void AnimAutoPlay(int32_t animID) = 0;

protected:
    ~IShootController() = default;
};

// A way to shoot; the shooter drives it.
using ShootState = StateBehaviour<IShootController*>;

}  // namespace Varnok
