/*
 * Keeps a short history of a moving point: each call drops what has outlived Life, then adds the
 * new place if it is far enough away.
 */
#include "engine/Animation/Line.h"

namespace Engine {

void Trail::Advance(Vector3 position, float seconds) {
    m_time += seconds;
    // Births ascend, so the first young one ends the expired run.
    const auto old = std::find_if(m_born.begin(), m_born.end(), [&](double born) { return m_time - born < Life; });
    m_line.Points.erase(m_line.Points.begin(), m_line.Points.begin() + (old - m_born.begin()));
    m_born.erase(m_born.begin(), old);
    if (!m_born.empty() && glm::distance(m_line.Points.back(), position) < Distance) return;
    m_line.Points.push_back(position);
    m_born.push_back(m_time);
}

void Trail::Clear() {
    m_line.Points.clear();
    m_born.clear();
}

}  // namespace Engine
