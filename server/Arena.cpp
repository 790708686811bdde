/*
 * Turns a player's units and growth into the numbers for arena fights and into the power of a
 * line-up, and builds a first line-up from what he owns. Growth is gathered into one flat list of
 * bonuses, each with an attribute, a value and a target, and a unit's share is summed by testing
 * each target against it. Fights get these numbers together with the week's buff and the bonds of
 * the line-up, while power is counted from growth alone. Nothing is kept between calls: each reads
 * the player's state as it is at that moment.
 */
#include "server/Arena.h"

#include <set>

#include "engine/Core/Points.h"
#include "game/Tables/Config/Growth/AttributeConfig.h"
#include "game/Tables/Config/Growth/CombatPower.h"
#include "game/Tables/Config/Growth/StarTaskConfig.h"
#include "game/Tables/Config/Growth/TalentConfig.h"
#include "game/Tables/Config/IdRanges.h"
#include "game/Tables/Config/Maps/BossChallengeConfig.h"
#include "game/Tables/Config/Maps/CityConfig.h"
#include "game/Tables/Config/Ranks/ArenaConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/ArenaLineupInfo.h"
#include "game/Tables/Messages/AttributeBaseInfo.h"
#include "game/Tables/Messages/AttributeInfo.h"
#include "game/Tables/Messages/EquipAttribute.h"
#include "game/Tables/Messages/Equipment.h"
#include "game/Tables/Messages/EquipmentEntry.h"
#include "game/Tables/Messages/LineupBaseInfo.h"
#include "game/Tables/Messages/LineupInfo.h"
#include "game/Tables/Messages/LineupLvInfo.h"
#include "game/Tables/Messages/LineupRowInfo.h"
#include "game/Tables/Messages/Relic.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/S2CGetSoldiers.h"
#include "game/Tables/Messages/S2CGetTempleInfo.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "game/Tables/Messages/Soldier.h"
#include "server/Clock.h"
#include "server/Units.h"

namespace Server::Arena {
namespace {

using VK_Base::Occupation;
using Bonuses = std::vector<AttributeBonus>;
using enum EAttributeIDType;

// What a hero's row and a soldier's row have in common, so that the sums below needn't know the
// table. The defaults stand for an id without a row.
struct Unit {
    int32_t Id = 0;
    Rank Of = Rank::Default;
    Occupation Calling = Occupation::Null;
    std::map<EAttributeIDType, float> Numbers = {};  // of its row
    float Factor = 1;                                // on the attack, against players
    float Recovery = 0;                              // of its life
};

// The id's range decides which table is searched. An id without a row, 0 for an empty place
// included, gives a default Unit whose Id is 0 and whose Numbers are empty, so callers get no
// error.
Unit Find(int32_t id) {
    // A column left at 0 means no change. Taken literally, it would multiply the attack down to
    // nothing.
    const auto factor = [](float value) { return value == 0 ? 1 : value; };
    const auto number = [](int32_t value) { return static_cast<float>(value); };
    if (const auto* row = IdRanges::Soldiers.Has(id) ? DataConfig::Get<SoldierDataConfig>().Find(id, false) : nullptr)
        return {id,
                row->rank,
                row->profession,
                {{eAddAttack, number(row->atk)},
                 {eAddHp, number(row->hp)},
                 {eAddDamage, number(row->damagerate)},
                 {eSubtractionDamage, number(row->defentrate)},
                 {eBoJi, number(row->criticalrate)},
                 {eKangBo, number(row->resistcritrate)},
                 {eBoJiDamage, number(row->criticdamage)}},
                factor(row->pkAtk),
                row->hpRecover};
    // Heroes get the default rank, so bonuses for a rank pass them by and HelpOf skips them.
    if (const auto* row = IdRanges::Heroes.Has(id) ? DataConfig::Get<HeroDataConfig>().Find(id, false) : nullptr)
        return {id,
                Rank::Default,
                row->profession,
                {{eAddAttack, number(row->atk)},
                 {eAddHp, number(row->hp)},
                 {eAddDamage, number(row->damageRate)},
                 {eSubtractionDamage, number(row->defentrate)},
                 {eBoJi, number(row->criticalRate)},
                 {eKangBo, number(row->resistCrit)},
                 {eBoJiDamage, number(row->critDamage)}},
                factor(row->pkAtk),
                row->hpRecover};
    return {};
}

// Bonuses are for all of a kind, of a rank or of a calling, or for one unit.
bool IsFor(int32_t target, const Unit& unit) {
    // The values are those used as targets in the bonuses, so the order of these names matters:
    // Heroes is 0, Soldiers 4, Everybody 5, Limit 6. GrowthOf repeats 4 and 5 as constants of its
    // own, which must agree with these.
    enum : int32_t { Heroes, Rare, Epic, Legend, Soldiers, Everybody, Limit, Callings = 10 };
    const bool isHero = IdRanges::Heroes.Has(unit.Id);
    switch (target) {
        case Heroes: return isHero;
        case Rare: return unit.Of == Rank::Rare;
        case Epic: return unit.Of == Rank::Epic;
        case Legend: return unit.Of == Rank::Legend;
        case Limit: return unit.Of == Rank::Limit;
        // Whatever is not a hero counts as a soldier here, even the default Unit of an empty
        // place.
        case Soldiers: return !isHero;
        case Everybody: return true;
        // Other targets are a unit's id or 10 plus a calling: target 12 fits units whose calling
        // has the value 2.
        default: return target == unit.Id || target == Callings + static_cast<int32_t>(unit.Calling);
    }
}

// What his hero wears helps his soldiers, too.
template <class Kind>
void AddWorn(Player& player, Bonuses& all) {
    for (const auto& piece : Kind::Owned(player)) {
        // Pieces worn by other heroes are left out, so a change of the leading hero changes the
        // growth of all his soldiers.
        if (!std::ranges::count(piece->HeroIds(), player.Role().HeroId())) continue;
        for (const auto& entry : piece->Entry()) {
            const auto* effect =
                DataConfig::Get<EquipmentEffectDataConfig>().Find(static_cast<int32_t>(entry->EntryId()), false);
            // An entry whose effect has no row still counts; it is skipped if its row names
            // another type.
            if (effect && effect->type != EquipmentEffectType::eAttribute) continue;
            for (const auto& one : entry->EquipAttributes())
                all.push_back({static_cast<int32_t>(one->AttributeId()), static_cast<float>(one->Value()),
                               static_cast<int32_t>(one->ActionObj())});
        }
    }
}

// All that the player has grown by, for any of his soldiers.
Bonuses GrowthOf(Player& player) {
    // Gathers without choosing: each bonus keeps its target, and SumOf later decides whom it
    // reaches. The same list therefore serves all units of a line-up.
    Bonuses all;
    // Takes any row that has attribute_all. A null row adds nothing, so the lookups below can be
    // passed in directly.
    const auto add = [&all](const auto* row) {
        if (row) all.insert(all.end(), row->attribute_all.begin(), row->attribute_all.end());
    };
    add(DataConfig::Get<MainLevelDataConfig>().Find(static_cast<int32_t>(player.Role().MainLevel()), false));
    for (const uint32_t talent : player.State<Msg::S2CLoginInfo>().ActTalentIds()) {
        const auto* row = DataConfig::Get<TalentNewDataConfig>().Find(static_cast<int32_t>(talent), false);
        for (const std::string& text : row ? row->talent : std::vector<std::string>()) {
            const auto entry = DataConfig::ParseFloat(text);
            using enum TalentNewConfig::TalentAttributeType;
            // The text holds the kind, attribute, value and target, in this order. After the kind,
            // 7, 12.5 and 4 add 12.5 to attribute 7 of all soldiers. The size is tested first
            // because all four parts are read.
            if (entry.size() >= 4 && entry[0] == static_cast<float>(eAddtAttributes))
                all.push_back({static_cast<int32_t>(entry[1]), entry[2], static_cast<int32_t>(entry[3])});
        }
    }
    // Every soldier he owns adds his rows, whether he stands in the line-up or not; the targets in
    // the rows say who gains.
    for (const auto& soldier : player.State<Msg::S2CGetSoldiers>().Soldiers()) {
        constexpr uint32_t OpensSeals = 5;
        const auto id = static_cast<int32_t>(soldier->Id());
        add(DataConfig::Get<StarDataConfig>().GetTaskByIdAndNum(id, static_cast<int32_t>(soldier->Star())));
        // Seals count from five stars on, whatever SoulLv says before that.
        if (soldier->Star() >= OpensSeals) add(SoulSealConfig::Find(id, static_cast<int32_t>(soldier->SoulLv())));
    }
    const auto& temple = player.State<Msg::S2CGetTempleInfo>().ConfigId();
    // Units recorded in the temple give their attributeAdd to everybody, heroes and soldiers
    // alike. It walks the config tables, so a recorded id without a row adds nothing.
    const auto addRecorded = [&](const auto& units) {
        constexpr int32_t Everybody = 5;
        for (const auto& unit : units)
            if (std::ranges::count(temple, static_cast<uint32_t>(unit->id)))
                for (const AttributeValue& one : unit->attributeAdd) all.push_back({one.Id, one.Value, Everybody});
    };
    addRecorded(DataConfig::Get<HeroDataConfig>().values);
    addRecorded(DataConfig::Get<SoldierDataConfig>().values);
    AddWorn<Equipments>(player, all);
    AddWorn<Relics>(player, all);
    if (player.IsInvented()) {  // in place of gear and talents
        constexpr int32_t Soldiers = 4;
        const auto level = static_cast<float>(player.Role().MainLevel());
        // At level 20 this is 200 attack and, in the next line, 1600 life for each soldier. Both
        // are flat amounts, which percentages raise further.
        all.push_back({static_cast<int32_t>(eAddAttack), 10 * level, Soldiers});
        all.push_back({static_cast<int32_t>(eAddHp), 80 * level, Soldiers});
    }
    const auto& levels = player.State<Msg::S2CLoginInfo>().LineupInfo()->Lv()->Lv();
    const auto& groups = player.Lineup().SoldierIds();
    // Groups and levels belong together by index, and the shorter list sets the end.
    for (size_t group = 0; group < std::min(groups.size(), levels.size()); ++group) {
        const auto* row = DataConfig::Get<AttributeFormationDataConfig>().Find(int32_t(levels[group]), false);
        if (!row) continue;
        // The position in the group picks the column, not the soldier's own rank: the first gets
        // SSR, the second SR, the third R. The target is the soldier's id, so his neighbours gain
        // nothing from it.
        const Amounts* const places[] = {&row->attributeSSR_all, &row->attributeSR_all, &row->attributeR_all};
        const auto& soldiers = groups[group]->SoldierIds();
        for (size_t place = 0; place < std::min(soldiers.size(), std::size(places)); ++place)
            for (const auto& [attribute, value] : *places[place])
                if (soldiers[place])
                    all.push_back({attribute, static_cast<float>(value), static_cast<int32_t>(soldiers[place])});
    }
    return all;
}

// Several bonuses on one attribute add up. An attribute that no bonus touches is missing from the
// result, and readers that use [] get 0 for it.
std::map<EAttributeIDType, float> SumOf(const Bonuses& bonuses, const Unit& unit) {
    std::map<EAttributeIDType, float> sum;
    for (const AttributeBonus& bonus : bonuses)
        if (IsFor(bonus.Target, unit)) sum[EAttributeIDType(bonus.Id)] += bonus.Value;
    return sum;
}

// With its growth in it.
std::map<EAttributeIDType, float> NumbersOf(const Bonuses& all, const Unit& unit) {
    auto numbers = unit.Numbers;
    auto growth = SumOf(all, unit);
    // Raises just the attributes that the row brought along. Other growth is dropped here, and
    // StrengthOf gets it from SumOf instead.
    for (auto& [attribute, value] : numbers) value += growth[attribute];
    // Percentages work on the row and the flat growth together, so this must follow the loop
    // above. With 100 attack in the row, 20 from growth and 10 percent, it is 120 * 1.1 = 132 that
    // goes through Engine::Points.
    for (const auto& [flat, percent] : {std::pair(eAddAttack, eAttack), {eAddHp, eLife}})
        numbers[flat] = static_cast<float>(Engine::Points(numbers[flat] * (1 + growth[percent] / 100)));
    return numbers;
}

// The same in the words of its player's client, which tells strikes apart from what everybody has.
std::vector<AttributeValue> StrengthOf(const Bonuses& all, const Unit& unit) {
    // Starts from the growth alone, which keeps attributes that no row has, and then lays the
    // finished totals over it.
    auto numbers = SumOf(all, unit);
    // Growth has this as a percentage and the result as a part of 1: 25 becomes 0.25.
    numbers[eBallistiSckillsScale] /= 100;
    numbers[eLifeRestore] += unit.Recovery;
    // The two critical attributes keep the growth alone, without the row's base value. All others
    // from NumbersOf replace the plain sums, so growth isn't counted twice.
    for (const auto& [attribute, value] : NumbersOf(all, unit))
        if (attribute != eBoJi && attribute != eBoJiDamage) numbers[attribute] = value;
    std::vector<AttributeValue> strength;
    for (const auto& [attribute, value] : numbers) strength.push_back({static_cast<int32_t>(attribute), value});
    return strength;
}

// 0 means that he doesn't own the soldier; those made by NewSoldier without stars given have 1.
uint32_t StarsOf(Player& player, int32_t soldier) {
    for (const auto& one : player.State<Msg::S2CGetSoldiers>().Soldiers())
        if (one->Id() == static_cast<uint32_t>(soldier)) return one->Star();
    return 0;
}

// `more` are bonuses of this fight alone.
std::shared_ptr<Msg::AttributeInfo> WorthOf(const Bonuses& growth, int32_t id, const Bonuses& more) {
    auto worth = std::make_shared<Msg::AttributeInfo>();
    worth->SetId(static_cast<uint32_t>(id));
    Unit unit = Find(id);
    const bool isHero = !IdRanges::Soldiers.Has(id);
    auto numbers = isHero ? unit.Numbers : NumbersOf(growth, unit);  // heroes fight by their rows
    // The factor scales the attack after growth but before the bonuses of the fight, which are
    // added unscaled.
    numbers[eAddAttack] *= unit.Factor;
    if (isHero) unit.Calling = Occupation::Null;  // bonds of a calling are for its soldiers, as on the attacker's side
    // Bonuses for heroes, for everybody or for this very id still reach a hero; the line above
    // takes away just his calling.
    for (const auto& [attribute, value] : SumOf(more, unit)) {
        // A bonus of 15 percent is sent as 0.15 and not worked into the attack here. The
        // percentages from growth are in the totals already, so these shares come from this fight
        // alone.
        const bool isShare = attribute == eAttack || attribute == eLife;  // clients take these as parts of 1
        numbers[attribute] += isShare ? value / 100 : value;
    }
    for (const auto& [attribute, value] : numbers) {
        const auto& told = worth->Attributes().emplace_back(std::make_shared<Msg::AttributeBaseInfo>());
        told->SetAttributeId(static_cast<uint32_t>(attribute));
        told->SetAttValue(value);
    }
    return worth;
}

}  // namespace

// All players get the same buff in the same week. With four buffs, week 10 picks index 10 % 4 = 2,
// the third in table order. Another row in the table changes the divisor and so may change the
// running week's buff. Without any buffs the result is null, which also avoids dividing by zero.
const BossBuffConfig* BuffOfWeek() {
    constexpr int32_t First = 101;
    std::vector<const BossBuffConfig*> buffs;
    for (const auto& row : DataConfig::Get<BossBuffDataConfig>().values)
        if (row->id >= First) buffs.push_back(row.get());
    return buffs.empty() ? nullptr : buffs[WeekAt(TimeStamp()) % buffs.size()];
}

std::vector<std::shared_ptr<Msg::AttributeInfo>> WorthOf(Player& player, const ArenaLineup::Units& units) {
    Bonuses bonuses;
    if (const auto* buff = BuffOfWeek()) bonuses = buff->attribute;
    for (const BondArenaConfig* bond : ArenaLineup::BondsOf(units))
        bonuses.insert(bonuses.end(), bond->attribute.begin(), bond->attribute.end());
    // Gathered once for the whole line-up, since it doesn't depend on the unit.
    const Bonuses growth = GrowthOf(player);
    std::vector<std::shared_ptr<Msg::AttributeInfo>> all;
    // A soldier may stand in several places but is described once, so the client finds his numbers
    // by id. The round brackets matter: with braces this would be a set of two iterators. The 0 of
    // empty places is left out.
    for (const int32_t unit : std::set(units.begin(), units.end()))
        if (unit) all.push_back(WorthOf(growth, unit, bonuses));
    return all;
}

// Lists the helping skills of the legendary units, place by place. Just the first skill of the row
// for the unit's current stars is looked at, and a passive one isn't listed.
std::vector<uint32_t> HelpOf(Player& player, const ArenaLineup::Units& units) {
    std::vector<uint32_t> help;
    for (const int32_t unit : units) {
        if (Find(unit).Of != Rank::Legend) continue;
        const auto* star =
            DataConfig::Get<StarDataConfig>().GetTaskByIdAndNum(unit, static_cast<int32_t>(StarsOf(player, unit)));
        if (star && !star->AssistanceSkill.empty() && !IsPassive(star->AssistanceSkill.front()))
            help.push_back(uint32_t(star->AssistanceSkill.front()));
    }
    return help;
}

// Counts every filled place, so a soldier who stands in three places counts three times, unlike in
// WorthOf. The week's buff and the bonds are not part of it.
uint32_t PowerOf(Player& player, const Msg::ArenaLineupInfo& lineup) {
    constexpr int32_t LevelOfHelp = 1;  // of all skills that help an army
    const auto units = ArenaLineup::From(lineup.HeroAndSoldierIds());
    const Bonuses growth = GrowthOf(player);
    float sum = 0;
    for (const int32_t id : units) {
        if (!id) continue;  // or what all gain would count for empty places, too
        const Unit unit = Find(id);
        // The rank's factor weighs each unit before the sum; the helpers are added for the army as
        // a whole by OfArmy.
        sum += CombatPower::OfUnit(StrengthOf(growth, unit)) * CombatPower::FactorOf(unit.Of);
    }
    const auto helpers = static_cast<int32_t>(HelpOf(player, units).size());
    return static_cast<uint32_t>(CombatPower::OfArmy(sum, helpers * LevelOfHelp));
}

std::shared_ptr<Msg::ArenaLineupInfo> FirstLineup(Player& player) {
    // Nearest to the enemy first. Defenders look to the left.
    constexpr size_t Order[] = {3, 0, 6, 4, 1, 7, 5, 2, 8};
    // A chosen unit with the key it is sorted by below.
    struct Choice {
        int32_t Id;
        bool IsFar;
    };
    // All places start as 0, which stands for empty throughout. The hero takes place 0, so the
    // soldiers begin at 1.
    ArenaLineup::Units chosen{};
    ArenaLineup::Place(chosen, 0, static_cast<int32_t>(player.Role().HeroId()));
    // The rarest first, and of these the ones with the most stars. Some stand there more than once.
    auto soldiers = player.State<Msg::S2CGetSoldiers>().Soldiers();
    // Sorts a copy, so the player's own list keeps its order. Rank is compared before stars: a
    // legendary soldier with two stars comes before an epic one with six. Equals stay in the order
    // he got them.
    std::ranges::stable_sort(soldiers, std::greater(), [](const auto& one) {
        return std::pair(Find(static_cast<int32_t>(one->Id())).Of, one->Star());
    });
    // Goes round the soldiers until the places are full or a whole round has placed nobody. With
    // nine places and three soldiers who may repeat, the rounds fill places 1 to 3, 4 to 6, then 7
    // and 8. Without soldiers the loop doesn't start.
    for (size_t place = 1, failures = 0; place < chosen.size() && failures < soldiers.size();) {
        failures = 0;
        for (const auto& soldier : soldiers) {
            const auto id = static_cast<int32_t>(soldier->Id());
            // A unique soldier who stands there already would be moved and not added, so he counts
            // as a failure; otherwise place would advance past an empty one.
            const bool moves = ArenaLineup::IsUnique(id) && std::ranges::count(chosen, id);
            // The place is tested again here because the line-up can become full in the middle of
            // a round.
            if (place < chosen.size() && !moves && ArenaLineup::Place(chosen, place, id) == ArenaLineup::Put::Done)
                ++place;
            else
                ++failures;
        }
    }
    std::vector<Choice> all;
    for (const int32_t id : chosen) {
        const Occupation calling = Find(id).Calling;
        // Leaves out the empty places, so that those who stand there move up without gaps.
        if (id) all.push_back({id, calling == Occupation::Archer || calling == Occupation::Magician});
    }
    // False sorts before true, so near fighters come first. The sort is stable, so the rarest stay
    // in front within both halves.
    std::ranges::stable_sort(all, {}, &Choice::IsFar);
    ArenaLineup::Units units{};
    // A near hero, an archer and a near soldier become hero, soldier, archer and get the places 3,
    // 0 and 6. Order needs an entry for each place of a line-up.
    for (size_t i = 0; i < all.size(); ++i) units[Order[i]] = all[i].Id;

    auto lineup = std::make_shared<Msg::ArenaLineupInfo>();
    lineup->HeroAndSoldierIds().assign(units.begin(), units.end());
    lineup->SetName("1");
    lineup->SkillIds() = HelpOf(player, units);
    // PowerOf reads the ids from the line-up itself, so they must be assigned before this.
    lineup->SetFight(PowerOf(player, *lineup));
    return lineup;
}

}  // namespace Server::Arena
