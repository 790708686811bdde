#pragma once

#include <memory>

#include "game/DuveDez/Msg/MsgFwd.h"
#include "game/DuveDez/VK_Base/Data/SessionState.h"

// What the screens of levels, bosses, arena, trial island and main hub know even while they are closed.
namespace VK_UI {

struct MainUIFormState {
    static inline std::shared_ptr<Msg::S2CLoginInfo> mSeeHeroIds;  // what the server told at log-in
    static inline double mTicketTimeEnd =
        0;  // when the next battle ticket comes, in real time; 0 while there are enough
    static inline const VK_Base::SessionState Session{mSeeHeroIds, mTicketTimeEnd};

    static void OpenTicketTime(int64_t seconds);
};

struct MainLevelUIFormState {
    static inline std::vector<std::shared_ptr<Msg::BarrierHideInfo>> mUnlockBarrierHideInfos;
    static inline const VK_Base::SessionState Session{mUnlockBarrierHideInfos};
};

struct CollectLevelUIFormState {
    static constexpr int32_t None = 100000;
    static inline int32_t TakenMapId = 0;
    static inline int32_t CanTakenMapId = None;
    static inline const VK_Base::SessionState Session{TakenMapId, CanTakenMapId};

    static void TakeInit();  // finds the next level with a reward
};

struct LevelSweepUIFormState {
    static inline std::shared_ptr<Msg::MopUPInfo> mMopUPInfo;
    static inline const VK_Base::SessionState Session{mMopUPInfo};
};

struct HelpBattleUIFormState {
    static inline std::shared_ptr<Msg::Soldier> mBorrowSoldier;
    static inline const VK_Base::SessionState Session{mBorrowSoldier};
};

struct BossChallengeUIFormState {
    static inline std::vector<std::shared_ptr<Msg::RedInfo>> mShowAnimationFirst;  // things that happen once
    static inline const VK_Base::SessionState Session{mShowAnimationFirst};
};

struct TrialMapUIFormState {
    static inline std::shared_ptr<Msg::TrialCampLoginInfo> msTrialCampLoginInfo;
    static inline const VK_Base::SessionState Session{msTrialCampLoginInfo};
};

struct ArenaMainUIFormState {
    static inline std::shared_ptr<Msg::ArenaLoginInfo> mArenaLoginInfo;
    static inline const VK_Base::SessionState Session{mArenaLoginInfo};
};

}  // namespace VK_UI
