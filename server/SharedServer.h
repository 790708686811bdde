#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <thread>

#include "server/GameServer.h"

namespace Server {

// All games that were started with the same accounts play on one server, so that none writes over what another has
// saved. The first one runs it. When that ends, the next goes on with it, at the same address.
class SharedServer {
public:
    // Throws std::runtime_error when the accounts can't be used.
    explicit SharedServer(std::filesystem::path accounts);

    std::string Address() const { return "127.0.0.1:" + std::to_string(m_port); }

private:
    // The file beside the accounts that the running server has locked. It holds the port.
    class Lock {
    public:
        explicit Lock(const std::string& path);
        ~Lock();
        bool TryTake();
        void Release();
        uint16_t Port() const;  // 0 while the server isn't ready
        void SetPort(uint16_t port);

    private:
        const int m_file;
    };

    std::unique_ptr<GameServer> TryToServe(uint16_t port);
    void WaitForTurn(const std::stop_token& stop);

    const std::filesystem::path m_accounts;
    Lock m_lock;  // goes after the server, which still saves
    std::unique_ptr<GameServer> m_server;
    uint16_t m_port = 0;
    std::jthread m_heir;
};

}  // namespace Server
