// The camp of a run over the trial island: who stands where, who joins, and what the player chooses.
#include "game/Tables/Config/Maps/TrialCamp.h"

#include "engine/Core/Random.h"
#include "game/Tables/Config/IslandIds.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/C2SRefreshTrialInnerShop.h"
#include "game/Tables/Messages/C2SSelectTrialInnerShopItem.h"
#include "game/Tables/Messages/C2STrialCampLineupChange.h"
#include "game/Tables/Messages/C2STrialInnerShopBuy.h"
#include "game/Tables/Messages/CampInfo.h"
#include "game/Tables/Messages/S2CApplyTrialCampInfo.h"
#include "game/Tables/Messages/S2CInitShop.h"
#include "game/Tables/Messages/S2CRefreshTrialInnerShop.h"
#include "game/Tables/Messages/S2CSelectTrialInnerShopItem.h"
#include "game/Tables/Messages/S2CShopBuy.h"
#include "game/Tables/Messages/S2CTrialCampLineupChange.h"
#include "game/Tables/Messages/S2CTrialInnerShopBuy.h"
#include "game/Tables/Messages/ShopItem.h"
#include "game/Tables/Messages/SoldierStrengthenInfo.h"
#include "game/Tables/Messages/TrialCampSoldier.h"
#include "server/Answer.h"
#include "server/Gear.h"
#include "server/Island.h"
#include "server/NewDay.h"
#include "server/Periods.h"

namespace Server {
namespace {

using namespace Island;

using Unit = std::shared_ptr<Msg::TrialCampSoldier>;

// --- Who stands where

TrialCamp::Unit Shape(const Unit& unit) {
    return unit ? TrialCamp::Unit{unit->SoldierId(), unit->StarLv(), unit->PosId()} : TrialCamp::Unit();
}

// Who has joined with another one of his kind may learn something.
void OfferEnhancements(Msg::S2CEnterTrialCampInfo& run, const Unit& unit) {
    // An offer that is still open is replaced. The first three entries of the soldier's list are
    // offered, in their order; a shorter list gives fewer. The OnlyId tells Learn later who is to
    // receive the choice.
    run.StrengthenInfos().clear();
    for (const int32_t id : RowOf<SoldierConfig>(unit->SoldierId()).enhancementList) {
        const auto& offer = run.StrengthenInfos().emplace_back(std::make_shared<Msg::SoldierStrengthenInfo>());
        offer->SetConfigId(static_cast<uint32_t>(id));
        if (run.StrengthenInfos().size() == 3) break;
    }
    run.SetStrengthenSoldierOnlyId(unit->OnlyId());
}

void TrialCampLineupChange(Player& player, const Msg::C2STrialCampLineupChange& request,
                           Msg::S2CTrialCampLineupChange& reply) {
    auto& run = RunOf(player);
    auto& all = run.AllSoldiers();
    // Returns a shared pointer of its own or null, so the soldier found outlives his removal from
    // the list.
    const auto find = [&all](auto&& test) {
        const auto found = std::ranges::find_if(all, test);
        return found == all.end() ? Unit() : *found;
    };
    const Unit unit = find([&](const Unit& one) { return one->OnlyId() == request.OnlyId(); });
    const uint32_t place = request.PosId();
    if (!unit) throw Refusal{InvalidRequest};
    // Place 0 isn't searched, so `there` is null for it and Judge gets an empty shape.
    const Unit there = place ? find([&](const Unit& one) { return one->PosId() == place; }) : Unit();
    reply.SetDeleteOnlyId(0);
    reply.SoldierInfo().push_back(unit);
    using enum TrialCamp::Drop;
    // Judge decides from soldier, star and place of both what the drop means; the cases carry it
    // out. All but Back then go on to the last line, which moves the soldier.
    switch (TrialCamp::Judge(Shape(unit), place, Shape(there))) {
        case Back:
            // Back is fine for a soldier dropped where he stands; anywhere else it means that the
            // move isn't allowed.
            if (unit->PosId() != place) throw Refusal{InvalidRequest};
            return;  // he is there already
        case Merge:
            // The one who was moved survives: he takes over what the other had learned, and a star
            // of 2 becomes 3. The other leaves the run, and the reply names his OnlyId as the one
            // to delete.
            for (const auto& learned : there->StrengthenInfos()) unit->StrengthenInfos().push_back(learned);
            unit->SetStarLv(unit->StarLv() + 1);
            reply.SetDeleteOnlyId(there->OnlyId());
            std::erase(all, there);
            OfferEnhancements(run, unit);
            reply.Select() = run.StrengthenInfos();
            break;
        case Swap:
        case Replace:
            // This must come before the soldier's own place is overwritten below. One who goes
            // from 14 to 13 sends the other from 13 to 14.
            there->SetPosId(unit->PosId());
            reply.SoldierInfo().push_back(there);
            break;
        case Place:
        case ToBag: break;
    }
    unit->SetPosId(place);
}

// --- Choices

enum Choice : uint32_t { Soldier = 1, Luck = 2, Enhancement = 3, Occupation = 4 };
enum Source : uint32_t { Shop = 1, Map = 2 };

// The whole offer goes with the one taken, so a second choice from it finds nothing and is
// refused.
void TakeIfOffered(Ids& offer, uint32_t id) {
    if (!std::ranges::count(offer, id)) throw Refusal{InvalidRequest};
    offer.clear();
}

// The soldier is found by the OnlyId that OfferEnhancements noted. The offer may be cleared only
// after he has learned, since `chosen` points into it. If he has left the run meanwhile, it is
// cleared all the same.
void Learn(Msg::S2CEnterTrialCampInfo& run, uint32_t id) {
    auto& offer = run.StrengthenInfos();
    const auto chosen = std::ranges::find(offer, id, &Msg::SoldierStrengthenInfo::ConfigId);
    if (chosen == offer.end()) throw Refusal{InvalidRequest};
    for (const auto& unit : run.AllSoldiers())
        if (unit->OnlyId() == run.StrengthenSoldierOnlyId()) unit->StrengthenInfos().push_back(*chosen);
    offer.clear();
}

// One of that occupation joins.
uint32_t Recruit(Player& player, const Msg::S2CEnterTrialCampInfo& run, uint32_t occupation) {
    // First the player's soldiers are narrowed to the occupation, then DrawSoldiers picks among
    // them, and the first one drawn is returned. If nothing is drawn, the choice is refused.
    Ids fitting = SoldiersOf(player);
    std::erase_if(fitting, [occupation](uint32_t id) {
        return static_cast<uint32_t>(RowOf<SoldierConfig>(id).profession) != occupation;
    });
    const Ids drawn = DrawSoldiers(Engine::RandomSeed(), fitting, CampOf(run));
    if (drawn.empty()) throw Refusal{InvalidRequest};
    return drawn.front();
}

void SelectTrialInnerShopItem(Player& player, const Msg::C2SSelectTrialInnerShopItem& request,
                              Msg::S2CSelectTrialInnerShopItem& reply) {
    auto& run = RunOf(player);
    auto& shop = player.State<Msg::S2CInitShop>();
    const bool isInShop = request.SelectType() == Shop;
    const uint32_t id = request.SelectId();
    News news(player);
    switch (request.SelectSoldierOrFate()) {
        case Soldier:
            TakeIfOffered(isInShop ? shop.SelectSoldier() : Here(run).Soldier(), id);
            news.Join(id);
            break;
        case Luck:
            TakeIfOffered(isInShop ? shop.SelectFate() : Here(run).Fates(), id);
            news.AddLuck(id);
            break;
        case Enhancement: Learn(run, id); break;
        case Occupation:
            // A choice from the shop would leave the cell as it is.
            if (isInShop || RowOf<TrailCellConfig>(Here(run).TypeId()).tileType != ETileType::eRandOpSoldier)
                throw Refusal{InvalidRequest};
            // Here the id is an occupation, not a soldier; Recruit turns it into one.
            news.Join(Recruit(player, run, id));
            break;
        default: throw Refusal{InvalidRequest};
    }
    // A choice on the map uses up the cell where the player stands. An enhancement comes from a
    // merge in the line-up and not from a cell, so it leaves the cell alone.
    if (!isInShop && request.SelectSoldierOrFate() != Enhancement) news.Clear(Here(run));
    news.Tell();
    reply.SetSelectSoldierOrFate(request.SelectSoldierOrFate());
    reply.SetSelectId(id);
    reply.SetSelectType(request.SelectType());
}

// --- Another offer

// Once for honour; for diamonds as often as the player likes, at a rising price.
Amounts RefreshPrice(bool diamonds, uint32_t before) {
    // The parameter holds a list of prices, each an item and a count. `before` picks the entry,
    // and past the end the last one stays: with three prices, a sixth refresh for diamonds (before
    // = 5) takes index 2.
    const auto prices =
        DataConfig::ParseStringList(ParamConfig::Get(diamonds ? ParamId::DiamondRefresh : ParamId::HonourRefresh));
    if (prices.empty() || (!diamonds && before > 0)) throw Refusal{NotEnough};
    const auto price = DataConfig::ParseInt(prices[std::min<size_t>(before, prices.size() - 1)]);
    if (price.size() < 2) throw Refusal{InvalidRequest};
    return {{price[0], price[1]}};
}

void RefreshTrialInnerShop(Player& player, const Msg::C2SRefreshTrialInnerShop& request,
                           Msg::S2CRefreshTrialInnerShop& reply) {
    auto& run = RunOf(player);
    auto& shop = player.State<Msg::S2CInitShop>();
    const bool diamonds = request.DiamondType() == 2;
    // Draws before it pays, so nobody is charged when there is nothing else to offer. The offer is
    // a reference, so the new one replaces it in the run or the shop as well as in the reply. The
    // counts are those from before this refresh; they are raised below once it has succeeded, as a
    // refusal must not make the next one dearer.
    const auto refresh = [&](Ids& offer, uint32_t honourBefore, uint32_t diamondsBefore, bool soldiers) {
        if (offer.empty()) throw Refusal{InvalidRequest};
        const uint32_t seed = Engine::RandomSeed();
        const Ids others = soldiers ? DrawSoldiers(seed, SoldiersOf(player), CampOf(run), offer)
                                    : DrawLuck(seed, run.FateIds(), offer);
        if (others.empty()) throw Refusal{NothingElse};
        Pay(player, RefreshPrice(diamonds, diamonds ? diamondsBefore : honourBefore));
        reply.SelectId() = offer = others;
    };
    if (request.RefreshType() == Map) {
        Msg::CampInfo& camp = Here(run);
        // A cell has one pair of counts for both kinds, and the list that is filled shows what it
        // offers. If both are empty, refresh refuses.
        const bool soldiers = !camp.Soldier().empty();
        refresh(soldiers ? camp.Soldier() : camp.Fates(), camp.RefreshNum(), camp.DiamondRefreshNum(), soldiers);
        diamonds ? camp.SetDiamondRefreshNum(camp.DiamondRefreshNum() + 1) : camp.SetRefreshNum(camp.RefreshNum() + 1);
    } else if (!shop.SelectSoldier().empty()) {  // their window lies above that of luck
        refresh(shop.SelectSoldier(), shop.RefreshNum(), shop.DiamondRefreshNum(), true);
        diamonds ? shop.SetDiamondRefreshNum(shop.DiamondRefreshNum() + 1) : shop.SetRefreshNum(shop.RefreshNum() + 1);
    } else {
        refresh(shop.SelectFate(), shop.LuckRefreshNum(), shop.LuckDiamondRefreshNum(), false);
        diamonds ? shop.SetLuckDiamondRefreshNum(shop.LuckDiamondRefreshNum() + 1)
                 : shop.SetLuckRefreshNum(shop.LuckRefreshNum() + 1);
    }
    reply.SetRefreshType(request.RefreshType());
    reply.SetDiamondType(request.DiamondType());
}

// --- The shop of the island: soldiers whom the player has outside join him

void TrialInnerShopBuy(Player& player, const Msg::C2STrialInnerShopBuy& request, Msg::S2CTrialInnerShopBuy& reply) {
    constexpr uint32_t Most = 99;
    auto& run = RunOf(player);
    const auto id = static_cast<int32_t>(request.Id());
    const auto& row = RowOf<SoldierConfig>(request.Id());
    const auto closed = ParamConfig::NewGetInt(ParamId::NotTraded, ',').value_or(std::vector<int32_t>());
    const auto price = DataConfig::ParseInt(row.TrialCost);
    if (!request.Num() || request.Num() > Most || price.size() < 2 || std::ranges::count(closed, id)
        || !std::ranges::count(SoldiersOf(player), request.Id()))
        throw Refusal{InvalidRequest};
    // Widened to 64 bits before the sign and the number come in: 3 soldiers at 50 make -150.
    player.ChangeItem(static_cast<uint32_t>(price[0]), -int64_t(price[1]) * request.Num());
    auto& bought = player.State<Msg::S2CInitShop>().BuySoldierIds();
    auto count = std::ranges::find(bought, request.Id(), [](const auto& one) { return one->Id(); });
    if (count == bought.end()) {
        count = bought.insert(count, std::make_shared<Msg::ShopItem>());
        (*count)->SetId(request.Id());
        (*count)->SetBuyNum(0);
    }
    (*count)->SetBuyNum((*count)->BuyNum() + request.Num());
    // The count includes this purchase: 3 from before and 2 now make 5, which may reach the limit
    // of the rank but not exceed it.
    if ((*count)->BuyNum() > TrialCamp::MostPerWeek(row.rank)) throw Refusal{TakenAlready};
    News news(player);
    for (uint32_t i = 0; i < request.Num(); ++i) {
        // Join appends to AllSoldiers, so back() is the one who has just come.
        news.Join(request.Id());
        reply.Soldier().push_back(run.AllSoldiers().back());
    }
    news.Tell();
}

const NewDay s_traded([](Player& player, uint64_t last) {
    if (IsOver(Period::Week, last)) player.State<Msg::S2CInitShop>().BuySoldierIds().clear();
});

const Answer s_trialCampAnswers[] = {Answer(TrialCampLineupChange), Answer(SelectTrialInnerShopItem),
                                     Answer(RefreshTrialInnerShop), Answer(TrialInnerShopBuy)};

}  // namespace

// False means that the goods are no choice and nothing was done with them. Otherwise the offer
// lies in the shop until SelectTrialInnerShopItem takes one of it.
bool Island::Offer(Player& player, const Amounts& goods, Msg::S2CShopBuy& reply) {
    const int32_t good = SerializationConfigBase::FirstKey(goods);
    if (good != ItemId::ChoiceOfSoldiers && good != ItemId::ChoiceOfLuck) return false;
    auto& run = RunOf(player);
    auto& shop = player.State<Msg::S2CInitShop>();
    const bool soldiers = good == ItemId::ChoiceOfSoldiers;
    Ids& offer = soldiers ? shop.SelectSoldier() : shop.SelectFate();
    // An offer still open must be settled first, or it would be overwritten. There is room for
    // one, so a count of 2 is refused.
    if (!offer.empty() || SerializationConfigBase::FirstValue(goods) != 1) throw Refusal{InvalidRequest};
    const uint32_t seed = Engine::RandomSeed();
    offer = soldiers ? DrawSoldiers(seed, SoldiersOf(player), CampOf(run)) : DrawLuck(seed, run.FateIds());
    if (offer.empty()) throw Refusal{InvalidRequest};
    (soldiers ? reply.SelectSoldier() : reply.SelectFate()) = offer;
    // A new offer starts with its counts at 0: one refresh for honour again, and the price in
    // diamonds from the beginning.
    soldiers ? shop.SetRefreshNum(0) : shop.SetLuckRefreshNum(0);
    soldiers ? shop.SetDiamondRefreshNum(0) : shop.SetLuckDiamondRefreshNum(0);
    return true;
}

}  // namespace Server
