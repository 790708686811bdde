/*
 * Keeps a list of splines, each on a scene object of its own. Additions go through AddSplineImpl,
 * and ResetSplines destroys the present ones before it builds a new set numbered from 0.
 */
#include "game/World/Movement/SplineController.h"

#include "engine/Core/Format.h"

namespace Varnok {

ENGINE_REGISTER(Spline, Engine::Component);
ENGINE_REGISTER(SplineController, Engine::Component);

void SplineController::AddSplineImpl(const std::string& name, int32_t index) {
    const auto object = Engine::SceneObject::Create(Engine::Format("SP{0}_{1}", name, index));
    const auto spline = object->AddComponent<Spline>();
    spline->Owner = this;
    spline->Index = index;
    m_Splines.push_back(spline);
}
void SplineController::AddSpline(const std::string& name, int32_t index) {
    // Compares with the count, not with the indices in the list: with three splines, index 2 adds
    // nothing and index 5 adds one.
    if (index >= static_cast<int32_t>(m_Splines.size())) AddSplineImpl(name, index);
}
void SplineController::RemoveSpline(int32_t index) {
    const auto found =
        std::find_if(m_Splines.begin(), m_Splines.end(), [&](const auto& spline) { return spline->Index == index; });
    if (found != m_Splines.end()) m_Splines.erase(found);
}
void SplineController::ClearSplines() {
    // The member list is already empty when the first object is destroyed.
    for (const auto& spline : std::exchange(m_Splines, {}))
        if (spline) spline->Object().DestroyNow();
}
void SplineController::ResetSplines(const std::string& name, int32_t count) {
    ClearSplines();
    for (int32_t i = 0; i < count; ++i) AddSplineImpl(name, i);
}

}  // namespace Varnok
