// The steps of a battle's set-up and end that belong to its state.
#include <ranges>

#include "game/DuveDez/Config/Maps/BossChallengeConfig.h"
#include "game/DuveDez/Config/Maps/MapConfig.h"
#include "game/DuveDez/Config/Units/SoldierConfig.h"
#include "game/DuveDez/Varnok/Presentation/SpineInBattleManager.h"
#include "game/DuveDez/Varnok/Scenes/BattleSteps.h"
#include "game/DuveDez/Varnok/Units/PlayerSelfDatabase.h"
#include "game/DuveDez/VK_Base/BattleItems.h"
#include "game/DuveDez/VK_Base/Data/AccountInfo.h"
#include "game/DuveDez/VK_Base/InGamingData.h"
#include "game/DuveDez/VK_Base/StatisticalData.h"

namespace VK_Base {
namespace {

using D = InGamingData;
using Varnok::BattleSteps, Varnok::PlayerSelfDatabase;

// Only a mini game sets the map type here; for other maps, or an id without a row, it stays as it
// was set before.
void FindMapConfig() {
    D::mapConfig = MapConfig::Get(D::currentMapId);
    if (D::mapConfig && D::mapConfig->battleType == EMapBattleType::eMiniGame) D::mMapType = MapType::MiniBattle;
    D::mCurrentBGMusic = 0;
}

// A chosen boss challenge survives only when it belongs to the current map, so currentMapId must
// be set before this step. The totals and counts start from zero either way.
void ResetBossChallenge() {
    if (D::mBossChallengeConfig && D::mBossChallengeConfig->mapid != D::currentMapId) D::mBossChallengeConfig = nullptr;
    D::mTotalLimitlessBossDamge = D::mTotalLimitlessBossDieCount = 0;
    D::mTotalSoldierCountByRank.clear();
    D::mTotalSoldierCountByOccupation.clear();
}

// Boss buffers are applied on boss maps and in three other modes; elsewhere this step does
// nothing.
void ReadyBossBuffers() {
    if (D::IsBossMap() || D::InVarnok() || D::InArenaGame() || D::InTrialGame()) D::ApplyBossBuffers();
}

// Keeps the soldiers of the table for which the account has a detail. The details must therefore
// be up to date, with a borrowed soldier already among them if it is to be found.
void FindMapSoldiers() {
    const Data::AccountInfo& account = Data::AccountInfo::GetInstance();
    D::currenMapSoldiers = DataConfig::Get<SoldierDataConfig>().All(
        [&account](const SoldierConfig& soldier) { return account.FindSoldierDetail(soldier.id) != nullptr; });
}

// What the tables ask about the battle.
[[maybe_unused]] const bool s_told = [] {
    // These are functions, not values, so each answer is read when a table asks and follows
    // changes during the battle. The assignments run during static set-up, and the bool exists
    // only to make that happen.
    ThePlayer.HeroId = [] { return PlayerSelfDatabase::heroID; };
    ThePlayer.FieldedSoldiers = [] {
        // The keys of the map are the ids of the soldiers; they are copied into a vector, so the
        // answer doesn't change when the map does.
        const auto ids = std::views::keys(PlayerSelfDatabase::soldiers);
        return std::vector<int32_t>(ids.begin(), ids.end());
    };
    ThePlayer.BorrowedSoldier = [] { return D::mHelperSoldierID; };
    return true;
}();

// The two steps written as lambdas put off their work: currentMapId is read when the step runs,
// not when it is registered here. The steps that are named by address need no argument.
[[maybe_unused]] const bool s_brought[] = {
    BattleSteps::Bring("InGamingData.FindMapConfig", &FindMapConfig),
    BattleSteps::Bring("InGamingData.InitLuckAttributeData", &D::InitLuckAttributeData),
    BattleSteps::Bring("InGamingData.ResetBossChallenge", &ResetBossChallenge),
    BattleSteps::Bring("InGamingData.ReadyBossBuffers", &ReadyBossBuffers),
    BattleSteps::Bring("InGamingData.FindMapSoldiers", &FindMapSoldiers),
    BattleSteps::Bring("InGamingData.TotalLockLevelTask", [] { D::TotalLockLevelTask(D::currentMapId); }),
    BattleSteps::Bring("InGamingData.ClearStatistics", &D::ClearStatistics),
    BattleSteps::Bring("InGamingData.ForgetAffectDamage", [] { D::IsNeedAffectDamage = false; }),
    BattleSteps::Bring("StatisticalData.ClearStatistics", &Data::StatisticalData::ClearStatistics),
    BattleSteps::Bring("BattleItemData.ClearData", &BattleItemData::ClearData),
    BattleSteps::Bring("SpineInBattleManager.Clear", &SpineInBattleManager::Clear),
    BattleSteps::Bring("VKEffectManager.ClearAllTexture", &Data::VKEffectManager::ClearAllTexture),
};

}  // namespace
}  // namespace VK_Base
