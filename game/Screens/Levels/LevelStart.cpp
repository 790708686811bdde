/*
 * Gets the server's leave to enter a story or resource level and then goes into the battle.
 * EnterLevel and EnterCollectLevel share one flag, so while either waits for its reply, further
 * calls to both end at once. The level and its drops are taken from the reply and not from the
 * request. StartLevel also puts the player's bonuses into InGamingData before the battle opens.
 */
#include "game/Screens/Levels/LevelStart.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/AccountNews.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Battle/InGamingData.h"
#include "game/Screens/Battle/EnterBattle.h"
#include "game/Screens/Tools/StillScreen.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Messages/BarrierDropItem.h"
#include "game/Tables/Messages/C2SBarrierBattleStart.h"
#include "game/Tables/Messages/C2SResourceBarrierStart.h"

namespace VK_UI {

using VK_Base::Data::AccountInfo, VK_Base::InGamingData;

static bool s_isAsking = false;

void StartLevel(const Msg::S2CBarrierBattleStart& reply) {
    const auto id = static_cast<int32_t>(reply.ConfigId());
    const MapDesConfig* level = DataConfig::Get<MapDesDataConfig>().Find(id);
    if (!level) return;
    const int32_t bonuses = LevelBonuses(id);
    InGamingData::canUseDouble = bonuses >= 1;
    // The skills stand in the order of the bonuses: with 1 only rewardParam1 is added, with 2 both
    // are. LevelBonuses never gives more than 2, which keeps the index inside this array.
    const std::vector<int32_t>* skills[] = {&level->rewardParam1, &level->rewardParam2};
    for (int32_t i = 0; i < bonuses; ++i)
        InGamingData::MapSkill.insert(InGamingData::MapSkill.end(), skills[i]->begin(), skills[i]->end());
    AI::TriggerBus::PostTrigger(LevelsChanged);
    EnterBattle(*level, MapType::MainLevel, reply.DropItems());
}

int32_t LevelBonuses(int32_t level) {
    const auto* record = VK_Base::Data::FindId(AccountInfo::GetInstance().accountMapInfos, level);
    // A level without a record counts as never won, and an adoptNum of 5 still gives 2.
    return record ? std::clamp(record->adoptNum, 0, 2) : 0;
}

Engine::FreeTask<> EnterLevel(int32_t level, bool threefold, bool withLentSoldier) {
    if (std::exchange(s_isAsking, true)) co_return;
    // It lives until the coroutine ends, so it spans the wait and the start of the battle.
    const StillScreen still;
    Msg::C2SBarrierBattleStart request;
    request.SetIsUseThree(threefold);
    request.SetConfigId(static_cast<uint32_t>(level));
    request.SetIsUseBorrowSoldier(withLentSoldier);
    const auto reply = co_await Ask(request);
    // Cleared before the reply is looked at, so that a failed request doesn't block the next try.
    s_isAsking = false;
    if (!reply) co_return;
    VK_Base::RookieGuideData::UseSoldier = withLentSoldier;
    StartLevel(*reply);
}

Engine::FreeTask<> EnterCollectLevel(int32_t level, bool withLentSoldier) {
    if (std::exchange(s_isAsking, true)) co_return;
    const StillScreen still;
    Msg::C2SResourceBarrierStart request;
    request.SetConfigId(static_cast<uint32_t>(level));
    request.SetIsUseBorrowSoldier(withLentSoldier);
    const auto reply = co_await Ask(request);
    s_isAsking = false;
    // A failed request and an id without a row both end here as null, and no battle starts.
    const auto* map = reply ? MapCollectConfig::Get(static_cast<int32_t>(reply->ConfigId())) : nullptr;
    if (!map) co_return;
    VK_Base::RookieGuideData::UseSoldier = withLentSoldier;
    EnterBattle(*map, MapType::Collect, reply->DropItems());
}

}  // namespace VK_UI
