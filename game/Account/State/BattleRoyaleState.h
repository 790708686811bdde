#pragma once

#include <memory>

#include "game/Framework/Data/Lifetime.h"
#include "game/Framework/Triggers/TriggerBus.h"

namespace Msg {
class ChickenDBInfo;
class ChickenRoomInfo;
class ChickenSettlement;
class S2CChickenStartMatch;
class S2CGetChickenInfo;
class S2CLoginInfo;
}  // namespace Msg

// What the screens before and after a battle royale know even while they are closed. The match itself is RoyaleMatch.
namespace VK_UI {

struct VarnokGameUIFormState {
    static inline std::shared_ptr<Msg::S2CLoginInfo>& mLoginInfo = PerSession();
    static inline std::shared_ptr<Msg::S2CGetChickenInfo>& mChickenInfo = PerSession();  // null before the first visit
    static inline bool& mUpSection = PerSession();  // the player has risen, which his next visit celebrates

    static std::shared_ptr<Msg::ChickenDBInfo> Record();  // what he has reached and taken
    static uint32_t Rank();                               // 0 when the server hasn't told
    // After a match.
    static void TakeResult(const Msg::ChickenSettlement& result);
};

// Those who are matched together. The first one leads.
struct VarnokTeamUIFormState {
    static inline std::shared_ptr<Msg::ChickenRoomInfo>& mRoomData = PerSession();  // null for a player alone
    static inline bool& mbRanked = PerSession();
    static inline std::shared_ptr<Msg::S2CChickenStartMatch>& mMatching = PerSession();  // null while none runs

    static void SetRoom(std::shared_ptr<Msg::ChickenRoomInfo> room);
    static void Remove(uint64_t roleId);
    // That the search for a match has begun or ended.
    static void SetMatching(const std::shared_ptr<Msg::S2CChickenStartMatch>& message);
};
inline constexpr AI::Event<> RoyaleRoomChanged{"ROYALE_ROOM"};

}  // namespace VK_UI
