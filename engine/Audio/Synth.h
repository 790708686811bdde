#pragma once

#include <string_view>

#include "engine/Audio/AudioClip.h"

// Small quiet sounds in the place of files. Those with a known name, such as "Blade" or "PickUp", sound like it. All
// others are notes of one scale, so that whatever plays together goes together: the address decides which, and its
// folder whether they are music, a voice, a click or an effect.
namespace Engine::Synth {

double Length(std::string_view address);
SoundSamples Make(std::string_view address);

}  // namespace Engine::Synth
