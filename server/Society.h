#pragma once

#include "server/Player.h"

namespace Server {

// What tells a name from others: without blanks, capitals and what nobody sees.
std::string WhatIsSeenOf(std::string_view name);

// All who play here, real and invented, as one request sees them:
//
//     Player& friend_ = player.Others().Find(request.RoleId());
//     friend_.ChangeItem(ItemId::Vitality, 5);   // he is told when he is here
//     reply.SetPlayerInfo(friend_.Card());
//
// A refused request undoes what it did to any of them.
class Society {
public:
    explicit Society(Accounts& accounts) : m_accounts(accounts) {}

    // Those without a role can't be found. Throws Refusal{NoSuchPlayer}.
    Player& Find(uint64_t roleId);
    // Throws Refusal when the player may not take it. He may write his own in another way.
    void CheckNewName(const std::string& name, const Player& player);
    std::vector<Player*> Everybody();

    // What belongs to several players: teams, offers, matches. Kept once, under the kind of its message. A Beginning
    // gives it its first content.
    template <class T>
    T& Common() {
        m_usesCommon = true;
        return Of(m_accounts.Common()).State<T>();
    }
    bool UsesCommon() const { return m_usesCommon; }

    // What an invented player is called or says, by its key in the text table: like real ones, always in the same
    // language, whoever reads it.
    std::string InventedText(const std::string& key);

    Player& Of(Account& account);
    void Add(Player& player);
    void Undo();
    // For each who has any, what his client is to be told.
    void TakePushes(const std::function<void(const Account&, std::vector<std::string>)>& take);

private:
    Accounts& m_accounts;
    std::map<const Account*, std::shared_ptr<Player>> m_players;
    bool m_usesCommon = false;
};

// Something that happens at its time, without a request. It is called when that has come, and soon after each use of
// Common, and tells when it is due next: a time stamp, or 0.
//
//     uint64_t EndOffers(Society& all) { ... }
//     const Due s_offers(EndOffers);
class Due {
public:
    explicit Due(uint64_t (*function)(Society&));
    // Each sees the players on its own, and what it does is handed on. Gives the time of the next one.
    static uint64_t Run(Accounts& accounts, const std::function<void(Society&)>& done);
};

}  // namespace Server
