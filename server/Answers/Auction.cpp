// The auction house. Who bids pays at once, and gets it back at once when somebody bids more. What is offered lies with
// the house until it is taken back, taken by the buyer, or returned at the end.
#include "server/Auction.h"

#include <set>

#include "engine/Core/Random.h"
#include "game/Tables/Config/Economy/AuctionConfig.h"
#include "game/Tables/Config/IdRanges.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/CityConfig.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/AuctionHouse.h"
#include "game/Tables/Messages/AuctionItemHistory.h"
#include "game/Tables/Messages/AuctionLot.h"
#include "game/Tables/Messages/AuctionRoleInfo.h"
#include "game/Tables/Messages/AuctionShowItem.h"
#include "game/Tables/Messages/AuctionVisit.h"
#include "game/Tables/Messages/C2SAuctionLower.h"
#include "game/Tables/Messages/C2SAuctionOffer.h"
#include "game/Tables/Messages/C2SAuctionSell.h"
#include "game/Tables/Messages/C2SAuctionTakeAward.h"
#include "game/Tables/Messages/C2SCollectionItem.h"
#include "game/Tables/Messages/C2SGetAuctionHistory.h"
#include "game/Tables/Messages/C2SGetAuctionInfo.h"
#include "game/Tables/Messages/C2STakeAuctionItem.h"
#include "game/Tables/Messages/CommonPlayerInfo.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/S2CAuctionRed.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "server/Answer.h"
#include "server/Gear.h"
#include "server/Mail.h"
#include "server/Periods.h"
#include "server/Society.h"
#include "server/Tasks.h"

namespace Server {
namespace {

using House = Msg::AuctionHouse;
using Lot = Msg::AuctionLot;
using LotRef = std::shared_ptr<Lot>;
using ItemRef = std::shared_ptr<Msg::Item>;

// Pages, as the client numbers them. The first eight are parts of equipment.
enum Page : uint32_t {
    // Those below eight need no names here, because PageOf returns the part of equipment itself as
    // the page.
    Followed = 8,
    Things = 9,
    Slips = 10,
    Tickets = 11,
    Notes = 12,
    Own = 13,
    OneCoin = 14,
    // No offer belongs to this page by itself: GetAuctionInfo answers it with Things.
    First = 16
};
// Rows of the table that the house itself offers.
enum Row : uint32_t { SlipRow = 5, TicketRow = 6, NoteRow = 8, NotesOfPlayers = 9, PieceRow = 16 };
// The same numbers serve as the type in requests for history, as the side in TakeAuctionItem, and
// as the id that News pushes.
enum Record : uint32_t { Purchases = 1, Sales = 2, Deals = 3 };

// Times here are counted in seconds.
constexpr uint64_t Minute = 60, Hour = 60 * Minute;

// The row decides the coin, the range of prices, the size of a lot and the price for buying at
// once. It is looked up by ConfigId, not by the id of the goods.
const AuctionConfig& ConfigOf(const Lot& lot) {
    return RowOf<AuctionConfig>(lot.Item()->ConfigId());
}
// Signed, as the prices of AuctionConfig are, so that the two can be compared and subtracted
// without a mix of types.
int32_t StartOf(const Lot& lot) {
    return static_cast<int32_t>(lot.Item()->RoleInfo()->StartPrice());
}
// 0 means that nobody has bid yet. Callers use it both as a price and as the question whether
// there is a bidder.
int32_t HighestOf(const Lot& lot) {
    return lot.Item()->RoleInfo()->RoleId() ? static_cast<int32_t>(lot.Item()->RoleInfo()->Price()) : 0;
}
// The time of ending stays 0 as long as the offer is open; End sets it.
bool IsOver(const Lot& lot) {
    return lot.Ended() != 0;
}

// A round ends each day at half past nine in the evening, on the server's wall.
uint64_t EndOfRound(uint64_t now) {
    constexpr uint64_t evening = 21 * Hour + 30 * Minute;
    // Shifts the clock so that half past nine falls on the border of a day, rounds down, adds a
    // day and shifts back. At 20:00 on day 100 the shifted time is still in day 99, which gives
    // 21:30 on day 100. At exactly 21:30 it gives day 101, so the result is later than now, not
    // equal to it.
    return (now + WallAhead - evening) / ADay * ADay + ADay + evening - WallAhead;
}
bool IsDayOfOneCoin() {
    constexpr uint64_t Thursday = 4, week = 7;  // the first day of the clock
    // Day 0 of the clock was a Thursday, so adding 4 makes Sunday 0: day 3 gives (3 + 4) % 7 = 0.
    // The parameter has to count the days of the week in the same way.
    return (Today() + Thursday) % week == static_cast<uint64_t>(ParamConfig::GetInt(ParamId::AuctionDay));
}

// The row is asked first, since some rows have a page of their own whatever their goods are. What
// remains is sorted by part of equipment, or falls under Things.
uint32_t PageOf(const Lot& lot) {
    switch (lot.Item()->ConfigId()) {
        case SlipRow: return Slips;
        case TicketRow: return Tickets;
        case AuctionConfig::Special: return OneCoin;
        case NoteRow:
        case NotesOfPlayers: return Notes;
    }
    const uint32_t id = lot.Item()->ItemInfo()->Id();
    return lot.Item()->ItemInfo()->Equip() ? static_cast<uint32_t>(RowOf<EquipmentConfig>(id).equipment) : Things;
}

// --- Who gets what

// Invented players neither pay nor earn.
void Change(Society& all, uint64_t role, int32_t coin, int64_t amount) {
    // Role 0 is the house, or nobody. Bid relies on this when the first bid comes and there is no
    // earlier bidder to pay back.
    if (!role || !amount) return;
    if (Player& player = all.Find(role); !player.IsInvented()) player.ChangeItem(static_cast<uint32_t>(coin), amount);
}

// A piece of equipment is passed on as the same object, with its level and entries; other goods
// only as id and number. What was handed over is added to told, which is either the list of an
// answer or a local one that is dropped.
void Hand(Society& all, uint64_t role, const ItemRef& goods, std::vector<ItemRef>& told) {
    if (!role) return;
    Player& player = all.Find(role);
    if (player.IsInvented()) return;
    if (goods->Equip())
        Receive<Equipments>(player, {goods->Equip()}, told);
    else
        Give(player, {{static_cast<int32_t>(goods->Id()), static_cast<int32_t>(goods->Num())}}, told);
}

// Tells a player that there is something to take among his purchases or sales. It doesn't ask
// whether he is invented: End calls it only for a side that still has something to take, and that
// is a real player.
void News(Society& all, uint64_t role, Record record) {
    if (!role) return;
    Msg::S2CAuctionRed news;
    news.SetRedId(record);
    all.Find(role).Push(news);
}

// As a player sees it. Names change, so they are looked up.
std::shared_ptr<Msg::AuctionShowItem> Show(Society& all, const Lot& lot, uint64_t viewer) {
    auto shown = std::make_shared<Msg::AuctionShowItem>();
    // Works on copies, because the names and IsTake depend on the moment and on the viewer. The
    // bid gets its own copy too, so that the name is written there and not into the lot of the
    // house.
    auto item = std::make_shared<Msg::AuctionItem>(*lot.Item());
    auto bid = std::make_shared<Msg::AuctionRoleInfo>(*item->RoleInfo());
    item->SetRoleName(item->RoleId() ? all.Find(item->RoleId()).Role().Name() : std::string());
    if (bid->RoleId()) bid->SetRoleName(all.Find(bid->RoleId()).Role().Name());
    item->SetRoleInfo(bid);
    // The mark means the viewer's own side: for the leading bidder whether the goods are taken,
    // for others whether the seller has his money.
    item->SetIsTake(viewer == bid->RoleId() ? lot.BuyerTook() : lot.SellerTook());
    shown->SetAItem(item);
    // The viewer's own last bid, which may be lower than the highest, or 0 if he hasn't bid. Bid
    // keeps one entry for each role, so at most one matches.
    shown->SetPrice(0);
    for (const auto& own : lot.Bids())
        if (own->RoleId() == viewer) shown->SetPrice(own->Price());
    shown->SetIsCollection(std::ranges::count(lot.Followers(), viewer) > 0);
    return shown;
}

// Whoever has to do with it and looks at it now sees the change; not who has made it, for he gets an answer.
void Tell(Society& all, const Lot& lot, uint64_t maker = 0) {
    // A set, so that somebody who both follows and bids gets one message and not two.
    std::set<uint64_t> roles(lot.Followers().begin(), lot.Followers().end());
    roles.insert(lot.Item()->RoleId());
    for (const auto& bid : lot.Bids()) roles.insert(bid->RoleId());
    for (const uint64_t role : roles) {
        // Role 0 is in the set when the house itself is the seller. With the default maker of 0 no
        // player is left out.
        if (!role || role == maker) continue;
        Msg::S2CAuctionOffer news;
        // Made anew for each role, since Show fills in that viewer's own price, mark and side.
        news.SetAuctionItem(Show(all, lot, role));
        news.SetErrorCode(0);
        if (IsOver(lot)) news.Items().push_back(lot.Item()->ItemInfo());
        all.Find(role).Push(news);
    }
}

// --- The life of an offer

Lot& Add(House& house, uint64_t seller, uint32_t config, const ItemRef& goods, uint32_t price) {
    constexpr uint64_t shortest = 2 * Hour;
    const auto item = std::make_shared<Msg::AuctionItem>();
    // The counter only grows, so an id isn't used again after its lot is gone. The same counter
    // gives deals their sort id.
    house.SetLots(house.Lots() + 1);
    item->SetOid(std::to_string(house.Lots()));
    item->SetItemInfo(goods);
    item->SetRoleId(seller);
    item->SetRoleName("");
    item->SetRoleInfo(std::make_shared<Msg::AuctionRoleInfo>());
    item->RoleInfo()->SetRoleId(0);
    item->RoleInfo()->SetPrice(0);
    item->RoleInfo()->SetStartPrice(price);
    // The two hours are added before the end is looked up, so nobody's offer ends right after it
    // began. What is offered at 19:00 ends at 21:30 the same day; what is offered at 20:00 counts
    // as 22:00 and ends the next evening. An offer therefore lasts more than 2 and at most 26
    // hours.
    item->SetEndTime(EndOfRound(TimeStamp() + shortest));
    item->SetConfigId(config);
    const auto& lot = house.Open().emplace_back(std::make_shared<Lot>());
    lot->SetItem(item);
    lot->SetBegan(TimeStamp());
    // The reference is to the lot, not to its place in the list, so it stays valid when further
    // lots are added.
    return *lot;
}

// Takes the lead. Who had it gets his price back.
void Bid(Society& all, Lot& lot, uint64_t role, int32_t price) {
    const int32_t coin = ConfigOf(lot).coin;
    const auto& bid = lot.Item()->RoleInfo();
    // Has to come before the new role and price are written, as both are read from the bid. Paying
    // back first also helps a leader who now buys at once: with 100 bid and 150 to pay he needs
    // only 50 more.
    Change(all, bid->RoleId(), coin, HighestOf(lot));
    Change(all, role, coin, -price);
    bid->SetRoleId(role);
    bid->SetPrice(static_cast<uint32_t>(price));
    bid->SetOfferTime(TimeStamp());
    // The older bid of the same role is dropped, so the list has one entry for each bidder, with
    // the newest at the end. The records of purchases are built from it, also for those who lost.
    std::erase_if(lot.Bids(), [role](const auto& one) { return one->RoleId() == role; });
    const auto& own = lot.Bids().emplace_back(std::make_shared<Msg::AuctionBid>());
    own->SetRoleId(role);
    own->SetPrice(static_cast<uint32_t>(price));
    // Whoever is outbid finds it among those that he follows.
    if (!std::ranges::count(lot.Followers(), role)) lot.Followers().push_back(role);
}

// With a bidder it is sold: he and the seller find what is theirs among their records. Otherwise it goes back.
void End(Society& all, House& house, const LotRef& lot, bool isAtOnce) {
    // The caller must hold a LotRef of its own. If lot were a reference into the open list, this
    // would remove the very thing that the rest of the function works with.
    std::erase(house.Open(), lot);
    lot->SetEnded(TimeStamp());
    const auto& item = *lot->Item();
    const uint64_t buyer = item.RoleInfo()->RoleId(), seller = item.RoleId();
    const auto isReal = [&](uint64_t role) { return role && !all.Find(role).IsInvented(); };
    // Took also means that there is nothing to take: no buyer, or an invented one. The seller's
    // side is done as well if nothing was sold, because the goods then go back to him a few lines
    // below and not through the records.
    lot->SetBuyerTook(!isReal(buyer));
    lot->SetSellerTook(!buyer || !isReal(seller));
    std::vector<ItemRef> told;
    if (!buyer) Hand(all, seller, item.ItemInfo(), told);
    if (std::ranges::any_of(lot->Bids(), [&](const auto& bid) { return isReal(bid->RoleId()); }) || isReal(seller))
        house.Closed().push_back(lot);
    if (!lot->SellerTook()) News(all, seller, Sales);
    // Who buys at once gets the goods with his answer and needs no news.
    if (!lot->BuyerTook() && !isAtOnce) News(all, buyer, Purchases);
    if (!buyer) return;
    // Only sales reach this point. The name stays empty and is looked up when somebody reads the
    // list.
    const auto& deal = house.Deals().emplace_back(std::make_shared<Msg::AuctionItemHistory>());
    deal->SetEquipName(item.EquipName());
    deal->SetRoleName("");
    deal->SetItemId(item.ItemInfo()->Id());
    deal->SetPrice(item.RoleInfo()->Price());
    deal->SetIsOne(isAtOnce);
    deal->SetRoleId(buyer);
    deal->SetTime(std::min(TimeStamp(), item.EndTime()));  // the server may have been off then
    deal->SetSortId(house.Lots());
    deal->SetConfigId(item.ConfigId());
    constexpr size_t remembered = 60;
    // One deal is added at a time, so removing the oldest one is enough to keep the limit.
    if (house.Deals().size() > remembered) house.Deals().erase(house.Deals().begin());
}

// --- What invented players do

// What it is worth to them: they pay no more, and ask no less. Otherwise whoever only trades would grow rich.
int32_t WorthOf(const AuctionConfig& row, const std::shared_ptr<Msg::Equipment>& piece) {
    const int32_t level = piece ? static_cast<int32_t>(piece->Level()) : 0;
    // The share of the price range grows with level, up to the middle. With a range of 100 to 400,
    // goods without a piece are worth 100 + 300 * 33 / 100 = 199. A piece at level 40 of 100 gets
    // 20 percent, which is 160.
    const auto [low, high] = row.PriceRange(level);
    const auto highest = static_cast<int32_t>(DataConfig::Get<MainLevelDataConfig>().values.size());
    // Mythic pieces have a range of prices for each level.
    const int32_t percent = !piece ? 33 : row.rank == static_cast<int32_t>(Rank::Myth) ? 50 : 50 * level / highest;
    return low + (high - low) * std::min(percent, 50) / 100;
}

// May be empty, so callers have to check before they pick somebody.
std::vector<Player*> InventedPlayers(Society& all) {
    auto players = all.Everybody();
    std::erase_if(players, [](Player* player) { return !player->IsInvented(); });
    return players;
}

// Depends on the kind of piece and on the entries it carries, so two pieces of one kind can
// differ.
bool IsForSale(const Msg::Equipment& piece) {
    std::vector<int32_t> effects;
    for (const auto& entry : piece.Entry()) effects.push_back(static_cast<int32_t>(entry->EntryId()));
    return AuctionConfig::IsForSale(static_cast<int32_t>(piece.Id()), effects);
}

// Some of what all can sell, from players who could have it; and what the house itself offers.
void Stock(Society& all, House& house) {
    Engine::Random random(Engine::RandomSeed());
    const std::vector<Player*> sellers = InventedPlayers(all);
    // Must not be called without sellers. Both places that use it check this first.
    const auto anybody = [&] { return sellers[static_cast<size_t>(random.Int(static_cast<int32_t>(sellers.size())))]; };
    const auto goods = [](const AuctionConfig& row) {
        auto item = std::make_shared<Msg::Item>();
        item->SetId(static_cast<uint32_t>(row.GoodsId()));
        item->SetNum(static_cast<uint32_t>(row.LotSize()));
        return item;
    };
    const auto priceOf = [&](const AuctionConfig& row, const std::shared_ptr<Msg::Equipment>& piece = {}) {
        const auto [low, high] = row.PriceRange(piece ? static_cast<int32_t>(piece->Level()) : 0);
        // Adds up to a fifth of the range to the worth: with 100 to 400 and a worth of 199, the
        // price is between 199 and 259. As the worth is at most the middle, the sum stays within
        // the range. The 1 keeps the argument above 0 when the range is narrower than five.
        return static_cast<uint32_t>(WorthOf(row, piece) + random.Int((high - low) / 5 + 1));
    };
    for (const auto& row : DataConfig::Get<AuctionDataConfig>().values) {
        const auto id = static_cast<uint32_t>(row->id);
        // One lot of notes is enough, because buying from it doesn't close it. Rows without goods
        // of their own stand for equipment, which the second loop offers.
        const int32_t lots = id == NoteRow ? 1 : id == PieceRow ? 0 : row->GoodsId() ? 3 : 0;
        for (int32_t i = 0; i < lots; ++i) {
            // Seller 0 means that the house sells it itself.
            const uint64_t seller = row->playerItem && !sellers.empty() ? anybody()->RoleId() : 0;
            Add(house, seller, id, goods(*row), priceOf(*row));
        }
    }
    for (const auto& piece : DataConfig::Get<EquipmentDataConfig>().values) {
        const auto* row = AuctionConfig::FindDataByType(piece->rank);
        // About one kind in four gets through, so the choice differs from round to round. Mythic
        // pieces don't come from invented players.
        if (!row || piece->rank == Rank::Myth || sellers.empty() || random.Int(4)) continue;
        Player& seller = *anybody();
        const auto item = std::make_shared<Msg::Item>();
        item->SetId(static_cast<uint32_t>(piece->id));
        item->SetNum(1);
        item->SetEquip(NewPiece<Equipments>(*piece, seller.Role().MainLevel()));
        // Asked only now, since it takes the finished piece with its entries to know.
        if (!IsForSale(*item->Equip())) continue;
        Lot& lot = Add(house, seller.RoleId(), static_cast<uint32_t>(row->id), item, priceOf(*row, item->Equip()));
        lot.Item()->SetEquipName(piece->Name);
        // About one in three starts with a bid by somebody else who is invented, at the lowest
        // offer that is accepted. A seller who is drawn again doesn't bid on his own lot.
        if (Player* other = anybody(); random.Int(3) == 0 && other != &seller)
            Bid(all, lot, other->RoleId(), row->NextOffer(StartOf(lot), 0));
    }
}

// When somebody invented decides about what a player offers, and whether he wants it.
constexpr uint64_t Thinks = 5 * Minute;
// True only for lots of real players, and only until Consider has run once.
bool IsUndecided(Society& all, const Lot& lot) {
    return !lot.Considered() && lot.Item()->RoleId() && !all.Find(lot.Item()->RoleId()).IsInvented();
}
void Consider(Society& all, House& house, const LotRef& lot) {
    const AuctionConfig& row = ConfigOf(*lot);
    const auto& piece = lot->Item()->ItemInfo()->Equip();
    const int32_t start = StartOf(*lot);
    // Set before any return, so that each lot is considered once. Otherwise Settle would keep
    // giving a time that has already passed as its next.
    lot->SetConsidered(true);
    const std::vector<Player*> buyers = InventedPlayers(all);
    // Nobody invented gives gold diamonds, which cost real money.
    if (buyers.empty() || HighestOf(*lot) || row.coin != ItemId::AuctionNote) return;
    // A price of 0 for buying at once means that the row doesn't allow it.
    const int32_t sensible = WorthOf(row, piece), atOnce = row.BuyOutPrice(start), next = row.NextOffer(start, 0);
    // What can't be cheaper, as red crystals, finds a buyer, who bids no more than everybody else has to.
    const bool isLowest = start <= row.PriceRange(piece ? static_cast<int32_t>(piece->Level()) : 0).first;
    if (next > sensible && !isLowest) return;
    // Take a worth of 199. If buying at once costs 180, he pays that and the sale is over. If it
    // costs 250 and the lowest offer is 150, he bids 150 and can be outbid.
    const bool isCheap = atOnce && atOnce <= sensible;
    // The time of the offer picks the buyer: began at 1003 with ten invented players, it is the
    // fourth in the list.
    Bid(all, *lot, buyers[lot->Began() % buyers.size()]->RoleId(), isCheap ? atOnce : next);
    if (isCheap) End(all, house, lot, true);
    Tell(all, *lot);
}

// The house once sold tickets that no boss took. Whoever holds or offers one, or has paid for one, gets his notes back,
// and whoever has sold one his price.
void BuyBackTickets(Society& all, House& house) {
    constexpr int32_t Dearest = 500;
    if (house.HasBoughtBack()) return;
    // Marked in the house, so the whole exchange happens once and later calls return at once.
    house.SetHasBoughtBack(true);
    std::map<uint64_t, int32_t> owed;
    for (auto* lots : {&house.Open(), &house.Closed()})
        std::erase_if(*lots, [&](const LotRef& lot) {
            if (lot->Item()->ItemInfo()->Id() != static_cast<uint32_t>(ItemId::SignOfQuiet)) return false;
            // Covers the leader of an open lot and a buyer who hasn't taken his ticket. Without a
            // bidder it adds 0 under role 0, which stands for no player.
            if (!lot->BuyerTook()) owed[lot->Item()->RoleInfo()->RoleId()] += HighestOf(*lot);
            const uint64_t seller = lot->Item()->RoleId();
            // For an open lot the ticket itself is still the seller's, so he gets the full price
            // for it: with a bid of 300, the bidder gets 300 and the seller 500. For a closed one
            // he gets what it was sold for, if he hasn't taken it. An unsold ticket is back in his
            // bag and is counted below.
            if (!IsOver(*lot))
                owed[seller] += Dearest;
            else if (!lot->SellerTook())
                owed[seller] += HighestOf(*lot);
            return true;
        });
    for (Player* player : all.Everybody()) {
        if (player->IsInvented()) continue;
        int32_t& notes = owed[player->RoleId()];
        if (const uint32_t tickets = player->ItemCount(ItemId::SignOfQuiet)) {
            // Made signed before the minus; an unsigned count would wrap around to a huge number.
            player->ChangeItem(ItemId::SignOfQuiet, -int64_t(tickets));
            notes += static_cast<int32_t>(tickets) * Dearest;
        }
        // Everything goes into one letter: three tickets in the bag and an outstanding bid of 300
        // make 1800 notes.
        if (notes) SendMail(*player, LetterId::BoughtBack, {{ItemId::AuctionNote, notes}});
    }
}

// All whose time has come. Gives the time of the next.
uint64_t Settle(Society& all) {
    House& house = all.Common<House>();
    BuyBackTickets(all, house);
    const uint64_t now = TimeStamp(), round = EndOfRound(now);
    // Runs over a copy, because Consider and End remove lots from the open list. The copy also
    // keeps each lot alive while it is being ended and told about.
    for (const LotRef& lot : std::vector(house.Open())) {
        const bool isTimeOver = Believed(lot->Item()->EndTime(), 2 * ADay) <= now;
        // Also when the server has been off until now: a sale doesn't depend on who stays.
        if (IsUndecided(all, *lot) && (isTimeOver || lot->Began() + Thinks <= now)) Consider(all, house, lot);
        // Consider may have sold it at once just now; ending it a second time would pay and record
        // it twice.
        if (!isTimeOver || IsOver(*lot)) continue;
        End(all, house, lot, false);
        Tell(all, *lot);
    }
    // Round holds the end of the round that was stocked last. After half past nine EndOfRound
    // jumps a day ahead, so the first call then stocks the house and later ones don't. After
    // several days off it is stocked once, not once for each day.
    if (const uint64_t last = house.Round(); last < round) {
        house.SetRound(round);
        Stock(all, house);
    } else if (!Believed(last, 2 * ADay)) {
        house.SetRound(round);  // a clock was wrong: the next day brings something again
    }
    constexpr uint64_t remembered = 7 * ADay;
    // Records that still hold goods or money for somebody stay without limit. The others go seven
    // days after the end.
    std::erase_if(house.Closed(), [&](const LotRef& lot) {
        return lot->BuyerTook() && lot->SellerTook() && lot->Ended() + remembered < now;
    });
    // Offers end only at the end of a round, so that time covers them. What can come earlier is an
    // invented player's decision, five minutes after the offer.
    uint64_t next = round;
    for (const LotRef& lot : house.Open())
        if (IsUndecided(all, *lot)) next = std::min(next, lot->Began() + Thinks);
    return next;
}

House& Enter(Player& player) {
    // Settling comes first in each answer, so that nobody can bid on, take back or see as open
    // what has already run out.
    Settle(player.Others());
    return player.Others().Common<House>();
}

// Gives a LotRef of its own and not a reference, so the lot outlives its removal from the open
// list in AuctionOffer and AuctionLower. An unknown id is refused like one whose lot is over.
LotRef Find(House& house, const std::string& oid) {
    const auto lot = std::ranges::find(house.Open(), oid, [](const auto& one) { return one->Item()->Oid(); });
    if (lot == house.Open().end()) throw Refusal{LotIsOver};
    return *lot;
}

// --- Answers

void GetAuctionInfo(Player& player, const Msg::C2SGetAuctionInfo& request, Msg::S2CGetAuctionInfo& reply) {
    constexpr size_t perPage = 10;
    const House& house = Enter(player);
    // The answer names the page that is really shown, so a request for First comes back as Things.
    const uint32_t page = request.TabType() == First ? static_cast<uint32_t>(Things) : request.TabType();
    std::vector<LotRef> lots;
    for (const LotRef& lot : house.Open()) {
        const bool isHere = page == Followed ? std::ranges::count(lot->Followers(), player.RoleId()) > 0
                            : page == Own    ? lot->Item()->RoleId() == player.RoleId()
                                             : PageOf(*lot) == page;
        if (isHere) lots.push_back(lot);
    }
    // Rounds up, and an empty list still has one page: 23 lots give (23 + 9) / 10 = 3.
    const size_t pages = std::max<size_t>((lots.size() + perPage - 1) / perPage, 1);
    // A number out of range becomes the nearest page: 0 gives 1, and 9 of 3 gives 3. A player's
    // own offers come all at once, as a single page.
    const size_t number = page == Own ? 1 : std::clamp<size_t>(request.TabNum(), 1, pages);
    // Page 3 of 23 lots begins at 20 and ends at 23, not at 30.
    const size_t begin = (number - 1) * perPage,
                 end = page == Own ? lots.size() : std::min(begin + perPage, lots.size());
    for (size_t i = begin; i < end; ++i)
        reply.AuctionItems().push_back(Show(player.Others(), *lots[i], player.RoleId()));
    reply.SetTabNum(static_cast<uint32_t>(number));
    reply.SetTotalTabNum(static_cast<uint32_t>(page == Own ? 1 : pages));
    reply.SetRate(1);
    // Enter has just made sure that the round's end lies ahead, so this is the time left.
    reply.SetSubTime(house.Round() - TimeStamp());
    reply.SetIsSettlement(true);
    reply.SetTabType(page);
}

void CollectionItem(Player& player, const Msg::C2SCollectionItem& request, Msg::S2CCollectionItem& reply) {
    // The LotRef is gone after this line, but the house still holds the lot and with it the list.
    auto& followers = Find(Enter(player), request.Oid())->Followers();
    // Removed first in either case, so following twice leaves one entry.
    std::erase(followers, player.RoleId());
    if (request.IsCollection()) followers.push_back(player.RoleId());
    reply.SetOid(request.Oid());
    reply.SetIsCollection(request.IsCollection());
}

void AuctionOffer(Player& player, const Msg::C2SAuctionOffer& request, Msg::S2CAuctionOffer& reply) {
    constexpr uint32_t mostNotes = 100;
    Society& all = player.Others();
    House& house = Enter(player);
    const LotRef lot = Find(house, request.Oid());
    const AuctionConfig& row = ConfigOf(*lot);
    // Nobody bids on his own lot, so a lot can't appear in both his purchases and his sales.
    if (lot->Item()->RoleId() == player.RoleId()) throw Refusal{InvalidRequest};
    if (PageOf(*lot) == OneCoin && !IsDayOfOneCoin()) throw Refusal{InvalidRequest};
    reply.SetErrorCode(0);
    const int32_t start = StartOf(*lot), atOnce = row.BuyOutPrice(start);
    // Cut to what a signed number can hold. Otherwise an offer of 4000000000 would turn negative.
    const auto price = static_cast<int32_t>(std::min<uint32_t>(request.Price(), std::numeric_limits<int32_t>::max()));

    if (lot->Item()->ConfigId() == NoteRow) {  // the house has as many as anybody wants
        const uint32_t count = request.BuyNum();
        // The price must match exactly: three at 10 each need 30. The count is checked before it
        // is multiplied.
        if (!count || count > mostNotes || request.Price() != count * static_cast<uint32_t>(start))
            throw Refusal{InvalidRequest};
        Change(all, player.RoleId(), row.coin, -price);
        Give(player, {{row.GoodsId(), row.LotSize() * static_cast<int32_t>(count)}}, reply.Items());
        reply.SetAuctionItem(Show(all, *lot, player.RoleId()));
        // The lot stays open and unchanged for the next buyer, so nobody has to be told.
        return;
    }
    // Asked before the question who leads, so the leader may still buy at once. Whoever offers
    // more than the price pays just the price.
    if (atOnce && price >= atOnce) {
        Bid(all, *lot, player.RoleId(), atOnce);
        End(all, house, lot, true);
        // After End, which marks a real buyer's side as open. The goods go out with this answer,
        // and without the mark he could take them again from his records.
        lot->SetBuyerTook(true);
        Hand(all, player.RoleId(), lot->Item()->ItemInfo(), reply.Items());
    } else if (lot->Item()->RoleInfo()->RoleId() == player.RoleId()) {
        throw Refusal{Leads};  // he would only pay more
    } else if (row.GetMapKey() == AuctionConfig::Never || price < row.NextOffer(start, HighestOf(*lot))) {
        // An error code and no refusal, so that the answer still carries the lot with its present
        // price.
        reply.SetErrorCode(Outbid);
    } else {
        Bid(all, *lot, player.RoleId(), price);
    }
    reply.SetAuctionItem(Show(all, *lot, player.RoleId()));
    // Nothing has changed when the offer was too low, so the others hear nothing.
    if (!reply.ErrorCode()) Tell(all, *lot, player.RoleId());
}

void AuctionSell(Player& player, const Msg::C2SAuctionSell& request, Msg::S2CAuctionSell& reply) {
    House& house = Enter(player);
    // Counts open lots only; what is sold or returned no longer takes up a place.
    const auto own =
        std::ranges::count(house.Open(), player.RoleId(), [](const auto& lot) { return lot->Item()->RoleId(); });
    if (own >= ParamConfig::GetInt(ParamId::MostOffers)) throw Refusal{OffersFull};
    const auto goods = std::make_shared<Msg::Item>();
    goods->SetId(request.ItemId());
    const AuctionConfig* row = nullptr;
    std::string name;
    int32_t level = 0;
    if (request.EquipOid()) {
        const auto piece = FindPiece<Equipments>(player, request.EquipOid());
        const auto& kind = RowOf<EquipmentConfig>(piece->Id());
        if (!IsForSale(*piece)) throw Refusal{InvalidRequest};
        // Equipment finds its row by rank, other goods by their id.
        row = AuctionConfig::FindDataByType(kind.rank);
        level = static_cast<int32_t>(piece->Level());
        name = kind.Name;
        goods->SetId(piece->Id());
        goods->SetNum(1);
        // The piece itself goes into the lot, not a new one of its kind, so the buyer or the
        // returning seller gets the same entries and level.
        goods->SetEquip(piece);
        Take<Equipments>(player, {piece->OnlyId()});
    } else {
        row = AuctionConfig::FindDataByType(static_cast<int32_t>(request.ItemId()));
        if (!row) throw Refusal{InvalidRequest};
        // Other goods are sold in the fixed size that the row gives; the request has no say in the
        // number.
        goods->SetNum(static_cast<uint32_t>(row->LotSize()));
        player.ChangeItem(request.ItemId(), -row->LotSize());
    }
    const auto [low, high] = row->PriceRange(level);
    // The range for a piece depends on its level; other goods use level 0. Both borders are
    // allowed.
    if (request.Price() < static_cast<uint32_t>(low) || request.Price() > static_cast<uint32_t>(high))
        throw Refusal{InvalidRequest};
    Lot& lot = Add(house, player.RoleId(), static_cast<uint32_t>(row->id), goods, request.Price());
    lot.Item()->SetEquipName(name);
    lot.Item()->SetEquipPoint(request.EquipPoint());
    reply.SetAuctionItem(Show(player.Others(), lot, player.RoleId())->AItem());
}

void AuctionLower(Player& player, const Msg::C2SAuctionLower& request, Msg::S2CAuctionLower& reply) {
    House& house = Enter(player);
    const LotRef lot = Find(house, request.ItemOid());
    // Once somebody has bid, his money is in the lot, so the seller can't withdraw it any more.
    if (lot->Item()->RoleId() != player.RoleId() || HighestOf(*lot)) throw Refusal{InvalidRequest};
    // Removed without End: no deal and no record are made, since nothing was sold.
    std::erase(house.Open(), lot);
    std::vector<ItemRef> told;
    Hand(player.Others(), player.RoleId(), lot->Item()->ItemInfo(), told);
    reply.SetItemOid(request.ItemOid());
}

bool HasVisited(Player& player) {
    constexpr uint64_t week = 7;
    // Day 0 means that he has never been given the award. Given on day 100, it counts up to day
    // 106; on day 107, the same day of the next week, he may take it again.
    return player.State<Msg::AuctionVisit>().Day() + week > Today() && player.State<Msg::AuctionVisit>().Day();
}

void GetAuctionHistory(Player& player, const Msg::C2SGetAuctionHistory& request, Msg::S2CGetAuctionHistory& reply) {
    House& house = Enter(player);
    Society& all = player.Others();
    reply.SetIsTake(HasVisited(player));
    reply.SetType(request.Type());
    // Any bid counts, not only the winning one, so a player also finds what he lost.
    const auto hasBid = [&](const Lot& lot) {
        return std::ranges::any_of(lot.Bids(), [&](const auto& bid) { return bid->RoleId() == player.RoleId(); });
    };
    for (const LotRef& lot : house.Closed())
        if (request.Type() == Sales ? lot->Item()->RoleId() == player.RoleId()
                                    : request.Type() == Purchases && hasBid(*lot))
            reply.Items().push_back(Show(all, *lot, player.RoleId())->AItem());
    if (request.Type() != Deals) return;
    for (const auto& deal : house.Deals()) {
        // A copy gets the buyer's present name; the remembered deal keeps its empty one.
        reply.History().push_back(std::make_shared<Msg::AuctionItemHistory>(*deal));
        reply.History().back()->SetRoleName(all.Find(deal->RoleId()).Role().Name());
    }
}

void TakeAuctionItem(Player& player, const Msg::C2STakeAuctionItem& request, Msg::S2CTakeAuctionItem& reply) {
    House& house = Enter(player);
    const auto found =
        std::ranges::find(house.Closed(), request.Oid(), [](const auto& one) { return one->Item()->Oid(); });
    if (found == house.Closed().end()) throw Refusal{InvalidRequest};
    Lot& lot = **found;
    const auto& item = *lot.Item();
    if (request.Type() == Purchases) {
        // Somebody who was outbid sees the lot in his records too, but only the winner gets the
        // goods.
        if (item.RoleInfo()->RoleId() != player.RoleId() || lot.BuyerTook()) throw Refusal{TakenAlready};
        lot.SetBuyerTook(true);
        Hand(player.Others(), player.RoleId(), item.ItemInfo(), reply.Items());
    } else {
        // Every type other than Purchases is treated as the seller's side.
        if (item.RoleId() != player.RoleId() || lot.SellerTook()) throw Refusal{TakenAlready};
        lot.SetSellerTook(true);
        const int32_t price = HighestOf(lot),
                      fee = AuctionTax(player.State<Msg::S2CLoginInfo>().ActTalentIds()).Of(price);
        // The fee is taken off here and not when the lot ends: with a price of 200 and a fee of 20
        // he gets 180.
        Give(player, {{ConfigOf(lot).coin, price - fee}}, reply.Items());
    }
    reply.SetType(request.Type());
    // Made after the mark is set, so the client sees it as taken.
    reply.SetAItem(Show(player.Others(), lot, player.RoleId())->AItem());
}

void AuctionTakeAward(Player& player, const Msg::C2SAuctionTakeAward&, Msg::S2CAuctionTakeAward& reply) {
    const auto goods = ParamConfig::NewGetInt(ParamId::AuctionReward, ':');
    // The parameter has to give at least an id and a number; without them there is no award.
    if (!IsDayOfOneCoin() || HasVisited(player) || !goods || goods->size() < 2) throw Refusal{TakenAlready};
    player.State<Msg::AuctionVisit>().SetDay(Today());
    constexpr float Bonus = 11;  // of talents
    // Talents add to the number and leave the kind of award as it is.
    Give(player, {{goods->at(0), goods->at(1) + TalentNumber(player, Bonus, 1)}}, reply.Items());
}

// Settle returns the time at which it is needed next. Enter calls it as well, so it has to bear
// being called at any moment, and more than once in a round.
const Due s_lots(Settle);
const Answer s_auctionAnswers[] = {
    Answer(GetAuctionInfo, Look), Answer(CollectionItem),  Answer(AuctionOffer),     Answer(AuctionSell),
    Answer(AuctionLower),         Answer(TakeAuctionItem), Answer(AuctionTakeAward), Answer(GetAuctionHistory, Look),
};

}  // namespace

// Puts purchases and sales into one message by asking GetAuctionHistory for each in turn, which
// also settles the house first. The type 0 that is sent is none of the records, and so marks the
// mixed list.
void PushAuction(Player& player) {
    Msg::S2CGetAuctionHistory news;
    for (const Record type : {Purchases, Sales}) {
        Msg::C2SGetAuctionHistory request;
        request.SetType(type);
        Msg::S2CGetAuctionHistory records;
        GetAuctionHistory(player, request, records);
        news.Items().insert(news.Items().end(), records.Items().begin(), records.Items().end());
        news.SetIsTake(records.IsTake());
    }
    news.SetType(0);
    player.Push(news);
}

}  // namespace Server
