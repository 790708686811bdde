#include "game/Basics/Net/NetBaseConnector.h"

namespace Varnok {

void NetBaseConnector::Connect(const NetArgs&) {
    LogManager::Error("NetBaseConnector Connect no override!");
}

void NetBaseConnector::Send(const NetArgs&) {
    LogManager::Error("NetBaseConnector Send no override!");
}

void NetBaseConnector::TriggerConnectedEvent() {
    // Taken out first, so that a listener can set the next one. One that fails gets another try.
    const auto called = std::exchange(m_ConnectedFunc, {});
    if (!called.Raise() && m_ConnectedFunc.IsEmpty()) m_ConnectedFunc = called;
}

}  // namespace Varnok
