#pragma once

#include "engine/Audio/SoundMixer.h"

// The loudspeaker. Only a program that wants to be heard opens it; everything else about sounds works without.
namespace Engine::SoundOutput {

// False, after one plain sentence in the log, when the machine has no sound device.
bool Open();
void Close();
bool IsOpen();
// Only while open.
void Play(std::shared_ptr<Voice> voice);
// All sounds wait, and go on from there.
void Hold(bool holds);
// Looks for a device again when the one that was open has gone, every 5 seconds until there is one. Until then the
// sounds run on unheard. For the frame loop.
void Keep();

// Reads a sound file of any common kind, with or without a device. Throws std::runtime_error.
SoundSamples Decode(const std::filesystem::path& file);

}  // namespace Engine::SoundOutput
