#pragma once

#include <span>
#include <string>
#include <vector>

#include "engine/Render/Sprites.h"

namespace Engine {

struct Particle {
    Vector2 Position;  // seen from the emitter
    float Size = 0;    // fades to nothing at the end of its life
    float Angle = 0;   // radians
    Colour Tint;
};

// Sparks whose look comes from an address, the same each time. They end by themselves.
class ParticlePlayer {
public:
    explicit ParticlePlayer(const std::string& address);

    void Play();   // goes on when it is emitting already
    void Stop();   // emits no more; what flies finishes its way
    void Clear();  // removes what flies
    bool IsEmitting() const { return m_emitting; }
    bool IsAlive() const { return m_emitting || !m_sparks.empty(); }

    void Advance(float seconds);
    std::span<const Particle> Particles() const { return m_particles; }

    bool Loop = false;
    float Duration = 1;       // seconds of emission in one pass
    float StartRotation = 0;  // radians, of those emitted from now on
    float LengthScale = 1;    // how far the renderer stretches them along their way
    float SpeedScale = 1;     // 0 leaves them where they are born
    float Life;               // seconds, of each
    size_t Most = SIZE_MAX;   // at the same time
    Ref<const Mesh> Shape;    // they are born anywhere on it; none: in one point

private:
    struct Spark {
        double Born;
        Vector2 Origin, Speed;
        float Turn, Size, Angle;
    };
    void Emit(double born);

    uint32_t m_seed;
    float m_interval, m_size, m_fall;
    Colour m_tint;

    bool m_emitting = false;
    double m_time = 0;
    double m_next = 0;  // when the next one is due
    double m_end = 0;   // of the current pass
    uint32_t m_count = 0;
    std::vector<Spark> m_sparks;
    std::vector<Particle> m_particles;
};

}  // namespace Engine
