/*
 * Small helpers that show, hide, release, move or silence parts of a screen. Those that take a
 * node, component or button do nothing when it is empty, so callers can pass on the result of a
 * lookup unchecked.
 */
#include "game/Screens/Tools/ControlTools.h"

#include "engine/Assets/Assets.h"
#include "engine/Platform/Services.h"
#include "engine/Tween/Tween.h"
#include "engine/UI/Graphic.h"

namespace VK_UI::VKTools {

using namespace Engine;

void Show(const Ref<SceneObject>& object) {
    if (object) object->SetActive(true);
}
void Hide(const Ref<SceneObject>& object) {
    if (object) object->SetActive(false);
}
void Show(const Ref<Component>& component) {
    if (component) component->Object().SetActive(true);
}
void Hide(const Ref<Component>& component) {
    if (component) component->Object().SetActive(false);
}

void ReleaseUIObject(const Ref<SceneObject>& object) {
    if (object) Assets::ReleaseInstance(*object);
}

void ClearArea(const Ref<SceneObject>& parent) {
    if (parent) Assets::ReleaseChildren(*parent);
}

void AddListener(const Ref<Button>& button, ClickAction action) {
    if (!button) return;
    // The colours are copied and only the disabled one is replaced, so the button keeps its
    // others.
    StateColours colours = button->Colours();
    colours.Disabled = {0.8f, 0.8f, 0.8f, 1};
    button->SetColours(colours);
    ButtonDataComponent::Listen(button, std::move(action), 300, true);
}

void PhoneVibrate() {
    Services::Call({Service::Device, "Vibrate"});
}

void FollowUI(const Ref<SceneObject>& self, const Ref<SceneObject>& tag, Vector3 offset) {
    if (!self || !tag) return;
    // The goal is worked out once, at the start: if the tag moves during the glide, the node still
    // ends where the tag was.
    Tweens::Start(self, self->Position(), tag->Position() + offset, 1, TweenClock::Game,
                  [self = self.Get()](Vector3 position) { self->SetPosition(position); });
}

void SetAllClickDisable(const Ref<SceneObject>& go) {
    if (!go) return;
    // Buttons and images are both covered: the first stop answering, the second stop taking hits,
    // also where an image has no button.
    for (const auto& button : go->GetComponentsInChildren<Button>(true)) button->SetEnabled(false);
    for (const auto& image : go->GetComponentsInChildren<Image>(true)) image->SetTakesHits(false);
}

void SetOffset(const Ref<SceneObject>& node, float x, float y, float scale) {
    const auto place = node ? node->GetComponent<Rectangle>() : Ref<Rectangle>();
    // Without a Rectangle neither the position nor the scale changes.
    if (!place) return;
    place->SetAnchoredPosition({x, y});
    // Negative scales and those up to 0.001 become 1 as well, so a figure can't vanish or be
    // mirrored by its scale.
    if (scale <= 0.001f) scale = 1;
    node->SetLocalScale({scale, scale, 1});
}

}  // namespace VK_UI::VKTools
