#pragma once
// In reserve: for a server that speaks plain TCP.

#include <condition_variable>
#include <deque>
#include <memory>
#include <mutex>
#include <thread>

#include "engine/Core/Task.h"
#include "game/Basics/Net/NetDataUtils.h"
#include "game/Framework/ThreadQueue.h"

namespace Varnok {

// A plain TCP connection that carries whole messages. Each travels behind its length: uint32 of the packet in bytes,
// two spare bytes, the message. Sending and receiving have a thread each; the owner only uses the queues. The server of
// the game has no such port yet.
class NetTCPWorker {
public:
    static constexpr int32_t mc_ReserveSize = 2;
    static constexpr int32_t mc_MaxBufferSize = 65535;
    static constexpr size_t HeadSize = 4 + mc_ReserveSize;
    static constexpr size_t LongestMessage = mc_MaxBufferSize - 1 - HeadSize;

    NetTCPWorker();
    ~NetTCPWorker();

    // Waits for the connection. Throws std::logic_error when there is one already; other failures are logged, and
    // Connected tells.
    void Connect(const std::string& IP, int32_t Port);
    bool Connected() const;
    // Waits for a connection if there is none. False, with an error in the log, for a message that is too long.
    bool Send(NetBytes bytes);
    // The oldest message that has come and wasn't taken yet.
    std::optional<NetBytes> Receive() { return m_ReceiveQueue.Take(); }
    void Close();

    // Called on the main thread, a second after the connection was lost; not after Close.
    void RegisterNetworkDisconnected(Engine::Action<> action);

    // While it is off, messages wait.
    void ThreadSendOn() { SwitchSending(true); }
    void ThreadSendOff() { SwitchSending(false); }

private:
    // Shared with the threads; whoever holds a connection that isn't the current one has come too late.
    struct Connection;
    using ConnectionRef = std::shared_ptr<Connection>;

    void SwitchSending(bool on);
    void SendLoop();
    NetBytes TakeBatch();
    void ReceiveLoop(const ConnectionRef& connection);
    // Takes the whole messages out. Throws when the stream can't be cut any more.
    void SplitPackets(NetBytes& received);
    void ReportLoss(const ConnectionRef& connection);

    ThreadQueue<NetBytes> m_ReceiveQueue;
    mutable std::mutex m_lock;  // guards what follows, and is never held during a call of the network
    std::condition_variable m_wake;
    bool m_AsyncSend = true;
    bool m_quit = false;
    ConnectionRef m_connection;
    std::deque<NetBytes> m_SendQueue;
    Engine::Action<> m_NetworkDisconnected;

    std::thread m_SendThread, m_ReceiveThread;
};

}  // namespace Varnok
