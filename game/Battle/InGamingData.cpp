/*
 * Answers questions about the running battle from the shared static fields and from the entity
 * world, and changes some of those fields. Boss checks go from an entity to its attributes, then
 * to the id, then to the chosen challenge. The soldier statistics are not stored: each question
 * counts the living units afresh. Skills that must wait for the start of a duel are put on a list
 * here while units are being given their skills.
 */
#include "game/Battle/InGamingData.h"

#include "engine/Files/Preferences.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Basics/Net/Push.h"
#include "game/Battle/BattleParts.h"
#include "game/Battle/SoldierCounts.h"
#include "game/Tables/Config/Battle/BattleInGameConfig.h"
#include "game/Tables/Config/Maps/BossChallengeConfig.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/S2CInitShop.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Records/BattleRecords.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Units/UnitComponents.h"

namespace VK_Base {
namespace {

using Engine::Entity;
using VK_Battle::AttributeDataComponent;

// Existence is tested before the lookup, so a unit that has gone and a unit without attributes
// both give null. Callers need just the one test.
const AttributeDataComponent* AttributesOf(Entity unit) {
    return Varnok::EntityCommonManager::ExistEntity(unit)
               ? Varnok::EntityWorldManager::World().Find<AttributeDataComponent>(unit)
               : nullptr;
}

// A count of 0 in best means that nothing has been chosen yet, which works because CountSoldiers
// stores no zeros. With 101:3, 102:5, 103:5 in that order, greater gives {102, 5} and less gives
// {101, 3}. An empty map gives {0, 0}.
template <class Better>
std::pair<int32_t, int32_t> Best(const Engine::OrderedMap<int32_t, int32_t>& counts, Better better) {
    std::pair<int32_t, int32_t> best;
    for (const auto& [id, count] : counts)
        if (best.second == 0 || better(count, best.second)) best = {id, count};
    return best;
}

}  // namespace

// The account's details are refreshed after the reset, so whatever they read of the battle's
// fields is already back at its start.
void InGamingData::ClearStatistics() {
    Lifetime::EndBattle();
    Data::AccountInfo& account = Data::AccountInfo::GetInstance();
    account.RefreshSoldierDetails(true);
    account.RefreshHeroDetails(true);
}

bool InGamingData::IsBossMap() {
    return mapConfig && mapConfig->battleType == EMapBattleType::eBoss;
}
bool InGamingData::IsBossBattleBoss(int32_t id) {
    return IsBossMap() && mBossChallengeConfig && mBossChallengeConfig->bossid == id;
}
bool InGamingData::IsBossBattleBoss(Entity entity) {
    const auto* boss = AttributesOf(entity);
    return boss && IsBossBattleBoss(boss->id);
}
bool InGamingData::IsLimitlessBoss(int32_t bossID) {
    constexpr int32_t Limitless = 6;
    // The first test has already made sure that mBossChallengeConfig is set, so the two must keep
    // this order.
    return IsBossBattleBoss(bossID) && mBossChallengeConfig->level == Limitless;
}
bool InGamingData::IsLimitlessBoss(Entity entity) {
    const auto* boss = AttributesOf(entity);
    return boss && IsLimitlessBoss(boss->id);
}

void InGamingData::Load(const ItemDataInGameConfig& items) {
    const Engine::Colour& flash = items.monsterUnderAttackColor;
    monsterUnderAttackColor = {flash.r, flash.g, flash.b, flash.a};
    monsterUnderAttackColorTime = items.monsterUnderAttackTime;
    monsterUnderAttackColorWaitTime = items.monsterUnderAttackWaitTime;
    gameEndAfterBossDead = items.gameEndAfterBossDead;
}

void InGamingData::ChangeShowDamageWord(bool isShow) {
    // The setting is kept inverted: showing the numbers stores 0, hiding them stores 1.
    CloseDamageWord = !isShow;
    Engine::Preferences::Current().SetInt("CloseDamageWord", CloseDamageWord);
}

void InGamingData::ChangeSoldierSummonAttributeRateByRank(int32_t rank, const SoldierSummonAttributeRate& rate) {
    using R = SoldierSummonAttributeRate;
    // The first rate of a rank is stored as it is; later ones are multiplied in. An atkRate of 1.2
    // followed by 1.5 leaves 1.8.
    if (soldierSummonAttributeRateDict.Add(Rank(rank), rate)) return;
    R& known = soldierSummonAttributeRateDict[Rank(rank)];
    // A factor missing from this list would keep its first value for the whole battle.
    for (float R::*factor :
         {&R::atkRate, &R::hpRate, &R::atkFixValueRate, &R::strikesRate, &R::increasedDamageRate, &R::strikesDamageRate,
          &R::damageReductionRate, &R::strikesCounteractRate, &R::ballistiSckillsScaleRate})
        known.*factor *= rate.*factor;
}

const SoldierConfig* InGamingData::FindSoldierConfig(Entity entity) {
    // The tag is needed because monsters have attributes too, and their ids belong to another
    // table.
    const auto* soldier =
        Varnok::EntityCommonManager::HasTag<Varnok::SoldierTag>(entity) ? AttributesOf(entity) : nullptr;
    return soldier ? SoldierConfig::Get(soldier->id) : nullptr;
}

Engine::OrderedMap<int32_t, int32_t> CountSoldiers(const std::vector<Rank>& exclude) {
    // Units already marked for removal still exist for a while but must not count as living.
    static const Engine::Query living =
        Engine::All<Varnok::SoldierTag, AttributeDataComponent>().None<Varnok::RemoveTag>();
    Engine::OrderedMap<int32_t, int32_t> counts;
    if (!Varnok::EntityWorldManager::Exists()) return counts;
    Varnok::EntityWorldManager::World().Each(living, [&](const AttributeDataComponent& soldier) {
        if (std::find(exclude.begin(), exclude.end(), soldier.rank) == exclude.end()) ++counts[soldier.id];
    });
    return counts;
}

std::pair<int32_t, int32_t> InGamingData::GetMaxSoldier() {
    return Best(CountSoldiers({}), std::greater<>());
}
// A kind without living soldiers isn't in the counts, so it can't be the answer.
std::pair<int32_t, int32_t> InGamingData::GetMinSoldier(const List<Rank>& excludeRank) {
    return Best(CountSoldiers(excludeRank), std::less<>());
}

// True tells the caller not to give the skill now, whether it is banned or only put off. A skill
// that is put off is added to the list on every call, so ask once for each unit and skill.
bool InGamingData::SkillIsBanInArena(Entity entity, const SkillConfig& skill, const SoldierConfig& soldierData) {
    if (!InDuel()) return false;
    const auto& banned = soldierData.removeSkill;
    if (skill.skillType == SkillConfig::SkillType::passive
        || std::find(banned.begin(), banned.end(), skill.id) != banned.end())
        return true;
    if (!BattleParts::TraitsOf(skill).waitsForStart) return false;
    executeWhenStartSkills.push_back({entity, &skill});
    return true;
}

static const Varnok::PushPart s_speedCard([](const Msg::S2CInitShop& shop) {
    constexpr uint32_t FastestSpeed = 3;  // the card that allows it
    if (!shop.OtherInfo()) return;
    // The flag is only raised here. A message without the card leaves it as it was.
    for (const auto& card : shop.OtherInfo()->RechargeCardInfo())
        if (card->ConfigId() == FastestSpeed) InGamingData::msHaveRechrgeCode = true;
});

}  // namespace VK_Base
