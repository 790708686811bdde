/*
 * Sends messages to the server and brings replies back to the tasks that wait for them. Exchange
 * and WaitPost go through Await, which puts a Request into ms_Open, lets SendDue send whatever has
 * its turn, and sleeps until the request's waiter gets a frame; an empty frame means that no reply
 * came. Watch runs with the frames and ends requests that take too long, while GiveUp ends them at
 * once. Besides ms_Open the methods share msWaitSendMsgData, the encoded frame of the one request
 * that SendAgain repeats after a reconnect.
 */
#include "game/Basics/Net/NetworkBytesMessageManager.h"

#include <unordered_set>

#include "engine/Core/Random.h"
#include "engine/Core/Time.h"
#include "engine/Scene/Frame.h"
#include "game/Basics/Net/NetBytesReceiveManager.h"
#include "game/Basics/Net/NetConnectorManager.h"
#include "game/Basics/Net/NetDataWrapper.h"
#include "game/Basics/Net/Push.h"
#include "game/Basics/Net/RequestNotices.h"
#include "game/Tables/Config/PlayerFacts.h"
#include "game/Tables/Messages/Checks.h"
#include "game/Tables/Messages/Descriptor.h"
#include "game/Tables/Messages/ID.h"

namespace Varnok {
namespace {

constexpr int32_t LastLoginID = 7;
constexpr double IconDelay = 1;      // seconds
constexpr double DeadLineTime = 20;  // until the game has noticed that nothing comes through, at the latest
constexpr float TipTime = 2;

std::unordered_set<int32_t> s_sent;  // the ids of what nobody has waited for

// Its name in NetworkConnectors, or nothing.
std::string ServerOf(int32_t netID) {
    NetConnectType type;
    std::string name;
    NetConnectorManager::FindConnectType(netID, type, name);
    return name;
}

// What is sent a second time keeps its number: by that the server tells it from something new that says the same.
uint32_t NewNumber(int32_t netID) {
    // Counts from a random start, so another run is unlikely to use the same numbers. Ids up to 7
    // get 0. SendAgain repeats the stored frame and so doesn't come here.
    static uint32_t s_number = Engine::RandomSeed();
    return netID > LastLoginID ? ++s_number : 0;
}

bool IsOnline(int32_t netID) {
    return NetConnectorManager::IsConnected(ServerOf(netID));
}

}  // namespace

bool NetworkBytesMessageManager::HasLine() {
    return IsOnline(static_cast<int32_t>(Msg::ID::Msg_C2SKeepAlive));
}

class NetworkBytesMessageManager::Request {
public:
    Request(int32_t netID, int32_t responseID, std::shared_ptr<const Msg::Message> data, std::string_view responseName,
            int32_t limit, bool resend)
        : NetID(netID),
          ResponseID(responseID),
          Data(std::move(data)),
          Resend(resend),
          m_responseName(responseName),
          m_isPatient(limit == UntilAnswered),
          m_limit(m_isPatient ? TimeOut : limit) {}

    const int32_t NetID, ResponseID;
    const std::shared_ptr<const Msg::Message> Data;
    const bool Resend;  // survives a reconnect
    const NetWaiter Waiter = std::make_shared<Engine::Completion<NetBytes>>();

    bool IsSent() const { return m_sent >= 0; }
    // SendAgain calls this once more, which makes the time allowed with the connection up start
    // anew.
    void MarkSent() { m_sent = m_onlineSince = Engine::Time::Real(); }
    void End() const { Waiter->Settle(NetBytes()); }

    // With a limit of 6, a request asked and sent at 100 s shows the icon at 101 and is late at
    // 106. If it survives a reconnect and the line stays up, it ends at 106 + 20 = 126; if the
    // line is down from 110 to 130, at 150 at the earliest. A patient one of this kind is late
    // too, but goes on waiting.
    void Watch(double now) {
        if (IsSent() && !m_iconShown && now >= m_sent + IconDelay) {
            m_iconShown = true;
            RequestNotices::ShowWaitIcon(true);
        }
        if (!m_late) {
            // The limit counts from the asking, not the sending, so a request can be late while it
            // still waits for its turn.
            if (now >= m_asked + m_limit) BeLate(now);
            return;
        }
        if (m_isPatient) return;
        // It waits for a reconnect, however long that takes: the server may have carried it out already.
        if (!IsSent() || !IsOnline(NetID)) m_onlineSince = now;
        if (now < m_onlineSince + std::max(m_limit, DeadLineTime)) return;
        LogManager::FormatError("[{0}: {1}] ends without an answer", NetID, Data->Descriptor().Name);
        RequestNotices::ShowTips("151", TipTime);
        End();
    }

private:
    void BeLate(double now) {
        m_late = true;
        m_onlineSince = now;
        LogManager::FormatError("[{0}: {1}]-->[{2}: {3}] 等待回复消息超时", NetID, Data->Descriptor().Name, ResponseID,
                                m_responseName);
        RequestNotices::ShowTips(Resend ? "152" : "151", TipTime);
        if (!Resend) End();
    }

    const std::string_view m_responseName;
    // Has to stay above m_limit, whose initializer reads it: members are initialized in the order
    // of their declaration.
    const bool m_isPatient;
    const double m_limit;  // seconds
    const double m_asked = Engine::Time::Real();
    double m_sent = -1;
    double m_onlineSince = 0;
    bool m_iconShown = false;
    bool m_late = false;
};

std::vector<std::shared_ptr<NetworkBytesMessageManager::Request>> NetworkBytesMessageManager::ms_Open;
NetworkBytesMessageManager::WaitSendMsgData NetworkBytesMessageManager::msWaitSendMsgData;

bool NetworkBytesMessageManager::IsAsked(const Msg::Message& data) {
    const auto contentOf = [](const Msg::Message& message) {
        NetBytes content;
        message.WriteTo(content);
        return content;
    };
    return std::ranges::any_of(ms_Open, [&](const auto& request) {
        return request->NetID == data.Descriptor().Id && contentOf(*request->Data) == contentOf(data);
    });
}

void NetworkBytesMessageManager::Send(const Msg::Message& data) {
    const int id = data.Descriptor().Id;
    if (id <= 0)
        return LogManager::Error("NetworkBytesMessageManager send parameter is invalid: " + std::to_string(id));
    s_sent.insert(id);
    NetConnectorManager::Send(
        id, NetDataWrapper::Encode(static_cast<uint16_t>(id), ThePlayer->RoleId, &data, NewNumber(id)));
}

// The size is checked first, so there is a head to read from. After a Send with id 20, a bare head
// with 21 and no error is a receipt; one with an error or any content isn't.
bool NetworkBytesMessageManager::IsReceipt(NetBytesView frame) {
    // A reply has the number after that of its request.
    return frame.size() == NetDataWrapper::ServerHead && !NetDataWrapper::ErrorOf(frame)
           && s_sent.contains(NetDataWrapper::Read<uint16_t>(frame, 0) - 1);
}

Engine::Task<NetBytes> NetworkBytesMessageManager::Await(std::shared_ptr<const Msg::Message> data,
                                                         const Msg::MessageDescriptor& response, int32_t waitOverSecond,
                                                         bool bNeedReconnect) {
    const int32_t netID = data->Descriptor().Id;
    // A static is initialized once, so Watch joins the frame loop with the first request and not
    // again.
    [[maybe_unused]] static const int watched = Engine::Frame::Join(Engine::FramePhase::Input, Watch);
    const auto request = std::make_shared<Request>(netID, response.Id, data, response.Name, waitOverSecond,
                                                   bNeedReconnect && netID > LastLoginID);
    ms_Open.push_back(request);
    SendDue();
    const auto answer = request->Waiter->Wait();
    NetBytes frame = co_await answer;

    std::erase(ms_Open, request);
    // Only the one that was sent owns the remembered frame. One that ends while it still waits for
    // its turn must leave the frame to the other.
    if (request->Resend && request->IsSent()) msWaitSendMsgData = {};
    NetBytesReceiveManager::RemoveWaitResponse(request->ResponseID, request->Waiter);
    RequestNotices::ShowWaitIcon(false);
    // Comes last, because the entry in ms_Open and the remembered frame are what hold the next
    // request back.
    SendDue();
    co_return frame;
}

Engine::FreeTask<> NetworkBytesMessageManager::WaitPost(std::shared_ptr<const Msg::Message> data,
                                                        const Msg::MessageDescriptor& response) {
    const auto answer = Await(data, response, TimeOut, true);
    const NetBytes frame = co_await answer;
    if (!frame.empty()) Push::Deliver(frame);
}

Engine::Task<NetworkBytesMessageManager::Outcome> NetworkBytesMessageManager::Exchange(
    std::shared_ptr<const Msg::Message> data, std::shared_ptr<Msg::Message> reply, int32_t waitOverSecond,
    bool bNeedReconnect) {
    const auto answer = Await(data, reply->Descriptor(), waitOverSecond, bNeedReconnect);
    const NetBytes frame = co_await answer;
    Outcome outcome;
    if (frame.empty()) co_return outcome;

    uint16_t id = 0;
    std::string reason;
    try {
        outcome.Whole = NetDataWrapper::Decode(frame, *reply, id, outcome.Error);
    } catch (const Msg::DecodeError& e) {
        reason = e.what();
    }
    // Entries that lack something are dropped and logged, but that alone doesn't make the reply
    // fail.
    if (const std::string missing = Msg::DropIncomplete(*reply); !missing.empty())
        LogManager::FormatError("{0} has entries without {1}", reply->Descriptor().Name, missing);
    // An error code outweighs a reply that could be read: the asker gets null and the code.
    if (outcome.Error != 0) {
        outcome.Whole = false;
        RequestNotices::ShowError(outcome.Error);
    } else if (!outcome.Whole) {
        LogManager::FormatError("{0} 返回消息反序列失败 {1}, error {2} {3}", reply->Descriptor().Name,
                                reply->Descriptor().Id, outcome.Error, reason);
    }
    co_return outcome;
}

// Sends what has its turn: requests for the same reply follow one another, and so do those that survive a reconnect.
void NetworkBytesMessageManager::SendDue() {
    const auto open = ms_Open;  // a request may end within this loop
    for (const auto& request : open) {
        if (request->IsSent() || request->Waiter->IsSettled()) continue;
        // Looks in ms_Open itself, not in the copy, so one that was taken out during this loop is
        // passed over. Of A and B for the same reply, A is first until Await takes it out; then B
        // may leave.
        const auto sameReply = [&](const auto& other) { return other->ResponseID == request->ResponseID; };
        const auto first = std::find_if(ms_Open.begin(), ms_Open.end(), sameReply);
        if (first == ms_Open.end() || *first != request) continue;
        if (request->Resend && !msWaitSendMsgData.Frame.empty()) continue;

        request->MarkSent();
        // The waiter is in place before the frame leaves, so that the reply finds it. If it can't
        // be placed, nothing is sent and the request ends empty.
        if (!NetBytesReceiveManager::AppendWaitResponse(request->ResponseID, request->Waiter)) {
            LogManager::FormatError("{0} 增加回调接收任务失败, 可能接收器未实现", request->Data->Descriptor().Name);
            request->End();
            continue;
        }
        NetBytes frame = NetDataWrapper::Encode(static_cast<uint16_t>(request->NetID), ThePlayer->RoleId,
                                                request->Data.get(), NewNumber(request->NetID));
        NetConnectorManager::Send(request->NetID, frame);
        // Kept as encoded, number included, so that SendAgain sends the very same bytes.
        if (request->Resend) msWaitSendMsgData = {request->NetID, std::move(frame)};
    }
}

void NetworkBytesMessageManager::Watch() {
    // After a rest, as in a hidden window, this frame still hands out the replies that have come meanwhile.
    constexpr float Rest = 1;  // seconds
    if (ms_Open.empty() || Engine::Time::UnscaledDelta() > Rest) return;
    const double now = Engine::Time::Real();
    const auto open = ms_Open;
    for (const auto& request : open)
        if (!request->Waiter->IsSettled()) request->Watch(now);
}

void NetworkBytesMessageManager::SendAgain() {
    if (msWaitSendMsgData.Frame.empty()) return;
    for (const auto& request : ms_Open)
        if (request->Resend && request->IsSent()) request->MarkSent();
    NetConnectorManager::Send(msWaitSendMsgData.NetID, msWaitSendMsgData.Frame);
}

void NetworkBytesMessageManager::GiveUp(std::string_view server) {
    // Whoever waited for one of them may go on with the next.
    for (;;) {
        // The matching requests move to the front and both groups keep their order, since the
        // oldest has its turn first: for server a, the list a1, b1, a2 becomes a1, a2, b1.
        const auto others = std::ranges::stable_partition(
            ms_Open, [&](const auto& request) { return server.empty() || ServerOf(request->NetID) == server; });
        const std::vector<std::shared_ptr<Request>> given(ms_Open.begin(), others.begin());
        if (given.empty()) return;
        // Taken out before any of them ends: ending one wakes Await, which calls SendDue, and that
        // could otherwise send another one that is about to be given up.
        ms_Open.erase(ms_Open.begin(), others.begin());
        for (const auto& request : given) request->End();
    }
}

}  // namespace Varnok
