/*
 * Keeps one rule per message id and asks it whether an incoming frame answers the player's own
 * request. Is reads the id first, so a message without a rule is settled before its body is
 * decoded.
 */
#include "game/Basics/Net/OwnReply.h"

#include <unordered_map>

#include "game/Basics/Net/NetDataWrapper.h"
#include "game/Tables/Messages/Checks.h"
#include "game/Tables/Messages/Descriptor.h"

namespace Varnok {
namespace {

struct Rule {
    const Msg::MessageDescriptor* Type;
    std::function<bool(const Msg::Message&)> IsOwn;
};
// Filled while the program starts.
std::unordered_map<int, Rule>& Rules() {
    // Local to the function, so that it exists as soon as the first static OwnReply of another
    // file registers.
    static std::unordered_map<int, Rule> rules;
    return rules;
}

}  // namespace

void OwnReply::Register(const Msg::MessageDescriptor& type, std::function<bool(const Msg::Message&)> isOwn) {
    // The first rule for an id stays; emplace ignores a later one.
    Rules().emplace(type.Id, Rule{&type, std::move(isOwn)});
}

bool OwnReply::Is(NetBytesView frame) {
    uint16_t netID = 0;
    uint32_t error = 0;
    NetDataWrapper::DecodeNetID(frame, netID);
    const auto rule = Rules().find(netID);
    if (rule == Rules().end()) return true;
    try {
        const auto message = rule->second.Type->Create();
        // An unreadable frame or an error counts as own, so the waiting request gets it instead of
        // waiting on.
        if (!NetDataWrapper::Decode(frame, *message, netID, error) || error) return true;
        Msg::DropIncomplete(*message);
        return rule->second.IsOwn(*message);
    } catch (const Msg::DecodeError&) {
        return true;  // the request reports it
    }
}

}  // namespace Varnok
