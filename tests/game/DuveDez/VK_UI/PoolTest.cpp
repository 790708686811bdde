/*
 * Tests summoning at two levels. The first test draws directly from the server's code, without a
 * screen, and compares the results with the chances and guarantees in the tables. The second plays
 * through the pool's screens: the guide, ten summonings at once, the extra reward, payment with
 * diamonds, a wish and the remaining pools. Its steps build on each other, since the items granted
 * at the start are used up along the way.
 */
#include "server/Pools.h"

#include "game/DuveDez/Msg/C2SGMRequest.h"
#include "game/DuveDez/Msg/S2CGetNormDrawCards.h"
#include "game/DuveDez/Msg/S2CGMRequest.h"
#include "game/DuveDez/VK_Base/Data/AccountInfo.h"
#include "game/DuveDez/VK_Base/Data/RookieGuideData.h"
#include "game/DuveDez/VK_UI/Pool/PoolUIForm.h"
#include "game/DuveDez/VK_UI/State/HeroState.h"
#include "tests/game/DuveDez/VK_UI/FormFixture.h"
#include "tests/game/DuveDez/VK_UI/Playthrough.h"

using namespace VK_UI;
using VK_Base::Data::AccountInfo;

// 100,000 summonings in each pool.
TEST(PoolTest, SummoningsComeAsLikelyAsTheyShow) {
    Engine::Content::SetFolder(ProjectRoot() + "/content");
    constexpr int draws = 100000;
    Engine::Random random(5);
    for (const auto& row : DataConfig::Get<PoolDataConfig>().values) {
        SCOPED_TRACE(row->title);
        Msg::S2CGetNormDrawCards pool;
        // Where a pool grants a wish, the third of its rewards serves as the wish. Elsewhere it is
        // 0, which also switches off the checks on wishes below.
        const auto wish = row->GrantsWish() ? PoolGroupConfig::GetPoolReward(row->id)[2]->id : 0;
        pool.SetWishSoldierId(static_cast<uint32_t>(wish));
        std::map<int32_t, int> tiers, gaps, units;
        int byChance = 0;
        for (int i = 0; i < draws; ++i) {
            // A counter of 1 marks the coming draw as promised. It must be read before Draw, which
            // gets the same pool and may change the counters.
            const bool isPromised = std::ranges::count(pool.MustNum(), 1u) > 0;
            const auto& drawn = Server::Draw(*row, pool, random);
            ASSERT_EQ(drawn.poolid, row->id);
            ASSERT_TRUE(!wish || drawn.group != PoolConfig::Legends || drawn.id == wish);
            ++units[drawn.id];
            for (const auto& [tier, most] : row->guaranteed) {
                // Counts the draws in a row that stay below the tier; one at or above it starts
                // again at 0. With a guarantee of 10, nine misses pass and a tenth fails.
                gaps[tier] = drawn.group >= tier ? 0 : gaps[tier] + 1;
                ASSERT_LT(gaps[tier], most);
            }
            // Promised draws would raise the share of the high tiers above their weight, so they
            // are left out here. They have already counted for the gaps and the units.
            if (isPromised) continue;
            ++byChance;
            ++tiers[drawn.group];
        }
        // Makes sure that more than 50,000 draws remain, enough for the narrow tolerance below.
        ASSERT_GT(byChance, draws / 2);
        // Compares percentages: 2,000 of 80,000 draws are 2.5, so the shown chance may lie between
        // 2.0 and 3.0.
        for (const auto& [tier, weight] : row->weight)
            EXPECT_NEAR(100.0 * tiers[tier] / byChance, row->BackProbability(tier), 0.5) << tier;
        // Each member has to turn up at least once. Under a wish the other legends are excused,
        // because the wish takes their place.
        for (const auto* member : PoolGroupConfig::GetPoolReward(row->id))
            EXPECT_TRUE(units[member->id] > 0 || (wish && member->group == PoolConfig::Legends)) << member->title;
    }
}

namespace {

// The coroutine refers to the locals request and done, so this function must not return before the
// answer has come. The task is kept in a variable for as long.
void Command(Playthrough& game, const std::string& words) {
    Msg::C2SGMRequest request;
    request.SetContent(words);
    bool done = false;
    const auto ask = [&]() -> Engine::Task<> {
        const auto reply = co_await Ask(request);
        done = true;
    };
    const auto asking = ask();
    game.Until(words, [&] { return done; });
}

// One after the other, to the list of all.
void SeeAll(Playthrough& game, const std::string& picture) {
    game.See("PoolResultUIForm(Clone)/m_Opening");
    game.Pass(0.3);
    game.Picture(picture + "-opening");
    game.See("PoolResultUIForm(Clone)/m_show");
    game.Pass(0.5);
    game.Picture(picture + "-reveal");
    // The condition itself clicks, once per check, until nothing is left to show. So the number of
    // summonings needn't be known, and one works like ten.
    game.Until("the end", [&] {
        game.Click("PoolResultUIForm(Clone)/m_show");
        return !game.IsActive("PoolResultUIForm(Clone)/m_show");
    });
    game.Pass(2.5);
    game.Picture(picture + "-all");
    game.Press("PoolResultUIForm(Clone)/m_shut");
}

}  // namespace

TEST_F(PlaythroughTest, SummoningsBringSoldiersWhoFight) {
    Playthrough::WithPlenty = false;
    Play([](Playthrough& game) {
        game.Register();
        Command(game, "story 3");
        Command(game, "item 504 10");
        Command(game, "item 507 1");
        VK_Base::RookieGuideData::GachaGuide = true;  // as after the third level

        game.Press("MainUIForm(Clone)/m_CardPool");
        game.See("m_GachaGuide");
        game.Pass(1);
        game.Picture("pool-guide");
        // Only growth is checked later, not ten new entries.
        const size_t before = AccountInfo::GetInstance().accountSoldierInfos.size();
        game.Press("m_tenSummon");
        SeeAll(game, "pool-ten");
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
        // The choice is complete when the pool's own data holds the wish, not when the window
        // closes. Find may give nothing at first.
        game.Until("the wish", [] {
            const auto pool = PoolUIFormState::Find(2);
            return pool && pool->WishSoldierId();
        });
        game.Pass(1);
        game.Picture("pool-heroes");
        game.Press("m_oneSummon");
        SeeAll(game, "pool-one");
        game.Press("Pool11/m_Button");
        game.Pass(1.5);
        game.Picture("pool-relics");
        // Nothing above has granted tickets for this pool, so the press ends in a tip instead of a
        // summoning.
        game.Press("m_oneSummon");
        game.SeeTip("圣物券数量不足");
        game.Press("Pool5/m_Button");
        game.Pass(1.5);
        game.Picture("pool-limited");
        game.Press("PoolUIForm(Clone)/m_return");
    });
}
