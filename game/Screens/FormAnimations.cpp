/*
 * Plays the opening and closing effects of screens as tweens on a node. Play picks the effect by
 * its type, and each effect can also be called directly. Fades, moves and free scaling go through
 * Start and so respect the wait time; the others begin at once. All run on the real-time clock.
 */
#include "game/Screens/FormAnimations.h"

#include "engine/Core/Log.h"
#include "engine/Tween/Tween.h"
#include "engine/UI/Graphic.h"

namespace VK_UI::FormAnimations {
namespace {

using namespace Engine;

constexpr float Faded = 0.01f;

// The wait is in milliseconds and the tween clock in seconds: 250 becomes 0.25. With no wait,
// `begin` runs within this call.
void Start(const Node& ui, const Data& data, Engine::Action<> begin) {
    if (data.mWaitTime <= 0)
        begin();
    else
        Tweens::Call(ui, static_cast<float>(data.mWaitTime) / 1000, TweenClock::Real, std::move(begin));
}

// Starts from the scale the node has now, so a caller that wants another start must set it first.
void ScaleTo(const Node& ui, Vector3 to, float seconds, const Finish& finish) {
    Tweens::Start(ui, ui->LocalScale(), to, seconds, TweenClock::Real,
                  [ui = ui.Get()](Vector3 scale) { ui->SetLocalScale(scale); }, {.OnComplete = finish});
}

}  // namespace

// True says that the type is known, not that a tween is running: an effect may find its component
// missing and do nothing. False means that nothing was started.
bool Play(const Node& ui, AnitmationType type, const Data& data, const Finish& finish) {
    switch (type) {
        case AnitmationType::FadeShow: FadeShow(ui, false, data, finish); return true;
        case AnitmationType::FadeHide: FadeShow(ui, true, data, finish); return true;
        case AnitmationType::SmallToBig: DoSmallToBig(ui, false, data, finish); return true;
        case AnitmationType::BigToSmall: DoSmallToBig(ui, true, data, finish); return true;
        case AnitmationType::DownToTop: DownToTop(ui, data); return true;
        case AnitmationType::MoveTo: MoveTo(ui, data, finish); return true;
        case AnitmationType::ToFreeSize: ToFreeSize(ui, data, finish); return true;
        case AnitmationType::HorizontalShow: HorizontalShow(ui, data, finish); return true;
        default: return false;
    }
}

void FadeShow(const Node& ui, bool isInverse, const Data& data, const Finish& finish) {
    const Ref<CanvasGroup> group = ui->GetOrAddComponent<CanvasGroup>();
    Start(ui, data, [=] {
        // Already fully hidden: a tween to Faded would make it slightly visible again, so it
        // finishes at once.
        if (isInverse && group->Alpha() == 0) {
            if (finish) finish();
            return;
        }
        if (!isInverse) group->SetAlpha(std::max(group->Alpha(), Faded));  // unseen, it would let taps through
        // Showing starts from the present alpha, so a half-faded node goes on from there. Hiding
        // ends at 0.01, not at 0.
        Tweens::Start(ui, group->Alpha(), isInverse ? Faded : 1.0f, data.mTime, TweenClock::Real,
                      [group](float alpha) { group->SetAlpha(alpha); }, {.OnComplete = finish});
    });
}

void DoSmallToBig(const Node& ui, bool isInverse, const Data& data, const Finish& finish) {
    // An older tween on this node could go on writing the scale against the new one.
    Tweens::Kill(ui);
    ui->SetLocalScale(isInverse ? Vector3(1) : Vector3(0));
    ScaleTo(ui, isInverse ? Vector3(0) : Vector3(1), data.mTime, finish);
}

void DownToTop(const Node& ui, const Data& data) {
    const Ref<Rectangle> node = ui->GetComponent<Rectangle>();
    if (!node) return;
    // Jumps to the given height and slides to 0: from -300 it rises by 300.
    node->SetAnchoredY(data.mPosition.y);
    Tweens::Start(ui, data.mPosition.y, 0.0f, data.mTime, TweenClock::Real, [node](float y) { node->SetAnchoredY(y); });
}

void MoveTo(const Node& ui, const Data& data, const Finish& finish) {
    const Ref<Rectangle> node = ui->GetComponent<Rectangle>();
    if (!node) return;
    Start(ui, data, [=] {
        // Read after the wait, so the move is relative to where the node is by then. From (100,
        // 50) with a move of (0, 200) it ends at (100, 250).
        const Vector2 from = node->AnchoredPosition();
        Tweens::Start(ui, from, from + data.mMovePosition, data.mTime, TweenClock::Real,
                      [node](Vector2 position) { node->SetAnchoredPosition(position); }, {.OnComplete = finish});
    });
}

void ToFreeSize(const Node& ui, const Data& data, const Finish& finish) {
    // Sets no starting scale, unlike DoSmallToBig: it grows or shrinks from the scale at the end
    // of the wait.
    Start(ui, data, [=] { ScaleTo(ui, {data.mScale.y, data.mScale.y, 0}, data.mTime, finish); });
}

void HorizontalShow(const Node& ui, const Data& data, const Finish& finish) {
    const Ref<Image> image = ui->GetComponent<Image>();
    if (!image) {
        Log::Error("需要放到带有图片的");
        return;
    }
    image->SetFill(true, data.mIshorizontal);
    // Emptied first, so the picture is filled from nothing to whole.
    image->SetFillAmount(0);
    Tweens::Start(ui, 0.0f, 1.0f, data.mTime, TweenClock::Real, [image](float amount) { image->SetFillAmount(amount); },
                  {.OnComplete = finish});
}

}  // namespace VK_UI::FormAnimations
