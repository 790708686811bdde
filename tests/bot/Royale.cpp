// A match of the battle royale. Its server works in this process, so that it keeps the time of the battle.
#include "engine/Scene/Frame.h"
#include "game/Basics/Net/NetBytesReceiveManager.h"
#include "game/Basics/Net/NetConnectorManager.h"
#include "game/Tables/Config/Limits.h"
#include "game/Tables/Config/Ranks/RankConfig.h"
#include "game/Tables/Messages/S2CGetChickenInfo.h"
#include "server/Answer.h"
#include "server/Clock.h"
#include "server/Errors.h"
#include "server/Frame.h"
#include "server/RoyaleMatch.h"
#include "tests/bot/Battles.h"

namespace Bot {
namespace {

using namespace Varnok;

// JoinRoyale puts the connector in and takes it out under this one type, so the two calls can't
// miss each other.
constexpr auto Way = NetConnectType::WebSocketBytes;

// Takes the place of the network connection. Send just queues the bytes; Pass answers them once a
// frame, in the input phase, and then lets the match go on. Replies and pushes go back through
// NetBytesReceiveManager.
class MatchServer final : public NetBaseConnector {
public:
    // m_account is a reference into m_accounts, so the assignment below fills that entry and
    // doesn't bind it to the caller's account. This also needs m_accounts declared before
    // m_account.
    MatchServer(const Server::Account& account, int32_t tier) : m_account(m_accounts.Add("bot")) {
        m_account = account;
        m_account.IsHere = true;
        Work([&](Server::Society& all) {
            // The first row of the tier gives the points to start with. An unknown tier throws
            // before the frame callback is joined, which matters because the destructor doesn't
            // run then and nothing would leave it.
            const auto* lowest = DataConfig::Get<RankVarnokDataConfig>().First(
                [tier](const RankVarnokConfig& rank) { return rank.bigRank == tier; });
            if (!lowest) throw std::runtime_error("there is no tier " + std::to_string(tier));
            all.Of(m_account).State<Msg::S2CGetChickenInfo>().SetPoint(static_cast<uint32_t>(lowest->rankStart));
            Server::RoyaleMatch::Begin(all, Limits::RankedRoyale, {{m_account.Id}});
        });
        m_everyFrame = Engine::Frame::Join(Engine::FramePhase::Input, [this] { Pass(); });
    }
    ~MatchServer() override { Engine::Frame::Leave(m_everyFrame); }

    void Connect(const NetArgs&) override {}
    void Disconnect() override {}
    void Send(const NetArgs& args) override { m_requests.push_back(args.front().As<NetBytes>()); }

private:
    // Gives the work a Society of its own over the same accounts. The pushes are taken after the
    // work, so a reply told during it goes out before them. Accounts are compared by address, and
    // pushes to others are dropped.
    template <class F>
    void Work(F&& work) {
        Server::Society all(m_accounts);
        work(all);
        all.TakePushes([this](const Server::Account& account, const std::vector<std::string>& pushes) {
            if (&account != &m_account) return;
            for (const std::string& push : pushes) Tell(push);
        });
    }
    static void Tell(const std::string& frame) {
        NetBytesReceiveManager::AddNetBytes(NetBytes(frame.begin(), frame.end()));
    }
    void Answer(const Server::Frame& request) {
        Work([&](Server::Society& all) {
            // The reply to a request has the next id: 1001 is answered with 1002, whether it
            // succeeds or is refused.
            const auto id = static_cast<uint16_t>(request.Id + 1);
            try {
                const Server::Answer* answer = Server::Answer::Find(request.Id);
                if (!answer) throw Server::Refusal{Server::NotAnswered};
                const auto reply = (*answer)(all.Of(m_account), request.Payload);
                Tell(Server::ReplyFrame(id, 0, reply.get()));
            } catch (const Server::Refusal& refusal) {
                // The refusal is caught inside the work, so Work still takes the pushes of this
                // Society afterwards. Undo therefore has to come before that.
                all.Undo();
                Tell(Server::ReplyFrame(id, refusal.ErrorId, nullptr));
            }
        });
    }
    void Pass() {
        // The queue is swapped for an empty one first, so that a request sent while these are
        // answered waits for the next frame and doesn't change the vector under the loop. Bytes
        // that don't parse get no reply.
        for (const NetBytes& request : std::exchange(m_requests, {}))
            if (const auto frame =
                    Server::Frame::Parse({reinterpret_cast<const char*>(request.data()), request.size()}))
                Answer(*frame);
        const uint64_t now = Server::TimeStamp();
        // Runs the match once when the time stamp has changed, however many frames share a stamp,
        // and once however far it has jumped.
        if (std::exchange(m_lastSecond, now) != now) Work([](Server::Society& all) { Server::RoyaleMatch::Run(all); });
    }

    Server::Accounts m_accounts{{}};
    Server::Account& m_account;
    std::vector<NetBytes> m_requests;
    uint64_t m_lastSecond = 0;
    int m_everyFrame = 0;
};

}  // namespace

std::shared_ptr<void> JoinRoyale(const Server::Account& account, int32_t tier) {
    NetConnectorManager::SetConnector(Way, Engine::Make<MatchServer>(account, tier));
    // A shared_ptr made with a deleter calls it even when the pointer is null. The result is thus
    // a guard that tests as false: the caller has to keep it as long as the match lasts, and the
    // connector goes with its last copy.
    return {nullptr, [](void*) { NetConnectorManager::SetConnector(Way, {}); }};
}

}  // namespace Bot
