#pragma once

#include "engine/Core/Task.h"
#include "engine/Scene/SceneObject.h"
#include "game/World/Lines/LineData.h"

// Components that let their object follow a line, in real time: the first one of a group, again and again.
namespace Varnok {

class LineActuator : public Engine::Component {
public:
    bool IsSingle() const override { return true; }
    void MoveOn();
    void MoveOff() { m_Moving = false; }
    void SetCurrentIndex(int32_t index) { m_CurrentIndex = index; }  // of the last point passed
    void SetMoveSpeed(float speed) {
        if (speed > 0) m_MoveSpeed = speed;
    }
    // Another line than that of its name. It needs three points.
    void SetLineData(LineRef line);

    void Start() override;
    void Update() override;

    std::string m_LineName;
    float m_MoveSpeed = 1;
    ENGINE_RECORD(LineActuator, m_LineName, m_MoveSpeed)

protected:
    bool IsMoving() const { return m_Moving; }
    virtual int32_t LineIndex() const { return 0; }
    virtual Engine::Vector3 Offset() const { return {}; }
    virtual bool Turns() const { return true; }
    virtual bool Ends() { return false; }  // at the last point; otherwise it begins again

private:
    void Step();

    bool m_Moving = false;
    int32_t m_CurrentIndex = 0;
    double m_RealTime = 0;
    LineRef m_Line;
};

class LineMoveActuator : public LineActuator {
public:
    void SetLineOffset(Engine::Vector3 offset) { m_PosOffset = offset; }

    Engine::Vector3 m_PosOffset;
    ENGINE_RECORD_OF(LineMoveActuator, LineActuator, m_PosOffset)

protected:
    Engine::Vector3 Offset() const override { return m_PosOffset; }
};

class LinePositionActuator final : public LineMoveActuator {
    bool Turns() const override { return false; }
};

class LineOnceMoveActuator final : public LineMoveActuator {
public:
    void RunOnce(Engine::Action<> arrived);

private:
    bool Ends() override;
    Engine::Action<> m_ArrivedFunc;
};

// Tells when it is high or low, each once in a while.
class LineHighLowMoveActuator final : public LineActuator {
public:
    void Run(Engine::Action<> high, Engine::Action<> low);
    void HighOn() { m_High = true; }
    void HighOff() { m_High = false; }
    void LowOn() { m_Low = true; }
    void LowOff() { m_Low = false; }
    void Update() override;

    int32_t m_LineIndex = 0;
    uint32_t m_HighInterval = 1000, m_LowInterval = 1000;  // milliseconds
    float m_HighY = 20, m_LowY = -20;
    ENGINE_RECORD_OF(LineHighLowMoveActuator, LineActuator, m_LineIndex, m_HighInterval, m_LowInterval, m_HighY, m_LowY)

private:
    int32_t LineIndex() const override { return m_LineIndex; }

    bool m_High = true, m_Low = true;
    Engine::Action<> m_HighFunc, m_LowFunc;
};

}  // namespace Varnok
