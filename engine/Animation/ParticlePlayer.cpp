/*
 * Emits sparks at a steady rate and works out where each is from its age alone, so no position is
 * carried from frame to frame. The constructor draws the look from a hash of the address; Play
 * opens a pass, and Advance drops old sparks, emits those due through Emit and rebuilds the
 * particle list. The spans handed out point into that list and hold only until it next changes.
 */
#include "engine/Animation/ParticlePlayer.h"

#include <random>

#include "engine/Core/Hash.h"

namespace Engine {
namespace {

// From a to b.
float Between(std::minstd_rand& random, float a, float b) {
    // Both ends can occur: the remainder runs from 0 to 9999, and 9999 / 9999 is 1.
    return a + (b - a) * static_cast<float>(random() % 10000) / 9999;
}

Vector2 PointOn(const Mesh& shape, std::minstd_rand& random) {
    if (shape.Indices.empty()) return Vector2(0);
    const size_t triangle = random() % (shape.Indices.size() / 3) * 3;
    const auto corner = [&](size_t i) { return Vector2(shape.Positions[shape.Indices[triangle + i]]); };
    float a = Between(random, 0, 1), b = Between(random, 0, 1);
    // Folds the far half of the parallelogram back into the triangle: 0.75 and 0.5 become 0.25 and
    // 0.5.
    if (a + b > 1) a = 1 - a, b = 1 - b;
    return corner(0) + a * (corner(1) - corner(0)) + b * (corner(2) - corner(0));
}

}  // namespace

ParticlePlayer::ParticlePlayer(const std::string& address) : m_seed(HashText(address)) {
    std::minstd_rand random(m_seed);
    m_interval = 1 / Between(random, 25, 50);
    Life = Between(random, 0.5f, 1.0f);
    m_size = Between(random, 0.08f, 0.18f);
    m_fall = Between(random, -2, 1);
    // Warm or cold light.
    const float warmth = Between(random, 0, 1);
    m_tint = {0.5f + 0.5f * warmth, 0.75f, 1 - 0.7f * warmth};
    // Room for the sparks alive at once: a life of 1 s at 50 per second gives about 52.
    m_sparks.reserve(static_cast<size_t>(Life / m_interval) + 2);
    m_particles.reserve(m_sparks.capacity());
}

void ParticlePlayer::Play() {
    if (std::exchange(m_emitting, true)) return;
    m_next = m_time;
    m_end = m_time + Duration;
}

void ParticlePlayer::Stop() {
    m_emitting = false;
}

void ParticlePlayer::Clear() {
    m_sparks.clear();
    m_particles.clear();
}

void ParticlePlayer::Emit(double born) {
    // Each spark has its own generator, and the count rises even when Most turns the spark away,
    // so later ones keep their look.
    std::minstd_rand random(m_seed + ++m_count * 2654435761u);
    random.discard(1);
    if (m_sparks.size() >= Most) return;
    const float direction = Between(random, 0, 6.2831853f), speed = Between(random, 0.4f, 1.6f);
    m_sparks.push_back({.Born = born,
                        .Origin = Shape ? PointOn(*Shape, random) : Vector2(0),
                        .Speed = Vector2(std::cos(direction), std::sin(direction)) * speed,
                        .Turn = Between(random, -3, 3),
                        .Size = m_size * Between(random, 0.6f, 1.4f),
                        .Angle = StartRotation});
}

void ParticlePlayer::Advance(float seconds) {
    if (!IsAlive()) return;
    m_time += seconds;
    std::erase_if(m_sparks, [&](const Spark& spark) { return m_time - spark.Born >= Life; });
    if (m_emitting) {
        const double until = Loop ? m_time : std::min(m_time, m_end);
        // Those born and gone within a long frame are left out.
        for (m_next = std::max(m_next, m_time - Life); m_next < until; m_next += m_interval) Emit(m_next);
        m_emitting = Loop || m_time < m_end;
    }

    m_particles.clear();
    for (const Spark& spark : m_sparks) {
        const float age = static_cast<float>(m_time - spark.Born), left = 1 - age / Life;
        Particle& particle = m_particles.emplace_back();
        particle.Position = spark.Origin + SpeedScale * (spark.Speed * age + Vector2(0, m_fall * age * age / 2));
        particle.Size = spark.Size * left;
        particle.Angle = spark.Angle + spark.Turn * age;
        particle.Tint = {m_tint.r, m_tint.g, m_tint.b, left};
    }
}

}  // namespace Engine
