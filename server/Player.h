#pragma once

#include "game/Tables/Config/SerializationConfigBase.h"
#include "game/Tables/Messages/Descriptor.h"
#include "server/Accounts.h"

namespace Msg {
class CommonPlayerInfo;
class LineupBaseInfo;
class Role;
}  // namespace Msg

namespace Server {

// How many of which goods, as tables name prices and rewards.
using Amounts = SerializationConfigBase::IntMap;

// Thrown by an answer that can't grant the request, which then changes nothing. The client shows the text that belongs
// to the error id.
struct Refusal {
    uint32_t ErrorId;
};

class Society;

// The player whose request is being answered, or somebody whom it touches.
class Player {
public:
    // Without others, he meets the invented ones alone.
    explicit Player(Account& account, Society* others = nullptr);
    ~Player();

    uint64_t RoleId() const { return m_account.Id; }
    Society& Others();
    bool IsInvented() const { return m_account.Invented; }
    const InventedPlayerConfig* Invented() const { return m_account.Invented; }
    // A new player has none until he has chosen a hero. Role throws Refusal then.
    bool HasRole() const;
    Msg::Role& Role();

    // What others see of him. Keep role ids, not cards: names and heads change.
    std::shared_ptr<Msg::CommonPlayerInfo> Card();
    bool IsHere() const;
    uint64_t SeenAt() const;              // now, while he is here
    const Msg::LineupBaseInfo& Lineup();  // the one that fights
    uint32_t Power();

    // What the player has of one kind, as the message that tells his client of it: State<Msg::S2CGetItems>().Items().
    // Change it in place; it is saved after the request. A Beginning makes what he lacks, or it is empty.
    template <class T>
    T& State() {
        return static_cast<T&>(Find(T::Descriptor()));
    }

    uint32_t ItemCount(uint32_t itemId);
    // Gives or takes, and tells the client. Throws Refusal, and changes nothing, when the player has less. Heroes and
    // soldiers join him; of those whom he has, he gets pieces, or diamonds.
    void ChangeItem(uint32_t itemId, int64_t change);
    // Tells the client of functions of the game that have opened since he last heard of them. For answers that raise
    // the main city; the story's are told when he is back in the hub.
    void OpenFunctions();

    // Goes to the client before the answer.
    void Push(const Msg::Message& message);
    // The same for what the client can't see in the state of the account: that something was paid, or is new. It is
    // told again when the answer got lost and the client asks again.
    void Announce(const Msg::Message& message);
    template <class T>
    void PushState() {
        Push(State<T>());
    }

    std::vector<std::string> TakePushes();
    std::vector<std::string> TakeNews() { return std::exchange(m_news, {}); }
    // Forgets all that this request has changed and pushed.
    void Undo();

private:
    friend class Society;
    bool GiveUnit(uint32_t id);  // false when it names none
    Msg::Message& Find(const Msg::MessageDescriptor& kind);
    Account& m_account;
    Society* m_others;
    std::shared_ptr<Society> m_alone;
    std::vector<std::string> m_pushes, m_news;
    std::map<std::string, std::shared_ptr<Msg::Message>, std::less<>> m_before;  // what was looked at; null: nothing
};

// By which his client sets its clock.
void TellTime(Player& player);

uint16_t IdOf(const Msg::MessageDescriptor& message);

}  // namespace Server
