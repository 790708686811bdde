/*
 * On a click, reads the stored account and sends either a login or a quick registration, both with
 * the device id. It then asks for the Choose scene.
 */
#include "game/World/LegacyUI/Panels/UILogin.h"

#include "engine/Files/ProtectedStorage.h"
#include "engine/Platform/Platform.h"
#include "game/Basics/Net/NetConnectorManager.h"
#include "game/Basics/Net/NetDataWrapper.h"
#include "game/Basics/Settings/SceneStateID.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Tables/Messages/C2SLogin.h"
#include "game/Tables/Messages/C2SRegisterQuick.h"
#include "game/Tables/Messages/Descriptor.h"

namespace Varnok {
namespace {

// Without a user yet. The answer comes as a push.
void SendAsNobody(const Msg::Message& message) {
    // The id goes out twice, whole to the connector and cut to 16 bits in the encoded data, so it
    // has to fit into 16 bits.
    const int32_t netID = message.Descriptor().Id;
    NetConnectorManager::Send(netID, NetDataWrapper::Encode(static_cast<uint16_t>(netID), 0, &message));
}

}  // namespace

ENGINE_REGISTER(UILogin, UIElement);

void UILogin::Awake() {
    UIElement::Awake();
    AddButtonCallback(1, {this, &UILogin::HandleLogin});
}

void UILogin::HandleLogin() {
    const auto& storage = Engine::ProtectedStorage::Current();
    const std::string passport = storage.Get(SystemConfig::PASSPORT), password = storage.Get(SystemConfig::PASSWORD);
    // One missing half is enough: a passport without its password also leads to a registration.
    if (passport.empty() || password.empty()) {
        Msg::C2SRegisterQuick request;
        request.SetDeviceId(Engine::Platform::DeviceId());
        SendAsNobody(request);
    } else {
        Msg::C2SLogin request;
        request.SetUserName(passport);
        request.SetPassWord(password);
        request.SetDeviceId(Engine::Platform::DeviceId());
        SendAsNobody(request);
    }
    // Raised right after sending in both cases, without waiting for an answer, so arriving in that
    // scene does not mean that the login succeeded.
    EventDispatcher::TriggerEvent(Events::SceneEvent::ChangeSceneState, SceneStateID::Choose);
}

}  // namespace Varnok
