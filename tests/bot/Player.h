#pragma once

#include <optional>

#include "engine/UI/Driver.h"
#include "tests/bot/Battles.h"

namespace Bot {

// A test player. He sees what a person sees, thinks a few times a second, and has two thumbs. A new one walks away from
// monsters, and leaves the soldiers to themselves. One who stands still only takes what he is offered.
class Player {
public:
    explicit Player(Manner manner) : m_manner(manner) {}
    ~Player();
    Player(const Player&) = delete;

    void Think();  // once a frame

private:
    std::optional<Engine::Vector2> Wanted() const;
    void Hold(Engine::Vector2 way);
    Engine::Vector2 Steer() const;
    Engine::Vector2 Flee() const;

    Engine::Driver m_finger;
    const Manner m_manner;
    bool m_isHolding = false;
    double m_nextLook = 0;
};

}  // namespace Bot
