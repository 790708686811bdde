/*
 * Turns the raw 32-bit draws of the generator into ranges, fractions, bytes and directions, and
 * seeds the two shared generators. Each of those is seeded once, at its first use, so fixed seeds
 * reach it only if they are in force by then.
 */
#include "engine/Core/Random.h"

#include <openssl/rand.h>

#include <optional>
#include <stdexcept>

namespace Engine {
namespace {
std::optional<uint32_t> g_fixedSeed;
}

int32_t Random::Int(int32_t min, int32_t max) {
    if (min >= max) return min;
    // Scales the draw instead of taking a remainder: for Int(0, 6), a draw of 0x80000000 gives 3.
    // The 64-bit difference holds even the widest range.
    const uint64_t count = static_cast<uint64_t>(int64_t(max) - min);
    return static_cast<int32_t>(min + static_cast<int64_t>(Next() * count >> 32));
}

double Random::Double() {
    return Next() * 0x1p-32;
}

float Random::Float() {
    // A float holds 24 bits exactly; more could round up to 1.
    return static_cast<float>(Next() >> 8) * 0x1p-24f;
}

float Random::Float(float min, float max) {
    const float value = min + (max - min) * (static_cast<float>(Next() >> 8) / 0xFFFFFF);
    return std::clamp(value, std::min(min, max), std::max(min, max));
}

void Random::Bytes(std::span<uint8_t> bytes) {
    for (uint8_t& byte : bytes) byte = static_cast<uint8_t>(Next() >> 24);
}

Vector3 Random::OnUnitSphere() {
    // Slices of equal height have equal surface.
    const float z = Float(-1, 1), angle = Float() * 2 * Pi, radius = std::sqrt(1 - z * z);
    return {radius * std::cos(angle), radius * std::sin(angle), z};
}

Vector3 Random::InsideUnitSphere() {
    const Vector3 direction = OnUnitSphere();
    // The cube root spreads the points evenly, as volume grows with the cube of the radius.
    return direction * std::cbrt(Float());
}

Random& SharedRandom() {
    static Random random(RandomSeed());
    return random;
}

Random& SharedSphereRandom() {
    static Random random(RandomSeed());
    return random;
}

uint32_t RandomSeed() {
    if (g_fixedSeed) return (*g_fixedSeed)++;
    uint8_t bytes[4];
    if (RAND_bytes(bytes, sizeof bytes) != 1) throw std::runtime_error("the system's random source gives nothing");
    return uint32_t(bytes[0]) | uint32_t(bytes[1]) << 8 | uint32_t(bytes[2]) << 16 | uint32_t(bytes[3]) << 24;
}

FixedRandomSeeds::FixedRandomSeeds(uint32_t first) {
    g_fixedSeed = first;
}

FixedRandomSeeds::~FixedRandomSeeds() {
    g_fixedSeed.reset();
}

}  // namespace Engine
