#include "server/Island.h"

#include <set>

#include "engine/Core/Weights.h"
#include "game/Tables/Config/Battle/LuckConfig.h"
#include "game/Tables/Config/Growth/CombatPower.h"
#include "game/Tables/Config/Growth/StarTaskConfig.h"
#include "game/Tables/Config/IdRanges.h"
#include "game/Tables/Config/IslandIds.h"
#include "game/Tables/Config/Maps/TrialCamp.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/MonsterConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/AttributeBaseInfo.h"
#include "game/Tables/Messages/AttributeInfo.h"
#include "game/Tables/Messages/CampBossInfo.h"
#include "game/Tables/Messages/CampInfo.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/KeptIslandPoints.h"
#include "game/Tables/Messages/PosXY.h"
#include "game/Tables/Messages/S2CApplyTrialCampInfo.h"
#include "game/Tables/Messages/S2CGetSoldiers.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "game/Tables/Messages/Soldier.h"
#include "game/Tables/Messages/TrialBossAttribute.h"
#include "game/Tables/Messages/TrialCampLoginInfo.h"
#include "game/Tables/Messages/TrialCampSoldier.h"
#include "server/Errors.h"
#include "server/Units.h"

namespace Server::Island {
namespace {

constexpr int32_t FirstArea = 1;  // where a run begins

template <class List>
const auto& OneOf(const List& list, Engine::Random& random) {
    return list[static_cast<size_t>(random.Int(static_cast<int32_t>(list.size())))];
}

using Weights = std::vector<std::pair<uint32_t, int32_t>>;

// Some ids, each once, as likely as their weights say.
Ids Pick(Weights weights, size_t count, Engine::Random& random) {
    Ids picked;
    while (picked.size() < count && !weights.empty()) {
        const auto drawn = Engine::DrawByWeight(random, weights, [](const auto& one) { return one.second; });
        const size_t place = drawn.value_or(weights.size() - 1);
        picked.push_back(weights[place].first);
        weights.erase(weights.begin() + static_cast<ptrdiff_t>(place));
    }
    return picked;
}

// The same ids in another order are no other offer.
Ids PickOffer(Weights weights, const Ids& instead, uint32_t seed) {
    Engine::Random random(seed);
    const Ids picked = Pick(weights, 3, random);
    if (!std::ranges::is_permutation(picked, instead)) return picked;
    // Without one of them it is surely another one, if the rest is enough for it.
    std::erase_if(weights, [&picked](const auto& one) { return one.first == picked.back(); });
    return weights.size() < picked.size() ? Ids() : Pick(std::move(weights), 3, random);
}

// "unit:place:star:size"
std::shared_ptr<Msg::CampBossInfo> Guard(const std::string& text) {
    std::vector<int32_t> parts = DataConfig::ParseInt(text);
    parts.resize(4, 1);
    auto guard = std::make_shared<Msg::CampBossInfo>();
    guard->SetBossId(static_cast<uint32_t>(parts[0]));
    guard->SetPosId(static_cast<uint32_t>(parts[1]));
    guard->SetStarLv(static_cast<uint32_t>(parts[2]));
    guard->SetSize(static_cast<uint32_t>(std::max(parts[3], 1)));
    return guard;
}

std::shared_ptr<Msg::Item> Goods(const std::string& text) {
    const std::vector<int32_t> parts = DataConfig::ParseInt(text);
    if (parts.size() < 2) return {};
    auto item = std::make_shared<Msg::Item>();
    item->SetId(static_cast<uint32_t>(parts[0]));
    item->SetNum(static_cast<uint32_t>(parts[1]));
    return item;
}

const TrialMapConfig* RowOf(const Msg::CampInfo& camp) {
    return DataConfig::Get<TrialMapDataConfig>().Find(static_cast<int32_t>(camp.ConfigId()), false);
}
ETileType KindOf(uint32_t cell) {
    const auto* row = DataConfig::Get<TrailCellDataConfig>().Find(static_cast<int32_t>(cell), false);
    return row ? row->tileType : ETileType::eGrass1;
}

// The rows of a strength; the seed decides which of them it is.
const TrialCampConfig* GuardsOf(int32_t strength, Engine::Random& random) {
    const auto rows =
        DataConfig::Get<TrialCampDataConfig>().All([strength](const auto& row) { return row.strength == strength; });
    return rows.empty() ? nullptr : OneOf(rows, random);
}

std::shared_ptr<Msg::CampInfo> DrawCamp(const TrialMapConfig& tile, Engine::Random random, const Ids& soldiers) {
    auto camp = std::make_shared<Msg::CampInfo>();
    camp->SetConfigId(static_cast<uint32_t>(tile.id));
    camp->SetTypeId(static_cast<uint32_t>(tile.cellID));
    switch (KindOf(camp->TypeId())) {
        case ETileType::eResource: {
            const auto choices = DataConfig::ParseStringList(tile.enemyAward);
            if (const auto found = choices.empty() ? nullptr : Goods(OneOf(choices, random)))
                camp->Items().push_back(found);
            break;
        }
        case ETileType::eRandSoldier:
            if (!soldiers.empty()) camp->Soldier().push_back(OneOf(soldiers, random));
            break;
        case ETileType::eRandLuck:
            if (const Ids luck = DrawLuck(random.Next(), {}); !luck.empty()) camp->Fates().push_back(luck.front());
            break;
        case ETileType::eEnemy:
            if (const auto* guards = GuardsOf(tile.campType, random)) {
                for (const std::string& one : guards->guards) camp->BossInfo().push_back(Guard(one));
                camp->BuffIds().assign(guards->buffs.begin(), guards->buffs.end());
            }
            break;
        default: break;
    }
    return camp;
}

}  // namespace

// --- What a seed makes of it

Camps Draw(uint32_t seed, bool beginning, const Ids& soldiers) {
    Camps camps;
    for (const auto& tile : DataConfig::Get<TrialMapDataConfig>().values) {
        const ETileType kind = KindOf(static_cast<uint32_t>(tile->cellID));
        if (kind == ETileType::eGrass1 || kind == ETileType::eStoneOrSea) continue;
        // Each cell has its own numbers, so that a change of one leaves the others as they are.
        if ((tile->areaID == FirstArea) == beginning)
            camps.push_back(DrawCamp(*tile, Engine::Random(seed + static_cast<uint32_t>(tile->id) * 7919), soldiers));
    }
    return camps;
}

Ids DrawSoldiers(uint32_t seed, const Ids& soldiers, const Ids& camp, const Ids& instead) {
    constexpr int32_t Friend = 3;  // of somebody there
    Weights weights;
    for (const uint32_t id : soldiers) weights.emplace_back(id, std::ranges::count(camp, id) ? Friend : 1);
    return PickOffer(std::move(weights), instead, seed);
}

Ids DrawLuck(uint32_t seed, const Ids& has, const Ids& instead) {
    // There nobody learns, gathers or returns, and all soldiers have come before the fight.
    constexpr LuckType Idle[] = {LuckType::ExpRate,       LuckType::ExpRadius,
                                 LuckType::HeroRevive,    LuckType::SummonRankRate,
                                 LuckType::SummonItem,    LuckType::EnhanceMonsterIncreaseDropsCount,
                                 LuckType::AddItemByLevel};
    Weights weights;
    for (const auto& row : DataConfig::Get<LuckDataConfig>().values)
        if (!std::ranges::count(Idle, row->luckType)
            && (row->canRepeat || !std::ranges::count(has, static_cast<uint32_t>(row->id))))
            weights.emplace_back(static_cast<uint32_t>(row->id), std::max(row->weight, 1));
    return PickOffer(std::move(weights), instead, seed);
}

// --- How strong enemies are

namespace {

struct Numbers {
    float Attack = 1, Health = 1;  // of a plain soldier
};
// Soldiers keep what sets their kinds apart; few are worth many where they stand alone.
Numbers NumbersOf(uint32_t unit) {
    constexpr float SoldierAttack = 12, SoldierHealth = 120, HeroAttack = 50, HeroHealth = 500;
    const auto id = static_cast<int32_t>(unit);
    if (const auto* hero = DataConfig::Get<HeroDataConfig>().Find(id, false))
        return {static_cast<float>(hero->atk) / HeroAttack * 3, static_cast<float>(hero->hp) / HeroHealth * 8};
    if (const auto* soldier = DataConfig::Get<SoldierDataConfig>().Find(id, false))
        return {static_cast<float>(soldier->atk) / SoldierAttack, static_cast<float>(soldier->hp) / SoldierHealth};
    const auto* monster = DataConfig::Get<MonsterDataConfig>().Find(id, false);
    switch (monster ? monster->monsterType : MonsterType::Nomal) {
        case MonsterType::Elite: return {1.4f, 2.2f};
        case MonsterType::Boss: return {3, 25};
        default: return {};
    }
}

// Who stands there, in how many bodies.
uint32_t CountOf(const Msg::CampBossInfo& guard) {
    const auto id = static_cast<int32_t>(guard.BossId());
    const auto* soldier = DataConfig::Get<SoldierDataConfig>().Find(id, false);
    const auto* monster = DataConfig::Get<MonsterDataConfig>().Find(id, false);
    const bool isAlone = TrialCamp::IsHero(guard.BossId()) || (soldier && soldier->rank == Rank::Legend)
                         || (monster && monster->monsterType == MonsterType::Boss);
    return isAlone ? 1 : guard.StarLv() * 3;
}

constexpr uint32_t Attack = 1, Health = 3, MoreDamage = 5, LessDamage = 6, Strikes = 7, Steadiness = 8;  // attributes

float PointsOf(const Msg::AttributeInfo& unit) {
    std::vector<AttributeValue> numbers;
    for (const auto& one : unit.Attributes())
        numbers.push_back({static_cast<int32_t>(one->AttributeId()), one->AttValue()});
    return CombatPower::OfUnit(numbers);
}

}  // namespace

std::shared_ptr<Msg::TrialBossAttribute> StrengthOf(const Msg::CampInfo& camp, uint32_t difficulty, int32_t helpers) {
    auto strength = std::make_shared<Msg::TrialBossAttribute>();
    strength->SetFight(0);
    const auto* segment = DataConfig::Get<TrialSegmentDataConfig>().Find(static_cast<int32_t>(difficulty), false);
    const auto* level = segment ? DataConfig::Get<TrialEnemyLevelDataConfig>().Find(segment->level, false) : nullptr;
    const auto* tile = RowOf(camp);
    const auto* guards = tile ? DataConfig::Get<TrialCampDataConfig>().First(
                             [&](const auto& row) { return row.strength == tile->campType; })
                              : nullptr;
    if (!level || !guards) return strength;
    float power = 0;
    for (const auto& guard : camp.BossInfo()) {
        auto& units = strength->Attrs();
        auto unit = std::ranges::find_if(units, [&](const auto& one) { return one->Id() == guard->BossId(); });
        if (unit == units.end()) {
            unit = units.insert(unit, std::make_shared<Msg::AttributeInfo>());
            (*unit)->SetId(guard->BossId());
            const Numbers own = NumbersOf(guard->BossId());
            const std::pair<uint32_t, float> values[] = {{Attack, level->atk * guards->atk * own.Attack},
                                                         {Health, level->hp * guards->hp * own.Health},
                                                         {MoreDamage, static_cast<float>(level->damageRate)},
                                                         {LessDamage, static_cast<float>(level->defentrate)},
                                                         {Strikes, static_cast<float>(level->criticalRate)},
                                                         {Steadiness, static_cast<float>(level->resistCrit)}};
            for (const auto& [attribute, value] : values) {
                const auto& added = (*unit)->Attributes().emplace_back(std::make_shared<Msg::AttributeBaseInfo>());
                added->SetAttributeId(attribute);
                added->SetAttValue(std::round(value));
            }
        }
        power += PointsOf(**unit) * static_cast<float>(CountOf(*guard));
    }
    strength->SetFight(static_cast<uint32_t>(CombatPower::OfArmy(power, helpers)));
    return strength;
}

const TrialMapConfig* TileAt(uint32_t x, uint32_t y) {
    return DataConfig::Get<TrialMapDataConfig>().First([x, y](const auto& tile) {
        return tile.tilePosX == static_cast<int32_t>(x) && tile.tilePosY == static_cast<int32_t>(y);
    });
}

bool IsHeld(const Msg::CampInfo& camp) {
    return KindOf(camp.TypeId()) == ETileType::eEnemy;
}

// --- The run

Msg::S2CEnterTrialCampInfo& RunOf(Player& player) {
    const auto& run = player.State<Msg::S2CApplyTrialCampInfo>().CampInfo();
    if (!run) throw Refusal{InvalidRequest};
    return *run;
}

uint32_t DifficultyOf(Player& player) {
    return player.State<Msg::S2CLoginInfo>().TrialInfo()->Diff();
}

void NoteProgress(Player& player) {
    auto& points = player.State<Msg::KeptIslandPoints>().Points();
    const size_t difficulty = std::max(DifficultyOf(player), 1u);
    if (points.size() < difficulty) points.resize(difficulty);
    uint32_t& best = points[difficulty - 1];
    best = std::max(best, player.ItemCount(ItemId::IslandProgress));
}
uint32_t ProgressOf(Player& player, uint32_t difficulty) {
    const auto& points = player.State<Msg::KeptIslandPoints>().Points();
    return difficulty >= 1 && difficulty <= points.size() ? points[difficulty - 1] : 0;
}

Ids SoldiersOf(Player& player) {
    Ids ids;
    for (const auto& soldier : player.State<Msg::S2CGetSoldiers>().Soldiers()) ids.push_back(soldier->Id());
    return ids;
}

int32_t HelpersOf(Player& player) {
    const auto& soldiers = player.State<Msg::S2CGetSoldiers>().Soldiers();
    std::set<int32_t> skills;
    for (const auto& one : RunOf(player).AllSoldiers()) {
        const auto own = std::ranges::find(soldiers, one->SoldierId(), &Msg::Soldier::Id);
        if (one->PosId() == TrialCamp::Bag || own == soldiers.end()) continue;
        const auto* star = DataConfig::Get<StarDataConfig>().GetTaskByIdAndNum(static_cast<int32_t>((*own)->Id()),
                                                                               static_cast<int32_t>((*own)->Star()));
        if (star) std::ranges::remove_copy_if(star->AssistanceSkill, std::inserter(skills, skills.end()), &IsPassive);
    }
    return static_cast<int32_t>(skills.size());
}

Ids CampOf(const Msg::S2CEnterTrialCampInfo& run) {
    Ids ids;
    for (const auto& one : run.AllSoldiers()) ids.push_back(one->SoldierId());
    return ids;
}

Msg::CampInfo& Here(Msg::S2CEnterTrialCampInfo& run) {
    const auto* tile = TileAt(run.PlayerPos()->X(), run.PlayerPos()->Y());
    for (const auto& camp : run.CampInfos())
        if (tile && camp->ConfigId() == static_cast<uint32_t>(tile->id)) return *camp;
    throw Refusal{InvalidRequest};
}

// --- News

void News::Join(uint32_t soldier, uint32_t place) {
    auto& all = RunOf(m_player).AllSoldiers();
    uint64_t last = 0;
    for (const auto& one : all) last = std::max(last, one->OnlyId());
    const auto& joined = all.emplace_back(std::make_shared<Msg::TrialCampSoldier>());
    joined->SetOnlyId(last + 1);
    joined->SetSoldierId(soldier);
    joined->SetStarLv(1);
    joined->SetPosId(place);
    m_told.UpdateSoldiers().push_back(joined);
}

void News::AddLuck(uint32_t luck) {
    Ids& has = RunOf(m_player).FateIds();
    // Wells and offers may hold a card that he has got since, and which acts only once: another one comes instead.
    const auto* row = DataConfig::Get<LuckDataConfig>().Find(static_cast<int32_t>(luck), false);
    if (row && !row->canRepeat && std::ranges::count(has, luck)) luck = DrawLuck(Engine::RandomSeed(), has).front();
    has.push_back(luck);
    m_told.FateIds().push_back(luck);
}

void News::Clear(Msg::CampInfo& camp) {
    camp.SetTypeId(Grass);
    camp.BossInfo().clear();
    for (auto* contents : {&camp.BuffIds(), &camp.Fates(), &camp.Soldier()}) contents->clear();
    camp.Items().clear();
    const auto& changed = m_told.ChangeCampInfos().emplace_back(std::make_shared<Msg::CampInfo>());
    changed->SetConfigId(camp.ConfigId());
    changed->SetTypeId(Grass);
}

void News::Tell() {
    m_told.SetMsgId(0);
    if (!m_told.UpdateSoldiers().empty() || !m_told.FateIds().empty() || !m_told.ChangeCampInfos().empty())
        m_player.Push(m_told);
}

}  // namespace Server::Island
