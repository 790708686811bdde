#include "server/Gear.h"

#include "engine/Core/Log.h"
#include "engine/Core/Weights.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Messages/S2CGetEquipments.h"
#include "game/Tables/Messages/S2CGetHeroes.h"
#include "game/Tables/Messages/S2CGetRelic.h"
#include "game/Tables/Messages/S2COpObject.h"
#include "server/Answer.h"
#include "server/Bag.h"
#include "server/Mail.h"
#include "server/Units.h"

namespace Server {

std::vector<std::shared_ptr<Msg::Equipment>>& Equipments::Owned(Player& player) {
    return player.State<Msg::S2CGetEquipments>().Equips();
}
Msg::OpEquipment& Equipments::Changes(Msg::S2COpObject& told) {
    if (!told.Equipment()) told.SetEquipment(std::make_shared<Msg::OpEquipment>());
    return *told.Equipment();
}
std::vector<std::shared_ptr<Msg::Relic>>& Relics::Owned(Player& player) {
    return player.State<Msg::S2CGetRelic>().Relics();
}
Msg::OpRelic& Relics::Changes(Msg::S2COpObject& told) {
    if (!told.Relic()) told.SetRelic(std::make_shared<Msg::OpRelic>());
    return *told.Relic();
}

// --- New pieces

namespace {

std::shared_ptr<Msg::EquipmentEntry> NewEntry(uint32_t id) {
    auto entry = std::make_shared<Msg::EquipmentEntry>();
    entry->SetEntryId(id);
    return entry;
}
void AddValue(Msg::EquipmentEntry& entry, float attribute, double value, float target) {
    const auto& bonus = entry.EquipAttributes().emplace_back(std::make_shared<Msg::EquipAttribute>());
    bonus->SetAttributeId(static_cast<uint32_t>(attribute));
    bonus->SetValue(std::round(value * 10) / 10);
    bonus->SetActionObj(static_cast<uint32_t>(target));
}

std::shared_ptr<Msg::EquipmentEntry> BaseOf(int32_t values, uint32_t level) {
    auto entry = NewEntry(0);
    for (const auto& [attribute, value] :
         RowOf<EquipmentEntryConfig>(static_cast<uint32_t>(values)).BaseAt(static_cast<int32_t>(level)))
        AddValue(*entry, static_cast<float>(attribute), value, 0);
    return entry;
}

// "0:6,1:4" are none in 6 of 10 cases, and one in 4.
int32_t DrawCount(const std::string& weights, Engine::Random& random) {
    std::vector<std::vector<int32_t>> choices;
    for (const auto& text : DataConfig::ParseStringList(weights)) {
        choices.push_back(DataConfig::ParseInt(text));
        if (choices.back().size() != 2) return 0;
    }
    const auto place = Engine::DrawByWeight(random, choices, [](const auto& choice) { return choice[1]; });
    return place ? choices[*place][0] : 0;
}

}  // namespace

std::shared_ptr<Msg::EquipmentEntry> BaseEntry(const EquipmentConfig& row, uint32_t level) {
    return BaseOf(row.param, level);
}

void MendBase(Msg::Relic& relic) {
    const auto* row = DataConfig::Get<RelicEquipmentDataConfig>().Find(static_cast<int32_t>(relic.Id()), false);
    if (!row || relic.Entry().empty() || !DataConfig::Get<EquipmentEntryDataConfig>().Find(row->param, false)) return;
    auto& has = relic.Entry().front()->EquipAttributes();
    const auto fresh = BaseOf(row->param, 1);
    for (size_t i = has.size(); i < fresh->EquipAttributes().size(); ++i) has.push_back(fresh->EquipAttributes()[i]);
}

std::shared_ptr<Msg::EquipmentEntry> DrawEntry(const std::string& ids) {
    const auto pool = DataConfig::ParseIntList(ids, ',');
    if (pool.empty()) throw Refusal{InvalidRequest};
    Engine::Random random(Engine::RandomSeed());
    const auto id = static_cast<uint32_t>(pool[static_cast<size_t>(random.Int(static_cast<int32_t>(pool.size())))]);
    auto entry = NewEntry(id);
    // "attribute:value", or with whom it is for.
    const auto parts = DataConfig::ParseFloat(RowOf<EquipmentEffectConfig>(id).att_param);
    if (parts.size() >= 2)
        AddValue(*entry, parts[0], parts[1] * (0.5 + 0.5 * random.Double()), parts.size() > 2 ? parts[2] : 0);
    return entry;
}

template <class Kind>
std::shared_ptr<typename Kind::Piece> NewPiece(const typename Kind::Row& row, uint32_t level) {
    if (row.rank == Rank::Myth) level = 1;
    Engine::Random random(Engine::RandomSeed());
    auto piece = std::make_shared<typename Kind::Piece>();
    piece->SetId(static_cast<uint32_t>(row.id));
    piece->SetOnlyId((uint64_t(random.Next()) << 16) + 1 + uint64_t(random.Int(1 << 16)));
    piece->Entry().push_back(BaseOf(row.param, level));
    if constexpr (std::is_same_v<Kind, Equipments>) {
        piece->SetLevel(level);
        piece->SetIsNewGet(true);
        if (row.profession == VK_Base::Occupation::Null) piece->Entry().push_back(NewEntry(EntryId::FitsAll));
        const auto& base = RowOf<EquipmentEntryConfig>(static_cast<uint32_t>(row.param));
        for (int32_t left = base.att_pool.empty() ? 0 : DrawCount(base.num, random); left > 0; --left)
            piece->Entry().push_back(DrawEntry(base.att_pool));
    } else {
        // The one that may be for a single unit comes first.
        for (const std::string& pool : {row.spEntry.empty() ? row.commonEntry : row.spEntry, row.normalEntry})
            if (!pool.empty()) piece->Entry().push_back(DrawEntry(pool));
    }
    return piece;
}

namespace {

bool IsOfUse(Player& player, const EquipmentConfig& row) {
    return row.profession == VK_Base::Occupation::Null
           || std::ranges::any_of(player.State<Msg::S2CGetHeroes>().Heroes(), [&](const auto& hero) {
                  const auto* known = DataConfig::Get<HeroDataConfig>().Find(static_cast<int32_t>(hero->Id()), false);
                  return known && known->profession == row.profession;
              });
}

// A row that is damaged costs its piece, not the game.
template <class Kind>
void AddFirst(Pieces<Kind>& pieces, const typename Kind::Row& row) try {
    pieces.push_back(NewPiece<Kind>(row, 1));
} catch (const Refusal&) {
    Engine::Log::Error("server: nobody gets a piece " + std::to_string(row.id) + ", whose values are missing");
}

// The weapons of the player's heroes, a simple piece for each other place, and some relics.
void FirstEquipment(Player& player, Msg::S2CGetEquipments& equipment) {
    for (const auto& row : DataConfig::Get<EquipmentDataConfig>().values) {
        if (row->rank == Rank::Rare && IsOfUse(player, *row)) AddFirst<Equipments>(equipment.Equips(), *row);
    }
}
void FirstRelics(Player&, Msg::S2CGetRelic& relics) {
    for (const auto& row : DataConfig::Get<RelicEquipmentDataConfig>().values)
        if (row->rank == Rank::Rare) AddFirst<Relics>(relics.Relics(), *row);
}

const Beginning s_firstGear[] = {Beginning(FirstEquipment), Beginning(FirstRelics)};

}  // namespace

std::shared_ptr<Msg::Equipment> DrawEquipment(Player& player, const Amounts& weights, uint32_t level,
                                              EquipmentWish wish) {
    Engine::Random random(Engine::RandomSeed());
    const auto drawn = Engine::DrawByWeight(random, weights, [](const auto& rank) { return rank.second; });
    if (!drawn) return {};
    const auto suits = [&](const EquipmentConfig& row) {
        const bool isOfClass = wish.Class == VK_Base::Occupation::Null
                                   ? IsOfUse(player, row)
                                   : row.profession == VK_Base::Occupation::Null || row.profession == wish.Class;
        return isOfClass && (wish.Part == EquipmentPart::All || row.equipment == wish.Part);
    };
    std::vector<const EquipmentConfig*> rows;
    for (const auto& row : DataConfig::Get<EquipmentDataConfig>().values)
        if (static_cast<int32_t>(row->rank) == weights.EntryAt(*drawn).first && suits(*row)) rows.push_back(row.get());
    if (rows.empty()) return {};
    return NewPiece<Equipments>(*rows[static_cast<size_t>(random.Int(static_cast<int32_t>(rows.size())))], level);
}

// --- What the player has

template <class Kind>
std::shared_ptr<typename Kind::Piece> FindPiece(Player& player, uint64_t onlyId) {
    const auto& owned = Kind::Owned(player);
    const auto found = std::ranges::find_if(owned, [&](const auto& piece) { return piece->OnlyId() == onlyId; });
    if (found == owned.end()) throw Refusal{InvalidRequest};
    return *found;
}

template <class Kind>
void TellOfChange(Player& player, const Pieces<Kind>& changed, const std::shared_ptr<Msg::Hero>& hero) {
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
void Take(Player& player, const std::vector<uint64_t>& onlyIds) {
    Msg::S2COpObject change;
    for (const uint64_t onlyId : onlyIds) {
        const auto piece = FindPiece<Kind>(player, onlyId);
        if (!piece->HeroIds().empty()) throw Refusal{InvalidRequest};
        std::erase(Kind::Owned(player), piece);
        Kind::Changes(change).Delete().push_back(onlyId);
    }
    player.Push(change);
}

template <class Kind>
void Receive(Player& player, const Pieces<Kind>& pieces, std::vector<std::shared_ptr<Msg::Item>>& told) {
    if (pieces.empty()) return;
    Msg::S2COpObject change;
    std::vector<std::shared_ptr<Msg::Item>> surplus;
    for (const auto& piece : pieces) {
        const auto& item = told.emplace_back(std::make_shared<Msg::Item>());
        item->SetId(piece->Id());
        item->SetNum(1);
        if constexpr (std::is_same_v<Kind, Equipments>) {
            MendLevel(*piece);
            item->SetEquip(piece);
            if (!RoomForEquipment(player)) {
                surplus.push_back(item);
                continue;
            }
        } else {
            MendBase(*piece);
            item->SetRelic(piece);
        }
        Kind::Owned(player).push_back(piece);
        Kind::Changes(change).Insert().push_back(piece);
    }
    if (surplus.size() < pieces.size()) player.Push(change);
    if (!surplus.empty()) SendMail(player, LetterId::FullBag, std::move(surplus));
}

namespace {

template <class Kind>
void GivePieces(Player& player, const typename Kind::Row& row, int32_t count, uint32_t level,
                std::vector<std::shared_ptr<Msg::Item>>& told) {
    Pieces<Kind> pieces;
    for (; count > 0; --count) pieces.push_back(NewPiece<Kind>(row, level));
    Receive<Kind>(player, pieces, told);
}

}  // namespace

Amounts Times(const Amounts& goods, uint32_t count) {
    Amounts all;
    for (const auto& [item, one] : goods) {
        const int64_t sum = int64_t(one) * count;
        if (sum > std::numeric_limits<int32_t>::max()) throw Refusal{NotEnough};
        all[item] = static_cast<int32_t>(sum);
    }
    return all;
}

void AddGoods(Amounts& sum, const Amounts& goods) {
    for (const auto& [item, count] : goods) sum[item] += count;
}

void Pay(Player& player, const Amounts& price) {
    for (const auto& [item, count] : price)
        if (count < 0 || player.ItemCount(static_cast<uint32_t>(item)) < static_cast<uint32_t>(count))
            throw Refusal{NotEnough};
    for (const auto& [item, count] : price) player.ChangeItem(static_cast<uint32_t>(item), -int64_t(count));
}

void Give(Player& player, const Amounts& goods, std::vector<std::shared_ptr<Msg::Item>>& told, uint32_t level) {
    for (const auto& [id, count] : goods) {
        if (const auto* equipment = DataConfig::Get<EquipmentDataConfig>().Find(id, false)) {
            GivePieces<Equipments>(player, *equipment, count, level, told);
        } else if (const auto* relic = DataConfig::Get<RelicEquipmentDataConfig>().Find(id, false)) {
            GivePieces<Relics>(player, *relic, count, level, told);
        } else if (const auto instead = DoubleOf(player, id); !instead.empty()) {
            Give(player, instead, told);
        } else {
            player.ChangeItem(static_cast<uint32_t>(id), count);
            const auto& item = told.emplace_back(std::make_shared<Msg::Item>());
            item->SetId(static_cast<uint32_t>(id));
            item->SetNum(static_cast<uint32_t>(count));
        }
    }
}

template std::shared_ptr<Msg::Equipment> FindPiece<Equipments>(Player&, uint64_t);
template std::shared_ptr<Msg::Relic> FindPiece<Relics>(Player&, uint64_t);
template void TellOfChange<Equipments>(Player&, const Pieces<Equipments>&, const std::shared_ptr<Msg::Hero>&);
template void TellOfChange<Relics>(Player&, const Pieces<Relics>&, const std::shared_ptr<Msg::Hero>&);
template void Receive<Equipments>(Player&, const Pieces<Equipments>&, std::vector<std::shared_ptr<Msg::Item>>&);
template void Receive<Relics>(Player&, const Pieces<Relics>&, std::vector<std::shared_ptr<Msg::Item>>&);
template void Take<Equipments>(Player&, const std::vector<uint64_t>&);
template void Take<Relics>(Player&, const std::vector<uint64_t>&);

}  // namespace Server
