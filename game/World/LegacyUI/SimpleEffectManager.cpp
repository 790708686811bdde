/*
 * Plays sounds by number and runs short tweens on an object's scale or a camera's view. The tweens
 * run on the real clock, and the caller's action is handed over as their completion.
 */
#include "game/World/LegacyUI/SimpleEffectManager.h"

#include "engine/Tween/Tween.h"
#include "game/World/Audio/AudioManager.h"

namespace Varnok {
namespace {

using Engine::Ref, Engine::Vector3, Engine::TweenClock;

void Spring(const Ref<Engine::SceneObject>& object, Vector3 from, const SimpleEffectManager::Ended& ended) {
    // Without an object nothing starts, so ended is not called either.
    if (!object) return;
    object->SetLocalScale(from);
    // The goal is a scale of 1, whatever scale the object had before.
    Engine::Tweens::Start(object, from, Vector3(1), 0.5f, TweenClock::Real,
                          [object = object.Get()](Vector3 scale) { object->SetLocalScale(scale); },
                          {.Ease = Engine::Ease::InOutBack, .OnComplete = ended});
}

}  // namespace

void SimpleEffectManager::Play(int32_t audioID) {
    AudioManager::SoundPlay(audioID, false);
}

void SimpleEffectManager::ClickShrinkRecover(const Ref<Engine::SceneObject>& object, const Ended& ended) {
    Spring(object, {0.9f, 0.9f, 1}, ended);
}
void SimpleEffectManager::ClickExpandRecover(const Ref<Engine::SceneObject>& object, const Ended& ended) {
    Spring(object, {1.5f, 1.5f, 1}, ended);
}

void SimpleEffectManager::ViewTween(const Ref<Engine::CameraView>& camera, float start, float finish, float time,
                                    const Ended& ended) {
    if (!camera) return;
    // Refers to the field inside the camera, chosen once by its projection. The tween's function
    // can therefore go on writing to it after this method has returned, for as long as the camera
    // exists.
    float& view = camera->Orthographic ? camera->Size : camera->FieldOfView;
    view = start;
    Engine::Tweens::Start(camera, start, finish, time, TweenClock::Real, [&view](float value) { view = value; },
                          {.Ease = Engine::Ease::Linear, .OnComplete = ended});
}

}  // namespace Varnok
