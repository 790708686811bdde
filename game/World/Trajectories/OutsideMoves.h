#pragma once

#include "game/World/Animation/AnimationComponents.h"
#include "game/World/Cameras/CameraCenterLocator.h"
#include "game/World/Simulation/Bakers.h"

// Whoever gets an OutsideLocateTag walks out of view and is removed there.
namespace Varnok {

// How it walks. Those without one walk by the defaults.
struct MoveOutsideComponent {
    bool syncRot = false;  // turns to where it goes
    OutsideLocateMode locateMode = OutsideLocateMode::ReverseCenter;
    AnimStateID outsideAnimID = AnimStateID::Moving;  // of the scene object that shows it
    float time = 0, estimate = 0;                     // since its start, and until it is there
    float multiple = 2;                               // of its own speed
    float distance = 10;                              // pixels beyond the edge
    Engine::Vector3 origin{}, terminal{};

    void LocateTerminal(Engine::Vector3 position, float speed);
};

class MoveOutsideAuthoring final : public Authoring {
public:
    bool syncRot = false;
    OutsideLocateMode locateMode = OutsideLocateMode::ReverseCenter;
    AnimStateID outsideAnimID = AnimStateID::Moving;
    float multiple = 2, distance = 10;
    ENGINE_RECORD(MoveOutsideAuthoring, syncRot, locateMode, outsideAnimID, multiple, distance)
};

}  // namespace Varnok
