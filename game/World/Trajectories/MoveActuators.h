#pragma once

#include "engine/Scene/SceneObject.h"
#include "game/World/Cameras/CameraCenterLocator.h"

// Components that take their object on one straight way, in game time.
namespace Varnok {

class MoveActuator : public Engine::Component {
protected:
    using Vector3 = Engine::Vector3;

public:
    bool IsSingle() const override { return true; }
    void SetTotalTime(float seconds) {
        if (seconds > 0) m_TotalTime = seconds;
    }
    void SetOrigin(Vector3 origin);  // goes there at once
    void SetTerminal(Vector3 terminal) { m_Terminal = terminal; }
    void MoveOn() { m_Moving = true; }  // from where it stopped
    void MoveOff() { m_Moving = false; }

    void Awake() override { Object().SetPosition(m_Origin); }
    void Update() override;

    float m_TotalTime = 5;
    Vector3 m_Origin, m_Terminal;
    ENGINE_RECORD(MoveActuator, m_TotalTime, m_Origin, m_Terminal)

protected:
    void Begin();
    virtual void Moved(float /*delta*/, float /*part*/) {}  // of the way, before the object is there
    virtual void Arrived() {}                               // a frame later
    void TurnTowards(Vector3 point, float part);

private:
    bool m_Moving = false;
    float m_Time = 0;
};

// Turns on its way: to where it goes, or to a rotation of its own.
class MoveOnceActuator final : public MoveActuator {
public:
    void SetEulerAngles(Vector3 degrees);
    void SetTerminalRotation(Vector3 degrees) { m_TerminalRot = Engine::FromEuler(degrees); }
    void Run();  // nothing when it is there already

    void Awake() override;

    bool m_LocateRot = false;
    float m_TurnSpeed = 1;
    Vector3 m_EulerAngles;  // at the start
    Engine::Quaternion m_TerminalRot = Engine::Quaternion(1, 0, 0, 0);
    ENGINE_RECORD_OF(MoveOnceActuator, MoveActuator, m_LocateRot, m_TurnSpeed, m_EulerAngles, m_TerminalRot)

private:
    void Moved(float delta, float part) override;
};

// Grows or shrinks on its way, and then goes back to the default effect pool.
class MoveScaleActuator final : public MoveActuator {
public:
    void SetTerminalScale(Vector3 scale) { m_TerminalScale = scale; }
    void ScalingOn() { m_Scaling = true; }
    void ScalingOff() { m_Scaling = false; }
    void Run();

    void Awake() override;
    void OnRevert();

    bool m_Revert = true, m_Scaling = false;
    Vector3 m_TerminalScale{1, 1, 1};
    ENGINE_RECORD_OF(MoveScaleActuator, MoveActuator, m_Revert, m_Scaling, m_TerminalScale)

private:
    void Moved(float delta, float part) override;
    void Arrived() override;

    Vector3 m_Scale{1, 1, 1};
};

// Leaves the screen.
class OutsideMoveActuator final : public MoveActuator {
public:
    void ArrivedDestroyOn() { m_ArrivedDestroy = true; }
    void ArrivedDestroyOff() { m_ArrivedDestroy = false; }
    void SetLocateMode(OutsideLocateMode mode) { m_LocateMode = mode; }
    void Run();

    void Awake() override {}

    bool m_ArrivedDestroy = false;
    OutsideLocateMode m_LocateMode = OutsideLocateMode::ReverseCenter;
    float m_MoveSpeed = 1, m_TurnSpeed = 1;  // 0 counts as 1
    float m_Distance = 10;                   // pixels beyond the edge
    ENGINE_RECORD(OutsideMoveActuator, m_ArrivedDestroy, m_LocateMode, m_MoveSpeed, m_TurnSpeed, m_Distance)

private:
    void Moved(float delta, float part) override;
    void Arrived() override;
};

}  // namespace Varnok
