#include "server/Answer.h"

#include <unordered_map>

#include "server/Frame.h"

namespace Server {
namespace {

// Filled while the program starts.
std::unordered_map<uint16_t, const Answer*>& Answers() {
    static std::unordered_map<uint16_t, const Answer*> answers;
    return answers;
}
std::unordered_map<std::string_view, const Beginning*>& Beginnings() {
    static std::unordered_map<std::string_view, const Beginning*> beginnings;
    return beginnings;
}

}  // namespace

uint16_t IdOf(const Msg::MessageDescriptor& message) {
    return static_cast<uint16_t>(message.Id);
}

void Answer::Register(const Msg::MessageDescriptor& request) {
    Answers()[IdOf(request)] = this;
}

const Answer* Answer::Find(uint16_t requestId) {
    const auto found = Answers().find(requestId);
    return found == Answers().end() ? nullptr : found->second;
}

void Beginning::Register(const Msg::MessageDescriptor& state) {
    Beginnings()[state.Name] = this;
}

void Beginning::Make(Player& player, Msg::Message& state) {
    const auto found = Beginnings().find(state.Descriptor().Name);
    if (found != Beginnings().end()) found->second->m_call(player, state);
}

Msg::Message& Player::Find(const Msg::MessageDescriptor& kind) {
    const auto found = m_account.State.find(kind.Name);
    const bool isNew = found == m_account.State.end();
    if (!m_before.contains(kind.Name)) m_before.emplace(kind.Name, isNew ? nullptr : found->second->Clone());
    if (!isNew) return *found->second;
    // Kept first: the beginning of one kind may look at others.
    const auto state = m_account.State[std::string(kind.Name)] = kind.Create();
    Beginning::Make(*this, *state);
    return *state;
}

void Player::Undo() {
    m_pushes.clear();
    for (auto& [name, state] : std::exchange(m_before, {}))
        if (state)
            m_account.State[name] = std::move(state);
        else
            m_account.State.erase(name);
}

void Player::Push(const Msg::Message& message) {
    m_pushes.push_back(ReplyFrame(IdOf(message.Descriptor()), 0, &message));
}

}  // namespace Server
