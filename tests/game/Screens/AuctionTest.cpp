/*
 * Tests the auction house from three sides: the server alone, the running game with second
 * players, and the auction form fed with single answers. The server tests are written as short
 * sentences such as "berta bids 220", which a helper turns into requests, and the accounts are
 * saved and read again after each one. The playthroughs press buttons in the game while other
 * players bid against it. Auctions are brought to their end by pushing a global clock offset
 * ahead, so time in these tests passes only as far as a step moves it, apart from the real
 * seconds.
 */
#include "engine/UI/Dropdown.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Screens/Auction/AuctionDetail.h"
#include "game/Screens/Auction/AuctionItems.h"
#include "game/Screens/Auction/AuctionUIForm.h"
#include "game/Screens/Common/QuestionUIForm.h"
#include "game/Screens/Tasks/EndOfEvent.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/Economy/AuctionConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Messages/AuctionHouse.h"
#include "game/Tables/Messages/AuctionItem.h"
#include "game/Tables/Messages/AuctionLot.h"
#include "game/Tables/Messages/AuctionRoleInfo.h"
#include "game/Tables/Messages/AuctionShowItem.h"
#include "game/Tables/Messages/C2SAuctionLower.h"
#include "game/Tables/Messages/C2SAuctionOffer.h"
#include "game/Tables/Messages/C2SAuctionSell.h"
#include "game/Tables/Messages/C2SFlush.h"
#include "game/Tables/Messages/C2SGetAuctionInfo.h"
#include "game/Tables/Messages/C2STakeAuctionItem.h"
#include "game/Tables/Messages/Equipment.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/Mail.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/S2CGetAllMail.h"
#include "game/Tables/Messages/S2CGetAuctionInfo.h"
#include "game/Tables/Messages/S2CGetEquipments.h"
#include "game/Tables/Messages/S2CGetRole.h"
#include "server/Answer.h"
#include "server/Clock.h"
#include "server/Gear.h"
#include "server/Society.h"
#include "tests/game/Screens/FormFixture.h"
#include "tests/game/Screens/Playthrough.h"
#include "tests/SecondPlayer.h"

namespace {

// The starting price of a sale that names none, and the notes each player owns at first. The
// expected results rest on both: from 200 the lowest bid that is taken is 220, and 400 ends the
// auction at once.
constexpr uint32_t First = 200, Purse = 1000;
constexpr uint64_t ThePiece = 77;

// Three players and one piece of equipment. After each step the server ends and reads what it has kept.
class House {
public:
    House() {
        Server::Beginning::WithPlenty = false;  // servers of other tests were generous
        Engine::Content::SetFolder(ProjectRoot() + "/content");
        Open();
        for (const char* name : Names) m_accounts->Add(name);
        Do([](Server::Society& all, Server::Accounts& accounts) {
            for (const char* name : Names) {
                Server::Player& player = all.Of(*accounts.Find(name));
                // The role is filled in by hand, since nobody registers in these tests. Its id has
                // to be the player's own, because lots name their sellers by it.
                const auto role = std::make_shared<Msg::Role>();
                role->SetId(player.RoleId());
                role->SetName(name);
                role->SetHeroId(HeroId::Maren);
                role->SetMainLevel(1);
                player.State<Msg::S2CGetRole>().SetRoleInfo(role);
                // Emptied so that the "+" in Owners() can only mean the piece that is handed out
                // below.
                player.State<Msg::S2CGetEquipments>().Equips().clear();
                player.ChangeItem(ItemId::AuctionNote, Purse);
                player.ChangeItem(ItemId::RedCrystal, 10);
            }
            const auto* row =
                DataConfig::Get<EquipmentDataConfig>().First([](const auto& one) { return one.rank == Rank::Epic; });
            const auto piece = Server::NewPiece<Server::Equipments>(*row);
            // A fixed id lets Step() offer the piece without looking for it in the accounts first.
            piece->SetOnlyId(ThePiece);
            piece->Entry().resize(1);
            all.Of(*accounts.Find("anna")).State<Msg::S2CGetEquipments>().Equips().push_back(piece);
        });
    }
    // The offset is global and outlives the house. Without this the next house would begin in the
    // days that this one has skipped.
    ~House() { Server::ClockAhead = 0; }

    // "anna sells": false when the server refuses.
    bool Step(const std::string& step) {
        // Split at the first space: "berta bids 220" gives the name "berta" and the deed "bids
        // 220". Deeds that only move the clock don't look the name up, so "time passes" works
        // although nobody is called that.
        const std::string name = step.substr(0, step.find(' ')), deed = step.substr(name.size() + 1);
        if (deed == "passes") {  // a day
            // The offset alone tells the server nothing. The page that Anna asks for gives it a
            // turn at the new time, whoever the step names.
            Server::ClockAhead += Server::ADay;
            return Ask("anna", Page(0)) != nullptr;
        }
        if (deed == "waits") {  // until somebody invented has thought about it
            // 600 seconds are twice the five minutes after which somebody invented looks at a lot,
            // and far too few to end the auction.
            Server::ClockAhead += 600;
            return Ask("anna", Page(0)) != nullptr;
        }
        if (deed == "forges") {  // the piece is as good as it can be
            Do([&](Server::Society& all, Server::Accounts& accounts) {
                // front() needs a piece in the player's hands, so forging has to come before
                // selling. The level decides what buyers pay: a start of 150 brings 165 without it
                // and 300 with it.
                all.Of(*accounts.Find(name)).State<Msg::S2CGetEquipments>().Equips().front()->SetLevel(20);
            });
            return true;
        }
        if (deed.starts_with("sells")) {  // "sells for 150", "sells crystals for 40"
            const bool isPiece = !deed.starts_with("sells crystals");
            // In "sells crystals for 40" the word is found at 15, so the number begins at 19.
            // Without "for " the price is First.
            const size_t price = deed.find("for ");
            Msg::C2SAuctionSell request;
            isPiece ? request.SetEquipOid(ThePiece) : request.SetItemId(ItemId::RedCrystal);
            request.SetPrice(price == deed.npos ? First : static_cast<uint32_t>(std::stoul(deed.substr(price + 4))));
            const auto sale = std::static_pointer_cast<Msg::S2CAuctionSell>(Ask(name, request));
            // Kept only when the sale succeeds. After a refused one, later steps still mean the
            // lot that was sold before.
            if (sale) m_oid = sale->AuctionItem()->Oid();
            return sale != nullptr;
        }
        if (deed == "takes it back") {
            Msg::C2SAuctionLower request;
            request.SetItemOid(m_oid);
            return Ask(name, request) != nullptr;
        }
        if (deed == "takes the piece" || deed == "takes the notes") {
            Msg::C2STakeAuctionItem request;
            // One request serves both ends of a sale: 1 fetches the goods for the winner, 2 the
            // notes for the seller.
            request.SetType(deed == "takes the piece" ? 1 : 2);
            request.SetOid(m_oid);
            return Ask(name, request) != nullptr;
        }
        // Whatever no branch above has taken counts as a bid. "bids " is five characters long, so
        // "bids 220" leaves "220". A misspelt deed lands here too, and throws when no number is
        // found.
        Msg::C2SAuctionOffer request;  // "bids 220"
        request.SetOid(m_oid);
        request.SetPrice(static_cast<uint32_t>(std::stoul(deed.substr(5))));
        const auto reply = Ask(name, request);
        // A bid can fail in two ways: the server refuses it and there is no reply, or the reply
        // carries an error code. Both count as refused here.
        return reply && std::static_pointer_cast<Msg::S2CAuctionOffer>(reply)->ErrorCode() == 0;
    }

    // "anna: 1000 and the piece, berta: 1000, carl: 1000"
    std::string Owners() {
        // Builds for example "anna 1000, berta 780, carl 1000" while Berta leads with 220. Notes
        // in a bid and a piece on offer belong to nobody's line, so a running auction shows as
        // something missing from the sum.
        std::string text;
        Do([&](Server::Society& all, Server::Accounts& accounts) {
            for (const char* name : Names) {
                Server::Player& player = all.Of(*accounts.Find(name));
                text += (text.empty() ? "" : ", ") + std::string(name) + " "
                        + std::to_string(player.ItemCount(ItemId::AuctionNote));
                if (!player.State<Msg::S2CGetEquipments>().Equips().empty()) text += "+";
            }
        });
        return text;
    }

    // Each change to the accounts after they are added goes through here, and so does each
    // request. References to players or their state die with the accounts at the end, so only
    // copies and shared pointers may leave the action.
    void Do(const std::function<void(Server::Society&, Server::Accounts&)>& action) {
        {
            // The inner block ends the society before anything is saved, and while the accounts it
            // was built on still exist.
            Server::Society all(*m_accounts);
            action(all, *m_accounts);
        }
        m_accounts->MarkChanged();
        m_accounts->Save();
        // Dropped first, because Open() builds the new accounts before its assignment would let go
        // of the old ones. Otherwise two of them would share one file for a moment.
        m_accounts = nullptr;
        Open();
    }

private:
    static constexpr const char* Names[] = {"anna", "berta", "carl"};

    // The number picks the tab. Within it the first page is asked for.
    static Msg::C2SGetAuctionInfo Page(uint32_t number) {
        Msg::C2SGetAuctionInfo request;
        request.SetTabType(number);
        request.SetTabNum(1);
        return request;
    }
    void Open() { m_accounts = std::make_unique<Server::Accounts>(m_folder / "Accounts.json"); }
    template <class Request>
    std::shared_ptr<Msg::Message> Ask(const std::string& name, const Request& request) {
        // Stays null when the server refuses, which is how Step() learns of it.
        std::shared_ptr<Msg::Message> reply;
        Do([&](Server::Society& all, Server::Accounts& accounts) {
            try {
                reply = Server::Answer::To(all.Of(*accounts.Find(name)), request);
            } catch (const Server::Refusal&) {
                // A refusal may come when part of the change is already made. Do() saves in any
                // case, so that part has to be taken back before the action returns.
                all.Undo();
            }
        });
        return reply;
    }

    // Declared before the accounts, so it is there when their file is opened and goes only after
    // them.
    const TestFolder m_folder;
    std::unique_ptr<Server::Accounts> m_accounts;
    // The lot of the last sale that succeeded. Bidding, taking back and fetching all refer to it,
    // whoever does them, so they need a sale before them.
    std::string m_oid;
};

}  // namespace

// Follows the piece and the notes through each way an auction can go. When Berta bids 220 she is
// left with 780; Carl's 260 gives her the 220 back and leaves him 740; of the 260, 13 stay with
// the house and Anna ends with 1000 + 247. A bid of 900 costs only 400, the price that ends it,
// and the piece goes to the buyer without being fetched.
TEST(AuctionHouse, GoodsAndNotesAreNeverInTwoPlacesNorInNone) {
    // 5% of a sale stay with the house. A "!" stands before what is refused.
    const std::pair<const char*, const char*> cases[] = {
        {"anna sells, anna takes it back", "anna 1000+, berta 1000, carl 1000"},
        {"anna sells, time passes", "anna 1000+, berta 1000, carl 1000"},
        {"anna sells, !berta takes it back, !anna bids 220, !berta bids 200, !berta bids 219",
         "anna 1000, berta 1000, carl 1000"},
        {"anna sells, berta bids 220, !anna takes it back, !anna sells", "anna 1000, berta 780, carl 1000"},
        {"anna sells, berta bids 220, carl bids 260, !berta bids 260", "anna 1000, berta 1000, carl 740"},
        // Who leads can't outbid himself, but end it.
        {"anna sells, berta bids 220, !berta bids 260", "anna 1000, berta 780, carl 1000"},
        {"anna sells, berta bids 220, berta bids 400", "anna 1000, berta 600+, carl 1000"},
        {"anna sells, berta bids 220, carl bids 260, time passes", "anna 1000, berta 1000, carl 740"},
        {"anna sells, berta bids 220, carl bids 260, time passes, !berta takes the piece, carl takes the piece, "
         "!carl takes the piece, !berta takes the notes, anna takes the notes, !anna takes the notes",
         "anna 1247, berta 1000, carl 740+"},
        {"anna sells, berta bids 220, carl bids 400, !carl takes the piece, anna takes the notes",
         "anna 1380, berta 1000, carl 600+"},
        {"anna sells, anna waits, berta bids 900, anna takes the notes", "anna 1380, berta 600+, carl 1000"},
        {"anna sells, berta bids 900, anna takes the notes", "anna 1380, berta 600+, carl 1000"},
    };
    // Each case has a house of its own, so neither notes nor days carry over from the one before.
    for (const auto& [steps, owners] : cases) {
        House house;
        for (const std::string_view step : Engine::Split(steps, ", ")) {
            const bool isRefused = step.starts_with("!");
            // Refused steps are checked as strictly as the others: a "!" step that succeeds fails
            // the test. The mark is cut off before Step() sees it.
            EXPECT_EQ(house.Step(std::string(step.substr(isRefused ? 1 : 0))), !isRefused) << steps << ": " << step;
        }
        EXPECT_EQ(house.Owners(), owners) << steps;
    }
}

// Somebody invented looks at it after five minutes, or when the house opens again.
TEST(AuctionHouse, WhatIsOfferedSellsAlsoWhenNobodyStays) {
    // What Anna's lot was sold for, with a space after each price, so "165 " also says that it
    // closed just once. A first bid adds a tenth: 150 + 15 = 165 and 40 + 4 = 44. The forged piece
    // goes for twice its start, 300. With "0 " nobody has bid. Each case runs with a visit after
    // ten minutes and without one, and both must end alike.
    const std::pair<const char*, const char*> cases[] = {
        {"anna sells for 150", "165 "},
        {"anna sells for 200", "0 "},  // which is too dear
        {"anna forges, anna sells for 150", "300 "},
        {"anna sells crystals for 40", "44 "},  // their only price
    };
    for (const auto& [steps, expected] : cases)
        for (const char* then : {", anna waits, anna passes", ", anna passes"}) {
            House house;
            const std::string all = std::string(steps) + then;
            for (const std::string_view step : Engine::Split(all, ", ")) EXPECT_TRUE(house.Step(std::string(step)));
            std::string prices;
            house.Do([&](Server::Society& society, Server::Accounts& accounts) {
                const auto& kept = society.Common<Msg::AuctionHouse>();
                for (const auto& lot : kept.Closed()) {
                    // Invented players have lots in the same list, so Anna's are picked out by her
                    // role id.
                    if (lot->Item()->RoleId() != society.Of(*accounts.Find("anna")).RoleId()) continue;
                    prices += std::to_string(lot->Item()->RoleInfo()->Price()) + " ";
                    // When nobody has looked in for a day, the server has to catch up. What it
                    // makes up for then must still carry a time before the lot ended.
                    for (const auto& deal : kept.Deals()) EXPECT_LE(deal->Time(), lot->Item()->EndTime());
                }
            });
            EXPECT_EQ(prices, expected) << all;
        }
}

// Or whoever only trades would grow rich.
TEST(AuctionHouse, NobodyEarnsWithWhatInventedPlayersSell) {
    // Anna and Berta offer again what invented players sell, starting from what it would have cost
    // them to buy. Whatever it brings, less the share of the house, has to stay below that cost.
    House house;
    // A day has to pass and a page be asked for first, so that invented players have something on
    // offer.
    house.Step("anna passes");
    std::map<std::string, int32_t> costs;  // of what she has bought, and offers for as much
    house.Do([&](Server::Society& all, Server::Accounts& accounts) {
        // Goods other than pieces, by their row. Each kind is tried once, however many lots of it
        // are open.
        std::set<uint32_t> kinds;
        // A copy of the list, since the sales below add lots to the open ones while the loop runs.
        for (const auto lots = all.Common<Msg::AuctionHouse>().Open(); const auto& lot : lots) {
            const auto& goods = *lot->Item()->ItemInfo();
            const auto& row = Server::RowOf<AuctionConfig>(lot->Item()->ConfigId());
            // The insert comes last on purpose: pieces stop at the test before it. So each piece
            // is tried, and kinds counts only the other goods.
            if (!row.playerItem || (!goods.Equip() && !kinds.insert(lot->Item()->ConfigId()).second)) continue;
            // Of pieces, each day has others. They have a seller of their own, since nobody may offer more than eight.
            Server::Player& player = all.Of(*accounts.Find(goods.Equip() ? "anna" : "berta"));
            const auto start = static_cast<int32_t>(lot->Item()->RoleInfo()->StartPrice());
            // The lowest bid on a lot that nobody has bid on yet, as 220 is for a start of 200. It
            // is the least that a trader could have paid.
            const int32_t cost = row.NextOffer(start, 0);
            Msg::C2SAuctionSell request;
            if (goods.Equip()) {
                const auto piece = std::make_shared<Msg::Equipment>(*goods.Equip());
                // The piece is a copy of the one on offer, so it gets a new id to be sold under.
                // The original stays in its lot.
                piece->SetOnlyId(100 + costs.size());
                player.State<Msg::S2CGetEquipments>().Equips().push_back(piece);
                request.SetEquipOid(piece->OnlyId());
            } else {
                // The goods are simply given to her. What they would have cost is kept in costs
                // instead of being taken from her notes.
                player.ChangeItem(goods.Id(), goods.Num());
                request.SetItemId(goods.Id());
            }
            const int32_t level = goods.Equip() ? static_cast<int32_t>(goods.Equip()->Level()) : 0;
            // She asks for as much as she has paid, but no more than the row allows at this level,
            // since a higher price would be refused.
            request.SetPrice(static_cast<uint32_t>(std::min(cost, row.PriceRange(level).second)));
            try {
                const auto sale = Server::Answer::To(player, request);
                // Kept under the lot's id, by which it is found again once the accounts have been
                // read anew.
                costs[std::static_pointer_cast<Msg::S2CAuctionSell>(sale)->AuctionItem()->Oid()] = cost;
            } catch (const Server::Refusal& refusal) {
                // Having too many offers is the one reason that is accepted. Any other refusal
                // means that an invented player sells what players may not.
                EXPECT_EQ(refusal.ErrorId, Server::OffersFull) << "somebody offers what may not be sold";
            }
        }
        // Makes sure that the loop has tried something. If other goods may be sold by players, or
        // are no longer offered, this number changes with them.
        EXPECT_EQ(kinds.size(), 7u);
        // A kind adds at most one entry to costs, so more entries than kinds means that at least
        // one piece was sold as well.
        EXPECT_GT(costs.size(), kinds.size()) << "pieces, too";
    });
    house.Step("anna waits");
    house.Do([&](Server::Society& all, Server::Accounts&) {
        const auto& kept = all.Common<Msg::AuctionHouse>();
        // Both lists are searched, because a bid that reaches the final price closes a lot at once
        // while lower ones leave it open.
        for (const auto* lots : {&kept.Open(), &kept.Closed()})
            for (const auto& lot : *lots)
                if (const auto cost = costs.find(lot->Item()->Oid()); cost != costs.end()) {
                    const auto price = static_cast<int32_t>(lot->Item()->RoleInfo()->Price());
                    // Selling at the price that was paid must already lose: 220 less 5% brings
                    // 209. A lot without a bid has the price 0 and passes, too.
                    EXPECT_LT(price - AuctionTax({}).Of(price), cost->second) << lot->Item()->ConfigId();
                }
    });
}

TEST(AuctionHouse, WhoeverHasPaidForATicketThatNoBossTookGetsHisNotesBack) {
    // Three ways to hold a ticket are set up by hand: leading in an open lot, having won a closed
    // one without fetching it, and having it among one's goods. In the end no ticket may be left
    // and the notes must have come by mail.
    House house;
    house.Do([](Server::Society& all, Server::Accounts& accounts) {
        // The role id goes into the role info, which names who leads and with what price. The lot
        // has no seller and no end time of its own.
        const auto lot = [&](const char* buyer, uint32_t price) {
            auto sold = std::make_shared<Msg::AuctionLot>();
            sold->SetItem(std::make_shared<Msg::AuctionItem>());
            sold->Item()->SetItemInfo(std::make_shared<Msg::Item>());
            sold->Item()->ItemInfo()->SetId(ItemId::SignOfQuiet);
            sold->Item()->SetRoleInfo(std::make_shared<Msg::AuctionRoleInfo>());
            sold->Item()->RoleInfo()->SetRoleId(all.Of(*accounts.Find(buyer)).RoleId());
            sold->Item()->RoleInfo()->SetPrice(price);
            return sold;
        };
        auto& kept = all.Common<Msg::AuctionHouse>();
        // The house has been used while it was set up, so the field is cleared to begin as one
        // that has bought nothing back yet.
        kept.ClearHasBoughtBack();
        kept.Open().push_back(lot("anna", 200));
        kept.Closed().push_back(lot("berta", 300));
        all.Of(*accounts.Find("carl")).ChangeItem(ItemId::SignOfQuiet, 2);
    });
    // Two days, since what is given back on the first must not be given again on the second. The
    // sums below are exact and would show it.
    for (const char* step : {"anna passes", "anna passes"}) EXPECT_TRUE(house.Step(step));
    house.Do([](Server::Society& all, Server::Accounts& accounts) {
        // Anna and Berta get what they have bid, 200 and 300. Carl has two tickets and gets 1000,
        // which makes 500 for each. The notes are counted in the mails, so the 1000 that everybody
        // owned from the start don't mix with them.
        for (const auto& [name, notes] : {std::pair("anna", 200u), {"berta", 300u}, {"carl", 1000u}}) {
            Server::Player& player = all.Of(*accounts.Find(name));
            EXPECT_EQ(player.ItemCount(ItemId::SignOfQuiet), 0u);
            uint32_t sent = 0;
            for (const auto& mail : player.State<Msg::S2CGetAllMail>().MailList())
                for (const auto& item : mail->AwardList())
                    if (item->Id() == ItemId::AuctionNote) sent += item->Num();
            EXPECT_EQ(sent, notes) << name;
        }
    });
}

// --- In the game

using namespace VK_UI;
using VK_Base::Data::AccountInfo;

namespace {

int32_t Notes() {
    return AccountInfo::GetItemCount(ItemId::AuctionNote);
}
// Needs a role, so it can be called only after Register().
uint64_t Self() {
    return AccountInfo::GetInstance().accountRoleInfo->onlyId;
}
// The only piece that somebody offers.
std::shared_ptr<Msg::AuctionItem> OfferOf(SecondPlayer& viewer, uint64_t seller) {
    Msg::C2SGetAuctionInfo request;
    // Goes through the tabs from 0 to 7 and through all pages of each, because the seller's lot
    // may be anywhere. The number of pages is known only from the first reply, so the loop begins
    // with one and corrects it.
    for (uint32_t part = 0; part < 8; ++part) {
        request.SetTabType(part);
        for (uint32_t page = 1, pages = 1; page <= pages; ++page) {
            request.SetTabNum(page);
            const auto reply = viewer.Ask(request);
            // Without a reply this tab is given up, and the search goes on with the next.
            if (!reply) break;
            pages = reply->TotalTabNum();
            for (const auto& item : reply->AuctionItems())
                if (item->AItem()->RoleId() == seller) return item->AItem();
        }
    }
    throw std::runtime_error("the offer can't be found");
}
// Throws when the bid isn't taken, whether by a missing reply or by an error code, so a
// playthrough stops where it went wrong and not some steps later.
void Bid(SecondPlayer& player, const Msg::AuctionItem& offer, uint32_t price) {
    Msg::C2SAuctionOffer request;
    request.SetOid(offer.Oid());
    request.SetPrice(price);
    const auto reply = player.Ask(request);
    if (!reply || reply->ErrorCode()) throw std::runtime_error("a bid is refused");
}
void EndOfRound(Playthrough& game) {
    // Two days end whatever is open. The game then gets two seconds to notice.
    Server::ClockAhead += 2 * Server::ADay;
    game.Pass(2);
}

}  // namespace

TEST_F(PlaythroughTest, APieceIsSoldAndAnotherWonAgainstAThirdPlayer) {
    Play([](Playthrough& game) {
        game.Register();
        SecondPlayer berta("berta"), carl("carl");
        VKUIManager::Open("AuctionUIForm", UIScene::OutSide);
        game.See("AuctionItemUIItem(Clone)");
        game.Pass(1);
        game.Picture("auction-items");

        // The player sells. Berta bids, Carl bids more.
        game.Press("LabelPanel/m_Sell");
        game.Pass(1);
        game.Picture("auction-sell");
        // Counted before the sale, so that the wait below can tell when the piece has left the
        // list.
        const size_t goods = game.Node("m_selfequip")->ChildCount();
        game.Press("m_selfequip/m_Rare");
        game.Press("m_SellNum/m_num5");
        game.Pass(1);
        game.Picture("auction-price");
        game.Press("m_PutSell");
        game.See("AuctionItemUIItem(Clone)/m_OffBtn");
        game.Until("goods without what is sold", [&] { return game.Node("m_selfequip")->ChildCount() == goods - 1; });
        const auto own = OfferOf(berta, Self());
        Bid(berta, *own, 110);
        Bid(carl, *own, 120);
        game.See("AuctionItemUIItem(Clone)/m_Buying");
        game.Picture("auction-own");
        // The button was there right after the sale. With a bid on the lot it has to go, as the
        // server would refuse to give the piece back.
        if (game.IsActive("AuctionItemUIItem(Clone)/m_OffBtn"))
            throw std::runtime_error("it could still be taken back");
        // Taken after the auction has begun but before the notes are fetched. Carl's 120 less 5%,
        // which is 6, gives the 114 that both the form and the purse must show.
        const int32_t before = Notes();
        EndOfRound(game);
        game.See("m_Record/m_RecordRed");
        game.Press("LabelPanel/m_Record");
        game.Press("m_OwnSell");
        game.Pass(1);
        game.Picture("auction-records");
        game.Press("AuctionRecordUIItem(Clone)/m_GetBtn");
        game.SeeText("AuctionBarUIItem(Clone)/m_priceGet", "114");
        game.Pass(1);
        game.Picture("auction-sold");
        if (Notes() != before + 114) throw std::runtime_error("another price than the one that shows");
        game.Press("AuctionBarUIItem(Clone)/m_db");

        // Berta sells. The player bids, is outbid by Carl, and wins at last.
        const auto answers = [&] {
            // Waits until no request is under way. Without it, the next press could meet a list
            // that an answer is about to replace.
            game.Until("the answers", [] { return !Varnok::NetworkBytesMessageManager::IsAsking(); });
        };
        Msg::C2SAuctionSell sale;
        Msg::C2SFlush all;
        all.SetIsLogin(true);
        // The flush makes the server send her what she owns. It has to be asked for before Hear()
        // can find the equipment.
        berta.Ask(all);
        const auto pieces = berta.Hear<Msg::S2CGetEquipments>();
        sale.SetEquipOid(pieces->Equips().front()->OnlyId());
        sale.SetPrice(60);
        if (!berta.Ask(sale)) throw std::runtime_error("Berta can't sell");
        const auto offer = OfferOf(carl, berta.RoleId());
        game.Press("LabelPanel/m_Buy");
        game.Press("m_BuyPanel/m_Equipment");
        answers();
        // Finds the row of one certain lot by its id and presses it. Its place in the list can't
        // be relied on, since others have offers there, too.
        const auto choose = [&](const Msg::AuctionItem& wanted) {
            const auto find = [&] {
                for (const auto& row : game.Node("m_Content")->GetComponentsInChildren<AuctionItemUIItem>())
                    if (row->Oid == wanted.Oid()) return row;
                return Engine::Ref<AuctionItemUIItem>();
            };
            game.Pass(1);
            // The lot may stand on the second page. One press is enough as long as it isn't
            // further back.
            if (!find()) game.Press("m_NextPage");
            game.Until("Berta's offer", [&] { return static_cast<bool>(find()); });
            find()->mButtonItem->Invoke();
            game.Pass(1);
        };
        choose(*offer);
        game.Picture("auction-bid");
        const int32_t withoutBid = Notes();
        game.Press("m_PriceBtn");
        // Berta's start is 60, so the first bid is 60 + 6 = 66.
        game.Until("the lead", [=] { return Notes() == withoutBid - 66; });
        const int32_t withBid = Notes();
        Bid(carl, *offer, 80);
        game.Until("the notes back", [=] { return Notes() == withBid + 66; });
        game.Pass(1);
        game.Picture("auction-outbid");
        // He looks at his own goods before the answer comes. It doesn't bring back what others sell.
        Playthrough::HoldReplies = true;
        game.Press("m_PriceBtn");
        game.Press("LabelPanel/m_Sell");
        Playthrough::HoldReplies = false;
        // Setting the flag wakes nobody who already waits on it; this does.
        Playthrough::HoldReplies.notify_all();
        // From Carl's 80 the next bid is 86: the step stays a tenth of the start, 6, and doesn't
        // grow with the bids. His first 66 are back by then, hence the sum.
        game.Until("the lead again", [=] { return Notes() == withBid + 66 - 86; });
        // The list is looked at only when all answers are in. Looked at earlier, it would pass
        // before the late one could spoil it.
        answers();
        game.Pass(1);
        game.Picture("auction-sell-late");
        if (game.Has("m_Content/AuctionItemUIItem(Clone)")) throw std::runtime_error("others' goods stand under his");
        game.Press("LabelPanel/m_Buy");
        game.Until("what he follows", [&] {
            const auto row = game.Node("m_Content")->GetComponentInChildren<AuctionItemUIItem>();
            return row && row->Oid == offer->Oid();
        });
        EndOfRound(game);
        const size_t owned = AccountInfo::GetInstance().accountEquipmentInfos.size();
        game.Press("LabelPanel/m_Record");
        game.Press("AuctionRecordUIItem(Clone)/m_GetBtn");
        game.Press("RewardUIForm(Clone)/Title");
        if (AccountInfo::GetInstance().accountEquipmentInfos.size() != owned + 1)
            throw std::runtime_error("nothing for the notes");

        for (const char* tab : {"m_AllRecord", "LabelPanel/m_OneCoin", "LabelPanel/m_Exchange"}) {
            game.Press(tab);
            game.Pass(1);
            // The name of the picture begins after "m_": "LabelPanel/m_OneCoin" becomes
            // "auction-OneCoin".
            game.Picture(std::string("auction-") + std::string(tab).substr(std::string(tab).find("m_") + 2));
        }
        int32_t notes = Notes();
        game.Press("m_BuyBtn");
        // The count is captured by value, so the comparison stays with what he had before the
        // press.
        game.Until("notes for gold diamonds", [=] { return Notes() == notes + 500; });

        // Carl is faster. The next press bids for nothing else.
        sale.SetEquipOid(pieces->Equips().back()->OnlyId());
        if (!berta.Ask(sale)) throw std::runtime_error("Berta can't sell again");
        const auto last = OfferOf(carl, berta.RoleId());
        game.Press("LabelPanel/m_Buy");
        game.Press("m_BuyPanel/m_Equipment");
        answers();
        // Narrows the list to the kind of Berta's piece, taken from the piece's own row, so that
        // choose() finds it within two pages.
        game.Node("m_BuyPanel/m_DropdownLeft")
            ->GetComponent<Engine::Dropdown>()
            ->SetIndex(static_cast<int>(
                DataConfig::GetConfig<EquipmentConfig>(static_cast<int32_t>(last->ItemInfo()->Id()))->equipment));
        answers();
        choose(*last);
        // Far above the final price, so the auction ends at once and the lot that the player has
        // chosen is gone before he presses.
        Bid(carl, *last, 10'000);
        notes = Notes();
        game.Click("m_PriceBtn");
        game.SeeTip("Error_185");
        game.See("m_Gone");
        game.Picture("auction-gone");
        // His bid must have cost nothing, and the button must be gone, or another press would go
        // to whatever stands in the lot's place.
        if (game.IsActive("m_PriceBtn") || Notes() != notes) throw std::runtime_error("another offer is chosen");

        game.Press("LabelPanel/m_Buy");
        game.Press("m_BuyPanel/m_thrice");
        game.Press("m_Steps/m_num2");
        game.Picture("auction-steps");
        notes = Notes();
        game.Press("m_ThreePriceBtn");
        game.Until("a bid in steps", [=] { return Notes() < notes; });
    });
}

// Gives the auction form the server's answers by hand. That way a test decides which page arrives
// and when, which a playthrough could only hope for.
class AuctionFormTest : public FormTest {
protected:
    // A page with a single offer.
    void Tell(AuctionUIFormState::DataType type, uint32_t page, const std::string& offer, uint32_t config = 0,
              uint64_t leader = 0, uint32_t bid = 0, uint64_t seller = 0) {
        // A leader and a bid of 0 make a lot that nobody has bid on. The start is 100 in each, so
        // tests can reckon with it.
        const auto lot = std::make_shared<Msg::AuctionShowItem>();
        lot->SetAItem(std::make_shared<Msg::AuctionItem>());
        lot->AItem()->SetOid(offer);
        lot->AItem()->SetConfigId(config);
        lot->AItem()->SetRoleId(seller);
        lot->AItem()->SetItemInfo(std::make_shared<Msg::Item>());
        lot->AItem()->ItemInfo()->SetId(ItemId::AuctionNote);
        lot->AItem()->SetRoleInfo(std::make_shared<Msg::AuctionRoleInfo>());
        lot->AItem()->RoleInfo()->SetStartPrice(100);
        lot->AItem()->RoleInfo()->SetRoleId(leader);
        lot->AItem()->RoleInfo()->SetPrice(bid);
        Msg::S2CGetAuctionInfo news;
        news.SetTabType(static_cast<uint32_t>(type));
        news.SetTabNum(page);
        // The page that is told is also the last one. Telling page 1 after page 2 therefore means
        // that the second page no longer exists.
        news.SetTotalTabNum(page);
        news.SetSubTime(600);
        news.AuctionItems().push_back(lot);
        Answer(static_cast<uint16_t>(news.Descriptor().Id), news);
    }
};

TEST_F(AuctionFormTest, StonesInAMythicPieceAreNamedBeforeItIsOffered) {
    // At level 1 the press sends the offer straight away. At level 20 a question that names 950
    // comes first, and nothing may be sent until it is answered with yes.
    for (const int32_t level : {1, 20}) {
        AuctionSelfItem own{.id = 30301, .num = 1};
        own.equipmentInfo = std::make_shared<VK_Base::Data::EquipmentInfo>();
        own.equipmentInfo->id = own.id;
        own.equipmentInfo->level = level;
        Open<AuctionDesUIItem>(UIScene::UIItem, own);
        EXPECT_TRUE(Player.Click("m_PutSell"));
        if (level > 1) {
            EXPECT_FALSE(Varnok::NetworkBytesMessageManager::IsAsking());
            Pass(1);
            EXPECT_THAT(Player.Text("m_Question"), testing::HasSubstr("950"));
            EXPECT_TRUE(Player.Click("m_Yes"));
        }
        EXPECT_TRUE(Varnok::NetworkBytesMessageManager::IsAsking());
        // The open request and the form are cleared away, or IsAsking() would already be true in
        // the second round.
        EndRequests();
        VKUIManager::CloseAllUI();
        Pass(1);
    }
}

TEST_F(AuctionFormTest, NoOtherOfferIsChosenWhenAPageGoesWithItsLast) {
    constexpr auto notes = AuctionUIFormState::DataType::ShuiJing;
    Open<AuctionUIForm>(UIScene::OutSide);
    Tell(notes, 2, "his");
    EXPECT_FALSE(Player.IsActive("m_Gone"));
    // Makes the form take its page for outdated, so that the next answer replaces what it shows.
    AI::TriggerBus::PostTrigger(AuctionPageOld);
    Pass(0.1);
    Tell(notes, 1, "another");
    // The lot "his" was chosen and its page is gone. The form must say so and not move the choice
    // to "another", which would then get his bid.
    EXPECT_TRUE(Player.IsActive("m_Gone"));
    EXPECT_FALSE(Player.IsActive("m_PriceBtn"));
}

TEST_F(AuctionFormTest, WhoCannotPayIsAskedWhetherHeWantsNotes) {
    constexpr uint32_t tripleSlips = 5;
    Open<AuctionUIForm>(UIScene::OutSide);
    Tell(AuctionUIFormState::DataType::First, 1, "slips", tripleSlips);
    // The second question follows from the first: the button asks whether to buy at once, and yes
    // leads to the one about missing notes, since this account has none.
    for (const char* question : {"Auction_AtOnce", "Auction_NoNotes"}) {
        EXPECT_TRUE(Player.Click(question == std::string("Auction_AtOnce") ? "m_OnePriceBtn" : "m_Yes"));
        Pass(1);
        EXPECT_EQ(Player.Text("m_Question"), Language(question));
    }
    // A question about what is no longer offered goes.
    AI::TriggerBus::PostTrigger(AuctionPageOld);
    Pass(0.1);
    // The same goods but another lot. It is the id that counts, so the question has to go although
    // it would read the same.
    Tell(AuctionUIFormState::DataType::First, 1, "others", tripleSlips);
    Pass(1);
    EXPECT_FALSE(VKUIManager::Has<QuestionUIForm>());

    // One that appears just after that buys nothing.
    VKUIManager::CloseAllUI();
    Open<AuctionUIForm>(UIScene::OutSide);
    Tell(AuctionUIFormState::DataType::First, 1, "slips", tripleSlips);
    AI::TriggerBus::PostTrigger(AuctionPageOld);
    Pass(0.1);
    // Pressed after the page is outdated but before the new one is there, so the question still
    // belongs to "slips".
    EXPECT_TRUE(Player.Click("m_OnePriceBtn"));
    Tell(AuctionUIFormState::DataType::First, 1, "others", tripleSlips);
    Pass(1);
    EXPECT_TRUE(Player.Click("m_Yes"));
    Pass(1);
    // If yes had tried to buy "others", the question about missing notes would be open now.
    EXPECT_FALSE(VKUIManager::Has<QuestionUIForm>());
}

// His own bid comes back first.
TEST_F(AuctionFormTest, WhoLeadsPaysOnlyTheRest) {
    constexpr uint32_t tripleSlips = 5, atOnce = 200;
    constexpr uint64_t Own = 100001;
    // There is no registration in this test, so the role is made here. Its id equals the leader of
    // the lot, which makes the bid his own.
    AccountInfo::GetInstance().accountRoleInfo.emplace().onlyId = Own;
    Open<AuctionUIForm>(UIScene::OutSide);
    Tell(AuctionUIFormState::DataType::First, 1, "slips", tripleSlips, Own, atOnce);
    EXPECT_TRUE(Player.Click("m_OnePriceBtn"));
    Pass(1);
    EXPECT_TRUE(Player.Click("m_Yes"));
    Pass(1);
    // He has no notes at all, but his own 200 are already in the lot, so 200 - 200 = 0 is left to
    // pay. The request goes out, and nobody asks him whether he wants to buy notes.
    EXPECT_TRUE(Varnok::NetworkBytesMessageManager::IsAsking());
    EXPECT_FALSE(VKUIManager::Has<QuestionUIForm>());
}

TEST_F(AuctionFormTest, OnlyWhatCanBeBoughtHasAButtonForIt) {
    constexpr uint32_t notesOfPlayers = 9;
    constexpr uint64_t Own = 100001, Other = 100002;
    using Page = AuctionUIFormState::DataType;
    AccountInfo::GetInstance().accountRoleInfo.emplace().onlyId = Own;
    const struct {
        Page Of;
        uint32_t Config;
        uint64_t Seller;
        const char* Button;
        bool Shows;
    } cases[] = {{Page::ShuiJing, notesOfPlayers, Other, "m_BuyBtn", true},
                 {Page::ShuiJing, notesOfPlayers, Own, "m_BuyBtn", false},
                 // He may have followed it on its day.
                 {Page::GuanZhu, AuctionConfig::Special, 0, "m_ThreePriceBtn", AuctionUIFormState::IsSaturday()}};
    // Apart from the one button, the ratio is checked to show only where notes are traded, and the
    // toggle on every page told here. The last case expects whatever the day says, so the test
    // holds on Saturdays, too.
    for (const auto& one : cases) {
        Open<AuctionUIForm>(UIScene::OutSide);
        Tell(one.Of, 1, "lot", one.Config, 0, 0, one.Seller);
        EXPECT_EQ(Player.IsActive(one.Button), one.Shows) << one.Seller;
        EXPECT_EQ(Player.IsActive("m_NowRatio"), one.Of == Page::ShuiJing);
        EXPECT_TRUE(Player.IsActive("m_ToggleButton"));
        VKUIManager::CloseAllUI();
        Pass(1);
    }
}

TEST_F(AuctionFormTest, TheLessonGoesOnWhereverItIsTouched) {
    // Once he touches what the lesson points at, and once only the button to go back. Both have to
    // lead through the same four steps, and the second must not close the form on the way.
    for (const bool follows : {true, false}) {
        // Set again for each round, before the form opens, because the round before has finished
        // the lesson.
        VK_Base::RookieGuideData::mAuctionHousesGuide = true;
        Open<AuctionUIForm>(UIScene::OutSide);
        for (const char* target : {"LabelPanel/m_Sell", "m_EquipmentPage", "LabelPanel/m_OneCoin", "m_OneCoinPanel"}) {
            EXPECT_TRUE(Player.IsActive("m_AuctionUIFormGuide"));
            Player.Click(follows ? target : "m_return");
            Pass(1);
        }
        EXPECT_FALSE(Player.IsActive("m_AuctionUIFormGuide"));
        EXPECT_TRUE(Player.IsActive("m_OneCoinPanel"));
        VKUIManager::CloseAllUI();
        Pass(1);
    }
}

// On its day, whoever comes gets a present, and can bid for what the house gives away.
TEST_F(PlaythroughTest, TheSpecialAuctionOpensOnSaturday) {
    Play([](Playthrough& game) {
        // Days are counted from Sunday as 0. Day 0 of the clock is a Thursday, so (0 + 4) % 7 = 4,
        // and day 2 gives 6, a Saturday.
        constexpr uint64_t Thursday = 4, Week = 7, Saturday = 6;  // the first day of the clock
        const auto dayOfWeek = [] { return (Server::Today() + Thursday) % Week; };
        // Goes forward only, by six days at most, and stays where it is if the day is already
        // right. A day above 6 would keep it going without end.
        const auto goTo = [&](uint64_t day) {
            while (dayOfWeek() != day) Server::ClockAhead += Server::ADay;
        };
        // Friday, the day before, so that the form is first seen closed and one more day opens it.
        goTo(5);
        game.Register();
        VKUIManager::Open("AuctionUIForm", UIScene::OutSide);
        game.Press("LabelPanel/m_OneCoin");
        // The expected text is built anew at each try, since the time that is left goes down while
        // the test waits.
        game.Until("how long it stays closed", [&] {  // the text changes meanwhile
            return game.Text("m_OpenText")
                   == Engine::Replace(Language("57"), "{0}", TimeUntil(AuctionUIFormState::NextSaturday()));
        });
        game.Pass(1);
        if (game.IsActive("m_ThreePriceBtn") || game.IsActive("m_ToggleButton")
            || game.IsActive("LabelPanel/m_OneCoinRed"))
            throw std::runtime_error("it is open a day too early");

        // The form stays open over midnight and has to change by itself, without being opened
        // again.
        goTo(Saturday);  // while he looks
        game.SeeText("m_OpenText", Language("56"));
        game.See("LabelPanel/m_OneCoinRed");
        game.See("m_ToggleButton");
        game.Pass(1);
        game.Picture("saturday");
        int32_t notes = Notes();
        game.Press("m_oneCoinReward/m_Rare");
        game.Press("RewardUIForm(Clone)/Title");
        // The red mark stands for a present that can still be fetched. It has to go, or the same
        // present would seem to be there twice.
        game.Until("no second present", [&] { return !game.IsActive("LabelPanel/m_OneCoinRed"); });
        if (Notes() != notes + 100) throw std::runtime_error("another present than the one that shows");
        notes = Notes();
        game.Press("m_Steps/m_num2");
        game.Press("m_ThreePriceBtn");
        game.Until("the bid", [&] { return Notes() < notes; });
        game.Pass(1);
        game.Picture("saturday-bid");

        // Two days later Saturday is over. What he won then must still be there to be fetched.
        EndOfRound(game);
        game.Press("LabelPanel/m_Record");
        game.Press("AuctionRecordUIItem(Clone)/m_GetBtn");
        game.See("RewardUIForm(Clone)");
        game.Pass(1);
        game.Picture("saturday-won");
    });
}
