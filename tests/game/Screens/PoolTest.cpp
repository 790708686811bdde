/*
 * Tests the summoning of soldiers and relics on three levels. The first test calls the server's
 * draw directly and compares what comes with the odds and guarantees in the pool table. The next
 * two let a SecondPlayer send requests to a GameServer of their own, with the accounts in a folder
 * of the test, and look at prices, refusals and rewards. The last two play through the screens,
 * each in a process of its own, where an outage must neither lose nor repeat a summoning that is
 * paid for. Within a test the steps build on each other, as later ones count on slips spent and
 * summonings made before.
 */
#include "server/Pools.h"

#include "engine/Audio/SoundPlayer.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/HeroState.h"
#include "game/Screens/Pool/PoolUIForm.h"
#include "game/Tables/Messages/C2SDrawCards.h"
#include "game/Tables/Messages/C2SFlush.h"
#include "game/Tables/Messages/C2SGMRequest.h"
#include "game/Tables/Messages/C2STakeDrawCardsReward.h"
#include "game/Tables/Messages/S2CDrawCards.h"
#include "game/Tables/Messages/S2CFlush.h"
#include "game/Tables/Messages/S2CGetItems.h"
#include "game/Tables/Messages/S2CGetNormDrawCards.h"
#include "game/Tables/Messages/S2CGetSoldiers.h"
#include "game/Tables/Messages/S2CGMRequest.h"
#include "game/Tables/Messages/S2CTakeDrawCardsReward.h"
#include "server/Errors.h"
#include "server/GameServer.h"
#include "tests/game/Screens/FormFixture.h"
#include "tests/game/Screens/Playthrough.h"
#include "tests/SecondPlayer.h"

using namespace VK_UI;
using VK_Base::Data::AccountInfo;

// 100,000 summonings in each pool.
TEST(PoolTest, SummoningsComeAsLikelyAsTheyShow) {
    Engine::Content::SetFolder(ProjectRoot() + "/content");
    constexpr int draws = 100000;
    // The fixed seed makes each run draw the same sequence, so a failure can be repeated.
    Engine::Random random(5);
    for (const auto& row : DataConfig::Get<PoolDataConfig>().values) {
        SCOPED_TRACE(row->title);
        Msg::S2CGetNormDrawCards pool;
        // In a pool that grants wishes, the third entry of its reward list is wished for; 0 stands
        // for no wish.
        const auto wish = row->GrantsWish() ? PoolGroupConfig::GetPoolReward(row->id)[2]->id : 0;
        pool.SetWishSoldierId(static_cast<uint32_t>(wish));
        std::map<int32_t, int> tiers, gaps, units;
        int byChance = 0;
        for (int i = 0; i < draws; ++i) {
            // Has to be read before the draw: a 1 among these counters marks a guarantee that
            // falls due with this very summoning.
            const bool isPromised = std::ranges::count(pool.MustNum(), 1u) > 0;
            const auto& drawn = Server::Draw(*row, pool, random);
            ASSERT_EQ(drawn.poolid, row->id);
            ASSERT_TRUE(!wish || drawn.group != PoolConfig::Legends || drawn.id == wish);
            ++units[drawn.id];
            // A draw of a higher tier also ends the wait for the lower ones. With a guarantee of
            // 10, nine misses bring the gap to 9, which passes; a tenth makes it 10 and fails. So
            // each run of ten holds at least one.
            for (const auto& [tier, most] : row->guaranteed) {
                gaps[tier] = drawn.group >= tier ? 0 : gaps[tier] + 1;
                ASSERT_LT(gaps[tier], most);
            }
            // Guaranteed draws would push the rare tiers above their shown odds, so they count for
            // units and gaps but not for the tiers.
            if (isPromised) continue;
            ++byChance;
            ++tiers[drawn.group];
        }
        // At least 50,001 draws have to be left to chance, or the comparison below would rest on
        // too few.
        ASSERT_GT(byChance, draws / 2);
        // The tolerance is half a percentage point, not half a percent of the value: where 10 is
        // shown, 9.5 to 10.5 will do. A tier that never came counts as 0.
        for (const auto& [tier, weight] : row->weight)
            EXPECT_NEAR(100.0 * tiers[tier] / byChance, row->BackProbability(tier), 0.5) << tier;
        // Whoever is listed has to come at least once. Legends are excused when there is a wish,
        // since then only the wished one may come.
        for (const auto* member : PoolGroupConfig::GetPoolReward(row->id))
            EXPECT_TRUE(units[member->id] > 0 || (wish && member->group == PoolConfig::Legends)) << member->title;
    }
}

// Diamonds make up for what is missing, but not everywhere. A price that can't be paid whole costs nothing.
TEST(PoolTest, ASummoningIsPaidWholeOrNotAtAll) {
    Engine::Content::SetFolder(ProjectRoot() + "/content");
    const TestFolder folder;
    Server::GameServer server({.Accounts = folder / "Accounts.json"});
    SecondPlayer berta("berta", server.GameAddress());
    // Asks the server afresh instead of keeping count here. An item that isn't in the list counts
    // as 0.
    const auto owned = [&](uint32_t item) {
        Msg::C2SFlush request;
        request.SetItem(true);
        berta.Ask(request);
        const auto items = berta.Hear<Msg::S2CGetItems>();
        uint32_t count = 0;
        for (const auto& one : items->Items())
            if (one->Id() == item) count = one->Num();
        return count;
    };
    // The command adds to what is there, so it is given the difference. With 100 owned and 0
    // wanted that is -100; in uint32_t it would wrap around to over four billion, hence int64_t.
    const auto make = [&](uint32_t item, uint32_t count) {
        Msg::C2SGMRequest request;
        request.SetContent(Engine::Format("item {0} {1}", item, int64_t(count) - int64_t(owned(item))));
        berta.Ask(request);
    };
    constexpr uint32_t diamond = 2, slip = 504, named = 507, relic = 508;
    // Each missing slip costs 100 diamonds in pool 3: ten draws with 9 slips and 150 diamonds
    // leave 50, while 8 slips would need 200, and 199 are refused. Pools 2 and 11 refuse although
    // 900 diamonds are there. All rows use the same account, so their order matters for the
    // rewards below.
    const struct {
        uint32_t Pool, Draws, Slip, Slips, Diamonds, Error, SlipsLeft, DiamondsLeft;
    } cases[] = {
        {3, 1, slip, 1, 100, 0, 0, 100},
        {3, 10, slip, 9, 150, 0, 0, 50},
        {3, 10, slip, 8, 199, Server::NotEnough, 8, 199},
        {3, 5, slip, 10, 900, Server::InvalidRequest, 10, 900},
        {2, 1, named, 0, 900, Server::NotEnough, 0, 900},
        {6, 1, named, 1, 900, Server::LevelTooLow, 1, 900},  // opens with more summonings elsewhere
        {11, 10, relic, 10, 0, 0, 0, 0},
        {11, 1, relic, 0, 900, Server::NotEnough, 0, 900},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(Engine::Format("{0} from pool {1} with {2} slips", one.Draws, one.Pool, one.Slips));
        make(one.Slip, one.Slips);
        make(diamond, one.Diamonds);
        Msg::C2SDrawCards request;
        request.SetPoolId(one.Pool);
        request.SetDrawNum(one.Draws);
        const auto reply = berta.Ask(request);
        // A refusal gives no reply, and the reason is then read from Error(). What is owned is
        // compared in either case, so a refused request must leave slips and diamonds untouched.
        EXPECT_EQ(reply ? reply->DrawItems().size() : 0, one.Error ? 0 : one.Draws);
        EXPECT_EQ(reply ? 0 : berta.Error(), one.Error);
        EXPECT_EQ(owned(one.Slip), one.SlipsLeft);
        EXPECT_EQ(owned(diamond), one.DiamondsLeft);
    }

    // Eleven summonings have earned the first extra reward, once.
    Msg::C2STakeDrawCardsReward take;
    take.SetPoolId(3);
    take.SetSelectSSRId(0);
    // Only the first two rows succeed in pool 3, 1 + 10 summonings, which is too few for slot 2.
    // Slot 1 is asked for twice: the first time it is granted, the second time it has been taken.
    for (const auto& [slot, error] :
         {std::pair(2u, uint32_t(Server::NotEnough)), {1u, 0u}, {1u, uint32_t(Server::TakenAlready)}}) {
        take.SetTakeId(slot);
        EXPECT_EQ(berta.Ask(take) ? 0 : berta.Error(), error);
    }
}

TEST(PoolTest, TheFirstSummoningIsFreeAndBringsSomebodyNew) {
    Engine::Content::SetFolder(ProjectRoot() + "/content");
    const TestFolder folder;
    Server::GameServer server({.Accounts = folder / "Accounts.json"});
    // What comes is left to chance, so one player could get somebody new by luck; eight new
    // accounts make that unlikely.
    for (const char* name : {"anna", "berta", "clara", "dora", "emma", "frida", "greta", "hanna"}) {
        SecondPlayer player(name, server.GameAddress());
        Msg::C2SDrawCards request;
        request.SetPoolId(3);
        request.SetDrawNum(1);
        ASSERT_TRUE(player.Ask(request));
        Msg::C2SFlush flush;
        flush.SetSoldier(true);
        flush.SetItem(true);
        player.Ask(flush);
        EXPECT_EQ(player.Hear<Msg::S2CGetSoldiers>()->Soldiers().size(), 3);
        const auto items = player.Hear<Msg::S2CGetItems>()->Items();
        EXPECT_TRUE(std::ranges::any_of(items, [](const auto& one) { return one->Id() == 2 && one->Num() == 100; }));
    }
}

namespace {

// One after the other, to the list of all.
void SeeAll(Playthrough& game, const std::string& picture, const std::function<void()>& look = {}) {
    game.See("PoolResultUIForm(Clone)/m_Opening");
    game.Pass(0.3);
    game.Picture(picture + "-opening");
    game.See("PoolResultUIForm(Clone)/m_show");
    game.Pass(0.5);
    game.Picture(picture + "-reveal");
    // Click, not Press, because the button may vanish between two taps: a tap that misses does no
    // harm here, while Press would wait for the button and fail.
    game.Until("the end", [&] {
        game.Click("PoolResultUIForm(Clone)/m_show");
        return !game.IsActive("PoolResultUIForm(Clone)/m_show");
    });
    game.Pass(2.5);
    game.Picture(picture + "-all");
    // Runs while the list is still open, so that a caller can open something from it; it has to
    // close that again before the list is shut.
    if (look) look();
    game.Press("PoolResultUIForm(Clone)/m_shut");
}

}  // namespace

// He has paid for them, and the line is lost before they come, for minutes.
TEST_F(PlaythroughTest, SummoningsAreSeenAfterALongOutage) {
    Play([](Playthrough& game) {
        game.Register();
        game.Command("story 9");
        game.ReadNews();
        const auto open = [&] {
            game.Press("MainUIForm(Clone)/m_CardPool");
            game.See("m_tenSummon");
            game.Pass(1);
        };
        open();
        game.BreakLine();
        // Press doesn't wait for an answer here, because BreakLine has marked the server as out of
        // reach.
        game.Press("m_tenSummon");
        game.Press("m_NetConnectError/m_ReturnButton");  // he doesn't want to wait
        game.SeeTip("151");
        game.Pass(1);
        EXPECT_FALSE(Varnok::NetworkBytesMessageManager::IsAsking());  // the hub's requests would wait behind it
        game.MendLine();
        game.Press("m_UserLogin");  // he needn't write his name again
        game.Press("m_StartButton");
        game.ReadNews();
        open();
        // Read after the second log-in, so that only the summoning that follows is measured.
        const int32_t slips = AccountInfo::GetItemCount(504);
        // The server carries out the next summoning but cuts the connection instead of answering.
        // This works once: the id is reset to -1 when it matches, so a repeated request gets its
        // answer.
        Playthrough::LoseReplyTo = Msg::C2SDrawCards::Descriptor().Id;
        game.Press("m_tenSummon");
        game.BreakLine();
        // 2000 frames of 0.1 seconds are 200 seconds on the game's clock, and pass without waiting
        // for the real one.
        for (int i = 0; i < 2000; ++i) game.Frame(0.1);
        EXPECT_FALSE(game.Has("PoolResultUIForm(Clone)"));
        game.See("UIRoot/m_NetConnectError");
        game.Picture("pool-no-line");
        game.MendLine();
        game.See("PoolResultUIForm(Clone)");
        EXPECT_FALSE(game.IsActive("UIRoot/m_NetConnectError"));
        // Exactly ten: if the repeated request were carried out as a new one, twenty would be
        // gone.
        EXPECT_EQ(AccountInfo::GetItemCount(504), slips - 10);
    });
}

TEST_F(PlaythroughTest, SummoningsBringSoldiersWhoFight) {
    // Stands before Play because the server is started with this value before the story begins.
    // The new process runs the test from its start and so comes by here, too.
    Playthrough::WithPlenty = false;
    Play([](Playthrough& game) {
        game.Register();
        game.Command("story 9");
        game.Command("item 504 9");
        game.Command("item 507 1");
        VK_Base::RookieGuideData::GachaGuide = true;  // as after the third level

        game.Press("MainUIForm(Clone)/m_CardPool");
        game.See("m_GachaGuide");
        game.Pass(1);
        game.Picture("pool-guide");
        const size_t before = AccountInfo::GetInstance().accountSoldierInfos.size();
        // Has to exist before the press, or the first sounds would be missed.
        const Engine::SoundRecorder heard;
        game.Press("m_tenSummon");
        SeeAll(game, "pool-ten");
        const auto sounds = [&](const char* name) {
            return std::ranges::count(heard.Started, name, &Engine::SoundRecorder::Sound::Clip);
        };
        EXPECT_GT(sounds("Sound/Epic.wav") + sounds("Sound/Legend.wav"), 0);  // one of ten is epic, or better
        for (const char* sound : {"Sound/Rare.wav", "Sound/Card.wav"}) EXPECT_GT(sounds(sound), 0) << sound;
        EXPECT_EQ(AccountInfo::GetItemCount(504), 0);
        EXPECT_GT(AccountInfo::GetInstance().accountSoldierInfos.size(), before);
        EXPECT_EQ(PoolUIFormState::GetBiaoZunNum(), 10);
        game.See("m_CloseGuide");
        game.Picture("pool-guide-end");
        game.Press("m_CloseGuide");  // he has other plans

        // Ten summonings bring an extra reward.
        game.See("m_red1");
        game.Picture("pool");
        game.Press("m_Rare1");
        SeeAll(game, "pool-extra");
        game.See("m_AlreadyGet1");

        // What is missing can be paid with diamonds.
        game.Press("m_oneSummon");
        // The ten have used up the slips, so the game asks before it takes diamonds. He declines.
        game.See("m_Tip/m_Button");
        game.Pass(0.5);
        game.Picture("pool-diamonds");
        game.Press("m_Tip/m_close");
        game.Press("m_detail_button");
        game.Pass(1);
        game.Picture("pool-details");
        game.Press("m_Detail/m_close1");

        // A wish, in the pool of heroes.
        game.Press("Pool2/m_Button");
        game.Press("m_Select");
        game.See("m_Content/PoolChooseItem(Clone)");
        game.Pass(0.5);
        game.Press("m_Content/PoolChooseItem(Clone)/m_select");
        game.Picture("pool-wish");
        game.Press("PoolChooseUIItem(Clone)/m_choose");
        // The wish counts once the pool's data hold it, which may be some frames after the press;
        // until then the pool may be missing or its wish 0.
        game.Until("the wish", [] {
            const auto pool = PoolUIFormState::Find(2);
            return pool && pool->WishSoldierId();
        });
        game.Pass(1);
        game.Picture("pool-heroes");
        // Paid with the one item 507 from the beginning.
        game.Press("m_oneSummon");
        SeeAll(game, "pool-one");
        game.Press("Pool11/m_Button");
        game.Pass(1.5);
        game.Picture("pool-relics");
        game.Press("m_oneSummon");
        // Unlike in the standard pool, no diamonds are offered for a missing relic slip. With one
        // slip given, the same button works.
        game.SeeTip("圣物券数量不足");
        game.Command("item 508 1");
        game.Press("m_oneSummon");
        SeeAll(game, "pool-relic", [&] {
            game.Press("PoolCardUIItem(Clone)/m_light");  // it tells what it is
            game.See("EquipmentUIItem(Clone)");
            game.Press("EquipmentUIItem(Clone)/m_Close");
        });
        game.Press("Pool5/m_Button");
        game.Pass(1.5);
        game.Picture("pool-limited");
        game.Press("PoolUIForm(Clone)/m_return");

        // One of the new ones joins the line-up: of ten who come, one is epic.
        game.Until("a free way to the line-up", [&] {
            game.CloseNews();
            return game.Click("MainUIForm(Clone)/m_Lineup");
        });
        game.Press("m_soldier_shishi_no");
        game.Press("ChangeCharacterUIForm(Clone)/m_HeroIcon");
        game.Picture("pool-line-up-choice");
        game.Press("ChangeCharacterUIForm(Clone)/m_SelectHeroButton");
        // The second place of a group has to be filled, where 0 means empty. The size is checked
        // first, as a group may have fewer places.
        game.Until("an epic soldier in the line-up", [] {
            const auto& groups = LineUpNewUIFormState::CurrentData().SoldierIds();
            return std::ranges::any_of(groups, [](const auto& group) {
                return group->SoldierIds().size() > 1 && group->SoldierIds()[1] != 0;
            });
        });
        game.Pass(1);
        game.Picture("pool-line-up");
    });
}
