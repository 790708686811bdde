/*
 * Plays the music and sounds that scene components hold in their own lists, and feeds sources and
 * requests to AudioManager. The two managers move their lists into maps by id in Awake, listen for
 * events from Start on and stop listening in OnDestroy. Music is loaded when it is asked for, so a
 * load counter decides whether a clip that arrives is still wanted; sounds are loaded in Awake and
 * play at once. Effects and whole objects are only muted or unmuted here.
 */
#include "game/World/Audio/SceneAudio.h"

#include "game/Basics/Events/EventDispatcher.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Audio/AudioManager.h"

namespace Varnok {
namespace {

using Engine::AudioSource, Engine::Ref;

ENGINE_REGISTER(BackgroundMusicManager, Engine::Component);
ENGINE_REGISTER(BackgroundMusicTrigger, Engine::Component);
ENGINE_REGISTER(RevertBackgroundMusicAuthoring, Authoring);
ENGINE_REGISTER(SimpleSoundManager, Engine::Component);
ENGINE_REGISTER(SoundAudioSourceRegister, Engine::Component);
ENGINE_REGISTER(EffectAudioController, Engine::Component);

const TagBaker<RevertBackgroundMusicAuthoring, RevertBackgroundMusicTag> RevertBackgroundMusicBaker;

// Moves a scene's list into the map. The first of two with one id counts.
template <class E>
void Index(std::vector<E>& elements, std::unordered_map<int32_t, E>& byId, const char* what, const char* list) {
    if (elements.empty()) return;
    const size_t expect = elements.size();
    // The member list is empty from here on, and the map owns the elements. The id is copied first
    // because the message needs it after the element may have been moved.
    for (E& element : std::exchange(elements, {}))
        if (const int32_t id = element.id; !byId.emplace(id, std::move(element)).second)
            LogManager::FormatError("Duplicate {0} id: {1}", what, id);
    // The two numbers differ when ids repeat: ids 4, 4 and 7 give count=2 expect=3.
    LogManager::FormatInfo("Initialize {0} data is complete: count={1} expect={2}", list, byId.size(), expect);
}

template <class E>
E Find(const std::unordered_map<int32_t, E>& byId, int32_t id) {
    const auto found = byId.find(id);
    // An unknown id yields a default element, which callers recognise by its empty address or null
    // clip.
    return found == byId.end() ? E() : found->second;
}

}  // namespace

// --- Music

void BackgroundMusicManager::Awake() {
    ms_Instance = this;
    if (!m_Source) m_Source = Object().GetComponent<AudioSource>();
    Index(elements, m_Elements, "music", "background music");
}
void BackgroundMusicManager::Start() {
    EventDispatcher::AddEventListener(Events::AudioEvent::PlayMusic, {this, &BackgroundMusicManager::PlayMusic});
    EventDispatcher::AddEventListener(Events::AudioEvent::RevertMusic, {this, &BackgroundMusicManager::RevertMusic});
}
void BackgroundMusicManager::OnDestroy() {
    EventDispatcher::RemoveEventListener(Events::AudioEvent::PlayMusic, {this, &BackgroundMusicManager::PlayMusic});
    EventDispatcher::RemoveEventListener(Events::AudioEvent::RevertMusic, {this, &BackgroundMusicManager::RevertMusic});
    StopMusic();
}

BackgroundMusicManager::MusicElement BackgroundMusicManager::GetElement(int32_t id) const {
    return Find(m_Elements, id);
}

void BackgroundMusicManager::PlayMusic(int32_t id) {
    // Asking again for the current music neither restarts it nor lists a boss a second time.
    if (!m_Source || id <= 0 || id == m_CurrentID) return;
    const MusicElement element = GetElement(id);
    if (element.audio.Address.empty()) return;
    if (element.type == BackgroundMusicType::Boss)
        m_Priority.push_back(id);
    else
        m_SceneID = id;
    Play(element);
}

// With scene music 1 and bosses 7 and then 8, m_Priority is [7, 8]. Reverting 8 erases it, takes 7
// off the list and plays it; reverting 7 then finds the list empty and plays 1. Had 7 been
// reverted while 8 played, it would only have left the list.
void BackgroundMusicManager::RevertMusic(int32_t id) {
    if (!m_Source || id <= 0) return;
    if (const auto first = std::ranges::find(m_Priority, id); first != m_Priority.end()) m_Priority.erase(first);
    if (id != m_CurrentID || id == m_SceneID) return;
    int32_t next = m_SceneID;
    if (!m_Priority.empty()) {
        next = m_Priority.back();
        m_Priority.pop_back();
    }
    if (const MusicElement element = GetElement(next); !element.audio.Address.empty()) Play(element);
}

void BackgroundMusicManager::Play(const MusicElement& element) {
    m_CurrentID = element.id;
    // This has to come before the load, as it raises m_Load, whose new value the callback
    // captures.
    StopMusic();
    m_Source->Player.SetLooping(element.loop);
    AddressManager::LoadAssetAsync<Engine::AudioClip>(
        element.audio, [self = Ref(this), load = m_Load](const Ref<Engine::AudioClip>& clip, const auto& handle) {
            // Another one has been asked for since.
            if (!clip || load != self->m_Load || !self->m_Source) return;
            self->m_MusicHandle = handle;
            self->m_Source->Player.SetClip(clip);
            self->m_Source->Player.Play();
        });
}

// Raising the number also disowns a load still under way, so nothing starts to play after
// OnDestroy. The source stops before the handle of its clip is released.
void BackgroundMusicManager::StopMusic() {
    ++m_Load;
    if (m_Source) m_Source->Player.Stop();
    m_MusicHandle.Release();
}

// The current music plays on; reverting it afterwards leads to the scene's music.
void BackgroundMusicManager::ClearPriority() {
    if (const auto instance = ms_Instance.Lock()) instance->m_Priority.clear();
}
Ref<AudioSource> BackgroundMusicManager::GetAudioSource() {
    const auto instance = ms_Instance.Lock();
    return instance ? instance->m_Source : Ref<AudioSource>();
}

// This goes to AudioManager, so BackgroundMusicManager neither tracks nor reverts this music.
void BackgroundMusicTrigger::Start() {
    if (m_MusicID > 0) AudioManager::MusicPlay(m_MusicID, true);
}

// --- Sounds

void SimpleSoundManager::Awake() {
    ms_Instance = this;
    if (!m_Source) m_Source = Object().GetComponent<AudioSource>();
    // Clips must be loaded before Index, which empties the list and takes them along into the map.
    for (SoundElement& element : elements) element.Clip = Engine::AudioClip::Load(element.audio.Address);
    Index(elements, m_Elements, "sound", "sound");
}
void SimpleSoundManager::Start() {
    EventDispatcher::AddEventListener(Events::AudioEvent::PlaySound, {this, &SimpleSoundManager::PlaySound});
}
void SimpleSoundManager::OnDestroy() {
    EventDispatcher::RemoveEventListener(Events::AudioEvent::PlaySound, {this, &SimpleSoundManager::PlaySound});
}

SimpleSoundManager::SoundElement SimpleSoundManager::GetElement(int32_t id) const {
    return Find(m_Elements, id);
}
Ref<AudioSource> SimpleSoundManager::GetAudioSource() {
    const auto instance = ms_Instance.Lock();
    return instance ? instance->m_Source : Ref<AudioSource>();
}

// There is one source, so a new sound replaces the clip of the one before.
void SimpleSoundManager::PlaySound(int32_t id) {
    const auto clip = GetElement(id).Clip;
    if (!m_Source || !clip) return;
    m_Source->Player.SetClip(clip);
    m_Source->Player.SetLooping(false);
    m_Source->Player.Play();
}

void SoundAudioSourceRegister::Start() {
    // The default of -1 creates no sources, yet the limit is still registered.
    for (int32_t index = 0; index < m_Number; ++index)
        AudioManager::RegisterSoundAS(
            Engine::SceneObject::Create("SoundAS" + std::to_string(index), &Object())->AddComponent<AudioSource>());
    AudioManager::RegisterSoundLimit(m_SameLimit);
}

void EffectAudioController::Awake() {
    m_Src = Object().GetComponentInChildren<AudioSource>(true);
}
void EffectAudioController::Signature(int32_t tag, bool clone) {
    m_Tag = tag;
    m_Clone = clone;
    // This also lifts an earlier mute when the tag is 0 and it is no clone. It takes effect only
    // once Awake has found a source.
    Mute(tag != 0 || clone);
}
void EffectAudioController::Mute(bool mute) {
    if (m_Src) m_Src->Player.SetMuted(mute);
}

void AudioUtils::Mute(const Ref<Engine::SceneObject>& object, bool single, bool mute) {
    if (!object) return;
    auto sources = object->GetComponentsInChildren<AudioSource>(true);
    // Without the check for empty, resize would add a null source that the loop then dereferences.
    if (single && !sources.empty()) sources.resize(1);
    for (const auto& source : sources) source->Player.SetMuted(mute);
}

}  // namespace Varnok
