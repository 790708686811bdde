#pragma once

#include <deque>

#include "engine/Core/Random.h"
#include "game/Basics/Net/KeyValue/NetProtocol.h"
#include "game/Basics/Net/KeyValue/NetReceiveData.h"
#include "game/Basics/Net/NetBaseConnector.h"
#include "game/Fishery/Behaviours/Artifacts.h"

namespace Varnok {

// Stands in for the server of a match, in this process: it takes the reports of the game and decides what dies and what
// is won. A fish that is worth n takes any number of hits from 1 to n, and pays n times the stake: so those who hit
// with every second shot get back what they cost. One that comes without a value is worth what its kind is.
//     const auto host = FisheryHost::Open(seed);
//     host->Tick();  // in each frame: what has been reported since the last one
//     host->Close();
class FisheryHost final : public NetBaseConnector {
public:
    using Handler = std::function<void(const NetReceiveData& report)>;
    struct Hit {
        SeatTag Who;
        int32_t UniqueID = 0, Kind = 0;
        Engine::Vector3 Place{};
        int32_t Wounds = 0;  // with this one
        bool IsCaught = false;
    };

    explicit FisheryHost(uint32_t seed);
    static Engine::Ref<FisheryHost> Open(uint32_t seed);
    void Close();
    void Tick();

    // What a report means; those without a handler are only kept.
    void On(NetProtocol id, Handler handler) { m_handlers[id] = std::move(handler); }
    // The texts of all reports since the last call.
    std::vector<std::string> TakeReports() { return std::exchange(m_reports, {}); }

    void OnHit(std::function<void(const Hit& hit)> heard) { m_heard = std::move(heard); }

    // Somebody has hit these fish; a bite may count as several hits.
    void Judge(SeatTag who, const std::vector<int32_t>& uniqueIDs, int32_t wounds = 1);
    void JudgeAround(SeatTag who, Engine::Vector3 place, float radius);
    void Pay(SeatTag who, int64_t gold);  // or takes, when it is below 0
    // He finds it at that place. The answer is its verify id.
    static int32_t GiveArtifact(SeatTag who, ArtifactType type, Engine::Vector3 place);

    void Connect(const NetArgs&) override {}
    void Disconnect() override {}
    void Send(const NetArgs& args) override;

private:
    Engine::Random m_random;
    std::unordered_map<NetProtocol, Handler> m_handlers;
    std::function<void(const Hit& hit)> m_heard;
    std::unordered_map<int32_t, int32_t> m_wounds;  // the hits that a fish has taken, by its unique id
    std::unordered_set<int32_t> m_unpaid;           // shots that he couldn't pay; what they hit doesn't count
    std::deque<std::string> m_arrived;
    std::vector<std::string> m_reports;
};

}  // namespace Varnok
