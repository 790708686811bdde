#pragma once

#include "engine/UI/Control.h"

namespace Engine {

// Shows one of several texts; a click opens the list of all of them. The open list has a node for each option, a copy
// of the node "Item" below the drop-down, with the name "Item 2: text"; its texts show the option.
class Dropdown final : public Control, public ClickHandler {
public:
    std::span<const std::string> Options() const { return m_options; }
    void ClearOptions();
    void AddOptions(std::span<const std::string> options);
    int Index() const { return m_index; }
    void SetIndex(int index) { Choose(index, true); }
    void SetIndexSilently(int index) { Choose(index, false); }
    Listeners<void(int index)> Changed;  // also when code chooses

    void Open();
    void Close();
    bool IsOpen() const { return static_cast<bool>(m_list); }
    // The list while it is open.
    const Ref<SceneObject>& List() const { return m_list; }

    void Awake() override;
    void OnDisable() override;
    void OnClick(const PointerEvent&) override;
    void ReleaseReferences() override;
    static const FieldTable& Fields();

private:
    void Choose(int index, bool tell);
    void Show();
    std::vector<std::string> m_options;
    int m_index = 0;
    Ref<SceneObject> m_item, m_list;
    Ref<Component> m_label;
};

}  // namespace Engine
