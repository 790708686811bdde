/*
 * Builds lines in two forms: shared constant ones and plain ones for editing. A group takes its
 * lines in order of index, and each gets its rotations when built, so that PlaceAfter can turn a
 * distance into a place right away. The editable form measures its length again when it is given
 * points.
 */
#include "game/World/Lines/LineData.h"

#include "engine/Core/Class.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

using Engine::Vector3;

ENGINE_REGISTER(LineComponent, Engine::Component);

LineSingle::LineSingle(int32_t index, float length, std::vector<Vector3> points)
    : m_Index(index), m_Length(length), m_Points(std::move(points)) {
    // Without two points m_Rotates stays empty, and PlaceAfter, which takes the front of both
    // lists, must not be called.
    if (m_Points.size() < 2) return;
    // Files give every line of two points the length 1.
    if (m_Points.size() == 2) m_Length = TrajectoryUtils::CalculateLineLength(m_Points);
    TrajectoryUtils::FillRotates(m_Points, m_Rotates);
}

// m_Length is declared before m_Points and so is set first, while the points are not yet moved
// away.
LineSingle::LineSingle(std::vector<Vector3> points, std::vector<Quaternion> rotates)
    : m_Length(TrajectoryUtils::CalculateLineLength(points)),
      m_Points(std::move(points)),
      m_Rotates(std::move(rotates)) {}

TrajectoryUtils::LinePlace LineSingle::PlaceAfter(float distance) const {
    const TrajectoryUtils::LinePlace start{0, m_Points.front(), m_Rotates.front()};
    // Put this way round, the test sends NaN to the start as well.
    if (!(distance > 0)) return start;
    return TrajectoryUtils::CalculateClipIndex(distance, m_Length, start.Position, start.Rotation, m_Points, m_Rotates);
}

void LineGroup::AddLine(int32_t index, float length, std::vector<Vector3> points) {
    // The place in m_Data is the index that GetLinePoints uses: after two lines just 2 is taken,
    // while 1 and 3 are refused.
    if (index != Count())
        return LogManager::FormatError("LineGroup( {0} ) repeat to add line data: {1}", m_LineName, index);
    m_Data.push_back(std::make_shared<LineSingle>(index, length, std::move(points)));
}

LineRef LineGroup::GetLinePoints(int32_t index) const {
    if (ExistLine(index)) return m_Data[static_cast<size_t>(index)];
    LogManager::FormatError("LineGroup( {0} ) load line points failed: index={1}", m_LineName, index);
    return nullptr;
}

void LineData::Single::SetPoints(const std::vector<Vector3>& newPoints) {
    if (newPoints.empty()) return;
    points.assign(newPoints.begin(), newPoints.end());
    CalculateLength();
}
void LineData::Single::CalculateLength() {
    totalLength = TrajectoryUtils::CalculateLineLength(std::vector<Vector3>(points.begin(), points.end()));
}

void LineData::SetPoints(const std::vector<Vector3>& points, int32_t index) {
    if (index < 0) return;
    const auto at = static_cast<size_t>(index);
    if (lines.size() <= at) lines.resize(at + 1);
    lines[at].SetPoints(points);
}

void LineData::ResetPoints(const std::vector<std::pair<int32_t, std::vector<Vector3>>>& pointsMap) {
    if (pointsMap.empty()) return;
    // The old lines are gone before an index can throw. Indexes 0 and 2 make two lines, so at(2)
    // throws; a negative one becomes huge in the cast and throws too.
    lines.assign(pointsMap.size(), {});
    for (const auto& [index, points] : pointsMap) lines.at(static_cast<size_t>(index)).SetPoints(points);
}

std::string LineAdapter::GetLinePrefabName(const std::string& name, bool) {
    return "Prefabs/Line/Line" + name;
}
std::string LineAdapter::GetLineJsonName(const std::string& name) {
    return "Data/Line/Line" + name + ".json";
}

}  // namespace Varnok
