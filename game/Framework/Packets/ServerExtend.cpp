#include "game/Framework/Packets/ServerExtend.h"

#include "game/Framework/Actors/ActorManager.h"
#include "game/Framework/Data/DataBuffer.h"
#include "game/Framework/Packets/DBUserActor.h"
#include "game/Framework/Packets/TcpNet.h"

namespace Server {

using Logic::ActorManager;
using Logic::BasePacket;
using Logic::Reply;

Engine::Task<bool> ServerExtend::Start(int32_t workerType, std::string loginGateIp, int32_t port, int32_t safeCode,
                                       std::string account, std::string pass, int32_t tryConnectCount) {
    bool connected = false;
    for (int32_t i = 0; i < tryConnectCount && !connected; ++i) {
        if (i > 0) {
            const auto pause = AI::Timer::Await(3000);
            co_await pause;
        }
        const auto connect = Connect(loginGateIp, port, safeCode);
        connected = co_await connect;
    }
    if (!connected) co_return false;
    const auto login = RequestLogin(account, pass, workerType);
    mWorkerPlayer = co_await login;
    co_return static_cast<bool>(mWorkerPlayer);
}

Engine::Task<bool> ServerExtend::Connect(std::string loginGateIp, int32_t port, int32_t safeCode) {
    const auto gate = Engine::Make<Logic::TcpNet>();
    LOG::log("开始获取地址...");
    Reply reply;
    const auto connectGate = gate->Connect(loginGateIp, port, safeCode);
    const bool reached = co_await connectGate;
    if (reached) {
        const auto request = std::make_shared<BasePacket>("CS_RequestLoginAddress", uint8_t(67));
        request->Set("mAppID", int32_t(1));
        const auto answer = Logic::Requests::Send(request, gate, 3000);
        reply = co_await answer;
    }
    gate->Dispose();
    if (!reply) {
        LOG::log("获取地址失败, 1秒后重试");
        co_return false;
    }
    const auto bytes =
        BasePacket("CS_ResponseLoginAddress", reply).Get<std::shared_ptr<DataBuffer>>("mAddrestListData");
    BasePacket list("LoginAddressList");
    if (bytes) bytes->seek(0);
    if (!bytes || !list.Read(*bytes) || list.GetList("mAddressList").empty()) {
        LOG::logError("Restore address list fail");
        co_return false;
    }
    const BasePacket address("LoginAddress", list.GetList("mAddressList").front().As<std::shared_ptr<NiceData>>());
    const auto ip = address.Get<std::string>("mIP");
    const auto addressPort = address.Get<int32_t>("mPort");
    LOG::log(Engine::Format("开始连接至接口 {0}:{1}", ip, addressPort));
    const auto net = Engine::Make<Logic::TcpNet>();
    ActorManager::Instance->Net = net;
    const auto connect = net->Connect(ip, addressPort, address.Get<int32_t>("mSafeCode"));
    const bool connected = co_await connect;
    co_return connected;
}

Engine::Task<Engine::Ref<Logic::Actor>> ServerExtend::RequestLogin(std::string account, std::string password,
                                                                   int32_t workerType) {
    const auto request = std::make_shared<BasePacket>("C4_FunctionWorkerReqeustjoin", uint8_t(71));
    request->Set("mAccount", account);
    request->Set("mPassword", password);
    request->Set("mWorkerType", workerType);
    const auto answer = Logic::Requests::Send(request, ActorManager::Instance->Net, 10000);
    const Reply reply = co_await answer;
    BasePacket result("C4_ResponseFunctionWorkerJoin");
    if (reply) result.Full(*reply);
    const int32_t error = result.Get<int32_t>("mError");
    if (!reply || error != 0) {
        LOG::logError("请求检查帐号失败" + (reply ? " : " + std::to_string(error) : std::string()));
        co_return Engine::Ref<Logic::Actor>();
    }
    const UnitID id(static_cast<uint64_t>(result.Get<int64_t>("mWorkerID")));
    const auto actor = ActorManager::Instance->CreateCommonActor(id);
    LOG::log("成功创建功能Actor : " + id.dump());
    co_return actor;
}

Engine::Task<> ServerExtend::Test(Engine::Ref<Logic::Actor> playerActor) {
    playerActor->AddComponent<TestComponent2>();
    const auto store = playerActor->AddComponent<Logic::DataDBUserComponent>();
    const auto load = store->Load("WORKER");
    const bool loaded = co_await load;
    const int32_t count = loaded && store->mNiceData->Contains("COUNT") ? store->mNiceData->getInt("COUNT") : 0;
    store->mNiceData->set("COUNT", count + 1);
    if (store->Save("WORKER"))
        LOG::log("Save succeed");
    else
        LOG::logError("Save fail");

    BasePacket question("MSG_Test");
    question.Set("mTest", std::string("C4 client info"));
    const auto answer = Logic::ActorMessage::Await(*playerActor, {UNIT_TYPE::Actor_AccountCenter, 1}, question, 10000);
    const Reply reply = co_await answer;
    if (reply)
        BasePacket("SC_ResponseTest", reply).dump("测试回复");
    else
        LOG::logError("测试发送到服务器Player失败, 可能服务器错误");
}

void TestComponent2::RegisterMsg(Logic::ActorManager&) {
    Logic::MessageHandlers::Register("MSG_Test", Logic::Answers(&TestComponent2::On));
}

Engine::Task<Reply> TestComponent2::On(std::shared_ptr<BasePacket> msg, UnitID) {
    msg->dump("Other request 测试");
    BasePacket answer("SC_ResponseTest");
    answer.Set("mInfo", ID().dump() + " 已处理请求");
    return Engine::Task<Reply>::From(answer.mMsgData);
}

}  // namespace Server
