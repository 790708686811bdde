#pragma once

#include <array>
#include <string>

#include "engine/Core/Math.h"
#include "engine/Core/OrderedMap.h"
#include "engine/Ecs/Entity.h"
#include "game/BaseHot/Timers/Timer.h"
#include "game/DuveDez/Config/PlayerFacts.h"
#include "game/DuveDez/Msg/ServerInfoProto.h"
#include "game/DuveDez/VK_Base/BattleBuffers.h"
#include "game/DuveDez/VK_Base/BattleRates.h"
#include "game/DuveDez/VK_Base/HiddenLevelTasks.h"
#include "game/DuveDez/VK_Battle/Records/GrowthComponents.h"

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
    bool isOnly = false;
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

// What is known of the battle under way, and of the one to come. Whoever knows better writes the fields; the end of a
// battle takes those back that are its own. Main thread only.
class InGamingData : public HiddenLevelTasks, public BattleBuffers {
    template <class T>
    using List = std::vector<T>;
    template <class K, class V>
    using Table = Engine::OrderedMap<K, V>;

public:
    // --- Who plays, and on which server
    static inline std::string userName;
    static inline uint32_t sID = 0;
    static inline std::shared_ptr<Msg::ServerInfoProto> server;

    // --- Where
    static inline int32_t currentMapId = 0;
    static inline const MapConfig*& mapConfig = ThePlayer.Map;  // set while a battle runs
    static inline MapType& mMapType = ThePlayer.BattleMap;
    static inline EBattleState msBattleState = EBattleState::eReady;
    static inline ArenaStarBattleData mArenaStarBattleData;
    static inline bool mbBatting = false;           // the battle scene is open
    static inline bool openWhenChageState = false;  // back in the lobby, a waiting guide may open
    static inline const BossChallengeConfig* mBossChallengeConfig = nullptr;

    static bool InBattle() { return mapConfig != nullptr; }
    static bool InVarnok() { return mMapType == MapType::Varnok; }
    static bool InMiniGame() { return mMapType == MapType::MiniBattle; }
    static bool InArenaGame() { return mMapType == MapType::Arena; }
    static bool InTrialGame() { return mMapType == MapType::Trial; }
    static bool IsBossMap();

    // The boss of the challenge that the player has chosen, and the one of its highest level, who can't be beaten.
    static bool IsBossBattleBoss(int32_t id);
    static bool IsBossBattleBoss(Engine::Entity entity);
    static bool IsLimitlessBoss(int32_t bossID);
    static bool IsLimitlessBoss(Engine::Entity entity);

    // --- Monsters
    static inline int32_t& mMonsterAddLevel = ThePlayer.MonsterAddLevel;  // in a wave of the battle royale
    static inline int32_t msBodyScaleRate = 0;                            // percent more
    static inline Engine::Colour msMonsterColor{1, 1, 1, 1};
    static inline float MonsterBornSpeed = 1;
    static inline Table<std::string, bool> msMonsterTextureList;  // in use?
    static inline bool mbMonsterCanDrop = true;
    static inline int32_t totalBossNum = 0;  // whose death ends the level
    static inline int32_t mTotalLimitlessBossDamge = 0, mTotalLimitlessBossDieCount = 0;
    // The flash of one that was hit, and the milliseconds after the last boss.
    static inline Engine::Vector4 monsterUnderAttackColor{0, 0, 0, 0};
    static inline float monsterUnderAttackColorTime = 0, monsterUnderAttackColorWaitTime = 0;
    static inline uint32_t gameEndAfterBossDead = 0;
    static void Load(const ItemDataInGameConfig& items);

    // --- How the player sees it
    static inline float& currentTimeScale = ThePlayer.BattleSpeed;  // that he has chosen
    static inline std::string msRecordGameSpeed;                    // the same, while a boss slows the game down
    static inline bool msHaveRechrgeCode = false;                   // he may choose the fastest
    static inline int32_t mCurrentBGMusic = 0;                      // to come back to
    static inline bool CloseDamageWord = false, CloseGameVibrate = false;
    static inline bool IsShowActiveUseTip = false, IsBossComing = false;
    static inline Table<int32_t, List<bool>> MainLevelBoxesRed;
    static void ChangeShowDamageWord(bool isShow);  // remembers it

    // --- Soldiers
    static inline Table<Rank, int32_t> mTotalSoldierCountByRank;
    static inline Table<Occupation, int32_t> mTotalSoldierCountByOccupation;
    static inline Table<int32_t, int32_t> msTotalSummonSoldier;  // clones don't count
    static inline int32_t mHelperSoldierID = 0;                  // lent by a friend
    static inline List<const SoldierConfig*> currenMapSoldiers, lineupSoldierConfigs;
    struct SoldierSkill {
        const SkillConfig* skill = nullptr;
        const SoldierConfig* soldier = nullptr;
        List<Engine::Entity> owners;
        bool isSummonSkill = false;
    };
    static inline List<SoldierSkill> currentSoldierSkills;
    // Each a skill and what it has become since.
    static inline List<List<int32_t>> msAllLevelUpSkillList;
    static inline bool changeFormationToFree = false;
    static inline int32_t rebornTimes = 0;
    static inline std::pair<int32_t, int32_t> resurrectionPointReturn, levelUpForceAddSoldier;
    static inline int32_t CreateSoldierPlusNextLevel = 0;
    static inline float ArrayingProbabilityIncreaseRateBySkill = 0;
    static inline Table<Occupation, int32_t> soldierUseSkillRestoreHpDict;
    static inline Table<int32_t, int32_t> SoldierEnhancementDict;
    static inline Table<int32_t, List<int32_t>> SoldierEnhancementRemove, SoldierEnhancementAdd;
    static inline List<VK_Battle::AttributesEnhancementBuffer> allPKEnhancementBuffers;

    // More weight in draws.
    static inline Table<Rank, int32_t> SummonRankRate, SummonRankRateDurable;
    static void SummonRankRateAdd(int32_t rank, int32_t rate) { SummonRankRate[Rank(rank)] += rate; }
    static void SummonRankRateDurableAdd(int32_t rank, int32_t rate) { SummonRankRateDurable[Rank(rank)] += rate; }
    static inline Table<Rank, SoldierSummonAttributeRate> soldierSummonAttributeRateDict;
    // Multiplies with what there is.
    static void ChangeSoldierSummonAttributeRateByRank(int32_t rank, const SoldierSummonAttributeRate& rate);

    static const SoldierConfig* FindSoldierConfig(Engine::Entity entity);  // null for what is no soldier
    // The kind with the most, or fewest, living soldiers, and their number; of equal ones the first.
    static std::pair<int32_t, int32_t> GetMaxSoldier();
    static std::pair<int32_t, int32_t> GetMinSoldier(const List<Rank>& excludeRank);

    // --- Skills, luck and drops
    static inline std::array<std::shared_ptr<Data::ExtraAttribute>, size_t(AffectAttributeTargetType::eMax)>
        msLuckAttributeList;
    static void InitLuckAttributeData() { msLuckAttributeList.fill(nullptr); }
    static inline List<const LuckConfig*> startLuckConfigs, eliteLuckConfigs;
    static inline int32_t luckRefreshTime = 0, LuckRefreshAddTime = 0;
    static inline bool StartTimeLuck = false;
    static inline float miracleMagicBaseRate = 0, miracleMagicUperRate = 0, miracleMagicRate = 0;
    static inline Table<int32_t, int32_t> mapWeightUpSoldier, mapWeightUpEnhancement, mapWeightUpSkill;
    static inline Table<SelectCardTag, float> weightUpCard;
    static inline List<int32_t> MapSkill;  // the parameters of the level's reward
    static inline bool canUseDouble = false;
    static inline Table<int32_t, List<InBattleEquipment>> equipDropMonster;
    static inline List<std::shared_ptr<const Data::EquipmentInfo>> Equipments;
    static inline Table<int32_t, Engine::Ref<AI::Timer>> sharedSkillCDDict, enemySharedSkillCDDict;
    static inline List<int32_t> skillChestAddedList;
    static inline Table<int32_t, Engine::Ref<Engine::Counted>> tiangonSkills;  // runtimes by skill
    static inline int32_t msTotalExp = 0;

    // In an arena or a trial a soldier doesn't get all of its skills. Some are kept for the start of the battle.
    static bool SkillIsBanInArena(Engine::Entity entity, const SkillConfig& skill, const SoldierConfig& soldierData);
    static inline List<ExecuteWhenStartSkill> executeWhenStartSkills;

    // The battle is over.
    static void ClearStatistics();
};

}  // namespace VK_Base
