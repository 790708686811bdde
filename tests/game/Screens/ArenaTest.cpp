/*
 * The arena is tested from its rules up to the whole game: first the line-up and the result
 * screen, then fights between armies played by the bot, then the server's answers, and last the
 * way of a player through the screens. Fights run in child processes which leave notes for the
 * test to read. The server tests talk to a server through second players or work on an account
 * directly, and move time on with Server::ClockAhead, which is global and has to be set back. The
 * last group clicks through the client and disturbs its line at chosen moments.
 */
#include "engine/Audio/SoundPlayer.h"
#include "engine/Core/Random.h"
#include "engine/UI/Rectangle.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/ArenaState.h"
#include "game/Basics/Net/RequestNotices.h"
#include "game/Framework/Data/Lifetime.h"
#include "game/Screens/Arena/ArenaEditor.h"
#include "game/Screens/Arena/ArenaResultUIForm.h"
#include "game/Tables/Config/ArenaIds.h"
#include "game/Tables/Config/Ranks/ArenaConfig.h"
#include "game/Tables/Messages/AreaHistoryPlayerInfo.h"
#include "game/Tables/Messages/AreaHistoryPlayerItem.h"
#include "game/Tables/Messages/AreaPlayerInfo.h"
#include "game/Tables/Messages/ArenaEquals.h"
#include "game/Tables/Messages/ArenaLineupInfo.h"
#include "game/Tables/Messages/AttributeBaseInfo.h"
#include "game/Tables/Messages/AttributeInfo.h"
#include "game/Tables/Messages/C2SApplyAreaInfo.h"
#include "game/Tables/Messages/C2SApplyAreaRecordInfo.h"
#include "game/Tables/Messages/C2SApplyAreaTargetLineup.h"
#include "game/Tables/Messages/C2SAreaBattleEnd.h"
#include "game/Tables/Messages/C2SAreaRefresh.h"
#include "game/Tables/Messages/C2SAreaSetLineup.h"
#include "game/Tables/Messages/C2SAreaStartBattle.h"
#include "game/Tables/Messages/C2SAreaTakeDanReward.h"
#include "game/Tables/Messages/C2SAreaTakeOnHookReward.h"
#include "game/Tables/Messages/C2SGMRequest.h"
#include "game/Tables/Messages/C2STempleOneKeyActivation.h"
#include "game/Tables/Messages/CommonPlayerInfo.h"
#include "game/Tables/Messages/ID.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/Mail.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/S2CApplyAreaInfo.h"
#include "game/Tables/Messages/S2CApplyAreaRecordInfo.h"
#include "game/Tables/Messages/S2CAreaBattleEnd.h"
#include "game/Tables/Messages/S2CGetSoldiers.h"
#include "game/Tables/Messages/S2CNewMail.h"
#include "game/Tables/Messages/Soldier.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Records/BattleRecords.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "server/Arena.h"
#include "server/Clock.h"
#include "server/GameServer.h"
#include "server/Society.h"
#include "tests/bot/BotTest.h"
#include "tests/bot/Client.h"
#include "tests/game/Screens/BattleSteps.h"
#include "tests/game/Screens/FormFixture.h"
#include "tests/SecondPlayer.h"

using namespace VK_UI;

namespace {

using ArenaLineup::Put, ArenaLineup::Units;
// These are ids from the tables in the content folder, where the limits and bonds come from;
// that's why the tests that use them set the folder first.
constexpr int32_t Hero = 10001, OtherHero = 10002, Bows = 20002, Spears = 20003, Swords = 20005, Oracles = 23023,
                  Lords = 23025, Reapers = 23027;

}  // namespace

// Limits as the table has them: a hero; 4 rare places, 3 epic ones, 2 legends.
TEST(ArenaLineupTest, APlaceTakesWhoeverFits) {
    Engine::Content::SetFolder(ProjectRoot() + "/content");
    // A place that isn't listed is 0, which means empty. A newcomer is counted without the unit he
    // replaces: a second hero is refused beside the first but accepted in his place, and a fourth
    // of the Bows fits only where the Spears were. The legend who is placed again leaves his old
    // place, while the hero is refused with UnitIsFull.
    const struct {
        const char* What;
        Units Before;
        size_t Place;
        int32_t Unit;
        Put Outcome;
        Units After;
    } cases[] = {
        {"nobody there", {}, 4, Hero, Put::Done, {0, 0, 0, 0, Hero}},
        {"a second hero", {Hero}, 1, OtherHero, Put::RankIsFull, {Hero}},
        {"in place of the first", {Hero}, 0, OtherHero, Put::Done, {OtherHero}},
        {"the same hero again", {Hero}, 1, Hero, Put::UnitIsFull, {Hero}},
        {"soldiers in several places", {Bows}, 1, Bows, Put::Done, {Bows, Bows}},
        {"in too many", {Bows, Bows, Bows, Spears}, 4, Bows, Put::RankIsFull, {Bows, Bows, Bows, Spears}},
        {"in place of others", {Bows, Bows, Bows, Spears}, 3, Bows, Put::Done, {Bows, Bows, Bows, Bows}},
        {"a legend moves", {Oracles}, 8, Oracles, Put::Done, {0, 0, 0, 0, 0, 0, 0, 0, Oracles}},
        {"a third legend", {Oracles, Lords}, 2, Reapers, Put::RankIsFull, {Oracles, Lords}},
    };
    for (const auto& one : cases) {
        // Place changes the line-up it is given, so it works on a copy. In the cases it refuses,
        // After equals Before: a refusal must leave everything as it was.
        Units units = one.Before;
        EXPECT_EQ(ArenaLineup::Place(units, one.Place, one.Unit), one.Outcome) << one.What;
        EXPECT_EQ(units, one.After) << one.What;
        EXPECT_TRUE(ArenaLineup::IsAllowed(units)) << one.What;
    }
    EXPECT_FALSE(ArenaLineup::IsAllowed({Hero, Hero}));  // whatever a client sends
    // Four of the Bows pass above, four of the Swords are too many.
    EXPECT_FALSE(ArenaLineup::IsAllowed({Swords, Swords, Swords, Swords}));
}

TEST(ArenaLineupTest, CallingsGiveBonds) {
    Engine::Content::SetFolder(ProjectRoot() + "/content");
    const auto bonds = [](const Units& units) {
        std::vector<int32_t> ids;
        for (const BondArenaConfig* bond : ArenaLineup::BondsOf(units)) ids.push_back(bond->id);
        return ids;
    };
    using testing::ElementsAre;
    // Two alike are not enough, three give bond 7.
    EXPECT_THAT(bonds({Bows, Bows}), testing::IsEmpty());
    EXPECT_THAT(bonds({Bows, Bows, Bows}), ElementsAre(7));
    EXPECT_THAT(bonds({20001, 20004, Bows, Spears, Swords, 20007, 20006}), ElementsAre(22));  // one of each
    // Four callings with two of each give a bond of their own. None of them has three, so bond 7
    // isn't added.
    EXPECT_THAT(bonds({20001, 20001, 20004, 20004, Bows, Bows, Spears, Spears}), ElementsAre(23));
}

// More than half of the bouts must be won: two of three are enough, one of three isn't, and no
// bouts at all are no victory.
TEST(ArenaResultTest, MostBoutsCount) {
    const std::pair<std::vector<bool>, bool> cases[] = {
        {{true}, true}, {{false}, false}, {{true, false, true}, true}, {{false, true, false}, false}, {{}, false}};
    for (const auto& [bouts, won] : cases) EXPECT_EQ(ArenaResultUIForm::IsVictory(bouts), won) << bouts.size();
}

namespace {

class ArenaPlaceTest : public FormTest {};

TEST_F(ArenaPlaceTest, NoPlaceIsWorseThanAny) {
    constexpr bool Worse = true;
    // Place 0 stands for having none. A smaller number is better, so going from 12 to 9 counts as
    // +3. Where one side has no place there is no difference to show, only a dash, but the colour
    // still tells gain from loss.
    const struct {
        uint32_t Before, Now;
        const char* Shown;
        bool IsWorse;
    } cases[] = {{12, 9, "12 > 9, +3", !Worse},
                 {9, 12, "9 > 12, -3", Worse},
                 {0, 41, "- > 41, -", !Worse},
                 {41, 0, "41 > -, -", Worse}};
    for (const auto& one : cases) {
        const auto end = std::make_shared<Msg::S2CAreaBattleEnd>();
        end->SetBeforeRank(one.Before);
        end->SetCurRank(one.Now);
        // The form takes its numbers from this shared state, so it has to be filled before the
        // form opens.
        ArenaMainUIFormState::mBattleEnd = end;
        const auto result = Open<ArenaResultUIForm>(UIScene::Battle);
        EXPECT_EQ(Player.Text("m_ranknumS") + " > " + Player.Text("m_ranknumE") + ", " + Player.Text("m_ranknumAdd"),
                  one.Shown);
        const Engine::Colour colour = Player.Node("m_ranknumAdd")->GetComponent<Engine::Text>()->GetColour();
        // A loss is told by its colour, in which red outweighs green.
        EXPECT_EQ(colour.r > colour.g, one.IsWorse) << one.Shown;
        result->Close();
        // The closed form gets time to go; otherwise the next case could read its texts.
        Pass(1);
    }
    // The state outlives the test, and later ones must not find a finished fight in it.
    ArenaMainUIFormState::mBattleEnd = {};
    Lifetime::EndBattle();
}

}  // namespace

// --- Whole fights

namespace {

class ArenaFightTest : public BotTest {};

// The account makes one side, and what the server tells others of it the other.
TEST_F(ArenaFightTest, UnitsAreWorthTheSameOnBothSides) {
    // EXPECT_EXIT runs the game in a child process, so nothing that it changes in memory comes
    // back. What the test wants to know goes into the notes, which Read(1) fetches by the number
    // of workers.
    EXPECT_EXIT(Play(1,
                     [](Bot::Game& game, std::ostream& notes) {
                         // For each id there are two lists, the enemy's at 0 and the own at 1, as
                         // isFriend is the index. They are written anew at each step, so the
                         // latest numbers stand.
                         std::map<int32_t, std::array<std::vector<int32_t>, 2>> worth;
                         game.Play({.Growth = 7, .Is = Bot::Kind::Arena}, [&worth](float) {
                             const Engine::Query units =
                                 Engine::All<VK_Battle::AttributeDataComponent, Varnok::HealthComponent>();
                             Varnok::EntityWorldManager::World().Each(
                                 units, [&](const VK_Battle::AttributeDataComponent& one,
                                            const Varnok::HealthComponent& health) {
                                     worth[one.id][one.isFriend] = {one.atk(), health.limit(), one.strikes()};
                                 });
                             return false;
                         });
                         // A unit that only the enemy has makes at() throw, so the child doesn't
                         // end with 0 and the test fails. One that only the own side has is passed
                         // over.
                         for (const auto& [id, sides] : worth)
                             for (size_t i = 0; i < sides[0].size(); ++i)
                                 notes << id << " " << sides[0][i] << " " << sides[1].at(i) << "\n";
                     }),
                testing::ExitedWithCode(0), "");
    std::istringstream lines(Read(1));
    int count = 0;
    // The lines are read in the order they were written, id, enemy, own. A difference of 1 is
    // allowed for rounding on the two ways.
    for (float id, enemy, own; lines >> id >> enemy >> own; ++count) EXPECT_NEAR(own, enemy, 1) << id;
    // Each unit gives three lines. Without this check, empty notes would pass the loop above
    // unnoticed.
    EXPECT_GE(count, 20);
}

// On the attacker's side his client sees to that.
TEST_F(ArenaFightTest, BondsOfACallingAreForItsSoldiers) {
    EXPECT_EXIT(Play(1,
                     [](Bot::Game&, std::ostream& notes) {
                         // Three of the Swords have the bond of their calling, the hero stands
                         // beside them without one. Each attack bonus found is written without a
                         // separator, so a bonus for the hero, or a second entry for the soldiers,
                         // would make the text differ.
                         Bot::EnterAccount(0, 1, false, [&notes](Server::Player& player) {
                             for (const auto& unit : Server::Arena::WorthOf(player, {Hero, Swords, Swords, Swords}))
                                 for (const auto& one : unit->Attributes())
                                     if (one->AttributeId() == uint32_t(EAttributeIDType::eAttack))
                                         notes << unit->Id() << " +" << one->AttValue();
                         });
                     }),
                testing::ExitedWithCode(0), "");
    EXPECT_EQ(Read(1), "20005 +0.05");
}

TEST_F(ArenaFightTest, AFightRepeatsWithAnyNumberOfWorkers) {
    // The seed is fixed, so the number of workers is all that differs between the two runs. The
    // story is compared as well, since two fights can end alike and still have gone differently.
    const auto fight = [](Bot::Game& game, std::ostream& notes) {
        const Bot::Outcome outcome = game.Play({.Growth = 5, .Seed = 3, .Is = Bot::Kind::Arena});
        notes << outcome.Won << " " << outcome.Seconds << " " << outcome.Story;
    };
    EXPECT_EXIT(Play(1, fight), testing::ExitedWithCode(0), "");
    EXPECT_EXIT(Play(8, fight), testing::ExitedWithCode(0), "");
    EXPECT_EQ(Read(8), Read(1));
    // Two empty notes would be equal too.
    EXPECT_NE(Read(1), "");
}

TEST_F(ArenaFightTest, AnArmyWinsHalfOfItsFightsAgainstItsCopy) {
    EXPECT_EXIT(Play(1,
                     [](Bot::Game& game, std::ostream& notes) {
                         // Both sides have the same army, so about 10 of 20 should be won. The
                         // growth goes through 4, 8 and 0 with the seed, to cover armies of
                         // several stages. From 6 to 14 leaves room for chance, a little less than
                         // two standard deviations of a fair coin on each side.
                         int victories = 0;
                         for (uint32_t seed = 1; seed <= 20; ++seed)
                             victories +=
                                 game.Play({.Growth = int32_t(seed) % 3 * 4, .Seed = seed, .Is = Bot::Kind::Arena}).Won;
                         notes << victories;
                     }),
                testing::ExitedWithCode(0), "");
    EXPECT_THAT(std::stoi(Read(1)), testing::AllOf(testing::Ge(6), testing::Le(14)));
}

// --- From the hub to the result

Engine::Vector2 MiddleOf(const Engine::SceneObject& node) {
    return Engine::Vector2(node.ToWorld(Engine::Vector3(Engine::Rectangle::Of(node)->Area().Centre(), 0)));
}

// A card to a place of the line-up. The hand sets out along the list, and doesn't turn it.
void Drag(Playthrough& game, const std::string& card, size_t place) {
    game.See(card);
    game.Until("the way to " + card, [&] { return game.IsFree(card); });  // it's there before its screen shows
    // Both ends are worked out before the press, since the card moves with the hand from then on.
    const Engine::Vector2 from = MiddleOf(*game.Node(card)), to = MiddleOf(game.Node("m_TuoRu")->Child(place));
    game.Driver::Press(from);
    for (const float step : {0.3f, 0.6f, 1.0f}) game.Move({from.x + (to.x - from.x) * step, from.y});
    game.Move(to);
    game.Release();
    // A drop can bring up announcements after a moment. They have to be clicked away, however many
    // there are, or they would lie over the next card.
    game.Pass(0.7);
    while (game.Has("ArenaJiBanUpUIItem(Clone)")) game.Press("ArenaJiBanUpUIItem(Clone)/m_db");
}

void OpenArena(Playthrough& game) {
    game.Press("m_Wf");
    game.Press("m_ArenaGame");
    // The screens and the tests read this answer, so nothing goes on before it has come.
    game.Until("the arena", [] { return ArenaMainUIFormState::mS2CApplyAreaInfo != nullptr; });
    game.Pass(2);
}

// Somebody challenges another player, and says how it went.
void Attack(SecondPlayer& player, uint64_t other, bool wins) {
    // The order matters: the overview brings the defenders, a copy of them is saved as the
    // attacking army, then the fight starts, and then it ends. An empty answer is a refusal, and
    // Check stops at the first one.
    const auto overview = player.Ask(Msg::C2SApplyAreaInfo());
    Msg::C2SAreaSetLineup saving;
    saving.Lineups() = {std::make_shared<Msg::ArenaLineupInfo>(*overview->DefendLineups().front())};
    saving.SetIsAttack(true);
    Check(player.Ask(saving) != nullptr, "no army");
    Msg::C2SAreaStartBattle start;
    start.SetTargetRoleId(other);
    Check(player.Ask(start) != nullptr, "no fight: " + std::to_string(player.Error()));
    Msg::C2SAreaBattleEnd end;
    // The result is a list with one entry for each bout; here there is a single one.
    end.IsVictory() = {wins};
    Check(player.Ask(end) != nullptr, "no end");
    Check(!player.Ask(end), "a victory counts twice");
}

}  // namespace

TEST(ArenaServerTest, APlaceAndATierBringSomethingEachOnce) {
    Engine::Content::SetFolder(ProjectRoot() + "/content");
    // The accounts lie in a folder of this test's own, so both players begin as new ones and
    // nothing remains of them.
    const TestFolder folder;
    Server::GameServer server({.Accounts = folder / "Accounts.json"});
    SecondPlayer anna("anna", server.GameAddress()), berta("berta", server.GameAddress());
    // The victory comes first: it brings the place and the points on which the rewards below
    // depend.
    Attack(anna, berta.RoleId(), true);

    const Msg::C2SAreaTakeOnHookReward idle;
    EXPECT_FALSE(anna.Ask(idle));  // an hour has to pass
    // Five hours later there are at least five pieces to take, one for each full hour. The next
    // request comes at once and gets nothing, as the taking has started the count again.
    Server::ClockAhead = 5 * 3600;
    const auto hours = anna.Ask(idle);
    ASSERT_TRUE(hours);
    EXPECT_GE(hours->Items().at(0)->Num(), 5);
    EXPECT_FALSE(anna.Ask(idle));

    // The first tier can be taken once and no more; the second is refused because his points don't
    // reach it.
    const auto take = [&](uint32_t tier) {
        Msg::C2SAreaTakeDanReward request;
        request.TakeIds() = {tier};
        return anna.Ask(request) != nullptr;
    };
    EXPECT_TRUE(take(1));
    EXPECT_FALSE(take(1));
    EXPECT_FALSE(take(2));  // he isn't there yet

    EXPECT_EQ(anna.Ask(Msg::C2SApplyAreaInfo())->VictoryNum(), 1);
    // After a week the victories start again at 0, and a letter with the rewards arrives. It is
    // sent on its own and not as an answer, so Hear and not Ask fetches it.
    Server::ClockAhead = 7 * Server::ADay;
    EXPECT_EQ(anna.Ask(Msg::C2SApplyAreaInfo())->VictoryNum(), 0);
    const auto letter = anna.Hear<Msg::S2CNewMail>();
    ASSERT_TRUE(letter);
    EXPECT_EQ(letter->Mail()->ConfigId(), 4);
    EXPECT_FALSE(letter->Mail()->AwardList().empty());
    // The clock belongs to the whole process, and the next tests expect it at the present.
    Server::ClockAhead = 0;
}

// Her client has noted another number, long ago and by other rules.
TEST(ArenaServerTest, OthersSeeHowStrongAnArmyIsNow) {
    Engine::Content::SetFolder(ProjectRoot() + "/content");
    const TestFolder folder;
    Server::GameServer server({.Accounts = folder / "Accounts.json"});
    SecondPlayer anna("anna", server.GameAddress()), berta("berta", server.GameAddress());
    Msg::C2SAreaSetLineup saving;
    // Her own defenders are sent back unchanged except for the strength, which is set to four
    // times the true one. The server accepts the army but shows others the number that it works
    // out itself.
    saving.Lineups() = berta.Ask(Msg::C2SApplyAreaInfo())->DefendLineups();
    const uint32_t power = saving.Lineups().front()->Fight();
    saving.Lineups().front()->SetFight(power * 4);
    ASSERT_TRUE(berta.Ask(saving));
    Msg::C2SApplyAreaTargetLineup look;
    look.SetTargetRoleId(berta.RoleId());
    const auto seen = anna.Ask(look);
    ASSERT_TRUE(seen);
    EXPECT_EQ(seen->TargetLineups().front()->Fight(), power);
    // All that she records in her temple makes her army stronger.
    Msg::C2STempleOneKeyActivation record;
    record.SetTabType(3);
    // It has to be one of the army's units. The greatest id is certainly one, as empty places are
    // 0.
    record.ConfigIds() = {std::ranges::max(saving.Lineups().front()->HeroAndSoldierIds())};
    ASSERT_TRUE(berta.Ask(record));
    EXPECT_GT(anna.Ask(look)->TargetLineups().front()->Fight(), power);
}

// These are all that he has.
static void Train(Bot::Client& player, std::initializer_list<int32_t> ids) {
    auto& soldiers = player.State<Msg::S2CGetSoldiers>().Soldiers();
    soldiers.clear();
    for (const int32_t id : ids) {
        soldiers.push_back(std::make_shared<Msg::Soldier>());
        soldiers.back()->SetId(static_cast<uint32_t>(id));
        soldiers.back()->SetStar(50);
    }
}

TEST(ArenaServerTest, APassiveSkillIsNoHelp) {
    Engine::Content::SetFolder(ProjectRoot() + "/content");
    constexpr int32_t Choir = 23001, ClearLight = 230233;
    Bot::Client client;
    // Both are trained and both stand in the army, and yet a single skill comes back.
    Train(client, {Choir, Oracles});
    Server::Player player(client.Account());
    EXPECT_THAT(Server::Arena::HelpOf(player, {Choir, Oracles}), testing::ElementsAre(ClearLight));
}

TEST(ArenaServerTest, OpponentsAreThePlayersEquals) {
    Engine::Content::SetFolder(ProjectRoot() + "/content");
    // The request may renew the list in the account, and the first five of it are what the player
    // sees. The list is copied before it is cut, so the account keeps the whole of it.
    const auto offered = [](Bot::Client& player) {
        EXPECT_TRUE(player.Ask(Msg::C2SApplyAreaInfo()));
        auto shown = player.State<Msg::S2CApplyAreaInfo>().PlayerInfos();
        shown.resize(5);  // then come the last ones
        return shown;
    };
    // The strength is worked out from the opponents' defences as they are now, not taken from the
    // message, so two sums can be compared whatever was sent along. The sum over five evens out
    // how much one opponent differs from the next.
    const auto theirStrength = [&](Bot::Client& player) {
        uint32_t sum = 0;
        Server::Society all(player.All());
        for (const auto& one : offered(player)) {
            Server::Player& other = all.Find(one->RoleId());
            sum += Server::Arena::PowerOf(other, *other.State<Msg::S2CApplyAreaInfo>().DefendLineups().front());
        }
        return sum;
    };
    Bot::Client winner, loser;
    for (Bot::Client* player : {&winner, &loser}) player->State<Msg::ArenaEquals>().SetShare(1);  // no newcomers
    const uint32_t young = theirStrength(winner);
    // He is remembered from the first list, before the player grows and gets another one.
    const uint64_t chosen = offered(winner).front()->RoleId();
    for (Bot::Client* player : {&winner, &loser}) {
        // More units and a higher level change the account directly, without a word to the
        // server's other parts. The list has to follow at the next look.
        Train(*player, {20001, Bows, Spears, Swords, 20006, Oracles, Reapers});
        Server::Player(player->Account()).Role().SetMainLevel(20);
    }
    const uint32_t grown = theirStrength(winner);
    EXPECT_GT(grown, young) << "his defence is as old as he was";
    EXPECT_EQ(theirStrength(winner), grown) << "who only looks in again gets others for nothing";

    // Each fight costs a ticket, so one is given first. The army is saved before the start, as the
    // server fights with what it has saved. It's true only if both requests are accepted.
    const auto begins = [](Bot::Client& player, uint64_t opponent) {
        Msg::C2SAreaSetLineup army;
        Server::Player self(player.Account());
        self.ChangeItem(ItemId::ArenaTicket, 1);
        army.Lineups() = {Server::Arena::FirstLineup(self)};
        army.Lineups().front()->SetFight(1);  // clients count otherwise
        army.SetIsAttack(true);
        Msg::C2SAreaStartBattle start;
        start.SetTargetRoleId(opponent);
        return player.Ask(army) && player.Ask(start);
    };
    EXPECT_TRUE(begins(winner, chosen)) << "others came while he prepared the fight";
    // Both play twice and differ only in how it ends: one wins both fights, the other loses both.
    // Hours between start and end don't matter, but the same end is refused the second time.
    for (Bot::Client* player : {&winner, &winner, &loser, &loser}) {
        EXPECT_TRUE(begins(*player, offered(*player).at(2)->RoleId()));
        Server::ClockAhead = 3 * 3600;  // his computer has slept
        Msg::C2SAreaBattleEnd end;
        // The address tells who it is, and the winner reports a victory, the loser a defeat.
        end.IsVictory() = {player == &winner};
        EXPECT_TRUE(player->Ask(end));
        EXPECT_FALSE(player->Ask(end)) << "it counts twice";
        Server::ClockAhead = 0;
    }
    // Victories bring stronger opponents than the player's own growth did, defeats bring weaker
    // ones.
    const uint32_t stronger = theirStrength(winner), weaker = theirStrength(loser);
    EXPECT_GT(stronger, grown);
    EXPECT_LT(weaker, grown);
    // What he has won and lost must therefore be kept somewhere else than in the list of records,
    // which gets emptied here.
    loser.State<Msg::S2CApplyAreaRecordInfo>().AreaHistoryPlayerItems().clear();
    EXPECT_EQ(theirStrength(loser), weaker) << "the attacks of others have pushed his own out of his records";

    // Others are others than those five whom he sees, whoever stays behind them.
    const auto roles = [&] {
        std::vector<uint64_t> all;
        for (const auto& one : offered(loser)) all.push_back(one->RoleId());
        return all;
    };
    // This is a copy of the whole list, with those who come after the first five. It's taken
    // before the refresh replaces them.
    const auto first = loser.State<Msg::S2CApplyAreaInfo>().PlayerInfos();
    const auto nearest = roles();
    EXPECT_TRUE(loser.Ask(Msg::C2SAreaRefresh()));
    // A refresh exchanges all five; a single one kept would be counted here.
    for (const uint64_t other : roles()) EXPECT_EQ(std::ranges::count(nearest, other), 0);
    auto& now = loser.State<Msg::S2CApplyAreaInfo>().PlayerInfos();
    // The earlier opponents are put behind the new five. If the next refresh passed over everybody
    // in the list, the nearest could not come back; as it passes over just the first five, they
    // do. The clock goes on ten minutes before that second refresh.
    now.insert(now.end(), first.begin(), first.end());
    Server::ClockAhead = 600;
    EXPECT_TRUE(loser.Ask(Msg::C2SAreaRefresh()));
    Server::ClockAhead = 0;
    EXPECT_EQ(roles(), nearest);
}

TEST_F(PlaythroughTest, AFightInTheArena) {
    // He begins with little, as the test is about a new player without a place.
    Playthrough::WithPlenty = false;
    Play([](Playthrough& game) {
        // Fixed seeds make the fight and the pictures the same in each run.
        const Engine::FixedRandomSeeds seeds(3);
        game.Register();
        Msg::C2SGMRequest command;
        command.SetContent("story 7");
        // The command goes to the server, and the guide that follows depends on it, so the answer
        // has to come first.
        const auto told = Ask(command);
        game.Until("the story", [&] { return told.IsDone(); });
        game.Press("LockUIForm(Clone)/m_close");
        game.Press("m_Skip");
        game.Until("the end of the guide", [&] { return !game.Has("m_Skip"); });

        // What he would save before his plans are known would replace them.
        game.Press("m_Wf");
        // The button is clicked while the answer is still on its way. The editor must not open
        // then, since it would start with an empty army.
        game.BeforeTheAnswer([&] {
            game.Press("m_ArenaGame");
            game.See("LeftPanel/m_SetTeam");
            game.Click("LeftPanel/m_SetTeam");
            game.Pass(2);
            EXPECT_FALSE(game.Has("ArenaFangShouUIForm(Clone)"));
        });
        game.Picture("arena-hub");
        Check(game.Text("LeftPanel/m_paimingtext") == Language("未上榜"), "a new player has a place");
        // It's asked twice, here and again after the victory, when it must have turned.
        const auto claims = [&] {
            return game.Node("m_TakeGuaJiReward")->GetComponent<Engine::Button>()->IsInteractable();
        };
        EXPECT_FALSE(claims()) << "without a place it brings nothing";
        game.Press("m_SetTeam");
        game.See("m_soldier/CitySoldierUIItem(Clone)");
        game.Pass(2);
        // The strength is worked out by the server and shown by the client. Both have to come to
        // the same number, so the texts are compared exactly.
        const uint32_t strength = ArenaMainUIFormState::mS2CApplyAreaInfo->DefendLineups().at(0)->Fight();
        Check(strength > 0, "nobody defends him");
        const std::string shown = game.Text("Facts/m_myranknum");
        Check(shown == std::to_string(strength), "here " + shown + ", on the server " + std::to_string(strength));
        game.Picture("arena-defence");
        game.Press("ArenaFangShouUIForm(Clone)/m_return");  // nothing has changed, nobody asks

        // Whom he sends away while the rest is saved has still to be saved.
        game.Press("m_SetTeam");
        game.See("m_soldier/CitySoldierUIItem(Clone)");
        game.Pass(2);
        // The places are noted before the first click: it empties one of them, and the list of
        // defenders may change with it.
        std::vector<Engine::Vector2> units;
        const auto& defence = ArenaMainUIFormState::mS2CApplyAreaInfo->DefendLineups().at(0)->HeroAndSoldierIds();
        for (size_t place = 0; place < defence.size(); ++place)
            if (defence[place]) units.push_back(MiddleOf(game.Node("m_TuoRu")->Child(place)));
        // A click on a unit in its place sends it away, which gives the editor something to save.
        game.Click(units.at(0));
        // The second unit goes after the saving has begun and before it is answered. If the answer
        // marked everything as saved, the form would close without the question that is pressed
        // away below.
        game.BeforeTheAnswer([&] {
            game.Click("ArenaFangShouUIForm(Clone)/m_Battle");
            game.Click(units.at(1));
        });
        game.Press("ArenaFangShouUIForm(Clone)/m_return");
        game.Press("m_tips/m_RButton");
        game.Press("m_jiaozhan");
        game.See("TiaoZhanPlayeUIItem(Clone)/m_Tiaozhan");
        game.Pass(1);
        game.Picture("arena-opponents");
        game.Press("TiaoZhanPlayeUIItem(Clone)/m_Tiaozhan");

        game.See("ArenaKaiZhanUIForm(Clone)/m_Battle");
        game.Pass(1);
        Drag(game, "m_hero/HeroIconUIitem(Clone)", 4);
        // The card taken is the first in the list each time. The places lie apart from each other
        // and beside the hero at 4, so that the hand has different ways to go.
        for (const size_t place : {2, 5, 8, 1}) Drag(game, "m_soldier/CitySoldierUIItem(Clone)", place);
        game.Picture("arena-editor");
        game.Press("ArenaKaiZhanUIForm(Clone)/m_xiangxi");
        game.Pass(1);
        game.Picture("arena-details");
        game.Press("m_DetailUIForm/m_close1");
        // Replies are held back so that the click on the way out surely falls between the start
        // and its answer. The fight has to begin all the same.
        Playthrough::HoldReplies = true;
        game.Press("ArenaKaiZhanUIForm(Clone)/m_Battle");
        game.Click("ArenaKaiZhanUIForm(Clone)/m_return");  // too late: the fight costs a ticket
        Playthrough::HoldReplies = false;
        // Setting the value alone doesn't wake a thread that sleeps on it, and without this the
        // answer would never come.
        Playthrough::HoldReplies.notify_all();
        game.See("ArenaBattleStartUIForm(Clone)/m_teamNum");
        game.Until("the field", [&] { return !game.IsActive("LoadingWindow"); });
        game.Picture("arena-preview");
        BattleBegins(game);
        game.Pass(3);
        game.Picture("arena-fight");
        // The count is seen at 1 before the hero falls and at 0 after, so it's shown to follow the
        // fight and not to stand at 0 from the start.
        const std::string hero = "NumberDb/m_aliveHeroCount";
        EXPECT_EQ(game.Text(hero), "1");
        Kill(Varnok::PlayerSelfDatabase::entity);
        game.SeeText(hero, "0");
        using Varnok::EntityWorldManager;
        static const Engine::Query enemies = Engine::All<Varnok::MonsterTag>();
        // With the hero dead, the soldiers left keep the fight going until the last enemy falls.
        // The bar then has to reach 0% before the result covers the field.
        for (const Engine::Entity enemy : EntityWorldManager::World().Entities(enemies)) Kill(enemy);
        game.SeeText("Enemy/m_enemysliderPercent", "0%");
        EXPECT_FALSE(game.IsActive("m_battleResultInfo")) << "it hides the last blow";
        game.See("m_battleResultInfo");
        // The end is sent when the fight is decided, not when the player goes on. So the answer is
        // already there while he still looks at the field.
        game.AwaitAnswers();
        EXPECT_TRUE(ArenaMainUIFormState::mBattleEnd) << "who closes the game now has fought in vain";
        game.Picture("arena-over");
        // The recorder starts right before the result opens, so sounds of the fight aren't in it.
        // The clip must have started once, not again for each part of the screen.
        const Engine::SoundRecorder heard;
        game.Press("m_fullBtn");
        game.See("ArenaResultUIForm(Clone)/m_Victory");
        game.Pass(1);
        EXPECT_EQ(std::ranges::count(heard.Started, "Sound/Victory.wav", &Engine::SoundRecorder::Sound::Clip), 1);
        game.Picture("arena-result");
        game.Press("ArenaResultUIForm(Clone)/m_InfoMask");

        // Back in the arena he has a place, and the fight stands in his records.
        game.See("ArenaMainUIForm(Clone)/m_MidPanel");
        game.Until("a quiet hub", [&] { return !game.IsActive("LoadingWindow"); });
        // The new place comes with an answer of the server after the screen has opened, so it is
        // waited for before the lists are looked at.
        game.Until("his place", [] { return ArenaMainUIFormState::mS2CApplyAreaInfo->Rank() > 0; });
        game.Press("m_zhandou");
        game.SeeText("ZhanDouJiLuUIIem(Clone)/m_point", "+");
        game.Pass(1);
        game.Picture("arena-records");
        game.Press("m_paiming");
        game.See("ArenaPaiMingUIItem(Clone)");
        game.Pass(1);
        game.Picture("arena-ranking");
        game.Press("m_qiyuan");
        // The same button was off at the beginning; the place he has won turns it on.
        EXPECT_TRUE(claims());
        game.Press("m_rankReward");
        // The first victory is enough for a reward, and the form that shows it has to be closed
        // before the next picture.
        game.Press("ArenaRankSonDanInfoUIItem(Clone)/m_Rare");
        game.See("RewardUIForm(Clone)/Title");
        game.Press("RewardUIForm(Clone)/Title");
        game.Pass(1);
        game.Picture("arena-tiers");
        game.Press("m_closeRankReward");
        game.Press("m_takejuan");
        game.See("ArenaTicketUIItem(Clone)/m_takeItem");
        game.Pass(1);
        game.Picture("arena-tickets");
        game.Press("m_CloseTicketsPanel");
    });
}

// He is told why his fight doesn't begin, and needn't wait for the server at its end.
TEST_F(PlaythroughTest, AFightInTheArenaBearsALostLine) {
    Play([](Playthrough& game) {
        game.Register();
        game.Command("story 7");
        game.ReadNews();
        OpenArena(game);
        game.Press("m_jiaozhan");
        game.Press("TiaoZhanPlayeUIItem(Clone)/m_Tiaozhan");
        Drag(game, "m_hero/HeroIconUIitem(Clone)", 4);
        // The line breaks after the army is laid out and before the fight is asked for, so it's
        // the request to start that gets stuck.
        game.BreakLine();
        game.Press("ArenaKaiZhanUIForm(Clone)/m_Battle");
        game.See("UIRoot/m_NetConnectError");
        game.Picture("arena-no-line");
        game.MendLine();
        // Nothing is pressed again: the waiting request goes out when the line is back, and the
        // fight begins from it.
        BattleBegins(game);
        Check(!game.IsActive("UIRoot/m_NetConnectError"), "the line is there again");

        static const Engine::Query enemies = Engine::All<Varnok::MonsterTag>();
        // This time the line is down before the last enemy falls, so the end can't be reported at
        // once.
        game.BreakLine();
        for (const Engine::Entity enemy : Varnok::EntityWorldManager::World().Entities(enemies)) Kill(enemy);
        game.See("m_battleResultInfo");
        game.Press("m_fullBtn");
        // Without the server's answer the common result form appears in place of the arena's, and
        // the player can leave it.
        game.Press("BattleResultUIForm(Clone)/m_InfoMask");
        game.Until("the way back", [&] { return !game.Has("BattleResultUIForm(Clone)"); });
        game.MendLine();
        // The report was kept while the line was down. That he has a place now shows that it has
        // been delivered.
        game.Until("his place", [] { return ArenaMainUIFormState::mS2CApplyAreaInfo->Rank() > 0; });
    });
}

// The server has counted the fight, and only its answer is lost. It hears of it again at the next log-in.
TEST_F(PlaythroughTest, AFightInTheArenaCountsOnce) {
    Play([](Playthrough& game) {
        game.Register();
        game.Command("story 7");
        game.ReadNews();
        OpenArena(game);
        game.Press("m_jiaozhan");
        game.Press("TiaoZhanPlayeUIItem(Clone)/m_Tiaozhan");
        Drag(game, "m_hero/HeroIconUIitem(Clone)", 4);
        game.Press("ArenaKaiZhanUIForm(Clone)/m_Battle");
        BattleBegins(game);
        // It's set after the fight has begun, and it concerns this one kind of message, so the
        // replies before it come through.
        Playthrough::LoseReplyTo = static_cast<int>(Msg::ID::Msg_C2SAreaBattleEnd);
        static const Engine::Query enemies = Engine::All<Varnok::MonsterTag>();
        for (const Engine::Entity enemy : Varnok::EntityWorldManager::World().Entities(enemies)) Kill(enemy);
        // The value returns to -1 when the reply has been swallowed. Only then is the line cut;
        // earlier, the report itself might not get through, and that would be another case.
        game.Until("the loss", [] { return Playthrough::LoseReplyTo == -1; });
        game.BreakLine();
        game.Pass(1.5);
    });
    // The second run logs in with the account of the first, as the start button instead of
    // Register shows.
    Play([](Playthrough& game) {
        game.See("m_StartButton");
        // The client reports the fight again because it never had an answer, and the server
        // refuses it. That refusal mustn't reach the player, so any error shown fails the test.
        Varnok::RequestNotices::ShowError = [](uint32_t error) {
            ADD_FAILURE() << "he is told of the error " << error;
        };
        game.Press("m_StartButton");
        game.ReadNews();
        const auto records = Msg::Ask<Msg::C2SApplyAreaRecordInfo>();
        game.Until("the records", [&] { return records.IsDone(); });
        // One record means that the repeated report didn't make a second fight.
        EXPECT_EQ(records.Result()->AreaHistoryPlayerItems().size(), 1);
    });
}

TEST_F(PlaythroughTest, WhoWasAttackedInTheArenaFindsItThere) {
    // The other player joins the same server and picks this one by the id of his role.
    Playthrough::WithPlenty = false;
    Play([](Playthrough& game) {
        game.Register();
        SecondPlayer berta("berta");
        const uint64_t own = VK_Base::Data::AccountInfo::GetInstance().accountRoleInfo->onlyId;
        // The attacker wins, so it stands as a defeat in the records of the one attacked, and not
        // as an attack of his own.
        Attack(berta, own, true);
        // The news comes by itself while he is elsewhere in the game; no request of his has
        // brought it.
        game.Until("the news", [] { return ArenaMainUIFormState::HasNewBattle(); });
        const auto records = Msg::Ask<Msg::C2SApplyAreaRecordInfo>();
        game.Until("the records", [&] { return records.IsDone(); });
        const auto& fights = records.Result()->AreaHistoryPlayerItems();
        Check(fights.size() == 1 && !fights[0]->IsAttack() && !fights[0]->IsVictory(), "no defeat in the records");
        Check(fights[0]->TargetPlayer()->PlayerInfo()->Name() == "berta", "by somebody else");

        // While he looks at it, what has changed shows.
        VKUIManager::Open("ArenaMainUIForm", UIScene::OutSide);
        game.SeeText("m_fenshu", "0");
        // This attack fails, and the one attacked gets 8 points for it. The screen stays open all
        // the time, so the number has to change without being opened again.
        Attack(berta, own, false);
        game.SeeText("m_fenshu", "8");
    });
}
