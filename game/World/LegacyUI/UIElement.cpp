/*
 * Lets a panel work on its nodes by number. Awake reads the table once and keeps the node found
 * for each path in m_IntNodes; after that an operation goes from the number through GetNode,
 * mostly by way of Require, which checks for the component, to UIComponentManager. UIManager gives
 * the panel its own number by Signature, and OnDestroy uses it to tell whether the manager has to
 * forget the panel. Before Awake and after ReleaseReferences the map is empty, so operations on
 * nodes do nothing.
 */
#include "game/World/LegacyUI/UIElement.h"

#include "game/Basics/Text/JsonParsers.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/LegacyUI/UIClicks.h"
#include "game/World/LegacyUI/UIComponentManager.h"
#include "game/World/LegacyUI/UIManager.h"
#include "game/World/LegacyUI/UITriggers.h"

namespace Varnok {

using Engine::Ref, Engine::SceneObject;

ENGINE_REGISTER(UIElement, Engine::Component);

void UIElement::Awake() {
    if (!NodeFilename().empty()) FillNodes();
}

void UIElement::FillNodes() {
    const JsonTableRef table = JsonAddressParser::GetSync(UIManager::Address(NodeFilename()));
    // A missing table leaves the panel without numbered nodes but otherwise working.
    if (!table) return LogManager::Error("UIElement can't find the node json file: " + NodeFilename());
    table->ForEach([&](int32_t id, const Engine::Json& row) {
        const std::string what = "UIElement " + Name() + " add the node( " + Engine::ToText(id) + " ) ";
        if (id < 0) return LogManager::Error(what + "is null data!");
        // Of two rows with the same id the first one stands. Only rows whose node was found count:
        // if the first path leads nowhere, a second row with that id is still taken.
        if (m_IntNodes.contains(id)) return LogManager::Error(what + "is repeated!");
        // The catch is inside the loop, so a row that can't be read costs only its own node and
        // the rest are still filled in.
        try {
            const auto path = JsonExtension::Get<std::string>(row, "path");
            // An empty path means the panel's own object.
            const Ref<SceneObject> node = path.empty() ? Ref<SceneObject>(&Object()) : Object().Find(path);
            // A path that leads to no object is passed over without a log entry, and the number
            // then behaves like one that isn't in the table.
            if (node) m_IntNodes[id] = node;
        } catch (const std::exception& e) {
            LogManager::Error(what + "exception: " + e.what());
        }
    });
}

void UIElement::OnDestroy() {
    // A part of another panel has -1 and was never entered in the manager, so there is nothing to
    // remove. For the others this may also resume the panel below on the stack.
    if (m_UIID >= 0) UIManager::RemoveUIElement(*this);
    UIListener::OnDestroy();
}

void UIElement::ReleaseReferences() {
    UIListener::ReleaseReferences();
    m_IntNodes.clear();
}

void UIElement::TakeHits(bool takes) {
    // The group has to be on the panel's own object. Without one, the UIPause and UIResume of this
    // class change nothing.
    if (const auto group = Object().GetComponent<Engine::CanvasGroup>()) group->SetTakesHits(takes);
}

// --- Nodes

Ref<SceneObject> UIElement::GetNode(int32_t node) const {
    const auto found = m_IntNodes.find(node);
    return found != m_IntNodes.end() && found->second ? found->second : Ref<SceneObject>();
}

void UIElement::SetNodeActive(int32_t node, bool active) {
    if (const auto object = GetNode(node)) object->SetActive(active);
}

void UIElement::Trigger(int32_t node, std::string_view state) const {
    // This takes GetNode and not Require, so no component is checked or logged here, and an
    // unknown number passes on an empty node.
    UITriggers::Set(GetNode(node), state);
}

// There are three outcomes: no node gives an empty Ref in silence, a node with a T is returned,
// and a node without one is logged and gives an empty Ref. It returns the node and not the
// component because the calls of UIComponentManager look the component up themselves.
template <class T>
Ref<SceneObject> UIElement::Require(int32_t node) const {
    const Ref<SceneObject> object = GetNode(node);
    if (!object || object->GetComponent<T>()) return object;
    LogManager::FormatError("UIElement {0} the node {1}: lack of components<{2}>!", Name(), node,
                            Engine::ShortName(typeid(T)));
    return {};
}

using Set = UIComponentManager;

void UIElement::AddButtonCallback(int32_t node, Call callback) {
    Set::ButtonAddClickListener(Require<Engine::Button>(node), std::move(callback));
}
void UIElement::AddDownUpCallback(int32_t node, Call down, Call up) {
    const auto object = Require<UIDownUpHandler>(node);
    const auto handler = object ? object->GetComponent<UIDownUpHandler>() : Ref<UIDownUpHandler>();
    // Covers both an unknown number and a node without the handler; then neither callback is
    // added.
    if (!handler) return;
    handler->onDown.Add(std::move(down));
    handler->onUp.Add(std::move(up));
}
void UIElement::AddToggleCallback(int32_t node, Engine::Delegate<void(bool)> callback) {
    if (const auto object = Require<Engine::Toggle>(node))
        object->GetComponent<Engine::Toggle>()->Changed.Add(std::move(callback));
}
void UIElement::SetTextContent(int32_t node, std::string_view text) {
    Set::TextSetContent(Require<Engine::Text>(node), text);
}
// Without temp, a sprite set while a temporary one shows isn't seen until that one is taken away.
// An empty sprite is passed on and set like any other, unlike an empty address in
// SetImageResource.
void UIElement::SetImageSprite(int32_t node, Ref<const Engine::Picture> sprite, bool temp) {
    (temp ? &Set::ImageSetTemporaryResource : &Set::ImageSetResource)(Require<Engine::Image>(node), std::move(sprite));
}
void UIElement::SetImageFillAmount(int32_t node, float amount) {
    Set::ImageSetFillAmount(Require<Engine::Image>(node), amount);
}
void UIElement::SetRawImageTexture(int32_t node, Ref<const Engine::Picture> texture) {
    Set::TextureSetResource(Require<Engine::RawImage>(node), std::move(texture));
}
void UIElement::SetRawImageUVRect(int32_t node, const Engine::Rect& part) {
    Set::TextureSetUVRect(Require<Engine::RawImage>(node), part);
}
void UIElement::SetButton(int32_t node, bool on) {
    // This switches the component itself and not its interactable flag, which
    // ButtonSetInteractable would set.
    Set::ButtonSetEnable(Require<Engine::Button>(node), on);
}

Ref<const Engine::Picture> UIElement::LoadPicture(int32_t node, const std::string& address) const {
    // An empty address is no error: it gives no picture and no log entry.
    if (address.empty()) return {};
    auto picture = Engine::Picture::Load(address);
    if (!picture)
        LogManager::FormatError("UIElement {0} the node {1} failure load resource: {2}", Name(), node, address);
    return picture;
}
void UIElement::SetImageResource(int32_t node, const std::string& address, bool temp) {
    // An empty address or a failed load leaves the image as it was. The picture is loaded before
    // the node is looked at, so an unknown number costs a load as well.
    if (const auto picture = LoadPicture(node, address)) SetImageSprite(node, picture, temp);
}
void UIElement::SetRawImageResource(int32_t node, const std::string& address) {
    if (const auto picture = LoadPicture(node, address)) SetRawImageTexture(node, picture);
}

}  // namespace Varnok
