#pragma once

#include "engine/Render/Picture.h"
#include "game/World/LegacyUI/UIListener.h"

namespace Varnok {

// Base of the panels that UIManager opens by number. A panel knows its nodes by numbers too: a table beside its
// template gives the path of each. Operations on a number without a node do nothing.
//
// A class that overrides Awake or OnDestroy calls the one of its base first.
class UIElement : public UIListener {
    template <class T>
    using Ref = Engine::Ref<T>;
    using Call = Engine::Delegate<void()>;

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

    void UIShow() { Object().SetActive(true); }
    void UIHide() { Object().SetActive(false); }
    void ShowNode(int32_t node) { SetNodeActive(node, true); }
    void HideNode(int32_t node) { SetNodeActive(node, false); }
    void SetNodeActive(int32_t node, bool active);
    // How it looks in that state: UITriggers.
    void Trigger(int32_t node, std::string_view state) const;
    Ref<Engine::SceneObject> GetNode(int32_t node) const;
    template <class T>
    Ref<T> FindComponent(int32_t node) const {
        const auto object = GetNode(node);
        return object ? object->GetComponent<T>() : Ref<T>();
    }

    // A node without the component that these need is an error in the log.
    void AddButtonCallback(int32_t node, Call callback);
    void AddDownUpCallback(int32_t node, Call down, Call up);
    void AddToggleCallback(int32_t node, Engine::Delegate<void(bool on)> callback);
    void SetTextContent(int32_t node, std::string_view text);
    // With `temp`, in place of the usual one until ImageNullTemporaryResource takes it away.
    void SetImageSprite(int32_t node, Ref<const Engine::Picture> sprite, bool temp = false);
    void SetImageResource(int32_t node, const std::string& address, bool temp = false);
    void SetImageFillAmount(int32_t node, float amount);
    void SetRawImageTexture(int32_t node, Ref<const Engine::Picture> texture);
    void SetRawImageResource(int32_t node, const std::string& address);
    void SetRawImageUVRect(int32_t node, const Engine::Rect& part);
    void ButtonEnabled(int32_t node) { SetButton(node, true); }
    void ButtonDisabled(int32_t node) { SetButton(node, false); }

private:
    void TakeHits(bool takes);
    void FillNodes();
    void SetButton(int32_t node, bool on);
    Ref<const Engine::Picture> LoadPicture(int32_t node, const std::string& address) const;
    // The node, if it has a T.
    template <class T>
    Ref<Engine::SceneObject> Require(int32_t node) const;

    int32_t m_UIID = -1, m_LayerID = -1;
    std::map<int32_t, Ref<Engine::SceneObject>> m_IntNodes;
};

}  // namespace Varnok
