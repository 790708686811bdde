#pragma once
// In reserve: for connections to a server cluster.

#include <map>
#include <optional>

#include "game/Framework/Actors/MainManager.h"
#include "game/Framework/Packets/Packet.h"
#include "game/Framework/Timers/Timer.h"

namespace Logic {

// Packets as bytes: the packet's number, a zero, the length of the payload in four bytes, the payload.
class NetHelper {
public:
    static constexpr size_t CONFIG_PACKHEAD_LENGTH = 6;
    static constexpr size_t LongestFrame = 524286;

    struct Frame {
        uint8_t Id;
        std::string Payload;
    };
    // Nothing when the packet can't be written.
    static std::optional<std::string> SaveSendPacket(const Packet& msgPacket);
    // Cuts the first frame off, if all of it has come. Throws std::runtime_error when it is too long ever to come.
    static std::optional<Frame> TakeFrame(std::string& received);
};

// A connection to a server of the cluster. Sending and receiving have a thread each; packets are made and executed on
// the main thread, one in a frame. Every 5 seconds it tells the peer that it is alive.
class TcpNet : public Engine::Counted, public iNet, public IProcess {
public:
    using Factory = std::function<PacketRef()>;

    TcpNet();
    // Knows responses, heart-beats and actor messages from the start.
    void RegisterPacket(uint8_t packetID, Factory factory);
    PacketRef CreatePacket(uint8_t packetID) override;

    // False when nobody answers within 6 seconds. The safe code, if it isn't 0, is the first thing that the peer gets.
    Engine::Task<bool> Connect(std::string ip, int32_t port, int32_t safeCode) override;
    bool IsOk() const { return m_connected; }
    bool SendPacket(const PacketRef& msgPacket) override;  // false when there is no connection
    void Process() override;
    void Active() override { mLastActiveTime = AI::Timer::NowTime(); }
    void OnDisconnect() override;
    // For good.
    void Dispose();

    uint64_t mLastActiveTime = 0;

protected:
    ~TcpNet() override;

private:
    struct Link;
    void Close();
    std::map<uint8_t, Factory> mPacketFactoryList;
    std::shared_ptr<Link> m_link;
    Engine::Completion<bool> m_connecting;
    Engine::Ref<AI::Timer> mWaiTimer;
    Engine::Ref<AI::Timer> mLoopPingTimer;
    int32_t m_safeCode = 0;
    bool m_connected = false;
};

}  // namespace Logic
