/*
 * Carries out a luck card. InvokeLuck does what cards have in common, then looks up the card's
 * type in a table and calls the rule found there; a card that waits for its soldier takes the same
 * path later, through its trigger. Rules act at once on the soldiers of the field, queue bonuses
 * on the hero for the systems to pick up, or leave triggers behind. Many also change the battle
 * and account records, so that soldiers who come later match those already there.
 */
#include "game/Rules/Bonuses/LuckCards.h"

#include <cmath>

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Tools/AttributeTools.h"
#include "game/Battle/BattleItems.h"
#include "game/Battle/BattleParts.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/StatisticalData.h"
#include "game/Battle/SummonManager.h"
#include "game/Framework/LOG.h"
#include "game/Framework/Triggers/BattleTriggers.h"
#include "game/Rules/Bonuses/Bonus.h"
#include "game/Rules/Bonuses/SideBonuses.h"
#include "game/Rules/Bonuses/UnitBonuses.h"
#include "game/Rules/Items/HeroLevels.h"
#include "game/Rules/Managers/Recruits.h"
#include "game/Rules/Managers/SoldierManager.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Skills/HitModifiers.h"
#include "game/Tables/Skills/LifeModifiers.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/Identity.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

namespace VK_UI::VKTools {
namespace {

using namespace Varnok;
using AI::BattleTriggers;
using Engine::Entity, Engine::Truncate;
using VK_Base::InGamingData, VK_Base::MonsterAttribute;
using VK_Base::Data::AccountInfo, VK_Base::Data::StatisticalData;
using VK_Battle::AttributeDataComponent, VK_Battle::AttributesEnhancementBuffer;
using Manager = EntityCommonManager;
using Card = LuckConfig;
using Ids = std::vector<int32_t>;

Entity Hero() {
    return PlayerSelfDatabase::entity;
}
bool Has(const Ids& ids, int32_t id) {
    return std::ranges::find(ids, id) != ids.end();
}
// The result is null for an unknown id, which is logged here, so callers only have to skip it.
const SkillConfig* SkillOf(int32_t id) {
    const SkillConfig* skill = SkillConfig::Get(id);
    if (!skill) LOG::logError(Engine::Format("技能:{0}不存在", id));
    return skill;
}

// --- Soldiers on the field

struct Soldier {
    Entity Unit;
    // The id from the config, shared by all soldiers of a kind; the entity tells them apart.
    int32_t Kind;
    ::Rank Rank;
};
// Returns a copied list, so callers may destroy soldiers or run skills while they walk it. The
// list isn't refreshed: who is destroyed on the way stays in it.
std::vector<Soldier> Soldiers() {
    static const Engine::Query living = Engine::All<SoldierTag, AttributeDataComponent>().None<RemoveTag>();
    std::vector<Soldier> soldiers;
    EntityWorldManager::World().Each(living, [&](Entity unit, const AttributeDataComponent& numbers) {
        soldiers.push_back({unit, numbers.id, numbers.rank});
    });
    return soldiers;
}
void Destroy(const Soldier& soldier) {
    UniqueIDComponent id;
    Manager::QueryComponent(soldier.Unit, id);
    SoldierManager::DestroySoldier(soldier.Kind, {id.identify, soldier.Unit}, true);
}

// All others go, and come back as soldiers of this kind.
void ChangeAllTo(int32_t kind, std::optional<Rank> spared) {
    // The kind comes from a search over the present soldiers; below 1 there is nothing to change
    // to, and nobody may be destroyed.
    if (kind < 1) return;
    int32_t count = 0;
    Ids gone;
    for (const Soldier& soldier : Soldiers()) {
        // An empty optional equals no rank, so with nullopt only the target kind itself is kept.
        if (soldier.Kind == kind || soldier.Rank == spared) continue;
        Destroy(soldier);
        ++count;
        if (!Has(gone, soldier.Kind)) gone.push_back(soldier.Kind);
    }
    // Groups and records go once per kind, after the last soldier is destroyed. With kinds 3, 3,
    // 4, 7, 7 and target 7, three soldiers go, gone holds 3 and 4, and three new ones of kind 7
    // are added.
    for (const int32_t id : gone) {
        SoldierManager::GetGroup(id).Clear();
        PlayerSelfDatabase::soldiers.erase(id);
    }
    if (count == 0) return;
    SoldierManager::AddSoldier({kind, count, 0});
    // Only a record that exists already is raised by the count; none is made here.
    if (const auto known = PlayerSelfDatabase::soldiers.find(kind); known != PlayerSelfDatabase::soldiers.end())
        known->second->num += count;
}

// The weak ones feed whoever has killed most.
void Devour(const Card& card) {
    // Kills are counted by kind, not by soldier, and a kind without an entry has 0.
    const auto kills = [](int32_t id) {
        const int32_t* count = StatisticalData::soldierKillStatistics.Find(id);
        return count ? *count : 0;
    };
    const HeroConfig* hero = PlayerSelfDatabase::msHeroConfig;
    Entity best = Hero();
    // The hero is the best until a kind has at least one kill. The comparison is strict, so among
    // equals the soldier listed first stays the best.
    int32_t most = 0, eaten = 0;
    for (const Soldier& soldier : Soldiers()) {
        // Those up to this rank are eaten, and their own kills don't compete. Erasing the record
        // again for a second soldier of the same kind does nothing.
        if (static_cast<int32_t>(soldier.Rank) <= card.param1) {
            Destroy(soldier);
            PlayerSelfDatabase::soldiers.erase(soldier.Kind);
            ++eaten;
        } else if (kills(soldier.Kind) > most) {
            most = kills(soldier.Kind);
            best = soldier.Unit;
        }
    }
    // The hero must have more kills than the best soldier; on a tie the soldier is fed.
    if (hero && kills(hero->id) > most) best = Hero();
    auto& world = EntityWorldManager::World();
    if (auto* numbers = world.Find<AttributeDataComponent>(best))
        numbers->atkFixValue += static_cast<float>(eaten * card.param2);
    if (auto* health = world.Find<HealthComponent>(best)) {
        // param3 is a percentage of the life limit for each one eaten: with 2, six eaten and a
        // limit of 500, life grows by 60.
        const float part = card.param3 * static_cast<float>(eaten) * static_cast<float>(health->limit()) * 0.01f;
        VK_Battle::Grow(*health, Truncate<int32_t>(part));
    }
}

// --- Skills of soldiers: of those who are there, and of those who will come

void ReplaceSkills(const Card& card) {
    auto& all = InGamingData::currentSoldierSkills;
    for (const int32_t kind : card.param5) {
        for (size_t i = 0; i < all.size(); ++i) {
            // A copy, because the entry is overwritten below while the old skill is still needed
            // to take it off its owners.
            const InGamingData::SoldierSkill own = all[i];
            const bool isMeant = own.skill && own.soldier && own.soldier->id == kind;
            const int32_t* id = isMeant ? card.param6.Find(own.skill->id) : nullptr;
            const SkillConfig* next = id ? SkillConfig::Get(*id) : nullptr;
            // A new id without a config is logged and the old skill stays in place, so nobody is
            // left without one.
            if (id && !next) LOG::logError("不存在技能配置: " + std::to_string(*id));
            if (!next) continue;
            all[i].skill = next;
            for (const Entity unit : own.owners) {
                // Owners with the monster tag keep the old skill.
                if (Manager::HasTag<MonsterTag>(unit)) continue;
                own.skill->RemoveSkill(unit);
                next->executeSkill(unit, -1);
            }
        }
        const auto detail = AccountInfo::GetInstance().FindSoldierDetail(kind);
        if (!detail) continue;
        // The account lists serve those who come later. If 11 becomes 12, a list of 11, 20 turns
        // into 20, 12; a list without 11 isn't touched, so no soldier gains a skill whose
        // forerunner he lacked.
        for (const auto& [old, next] : card.param6)
            for (Ids* skills : {&detail->battleSkill, &detail->summonSkill})
                if (std::erase(*skills, old) > 0) skills->push_back(next);
    }
}

// Works in two passes for each skill: first the soldiers on the field, then the account details of
// the kinds. The ids in param7 are floats and are cut to whole numbers before the lookup.
void ChangeSkills(const Card& card, bool isAdded) {
    for (const float id : card.param7) {
        const SkillConfig* skill = SkillOf(Truncate<int32_t>(id));
        if (!skill) continue;
        for (const Soldier& soldier : Soldiers()) {
            if (!Has(card.param5, soldier.Kind)) continue;
            if (isAdded)
                skill->executeSkill(soldier.Unit, -1);
            else
                skill->RemoveSkill(soldier.Unit);
        }
        // Runs even when no soldier of the kind is on the field. Adding checks for the id first,
        // so a repeated card doesn't list it twice; removing takes out every copy.
        for (const int32_t kind : card.param5) {
            const auto detail = AccountInfo::GetInstance().FindSoldierDetail(kind);
            if (!detail) continue;
            if (!isAdded)
                std::erase(detail->battleSkill, skill->id);
            else if (!Has(detail->battleSkill, skill->id))
                detail->battleSkill.push_back(skill->id);
        }
    }
}

// --- The rules

void Strengthen(const Card& card) {
    // The trigger gets the card's address, not a copy, so the card must outlive it.
    if (card.isRemoveByHeroHurt) BattleTriggers::Append(Engine::Make<VK_Base::RemoveFateByHeroHurtTrigger>(&card));
    auto bonus = VK_Battle::StrengthOf<VK_Battle::AttributeLimitEnhancementBuffer>(card);
    bonus.entity = Hero();
    bonus.enhancementTarget = card.enhancementTarget;
    bonus.enhancementTargetSoldierId = card.enhancementTargetSoldierId;
    bonus.enhancementTargetOccupation = card.enhancementTargetOccupation;
    bonus.enhancementTargetRank = card.enhancementTargetRank;
    // The card gives speed in percent, the bonus wants a fraction: 15 becomes 0.15.
    bonus.extraSpeed *= 0.01f;
    bonus.skillId = card.skillId;
    bonus.skillKeepTime = card.skillKeepTime;
    // Nothing is strengthened yet. AttributeLimitEnhancementSystem empties this buffer when it
    // updates, and picks the units by the target fields copied above.
    EntityWorldManager::World().Buffer<VK_Battle::AttributeLimitEnhancementBuffer>(Hero()).Add(bonus);

    // A skill that stays is for those who will come, too.
    if (card.skillId < 1 || card.skillKeepTime >= 0) return;
    // AllFriend is tested first because it needs no match; for other targets IsFor decides by
    // kind, occupation and rank.
    for (const auto& soldier : AccountInfo::GetInstance().accountSoldierAttributeDetails)
        if (card.enhancementTarget == KillEnhancementType::AllFriend
            || VK_Battle::IsFor(card, soldier->id, soldier->occupation, soldier->rank))
            soldier->battleSkill.push_back(card.skillId);
}

void LearnBetter(const Card& card) {
    const SkillConfig *old = SkillOf(card.param1), *next = SkillOf(card.param2);
    // Checked before the old skill is removed, so a wrong id can't cost the hero the skill he has.
    // An unknown old skill doesn't stop the new one.
    if (!next) return;
    if (old) old->RemoveSkill(Hero());
    next->executeSkill(Hero(), -1);
    auto& skills = PlayerSelfDatabase::skills;
    // Both ids go, then the new one is added, so it is listed once even if the hero knew it
    // before: 5, 9 with 5 replaced by 9 leaves just 9.
    std::erase_if(skills, [&](int32_t id) { return id == card.param1 || id == card.param2; });
    skills.push_back(card.param2);
}
void Learn(const Card& card) {
    const SkillConfig* skill = SkillOf(card.param1);
    if (!skill) return;
    skill->executeSkill(Hero(), -1);
    PlayerSelfDatabase::skills.push_back(card.param1);
}

// The battle's record and the attribute detail each hold a limit, and both are raised. A kind the
// player doesn't have yet has no battle record, so it gets only the second.
void OfferMoreOften(const Card& card) {
    for (const int32_t kind : card.param5) {
        const auto known = PlayerSelfDatabase::soldiers.find(kind);
        if (known != PlayerSelfDatabase::soldiers.end()) known->second->enhancementMaxTime += card.param1;
        if (const auto detail = GetSoldierAttributeDetail(kind)) detail->enhancementMaxTime += card.param1;
    }
}

void RewardRisk(const Card& card) {
    // The values 0 to 4 are read below without further checks, so a short list must stop here,
    // before any total is changed.
    if (card.param7.size() < 5) return LOG::logError(Engine::Format("气运 {0} : param7", card.id));
    const std::pair<MonsterType, const MonsterAttribute::Record&> types[] = {
        {MonsterType::Nomal, MonsterAttribute::msNormalBufferAttribute},
        {MonsterType::Elite, MonsterAttribute::msEliteBufferAttribute},
        {MonsterType::Boss, MonsterAttribute::msBossBufferAttribute}};
    for (const auto& [type, total] : types) {
        if (!Has(card.param5, static_cast<int32_t>(type))) continue;
        // Attack, life and the two rates add up, while speed multiplies: two cards with 1.1 give
        // 1.21. A speed of 0 or less means no change, as it would otherwise stop or reverse the
        // monsters.
        total->percentAtk += card.param7[0];
        total->percentHp += card.param7[1];
        if (card.param7[2] > 0) total->moveSpeed *= card.param7[2];
        total->extraDropRate += card.param7[3] * 0.01f;
        total->extraSummonRate += card.param7[4] * 0.01f;
        // Comes after the five changes because it is handed the total as it stands.
        ApplyAllMonstersCurrentAttribute(*total, type);
    }
}

// So many of each kind for each that is there, or for each kind.
void Multiply(int32_t count, bool isForEach) {
    // All are counted before the first one is created, so newcomers don't raise the numbers. With
    // three of kind 4, one of kind 9 and a count of 2, isForEach asks for 6 and 2, otherwise for 2
    // and 2.
    Engine::OrderedMap<int32_t, int32_t> kinds;
    for (const Soldier& soldier : Soldiers()) ++kinds[soldier.Kind];
    for (const auto& [kind, alive] : kinds) Recruits::Create(kind, isForEach ? alive * count : count);
}

// Has two parts: soldiers at once, if param3 is 1 or more, and a trigger for later levels. If
// soldiers are due at once but param2 names no kind, the trigger isn't set either.
void CallWithLevels(const Card& card) {
    const int32_t now = Truncate<int32_t>(card.param3);
    if (now >= 1) {
        if (card.param2 < 1) return;
        Recruits::Request(card.param2, now);
    }
    // The trigger keeps a reference to the card, so the card must live as long as the trigger, and
    // it keeps the next level that counts in its own copy of next. From level 4 with a step of 3,
    // it acts at 7, then at 10.
    BattleTriggers::Add(VK_Battle::OnHeroLevelUp,
                        [&card, next = PlayerSelfDatabase::level + card.param1](int32_t level) mutable {
                            if (level < next) return;
                            // Moves on from the old goal, not from the level reached, so the steps
                            // keep their spacing. One call gives one step at most.
                            next += card.param1;
                            if (card.param4 > 0) {
                                if (card.param2 < 1) return;
                                Recruits::Request(card.param2, card.param4);
                            }
                            // The attributes come with each step, which is why InvokeLuck leaves
                            // them out for this type.
                            ApplyLuckConfigAttributeConfig(card.attribute, false);
                        });
}

void CallAndTrain(const Card& card) {
    // With param2 below 1 nobody is called and only the lists below change.
    if (card.param2 >= 1) {
        if (card.param1 < 1) return;
        Recruits::Request(card.param1, card.param2);
    }
    // The index makes an empty list for a new kind. The ids are appended, so what earlier cards
    // set for this kind stays.
    auto& removed = InGamingData::SoldierEnhancementRemove[card.param1];
    removed.insert(removed.end(), card.param5.begin(), card.param5.end());
    auto& added = InGamingData::SoldierEnhancementAdd[card.param1];
    for (const float id : card.param7) added.push_back(Truncate<int32_t>(id));
}

// One function for several components that hold just a rate; each instance has the plain signature
// the table needs.
template <class Tag>
void GiveRate(const Card& card) {
    Manager::AddComponent(Hero(), Tag{card.param3});
}

// A plain function pointer: the lambdas in the table capture nothing, so they convert to it and
// the table can be constexpr.
struct Rule {
    LuckType Type;
    void (*Apply)(const Card&);
};
// The first entry with the card's type is used, so a second one for the same type would never run.
constexpr Rule Rules[] = {
    {LuckType::Common, Strengthen},
    {LuckType::ExpRate,
     [](const Card& card) {
         // Queued like any other bonus for the whole side; AttributesEnhancementSystem adds it to
         // the hero's level.
         Manager::AddBufferElement(Hero(), AttributesEnhancementBuffer{.entity = {}, .expRate = card.param1});
     }},
    {LuckType::ExpRadius,
     [](const Card& card) {
         Manager::AddBufferElement(Hero(), AttributesEnhancementBuffer{.entity = {}, .itemPickDis = card.param3});
     }},
    {LuckType::SkillUp, LearnBetter},
    {LuckType::SummonRankRate, [](const Card& card) { InGamingData::SummonRankRateAdd(card.param1, card.param2); }},
    {LuckType::SummonItem,
     [](const Card& card) {
         VK_Base::SummonManager::CreateItem(
             {.itemID = card.param1, .itemCount = card.param2, .bornPos = PlayerSelfDatabase::Position()}, false, -1);
     }},
    {LuckType::GetSkill, Learn},
    {LuckType::EnhancementTimeUp, OfferMoreOften},
    {LuckType::ReplaceSoldierSkill, ReplaceSkills},
    {LuckType::ChangeMaxSoldierCount,
     [](const Card& card) {
         // param3 is a factor, and only the difference is called: 10 soldiers at 1.5 bring 5 more.
         // For 3 at 1.2 the difference is cut to 0, and one comes all the same. Without soldiers
         // nobody comes.
         const auto [kind, count] = InGamingData::GetMaxSoldier();
         const float more = std::floor((card.param3 - 1) * static_cast<float>(count));
         if (count > 0) Recruits::Request(kind, std::max(Truncate<int32_t>(more), 1));
     }},
    {LuckType::LowerDevouring, Devour},
    {LuckType::ChangeAllSoldierToMax,
     [](const Card&) { ChangeAllTo(InGamingData::GetMaxSoldier().first, std::nullopt); }},
    {LuckType::HeroRevive,
     [](const Card& card) {
         Manager::AddComponent(Hero(),
                               VK_Base::PlayerRebornFateComponent{card.param1, static_cast<float>(card.param2)});
     }},
    {LuckType::AddItemByLevel,
     [](const Card& card) {
         BattleTriggers::Append(
             Engine::Make<VK_Base::AddItemByGetLevelTrigger>(card.param1, card.param2, Truncate<int32_t>(card.param3)));
     }},
    {LuckType::AllFriendKnockbackConvertToDamage,
     [](const Card& card) {
         // The same rate as in the next rule, but here the hero gets a second tag as well.
         GiveRate<VK_Battle::AllFriendKnockbackConvertToDamageTag>(card);
         Manager::AddTag<VK_Battle::NoKnockbackAfterConvertToDamageTag>(Hero());
     }},
    {LuckType::AllFriendKnockbackAddDamage, GiveRate<VK_Battle::AllFriendKnockbackConvertToDamageTag>},
    {LuckType::OnlySkillBuffer, [](const Card&) {}},
    {LuckType::AllFriendNoKnockbackConvertToDamage, GiveRate<VK_Battle::IgnoreKnockbackAfterConvertToDamageTag>},
    {LuckType::SoldierAddSkill, [](const Card& card) { ChangeSkills(card, true); }},
    {LuckType::EnhanceMonsterIncreaseDropsCount, RewardRisk},
    {LuckType::SoldierRemoveSkill, [](const Card& card) { ChangeSkills(card, false); }},
    {LuckType::CreateSoldier,
     [](const Card& card) {
         for (const int32_t kind : card.param5)
             if (kind >= 1 && card.param1 >= 1) Recruits::Request(kind, card.param1);
     }},
    {LuckType::ChangeSoldierToMin,
     [](const Card&) { ChangeAllTo(InGamingData::GetMinSoldier({Rank::Legend}).first, Rank::Legend); }},
    {LuckType::SoldierAddSummon, [](const Card& card) { Multiply(card.param1, false); }},
    {LuckType::SoldierAddRateSummon, [](const Card& card) { Multiply(card.param1, true); }},
    {LuckType::AddSoldierByLevel,
     [](const Card& card) {
         // Assigned, not added: a later card of this type replaces the pair of an earlier one.
         InGamingData::levelUpForceAddSoldier = {card.param1, card.param2};
     }},
    {LuckType::CreateSoldierPlus, CallWithLevels},
    {LuckType::CreateSoldierChangeEnhancement, CallAndTrain},
};

// When the hero is hurt, such a card leaves him.
[[maybe_unused]] const bool s_filled = VK_Base::BattleParts::ApplyLuck.Fill(
    [](const Card& card, bool isInvert) { ApplyLuckConfigAttributeConfig(card.attribute, isInvert); });

}  // namespace

// The order matters for rules that read the state: the card's own skill and attributes are applied
// before the rule counts soldiers or looks at life. The card must outlive the call, since some
// rules keep its address.
void InvokeLuck(const LuckConfig& luckConfig) {
    // A card that can't repeat leaves the elite list before it takes effect.
    if (!luckConfig.canRepeat)
        std::erase_if(InGamingData::eliteLuckConfigs,
                      [id = luckConfig.id](const LuckConfig* card) { return card->id == id; });
    if (luckConfig.bufferSkillID >= 1)
        if (const SkillConfig* skill = SkillOf(luckConfig.bufferSkillID)) skill->executeSkill(Hero(), -1);
    if (luckConfig.luckType != LuckType::CreateSoldierPlus) ApplyLuckConfigAttributeConfig(luckConfig.attribute, false);
    const auto* rule = std::ranges::find(Rules, luckConfig.luckType, &Rule::Type);
    // A type without an entry isn't an error; such a card gives just its skill and attributes.
    if (rule != std::end(Rules)) rule->Apply(luckConfig);
}

Engine::Task<bool> WaitLuckRunTrigger::Trigger(std::shared_ptr<NiceData> payload) {
    const auto soldier = std::dynamic_pointer_cast<AI::TriggerEventData<int32_t>>(payload);
    // The cast gives null for an empty payload and for one of another type, so both are refused
    // like a foreign soldier. True comes back only after the card was invoked.
    if (!soldier || soldier->mData != mLuckConfig->exclusiveSoldierID) co_return false;
    InvokeLuck(*mLuckConfig);
    co_return true;
}

}  // namespace VK_UI::VKTools
