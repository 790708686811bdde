#pragma once

#include "engine/Scene/Component.h"

namespace Varnok {

// Starts the services of the game and runs them in every frame, from the Logo scene to the end of the program.
class Driver : public Engine::Component {
public:
    void Awake() override;
    void Update() override;
    void OtherTick();  // every 0.1 s of game time
    void OnApplicationQuit() override;
    void OnDestroy() override;
};

}  // namespace Varnok
