#pragma once

#include <memory>
#include <vector>

#include "engine/Core/Math.h"
#include "engine/Core/Type.h"
#include "engine/Scene/Component.h"
#include "game/Basics/Utilities/TrajectoryUtils.h"

// The lines that fish, swarms and other movers follow. They come in named groups, one file each:
//     {"lines": [{"totalLength": 17, "points": [{"x": 0, "y": 0, "z": 0}, ...]}, ...]}
namespace Varnok {

// A point as these files have it.
struct LinePoint {
    float x = 0, y = 0, z = 0;
    ENGINE_RECORD(LinePoint, x, y, z)

    LinePoint() = default;
    LinePoint(Engine::Vector3 at) : x(at.x), y(at.y), z(at.z) {}
    operator Engine::Vector3() const { return {x, y, z}; }
};

// One line as it was loaded; it never changes.
class LineSingle {
public:
    using Vector3 = Engine::Vector3;
    using Quaternion = Engine::Quaternion;

    LineSingle() = default;
    LineSingle(int32_t index, float length, std::vector<Vector3> points);
    LineSingle(std::vector<Vector3> points, std::vector<Quaternion> rotates);

    int32_t GetIndex() const { return m_Index; }
    float GetLength() const { return m_Length; }
    const std::vector<Vector3>& GetPoints() const { return m_Points; }
    const std::vector<Quaternion>& GetRotates() const {
        return m_Rotates;
    }  // one for each point: the way that leads there
    // Where somebody is who has gone this far from the first point on, round after round.
    TrajectoryUtils::LinePlace PlaceAfter(float distance) const;

private:
    int32_t m_Index = 0;
    float m_Length = 1;
    std::vector<Vector3> m_Points;
    std::vector<Quaternion> m_Rotates;
};
using LineRef = std::shared_ptr<const LineSingle>;

class LineGroup {
public:
    explicit LineGroup(std::string lineName) : m_LineName(std::move(lineName)) {}
    int32_t Count() const { return static_cast<int32_t>(m_Data.size()); }
    bool ExistLine(int32_t index) const { return index >= 0 && index < Count(); }
    void AddLine(int32_t index, float length, std::vector<Engine::Vector3> points);  // they come in order
    LineRef GetLinePoints(int32_t index) const;                                      // null, and an error in the log

private:
    std::string m_LineName;
    std::vector<LineRef> m_Data;
};

// Lines that somebody edits. As JSON, this is a file of lines.
struct LineData {
    struct Single {
        float totalLength = 1;
        std::vector<LinePoint> points;
        ENGINE_RECORD(Single, totalLength, points)

        Single() = default;
        explicit Single(const std::vector<Engine::Vector3>& points) { SetPoints(points); }
        void SetPoints(const std::vector<Engine::Vector3>& points);  // none changes nothing
        void CalculateLength();
    };
    std::vector<Single> lines;
    ENGINE_RECORD(LineData, lines)

    LineData() = default;
    explicit LineData(const std::vector<Engine::Vector3>& points) {
        if (!points.empty()) SetPoints(points, 0);
    }
    // Lines before it that are missing are added without points.
    void SetPoints(const std::vector<Engine::Vector3>& points, int32_t index);
    // All lines anew, by index. Throws for an index that leaves a gap.
    void ResetPoints(const std::vector<std::pair<int32_t, std::vector<Engine::Vector3>>>& pointsMap);
};

// Keeps lines on a template.
class LineComponent : public Engine::Component {
public:
    LineData lines;
    ENGINE_RECORD(LineComponent, lines)
};

// Where an editor finds and leaves its lines. Reading and writing them needs one, so the game does neither.
class LineAdapter {
public:
    static std::string GetLinePrefabName(const std::string& name, bool save);
    static std::string GetLineJsonName(const std::string& name);
    static bool LoadLinePrefabData(const std::string& /*name*/, LineData& lines) { return lines = {}, false; }
    static bool SaveLinePrefabData(const std::string& /*name*/, const LineData& /*lines*/) { return false; }
    static bool LoadLineJsonData(const std::string& /*name*/, LineData& lines) { return lines = {}, false; }
    static bool SaveLineJsonData(const std::string& /*name*/, const LineData& /*lines*/) { return false; }
};

}  // namespace Varnok
