#pragma once

#include "game/Fishery/Match/FisheryHost.h"
#include "game/Fishery/Match/Schedule.h"

namespace Varnok {

// Who comes into a match beside the fish that swim past: bosses that wait, fish that strike back, hunt or devour, and
// swarms that attack the seats. All have come once in three minutes.
class Visitors {
public:
    explicit Visitors(FisheryHost& host);
    ~Visitors();

    void Begin();  // with a match
    void Update();
    void End();

private:
    // Each takes a kind of fish.
    void AwaitBoss(int32_t kind);
    void SendStriker(int32_t kind);
    void SummonHunter(int32_t kind);
    void SendDevourer(int32_t kind);
    void SendAttackers(int32_t kind);

    void LeadAttackers();

    using Shown = std::pair<Engine::Ref<Engine::SceneObject>, Engine::Entity>;
    FisheryHost& m_host;
    Schedule m_schedule;
    std::vector<Shown> m_shown;  // scene objects, and the fish that each shows
    const ListenerOf<Engine::Ref<Engine::SceneObject>, Engine::Entity> m_attach;
};

}  // namespace Varnok
