#pragma once

#include "game/Basics/Net/NetBytesReceiver.h"

namespace Varnok {

// Takes what the server sends unasked to the features that declare a Push for it.
class MessageReceiver final : public NetBytesBaseReceiver {
protected:
    void RegisterCallback() override {}
    ResponseNetBytes Find(uint16_t netID) const override;
};

}  // namespace Varnok
