#include "game/Tables/Messages/C2SBarrierBattleEnd.h"
#include "game/Tables/Messages/C2SBarrierBattleStart.h"
#include "game/Tables/Messages/C2SEightSignTake.h"
#include "game/Tables/Messages/C2SFourteenShopBuy.h"
#include "game/Tables/Messages/C2SGetMonthTaskInfo.h"
#include "game/Tables/Messages/C2SGMRequest.h"
#include "game/Tables/Messages/C2STakeMonthTaskBarReward.h"
#include "game/Tables/Messages/C2STakeMonthTaskReward.h"
#include "game/Tables/Messages/C2STakeTaskActivationReward.h"
#include "game/Tables/Messages/C2STakeTaskCountReward.h"
#include "game/Tables/Messages/S2CBarrierBattleEnd.h"
#include "game/Tables/Messages/S2CBarrierBattleStart.h"
#include "game/Tables/Messages/S2CEightSignTake.h"
#include "game/Tables/Messages/S2CFourteenShopBuy.h"
#include "game/Tables/Messages/S2CGetMonthTaskInfo.h"
#include "game/Tables/Messages/S2CGMRequest.h"
#include "game/Tables/Messages/S2CTakeMonthTaskBarReward.h"
#include "game/Tables/Messages/S2CTakeMonthTaskReward.h"
#include "game/Tables/Messages/S2CTakeTaskActivationReward.h"
#include "game/Tables/Messages/S2CTakeTaskCountReward.h"
#include "server/Clock.h"
#include "server/Errors.h"
#include "server/GameServer.h"
#include "tests/engine/Files/TestFolder.h"
#include "tests/SecondPlayer.h"

namespace {

class TaskAnswersTest : public testing::Test {
protected:
    ~TaskAnswersTest() override { Server::ClockAhead = 0; }

    // The error that it ends with, 0 for none.
    template <class Request>
    uint32_t Do(const Request& request) {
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
        Server::ClockAhead += static_cast<int64_t>(time - Server::TimeStamp()) + 60;
    }

    TestFolder m_folder;
    Server::GameServer m_server{{.Accounts = m_folder / "Accounts.json"}};
    SecondPlayer m_anna{"anna", m_server.GameAddress()};
};

}  // namespace

using Server::NotEnough, Server::TakenAlready, Server::InvalidRequest;

TEST_F(TaskAnswersTest, ARewardComesOnceAndOnlyWhenItIsEarned) {
    constexpr uint32_t Victory = 1, Summons = 5, First = 1, Second = 2;
    EXPECT_EQ(TakeTask(Victory), NotEnough);
    EXPECT_EQ(TakeStep(First), NotEnough);
    Win();
    EXPECT_EQ(TakeTask(Victory), 0u);
    EXPECT_EQ(TakeTask(Victory), TakenAlready);
    EXPECT_EQ(TakeTask(Summons), NotEnough);
    EXPECT_EQ(TakeTask(4711), InvalidRequest);
    EXPECT_EQ(TakeStep(First), 0u);
    EXPECT_EQ(TakeStep(First), TakenAlready);
    EXPECT_EQ(TakeStep(Second), NotEnough);

    const Msg::C2SEightSignTake sign;
    EXPECT_EQ(Do(sign), 0u);
    EXPECT_EQ(Do(sign), TakenAlready);

    Msg::C2SFourteenShopBuy ware;
    ware.SetConfigId(2);  // of the second day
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
    if (Server::MonthAt(Server::TimeStamp()).OfTheYear == 12) ComeBackAt(Server::MonthAt(Server::TimeStamp()).End);
    const auto month = m_anna.Ask(look)->CurMonth();
    const uint32_t firstStep = 100 + (month - 1) * 3;
    Command(std::string("item ") + (month % 2 ? "26" : "24") + " 80");
    EXPECT_EQ(TakeMonthStep(firstStep), 0u);

    ComeBackAt(Server::MonthAt(Server::TimeStamp()).End);
    ASSERT_EQ(m_anna.Ask(look)->CurMonth(), month + 1);
    EXPECT_EQ(TakeMonthStep(firstStep), TakenAlready);
    EXPECT_EQ(TakeMonthStep(firstStep + 3), NotEnough) << "the points of the month before";
    EXPECT_EQ(TakeMonthStep(firstStep + 1), 0u);

    ComeBackAt(Server::MonthAt(Server::TimeStamp()).End);
    EXPECT_NE(TakeMonthStep(firstStep + 2), 0u);
}
