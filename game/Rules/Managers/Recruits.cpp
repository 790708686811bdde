#include "game/Rules/Managers/Recruits.h"

#include "game/Account/Tools/AttributeTools.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/StatisticalData.h"
#include "game/Battle/SummonManager.h"
#include "game/Rules/Managers/SoldierManager.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace Varnok {

void Recruits::Request(int32_t soldierID, int32_t count) {
    SoldierManager::AddSoldier({soldierID, count, 0});  // and it says what it refuses
    if (soldierID >= 1 && count >= 1) Book(soldierID, count);
}

std::vector<Engine::Entity> Recruits::Create(int32_t soldierID, int32_t count) {
    if (soldierID < 1 || count < 1) return {};
    const auto soldiers = VK_Base::SummonManager::CreateSoldier(
        {soldierID, count, false, PlayerSelfDatabase::Position()}, "", false, false);
    VK_Base::Data::StatisticalData::AddArriveTimeStatistics(soldierID);
    SoldierManager::GetGroup(soldierID).CountIncrease(count);
    Book(soldierID, count);
    return soldiers.value_or(std::vector<Engine::Entity>());
}

void Recruits::Book(int32_t soldierID, int32_t count) {
    auto& known = PlayerSelfDatabase::soldiers[soldierID];
    if (!known) {
        const auto detail = VK_UI::VKTools::GetSoldierAttributeDetail(soldierID);
        known = std::make_shared<VK_Base::SoldierInGameData>();
        known->isOnly = true;
        known->enhancementMaxTime = detail ? detail->realEnhancementMaxTime() : 0;
    }
    known->num += count;
}

}  // namespace Varnok
