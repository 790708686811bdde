/*
 * Checks the battle of the royale mode in three ways: the card form alone, a whole playthrough,
 * and what the configured events do to a wave. ThrowTest runs the form against a loopback server
 * that notes the requests and may answer them. The playthrough gets hand-made news from RoyaleNews
 * instead, and looks at the world and the screens between them. The last test lets a child process
 * fight wave after wave and compares the text that it prints. Steps build on each other, since the
 * match and the effects are shared state.
 */
#include <mutex>

#include "engine/Net/LoopbackServer.h"
#include "game/Account/State/RoyaleMatch.h"
#include "game/Basics/Net/NetConnectorManager.h"
#include "game/Rules/Managers/BattleTimerManger.h"
#include "game/Rules/Managers/SoldierManager.h"
#include "game/Screens/Battle/BattleWindow.h"
#include "game/Screens/BattleRoyale/Battle/ThrownEvents.h"
#include "game/Screens/BattleRoyale/Battle/VarnokChooseCardUIForm.h"
#include "game/Tables/Config/Battle/LuckConfig.h"
#include "game/Tables/Config/Battle/WaveConfig.h"
#include "game/Tables/Messages/C2SChickenSelectEvent.h"
#include "game/Tables/Messages/ChickenSettlement.h"
#include "game/Tables/Messages/Equipment.h"
#include "game/Tables/Messages/S2CChickenBattleBoss.h"
#include "game/Tables/Messages/S2CChickenBattleEnd.h"
#include "game/Tables/Messages/S2CChickenInvite.h"
#include "game/Tables/Messages/S2CChickenQuitTeam.h"
#include "game/Tables/Messages/S2CChickenSelectEvent.h"
#include "game/Tables/Messages/S2CChickenState.h"
#include "game/Tables/Skills/LifeModifiers.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Entities/Identity.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Scenes/GameManager.h"
#include "server/Frame.h"
#include "tests/game/Screens/BattleSteps.h"
#include "tests/game/Screens/FormFixture.h"
#include "tests/game/Screens/RoyaleNews.h"

using namespace Varnok;
using Manager = EntityCommonManager;
using VK_Base::InGamingData;

namespace {

// --- The card that a player throws

// With a server that notes what is thrown, and answers if it is told to.
class ThrowTest : public FormTest {
protected:
    // The role number must be the one that Received puts into its reply, 500'000, so that the
    // answer names the player himself as the one who threw. The constructor waits for the line,
    // because a test may send at once.
    ThrowTest() {
        auto& role = VK_Base::Data::AccountInfo::GetInstance().accountRoleInfo;
        role.emplace();
        role->onlyId = 500'000;
        NetConnectorManager::RegisterConnectorElement("Game", NetConnectType::WebSocketBytes, {0, 5000});
        NetConnectorManager::Connect("Game", {"127.0.0.1:" + std::to_string(m_server.Port()), false});
        WaitFor([] { return NetConnectorManager::IsConnected("Game"); });
    }
    // This runs before the members are destroyed, so the connector shuts down while m_server still
    // exists.
    ~ThrowTest() override {
        VK_UI::RoyaleMatch::Forget();
        NetworkBytesMessageManager::GiveUp();
        NetConnectorManager::Exit();
    }

    // Gives up after 2000 rounds, which are at least 4 s of real time for the server and 2000 *
    // 0.016 = 32 s for the game. The last check is an expectation, so a failure is noted and the
    // test goes on. It asks the condition once more after it has held, so the condition must not
    // change anything.
    void WaitFor(const std::function<bool()>& condition) {
        for (int i = 0; i < 2000 && !condition(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
            Pass(0.016);
        }
        EXPECT_TRUE(condition());
    }
    // Gives a copy, so that the caller can use the list without the lock while Received adds to
    // it.
    std::vector<uint64_t> Targets() {
        std::lock_guard guard(m_lock);
        return m_targets;
    }

    std::atomic<bool> Answers = false;

private:
    void Received(int peer, const std::string& bytes) {
        const auto frame = Server::Frame::Parse(bytes);
        // 334 is the request with a chosen event. Other frames on the same line must not count as
        // throws.
        if (!frame || frame->Id != 334) return;
        Msg::C2SChickenSelectEvent request;
        request.MergeFrom(frame->Payload);
        std::lock_guard guard(m_lock);
        // Noted before it is decided whether to answer, so that a case without an answer sees the
        // throw as well.
        m_targets.push_back(request.TargetRoleId());
        if (!Answers) return;
        Msg::S2CChickenSelectEvent reply;
        reply.SetRoleId(500'000);
        reply.SetTargetRoleId(request.TargetRoleId());
        reply.SetEventId(request.EventId());
        m_server.SendBytes(peer, Server::ReplyFrame(335, 0, &reply));
    }

    // Guards m_targets, which the server's callback fills while the test reads it through Targets.
    std::mutex m_lock;
    std::vector<uint64_t> m_targets;
    // Declared last, so the server starts after the lock and the list that its callback uses, and
    // is gone before them.
    Engine::LoopbackServer m_server{{.Received = [this](int peer, std::string bytes, bool) { Received(peer, bytes); }}};
};

}  // namespace

TEST_F(ThrowTest, ACardIsThrownOnceHoweverTheChoiceEnds) {
    // Cut to 32 bits it would become 9'000'000'001 - 2 * 4'294'967'296 = 410'065'409, and the
    // comparison with Thrown would fail.
    constexpr uint64_t far = 9'000'000'001;  // a role beyond 32 bits
    // Thrown lists the targets that the server must get from this case alone. A card that is
    // picked but not confirmed is thrown all the same when the form closes.
    const struct {
        const char* Name;
        bool Picks, Confirms, Answers;
        std::vector<uint64_t> Thrown;
    } cases[] = {
        {"takes no card", false, false, false, {}},
        {"doesn't confirm", true, false, false, {far}},
        {"the time ends before the answer", true, true, false, {far}},
        {"is answered", true, true, true, {far}},
    };
    // The server's list grows over the cases. At their beginnings this is 0, 0, 1 and 2, so the
    // last case compares just the third entry.
    size_t before = 0;
    for (const auto& test : cases) {
        SCOPED_TRACE(test.Name);
        VK_UI::RoyaleMatch::Forget();
        VK_UI::RoyaleMatch::Room = RoyaleNews::Room(2);
        // RoyaleNews puts a rival in this place. He gets the long number before the form opens and
        // reads the room.
        VK_UI::RoyaleMatch::Room->TeamInfos()[0]->PlayerInfos()[0]->PlayerInfo()->SetRoleId(far);
        Answers = test.Answers;
        Open<VK_UI::VarnokChooseCardUIForm>(UIScene::Battle);
        if (test.Picks) {
            EXPECT_TRUE(Player.Click("m_CardSelet/m_Db"));
            Pass(1);
            const auto rival = Player.Node("m_SelectHead")->Children()[2];  // the first of the others
            // Clicks where the rival's head stands: the centre of its rectangle, brought from its
            // own coordinates into those of the world.
            Player.Click(Engine::Vector2(rival->ToWorld({Engine::Rectangle::Of(*rival)->Area().Centre(), 0})));
            Pass(1);
        }
        if (test.Confirms) {
            EXPECT_TRUE(Player.Click("m_Confirm"));
            // The request has to be with the server before the form is closed below, or the third
            // case would be the same as the second.
            WaitFor([&] { return Targets().size() > before; });
        }
        if (test.Answers) WaitFor([&] { return Player.IsActive("m_Thrown"); });
        VKUIManager::CloseUI<VK_UI::VarnokChooseCardUIForm>();
        WaitFor([&] { return Targets().size() >= before + test.Thrown.size(); });
        // The wait above ends as soon as enough throws have come. This gives a second one the time
        // to arrive, which the exact comparison would then show.
        Pass(1);
        const auto all = Targets();
        EXPECT_EQ(std::vector(all.begin() + static_cast<std::ptrdiff_t>(before), all.end()), test.Thrown);
        before = all.size();
        // The second and third cases leave a request that the server doesn't answer, and it must
        // not reach into the next case.
        NetworkBytesMessageManager::GiveUp();
    }
}

// --- The battle, told by pushes that come late, twice and in the wrong order

TEST_F(PlaythroughTest, ARoyaleBattleGoesOnWhateverTheNewsAreLike) {
    Play([](Playthrough& game) {
        game.Register();
        game.See("m_Zx");
        // The wave has 600 s left, so that it is the news below that move the match on, and not
        // the clock.
        const auto begin = [](uint32_t wave) {
            Msg::S2CChickenState news;
            news.SetBattleRoomInfo(RoyaleNews::Room(wave, 600));
            RoyaleNews::Tell(news);
        };
        const auto hit = [](uint32_t wave, uint32_t life) {
            Msg::S2CChickenBattleBoss news;
            news.SetRoleId(RoyaleNews::Mate);
            news.SetWave(wave);
            news.SetHP(life);
            RoyaleNews::Tell(news);
        };
        // Throws, because the later steps build on the earlier ones; an EXPECT would let them go
        // on after a failure.
        const auto expect = [](const char* what, bool holds) {
            if (!holds) throw std::runtime_error(what);
        };
        begin(1);
        begin(1);
        BattleBegins(game);
        game.Press(PlainLuck(game));
        StayAtThisLevel();
        SpareTheHero();

        // An event makes monsters grow, once.
        Msg::S2CChickenSelectEvent thrown;
        thrown.SetRoleId(RoyaleNews::Rival);
        thrown.SetTargetRoleId(VK_UI::OwnRole());
        thrown.SetEventId(2);
        RoyaleNews::Tell(thrown);
        RoyaleNews::Tell(thrown);
        // The event and the target stay as they were, so a refused throw that worked would show in
        // the same rate.
        thrown.SetRoleId(RoyaleNews::Mate);
        thrown.SetErrorId(1011);  // refused, so nobody has thrown anything
        RoyaleNews::Tell(thrown);
        game.Until("the event", [] { return InGamingData::msBodyScaleRate > 0; });
        // The wait above ends as soon as the rate rises. A second effect gets this time to show
        // before the rate is compared with 30.
        game.Pass(2);
        game.Picture("royale-battle");
        expect("an event that came twice works twice", InGamingData::msBodyScaleRate == 30);

        // The team's boss has the life that the server says, and loses what the mate takes in this wave.
        static const Engine::Query bosses = Engine::All<VK_Base::FinalBossComponent, HealthComponent>();
        // Gives -1 while there is no boss, so the first wait below also asks for a life above 0.
        const auto life = [] {
            auto& world = EntityWorldManager::World();
            return world.IsEmpty(bosses) ? -1 : world.Get<HealthComponent>(world.Entities(bosses).front()).current;
        };
        // The boss of the player's team is made at index 3 in RoyaleNews::Room: 200'000 - 3 *
        // 15'000 = 155'000.
        constexpr int32_t most = RoyaleNews::BossLife - 45'000;
        game.Until("the boss", [&] { return life() > 0 && life() <= most; });
        // The hit for wave 2 comes while wave 1 is on. With the right hit alone, 55'000 or less
        // are left; with both it would be 5'000 or less. The gap leaves room for what the hero
        // takes meanwhile.
        hit(2, 50'000);
        hit(1, 100'000);
        game.Until("the mate's hit", [&] { return life() <= most - 100'000; });
        expect("a hit of another wave counts", life() > most - 150'000);
        game.Pass(1);
        game.Picture("royale-boss");

        // The older news come last and must not take the battle back; the text 2/8 shows that
        // further down.
        begin(2);
        begin(1);
        const std::string card = "VarnokChooseCardUIForm(Clone)/m_CardSelet/m_Db";  // those of a new level may wait
        game.See(card);
        game.Pass(1);
        game.Picture("royale-cards");
        expect("the battle runs on while cards are chosen", GameManager::TimeScalePause());
        expect("the boss has left, but not his bar", !game.IsActive("StageAreaUIGroup/m_BOSS"));
        game.Press(card);
        game.Pass(1);
        game.Picture("royale-targets");
        // Nobody presses m_Confirm here, so the choice has to end by itself, and the pause with
        // it.
        game.Until("the second wave", [&] { return !game.Has("m_ChoosePanel") && !GameManager::TimeScalePause(); });
        expect("it isn't the second wave", game.Text("m_wave_tips") == "2/8");
        // Event 2 was thrown in the first wave and lasts for two, so the monsters are still bigger
        // in the second.
        expect("the event is over too early", InGamingData::msBodyScaleRate == 30);

        // He falls while he reads about a skill, and the match ends while he thinks of leaving it.
        VK_UI::BattleChoice::CloseAll();  // cards of a level that he gained before
        game.Press("m_Setting");
        game.Press("LevelUpSkillIconUIItem(Clone)/m_SkillIcon");
        game.See("SkillDesUIForm(Clone)");
        Kill(PlayerSelfDatabase::entity);
        game.See("m_ExitButton");
        game.Pass(1);
        game.Picture("royale-board");
        expect("something hides behind the board",
               !game.Has("BattleStopUIform(Clone)") && !game.Has("SkillDesUIForm(Clone)"));
        // The match goes on without him, and the board has to follow it after his fall.
        begin(3);
        game.SeeText("m_Round", "3/8");
        game.Press("m_ExitButton");
        // The question stays open on purpose, so that the end of the match arrives while it is
        // there.
        game.See("m_RButton");

        Msg::S2CChickenBattleEnd end;
        end.SetSettlementInfo(std::make_shared<Msg::ChickenSettlement>());
        auto& result = *end.SettlementInfo();
        result.SetRank(1);
        result.SetOldDan(1);
        result.SetCurDan(2);
        result.SetBeforePoint(90);
        result.SetPoint(130);
        result.SetMatchType(2);
        result.RankInfos() = RoyaleNews::Room(3)->TeamInfos();
        for (const uint32_t id : {30001, 30004}) {
            const auto& won = result.Equips().emplace_back(std::make_shared<Msg::Equipment>());
            won->SetId(id);
            won->SetLevel(1);
        }
        RoyaleNews::Tell(end);
        RoyaleNews::Tell(end);
        // The new 130 points first stand against 100, and against 200 once the rise from 1 to 2 is
        // shown. The first text has to be caught before it changes, so the order of these two
        // checks counts.
        game.SeeText("m_ScoretextBig", "130/100");
        game.Pass(0.5);
        game.Picture("royale-tier");
        game.SeeText("m_ScoretextBig", "130/200");
        game.Until("the result", [&] { return !game.IsActive("m_showUpSection"); });
        game.Picture("royale-result");
        game.Press("m_RankDes");
        game.Pass(1);
        game.Picture("royale-standings");
        game.Press("m_ResultPanel/m_return");
        game.Press("m_InfoMask");
        game.See("m_RankedMode");
        expect("a pause is left over", !GameManager::TimeScalePause());

        // The next one he leaves.
        begin(1);
        BattleBegins(game);
        game.Press(PlainLuck(game));
        StayAtThisLevel();
        const SecondPlayer berta("berta");
        const auto invite = [](uint64_t host, const char* name) {
            Msg::S2CChickenInvite invitation;
            invitation.SetSourceRoleId(host);
            invitation.SetName(name);
            invitation.SetType(1);
            RoyaleNews::Tell(invitation);
        };
        invite(berta.RoleId(), "Berta");
        invite(RoyaleNews::Rival, "Maren");
        // All three have to wait while the battle lasts. Afterwards Berta's later one shows, and
        // when it is refused, neither her first nor Maren's follows.
        invite(berta.RoleId(), "Berta again");
        game.Pass(6);
        expect("an invitation interrupts the battle", !game.Has("VarnokMsgUIItem(Clone)"));
        VK_UI::BattleChoice::CloseAll();
        game.Press("m_Setting");
        game.Press("m_giveup");
        game.Picture("royale-question");
        game.Press("m_RButton");
        game.See("m_RankedMode");
        expect("the match isn't forgotten", !VK_UI::RoyaleMatch::Room);
        game.SeeText("VarnokMsgUIItem(Clone)/m_name", "Berta again");
        game.Press("VarnokMsgUIItem(Clone)/m_refuse");
        game.Pass(3);
        expect("old invitations show", !game.Has("VarnokMsgUIItem(Clone)"));  // Maren has gone
        invite(berta.RoleId(), "Berta");
        game.See("VarnokMsgUIItem(Clone)/m_name");
        Msg::S2CChickenQuitTeam left;
        left.SetRoleId(berta.RoleId());
        RoyaleNews::Tell(left);
        game.Pass(1);
        expect("there is nobody to follow any more", !game.Has("VarnokMsgUIItem(Clone)"));

        // Of two who invite at once, the second one leaves before the player has seen it.
        invite(RoyaleNews::Rival, "Maren");
        invite(berta.RoleId(), "Berta");
        game.SeeText("VarnokMsgUIItem(Clone)/m_name", "Maren");
        RoyaleNews::Tell(left);
        // Berta's invitation was waiting behind this one. Now that she has left, refusing Maren
        // must not bring it up.
        game.Press("VarnokMsgUIItem(Clone)/m_refuse");
        game.Pass(1);
        invite(RoyaleNews::Rival, "Maren again");
        game.SeeText("VarnokMsgUIItem(Clone)/m_name", "Maren again");
        expect("cards of a match count for the temple", VK_Base::Data::AccountInfo::GetInstance().mFates.empty());
    });
}

// --- What the events do

namespace {

// What a wave brings within some seconds.
struct WaveLook {
    // Monsters holds the numbers of single monsters, Kinds their types. Both just grow, so those
    // that die during the wave still count.
    std::set<int32_t> Monsters, Kinds;  // that have come
    // These come from the latest newcomer of kind 40001, so that two waves are compared by the
    // same kind of monster.
    int32_t Atk = 0, Life = 0;
    float Size = 0, Speed = 0, Reduction = 0;
    Engine::Vector4 Colour{};
    int32_t Soldiers = 0;

    void Look() {
        const Engine::World& world = EntityWorldManager::World();
        for (const Engine::Entity monster : world.Entities(MonsterManager::MonsterDesc())) {
            const int32_t kind = world.Get<ClassifyComponent>(monster).classifyID;
            Kinds.insert(kind);
            // The set refuses a monster that it knows, so each is measured once, when it is first
            // seen. Its kind is noted before that, because other kinds count as well, though they
            // aren't measured.
            if (!Monsters.insert(world.Get<UniqueIDComponent>(monster).identify).second || kind != 40001) continue;
            const auto& attributes = world.Get<VK_Battle::AttributeDataComponent>(monster);
            Atk = attributes.atk();
            Reduction = attributes.damageReduction();
            Life = world.Get<HealthComponent>(monster).limit();
            Size = world.Get<Engine::LocalTransform>(monster).Scale;
            Speed = world.Get<SpeedComponent>(monster).baseMove;
            Colour = world.Get<AFPropertyColorComponent>(monster).Value;
        }
        // Keeps the greatest number seen at once, since soldiers may fall before the wave is over.
        Soldiers = std::max(Soldiers, SoldierManager::FindSoldierNumber().Alive);
    }
    // Tells how this wave differs from the plain one, with an empty text if it doesn't. The plain
    // wave must have had a monster of kind 40001, since its values are the divisors.
    std::string Besides(const WaveLook& plain) const {
        std::string text;
        const auto add = [&](const std::string& what) { text += (text.empty() ? "" : ", ") + what; };
        const auto percent = [&](const char* what, double now, double before) {
            // Rounds to whole percent: 130 against 100 gives 30, and 75 against 100 gives -25.
            // What rounds to 0 isn't told.
            if (const auto change = std::lround((now / before - 1) * 100))
                add(Engine::Format("{0} {1}%", what, change));
        };
        // More kinds tend to change the number of monsters, too, so the number is told only if
        // there are no additional kinds.
        if (Kinds.size() > plain.Kinds.size())
            add("others come");
        else if (Monsters.size() != plain.Monsters.size())
            add(Monsters.size() > plain.Monsters.size() ? "more come" : "fewer come");
        percent("attack", Atk, plain.Atk);
        percent("life", Life, plain.Life);
        percent("size", Size, plain.Size);
        percent("speed", Speed, plain.Speed);
        if (Reduction != plain.Reduction) add(Engine::Format("hurt less by {0}", Reduction - plain.Reduction));
        if (Colour != plain.Colour) add("tinted");
        if (Soldiers > plain.Soldiers) add("soldiers help");
        return text;
    }
};

// Runs in the child process of the test below and doesn't return: it writes its findings to the
// error output and ends the process.
void ThrowAll(Bot::Game& game) {
    Bot::EnterAccount(6, 1, false);
    Msg::S2CChickenState news;
    // The first wave has 3 s left, and the wait below goes on until 4, so the match's own wave is
    // over before the measured ones begin.
    news.SetBattleRoomInfo(RoyaleNews::Room(1, 3));
    news.BattleRoomInfo()->SetBossLv(60);  // for exact percentages
    RoyaleNews::Tell(news);
    game.Until("the battle", [] { return InGamingData::msBattleState == EBattleState::eStarted; });
    game.Until("the end of its first wave", [] { return MonsterManager::GetTime() > 4; });
    SpareTheHero();

    VK_UI::ThrownEvents events;
    // Fights the first wave of the config once more and gives what was seen of it. Events that
    // were added before the call are there when the wave begins; a late one is added after that.
    const auto fight = [&](const BattleEffectConfig* late = nullptr) {
        BattleTimerManger::ResetBattleTime();
        BattleTimerManger::StartBattle();
        events.BeginWave(*VarnokBatchConfig::Get(1));
        if (late) events.Add(*late);
        WaveLook look;
        game.Until("some monsters", [&] {
            look.Look();
            return MonsterManager::IsBornTime(8);
        });
        MonsterManager::Exit();
        events.EndWave();
        // Monsters that were still there would be counted in the next wave.
        for (int i = 0; i < 5; ++i) game.Frame();  // they go
        return look;
    };
    // Has to be fought before the first event is added, because the other waves are measured by
    // it.
    const WaveLook plain = fight();
    std::string told;
    for (const auto& event : DataConfig::Get<BattleEffectDataConfig>().values) {
        events.Add(*event);
        told += Engine::Format("{0}: {1}", event->id, fight().Besides(plain));
        // An event that lasts for three waves, as number 9 does, gives its text once and then
        // twice with "again".
        for (int wave = 1; wave < event->lasting; ++wave) told += ", again " + fight().Besides(plain);
        // One wave more than the event lasts. It should add nothing; an effect that stayed would
        // be written at the end of the line.
        told += fight().Besides(plain) + "\n";
    }
    for (const int32_t late : {1, 14}) {
        told += Engine::Format("{0} late: {1}", late, fight(BattleEffectConfig::Get(late)).Besides(plain));
        // Bars divide the wave that had begun from the two after it. Event 1 works at once, which
        // gives "more come||", and event 14 in the next wave, which gives "|fewer come|".
        for (int wave = 0; wave < 2; ++wave) told += "|" + fight().Besides(plain);
        told += "\n";
    }
    told += Engine::Format("{0} soldiers stay, of {1} kinds\n", SoldierManager::FindSoldierNumber().Sum,
                           PlayerSelfDatabase::soldiers.size());
    std::cerr << told;
    // Ends the child without any destructors, with the code that EXPECT_EXIT asks for.
    std::_Exit(0);
}

}  // namespace

// In each of its waves, and not afterwards; who throws late changes the wave that has begun, or else the next one.
TEST_F(PlaythroughTest, EachThrownEventDoesWhatItsCardSays) {
    // The child sets its folders itself. PLAYTHROUGH must be in the environment, since getenv
    // gives null without it.
    const auto play = [] {
        Engine::Files::SetPersistentFolder(std::getenv("PLAYTHROUGH"));
        Engine::Content::SetFolder(ProjectRoot() + "/content");
        Bot::Run(&ThrowAll);
    };
    // The text has to stand in the child's error output in one piece, so the order of the events
    // in the config counts as well.
    EXPECT_EXIT(play(), testing::ExitedWithCode(0), testing::HasSubstr(R"(
1: more come
2: life 30%, size 30%, again life 30%, size 30%
3: others come
4: attack 30%, tinted, again attack 30%, tinted
5: hurt less by 20, tinted, again hurt less by 20, tinted
6: speed 25%
7: others come
8: others come
9: more come, attack 15%, tinted, again more come, attack 15%, tinted, again more come, attack 15%, tinted
10: more come
11: soldiers help
12: soldiers help, again soldiers help
13: attack -25%, again attack -25%
14: fewer come
1 late: more come||
14 late: |fewer come|
0 soldiers stay, of 0 kinds
)"));
}
