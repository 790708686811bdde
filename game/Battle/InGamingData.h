#pragma once

#include <array>
#include <string>

#include "engine/Core/Math.h"
#include "engine/Core/OrderedMap.h"
#include "engine/Ecs/Entity.h"
#include "game/Battle/BattleBuffers.h"
#include "game/Battle/BattleRates.h"
#include "game/Battle/HiddenLevelTasks.h"
#include "game/Framework/Data/Lifetime.h"
#include "game/Framework/Timers/Timer.h"
#include "game/Tables/Config/PlayerFacts.h"
#include "game/Tables/Messages/ServerInfoProto.h"
#include "game/World/Records/GrowthComponents.h"

class BossChallengeConfig;
class ItemDataInGameConfig;
class LuckConfig;
class MapConfig;
class SkillConfig;
class SoldierConfig;
namespace Msg {
class ArenaLineupInfo;
class AttributeInfo;
}  // namespace Msg
class BondArenaConfig;

ENGINE_ENUM(EBattleState, int32_t, eReady = 0, eStarted = 1, eWin = 2, eFail = 3)

namespace VK_Base {

using ::EBattleState;
namespace Data {
struct EquipmentInfo;
}

// A soldier's kind as the player has it in this battle.
struct SoldierInGameData {
    int32_t num = 0;
    int32_t awaken = 0;
    bool isOnly = false;  // his card has been taken, or something in its place: it doesn't come again
    int32_t enhancementTime = 0, enhancementMaxTime = 0;
};

// What the arena's screen knows of the opponent.
struct ArenaStarBattleData {
    template <class T>
    using List = std::vector<std::shared_ptr<T>>;
    List<Msg::ArenaLineupInfo> selfTeamInfo, arenaRobotLineupInfo;  // by bout
    int32_t enemyTitle = 0, enemyHead = 0, enemyFrame = 0;
    std::string enemyName;
    List<Msg::AttributeInfo> enemyAtts;
    int32_t selfRank = 0, enemyRank = 0;
    const BossBuffConfig* mMapBuff = nullptr;
    std::vector<const BondArenaConfig*> myAdd, enemyAdd;
    std::vector<const SkillConfig*> myHelp, enemyHelp;
};

struct InBattleEquipment {
    int32_t id = 0;
    int32_t onlyId = 0;  // the running number of the drop
};

// A skill that a unit of an arena or a trial uses when the battle starts, and not before.
struct ExecuteWhenStartSkill {
    Engine::Entity owner;
    const SkillConfig* skillConfig = nullptr;
};

// What is known of the battle under way, and of the one to come. Whoever knows better writes the fields;
// ClearStatistics takes back those that are the battle's own. What the screen that starts a battle has chosen stays for
// the next one. Main thread only.
class InGamingData : public HiddenLevelTasks, public BattleBuffers {
    template <class T>
    using List = std::vector<T>;
    template <class K, class V>
    using Table = Engine::OrderedMap<K, V>;

public:
    // --- Who plays, and on which server
    static inline std::string& userName = PerSession();
    static inline uint32_t& sID = PerSession();
    static inline std::shared_ptr<Msg::ServerInfoProto>& server = PerSession();

    // --- Where
    static inline int32_t& currentMapId = PerSession();
    static inline const MapConfig*& mapConfig = ThePlayer->Map;  // set while a battle runs
    static inline MapType& mMapType = ThePlayer->BattleMap;
    static inline EBattleState& msBattleState = PerBattle();
    static inline ArenaStarBattleData& mArenaStarBattleData = PerSession();
    static inline bool& mbBatting = PerSession();           // the battle scene is open
    static inline bool& openWhenChageState = PerSession();  // back in the lobby, a waiting guide may open
    static inline const BossChallengeConfig*& mBossChallengeConfig = PerSession();

    static bool IsDecided() { return msBattleState == EBattleState::eWin || msBattleState == EBattleState::eFail; }
    static bool InBattle() { return mapConfig != nullptr; }
    static bool InVarnok() { return mMapType == MapType::Varnok; }
    static bool InMiniGame() { return mMapType == MapType::MiniBattle; }
    static bool InArenaGame() { return mMapType == MapType::Arena; }
    static bool InTrialGame() { return mMapType == MapType::Trial; }
    static bool InDuel() { return InArenaGame() || InTrialGame(); }  // two armies fight by themselves
    static bool IsBossMap();

    // The boss of the challenge that the player has chosen, and the one of its highest level, who can't be beaten.
    static bool IsBossBattleBoss(int32_t id);
    static bool IsBossBattleBoss(Engine::Entity entity);
    static bool IsLimitlessBoss(int32_t bossID);
    static bool IsLimitlessBoss(Engine::Entity entity);

    // --- Monsters
    static inline int32_t& mMonsterAddLevel = ThePlayer->MonsterAddLevel;  // in a wave of the battle royale
    static inline int32_t& msBodyScaleRate = PerBattle();                  // percent more
    static inline Engine::Colour& msMonsterColor = PerBattle(Engine::Colour(1, 1, 1, 1));
    static inline float& MonsterBornSpeed = PerBattle(1);
    static inline Table<std::string, bool>& msMonsterTextureList = PerBattle();  // in use?
    static inline bool& mbMonsterCanDrop = PerBattle(true);
    static inline int32_t& totalBossNum = PerBattle();  // whose death ends the level
    static inline int64_t& mTotalLimitlessBossDamge = PerBattle();
    static inline int32_t& mTotalLimitlessBossDieCount = PerBattle();
    // The flash of one that was hit, and the milliseconds after the last boss.
    static inline Engine::Vector4 monsterUnderAttackColor{0, 0, 0, 0};
    static inline float monsterUnderAttackColorTime = 0, monsterUnderAttackColorWaitTime = 0;
    static inline uint32_t gameEndAfterBossDead = 0;
    static void Load(const ItemDataInGameConfig& items);

    // --- How the player sees it
    static inline float& currentTimeScale = ThePlayer->BattleSpeed;        // that he has chosen
    static inline std::string& msRecordGameSpeed = PerBattle();            // the same, while a boss slows the game down
    static inline bool& msHaveRechrgeCode = PerSession();                  // he may choose the fastest
    static inline int32_t& mCurrentBGMusic = PerBattle();                  // to come back to
    static inline bool CloseDamageWord = false, CloseGameVibrate = false;  // his settings
    static inline bool& IsShowActiveUseTip = PerBattle();
    static inline bool& IsBossComing = PerBattle();
    static inline Table<int32_t, List<bool>>& MainLevelBoxesRed = PerSession();
    static void ChangeShowDamageWord(bool isShow);  // remembers it

    // --- Soldiers
    static inline Table<Rank, int32_t>& mTotalSoldierCountByRank = PerBattle();
    static inline Table<Occupation, int32_t>& mTotalSoldierCountByOccupation = PerBattle();
    static inline Table<int32_t, int32_t>& msTotalSummonSoldier = PerBattle();  // clones don't count
    static inline int32_t& mHelperSoldierID = PerBattle();                      // lent by a friend
    static inline List<const SoldierConfig*>& currenMapSoldiers = PerBattle();
    static inline List<const SoldierConfig*>& lineupSoldierConfigs = PerBattle();
    struct SoldierSkill {
        const SkillConfig* skill = nullptr;
        const SoldierConfig* soldier = nullptr;
        List<Engine::Entity> owners;
        bool isSummonSkill = false;
    };
    static inline List<SoldierSkill>& currentSoldierSkills = PerBattle();
    // Each a skill and what it has become since.
    static inline List<List<int32_t>>& msAllLevelUpSkillList = PerBattle();
    static inline bool& changeFormationToFree = PerBattle();
    static inline int32_t& rebornTimes = PerBattle();
    static inline std::pair<int32_t, int32_t>& resurrectionPointReturn = PerBattle();
    static inline std::pair<int32_t, int32_t>& levelUpForceAddSoldier = PerBattle();
    static inline int32_t& CreateSoldierPlusNextLevel = PerBattle();
    static inline float& ArrayingProbabilityIncreaseRateBySkill = PerBattle();
    static inline Table<Occupation, int32_t>& soldierUseSkillRestoreHpDict = PerBattle();
    static inline Table<int32_t, int32_t>& SoldierEnhancementDict = PerBattle();
    static inline Table<int32_t, List<int32_t>>& SoldierEnhancementRemove = PerBattle();
    static inline Table<int32_t, List<int32_t>>& SoldierEnhancementAdd = PerBattle();
    static inline List<VK_Battle::AttributesEnhancementBuffer>& allPKEnhancementBuffers = PerBattle();

    // More weight in draws.
    static inline Table<Rank, int32_t>& SummonRankRate = PerBattle();
    static inline Table<Rank, int32_t>& SummonRankRateDurable = PerBattle();
    static void SummonRankRateAdd(int32_t rank, int32_t rate) { SummonRankRate[Rank(rank)] += rate; }
    static void SummonRankRateDurableAdd(int32_t rank, int32_t rate) { SummonRankRateDurable[Rank(rank)] += rate; }
    static inline Table<Rank, SoldierSummonAttributeRate>& soldierSummonAttributeRateDict = PerBattle();
    // Multiplies with what there is.
    static void ChangeSoldierSummonAttributeRateByRank(int32_t rank, const SoldierSummonAttributeRate& rate);

    static const SoldierConfig* FindSoldierConfig(Engine::Entity entity);  // null for what is no soldier
    // The kind with the most, or fewest, living soldiers, and their number; of equal ones the first.
    static std::pair<int32_t, int32_t> GetMaxSoldier();
    static std::pair<int32_t, int32_t> GetMinSoldier(const List<Rank>& excludeRank);

    // --- Skills, luck and drops
    using LuckAttributes = std::array<std::shared_ptr<Data::ExtraAttribute>, size_t(AffectAttributeTargetType::eMax)>;
    static inline LuckAttributes& msLuckAttributeList = PerBattle();
    static inline List<const LuckConfig*>& startLuckConfigs = PerBattle();
    static inline List<const LuckConfig*>& eliteLuckConfigs = PerBattle();
    static inline int32_t& luckRefreshTime = PerBattle();
    static inline int32_t& LuckRefreshAddTime = PerBattle();
    static inline bool& StartTimeLuck = PerBattle();
    static inline float& miracleMagicBaseRate = PerBattle();
    static inline float& miracleMagicUperRate = PerBattle();
    static inline float& miracleMagicRate = PerBattle();
    static inline Table<int32_t, int32_t>& mapWeightUpSoldier = PerSession();
    static inline Table<int32_t, int32_t>& mapWeightUpEnhancement = PerSession();
    static inline Table<int32_t, int32_t>& mapWeightUpSkill = PerSession();
    static inline Table<SelectCardTag, float>& weightUpCard = PerSession();
    static inline List<int32_t>& MapSkill = PerBattle();  // the parameters of the level's reward
    static inline bool& canUseDouble = PerSession();
    static inline Table<int32_t, List<InBattleEquipment>>& equipDropMonster = PerBattle();
    static inline List<std::shared_ptr<const Data::EquipmentInfo>>& Equipments = PerBattle();
    static inline Table<int32_t, Engine::Ref<AI::Timer>>& sharedSkillCDDict = PerBattle();
    static inline Table<int32_t, Engine::Ref<AI::Timer>>& enemySharedSkillCDDict = PerBattle();
    static inline List<int32_t>& skillChestAddedList = PerBattle();
    static inline Table<int32_t, Engine::Ref<Engine::Counted>>& tiangonSkills = PerBattle();  // runtimes by skill
    static inline int32_t& msTotalExp = PerBattle();

    // In an arena or a trial a soldier doesn't get all of its skills. Some are kept for the start of the battle.
    static bool SkillIsBanInArena(Engine::Entity entity, const SkillConfig& skill, const SoldierConfig& soldierData);
    static inline List<ExecuteWhenStartSkill>& executeWhenStartSkills = PerBattle();

    // The battle is over, or a bout of an arena. Everything that lives as long as a battle starts anew, wherever it
    // stands: statistics, items, and what the hero has gained.
    static void ClearStatistics();
};

}  // namespace VK_Base
