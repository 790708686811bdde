#include "engine/Audio/SoundOutput.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include "engine/Core/Log.h"
#include "engine/Core/Time.h"

namespace Engine {
namespace {

constexpr int Rate = 44100;
constexpr int Channels = 2;

constexpr int Block = 1024;

bool s_open = false;
std::atomic<bool> s_holds = false;
std::atomic<bool> s_isGone = false;  // the device that was open
double s_nextLook = 0;
// Lives as long as the process, since the device's thread uses it.
SoundMixer& Mixer() {
    static auto* mixer = new SoundMixer;
    return *mixer;
}

// Sizes that stand in a sound file decide how much memory its decoder asks for, so all that it asks for is counted.
class DecoderMemory {
public:
    DecoderMemory() { s_left = 256 << 20; }  // some ten minutes of music
    ~DecoderMemory() { s_left = Unlimited; }

private:
    static constexpr size_t Unlimited = SIZE_MAX;
    static inline thread_local size_t s_left = Unlimited;
    static inline SDL_malloc_func s_malloc;
    static inline SDL_calloc_func s_calloc;
    static inline SDL_realloc_func s_realloc;
    static inline SDL_free_func s_free;

    static bool Take(size_t size) {
        if (s_left == Unlimited) return true;
        if (size > s_left) return false;
        s_left -= size;
        return true;
    }
    // Before any other thread runs.
    [[maybe_unused]] static inline const int s_joined = [] {
        SDL_GetMemoryFunctions(&s_malloc, &s_calloc, &s_realloc, &s_free);
        return SDL_SetMemoryFunctions(
            [](size_t size) { return Take(size) ? s_malloc(size) : nullptr; },
            [](size_t count, size_t size) { return Take(count * size) ? s_calloc(count, size) : nullptr; },
            [](void* old, size_t size) { return Take(size) ? s_realloc(old, size) : nullptr; }, s_free);
    }();
};

// SDL_mixer decodes only while a device is open; an empty driver name leaves the choice to the system.
bool OpenDevice(const char* driver, int block) {
    if (driver) SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, driver, SDL_HINT_OVERRIDE);
    const bool started = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
    if (driver) SDL_ResetHint(SDL_HINT_AUDIODRIVER);
    if (!started) return false;
    if (Mix_OpenAudioDevice(Rate, AUDIO_S16SYS, Channels, block, nullptr, 0) == 0) return true;
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return false;
}

void CloseDevice() {
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

// From any thread. Those that aren't open have the number 0.
int NoteGone(void*, SDL_Event* event) {
    if (event->type == SDL_AUDIODEVICEREMOVED && event->adevice.which && !event->adevice.iscapture) s_isGone = true;
    return 0;
}

bool OpenSpeaker(const char* driver, int block) {
    if (!OpenDevice(driver, block)) return false;
    SDL_AddEventWatch(NoteGone, nullptr);
    Mix_SetPostMix(
        [](void*, Uint8* stream, int bytes) {
            if (!s_holds) Mixer().Mix({reinterpret_cast<int16_t*>(stream), bytes / sizeof(int16_t)}, Rate);
        },
        nullptr);
    return true;
}

void CloseSpeaker() {
    SDL_DelEventWatch(NoteGone, nullptr);
    CloseDevice();
}

}  // namespace

bool SoundOutput::Open() {
    if (s_open) return true;
    s_isGone = false;
    if (!OpenSpeaker(nullptr, Block)) {
        Log::Warning("No sound device was found, so the game stays silent.");
        return false;
    }
    return s_open = true;
}

void SoundOutput::Close() {
    if (std::exchange(s_open, false)) CloseSpeaker();
}

bool SoundOutput::IsOpen() {
    return s_open;
}

void SoundOutput::Play(std::shared_ptr<Voice> voice) {
    if (s_open) Mixer().Add(std::move(voice));
}

void SoundOutput::Hold(bool holds) {
    s_holds = holds;
}

void SoundOutput::Keep() {
    constexpr double Pause = 5;
    static bool isTold = false;
    if (!s_open || Time::Real() < s_nextLook) return;
    if (!s_isGone) {
        isTold = false;
        return;
    }
    if (!std::exchange(isTold, true)) Log::Warning("The sound device has gone. The game is silent until it is back.");
    s_nextLook = Time::Real() + Pause;
    CloseSpeaker();
    s_isGone = false;
    if (OpenSpeaker(nullptr, Block)) return;
    s_isGone = true;
    // A small block, so that closing it again doesn't hold up a frame.
    if (!OpenSpeaker("dummy", 64)) Close();
}

SoundSamples SoundOutput::Decode(const std::filesystem::path& file) {
    // A small block, because closing waits until the last one has been played.
    if (!s_open && !OpenDevice("dummy", 64)) throw std::runtime_error(SDL_GetError());
    SoundSamples samples{.Rate = Rate, .Channels = Channels, .Data = {}};
    Mix_Chunk* chunk = [&] {
        const DecoderMemory limited;
        return Mix_LoadWAV(file.c_str());
    }();
    const std::string error = chunk ? "" : Mix_GetError();
    if (chunk) {
        const auto* first = reinterpret_cast<const int16_t*>(chunk->abuf);
        samples.Data.assign(first, first + chunk->alen / sizeof(int16_t));
        Mix_FreeChunk(chunk);
    }
    if (!s_open) CloseDevice();
    if (samples.Data.empty()) throw std::runtime_error(error.empty() ? "it is empty" : error);
    return samples;
}

}  // namespace Engine
