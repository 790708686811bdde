#pragma once

#include <unordered_map>
#include <unordered_set>

#include "engine/Audio/AudioSource.h"
#include "engine/Core/OrderedMap.h"
#include "engine/Core/Task.h"

namespace Varnok {

class LoopAudioController;

// Plays music and sounds by their ids in the audio table; an id below 1 means none. One piece of music plays at a time,
// fading in and out; sounds play side by side. The scene's object "Driver" has the sources for both, and without them
// nothing is heard. Main thread only.
class AudioManager {
public:
    using Source = Engine::Ref<Engine::AudioSource>;
    using Clip = Engine::Ref<Engine::AudioClip>;

    // The clip of one row, loaded from the first request to the next clear.
    class Element final : public Engine::Counted {
    public:
        using Loaded = std::function<void(Element& element)>;
        explicit Element(int32_t id);

        // Requests that come while a load goes on are dropped.
        void Load(Loaded loaded);
        // A load that goes on ends first, and plays what was asked for until the next Tick.
        void Unload();
        // Cuts off whatever plays the clip.
        void Release();
        void AddLoopingAudioSource(const Source& source) { m_LoopingSources.push_back(source); }
        bool Tick();  // true once it is released
        float Loudness() const { return mVolume > 0.01f ? mVolume : 1; }

        const int32_t m_ID;
        std::string m_Name;  // address of the clip
        float mVolume = 1;
        Clip m_Clip;

    private:
        bool m_Loading = false;
        std::vector<Source> m_LoopingSources;
    };

    static void Initialize();
    static void Exit();
    static void Tick();  // in every frame
    static void Clear() {
        ClearMusic();
        ClearSound();
    }
    static void ClearMusic();
    static void ClearSound();

    // --- Music
    static void MusicPlay(int32_t audioID, bool bLoop);
    static void MusicPlay(const Engine::OrderedMap<int32_t, int32_t>& weights);  // one of them
    // Fades the music out when something comes after it, else stops it at once.
    static void MusicStop(Engine::Action<> stopCall = {});
    static void UnloadCurrentMusic();
    static void MusicPause();
    static void MusicResume();
    static void MusicOn() { MuteMusic(false); }
    static void MusicOff() { MuteMusic(true); }  // it runs on unheard

    // --- Sounds
    // On the first free source of the pool, up to the limit for one id. With `bAlwayPlay` on a source of its own.
    static void SoundPlay(int32_t audioID, bool bAlwayPlay);
    // Cuts off the last sound that was played in this way.
    static void SoundPlayNewest(int32_t audioID);
    // The callback gets the controller, to tie the sound to an entity.
    static void SoundPlayLoop(int32_t audioID,
                              std::function<void(const Engine::Ref<LoopAudioController>&)> onAudioSourceCreated = {});
    static void SoundStop();
    static void SoundOn() { MuteSound(false); }
    static void SoundOff() { MuteSound(true); }  // what plays already goes on to its end

    static void RegisterSoundAS(const Source& source);
    static void UnregisterSoundAS(const Source& source);
    static void RegisterSoundLimit(int32_t limit);
    static int32_t GetSoundSameCount(int32_t audioID) { return ms_SoundSameCount[audioID]; }
    static void SoundAccumulation(int32_t audioID) { ++ms_SoundSameCount[audioID]; }
    static void SoundDecrease(int32_t audioID);
    static bool CheckSound(int32_t audioID) { return GetSoundSameCount(audioID) <= ms_SoundSameLimit; }

    // --- Volumes, from 0 to 1
    static float MusicVolume() { return ms_MusicVolume; }
    static float SoundVolume() { return ms_SoundVolume; }
    static void ChangeMusicVolume(float volume);
    static void ChangeSoundVolume(float volume);

    static Engine::Ref<Element> GetElement(int32_t id);
    static void AddUnloadBuffer(const Engine::Ref<Element>& element);
    static void AddSoundBuffer(const Engine::Ref<Element>& element);
    static void ClearSoundBuffer();
    static bool FindSoundAS(Source& source);

    static inline int32_t msLastMusicID = 0;  // asked for last, played or not
    static inline Engine::Ref<Element> ms_MusicCurrent;

private:
    static void MuteMusic(bool mute);
    static void MuteSound(bool mute);
    static void PlayMusic(Element& element, bool bLoop);
    static void Silence();
    static void FadeIn();
    static void Fade(std::function<float(float share)> volume, Engine::Action<> ended);
    static void StopFade();

    static void LoadSound(int32_t audioID, Element::Loaded loaded);
    static void PlaySound(Element& element, bool bAlwayPlay);
    static void PlayNewestSound(Element& element);
    static void StartSound(const Source& source, const Element& element, bool loop = false);
    static void CutOff(const Clip& clip);

    static inline bool ms_MusicMute = false, ms_SoundMute = false;
    static inline int32_t ms_SoundSameLimit = 5;
    static inline float ms_MusicVolume = 0.4f, ms_SoundVolume = 1;
    static inline Source ms_MusicAS, ms_SoundAS, m_newestSource;
    static inline std::vector<Source> ms_SoundSrc;  // the pool
    static inline std::vector<Engine::Ref<Element>> ms_UnloadBuffer;
    static inline std::unordered_set<Engine::Ref<Element>> ms_SoundBuffer;  // played since the last clear
    static inline std::unordered_map<int32_t, Engine::Ref<Element>> ms_Elements;
    static inline std::unordered_map<int32_t, int32_t> ms_SoundSameCount;  // playing now
    static constexpr int32_t msFadeMilSecond = 1000, msFadeStep = 100;
};

}  // namespace Varnok
