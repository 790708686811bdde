/*
 * Keeps every pair of event and listener that it registers, so that OnDestroy can remove the same
 * pairs; that has to happen before ReleaseReferences clears the list.
 */
#include "game/World/LegacyUI/UIListener.h"

namespace Varnok {

void UIListener::ListenTo(std::string_view event, Listener listener) {
    EventDispatcher::AddEventListener(event, listener);
    // Only a view of the name is kept, so its text must outlive this component.
    m_Listeners.emplace_back(event, std::move(listener));
}
void UIListener::OnDestroy() {
    for (const auto& [event, listener] : m_Listeners) EventDispatcher::RemoveEventListener(event, listener);
}
void UIListener::ReleaseReferences() {
    Component::ReleaseReferences();
    m_Listeners.clear();
}

}  // namespace Varnok
