#pragma once

#include <functional>

#include "game/Basics/Net/NetDataUtils.h"
#include "game/Tables/Messages/Message.h"

namespace Varnok {

// Some messages answer the player who did something, and tell others of it. When such news come while a request waits
// for the same message, this tells whose it is; the request then waits on, and the news go to their Push. Declare it
// beside that:
//
//     const OwnReply s_ownTeamChange([](const Msg::S2CTeamLogic& message) { return message.SourceRoleId() == OwnRole();
//     });
//
// Main thread only.
class OwnReply {
public:
    template <class F>
    explicit OwnReply(F isOwn) : OwnReply(std::move(isOwn), &F::operator()) {}

    // Also true for errors, which nobody else gets, and for messages that only ever are replies.
    static bool Is(NetBytesView frame);

private:
    template <class F, class M>
    OwnReply(F isOwn, bool (F::*)(const M&) const) {
        Register(M::Descriptor(),
                 [isOwn](const Msg::Message& message) { return isOwn(static_cast<const M&>(message)); });
    }
    static void Register(const Msg::MessageDescriptor& type, std::function<bool(const Msg::Message&)> isOwn);
};

}  // namespace Varnok
