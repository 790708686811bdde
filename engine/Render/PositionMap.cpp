/*
 * Keeps corner positions as packed half floats and looks them up for a moment of an animation.
 * PositionMaps enters itself under a number, Use writes that number into a material as a float,
 * and Of turns it back into the object. Corner then picks layer and frame and can blend two of
 * them.
 */
#include "engine/Render/PositionMap.h"

#include <glm/gtc/packing.hpp>

#include "engine/Render/Material.h"

namespace Engine {
namespace {

// By number. Main thread only.
std::unordered_map<int32_t, const PositionMaps*>& InUse() {
    // Never deleted, so that maps destroyed while the process ends can still take themselves out.
    static auto* maps = new std::unordered_map<int32_t, const PositionMaps*>;
    return *maps;
}
// Counted up before use, so the first number is 1 and a value of 0 finds nothing.
int32_t s_last = 0;

}  // namespace

PositionMap::PositionMap(std::string name, int width, int height)
    : Name(std::move(name)),
      Width(std::max(width, 1)),
      Height(std::max(height, 1)),
      m_pixels(size_t(Width) * size_t(Height)) {}

Vector4 PositionMap::At(int x, int y) const {
    const size_t column = size_t(std::clamp(x, 0, Width - 1)), row = size_t(std::clamp(y, 0, Height - 1));
    return glm::unpackHalf4x16(m_pixels[row * size_t(Width) + column]);
}
void PositionMap::Set(int x, int y, Vector4 value) {
    if (x < 0 || y < 0 || x >= Width || y >= Height) return;
    m_pixels[size_t(y) * size_t(Width) + size_t(x)] = glm::packHalf4x16(value);
}

PositionMaps::PositionMaps() : m_number(++s_last) {
    InUse()[m_number] = this;
}
PositionMaps::~PositionMaps() {
    InUse().erase(m_number);
}

void PositionMaps::Use(Material& material) const {
    material.Set(PropertyOf("_PositionMap"), float(m_number));
}
Ref<const PositionMaps> PositionMaps::Of(float value) {
    const auto found = InUse().find(int32_t(value));
    return found == InUse().end() ? nullptr : found->second;
}

Vector3 PositionMaps::Corner(size_t corner, const Vector4& time, int frames, bool smooth) const {
    if (Layers.empty() || frames < 1) return {};
    const auto at = [&](float moment, float layer) {
        const PositionMap& map = *Layers[size_t(std::clamp(layer, 0.0f, float(Layers.size() - 1)))];
        const int frame = int(moment * float(frames));
        // With 3 frames on a map 4 wide and 6 high, corner 5 at moment 0.5 is in frame 1, at
        // column 1 and row 1 * 2 + 1 = 3. Moment 1 leads below the last row, where At clamps.
        return Vector3(map.At(int(corner) % map.Width, frame * (map.Height / frames) + int(corner) / map.Width));
    };
    const Vector3 now = at(time.x, time.y);
    return smooth ? glm::mix(now, at(time.z, time.w), glm::fract(time.x * float(frames))) : now;
}

}  // namespace Engine
