/*
 * Turns battle events into key/value messages and hands them on for sending. Most methods list
 * their keys and values in turn and pass them to the local Send, which builds a NetSendData;
 * NetConnectorManager then writes the message id into it and picks the connection whose range
 * holds that id. SendInformOthers gets a finished message instead, and DelaySendHit waits in a
 * coroutine before it takes the path of SendHit. No method tells its caller whether anything was
 * sent.
 */
#include "game/Basics/Net/KeyValue/NetworkMessageManager.h"

#include "engine/Core/Numbers.h"
#include "engine/Core/Task.h"
#include "game/Basics/Net/KeyValue/NetDataReceiveManager.h"
#include "game/Basics/Net/NetConnectorManager.h"
#include "game/Basics/Settings/SystemSwitch.h"

namespace Varnok {
namespace {

// The place for what the server has to say to the swarm modes.
class FishMessageReceiver : public NetDataBaseReceiver {
protected:
    void RegisterCallback() override {}
};

// The content must hold whole pairs and no key twice, or the constructor of NetSendData throws
// std::invalid_argument. Each call builds its own data, because sending writes the id into it.
void Send(const char* label, NetProtocol id, const std::vector<Engine::Value>& content) {
    NetSendData data(content);
    NetConnectorManager::Send(label, static_cast<int32_t>(id), data);
}

// Both lists are taken by value, so the coroutine keeps its own until the wait is over. References
// would point to the caller's lists, which may be gone by then.
Engine::FreeTask<> SendHitLater(int32_t milliseconds, int32_t classifyID, int32_t verifyID, std::vector<int32_t> ids,
                                std::vector<Engine::Vector3> positions) {
    const auto time = Engine::Tasks::Delay(milliseconds);
    co_await time;
    NetworkMessageManager::SendHit(classifyID, verifyID, ids, positions);
}

}  // namespace

// The receiver is known by its type alone, so Exit has to name the same class to remove it again.
void NetworkMessageManager::Initialize() {
    NetDataReceiveManager::AddReceiver<FishMessageReceiver>();
}

void NetworkMessageManager::Exit() {
    NetDataReceiveManager::RemoveReceiver<FishMessageReceiver>();
}

// The message comes by value: the receiver's id and the message id are written into this copy, and
// the caller's own stays without them.
void NetworkMessageManager::SendInformOthers(int32_t receiveID, NetSendData sendData) {
    sendData.AddReceiveID(receiveID);
    NetConnectorManager::Send("通知其他", static_cast<int32_t>(NetProtocol::InformOthers), sendData);
}

void NetworkMessageManager::SendEffectRevert() {
    Send("特效归还", NetProtocol::EffectRevert, {});
}

// Outside data mode and test mode the call does nothing and logs nothing.
void NetworkMessageManager::SendVerify(int32_t infoType, int32_t infoID, int32_t verifyID) {
    if (SystemSwitch::IsDataMode() || SystemSwitch::IsTestMode())
        Send("校验模式", NetProtocol::VerifyMode, {"InfoType", infoType, "InfoID", infoID, "VerifyID", verifyID});
}

// Both lists go out as JSON arrays in the order given, the ids as numbers and the positions as
// text. A single hit from the overload in the header arrives here as two lists of one element.
void NetworkMessageManager::SendHit(int32_t classifyID, int32_t verifyID, const std::vector<int32_t>& hitUniqueIDs,
                                    const std::vector<Engine::Vector3>& hitPositions) {
    Send("通用命中", NetProtocol::CommonHit,
         {"ClassifyID", classifyID, "VerifyID", verifyID, "HitUniqueIDs", NetSendData::List(hitUniqueIDs),
          "HitPositions", NetSendData::List(hitPositions)});
}

// Seconds become whole milliseconds, so a delay of 0.25 waits 250. The lists are moved on into the
// coroutine, which owns them from then on.
void NetworkMessageManager::DelaySendHit(float delay, int32_t classifyID, int32_t verifyID,
                                         std::vector<int32_t> hitUniqueIDs, std::vector<Engine::Vector3> hitPositions) {
    SendHitLater(Engine::Truncate(double(delay) * 1000), classifyID, verifyID, std::move(hitUniqueIDs),
                 std::move(hitPositions));
}

void NetworkMessageManager::SendDevourHit(int32_t uniqueID, int32_t classifyID, int32_t verifyID,
                                          const std::vector<int32_t>& hitUniqueIDs) {
    // Here the ids travel as one text and not as an array as in SendHit: 4 and 9 become "4,9".
    // Their key differs too, TargetIDs instead of HitUniqueIDs.
    Send("通用吞咬命中", NetProtocol::CommonDevourHit,
         {"UniqueID", uniqueID, "ClassifyID", classifyID, "VerifyID", verifyID, "TargetIDs",
          Engine::Join(hitUniqueIDs, ",")});
}

void NetworkMessageManager::SendAssignDestination(int32_t uniqueID, int32_t behaviorID, int32_t verifyID,
                                                  Engine::Vector3 destination, Engine::Vector3 selfPosition) {
    Send("通用分配目的地", NetProtocol::CommonAssignDestination,
         {"UniqueID", uniqueID, "BehaviorID", behaviorID, "VerifyID", verifyID, "Destination", destination, "SelfPos",
          selfPosition});
}

void NetworkMessageManager::SendAssignTarget(int32_t uniqueID, int32_t behaviorID, int32_t classifyID, int32_t verifyID,
                                             int32_t targetID, int32_t assignType, Engine::Vector3 selfPosition) {
    Send("通用分配目标", NetProtocol::CommonAssignTarget,
         {"UniqueID", uniqueID, "BehaviorID", behaviorID, "ClassifyID", classifyID, "VerifyID", verifyID, "TargetID",
          targetID, "AssignType", assignType, "SelfPos", selfPosition});
}

void NetworkMessageManager::SendSpecialBehavior(int32_t behaviorID, int32_t verifyID,
                                                const SpecialTargetData& targetData, float serverTime,
                                                const SpecialSummonData& summonData) {
    // A caller that gives no summonData still sends both summon ids, as 0: a zero is a value, and
    // only none would leave its pair out. The same holds for the default server time.
    Send("通用特殊行为", NetProtocol::CommonSpecial,
         {"BehaviorID", behaviorID, "VerifyID", verifyID, "TargetID", targetData.uniqueID, "TargetPos",
          targetData.position, "ServerTime", serverTime, "SummonUniqueID", summonData.uniqueID, "SummonClassifyID",
          summonData.classifyID, "SummonLineName", ""});
}

void NetworkMessageManager::SendSyncPosition(int32_t verifyID, Engine::Vector3 position) {
    Send("通用同步坐标", NetProtocol::CommonSyncPosition, {"VerifyID", verifyID, "Position", position});
}

void NetworkMessageManager::SendStateHit(int32_t itemID, int32_t stateID, int32_t verifyID,
                                         const std::vector<int32_t>& hitUniqueIDs) {
    // The ids go as an array, as in SendHit, but without positions.
    Send("状态命中", NetProtocol::StateHit,
         {"ItemID", itemID, "StateID", stateID, "VerifyID", verifyID, "HitUniqueIDs", NetSendData::List(hitUniqueIDs)});
}

void NetworkMessageManager::SendArena(int32_t mode) {
    Send("竞技提交信息", NetProtocol::ArenaMode, {"Mode", mode});
}

}  // namespace Varnok
