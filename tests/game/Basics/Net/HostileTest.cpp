/*
 * Puts a running Server::GameServer and the client's Push::Deliver up against input that a real
 * game would not produce. The fixture starts a server on an accounts file in a test folder and
 * connects two players to it; the tests send requests through these and look at the replies, the
 * error numbers and the news that the other player hears. Restarting on the same file shows what
 * the server has stored. The last test needs no server: it packs incomplete news itself and hands
 * the frames to Push::Deliver.
 */
#include "game/Basics/Net/Push.h"
#include "game/Tables/Messages/C2SActivationFate.h"
#include "game/Tables/Messages/C2SApplyJoinTeam.h"
#include "game/Tables/Messages/C2SCreateTeam.h"
#include "game/Tables/Messages/C2SDeleteMail.h"
#include "game/Tables/Messages/C2SFlush.h"
#include "game/Tables/Messages/C2SGMRequest.h"
#include "game/Tables/Messages/C2SLookNotice.h"
#include "game/Tables/Messages/C2SRecharge.h"
#include "game/Tables/Messages/C2SRegister.h"
#include "game/Tables/Messages/C2SRegisterQuick.h"
#include "game/Tables/Messages/C2SSelectHero.h"
#include "game/Tables/Messages/C2SSendChatMessage.h"
#include "game/Tables/Messages/C2STriggerRedByHeroOrSoldier.h"
#include "game/Tables/Messages/ChatInfo.h"
#include "game/Tables/Messages/ChatTextInfo.h"
#include "game/Tables/Messages/S2CActivationFate.h"
#include "game/Tables/Messages/S2CApplyJoinTeam.h"
#include "game/Tables/Messages/S2CChickenState.h"
#include "game/Tables/Messages/S2CCreateTeam.h"
#include "game/Tables/Messages/S2CDeleteMail.h"
#include "game/Tables/Messages/S2CFlush.h"
#include "game/Tables/Messages/S2CGMRequest.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "game/Tables/Messages/S2CLookNotice.h"
#include "game/Tables/Messages/S2CRecharge.h"
#include "game/Tables/Messages/S2CRegister.h"
#include "game/Tables/Messages/S2CRegisterQuick.h"
#include "game/Tables/Messages/S2CSelectHero.h"
#include "game/Tables/Messages/S2CSendChatMessage.h"
#include "game/Tables/Messages/S2CTriggerRedByHeroOrSoldier.h"
#include "game/Tables/Messages/S2CUpdateRoleTeamInfo.h"
#include "server/Errors.h"
#include "server/Frame.h"
#include "server/GameServer.h"
#include "tests/engine/Files/TestFolder.h"
#include "tests/SecondPlayer.h"

namespace {

// The members are declared in the order in which they depend on one another, so that at the end
// the players go first, then the server, and the folder with the accounts last.
class HostileTest : public testing::Test {
protected:
    HostileTest() { Restart(); }
    // Starts again with new connections but the old accounts file, since m_folder stays. The
    // players must go before the server they are connected to, and come back after it, because
    // they need its GameAddress().
    void Restart() {
        Anna.reset();
        Berta.reset();
        m_server.reset();
        m_server.emplace(Server::GameServer::Options{.Accounts = m_folder / "Accounts.json"});
        Anna.emplace("anna", m_server->GameAddress());
        Berta.emplace("berta", m_server->GameAddress());
    }

    const TestFolder m_folder;
    std::optional<Server::GameServer> m_server;
    std::optional<SecondPlayer> Anna, Berta;
};

// The error that such a request ends with, 0 for none.
template <class Request>
std::function<uint32_t(SecondPlayer&)> Asks(void (*fill)(Request&)) {
    // Just the function pointer is captured, so one table can hold requests of different types
    // behind the same signature. A generic lambda without captures converts to that pointer once
    // Request is named.
    return [fill](SecondPlayer& player) {
        Request request;
        fill(request);
        return player.Ask(request) ? 0 : player.Error();
    };
}

}  // namespace

TEST_F(HostileTest, WhatNoGameSendsIsRefusedAndSpoilsNothing) {
    // The byte 0xFF occurs nowhere in valid UTF-8. The string is static, and the number below
    // constexpr, because the lambdas in the table must not capture anything if they are to become
    // function pointers.
    static const std::string broken = "ann\xFF";
    constexpr uint32_t invented = 4711;
    const std::pair<const char*, std::function<uint32_t(SecondPlayer&)>> requests[] = {
        {"a name that isn't UTF-8", Asks<Msg::C2SRegister>([](auto& request) { request.SetUserName(broken); })},
        {"a device that isn't", Asks<Msg::C2SRegisterQuick>([](auto& request) { request.SetDeviceId(broken); })},
        {"words that aren't", Asks<Msg::C2SSendChatMessage>([](auto& request) {
             request.SetInfo(std::make_shared<Msg::ChatInfo>());
             request.Info()->SetChatType(1);
             request.Info()->SetTextInfo(std::make_shared<Msg::ChatTextInfo>());
             request.Info()->TextInfo()->SetText(broken);
         })},
        {"luck that doesn't exist", Asks<Msg::C2SActivationFate>([](auto& request) { request.FateId() = {invented}; })},
        {"such notices", Asks<Msg::C2SLookNotice>([](auto& request) { request.ConfigIds() = {invented}; })},
        {"a soldier whom she hasn't got",
         Asks<Msg::C2STriggerRedByHeroOrSoldier>([](auto& request) { request.Ids() = {20007}; })},
        {"such a one on the hub", Asks<Msg::C2SSelectHero>([](auto& request) {
             request.SetType(1);
             request.SetId(20007);
         })},
        {"a list that would hold up the server",
         Asks<Msg::C2SDeleteMail>([](auto& request) { request.MailIds().resize(100'000); })},
    };
    // The requests go one after another through the same player, so a server that stumbled over
    // one of them would fail the rows after it too.
    for (const auto& [what, ask] : requests) EXPECT_EQ(ask(*Anna), Server::InvalidRequest) << what;
    const uint64_t anna = Anna->RoleId();
    // A new server reads the accounts file again. If Anna still has her role id, the refused
    // requests have not damaged what is stored there.
    Restart();
    EXPECT_EQ(Anna->RoleId(), anna);
}

TEST_F(HostileTest, WhatMayBeBoughtOnceIsPaidOnceAndToldOnce) {
    Msg::C2SCreateTeam team;
    team.SetName("Millers");
    team.SetIsAuto(true);
    team.SetIsCreate(true);
    const auto founded = Anna->Ask(team);
    ASSERT_TRUE(founded);
    Msg::C2SApplyJoinTeam join;
    join.SetOnlyId(founded->TeamInfo()->ShowInfo()->OnlyId());
    ASSERT_TRUE(Berta->Ask(join));

    Msg::C2SRecharge pack;
    pack.SetConfigId(24);  // once a month
    // Asking twice before paying must give the same order, not two that could both be settled.
    const auto order = Anna->Ask(pack), again = Anna->Ask(pack);
    ASSERT_TRUE(order && again);
    EXPECT_EQ(order->OrderStr(), again->OrderStr());
    Msg::C2SGMRequest payment;
    payment.SetContent("settle " + order->OrderStr());
    EXPECT_TRUE(Anna->Ask(payment));
    // The order is settled by now, so neither a second payment nor a new order for the pack may
    // succeed.
    EXPECT_FALSE(Anna->Ask(payment));
    EXPECT_FALSE(Anna->Ask(pack));

    Msg::C2SFlush all;
    all.SetIsLogin(true);
    ASSERT_TRUE(Berta->Ask(all));
    constexpr uint32_t hasBought = 249;
    // Berta is in Anna's team and must find exactly one note of the purchase in the team chat, in
    // spite of two orders and two payments. An entry may lack TeamSmallInfo, hence the check
    // before it is read.
    EXPECT_EQ(
        std::ranges::count_if(
            Berta->Hear<Msg::S2CLoginInfo>()->ChatInfo()->TeamSmallChat(),
            [](const auto& one) { return one->TeamSmallInfo() && one->TeamSmallInfo()->TextConfigId() == hasBought; }),
        1);
}

TEST(HostileServer, NewsThatLackTheirRecordsReachNobody) {
    Msg::S2CChickenState match;
    match.SetBattleRoomInfo(std::make_shared<Msg::ChickBattleRoom>());
    match.BattleRoomInfo()->SetState(3);
    match.BattleRoomInfo()->TeamInfos().push_back(std::make_shared<Msg::ChickTeam>());
    // The player record exists but nothing in it is set, so the gap sits below the room and its
    // team. The second message further down is empty altogether.
    match.BattleRoomInfo()->TeamInfos().back()->PlayerInfos().push_back(std::make_shared<Msg::ChickenPlayerInfo>());
    const Msg::S2CUpdateRoleTeamInfo team;
    for (const Msg::Message* news : std::initializer_list<const Msg::Message*>{&match, &team}) {
        const std::string frame = Server::ReplyFrame(static_cast<uint16_t>(news->Descriptor().Id), 0, news);
        // Deliver gets a view of the bytes in frame, which therefore has to stay alive during the
        // call.
        EXPECT_FALSE(Varnok::Push::Deliver({reinterpret_cast<const uint8_t*>(frame.data()), frame.size()}));
    }
}
