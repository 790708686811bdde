#pragma once

#include "engine/Core/Task.h"
#include "engine/Scene/SceneObject.h"

// Components for decoration that moves about the screen.
namespace Varnok {

class ScreenMover : public Engine::Component {
public:
    bool IsSingle() const override { return true; }
    void MoveOn() { m_Moving = true; }
    void MoveOff() { m_Moving = false; }
    void Update() override {
        if (m_Moving) Move();
    }

protected:
    using Vector3 = Engine::Vector3;
    virtual void Move() = 0;

private:
    bool m_Moving = false;
};

// Bounces off the edges while the effect pool has lent it out, and goes back after some seconds of real time.
class BounceMoveActuator final : public ScreenMover {
public:
    void SetLiveTime(float seconds) {
        if (seconds > 0) m_LiveTime = seconds;
    }
    void SetMoveSpeed(float speed) {
        if (speed > 0) m_MoveSpeed = speed;
    }
    void SetOrigin(Vector3 origin) { Object().SetPosition(origin); }
    void OnBorrow();
    void OnRevert() { Object().SetLocalPosition({}); }

    float m_LiveTime = 10;
    Engine::Vector2 m_SpeedRange{5, 10};  // along each axis
    ENGINE_RECORD(BounceMoveActuator, m_LiveTime, m_SpeedRange)

private:
    void Move() override;

    int m_DirectionX = 1, m_DirectionY = 1;
    float m_MoveSpeed = 10;
    double m_RealOver = 0;
    Engine::Vector2 m_BoundaryX, m_BoundaryY;
};

// Falls faster and faster, and towards the middle, until it is below the screen.
class RandomFallMoveActuator final : public ScreenMover {
public:
    void SetDownSpeed(float speed) {
        if (speed > 0) m_DownSpeed = speed;
    }
    void RunFall(Engine::Action<> arrived);
    void Awake() override;

    bool m_Rotate = false;
    float m_RotateSpeed = 10;  // degrees a second
    float m_HorizontalSpeed = 10, m_DownSpeed = 10;
    float m_GravitySpeed = 1;  // more with each frame
    float m_DownOffset = 100;  // pixels
    ENGINE_RECORD(RandomFallMoveActuator, m_Rotate, m_RotateSpeed, m_HorizontalSpeed, m_DownSpeed, m_GravitySpeed,
                  m_DownOffset)

private:
    void Move() override;

    float m_DirectionX = 1, m_DownY = 0;
    Engine::Action<> m_ArrivedFunc;
};

// Flies to some place above the screen, waits there, and comes back.
class RandomUpMoveActuator final : public ScreenMover {
public:
    void SetMoveSpeed(float speed) {
        if (speed > 0) m_MoveSpeed = speed;
    }
    void RunUp(Engine::Action<> arrived, Engine::Action<> returned);
    void Awake() override;

    uint32_t m_ReturnDelay = 8000;  // milliseconds
    float m_XRange = 0;             // at least so many pixels to the side, if not 0
    float m_UpOffset = 100;         // pixels
    float m_MoveSpeed = 30;
    ENGINE_RECORD(RandomUpMoveActuator, m_ReturnDelay, m_XRange, m_UpOffset, m_MoveSpeed)

private:
    void Move() override;
    void Arrived();

    bool m_Returning = false;
    Vector3 m_UpTarget, m_Origin;
    Engine::Action<> m_ArrivedFunc, m_ReturnFunc;
};

}  // namespace Varnok
