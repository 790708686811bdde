#pragma once

#include "engine/App/WorldView.h"
#include "engine/Core/Task.h"

namespace Varnok {

// The small answers of the game to a touch. All of them run on in a pause.
class SimpleEffectManager {
public:
    using Ended = Engine::Action<>;

    static void UIValidClickSound() { Play(1001); }
    static void UIInvalidClickSound() { Play(1002); }
    static void BuildingLandClickSound() { Play(1011); }
    static void BuildingWaterClickSound() { Play(1012); }
    static void BuildingDragSound() { Play(1013); }
    static void BuildingValidOccupySound() { Play(1014); }
    static void BuildingInvalidOccupySound() { Play(1015); }
    static void HeroClickSound() { Play(1011); }
    static void HeroDragSound() { Play(1013); }
    static void HeroValidOccupySound() { Play(1014); }
    static void HeroInvalidOccupySound() { Play(1015); }

    // The object starts smaller or larger and springs back.
    static void ClickShrinkRecover(const Engine::Ref<Engine::SceneObject>& object, const Ended& ended = {});
    static void ClickExpandRecover(const Engine::Ref<Engine::SceneObject>& object, const Ended& ended = {});
    // Moves the height of the camera's view, or its angle, within some seconds.
    static void ViewTween(const Engine::Ref<Engine::CameraView>& camera, float start, float finish, float time,
                          const Ended& ended = {});

private:
    static void Play(int32_t audioID);
};

}  // namespace Varnok
