#pragma once

#include "engine/Core/Value.h"
#include "engine/Scene/SceneObject.h"

namespace VK_UI {

// The sounds of a screen or a button, given by its template as addresses.
class SoundComponent final : public Engine::Component {
public:
    bool mSound = false, mMusic = false;
    bool mResultPanel = false;  // one sound for a victory, another for a defeat
    std::string mButtonSoundClip, mPanelSoundClip, mPanelSoundClipSuccess, mPanelSoundClipLose, mPlayMusic;
    ENGINE_RECORD(SoundComponent, mSound, mMusic, mResultPanel, mButtonSoundClip, mPanelSoundClip,
                  mPanelSoundClipSuccess, mPanelSoundClipLose, mPlayMusic)

    // What a button without this component plays.
    static constexpr const char* UsualClick = "UI/Click.wav";
    // Silent while another sound plays, so that a click cuts nothing off.
    static void PlayClick(const Engine::SceneObject& button);
    static void Play(const std::string& address);
    // The music and the opening sound of a screen; `opened` is what it was opened with.
    static void PlayPanel(const Engine::SceneObject& panel, const Engine::Value& opened);
};

}  // namespace VK_UI
