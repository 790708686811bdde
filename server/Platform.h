#pragma once

#include "server/Accounts.h"
#include "server/Frame.h"

namespace Msg {
class S2CLogin;
class ServerInfoProto;
}  // namespace Msg

namespace Server {

// Answers what comes before the game: accounts, log-in, the list of servers, notices. Everybody may ask.
class Platform {
public:
    Platform(Accounts& accounts, uint16_t gamePort) : m_accounts(accounts), m_port(gamePort) {}

    static bool Knows(uint16_t requestId);
    // Throws Refusal, and Msg::DecodeError for a damaged request.
    std::shared_ptr<Msg::Message> Answer(const Frame& request);

private:
    std::shared_ptr<Msg::S2CLogin> Enter(Account& account) const;
    Account& ForDevice(const std::string& device);
    std::shared_ptr<Msg::ServerInfoProto> Server() const;

    Accounts& m_accounts;
    const uint16_t m_port;
};

}  // namespace Server
