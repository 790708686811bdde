/*
 * Plays royale matches at a speed that tests can bear, from the first invitation to the reward for
 * the rank. The RoyaleServerTest cases go over the network, where SecondPlayer sends a request
 * with Ask and waits with Hear for what the server tells unasked. The other tests need no
 * connection: they begin a match on a Society of their own and call Run themselves whenever it
 * shall notice the time. Both ways move Server::ClockAhead instead of waiting. The whole process
 * shares that number, so a test that has moved it sets it back to 0.
 */
#include <thread>

#include "game/Tables/Config/Limits.h"
#include "game/Tables/Config/Maps/BossChallengeConfig.h"
#include "game/Tables/Config/RoyaleIds.h"
#include "game/Tables/Messages/C2SChickenAcceptInvite.h"
#include "game/Tables/Messages/C2SChickenBattleBoss.h"
#include "game/Tables/Messages/C2SChickenHpChange.h"
#include "game/Tables/Messages/C2SChickenInvite.h"
#include "game/Tables/Messages/C2SChickenKickPlayer.h"
#include "game/Tables/Messages/C2SChickenPrepare.h"
#include "game/Tables/Messages/C2SChickenQuitBattleEnd.h"
#include "game/Tables/Messages/C2SChickenSelectEvent.h"
#include "game/Tables/Messages/C2SChickenSelectHero.h"
#include "game/Tables/Messages/C2SChickenStartMatch.h"
#include "game/Tables/Messages/C2SChickenStartMatchBefore.h"
#include "game/Tables/Messages/C2SChickenStartMatchOK.h"
#include "game/Tables/Messages/C2SChickenTakeDanReward.h"
#include "game/Tables/Messages/C2SEnterChickenMatch.h"
#include "game/Tables/Messages/C2SFlush.h"
#include "game/Tables/Messages/C2SGetChickenInfo.h"
#include "game/Tables/Messages/C2SSendChatMessage.h"
#include "game/Tables/Messages/ChatInfo.h"
#include "game/Tables/Messages/KeptRoyale.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/S2CChickenAcceptInvite.h"
#include "game/Tables/Messages/S2CChickenBattleBoss.h"
#include "game/Tables/Messages/S2CChickenBattleEnd.h"
#include "game/Tables/Messages/S2CChickenEndMatch.h"
#include "game/Tables/Messages/S2CChickenHpChange.h"
#include "game/Tables/Messages/S2CChickenInvite.h"
#include "game/Tables/Messages/S2CChickenKickPlayer.h"
#include "game/Tables/Messages/S2CChickenPrepare.h"
#include "game/Tables/Messages/S2CChickenQuitBattleEnd.h"
#include "game/Tables/Messages/S2CChickenSelectEvent.h"
#include "game/Tables/Messages/S2CChickenSelectHero.h"
#include "game/Tables/Messages/S2CChickenStartMatch.h"
#include "game/Tables/Messages/S2CChickenStartMatchBefore.h"
#include "game/Tables/Messages/S2CChickenStartMatchOK.h"
#include "game/Tables/Messages/S2CChickenState.h"
#include "game/Tables/Messages/S2CChickenTakeDanReward.h"
#include "game/Tables/Messages/S2CEnterChickenMatch.h"
#include "game/Tables/Messages/S2CFlush.h"
#include "game/Tables/Messages/S2CGetChickenInfo.h"
#include "game/Tables/Messages/S2CGetRole.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "game/Tables/Messages/S2CNewMail.h"
#include "game/Tables/Messages/S2CSendChatMessage.h"
#include "server/Answer.h"
#include "server/Clock.h"
#include "server/Errors.h"
#include "server/GameServer.h"
#include "server/Royale.h"
#include "server/RoyaleMatch.h"
#include "tests/engine/Files/TestFolder.h"
#include "tests/game/Tables/Config/ChangedParam.h"
#include "tests/SecondPlayer.h"

namespace {

using Room = Msg::ChickBattleRoom;

// Each test gets a fresh server with an empty folder for its accounts. The server works on its own
// threads, so what it does is seen through answers and news and not by looking into its objects.
class RoyaleServerTest : public testing::Test {
protected:
    // Without this the next test would begin days ahead, as the long match skips more than a week.
    ~RoyaleServerTest() override { Server::ClockAhead = 0; }

    // The server looks at its clock a few times each second.
    static void Pass(int64_t seconds) {
        Server::ClockAhead += seconds;
        std::this_thread::sleep_for(std::chrono::milliseconds(450));
    }
    // While this lives, time flies.
    class Haste {
    public:
        // The thread looks at no stop token, so the flag has to be set before the jthread's
        // destructor joins it; otherwise the join would wait forever.
        ~Haste() { m_isOver = true; }

    private:
        // It stands before the thread, which reads it from its first moment. Members go in reverse
        // order, so the thread has also ended before the flag is gone.
        std::atomic<bool> m_isOver = false;
        // Two seconds are added every 50 milliseconds, which makes about 40 seconds of the match
        // in one real second.
        std::jthread m_clock{[this] {
            for (; !m_isOver; std::this_thread::sleep_for(std::chrono::milliseconds(50))) Server::ClockAhead += 2;
        }};
    };
    // The next news of the match that are like this.
    template <class F>
    static std::shared_ptr<Room> Await(SecondPlayer& player, F isIt) {
        // Haste ends with the return, so the clock is calm again when the caller looks at what was
        // found. News that don't fit are used up on the way: a later Await doesn't see them again.
        // When Hear gives nothing more, the result is null.
        const Haste haste;
        while (const auto news = player.Hear<Msg::S2CChickenState>())
            if (isIt(*news->BattleRoomInfo())) return news->BattleRoomInfo();
        return nullptr;
    }
    // Gives null for somebody who isn't in the room. The callers use the result unchecked, so they
    // ask just for those whom they have brought into the match.
    static std::shared_ptr<Msg::ChickenPlayerInfo> In(const Room& room, const SecondPlayer& player) {
        for (const auto& team : room.TeamInfos())
            for (const auto& one : team->PlayerInfos())
                if (one->PlayerInfo()->RoleId() == player.RoleId()) return one;
        return nullptr;
    }

    // The folder is made before the server, which keeps its accounts there, and goes after it, so
    // that the server can still write when it ends.
    const TestFolder m_folder;
    Server::GameServer m_server{{.Accounts = m_folder / "Accounts.json", .WithPlenty = true}};
    // Three waves are enough: a second one in which events are thrown, and one more before the
    // end.
    const ChangedParam m_waves{ParamId::RoyaleWaves, "3"};
};

}  // namespace

// One long path in which each step needs the state that the one before has left: room, agreement,
// search, choice of heroes, waves, result and the mail of the next week. ASSERT stands where going
// on would make no sense or would read a null pointer.
TEST_F(RoyaleServerTest, TwoFriendsAndSixRobotsPlayAMatchToItsEnd) {
    SecondPlayer anna("anna", m_server.GameAddress());
    auto berta = std::make_unique<SecondPlayer>("berta", m_server.GameAddress());

    // They meet in a room. Nobody comes without an invitation.
    Msg::C2SEnterChickenMatch enter;
    // Matches of type 2 give points for the place, which the check of the result counts on; those
    // of type 1 leave the points as they are.
    enter.SetMatchType(2);
    ASSERT_TRUE(anna.Ask(enter));
    Msg::C2SChickenAcceptInvite join;
    join.SetRoleId(anna.RoleId());
    EXPECT_FALSE(berta->Ask(join));
    Msg::C2SChickenInvite invite;
    invite.SetTargetRoleId(berta->RoleId());
    ASSERT_TRUE(anna.Ask(invite));
    EXPECT_EQ(berta->Hear<Msg::S2CChickenInvite>()->SourceRoleId(), anna.RoleId());
    // Berta never accepts this invitation. It stays open so that she can try to use it during the
    // match.
    SecondPlayer clara("clara", m_server.GameAddress());  // invites her, too
    ASSERT_TRUE(clara.Ask(enter));
    ASSERT_TRUE(clara.Ask(invite));
    const auto joined = berta->Ask(join);
    ASSERT_TRUE(joined);
    EXPECT_EQ(joined->RoomInfo()->PlayerInfos().size(), 2);
    EXPECT_TRUE(anna.Hear<Msg::S2CChickenAcceptInvite>());

    // Both agree to a match.
    anna.Ask(Msg::C2SChickenStartMatchBefore());
    const auto question = berta->Hear<Msg::S2CChickenStartMatchBefore>();
    ASSERT_TRUE(question);
    // The agreement repeats both role IDs of the question, so that it can be matched to it, and
    // ErrorId 0 means yes.
    Msg::C2SChickenStartMatchOK agree;
    agree.SetSourceRoleId(question->SourceRoleId());
    agree.SetTargetRoleId(question->TargetRoleId());
    agree.SetErrorId(0);
    berta->Ask(agree);
    EXPECT_EQ(anna.Hear<Msg::S2CChickenStartMatchOK>()->RoleId(), anna.RoleId());
    Msg::C2SChickenStartMatch start;
    start.SetIsMatch(true);
    ASSERT_TRUE(anna.Ask(start));
    EXPECT_TRUE(berta->Hear<Msg::S2CChickenStartMatch>()->IsMatch());
    // Ten seconds on the server's clock are enough for the search to end, and robots take the
    // places that are still free.
    Pass(10);
    const auto found = anna.Hear<Msg::S2CChickenEndMatch>();
    ASSERT_TRUE(found);
    // Robots have role IDs below 100,000. Four teams of two make 8 places, and without anna and
    // berta 6 are left. Each comparison adds 0 or 1.
    int robots = 0;
    ASSERT_EQ(found->Room()->TeamInfos().size(), 4);
    for (const auto& team : found->Room()->TeamInfos())
        for (const auto& one : team->PlayerInfos()) robots += one->PlayerInfo()->RoleId() < 100'000;
    EXPECT_EQ(robots, 6);

    // Berta picks no hero, and nobody waits for her.
    Msg::C2SChickenSelectHero pick;
    pick.SetHeroId(10004);
    ASSERT_TRUE(anna.Ask(pick));
    ASSERT_TRUE(anna.Ask(Msg::C2SChickenPrepare()));
    // Await also lets the time run out in which berta could still choose; anna alone is ready.
    const auto begun = Await(anna, [](const Room& room) { return room.State() == 5; });
    ASSERT_TRUE(begun);
    EXPECT_TRUE(begun->IsNewWave());
    EXPECT_EQ(begun->Wave(), 1);
    EXPECT_EQ(In(*begun, anna)->HeroId(), 10004);
    // Who doesn't choose gets hero 10001, and soldiers too.
    EXPECT_EQ(In(*begun, *berta)->HeroId(), 10001);
    EXPECT_FALSE(In(*begun, *berta)->SoldierId().empty()) << "nobody would help her";
    // Clara's invitation still stands, so it is the running match that makes the server refuse and
    // not a missing invitation.
    Msg::C2SChickenAcceptInvite leave;
    leave.SetRoleId(clara.RoleId());
    EXPECT_FALSE(berta->Ask(leave)) << "out of a match";
    EXPECT_FALSE(anna.Ask(start)) << "into a second one";

    // What one does to the boss of the team, the other hears; and also when she was away.
    Pass(6);
    Msg::C2SChickenBattleBoss hit;
    hit.SetHP(1000);
    // Berta's news are compared with the HP in anna's answer and not with the 1000 that were sent:
    // what counts is the number that the server gives to both.
    const auto hurt = anna.Ask(hit);
    ASSERT_TRUE(hurt);
    EXPECT_EQ(berta->Hear<Msg::S2CChickenBattleBoss>()->HP(), hurt->HP());
    // The old connection has to end first. Assigning the new player at once would build it while
    // the old one still lives, and she wouldn't have been away.
    berta.reset();
    berta = std::make_unique<SecondPlayer>("berta", m_server.GameAddress());
    Msg::C2SFlush flush;
    // A flush that belongs to a login makes the server send the login info, and this holds the
    // room of the match that goes on.
    flush.SetIsLogin(true);
    ASSERT_TRUE(berta->Ask(flush));
    const auto back = berta->Hear<Msg::S2CLoginInfo>()->ChickenLoginInfo()->RoomInfo();
    ASSERT_TRUE(back);
    EXPECT_EQ(back->State(), 5);

    // Before the second wave each throws one event.
    const auto second = Await(anna, [](const Room& room) { return room.Wave() == 2; });
    ASSERT_TRUE(second);
    const auto offered = In(*second, anna)->SelectEventIds();
    ASSERT_EQ(offered.size(), 3);
    Msg::C2SChickenSelectEvent card;
    // Any of the three offered events would do; the one in the middle shows that the choice isn't
    // bound to the first.
    card.SetEventId(offered[1]);
    // Target 0 leaves the choice to the server, and the answer names whom it has hit. The same
    // card a second time is refused.
    card.SetTargetRoleId(0);
    const auto thrown = anna.Ask(card);
    ASSERT_TRUE(thrown);
    EXPECT_NE(thrown->TargetRoleId(), 0);
    EXPECT_FALSE(anna.Ask(card));

    // Berta falls, anna stands to the end.
    Msg::C2SChickenHpChange life;
    // The client tells its own HP, and 0 of 900 means that she has fallen. Anna learns of it with
    // the state of the room.
    life.SetMaxHp(900);
    life.SetCurHp(0);
    ASSERT_TRUE(berta->Ask(life));
    EXPECT_TRUE(Await(anna, [&](const Room& room) { return In(room, *berta)->CurHp() == 0; }));
    // The lambda keeps Haste alive just until the end is heard. After it the test counts seconds
    // itself again.
    const auto end = [&] {
        const Haste haste;
        return anna.Hear<Msg::S2CChickenBattleEnd>();
    }();
    ASSERT_TRUE(end);
    const auto& result = *end->SettlementInfo();
    EXPECT_GE(result.Rank(), 1);
    EXPECT_EQ(result.RankInfos().size(), 4);
    // RankInfos are in the order of the places, which count from 1: for place 2 the team stands at
    // index 1. Anna has to be in it.
    const auto& own = result.RankInfos().at(result.Rank() - 1)->PlayerInfos();
    EXPECT_TRUE(std::ranges::count(own, anna.RoleId(), [](const auto& one) { return one->PlayerInfo()->RoleId(); }));
    // The blows of the robots decide the place, so every place is allowed, and the points must fit
    // it: 40 for the first, 20 for the second. Anna began with none, so the others leave her at 0.
    EXPECT_EQ(result.Point(), result.Rank() == 1 ? 40 : result.Rank() == 2 ? 20 : 0);

    // They are back in their room; who hasn't seen the result finds it later.
    Msg::C2SChickenQuitBattleEnd seen;
    seen.SetIsLook(false);
    const auto room = anna.Ask(seen);
    ASSERT_TRUE(room);
    EXPECT_EQ(room->RoomInfo()->PlayerInfos().size(), 2);
    // Anna has confirmed the result, so the server no longer keeps it for her. Berta has sent no
    // such request and still finds hers, with the same place because they were one team.
    EXPECT_FALSE(anna.Ask(Msg::C2SGetChickenInfo())->Settlement());
    EXPECT_EQ(berta->Ask(Msg::C2SGetChickenInfo())->Settlement()->Rank(), result.Rank());
    // The room still counts berta, but without a connection she can't agree. The second that
    // passes lets the server notice that she is gone.
    berta.reset();
    Pass(1);
    EXPECT_FALSE(anna.Ask(Msg::C2SChickenStartMatchBefore()));
    EXPECT_EQ(anna.Error(), Server::NotReady);

    // The next week brings something for the rank.
    Server::ClockAhead += 8 * static_cast<int64_t>(Server::ADay);
    anna.Ask(Msg::C2SGetChickenInfo());
    // Other mails may come first, so the loop reads on until the one with ConfigId 14. If none is
    // left, mail is null and the check fails.
    auto mail = anna.Hear<Msg::S2CNewMail>();
    while (mail && mail->Mail()->ConfigId() != 14) mail = anna.Hear<Msg::S2CNewMail>();
    EXPECT_TRUE(mail);
}

// A message in the chat opens the room to its readers, until the leader sends one of them away. An
// invented player, who has no client, is then invited into the place that has become free.
TEST_F(RoyaleServerTest, ARoomIsOpenToThoseWhoReadOfItInTheChat) {
    SecondPlayer anna("anna", m_server.GameAddress()), berta("berta", m_server.GameAddress());
    Msg::C2SEnterChickenMatch enter;
    enter.SetMatchType(1);
    ASSERT_TRUE(anna.Ask(enter));
    // True means that the server has answered; a refusal gives null and so false. The nested
    // messages have to be made before something can be set in them.
    const auto say = [](SecondPlayer& player, uint32_t channel, const std::string& text) {
        Msg::C2SSendChatMessage words;
        words.SetInfo(std::make_shared<Msg::ChatInfo>());
        words.Info()->SetChatType(channel);
        words.Info()->SetTextInfo(std::make_shared<Msg::ChatTextInfo>());
        words.Info()->TextInfo()->SetText(text);
        return player.Ask(words) != nullptr;
    };
    constexpr uint32_t room = 3, recruiting = 4;
    EXPECT_TRUE(say(anna, recruiting, ""));
    // Anna's message didn't say who she is. Berta reads the role ID from PlayerInfo, so the server
    // has to fill that in before it passes the message on.
    const auto read = berta.Hear<Msg::S2CSendChatMessage>();
    ASSERT_TRUE(read);
    Msg::C2SChickenAcceptInvite join;
    join.SetRoleId(read->Info()->TextInfo()->PlayerInfo()->RoleId());
    ASSERT_TRUE(berta.Ask(join));
    EXPECT_TRUE(say(berta, room, "Here I am"));
    EXPECT_EQ(anna.Hear<Msg::S2CSendChatMessage>()->Info()->TextInfo()->Text(), "Here I am");

    // Only the one who leads the room sends somebody away.
    Msg::C2SChickenKickPlayer kick;
    kick.SetTargetRoleId(anna.RoleId());
    EXPECT_FALSE(berta.Ask(kick));
    kick.SetTargetRoleId(berta.RoleId());
    ASSERT_TRUE(anna.Ask(kick));
    EXPECT_EQ(berta.Hear<Msg::S2CChickenKickPlayer>()->TargetRoleId(), berta.RoleId());
    EXPECT_FALSE(berta.Ask(join)) << "who was sent away needs an invitation";

    // Invented players like to come.
    Msg::C2SChickenInvite invite;
    invite.SetTargetRoleId(100'004);
    ASSERT_TRUE(anna.Ask(invite));
    anna.Hear<Msg::S2CChickenAcceptInvite>();  // berta's
    // News of one kind are heard in their order. Berta's joining was still waiting unread, so the
    // second one is that of the invented player.
    const auto joined = anna.Hear<Msg::S2CChickenAcceptInvite>();
    ASSERT_TRUE(joined);
    // Berta has left the room, so he stands at index 1, right behind anna.
    EXPECT_EQ(joined->RoomInfo()->PlayerInfos().at(1)->PlayerInfo()->RoleId(), 100'004);
    anna.Ask(Msg::C2SChickenStartMatchBefore());
    EXPECT_TRUE(anna.Hear<Msg::S2CChickenStartMatchOK>()) << "he agrees at once";
}

// Robots have no battle of their own: what is thrown at them changes the blows that are planned for them.
TEST(RoyaleRobots, AnEventActsInTheWaveForWhichItIsThrown) {
    Server::Accounts accounts{{}};
    Server::Society all(accounts);
    Server::Account& account = accounts.Add("anna");
    // There is no connection that could show it, so the test itself says that she is here. The
    // role is put in by hand for the same reason.
    account.IsHere = true;
    Server::Player& anna = all.Of(account);
    anna.State<Msg::S2CGetRole>().SetRoleInfo(std::make_shared<Msg::Role>());
    Server::RoyaleMatch::Begin(all, 1, {{anna.RoleId()}});
    // This points to the room that the match itself works on, so the changes made by Run and Throw
    // are seen here without fetching it again.
    const auto room = all.Common<Msg::KeptRoyale>().Matches().front()->Room();
    // Each step is two seconds, and Run looks at the clock after each. It stops in the second
    // wave, the first in which events are thrown.
    for (; room->Wave() < 2; Server::ClockAhead += 2) Server::RoyaleMatch::Run(all);
    // The loop leaves anna in self and the first player of another team in rival. As she plays
    // without friends, all others are robots.
    std::shared_ptr<Msg::ChickenPlayerInfo> self, rival;
    for (const auto& team : room->TeamInfos()) {
        const auto& players = team->PlayerInfos();
        const auto own = std::ranges::find(players, anna.RoleId(), Server::RoleOf);
        (own == players.end() ? rival : self) = own == players.end() ? players.front() : *own;
    }
    // The last entry of HpChange holds the HP at the end of the plan, so the difference is all
    // that the robot will lose by the blows still planned.
    const auto lost = [&] { return rival->CurHp() - rival->HpChange().back()->Hp(); };
    const int32_t planned = lost();
    constexpr uint32_t swarm = 1, harvest = 10;
    // Event 1 adds a quarter of the first plan, and event 10 takes a quarter of it away. Of 400
    // planned, the robot loses 500, then 400, then 300. The events add up: three quarters of 500
    // would be 375 and wrong.
    for (const auto& [event, quarters] : {std::pair(swarm, 5), {harvest, 4}, {harvest, 3}}) {
        // An event is thrown from those on offer and can't be thrown twice, so each round puts a
        // new offer in place.
        self->SelectEventIds() = {event};
        Server::RoyaleMatch::Of(anna).Throw(anna.RoleId(), event, Server::RoleOf(rival));
        // HP are whole numbers and the division rounds down, so a difference of 3 is allowed.
        EXPECT_NEAR(lost(), planned * quarters / 4, 3) << quarters;
    }
    Server::ClockAhead = 0;
}

// Whoever closes the game ends his server with it. Before the battle a match waits for those who come back soon.
// Otherwise it has never been.
TEST(RoyaleAbsence, AMatchThatHasNotBegunWaitsForItsPlayersButNotForDays) {
    using Step = Server::RoyaleMatch::Step;
    // Stands for having no match at all, so that a single comparison covers both outcomes.
    constexpr auto gone = static_cast<Step>(0);
    constexpr int64_t soon = 60, days = 2 * static_cast<int64_t>(Server::ADay);
    // Left is the step in which both stop playing, Away the seconds until anna returns, and Found
    // the step in which she finds the match. A clock that was set back by days ends the waiting as
    // well. With her mate still here, the match goes on to the battle without her.
    const struct {
        Step Left;
        int64_t Away;
        bool IsMateHere;
        Step Found;
    } cases[] = {
        {Step::Heroes, soon, false, Step::Heroes}, {Step::Loading, soon, false, Step::Loading},
        {Step::Heroes, soon, true, Step::Battle},  {Step::Heroes, days, false, gone},
        {Step::Loading, days, false, gone},        {Step::Heroes, -days, false, gone},
        {Step::Battle, days, false, gone},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(testing::Message() << int(one.Left) << ", " << one.Away << ", " << one.IsMateHere);
        Server::Accounts accounts{{}};
        Server::Society all(accounts);
        Server::Account &anna = accounts.Add("anna"), &berta = accounts.Add("berta");
        for (Server::Account* account : {&anna, &berta}) {
            all.Of(*account).State<Msg::S2CGetRole>().SetRoleInfo(std::make_shared<Msg::Role>());
            account->IsHere = true;
        }
        Server::Player& player = all.Of(anna);
        Server::RoyaleMatch::Begin(all, Limits::RankedRoyale, {{anna.Id, berta.Id}});
        // Goes second by second so that no step is jumped over. Of needs a match, and there is one
        // because Begin has just made it.
        for (; Server::RoyaleMatch::Of(player).Now() != one.Left; ++Server::ClockAhead) Server::RoyaleMatch::Run(all);

        anna.IsHere = false;
        berta.IsHere = one.IsMateHere;
        // The length of an absence is counted from SeenAt. It is set by hand, as no connection
        // closes here.
        anna.SeenAt = berta.SeenAt = Server::TimeStamp();
        // A mate who stays keeps the server running, so Run comes every second. If both are away
        // the server has ended too, and the time passes in one leap without a Run.
        if (one.IsMateHere)
            for (int64_t second = 0; second < one.Away; ++second, ++Server::ClockAhead) Server::RoyaleMatch::Run(all);
        else
            Server::ClockAhead += one.Away;
        // First the match sees the gap while anna is still away, then she is here and it runs
        // again. Both must leave a waiting match as it was.
        Server::RoyaleMatch::Run(all);
        anna.IsHere = true;
        Server::RoyaleMatch::Run(all);
        Server::ClockAhead += 13;  // of those who have fallen, the last look
        Server::RoyaleMatch::Run(all);
        // Of is asked just when Has says that there is a match. Who left before the battle has no
        // result, while a battle left for days has ended and kept one.
        EXPECT_EQ(Server::RoyaleMatch::Has(player) ? Server::RoyaleMatch::Of(player).Now() : gone, one.Found);
        EXPECT_EQ(Server::RoyaleResultOf(player) != nullptr, one.Left == Step::Battle) << "it counts once it has begun";
    }
    Server::ClockAhead = 0;
}

// A login tells one of two things: the match that goes on, in the login info, or the old result,
// as a message of its own. Both together would put the old result in front of the running match.
TEST(RoyaleAbsence, WhoComesBackToAMatchHearsNothingOfTheOneBefore) {
    Server::Accounts accounts{{}};
    Server::Society all(accounts);
    Server::Player& anna = all.Of(accounts.Add("anna"));
    anna.State<Msg::S2CGetRole>().SetRoleInfo(std::make_shared<Msg::Role>());
    anna.State<Msg::S2CGetChickenInfo>().SetSettlement(std::make_shared<Msg::ChickenSettlement>());
    for (const bool isInAMatch : {false, true}) {
        if (isInAMatch) Server::RoyaleMatch::Begin(all, 1, {{anna.RoleId()}});
        // Throws away what has gathered so far, such as the news of Begin, so that the check below
        // counts just what TellRoyale sends.
        anna.TakePushes();
        Msg::S2CLoginInfo login;
        Server::TellRoyale(anna, login);
        EXPECT_EQ(login.ChickenLoginInfo()->RoomInfo() != nullptr, isInAMatch);
        EXPECT_EQ(anna.TakePushes().empty(), isInAMatch);
    }
}

TEST(RoyaleRules, ThoseOfAMatchActThere) {
    Server::Accounts accounts{{}};
    Server::Society all(accounts);
    Server::Player& anna = all.Of(accounts.Add("anna"));
    anna.State<Msg::S2CGetRole>().SetRoleInfo(std::make_shared<Msg::Role>());
    // The buffs differ from match to match, so one match would prove little. Forty give many of
    // them a chance to appear.
    for (int match = 0; match < 40; ++match) Server::RoyaleMatch::Begin(all, 1, {{anna.RoleId()}});
    for (const auto& match : all.Common<Msg::KeptRoyale>().Matches())
        for (const uint32_t id : match->Room()->BuffId())
            EXPECT_TRUE(BossBuffConfig::Get(static_cast<int32_t>(id))->rank_limit.empty())
                << id << " limits only who comes against the boss of a challenge";
}

TEST(RoyaleRanks, PlacesInRankedMatchesDecideAboutTheRank) {
    Server::Accounts accounts{{}};
    Server::Society all(accounts);
    Server::Player& anna = all.Of(accounts.Add("anna"));
    anna.State<Msg::S2CGetRole>().SetRoleInfo(std::make_shared<Msg::Role>());
    // The rows build on each other, because anna keeps her points. A first place brings 40, a
    // fourth costs 20 but never leads below 0. The second rank comes with 120, still holds at 100
    // and is lost at 80. The first row is of type 1, where even a first place brings nothing.
    const struct {
        uint32_t Type, Place;
        int32_t Points;
        uint32_t Rank;
    } matches[] = {{1, 1, 0, 1},   {2, 4, 0, 1},   {2, 1, 40, 1}, {2, 1, 80, 1},
                   {2, 1, 120, 2}, {2, 4, 100, 2}, {2, 4, 80, 1}};
    for (const auto& match : matches) {
        const auto result = std::make_shared<Msg::ChickenSettlement>();
        result->SetMatchType(match.Type);
        result->SetRank(match.Place);
        // Takes type and place from the result, changes anna's points and writes the new points
        // and rank back into it.
        KeepRoyaleResult(anna, result);
        EXPECT_EQ(std::pair(result->Point(), result->CurDan()), std::pair(match.Points, match.Rank));
    }

    // What has been reached brings its reward, once.
    const auto take = [&](uint32_t rank) {
        Msg::C2SChickenTakeDanReward request;
        request.Dan() = {rank};
        try {
            // Calls the answer without a network, so a refusal arrives as an exception. It becomes
            // its number here, and 0 means that the request was carried out.
            Server::Answer::To(anna, request);
        } catch (const Server::Refusal& refusal) {
            return refusal.ErrorId;
        }
        return 0u;
    };
    // Anna is back in rank 1 by now, but the reward belongs to what she has once reached. Rank 3
    // she never had.
    EXPECT_EQ(take(2), 0);
    EXPECT_EQ(take(2), Server::TakenAlready);
    EXPECT_EQ(take(3), Server::LevelTooLow);
}
