/*
 * Brings bonuses from outside battles to the heroes and soldiers they are meant for, and works out
 * values that depend on such targets. A target is one number that can mean a single unit, an
 * occupation, a rank or a whole group; the two IsFor functions decide whether a unit falls under
 * it. ActiveAttributeDetail asks them for each bonus and adds the value to the unit's record for
 * the given source. CDTime later reads the summed rates of the unit's detail.
 */
#include "game/Account/Tools/AttributeTools.h"

#include "engine/Core/Numbers.h"
#include "engine/Core/Text.h"
#include "game/Framework/LOG.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Skills/SkillExtAttribute.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Records/BattleRecords.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

namespace VK_UI::VKTools {
namespace {

using namespace VK_Base;
using Data::OutsideEnhancementTye;
using Target = AffectAttributeTargetType;

// Occupation targets are the occupation's number plus 10, so occupation 2 belongs to target 12.
// The range is checked first, so that a number outside it can't match by chance.
bool IsForOccupation(int32_t target, Occupation occupation) {
    return target >= static_cast<int32_t>(Target::eAllQiShi) && target <= static_cast<int32_t>(Target::eAllFaShi)
           && target - 10 == static_cast<int32_t>(occupation);
}

}  // namespace

bool IsFor(int32_t target, const HeroAttributeDetail& hero) {
    return target == static_cast<int32_t>(Target::eAllHero)
           || target == static_cast<int32_t>(Target::eAllHeroAndAllSoldier) || IsForOccupation(target, hero.occupation)
           || (IsHeroId(target) && target == hero.id);
}

// Ids of single soldiers go through the same switch: they match none of the named targets and are
// compared in the default case.
bool IsFor(int32_t target, const SoldierAttributeDetail& soldier) {
    switch (static_cast<Target>(target)) {
        case Target::eSoldierXiYouR: return soldier.rank == Rank::Rare;
        case Target::eSoldierShiSiSR: return soldier.rank == Rank::Epic;
        case Target::eSoldierChuanQiSSR: return soldier.rank == Rank::Legend;
        case Target::eLimitSoldier: return soldier.rank == Rank::Limit;
        case Target::eSoldierAll:
        case Target::eAllHeroAndAllSoldier: return true;
        default: return IsForOccupation(target, soldier.occupation) || (IsSoldierId(target) && target == soldier.id);
    }
}

namespace {

// In the order of the sources. Line-up levels are for soldiers only.
constexpr std::shared_ptr<Data::ExtraAttribute> AttributeDetailClass::*Records[] = {
    &AttributeDetailClass::MainCityAttribute,  &AttributeDetailClass::TalentAttribute,
    &AttributeDetailClass::EquipmentAttribute, &AttributeDetailClass::RelicAttribute,
    &AttributeDetailClass::StarAttribute,      &AttributeDetailClass::PotentialAttribute,
    &AttributeDetailClass::LineupLvAttribute,
};

}  // namespace

// Each unit must already have the record of this source, as it is dereferenced unchecked. Nothing
// is cleared here: values come on top of what the records hold.
void ActiveAttributeDetail(std::span<const AttributeBonus> allAttribute,
                           const Data::AccountInfo::Heroes& accountHeroAttributeDetails,
                           const Data::AccountInfo::Soldiers& accountSoldierAttributeDetails,
                           OutsideEnhancementTye outsideEnhancementTye) {
    // A negative value becomes a huge one by this cast, so the single comparison below catches
    // both ends.
    const auto source = static_cast<size_t>(outsideEnhancementTye);
    if (source >= std::size(Records)) throw std::out_of_range("outsideEnhancementTye");
    for (const auto& [id, value, target] : allAttribute) {
        if (id == static_cast<int32_t>(EAttributeIDType::eRevivePoint) && value != 0)
            LOG::log("复活点修改 : " + Engine::ToText(value));
        // The loop is skipped where no hero could match: for line-up levels and for targets that
        // name one soldier. A line-up bonus for all heroes and soldiers therefore reaches the
        // soldiers alone.
        if (outsideEnhancementTye != OutsideEnhancementTye::Lv && !IsSoldierId(target)) {
            for (const auto& hero : accountHeroAttributeDetails) {
                if (IsFor(target, *hero)) Data::AddAttribute(*((*hero).*Records[source]), id, value);
            }
        }
        if (IsHeroId(target)) continue;
        for (const auto& soldier : accountSoldierAttributeDetails) {
            if (IsFor(target, *soldier)) Data::AddAttribute(*((*soldier).*Records[source]), id, value);
        }
    }
}

std::shared_ptr<SoldierAttributeDetail> GetSoldierAttributeDetail(int32_t soldierConfigID) {
    if (auto detail = Data::AccountInfo::GetInstance().FindSoldierDetail(soldierConfigID)) return detail;
    const auto* config = DataConfig::GetConfig<SoldierConfig>(soldierConfigID, true);
    return config ? config->GetSoldierAttributeDetail() : nullptr;
}

float CDTime(Engine::Entity entity, float cd) {
    // The battle's rate counts for whichever entity is asked about. The unit's own rate is added
    // only for the player's hero and for friendly units that the account knows.
    float rate = AI::SkillExtAttributeData::msFriendExtAttribute.mCDRate;
    VK_Battle::AttributeDataComponent unit;
    if (Varnok::EntityCommonManager::QueryComponent(entity, unit)) {
        const auto& account = Data::AccountInfo::GetInstance();
        if (entity == Varnok::PlayerSelfDatabase::entity) {
            if (const auto hero = account.FindHeroDetail(unit.id)) rate += hero->realSkillCDRate();
        } else if (Varnok::EntityCommonManager::HasTag<Varnok::FriendTag>(entity)
                   || Varnok::EntityCommonManager::HasTag<Varnok::FriendMonsterTag>(entity)) {
            if (const auto soldier = account.FindSoldierDetail(unit.id)) rate += soldier->realSkillCDRate();
        }
    }
    // The rate is in percent: with -20, a skill of 10 seconds takes 10 * 0.8 = 8; with 50 it takes
    // 15.
    return cd * (rate * 0.01f + 1);
}

float EquipmentAttributeTargetParam(int32_t target) {
    float weight = 1;
    if (IsHeroId(target)) weight = Engine::ParseOr0<float>(ParamConfig::Get(ParamId::ScoreForHeroes));
    if (IsSoldierId(target)) weight = Engine::ParseOr0<float>(ParamConfig::Get(ParamId::ScoreForSoldiers));
    // A pair for this very target overrides the weight of its kind. There is no break, so the last
    // matching pair wins. Pairs with fewer than two numbers are passed over.
    for (const std::string& pair : DataConfig::ParseStringList(ParamConfig::Get(ParamId::ScoreByUnit))) {
        const auto parts = DataConfig::ParseFloat(pair);
        if (parts.size() >= 2 && Engine::Truncate(parts[0]) == target) weight = parts[1];
    }
    return weight;
}

}  // namespace VK_UI::VKTools
