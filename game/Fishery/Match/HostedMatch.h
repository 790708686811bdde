#pragma once

#include "engine/Scene/SceneObject.h"
#include "game/Fishery/FisheryEvents.h"
#include "game/Fishery/Match/Guests.h"
#include "game/Fishery/Match/Visitors.h"

namespace Varnok {

// Everything that a match needs on one machine, from its making to its end: the rules, the world's systems, and a host.
// He seats the player and two guests, sets tasks, and sends the boss when they are done. A turtle leaves the player an
// artifact, and a boss hunts for whoever caught it. Between two matches the player has the water for himself, changes
// his stake, and tries what he owns.
//
// The world and the scene with its seats come first. Who has it updates it in each frame.
class HostedMatch {
public:
    explicit HostedMatch(uint32_t seed);
    ~HostedMatch();
    void Update();

    FisheryHost& Host() const { return *m_host; }

    static constexpr int32_t Player = 100;

private:
    void Begin();
    void End();
    void Rest();
    void LetPrepare();
    void GoBack();  // to the match
    void Hit(const FisheryHost::Hit& hit);
    void SendBoss();
    void LetHunt(const FisheryHost::Hit& boss);
    void CallHelpers(int32_t bossID, int32_t assistor, const BossParameter& boss);

    Engine::Ref<FisheryHost> m_host;
    Guests m_guests;
    Visitors m_visitors;
    Engine::Ref<Engine::SceneObject> m_bullets;     // what weapons shoot with
    Engine::Ref<Engine::SceneObject> m_exhibition;  // what there is to see between matches
    const ListenerOf<int32_t, int32_t, BossParameter> m_helpers;
    int32_t m_boss = 0;     // in the water, by its unique id
    size_t m_artifact = 0;  // the next one for the player
    bool m_playing = false, m_resting = false, m_preparing = false;
    double m_begin = 0, m_end = 0;
};

}  // namespace Varnok
