/*
 * Steps an object's local z angle by 30 degrees, at a pace that follows the frame rate: at 60
 * frames a second a full turn takes 2 seconds.
 */
#include "game/Screens/Widgets/RotateComponent.h"

#include "engine/Core/Time.h"

namespace VK_UI {

ENGINE_REGISTER(RotateComponent, Engine::Component);

void RotateComponent::Update() {
    if (Engine::Time::FrameCount() % 10) return;
    Object().SetLocalAngles(Object().LocalAngles() - Engine::Vector3(0, 0, 30));
}

}  // namespace VK_UI
