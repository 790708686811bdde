#pragma once
// In reserve: for trying a server cluster out.

#include "game/Framework/Packets/ActorMessage.h"

namespace Server {

// Joins the server cluster as a worker: asks a gate for the addresses of the log-in servers, connects the actors to the
// first one and logs in. For trying a cluster out; the game doesn't.
class ServerExtend : public Engine::Counted {
public:
    Engine::Ref<Logic::Actor> mWorkerPlayer;  // as the cluster knows this process

    // Tries again every 3 seconds.
    Engine::Task<bool> Start(int32_t workerType, std::string loginGateIp, int32_t port, int32_t safeCode,
                             std::string account, std::string pass, int32_t tryConnectCount);
    Engine::Task<bool> Connect(std::string loginGateIp, int32_t port, int32_t safeCode);
    static Engine::Task<Engine::Ref<Logic::Actor>> RequestLogin(std::string account, std::string password,
                                                                int32_t workerType);
    // Counts the runs in the store, and asks a server actor something.
    static Engine::Task<> Test(Engine::Ref<Logic::Actor> playerActor);
};

// Answers the message of that test.
class TestComponent2 : public Logic::tComponent {
public:
    void RegisterMsg(Logic::ActorManager& mgr) override;
    Engine::Task<Logic::Reply> On(std::shared_ptr<Logic::BasePacket> msg, UnitID sender);
};

}  // namespace Server
