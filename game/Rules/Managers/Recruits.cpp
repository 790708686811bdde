/*
 * Brings extra soldiers into the battle and keeps PlayerSelfDatabase::soldiers in step with them.
 * Request goes through the queue of SoldierManager, Create spawns at once, and both end in Book.
 * Invite wraps Create and marks a kind it has brought in itself with isOnly false, which is what
 * later allows Dismiss to strike that kind off and take its summon skills away.
 */
#include "game/Rules/Managers/Recruits.h"

#include "game/Account/Tools/AttributeTools.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/StatisticalData.h"
#include "game/Battle/SummonManager.h"
#include "game/Rules/Managers/SoldierManager.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace Varnok {

using VK_Base::InGamingData;

void Recruits::Request(int32_t soldierID, int32_t count) {
    SoldierManager::AddSoldier({soldierID, count, 0});  // and it says what it refuses
    // The same bounds as in BornElement::IsValid, so what the queue refuses isn't booked.
    if (soldierID >= 1 && count >= 1) Book(soldierID, count);
}

std::vector<Engine::Entity> Recruits::Create(int32_t soldierID, int32_t count) {
    if (soldierID < 1 || count < 1) return {};
    const auto soldiers = VK_Base::SummonManager::CreateSoldier(
        {soldierID, count, false, PlayerSelfDatabase::Position()}, "", false, false);
    VK_Base::Data::StatisticalData::AddArriveTimeStatistics(soldierID);
    // Tick does this for queued soldiers; those made here skip the queue and must be counted here.
    SoldierManager::GetGroup(soldierID).CountIncrease(count);
    Book(soldierID, count);
    return soldiers.value_or(std::vector<Engine::Entity>());
}

void Recruits::Book(int32_t soldierID, int32_t count) {
    auto& known = PlayerSelfDatabase::soldiers[soldierID];
    // The lookup has just inserted a null pointer for a new kind.
    if (!known) {
        const auto detail = VK_UI::VKTools::GetSoldierAttributeDetail(soldierID);
        known = std::make_shared<VK_Base::SoldierInGameData>();
        known->isOnly = true;
        known->enhancementMaxTime = detail ? detail->realEnhancementMaxTime() : 0;
    }
    known->num += count;
}

std::vector<Engine::Entity> Recruits::Invite(int32_t soldierID, int32_t count) {
    // Must be asked before Create, which books the kind.
    const bool isNew = !PlayerSelfDatabase::soldiers.contains(soldierID);
    const auto guests = Create(soldierID, count);
    if (const auto known = PlayerSelfDatabase::soldiers.find(soldierID);
        isNew && known != PlayerSelfDatabase::soldiers.end())
        known->second->isOnly = false;
    return guests;
}

void Recruits::Dismiss(int32_t soldierID, const std::vector<Engine::Entity>& guests) {
    int32_t count = 0;
    for (const Engine::Entity guest : guests) {
        int32_t id = -1;
        if (!EntityCommonManager::QueryUniqueID(guest, id)) continue;
        int32_t& born = SoldierManager::GetGroup(soldierID).Count;
        born = std::max(born - 1, 0);
        SoldierManager::DestroySoldier(soldierID, {id, guest}, false);
        ++count;
    }
    const auto known = PlayerSelfDatabase::soldiers.find(soldierID);
    if (known == PlayerSelfDatabase::soldiers.end()) return;
    known->second->num -= count;
    // Three guests of a new kind leave 0 and the kind goes; three guests beside two soldiers of a
    // known kind leave 2 and it stays.
    if (known->second->isOnly || known->second->num > 0) return;
    PlayerSelfDatabase::soldiers.erase(known);
    PassSkillsOn(soldierID);
}

void Recruits::PassSkillsOn(int32_t soldierID) {
    std::erase_if(InGamingData::currentSoldierSkills, [soldierID](const auto& known) {
        if (!known.isSummonSkill || known.soldier->id != soldierID) return false;
        for (const Engine::Entity owner : known.owners) known.skill->RemoveSkill(owner);
        // One matching id is enough to drop the whole chain.
        std::erase_if(InGamingData::msAllLevelUpSkillList,
                      [&](const auto& chain) { return std::ranges::count(chain, known.skill->id) > 0; });
        return true;
    });
}

}  // namespace Varnok
