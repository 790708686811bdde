/*
 * Moves scene objects along a line by real time. Start loads the named line unless SetLineData
 * gave one before; MoveOn stamps the clock, and Update then steps on by the time since the last
 * move. Step is common to the whole family: derived classes change it through Offset, Turns and
 * Ends, or, for heights, look at the object after it.
 */
#include "game/World/Trajectories/LineActuators.h"

#include "engine/Core/Time.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Lines/LineManagers.h"

namespace Varnok {

ENGINE_REGISTER(LineActuator, Engine::Component)
    .Method("MoveOn", &LineActuator::MoveOn)
    .Method("MoveOff", &LineActuator::MoveOff);
ENGINE_REGISTER(LineMoveActuator, LineActuator);
ENGINE_REGISTER(LinePositionActuator, LineMoveActuator);
ENGINE_REGISTER(LineOnceMoveActuator, LineMoveActuator);
ENGINE_REGISTER(LineHighLowMoveActuator, LineActuator);

void LineActuator::MoveOn() {
    // Time spent switched off must not count as distance.
    m_RealTime = Engine::Time::Real();
    m_Moving = true;
}

void LineActuator::SetLineData(LineRef line) {
    if (!line || line->GetPoints().size() < 3) return LogManager::FormatError("{0} set invalid line data!", Name());
    m_Line = std::move(line);
}

void LineActuator::Start() {
    if (!m_Line && !m_LineName.empty()) m_Line = LineAddressManager::LoadLinePoints(m_LineName, LineIndex());
}

void LineActuator::Update() {
    // The size is checked again, as a line loaded by name hasn't passed SetLineData.
    if (m_Moving && m_Line && m_Line->GetPoints().size() > 2) Step();
}

void LineActuator::Step() {
    const double now = Engine::Time::Real();
    const float distance = m_MoveSpeed * static_cast<float>(now - m_RealTime);
    // m_RealTime stays as it is, so the time of a skipped step goes into the next.
    if (!(distance > 0)) return;
    const auto& points = m_Line->GetPoints();
    const auto& rotates = m_Line->GetRotates();
    // The points know nothing of the offset, so it comes off here and goes on again below.
    auto place = TrajectoryUtils::EvaluateClipIndex(distance, m_CurrentIndex, Object().Position() - Offset(),
                                                    Object().Rotation(), points, rotates);
    if (!place) {
        if (Ends()) return;
        place = {0, points.front(), rotates.front()};
    }
    Object().SetPosition(place->Position + Offset());
    if (Turns()) Object().SetRotation(place->Rotation);
    m_CurrentIndex = place->Index;
    m_RealTime = now;
}

void LineOnceMoveActuator::RunOnce(Engine::Action<> arrived) {
    m_ArrivedFunc = std::move(arrived);
    MoveOn();
}
bool LineOnceMoveActuator::Ends() {
    // Off before the call, so that a MoveOn from the callback holds.
    MoveOff();
    if (m_ArrivedFunc) m_ArrivedFunc();
    return true;
}

void LineHighLowMoveActuator::Run(Engine::Action<> high, Engine::Action<> low) {
    m_HighFunc = std::move(high);
    m_LowFunc = std::move(low);
    m_High = m_Low = true;
    MoveOn();
}

void LineHighLowMoveActuator::Update() {
    LineActuator::Update();
    if (!IsMoving()) return;
    const float height = Object().Position().y;
    if (m_High && m_HighFunc && height >= m_HighY) {
        // At 25 with the defaults it tells once, rests for 1000 ms until HighOn, and tells again
        // if it is still at 20 or above.
        m_High = false;
        TimerManager::AddTimer(m_HighInterval, {this, &LineHighLowMoveActuator::HighOn});
        m_HighFunc();
    }
    if (m_Low && m_LowFunc && height <= m_LowY) {
        m_Low = false;
        TimerManager::AddTimer(m_LowInterval, {this, &LineHighLowMoveActuator::LowOn});
        m_LowFunc();
    }
}

}  // namespace Varnok
