#pragma once

#include <limits>
#include <memory>
#include <vector>

#include "game/World/Avoidance/OrcaRecords.h"

namespace Varnok {

// A place in the world that groups hold: agents are such, and the corners of obstacles.
struct Vertex {
    Engine::Vector3 position;
};

// Vertices in order, each of them once. They may be in several groups, and live as long as somebody holds them. An
// index outside of the group throws.
template <class T>
class VertexGroup {
public:
    using Ptr = std::shared_ptr<T>;
    using Vector3 = Engine::Vector3;

    Ptr Add(Vector3 position = {}) { return Insert(GetCount(), position); }
    const Ptr& Add(const Ptr& vertex) {
        if (GetIndex(*vertex) < 0) m_Vertices.push_back(vertex);
        return vertex;
    }
    Ptr Insert(int index, Vector3 position) {
        const auto vertex = std::make_shared<T>();
        vertex->position = position;
        return Insert(index, vertex);
    }
    // Before the one that stands there now; one of the group moves.
    const Ptr& Insert(int index, const Ptr& vertex) {
        const int old = GetIndex(*vertex);
        if (old == index) return vertex;
        m_Vertices.insert(m_Vertices.begin() + index, vertex);
        if (old >= 0) m_Vertices.erase(m_Vertices.begin() + (old < index ? old : old + 1));
        return vertex;
    }
    Ptr RemoveAt(int index) {
        const Ptr vertex = GetVertex(index);
        m_Vertices.erase(m_Vertices.begin() + index);
        return vertex;
    }
    Ptr Remove(const T& vertex) { return RemoveAt(GetIndex(vertex)); }
    Ptr Shift() { return m_Vertices.empty() ? nullptr : RemoveAt(0); }
    Ptr Pop() { return m_Vertices.empty() ? nullptr : RemoveAt(GetCount() - 1); }
    void Clear() { m_Vertices.clear(); }
    void Reverse() { std::reverse(m_Vertices.begin(), m_Vertices.end()); }
    void Offset(Vector3 offset) {
        for (const Ptr& vertex : m_Vertices) vertex->position += offset;
    }

    int GetCount() const { return static_cast<int>(m_Vertices.size()); }
    const Ptr& GetVertex(int index) const { return m_Vertices.at(static_cast<size_t>(index)); }
    const std::vector<Ptr>& GetVertices() const { return m_Vertices; }
    // -1 when there is none.
    int GetIndex(const T& vertex) const {
        const auto found =
            std::find_if(m_Vertices.begin(), m_Vertices.end(), [&](const Ptr& held) { return held.get() == &vertex; });
        return found == m_Vertices.end() ? -1 : static_cast<int>(found - m_Vertices.begin());
    }
    // `except` is passed over. The first of several that are equally near.
    int GetNearestVertexIndex(Vector3 position, const T* except = nullptr) const {
        int nearest = -1;
        float least = std::numeric_limits<float>::infinity();
        for (int i = 0; i < GetCount(); ++i) {
            const Vector3 away = GetVertex(i)->position - position;
            if (GetVertex(i).get() == except || !(glm::dot(away, away) < least)) continue;
            least = glm::dot(away, away);
            nearest = i;
        }
        return nearest;
    }
    int GetNearestVertexIndex(const T& vertex) const { return GetNearestVertexIndex(vertex.position, &vertex); }

private:
    std::vector<Ptr> m_Vertices;
};

}  // namespace Varnok
