#pragma once

#include <cstdint>
#include <random>
#include <span>

#include "engine/Core/Math.h"

namespace Engine {

// A generator that gives the same numbers for the same seed on every machine. Each number takes one draw, whatever its
// range. Not for use by several threads at a time.
class Random {
public:
    explicit Random(uint32_t seed) : m_generator(seed) {}
    void Seed(uint32_t seed) { m_generator.seed(seed); }

    uint32_t Next() { return m_generator(); }
    // From min to max - 1; min when the range is empty.
    int32_t Int(int32_t min, int32_t max);
    int32_t Int(int32_t max) { return Int(0, max); }
    double Double();                    // from 0 to below 1
    float Float();                      // from 0 to below 1
    float Float(float min, float max);  // both bounds included
    void Bytes(std::span<uint8_t> bytes);
    Vector3 OnUnitSphere();
    Vector3 InsideUnitSphere();

private:
    std::mt19937 m_generator;
};

// The shared source of the main thread. The number and order of its draws are behaviour: a test that seeds it sees the
// same game again.
Random& SharedRandom();
// The shared source for random points and directions, kept apart so that effects don't disturb the rules.
Random& SharedSphereRandom();

// Four bytes from the system's secure source. Tests fix them: while `Fixed` lives, the seeds count up from its start.
uint32_t RandomSeed();
class FixedRandomSeeds {
public:
    explicit FixedRandomSeeds(uint32_t first);
    ~FixedRandomSeeds();
};

// The small generator of effects and jobs: a value that is cheap to make for each draw.
class XorShift32 {
public:
    // 0 would never leave 0, so it is replaced.
    explicit constexpr XorShift32(uint32_t state) : m_state(state ? state : 0x6E624EB7u) {}

    constexpr uint32_t Next() {
        m_state ^= m_state << 13;
        m_state ^= m_state >> 17;
        m_state ^= m_state << 5;
        return m_state;
    }
    // From 0 to below 1, out of the new state's upper 23 bits.
    constexpr float Float() { return static_cast<float>(Next() >> 9) * 0x1p-23f; }
    constexpr float Float(float min, float max) { return min + Float() * (max - min); }
    constexpr uint32_t State() const { return m_state; }

private:
    uint32_t m_state;
};

}  // namespace Engine
