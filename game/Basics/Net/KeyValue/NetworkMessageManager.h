#pragma once

#include "engine/Core/Math.h"
#include "game/Basics/Net/KeyValue/NetSendData.h"

namespace Varnok {

// What a special behaviour is aimed at, and whom it summons.
struct SpecialTargetData {
    int32_t uniqueID = 0;
    Engine::Vector3 position;
};
struct SpecialSummonData {
    int32_t uniqueID = 0, classifyID = 0, lineID = 0;
};

// Tells the server what happens in battles of the swarm modes, as key/value messages. No server of the game takes these
// yet: they end as a line in the log.
class NetworkMessageManager {
public:
    static void Initialize();
    static void Exit();

    static void SendInformOthers(int32_t receiveID, NetSendData sendData);
    static void SendEffectRevert();
    static void SendVerify(int32_t infoType, int32_t infoID, int32_t verifyID);  // where the game is tested
    static void SendHit(int32_t classifyID, int32_t verifyID, const std::vector<int32_t>& hitUniqueIDs,
                        const std::vector<Engine::Vector3>& hitPositions);
    static void SendHit(int32_t classifyID, int32_t verifyID, int32_t hitUniqueID, Engine::Vector3 hitPosition) {
        SendHit(classifyID, verifyID, std::vector{hitUniqueID}, std::vector{hitPosition});
    }
    // After so many seconds of real time.
    static void DelaySendHit(float delay, int32_t classifyID, int32_t verifyID, std::vector<int32_t> hitUniqueIDs,
                             std::vector<Engine::Vector3> hitPositions);
    static void DelaySendHit(float delay, int32_t classifyID, int32_t verifyID, int32_t hitUniqueID,
                             Engine::Vector3 hitPosition) {
        DelaySendHit(delay, classifyID, verifyID, std::vector{hitUniqueID}, std::vector{hitPosition});
    }
    static void SendDevourHit(int32_t uniqueID, int32_t classifyID, int32_t verifyID,
                              const std::vector<int32_t>& hitUniqueIDs);
    static void SendAssignDestination(int32_t uniqueID, int32_t behaviorID, int32_t verifyID,
                                      Engine::Vector3 destination, Engine::Vector3 selfPosition);
    static void SendAssignTarget(int32_t uniqueID, int32_t behaviorID, int32_t classifyID, int32_t verifyID,
                                 int32_t targetID, int32_t assignType, Engine::Vector3 selfPosition);
    static void SendSpecialBehavior(int32_t behaviorID, int32_t verifyID, const SpecialTargetData& targetData,
                                    float serverTime = 0, const SpecialSummonData& summonData = {});
    static void SendSyncPosition(int32_t verifyID, Engine::Vector3 position);
    static void SendStateHit(int32_t itemID, int32_t stateID, int32_t verifyID,
                             const std::vector<int32_t>& hitUniqueIDs);
    static void SendArena(int32_t mode);
};

}  // namespace Varnok
