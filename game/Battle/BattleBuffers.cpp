/*
 * Turns the chosen boss rows into bonuses for the account's heroes and soldiers. ApplyBossBuffers
 * sorts the rows' attributes by target, adds them up into one record per target, and then hands
 * each unit the records that fit its kind, profession and rank. Bonuses to skill damage take
 * another way, into two running totals. The lists and totals are shared static state, so the steps
 * must run in the order given there.
 */
#include "game/Battle/BattleBuffers.h"

#include "engine/Core/Numbers.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Data/AttributeDetail.h"
#include "game/Framework/LOG.h"
#include "game/Tables/Config/Maps/BossChallengeConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"

namespace VK_Base {
namespace {

using Target = BattleBuffers::Target;

void Give(AttributeDetailClass& detail, const BattleBuffers::Records& all, std::initializer_list<Target> targets,
          Occupation profession) {
    for (const Target target : targets) detail.OnInitBossMap(all[static_cast<size_t>(target)]);
    // Adding 10 turns a profession into the place of its record, so both enums have to keep their
    // order. Professions outside the range get only the records named by the caller.
    if (profession >= Occupation::Knight && profession <= Occupation::Magician)
        detail.OnInitBossMap(all[static_cast<size_t>(profession) + 10]);
}

}  // namespace

void BattleBuffers::ApplyBossBuffers() {
    IsNeedAffectDamage = true;
    InitReadyBossBuffer();
    InitAllBossBufferAffectSkillDamage();
    // Reads the list that InitReadyBossBuffer has just filled. The records are made once and
    // shared by the units below.
    const Records all = ReadyAllMapAffect();
    const Data::AccountInfo& account = Data::AccountInfo::GetInstance();
    for (const auto& hero : account.accountHeroAttributeDetails) AppendHeroBossBuffer(*hero, all);
    for (const auto& soldier : account.accountSoldierAttributeDetails) AppendSoldierBossBuffer(*soldier, all);
}

void BattleBuffers::InitReadyBossBuffer() {
    // Starts from nothing, so that repeated calls don't pile up the same bonuses.
    mAttributeAffectList.clear();
    for (const BossBuffConfig* buffer : mBossBuffConfigList)
        for (const AttributeBonus& bonus : buffer->attribute) {
            // Only targets inside the enum pass, which lets ReadyAllMapAffect use them as an
            // index. The value is kept both whole and with decimals, 12.7 as 12 and 12.7. IDs of
            // single heroes or soldiers are passed over without an error.
            if (bonus.Target >= 0 && bonus.Target < static_cast<int32_t>(Target::eMax))
                mAttributeAffectList[static_cast<Target>(bonus.Target)].push_back(
                    {bonus.Id, Engine::Truncate(bonus.Value), bonus.Value});
            else if (!IsHeroId(bonus.Target) && !IsSoldierId(bonus.Target))
                LOG::logError(Engine::Format("目标配置错误: {0} : {1}", bonus.Target, ToText(bonus)));
        }
}

void BattleBuffers::InitAllBossBufferAffectSkillDamage() {
    // The rates of the rows add up, 10 and 15 to 25, so the totals must begin at 0 on each call.
    mTotalJinZanDamageRate = mTotalYanZanDamageRate = 0;
    for (const BossBuffConfig* buffer : mBossBuffConfigList)
        for (const auto& [type, rate] : buffer->damage) {
            if (type == 1)
                mTotalJinZanDamageRate += rate;
            else if (type == 2)
                mTotalYanZanDamageRate += rate;
            else
                LOG::logError("无效的攻击类型 : " + std::to_string(type));
        }
}

BattleBuffers::Records BattleBuffers::ReadyAllMapAffect() {
    Records records;
    // Targets without changes get an empty record too, so Give can look up any of them without a
    // null check.
    for (auto& record : records) record = std::make_shared<Data::ExtraAttribute>();
    for (const auto& [target, changes] : mAttributeAffectList)
        InitAppendToExtraAttribute(*records[static_cast<size_t>(target)], changes);
    return records;
}

void BattleBuffers::InitAppendToExtraAttribute(Data::ExtraAttribute& block, const std::vector<AttributeData>& changes) {
    // An attribute that can't be added is logged, and the others are still applied.
    for (const AttributeData& change : changes)
        if (!Data::AddBattleAttribute(block, change.mAttributeID, change.m_nValue, change.m_fValue))
            LOG::logError("存在未处理的属性修改: " + std::to_string(change.mAttributeID));
}

void BattleBuffers::AppendHeroBossBuffer(HeroAttributeDetail& detail, const Records& allList) {
    // A hero without a row still gets what is meant for all heroes, but nothing for a profession.
    const HeroConfig* hero = HeroConfig::Get(detail.id);
    Give(detail, allList, {Target::eAllHero, Target::eAllHeroAndAllSoldier},
         hero ? hero->profession : Occupation::Null);
}

void BattleBuffers::AppendSoldierBossBuffer(SoldierAttributeDetail& detail, const Records& allList) {
    const SoldierConfig* soldier = SoldierConfig::Get(detail.id);
    Give(detail, allList, {Target::eSoldierAll, Target::eAllHeroAndAllSoldier},
         soldier ? soldier->profession : Occupation::Null);
    if (!soldier) return LOG::logError("不存在英灵: " + std::to_string(detail.id));
    // The profession's record was given above; naming it again here would give it twice.
    if (soldier->rank == Rank::Rare) Give(detail, allList, {Target::eSoldierXiYouR}, Occupation::Null);
    if (soldier->rank == Rank::Epic) Give(detail, allList, {Target::eSoldierShiSiSR}, Occupation::Null);
    if (soldier->rank == Rank::Legend) Give(detail, allList, {Target::eSoldierChuanQiSSR}, Occupation::Null);
}

}  // namespace VK_Base
