#pragma once

#include <functional>
#include <string>

#include "game/BaseHot/Data/NiceData.h"
#include "game/DuveDez/Msg/MsgFwd.h"
#include "game/DuveDez/VK_Base/Data/SessionState.h"

class SoldierConfig;

namespace VK_Base {

// What tutorials have still to show, and where a screen leads next.
class RookieGuideData {
public:
    // Steps of a battle-royale room, as the server counts them.
    static constexpr int32_t ePickHero = 3, eLoad = 4;

    static inline bool isRuleShowed = false;
    static inline int32_t LevelUpRookieGuideNum = 0;
    static inline bool isOpenLuckGuide = false;
    static inline bool TurnToCityUIFormGuide = false;
    static inline bool NeedMainCityLevelUpGuide = false;
    static inline bool talentLevelUpGuide = false;
    static inline bool mVarnokGuide = false;
    static inline bool HeroChangeGuide = false;
    static inline std::string LastOpenBeforeBattleUIType;                     // the form to open again after a battle
    static inline std::pair<std::string, std::string> mOpenPanelAfterBattle;  // or this one, with its data
    static inline int32_t mMainLevelID = 0;
    static inline int64_t mTicketTime = 0;
    static inline int32_t mNeedOpenUI = 0;  // the step of the room to go back to
    static inline std::function<void()> mGoToPanel;
    static inline std::shared_ptr<Msg::ChickenRoomInfo> mRoomInfo;
    static inline bool UseSoldier = false;
    static inline int32_t mChatListId = 0;
    static inline bool EquipmentGuide = false;
    static inline bool TurnToBattle3 = false;
    static inline bool TurnToBattle2 = false;
    static inline bool GachaGuide = false;
    static inline bool StarGuide = false;
    static inline bool WFGuide = false;
    static inline bool JJCGuide = false;
    static inline bool SLDGuide = false;
    static inline bool SLDGuide2 = false;
    static inline bool mShopGuide = false;
    static inline bool mLineupGuide = false;
    static inline bool mLineupGuideSoldier = false;
    static inline bool mForgingGuide = false;
    static inline bool mBossGuide = false;
    static inline bool mAuctionHousesGuide = false;
    static inline bool mShowAnimation = false;
    static inline int32_t mBossLevel = 0;
    static inline bool mJJCToJZ = false;
    static inline const SoldierConfig* mGetNewSoldierConfig = nullptr;  // to be announced
    static inline const SessionState Session{mNeedOpenUI, mRoomInfo, mChatListId, mGetNewSoldierConfig,
                                             mOpenPanelAfterBattle};

    static void ClearData();  // after a battle
    static void OnInit();     // with the log-in screen
};

// The event "ON_HERO_LEVELUP_InThread".
class HeroLevelUpData : public NiceData {
public:
    int32_t level = 0;
};

}  // namespace VK_Base
