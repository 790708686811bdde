/*
 * Tests forging and relics from both ends. The first half plays the game through its screens
 * against a server: it gives itself materials by command, presses the buttons and waits for the
 * answers to show in the account. The second half sends requests straight to the server code and
 * compares what they cost. There the account is kept from one request to the next, so the tables
 * of cases run in order and later rows build on earlier ones.
 */
#include "game/Account/Tools/EquipmentTools.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Equipment/Gear.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/ShopIds.h"
#include "game/Tables/Messages/C2SCreateRole.h"
#include "game/Tables/Messages/C2SForgeEquip.h"
#include "game/Tables/Messages/C2SForgeNewEquip.h"
#include "game/Tables/Messages/C2SSynthesisRelic.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/Relic.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/S2CGetItems.h"
#include "game/Tables/Messages/S2CGetTaskInfo.h"
#include "game/Tables/Messages/S2CGMRequest.h"
#include "server/Gear.h"
#include "tests/game/Screens/Playthrough.h"

using namespace VK_UI;
using namespace VK_Base::Data;

namespace {

// The last piece that he got.
template <class Piece>
const Piece& Newest() {
    // Relies on new pieces being added at the end, and on at least one being there. The reference
    // leads into the owned list, so it is read at once and not kept while pieces come or go.
    return Gear<Piece>::Owned().back();
}
// Looks in what the current hero wears now, so it can be asked again and again while waiting for
// an answer.
template <class Piece>
bool IsWorn(uint64_t onlyId) {
    return std::ranges::count(WornBy<Piece>(CurrentHero()), onlyId) > 0;
}

// Opens a screen directly instead of walking there through the lobby, then waits until the given
// node is there and a second more before anything is pressed.
void Open(Playthrough& game, const std::string& screen, const std::string& node) {
    VKUIManager::Open(screen, UIScene::OutSide);
    game.See(screen + "(Clone)/" + node);
    game.Pass(1);
}

}  // namespace

TEST_F(PlaythroughTest, APieceIsForgedRaisedWornAndKept) {
    Play([](Playthrough& game) {
        game.Register();
        for (const char* given : {"story 6", "city 6", "item 217 2000", "item 219 500", "item 214 100"})
            game.Command(given);
        // Commands are answered later, so the forge isn't opened before the materials are there.
        game.Until("the crystals", [] { return AccountInfo::GetItemCount(ItemId::GoldCrystal) >= 500; });
        Open(game, "CityUIform", "m_Forgingbtn");
        game.Press("m_Forgingbtn");
        game.See("ForgingUIForm(Clone)/m_forging");
        game.Pass(1);
        game.Picture("forge");
        // The tutorial points at the button.
        const int32_t red = AccountInfo::GetItemCount(ItemId::RedCrystal);
        game.Press("ForgingUIForm(Clone)/m_forging");
        game.Press("m_confirmButton");
        // The city is at level 6, and a piece without any choice costs 5 red crystals for each
        // level: 6 * 5 = 30.
        EXPECT_EQ(AccountInfo::GetItemCount(ItemId::RedCrystal), red - 30);

        // From here on a part and crystals are chosen, so each piece is a ring.
        game.Press("m_itemPartList/RingEquip");
        game.Press("m_materialSelect");
        game.Press("m_materialSelect2");
        game.Pass(0.5);
        game.Picture("forge-crystals");
        game.Press("ForgingUIForm(Clone)/m_forging");
        game.See("m_ItemPanel");
        game.Pass(1);
        game.Picture("forge-piece");
        // One of four is mythic.
        for (int more = 60; more && VKTools::GetEquipRank(Newest<EquipmentInfo>()) != Rank::Myth; --more) {
            // Noted before the press, so that the wait below ends with a new piece and not with
            // the old one. With one chance in four, 60 tries without a mythic piece happen about
            // once in thirty million runs; then the check of the id below fails instead of the
            // loop running forever.
            const uint64_t last = Newest<EquipmentInfo>().onlyId;
            game.Press("m_forgeButton");
            game.Until("another piece", [&] { return Newest<EquipmentInfo>().onlyId != last; });
            game.See("m_ItemPanel");
        }
        game.Press("m_contrastBtn");
        game.Pass(1);
        game.Picture("forge-compare");

        // Without gold crystals, "Forge again" makes no other piece than he has chosen.
        game.Command(
            Engine::Format("item {0} -{1}", ItemId::GoldCrystal, AccountInfo::GetItemCount(ItemId::GoldCrystal)));
        // Lets the loss of the gold crystals arrive before the button is pressed.
        game.Pass(1);
        // The refused forging must take no red crystals either.
        const int32_t left = AccountInfo::GetItemCount(ItemId::RedCrystal);
        game.Press("m_forgeButton");
        game.SeeTip("材料不足");
        EXPECT_EQ(AccountInfo::GetItemCount(ItemId::RedCrystal), left);
        // From here the ring is followed by its onlyId, since being the newest piece is no lasting
        // mark.
        const uint64_t ring = Newest<EquipmentInfo>().onlyId;
        EXPECT_EQ(Newest<EquipmentInfo>().id, 30302);
        game.Press("ForgingUIForm(Clone)/m_back");
        game.Press("CityUIform(Clone)/m_return");
        game.Pass(3);
        // The guide may or may not come up here; if it does, it would lie over what follows.
        if (game.Has("GuideUIForm(Clone)/m_Skip")) game.Press("GuideUIForm(Clone)/m_Skip");

        Open(game, "HeroUIform", "m_EquipmentPage");
        // The panel gets a copy of the ring, so the waits below look the ring up in the account
        // each time.
        VKUIManager::Open("EquipmentUIItem", UIScene::UIItem,
                          std::pair(std::make_shared<EquipmentInfo>(*FindOwned<EquipmentInfo>(ring)), CurrentHero()));
        game.Press("m_MythBtn");
        game.Pass(0.5);
        game.Picture("forge-mythic");
        game.Press("m_LvupBtn");
        game.Until("level 2", [&] { return FindOwned<EquipmentInfo>(ring)->level == 2; });
        // The first press raised it by one level; this time the button for all levels takes it on
        // to 6, the level of the city.
        game.Press("m_MythBtn");
        game.Press("m_AllLvupBtn");
        game.Pass(0.5);
        game.Picture("forge-mythic-all");
        game.Press("m_RButtonlv");
        game.Until("level 6", [&] { return FindOwned<EquipmentInfo>(ring)->level == 6; });
        game.Press("m_onBtn");
        game.Until("the ring on her finger", [&] { return IsWorn<EquipmentInfo>(ring); });
    });
    // Starts the game again with the start button instead of registering, so the ring can only
    // come from what was saved.
    Play([](Playthrough& game) {
        game.Press("m_StartButton");
        game.See("LobbyBack");
        game.Until("the ring", [] {
            const auto worn = WornBy<EquipmentInfo>(CurrentHero());
            // Place 1 is the ring's. The list may still be short or the piece unknown while the
            // account loads, and both count as not there yet. The id and level are compared
            // because the onlyId was local to the first play.
            const auto* ring = worn.size() > 1 ? FindOwned<EquipmentInfo>(worn[1]) : nullptr;
            return ring && ring->id == 30302 && ring->level == 6;
        });
    });
}

TEST_F(PlaythroughTest, FourRelicsBecomeOneThatIsRefined) {
    Play([](Playthrough& game) {
        game.Register();
        // With the one that he has, four: their effects are drawn, and one that stayed might be better than the new crown.
        for (const char* given : {"item 80011 3", "item 222 100"}) game.Command(given);
        game.Until("the dust", [] { return AccountInfo::GetItemCount(ItemId::RelicDust) >= 100; });
        Open(game, "HeroUIform", "m_EquipmentPage");
        game.Press("m_RelicToggle");
        game.Press("m_FusionAllRelic");
        game.See("RelicSynthesisUIForm(Clone)/m_goBtn");
        game.Pass(1);
        game.Picture("relics-join");
        // Counted before the joining: four relics go and one comes, so three fewer are left.
        const size_t before = Gear<RelicEquipmentInfo>::Owned().size();
        game.Press("RelicSynthesisUIForm(Clone)/m_goBtn");
        game.See("RelicSynthesisResultUIForm(Clone)/m_goBtn");
        game.Pass(1);
        game.Picture("relics-joined");
        EXPECT_EQ(Gear<RelicEquipmentInfo>::Owned().size(), before - 3);
        // The joined crown is the last in the list now. Its onlyId is kept for putting it on and
        // refining it.
        const uint64_t crown = Newest<RelicEquipmentInfo>().onlyId;
        EXPECT_EQ(Newest<RelicEquipmentInfo>().id, 80001);
        game.Press("RelicSynthesisResultUIForm(Clone)/m_goBtn");
        game.Press("m_All_Relic");
        game.Until("the crown on her head", [&] { return IsWorn<RelicEquipmentInfo>(crown); });
        game.Pass(3);

        game.Press("m_guan_Relic/m_Rare");
        game.Press("m_RelicWashBtnL");
        game.See("RelicWashUIForm(Clone)/m_ReBtn");
        game.Pass(1);
        game.Picture("relics-refine");
        game.Press("m_ReBtn");
        game.See("m_Relic2");
        game.Pass(1);
        game.Picture("relics-refined");
        // Entry 0 is the base and entry 1 the effect that refining replaces. Both its id and value
        // are read before the new effect is accepted.
        const int32_t effect = FindOwned<RelicEquipmentInfo>(crown)->equipmentEntrys[1].entryId;
        const double value = FindOwned<RelicEquipmentInfo>(crown)->equipmentEntrys[1].equipAttributes[0].value;
        game.Press("m_Btn");
        if (game.Has("QuestionUIForm(Clone)")) game.Press("m_Yes");  // the old one was stronger
        game.Until("another effect", [&] {
            const EquipmentEntry& now = FindOwned<RelicEquipmentInfo>(crown)->equipmentEntrys[1];
            // The draw may bring the same effect with another value, so a change in either one is
            // enough.
            return now.entryId != effect || now.equipAttributes[0].value != value;
        });
        // Refining changes the relic in place: it keeps its onlyId and stays on her.
        EXPECT_TRUE(IsWorn<RelicEquipmentInfo>(crown));
    });
}

// --- What the server gives and takes

namespace {

// A city of the third level, with 1000 of all that the forge needs.
class ForgeTest : public testing::Test {
protected:
    // The role has to be created first, as the rest needs a player who has one. Its starting items
    // are cleared so that the amounts are exactly 1000, enough for every case below to be decided
    // by the rules and not by what he can pay.
    ForgeTest() {
        m_account.Id = 1;
        Msg::C2SCreateRole role;
        role.SetHeroId(HeroId::Maren);
        role.SetName("maren");
        Ask(role);
        Server::Player player(m_account);
        player.Role().SetMainLevel(3);
        player.State<Msg::S2CGetItems>().Items().clear();
        for (const int32_t item : {ItemId::Diamonds, ItemId::MythStone, ItemId::RedCrystal, ItemId::BlueCrystal,
                                   ItemId::GoldCrystal, ItemId::RelicDust})
            player.ChangeItem(static_cast<uint32_t>(item), 1000);
    }

    // The new pieces.
    std::vector<uint64_t> Give(int32_t id, int32_t count) {
        // Gives through the server's own Give and reads the onlyIds from what it would tell the
        // client, where an item holds either an equipment piece or a relic.
        Server::Player player(m_account);
        std::vector<std::shared_ptr<Msg::Item>> told;
        Server::Give(player, {{id, count}}, told);
        std::vector<uint64_t> pieces;
        for (const auto& item : told)
            pieces.push_back(item->Equip() ? item->Equip()->OnlyId() : item->Relic()->OnlyId());
        return pieces;
    }

    // What a request costs: "217:15", with what comes back below 0; or "refused".
    std::string Ask(const Msg::Message& request) {
        // Compares the items before and after the answer. The map is sorted by item id, which
        // fixes the order of the costs in the string. An accepted request that costs nothing gives
        // an empty string, which is not the same as "refused".
        Server::Player player(m_account);
        std::map<uint32_t, uint32_t> before;
        for (const auto& item : player.State<Msg::S2CGetItems>().Items()) before[item->Id()] = item->Num();
        try {
            Server::Answer::To(player, request);
        } catch (const Server::Refusal&) {
            // A refusal may come after some changes were made; they are taken back so that the
            // next case starts clean.
            player.Undo();
            return "refused";
        }
        std::vector<std::string> costs;
        // Goes over what he had before, so an item he gets for the first time isn't listed. The
        // counts are unsigned, hence the wider signed type: without it a gain would wrap around
        // instead of going below 0. Pass experience is left out, as it isn't part of the price.
        for (const auto& [item, count] : before)
            if (const int64_t cost = int64_t(count) - player.ItemCount(item); cost && item != ItemId::PassExperience)
                costs.push_back(std::to_string(item) + ":" + std::to_string(cost));
        return Engine::Join(costs, " ");
    }

    // Outlives the Player objects that are made for it one by one, and so carries the state from
    // request to request.
    Server::Account m_account;
};

}  // namespace

TEST_F(ForgeTest, AChoiceMakesItDearerAndTheCityIsTheLimit) {
    // 100 stands for no choice of class or part.
    constexpr uint32_t any = 100, knight = 1, ring = 1;
    // Red crystals are 5 for each level, times 1.2 for a chosen class and 1.5 for a chosen part,
    // rounded down. At level 3 that is 15, 18, 22 (from 22.5) and 27 with both. A blue crystal
    // choice adds 1 for each level, a gold one 2. Levels 0 and 4 lie outside the city's 1 to 3,
    // and a myth stone is no crystal to forge with.
    const struct {
        uint32_t Level, Class, Part, Crystal;
        const char* Costs;
    } cases[] = {
        {1, any, any, 0, "217:5"},
        {3, any, any, 0, "217:15"},
        {3, knight, any, 0, "217:18"},
        {3, any, ring, 0, "217:22"},
        {3, knight, ring, 0, "217:27"},
        {3, any, any, ItemId::BlueCrystal, "217:15 218:3"},
        {2, knight, ring, ItemId::GoldCrystal, "217:18 219:4"},
        {4, any, any, 0, "refused"},
        {0, any, any, 0, "refused"},
        {1, any, any, ItemId::MythStone, "refused"},
    };
    for (const auto& one : cases) {
        Msg::C2SForgeNewEquip request;
        request.SetLv(one.Level);
        request.SetProfession(one.Class);
        request.SetPos(one.Part);
        request.SetItemId(one.Crystal);
        EXPECT_EQ(Ask(request), one.Costs) << one.Level << " " << one.Class << " " << one.Part << " " << one.Crystal;
    }
}

TEST_F(ForgeTest, AMythicPieceGrowsAndGivesItsStonesBack) {
    const uint64_t mythic = Give(30302, 1).front(), plain = Give(30002, 1).front();
    // The rows follow one ring. From 1 to 3 it costs 5 + 10 = 15 stones. It can't go down to 2 or
    // above the city's level, but it can go back to 1, which costs 50 of item 2 and returns the 15
    // stones. Asking for level 1 again is accepted and free, and the next step to 2 costs 5 as at
    // first. A plain ring can't be raised.
    const std::tuple<uint64_t, uint32_t, const char*> cases[] = {
        {mythic, 3, "214:15"}, {mythic, 2, "refused"}, {mythic, 4, "refused"}, {mythic, 1, "2:50 214:-15"},
        {mythic, 1, ""},       {mythic, 2, "214:5"},   {plain, 2, "refused"},
    };
    for (const auto& [piece, level, costs] : cases) {
        Msg::C2SForgeEquip request;
        request.SetEquipId(piece);
        request.SetLv(level);
        EXPECT_EQ(Ask(request), costs) << "to level " << level;
    }
    constexpr uint32_t forging = 305;  // an achievement, for which only higher levels count
    // Made after the requests, so it sees the state that they left in the account.
    Server::Player player(m_account);
    const auto& tasks = player.State<Msg::S2CGetTaskInfo>().TaskInfos();
    const auto forged = std::ranges::find(tasks, forging, [](const auto& task) { return task->Id(); });
    ASSERT_NE(forged, tasks.end());
    // The raises to 3 and to 2 count once each, however many levels they span. Going back to 1 and
    // the refused requests don't count.
    EXPECT_EQ((*forged)->Count(), 2);
}

TEST_F(ForgeTest, OnlyWholeSetsOfRelicsAreJoined) {
    // Eight crowns, so that four can be used up and others are still there for the last case.
    const auto crowns = Give(80011, 8), hearts = Give(80012, 4), best = Give(80041, 4);
    // A set is four different relics of the same id. Naming one relic four times or mixing two
    // kinds is refused, while two full sets may go in one request, at no cost in items. The order
    // matters: crowns[0] is used up by the accepted request, and the last row is refused for its
    // sake alone, as the three others still exist.
    const std::pair<std::vector<uint64_t>, const char*> cases[] = {
        {{}, "refused"},
        {{crowns[0], crowns[1], crowns[2]}, "refused"},
        {{crowns[0], crowns[0], crowns[0], crowns[0]}, "refused"},
        {{crowns[0], crowns[1], hearts[0], hearts[1]}, "refused"},
        {best, "refused"},  // nothing is rarer
        {{crowns[0], crowns[1], crowns[2], crowns[3], hearts[0], hearts[1], hearts[2], hearts[3]}, ""},
        {{crowns[0], crowns[4], crowns[5], crowns[6]}, "refused"},  // the first is gone
    };
    for (const auto& [relics, costs] : cases) {
        Msg::C2SSynthesisRelic request;
        request.OnlyIds() = relics;
        EXPECT_EQ(Ask(request), costs) << relics.size();
    }
}
