/*
 * Keeps two tables that the static Answer and Beginning objects of the features fill from their
 * constructors: answers by the id of the request, beginnings by the name of the message. They hold
 * plain pointers, so those objects must stay where they were made.
 */
#include "server/Answer.h"

#include <unordered_map>

#include "game/Tables/Messages/Checks.h"
#include "server/Errors.h"
#include "server/Frame.h"

namespace Server {
namespace {

// Filled while the program starts.
std::unordered_map<uint16_t, const Answer*>& Answers() {
    // Made at the first call, since the order in which static objects of different source files
    // are built isn't fixed.
    static std::unordered_map<uint16_t, const Answer*> answers;
    return answers;
}
std::unordered_multimap<std::string_view, const Beginning*>& Beginnings() {
    static std::unordered_multimap<std::string_view, const Beginning*> beginnings;
    return beginnings;
}

}  // namespace

uint16_t IdOf(const Msg::MessageDescriptor& message) {
    return static_cast<uint16_t>(message.Id);
}

void ReadRequest(Msg::Message& request, std::span<const uint8_t> payload) {
    constexpr size_t longestList = 1000;   // a full bag has 240 places
    constexpr size_t longest = 64 * 1024;  // each save writes what players have sent, and all wait for it
    // Checked before decoding, so that an oversized request costs no further work.
    if (payload.size() > longest) throw Refusal{InvalidRequest};
    request.MergeFrom(payload);
    if (!Msg::IsSound(request, longestList)) throw Refusal{InvalidRequest};
}

void Answer::Register(const Msg::MessageDescriptor& request) {
    if (!Answers().emplace(IdOf(request), this).second)
        throw std::logic_error("two answers to " + std::string(request.Name));
}

const Answer* Answer::Find(uint16_t requestId) {
    const auto found = Answers().find(requestId);
    return found == Answers().end() ? nullptr : found->second;
}

std::shared_ptr<Msg::Message> Answer::To(Player& player, const Msg::Message& request) {
    // Written to bytes and read again, so it passes the same checks as one from a client. The
    // request must have a registered answer.
    std::vector<uint8_t> payload;
    request.WriteTo(payload);
    return (*Find(IdOf(request.Descriptor())))(player, payload);
}

void Beginning::Register(const Msg::MessageDescriptor& state) {
    Beginnings().emplace(state.Name, this);
}

void Beginning::Complete(Player& player, Msg::Message& state, bool isNew) {
    const auto [first, end] = Beginnings().equal_range(state.Descriptor().Name);
    // Several may share a name, in no fixed order, so none may rely on another's part.
    for (auto beginning = first; beginning != end; ++beginning) beginning->second->m_call(player, state, isNew);
}

}  // namespace Server
