/*
 * Builds a mesh of a fixed number of quads, and turns body parts into text and back. SetQuad and
 * SetIgnoreIndex only store values; the mesh changes when RefreshMesh is called.
 */
#include "game/Rules/Look/AnimUnits.h"

#include <stdexcept>

#include "engine/Core/Numbers.h"
#include "game/Basics/Text/StringConverter.h"

namespace Varnok {

using Engine::Vector2, Engine::Vector3;

AnimUnitMeshGenerator::AnimUnitMeshGenerator(int32_t quadsLength) : m_Quads(static_cast<size_t>(quadsLength)) {
    m_Mesh->Positions.resize(4 * m_Quads.size());
    m_Mesh->Uvs.resize(4 * m_Quads.size());
    for (uint32_t first = 0; first < 4 * m_Quads.size(); first += 4)
        for (const uint32_t corner : {0, 1, 2, 2, 1, 3}) m_Mesh->Indices.push_back(first + corner);
}

void AnimUnitMeshGenerator::RefreshMesh() {
    if (m_Quads.empty()) return;
    // Kept within the quads there are: of 4 quads, -1 shows none and 10 shows all.
    const size_t shown = std::min(static_cast<size_t>(std::max(m_IgnoreIndex, 0)), m_Quads.size());
    const Vector3 hidden = m_Mesh->Positions[0];
    for (size_t i = 0; i < shown; ++i) {
        const auto& [corners, uv] = m_Quads[i];
        const Vector2 places[] = {corners.v01, corners.v11, corners.v00, corners.v10};
        const Vector2 uvs[] = {{uv.uv00.x, uv.uv11.y}, uv.uv11, uv.uv00, {uv.uv11.x, uv.uv00.y}};
        for (size_t corner = 0; corner < 4; ++corner) {
            m_Mesh->Positions[4 * i + corner] = Vector3(places[corner], 0);
            m_Mesh->Uvs[4 * i + corner] = uvs[corner];
        }
    }
    // All corners of an unused quad fall on one point, so it has no area to draw.
    std::fill(m_Mesh->Positions.begin() + static_cast<ptrdiff_t>(4 * shown), m_Mesh->Positions.end(), hidden);
}

namespace {
constexpr const char* mc_Separator = "#BODYPART#";
}

Bodypart::Bodypart(int32_t id) : Bodypart(id, Engine::ToText(static_cast<Part>(id))) {}

std::string Bodypart::Pack() const {
    return std::to_string(id) + mc_Separator + name;
}

Bodypart Bodypart::Parse(const std::string& input) {
    // Without the separator the text must be the name of a Part: "Head" gives id 0.
    if (input.find(mc_Separator) == input.npos)
        return Bodypart(static_cast<int32_t>(StringConverter::ParseEnum<Part>(input)));
    const auto pieces = StringConverter::Split(input, mc_Separator);
    const auto id = Engine::Parse<int32_t>(pieces[0]);
    if (!id) throw std::invalid_argument("a part of a body needs a number: " + input);
    return {*id, pieces[1]};
}

}  // namespace Varnok
