#pragma once

#include "game/Fishery/Match/FisheryHost.h"
#include "game/Fishery/Match/Schedule.h"

namespace Varnok {

// The two who play along by themselves. They shoot, and change their weapons; one of them uses items, the other
// artifacts. Their own games would report what they hit: here it is judged at once.
class Guests {
public:
    static constexpr int32_t Tags[] = {101, 102};

    explicit Guests(FisheryHost& host, uint32_t seed) : m_host(host), m_random(seed) {}

    // Somebody takes his place, with a weapon.
    static void Sit(int32_t tag, int32_t seat, int32_t weapon, const char* name);
    void Sit();

    void Begin();  // with a match
    void Play();
    void End();

private:
    struct Target {
        int32_t ID;
        Engine::Vector3 Place;
    };
    std::optional<Target> FindTarget();  // any fish in view

    void Shoot(int32_t tag);
    void ChangeWeapons();
    void UseItem();
    void UseArtifact();
    void Strike(int32_t tag, Engine::Vector3 place, float radius, float seconds);
    // One lets the other have his seat for a weapon more, then the player, and comes back once it is free.
    void Leave(float seconds);
    void ComeBack();

    FisheryHost& m_host;
    Engine::Random m_random;
    Schedule m_schedule;
    size_t m_weapons = 0, m_item = 0, m_artifact = 0;  // how many they have had
    bool m_isAlone = false;
    int64_t m_gold = 0;  // of the one who is away
};

}  // namespace Varnok
