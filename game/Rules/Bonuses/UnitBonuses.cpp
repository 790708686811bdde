/*
 * Spreads attribute bonuses over the account's records and the units on the field. Apply sorts a
 * list by target: a small number is a group and gets a slot, while a hero's or soldier's id goes
 * to that one kind. Both ways end in ApplyCurrentAttribute, which adds to what a unit already has,
 * so the caller must take a bonus back with the same values negated. Monsters of the normal totals
 * work differently: ModifyMonsterAttribute changes a running total, and
 * ApplyAllMonstersCurrentAttribute writes a total over the values they were born with.
 */
#include "game/Rules/Bonuses/UnitBonuses.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Data/MonsterDataComponent.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Battle/BattleRates.h"
#include "game/Battle/InGamingData.h"
#include "game/Framework/LOG.h"
#include "game/Rules/Bonuses/Bonus.h"
#include "game/Rules/Hits/SkillUtils.h"
#include "game/Rules/Managers/ManagerParts.h"
#include "game/Rules/Support/UnitSkills.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Skills/Definitions/EffectBufferSkills.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

namespace VK_UI::VKTools {
namespace {

using namespace Varnok;
using Engine::Entity, Engine::Format, Engine::Query;
using VK_Base::AttributeDetailClass, VK_Base::BattleBuffers, VK_Base::InGamingData, VK_Base::Occupation;
using VK_Base::Data::AccountInfo, VK_Base::Data::MonsterExtraAttribute;
using VK_Battle::AttributeDataComponent, VK_Battle::OriginalAttributeDataComponent;
using Manager = EntityCommonManager;
using Target = VK_Base::AffectAttributeTargetType;

int32_t Whole(float value) {
    return Engine::Truncate<int32_t>(value);
}

// --- Who is there

template <class... Tags>
const Query& Units() {
    // Each set of tags has its own static query, built at the first call and reused afterwards.
    // Units about to be removed and ghosts are left out of all of them.
    static const Query units =
        Engine::All<AttributeDataComponent, HealthComponent, Tags...>().template None<RemoveTag, GhostTag>();
    return units;
}
// The list first: what a bonus does may change the world.
template <class Who>
void ForUnits(const Query& units, const Bonus& bonus, Who&& who) {
    auto& world = EntityWorldManager::World();
    for (const Entity unit : world.Entities(units))
        if (who(world.Get<AttributeDataComponent>(unit).id)) ApplyCurrentAttribute(unit, bonus);
}
bool Everybody(int32_t) {
    return true;
}

Occupation ProfessionOf(int32_t id) {
    // An id without a soldier row yields Null, so the caller's comparison has to fail for it by
    // itself.
    if (const SoldierConfig* soldier = SoldierConfig::Get(id)) return soldier->profession;
    return Occupation::Null;
}

// Those on the field who belong to a target.
void ApplyToTarget(Target target, const Bonus& bonus) {
    const auto heroes = [&] { ForUnits(Units<PlayerTag>(), bonus, Everybody); };
    const auto soldiers = [&](auto who) { ForUnits(Units<SoldierTag>(), bonus, who); };
    // An id without a soldier row belongs to no rank and is passed over.
    const auto ofRank = [&](Rank rank) {
        soldiers([=](int32_t id) {
            const SoldierConfig* soldier = SoldierConfig::Get(id);
            return soldier && soldier->rank == rank;
        });
    };
    switch (target) {
        case Target::eAllHero: return heroes();
        case Target::eSoldierXiYouR: return ofRank(Rank::Rare);
        case Target::eSoldierShiSiSR: return ofRank(Rank::Epic);
        case Target::eSoldierChuanQiSSR: return ofRank(Rank::Legend);
        case Target::eSoldierAll: return soldiers(Everybody);
        case Target::eAllHeroAndAllSoldier: heroes(); return soldiers(Everybody);
        default: break;
    }
    // Targets of occupations are the occupation's number plus 10, so target 13 is tested as
    // occupation 3. What falls outside Knight to Magician reaches nobody.
    const auto profession = static_cast<Occupation>(static_cast<int32_t>(target) - 10);
    if (profession >= Occupation::Knight && profession <= Occupation::Magician)
        soldiers([=](int32_t id) { return ProfessionOf(id) == profession; });
}

// --- What a text says

void Append(Bonus& record, const AttributeBonus& bonus) {
    // The value goes in twice, as a whole number and as it is, so that a record can take whichever
    // form suits the attribute.
    BattleBuffers::InitAppendToExtraAttribute(record, {{bonus.Id, Whole(bonus.Value), bonus.Value}});
}

template <class Details>
void ApplyToOne(const Details& details, const Query& units, const AttributeBonus& bonus) {
    // A hero or soldier that the account doesn't have ends it here, and units of that id on the
    // field get nothing either.
    const auto found = std::ranges::find_if(details, [&](const auto& one) { return one->id == bonus.Target; });
    if (found == details.end()) return;
    const auto record = std::make_shared<Bonus>();
    Append(*record, bonus);
    (*found)->OnInitBossMap(record);
    // Every unit made from this id gets the bonus, not just the first one found.
    ForUnits(units, *record, [&](int32_t id) { return id == bonus.Target; });
}

void Apply(const std::vector<AttributeBonus>& attributes, bool isInvert, bool isLuck) {
    const AccountInfo& account = AccountInfo::GetInstance();
    // Holds the sums of this call alone, while msLuckAttributeList goes on growing from call to
    // call. Units on the field must get only the new part, or earlier bonuses would count again.
    BattleBuffers::Records slots;
    for (AttributeBonus bonus : attributes) {
        // The loop works on a copy, so the caller's list keeps its signs and can be used again to
        // take the bonus back.
        if (isInvert) bonus.Value = -bonus.Value;
        // This check also guards the index into both lists below; ids of heroes and soldiers are
        // tried only after it.
        if (bonus.Target >= 0 && bonus.Target < static_cast<int32_t>(Target::eMax)) {
            const auto slot = static_cast<size_t>(bonus.Target);
            for (auto* record : {&InGamingData::msLuckAttributeList[slot], &slots[slot]}) {
                // A slot stays null until a bonus needs it. Further bonuses for the same target
                // are gathered in the same record and reach the units in one go.
                if (!*record) *record = std::make_shared<Bonus>();
                Append(**record, bonus);
            }
        } else if (VK_Base::IsHeroId(bonus.Target)) {
            ApplyToOne(account.accountHeroAttributeDetails, Units<PlayerTag>(), bonus);
        } else if (VK_Base::IsSoldierId(bonus.Target)) {
            ApplyToOne(account.accountSoldierAttributeDetails, Units<SoldierTag>(), bonus);
        } else {
            LOG::logError(Format("目标配置错误: {0} : {1}", bonus.Target, bonus.Id));
        }
    }
    // The account's heroes and soldiers get the slots as well, whether or not a unit of theirs is
    // on the field now.
    for (const auto& hero : account.accountHeroAttributeDetails) BattleBuffers::AppendHeroBossBuffer(*hero, slots);
    for (const auto& soldier : account.accountSoldierAttributeDetails)
        BattleBuffers::AppendSoldierBossBuffer(*soldier, slots);
    for (size_t slot = 0; slot < slots.size(); ++slot) {
        if (!slots[slot]) continue;
        ApplyToTarget(static_cast<Target>(slot), *slots[slot]);
        AttributeDataComponent hero;
        // ApplyToTarget gives the slots of occupations to soldiers only. For a luck card the
        // player's hero is added here: with profession 2 he takes part in slot 12. Slots below 11
        // are no occupations and are finished already.
        if (!isLuck || slot < 11 || !Manager::QueryComponent(PlayerSelfDatabase::entity, hero)) continue;
        const HeroConfig* row = HeroConfig::Get(hero.id);
        if (row && static_cast<size_t>(row->profession) + 10 == slot)
            ApplyCurrentAttribute(PlayerSelfDatabase::entity, *slots[slot]);
    }
}

// What it would have without bonuses of this battle.
int32_t InitialHp(Entity unit, int32_t id) {
    // Without account details the answer is 0, and a bonus in percent then changes the current
    // life by nothing.
    if (const auto detail = VK_Battle::SkillUtils::AccountDetail(unit, id)) return detail->battleInitHp();
    return 0;
}

// They are as large as their owner's effects, so they have to be made anew.
void RenewBlades(Entity unit) {
    using VK_Battle::UnitSkills;
    // Only skills that are blade arrays are taken off and put on again; the unit's other skills go
    // on undisturbed.
    for (const SkillConfig* skill : UnitSkills::Of(unit)) {
        if (!dynamic_cast<const BladeArraySkill*>(skill)) continue;
        UnitSkills::Remove(unit, *skill);
        UnitSkills::Add(unit, *skill, false, false);
    }
}

// A life that grows comes full, one that shrinks takes its part along.
void ChangeHp(Entity unit, float value) {
    // The sign picks the record, and both carry a positive amount: 40 restores 40, while -40
    // becomes a reduction of 40.
    if (value >= 0)
        Manager::AddBufferElement(unit, VK_Battle::HPRestoredBuffer{Whole(value), true, {}});
    else
        Manager::AddBufferElement(unit, VK_Battle::HPReductionBuffer{.value = Whole(-value), .ignore = true});
}

}  // namespace

void ApplyAttributeConfig(const Texts& attributes, bool isInvert) {
    std::vector<AttributeBonus> bonuses;
    for (const std::string& text : attributes) {
        AttributeBonus bonus;
        // A text that can't be read is logged and left out; the others in the list still count.
        if (FromText(text, bonus))
            bonuses.push_back(bonus);
        else
            LOG::logError("属性影响 配置错误 : " + text);
    }
    if (!bonuses.empty()) Apply(bonuses, isInvert, false);
}
void ApplyLuckConfigAttributeConfig(const std::vector<AttributeBonus>& attributes, bool isInvert) {
    Apply(attributes, isInvert, true);
}

void ApplyCurrentAttribute(Entity unit, const Bonus& bonus) {
    AttributeDataComponent attributes;
    HealthComponent health;
    // A unit that lacks either component is skipped as a whole, before anything has been changed.
    if (!Manager::QueryComponent(unit, attributes, health)) return;
    // Attack and life come as fractions and are kept in hundredths: a percentAtk of 0.2 adds 20.
    // The other rates are added as they come.
    VK_Battle::AddBonus(attributes, std::array{bonus.percentAtk * 100, bonus.criticalRate, bonus.damageRate,
                                               bonus.critDamage, bonus.defentrate, bonus.resistCrit});
    attributes.ballistiSckillsScale += bonus.ballistiSckillsScale;
    health.FixMaxHp(bonus.percentHp * 100);
    health.heal += bonus.percentHpRestoreBuffer;
    // Both components are written back before the blades are renewed, since new blades have to
    // find the new scale on their owner.
    Manager::SetComponentImmediate(unit, health);
    Manager::SetComponentImmediate(unit, attributes);
    // The threshold keeps a rest of float arithmetic from rebuilding the blades for nothing.
    if (std::abs(bonus.ballistiSckillsScale) > 0.001f) RenewBlades(unit);

    // Revive points count for the player's hero alone, the distance of following for everybody
    // else.
    if (unit == PlayerSelfDatabase::entity) {
        if (bonus.addRevivePoint != 0)
            EventDispatcher::TriggerEvent(Events::SoldierEvent::AddRevivePoint, bonus.addRevivePoint);
    } else if (bonus.addFollowDistance != 0) {
        ManagerParts::AddFollowDistance(unit, bonus.addFollowDistance);
    }
    // The share is taken from the life without this battle's bonuses, not from the present limit.
    // With 500 at the start, 0.2 restores 100 and -0.2 takes 100, whatever came in between.
    if (bonus.percentHp != 0) ChangeHp(unit, bonus.percentHp * static_cast<float>(InitialHp(unit, attributes.id)));

    SpeedComponent speed;
    if (bonus.moveSpeed != 0 && Manager::QueryComponent(unit, speed)) {
        // Added to the rate and not multiplied, so the negated bonus restores the old rate in
        // whatever order bonuses end.
        speed.accelRate += bonus.moveSpeed;
        Manager::SetComponentImmediate(unit, speed);
    }
    Engine::LocalTransform place;
    if (std::abs(bonus.percentBodyScale) > 0.001f && Manager::QueryComponent(unit, place)) {
        // The way back leads to the old size.
        const float part = bonus.percentBodyScale * 0.01f;
        // With 25 the scale grows by 1.25; with -25 it is multiplied by 1 / 1.25 = 0.8, and 1.25 *
        // 0.8 is 1 again. A plain 0.75 would leave the unit smaller than before.
        place.Scale *= part > 0 ? 1 + part : 1 / (1 - part);
        Manager::SetComponentImmediate(unit, place);
    }
}

void ApplyAllFriendsCurrentAttribute(const Bonus& bonus) {
    ForUnits(Units<FriendTag>(), bonus, Everybody);
}
void ApplyMonsterSoldiersCurrentAttribute(const Bonus& bonus) {
    // Either tag is enough to belong to this army.
    static const Query Army = Units<>().Any<MonsterTag, SoldierMonsterTag>();
    ForUnits(Army, bonus, Everybody);
}

void ApplySideAttribute(Entity ofSide, const Bonus& bonus) {
    if (Manager::HasTag<MonsterTag>(ofSide)) return ApplyMonsterSoldiersCurrentAttribute(bonus);
    // Of the whole bonus only attack and life are kept in the shared record. The rest reaches just
    // the friends who are on the field now.
    AttributeDetailClass::msBufferExtraAttribute->percentAtk += bonus.percentAtk;
    AttributeDetailClass::msBufferExtraAttribute->percentHp += bonus.percentHp;
    ApplyAllFriendsCurrentAttribute(bonus);
}

// --- Monsters

static void ApplyMonsterCurrentAttribute(Entity monster, const MonsterExtraAttribute& total) {
    OriginalAttributeDataComponent born;
    AttributeDataComponent attributes;
    HealthComponent health;
    if (!Manager::QueryComponent(monster, born, attributes, health)) return;
    // Values are set from those at birth and not added to the present ones, so total must hold
    // everything that counts. Calling this twice with the same total doesn't pile up attack or
    // rates.
    attributes.atkValue = born.atk + Whole(total.atk);
    attributes.atkFixValue = total.percentAtk;
    attributes.strikesFixValue = total.criticalRate;
    attributes.increasedDamageFixValue = total.damageRate;
    attributes.strikesDamageFixValue = total.critDamage;
    attributes.damageReductionFixValue = total.defentrate;
    attributes.strikesCounteractFixValue = total.resistCrit;
    // The total is in hundredths on top of 1: 50 gives a scale of 1.5.
    attributes.ballistiSckillsScale = 1 + total.ballistiSckillsScale * 0.01f;
    health.limitFixValue = total.percentHp;
    // The limit depends on the line before, so the order matters. Each call also fills the
    // monster's life up to the new limit.
    health.current = health.limit();
    health.heal = total.hpRecover;
    Manager::SetComponentImmediate(monster, health);
    Manager::SetComponentImmediate(monster, attributes);
    // Here hp is a percentage of the new limit: at a limit of 200, -25 leads to a reduction of 50.
    ChangeHp(monster, total.hp * 0.01f * static_cast<float>(health.limit()));
    SpeedComponent speed;
    // The total is a factor on the speed at birth: 3 with 1.5 gives 4.5. With zero or less the
    // base speed stays as it was.
    if (total.moveSpeed > 0 && Manager::QueryComponent(monster, speed)) {
        speed.baseMove = born.moveSpeed * total.moveSpeed;
        Manager::SetComponentImmediate(monster, speed);
    }
}

void ApplyAllMonstersCurrentAttribute(const MonsterExtraAttribute& total, MonsterType type) {
    // Monsters whose life has run out are left out, as filling up their life would otherwise touch
    // them too.
    static const Query Monsters = Engine::All<OriginalAttributeDataComponent, AttributeDataComponent, HealthComponent,
                                              VK_Base::Data::MonsterDataComponent, MonsterTag>()
                                      .None<RemoveTag, VK_Battle::HPZeroTag>();
    auto& world = EntityWorldManager::World();
    for (const Entity monster : world.Entities(Monsters))
        if (world.Get<VK_Base::Data::MonsterDataComponent>(monster).monsterType == type)
            ApplyMonsterCurrentAttribute(monster, total);
}

void ModifyMonsterAttribute(EAttributeIDType type, float amount) {
    // Changes the total only. Monsters on the field notice nothing until the total is handed to
    // ApplyAllMonstersCurrentAttribute.
    MonsterExtraAttribute& total = *VK_Base::MonsterAttribute::msNormalBufferAttribute;
    switch (type) {
        case EAttributeIDType::eAttack: total.percentAtk += amount; return;
        case EAttributeIDType::eLife: total.percentHp += amount; return;
        case EAttributeIDType::eAddDamage: total.damageRate += amount; return;
        case EAttributeIDType::eSubtractionDamage: total.defentrate += amount; return;
        case EAttributeIDType::eBoJi: total.criticalRate += amount; return;
        case EAttributeIDType::eKangBo: total.resistCrit += amount; return;
        // Speed is kept as a factor, unlike the others: an amount of 20 adds 0.2.
        case EAttributeIDType::eSpeed: total.moveSpeed += amount * 0.01f; return;
        case EAttributeIDType::eBoJiDamage: total.critDamage += amount; return;
        case EAttributeIDType::eLifeRestore: total.hpRecover += amount; return;
        case EAttributeIDType::eBallistiSckillsScale: total.ballistiSckillsScale += amount; return;
        default: LOG::logError(Format("当前不支持的怪物属性 : {0}", type));
    }
}

}  // namespace VK_UI::VKTools
