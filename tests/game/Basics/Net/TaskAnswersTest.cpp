/*
 * Plays a client against a real server in the same process and checks which rewards, purchases and
 * mails it grants. Most checks read the error number of an answer, where 0 means that it was
 * granted. Days and months pass by moving the server's clock ahead, which works because both sides
 * share one process. The last test needs no server address: it spoils the state of a client and
 * logs in.
 */
#include "game/Tables/Messages/BarrierDropItem.h"
#include "game/Tables/Messages/C2SBarrierBattleEnd.h"
#include "game/Tables/Messages/C2SBarrierBattleStart.h"
#include "game/Tables/Messages/C2SBarrierTriggerOpenHide.h"
#include "game/Tables/Messages/C2SEightSignTake.h"
#include "game/Tables/Messages/C2SFlush.h"
#include "game/Tables/Messages/C2SFourteenShopBuy.h"
#include "game/Tables/Messages/C2SGetMonthTaskInfo.h"
#include "game/Tables/Messages/C2SGMRequest.h"
#include "game/Tables/Messages/C2SMopUP.h"
#include "game/Tables/Messages/C2SReceiveMail.h"
#include "game/Tables/Messages/C2SRecharge.h"
#include "game/Tables/Messages/C2SSellEquip.h"
#include "game/Tables/Messages/C2STakeMonthTaskBarReward.h"
#include "game/Tables/Messages/C2STakeMonthTaskReward.h"
#include "game/Tables/Messages/C2STakeTaskActivationReward.h"
#include "game/Tables/Messages/C2STakeTaskCountReward.h"
#include "game/Tables/Messages/EquipAttribute.h"
#include "game/Tables/Messages/Equipment.h"
#include "game/Tables/Messages/EquipmentEntry.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/Mail.h"
#include "game/Tables/Messages/S2CBarrierBattleEnd.h"
#include "game/Tables/Messages/S2CBarrierBattleStart.h"
#include "game/Tables/Messages/S2CBarrierTriggerOpenHide.h"
#include "game/Tables/Messages/S2CEightSignTake.h"
#include "game/Tables/Messages/S2CFlush.h"
#include "game/Tables/Messages/S2CFourteenShopBuy.h"
#include "game/Tables/Messages/S2CGetEquipments.h"
#include "game/Tables/Messages/S2CGetMonthTaskInfo.h"
#include "game/Tables/Messages/S2CGetRelic.h"
#include "game/Tables/Messages/S2CGMRequest.h"
#include "game/Tables/Messages/S2CMopUP.h"
#include "game/Tables/Messages/S2CNewMail.h"
#include "game/Tables/Messages/S2CReceiveMail.h"
#include "game/Tables/Messages/S2CRecharge.h"
#include "game/Tables/Messages/S2CSellEquip.h"
#include "game/Tables/Messages/S2CTakeMonthTaskBarReward.h"
#include "game/Tables/Messages/S2CTakeMonthTaskReward.h"
#include "game/Tables/Messages/S2CTakeTaskActivationReward.h"
#include "game/Tables/Messages/S2CTakeTaskCountReward.h"
#include "server/Clock.h"
#include "server/Errors.h"
#include "server/GameServer.h"
#include "tests/bot/Client.h"
#include "tests/engine/Files/TestFolder.h"
#include "tests/SecondPlayer.h"

namespace {

class TaskAnswersTest : public testing::Test {
protected:
    // The clock's shift is shared by the whole program; without this, the tests that follow would
    // start in a later month.
    ~TaskAnswersTest() override { Server::ClockAhead = 0; }

    // The error that it ends with, 0 for none.
    template <class Request>
    uint32_t Do(const Request& request) {
        // The error is read only after a request has failed, so one left from an earlier request
        // can't be taken for this one.
        return m_anna.Ask(request) ? 0 : m_anna.Error();
    }
    uint32_t TakeTask(uint32_t id) {
        Msg::C2STakeTaskCountReward request;
        request.Id() = {id};
        return Do(request);
    }
    uint32_t TakeStep(uint32_t id) {
        Msg::C2STakeTaskActivationReward request;
        request.SetId(id);
        return Do(request);
    }
    uint32_t TakeMonthStep(uint32_t id) {
        Msg::C2STakeMonthTaskBarReward request;
        request.SetConfigId(id);
        return Do(request);
    }
    // An assertion that fails here ends only this helper, and the test that called it runs on.
    void Win() {
        Msg::C2SBarrierBattleStart start;
        start.SetConfigId(1);
        ASSERT_EQ(Do(start), 0u);
        Msg::C2SBarrierBattleEnd end;
        end.SetConfigId(1);
        end.SetIsVictory(true);
        ASSERT_EQ(Do(end), 0u);
    }
    void Command(const std::string& words) {
        Msg::C2SGMRequest request;
        request.SetContent(words);
        ASSERT_EQ(Do(request), 0u);
    }
    static void ComeBackAt(uint64_t time) {
        // Lands 60 past the given time, clear of the border itself. With a clock at 1000 and a
        // time of 1500, 560 is added. The shift adds to earlier ones, so a test can move on
        // several times.
        Server::ClockAhead += static_cast<int64_t>(time - Server::TimeStamp()) + 60;
    }

    // The order counts: the server needs the folder, and the client needs the server's address.
    // They go in reverse, the client first.
    TestFolder m_folder;
    Server::GameServer m_server{{.Accounts = m_folder / "Accounts.json"}};
    SecondPlayer m_anna{"anna", m_server.GameAddress()};
};

}  // namespace

using Server::NotEnough, Server::TakenAlready, Server::InvalidRequest;

TEST_F(TaskAnswersTest, ARewardComesOnceAndOnlyWhenItIsEarned) {
    // The first two are ids of tasks, the others ids of steps, which are reached with the points
    // that tasks bring.
    constexpr uint32_t Victory = 1, Summons = 5, First = 1, Second = 2;
    EXPECT_EQ(TakeTask(Victory), NotEnough);
    EXPECT_EQ(TakeStep(First), NotEnough);
    Win();
    EXPECT_EQ(TakeTask(Victory), 0u);
    EXPECT_EQ(TakeTask(Victory), TakenAlready);
    EXPECT_EQ(TakeTask(Summons), NotEnough);
    // An id that no task has is told apart from a task that isn't done yet.
    EXPECT_EQ(TakeTask(4711), InvalidRequest);
    // Nothing but the win and the reward taken for it has happened since this step was refused,
    // and one task isn't enough for the second step.
    EXPECT_EQ(TakeStep(First), 0u);
    EXPECT_EQ(TakeStep(First), TakenAlready);
    EXPECT_EQ(TakeStep(Second), NotEnough);

    const Msg::C2SEightSignTake sign;
    EXPECT_EQ(Do(sign), 0u);
    EXPECT_EQ(Do(sign), TakenAlready);

    Msg::C2SFourteenShopBuy ware;
    ware.SetConfigId(2);  // of the second day
    // The same request goes through after midnight, so it is the day that is wrong here, not the
    // ware.
    EXPECT_EQ(Do(ware), InvalidRequest);

    ComeBackAt(Server::Midnight());
    EXPECT_EQ(Do(sign), 0u);
    EXPECT_EQ(TakeTask(Victory), NotEnough) << "the task of yesterday";
    EXPECT_EQ(TakeStep(First), NotEnough) << "its points";
    Command("item 2 1000");
    EXPECT_EQ(Do(ware), 0u);
    EXPECT_EQ(Do(ware), TakenAlready);
}

// What a month has brought can be taken in the next one, but not after that.
TEST_F(TaskAnswersTest, AMonthIsRememberedForOneMore) {
    const Msg::C2SGetMonthTaskInfo look;
    ComeBackAt(Server::MonthAt(Server::TimeStamp()).End);
    // The test needs two months of one year, as it expects month + 1 below. If it has come to
    // December, it moves on to January.
    if (Server::MonthAt(Server::TimeStamp()).OfTheYear == 12) ComeBackAt(Server::MonthAt(Server::TimeStamp()).End);
    const auto month = m_anna.Ask(look)->CurMonth();
    // Each month has three steps in a row, from 100 on: March has 106, 107 and 108, and April
    // begins with 109.
    const uint32_t firstStep = 100 + (month - 1) * 3;
    // Odd and even months count their points in different items, so the new month begins with none
    // while those of the month before are still there.
    Command(std::string("item ") + (month % 2 ? "26" : "24") + " 80");
    EXPECT_EQ(TakeMonthStep(firstStep), 0u);

    ComeBackAt(Server::MonthAt(Server::TimeStamp()).End);
    ASSERT_EQ(m_anna.Ask(look)->CurMonth(), month + 1);
    EXPECT_EQ(TakeMonthStep(firstStep), TakenAlready);
    EXPECT_EQ(TakeMonthStep(firstStep + 3), NotEnough) << "the points of the month before";
    // The second step wasn't taken in its own month, and the 80 points of then still pay for it.
    EXPECT_EQ(TakeMonthStep(firstStep + 1), 0u);

    ComeBackAt(Server::MonthAt(Server::TimeStamp()).End);
    // Which error it is doesn't matter. This step was never taken, so it can't be refused as taken
    // already.
    EXPECT_NE(TakeMonthStep(firstStep + 2), 0u);
}

TEST_F(TaskAnswersTest, AHiddenLevelDropsWhatTheCityCanWear) {
    constexpr uint32_t FordRun = 9901;
    Msg::C2SBarrierTriggerOpenHide find;
    // The level is reported as found before the battle starts, and the drops are already in the
    // answer to the start.
    find.ConfigIds() = {FordRun};
    ASSERT_EQ(Do(find), 0u);
    Msg::C2SBarrierBattleStart start;
    start.SetConfigId(FordRun);
    const auto battle = m_anna.Ask(start);
    ASSERT_TRUE(battle && !battle->DropItems().empty());
    EXPECT_EQ(battle->DropItems().front()->Equips().at(0)->Level(), 1u);
}

TEST_F(TaskAnswersTest, TheKingsCardEndsTheLimitOfSweeps) {
    constexpr uint32_t KingsCard = 12;
    Win();
    Command("item 5 1000");
    Msg::C2SMopUP sweep;
    sweep.SetMapDesConfigId(1);
    sweep.SetNum(5);
    // The same sweep is sent three times: it is granted, then refused, and granted again once the
    // card is bought.
    EXPECT_EQ(Do(sweep), 0u);
    EXPECT_EQ(Do(sweep), NotEnough);
    Msg::C2SRecharge buy;
    buy.SetConfigId(KingsCard);
    buy.SetSDKType(1);
    // The purchase only brings an order; the command settles it by the string in the answer.
    Command("settle " + m_anna.Ask(buy)->OrderStr());
    EXPECT_EQ(Do(sweep), 0u);
}

// The rest comes by mail, and stays there until there is room.
TEST_F(TaskAnswersTest, AFullBagTakesNoMoreEquipment) {
    // Of the 150 pieces, 100 fill the bag, and the rest has to arrive as a letter.
    Command("item 30101 150");
    Msg::C2SFlush look;
    look.SetEquipment(true);
    ASSERT_EQ(Do(look), 0u);
    const auto owned = m_anna.Hear<Msg::S2CGetEquipments>();
    ASSERT_TRUE(owned);
    EXPECT_EQ(owned->Equips().size(), 100u);
    const auto letter = m_anna.Hear<Msg::S2CNewMail>();
    ASSERT_TRUE(letter);
    Msg::C2SReceiveMail open;
    open.Ids() = {letter->Mail()->Id()};
    // The refused letter must not be lost: the same id is opened again below.
    EXPECT_NE(Do(open), 0u);
    Msg::C2SSellEquip sell;
    sell.EquipId() = {owned->Equips().back()->OnlyId()};
    ASSERT_EQ(Do(sell), 0u);
    EXPECT_EQ(Do(open), 0u);
    // One piece was sold, so one place is free. Opening takes one piece out and announces the
    // letter again with the others still in it.
    EXPECT_EQ(m_anna.Hear<Msg::S2CNewMail>()->Mail()->AwardList().size(), letter->Mail()->AwardList().size() - 1);
}

TEST(OldAccountsTest, RelicsGetWhatTheirKindHasBeenGivenSince) {
    Bot::Client player;
    // Looks the list up anew at each call, because the login may put another one in its place.
    const auto values = [&player]() -> auto& {
        return player.State<Msg::S2CGetRelic>().Relics().at(0)->Entry().at(0)->EquipAttributes();
    };
    const size_t all = values().size();
    const uint32_t last = values().back()->AttributeId();
    // Without its last attribute, the relic looks like one from an account older than that
    // attribute. The login has to add it again, at the same place.
    values().pop_back();
    Msg::C2SFlush login;
    login.SetIsLogin(true);
    ASSERT_TRUE(player.Ask(login));
    ASSERT_EQ(values().size(), all);
    EXPECT_EQ(values().back()->AttributeId(), last);
}
