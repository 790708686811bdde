/*
 * Registers the connection panels and lets a scene's object become a NetConnectError when its
 * script starts.
 */
#include "game/Screens/Login/ConnectionForms.h"

namespace VK_UI {

ENGINE_REGISTER(NetConnectError, UIFormBase);
ENGINE_REGISTER(NetWaiting, UIFormBase);
ENGINE_REGISTER(NetConnectErrorScript, Engine::Component);

void NetConnectErrorScript::Start() {
    VKUIManager::AddUIComponment<NetConnectError>(&Object());
}

}  // namespace VK_UI
