#pragma once

#include "engine/Animation/VideoPlayer.h"
#include "engine/Core/Task.h"
#include "engine/UI/Graphic.h"
#include "engine/UI/Text.h"
#include "game/Screens/FormAnimations.h"

// What templates put on their nodes to make them come alive.
namespace VK_UI {

// Moves its node whenever that shows: in one way, and then, or at the same time, in a second one.
class AnimationComponent final : public Engine::Component {
public:
    struct Data : FormAnimations::Data {
        ENGINE_RECORD(Data, mPosition, mMovePosition, mScale, mIshorizontal, mTime, mWaitTime)
    };

    void StartAnimation();     // from its place
    void OnlyPlayAnimation();  // from where it is
    void PlayNextAnimation();

    void Awake() override;
    void OnEnable() override;

    bool mIsPlay = true;  // by itself
    AnitmationType mOpenAnitmationType = AnitmationType::none, mOpenAnitmationNextType = AnitmationType::none;
    bool mRunTwo = false;
    Data mData;
    ENGINE_RECORD(AnimationComponent, mIsPlay, mOpenAnitmationType, mOpenAnitmationNextType, mRunTwo, mData)

private:
    void Play(AnitmationType type, const FormAnimations::Finish& finish = {});
    Engine::Vector2 mSaveData{0, 0};
};

// A hint that comes, breathes for a while, goes, and comes again.
class TipAnimation final : public Engine::Component {
public:
    void OnEnable() override;

    float blinkDuration = 1, visibleDuration = 2, intervalDuration = 5, finalFadeOutTime = 2;  // seconds
    std::string tipText;                                                                       // key
    bool isOnce = false;
    ENGINE_RECORD(TipAnimation, blinkDuration, visibleDuration, intervalDuration, finalFadeOutTime, tipText, isOnce)

private:
    Engine::Routine Breathe();
    void Fade(float to, float seconds, int passes = 1);
};

// Lies on another node, wherever that goes.
class AutoSetImageSizeByMask final : public Engine::Component {
public:
    void LateUpdate() override;
    Engine::Ref<Engine::Rectangle> Target;
    ENGINE_RECORD(AutoSetImageSizeByMask, Target)
};

// The film of a portrait, which plays once and goes with its node.
class VideoAutoDestroy final : public Engine::Component {
public:
    using Call = Engine::Action<>;
    // Who comes late is called at once.
    void SetFunction(Call onPlayCall, Call finishCall);

    void Start() override;
    void Update() override;
    void ReleaseReferences() override;

private:
    Engine::VideoPlayer m_film;
    Engine::Moment m_shows, m_ends;
};

// Shows for a moment where the player has touched the screen.
class TapScreenEffect final : public Engine::Component {
public:
    void Update() override;
    void ReleaseReferences() override;

    Engine::Ref<Engine::SceneObject> mTap;
    ENGINE_RECORD(TapScreenEffect, mTap)

private:
    double m_end = 0;
};

// A figure that stands again once it has done something.
class SpineAniControl final : public Engine::Component {
public:
    void Update() override;
};

// Its button describes a soldier.
class ShowHeroDetailScripts final : public Engine::Component {
public:
    void Start() override;
    int32_t soldierId = 0;
    ENGINE_RECORD(ShowHeroDetailScripts, soldierId)
};

}  // namespace VK_UI
