/*
 * Plays the sounds of buttons and panels through two audio sources below the active node Driver,
 * one for effects and one for music. The source is looked up on each call, and without it the call
 * stays silent. As all effects share one source, PlayClick and PlayPanel first decide whether they
 * may replace what is heard, while Play just replaces it.
 */
#include "game/Screens/Widgets/SoundComponent.h"

#include "engine/Audio/AudioSource.h"
#include "game/Account/State/GameEndMode.h"

namespace VK_UI {
namespace {

Engine::Ref<Engine::AudioSource> Source(std::string_view name) {
    const auto driver = Engine::SceneObject::FindActive("Driver");
    const auto node = driver ? driver->Find(name) : Engine::Ref<Engine::SceneObject>();
    return node ? node->GetComponent<Engine::AudioSource>() : Engine::Ref<Engine::AudioSource>();
}

}  // namespace

ENGINE_REGISTER(SoundComponent, Engine::Component);

void SoundComponent::PlayClick(const Engine::SceneObject& button) {
    const auto sound = button.GetComponent<SoundComponent>();
    const auto source = Source("SoundSource");
    // A component with an empty clip makes its button silent; only a button without the component
    // gets UsualClick.
    const std::string clip = sound ? sound->mButtonSoundClip : UsualClick;
    if (!source || clip.empty()) return;
    const auto& playing = source->Player;
    // The same clip may start over, so quick taps are each heard.
    if (playing.IsPlaying() && playing.Clip() && playing.Clip()->Name() != clip) return;
    source->PlayClip(clip);
}

void SoundComponent::Play(const std::string& address) {
    if (const auto source = Source("SoundSource")) source->PlayClip(address);
}

void SoundComponent::PlayPanel(const Engine::SceneObject& panel, const Engine::Value& opened) {
    const auto sound = panel.GetComponent<SoundComponent>();
    if (!sound) return;
    // Music doesn't depend on mSound, so it has to come before the return below.
    if (const auto music = Source("MusicSource"); music && sound->mMusic && !sound->mPlayMusic.empty()) {
        music->Player.SetLooping(true);
        music->PlayClip(sound->mPlayMusic);
    }
    if (!sound->mSound) return;
    std::string clip = sound->mPanelSoundClip;
    if (sound->mResultPanel) {
        const auto* end = opened.TryGet<GameEndMode>();
        // A result panel opened without a GameEndMode plays no sound, as neither clip would fit.
        if (!end) return;
        clip = *end == GameEndMode::Victory ? sound->mPanelSoundClipSuccess : sound->mPanelSoundClipLose;
    }
    const auto source = Source("SoundSource");
    if (!source || clip.empty()) return;
    constexpr double Fanfare = 1.5;  // seconds; what is longer is heard to its end
    const auto& playing = source->Player;
    // A clip of 3 seconds holds off a panel's sound, while one of 0.4 seconds is cut short.
    const bool isFanfare = playing.IsPlaying() && playing.Clip() && playing.Clip()->Length() > Fanfare;
    // The sound of a result cuts in even on a long clip.
    if (sound->mResultPanel || !isFanfare) source->PlayClip(clip);
}

}  // namespace VK_UI
