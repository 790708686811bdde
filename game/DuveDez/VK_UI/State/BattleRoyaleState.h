#pragma once

#include <memory>
#include <unordered_map>

#include "game/DuveDez/Msg/MsgFwd.h"
#include "game/DuveDez/VK_Base/Data/SessionState.h"

// What the screens of the battle royale know even while they are closed.
namespace VK_UI {

struct VarnokGameUIFormState {
    static inline std::shared_ptr<Msg::S2CLoginInfo> mLoginInfo;
    static inline const VK_Base::SessionState Session{mLoginInfo};
};

struct VarnokTeamUIFormState {
    static inline std::shared_ptr<Msg::ChickenRoomInfo> mRoomData;
    static inline const VK_Base::SessionState Session{mRoomData};
};

struct VarnokMatchUIFormState {
    static inline std::shared_ptr<Msg::ChickBattleRoom> mChickenEndMatch;  // the room whose heroes are being picked
    static inline std::unordered_map<uint64_t, uint32_t> mOtherHeroId;     // by role
    static inline std::unordered_map<uint64_t, bool> mAlready;
    static inline const VK_Base::SessionState Session{mChickenEndMatch, mOtherHeroId, mAlready};
};

struct VarnokVSUIFormState {
    static inline std::shared_ptr<Msg::ChickBattleRoom> mLoadChicken;
    static inline std::unordered_map<uint64_t, int32_t> mPlayerLoadings;  // percent, by role
    static inline const VK_Base::SessionState Session{mLoadChicken, mPlayerLoadings};
};

struct VarnokBattleUIformState {
    static inline std::shared_ptr<Msg::ChickenPlayerInfo> msSelfPlayerInfo;  // the player, as the room knows him
    static inline const VK_Base::SessionState Session{msSelfPlayerInfo};
};

struct ShowInviteUIFromState {
    static inline std::vector<std::shared_ptr<Msg::S2CChickenInvite>> mChickenInviteData;
    static inline const VK_Base::SessionState Session{mChickenInviteData};
};

}  // namespace VK_UI
