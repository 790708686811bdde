#pragma once

#include "engine/Core/Task.h"
#include "game/DuveDez/Msg/MsgFwd.h"
#include "game/DuveDez/Varnok/Net/NetBytesReceiver.h"
#include "game/DuveDez/Varnok/Net/NetDataWrapper.h"

namespace Varnok {

// Turns the messages that no request waits for into what the client knows: the account, the local player and the state
// of the screens. The screens learn of it by triggers and messages.
//
// A handler stores what it can; a part of the message that is missing counts as empty.
class MessageReceiver final : public NetBytesBaseReceiver {
public:
    bool TryResponse(NetBytesView netBytes) override;

protected:
    void RegisterCallback() override;

private:
    void RegisterLogin();
    void RegisterAccount();
    void RegisterFeatures();
    void RegisterBattleRoyale();

    // Binds a message to what it does. An error of the server is shown to the player and changes nothing.
    template <class M, class F>
    void On(uint16_t netID, F handle) {
        AddByteCallback(netID, [handle = std::move(handle)](NetBytesView bytes) {
            uint16_t id = 0;
            uint32_t error = 0;
            const std::shared_ptr<M> message = NetDataWrapper::Decode<M>(bytes, id, error);
            if (!message || ShowError(error)) return false;
            handle(message);
            return true;
        });
    }
    // The same, with the name of the trigger that carries the message to the screens.
    template <class M>
    void Store(uint16_t netID, std::shared_ptr<M>& place, const char* trigger = nullptr);
    // Hands the message to a screen, or drops it when that isn't open.
    template <class M>
    void Forward(uint16_t netID, const char* form);
    static bool ShowError(uint32_t errorID);

    static Engine::Task<> RefreshAfterLogin();
    static Engine::Task<> EnterWithNewRole();
    static Engine::Task<> StartMatching();
    static void LoginToGame(std::string host, std::string port, uint32_t server);
    static void HandleObjects(const Msg::S2COpObject& message);
    static void HandleLoginInfo(const std::shared_ptr<Msg::S2CLoginInfo>& message);
    static void HandleChat(const Msg::S2CSendChatMessage& message);
};

}  // namespace Varnok
