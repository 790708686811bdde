#pragma once

#include "game/Tables/Config/Ids.h"
#include "game/Tables/Messages/Descriptor.h"
#include "server/Accounts.h"
#include "server/Player.h"

namespace Bot {

// Somebody who asks the server for what players ask for, without a game of his own or a line to it: as fast as the
// machine can. He meets the invented players, and nobody else.
class Client {
public:
    explicit Client(int32_t hero = HeroId::Maren);  // the one with whom he begins

    // False when the server refuses.
    bool Ask(const Msg::Message& request);
    template <class Request>
    bool Ask(void (Request::*set)(uint32_t), uint32_t value) {
        Request request;
        (request.*set)(value);
        return Ask(request);
    }

    // What he has, for whoever looks at it between two requests.
    template <class T>
    T& State() {
        return Server::Player(m_account).State<T>();
    }
    uint32_t Count(int32_t item) { return Server::Player(m_account).ItemCount(static_cast<uint32_t>(item)); }
    uint32_t City();
    uint32_t Hero();

    // Of the last request.
    const std::vector<std::string>& Pushes() const { return m_pushes; }
    Server::Accounts& All() { return m_accounts; }
    Server::Account& Account() { return m_account; }

    void WearTheBest();
    // Legends, epics and others have places of their own in each group.
    void LineUp();
    // Talents, and the stars of his soldiers; then the best of all that he has goes into battle.
    void Spend();

private:
    Server::Accounts m_accounts{{}};
    Server::Account& m_account;
    std::vector<std::string> m_pushes;
};

}  // namespace Bot
