/*
 * Plays matches of the battle royale against a real test server, alone and with a second player
 * who speaks the protocol directly. OpenRoyale leads from the log-in to the choice of a match, and
 * SharedTime keeps the server's clock in step with the game's while a test waits or fights. The
 * tests cut the line, stop the server, move its clock and start the game again, and then compare
 * what the screens, RoyaleMatch and the server know. A later Play in a test goes on with what the
 * earlier one left on the server.
 */
#include "game/Account/State/LoginState.h"
#include "game/Account/State/RoyaleMatch.h"
#include "game/Account/State/SocialState.h"
#include "game/Rules/Managers/PlayerMaker.h"
#include "game/Screens/Battle/BattleWindow.h"
#include "game/Tables/Config/RoyaleIds.h"
#include "game/Tables/Messages/C2SChickenAcceptInvite.h"
#include "game/Tables/Messages/C2SChickenBattleBoss.h"
#include "game/Tables/Messages/C2SChickenInvite.h"
#include "game/Tables/Messages/C2SChickenPrepare.h"
#include "game/Tables/Messages/C2SChickenQuitTeam.h"
#include "game/Tables/Messages/C2SChickenSelectEvent.h"
#include "game/Tables/Messages/C2SChickenStartMatchOK.h"
#include "game/Tables/Messages/C2SChickenState.h"
#include "game/Tables/Messages/C2SEnterChickenMatch.h"
#include "game/Tables/Messages/C2SSendChatMessage.h"
#include "game/Tables/Messages/ChatInfo.h"
#include "game/Tables/Messages/ChickBattleRoom.h"
#include "game/Tables/Messages/ChickenBoss.h"
#include "game/Tables/Messages/ChickenSettlement.h"
#include "game/Tables/Messages/S2CChickenAcceptInvite.h"
#include "game/Tables/Messages/S2CChickenBattleBoss.h"
#include "game/Tables/Messages/S2CChickenBattleEnd.h"
#include "game/Tables/Messages/S2CChickenInvite.h"
#include "game/Tables/Messages/S2CChickenPrepare.h"
#include "game/Tables/Messages/S2CChickenQuitTeam.h"
#include "game/Tables/Messages/S2CChickenSelectEvent.h"
#include "game/Tables/Messages/S2CChickenStartMatchBefore.h"
#include "game/Tables/Messages/S2CChickenStartMatchOK.h"
#include "game/Tables/Messages/S2CChickenState.h"
#include "game/Tables/Messages/S2CSendChatMessage.h"
#include "game/World/Damage/HealthComponents.h"
#include "server/Clock.h"
#include "tests/game/Screens/BattleSteps.h"
#include "tests/game/Tables/Config/ChangedParam.h"
#include "tests/SecondPlayer.h"

using namespace VK_UI;

namespace {

// The server's clock runs as fast as the game's.
class SharedTime {
public:
    // The two clocks are read when the object is made, so the shift begins at zero. It has to be
    // made when the shared time should start.
    explicit SharedTime(Playthrough& game) : m_game(game) {}

    template <class F>
    void Until(const std::string& what, F condition) {
        // The clock is moved before each check, because the server may have to reach its next step
        // for the condition to come true.
        m_game.Until(what, [&] {
            Follow();
            return condition();
        });
    }
    // Until the match has got so far, or has ended. Somebody plays the hero meanwhile, who doesn't fall.
    void Fight(uint32_t wave) {
        // Looking at the room is fine here, since the loop below asks for the end only while the
        // battle is on. If the match ends first, Fight returns without having reached the wave, so
        // callers that need it check it themselves.
        Fight([=] { return RoyaleMatch::Room->Wave() >= wave; });
    }
    void Fight(const std::function<bool()>& end) {
        Bot::Player bot(Bot::Manner::Good);
        // Counted in the game's time, which stops a match that hangs.
        const double patience = Engine::Time::Real() + 1000;
        while (RoyaleMatch::Now == RoyaleMatch::Step::Battle && !end()) {
            if (Engine::Time::Real() > patience) throw std::runtime_error("a match without an end");
            Follow();
            bot.Think();
            auto& world = Varnok::EntityWorldManager::World();
            if (!Varnok::PlayerMaker::msDead && world.Exists(Varnok::PlayerSelfDatabase::entity)) {
                auto& life = world.Get<Varnok::HealthComponent>(Varnok::PlayerSelfDatabase::entity);
                // Fills his life up in each frame. The greater value is kept, so a life above the
                // limit isn't cut.
                life.current = std::max(life.current, life.limit());
            }
            // The server works in the machine's time. When it has news, the game's doesn't run far ahead.
            const bool isNewsDue = RoyaleMatch::SecondsLeft() < 1;
            // In the last second of a step, a frame of 5 ms takes 5 ms of real time, so both run
            // equally fast. Otherwise a frame takes little more than half a millisecond of
            // waiting, and the match runs faster than real time.
            m_game.Frame(isNewsDue ? 0.005 : Bot::Game::FrameTime);
            std::this_thread::sleep_for(std::chrono::microseconds(isNewsDue ? 5000 : 500));
        }
    }

private:
    void Follow() const {
        const std::chrono::duration<double> passed = std::chrono::steady_clock::now() - m_begun;
        // If the game has gone 30 s ahead in 2 s of real time, the server's clock goes 28 s ahead.
        // This sets the value anew, so a shift that a test made by hand is lost at the next call.
        Server::ClockAhead = static_cast<int64_t>(Engine::Time::Real() - m_start - passed.count());
    }
    Playthrough& m_game;
    const double m_start = Engine::Time::Real();
    const std::chrono::steady_clock::time_point m_begun = std::chrono::steady_clock::now();
};

// From the log-in to the choice of a match.
void OpenRoyale(Playthrough& game) {
    game.Register();
    game.Command("city 5");
    game.ReadNews();
    game.Press("m_Wf");
    game.Press("m_VarnokGame");
    game.See("m_RankedMode");
    // The form can be open before the rank has come, so the text is waited for on its own.
    game.Until("the rank", [&] { return !game.Text("m_Scoretext").empty(); });
    game.Pass(1);
    game.Picture("royale-entry");
    // What follows is visited for its pictures, so a run that draws nothing leaves it out.
    if (!game.Draws()) return;
    game.Press("m_RankReward");
    game.Pass(1);
    game.Picture("royale-rewards");
    game.Press("m_weekbtn");
    game.Pass(1);
    game.Picture("royale-week");
    game.Press("m_closeRankReward");
    game.Press("m_DesBtn");
    game.Pass(1);
    game.Picture("royale-rules");
    game.Press("m_CloseAuctionDetail");
}

void SeeMembers(Playthrough& game, size_t count) {
    // The panel has one child for each member, so their number says how many the player sees.
    game.Until("who is in the room", [&] { return game.Node("m_Waitpanel")->ChildCount() == count; });
}

}  // namespace

TEST_F(PlaythroughTest, AMatchOfTheBattleRoyaleWithAFriend) {
    Play([](Playthrough& game) {
        // Three waves are enough here, and Fight(9) further down relies on there being fewer than
        // nine.
        const ChangedParam waves(ParamId::RoyaleWaves, "3"), steps(ParamId::RoyaleSteps, "30,20,120"),
            choice(ParamId::RoyaleEventSeconds, "30"),  // two players choose one after the other
            toughness(ParamId::RoyaleBosses, "70000");  // who outlive all that is tried on them
        OpenRoyale(game);
        // Optional, so that she can go away and log in again in the middle of the test.
        std::optional<SecondPlayer> berta(std::in_place, "berta");
        SharedTime time(game);

        // A friend comes into the player's room.
        game.Press("m_RankedMode");
        game.Press("m_OnlineTag");
        game.See("m_FriendScroll/RankedInviteUIItem(Clone)");
        game.Pass(1);
        game.Picture("royale-room-alone");
        // Looks for the button next to her name, and gives an empty reference if there is none. It
        // is searched anew each time, since the button comes and goes with the state of the room.
        const auto wayToInvite = [&] {
            for (const auto& name : game.Node("m_FriendScroll")->GetComponentsInChildren<Engine::Text>())
                if (name->GetText() == "berta")
                    return name->Object().Parent()->GetComponentInChildren<Engine::Button>();
            return Engine::Ref<Engine::Button>();
        };
        // She doesn't answer, then comes and leaves again, and comes to stay.
        for (const bool comes : {false, true, true}) {
            if (game.Node("m_Waitpanel")->ChildCount() == 2) {
                game.Pass(6);  // her invitation is over
                EXPECT_FALSE(wayToInvite()) << "there is no place";
                ASSERT_TRUE(berta->Ask(Msg::C2SChickenQuitTeam()));
            }
            // The button isn't there right after an invitation, so the next round has to wait for
            // it.
            game.Until("a way to invite her", [&] { return bool(wayToInvite()); });
            wayToInvite()->Invoke();
            const auto invitation = game.Hear<Msg::S2CChickenInvite>(*berta);
            ASSERT_TRUE(invitation);
            if (!comes) continue;
            Msg::C2SChickenAcceptInvite accept;
            accept.SetRoleId(invitation->SourceRoleId());
            ASSERT_TRUE(berta->Ask(accept));
            SeeMembers(game, 2);
        }
        Msg::C2SSendChatMessage words;
        words.SetInfo(std::make_shared<Msg::ChatInfo>());
        words.Info()->SetChatType(static_cast<uint32_t>(ChatUIFormState::ChatType::ETeam));
        words.Info()->SetTextInfo(std::make_shared<Msg::ChatTextInfo>());
        // Sends what words holds at the moment, so it has to be filled before the call. The ASSERT
        // leaves just this lambda, not the test.
        const auto says = [&](const std::string& what) {
            ASSERT_TRUE(berta->Ask(words));
            game.Until(what, [&] {
                const auto texts = game.Node("m_Waitpanel")->GetComponentsInChildren<Engine::Text>();
                return std::ranges::any_of(texts, [&](const auto& text) { return text->GetText() == what; });
            });
        };
        words.Info()->TextInfo()->SetExpression(1);
        says("(^_^)");
        words.Info()->TextInfo()->SetExpression(0);
        words.Info()->TextInfo()->SetText("Shall we?");
        says("Shall we?");
        game.Pass(1);
        game.Picture("royale-room");

        // At first she looks at something else. Then both agree, and the match fills up.
        for (const uint32_t isAway : {1, 0}) {
            game.Press("m_Start");
            const auto question = game.Hear<Msg::S2CChickenStartMatchBefore>(*berta);
            ASSERT_TRUE(question);
            Msg::C2SChickenStartMatchOK answer;
            answer.SetSourceRoleId(question->SourceRoleId());
            answer.SetTargetRoleId(question->TargetRoleId());
            answer.SetErrorId(isAway);
            berta->Ask(answer);
            if (isAway) game.SeeTip("Error_1013");
        }
        game.See("m_CancelGame");
        game.Pass(1);
        game.Picture("royale-search");
        time.Until("opponents", [] { return RoyaleMatch::Now == RoyaleMatch::Step::Heroes; });
        game.See("m_AllHeroContent/HeroIconUIitem(Clone)");
        game.Pass(3);
        game.Picture("royale-heroes");
        game.Press("VarnokMatchUIForm(Clone)/m_MatchMode");
        // The player has confirmed his hero by the button; she does it by a request, so that the
        // match needn't wait for her.
        ASSERT_TRUE(berta->Ask(Msg::C2SChickenPrepare()));
        time.Until("the loading", [] { return RoyaleMatch::Now == RoyaleMatch::Step::Loading; });
        // The eighth head stands for a full match, with computer players in the places that nobody
        // took.
        game.See("m_player8/RankedHeadUIItem(Clone)");
        game.Pass(1.5);
        game.Picture("royale-loading");

        // The battle, with an event from each side.
        time.Until("the battle",
                   [&] { return game.Has("VarnokBattleUIform(Clone)") && !game.IsActive("LoadingWindow"); });
        // The server is away for a moment. Both come back, and the match goes on.
        berta.reset();
        game.StopServer();
        game.Pass(1);
        game.StartServer();
        berta.emplace("berta");
        time.Fight(2);
        // Fight also returns when the match ends, so the wave is checked before the test counts on
        // it.
        ASSERT_EQ(RoyaleMatch::Room->Wave(), 2);
        game.See("VarnokChooseCardUIForm(Clone)");
        std::shared_ptr<Msg::S2CChickenState> news;
        // Older news may still wait for her. The loop passes over them and ends with null if none
        // of wave 2 comes, which the ASSERT then shows.
        do news = berta->Hear<Msg::S2CChickenState>();
        while (news && news->BattleRoomInfo()->Wave() < 2);
        ASSERT_TRUE(news);
        Msg::C2SChickenSelectEvent event;
        for (const auto& team : news->BattleRoomInfo()->TeamInfos())
            for (const auto& player : team->PlayerInfos())
                if (player->PlayerInfo()->RoleId() == berta->RoleId())
                    event.SetEventId(player->SelectEventIds().front());
        event.SetTargetRoleId(0);
        ASSERT_TRUE(berta->Ask(event));
        game.Press("VarnokChooseCardUIForm(Clone)/m_CardSelet/m_Db");  // a new level's cards may wait behind these
        game.Press("m_Confirm");
        game.See("m_Thrown");
        std::shared_ptr<Msg::S2CChickenSelectEvent> thrown;
        // Her own throw is told to her as well, so she listens until the player's comes.
        do thrown = berta->Hear<Msg::S2CChickenSelectEvent>();
        while (thrown && thrown->RoleId() != OwnRole());
        ASSERT_TRUE(thrown);

        // The boss has one life for both: what berta takes is gone here, too, and the other way round.
        static const Engine::Query bosses = Engine::All<VK_Base::FinalBossComponent, Varnok::HealthComponent>();
        // Gives -1 while there is no boss; the first wait below asks for a life above 0 for that
        // reason.
        const auto life = [] {
            auto& world = Varnok::EntityWorldManager::World();
            return world.IsEmpty(bosses) ? -1
                                         : world.Get<Varnok::HealthComponent>(world.Entities(bosses).front()).current;
        };
        const auto most = static_cast<int32_t>(RoyaleMatch::OwnTeamFirst().front().Boss()->BossMaxHp());
        // Waits until the hero has hurt the boss himself, so that both players have a part in what
        // is compared below.
        time.Fight([&] { return life() > 0 && life() < most; });
        Msg::C2SChickenBattleBoss hit;
        hit.SetHP(static_cast<uint32_t>(most / 4));
        ASSERT_TRUE(berta->Ask(hit));
        time.Fight([&] { return life() <= most - most / 4; });
        // His life and that of the boss, as the server has them.
        const auto known = [&] {
            const auto now = berta->Ask(Msg::C2SChickenState());
            if (!now) throw std::runtime_error("the match is over");
            for (const auto& team : now->BattleRoomInfo()->TeamInfos())
                for (const auto& player : team->PlayerInfos())
                    if (player->PlayerInfo()->RoleId() == OwnRole())
                        return std::pair(player->CurHp(), static_cast<int32_t>(team->BossHpInfos().back()->BossHp()));
            throw std::runtime_error("the server has lost him");
        };
        // Her quarter is gone already, so whatever is missing beyond it must come from the player.
        game.Until("his own hits", [&] { return known().second < most - most / 4; });
        std::shared_ptr<Msg::S2CChickenBattleBoss> own;
        do own = berta->Hear<Msg::S2CChickenBattleBoss>();
        while (own && own->RoleId() != OwnRole());
        ASSERT_TRUE(own);

        // A report may fall into the moment between his fall and his return.
        StayAtThisLevel();
        SpareTheHero();
        BattleChoice::CloseAll();
        auto& world = Varnok::EntityWorldManager::World();
        int32_t& ownLife = world.Get<Varnok::HealthComponent>(Varnok::PlayerSelfDatabase::entity).current;
        // He has no life just while the report is triggered, and gets it back before another frame
        // runs. So the report sees a fallen hero, but the game doesn't.
        const int32_t standing = std::exchange(ownLife, 0);
        AI::TriggerBus::PostTrigger(RoyaleToldAgain, 0, true);
        ownLife = standing;
        game.Pass(3);
        EXPECT_GT(known().first, 0) << "he has fallen for good";

        // What he does without a line is told later, once: how he has hurt the boss, and that he falls. What berta does
        // meanwhile isn't lost on him.
        const int32_t before = known().second;
        game.BreakLine();
        Check(!world.IsEmpty(bosses), "the boss is dead already");
        // Puts a loss of a tenth into the boss's buffer, as a hit would, so the way from the hit
        // to the report is tested as well.
        const auto hitTheBoss = [&] {
            Varnok::EntityCommonManager::AddBufferElement(world.Entities(bosses).front(),
                                                          VK_Battle::HPReductionBuffer{.value = most / 10});
        };
        hitTheBoss();
        game.Pass(5);
        // The line is cut, so the server can't know of the hit yet.
        EXPECT_EQ(known().second, before);
        hit.SetHP(static_cast<uint32_t>(most / 10));
        ASSERT_TRUE(berta->Ask(hit));
        game.MendLine();
        // Two tenths must be gone: his, which is reported late, and hers from meanwhile. A loss of
        // one of them would leave the server above this value.
        game.Until("the report", [&] { return known().second <= before - most / 5; });
        // The hero may go on fighting, so the two numbers needn't be equal; a fiftieth of the
        // whole life is allowed between them.
        game.Until("the same boss for both", [&] { return std::abs(known().second - life()) <= most / 50; });
        game.BreakLine();

        // The hero falls after a last hit, and the others go on.
        const int32_t beforeTheFall = known().second;
        hitTheBoss();
        game.Pass(1);
        game.Until("the fall of the hero", [&] {
            // Asked in each round, because a single blow may not be enough to bring up the button.
            if (!Varnok::PlayerMaker::msDead) Kill(Varnok::PlayerSelfDatabase::entity);  // a card may bring him back
            return game.Has("m_ExitButton") && game.IsActive("m_ExitButton");
        });
        // With the line cut, the server must still take him for alive; the news of his fall come
        // after it is mended.
        EXPECT_GT(known().first, 0);
        game.MendLine();
        game.Until("the news of it", [&] { return known().first == 0; });
        // The last hit may take more than the boss has left, so the expected life doesn't go below
        // 0.
        game.Until("his last hit", [&] { return known().second <= std::max(beforeTheFall - most / 10, 0); });
        game.Pass(1);
        game.Picture("royale-out");
        // There is no ninth wave, so this runs until the match is over.
        time.Fight(9);
        EXPECT_EQ(RoyaleMatch::Now, RoyaleMatch::Step::Over);
        ASSERT_TRUE(RoyaleMatch::Settlement);
        // They are of one team, so both must be told the same rank.
        EXPECT_EQ(berta->Hear<Msg::S2CChickenBattleEnd>()->SettlementInfo()->Rank(), RoyaleMatch::Settlement->Rank());
        // The battle is over when this is sent, so the card can't be used any more. It still needs
        // an answer, because an open request would hold up those behind it.
        const auto late = Ask(event);
        game.Until("an answer to a card that comes too late", [&] { return late.IsDone(); });
        EXPECT_TRUE(late.Result()) << "it has held up all requests";

        // And back to the room.
        game.See("m_InfoMask");
        game.Pass(3);
        game.Picture("royale-result");
        game.Press("m_InfoMask");
        game.See("VarnokTeamUIForm(Clone)");
        SeeMembers(game, 2);
        // With her gone, his start has to fail with the same tip as when she was away.
        berta.reset();
        game.Pass(2);
        game.Press("m_Start");
        game.SeeTip("Error_1013");

        // Whoever has left the match finds a room of his own.
        VKUIManager::GetByName("VarnokTeamUIForm")->Close();
        VKUIManager::Open("VarnokGameUIForm", UIScene::OutSide);
        game.Press("m_RankedMode");
        game.See("VarnokTeamUIForm(Clone)");
        SeeMembers(game, 1);
    });
}

TEST_F(PlaythroughTest, WhoComesBackFindsTheRoomAsItIs) {
    Play([](Playthrough& game) {
        OpenRoyale(game);
        SecondPlayer berta("berta");
        game.Press("m_MatchMode");
        game.See("m_Start");

        // A friend comes while the line is down, and another time she goes.
        Msg::C2SChickenInvite invite;
        invite.SetTargetRoleId(berta.RoleId());
        const auto invited = Ask(invite);
        game.Until("an invitation", [&] { return invited.IsDone(); });
        Msg::C2SChickenAcceptInvite accept;
        accept.SetRoleId(OwnRole());
        game.BreakLine();
        // The news of her coming can't reach him while the line is cut, so he has to learn of it
        // when he is back.
        ASSERT_TRUE(berta.Ask(accept)) << berta.Error();
        game.Pass(1);
        game.MendLine();
        SeeMembers(game, 2);
        game.BreakLine();
        ASSERT_TRUE(berta.Ask(Msg::C2SChickenQuitTeam()));
        game.Pass(1);
        game.MendLine();
        SeeMembers(game, 1);

        // Nobody waits for ever, and his screens don't show a room that is no more. What he was writing there isn't for
        // everybody.
        const auto isListed = [] {
            return std::ranges::count(ChatUIFormState::Conversations(), ChatUIFormState::ChatType::ETeam,
                                      &ChatUIFormState::ChatListData::mType)
                   == 1;
        };
        game.Press("VarnokTeamUIForm(Clone)/m_ChatOpen");
        game.Press("ChatListUIItem(Clone)/m_listBtn");
        // The world's talk is chosen while the room still exists, so the room's talk must stay in
        // the list.
        EXPECT_EQ(ChatUIFormState::mCurrent.mType, ChatUIFormState::ChatType::EWorld);
        EXPECT_TRUE(isListed());
        game.Press("m_shutDetail");
        game.Press("VarnokTeamUIForm(Clone)/m_ChatOpen");
        game.Write("m_InputField", "Are you there?");
        game.BreakLine();
        game.Pass(1);
        // Five minutes pass for the server while he is away, and the room ends. No SharedTime is
        // used here, so nothing sets the clock back.
        Server::ClockAhead += 300;
        game.Pass(5);
        game.MendLine();
        game.Until("the end of the room", [] { return !VKUIManager::GetByName("VarnokTeamUIForm"); });
        game.Until("the way out of its talk",
                   [] { return ChatUIFormState::mCurrent.mType == ChatUIFormState::ChatType::EWorld; });
        EXPECT_FALSE(isListed());
        // The words were meant for the room; left in the field, they would now go to the world.
        EXPECT_EQ(game.Node("m_InputField")->GetComponent<Engine::TextInput>()->GetText(), "");

        // He is in hers when his game ends.
        Msg::C2SEnterChickenMatch enter;
        enter.SetMatchType(1);
        ASSERT_TRUE(berta.Ask(enter));
        invite.SetTargetRoleId(OwnRole());
        ASSERT_TRUE(berta.Ask(invite)) << berta.Error();
        accept.SetRoleId(berta.RoleId());
        const auto joined = Ask(accept);
        game.Until("her room", [&] { return joined.IsDone(); });
        // Her news prove that the server has him in the room before the game ends.
        ASSERT_TRUE(berta.Hear<Msg::S2CChickenAcceptInvite>());
    });
    // So he comes back there, and leaves it when he logs out.
    Play([](Playthrough& game) {
        SecondPlayer berta("berta");
        game.Press("m_StartButton");
        game.See("VarnokTeamUIForm(Clone)");
        SeeMembers(game, 2);
        // The log-out is reached from another screen, so he doesn't leave the room by its own
        // buttons.
        VKUIManager::CloseAllUI();
        VKUIManager::Open("UserUIForm", UIScene::OutSide);
        game.Press("m_logout");
        // She is told that he has left, which shows that the server has taken him out.
        EXPECT_TRUE(berta.Hear<Msg::S2CChickenQuitTeam>());
    });
}

TEST_F(PlaythroughTest, APlayerAloneFindsCompanyInTheBattleRoyale) {
    Play([](Playthrough& game) {
        const ChangedParam steps(ParamId::RoyaleSteps, "30,20,30");
        OpenRoyale(game);
        for (const auto& [way, screen, close] : {std::tuple("m_RankBtn", "RankUIForm(Clone)", "m_return"),
                                                 {"m_TaskBtn", "TaskUIForm(Clone)", "m_return"},
                                                 {"m_ShopBtn", "ShopUIForm(Clone)", "m_return"}}) {
            game.Press(way);
            game.See(screen);
            game.Pass(2);
            // Takes the first four letters of the screen's name, so the pictures are called
            // royale-Rank, royale-Task and royale-Shop.
            game.Picture("royale-" + std::string(screen, 4));
            game.Press(std::string(screen) + "/" + close);
            game.Until("the way back", [&, screen = screen] { return !game.Has(screen); });
        }
        SharedTime time(game);
        game.Press("m_MatchMode");
        game.Press("m_Start");
        // The match is found while the line is down.
        game.BreakLine();
        // Nothing but time is waited for: 10 s of the game, with the server's clock following, so
        // that it can find the match while he hears nothing.
        time.Until("the match", [end = Engine::Time::Real() + 10] { return Engine::Time::Real() > end; });
        // The news were sent while the line was cut, so he can't know of the match before he is
        // back.
        EXPECT_EQ(RoyaleMatch::Now, RoyaleMatch::Step::None);
        game.MendLine();
        time.Until("opponents", [] { return RoyaleMatch::Now == RoyaleMatch::Step::Heroes; });
        game.Press("VarnokMatchUIForm(Clone)/m_MatchMode");
        time.Until("the battle",
                   [&] { return game.Has("VarnokBattleUIform(Clone)") && !game.IsActive("LoadingWindow"); });
        // No match has that many waves, so this is the fight to the end.
        time.Fight(99);
        ASSERT_TRUE(RoyaleMatch::Settlement);
        EXPECT_EQ(RoyaleMatch::Settlement->RankInfos().size(), 4);
        game.Press("m_InfoMask");
        game.See("VarnokTeamUIForm(Clone)");
        game.See("m_Start");
        EXPECT_FALSE(game.IsActive("m_showlanding"));
    });
}

TEST_F(PlaythroughTest, WhoComesBackBeforeTheBattleGoesOnThere) {
    Play([](Playthrough& game) {
        OpenRoyale(game);
        // His line is lost for so long that nothing is left of the match.
        game.Press("m_MatchMode");
        game.Press("m_Start");
        // Makes the search end at once, instead of waiting for it.
        Server::ClockAhead += 10;
        game.See("VarnokMatchUIForm(Clone)");
        game.BreakLine();
        game.Pass(1);
        // While he is away, the server's time runs far enough for the whole match to end.
        Server::ClockAhead += 300;
        game.Pass(5);
        game.MendLine();
        game.Until("the way out", [&] { return !game.Has("VarnokMatchUIForm(Clone)"); });
        // The shift made by hand is taken back before SharedTime begins its own count at zero.
        Server::ClockAhead = 0;

        // He closes the game while heroes are picked, and while the battle loads.
        SharedTime time(game);
        game.Press("m_MatchMode");
        game.Press("m_Start");
        time.Until("opponents", [] { return RoyaleMatch::Now == RoyaleMatch::Step::Heroes; });
        // The playthrough ends while the heroes are picked, and the next one has to find the match
        // at that point.
        game.Pass(1);
    });
    Play([](Playthrough& game) {
        game.Press("m_StartButton");
        SharedTime time(game);
        time.Until("the match", [&] { return game.Has("VarnokMatchUIForm(Clone)"); });
        game.Press("VarnokMatchUIForm(Clone)/m_MatchMode");
        // Ends as soon as the loading has begun, so that the last start finds the match there.
        time.Until("the loading", [] { return RoyaleMatch::Now == RoyaleMatch::Step::Loading; });
    });
    Play([](Playthrough& game) {
        game.Press("m_StartButton");
        SharedTime time(game);
        time.Until("the loading", [&] { return game.Has("VarnokVSUIForm(Clone)"); });
        time.Until("the battle",
                   [&] { return game.Has("VarnokBattleUIform(Clone)") && !game.IsActive("LoadingWindow"); });
    });
}
