/*
 * Lets an answer work on an account in place and still take everything back. Find hands out the
 * live state and keeps a copy from before the first look, which Undo restores. Push and Announce
 * queue finished frames until they are taken.
 */
#include "server/Player.h"

#include "game/Tables/Messages/CommonPlayerInfo.h"
#include "game/Tables/Messages/Role.h"
#include "server/Answer.h"
#include "server/Clock.h"
#include "server/Frame.h"
#include "server/InventedPlayers.h"
#include "server/Society.h"

namespace Server {
namespace {

// The order matters: All is built from Others, and is destroyed before it.
struct Alone {
    Accounts Others{{}};
    Society All{Others};
};

}  // namespace

Player::Player(Account& account, Society* others) : m_account(account), m_others(others) {}
Player::~Player() = default;

Society& Player::Others() {
    if (!m_others) {
        const auto alone = std::make_shared<Alone>();
        // Points to the society but owns the whole Alone, so the accounts under it live as long.
        m_alone = std::shared_ptr<Society>(alone, &alone->All);
        m_others = m_alone.get();
        m_others->Add(*this);
    }
    return *m_others;
}

std::shared_ptr<Msg::CommonPlayerInfo> Player::Card() {
    const Msg::Role& role = Role();
    auto card = std::make_shared<Msg::CommonPlayerInfo>();
    card->SetRoleId(role.Id());
    card->SetIcon(role.HeadIcon());
    card->SetName(role.Name());
    card->SetFrame(role.Frame());
    card->SetTitle(role.Title());
    card->SetMainLv(role.MainLevel());
    return card;
}

bool Player::IsHere() const {
    return m_account.Invented ? m_account.Invented->away == 0 : m_account.IsHere;
}

uint64_t Player::SeenAt() const {
    if (IsHere()) return TimeStamp();
    constexpr uint64_t minute = 60;
    return m_account.Invented ? TimeStamp() - static_cast<uint64_t>(m_account.Invented->away) * minute
                              : m_account.SeenAt;
}

Msg::Message& Player::Find(const Msg::MessageDescriptor& kind) {
    auto& state = m_account.State[std::string(kind.Name)];
    if (m_before.contains(kind.Name)) return *state;
    const bool isNew = !state;
    // Only the first look copies, so later changes never reach the copy. It is noted before
    // Complete runs, so a beginning that asks for its own kind returns above instead of starting
    // over.
    m_before.emplace(kind.Name, isNew ? nullptr : state->Clone());
    // Kept first: the beginning of one kind may look at others.
    if (isNew) state = kind.Create();
    Beginning::Complete(*this, *state, isNew);
    return *state;
}

// Kinds that were missing before are erased, the others get their copies back. References from
// State don't outlast this: ask again afterwards.
void Player::Undo() {
    m_pushes.clear();
    m_news.clear();
    for (auto& [name, state] : std::exchange(m_before, {}))
        if (state)
            m_account.State[name] = std::move(state);
        else
            m_account.State.erase(name);
}

// The frame is made at once, so change the state first and push it then.
void Player::Push(const Msg::Message& message) {
    m_pushes.push_back(ReplyFrame(IdOf(message.Descriptor()), 0, &message));
}

void Player::Announce(const Msg::Message& message) {
    m_news.push_back(ReplyFrame(IdOf(message.Descriptor()), 0, &message));
}

std::vector<std::string> Player::TakePushes() {
    std::ranges::move(TakeNews(), std::back_inserter(m_pushes));
    return std::exchange(m_pushes, {});
}

}  // namespace Server
