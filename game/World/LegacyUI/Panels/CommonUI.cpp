/*
 * Keeps one node as the mount for shared parts, held only weakly, and shows or hides the parts of
 * a menu by number.
 */
#include "game/World/LegacyUI/Panels/CommonUI.h"

#include "game/Framework/Log/LogManager.h"

namespace Varnok {

ENGINE_REGISTER(CommonUIManagerMount, Engine::Component);
ENGINE_REGISTER(CommonInfoMenu, Engine::Component);
ENGINE_REGISTER(CommonInfoPanel, Engine::Component);
ENGINE_REGISTER(CommonHpBar, Engine::Component);
ENGINE_REGISTER(UITemplate, UIElement);
ENGINE_REGISTER(UIRechargePanel, UIElement);

void CommonUIManager::Initialize(Engine::Ref<Engine::SceneObject> mount) {
    // A null mount is logged and still stored, so Mount() then gives none.
    if (!mount) LogManager::Error("CommonUIManager mount is null!!!");
    ms_Mount = mount;
}

void CommonInfoMenu::SetShown(int32_t id, bool shown) {
    // An unknown number or an empty entry is passed over in silence.
    const auto element = m_MenuElements.find(id);
    if (element != m_MenuElements.end() && element->second) element->second->SetActive(shown);
}

void CommonInfoMenu::ReleaseReferences() {
    Component::ReleaseReferences();
    // ENGINE_RECORD does not list this map, so its references are dropped by hand.
    m_MenuElements.clear();
}

}  // namespace Varnok
