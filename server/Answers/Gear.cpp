// What heroes wear: equipment and relics.
#include "server/Gear.h"

#include "engine/Core/Numbers.h"
#include "engine/Core/Random.h"
#include "game/DuveDez/Config/Economy/ItemConfig.h"
#include "game/DuveDez/Config/Growth/EquipmentConfig.h"
#include "game/DuveDez/Config/Units/HeroConfig.h"
#include "game/DuveDez/Msg/C2SEquipBagLvUp.h"
#include "game/DuveDez/Msg/C2SLookEquip.h"
#include "game/DuveDez/Msg/C2SSellEquip.h"
#include "game/DuveDez/Msg/C2STakeOffEquip.h"
#include "game/DuveDez/Msg/C2STakeOffRelic.h"
#include "game/DuveDez/Msg/C2SWearEquip.h"
#include "game/DuveDez/Msg/C2SWearRelic.h"
#include "game/DuveDez/Msg/Role.h"
#include "game/DuveDez/Msg/S2CEquipBagLvUp.h"
#include "game/DuveDez/Msg/S2CGetEquipments.h"
#include "game/DuveDez/Msg/S2CGetHeroes.h"
#include "game/DuveDez/Msg/S2CGetRelic.h"
#include "game/DuveDez/Msg/S2CLookEquip.h"
#include "game/DuveDez/Msg/S2COpObject.h"
#include "game/DuveDez/Msg/S2CSellEquip.h"
#include "game/DuveDez/Msg/S2CTakeOffEquip.h"
#include "game/DuveDez/Msg/S2CTakeOffRelic.h"
#include "game/DuveDez/Msg/S2CWearEquip.h"
#include "game/DuveDez/Msg/S2CWearRelic.h"
#include "server/Answer.h"
#include "server/Errors.h"

namespace Server {
namespace {

constexpr uint32_t FitsAll = 501;  // an entry

// Where equipment and relics differ.
struct Equipments {
    using Piece = Msg::Equipment;
    using Row = EquipmentConfig;
    static auto& Owned(Player& player) { return player.State<Msg::S2CGetEquipments>().Equips(); }
    static auto& Worn(Msg::Hero& hero) { return hero.EquipOnlyIds(); }
    static auto& Changes(Msg::S2COpObject& told) {
        if (!told.Equipment()) told.SetEquipment(std::make_shared<Msg::OpEquipment>());
        return *told.Equipment();
    }
    static bool Fits(const Piece& piece, const Row& row, uint32_t heroId) {
        const auto* hero = DataConfig::Get<HeroDataConfig>().Find(static_cast<int32_t>(heroId), false);
        return (hero && hero->profession == row.profession)
               || std::ranges::any_of(piece.Entry(), [](const auto& entry) { return entry->EntryId() == FitsAll; });
    }
};
struct Relics {
    using Piece = Msg::Relic;
    using Row = RelicConfig;
    static auto& Owned(Player& player) { return player.State<Msg::S2CGetRelic>().Relics(); }
    static auto& Worn(Msg::Hero& hero) { return hero.RelicOnlyIds(); }
    static auto& Changes(Msg::S2COpObject& told) {
        if (!told.Relic()) told.SetRelic(std::make_shared<Msg::OpRelic>());
        return *told.Relic();
    }
    static bool Fits(const Piece&, const Row&, uint32_t) { return true; }
};

template <class Kind>
using Pieces = std::vector<std::shared_ptr<typename Kind::Piece>>;

template <class Kind>
auto FindPiece(Player& player, uint64_t onlyId) {
    auto& owned = Kind::Owned(player);
    const auto found = std::ranges::find_if(owned, [&](const auto& piece) { return piece->OnlyId() == onlyId; });
    if (found == owned.end()) throw Refusal{InvalidRequest};
    return found;
}

template <class Row>
const Row& RowOf(uint32_t id) {
    const Row* row = DataConfig::Get<typename Row::Table>().Find(static_cast<int32_t>(id), false);
    if (!row) throw Refusal{InvalidRequest};
    return *row;
}

std::shared_ptr<Msg::Hero> FindHero(Player& player, uint32_t heroId) {
    const auto& heroes = player.State<Msg::S2CGetHeroes>().Heroes();
    const auto found = std::ranges::find_if(heroes, [&](const auto& hero) { return hero->Id() == heroId; });
    if (found == heroes.end()) throw Refusal{InvalidRequest};
    return *found;
}

// --- New pieces

double RoundToTenth(double value) {
    return std::round(value * 10) / 10;
}

std::shared_ptr<Msg::EquipmentEntry> NewEntry(uint32_t id) {
    auto entry = std::make_shared<Msg::EquipmentEntry>();
    entry->SetEntryId(id);
    return entry;
}
void AddValue(Msg::EquipmentEntry& entry, float attribute, double value, float target) {
    const auto& bonus = entry.EquipAttributes().emplace_back(std::make_shared<Msg::EquipAttribute>());
    bonus->SetAttributeId(static_cast<uint32_t>(attribute));
    bonus->SetValue(RoundToTenth(value));
    bonus->SetActionObj(static_cast<uint32_t>(target));
}

// What every such piece has, "attribute:value at level 1:growth".
std::shared_ptr<Msg::EquipmentEntry> BaseEntry(const EquipmentEntryConfig& base, uint32_t level) {
    auto entry = NewEntry(0);
    for (const auto& text : DataConfig::ParseStringList(base.baseatt)) {
        const auto parts = DataConfig::ParseFloat(text);
        if (parts.size() == 3) AddValue(*entry, parts[0], parts[1] + parts[2] * (double(level) - 1), 0);
    }
    return entry;
}

// One of a pool, "attribute:value" or "attribute:value:target", with half to all of its value.
std::shared_ptr<Msg::EquipmentEntry> DrawEntry(const std::vector<int32_t>& pool, Engine::Random& random) {
    const auto id = static_cast<uint32_t>(pool.at(static_cast<size_t>(random.Int(static_cast<int32_t>(pool.size())))));
    auto entry = NewEntry(id);
    const auto parts = DataConfig::ParseFloat(RowOf<EquipmentEffectConfig>(id).att_param);
    if (parts.size() >= 2)
        AddValue(*entry, parts[0], parts[1] * (0.5 + 0.5 * random.Double()), parts.size() > 2 ? parts[2] : 0);
    return entry;
}

// "0:6,1:4" are none in 6 of 10 cases, and one in 4.
int32_t DrawCount(const std::string& weights, Engine::Random& random) {
    std::vector<std::vector<int32_t>> choices;
    int32_t sum = 0;
    for (const auto& text : DataConfig::ParseStringList(weights)) {
        choices.push_back(DataConfig::ParseInt(text));
        if (choices.back().size() != 2) return 0;
        sum += choices.back()[1];
    }
    int32_t drawn = random.Int(sum);
    for (const auto& choice : choices)
        if ((drawn -= choice[1]) < 0) return choice[0];
    return 0;
}

template <class Kind>
std::shared_ptr<typename Kind::Piece> NewPiece(const typename Kind::Row& row, uint32_t level) {
    Engine::Random random(Engine::RandomSeed());
    auto piece = std::make_shared<typename Kind::Piece>();
    piece->SetId(static_cast<uint32_t>(row.id));
    piece->SetOnlyId((uint64_t(random.Next()) << 16) + 1 + uint64_t(random.Int(1 << 16)));
    const auto& base = RowOf<EquipmentEntryConfig>(static_cast<uint32_t>(row.param));
    piece->Entry().push_back(BaseEntry(base, level));
    if constexpr (std::is_same_v<Kind, Equipments>) {
        piece->SetLevel(level);
        piece->SetIsNewGet(true);
        if (row.profession == VK_Base::Occupation::Null) piece->Entry().push_back(NewEntry(FitsAll));
        const auto pool = DataConfig::ParseIntList(base.att_pool, ',');
        for (int32_t left = pool.empty() ? 0 : DrawCount(base.num, random); left > 0; --left)
            piece->Entry().push_back(DrawEntry(pool, random));
    } else {
        // The one that may be for a single unit comes first.
        for (const std::string& text : {row.spEntry.empty() ? row.commonEntry : row.spEntry, row.normalEntry})
            if (const auto pool = DataConfig::ParseIntList(text, ','); !pool.empty())
                piece->Entry().push_back(DrawEntry(pool, random));
    }
    return piece;
}

bool IsOfUse(Player& player, const EquipmentConfig& row) {
    return row.profession == VK_Base::Occupation::Null
           || std::ranges::any_of(player.State<Msg::S2CGetHeroes>().Heroes(), [&](const auto& hero) {
                  return RowOf<HeroConfig>(hero->Id()).profession == row.profession;
              });
}

// The weapons of the player's heroes, a simple piece for each other place, and some relics.
void FirstEquipment(Player& player, Msg::S2CGetEquipments& equipment) {
    for (const auto& row : DataConfig::Get<EquipmentDataConfig>().values) {
        if (row->rank == Rank::Rare && IsOfUse(player, *row)) equipment.Equips().push_back(NewPiece<Equipments>(*row, 1));
    }
}
void FirstRelics(Player&, Msg::S2CGetRelic& relics) {
    for (const auto& row : DataConfig::Get<RelicEquipmentDataConfig>().values)
        if (row->rank == Rank::Rare) relics.Relics().push_back(NewPiece<Relics>(*row, 1));
}

template <class Kind>
void Hand(Player& player, const Pieces<Kind>& pieces, std::vector<std::shared_ptr<Msg::Item>>& told) {
    if (pieces.empty()) return;
    Msg::S2COpObject change;
    for (const auto& piece : pieces) {
        Kind::Owned(player).push_back(piece);
        Kind::Changes(change).Insert().push_back(piece);
        const auto& item = told.emplace_back(std::make_shared<Msg::Item>());
        item->SetId(piece->Id());
        item->SetNum(1);
        if constexpr (std::is_same_v<Kind, Equipments>)
            item->SetEquip(piece);
        else
            item->SetRelic(piece);
    }
    player.Push(change);
}

template <class Kind>
void GivePieces(Player& player, const typename Kind::Row& row, int32_t count, uint32_t level,
                std::vector<std::shared_ptr<Msg::Item>>& told) {
    Pieces<Kind> pieces;
    for (; count > 0; --count) pieces.push_back(NewPiece<Kind>(row, level));
    Hand<Kind>(player, pieces, told);
}

// --- Wearing

// Of a place that the hero's record lacks, too.
template <class Part>
uint64_t& PlaceOf(std::vector<uint64_t>& worn, Part part) {
    const auto place = static_cast<size_t>(part);
    if (worn.size() <= place) worn.resize(place + 1);
    return worn[place];
}

template <class Kind>
void Tell(Player& player, const Pieces<Kind>& changed, const std::shared_ptr<Msg::Hero>& hero) {
    if (changed.empty()) return;
    Msg::S2COpObject change;
    Kind::Changes(change).Update() = changed;
    if (hero) {
        change.SetHero(std::make_shared<Msg::OpHero>());
        change.Hero()->Update().push_back(hero);
    }
    player.Push(change);
}

template <class Kind>
void Change(Pieces<Kind>& changed, const std::shared_ptr<typename Kind::Piece>& piece, uint32_t hero, bool wears) {
    std::erase(piece->HeroIds(), hero);
    if (wears) piece->HeroIds().push_back(hero);
    if (!std::ranges::count(changed, piece)) changed.push_back(piece);
}

// The pieces that change, with what the hero wore before.
template <class Kind>
Pieces<Kind> Wear(Player& player, const std::vector<uint64_t>& onlyIds, uint32_t heroId) {
    const auto hero = FindHero(player, heroId);
    Pieces<Kind> changed;
    for (const uint64_t onlyId : onlyIds) {
        const auto piece = *FindPiece<Kind>(player, onlyId);
        const auto& row = RowOf<typename Kind::Row>(piece->Id());
        if (!Kind::Fits(*piece, row, heroId)) throw Refusal{InvalidRequest};
        uint64_t& place = PlaceOf(Kind::Worn(*hero), row.equipment);
        if (place == onlyId) continue;
        if (place) Change<Kind>(changed, *FindPiece<Kind>(player, place), heroId, false);
        place = onlyId;
        Change<Kind>(changed, piece, heroId, true);
    }
    Tell<Kind>(player, changed, hero);
    return changed;
}

template <class Kind>
std::shared_ptr<typename Kind::Piece> TakeOff(Player& player, uint64_t onlyId, uint32_t heroId) {
    const auto hero = FindHero(player, heroId);
    const auto piece = *FindPiece<Kind>(player, onlyId);
    uint64_t& place = PlaceOf(Kind::Worn(*hero), RowOf<typename Kind::Row>(piece->Id()).equipment);
    if (place != onlyId) throw Refusal{InvalidRequest};
    place = 0;
    Pieces<Kind> changed;
    Change<Kind>(changed, piece, heroId, false);
    Tell<Kind>(player, changed, hero);
    return piece;
}

void WearEquip(Player& player, const Msg::C2SWearEquip& request, Msg::S2CWearEquip& reply) {
    reply.Equip() = Wear<Equipments>(player, request.EquipId(), request.HeroId());
}
void WearRelic(Player& player, const Msg::C2SWearRelic& request, Msg::S2CWearRelic& reply) {
    reply.Relic() = Wear<Relics>(player, request.OnlyId(), request.HeroId());
}
void TakeOffEquip(Player& player, const Msg::C2STakeOffEquip& request, Msg::S2CTakeOffEquip& reply) {
    reply.SetEquip(TakeOff<Equipments>(player, request.EquipId(), request.HeroId()));
}
void TakeOffRelic(Player& player, const Msg::C2STakeOffRelic& request, Msg::S2CTakeOffRelic& reply) {
    reply.SetRelic(TakeOff<Relics>(player, request.OnlyId(), request.HeroId()));
}

// They are no longer new.
void LookEquip(Player& player, const Msg::C2SLookEquip& request, Msg::S2CLookEquip& reply) {
    Pieces<Equipments> changed;
    for (const uint64_t onlyId : request.EquipIds()) {
        const auto piece = *FindPiece<Equipments>(player, onlyId);
        if (!piece->IsNewGet()) continue;
        piece->SetIsNewGet(false);
        changed.push_back(piece);
    }
    Tell<Equipments>(player, changed, nullptr);
    reply.EquipIds() = request.EquipIds();
}

void SellEquip(Player& player, const Msg::C2SSellEquip& request, Msg::S2CSellEquip& reply) {
    SerializationConfigBase::IntMap earned;
    Msg::S2COpObject change;
    for (const uint64_t onlyId : request.EquipId()) {
        const auto found = FindPiece<Equipments>(player, onlyId);
        if (!(*found)->HeroIds().empty()) throw Refusal{InvalidRequest};
        const auto price = RowOf<EquipmentConfig>((*found)->Id()).PriceAt(static_cast<int32_t>((*found)->Level()));
        earned[price.first] += price.second;
        Equipments::Owned(player).erase(found);
        Equipments::Changes(change).Delete().push_back(onlyId);
    }
    if (earned.empty()) throw Refusal{InvalidRequest};
    player.Push(change);
    Give(player, earned, reply.Items());
}

void EquipBagLvUp(Player& player, const Msg::C2SEquipBagLvUp&, Msg::S2CEquipBagLvUp& reply) {
    const uint32_t next = player.Role().EquipBagLv() + 1;
    for (const auto& [item, count] : RowOf<BagConfig>(next).item)
        player.ChangeItem(static_cast<uint32_t>(item), -int64_t(count));
    player.Role().SetEquipBagLv(next);
    reply.SetLv(next);
}

const Beginning s_beginnings[] = {Beginning(FirstEquipment), Beginning(FirstRelics)};
const Answer s_answers[] = {
    Answer(WearEquip), Answer(TakeOffEquip), Answer(WearRelic),    Answer(TakeOffRelic),
    Answer(LookEquip), Answer(SellEquip),    Answer(EquipBagLvUp),
};

}  // namespace

void Give(Player& player, const SerializationConfigBase::IntMap& goods, std::vector<std::shared_ptr<Msg::Item>>& told,
          uint32_t level) {
    for (const auto& [id, count] : goods) {
        if (const auto* equipment = DataConfig::Get<EquipmentDataConfig>().Find(id, false)) {
            GivePieces<Equipments>(player, *equipment, count, level, told);
        } else if (const auto* relic = DataConfig::Get<RelicEquipmentDataConfig>().Find(id, false)) {
            GivePieces<Relics>(player, *relic, count, level, told);
        } else {
            player.ChangeItem(static_cast<uint32_t>(id), count);
            const auto& item = told.emplace_back(std::make_shared<Msg::Item>());
            item->SetId(static_cast<uint32_t>(id));
            item->SetNum(static_cast<uint32_t>(count));
        }
    }
}

std::shared_ptr<Msg::Equipment> DrawEquipment(Player& player, const SerializationConfigBase::IntMap& weights,
                                              uint32_t level) {
    Engine::Random random(Engine::RandomSeed());
    int32_t sum = 0;
    for (const auto& [rank, weight] : weights) sum += weight;
    if (sum <= 0) return {};
    int32_t drawn = random.Int(sum);
    for (const auto& [rank, weight] : weights) {
        if ((drawn -= weight) >= 0) continue;
        std::vector<const EquipmentConfig*> rows;
        for (const auto& row : DataConfig::Get<EquipmentDataConfig>().values)
            if (static_cast<int32_t>(row->rank) == rank && IsOfUse(player, *row)) rows.push_back(row.get());
        if (rows.empty()) return {};
        return NewPiece<Equipments>(*rows[static_cast<size_t>(random.Int(static_cast<int32_t>(rows.size())))], level);
    }
    return {};
}

void Receive(Player& player, const std::vector<std::shared_ptr<Msg::Equipment>>& pieces,
             std::vector<std::shared_ptr<Msg::Item>>& told) {
    Hand<Equipments>(player, pieces, told);
}

}  // namespace Server
