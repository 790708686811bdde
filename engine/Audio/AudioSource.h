#pragma once

#include "engine/Audio/SoundPlayer.h"
#include "engine/Scene/SceneObject.h"

namespace Engine {

// A sound player that belongs to a scene object and falls silent with it.
class AudioSource final : public Component {
public:
    SoundPlayer Player;

    void PlayClip(const std::string& address) {
        Player.SetClip(AudioClip::Load(address));
        Player.Play();
    }
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override { Player.Stop(); }

    std::string Clip;  // played whenever the object becomes active, when PlayOnAwake says so
    bool PlayOnAwake = false, Loop = false;
    float Volume = 1;
    ENGINE_RECORD(AudioSource, Clip, PlayOnAwake, Loop, Volume)
};

}  // namespace Engine
