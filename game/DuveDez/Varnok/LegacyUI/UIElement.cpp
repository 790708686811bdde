/*
 * Fills a panel's table of nodes when it awakes and carries out operations on these nodes by
 * number. Setters go through Require, which finds the node and then its component. Listeners are
 * recorded as they are added, so that OnDestroy can take the same ones off the dispatcher.
 */
#include "game/DuveDez/Varnok/LegacyUI/UIElement.h"

#include "engine/UI/Control.h"
#include "engine/UI/Text.h"
#include "game/DotsBase/LogManager.h"
#include "game/DuveDez/Varnok/LegacyUI/UIManager.h"
#include "game/DuveDez/Varnok/Text/JsonParsers.h"

namespace Varnok {

using Engine::Ref, Engine::SceneObject;

ENGINE_REGISTER(UIElement, Engine::Component);

void UIElement::Awake() {
    if (!NodeFilename().empty()) FillNodes();
}

void UIElement::FillNodes() {
    // Read synchronously, so the nodes are there when Awake returns; a subclass can use them right
    // after calling its base.
    const JsonTableRef table = JsonAddressParser::GetSync(UIManager::Address(NodeFilename()));
    if (!table) return LogManager::Error("UIElement can't find the node json file: " + NodeFilename());
    table->ForEach([&](int32_t id, const Engine::Json& row) {
        const std::string what = "UIElement " + Name() + " add the node( " + Engine::ToText(id) + " ) ";
        if (id < 0) return LogManager::Error(what + "is null data!");
        // The try is inside the loop, so a bad row costs only its own node and the rest are still
        // read.
        try {
            const auto path = JsonExtension::Get<std::string>(row, "path");
            // An empty path means the panel's own object.
            const Ref<SceneObject> node = path.empty() ? Ref<SceneObject>(&Object()) : Object().Find(path);
            // A path that leads nowhere adds no entry and logs nothing.
            if (node) m_IntNodes[id] = node;
        } catch (const std::exception& e) {
            LogManager::Error(what + "exception: " + e.what());
        }
    });
}

void UIElement::OnDestroy() {
    // Parts of other panels keep -1 and were never entered under a number, so there is nothing to
    // remove.
    if (m_UIID >= 0) UIManager::RemoveUIElement(m_UIID);
    for (const auto& [event, listener] : m_listeners) EventDispatcher::RemoveEventListener(event, listener);
}

// A node can be the panel's own object, so the map may refer back to what holds this component;
// clearing it lets go. OnDestroy can only unregister listeners that are still in the list.
void UIElement::ReleaseReferences() {
    Component::ReleaseReferences();
    m_listeners.clear();
    m_IntNodes.clear();
}

void UIElement::ListenTo(std::string_view event, Listener listener) {
    EventDispatcher::AddEventListener(event, listener);
    // Moved only after the dispatcher has been given it. The list keeps a view of the event's
    // name, not a copy, so the name must outlive the panel.
    m_listeners.emplace_back(event, std::move(listener));
}

void UIElement::TakeHits(bool takes) {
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

template <class T>
Ref<T> UIElement::Require(int32_t node) const {
    const Ref<T> component = FindComponent<T>(node);
    // The second lookup tells the two failures apart: a number without a node stays silent, a node
    // without the component is logged.
    if (!component && GetNode(node))
        LogManager::FormatError("UIElement {0} the node {1}: lack of components<{2}>!", Name(), node,
                                Engine::ShortName(typeid(T)));
    return component;
}

void UIElement::AddButtonCallback(int32_t node, Engine::Delegate<void()> callback) {
    if (const auto button = Require<Engine::Button>(node)) button->Clicked.Add(std::move(callback));
}
void UIElement::SetTextContent(int32_t node, std::string_view text) {
    if (const auto label = Require<Engine::Text>(node)) label->SetText(text);
}
void UIElement::SetImageSprite(int32_t node, Ref<const Engine::Picture> sprite) {
    if (const auto image = Require<Engine::Image>(node)) image->SetSprite(std::move(sprite));
}
void UIElement::SetRawImageTexture(int32_t node, Ref<const Engine::Picture> texture) {
    if (const auto image = Require<Engine::RawImage>(node)) image->SetTexture(std::move(texture));
}
void UIElement::SetImageFillAmount(int32_t node, float amount) {
    if (const auto image = Require<Engine::Image>(node)) image->SetFillAmount(amount);
}

}  // namespace Varnok
