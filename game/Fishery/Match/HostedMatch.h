#pragma once

#include "engine/Scene/SceneObject.h"
#include "game/Fishery/FisheryEvents.h"
#include "game/Fishery/Match/FisheryHost.h"

namespace Varnok {

// Everything that a match needs on one machine, from its making to its end: the rules, the world's systems, and a host.
// He seats the player and two guests who play by themselves, sets tasks, and sends the boss when they are done. A
// turtle leaves the player an artifact, and a boss hunts for whoever caught it.
//
// The world and the scene with its seats come first. Who has it updates it in each frame.
class HostedMatch {
public:
    explicit HostedMatch(uint32_t seed);
    ~HostedMatch();
    void Update();

    FisheryHost& Host() const { return *m_host; }

    static constexpr int32_t Player = 100, Guests[] = {101, 102};

private:
    // A shot of a guest, on its way.
    struct Shot {
        double Lands;
        SeatTag Who;
        int32_t Target;
    };

    void LetPrepare();
    void Begin();
    void Caught(SeatTag who, int32_t uniqueID, int32_t kind);
    void GiveArtifact(SeatTag who);
    void SendBoss();
    void LetHunt(SeatTag who);
    void LetGuestsPlay();

    Engine::Ref<FisheryHost> m_host;
    Engine::Ref<Engine::SceneObject> m_bullets;  // what weapons shoot with
    Engine::Random m_random;
    std::vector<Shot> m_shots;
    double m_next[std::size(Guests)] = {};  // when they shoot again
    int32_t m_boss = 0;                     // in the water, by its unique id
    bool m_playing = false;
    double m_begin = 0, m_end = 0;
};

}  // namespace Varnok
