#pragma once

#include "engine/Scene/SceneObject.h"
#include "game/Basics/Events/EventDispatcher.h"

namespace Varnok {

// A component that hears events until it is destroyed. A class that overrides OnDestroy calls this one.
class UIListener : public Engine::Component {
public:
    void OnDestroy() override;
    void ReleaseReferences() override;

protected:
    template <class... T>
    void Listen(const Event<T...>& event, const std::type_identity_t<ListenerOf<T...>>& listener) {
        ListenTo(event.Name, listener);
    }
    void ListenTo(std::string_view event, Listener listener);

private:
    std::vector<std::pair<std::string_view, Listener>> m_Listeners;
};

}  // namespace Varnok
