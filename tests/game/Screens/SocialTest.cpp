/*
 * Checks mail, friends, chat, lending, teams and bids, first by bare requests to a server, then in
 * single forms, and at last in whole playthroughs with a second player beside the game. On the
 * server side, Ask sends a request and gives back the reply, or nothing when the server refuses,
 * and Error then holds the code. The form tests have no partner: they hand the client messages
 * through Answer and look at nodes and form state. In the playthroughs the second player acts on
 * the server while the game is driven by presses, so each side has to hear of the other. Most
 * steps build on earlier ones, so their order within a test matters.
 */
#include "engine/UI/Control.h"
#include "engine/UI/Dropdown.h"
#include "engine/UI/Rectangle.h"
#include "engine/UI/Slider.h"
#include "engine/UI/TextInput.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/LevelState.h"
#include "game/Account/State/LoginState.h"
#include "game/Account/State/SocialState.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Screens/Battle/CardDraw.h"
#include "game/Screens/Chat/ChatRow.h"
#include "game/Screens/Chat/ChatUIForm.h"
#include "game/Screens/Guides/GuideUIForm.h"
#include "game/Screens/Levels/LevelStart.h"
#include "game/Screens/Mail/EmailUIForm.h"
#include "game/Screens/Mail/MailText.h"
#include "game/Screens/Teams/TeamDesUIForm.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/VKUIManager.h"
#include "game/Tables/Config/Economy/AuctionConfig.h"
#include "game/Tables/Config/Economy/RechargeConfig.h"
#include "game/Tables/Config/SocialIds.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/AuctionRoleInfo.h"
#include "game/Tables/Messages/AuctionShowItem.h"
#include "game/Tables/Messages/BarrierHelp.h"
#include "game/Tables/Messages/C2SApplyAreaInfo.h"
#include "game/Tables/Messages/C2SApplyHelp.h"
#include "game/Tables/Messages/C2SApplyJoinTeam.h"
#include "game/Tables/Messages/C2SAreaBattleEnd.h"
#include "game/Tables/Messages/C2SAreaSetLineup.h"
#include "game/Tables/Messages/C2SAreaStartBattle.h"
#include "game/Tables/Messages/C2SAuctionOffer.h"
#include "game/Tables/Messages/C2SBarrierBattleEnd.h"
#include "game/Tables/Messages/C2SBarrierBattleStart.h"
#include "game/Tables/Messages/C2SBorrowSoldier.h"
#include "game/Tables/Messages/C2SCreateTeam.h"
#include "game/Tables/Messages/C2SDeleteFriend.h"
#include "game/Tables/Messages/C2SDeleteMail.h"
#include "game/Tables/Messages/C2SFriendAgreeWithIgnore.h"
#include "game/Tables/Messages/C2SFriendApplyAdd.h"
#include "game/Tables/Messages/C2SFriendOneKeyTake.h"
#include "game/Tables/Messages/C2SFriendSendVit.h"
#include "game/Tables/Messages/C2SFriendTakeVit.h"
#include "game/Tables/Messages/C2SGetAllMail.h"
#include "game/Tables/Messages/C2SGetAuctionInfo.h"
#include "game/Tables/Messages/C2SGetFriendApplyInfo.h"
#include "game/Tables/Messages/C2SGetFriendsInfo.h"
#include "game/Tables/Messages/C2SGMRequest.h"
#include "game/Tables/Messages/C2SHelpThank.h"
#include "game/Tables/Messages/C2SReceiveMail.h"
#include "game/Tables/Messages/C2SSendChatMessage.h"
#include "game/Tables/Messages/C2STakeHelpThankReward.h"
#include "game/Tables/Messages/C2STeamInvitePlayer.h"
#include "game/Tables/Messages/C2STeamLogic.h"
#include "game/Tables/Messages/C2STeamTakePointReward.h"
#include "game/Tables/Messages/ChatInfo.h"
#include "game/Tables/Messages/CommonPlayerInfo.h"
#include "game/Tables/Messages/FriendInfo.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/Mail.h"
#include "game/Tables/Messages/RoleTeamInfo.h"
#include "game/Tables/Messages/S2CApplyAreaInfo.h"
#include "game/Tables/Messages/S2CAreaBattleEnd.h"
#include "game/Tables/Messages/S2CAreaSetLineup.h"
#include "game/Tables/Messages/S2CAreaStartBattle.h"
#include "game/Tables/Messages/S2CAuctionOffer.h"
#include "game/Tables/Messages/S2CGetAllMail.h"
#include "game/Tables/Messages/S2CGetAuctionInfo.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "game/Tables/Messages/S2CReceiveMail.h"
#include "game/Tables/Messages/S2CTeamInvitePlayer.h"
#include "game/Tables/Messages/S2CTeamUpdateCount.h"
#include "game/Tables/Messages/S2CUpdateRoleTeamInfo.h"
#include "game/Tables/Messages/Soldier.h"
#include "game/Tables/Messages/TeamInfo.h"
#include "server/Clock.h"
#include "server/Errors.h"
#include "tests/game/Screens/BattleSteps.h"
#include "tests/game/Screens/FormFixture.h"
#include "tests/game/Screens/Playthrough.h"
#include "tests/SecondPlayer.h"

using namespace VK_UI;

namespace {

// --- What players do on the server

Msg::C2SSendChatMessage Words(uint64_t friendId, const std::string& text) {
    // A message to a friend unless the caller changes the chat type afterwards. The team test does
    // so, and passes 0 as the friend because no single role is meant.
    Msg::C2SSendChatMessage request;
    request.SetInfo(std::make_shared<Msg::ChatInfo>());
    request.Info()->SetChatType(static_cast<uint32_t>(ChatUIFormState::ChatType::EFriend));
    request.Info()->SetTextInfo(std::make_shared<Msg::ChatTextInfo>());
    request.Info()->TextInfo()->SetText(text);
    request.SetFriendRoleId(friendId);
    return request;
}

// Takes both halves of a friendship: one applies, then the other agrees to that very role. The
// logic type 1 means consent here, while in C2STeamLogic 1 refuses and 0 accepts. A failed ASSERT
// leaves only this helper, and the calling test goes on.
void Befriend(SecondPlayer& one, SecondPlayer& other) {
    Msg::C2SFriendApplyAdd apply;
    apply.SetRoleId(other.RoleId());
    ASSERT_TRUE(one.Ask(apply));
    Msg::C2SFriendAgreeWithIgnore agree;
    agree.RoleIds() = {one.RoleId()};
    agree.SetLogicType(1);
    ASSERT_TRUE(other.Ask(agree));
}

// The newest notice that a friend has sent.
std::shared_ptr<Msg::BarrierHelp> Notice(SecondPlayer& player) {
    // Looks at the first friend and his last message only. The player needs at least one friend,
    // the one in question must come first, and nothing newer than the notice may stand in that
    // talk.
    const auto friends = player.Ask(Msg::C2SGetFriendsInfo());
    return friends->Friends().at(0)->Info()->ChatInfos().back()->BarrierHelp();
}

// Gives each test a server of its own with two players who are logged in and don't know each other
// yet. The server keeps its accounts in the test's folder, so friendships, mails and teams of one
// test can't reach the next.
class SocialServerTest : public testing::Test {
protected:
    // The clock offset is global and outlives the server. It is reset here rather than at the end
    // of a test, because the destructor also runs after a failed ASSERT.
    ~SocialServerTest() override { Server::ClockAhead = 0; }

    // The order of these members matters. The server needs the folder, and the players need the
    // server's address. They are destroyed in reverse, so the players leave before the server
    // goes, and the server before its folder.
    TestFolder m_folder;
    Server::GameServer m_server{{.Accounts = m_folder / "Accounts.json", .WithPlenty = true}};
    SecondPlayer Anna{"anna", m_server.GameAddress()}, Berta{"berta", m_server.GameAddress()};
};

}  // namespace

// Each case is a request that must be granted once and refused when it is repeated unchanged.
TEST_F(SocialServerTest, NothingIsGivenTwice) {
    Befriend(Anna, Berta);
    struct Case {
        const char* What;
        std::function<bool()> Take;
    };
    const auto mails = Anna.Ask(Msg::C2SGetAllMail());
    ASSERT_TRUE(mails);
    Msg::C2SReceiveMail mail;
    // The first mail that Anna's box holds at the start. The call to at(0) throws if a new account
    // has none.
    mail.Ids() = {mails->MailList().at(0)->Id()};
    Msg::C2SFriendSendVit gift;
    gift.SetTargetRoleId(Berta.RoleId());
    Msg::C2SFriendTakeVit take;
    take.SetTargetRoleId(Anna.RoleId());

    Msg::C2SApplyHelp call;
    call.RoleIds() = {Berta.RoleId()};
    call.SetText("help");
    Msg::C2SGMRequest calls;
    calls.SetContent("item 23 5");
    ASSERT_TRUE(Anna.Ask(calls));
    // The call has to go out before the loan is prepared: it leaves the notice with Berta whose id
    // the loan must name.
    ASSERT_TRUE(Anna.Ask(call));
    Msg::C2SBorrowSoldier lend;
    lend.SetSoldierId(20001);
    lend.SetTargetRoleId(Anna.RoleId());
    lend.SetChatOnlyId(Notice(Berta)->OnlyId());
    Msg::C2SHelpThank thank;
    thank.SetTargetRoleId(Berta.RoleId());
    Msg::C2STakeHelpThankReward reward;
    reward.SetTargetRoleId(Anna.RoleId());

    // The cases form a chain, so they can't be reordered freely. Berta can take only what Anna has
    // sent in the case before, thanks need the notice that the loan leaves with Anna, and the
    // reward needs the one that the thanks leave with Berta.
    const Case cases[] = {
        {"the goods of a mail", [&] { return Anna.Ask(mail) != nullptr; }},
        {"a gift of today", [&] { return Anna.Ask(gift) != nullptr; }},
        {"what a friend has sent", [&] { return Berta.Ask(take) != nullptr; }},
        {"a soldier for one call", [&] { return Berta.Ask(lend) != nullptr; }},
        {"thanks",
         [&] {
             // The notice exists only after Berta has lent somebody, so its id can't be filled in
             // with the rest above. It is set just once: the second attempt must name the same
             // notice, even if a newer one has come meanwhile.
             if (!thank.HasChatOnlyId()) thank.SetChatOnlyId(Notice(Anna)->OnlyId());
             return Anna.Ask(thank) != nullptr;
         }},
        {"the reward for help",
         [&] {
             // As with the thanks, the id is read at the first attempt and kept for the second. By
             // now Berta's newest notice is the one that came with Anna's thanks.
             if (!reward.HasChatOnlyId()) reward.SetChatOnlyId(Notice(Berta)->OnlyId());
             return Berta.Ask(reward) != nullptr;
         }},
    };
    for (const auto& [what, take_] : cases) {
        EXPECT_TRUE(take_()) << what;
        EXPECT_FALSE(take_()) << what;
    }
    // A mail that still holds goods isn't deleted. The server does answer this request, and shows
    // the refusal by an empty list of deleted ids, so the reply itself has to be read.
    Msg::C2SDeleteMail remove;
    remove.MailIds() = {Berta.Ask(Msg::C2SGetAllMail())->MailList().at(0)->Id()};
    EXPECT_TRUE(Berta.Ask(remove)->MailIds().empty());  // its goods wait
}

// He goes with the first victory that he has fought in. Until then nobody else can be lent.
TEST_F(SocialServerTest, ALentSoldierStaysUntilHeHasWon) {
    Befriend(Anna, Berta);
    Msg::C2SGMRequest calls;
    calls.SetContent("item 23 5");
    ASSERT_TRUE(Anna.Ask(calls));
    // Makes a new call before each attempt, since one notice serves for one loan only. A refusal
    // therefore comes from the soldier who is still lent, not from a used notice. A success has an
    // effect, too: it lends him again. EXPECT is used because ASSERT can't stand in a lambda that
    // returns a value.
    const auto canBeLent = [&] {
        Msg::C2SApplyHelp call;
        call.RoleIds() = {Berta.RoleId()};
        call.SetText("help");
        EXPECT_TRUE(Anna.Ask(call));
        Msg::C2SBorrowSoldier lend;
        lend.SetSoldierId(20001);
        lend.SetTargetRoleId(Anna.RoleId());
        lend.SetChatOnlyId(Notice(Berta)->OnlyId());
        return Berta.Ask(lend) != nullptr;
    };
    EXPECT_TRUE(canBeLent());
    // The three battles follow each other during one loan. A victory without him changes nothing,
    // nor does a defeat with him. Only the third, fought with him and won, sets him free. It must
    // come last, because the check after it lends him anew.
    const struct {
        bool Fights, Wins, IsFree;
    } battles[] = {{false, true, false}, {true, false, false}, {true, true, true}};
    for (const auto& battle : battles) {
        Msg::C2SBarrierBattleStart begin;
        begin.SetConfigId(1);
        begin.SetIsUseBorrowSoldier(battle.Fights);
        ASSERT_TRUE(Anna.Ask(begin)) << Anna.Error();
        Msg::C2SBarrierBattleEnd end;
        end.SetConfigId(1);
        end.SetIsVictory(battle.Wins);
        ASSERT_TRUE(Anna.Ask(end));
        EXPECT_EQ(canBeLent(), battle.IsFree) << battle.Fights << battle.Wins;
    }
}

TEST_F(SocialServerTest, FriendsHearHowTheyStand) {
    // Counts the requests that still wait for an answer from this player.
    const auto applicants = [](SecondPlayer& player) {
        return player.Ask(Msg::C2SGetFriendApplyInfo())->Friends().size();
    };
    // They ask each other. When one has agreed, nothing is left to answer, and who answers all the same is a friend.
    Msg::C2SFriendApplyAdd apply;
    apply.SetRoleId(Anna.RoleId());
    ASSERT_TRUE(Berta.Ask(apply));
    Befriend(Anna, Berta);
    // News is heard in the order of its arrival. The first message tells Anna that Berta has
    // asked, and has to be taken out of the way before the second, which shows her list empty
    // after Berta's consent.
    ASSERT_TRUE(Anna.Hear<Msg::S2CGetFriendApplyInfo>());  // of Berta's request
    const auto news = Anna.Hear<Msg::S2CGetFriendApplyInfo>();
    ASSERT_TRUE(news);
    EXPECT_TRUE(news->Friends().empty());
    EXPECT_EQ(applicants(Anna) + applicants(Berta), 0);
    Msg::C2SFriendAgreeWithIgnore agree;
    agree.RoleIds() = {Berta.RoleId()};
    agree.SetLogicType(1);
    // No request is left to agree to, yet the reply names one role: agreeing with somebody who is
    // a friend already counts as done and not as an error.
    EXPECT_EQ(Anna.Ask(agree)->RoleIds().size(), 1);

    // Who has ended the friendship hears nothing more.
    EXPECT_TRUE(Berta.Ask(Words(Anna.RoleId(), "Well met!")));
    // Berta's message just before was accepted, so the refusal after this can only come from the
    // ended friendship. Anna ends it alone, and it is over for Berta as well.
    Msg::C2SDeleteFriend end;
    end.SetRoleId(Berta.RoleId());
    ASSERT_TRUE(Anna.Ask(end));
    EXPECT_FALSE(Berta.Ask(Words(Anna.RoleId(), "Are you there?")));
    EXPECT_EQ(Berta.Error(), 136);
}

TEST_F(SocialServerTest, WhoTakesAllLettersHearsThatTheBagIsFull) {
    Msg::C2SGMRequest gear;
    gear.SetContent("item 30001 100");
    // The ids of those letters whose first award is a piece of equipment. The loop below asks for
    // 100 pieces at a time until two such letters lie in the box, so it relies on surplus gear
    // being sent by mail. A refused grant ends the test there.
    const auto letters = [&] {
        std::vector<uint64_t> ids;
        // The reply needs a name: the loop walks through a list inside it, and a temporary would
        // be gone before the first step.
        const auto box = Anna.Ask(Msg::C2SGetAllMail());
        for (const auto& mail : box->MailList())
            if (!mail->AwardList().empty() && mail->AwardList()[0]->Equip()) ids.push_back(mail->Id());
        return ids;
    };
    while (letters().size() < 2) ASSERT_TRUE(Anna.Ask(gear)) << Anna.Error();
    Msg::C2SReceiveMail all;
    all.Ids() = letters();
    // With no room in the bag the request as a whole is refused, and the error code tells why.
    EXPECT_FALSE(Anna.Ask(all));
    EXPECT_EQ(Anna.Error(), 1014);
}

TEST_F(SocialServerTest, WhomOthersTouchHearsOfIt) {
    // Held in an optional so that she can leave in the middle of the test by reset() and log in
    // again by emplace(), while Anna and Berta stay.
    std::optional<SecondPlayer> carla(std::in_place, "carla", m_server.GameAddress());
    Befriend(Anna, Berta);
    Befriend(Anna, *carla);

    // Both are asked, and one has helped.
    Msg::C2SGMRequest calls;
    calls.SetContent("item 23 5");
    ASSERT_TRUE(Anna.Ask(calls));
    Msg::C2SApplyHelp call;
    call.RoleIds() = {Berta.RoleId(), carla->RoleId()};
    call.SetText("help");
    ASSERT_TRUE(Anna.Ask(call));
    // Each player answers with the id from her own notice, though both notices belong to the same
    // call.
    const auto lend = [&](SecondPlayer& player) {
        Msg::C2SBorrowSoldier request;
        request.SetSoldierId(20001);
        request.SetTargetRoleId(Anna.RoleId());
        request.SetChatOnlyId(Notice(player)->OnlyId());
        return player.Ask(request) != nullptr;
    };
    EXPECT_FALSE(Notice(*carla)->IsLogic());
    EXPECT_TRUE(lend(Berta));
    // Carla has done nothing herself. Berta's loan marks the call as answered in Carla's copy of
    // the notice, too, and her own attempt is then refused with a code of its own.
    EXPECT_TRUE(Notice(*carla)->IsLogic());
    EXPECT_FALSE(lend(*carla));
    EXPECT_EQ(carla->Error(), Server::HelpedAlready);

    // Somebody is attacked while he plays.
    Msg::C2SAreaSetLineup army;
    // Berta attacks with the army that she has for her defence. It must be stored as her attack
    // lineup before the battle starts.
    army.Lineups() = Berta.Ask(Msg::C2SApplyAreaInfo())->DefendLineups();
    army.SetIsAttack(true);
    ASSERT_TRUE(Berta.Ask(army));
    Msg::C2SAreaStartBattle attack;
    attack.SetTargetRoleId(Anna.RoleId());
    ASSERT_TRUE(Berta.Ask(attack)) << Berta.Error();
    Msg::C2SAreaBattleEnd victory;
    victory.IsVictory() = {true};
    ASSERT_TRUE(Berta.Ask(victory));
    // Anna gets the same type of message as an attacker would, but told from her side: the one
    // round that Berta won is a defeat here, and no items are attached.
    const auto defeat = Anna.Hear<Msg::S2CAreaBattleEnd>();
    ASSERT_TRUE(defeat);
    EXPECT_EQ(defeat->TRoleId(), Anna.RoleId());
    EXPECT_FALSE(defeat->IsVictory().front());
    EXPECT_TRUE(defeat->Items().empty());

    // Somebody is outbid, and finds his bid again.
    const auto lots = [](SecondPlayer& player, uint32_t page) {
        Msg::C2SGetAuctionInfo request;
        request.SetTabType(page);
        request.SetTabNum(1);
        return player.Ask(request)->AuctionItems();
    };
    constexpr uint32_t Followed = 8, Things = 9;
    // Any lot will do, so it takes the first one on the page. Its start price and the config row
    // together give the lowest next step through NextOffer.
    const auto lot = lots(Berta, Things).at(0)->AItem();
    const auto* row = DataConfig::GetConfig<AuctionConfig>(static_cast<int32_t>(lot->ConfigId()));
    Msg::C2SAuctionOffer bid;
    bid.SetOid(lot->Oid());
    bid.SetPrice(0);
    // The price is carried from one bidder to the next. Berta's offer is worked out from 0,
    // meaning that nobody has offered yet, and Carla's from Berta's price. So Carla goes higher,
    // and Berta is the one who is outbid.
    for (SecondPlayer* player : {&Berta, &*carla}) {
        const auto start = static_cast<int32_t>(lot->RoleInfo()->StartPrice());
        bid.SetPrice(static_cast<uint32_t>(row->NextOffer(start, static_cast<int32_t>(bid.Price()))));
        const auto reply = player->Ask(bid);
        // An offer can fail in two ways: no reply at all, or a reply that carries an error code.
        // Both have to be ruled out.
        ASSERT_TRUE(reply && !reply->ErrorCode()) << player->Error();
    }
    // The page of followed lots still holds the one that Berta lost. Its outer price is her own
    // bid, and the price in the role info is the present one, which Carla has raised.
    const auto own = lots(Berta, Followed);
    ASSERT_EQ(own.size(), 1u);
    EXPECT_LT(own[0]->Price(), own[0]->AItem()->RoleInfo()->Price());

    // Somebody is removed from a team while he is away. A friend asks him to come back.
    Msg::C2SCreateTeam found;
    found.SetName("Millers");
    // With this flag whoever applies is taken in at once, without the captain's consent. That is
    // why Carla's request to join is enough here.
    found.SetIsAuto(true);
    found.SetIsCreate(true);
    Msg::C2SApplyJoinTeam join;
    join.SetOnlyId(Anna.Ask(found)->TeamInfo()->ShowInfo()->OnlyId());
    ASSERT_TRUE(carla->Ask(join));
    Msg::C2STeamLogic remove;
    // Type 2 removes another member. The first attempt must fail, since Carla is still connected.
    remove.SetLogicType(2);
    remove.SetTargetRoleId(carla->RoleId());
    EXPECT_FALSE(Anna.Ask(remove));
    carla.reset();
    // Each failed attempt waits 20 ms, in which the server can notice the closed connection, and
    // then moves the clock on by eight days, so that her absence grows long enough. After 100
    // attempts, about two seconds of waiting, it gives up, and the checks below fail.
    for (int tries = 0; tries < 100 && !Anna.Ask(remove); ++tries) {  // the server may hear late that she has gone
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        Server::ClockAhead += 8 * Server::ADay;
    }
    carla.emplace("carla", m_server.GameAddress());
    const auto letters = carla->Ask(Msg::C2SGetAllMail());
    // The letter about her removal is known by its parameters: the team's name and nothing else.
    EXPECT_TRUE(std::ranges::any_of(
        letters->MailList(), [](const auto& mail) { return mail->Params() == std::vector<std::string>{"Millers"}; }));
    // A removed member can't simply come back, though the team takes in others at once. The
    // captain's invitation lifts this, and the very same request succeeds afterwards.
    EXPECT_FALSE(carla->Ask(join));
    Msg::C2STeamInvitePlayer invitation;
    invitation.SetTargetRoleId(carla->RoleId());
    ASSERT_TRUE(Anna.Ask(invitation));
    EXPECT_TRUE(carla->Ask(join));
}

// Follows one team from its founding to its end. The captaincy passes on when the captain leaves,
// and the team ends with its last member.
TEST_F(SocialServerTest, ATeamOutlivesItsCaptain) {
    Msg::C2SCreateTeam found;
    found.SetName("Millers");
    found.SetIsAuto(true);
    found.SetIsCreate(true);
    const auto founded = Anna.Ask(found);
    ASSERT_TRUE(founded);
    Msg::C2SApplyJoinTeam join;
    join.SetOnlyId(founded->TeamInfo()->ShowInfo()->OnlyId());
    const auto joined = Berta.Ask(join);
    ASSERT_TRUE(joined && joined->TeamInfo());
    EXPECT_EQ(joined->TeamInfo()->Roles().size(), 2u);
    EXPECT_FALSE(Berta.Ask(join));   // she is in it
    EXPECT_FALSE(Berta.Ask(found));  // one team at a time

    // The same request type founds or changes a team, depending on IsCreate. Only the captain may
    // change it, so Berta is refused now and succeeds with the same request once Anna has gone.
    Msg::C2SCreateTeam change = found;
    change.SetIsCreate(false);
    change.SetName("Bakers");
    EXPECT_FALSE(Berta.Ask(change));
    Msg::C2STeamLogic quit;
    // Type 4 is leaving of one's own accord, and the target is then the sender's own role.
    quit.SetLogicType(4);
    quit.SetTargetRoleId(Anna.RoleId());
    EXPECT_TRUE(Anna.Ask(quit));
    const auto changed = Berta.Ask(change);
    ASSERT_TRUE(changed);
    EXPECT_EQ(changed->TeamInfo()->CaptainRoleId(), Berta.RoleId());

    Msg::C2STeamTakePointReward step;
    step.SetConfigId(602);  // the first one comes first
    Msg::C2SGMRequest points;
    // The points are granted first, so the refusal of 602 comes from the order of the rewards and
    // not from a lack of points: 601 is accepted right after with the same points, and once only.
    points.SetContent("item 25 500");
    ASSERT_TRUE(Berta.Ask(points));
    EXPECT_FALSE(Berta.Ask(step));
    step.SetConfigId(601);
    EXPECT_TRUE(Berta.Ask(step));
    EXPECT_FALSE(Berta.Ask(step));

    quit.SetTargetRoleId(Berta.RoleId());
    EXPECT_TRUE(Berta.Ask(quit));
    // The id is the one that let Berta in before. It is refused now because the team ended when
    // she left.
    EXPECT_FALSE(Anna.Ask(join));  // nobody is left
}

// --- Chat

class ChatFormTest : public FormTest {};

TEST_F(ChatFormTest, WhoeverIsRemovedFromHisTeamStopsWritingToIt) {
    // An id of 0 means that he is in no team.
    const auto standing = [](uint64_t id) {
        auto info = std::make_shared<Msg::RoleTeamInfo>();
        info->SetOnlyId(id);
        return info;
    };
    const auto tellTeam = [&](uint64_t id) {
        Msg::S2CUpdateRoleTeamInfo news;
        news.SetInfo(standing(id));
        // The number is the id of the message type, by which the client finds the handler. Other
        // tests read it from the descriptor.
        Answer(455, news);
    };
    // After an outage the client gets no separate news of the removal. It has to notice it by
    // comparing the login data with what it knew.
    const auto tellAll = [&] {  // after an outage
        Msg::S2CLoginInfo all;
        all.SetRoleTeamInfo(standing(0));
        Answer(353, all);
    };
    // Plays the same scene twice, once for each way in which the client can learn of the removal.
    for (const Engine::Action<>& remove : {Engine::Action<>([&] { tellTeam(0); }), Engine::Action<>(tellAll)}) {
        tellTeam(1001);
        Open<ChatUIForm>(UIScene::OutSide, ChatUIFormState::ChatType::ESmallTeam);
        Player.Node("m_InputField")->GetComponent<Engine::TextInput>()->SetText("Who comes along?");
        // The same team id comes again. News about the team must not be taken for a removal, so
        // the channel has to stay.
        tellTeam(1001);  // something else has changed
        EXPECT_EQ(ChatUIFormState::mCurrent.mType, ChatUIFormState::ChatType::ESmallTeam);
        remove();
        // He is put into the world channel, and what he had begun to write is dropped. Otherwise
        // words meant for the team could go out to everybody.
        EXPECT_EQ(ChatUIFormState::mCurrent.mType, ChatUIFormState::ChatType::EWorld);
        EXPECT_EQ(Player.Node("m_InputField")->GetComponent<Engine::TextInput>()->GetText(), "");
        EXPECT_TRUE(Player.Click("m_shutDetail"));
        // Time for the form to close, so that the second round opens a new one.
        Pass(1);
    }
}

TEST_F(ChatFormTest, WhatHeTypesForAFriendGoesWithTheirTalk) {
    const auto friendly = std::make_shared<Msg::CommonPlayerInfo>();
    friendly->SetRoleId(7);
    // Opened with a player instead of a channel, the form goes straight to the talk with him.
    Open<ChatUIForm>(UIScene::OutSide, friendly);
    const auto field = Player.Node("m_InputField")->GetComponent<Engine::TextInput>();
    field->SetText("Don't tell anybody");
    // Goes to a talk as a click on its entry would, waits for the switch, and returns what the
    // input field then holds. The entries are looked up anew each time, so a list that was rebuilt
    // meanwhile does no harm.
    const auto choose = [&](size_t talk) {
        Player.Node("m_ListScroll")->GetComponentsInChildren<ChatListUIItem>()[talk]->mButton->Invoke();
        Pass(0.5);
        return field->GetText();
    };
    // The talk just opened stands last in the list. The index would wrap around if the list were
    // empty, but the open talk makes sure of one entry.
    const size_t own = Player.Node("m_ListScroll")->GetComponentsInChildren<ChatListUIItem>().size() - 1;
    // Each talk keeps its own draft: another one shows an empty field, and the text is there again
    // on return.
    EXPECT_EQ(choose(0), "");
    EXPECT_EQ(choose(own), "Don't tell anybody");
    for (const auto& talk : Player.Node("m_ListScroll")->GetComponentsInChildren<ChatListUIItem>())
        if (talk->mClose->Object().IsActive()) talk->mClose->Invoke();
    Pass(0.5);
    // With its talk closed the form can't stay on a friend, and the draft goes with the talk
    // instead of turning up in the next channel.
    EXPECT_NE(ChatUIFormState::mCurrent.mType, ChatUIFormState::ChatType::EFriend);
    EXPECT_EQ(field->GetText(), "");
}

TEST_F(ChatFormTest, WhoeverReadsACallThatAnotherFriendAnswersCanNoLongerHelp) {
    const auto player = std::make_shared<Msg::CommonPlayerInfo>();
    player->SetRoleId(100007);
    // Sends the whole list of friends, with one friend whose only message is a call for help. Only
    // the flag for an answered call differs between the two sendings.
    const auto tell = [&](bool isAnswered) {
        const auto call = std::make_shared<Msg::ChatInfo>();
        call->SetChatType(static_cast<uint32_t>(ChatUIFormState::ChatType::EFriend));
        call->SetTextInfo(std::make_shared<Msg::ChatTextInfo>());
        call->TextInfo()->SetPlayerInfo(player);
        call->SetBarrierHelp(std::make_shared<Msg::BarrierHelp>());
        call->BarrierHelp()->SetTextConfigId(ChatNotice::HelpAsked);
        call->BarrierHelp()->SetIsLogic(isAnswered);
        const auto one = std::make_shared<Msg::FriendInfo>();
        one->SetPlayerInfo(player);
        one->SetInfo(std::make_shared<Msg::FriendBaseInfo>());
        one->Info()->SetRoleId(player->RoleId());
        one->Info()->ChatInfos() = {call};
        Msg::S2CGetFriendsInfo friends;
        friends.Friends() = {one};
        Answer(static_cast<uint16_t>(friends.Descriptor().Id), friends);
    };
    // The list has to be there before the form opens, so that the talk already holds the call. The
    // second sending meets the open form, and the answer button must vanish without a reopening.
    tell(false);
    Open<ChatUIForm>(UIScene::OutSide, player);
    EXPECT_TRUE(Player.Node("ChatLeftUIItem(Clone)/m_answer")->IsActive());
    tell(true);
    EXPECT_FALSE(Player.Node("ChatLeftUIItem(Clone)/m_answer")->IsActive());
}

TEST_F(ChatFormTest, TheTeamReadsWhatAMemberHasBought) {
    Msg::ChatInfo news;
    news.SetTeamSmallInfo(std::make_shared<Msg::TeamSmallInfo>());
    news.TeamSmallInfo()->SetTextConfigId(ChatNotice::Bought);
    // Goes through the whole table of goods, so a new row whose title can't be shown fails here.
    // The notice carries only the id as text, and the title is looked up when the words are made.
    for (const auto& good : DataConfig::Get<RechargeAllDataConfig>().values) {
        news.TeamSmallInfo()->Params() = {std::to_string(good->id)};
        // The angle brackets show that the title stands between two tags, which a search for the
        // bare title wouldn't prove.
        EXPECT_THAT(WordsOf(news), testing::HasSubstr(">" + Language(good->title) + "<"));
    }
}

// --- Teams

class TeamFormTest : public FormTest {
protected:
    static std::shared_ptr<Msg::TeamInfo> Team() {
        const auto team = std::make_shared<Msg::TeamInfo>();
        team->SetShowInfo(std::make_shared<Msg::TeamShowInfo>());
        return team;
    }
};

TEST_F(TeamFormTest, TasksStayWhereTheyAreWhileHeLooks) {
    // Sends new counts and returns the rows as text in the order shown, with an exclamation mark
    // where a reward can be fetched. The order of the rows is thus part of each comparison.
    const auto shown = [this](const std::vector<uint32_t>& counts) {
        Msg::S2CTeamUpdateCount news;
        for (const uint32_t count : counts) {
            const auto& one = news.TeamTaskInfo().emplace_back(std::make_shared<Msg::TeamTaskInfo>());
            // The size is read after the new entry was added, so the ids run from 1 upwards: the
            // first count belongs to task 1, the second to task 2.
            one->SetConfigId(static_cast<uint32_t>(news.TeamTaskInfo().size()));
            one->SetCount(count);
        }
        Answer(static_cast<uint16_t>(news.Descriptor().Id), news);
        std::string texts;
        for (const auto& task : Player.Node("m_TeamTaskContent")->Children())
            texts += task->FindAnywhere("m_Progress")->GetComponent<Engine::Text>()->GetText()
                     + (task->FindAnywhere("m_Get")->IsActiveSelf() ? "! " : " ");
        return texts;
    };
    Open<TeamDesUIForm>(UIScene::OutSide, Team());
    // Tasks 1, 2 and 3 need 30, 20000 and 20. With these counts the first stands at 29/30 and
    // isn't done, while 20000/20000 and 50/20 are. The click then puts the finished ones on top,
    // which gives the order 3, 2, 1.
    shown({29, 20000, 50});
    EXPECT_TRUE(Player.Click("m_TeamTask"));
    Pass(1);
    // Now task 1 is done and task 2 isn't, yet the rows stay in the order 3, 2, 1. A row that
    // moved under his finger would make him press the wrong one.
    EXPECT_EQ(shown({30, 0, 30}), "30/20! 0/20000 30/30! ");
    EXPECT_TRUE(Player.Click("m_TeamTask"));
    Pass(1);
    // The second click sorted by the counts 30, 0, 30, which gives 3, 1, 2. Then task 3 falls back
    // to 10/20 and still keeps its place on top, as he is looking at the page again.
    EXPECT_EQ(shown({30, 0, 10}), "10/20 30/30! 0/20000 ");
}

TEST_F(TeamFormTest, AnEndedWaitChangesOnlyTheButton) {
    // The wait ends once with the area for a new team open, and once after it was closed.
    for (const bool closes : {false, true}) {
        Msg::S2CUpdateRoleTeamInfo news;
        news.SetInfo(std::make_shared<Msg::RoleTeamInfo>());
        // The wait is four seconds long. One second passes before the button is checked the first
        // time and four more before the second check, so the wait is surely over by then.
        news.Info()->SetCanJoinTime(static_cast<uint64_t>(ServerTime::GetNowServerSecondTime(false)) + 4);
        Answer(static_cast<uint16_t>(news.Descriptor().Id), news);
        Open<TeamLobbyUIForm>(UIScene::OutSide);
        EXPECT_TRUE(Player.Click("m_openCreateTeam"));
        Pass(1);
        const auto name = Player.Node("m_teamNameInput")->GetComponent<Engine::TextInput>();
        const auto button = Player.Node("m_createTeamBtn")->GetComponent<Engine::Button>();
        name->SetText("Millers");
        EXPECT_FALSE(button->IsInteractable());
        if (closes) Player.Click("m_closeCreateTeamArea");
        Pass(4);
        EXPECT_TRUE(button->IsInteractable());
        EXPECT_EQ(name->GetText(), "Millers");
        // The end of the wait may neither close the area while he types nor open it again after he
        // has closed it. The name that he typed stays in both cases.
        EXPECT_EQ(Player.IsActive("m_createTeamArea"), !closes);
        VKUIManager::CloseAllUI();
        Pass(1);
    }
}

// --- Mail

class MailFormTest : public FormTest {};

TEST_F(MailFormTest, AnyNumberOfLettersIsOpenedAtOnce) {
    Open<EmailUIForm>(UIScene::OutSide);
    Msg::S2CGetAllMail box;
    for (uint64_t id = 1; id <= 1500; ++id) {
        const auto& mail = box.MailList().emplace_back(std::make_shared<Msg::Mail>());
        mail->SetId(id);
        mail->SetConfigId(1);
        // An award makes the letter one that holds goods. Without it there would be nothing to
        // receive.
        mail->AwardList() = {std::make_shared<Msg::Item>()};
    }
    Answer(static_cast<uint16_t>(box.Descriptor().Id), box);
    EXPECT_TRUE(Player.Click("m_recieveAll"));
    // The 1500 letters go in two requests. The first reply covers the indices 0 to 999, and the
    // second ends at min(2000, 1500), so it covers 1000 to 1499. The client must be asking again
    // as soon as the first reply is in.
    for (const size_t begin : {0u, 1000u}) {  // the server takes so many
        EXPECT_TRUE(Varnok::NetworkBytesMessageManager::IsAsking()) << begin;
        Msg::S2CReceiveMail opened;
        for (size_t i = begin; i < std::min<size_t>(begin + 1000, 1500); ++i) {
            // Marks a copy as received and leaves the letter in the box as it was. Whatever state
            // the client shows at the end must come from its handling of the replies.
            opened.Mail().push_back(std::make_shared<Msg::Mail>(*box.MailList()[i]));
            opened.Mail().back()->SetIsReceive(true);
        }
        Answer(static_cast<uint16_t>(opened.Descriptor().Id), opened);
    }
    // No third request may follow when the last, smaller batch is done.
    EXPECT_FALSE(Varnok::NetworkBytesMessageManager::IsAsking());
    EXPECT_TRUE(std::ranges::none_of(EmailUIFormState::mMailData->MailList(),
                                     [](const auto& mail) { return EmailUIFormState::HoldsGoods(*mail); }));
}

// --- Texts

class SocialTextTest : public FormTest {};

TEST_F(SocialTextTest, MailsAreFilledFromTheirTemplates) {
    Replace("EmailDataConfig", {R"({"id": 4, "content": "0 gems"})", R"({"id": 5, "content": "a#b#c#d"})",
                                R"({"id": 12, "content": "place X of X"})", R"({"id": 15, "content": "X and Y"})"});
    // In these templates 0, X and Y are the places to fill. One parameter fills each X, so "place
    // X of X" becomes "place 5 of 5", and a second one goes to Y. Without a parameter the place
    // stays as it is. In "a#b#c#d" the first # opens the red colour, the second closes it, and the
    // third is dropped.
    const struct {
        uint32_t Template;
        std::vector<std::string> Params;
        const char* Body;
    } cases[] = {
        {4, {"100"}, "100 gems"},
        {5, {}, "a<color=red>b</color>cd"},
        {12, {"5"}, "place 5 of 5"},
        {15, {"Y"}, "Y and Y"},  // nothing for the second one
        {15, {"Wren", "Hob"}, "Wren and Hob"},
        {12, {}, "place X of X"},
    };
    for (const auto& [id, params, body] : cases) {
        Msg::Mail mail;
        mail.SetConfigId(id);
        mail.Params() = params;
        ASSERT_TRUE(TextOf(mail));
        EXPECT_EQ(TextOf(mail)->Body, body) << id;
    }
    // A mail whose template isn't in the table gives no text at all, so a caller has to check
    // before reading the body.
    Msg::Mail unknown;
    unknown.SetConfigId(99);
    EXPECT_FALSE(TextOf(unknown));
}

// --- The game, and somebody else on the same server

namespace {

// With all ways open.
void ComeFar(Playthrough& game) {
    game.Register();
    game.Command("story 11");
    game.Command("city 5");
    game.ReadNews();
}

void OpenForm(Playthrough& game, const std::string& screen, const Engine::Value& userdata = {}) {
    // The node of an open form bears the screen's name with "(Clone)" added. The extra second lets
    // the form settle before something in it is pressed.
    VKUIManager::Open(screen, UIScene::OutSide, userdata);
    game.See(screen + "(Clone)");
    game.Pass(1);
}

// That of the message with these words.
void PressAnswer(Playthrough& game, std::string_view words) {
    // Several messages can have a button of this name, so pressing it by name could answer the
    // wrong one. The search goes from the line with exactly these words to its own button.
    Engine::Ref<Engine::Button> answer;
    // Searches again until there is a button within reach, since the message may still be on its
    // way or out of view.
    game.Until("a question", [&] {
        for (const auto& line : game.Node("ChatUIForm(Clone)")->GetComponentsInChildren<ChatLeftUIItem>()) {
            const auto texts = line->Object().GetComponentsInChildren<Engine::Text>();
            if (std::ranges::none_of(texts, [&](const auto& text) { return text->GetText() == words; })) continue;
            for (const auto& button : line->Object().GetComponentsInChildren<Engine::Button>())
                if (button->Object().Name() == "m_answer" && VK_UI::GuideUIForm::IsInReach(&button->Object()))
                    answer = button;
        }
        return static_cast<bool>(answer);
    });
    const auto& rectangle = *answer->Object().GetComponent<Engine::Rectangle>();
    // Clicks at the middle of the button, turned from its own coordinates into those of the world,
    // so the click passes through the same path as the player's.
    game.Click(Engine::Vector2(answer->Object().ToWorld(Engine::Vector3(rectangle.Area().Centre(), 0))));
}

}  // namespace

TEST_F(PlaythroughTest, MailBringsGoodsOnce) {
    Play([](Playthrough& game) {
        ComeFar(game);
        game.See("m_MailRed");
        OpenForm(game, "EmailUIForm");
        game.See("m_RewardContent/RewardItem(Clone)");
        game.Pass(1);
        game.Picture("mail");
        // Read before the goods are taken, so that the increase can be told from what he already
        // had.
        const int32_t copper = VKTools::GetCoinNum();
        game.Press("m_recieve");
        game.CloseReward();
        EXPECT_GT(VKTools::GetCoinNum(), copper);
        game.See("m_deletemail");
        EXPECT_FALSE(game.IsActive("m_recieve"));
        // The only goods are gone, so the button for all letters has nothing to do and must say so
        // rather than send an empty request or give them again.
        game.Press("m_recieveAll");
        game.SeeTip("没有可领取的物品");
        game.Press("m_delete");
        game.SeeTip("删除完毕");
        game.SeeText("m_ShowEmailNum/m_Num", "0");
        game.Press("EmailUIForm(Clone)/m_shut");
        // The red dot on the hub must go by itself once no mail is left.
        game.Until("a hub without news", [&] { return !game.IsActive("m_MailRed"); });
    });
}

TEST_F(PlaythroughTest, FriendsTalkGiveAndLend) {
    Play([](Playthrough& game) {
        ComeFar(game);
        SecondPlayer berta("berta");
        // Berta's requests name the player by this id.
        const uint64_t own = VK_Base::Data::AccountInfo::GetInstance().accountRoleInfo->onlyId;

        OpenForm(game, "FriendUIForm");
        game.See("m_Nobody");
        game.Press("m_add");
        game.See("m_SearchContent/FriendUIItem(Clone)");
        game.Pass(1);
        game.Picture("friends-find");
        game.Press("m_SearchContent/FriendUIItem(Clone)/m_Add");  // somebody invented agrees at once
        game.SeeTip("请求成功");
        Msg::C2SFriendApplyAdd apply;
        apply.SetRoleId(own);
        ASSERT_TRUE(berta.Ask(apply));
        game.See("m_searchRed");
        game.Press("m_invite");
        game.Picture("friends-requests");
        game.Press("m_RequestContent/FriendUIItem(Clone)/m_Agree");
        game.SeeTip("添加成功");
        // The friendship is checked on both sides: in the client's own list, and by the news that
        // reaches Berta.
        EXPECT_TRUE(FriendUIFormState::Find(berta.RoleId()));
        EXPECT_TRUE(game.Hear<Msg::S2CFriendAgreeWithIgnore>(berta));

        Msg::C2SFriendSendVit gift;
        gift.SetTargetRoleId(own);
        ASSERT_TRUE(berta.Ask(gift));
        game.Press("m_friend");
        game.See("m_friendRed");
        game.Pass(1);
        game.Picture("friends");
        // One press does two things: it takes Berta's gift, hence the reward to close, and sends
        // one back, which she hears of.
        game.Press("m_GiveAll");
        game.CloseReward();
        EXPECT_TRUE(game.Hear<Msg::S2CFriendSendVit>(berta));
        game.Press("FriendUIForm(Clone)/m_close");

        // The hub tells him of her invitation, and her team comes first in the lobby.
        Msg::C2SCreateTeam team;
        team.SetName("Ferrymen");
        team.SetIsCreate(true);
        ASSERT_TRUE(berta.Ask(team));
        Msg::C2STeamInvitePlayer invitation;
        invitation.SetTargetRoleId(own);
        ASSERT_TRUE(berta.Ask(invitation));
        game.See("m_TeamRed");
        game.SeeText("m_ChatOpen/m_Words", "Ferrymen");
        game.Press("m_Team");
        game.SeeText("TeamLobbyUIForm(Clone)/m_teamDes/m_teamDesName", "Ferrymen");
        game.Press("m_closeLobby");
        // The look into the lobby was enough. The dot goes though he hasn't joined her team.
        game.Until("an end of the dot", [&] { return !game.IsActive("m_TeamRed"); });
        // Empties the talk with her as the client keeps it, so that the following checks start
        // from her greeting.
        ChatUIFormState::mFriendChat[berta.RoleId()].clear();

        // While she is shown, whatever is said elsewhere, the player's words go to her.
        ASSERT_TRUE(berta.Ask(Words(own, "Hello <size=90>there")));
        game.See("m_ChatRed");
        OpenForm(game, "ChatUIForm", FriendUIFormState::Find(berta.RoleId())->PlayerInfo());
        game.SeeText("ChatLeftUIItem(Clone)/m_content", "there");
        game.Write("m_InputField", "Well met!");
        // Two quick presses must send the words once. The count of "Well met!" in the form further
        // down proves it.
        for (int press = 0; press < 2; ++press) game.Type(Engine::Key::Enter);
        game.Type("And");  // before the answer
        game.See("ChatRightUIItem(Clone)");
        // The reply to the first message may not clear the field, for he has already begun the
        // next one.
        EXPECT_EQ(game.Node("m_InputField")->GetComponent<Engine::TextInput>()->GetText(), "And");
        auto heard = game.Hear<Msg::S2CSendChatMessage>(berta);
        while (heard && heard->Info()->TeamSmallInfo()) heard = berta.Hear<Msg::S2CSendChatMessage>();  // of her team
        ASSERT_TRUE(heard);
        EXPECT_EQ(heard->Info()->TextInfo()->Text(), "Well met!");
        EXPECT_EQ(heard->Info()->TextInfo()->PlayerInfo()->RoleId(), own);
        game.Pass(1);
        // Exactly one: neither the second Enter nor the echo from the server may add the words
        // again.
        EXPECT_EQ(std::ranges::count(game.Texts("ChatUIForm(Clone)"), "Well met!"), 1);
        game.Picture("chat");

        // She asks for a soldier, gets one, and says thanks.
        Msg::C2SGMRequest calls;
        calls.SetContent("item 23 1");
        ASSERT_TRUE(berta.Ask(calls));
        Msg::C2SApplyHelp call;
        call.RoleIds() = {own};
        call.SetText("Lend me somebody!");
        ASSERT_TRUE(berta.Ask(call));
        PressAnswer(game, call.Text());
        game.Press("m_Dropdown");
        game.Picture("lend-classes");
        game.Press("m_Template/m_All");
        game.Press("m_helpListScrollView/m_HeroIcon");
        game.Pass(1);
        game.Picture("lend");
        game.Press("m_ConfirmButton");
        // Berta, who asked, gets the soldier himself with the news and not just word that somebody
        // was lent.
        const auto lent = game.Hear<Msg::S2CBorrowSoldier>(berta);
        ASSERT_TRUE(lent);
        EXPECT_TRUE(lent->Solider());
        game.Pass(2);
        game.Picture("chat-help");
        game.Press("m_shutDetail");

        // In turn, one of hers fights for him.
        game.Command("item 23 1");
        game.Command("city 11");
        OpenForm(game, "MainLevelUIForm");
        game.Press("Level12/m_levelicon");
        game.Press("m_Leveldb/m_help");
        game.See("HelpBattleUIItem(Clone)");
        game.Pass(1);
        game.Picture("help");
        ChatUIFormState::mPartners.clear();  // he has closed their talk, and needs it again
        game.Press("m_onehelp");
        game.SeeTip("269");
        game.Until("their talk", [&] {
            return std::ranges::any_of(ChatUIFormState::mPartners,
                                       [&](const auto& talk) { return talk.mFriendId == berta.RoleId(); });
        });
        EXPECT_FALSE(HelpBattleUIFormState::mBorrowSoldier);  // somebody invented is asked, too, and leaves it to her
        Msg::C2SBorrowSoldier lend;
        lend.SetSoldierId(20001);
        lend.SetTargetRoleId(own);
        // The player is Berta's first friend, and his call is the newest message in their talk.
        // Notice relies on both.
        lend.SetChatOnlyId(Notice(berta)->OnlyId());
        ASSERT_TRUE(berta.Ask(lend));
        game.Until("the level again", [] { return !VKUIManager::GetByName("HelpBattleUIForm"); });
        game.See("m_helpSoldier");
        game.Pass(1);
        game.Picture("level-helper");
        game.Press("m_ready");
        // Leaving the level before the fight must not use up the loan, which is checked below.
        game.Press("m_CancelBtn");  // not yet
        const auto win = [&](int32_t level) {
            BattleBegins(game);
            game.Press(PlainLuck(game));
            // Read while the battle runs. 0 means that nobody who was lent takes part.
            const int32_t helper = ThePlayer->BorrowedSoldier();
            // Whoever is lent takes nobody's place.
            EXPECT_TRUE(std::ranges::count(CardDraw::SoldiersToCome(), 20001, &SoldierConfig::id));
            Win(game, level);
            game.LeaveResult();
            game.ReadNews();
            return helper;
        };
        // The first victory is won without the helper, so the loan must outlast it. The second is
        // won with him and ends it, by the same rule that the server test above checks.
        EXPECT_EQ(win(12), 0);
        ASSERT_TRUE(HelpBattleUIFormState::mBorrowSoldier);
        EnterLevel(12, false, true);
        EXPECT_EQ(win(12), 20001);
        EXPECT_FALSE(HelpBattleUIFormState::mBorrowSoldier);
    });
}

TEST_F(PlaythroughTest, ATeamIsFoundedAndGrows) {
    Play([](Playthrough& game) {
        ComeFar(game);
        SecondPlayer berta("berta");
        OpenForm(game, "TeamLobbyUIForm");
        game.See("m_teamPages/TeamInfoUIController(Clone)");
        game.Pass(1);
        game.Picture("teams");
        game.Press("m_openCreateTeam");
        game.Write("m_createTeamArea/m_teamNameInput", "Millers");
        game.Write("m_createTeamArea/m_teamPrInput", "Early to rise.");
        // With this choice the captain has to agree to each request. The rest of the test depends
        // on it: applicants must wait in his list.
        game.Node("m_createTeamArea/m_teamAgreeTypeDorpdown")->GetComponent<Engine::Dropdown>()->SetIndex(1);
        game.Picture("team-new");
        game.Press("m_createTeamBtn");
        game.SeeText("m_TeamInfoPanel/m_teamName", "Millers");
        // One request serves for Carla and Berta alike, as it holds only the id of the team.
        Msg::C2SApplyJoinTeam apply;
        apply.SetOnlyId(TeamDesUIFormState::mTeamInfo->ShowInfo()->OnlyId());

        // The hub tells the captain of somebody who applies meanwhile.
        game.Press("TeamDesUIForm(Clone)/m_return");
        game.Until("the hub", [] { return !VKUIManager::GetByName("TeamDesUIForm"); });
        game.Pass(2);
        // Makes sure that the dot is off beforehand, so that the one below can only come from
        // Carla's request.
        EXPECT_FALSE(game.IsActive("m_TeamRed"));
        SecondPlayer carla("carla");
        ASSERT_TRUE(carla.Ask(apply));
        game.See("m_TeamRed");
        // He presses the button, and the client drops the request before the reply is there. The
        // late reply must not open a window.
        game.BeforeTheAnswer([&] {
            game.Press("m_Team");
            Varnok::NetworkBytesMessageManager::GiveUp();  // as at a log-out
        });
        game.Command("city 5");  // answers come in turn: the one that he gave up is here, too, and isn't the next one's
        EXPECT_FALSE(VKUIManager::GetByName("TeamLobbyUIForm") || VKUIManager::GetByName("TeamDesUIForm"));
        game.BeforeTheAnswer([&] {
            for (int press = 0; press < 2; ++press) game.Press("m_Team");
        });
        // Two presses before the reply must lead to one window. It is compared again after four
        // seconds, because a second one would replace it only later.
        const auto window = VKUIManager::GetByName("TeamDesUIForm");
        game.Pass(4);
        EXPECT_TRUE(window && VKUIManager::GetByName("TeamDesUIForm") == window);
        game.Press("m_inviteSetting");
        game.Press("m_applicationContent/TeamRoleUIItem(Clone)/m_refuseBtn");
        game.See("m_noApplication");
        EXPECT_TRUE(game.Hear<Msg::S2CTeamLogic>(carla));
        game.Press("m_closeApplication");
        EXPECT_FALSE(game.IsActive("m_inviteSettingRed"));

        // She asks again, and founds a team of her own before the captain agrees.
        ASSERT_TRUE(carla.Ask(apply));
        game.See("m_inviteSettingRed");
        game.Press("m_inviteSetting");
        game.See("m_applicationContent/TeamRoleUIItem(Clone)");
        // Her request is still in the captain's list but can no longer be granted, as she leads a
        // team of her own. His consent must clear the entry and the dot all the same.
        Msg::C2SCreateTeam found;
        found.SetName("Bakers");
        found.SetIsCreate(true);
        ASSERT_TRUE(carla.Ask(found));
        game.Press("m_applicationContent/TeamRoleUIItem(Clone)/m_agreeBtn");
        game.See("m_noApplication");
        game.Press("m_closeApplication");
        game.Until("an end of the red dot", [&] { return !game.IsActive("m_inviteSettingRed"); });

        // She applies, the captain accepts, and both hear of it.
        const auto applied = berta.Ask(apply);
        ASSERT_TRUE(applied);
        // A reply without a team means that the request waits. Where a team takes in people at
        // once, the reply holds the team.
        EXPECT_FALSE(applied->TeamInfo());
        game.See("m_inviteSettingRed");
        game.Press("m_inviteSetting");
        game.See("m_applicationContent/TeamRoleUIItem(Clone)");
        game.Pass(1);
        game.Picture("team-applications");
        game.Press("m_applicationContent/TeamRoleUIItem(Clone)/m_agreeBtn");
        game.See("m_noApplication");
        EXPECT_TRUE(game.Hear<Msg::S2CUpdateRoleTeamInfo>(berta));
        game.Press("m_closeApplication");

        // Words makes a message to a friend, so the type is changed to the team before it is sent.
        auto words = Words(0, "Good morning, team!");
        words.Info()->SetChatType(static_cast<uint32_t>(ChatUIFormState::ChatType::ESmallTeam));
        ASSERT_TRUE(berta.Ask(words));
        game.SeeText("m_chatBubbleInfo", "Good morning, team!");
        game.See("m_chatBubbleRed");
        game.Pass(1);
        game.Picture("team");
        game.Press("m_chatBubble");
        const auto isSaid = [&] {
            const auto texts = game.Texts("ChatUIForm(Clone)");
            return std::ranges::count(texts, "Good morning, team!") > 0;
        };
        game.Until("her words", isSaid);
        game.Pass(1);
        game.Picture("team-chat");
        game.Press("m_shutDetail");

        // Her victories count for him, too, though his line is down.
        Msg::C2SBarrierBattleStart fight;
        fight.SetConfigId(1);
        Msg::C2SBarrierBattleEnd win;
        win.SetConfigId(1);
        win.SetIsVictory(true);
        Msg::C2SGMRequest tickets;
        tickets.SetContent("item " + std::to_string(ItemId::BattleTicket) + " 500");
        ASSERT_TRUE(berta.Ask(tickets));
        // The line is down during all 30 victories, so the client misses the news of each. After
        // the line is mended, it must catch up with the count before the reward can be fetched.
        game.BreakLine();
        for (int victory = 0; victory < 30; ++victory)
            ASSERT_TRUE(berta.Ask(fight) && berta.Ask(win)) << victory << ": " << berta.Error();
        game.MendLine();
        game.Press("m_TeamTask");
        game.Press("m_TeamTaskContent/TaskUIItem(Clone)/m_Get");
        game.CloseReward();
        EXPECT_EQ(VKTools::GetItemNum(ItemId::TeamPoints), 50);
        game.Pass(1);
        game.Picture("team-tasks");
        game.Press("m_TeamTaskContent/TaskUIItem(Clone)/m_Gotoui");
        game.Press("MainLevelUIForm(Clone)/m_return");
        game.Until("the team again", [&] { return game.IsFree("m_TeamTask"); });

        // When he has taken all of the first season, the bar begins where that one ended.
        Playthrough::ToldAgain = false;  // the server doesn't know it
        // Changed in the client alone. The hub and the team are opened again below so that the
        // form builds its bar from this new standing.
        TeamDesUIFormState::Standing()->SetTakeMaxPointId(603);
        game.Press("TeamDesUIForm(Clone)/m_return");
        game.Press("MainUIForm(Clone)/m_Team");
        game.See("TeamDesUIForm(Clone)");
        EXPECT_EQ(game.Node("m_rewardSlider/m_Slider")->GetComponent<Engine::Slider>()->Value(), 0);

        game.Press("m_TeamInfo");
        game.Press("m_quitTeam");
        game.Picture("team-leave");
        game.Press("m_yesButton");
        game.See("m_teamPages/TeamInfoUIController(Clone)");
        EXPECT_FALSE(ChatUIFormState::IsInTeam());

        // He asks to come back. First the new captain refuses, and at last she lets him in.
        game.Write("m_serachInput", "Millers");
        game.Press("m_searchBtn");
        game.SeeText("m_teamDesName", "Millers");
        game.Press("m_teamDesJoinBtn");
        game.SeeText("m_teamDesJoinInfo", Language(TextId::HasApplied));
        Msg::C2STeamLogic refuse, agree;
        // After he has left, Berta leads the team as its only member, so she decides about his
        // request. Here 1 refuses and 0 accepts.
        refuse.SetLogicType(1);
        refuse.SetTargetRoleId(OwnRole());
        ASSERT_TRUE(berta.Ask(refuse)) << berta.Error();
        game.SeeTip("Team_Refused");
        // A refusal doesn't bar him: he can apply again at once from the same page.
        game.Press("m_teamDesJoinBtn");
        game.SeeText("m_teamDesJoinInfo", Language(TextId::HasApplied));
        agree.SetLogicType(0);
        agree.SetTargetRoleId(OwnRole());
        ASSERT_TRUE(berta.Ask(agree)) << berta.Error();
        // Her consent opens the team's form without a press of his, and the list of teams closes
        // behind it.
        game.SeeText("TeamDesUIForm(Clone)/m_TeamInfoPanel/m_teamName", "Millers");
        game.Until("the end of the list", [] { return !VKUIManager::GetByName("TeamLobbyUIForm"); });
        Msg::C2SCreateTeam change;
        change.SetName("Weavers");
        // Renames the team instead of founding one. The open form must show the new name without
        // being opened again.
        change.SetIsCreate(false);
        ASSERT_TRUE(berta.Ask(change)) << berta.Error();
        game.SeeText("TeamDesUIForm(Clone)/m_TeamInfoPanel/m_teamName", "Weavers");
    });
}
