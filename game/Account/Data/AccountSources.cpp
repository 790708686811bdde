/*
 * Works out the bonuses from talents, main city, stars, potentials, line-up, temple and soul
 * marks. Sources with a record in each unit start by replacing it through NewRecords, then read
 * the account, the state of the screens and the tables, and mostly hand the resulting entries to
 * Apply. Line-up and temple bonuses are instead one record each, shared by all units through
 * static members of AttributeDetailClass. Activated talents decide which potentials count, and
 * potentials feed both their own records and the line-up bonus, so a change at the start of that
 * chain has to be carried to its end. Soul marks overwrite two values in records that already
 * exist.
 */
#include "engine/Core/Numbers.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/HeroState.h"
#include "game/Account/State/TempleState.h"
#include "game/Account/Tools/AttributeTools.h"
#include "game/Account/Tools/EquipmentTools.h"
#include "game/Framework/LOG.h"
#include "game/Tables/Config/Growth/AttributeConfig.h"
#include "game/Tables/Config/Growth/PotentialConfig.h"
#include "game/Tables/Config/Growth/StarTaskConfig.h"
#include "game/Tables/Config/Growth/TalentConfig.h"
#include "game/Tables/Config/Maps/CityConfig.h"
#include "game/Tables/Config/PlayerFacts.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/S2CTalentActivation.h"

namespace VK_Base::Data {
namespace {

constexpr int32_t OwnUnit = 21;  // as a target: the unit that has the potential
constexpr int32_t FirstBranchTalent = 1000;

// What the keys of a talent's entries do to the account. The second number of the entry replaces the field or is added.
struct Perk {
    // Compared with the first number of an entry.
    int32_t Key;
    int32_t TalentArcanaData::*Field;
    // Matters when several entries share a key. With values 1 and then 2, true gives 3, while
    // false leaves 2, the last one applied.
    bool Adds;
};
// Keys that need more than one number, or that change units instead of the account, are handled in
// ApplyTalentEntry.
constexpr Perk Perks[] = {
    {2, &TalentArcanaData::mMiddayChallenge, false},
    {3, &TalentArcanaData::mFreeChallenge, false},
    {4, &TalentArcanaData::mEveningChallenge, false},
    {5, &TalentArcanaData::mRareEquipment, true},
    {6, &TalentArcanaData::mEpicEquipment, true},
    {7, &TalentArcanaData::mLegendEquipment, true},
    {10, &TalentArcanaData::mFastNumberAcquisitions, false},
    {11, &TalentArcanaData::mAuctionFree, false},
    {12, &TalentArcanaData::mAuctionTransactionTax, false},
    {13, &TalentArcanaData::mEquipmentCapacity, false},
    {14, &TalentArcanaData::mResetMythicGear, false},
    {18, &TalentArcanaData::mTimeLimitUp, true},
};

// Two talents give coins, two others stones, by their own number.
struct CityPerk {
    int32_t Key;
    uint32_t Talent;
    int32_t TalentArcanaData::*Field;
    // Fixed here; further numbers in the entry don't change it.
    int32_t Amount;
};
// The amounts add up: with talents 200 and 213 both active the city gets 1440 + 2880 = 4320 coins.
constexpr CityPerk CityPerks[] = {
    {0, 200, &TalentArcanaData::mCityCoin, 1440},
    {0, 213, &TalentArcanaData::mCityCoin, 2880},
    {1, 207, &TalentArcanaData::mCityStone, 12},
    {1, 216, &TalentArcanaData::mCityStone, 24},
};

}  // namespace

// NewRecords and the loaders of the shared bonuses call this after exchanging a record. Code that
// exchanges one by another way has to do the same.
void AccountInfo::ResetArributeList() {
    for (const auto& hero : accountHeroAttributeDetails) hero->InitClear();
    for (const auto& soldier : accountSoldierAttributeDetails) soldier->InitClear();
}

// The source is a pointer to a member, so one function serves every kind of record. Each unit gets
// an object of its own, and a write for one hero doesn't reach the others. Whoever still holds an
// old pointer keeps the old numbers.
void AccountInfo::NewRecords(std::shared_ptr<ExtraAttribute> AttributeDetailClass::*source, std::string_view label) {
    for (const auto& soldier : accountSoldierAttributeDetails)
        (*soldier).*source = std::make_shared<ExtraAttribute>(label);
    for (const auto& hero : accountHeroAttributeDetails) (*hero).*source = std::make_shared<ExtraAttribute>(label);
    ResetArributeList();
}

// For the usual case in which all units are candidates. ActiveStarAttribute calls the tool itself,
// because it sometimes has to leave out the heroes.
void AccountInfo::Apply(std::span<const AttributeBonus> entries, OutsideEnhancementTye source) {
    VK_UI::VKTools::ActiveAttributeDetail(entries, accountHeroAttributeDetails, accountSoldierAttributeDetails, source);
}

// --- Talents

void AccountInfo::TalentNewActivation() {
    // The entries below add to these records, so without fresh ones a second call would count
    // every talent twice.
    NewRecords(&AttributeDetailClass::TalentAttribute, "天赋");
    // Learned skills sit in the hero's own list and not in a record, so NewRecords doesn't remove
    // them. The list goes back to what the table gives, which also drops the skills from gear; the
    // last line of this function returns those for the current hero.
    for (const auto& hero : accountHeroAttributeDetails)  // what they had learned
        if (const auto* row = HeroConfig::Get(hero->id)) hero->skill = row->GetHeroAttributeDetail()->skill;
    // Back to zeros, since some perks are added up. It happens before the early return, so the
    // optional is filled even when no talents are known yet.
    mTalentArcanaData.emplace();
    const auto& talents = VK_UI::TalentNewUIFormState::mActTalentIds;
    if (!accountRoleInfo || !talents) return;

    bool newPotentials = false;
    // The |= makes sure that every hero is counted. With || the counting would stop at the first
    // one whose potentials changed.
    for (HeroInfo& hero : accountHeroInfos) newPotentials |= hero.CountPotentials();
    for (const uint32_t talent : *talents) {
        const auto* row = DataConfig::GetConfig<TalentNewConfig>(static_cast<int32_t>(talent), true);
        if (!row) continue;
        // A talent can have several entries, each a text of numbers that starts with the key.
        for (const std::string& text : row->talent) ApplyTalentEntry(talent, DataConfig::ParseFloat(text));
    }
    // Both calls read potentialInfos, so they have to follow the counting above.
    if (newPotentials) {
        ActivePotentialAttribute();
        LoadArrayProperties();  // it goes by the potentials
    }
    if (const auto hero = GetCurrentHeroAttributeDetail()) GrantWornEffects(*hero);  // his gear teaches him, too
}

void AccountInfo::ApplyTalentEntry(uint32_t talent, const std::vector<float>& entry) {
    if (entry.empty()) return;
    TalentArcanaData& perks = *mTalentArcanaData;
    // All numbers of an entry are parsed as floats, and those that serve as keys, ids or counts
    // are truncated.
    const int32_t key = Engine::Truncate(entry[0]);
    const auto number = [&](size_t index) { return index < entry.size() ? Engine::Truncate(entry[index]) : 0; };

    // Stands before the check of the length, because a city entry may consist of its key alone.
    for (const CityPerk& perk : CityPerks) {
        if (perk.Key == key && perk.Talent == talent) perks.*perk.Field += perk.Amount;
    }
    if (entry.size() < 2) return;
    for (const Perk& perk : Perks) {
        // With a field at 2, the entry {5, 3} makes it 5, as that key adds, while {2, 3} makes its
        // field 3.
        if (perk.Key == key) perks.*perk.Field = number(1) + (perk.Adds ? perks.*perk.Field : 0);
    }
    // Writes straight into the records made by NewRecords, for all heroes, without going through
    // Apply.
    const auto addToHeroes = [&](float ExtraAttribute::*field, float value) {
        for (const auto& hero : accountHeroAttributeDetails) (*hero->TalentAttribute).*field += value;
    };
    switch (key) {
        // The table holds percent here, so 15 becomes 0.15. Key 27 below takes its number
        // unscaled.
        case 19: addToHeroes(&ExtraAttribute::talentAddBossDamageRate, entry[1] * 0.01f); return;
        case 25: addToHeroes(&ExtraAttribute::talentRestoreHeroHpRateAtLevelUp, entry[1] * 0.01f); return;
        case 27: addToHeroes(&ExtraAttribute::talentAddWeightSSRSoliderRate, entry[1]); return;
    }
    // The entries are sorted by how many numbers they need, so that each index below exists. A
    // shorter entry with one of these keys is ignored.
    if (entry.size() < 3) return;
    switch (key) {
        case 8: perks.mWeeklyTasks = {number(1), number(2)}; return;
        case 15: perks.mDailyTasks = {number(1), number(2)}; return;
        case 20: UnLockHeroSkill(number(1), number(2)); return;
        case 23: AddHeroEliteLuckNum(number(1), number(2)); return;
    }
    if (key == 17 && entry.size() >= 4) {
        // The entry {17, 2, 5, 8} means attribute 2 with the value 5 for target 8. The value keeps
        // its fraction.
        const AttributeBonus attribute{number(1), entry[2], number(3)};
        Apply({&attribute, 1}, OutsideEnhancementTye::Talent);
    }
}

void AccountInfo::TalentActivation(const Msg::S2CTalentActivation& s2CTalentActivation) {
    const auto& talent = s2CTalentActivation.TalentInfo();
    if (accountRoleInfo && talent) {
        // A branch point of 0 is stored as 999. That is below FirstBranchTalent, so the loop in
        // ActiveTalentAttribute doesn't run at all.
        accountRoleInfo->talentBranchPoint =
            talent->MaxBranchPoint() ? static_cast<int32_t>(talent->MaxBranchPoint()) : RoleInfo::NoBranchTalent;
        accountRoleInfo->talentMaxPoint = static_cast<int32_t>(talent->MaxPoint());
    }
    ActiveTalentAttribute();
}

void AccountInfo::ActiveTalentAttribute() {
    // This is the same record that TalentNewActivation fills, so whichever of the two runs later
    // replaces what the other gave.
    NewRecords(&AttributeDetailClass::TalentAttribute, "天赋");
    if (!accountRoleInfo) return;
    // Every branch talent from the highest down to 1000 gives its rewards: a branch point of 1002
    // applies 1002, 1001 and 1000.
    for (int32_t branch = accountRoleInfo->talentBranchPoint; branch >= FirstBranchTalent; --branch) {
        const auto* row = DataConfig::GetConfig<TalentConfig>(branch, true);
        if (!row) return;
        for (const std::string& text : row->reward) {
            auto reward = DataConfig::ParseInt(text);
            // Makes the three indexes below valid. Missing numbers become 0, and surplus ones are
            // cut off.
            reward.resize(3);
            InvokeHeroTalent(reward[0], reward[1], reward[2]);
        }
    }
    // Unlike on the branch, just the row of the highest point is applied and not those below it. A
    // point of 0 has no row to look up.
    const auto* row = accountRoleInfo->talentMaxPoint > 0
                          ? DataConfig::GetConfig<TalentConfig>(accountRoleInfo->talentMaxPoint, true)
                          : nullptr;
    if (row) Apply(row->attribute_all, OutsideEnhancementTye::Talent);
}

// What the id means depends on the kind: a hero for 0, 2, 3 and 4, but a row of the talent table
// for 5, which doesn't use the value. Other kinds do nothing.
void AccountInfo::InvokeHeroTalent(int32_t id, int32_t kind, int32_t value) {
    switch (kind) {
        case 0: UnLockHeroSkill(id, value); break;
        case 2: AddHeroLuckRefreshNum(id, value); break;
        case 3: AddHeroEliteLuckNum(id, value); break;
        case 4: AddHeroEnhancementRefreshNum(id, value); break;
        case 5:
            if (const auto* row = DataConfig::GetConfig<TalentConfig>(id, true)) {
                Apply(row->attribute, OutsideEnhancementTye::Talent);
            }
            break;
    }
}

// A hero without a detail is skipped here and in the next two functions. They add, because several
// talents can raise the same number, and rely on NewRecords having started it afresh.
void AccountInfo::AddHeroEnhancementRefreshNum(int32_t heroID, int32_t num) {
    if (const auto hero = FindHeroDetail(heroID)) hero->TalentAttribute->talentExtraEnhancementRefreshTime += num;
}

void AccountInfo::AddHeroLuckRefreshNum(int32_t heroID, int32_t num) {
    if (const auto hero = FindHeroDetail(heroID)) hero->TalentAttribute->talentExtraLuckRefresh += num;
}

void AccountInfo::AddHeroEliteLuckNum(int32_t heroID, int32_t num) {
    if (const auto hero = FindHeroDetail(heroID)) hero->TalentAttribute->talentEliteExtraLuck += num;
}

// --- Main city, stars, potentials

void AccountInfo::ActiveMainCityAttribute() {
    NewRecords(&AttributeDetailClass::MainCityAttribute, "主城");
    // The new records are already in place, so without a city the units have no bonus left from
    // earlier.
    if (!accountRoleInfo || accountRoleInfo->mainCityLevel < 1) return;
    // Against the monsters of a high wave, a low city counts as one of their level.
    const int32_t level = std::max(accountRoleInfo->mainCityLevel, ThePlayer->MonsterAddLevel);
    // With a city of level 5 and a MonsterAddLevel of 8, the lookup is made for level 8.
    if (const auto* row = VK_UI::VKTools::RowUpTo<MainLevelConfig>(level)) {
        Apply(row->attribute_all, OutsideEnhancementTye::City);
    }
}

void AccountInfo::ActiveStarAttribute() {
    NewRecords(&AttributeDetailClass::StarAttribute, "星级");
    for (const SoldierInfo& soldier : accountSoldierInfos) {
        // Each soldier's star row is applied in turn, so one soldier's stars can strengthen other
        // units as well.
        const auto* row = DataConfig::Get<StarDataConfig>().GetTaskByIdAndNum(soldier.id, soldier.star);
        if (!row) continue;
        // A borrowed soldier does nothing for the player's heroes.
        VK_UI::VKTools::ActiveAttributeDetail(row->attribute_all,
                                              soldier.isBorrow ? Heroes() : accountHeroAttributeDetails,
                                              accountSoldierAttributeDetails, OutsideEnhancementTye::Star);
    }
}

void AccountInfo::ActivePotentialAttribute() {
    NewRecords(&AttributeDetailClass::PotentialAttribute, "潜能");
    if (!accountRoleInfo) return;
    for (const SoldierInfo& soldier : accountSoldierInfos) {
        const auto detail = FindSoldierDetail(soldier.id);
        // A soldier without a detail still contributes his attributes; just the skills are left
        // out, as there is no record to hold them.
        ApplyPotentials(soldier.potentialInfos, soldier.id, detail ? detail->PotentialAttribute.get() : nullptr);
    }
    // Soldiers count all together, but of the heroes just the current one. This therefore has to
    // run again when another hero takes over.
    const HeroInfo* hero = FindId(accountHeroInfos, VK_UI::CurrentHero());
    if (hero) ApplyPotentials(hero->potentialInfos, hero->id, nullptr);
}

// self is the id of the owner, and skills is his record for battle skills, or null when these
// aren't wanted, as for the hero.
void AccountInfo::ApplyPotentials(const PotentialMap& potentials, int32_t self, ExtraAttribute* skills) {
    std::vector<AttributeBonus> entries;
    for (const auto& [group, offered] : potentials) {
        const auto* row = DataConfig::GetConfig<PotentialGroupConfig>(group, true);
        if (!row) continue;
        // Copied on purpose: the target is changed below, and the row belongs to the table that
        // everybody reads.
        for (AttributeBonus entry : row->attribute) {
            // An entry for target 21 on a soldier with the id 305 goes on with 305 as its target.
            if (entry.Target == OwnUnit) entry.Target = self;
            entries.push_back(entry);
        }
        if (skills) skills->battleSkill.insert(skills->battleSkill.end(), row->skillid.begin(), row->skillid.end());
    }
    Apply(entries, OutsideEnhancementTye::Potential);
}

// --- Line-up

void AccountInfo::LoadLineupLv() {
    // Done here so that one call is enough after a change of the line-up.
    LoadArrayProperties();
    NewRecords(&AttributeDetailClass::LineupLvAttribute, "阵容升级");
    const auto& lineup = VK_UI::LineUpNewUIFormState::CurrentData();
    const auto& levels = VK_UI::LineUpNewUIFormState::mLineupLvs;
    // Levels and rows of the line-up belong together by index. The lists can differ in length, so
    // both are checked.
    for (size_t i = 0; i < levels.size() && i < lineup.SoldierIds().size(); ++i) {
        const auto* row = DataConfig::GetConfig<AttributeFormationConfig>(static_cast<int32_t>(levels[i]), true);
        if (!row) continue;
        const auto& soldiers = lineup.SoldierIds()[i]->SoldierIds();
        // The place in the row chooses the table, not the rank of the soldier who stands there:
        // the first place reads SSR, the second SR, the third R.
        const Engine::OrderedMap<int32_t, int32_t>* const tables[] = {&row->attributeSSR_all, &row->attributeSR_all,
                                                                      &row->attributeR_all};
        std::vector<AttributeBonus> entries;
        for (size_t slot = 0; slot < std::size(tables) && slot < soldiers.size(); ++slot) {
            // A soldier id of 0 is an empty place. A table with fewer than two bonuses is passed
            // over entirely.
            if (!soldiers[slot] || tables[slot]->size() < 2) continue;
            size_t taken = 0;
            for (const auto& [attribute, value] : *tables[slot]) {
                // Just the first two bonuses of the table count, in the order of the map.
                if (taken++ == 2) break;
                entries.push_back({attribute, static_cast<float>(value), static_cast<int32_t>(soldiers[slot])});
            }
        }
        Apply(entries, OutsideEnhancementTye::Lv);
    }
}

void AccountInfo::LoadArrayProperties() {
    GlobalPropertiesToArray = std::make_shared<ExtraAttribute>("布阵");
    if (!VK_UI::LineUpNewUIFormState::mCurrentID) return;
    // Every member of the line-up gives two entries, 0 and 1, chosen by his rank and by the level
    // that his potentials amount to.
    const auto add = [&](Rank rank, const PotentialMap& potentials) {
        const int32_t level = VK_UI::HeroUIformState::GetLineLevel(potentials);
        for (int32_t entry : {0, 1}) AddDataToArray(VK_UI::LineUpNewUIFormState::AddLineupData(rank, level, entry));
    };
    const auto& lineup = VK_UI::LineUpNewUIFormState::CurrentData();
    const HeroInfo* hero = FindId(accountHeroInfos, static_cast<int32_t>(lineup.HeroId()));
    // The hero's rank isn't looked up; he counts as Legend.
    if (hero) add(Rank::Legend, hero->potentialInfos);
    for (const auto& row : lineup.SoldierIds()) {
        for (const uint32_t id : row->SoldierIds()) {
            const SoldierInfo* soldier = FindId(accountSoldierInfos, static_cast<int32_t>(id));
            // Skips empty places and soldiers that the account doesn't hold.
            if (!id || !soldier) continue;
            if (const auto* config = SoldierConfig::Get(soldier->id)) add(config->rank, soldier->potentialInfos);
        }
    }
    // Units read the shared pointer, so it is exchanged after the sums are complete, and the reset
    // follows the exchange.
    AttributeDetailClass::mLineupAttribute = GlobalPropertiesToArray;
    ResetArributeList();
}

void AccountInfo::AddDataToArray(const std::vector<float>& data) {
    // Position 2 holds the attribute and position 4 the percent, so five numbers are the minimum.
    // With 2 and 15 there, percentAtk grows by 0.15. Attributes other than 2 and 4 are ignored.
    if (data.size() < 5) return;
    const int32_t attribute = Engine::Truncate(data[2]);
    if (attribute == 2) GlobalPropertiesToArray->percentAtk += data[4] / 100;
    if (attribute == 4) GlobalPropertiesToArray->percentHp += data[4] / 100;
}

// --- Temple

void AccountInfo::LoadGlobalProperties() {
    GlobalPropertiesToHeroAndSoldier = std::make_shared<ExtraAttribute>("圣殿");
    if (const auto& temple = VK_UI::TempleUIFormState::mTempleInfo) {
        // Heroes and soldiers share one set of collected ids, so the same filter works for both
        // tables below.
        const std::unordered_set<uint32_t> collected(temple->ConfigId().begin(), temple->ConfigId().end());
        const auto add = [&](const auto& rows) {
            for (const auto& row : rows) {
                if (!collected.contains(static_cast<uint32_t>(row->id))) continue;
                for (const AttributeValue& bonus : row->attributeAdd) AddDataToGlobal(bonus.Id, bonus.Value);
            }
        };
        add(DataConfig::Get<HeroConfig::Table>().values);
        add(DataConfig::Get<SoldierConfig::Table>().values);
    }
    // Set even when the temple isn't known, so that an empty record takes the place of an earlier
    // one.
    AttributeDetailClass::mTempleAttribute = GlobalPropertiesToHeroAndSoldier;
    ResetArributeList();
}

// Values are in percent and add up: 5 and then 3 for attribute 4 make 0.08 in percentHp. Other
// attributes are passed over without a log entry.
void AccountInfo::AddDataToGlobal(int32_t attribute, float value) {
    ExtraAttribute& temple = *GlobalPropertiesToHeroAndSoldier;
    switch (attribute) {
        case 2: temple.percentAtk += value / 100; break;
        case 4: temple.percentHp += value / 100; break;
        case 5: temple.damageRate += value / 100; break;
        case 6: temple.defentrate += value / 100; break;
    }
}

// --- Soul marks

AccountInfo::HunYin AccountInfo::TotalHunYinAttributesByConfg(const SoulSealConfig& config, bool bZongDe) {
    HunYin records;
    for (const AttributeBonus& bonus : bZongDe ? config.attribute_all : config.attribute) {
        // A target inside the array is a group of units and doubles as the index. The id of a
        // single hero or soldier is a valid target too, but has no place in these records, so it
        // is left out without an error.
        if (bonus.Target >= 0 && static_cast<size_t>(bonus.Target) < records.size()) {
            ExtraAttribute& record = records[static_cast<size_t>(bonus.Target)];
            // The value is passed twice, once truncated and once with its fraction. An attribute
            // that isn't handled is logged, and the rest still count.
            if (!AddBattleAttribute(record, bonus.Id, Engine::Truncate(bonus.Value), bonus.Value)) {
                LOG::logError("存在未处理的属性修改: " + std::to_string(bonus.Id));
            }
        } else if (!IsHeroId(bonus.Target) && !IsSoldierId(bonus.Target)) {
            LOG::logError(Engine::Format("目标配置错误: {0} : {1}", bonus.Target, bonus));
        }
    }
    return records;
}

std::optional<AccountInfo::HunYin> AccountInfo::TotalHunYinAttribute(int32_t solderID, int32_t hunYinLevel) {
    const auto* row = SoulSealConfig::Find(solderID, hunYinLevel);
    return row ? std::optional(TotalHunYinAttributesByConfg(*row, false)) : std::nullopt;
}

std::optional<AccountInfo::HunYin> AccountInfo::TotalZongDeHunYinAttribute(int32_t solderID, int32_t hunYinLevel) {
    const auto* row = SoulSealConfig::Find(solderID, hunYinLevel);
    return row ? std::optional(TotalHunYinAttributesByConfg(*row, true)) : std::nullopt;
}

// Adds up what all soldiers give to everyone, for each group. Just atk and hp are carried over;
// other attributes of a soul mark don't reach the total.
AccountInfo::HunYin AccountInfo::TotalAllHunYin() const {
    HunYin total;
    for (const SoldierInfo& soldier : accountSoldierInfos) {
        // Soul marks open above four stars, so a soldier with exactly four adds nothing.
        if (!soldier.hunYinIsUnLock()) continue;
        const auto part = TotalZongDeHunYinAttribute(soldier.id, soldier.hunYinLevel);
        // The test of part is in the loop condition, so a soldier without a row for his level is
        // skipped.
        for (size_t i = 0; part && i < total.size(); ++i) {
            total[i].atk += (*part)[i].atk;
            total[i].hp += (*part)[i].hp;
        }
    }
    return total;
}

namespace {

// Assigns instead of adding, so a repeated refresh doesn't pile up. The record itself stays the
// same object, and its other fields aren't touched.
void SetHunYin(AttributeDetailClass& detail, const AccountInfo::HunYin& total, AffectAttributeTargetType target) {
    const ExtraAttribute& from = total[static_cast<size_t>(target)];
    detail.mHunYinExtraAttribute->atk = from.atk;
    detail.mHunYinExtraAttribute->hp = from.hp;
}

}  // namespace

void AccountInfo::RefreshHunYinAttribute() {
    const HunYin total = TotalAllHunYin();
    for (const auto& soldier : accountSoldierAttributeDetails) {
        // The rank decides which group's sum a soldier gets. With another rank he keeps the values
        // he has.
        switch (soldier->rank) {
            case Rank::Rare: SetHunYin(*soldier, total, AffectAttributeTargetType::eSoldierXiYouR); break;
            case Rank::Epic: SetHunYin(*soldier, total, AffectAttributeTargetType::eSoldierShiSiSR); break;
            case Rank::Legend: SetHunYin(*soldier, total, AffectAttributeTargetType::eSoldierChuanQiSSR); break;
            default: break;
        }
    }
    for (const auto& hero : accountHeroAttributeDetails) SetHunYin(*hero, total, AffectAttributeTargetType::eAllHero);
}

// The same total as above, but written to the heroes alone; the soldiers keep what they have.
void AccountInfo::RefreshHeroHunYinAttribute() {
    const HunYin total = TotalAllHunYin();
    for (const auto& hero : accountHeroAttributeDetails) SetHunYin(*hero, total, AffectAttributeTargetType::eAllHero);
}

}  // namespace VK_Base::Data
