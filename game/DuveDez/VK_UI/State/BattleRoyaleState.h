#pragma once

#include <memory>
#include <unordered_map>

#include "game/BaseHot/Data/Lifetime.h"
#include "game/DuveDez/Msg/MsgFwd.h"

// What the screens of the battle royale know even while they are closed.
namespace VK_UI {

struct VarnokGameUIFormState {
    static inline std::shared_ptr<Msg::S2CLoginInfo>& mLoginInfo = PerSession();
};

struct VarnokTeamUIFormState {
    static inline std::shared_ptr<Msg::ChickenRoomInfo>& mRoomData = PerSession();
};

struct VarnokMatchUIFormState {
    // The room whose heroes are being picked.
    static inline std::shared_ptr<Msg::ChickBattleRoom>& mChickenEndMatch = PerSession();
    static inline std::unordered_map<uint64_t, uint32_t>& mOtherHeroId = PerSession();  // by role
    static inline std::unordered_map<uint64_t, bool>& mAlready = PerSession();
};

struct VarnokVSUIFormState {
    static inline std::shared_ptr<Msg::ChickBattleRoom>& mLoadChicken = PerSession();
    static inline std::unordered_map<uint64_t, int32_t>& mPlayerLoadings = PerSession();  // percent, by role
};

struct VarnokBattleUIformState {
    // The player, as the room knows him.
    static inline std::shared_ptr<Msg::ChickenPlayerInfo>& msSelfPlayerInfo = PerSession();
};

}  // namespace VK_UI
