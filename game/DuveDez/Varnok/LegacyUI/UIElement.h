#pragma once

#include "engine/Render/Picture.h"
#include "engine/Scene/SceneObject.h"
#include "game/DuveDez/Varnok/Events/EventDispatcher.h"

namespace Varnok {

// Base of the panels that UIManager opens by number. A panel knows its nodes by numbers too: a table beside its
// template gives the path of each. Operations on a number without a node do nothing.
//
// A class that overrides Awake or OnDestroy calls the one of its base first.
class UIElement : public Engine::Component {
public:
    // Its number, and the layer it hangs in. -1 for what is part of another panel.
    int32_t UIID() const { return m_UIID; }
    int32_t LayerID() const { return m_LayerID; }
    void Signature(int32_t uiID, int32_t layerID) {
        m_UIID = uiID;
        m_LayerID = layerID;
    }

    virtual void UIEnter() {}
    virtual void UIExit() {}
    // Something covers it, and it doesn't answer the pointer; and the end of that.
    virtual void UIPause() { TakeHits(false); }
    virtual void UIResume() { TakeHits(true); }

    void Awake() override;
    void OnDestroy() override;
    void ReleaseReferences() override;

protected:
    // The name of the table; empty for none.
    virtual std::string NodeFilename() const { return {}; }

    // Until the panel is destroyed.
    template <class... T>
    void Listen(const Event<T...>& event, const std::type_identity_t<ListenerOf<T...>>& listener) {
        ListenTo(event.Name, listener);
    }
    void ListenTo(std::string_view event, Listener listener);

    void UIShow() { Object().SetActive(true); }
    void UIHide() { Object().SetActive(false); }
    void ShowNode(int32_t node) { SetNodeActive(node, true); }
    void HideNode(int32_t node) { SetNodeActive(node, false); }
    Engine::Ref<Engine::SceneObject> GetNode(int32_t node) const;
    template <class T>
    Engine::Ref<T> FindComponent(int32_t node) const {
        const auto object = GetNode(node);
        return object ? object->GetComponent<T>() : Engine::Ref<T>();
    }

    // A node without the component that these need is an error in the log.
    void AddButtonCallback(int32_t node, Engine::Delegate<void()> callback);
    void SetTextContent(int32_t node, std::string_view text);
    void SetImageSprite(int32_t node, Engine::Ref<const Engine::Picture> sprite);
    void SetRawImageTexture(int32_t node, Engine::Ref<const Engine::Picture> texture);
    void SetImageFillAmount(int32_t node, float amount);

private:
    void TakeHits(bool takes);
    void FillNodes();
    void SetNodeActive(int32_t node, bool active);
    template <class T>
    Engine::Ref<T> Require(int32_t node) const;

    int32_t m_UIID = -1, m_LayerID = -1;
    std::map<int32_t, Engine::Ref<Engine::SceneObject>> m_IntNodes;
    std::vector<std::pair<std::string_view, Listener>> m_listeners;
};

}  // namespace Varnok
