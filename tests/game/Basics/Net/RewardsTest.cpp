// What the game promises comes, once, and nothing comes for nothing.
#include "engine/Assets/Content.h"
#include "engine/Core/Format.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/ShopIds.h"
#include "game/Tables/Messages/BarrierDropItem.h"
#include "game/Tables/Messages/C2SBarrierBattleStart.h"
#include "game/Tables/Messages/C2SBossBattleEnd.h"
#include "game/Tables/Messages/C2SCreateRole.h"
#include "game/Tables/Messages/C2SFlush.h"
#include "game/Tables/Messages/C2SInitShop.h"
#include "game/Tables/Messages/C2SRechargeSignSign.h"
#include "game/Tables/Messages/C2SResourceBarrierEnd.h"
#include "game/Tables/Messages/C2SResourceBarrierStart.h"
#include "game/Tables/Messages/C2STakeRechargeSignNumReward.h"
#include "game/Tables/Messages/Equipment.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/Mail.h"
#include "game/Tables/Messages/RechargeCardInfo.h"
#include "game/Tables/Messages/S2CApplyRechargeSign.h"
#include "game/Tables/Messages/S2CBarrierBattleStart.h"
#include "game/Tables/Messages/S2CBossBattleEnd.h"
#include "game/Tables/Messages/S2CBossBattleStart.h"
#include "game/Tables/Messages/S2CGetAllMail.h"
#include "game/Tables/Messages/S2CGetBarrierInfo.h"
#include "game/Tables/Messages/S2CGetBossBattleInfo.h"
#include "game/Tables/Messages/S2CGetResourceBarrierInfo.h"
#include "game/Tables/Messages/S2CInitShop.h"
#include "game/Tables/Messages/S2CRechargeAfter.h"
#include "game/Tables/Messages/S2CRechargeSignSign.h"
#include "game/Tables/Messages/S2CResourceBarrierEnd.h"
#include "game/Tables/Messages/S2CTakeRechargeSignNumReward.h"
#include "game/Tables/Messages/ShopOtherInfo.h"
#include "server/Answer.h"
#include "server/Clock.h"
#include "server/Gear.h"
#include "server/Payments.h"
#include "server/Society.h"
#include "server/Tasks.h"
#include "tests/ProjectRoot.h"

using Server::Player, Server::RowOf;

namespace {

// The account of one player, without a game.
class RewardsTest : public testing::Test {
protected:
    RewardsTest() {
        Server::Beginning::WithPlenty = false;
        Engine::Content::SetFolder(ProjectRoot() + "/content");
        m_accounts.Add("anna");
        Msg::C2SCreateRole role;
        role.SetName("anna");
        role.SetHeroId(HeroId::Maren);
        Ask(role);
    }
    ~RewardsTest() override { Server::ClockAhead = 0; }

    void With(const std::function<void(Player&)>& action) {
        Server::Society all(m_accounts);
        action(all.Of(*m_accounts.Find("anna")));
    }
    template <class Request>
    std::shared_ptr<typename Request::Reply> Ask(const Request& request) {
        std::vector<uint8_t> payload;
        request.WriteTo(payload);
        std::shared_ptr<Msg::Message> reply;
        With([&](Player& player) {
            reply = (*Server::Answer::Find(Server::IdOf(request.Descriptor())))(player, payload);
        });
        return std::static_pointer_cast<typename Request::Reply>(reply);
    }
    void ComeBackAfter(uint64_t days) {
        Server::ClockAhead += static_cast<int64_t>(days * Server::ADay);
        Msg::C2SFlush all;
        all.SetIsLogin(true);
        Ask(all);
    }
    uint32_t Count(int32_t item) {
        uint32_t count = 0;
        With([&](Player& player) { count = player.ItemCount(static_cast<uint32_t>(item)); });
        return count;
    }
    // All that letters of a kind have brought: "166x2 3x507".
    std::string Letters(uint32_t kind) {
        std::string text;
        With([&](Player& player) {
            for (const auto& mail : player.State<Msg::S2CGetAllMail>().MailList())
                if (mail->ConfigId() == kind) text += Text(mail->AwardList());
        });
        return text;
    }
    static std::string Text(const std::vector<std::shared_ptr<Msg::Item>>& goods) {
        std::string text;
        for (const auto& item : goods) text += Engine::Format("{0}x{1} ", item->Num(), item->Id());
        return text;
    }

    Server::Accounts m_accounts{{}};
};

}  // namespace

TEST_F(RewardsTest, ASprintCountsWhatIsUsedUpAndNothingElse) {
    constexpr int32_t Points = 31;
    while (Server::RoundAt(Server::TimeStamp(), Server::EventDays).Number % 2 == 0) ComeBackAfter(1);
    With([](Player& player) {
        player.ChangeItem(ItemId::Breakstone, 1000);
        player.ChangeItem(ItemId::StoneOfPromise, 10);
        player.ChangeItem(ItemId::Breakstone, -500);  // as for the auction
    });
    EXPECT_EQ(Count(Points), 0u);
    // Ten breakstones bring 5 points, also when they are paid one by one.
    for (int i = 0; i < 25; ++i) With([](Player& player) { Server::UseUp(player, {{ItemId::Breakstone, 9}}); });
    EXPECT_EQ(Count(Points), 110u);
    // Who learns talents, forgets them and learns them again has used his stones once.
    const auto learn = [](Player& player) { Server::UseUp(player, {{ItemId::StoneOfPromise, 4}}); };
    With(learn);
    EXPECT_EQ(Count(Points), 150u);
    With([](Player& player) { Server::NoteReturned(player, {{ItemId::StoneOfPromise, 4}}); });
    With(learn);
    EXPECT_EQ(Count(Points), 150u);
}

// Neither the number of a level nor the sum of a payment makes them more.
TEST_F(RewardsTest, ThePassCountsDeeds) {
    using Server::Deed;
    constexpr uint32_t level = 10005, other = level + 1, yuan = 648;
    const std::pair<void (*)(Player&), uint32_t> deeds[] = {
        {[](Player& player) { Server::Reach(player, Deed::ResourceLevel, level); }, 10},
        {[](Player& player) { Server::Reach(player, Deed::ResourceLevel, level); }, 0},
        {[](Player& player) { Server::Reach(player, Deed::ResourceLevel, other); }, 10},
        {[](Player& player) { Server::Count(player, Deed::Paid, yuan); }, 0},
        {[](Player& player) { Server::Count(player, Deed::PaymentOf, 1, 3); }, 10},
        {[](Player& player) { Server::Count(player, Deed::Summoning, 10); }, 100}};
    for (const auto& [deed, gain] : deeds) {
        const uint32_t before = Count(ItemId::PassExperience);
        With(deed);
        EXPECT_EQ(Count(ItemId::PassExperience) - before, gain);
    }
}

TEST_F(RewardsTest, PlacesAtABossAreThoseOfTheWeek) {
    constexpr uint32_t Letter = 18, Endless = 4;
    const auto hit = [this](uint32_t boss, uint64_t damage) {
        With([&](Player& player) { player.State<Msg::S2CBossBattleStart>().SetBossConfigId(boss); });
        Msg::C2SBossBattleEnd end;
        end.SetMaxHp(damage);
        return Ask(end);
    };
    const auto weak = hit(Endless, 1), strong = hit(Endless, 1'000'000'000), weaker = hit(Endless, 2);
    EXPECT_EQ(weak->BeforeRank(), 0u);
    EXPECT_GT(weak->CurRank(), 1u) << "others did more";
    EXPECT_EQ(strong->BeforeRank(), weak->CurRank());
    EXPECT_EQ(strong->CurRank(), 1u);
    EXPECT_EQ(weaker->CurRank(), 1u);
    EXPECT_GT(hit(2, 1)->CurRank(), 1u) << "another boss";
    ComeBackAfter(7);
    EXPECT_EQ(Letters(Letter), "166x2 3x507 500x2 5x507 ");
    ComeBackAfter(7);
    EXPECT_EQ(Letters(Letter), "166x2 3x507 500x2 5x507 ") << "he hasn't fought";
    EXPECT_GT(hit(Endless, 1)->CurRank(), 1u) << "a new week";
    With([&](Player& player) {
        const auto& records = player.State<Msg::S2CGetBossBattleInfo>().BossInfos();
        const auto lasting = std::ranges::find(records, Endless, [](const auto& one) { return one->BossConfigId(); });
        EXPECT_EQ((**lasting).Hp(), 1'000'000'000u);
    });
}

TEST_F(RewardsTest, MilestonesOfTheResourceLevelsComeOnceAlsoForOldVictories) {
    constexpr uint32_t Letter = 19, First = 10002, Second = 10005;
    const auto come = [this](uint32_t level) {
        With([&](Player& player) {
            player.Role().SetMainLevel(20);
            player.State<Msg::S2CGetResourceBarrierInfo>().SetMaxConfigId(level);
        });
    };
    come(First);
    ComeBackAfter(1);
    EXPECT_EQ(Letters(Letter), "40x2 ");
    come(Second - 1);
    Msg::C2SResourceBarrierStart start;
    start.SetConfigId(Second);
    Ask(start);
    Msg::C2SResourceBarrierEnd end;
    end.SetConfigId(Second);
    end.SetIsVictory(true);
    EXPECT_TRUE(Text(Ask(end)->Items()).ends_with(" 70x2 "));
    ComeBackAfter(1);
    EXPECT_EQ(Letters(Letter), "40x2 ");
}

TEST_F(RewardsTest, OnlyCardsThatWereBoughtAreListed) {
    With([](Player& player) {  // as older servers kept them
        const auto card = std::make_shared<Msg::RechargeCardInfo>();
        card->SetConfigId(3);
        card->SetEndTime(0);
        player.State<Msg::S2CInitShop>().OtherInfo()->RechargeCardInfo().push_back(card);
    });
    ComeBackAfter(1);
    EXPECT_TRUE(Ask(Msg::C2SInitShop())->OtherInfo()->RechargeCardInfo().empty());
}

TEST_F(RewardsTest, TheCardOfMythMakesEpicFindsLikelier) {
    constexpr int battles = 20'000;  // chance can't hide it
    Msg::C2SBarrierBattleStart start;
    start.SetConfigId(2);  // its boss leaves one piece
    With([](Player& player) {
        player.ChangeItem(ItemId::BattleTicket, 1'000'000);
        player.State<Msg::S2CGetBarrierInfo>().SetMaxAdoptBarrierId(2);
        player.Role().SetMainLevel(20);
    });
    const auto epics = [&] {
        double count = 0;
        for (int i = 0; i < battles; ++i)
            for (const auto& piece : Ask(start)->DropItems().front()->Equips())
                count += RowOf<EquipmentConfig>(piece->Id()).rank == Rank::Epic;
        return count / battles;
    };
    const double without = epics();
    With([](Player& player) {
        Msg::S2CRechargeAfter told;
        Server::Deliver(player, *RechargeAllConfig::Find(RechargeAllConfig::coinType::eRechargeCard, 3), told);
    });
    EXPECT_NEAR(epics() - without, 0.05, 0.03) << "the five points that the game shows";
}

TEST_F(RewardsTest, TheSignInOfCardHoldersBeginsAnew) {
    constexpr uint32_t LastDay = 112, LastStep = 516;
    With([](Player& player) {
        auto& sign = player.State<Msg::S2CApplyRechargeSign>();
        sign.SetSignConfigId(LastDay);
        sign.SetSignTakeNumConfigId(LastStep - 1);
        sign.SetCanSignNum(1);
    });
    Msg::C2STakeRechargeSignNumReward last;
    last.SetSignTakeNumConfigId(LastStep);
    EXPECT_EQ(Text(Ask(last)->Items()), "5x209 ");
    Msg::C2SRechargeSignSign first;
    first.SetSignConfigId(1);
    EXPECT_FALSE(Ask(first)->Items().empty());
}

// He sees what he gets.
TEST_F(RewardsTest, APortraitThatHeHasIsTurnedToDiamonds) {
    With([](Player& player) {
        std::vector<std::shared_ptr<Msg::Item>> told;
        for (int i = 0; i < 2; ++i) Server::Give(player, {{100002, 1}}, told);
        EXPECT_EQ(Text(told), "1x100002 50x2 ");
    });
}
