/*
 * Small components, independent of each other, that give life to the nodes they sit on: entrances,
 * hints, films, marks of touches and figures. The engine drives them through Awake, OnEnable,
 * Start and the updates of each frame. Work that ends later, such as an animation or a film, holds
 * a Ref to its component and tests it first, since the node may be gone by then.
 */
#include "game/Screens/Widgets/Presentation.h"

#include "engine/App/Application.h"
#include "engine/Core/Time.h"
#include "engine/Input/Input.h"
#include "engine/Tween/Tween.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/FigureGraphic.h"
#include "game/Account/Tools/Language.h"
#include "game/Screens/UIFormBase.h"
#include "game/Tables/Config/Units/SoldierConfig.h"

namespace VK_UI {

using Engine::Ref, Engine::Rectangle, Engine::Wait;

ENGINE_REGISTER(AnimationComponent, Engine::Component);
ENGINE_REGISTER(TipAnimation, Engine::Component);
ENGINE_REGISTER(AutoSetImageSizeByMask, Engine::Component);
ENGINE_REGISTER(VideoAutoDestroy, Engine::Component);
ENGINE_REGISTER(TapScreenEffect, Engine::Component);
ENGINE_REGISTER(SpineAniControl, Engine::Component);
ENGINE_REGISTER(ShowHeroDetailScripts, Engine::Component);

// --- A node that comes

void AnimationComponent::Awake() {
    // Noted before any animation moves the node. StartAnimation returns to this place, so repeated
    // showings do not drift.
    if (const Rectangle* node = Rectangle::Of(Object())) mSaveData = node->AnchoredPosition();
}

void AnimationComponent::OnEnable() {
    // The starting state is set even when nothing plays by itself, so the node stays unseen or
    // small until somebody starts the animation.
    if (mOpenAnitmationType == AnitmationType::SmallToBig) Object().SetLocalScale({0, 0, 0});
    if (mOpenAnitmationType == AnitmationType::ToFreeSize) Object().SetLocalScale({mData.mScale.x, mData.mScale.x, 0});
    // A fade in second place hides the node as well, so it remains invisible while the first
    // animation runs.
    if (mOpenAnitmationType == AnitmationType::FadeShow || mOpenAnitmationNextType == AnitmationType::FadeShow)
        Object().GetOrAddComponent<Engine::CanvasGroup>()->SetAlpha(0);
    if (mIsPlay) StartAnimation();
}

void AnimationComponent::StartAnimation() {
    if (Rectangle* node = Rectangle::Of(Object())) node->SetAnchoredPosition(mSaveData);
    OnlyPlayAnimation();
}

// The second animation starts in one of two ways, never both: at once with mRunTwo, where the
// first gets an empty finish, or else when the first one reports its end.
void AnimationComponent::OnlyPlayAnimation() {
    const Ref<AnimationComponent> self(this);
    Play(
        mOpenAnitmationType, mRunTwo ? FormAnimations::Finish() : [self] {
            if (self) self->PlayNextAnimation();
        });
    if (mRunTwo) PlayNextAnimation();
}

void AnimationComponent::PlayNextAnimation() {
    Play(mOpenAnitmationNextType);
}

void AnimationComponent::Play(AnitmationType type, const FormAnimations::Finish& finish) {
    FormAnimations::Play(&Object(), type, mData, finish);
}

// --- A hint

void TipAnimation::OnEnable() {
    // Without a key, the text of the template stays.
    if (const auto text = Object().GetComponentInChildren<Engine::Text>(true); text && !tipText.empty())
        text->SetText(Language(tipText));
    StartRoutine(Breathe());
}

void TipAnimation::Fade(float to, float seconds, int passes) {
    const Ref<Engine::CanvasGroup> group = Object().GetOrAddComponent<Engine::CanvasGroup>();
    // The tween before it may be the endless breathing, which would go on setting the alpha
    // against this one. Starting at the present alpha avoids a jump.
    Engine::Tweens::Kill(group);
    Engine::Tweens::Start(group, group->Alpha(), to, seconds, Engine::TweenClock::Game,
                          [group](float alpha) { group->SetAlpha(alpha); },
                          {.Passes = passes, .Loop = Engine::TweenLoop::BackAndForth});
}

// With the default times a round takes 12 seconds: 1 to appear, 4 of breathing, 2 to go and 5
// unseen.
Engine::Routine TipAnimation::Breathe() {
    constexpr float faint = 0.3f, breathing = 2;
    Object().GetOrAddComponent<Engine::CanvasGroup>()->SetAlpha(0);
    while (true) {
        Fade(1, blinkDuration);
        co_yield Wait::ForSeconds(blinkDuration);
        // Nothing ends these passes but the next Fade, which takes over at whatever alpha they
        // have reached.
        Fade(faint, blinkDuration, Engine::TweenOptions::Endless);
        co_yield Wait::ForSeconds(breathing + visibleDuration);
        Fade(0, finalFadeOutTime);
        co_yield Wait::ForSeconds(finalFadeOutTime);
        if (isOnce) break;
        co_yield Wait::ForSeconds(intervalDuration);
    }
    // Reached only with isOnce; otherwise the loop goes on.
    Object().SetActive(false);
}

// --- On another node

void AutoSetImageSizeByMask::LateUpdate() {
    Rectangle* node = Rectangle::Of(Object());
    if (!node || !Target) return;
    // Copied each frame, after the ordinary updates, so the node follows a target that moves or
    // changes its size.
    node->SetSize(Target->Size());
    Object().SetPosition(Target->Object().Position());
}

// --- A film

void VideoAutoDestroy::Start() {
    const Ref<VideoAutoDestroy> self(this);
    m_film.Prepared.Then([self] {
        if (self) self->m_film.Play();
    });
    m_film.Ended.Then([self] {
        if (!self) return;
        // Those who wait for the end are told while the node still exists; only then is it
        // destroyed.
        self->m_ends.Pass();
        self->Object().Destroy();
    });
}

void VideoAutoDestroy::Update() {
    // Unscaled time lets the film run on while the game's own time is slowed or halted.
    m_film.Advance(Engine::Time::UnscaledDelta());
    // The film counts as shown from its first frame on, not from the call of Play, and this is
    // passed on only once.
    if (m_film.Frame() >= 1 && !m_shows.HasPassed()) m_shows.Pass();
}

void VideoAutoDestroy::SetFunction(Call onPlayCall, Call finishCall) {
    if (onPlayCall) m_shows.Then(std::move(onPlayCall));
    if (finishCall) m_ends.Then(std::move(finishCall));
}

void VideoAutoDestroy::ReleaseReferences() {
    m_film = {};
    // The waiting functions may hold on to other objects, so they are dropped together with the
    // film.
    m_shows = m_ends = {};
    Component::ReleaseReferences();
}

// --- Touches

void TapScreenEffect::Update() {
    constexpr double shown = 0.3;
    const Engine::Input& player = Engine::Application::Player();
    const bool isTouch = !player.Touches.empty() && player.Touches.front().Phase == Engine::TouchPhase::Began;
    if (!mTap) return;
    // Frames without a new press only look whether the time is over. A press while the mark shows
    // moves it and gives it another 0.3 seconds.
    if (!isTouch && !player[Engine::PointerButton::Left].Down) {
        if (Engine::Time::Real() >= m_end) mTap->SetActive(false);
        return;
    }
    // The mark's parent serves as the plane on which the press is located; without a place on it,
    // the mark stays as it is.
    const Rectangle* canvas = Rectangle::Of(*mTap->Parent());
    const auto place = canvas
                           ? Engine::ScreenToWorld(*canvas, isTouch ? player.Touches.front().Position : player.Pointer)
                           : std::nullopt;
    if (!place) return;
    mTap->SetPosition(*place);
    mTap->SetAsLastSibling();
    mTap->SetActive(true);
    m_end = Engine::Time::Real() + shown;
}

void TapScreenEffect::ReleaseReferences() {
    mTap = {};
    Component::ReleaseReferences();
}

void SpineAniControl::Update() {
    const auto figure = Object().GetComponent<Engine::FigureGraphic>();
    Engine::SkeletonPlayer* const player = figure ? figure->Player() : nullptr;
    // Only an animation that is over and does not loop is replaced. The new one loops, so it is
    // not started afresh each frame.
    if (player && player->Current(0)->IsComplete && !player->Current(0)->Loop) player->Play(0, "idel", true);
}

void ShowHeroDetailScripts::Start() {
    // The id is copied here, so a later change of soldierId does not reach the click; the row is
    // looked up at the press.
    UIFormBase::AddClick(Object().GetComponent<Engine::Button>(), [id = soldierId] {
        VKUIManager::Open("SoldierDesUIForm", UIScene::OutSide, Boxed(SoldierConfig::Get(id)));
    });
}

}  // namespace VK_UI
