/*
 * Runs a tutorial step by step. Guide hides all steps, shows those with the wanted name and lets
 * their button call Guide again with the next name. OnInit prepares a step and calls SetPosition,
 * at once or after a wait, to lay frame, finger and button over the target. Click handlers are
 * added anew each time a step is shown, and OnDisable takes them away.
 */
#include "game/Screens/Widgets/GuideFollowTag.h"

#include "game/Framework/Timers/Timer.h"
#include "game/Screens/UIFormBase.h"

namespace VK_UI {

using Engine::Rectangle, Engine::SceneObject;

ENGINE_REGISTER(GuideFollowTag, Engine::Component);

void GuideFollowTag::OnInit() {
    if (!mNextButton && Object().ChildCount() > 0)
        mNextButton = Object().Child(Object().ChildCount() - 1).GetComponent<Engine::Button>();
    if (mNextButton && !mNextActionName.empty())
        mNextButton->Clicked.Add([this] {
            const auto form = Object().GetComponentInParent<UIFormBase>();
            const auto* type = form ? Engine::Classes::Of(*form) : nullptr;
            // The method is looked up by its name at the click, in the class of the form above.
            // Without a form or a method of that name nothing is called.
            if (const auto* action = type ? type->FindMethod(mNextActionName) : nullptr) action->Call(*form, {});
        });
    if (mTime <= 0) return SetPosition();
    // The step may be gone when the time is up, hence the Ref and its test.
    AI::Timer::WaitSecond(mTime, [self = Engine::Ref<GuideFollowTag>(this)] {
        if (self) self->SetPosition();
    });
}

void GuideFollowTag::SetPosition() {
    const Rectangle* target = mTagImage ? Rectangle::Of(*mTagImage) : nullptr;
    if (!target) return;
    Place(0, mOffVector2);
    Finger();
    Rectangle* button = mNextButton ? Rectangle::Of(mNextButton->Object()) : nullptr;
    // The first child of the first child is the frame; the second is the finger. The size is taken
    // over only when both levels exist.
    if (mSize && Object().ChildCount() > 0 && Object().Child(0).ChildCount() > 0) {
        SceneObject& frame = Object().Child(0).Child(0);
        Rectangle::Of(frame)->SetSize(target->Size());
        frame.SetLocalScale({mOffSize, mOffSize, mOffSize});
        if (button && mButton) {
            button->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
            button->SetSize(target->Size());
        }
    }
    if (button && mButton) button->Object().SetPosition(mTagImage->Position());
}

void GuideFollowTag::Finger() {
    constexpr float below = 50;
    // The finger lies 50 below the frame's place: with an offset of (0, 20) the frame is at +20
    // and the finger at -30.
    Place(1, mOffVector2 - Engine::Vector2(0, below));
}

void GuideFollowTag::Place(size_t child, Engine::Vector2 offset) {
    // A step without a target or without that child is left as it is, so callers needn't check.
    if (!mTagImage || Object().ChildCount() == 0 || Object().Child(0).ChildCount() <= child) return;
    Object().Child(0).Child(child).SetPosition(mTagImage->Position() + Engine::Vector3(offset, 0));
}

void GuideFollowTag::OnDisable() {
    // Guide adds its handlers on every showing. If the old ones stayed, a step shown twice would
    // act twice on one click. This clears every handler of the button, also those added elsewhere.
    if (mNextButton) mNextButton->Clicked.Clear();
}

void GuideFollowTag::ReleaseReferences() {
    mTagImage = {};
    mNextButton = {};
    Component::ReleaseReferences();
}

void GuideFollowTag::Guide(const Tags& guideFollowTags, const std::string& tagName) {
    // All steps go off before one goes on, so the step that is shown again has lost its old
    // handlers before OnInit adds new ones.
    for (const auto& tag : guideFollowTags)
        if (tag) tag->Object().SetActive(false);
    for (const auto& tag : guideFollowTags) {
        if (!tag || tag->mName != tagName) continue;
        tag->Object().SetActive(true);
        tag->OnInit();
        if (!tag->mNextButton) continue;
        // With nothing to lead to, the step gets no button. bClosePanel keeps it, and a click then
        // asks for "None", which hides all steps unless one bears that name.
        if (tag->mNextName.empty() && tag->mNextActionName.empty() && !tag->bClosePanel)
            tag->mNextButton->Object().SetActive(false);
        tag->mNextButton->Clicked.Add([guideFollowTags, next = tag->mNextName.empty() ? "None" : tag->mNextName] {
            Guide(guideFollowTags, next);
        });
    }
}

}  // namespace VK_UI
