/*
 * Looks up a component on a node and forwards one call to it, so that callers needn't test for
 * either. The lookups go through Part, whose empty answer turns a setter into nothing and a getter
 * into an empty value. The calls keep no state of their own, except that a temporary sprite is
 * remembered on the node itself, in a TemporarySprite component. The four calls that get, set,
 * cover and uncover an image's sprite have to be read together because of it.
 */
#include "game/World/LegacyUI/UIComponentManager.h"

namespace Varnok {
namespace {

using namespace Engine;
using Node = const Ref<SceneObject>&;

// No node and a node without a T give the same empty Ref, so one test after the call covers both.
template <class T>
Ref<T> Part(Node node) {
    return node ? node->GetComponent<T>() : Ref<T>();
}

// Remembers what an image shows otherwise.
class TemporarySprite final : public Component {
public:
    // That this component is on the node is itself the sign that a temporary sprite is showing;
    // Usual may well be empty, if the image had no sprite before.
    Ref<const Picture> Usual;
    bool IsSingle() const override { return true; }
};

}  // namespace

void UIComponentManager::ButtonAddClickListener(Node node, Delegate<void()> callback) {
    if (const auto button = Part<Button>(node)) button->Clicked.Add(std::move(callback));
}
void UIComponentManager::ButtonAddIntClickListener(Node node, std::function<void(int32_t)> callback, int32_t argument) {
    // The argument is copied into the listener, so the number is the one given here, not one read
    // at the click. The listener made here isn't handed back, so the caller has nothing to give to
    // ButtonRemoveClickListener. An empty callback adds none.
    if (callback) ButtonAddClickListener(node, [callback, argument] { callback(argument); });
}
void UIComponentManager::ButtonRemoveClickListener(Node node, const Delegate<void()>& callback) {
    if (const auto button = Part<Button>(node)) button->Clicked.Remove(callback);
}
void UIComponentManager::ButtonRemoveAllClickListeners(Node node) {
    if (const auto button = Part<Button>(node)) button->Clicked.Clear();
}
void UIComponentManager::ButtonInvokeClick(Node node) {
    if (const auto button = Part<Button>(node)) button->Invoke();
}
void UIComponentManager::ButtonSetEnable(Node node, bool on) {
    if (const auto button = Part<Button>(node)) button->SetEnabled(on);
}
void UIComponentManager::ButtonSetInteractable(Node node, bool on) {
    if (const auto button = Part<Button>(node)) button->SetInteractable(on);
}

std::string UIComponentManager::TextGetContent(Node node) {
    const auto text = Part<Text>(node);
    // A text that is empty and one that isn't there can't be told apart by the answer.
    return text ? text->GetText() : std::string();
}
void UIComponentManager::TextSetContent(Node node, std::string_view content) {
    if (const auto text = Part<Text>(node)) text->SetText(content);
}
void UIComponentManager::TextSetColor(Node node, Colour colour) {
    if (const auto text = Part<Text>(node)) text->SetColour(colour);
}

UIComponentManager::Sprite UIComponentManager::ImageGetResource(Node node) {
    const auto image = Part<Image>(node);
    // This is what the image shows now, so during a temporary sprite it is that one and not the
    // usual one.
    return image ? image->Sprite() : Sprite();
}
void UIComponentManager::ImageSetResource(Node node, Sprite sprite) {
    // While a temporary sprite shows, the new one only replaces what will come back. With A usual
    // and T temporary, setting B leaves T on the screen, and ImageNullTemporaryResource then shows
    // B.
    if (const auto temporary = Part<TemporarySprite>(node))
        temporary->Usual = std::move(sprite);
    else if (const auto image = Part<Image>(node))
        image->SetSprite(std::move(sprite));
}
void UIComponentManager::ImageSetTemporaryResource(Node node, Sprite sprite) {
    const auto image = Part<Image>(node);
    if (!image) return;
    // The usual sprite is read before the next line overwrites it, and only the first time. With A
    // usual, setting T1 and then T2 still keeps A; without the test, T1 would be taken for the
    // usual one.
    if (!Part<TemporarySprite>(node)) node->AddComponent<TemporarySprite>()->Usual = image->Sprite();
    image->SetSprite(std::move(sprite));
}
void UIComponentManager::ImageNullTemporaryResource(Node node) {
    const auto temporary = Part<TemporarySprite>(node);
    if (!temporary) return;
    // The component is added only to a node that has an Image, so this relies on the image staying
    // as long as it does.
    Part<Image>(node)->SetSprite(temporary->Usual);
    // It goes at once, since as long as it is there ImageSetResource would put a new sprite into
    // Usual and not on the image.
    SceneObject::DestroyNow(*temporary);
}
void UIComponentManager::ImageSetFillMethod(Node node, FillMethod method) {
    if (const auto image = Part<Image>(node)) image->SetFill(true, method);
}
void UIComponentManager::ImageSetFillAmount(Node node, float amount) {
    if (const auto image = Part<Image>(node)) image->SetFillAmount(amount);
}
void UIComponentManager::ImageSetColor(Node node, Colour colour) {
    if (const auto image = Part<Image>(node)) image->SetColour(colour);
}

Rect UIComponentManager::TextureGetUVRect(Node node) {
    const auto image = Part<RawImage>(node);
    return image ? image->Part() : Rect();
}
void UIComponentManager::TextureSetUVRect(Node node, const Rect& part) {
    if (const auto image = Part<RawImage>(node)) image->SetPart(part);
}
void UIComponentManager::TextureSetResource(Node node, Sprite texture) {
    // Raw images have no temporary picture: this replaces what they show directly.
    if (const auto image = Part<RawImage>(node)) image->SetTexture(std::move(texture));
}
void UIComponentManager::TextureSetColor(Node node, Colour colour) {
    if (const auto image = Part<RawImage>(node)) image->SetColour(colour);
}

float UIComponentManager::SliderGetValue(Node node) {
    const auto slider = Part<Slider>(node);
    // The 0 for a missing slider looks the same as a slider that stands at 0.
    return slider ? slider->Value() : 0;
}
void UIComponentManager::SliderSetValue(Node node, float value) {
    if (const auto slider = Part<Slider>(node)) slider->SetValue(value);
}
void UIComponentManager::SliderSetMinValue(Node node, float value) {
    // SetRange takes both ends, so the other one is read back: 0 to 10 with a new minimum of 3
    // becomes 3 to 10. Moving both ends passes through a range in between: from 0..1 to 5..10, the
    // minimum first asks for 5..1, the maximum first for 0..10.
    if (const auto slider = Part<Slider>(node)) slider->SetRange(value, slider->Max());
}
void UIComponentManager::SliderSetMaxValue(Node node, float value) {
    if (const auto slider = Part<Slider>(node)) slider->SetRange(slider->Min(), value);
}
void UIComponentManager::ScrollRectEnabled(Node node) {
    if (const auto scroll = Part<ScrollView>(node)) scroll->SetEnabled(true);
}
void UIComponentManager::ScrollRectDisabled(Node node) {
    if (const auto scroll = Part<ScrollView>(node)) scroll->SetEnabled(false);
}

}  // namespace Varnok
