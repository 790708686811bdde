#pragma once

#include "engine/Audio/AudioSource.h"
#include "game/Basics/Assets/AddressManager.h"
#include "game/World/Simulation/Bakers.h"

// What scenes and effects carry to be heard.
namespace Varnok {

ENGINE_ENUM(BackgroundMusicType, int32_t, Scene = 0, Boss = 1)

// The music of a scene, which that of a boss interrupts. When a boss goes, the music of the newest one that is left
// comes back, else that of the scene. The events "AudioEvent.PlayMusic" and "AudioEvent.RevertMusic" drive it.
class BackgroundMusicManager final : public Engine::Component {
public:
    struct MusicElement {
        bool loop = false;
        int32_t id = 0;
        BackgroundMusicType type = BackgroundMusicType::Scene;
        std::string name;
        AssetReference audio;
        ENGINE_RECORD(MusicElement, loop, id, type, name, audio)
    };

    void PlayMusic(int32_t id);
    void RevertMusic(int32_t id);
    MusicElement GetElement(int32_t id) const;  // without a clip when there is none of that id

    static void ClearPriority();
    static Engine::Ref<Engine::AudioSource> GetAudioSource();

    void Awake() override;
    void Start() override;
    void OnDestroy() override;

    std::vector<MusicElement> elements;         // read at the start
    Engine::Ref<Engine::AudioSource> m_Source;  // its own without another
    ENGINE_RECORD(BackgroundMusicManager, elements, m_Source)

private:
    void Play(const MusicElement& element);
    void StopMusic();

    static inline Engine::Weak<BackgroundMusicManager> ms_Instance;
    int32_t m_SceneID = 0, m_CurrentID = 0;
    int32_t m_Load = 0;  // number of the newest load
    Engine::AssetHandle<Engine::AudioClip> m_MusicHandle;
    std::vector<int32_t> m_Priority;  // of bosses, the oldest first
    std::unordered_map<int32_t, MusicElement> m_Elements;
};

class BackgroundMusicTrigger final : public Engine::Component {
public:
    void Start() override;
    int32_t m_MusicID = -1;
    ENGINE_RECORD(BackgroundMusicTrigger, m_MusicID)
};

// The end of this entity gives the music back that it has interrupted.
class RevertBackgroundMusicAuthoring final : public Authoring {};

// Plays the scene's own sounds for the event "AudioEvent.PlaySound", one at a time and whatever the settings say.
class SimpleSoundManager final : public Engine::Component {
public:
    struct SoundElement {
        int32_t id = 0;
        std::string name;
        AssetReference audio;
        ENGINE_RECORD(SoundElement, id, name, audio)
        Engine::Ref<Engine::AudioClip> Clip;
    };

    void PlaySound(int32_t id);
    SoundElement GetElement(int32_t id) const;
    static Engine::Ref<Engine::AudioSource> GetAudioSource();

    void Awake() override;
    void Start() override;
    void OnDestroy() override;

    std::vector<SoundElement> elements;
    Engine::Ref<Engine::AudioSource> m_Source;
    ENGINE_RECORD(SimpleSoundManager, elements, m_Source)

private:
    static inline Engine::Weak<SimpleSoundManager> ms_Instance;
    std::unordered_map<int32_t, SoundElement> m_Elements;
};

// Brings the sources on which the audio manager plays sounds side by side.
class SoundAudioSourceRegister final : public Engine::Component {
public:
    void Start() override;
    int32_t m_SameLimit = 5, m_Number = -1;
    ENGINE_RECORD(SoundAudioSourceRegister, m_SameLimit, m_Number)
};

// Only the local player's own effects are heard: those with tag 0 that are no clones.
class EffectAudioController final : public Engine::Component {
public:
    void Signature(int32_t tag, bool clone);
    void Mute(bool mute);
    void MuteOn() { Mute(true); }
    void MuteOff() { Mute(false); }
    void Awake() override;

private:
    int32_t m_Tag = -1;
    bool m_Clone = false;
    Engine::Ref<Engine::AudioSource> m_Src;
};

// The first source below an object, or all of them.
class AudioUtils {
public:
    static void MuteOn(const Engine::Ref<Engine::SceneObject>& object, bool single) { Mute(object, single, true); }
    static void MuteOff(const Engine::Ref<Engine::SceneObject>& object, bool single) { Mute(object, single, false); }

private:
    static void Mute(const Engine::Ref<Engine::SceneObject>& object, bool single, bool mute);
};

}  // namespace Varnok
