/*
 * Two components that clear away sources of sound by themselves. AudioSourceController remembers
 * which clip a source was given, and its Update destroys the source when that clip is nearly over
 * or has been replaced. LoopAudioController destroys its whole object at the news
 * LoadingNews::Opened, or fades it out once its owner is gone.
 */
#include "game/World/Audio/AudioControllers.h"

#include "engine/Core/Time.h"
#include "game/Basics/Events/LoadingNews.h"
#include "game/Framework/LOG.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Simulation/RemovalTags.h"

namespace Varnok {

ENGINE_REGISTER(AudioSourceController, Engine::Component);
ENGINE_REGISTER(LoopAudioController, Engine::Component);

void AudioSourceController::ScheduleDestroyWithClip(const Source& source, const Clip& clip, bool autoPlay) {
    if (!ValidateComponents(source, clip)) return;
    source->Player.SetClip(clip);
    if (autoPlay && !source->Player.IsPlaying()) source->Player.Play();
    trackedPairs[source] = clip;
}

bool AudioSourceController::ValidateComponents(const Source& source, const Clip& clip) {
    if (!source) {
        Engine::Log::Error("AudioSource不能为空");
        return false;
    }
    if (!clip) {
        Engine::Log::Error("AudioSource " + source->Name() + " 的Clip不能为空");
        return false;
    }
    // A looping source isn't refused but set to play once, since its clip is meant to reach an
    // end.
    if (source->Player.IsLooping()) {
        Engine::Log::Warning("已禁用循环播放：" + source->Name());
        source->Player.SetLooping(false);
    }
    return true;
}

bool AudioSourceController::ShouldDestroy(const Source& source, const Clip& clip) {
    const Engine::SoundPlayer& player = source->Player;
    // The rest of the clip is measured in seconds of listening: with 0.1 s left at pitch 2 it is
    // 0.05, and the source goes. At pitch 0 the division gives no small number, so the source
    // stays.
    return player.Clip() != clip || (clip->Length() - player.Position()) / std::abs(player.Pitch()) <= 0.1;
}

void AudioSourceController::DestroyComponent(const Source& source) {
    if (!source) return;
    LOG::log("销毁独立音频：" + (source->Player.Clip() ? source->Player.Clip()->Name() : std::string()));
    Engine::SceneObject::Destroy(*source);
}

void AudioSourceController::ForceDestroy(const Source& source) {
    if (trackedPairs.erase(source)) DestroyComponent(source);
}

void AudioSourceController::Silence(const Clip& clip) {
    // The pairs stay in the table. The next Update sees that the source no longer has its clip,
    // and destroys it.
    for (const auto& [source, tracked] : trackedPairs)
        if (source && tracked == clip) source->Player.SetClip({});
}

void AudioSourceController::Update() {
    std::erase_if(trackedPairs, [](const auto& pair) {
        const auto& [source, clip] = pair;
        // A source that is gone already also loses its pair; DestroyComponent then has nothing to
        // do.
        if (source && !ShouldDestroy(source, clip)) return false;
        DestroyComponent(source);
        return true;
    });
}

void LoopAudioController::Start() {
    // The weak reference keeps the trigger from holding the component alive.
    m_Trigger = AI::TriggerBus::AddTrigger(LoadingNews::Opened, [self = Engine::Weak(this)](int32_t) {
        if (const auto controller = self.Lock()) controller->Object().Destroy();
    });
}

void LoopAudioController::Update() {
    if (!lifeTimeByOwner) return;
    if (EntityCommonManager::ExistEntity(owner) && !EntityCommonManager::HasTag<RemoveTag>(owner)) return;
    if (audioSource) {
        Engine::SoundPlayer& player = audioSource->Player;
        player.SetLooping(false);
        // The volume falls by 1 in a second, so a loop at 0.3 fades for 0.3 s before its object is
        // destroyed.
        player.SetVolume(player.Volume() - Engine::Time::Delta());
        if (player.Volume() > 0) return;
    }
    Object().Destroy();
}

}  // namespace Varnok
