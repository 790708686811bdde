#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/Tables/Messages/Descriptor.h"

namespace Engine {
class WebSocketLink;
}

// Somebody else on the server that the game plays on, without a game of his own:
//
//     SecondPlayer berta("berta");
//     const auto reply = berta.Ask(request);              // null when refused; berta.Error() tells why
//     const auto mail = berta.Hear<Msg::S2CNewMail>();    // waits until the server has told him; null after 10 seconds
//
// The first time he registers and chooses a hero; later he comes back.
class SecondPlayer {
public:
    // Where he goes without an address. His line is good, whatever the game's is like.
    static inline std::string Server;

    // Throws std::runtime_error when he isn't let in.
    explicit SecondPlayer(const std::string& name, const std::string& address = {});
    ~SecondPlayer();

    uint64_t RoleId() const { return m_roleId; }
    uint32_t Error() const { return m_error; }

    template <class Request>
    std::shared_ptr<typename Request::Reply> Ask(const Request& request) {
        auto reply = std::make_shared<typename Request::Reply>();
        return Exchange(request, *reply) ? reply : nullptr;
    }
    // The oldest that he hasn't heard yet.
    template <class T>
    std::shared_ptr<T> Hear() {
        auto news = std::make_shared<T>();
        return Wait(T::Descriptor().Id, *news) ? news : nullptr;
    }

private:
    struct Inbox;
    bool Exchange(const Msg::Message& request, Msg::Message& reply);
    bool Wait(int id, Msg::Message& message, std::ptrdiff_t after = 0);  // so many of its kind

    const std::shared_ptr<Inbox> m_inbox;
    std::shared_ptr<Engine::WebSocketLink> m_link;
    uint64_t m_roleId = 0;
    uint32_t m_session = 0, m_error = 0;
};
