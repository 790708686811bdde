#pragma once

#include "engine/Animation/Animator.h"
#include "engine/Scene/SceneObject.h"

// Components that take their object to a place in a given time, whatever the speed of the game. The effect pool tells
// them when the object goes out and comes back.
namespace Varnok {

class Mover : public Engine::Component {
protected:
    using Vector3 = Engine::Vector3;

public:
    // Where to, relative to the parent or in the world. The way begins where the object is now, and takes a second when
    // the time isn't above 0.
    void Destination(Vector3 destination, float time, bool local);
    // Sets out. In the world, the object turns to where it goes.
    void Moving();

    void TriggerAnim(const std::string& triggerName);
    void LocalOn() { m_Local = true; }
    void LocalOff() { m_Local = false; }
    virtual void OnBorrow() {}
    void OnRevert() { m_Moving = false; }

    void Update() override;

    Engine::Ref<Engine::Animator> m_Animator;

protected:
    // Between the two ends; t is from 0 to 1.
    virtual Vector3 PlaceAt(float t) const = 0;
    // On the arc around a centre that lies this far below the middle of the way.
    Vector3 ArcAt(float t, Vector3 below) const;

    Vector3 m_Origin, m_Destination;

private:
    bool m_Local = false, m_Moving = false;
    double m_OriginTime = 0;
    float m_TotalTime = 1;
};

class LinearMover : public Mover {
public:
    ENGINE_RECORD(LinearMover, m_Animator)

protected:
    Vector3 PlaceAt(float t) const override { return Engine::Lerp(m_Origin, m_Destination, t); }
};

// Upwards and to the nearer side of the screen.
class ArcMover : public Mover {
public:
    void OnBorrow() override { LocateLeft(); }
    // Whether the object is on the left half of the screen.
    void LocateLeft();

    // How far the arc bulges to the side and up, as parts of the distance.
    Engine::Vector2 m_HVOffset{0, 0};
    ENGINE_RECORD(ArcMover, m_Animator, m_HVOffset)

protected:
    Vector3 PlaceAt(float t) const override;

private:
    bool m_Left = false;
};

class TimeMover : public Mover {
public:
    void Awake() override;
    void Destination(Vector3 destination, float time, bool local, bool curve) {
        m_Curve = curve;
        Mover::Destination(destination, time, local);
    }
    void CurveOn() { m_Curve = true; }
    void CurveOff() { m_Curve = false; }

    Vector3 m_CurveOffset;  // from the centre of the arc to the middle of the way
    ENGINE_RECORD(TimeMover, m_Animator, m_CurveOffset)

protected:
    Vector3 PlaceAt(float t) const override;

private:
    bool m_Curve = true;
};

}  // namespace Varnok
