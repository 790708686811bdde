/*
 * Once an arena battle has started, takes a step each frame in the direction of the joystick,
 * clamps it to a rectangle round the starting place and eases the object there.
 */
#include "engine/Core/Time.h"
#include "engine/Scene/SceneObject.h"
#include "game/Battle/InGamingData.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace Varnok {

// In an arena, the player's joystick moves the camera, up to so far from where it starts.
class ArenaCameraController : public Engine::Component {
public:
    void Start() override { centerPoint = Object().Position(); }
    void LateUpdate() override {
        using VK_Base::InGamingData;
        if (!InGamingData::InArenaGame() || InGamingData::msBattleState != EBattleState::eStarted) return;
        const float delta = Engine::Time::Delta();
        const Engine::Vector3 here = Object().Position(), range(xRange, yRange, 0);
        const Engine::Vector3 way(Engine::Vector2(PlayerSelfDatabase::joystickDir), 0);
        // With centre x 0, xRange 10 and a full push right at x 9.5, a frame of 0.02 s asks for
        // 11.5 and gets 10.
        Engine::Vector3 target = glm::clamp(here + way * (moveSpeed * delta), centerPoint - range, centerPoint + range);
        // range.z is 0, so the clamp alone would pull the camera back to its starting depth.
        target.z = here.z;
        Object().SetPosition(Engine::SmoothDamp(here, target, currentVelocity, smoothTime, delta));
    }

    float xRange = 10, yRange = 15, moveSpeed = 100;
    float smoothTime = 0.2f;
    ENGINE_RECORD(ArenaCameraController, xRange, yRange, moveSpeed, smoothTime)

private:
    Engine::Vector3 centerPoint, currentVelocity;
};
ENGINE_REGISTER(ArenaCameraController, Engine::Component);

}  // namespace Varnok
