// The forge: new equipment, higher levels of the mythic, relics made of others, and new effects for them.
#include "engine/Core/Random.h"
#include "game/Tables/Config/Growth/TalentConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Limits.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/C2SForgeEquip.h"
#include "game/Tables/Messages/C2SForgeNewEquip.h"
#include "game/Tables/Messages/C2SRefinedRelic.h"
#include "game/Tables/Messages/C2SSynthesisRelic.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/S2CForgeEquip.h"
#include "game/Tables/Messages/S2CForgeNewEquip.h"
#include "game/Tables/Messages/S2CGetBarrierInfo.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "game/Tables/Messages/S2CRefinedRelic.h"
#include "game/Tables/Messages/S2CSynthesisRelic.h"
#include "server/Answer.h"
#include "server/Gear.h"
#include "server/Tasks.h"

namespace Server {
namespace {

using Crystals = EquipmentMythConfig::Crystals;

// --- New equipment

// As rare as in the player's chapter. Blue crystals keep out what is merely rare; gold ones bring legends, and of four
// pieces one that is mythic.
Amounts Chances(Player& player, uint32_t crystal) {
    // These are weights, not percentages: 3 + 1 makes the four pieces. The return comes before the
    // map is looked up, so progress doesn't matter with a gold crystal.
    if (crystal == ItemId::GoldCrystal) return {{int32_t(Rank::Legend), 3}, {int32_t(Rank::Myth), 1}};
    // The map that counts is the one the player stands before, not the last one he passed. With 12
    // passed, row 13 gives the chapter; if there is no 13, row 12 does; and if neither exists,
    // chapter 1 is used.
    const auto passed = static_cast<int32_t>(player.State<Msg::S2CGetBarrierInfo>().MaxAdoptBarrierId());
    const auto& maps = DataConfig::Get<MapDataConfig>();
    const auto* map = maps.FindOwn(passed + 1);
    if (!map) map = maps.FindOwn(passed);  // he has seen them all
    const auto* chapter = DataConfig::Get<BigmapDataConfig>().Find(map ? map->chapter_id : 1, false);
    Amounts chances = chapter ? chapter->equip : Amounts();
    // Changes the local copy, so the chapter's own table keeps its rare entry for the next call.
    if (crystal == ItemId::BlueCrystal) chances.Remove(int32_t(Rank::Rare));
    return chances;
}

void ForgeNewEquip(Player& player, const Msg::C2SForgeNewEquip& request, Msg::S2CForgeNewEquip& reply) {
    // The request's number for "no wish". The class or the part is then left unset in the wish,
    // and both the price and the draw get it that way.
    constexpr uint32_t any = 100;
    EquipmentWish wish;
    if (request.Profession() != any) wish.Class = static_cast<VK_Base::Occupation>(request.Profession());
    if (request.Pos() != any) wish.Part = static_cast<EquipmentPart>(request.Pos());
    if (request.Lv() > player.Role().MainLevel()) throw Refusal{LevelTooLow};

    const Crystals price = EquipmentMythConfig::ForgingPrice(static_cast<int32_t>(request.Lv()), wish.Class, wish.Part);
    // A price without red crystals means that nothing can be forged for this level, class and
    // part. It is checked before anything is used up.
    if (!price.Red) throw Refusal{InvalidRequest};
    UseUp(player, {{ItemId::RedCrystal, price.Red}});
    // Red crystals are paid for each piece; a blue or a gold one comes on top. Item 0 passes all
    // the branches: the piece then costs red crystals alone, and Chances leaves the chapter's
    // chances as they are.
    if (request.ItemId() == ItemId::BlueCrystal)
        UseUp(player, {{ItemId::BlueCrystal, price.Blue}});
    else if (request.ItemId() == ItemId::GoldCrystal)
        UseUp(player, {{ItemId::GoldCrystal, price.Gold}});
    else if (request.ItemId())
        throw Refusal{InvalidRequest};

    auto piece = DrawEquipment(player, Chances(player, request.ItemId()), request.Lv(), wish);
    if (!piece) throw Refusal{InvalidRequest};
    std::vector<std::shared_ptr<Msg::Item>> told;
    Receive<Equipments>(player, {std::move(piece)}, told);
    reply.SetEquip(told.front());
    Count(player, Deed::GearForged);
}

// --- Mythic equipment

bool ResetsFree(Player& player) {
    // The colon belongs to what is compared. Were the type number 7, "7:" would match "7:1" but
    // not "70:1", which a bare "7" would also match.
    const std::string kind = std::to_string(int32_t(TalentNewConfig::TalentAttributeType::eResetMythicGear)) + ":";
    return std::ranges::any_of(player.State<Msg::S2CLoginInfo>().ActTalentIds(), [&](uint32_t id) {
        return std::ranges::any_of(RowOf<TalentNewConfig>(id).talent,
                                   [&](const std::string& entry) { return entry.starts_with(kind); });
    });
}

// To a higher level, or back to level 1, which gives the stones back.
void ForgeEquip(Player& player, const Msg::C2SForgeEquip& request, Msg::S2CForgeEquip& reply) {
    // The level may only rise, with one exception: 1 is accepted from wherever the piece stands. A
    // piece at level 5 can go to 6 or straight to 9, or back to 1, but not to 5 or 3.
    const auto piece = FindPiece<Equipments>(player, request.EquipId());
    const auto& row = RowOf<EquipmentConfig>(piece->Id());
    const auto now = static_cast<int32_t>(piece->Level()), next = static_cast<int32_t>(request.Lv());
    if (row.rank != Rank::Myth || (next != 1 && next <= now)) throw Refusal{InvalidRequest};
    if (request.Lv() > player.Role().MainLevel()) throw Refusal{LevelTooLow};
    // StoneNum is read as the total for a level, so the difference is what this step costs, and
    // its sign tells the direction. With totals of 30 now and 50 next, 20 stones are taken; going
    // back to a total of 0 gives 30. At a difference of 0 neither branch runs.
    const int32_t stones = EquipmentMythConfig::StoneNum(next) - EquipmentMythConfig::StoneNum(now);
    if (stones > 0) player.ChangeItem(ItemId::MythStone, -stones);
    if (stones < 0) {
        // The fee is for going back only, and is paid before the stones are returned. It falls
        // away if the parameter is missing or if one of the player's talents makes the reset free.
        if (const auto price = ParamConfig::NewGetMap(ParamId::MythReset); price && !ResetsFree(player))
            Pay(player, *price);
        Give(player, {{ItemId::MythStone, -stones}}, reply.Items());
    }
    piece->SetLevel(request.Lv());
    // The first entry holds the base value, which depends on the level, so it has to be worked out
    // again together with it. The other entries stay as they were drawn. The piece must have at
    // least one entry here.
    piece->Entry().front() = BaseEntry(row, request.Lv());
    TellOfChange<Equipments>(player, {piece});
    // A reset isn't forging, so it doesn't count for the tasks.
    if (next > now) Count(player, Deed::GearForged);
    reply.SetEquipId(request.EquipId());
    reply.SetLv(request.Lv());
}

// --- Relics

// The next rarer relic for the same part.
const RelicConfig& Better(const RelicConfig& than) {
    // Looks for the lowest rank above the given one, so a rank that has no relic for this part is
    // skipped: with ranks 2, 4 and 5 in the table, 2 leads to 4. Among equals the first row wins.
    // For the highest rank there is nothing better, and the request is refused.
    const RelicConfig* better = nullptr;
    for (const auto& row : DataConfig::Get<RelicEquipmentDataConfig>().values)
        if (row->equipment == than.equipment && row->rank > than.rank && (!better || row->rank < better->rank))
            better = row.get();
    if (!better) throw Refusal{InvalidRequest};
    return *better;
}

// Sorts the offered relics by part and rank, then makes one better relic from each full set. One
// request can hold several sets of different kinds. The new pieces are prepared first and the old
// ones taken last, so a refusal on the way leaves the player's relics as they were.
void SynthesisRelic(Player& player, const Msg::C2SSynthesisRelic& request, Msg::S2CSynthesisRelic& reply) {
    std::map<std::pair<RelicPart, Rank>, std::vector<const RelicConfig*>> sets;
    for (const uint64_t onlyId : request.OnlyIds()) {
        const auto& row = RowOf<RelicConfig>(FindPiece<Relics>(player, onlyId)->Id());
        sets[{row.equipment, row.rank}].push_back(&row);
    }
    Pieces<Relics> made;
    for (const auto& [kind, relics] : sets) {
        // No relic may be left over. If a set were three, six of a kind would make two and seven
        // would refuse the whole request, even if its other kinds came out even.
        if (relics.size() % Limits::RelicsForOne) throw Refusal{InvalidRequest};
        // The first relic of a set can stand for the rest, because Better looks at part and rank
        // alone, and these are the same throughout the group.
        for (size_t i = 0; i < relics.size(); i += Limits::RelicsForOne)
            made.push_back(NewPiece<Relics>(Better(*relics[i])));
    }
    // Reached with an empty request, as each group that passed the check above has made at least
    // one piece.
    if (made.empty()) throw Refusal{InvalidRequest};
    Take<Relics>(player, request.OnlyIds());
    Receive<Relics>(player, made, reply.Relic());
    reply.OnlyIds() = request.OnlyIds();
}

// Of ten new effects, five are common, three rarer, and two for a single unit.
std::string DrawPool(const RelicConfig& relic) {
    Engine::Random random(Engine::RandomSeed());
    const int32_t drawn = random.Int(10);
    const std::string& pool = drawn < 5 ? relic.normalEntry : drawn < 8 ? relic.commonEntry : relic.spEntry;
    // A relic without effects in the drawn pool falls back on the common ones. If it has none for
    // a single unit, seven draws of ten are common instead of five.
    return pool.empty() ? relic.normalEntry : pool;
}

// Refining takes two requests. The first pays and puts a new effect beside the old one as the wash
// entry; the second puts it in the old one's place. Until then the relic keeps its old effect, and
// drawing again replaces the waiting effect at the full price.
void RefinedRelic(Player& player, const Msg::C2SRefinedRelic& request, Msg::S2CRefinedRelic& reply) {
    constexpr uint32_t draws = 0, accepts = 1;
    constexpr size_t special = 1;  // the entry that is refined
    const auto relic = FindPiece<Relics>(player, request.OnlyId());
    const auto& row = RowOf<RelicConfig>(relic->Id());
    // The size is checked because the entry is reached by its index below. It must hold for
    // drawing too, or the player would pay for an effect that has no place to go.
    if (row.rank < Rank::Epic || relic->Entry().size() <= special) throw Refusal{InvalidRequest};
    if (request.LogicType() == draws) {
        UseUp(player, row.RefiningPrice());
        relic->SetWashEntry(DrawEntry(DrawPool(row)));
    } else if (request.LogicType() == accepts && relic->WashEntry()) {
        relic->Entry()[special] = relic->WashEntry();
        // Clearing it ends the offer: another accept without a new draw finds nothing waiting and
        // is refused.
        relic->SetWashEntry(nullptr);
    } else {
        throw Refusal{InvalidRequest};
    }
    TellOfChange<Relics>(player, {relic});
    reply.SetRelic(relic);
    reply.SetLogicType(request.LogicType());
}

const Answer s_forgeAnswers[] = {Answer(ForgeNewEquip), Answer(ForgeEquip), Answer(SynthesisRelic),
                                 Answer(RefinedRelic)};

}  // namespace
}  // namespace Server
