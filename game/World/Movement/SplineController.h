#pragma once
// In reserve: for templates with a line that somebody draws.

#include "engine/Scene/SceneObject.h"

namespace Varnok {

// One line of points that somebody draws.
class Spline : public Engine::Component {
public:
    Engine::Weak<Engine::Component> Owner;
    int32_t Index = 0;
    std::vector<Engine::Vector3> Points;
};

// The lines of one drawing, an object for each: "SPBoss_0", "SPBoss_1". Reading and writing them needs an editor, so
// the game does neither.
class SplineController : public Engine::Component {
public:
    void ResetSplines(const std::string& name, int32_t count);
    void AddSpline(const std::string& name) { AddSplineImpl(name, static_cast<int32_t>(m_Splines.size())); }
    void AddSpline(const std::string& name, int32_t index);  // nothing when that many are there
    void RemoveSpline(int32_t index);                        // its object stays
    void ClearSplines();
    bool LoadLineData(const std::string& /*name*/, int32_t /*interval*/ = 1) { return false; }
    bool SaveLineData(const std::string& /*name*/, bool /*onlySplinePoint*/ = false) { return false; }

    const std::vector<Engine::Ref<Spline>>& Splines() const { return m_Splines; }
    void ReleaseReferences() override { m_Splines.clear(); }

    bool onlySplinePoint = false;
    int32_t interval = 1;
    std::string lineName;
    ENGINE_RECORD(SplineController, onlySplinePoint, interval, lineName)

private:
    void AddSplineImpl(const std::string& name, int32_t index);
    std::vector<Engine::Ref<Spline>> m_Splines;
};

}  // namespace Varnok
