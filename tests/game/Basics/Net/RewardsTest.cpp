// What the game promises comes, once, and nothing comes for nothing.
#include "engine/Assets/Content.h"
#include "engine/Core/Format.h"
#include "game/Tables/Config/ArenaIds.h"
#include "game/Tables/Config/Economy/PackageConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/IslandIds.h"
#include "game/Tables/Config/Maps/BossChallengeConfig.h"
#include "game/Tables/Config/ShopIds.h"
#include "game/Tables/Config/SocialIds.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/ArenaFight.h"
#include "game/Tables/Messages/BarrierDropItem.h"
#include "game/Tables/Messages/BarrierHelp.h"
#include "game/Tables/Messages/BorrowSoldier.h"
#include "game/Tables/Messages/BossBattleInfo.h"
#include "game/Tables/Messages/C2SApplyHelp.h"
#include "game/Tables/Messages/C2SApplyHelpInfo.h"
#include "game/Tables/Messages/C2SApplyJoinTeam.h"
#include "game/Tables/Messages/C2SApplyTrialCampInfo.h"
#include "game/Tables/Messages/C2SAreaBattleEnd.h"
#include "game/Tables/Messages/C2SBarrierBattleStart.h"
#include "game/Tables/Messages/C2SBorrowSoldier.h"
#include "game/Tables/Messages/C2SBossBattleEnd.h"
#include "game/Tables/Messages/C2SCreateRole.h"
#include "game/Tables/Messages/C2SCreateTeam.h"
#include "game/Tables/Messages/C2SEnterTrialCampInfo.h"
#include "game/Tables/Messages/C2SFlush.h"
#include "game/Tables/Messages/C2SFriendAgreeWithIgnore.h"
#include "game/Tables/Messages/C2SFriendApplyAdd.h"
#include "game/Tables/Messages/C2SFriendSendVit.h"
#include "game/Tables/Messages/C2SFriendTakeVit.h"
#include "game/Tables/Messages/C2SGetBossBattleInfo.h"
#include "game/Tables/Messages/C2SGetRank.h"
#include "game/Tables/Messages/C2SGiveHelpSoldier.h"
#include "game/Tables/Messages/C2SHelpThank.h"
#include "game/Tables/Messages/C2SInitShop.h"
#include "game/Tables/Messages/C2SRechargeSignSign.h"
#include "game/Tables/Messages/C2SRefreshTrialInnerShop.h"
#include "game/Tables/Messages/C2SResourceBarrierEnd.h"
#include "game/Tables/Messages/C2SResourceBarrierStart.h"
#include "game/Tables/Messages/C2SSelectTrialInnerShopItem.h"
#include "game/Tables/Messages/C2SSellEquip.h"
#include "game/Tables/Messages/C2SSendChatMessage.h"
#include "game/Tables/Messages/C2STakeHelpThankReward.h"
#include "game/Tables/Messages/C2STakeRechargeCardReward.h"
#include "game/Tables/Messages/C2STakeRechargeSignNumReward.h"
#include "game/Tables/Messages/C2STakeSoldierTaskReward.h"
#include "game/Tables/Messages/C2STeamLogic.h"
#include "game/Tables/Messages/C2STeamTakeChatReward.h"
#include "game/Tables/Messages/CampInfo.h"
#include "game/Tables/Messages/ChatInfo.h"
#include "game/Tables/Messages/ChatTextInfo.h"
#include "game/Tables/Messages/CommonPlayerInfo.h"
#include "game/Tables/Messages/Equipment.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/KeptFriends.h"
#include "game/Tables/Messages/KeptNotices.h"
#include "game/Tables/Messages/KeptTeam.h"
#include "game/Tables/Messages/Mail.h"
#include "game/Tables/Messages/PosXY.h"
#include "game/Tables/Messages/RankBaseData.h"
#include "game/Tables/Messages/RankItem.h"
#include "game/Tables/Messages/RechargeCardInfo.h"
#include "game/Tables/Messages/RoleTeamInfo.h"
#include "game/Tables/Messages/S2CApplyAreaInfo.h"
#include "game/Tables/Messages/S2CApplyCouponInfo.h"
#include "game/Tables/Messages/S2CApplyJoinTeam.h"
#include "game/Tables/Messages/S2CApplyRechargeSign.h"
#include "game/Tables/Messages/S2CApplyTrialCampInfo.h"
#include "game/Tables/Messages/S2CAreaBattleEnd.h"
#include "game/Tables/Messages/S2CBarrierBattleStart.h"
#include "game/Tables/Messages/S2CBossBattleEnd.h"
#include "game/Tables/Messages/S2CBossBattleStart.h"
#include "game/Tables/Messages/S2CCreateTeam.h"
#include "game/Tables/Messages/S2CEnterTrialCampInfo.h"
#include "game/Tables/Messages/S2CGetAllMail.h"
#include "game/Tables/Messages/S2CGetBarrierInfo.h"
#include "game/Tables/Messages/S2CGetBossBattleInfo.h"
#include "game/Tables/Messages/S2CGetRank.h"
#include "game/Tables/Messages/S2CGetResourceBarrierInfo.h"
#include "game/Tables/Messages/S2CGetSoldiers.h"
#include "game/Tables/Messages/S2CInitShop.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "game/Tables/Messages/S2CRechargeAfter.h"
#include "game/Tables/Messages/S2CRechargeSignSign.h"
#include "game/Tables/Messages/S2CRefreshTrialInnerShop.h"
#include "game/Tables/Messages/S2CResourceBarrierEnd.h"
#include "game/Tables/Messages/S2CShopBuy.h"
#include "game/Tables/Messages/S2CTakeRechargeSignNumReward.h"
#include "game/Tables/Messages/ShopOtherInfo.h"
#include "game/Tables/Messages/Soldier.h"
#include "server/Answer.h"
#include "server/Chat.h"
#include "server/Clock.h"
#include "server/Gear.h"
#include "server/Island.h"
#include "server/Payments.h"
#include "server/Ranks.h"
#include "server/Society.h"
#include "server/Tasks.h"
#include "server/Teams.h"
#include "tests/ProjectRoot.h"

using Server::Player, Server::RowOf;

namespace {

// The account of one player, without a game. Others can join her.
class RewardsTest : public testing::Test {
protected:
    // The content folder is set before anna joins, since making her role already runs the server's
    // code on its tables.
    RewardsTest() {
        Server::Beginning::WithPlenty = false;
        Engine::Content::SetFolder(ProjectRoot() + "/content");
        Join("anna");
    }
    // ClockAhead belongs to the server and not to the test, so days that one test lets pass would
    // still be there for the next.
    ~RewardsTest() override { Server::ClockAhead = 0; }

    // The account has to exist before the role is asked for, because With looks it up by name and
    // doesn't check what it finds. The id that comes back is how others address this player.
    uint64_t Join(const std::string& name) {
        m_accounts.Add(name);
        Msg::C2SCreateRole role;
        role.SetName(name);
        role.SetHeroId(HeroId::Maren);
        Ask(role, name);
        return m_accounts.Find(name)->Id;
    }
    // Runs the action on a player from a Society that lives for this call alone, so no reference
    // to the player may be kept after it. Whatever should last has to be copied out. When anything
    // is thrown, Undo comes before the exception goes on, so a test can catch a Refusal and carry
    // on with the same accounts. The name must have joined.
    void With(const std::function<void(Player&)>& action, const std::string& name = "anna") {
        Server::Society all(m_accounts);
        try {
            action(all.Of(*m_accounts.Find(name)));
        } catch (...) {
            all.Undo();
            throw;
        }
    }
    // Throws Refusal when it is refused.
    template <class Request>
    std::shared_ptr<typename Request::Reply> Ask(const Request& request, const std::string& name = "anna") {
        std::shared_ptr<Msg::Message> reply;
        With([&](Player& player) { reply = Server::Answer::To(player, request); }, name);
        // The cast isn't checked: it relies on the server answering a Request with that request's
        // own Reply type.
        return std::static_pointer_cast<typename Request::Reply>(reply);
    }
    // Makes the other player a friend of anna. The application has to come first, because her
    // agreement names the one who applied.
    void Befriend(const std::string& other) {
        Msg::C2SFriendApplyAdd apply;
        apply.SetRoleId(m_accounts.Find("anna")->Id);
        Ask(apply, other);
        Msg::C2SFriendAgreeWithIgnore agree;
        agree.RoleIds() = {m_accounts.Find(other)->Id};
        agree.SetLogicType(1);
        Ask(agree);
    }
    // More than a conversation holds.
    void Talk(const std::string& name, Server::Channel channel, uint64_t friendId = 0) {
        // One message is filled in once and sent 40 times. For the team's channel the friend's id
        // stays 0, while talk with a friend needs it.
        Msg::C2SSendChatMessage line;
        line.SetInfo(std::make_shared<Msg::ChatInfo>());
        line.Info()->SetChatType(static_cast<uint32_t>(channel));
        line.Info()->SetTextInfo(std::make_shared<Msg::ChatTextInfo>());
        line.Info()->TextInfo()->SetText("and then");
        line.SetFriendRoleId(friendId);
        for (int i = 0; i < 40; ++i) Ask(line, name);
    }
    // Moves the clock on and then logs anna in, in this order, so that the login finds the days
    // gone by. Calls add up: 7 and 7 days make 14. With 0 days it is just a login.
    void ComeBackAfter(uint64_t days) {
        Server::ClockAhead += static_cast<int64_t>(days * Server::ADay);
        Msg::C2SFlush all;
        all.SetIsLogin(true);
        Ask(all);
    }
    // Counts what anna has in hand. Goods that still lie in a letter aren't in it;
    // WhatIsEarnedStays adds them for itself.
    uint32_t Count(int32_t item) {
        uint32_t count = 0;
        With([&](Player& player) { count = player.ItemCount(static_cast<uint32_t>(item)); });
        return count;
    }
    // All that letters of a kind have brought: "166x2 3x507".
    std::string Letters(uint32_t kind) {
        // Letters stay in the list from one call to the next, so a letter that came twice would
        // show its goods twice, and an unchanged text means that no new one of this kind has
        // brought anything.
        std::string text;
        With([&](Player& player) {
            for (const auto& mail : player.State<Msg::S2CGetAllMail>().MailList())
                if (mail->ConfigId() == kind) text += Text(mail->AwardList());
        });
        return text;
    }
    // Writes the number before the id, so 50 pieces of item 2 are "50x2 ". A blank follows each
    // entry, also the last, so expected texts end with one, and no goods give an empty text.
    static std::string Text(const std::vector<std::shared_ptr<Msg::Item>>& goods) {
        std::string text;
        for (const auto& item : goods) text += Engine::Format("{0}x{1} ", item->Num(), item->Id());
        return text;
    }

    // Outlives the Society of a single call and so carries the game from one request to the next.
    Server::Accounts m_accounts{{}};
};

}  // namespace

// Goods that merely change hands through ChangeItem bring no points; those that go through UseUp
// do.
TEST_F(RewardsTest, ASprintCountsWhatIsUsedUpAndNothingElse) {
    // The points are an item themselves. The loop goes on day by day until the number of the round
    // is odd, so the test doesn't depend on the date on which it runs.
    constexpr int32_t Points = 31;
    while (Server::RoundAt(Server::TimeStamp(), Server::EventDays).Number % 2 == 0) ComeBackAfter(1);
    // 500 breakstones are left for the 25 times 9 = 225 that are used below, and ten stones of
    // promise cover two uses of 4 even if none comes back.
    With([](Player& player) {
        player.ChangeItem(ItemId::Breakstone, 1000);
        player.ChangeItem(ItemId::StoneOfPromise, 10);
        player.ChangeItem(ItemId::Breakstone, -500);  // as for the auction
    });
    EXPECT_EQ(Count(Points), 0u);
    // Ten breakstones bring 5 points, also when they are paid one by one.
    for (int i = 0; i < 25; ++i) With([](Player& player) { Server::UseUp(player, {{ItemId::Breakstone, 9}}); });
    // 25 times 9 are 225 stones, thus 22 full tens at 5 points each: 110. Rounded use by use, nine
    // stones would bring nothing, so the rest has to be carried over from one call to the next.
    EXPECT_EQ(Count(Points), 110u);
    // Who learns talents, forgets them and learns them again has used his stones once.
    const auto learn = [](Player& player) { Server::UseUp(player, {{ItemId::StoneOfPromise, 4}}); };
    // Four stones of promise bring 40 points, from 110 to 150.
    With(learn);
    EXPECT_EQ(Count(Points), 150u);
    // The four stones noted as returned are set against the next four used, so learning again
    // leaves the points at 150.
    With([](Player& player) { Server::NoteReturned(player, {{ItemId::StoneOfPromise, 4}}); });
    With(learn);
    EXPECT_EQ(Count(Points), 150u);
}

// Looks at three rankings at chosen hours of one round, by moving the clock and asking anew each
// time.
TEST_F(RewardsTest, InventedPlayersGainFromTheBeginningOfASprintOrAWeekToItsEnd) {
    enum Ranking : uint32_t { Boss = 1, Island = 5, Sprint = 6 };
    const struct {
        Ranking Of;
        uint64_t Days;
        size_t Players;  // at least
        // Points must be multiples of this. A step of 1 lets any number pass.
        uint64_t Step;
    } cases[] = {{Sprint, Server::EventDays, 30, 10}, {Boss, 7, 20, 1}, {Island, 7, 20, 1}};
    for (const auto& one : cases) {
        // The end of the running round is the beginning of the next, so the test sees a round from
        // its first second, whatever the time is now. It is worked out anew for each case, since
        // the case before has moved the clock.
        const uint64_t begin =
            one.Of == Sprint ? Server::RoundAt(Server::TimeStamp(), one.Days).End : Server::EndOfWeek();
        // Moves the clock to a given hour of the round and returns the points in the ranking. The
        // hour counts from the beginning, not from now, so a smaller one than before sets the
        // clock back.
        const auto pointsAfter = [&](double hours) {  // by role
            Server::ClockAhead +=
                static_cast<int64_t>(begin + hours * 3600) - static_cast<int64_t>(Server::TimeStamp());
            // What has fallen due by the new time is done before the ranking is read.
            Server::Due::Run(m_accounts, [](Server::Society&) {});
            Msg::C2SGetRank request;
            request.SetRankType(one.Of);
            // Boss and difficulty are filled in for all three rankings, though they describe a
            // boss.
            request.SetBossId(40101);
            request.SetDifficulty(1);
            const auto ranking = Ask(request);
            // The reply has a field of its own for each kind of ranking.
            const auto& items = one.Of == Sprint ? ranking->RankSprintInfo()->RankItems()
                                : one.Of == Boss ? ranking->RankBossInfo()->RankItems()
                                                 : ranking->RankTrialCampInfo()->RankItems();
            // Sorted by role, two rankings can be compared without regard to the order in which
            // the places were sent.
            std::map<uint64_t, uint64_t> points;
            for (const auto& item : items) points[item->RankInfo()->RoleId()] = item->RankInfo()->Value();
            return points;
        };
        SCOPED_TRACE(one.Of);
        const double whole = static_cast<double>(one.Days) * 24;
        // At the very beginning nobody may have points yet, not even from the round before.
        EXPECT_TRUE(pointsAfter(0).empty());
        const auto early = pointsAfter(whole / 2);
        EXPECT_GE(early.size(), one.Players);
        // Twelve hours earlier than the middle, the points of the middle must still stand.
        EXPECT_EQ(pointsAfter(whole / 2 - 12), early) << "a clock that is set back takes them";
        const auto last = pointsAfter(whole - 0.5);
        // Everybody listed near the end must have gained since the middle. Who wasn't listed then
        // is measured against 0 and needs at least one point.
        for (const auto& [role, points] : last) {
            EXPECT_EQ(points % one.Step, 0u);
            EXPECT_GT(points, early.contains(role) ? early.at(role) : 0) << role;
        }
        // 0.01 hours are 36 seconds. Between half an hour before the end and this moment nothing
        // may move, so that the places last seen are the places that count.
        EXPECT_EQ(pointsAfter(whole - 0.01), last) << "others are paid than were seen";
        // The same half hour before the end, but one round later, must give another picture.
        EXPECT_NE(pointsAfter(2 * whole - 0.5), last) << "it is the same each time";
    }
}

// Neither the number of a level nor the sum of a payment makes them more.
TEST_F(RewardsTest, ThePassCountsDeeds) {
    using Server::Deed;
    // Two levels that follow one another, and a sum large enough to show in the gain if it were
    // counted by mistake.
    constexpr uint32_t level = 10005, other = level + 1, yuan = 648;
    // The order matters, since all deeds are done by the same player: the second one reaches the
    // same level again and brings nothing, while the level after it brings 10 once more. The
    // payment's sum brings nothing, but the payment as such brings 10. Ten summonings bring 100.
    // The lambdas capture nothing, so they fit plain function pointers.
    const std::pair<void (*)(Player&), uint32_t> deeds[] = {
        {[](Player& player) { Server::Reach(player, Deed::ResourceLevel, level); }, 10},
        {[](Player& player) { Server::Reach(player, Deed::ResourceLevel, level); }, 0},
        {[](Player& player) { Server::Reach(player, Deed::ResourceLevel, other); }, 10},
        {[](Player& player) { Server::Count(player, Deed::Paid, yuan); }, 0},
        {[](Player& player) { Server::Count(player, Deed::PaymentOf, 1, 3); }, 10},
        {[](Player& player) { Server::Count(player, Deed::Summoning, 10); }, 100}};
    for (const auto& [deed, gain] : deeds) {
        // The gain is measured from deed to deed, so experience from earlier deeds doesn't matter.
        const uint32_t before = Count(ItemId::PassExperience);
        With(deed);
        EXPECT_EQ(Count(ItemId::PassExperience) - before, gain);
    }
}

TEST_F(RewardsTest, PlacesAtABossAreThoseOfTheWeek) {
    // The kind of the letter that pays for places, and the number of the boss that is hit most
    // here.
    constexpr uint32_t Letter = 18, Endless = 4;
    // Sets the boss in the player's state as though the battle had been started, then reports its
    // end. The server takes the boss from that state; the request brings just the damage.
    const auto hit = [this](uint32_t boss, uint64_t damage) {
        With([&](Player& player) { player.State<Msg::S2CBossBattleStart>().SetBossConfigId(boss); });
        Msg::C2SBossBattleEnd end;
        end.SetMaxHp(damage);
        return Ask(end);
    };
    // The three battles run from left to right, and the checks below rely on it: a weak hit, a
    // strong one, and then another weak one.
    const auto weak = hit(Endless, 1), strong = hit(Endless, 1'000'000'000), weaker = hit(Endless, 2);
    // A place of 0 before the battle means that there was none yet this week.
    EXPECT_EQ(weak->BeforeRank(), 0u);
    EXPECT_GT(weak->CurRank(), 1u) << "others did more";
    EXPECT_EQ(strong->BeforeRank(), weak->CurRank());
    EXPECT_EQ(strong->CurRank(), 1u);
    // The best hit of the week counts, so 2 damage after a thousand million doesn't cost the first
    // place.
    EXPECT_EQ(weaker->CurRank(), 1u);
    EXPECT_GT(hit(2, 1)->CurRank(), 1u) << "another boss";
    ComeBackAfter(7);
    // Goods for the places of the past week. The list isn't emptied, so after the second week the
    // same text shows that nothing was added.
    EXPECT_EQ(Letters(Letter), "166x2 3x507 500x2 5x507 ");
    ComeBackAfter(7);
    EXPECT_EQ(Letters(Letter), "166x2 3x507 500x2 5x507 ") << "he hasn't fought";
    EXPECT_GT(hit(Endless, 1)->CurRank(), 1u) << "a new week";
    // The place is gone with the week, but the record keeps the highest damage: the hit of 1 above
    // hasn't replaced it.
    With([&](Player& player) {
        const auto& records = player.State<Msg::S2CGetBossBattleInfo>().BossInfos();
        const auto lasting = std::ranges::find(records, Endless, [](const auto& one) { return one->BossConfigId(); });
        EXPECT_EQ((**lasting).Hp(), 1'000'000'000u);
    });
    // Who beat one that had less life then is still among the best, and sees that he has beaten him.
    const auto& grown = RowOf<BossChallengeConfig>(2);
    // Asks for the place without a battle, so that a change in the record alone can be seen to
    // move it.
    const auto place = [&] {
        uint32_t found = 0;
        With([&](Player& player) { found = Server::PlaceAtBoss(player, grown); });
        return found;
    };
    // Expects boss 2 in the second record. With fewer than two records, at throws.
    const auto record = [&] { return Ask(Msg::C2SGetBossBattleInfo())->BossInfos().at(1); };
    // A tenth of the boss's life is too little for the first ten. The hit also makes sure that
    // there is a record which the loop below can mark.
    hit(2, grown.hp / 10);
    EXPECT_GT(place(), 10u);
    // Marks the boss as beaten by its phase, while the damage in the record stays at a tenth of
    // its present life.
    With([&](Player& player) {
        for (const auto& one : player.State<Msg::S2CGetBossBattleInfo>().BossInfos())
            if (one->BossConfigId() == 2) one->SetPhaseRewardId(3);
    });
    EXPECT_LT(place(), 10u);
    // The reply shows the full life as damage, in keeping with the better place.
    EXPECT_EQ(record()->Hp(), grown.hp);
}

// The server runs in the game, so it is away with its players.
TEST_F(RewardsTest, APlaceAtABossThatWasSeenLastIsPaidAlsoWeeksLater) {
    constexpr uint32_t Letter = 18, Boss = 1;
    std::string seen, paid;
    // Five rounds with growing damage, so that the places can differ and a letter with an old
    // place would be noticed.
    for (const uint64_t percent : {40, 50, 60, 70, 80}) {
        // Ten minutes before the week ends. The place in the reply to this battle is thus the last
        // one that the player sees before the week is paid.
        Server::ClockAhead +=
            static_cast<int64_t>(Server::EndOfWeek() - 600) - static_cast<int64_t>(Server::TimeStamp());
        With([](Player& player) { player.State<Msg::S2CBossBattleStart>().SetBossConfigId(Boss); });
        Msg::C2SBossBattleEnd end;
        end.SetMaxHp(RowOf<BossChallengeConfig>(Boss).hp / 100 * percent);
        seen += std::to_string(Ask(end)->CurRank()) + " ";
        // Sixteen days from there pass three ends of a week: after ten minutes, after a week more
        // and after two. One letter is expected, for the week in which she fought.
        ComeBackAfter(16);
        With([&](Player& player) {
            // The last parameter of the letter is the place. The list is emptied after reading, so
            // that the next round finds none of these letters again.
            auto& letters = player.State<Msg::S2CGetAllMail>().MailList();
            for (const auto& letter : letters)
                if (letter->ConfigId() == Letter) paid += letter->Params().back() + " ";
            letters.clear();
        });
    }
    // Both texts hold one place per round, in order. A missing letter, a second one or another
    // place would all make them differ.
    EXPECT_EQ(paid, seen);
}

TEST_F(RewardsTest, MilestonesOfTheResourceLevelsComeOnceAlsoForOldVictories) {
    constexpr uint32_t Letter = 19, First = 10002, Second = 10005;
    // Enters a highest level as though it had been won earlier, without a battle and so without
    // its reward.
    const auto come = [this](uint32_t level) {
        With([&](Player& player) {
            player.Role().SetMainLevel(20);
            player.State<Msg::S2CGetResourceBarrierInfo>().SetMaxConfigId(level);
        });
    };
    // The first milestone was passed without pay, so the next login brings it by letter.
    come(First);
    ComeBackAfter(1);
    EXPECT_EQ(Letters(Letter), "40x2 ");
    // Stops one short of the second milestone, so that this one is won in a real battle.
    come(Second - 1);
    Msg::C2SResourceBarrierStart start;
    start.SetConfigId(Second);
    Ask(start);
    Msg::C2SResourceBarrierEnd end;
    end.SetConfigId(Second);
    end.SetIsVictory(true);
    const auto won = Ask(end);
    // The milestone stands last among the goods of the victory. The blank in front makes sure that
    // the whole number is compared: "170x2 " wouldn't pass.
    EXPECT_TRUE(Text(won->Items()).ends_with(" 70x2 "));
    // Who is surpassed depends on the other players, so the reward is expected just when the reply
    // names some.
    EXPECT_EQ(Text(won->SurpassItems()), won->PlayerInfos().empty() ? "" : "100x1 ");
    ComeBackAfter(1);
    // The second milestone was paid with the victory and mustn't come by letter as well; the first
    // mustn't come again.
    EXPECT_EQ(Letters(Letter), "40x2 ");
}

// Whoever wants another offer on the island gets other cards, or keeps what he would have paid.
TEST_F(RewardsTest, AnotherOfferOnTheIslandHasOtherCards) {
    // These values go into the request as they are: where the offer was made, and what is paid for
    // another.
    enum Source : uint32_t { Shop = 1, Map = 2 };
    enum Payment : uint32_t { Honour = 1, Diamonds = 2 };
    // The island has to be entered before there is a run whose place and offers can be changed.
    Ask(Msg::C2SApplyTrialCampInfo());
    Ask(Msg::C2SEnterTrialCampInfo());
    With([](Player& player) {
        // Enough of both moneys that no refusal comes from an empty purse: the dearest case costs
        // 10 + 20 + 10 times 50 = 530 diamonds, and there are three of them.
        for (const int32_t money : {ItemId::Diamonds, ItemId::IslandHonour}) player.ChangeItem(money, 5000);
        // Puts her on the tile of the friends' fire, because an offer from the map is kept on the
        // tile where she stands.
        const auto* friends = DataConfig::Get<TrialMapDataConfig>().First(
            [](const auto& tile) { return tile.cellID == Server::Island::Friends; });
        const auto& place = Server::Island::RunOf(player).PlayerPos();
        place->SetX(friends->tilePosX);
        place->SetY(friends->tilePosY);
    });
    // Ten further prices of 50, and two refusals in a row.
    const std::string again = " 50 50 50 50 50 50 50 50 50 50", none = " refused refused";
    const struct {
        const char* What;
        Source From;
        int32_t Offer;
        uint32_t Soldiers;  // whom he has outside
        Payment By;
        // One entry per attempt, each with a blank in front. It also sets how many attempts are
        // made.
        std::string Prices;  // of one after the other
    } cases[] = {{"two soldiers for diamonds", Shop, ItemId::ChoiceOfSoldiers, 2, Diamonds, none},
                 {"three for honour", Shop, ItemId::ChoiceOfSoldiers, 3, Honour, none},
                 {"three at the friends' fire", Map, ItemId::ChoiceOfSoldiers, 3, Diamonds, none},
                 {"four for honour", Shop, ItemId::ChoiceOfSoldiers, 4, Honour, " 10 refused"},
                 {"four for diamonds", Shop, ItemId::ChoiceOfSoldiers, 4, Diamonds, " 10 20" + again},
                 {"four at the friends' fire", Map, ItemId::ChoiceOfSoldiers, 4, Diamonds, " 10 20" + again},
                 {"luck for honour", Shop, ItemId::ChoiceOfLuck, 4, Honour, " 10 refused"},
                 {"luck for diamonds", Shop, ItemId::ChoiceOfLuck, 4, Diamonds, " 10 20" + again}};
    // The cases build on one another: soldiers are added but not taken away, so their number must
    // not fall from one case to the next.
    for (const auto& one : cases) {
        std::set<uint32_t> offer;
        // Makes a fresh offer. Ids are tried one after the other until she has enough soldiers,
        // and the choices left from the case before are cleared first.
        With([&](Player& player) {
            for (uint32_t soldier = 20001; Server::Island::SoldiersOf(player).size() < one.Soldiers; ++soldier)
                player.ChangeItem(soldier, 1);
            auto& shop = player.State<Msg::S2CInitShop>();
            shop.SelectSoldier().clear();
            shop.SelectFate().clear();
            Msg::S2CShopBuy bought;
            Server::Island::Offer(player, {{one.Offer, 1}}, bought);
            // An offer holds either soldiers or luck, so the list that isn't empty is the one
            // meant.
            const auto& cards = bought.SelectSoldier().empty() ? bought.SelectFate() : bought.SelectSoldier();
            // As a set, so that the same cards in another order don't pass for new ones.
            offer = {cards.begin(), cards.end()};
            // An offer from the map has to lie on the tile too, since that is where the request
            // will look for it.
            if (one.From == Map) Server::Island::Here(Server::Island::RunOf(player)).Soldier() = cards;
        });
        Msg::C2SRefreshTrialInnerShop other;
        other.SetRefreshType(one.From);
        other.SetDiamondType(one.By);
        const int32_t money = one.By == Diamonds ? ItemId::Diamonds : ItemId::IslandHonour;
        std::string prices;
        // Each turn adds an entry, be it a price or a refusal, so the loop ends also when the
        // server answers otherwise than expected.
        while (prices.size() < one.Prices.size()) {
            const uint32_t before = Count(money);
            try {
                const auto cards = Ask(other)->SelectId();
                // The new cards are compared with those directly before them, not with the first
                // offer.
                const auto old = std::exchange(offer, {cards.begin(), cards.end()});
                EXPECT_NE(offer, old) << one.What;
                EXPECT_EQ(offer.size(), old.size()) << one.What;
                prices += " " + std::to_string(before - Count(money));
            } catch (const Server::Refusal&) {
                // A refusal must not cost anything.
                EXPECT_EQ(Count(money), before) << one.What;
                prices += " refused";
            }
        }
        EXPECT_EQ(prices, one.Prices) << one.What;
    }
}

// Wherever the request says that the choice was offered.
TEST_F(RewardsTest, BarracksOnTheIslandSendOneSoldier) {
    constexpr uint32_t Shop = 1, Map = 2, Occupation = 4;
    Ask(Msg::C2SApplyTrialCampInfo());
    Ask(Msg::C2SEnterTrialCampInfo());
    Msg::C2SSelectTrialInnerShopItem choice;
    // The choice is one of an occupation, so the id chosen below is a profession and not a
    // soldier.
    choice.SetSelectSoldierOrFate(Occupation);
    // Puts her on a tile with barracks and chooses the profession of a soldier whom she already
    // has, so the choice is one that can be met.
    With([&](Player& player) {
        const auto* barracks = DataConfig::Get<TrialMapDataConfig>().First(
            [](const auto& tile) { return RowOf<TrailCellConfig>(tile.cellID).tileType == ETileType::eRandOpSoldier; });
        const auto& place = Server::Island::RunOf(player).PlayerPos();
        place->SetX(barracks->tilePosX);
        place->SetY(barracks->tilePosY);
        const uint32_t own = Server::Island::SoldiersOf(player).front();
        choice.SetSelectId(static_cast<uint32_t>(RowOf<SoldierConfig>(own).profession));
    });
    // The order matters. A request that names the shop is refused and must not use up the choice;
    // then the map is answered, and a second time it is refused because the soldier has been sent.
    for (const auto& [source, isAnswered] : {std::pair(Shop, false), {Map, true}, {Map, false}}) {
        choice.SetSelectType(source);
        if (isAnswered)
            EXPECT_NO_THROW(Ask(choice));
        else
            EXPECT_THROW(Ask(choice), Server::Refusal);
    }
}

TEST_F(RewardsTest, OnlyCardsThatWereBoughtAreListed) {
    With([](Player& player) {  // as older servers kept them
        const auto card = std::make_shared<Msg::RechargeCardInfo>();
        card->SetConfigId(3);
        // An end of 0 stands for a card that was never bought.
        card->SetEndTime(0);
        player.State<Msg::S2CInitShop>().OtherInfo()->RechargeCardInfo().push_back(card);
    });
    // The login comes first, and the shop that is asked for afterwards must not list the card any
    // more.
    ComeBackAfter(1);
    EXPECT_TRUE(Ask(Msg::C2SInitShop())->OtherInfo()->RechargeCardInfo().empty());
}

TEST_F(RewardsTest, TheCardOfMythMakesEpicFindsLikelier) {
    // With one piece per battle a share strays by at most 0.0036 (the root of 0.25 / 20,000), and
    // the difference of two shares by 0.005. The 0.03 allowed below is six times that.
    constexpr int battles = 20'000;  // chance can't hide it
    Msg::C2SBarrierBattleStart start;
    start.SetConfigId(2);  // its boss leaves one piece
    // Both series together are 40,000 battles, for which a million tickets leaves 25 each.
    With([](Player& player) {
        player.ChangeItem(ItemId::BattleTicket, 1'000'000);
        player.State<Msg::S2CGetBarrierInfo>().SetMaxAdoptBarrierId(2);
        player.Role().SetMainLevel(20);
    });
    // Returns epic pieces per battle. The loot already comes with the answer to the start, so no
    // battle has to be ended.
    const auto epics = [&] {
        double count = 0;
        for (int i = 0; i < battles; ++i)
            for (const auto& piece : Ask(start)->DropItems().front()->Equips())
                count += RowOf<EquipmentConfig>(piece->Id()).rank == Rank::Epic;
        return count / battles;
    };
    // Has to be measured before the card is delivered, for it is the value without it.
    const double without = epics();
    // The card is delivered directly, without a payment.
    With([](Player& player) {
        Msg::S2CRechargeAfter told;
        Server::Deliver(player, *RechargeAllConfig::Find(RechargeAllConfig::coinType::eRechargeCard, 3), told);
    });
    EXPECT_NEAR(epics() - without, 0.05, 0.03) << "the five points that the game shows";
}

TEST_F(RewardsTest, TheSignInOfCardHoldersBeginsAnew) {
    constexpr uint32_t LastDay = 112, LastStep = 516;
    // Sets her at the end of the calendar: the last day is signed, the step before the last is
    // taken, and one signing is open.
    With([](Player& player) {
        auto& sign = player.State<Msg::S2CApplyRechargeSign>();
        sign.SetSignConfigId(LastDay);
        sign.SetSignTakeNumConfigId(LastStep - 1);
        sign.SetCanSignNum(1);
    });
    // The last step has to be taken before the first day can be signed again.
    Msg::C2STakeRechargeSignNumReward last;
    last.SetSignTakeNumConfigId(LastStep);
    EXPECT_EQ(Text(Ask(last)->Items()), "5x209 ");
    // Day 1 after day 112 is accepted and brings goods, which shows that the calendar has started
    // over.
    Msg::C2SRechargeSignSign first;
    first.SetSignConfigId(1);
    EXPECT_FALSE(Ask(first)->Items().empty());
}

// He sees what he gets.
TEST_F(RewardsTest, APortraitThatHeHasIsTurnedToDiamonds) {
    With([](Player& player) {
        std::vector<std::shared_ptr<Msg::Item>> told;
        // Both gifts are noted in one list: the first is the portrait itself, the second, with the
        // portrait already there, 50 of item 2.
        for (int i = 0; i < 2; ++i) Server::Give(player, {{100002, 1}}, told);
        EXPECT_EQ(Text(told), "1x100002 50x2 ");
    });
}

// So it opens as he leaves the pool.
TEST_F(RewardsTest, ANewSoldierBringsHisPackAlong) {
    // Any pack that belongs to a soldier will do, except for 20001, whom the players in these
    // tests have without being given him.
    const auto* pack = DataConfig::Get<PackageDataConfig>().First(
        [](const auto& row) { return row.type == PackageConfig::PackType::Esoldier && row.soldier != 20001; });
    // Ends the test here if the table has no such pack, since the pointer is used below.
    ASSERT_TRUE(pack);
    ComeBackAfter(0);  // he knows of the others
    // Giving the soldier has to set off both pushes by itself; no request is made in between.
    With([pack](Player& player) {
        player.ChangeItem(static_cast<uint32_t>(pack->soldier), 1);
        EXPECT_EQ(player.TakePushes().size(), 2u) << "the soldier, and his pack";
    });
}

// Goods are counted before and after, with those that come by letter.
TEST_F(RewardsTest, WhatIsEarnedStays) {
    const uint64_t anna = m_accounts.Find("anna")->Id, berta = Join("berta"), carla = Join("carla");
    for (const char* other : {"berta", "carla"}) Befriend(other);
    // From a friend to anna. She has to take it herself with the next helper.
    const auto send = [&](const std::string& from) {
        Msg::C2SFriendSendVit gift;
        gift.SetTargetRoleId(anna);
        Ask(gift, from);
    };
    const auto take = [&](uint64_t from) {
        Msg::C2SFriendTakeVit gift;
        gift.SetTargetRoleId(from);
        Ask(gift);
    };
    uint64_t millers = 0, bakers = 0;
    // Each captain founds a team that is set to take members by itself. visit relies on this,
    // because it acts as a member directly after asking to join.
    for (const auto& [team, captain] : {std::pair(&millers, "berta"), std::pair(&bakers, "carla")}) {
        Msg::C2SCreateTeam found;
        found.SetName(captain);
        found.SetIsAuto(true);
        found.SetIsCreate(true);
        *team = Ask(found, captain)->TeamInfo()->ShowInfo()->OnlyId();
    }
    // Joins, acts and leaves again, so that the next visit can go to another team.
    const auto visit = [&](uint64_t team, const std::function<void()>& action) {
        With([&](Player& player) {
            if (Server::TeamOf(player)) return;
            // Takes away the wait that follows on leaving a team, or the visits couldn't come one
            // after the other.
            player.State<Msg::S2CLoginInfo>().RoleTeamInfo()->SetCanJoinTime(0);
        });
        Msg::C2SApplyJoinTeam join;
        join.SetOnlyId(team);
        Ask(join);
        action();
        Msg::C2STeamLogic quit;
        quit.SetLogicType(4);
        Ask(quit);
    };
    // Looks in the talk of the present team for the line that tells of the captain's luck, and
    // asks for the share by the number of that line.
    const auto share = [&] {  // in what the captain has summoned
        Msg::C2STeamTakeChatReward reward;
        With([&](Player& player) {
            for (const auto& message : Server::TeamOf(player)->Chat())
                if (message->TeamSmallInfo() && message->TeamSmallInfo()->TextConfigId() == 251)
                    reward.SetOnlyId(message->TeamSmallInfo()->OnlyId());
        });
        try {
            Ask(reward);
        } catch (const Server::Refusal&) {  // he has taken it, and the line may have gone since
        }
    };
    // Changes the record and the tickets of the arena directly, in place of many fights.
    const auto arena = [this](const std::function<void(Msg::S2CApplyAreaInfo&, Msg::S2CApplyCouponInfo&)>& change) {
        With([&](Player& player) {
            change(player.State<Msg::S2CApplyAreaInfo>(), player.State<Msg::S2CApplyCouponInfo>());
        });
    };
    // Set while a piece is prepared and read when it is sold, so it has to live outside both
    // actions.
    uint64_t sold = 0;
    // Before prepares and isn't counted; what Do brings must be exactly the Gain.
    const struct {
        const char* What;
        std::function<void()> Before, Do;
        int32_t Item;
        int64_t Gain;
    } cases[] = {
        {"the stones in a mythic piece",
         [&] {
             With([&](Player& player) {
                 // The piece is put among her own at level 20 without paying for the levels.
                 const auto piece = Server::NewPiece<Server::Equipments>(RowOf<EquipmentConfig>(30301));
                 piece->SetLevel(20);
                 sold = piece->OnlyId();
                 Server::Equipments::Owned(player).push_back(piece);
             });
         },
         [&] {
             Msg::C2SSellEquip sale;
             sale.EquipId() = {sold};
             Ask(sale);
         },
         ItemId::MythStone, 950},
        {"gifts of yesterday",
         [&] {
             // Berta gives on both days and carla on the first. Each can still be taken from just
             // once, so the gain is 1 + 1, and the second try is refused.
             for (const char* from : {"berta", "carla"}) send(from);
             // Older servers kept them with their givers.
             With([](Player& player) { player.State<Msg::KeptFriends>().SetGifts(nullptr); });
             ComeBackAfter(1);
             send("berta");
         },
         [&] {
             for (const uint64_t from : {berta, carla}) {
                 take(from);
                 EXPECT_THROW(take(from), Server::Refusal);
             }
         },
         ItemId::BattleTicket, 2},
        {"four tasks of a soldier, done together",
         [&] {
             // These victories also count for the tasks of the day in the case after this one.
             for (int victory = 0; victory < 17; ++victory)
                 With([](Player& player) { Server::CountVictory(player, {20001}); });
         },
         [&] {
             Msg::C2STakeSoldierTaskReward task;
             task.SetSoldierId(20001);
             // Four rewards in a row must come to 100 together, and a fifth is refused.
             for (int i = 0; i < 4; ++i) Ask(task);
             EXPECT_THROW(Ask(task), Server::Refusal);
         },
         1001, 100},
        // 17 victories: two tasks, and the first step of the bar.
        {"tasks of the day", [] {}, [&] { ComeBackAfter(1); }, ItemId::Copper, 900},
        {"spent tickets", [&] { arena([](auto&, auto& tickets) { tickets.SetCostNum(6); }); },
         [&] { ComeBackAfter(1); }, ItemId::Honour, 90},
        {"victories of the week, and a place in the arena",
         [&] {
             // Both parts are due at the end of the week, so one login after seven days must bring
             // them together.
             arena([](auto& record, auto&) {
                 record.SetVictoryNum(8);
                 record.SetTakeId(3);
                 record.SetPoint(5);
             });
         },
         [&] { ComeBackAfter(7); }, ItemId::Honour, 120 + 100},
        {"hours of a place that is lost",
         [&] {
             // Her place has been hers for three hours, and 30 honour are expected for them.
             arena([](auto& record, auto&) { record.SetOnHookStartTime(Server::TimeStamp() - 3 * 3600); });
             With(
                 [&](Player& player) {
                     // Berta's fight is prepared by hand: anna as the opponent, and her own
                     // defenders as attackers.
                     player.State<Msg::ArenaFight>().SetTargetRoleId(anna);
                     auto& record = player.State<Msg::S2CApplyAreaInfo>();
                     record.AttackLineups() = record.DefendLineups();
                 },
                 "berta");
         },
         [&] {
             // The victory is berta's, yet it is anna's honour that is counted: she loses the
             // place and must still get its hours.
             Msg::C2SAreaBattleEnd victory;
             victory.IsVictory() = {true};
             Ask(victory, "berta");
         },
         ItemId::Honour, 30},
        {"tickets that were bought",
         [&] {
             // Who begins with n tickets has n + 3 - 5 = n - 2 left. The 5 of the next day bring n
             // + 3, so the three that were bought survive the refill; filling up to n would give
             // just 2.
             With([](Player& player) { player.ChangeItem(ItemId::ArenaTicket, 3); });
             arena([](auto&, auto& tickets) { tickets.SetCostNum(5); });
             With([](Player& player) { player.ChangeItem(ItemId::ArenaTicket, -5); });
         },
         [&] { ComeBackAfter(1); }, ItemId::ArenaTicket, 5},
        {"what a card had for the last day, and has today",
         [&] {
             With([](Player& player) {
                 Msg::S2CRechargeAfter told;
                 Server::Deliver(player, *RechargeAllConfig::Find(RechargeAllConfig::coinType::eRechargeCard, 1), told);
             });
         },
         [&] {
             // Two payments of 5 are expected in all. The login on the day after is there to show
             // that the day already taken isn't paid again.
             ComeBackAfter(3);
             Msg::C2STakeRechargeCardReward today;
             today.SetConfigId(1);
             Ask(today);
             ComeBackAfter(1);
         },
         ItemId::BattleTicket, 2 * 5},
        {"a share in the luck of two teams, each once, however much they talk",
         [&] {
             // Both lines are told by the captains before anna visits, so she finds them in the
             // talk.
             for (const char* captain : {"berta", "carla"})
                 With([](Player& player) { Server::TellTeam(player, 251, {"1", "20001"}); }, captain);
             // Forty lines in each team are more than its talk holds, and the captain's line has
             // to remain of use all the same.
             for (const uint64_t team : {millers, bakers}) visit(team, [&] { Talk("anna", Server::Channel::Team); });
         },
         [&] {
             // Two visits to each team, but 400 copper are two shares of 200: the second visit
             // brings nothing.
             for (const uint64_t team : {millers, bakers, millers, bakers}) visit(team, share);
         },
         ItemId::Copper, 400},
    };
    // What is in hand and what lies in letters, so it makes no difference by which way a reward
    // comes. The count is signed, so that a loss shows as a negative gain.
    const auto has = [this](int32_t item) {
        int64_t count = Count(item);
        With([&](Player& player) {
            for (const auto& mail : player.State<Msg::S2CGetAllMail>().MailList())
                for (const auto& one : mail->AwardList())
                    if (one->Id() == static_cast<uint32_t>(item)) count += one->Num();
        });
        return count;
    };
    // All cases run on the same accounts and in this order. What one leaves behind is there for
    // the next, so moving one can change the gain of another.
    for (const auto& one : cases) {
        one.Before();
        const int64_t before = has(one.Item);
        one.Do();
        EXPECT_EQ(has(one.Item) - before, one.Gain) << one.What;
    }
}

// Both keep a call for help and the thanks in their talk, but only who was meant answers them.
TEST_F(RewardsTest, NobodyHelpsForHisOwnCallOrIsPaidForHisOwnThanks) {
    const uint64_t anna = m_accounts.Find("anna")->Id, berta = Join("berta"), carla = Join("carla");
    for (const char* other : {"berta", "carla"}) Befriend(other);
    // The number of the newest notice. The notices are kept in common for all players, so it has
    // to be read directly after the request that made the one wanted.
    const auto last = [this] {
        uint32_t notice = 0;
        With([&](Player& player) { notice = player.Others().Common<Msg::KeptNotices>().Last(); });
        return notice;
    };
    // Asks one friend for help and returns the number of that call, by which it is answered. The
    // items are given first, because a call uses them.
    const auto call = [&](const std::string& name, uint64_t friendId) {
        With([](Player& player) { player.ChangeItem(ItemId::CallForHelp, 5); }, name);
        Msg::C2SApplyHelp request;
        request.RoleIds() = {friendId};
        request.SetText("help");
        Ask(request, name);
        return last();
    };
    // Name answers the call of friendId with a soldier. What comes back is the number of the
    // notice that this makes, and not that of the call.
    const auto lend = [&](const std::string& name, uint64_t friendId, uint32_t notice) {
        Msg::C2SBorrowSoldier request;
        request.SetSoldierId(20001);
        request.SetTargetRoleId(friendId);
        request.SetChatOnlyId(notice);
        Ask(request, name);
        return last();
    };
    // Both calls are made before anybody lends, carla's first.
    const uint32_t carlas = call("carla", anna), annas = call("anna", berta);
    // Anna names berta but gives the number of her own call. It is still open, so the refusal
    // can't come from its having been answered.
    EXPECT_THROW(lend("anna", berta, annas), Server::Refusal);
    Msg::C2SHelpThank thank;
    thank.SetTargetRoleId(berta);
    // The number is fixed here, because the loan to carla in the next step makes a newer notice.
    thank.SetChatOnlyId(lend("berta", anna, annas));
    EXPECT_NO_THROW(lend("anna", carla, carlas)) << "who was helped still helps others";
    Ask(thank);
    Msg::C2STakeHelpThankReward reward;
    // Read directly after the thanks, so it is their number.
    reward.SetChatOnlyId(last());
    // More lines than the talk holds come after the thanks, and the reward must still be there for
    // berta.
    Talk("anna", Server::Channel::Friend, berta);
    reward.SetTargetRoleId(berta);
    EXPECT_THROW(Ask(reward), Server::Refusal);
    // The same thanks now asked for by berta, with anna as the one who gave them. The refusal
    // before must not have used them up.
    reward.SetTargetRoleId(anna);
    EXPECT_NO_THROW(Ask(reward, "berta"));
}

// Whoever plays alone has nobody else. A real friend who is here may choose whom he lends.
TEST_F(RewardsTest, AnInventedFriendLendsHisSoldierAtOnce) {
    constexpr uint64_t Briar = 100004, Hollis = 100007;
    const uint64_t berta = Join("berta");
    Befriend("berta");
    // No agreement is sent for these two, yet the list below has three friends with berta:
    // invented players accept at once.
    for (const uint64_t invented : {Briar, Hollis}) {
        Msg::C2SFriendApplyAdd apply;
        apply.SetRoleId(invented);
        Ask(apply);
    }
    EXPECT_EQ(Ask(Msg::C2SApplyHelpInfo())->PlayerInfos().size(), 3u);
    With([](Player& player) { player.ChangeItem(ItemId::CallForHelp, 3); });
    const struct {
        const char* What;
        // Whether berta is in the game during the case, and whether the soldier lent before is
        // given back first.
        bool IsBertaHere, GivesBack;
        std::vector<uint64_t> Asked;
        // 0 when nobody is to lend.
        uint64_t Lender;
        // Three calls at the start. The first case uses one, the second none because a soldier is
        // still lent, the third none while berta may choose, and the last two use one each: 2, 2,
        // 2, 1, 0.
        uint32_t CallsLeft;
    } cases[] = {
        {"the first of them", false, false, {Hollis, Briar}, Hollis, 2},
        {"nobody else while one is lent", false, false, {Briar}, Hollis, 2},
        {"she may choose", true, true, {Briar, berta}, 0, 2},
        {"she is away", false, false, {berta, Briar}, Briar, 1},
        {"asked twice", false, true, {Hollis, Hollis}, Hollis, 0},
    };
    // The cases follow one another on the same accounts: a soldier who isn't given back is still
    // lent in the next.
    for (const auto& one : cases) {
        if (one.GivesBack) Ask(Msg::C2SGiveHelpSoldier());
        m_accounts.Find("berta")->IsHere = one.IsBertaHere;
        Msg::C2SApplyHelp call;
        call.RoleIds() = one.Asked;
        call.SetText("help");
        Ask(call);
        EXPECT_EQ(Count(ItemId::CallForHelp), one.CallsLeft) << one.What;
        With([&](Player& player) {
            const auto lent = player.State<Msg::S2CLoginInfo>().BorrowSoldierInfo()->Soldier();
            // A failed ASSERT leaves just this lambda, not the test, but it does so before the
            // soldier is used.
            ASSERT_EQ(lent != nullptr, one.Lender != 0) << one.What;
            if (!lent) return;
            // The soldier lent must be one whom the lender really has, with the same star.
            const auto& his = player.Others().Find(one.Lender).State<Msg::S2CGetSoldiers>().Soldiers();
            EXPECT_TRUE(std::ranges::any_of(his, [&](const auto& soldier) {
                return soldier->Id() == lent->Id() && soldier->Star() == lent->Star();
            })) << one.What;
            // The newest notice between the two tells of the loan. In the second case it is still
            // the one from the first.
            EXPECT_EQ(Server::NoticesOf(player, one.Lender).back()->TextConfigId(), ChatNotice::HelpLent) << one.What;
        });
    }
    // The last case has used the last call, so this one is refused. That a soldier is still lent
    // isn't the reason: the second case was answered in that state.
    Msg::C2SApplyHelp call;
    call.RoleIds() = {Briar};
    call.SetText("help");
    EXPECT_THROW(Ask(call), Server::Refusal);
}

// Older servers let two teams have one name.
TEST_F(RewardsTest, ATeamKeepsItsNameButNoNewOneIsLikeAnother) {
    // The same request founds a team or changes the one that the captain has, depending on isNew.
    const auto found = [this](const std::string& captain, const std::string& name, bool isNew) {
        Msg::C2SCreateTeam team;
        team.SetName(name);
        team.SetIsCreate(isNew);
        Ask(team, captain);
    };
    Join("berta");
    found("anna", "Ferrymen", true);
    // Small letters and a blank don't make a name another one.
    EXPECT_THROW(found("berta", "ferry men", true), Server::Refusal);
    // The refusal has left berta without a team, so she can still found one.
    found("berta", "Weavers", true);
    EXPECT_THROW(found("berta", "Ferrymen", false), Server::Refusal);
    // Writes the name directly into the team, past the check, to get two teams with one name.
    With([](Player& player) { Server::TeamOf(player)->Info()->ShowInfo()->SetName("Ferrymen"); }, "berta");
    // The request is the one refused above. It passes now because the name is already her team's
    // own.
    EXPECT_NO_THROW(found("berta", "Ferrymen", false));
}
