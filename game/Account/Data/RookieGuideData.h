#pragma once

#include <functional>
#include <string>

#include "engine/Core/Task.h"
#include "game/Account/Data/DueLesson.h"
#include "game/Framework/Data/Lifetime.h"
#include "game/Framework/Data/NiceData.h"

namespace Msg {
class ChickenRoomInfo;
}  // namespace Msg

class SoldierConfig;

namespace VK_Base {

// What tutorials have still to show, and where a screen leads next.
class RookieGuideData {
public:
    // Steps of a battle-royale room, as the server counts them.
    static constexpr int32_t ePickHero = 3, eLoad = 4;
    static constexpr int32_t eRoom = 1;  // before them: somebody waits there with the player

    // On the first visit to each screen.
    static inline DueLesson TurnToCityUIFormGuide{"City"};
    static inline DueLesson mLineupGuide{"LineUp"};
    static inline DueLesson EquipmentGuide{"Equipment"};
    static inline DueLesson GachaGuide{"Pool"};
    static inline DueLesson StarGuide{"Star"};
    static inline DueLesson mJoinGuide{"Join"};  // whoever waits at home takes a place in the line-up
    static inline DueLesson mForgingGuide{"Forge"};
    static inline DueLesson mShopGuide{"Shop"};
    static inline DueLesson WFGuide{"ResourceLevels"};
    static inline DueLesson mBossGuide{"Boss"};
    static inline DueLesson SLDGuide{"TrialIsland"};
    static inline DueLesson JJCGuide{"Arena"}, mArenaFightGuide{"ArenaFight"};  // the way there, and how to fight
    static inline DueLesson mVarnokGuide{"Royale"}, mVarnokMatchGuide{"RoyaleMatch"};
    static inline DueLesson mAuctionHousesGuide{"Auction"};

    static inline bool& isRuleShowed = PerBattle();
    static inline int32_t& LevelUpRookieGuideNum = PerBattle();
    static inline bool& isOpenLuckGuide = PerBattle();
    static inline bool& NeedMainCityLevelUpGuide = PerSession();
    static inline bool& talentLevelUpGuide = PerSession();
    static inline bool& HeroChangeGuide = PerSession();
    static inline std::string& LastOpenBeforeBattleUIType = PerSession();  // the form to open again after a battle
    // Or this one, with its data.
    static inline std::pair<std::string, std::string>& mOpenPanelAfterBattle = PerSession();
    static inline int32_t& mMainLevelID = PerSession();
    static inline int64_t& mTicketTime = PerSession();
    static inline int32_t& mNeedOpenUI = PerSession();  // the step of the room to go back to
    static inline Engine::Action<>& mGoToPanel = PerSession();
    static inline std::shared_ptr<Msg::ChickenRoomInfo>& mRoomInfo = PerSession();
    static inline bool& UseSoldier = PerSession();
    static inline int32_t& mChatListId = PerSession();
    static inline bool& TurnToBattle3 = PerSession();
    static inline bool& TurnToBattle2 = PerSession();
    static inline bool& mLineupGuideSoldier = PerSession();
    static inline bool& mShowAnimation = PerSession();
    static inline int32_t& mBossLevel = PerSession();
    static inline bool& mJJCToJZ = PerSession();
    static inline const SoldierConfig*& mGetNewSoldierConfig = PerSession();  // to be announced
};

// The event "ON_HERO_LEVELUP_InThread".
class HeroLevelUpData : public NiceData {
public:
    int32_t level = 0;
};

}  // namespace VK_Base
