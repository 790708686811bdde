#pragma once

#include <string>

#include "engine/Core/Math.h"

namespace Bot {

// A test player. He sees what a person sees, thinks a few times a second, and holds the keys that a person would hold.
class Player {
public:
    Player();
    ~Player();
    Player(const Player&) = delete;

    void Think();  // once a frame

private:
    Engine::Vector2 Steer() const;
    void Press();

    std::string m_keys;  // typed in the next frame
    int m_input = 0;     // his place in the frame
    double m_nextLook = 0;
};

}  // namespace Bot
