#include "game/Framework/Packets/TcpNet.h"

#include <condition_variable>
#include <thread>

#include "engine/Net/TcpStream.h"
#include "game/Framework/Data/DataBuffer.h"
#include "game/Framework/LOG.h"
#include "game/Framework/Packets/ActorMessage.h"

namespace Logic {

// ---- Frames

std::optional<std::string> NetHelper::SaveSendPacket(const Packet& msgPacket) {
    DataBuffer buffer;
    buffer.write(msgPacket.mID);
    buffer.write(uint8_t(0));
    buffer.write(uint32_t(0));
    if (!msgPacket.Write(buffer)) return {};
    std::string frame(buffer.content());
    const auto size = static_cast<uint32_t>(frame.size() - CONFIG_PACKHEAD_LENGTH);
    std::memcpy(frame.data() + 2, &size, sizeof size);
    return frame;
}

std::optional<NetHelper::Frame> NetHelper::TakeFrame(std::string& received) {
    if (received.size() < CONFIG_PACKHEAD_LENGTH) return {};
    uint32_t size = 0;
    std::memcpy(&size, received.data() + 2, sizeof size);
    if (size > LongestFrame - CONFIG_PACKHEAD_LENGTH)
        throw std::runtime_error("a packet announces " + std::to_string(size) + " bytes");
    if (received.size() < CONFIG_PACKHEAD_LENGTH + size) return {};
    Frame frame{static_cast<uint8_t>(received[0]), received.substr(CONFIG_PACKHEAD_LENGTH, size)};
    received.erase(0, CONFIG_PACKHEAD_LENGTH + size);
    return frame;
}

// ---- The connection as its threads see it

struct TcpNet::Link {
    enum class News { Connected, Frame, Ended };
    struct Event {
        News What = News::Ended;
        NetHelper::Frame Content = {};
        std::string Problem = {};
    };

    ThreadQueue<Event> Events;
    std::mutex Lock;
    std::condition_variable Wake;
    std::deque<std::string> Outgoing;
    std::unique_ptr<Engine::TcpStream> Stream;
    bool Closed = false;

    void Run(const std::string& ip, int32_t port) {
        std::string problem;
        std::thread writer;
        try {
            auto stream = std::make_unique<Engine::TcpStream>(ip, static_cast<uint16_t>(port));
            {
                std::lock_guard guard(Lock);
                if (Closed) return;
                Stream = std::move(stream);
            }
            Events.Add({News::Connected});
            writer = std::thread([this] { Write(); });
            std::string received;
            std::array<uint8_t, 16384> chunk;
            while (const size_t count = Stream->Receive(chunk)) {
                received.append(chunk.data(), chunk.data() + count);
                while (auto frame = NetHelper::TakeFrame(received)) Events.Add({News::Frame, std::move(*frame)});
            }
        } catch (const std::exception& error) {
            problem = error.what();
        }
        Close();
        if (writer.joinable()) writer.join();
        Events.Add({News::Ended, {}, problem});
    }

    void Write() {
        std::unique_lock guard(Lock);
        while (true) {
            Wake.wait(guard, [this] { return Closed || !Outgoing.empty(); });
            if (Closed) return;
            const std::string frame = std::move(Outgoing.front());
            Outgoing.pop_front();
            guard.unlock();
            try {
                Stream->Send({reinterpret_cast<const uint8_t*>(frame.data()), frame.size()});
            } catch (const std::exception&) {
                return Stream->Close();  // the reading thread reports it
            }
            guard.lock();
        }
    }

    void Send(std::string bytes) {
        std::lock_guard guard(Lock);
        Outgoing.push_back(std::move(bytes));
        Wake.notify_one();
    }

    void Close() {
        std::lock_guard guard(Lock);
        if (std::exchange(Closed, true)) return;
        if (Stream) Stream->Close();
        Wake.notify_one();
    }
};

// ---- The connection as the main thread sees it

TcpNet::TcpNet() {
    RegisterPacket(PacketId::Response, [] { return std::make_shared<ResponsePacket>(); });
    RegisterPacket(PacketId::HeartBeat, [] { return std::make_shared<HeartBeatPacket>(); });
    RegisterPacket(PacketId::ActorMessage, [] { return std::make_shared<C_TransferActorPacket>(); });
}

TcpNet::~TcpNet() {
    if (m_link) m_link->Close();
}

void TcpNet::RegisterPacket(uint8_t packetID, Factory factory) {
    if (mPacketFactoryList.contains(packetID)) LOG::logWarn("Already exist packet : " + std::to_string(packetID));
    mPacketFactoryList[packetID] = std::move(factory);
}

PacketRef TcpNet::CreatePacket(uint8_t packetID) {
    const auto factory = mPacketFactoryList.find(packetID);
    if (factory != mPacketFactoryList.end()) return factory->second();
    LOG::logError("No register packet : " + std::to_string(packetID));
    return nullptr;
}

Engine::Task<bool> TcpNet::Connect(std::string ip, int32_t port, int32_t safeCode) {
    Close();
    m_connecting = {};
    m_safeCode = safeCode;
    m_link = std::make_shared<Link>();
    // The thread ends by itself, at the latest when the system gives up connecting.
    std::thread([link = m_link, ip, port] { link->Run(ip, port); }).detach();
    MainManager::Instance->Append(this);
    mWaiTimer = AI::Timer::WaitSecond(
        6000,
        [self = Engine::Ref<TcpNet>(this), ip, port] {
            LOG::logError(Engine::Format("Connect [{0}:{1}] over time", ip, port));
            self->Close();
        },
        true);
    return m_connecting.Wait();
}

void TcpNet::Process() {
    const auto link = m_link;
    auto event = link ? link->Events.Take() : std::nullopt;
    if (!event) return;
    if (event->What == Link::News::Connected) {
        m_connected = true;
        Active();
        if (m_safeCode) link->Send(std::string(reinterpret_cast<const char*>(&m_safeCode), sizeof m_safeCode));
        mWaiTimer->Stop();
        mLoopPingTimer = AI::Timer::StartUpdate(
            5000,
            [weak = Engine::Weak<TcpNet>(this)](auto&) {
                if (const auto self = weak.Lock()) self->SendPacket(std::make_shared<HeartBeatPacket>());
            },
            false, true);
        m_connecting.Settle(true);
    } else if (event->What == Link::News::Frame) {
        const PacketRef packet = CreatePacket(event->Content.Id);
        if (!packet) return;
        DataBuffer payload(std::move(event->Content.Payload));
        if (packet->Read(payload))
            packet->Execute(this);
        else
            LOG::logError("Packet " + std::to_string(event->Content.Id) + " read fail");
    } else {
        if (!event->Problem.empty()) LOG::logError("Net : " + event->Problem);
        const bool wasConnected = m_connected;
        Close();
        if (wasConnected) OnDisconnect();
    }
}

bool TcpNet::SendPacket(const PacketRef& msgPacket) {
    if (!m_connected) {
        LOG::logError("Net disconnect, send fail");
        return false;
    }
    auto frame = NetHelper::SaveSendPacket(*msgPacket);
    if (frame)
        m_link->Send(std::move(*frame));
    else
        LOG::logError("Packet " + std::to_string(msgPacket->mID) + " save data fail");
    return frame.has_value();
}

void TcpNet::OnDisconnect() {
    LOG::log("Net disconnect");
}

void TcpNet::Close() {
    const Engine::Ref<TcpNet> keep = this;
    m_connected = false;
    if (const auto link = std::exchange(m_link, nullptr)) link->Close();
    if (const auto timer = std::exchange(mWaiTimer, nullptr)) timer->Stop();
    if (const auto timer = std::exchange(mLoopPingTimer, nullptr)) timer->Stop();
    MainManager::Instance->Remove(this);
    m_connecting.Settle(false);
}

void TcpNet::Dispose() {
    Close();
    MarkDestroyed();
}

}  // namespace Logic
