/*
 * Puts one step of a guide onto a template object, waits for the player and then hands over to the
 * next step. Initialize lays out the parts, runs the start functions and sets m_Waiting. A click,
 * a touch or a timer then leads to Exit, which clears m_Waiting and sends a delayed event for the
 * next step, or clears the template after the last one. Steps can share a template, so the layout
 * also has to undo what an earlier step left behind.
 */
#include "game/World/LegacyUI/Guides/GuideElement.h"

#include "engine/Animation/Animator.h"
#include "engine/Core/Text.h"
#include "engine/UI/Control.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

using Engine::Rectangle, Engine::Ref, Engine::SceneObject, Engine::Vector2;
using namespace Events;

ENGINE_REGISTER(GuideElement, Engine::Component);
ENGINE_REGISTER(CommonGuideElement, GuideElement);
ENGINE_REGISTER(CaptionGuideElement, GuideElement);

namespace {

constexpr int32_t UntilNext = 3;  // frames

void Fill(const Ref<Engine::Text>& text, const std::string& key) {
    if (!text) return;
    text->SetText({});
    text->SetKey(key);
}

// A frame lies a little within what it frames.
void Frame(const Ref<SceneObject>& frame, const Rectangle& target, bool resize) {
    Rectangle* node = frame ? Rectangle::Of(*frame) : nullptr;
    if (!node) return;
    // A target of 200 by 100 gives a frame of 140 by 70.
    if (resize) node->SetSize(target.Size() * 0.7f);
    const auto corners = target.WorldCorners();
    // Corners 0 and 2 lie opposite each other, so their mean is the middle of the target.
    frame->SetPosition((corners[0] + corners[2]) / 2.0f);
}

}  // namespace

void GuideElement::SetShown(const Ref<SceneObject>& part, bool shown, const std::string& animation) {
    if (!part) return;
    part->SetActive(shown);
    const auto animator =
        shown && !animation.empty() ? part->GetComponent<Engine::Animator>() : Ref<Engine::Animator>();
    if (animator) animator->Player.Play(animation);
}

void GuideElement::ShowPicture(const Ref<SceneObject>& part, const Ref<Engine::Image>& image,
                               const std::string& picture, const std::string& animation, bool ownSize) {
    // An empty name, a missing image or a picture that doesn't load leaves this null. The part is
    // then hidden, so it can't show the picture of an earlier step.
    const auto sprite =
        picture.empty() || !image ? Ref<const Engine::Picture>() : Engine::Picture::Load(picture + ".png");
    if (sprite) image->SetSprite(sprite);
    if (sprite && ownSize) image->SetNativeSize();
    SetShown(part, static_cast<bool>(sprite), animation);
}

void GuideElement::Initialize(const GuideInfo& info, bool force) {
    m_Info = info;
    m_Force = force;
    // Counted before the layout, so a timer of the step before is out of date even if this layout
    // fails.
    ++m_Step;
    if (!LayOut()) {
        // The step has set up no way to go on, so this timer ends the guide.
        TimerManager::AddTimer(100, &GuideObjectCacheManager::Clear);
        return;
    }
    PreStartFunc();
    // Runs after the layout and can therefore override it: "ShowError" as startFunc shows errorGo,
    // which LayOut has just hidden.
    Do(info.startFunc);
    m_Waiting = true;
    // The timer may fire after the player has ended the step and the template shows another. If it
    // was set at step 4 and m_Step is now 5, it does nothing.
    if (info.clickType == GuideClickType::Auto)
        TimerManager::AddFrameTimer(info.autoDelay, [self = Ref<GuideElement>(this), step = m_Step] {
            if (self && self->m_Step == step) self->TriggerClick();
        });
    // A forced step leaves no trace in the saved progress.
    if (force) return;
    // The last step saves its chain when it appears, not when the player ends it.
    if (info.nextID < 1)
        GuideInfoManager::SaveGuideExit();
    else if (info.isSaveStep)
        GuideInfoManager::SaveGuideStep(info.guideID);
}

bool GuideElement::LayOut() {
    const auto object = m_Info.target.empty() ? Ref<SceneObject>() : SceneObject::FindActive(m_Info.target);
    const Ref<Rectangle> target = object ? Rectangle::Of(*object) : nullptr;
    // A step may name no target at all, but one that it names has to be active and have a
    // rectangle.
    if (!target && !m_Info.target.empty()) {
        LogManager::FormatError("( {0}<=>{1} ) can't find the game object: {2}", Name(), m_Info.guideID, m_Info.target);
        return false;
    }
    SetShown(backgroundGo, m_Info.isShowBackground);
    PointAt(target);
    // Has to follow PointAt, because it overrides what that decided about foregroundGo and
    // backgroundGo.
    Await();

    Fill(dialogText, m_Info.dialogText);
    Fill(tipsText, m_Info.tipsText);
    Fill(errorText, m_Info.errorText);
    SetShown(dialogGo, !m_Info.dialogText.empty(), m_Info.dialogAnim);
    SetShown(errorGo, false);
    ShowPicture(roleGo, roleImage, m_Info.roleIcon, m_Info.roleAnim, true);
    return true;
}

void GuideElement::PointAt(const Ref<Rectangle>& target) {
    const bool masked = target && m_Info.showType == GuideShowType::Mask && m_Info.maskType != GuideMaskType::None;
    SetShown(foregroundGo, static_cast<bool>(target));
    SetShown(targetEffectGo, target && m_Info.isTargetEffect);
    SetShown(fingerGo, target && !m_Info.fingerAnim.empty(), m_Info.fingerAnim);
    SetShown(maskGo, masked);
    // Set before the return below, so that a step without a target doesn't pass touches to the
    // previous one.
    if (foregroundEvent) foregroundEvent->SetTarget(target ? &target->Object() : nullptr);
    if (!target) return;
    const Rectangle* background = backgroundGo ? Rectangle::Of(*backgroundGo) : nullptr;
    // The foreground then takes the size of the background but still centres on the target. Frame
    // mustn't resize it afterwards, hence the negated flag below.
    const bool asBackground = m_Info.isBackSizeToFore && background && foregroundGo;
    if (asBackground) Rectangle::Of(*foregroundGo)->SetSize(background->Size());
    Frame(foregroundGo, *target, !asBackground);
    Frame(targetEffectGo, *target, true);
    Frame(fingerGo, *target, false);
    for (const auto& [mask, type] : {std::pair(circleMask, GuideMaskType::Circle), {rectMask, GuideMaskType::Rect}}) {
        if (!mask) continue;
        mask->Object().SetActive(m_Info.maskType == type);
        // Only the mask in use gets the target, which also starts its shrinking anew.
        if (masked && m_Info.maskType == type) mask->SetTarget(target);
    }
}

void GuideElement::Await() {
    const GuideClickType type = m_Info.clickType;
    // An Auto step can be cut short by a click anywhere, unless isContinue is set; then it runs
    // until its timer.
    const bool anywhere = type == GuideClickType::Fullscreen || (type == GuideClickType::Auto && !m_Info.isContinue);
    if (backgroundEvent) {
        // The listener of an earlier step may still be there, and adding a second would call
        // TriggerClick twice for one click.
        backgroundEvent->Clicked.Clear();
        if (anywhere) backgroundEvent->Clicked.Add({this, &GuideElement::TriggerClick});
    }
    if (type == GuideClickType::Fullscreen) {
        SetShown(foregroundGo, false);
        SetShown(backgroundGo, true);
    }
    // Relies on the order of the enum: Button and the three pointer types come last.
    const bool onTarget = type >= GuideClickType::Button;
    if (onTarget) SetShown(foregroundGo, true);  // without a target it lies where the template has it
    if (!foregroundEvent) return;
    // Each kind of touch does what the step names for it, and one of them ends the step.
    const auto touch = [&](const std::string& functions, GuideClickType ending) -> GuidePermeatePointer::PointerFunc {
        // For a PointerUp step with downFunc "HideFinger", Down hides the finger and the step
        // stays; Up runs upFunc, even an empty one, and ends it. Down without functions would get
        // no callback here.
        if (functions.empty() && type != ending) return {};
        return [this, functions, ends = type == ending] {
            if (!m_Waiting) return;
            Do(functions);
            if (ends) Exit();
        };
    };
    // Other steps get empty callbacks, which drops those of the step before. Only Button steps
    // fill Click; pointer steps end through touch, which doesn't run clickFunc.
    foregroundEvent->SetCallbacks(!onTarget
                                      ? GuidePermeatePointer::Callbacks()
                                      : GuidePermeatePointer::Callbacks{
                                          .Click = type == GuideClickType::Button ? [this] { TriggerClick(); }
                                                                                  : GuidePermeatePointer::PointerFunc(),
                                          .Down = touch(m_Info.downFunc, GuideClickType::PointerDown),
                                          .Up = touch(m_Info.upFunc, GuideClickType::PointerUp),
                                          .Press = touch(m_Info.pressFunc, GuideClickType::PointerPress)});
}

void GuideElement::Do(const std::string& functions) {
    for (const std::string_view name : Engine::Split(functions, ",")) {
        if (name.empty()) continue;
        const bool shown = name.starts_with("Show");
        // Both prefixes have four letters, so "HideFinger" becomes Switch("Finger", false). A part
        // that Switch doesn't know changes nothing there.
        if (shown || name.starts_with("Hide")) Switch(name.substr(4), shown);
        Object().SendMessage(name);  // other components may have something of that name, too
    }
}

void GuideElement::Switch(std::string_view part, bool shown) {
    if (part == "Background") SetShown(backgroundGo, shown);
    if (part == "Dialog") SetShown(dialogGo, shown, m_Info.dialogAnim);
    if (part == "Role") SetShown(roleGo, shown, m_Info.roleAnim);
    if (part == "Finger") SetShown(fingerGo, shown, m_Info.fingerAnim);
    if (part == "Error") SetShown(errorGo, shown);
    if (part == "Mask") SetShown(maskGo, shown);
    if (part == "TargetEffect") SetShown(targetEffectGo, shown);
}

void GuideElement::TriggerClick() {
    if (!m_Waiting) return;
    // Has to come before Exit, which may destroy this object. Exit also hides five parts, so
    // showing one of those here has no lasting effect.
    Do(m_Info.clickFunc);
    Exit();
}

void GuideElement::Exit() {
    // A click and the timer may both arrive for one step; only the first gets past this, so the
    // next step is requested once.
    if (!std::exchange(m_Waiting, false)) return;
    // Background, dialog and role stay as they are until the next step lays itself out.
    for (const auto& part : {foregroundGo, targetEffectGo, maskGo, errorGo, fingerGo}) SetShown(part, false);
    if (m_Info.nextID < 1) return GuideObjectCacheManager::Clear();
    // The kind of event carries m_Force along the chain, so the steps after a forced one are
    // forced too.
    EventDispatcher::SendDelayEvent(m_Force ? GuideEvent::ForceGuide : GuideEvent::ShowGuide, UntilNext, m_Info.nextID);
}

void CaptionGuideElement::PreStartFunc() {
    // Only clears leftovers. A caption that the step does have appears through "ShowCaption" in
    // one of its functions.
    if (Info().caption.empty()) SetShown(captionGo, false);
    if (Info().nativeCaption.empty()) SetShown(nativeCaptionGo, false);
}

void CaptionGuideElement::Switch(std::string_view part, bool shown) {
    if (part == "Caption") {
        // Hiding passes an empty name, which ShowPicture answers by hiding the part. This caption
        // keeps the size of the template, the native one takes that of its picture.
        ShowPicture(captionGo, captionImage, shown ? Info().caption : "", Info().captionAnim);
    } else if (part == "NativeCaption") {
        ShowPicture(nativeCaptionGo, nativeCaptionImage, shown ? Info().nativeCaption : "", Info().nativeAnim, true);
    } else if (part == "GroundEffect") {
        GuideElement::Switch("Mask", shown);
        GuideElement::Switch("TargetEffect", shown);
    } else {
        GuideElement::Switch(part, shown);
    }
}

}  // namespace Varnok
