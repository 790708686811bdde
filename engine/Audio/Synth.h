#pragma once

#include <string_view>

#include "engine/Audio/AudioClip.h"

// Small quiet sounds in the place of files: plucked notes of one scale, so that whatever plays together goes together.
// The address decides the notes; its folder decides whether they are music, a voice, a click or an effect.
namespace Engine::Synth {

double Length(std::string_view address);
SoundSamples Make(std::string_view address);

}  // namespace Engine::Synth
