/*
 * Carries messages over a TCP stream with one thread for each direction. Send only queues;
 * SendLoop wakes when there is something to send and a live connection, packs a batch and writes
 * it. ReceiveLoop gathers what comes in, and SplitPackets cuts it into messages for Receive.
 * Whichever side fails, the receiving thread ends in ReportLoss, which marks the connection as
 * lost. It then stays in place until Close or the next Connect clears it away.
 */
#include "game/Basics/Net/NetTCPWorker.h"

#include "engine/Core/MainThread.h"
#include "engine/Core/Task.h"
#include "engine/Net/TcpStream.h"
#include "game/Basics/Net/KeyValue/NetObject.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

struct NetTCPWorker::Connection {
    Connection(const std::string& host, uint16_t port) : Stream(host, port) { Stream.SetNoDelay(true); }
    Engine::TcpStream Stream;
    // Read and written under m_lock.
    bool IsLost = false;

    // Unless its owner closes it before.
    static Engine::FreeTask<> ReportLater(std::weak_ptr<Connection> lost, Engine::Action<> report) {
        const auto time = Engine::Tasks::Delay(1000);
        co_await time;
        // A lost connection stays in m_connection, which keeps this pointer alive; it expires once
        // Close has dropped the connection and no thread holds it any more.
        if (!lost.expired()) report();
    }
};

// The thread runs at once, so m_SendThread must stay declared behind the lock, the queue and the
// flags that SendLoop uses.
NetTCPWorker::NetTCPWorker() : m_SendThread([this] { SendLoop(); }) {}

NetTCPWorker::~NetTCPWorker() {
    Close();
    {
        std::lock_guard guard(m_lock);
        m_quit = true;
    }
    m_wake.notify_all();
    m_SendThread.join();
}

void NetTCPWorker::Connect(const std::string& IP, int32_t Port) {
    if (Connected()) throw std::logic_error("NetTCPWorker the socket has Connected.");
    // Clears away a lost connection and joins its thread; assigning to a std::thread that is still
    // joinable would terminate the program.
    Close();
    try {
        // Without this check the cast would wrap: 70000 would become port 4464.
        if (!std::in_range<uint16_t>(Port)) throw std::invalid_argument("no port: " + std::to_string(Port));
        const auto connection = std::make_shared<Connection>(IP, static_cast<uint16_t>(Port));
        {
            std::lock_guard guard(m_lock);
            m_connection = connection;
        }
        m_ReceiveThread = std::thread([this, connection] { ReceiveLoop(connection); });
        m_wake.notify_all();
    } catch (const std::exception& e) {
        LogManager::Except(e);
    }
}

bool NetTCPWorker::Connected() const {
    std::lock_guard guard(m_lock);
    return m_connection && !m_connection->IsLost;
}

bool NetTCPWorker::Send(NetBytes bytes) {
    if (bytes.size() > LongestMessage) {
        LogManager::FormatError("NetTCPWorker can't send {0} bytes at once", bytes.size());
        return false;
    }
    {
        std::lock_guard guard(m_lock);
        // Close doesn't empty this queue, so waiting messages go out over the next connection.
        m_SendQueue.push_back(std::move(bytes));
    }
    m_wake.notify_all();
    return true;
}

void NetTCPWorker::Close() {
    ConnectionRef closed;
    {
        std::lock_guard guard(m_lock);
        closed = std::exchange(m_connection, nullptr);
    }
    if (closed) closed->Stream.Close();
    // Joined without m_lock, because the receiving thread takes that lock in ReportLoss before it
    // ends; holding it here would be a deadlock.
    if (m_ReceiveThread.joinable()) m_ReceiveThread.join();
}

void NetTCPWorker::RegisterNetworkDisconnected(Engine::Action<> action) {
    std::lock_guard guard(m_lock);
    m_NetworkDisconnected = std::move(action);
}

void NetTCPWorker::SwitchSending(bool on) {
    {
        std::lock_guard guard(m_lock);
        m_AsyncSend = on;
    }
    m_wake.notify_all();
}

void NetTCPWorker::SendLoop() {
    std::unique_lock guard(m_lock);
    for (;;) {
        m_wake.wait(guard, [this] {
            return m_quit || (m_AsyncSend && !m_SendQueue.empty() && m_connection && !m_connection->IsLost);
        });
        if (m_quit) return;
        // Its own reference keeps the stream alive while the lock is released, even if Close drops
        // m_connection meanwhile.
        const ConnectionRef connection = m_connection;
        const NetBytes batch = TakeBatch();
        guard.unlock();
        try {
            connection->Stream.Send(batch);
        } catch (const std::exception& e) {
            LogManager::Except(e);
            connection->Stream.Close();  // the other thread notices and reports it
        }
        guard.lock();
    }
}

// As many messages as fit in one write.
NetBytes NetTCPWorker::TakeBatch() {
    NetBytes batch;
    // The longest message, 65528 bytes, makes 65534 with its head and still passes, so a batch
    // always takes at least one. Otherwise SendLoop would spin on a message that never leaves the
    // queue.
    while (!m_SendQueue.empty() && batch.size() + HeadSize + m_SendQueue.front().size() < mc_MaxBufferSize) {
        const NetBytes message = std::move(m_SendQueue.front());
        m_SendQueue.pop_front();
        // The length counts the head too: a message of 10 bytes is announced as 16.
        const NetBytes length = NetUInt32::Instance.Encode(static_cast<uint32_t>(HeadSize + message.size()));
        batch.insert(batch.end(), length.begin(), length.end());
        batch.insert(batch.end(), mc_ReserveSize, 0);
        batch.insert(batch.end(), message.begin(), message.end());
    }
    return batch;
}

void NetTCPWorker::ReceiveLoop(const ConnectionRef& connection) {
    NetBytes received;
    NetBytes buffer(mc_MaxBufferSize);
    try {
        while (const size_t count = connection->Stream.Receive(buffer)) {
            received.insert(received.end(), buffer.begin(), buffer.begin() + static_cast<ptrdiff_t>(count));
            SplitPackets(received);
        }
    } catch (const std::exception& e) {
        LogManager::Except(e);
    }
    ReportLoss(connection);
}

// Packets needn't match what one read delivers. With packets of 10 and 16 bytes and 20 received,
// the first is queued, and the remaining 10 bytes stay at the front until more arrive.
void NetTCPWorker::SplitPackets(NetBytes& received) {
    int32_t position = 0;
    const auto held = [&] { return static_cast<int32_t>(received.size()) - position; };
    while (held() > 4) {
        int32_t index = position;
        const uint32_t length = NetUInt32::Read(received, index);
        // A length below 6 would put the start of the message behind its end, and 0 would never
        // move on. Exactly 6 is an empty message.
        if (length < HeadSize || length > mc_MaxBufferSize)
            throw std::runtime_error("NetTCPWorker got a packet of " + std::to_string(length) + " bytes");
        if (held() < static_cast<int32_t>(length)) break;
        const auto packet = received.begin() + position;
        m_ReceiveQueue.Add(NetBytes(packet + HeadSize, packet + length));
        position += static_cast<int32_t>(length);
    }
    received.erase(received.begin(), received.begin() + position);
}

void NetTCPWorker::ReportLoss(const ConnectionRef& connection) {
    std::lock_guard guard(m_lock);
    if (connection != m_connection) return;  // its owner has closed it
    connection->IsLost = true;
    LogManager::Error("NetTCPWorker has lost its connection");
    if (!m_NetworkDisconnected) return;
    // The action is copied under the lock but runs later without it, so it may itself call Close
    // or Connect.
    Engine::MainThread::Post(
        [lost = std::weak_ptr(connection), report = m_NetworkDisconnected] { Connection::ReportLater(lost, report); });
}

}  // namespace Varnok
