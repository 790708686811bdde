/*
 * Keeps a list of takers per message id and hands incoming frames to them. Constructing a Push or
 * PushPart adds a taker, and destroying it takes that out again. Deliver decodes a frame once and
 * calls the takers in list order with the same shared message. MessageReceiver::Find offers
 * Deliver for the ids that have a taker.
 */
#include "game/Basics/Net/Push.h"

#include "engine/Core/Log.h"
#include "game/Basics/Net/MessageReceiver.h"
#include "game/Basics/Net/NetDataWrapper.h"
#include "game/Basics/Net/RequestNotices.h"
#include "game/Tables/Messages/Checks.h"
#include "game/Tables/Messages/Descriptor.h"

namespace Varnok {

std::vector<std::shared_ptr<Push::Taker>>& Push::TakersOf(int netID) {
    // Filled while the program starts, and never destroyed: forms may end late.
    static auto* takers = new std::unordered_map<int, std::vector<std::shared_ptr<Taker>>>;
    // An unknown id gets an empty list here, even when IsTaken merely asks.
    return (*takers)[netID];
}

Push::Push(Taker taker, const char* file, int line) : m_taker(std::make_shared<Taker>(std::move(taker))) {
    m_taker->File = file;
    m_taker->Line = line;
    auto& takers = TakersOf(m_taker->Type.Id);
    // Only a taker with a file goes to the front, so the first one is enough to find a rival, even
    // if parts registered earlier.
    const auto* other = takers.empty() ? nullptr : takers.front()->File;
    if (file && other) {
        throw std::logic_error(Engine::Format("two features take {0}: {1}:{2} and {3}:{4}", m_taker->Type.Name, other,
                                              takers.front()->Line, file, line));
    }
    takers.insert(file ? takers.begin() : takers.end(), m_taker);
}

Push::~Push() {
    // A Deliver under way works on its own copy of the list, so erasing alone wouldn't keep it
    // from calling this handler.
    m_taker->IsEnded = true;
    std::erase(TakersOf(m_taker->Type.Id), m_taker);
}

bool Push::IsTaken(uint16_t netID) {
    return !TakersOf(netID).empty();
}

bool Push::Deliver(NetBytesView frame) {
    uint16_t netID = 0;
    uint32_t error = 0;
    NetDataWrapper::DecodeNetID(frame, netID);
    const auto takers = TakersOf(netID);  // a copy: they may come and go meanwhile
    if (takers.empty()) return false;
    const auto message = takers.front()->Type.Create();
    if (!NetDataWrapper::Decode(frame, *message, netID, error)) return false;
    if (error) {
        RequestNotices::ShowError(error);
    } else if (const std::string missing = Msg::MissingRecord(*message);
               !missing.empty() && !missing.starts_with("S2CLoginInfo.")) {  // it may lack any of its parts
        Engine::Log::Error(Engine::Format("{0} comes without {1}", message->Descriptor().Name, missing));
        return false;
    }

    bool taken = false, failed = false;
    for (const auto& taker : takers) {
        // When an error comes and no taker wants errors, nothing counts as taken and the result is
        // false.
        if (taker->IsEnded || (error && !taker->TakesErrors)) continue;
        taken = true;
        // A failure makes the result false, but the takers after it still get their turn.
        failed |= !Engine::Guarded(taker->Type.Name, [&] { taker->Handle(message, error); });
    }
    return taken && !failed;
}

ResponseNetBytes MessageReceiver::Find(uint16_t netID) const {
    return Push::IsTaken(netID) ? ResponseNetBytes(&Push::Deliver) : nullptr;
}

}  // namespace Varnok
