/*
 * Loads clips by number and plays them, music on one source and sounds on several. An Element
 * holds the clip of one number: its Load calls back at once if the clip is there, otherwise when
 * it arrives, so what plays it checks again what may have changed meanwhile. Music comes and goes
 * through a single fade. Before a clip is released it is taken from the sources that use it, and
 * elements still loading wait in ms_UnloadBuffer for Tick. Initialize has to run first, since it
 * finds the sources.
 */
#include "game/World/Audio/AudioManager.h"

#include "engine/Core/Numbers.h"
#include "engine/Core/Time.h"
#include "game/Basics/Assets/AddressManager.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/Framework/LOG.h"
#include "game/Framework/Log/LogManager.h"
#include "game/Framework/Timers/Timer.h"
#include "game/Tables/Config/Battle/AudioConfig.h"
#include "game/Tables/Config/PlayerFacts.h"
#include "game/World/Audio/AudioControllers.h"

namespace Varnok {
namespace {

using Engine::Ref;
using Source = AudioManager::Source;

Ref<AudioSourceController> s_controller;  // on the object of the sound source
// Null while no fade goes on.
Ref<AI::Timer> s_fade;
// True while a piece fades out before a callback; MusicPlay then knows that asking for the same
// piece must bring it back.
bool s_fadingOut = false;

// One list serves for adding and for removing, so Initialize and Exit deal with the same
// listeners.
template <class F>
void EachListener(F&& call) {
    call(Events::AudioEvent::MusicOn, &AudioManager::MusicOn);
    call(Events::AudioEvent::MusicOff, &AudioManager::MusicOff);
    call(Events::AudioEvent::SoundOn, &AudioManager::SoundOn);
    call(Events::AudioEvent::SoundOff, &AudioManager::SoundOff);
    call(Events::AudioEvent::ChangeMusicVolume, &AudioManager::ChangeMusicVolume);
    call(Events::AudioEvent::ChangeSoundVolume, &AudioManager::ChangeSoundVolume);
}

struct Volumes final : IVolumes {
    float MusicVolume() const override { return AudioManager::MusicVolume(); }
    float SoundVolume() const override { return AudioManager::SoundVolume(); }
    void SetVolumes(float music, float sound) override {
        AudioManager::ChangeMusicVolume(music);
        AudioManager::ChangeSoundVolume(sound);
    }
};

// Joined while static data is set up, so nobody has to call it. The object is static too, because
// the pointer to it outlives this lambda.
[[maybe_unused]] const bool s_joined = [] {
    static Volumes volumes;
    SystemConfig::Volumes = &volumes;
    return true;
}();

Source Child(const Ref<Engine::SceneObject>& driver, std::string_view name) {
    const auto child = driver ? driver->Find(name) : Ref<Engine::SceneObject>();
    return child ? child->GetComponent<Engine::AudioSource>() : Source();
}

// The ends of a slider are hard to hit.
float Snapped(float volume) {
    // So 0.97 becomes 1 and 0.03 becomes 0, while 0.5 stays.
    return volume > 0.95f ? 1 : volume < 0.05f ? 0 : volume;
}

}  // namespace

// --- Clips

AudioManager::Element::Element(int32_t id) : m_ID(id) {
    // Without a row the name stays empty, and Load then returns without calling back.
    const AudioConfig* row = id >= 1 ? DataConfig::GetConfig<AudioConfig>(id, true) : nullptr;
    if (!row) return;
    m_Name = row->assetKey;
    mVolume = row->volume;
}

void AudioManager::Element::Load(Loaded loaded) {
    if (m_ID <= 0) return;
    if (m_Clip) return loaded(*this);
    if (m_Loading) {
        // Whoever wanted to let it go has changed his mind.
        std::erase(ms_UnloadBuffer, Ref<Element>(this));
        // The callback of the first request is the one that will run; this one is dropped. A sound
        // asked for twice while it loads is heard once.
        return LogManager::FormatDebug(
            "AudioManager the audio is requested to load several times during loading( {0} -> {1} )", m_ID, m_Name);
    }
    if (m_Name.empty()) return;
    // Set before the request: if the answer came at once, setting it afterwards would leave the
    // element loading for good.
    m_Loading = true;
    // The callback holds a reference, so the element lives until the answer comes, even if Exit
    // has emptied the table by then.
    AddressManager::LoadAssetAsync<Engine::AudioClip>(
        m_Name, [self = Ref<Element>(this), loaded = std::move(loaded)](const Clip& clip, const auto&) {
            self->m_Loading = false;
            if (!clip)
                return LogManager::FormatError("AudioManager load audio clip is null: {0} -> {1}", self->m_ID,
                                               self->m_Name);
            self->m_Clip = clip;
            loaded(*self);
        });
}

// While loading there is no clip to release yet, so the element is put aside for Tick. A Load in
// the meantime takes it off that list again.
void AudioManager::Element::Unload() {
    if (m_Loading)
        AddUnloadBuffer(this);
    else
        Release();
}

void AudioManager::Element::Release() {
    if (!m_Clip) return;
    // The member is null from here on, but the clip itself lives until CutOff has returned. CutOff
    // doesn't know the looping sources; the loop below ends those.
    CutOff(std::exchange(m_Clip, nullptr));
    for (const Source& source : std::exchange(m_LoopingSources, {})) {
        // A LoopAudioController may have destroyed its source before.
        if (!source) continue;
        source->Player.Stop();
        Engine::SceneObject::Destroy(*source);
    }
}

// Returns true when the element can leave the unload buffer. A load that failed ends the wait as
// well, since it also clears m_Loading.
bool AudioManager::Element::Tick() {
    if (!m_Loading) Release();
    return !m_Loading;
}

// A number without a row gets an element too, so the table isn't asked for it again until Exit
// clears the elements.
Ref<AudioManager::Element> AudioManager::GetElement(int32_t id) {
    Ref<Element>& element = ms_Elements[id];
    if (!element) element = Engine::Make<Element>(id);
    return element;
}

void AudioManager::AddUnloadBuffer(const Ref<Element>& element) {
    if (element) ms_UnloadBuffer.push_back(element);
}
void AudioManager::AddSoundBuffer(const Ref<Element>& element) {
    if (element) ms_SoundBuffer.insert(element);
}
void AudioManager::ClearSoundBuffer() {
    for (const auto& element : std::exchange(ms_SoundBuffer, {})) element->Unload();
    ms_SoundSameCount.clear();
}

void AudioManager::CutOff(const Clip& clip) {
    const auto cut = [&](const Source& source) {
        // A source that has moved on to another clip is left alone.
        if (source && source->Player.Clip() == clip) source->Player.SetClip({});
    };
    cut(ms_MusicAS);
    cut(m_newestSource);
    for (const Source& source : ms_SoundSrc) cut(source);
    if (s_controller) s_controller->Silence(clip);
}

// --- The manager

void AudioManager::Initialize() {
    LogManager::Info("-----AudioManager Initialize-----");
    const auto driver = Engine::SceneObject::FindActive("Driver");
    ms_MusicAS = Child(driver, "MusicSource");
    ms_SoundAS = Child(driver, "SoundSource");
    if (ms_MusicAS) ms_MusicAS->Player.SetVolume(ms_MusicVolume);
    if (ms_SoundAS) {
        ms_SoundAS->Player.SetVolume(ms_SoundVolume);
        // The controller sits on this object because PlaySound adds its extra sources there.
        s_controller = ms_SoundAS->Object().GetOrAddComponent<AudioSourceController>();
    }
    EachListener([](const auto& event, auto listener) { EventDispatcher::AddEventListener(event, listener); });
}

void AudioManager::Exit() {
    // The listeners go first, so no volume or music event reaches the manager once it has been
    // cleared.
    EachListener([](const auto& event, auto listener) { EventDispatcher::RemoveEventListener(event, listener); });
    Clear();
    ms_Elements.clear();
    ms_SoundSrc.clear();
}

void AudioManager::Tick() {
    if (!ms_UnloadBuffer.empty()) std::erase_if(ms_UnloadBuffer, [](const auto& element) { return element->Tick(); });
}

void AudioManager::ClearMusic() {
    // Without a callback the music stops at once and not in a fade, so its clip can be unloaded
    // right after.
    MusicStop();
    UnloadCurrentMusic();
}
void AudioManager::ClearSound() {
    SoundStop();
    ClearSoundBuffer();
}

void AudioManager::ChangeMusicVolume(float volume) {
    ms_MusicVolume = Snapped(volume);
    if (ms_MusicAS) ms_MusicAS->Player.SetVolume(volume);
}
void AudioManager::ChangeSoundVolume(float volume) {
    ms_SoundVolume = Snapped(volume);
    if (ms_SoundAS) ms_SoundAS->Player.SetVolume(volume);
}

// --- Music

void AudioManager::MusicPlay(const Engine::OrderedMap<int32_t, int32_t>& weights) {
    // While muted nothing is drawn, and msLastMusicID stays as it was. The overload by number
    // notes its number even then.
    if (!weights.empty() && !ms_MusicMute && ms_MusicAS) MusicPlay(RandomUtils::GetProbabilityInt(weights), true);
}

void AudioManager::MusicPlay(int32_t audioID, bool bLoop) {
    // Noted before the checks, since PlayMusic compares a clip that has arrived with the number
    // asked for last.
    msLastMusicID = audioID;
    if (audioID < 1 || ms_MusicMute || !ms_MusicAS) return;
    const Ref<Element> element = GetElement(audioID);
    const auto play = [bLoop](Element& loaded) { PlayMusic(loaded, bLoop); };
    // Another piece is loaded after the old one has faded out and been unloaded; if nothing plays,
    // that happens at once. The same piece is started again if it stands still. If it is fading
    // out, FadeIn replaces that fade and drops its callback: when 5 plays, 7 is asked for and then
    // 5 again, 7 isn't started.
    if (element != ms_MusicCurrent)
        MusicStop([element, play] {
            UnloadCurrentMusic();
            ms_MusicCurrent = element;
            element->Load(play);
        });
    else if (!ms_MusicAS->Player.IsPlaying())
        element->Load(play);
    else if (s_fadingOut)
        FadeIn();  // it stays after all
}

void AudioManager::PlayMusic(Element& element, bool bLoop) {
    // If 5 is asked for, then 7, and the clip of 5 arrives last, it is let go here and 7 keeps the
    // source.
    if (element.m_ID != msLastMusicID) return element.Unload();
    if (!ms_MusicAS) return;
    Engine::SoundPlayer& player = ms_MusicAS->Player;
    player.SetClip(element.m_Clip);
    player.SetPitch(1);
    // Silent at first, because FadeIn starts from the volume that it finds.
    player.SetVolume(0);
    player.SetMuted(ms_MusicMute);
    player.SetLooping(bLoop);
    player.Play();
    FadeIn();
}

void AudioManager::MusicStop(Engine::Action<> stopCall) {
    // The callback of a fade under way is dropped with it. When 6 and then 7 are asked for during
    // one fade, only 7 is started.
    StopFade();
    if (!ms_MusicAS || !ms_MusicAS->Player.IsPlaying()) {
        if (stopCall) stopCall();
    } else if (!stopCall) {
        Silence();
    } else {
        // The fade starts from the volume of the moment, so a piece that was still fading in
        // doesn't jump. From 0.8, a quarter of the way gives 0.6.
        Fade([from = ms_MusicAS->Player.Volume()](float share) { return from * (1 - share); },
             [stopCall = std::move(stopCall)] {
                 Silence();
                 stopCall();
             });
        // This must come after Fade, which calls StopFade and so resets the flag.
        s_fadingOut = true;
    }
}

// The caller has made sure that the music source exists.
void AudioManager::Silence() {
    ms_MusicAS->Player.Stop();
    ms_MusicAS->Player.SetVolume(ms_MusicVolume);  // for screens, which play their music on the same source
}

// The goal is worked out anew at each step. From 0.2, with a music volume of 1 and a loudness of
// 0.6, half the way gives 0.4; if the music volume drops meanwhile, the rest of the fade heads for
// the lower goal.
void AudioManager::FadeIn() {
    // The volume may be changed meanwhile.
    Fade([from = ms_MusicAS->Player.Volume(), loudness = ms_MusicCurrent ? ms_MusicCurrent->Loudness() : 1](
             float share) { return from + (ms_MusicVolume * loudness - from) * share; },
         {});
}

// Only one fade goes on at a time: two would work against each other.
void AudioManager::Fade(std::function<float(float share)> volume, Engine::Action<> ended) {
    StopFade();
    // The clip is remembered so that a step can tell whether the source still plays what the fade
    // began with.
    const auto step = [volume = std::move(volume), ended = std::move(ended), clip = ms_MusicAS->Player.Clip(),
                       start = Engine::Time::RealMilliseconds()](const Ref<AI::Timer>&) {
        if (!ms_MusicAS) return StopFade();
        if (ms_MusicAS->Player.Clip() != clip) {
            // A screen has put its own music on.
            ms_MusicAS->Player.SetVolume(ms_MusicVolume);
            return StopFade();
        }
        // Time beyond the length of the fade is cut off, so the share ends at exactly 1 however
        // late the last step comes.
        const auto passed = std::min<int64_t>(Engine::Time::RealMilliseconds() - start, msFadeMilSecond);
        ms_MusicAS->Player.SetVolume(volume(static_cast<float>(passed) / msFadeMilSecond));
        if (passed < msFadeMilSecond) return;
        // Stopped before the callback runs, because that may start the next piece and with it a
        // new fade, which a later StopFade would end.
        StopFade();
        if (ended) ended();
    };
    s_fade = AI::Timer::StartUpdate(msFadeStep, step, false, true);
}

void AudioManager::StopFade() {
    s_fadingOut = false;
    if (const auto fade = std::exchange(s_fade, nullptr)) fade->Stop();
}

void AudioManager::UnloadCurrentMusic() {
    if (const auto current = std::exchange(ms_MusicCurrent, nullptr)) current->Unload();
}
void AudioManager::MusicPause() {
    if (ms_MusicAS) ms_MusicAS->Player.Pause();
}
void AudioManager::MusicResume() {
    if (ms_MusicAS) ms_MusicAS->Player.Resume();
}
void AudioManager::MuteMusic(bool mute) {
    ms_MusicMute = mute;
    if (ms_MusicAS) ms_MusicAS->Player.SetMuted(mute);
}

// --- Sounds

void AudioManager::LoadSound(int32_t audioID, Element::Loaded loaded) {
    // While muted, sounds aren't even loaded.
    if (audioID < 1 || ms_SoundMute || !ms_SoundAS) return;
    const Ref<Element> element = GetElement(audioID);
    // Listed from the moment of the request, so ClearSoundBuffer can also unload an element whose
    // clip is still on its way.
    AddSoundBuffer(element);
    element->Load([loaded = std::move(loaded)](Element& sound) {
        // The scene may have gone while the clip was loading.
        if (ms_SoundAS && CheckSound(sound.m_ID)) loaded(sound);
    });
}

void AudioManager::StartSound(const Source& source, const Element& element, bool loop) {
    Engine::SoundPlayer& player = source->Player;
    player.SetClip(element.m_Clip);
    player.SetPitch(1);
    // A loop takes the volume of its table row as it is: 0.8 at a sound volume of 0.5 gives 0.4.
    // Other sounds take what Loudness() returns.
    player.SetVolume(ms_SoundVolume * (loop ? element.mVolume : element.Loudness()));
    player.SetMuted(ms_SoundMute);
    player.SetLooping(loop);
    player.Play();
}

void AudioManager::SoundPlay(int32_t audioID, bool bAlwayPlay) {
    LoadSound(audioID, [bAlwayPlay](Element& element) { PlaySound(element, bAlwayPlay); });
}

// With bAlwayPlay the sound gets a source of its own, which the controller destroys near the end
// of the clip. Otherwise it needs a registered source that is free, and is dropped if there is
// none.
void AudioManager::PlaySound(Element& element, bool bAlwayPlay) {
    Source source;
    if (bAlwayPlay) {
        Engine::SceneObject& driver = ms_SoundAS->Object();
        source = driver.AddComponent<Engine::AudioSource>();
        if (!s_controller) s_controller = driver.GetOrAddComponent<AudioSourceController>();
        // Not played from here: StartSound below first sets the volume and the mute, then plays.
        s_controller->ScheduleDestroyWithClip(source, element.m_Clip, false);
        LOG::LogFormat("播放音频:{0},时长:{1}", element.m_Clip->Name(), element.m_Clip->Length());
    } else {
        if (!FindSoundAS(source)) return;
        SoundAccumulation(element.m_ID);
        // The sound counts as playing for the length of its clip: 1.5 s gives a timer of 1500 ms,
        // after which SoundDecrease takes it off the count.
        TimerManager::AddTimer<int32_t>(Engine::Truncate<uint32_t>(element.m_Clip->Length() * 1000), &SoundDecrease,
                                        element.m_ID);
    }
    StartSound(source, element);
}

void AudioManager::SoundPlayNewest(int32_t audioID) {
    LoadSound(audioID, &PlayNewestSound);
}

void AudioManager::PlayNewestSound(Element& element) {
    // One source is kept for these sounds, so a new one takes the place of the one before.
    if (!m_newestSource) m_newestSource = ms_SoundAS->Object().AddComponent<Engine::AudioSource>();
    StartSound(m_newestSource, element);
}

void AudioManager::SoundPlayLoop(int32_t audioID,
                                 std::function<void(const Ref<LoopAudioController>&)> onAudioSourceCreated) {
    LoadSound(audioID, [created = std::move(onAudioSourceCreated)](Element& element) {
        // The loop gets an object of its own, because LoopAudioController ends it by destroying
        // the whole object.
        const auto object = Engine::SceneObject::Create("LoopAudioSource", &ms_SoundAS->Object());
        const auto controller = object->AddComponent<LoopAudioController>();
        controller->audioSource = object->AddComponent<Engine::AudioSource>();
        StartSound(controller->audioSource, element, true);
        // Known to the element from now on, so Release can stop the loop when the clip is
        // unloaded.
        element.AddLoopingAudioSource(controller->audioSource);
        // Here the caller can set the owner and lifeTimeByOwner, which are unset until then.
        if (created) created(controller);
        LOG::LogFormat("增加一个循环播放音效:{0}", element.m_ID);
    });
}

void AudioManager::SoundStop() {
    if (ms_SoundAS) ms_SoundAS->Player.Stop();
}
void AudioManager::MuteSound(bool mute) {
    ms_SoundMute = mute;
    if (ms_SoundAS) ms_SoundAS->Player.SetMuted(mute);
}

void AudioManager::RegisterSoundAS(const Source& source) {
    // Sources that were destroyed without being unregistered are swept out here.
    std::erase_if(ms_SoundSrc, [](const Source& one) { return !one; });
    if (source) ms_SoundSrc.push_back(source);
}
void AudioManager::UnregisterSoundAS(const Source& source) {
    std::erase(ms_SoundSrc, source);
}
void AudioManager::RegisterSoundLimit(int32_t limit) {
    // A limit of 0 or less is ignored and the earlier one stays.
    if (limit > 0) ms_SoundSameLimit = limit;
}
bool AudioManager::FindSoundAS(Source& source) {
    // The first free source in the order of registration is taken; without one, source is emptied
    // and the result is false.
    const auto free =
        std::ranges::find_if(ms_SoundSrc, [](const Source& one) { return one && !one->Player.IsPlaying(); });
    source = free == ms_SoundSrc.end() ? Source() : *free;
    return static_cast<bool>(source);
}
void AudioManager::SoundDecrease(int32_t audioID) {
    const auto count = ms_SoundSameCount.find(audioID);
    // ClearSoundBuffer may have emptied the counts while the timer ran, so a missing entry is
    // passed over, and a count doesn't fall below 0.
    if (count != ms_SoundSameCount.end() && count->second > 0) --count->second;
}

}  // namespace Varnok
