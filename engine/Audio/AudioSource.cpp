/*
 * Awake hands the recorded settings to the player, which OnEnable starts if PlayOnAwake is set.
 */
#include "engine/Audio/AudioSource.h"

namespace Engine {

ENGINE_REGISTER(AudioSource, Component);

void AudioSource::Awake() {
    Player.SetClip(AudioClip::Load(Clip));
    Player.SetLooping(Loop);
    Player.SetVolume(Volume);
}

void AudioSource::OnEnable() {
    if (PlayOnAwake) Player.Play();
}

}  // namespace Engine
