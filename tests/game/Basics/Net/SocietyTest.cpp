/*
 * Checks what players of one server do to each other, using a real GameServer with clients as well
 * as a Society on its own. Two static objects add a request handler and a timed job to the server;
 * the tests steer them through atomics, since they run while the test goes on. The first test
 * follows gifts, a refusal, a restart and a letter, the others cover the invented players and
 * levels won by a guest.
 */
#include "server/Society.h"

#include "engine/Core/Text.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/PlayerFacts.h"
#include "game/Tables/Messages/C2SBarrierBattleEnd.h"
#include "game/Tables/Messages/C2SBarrierBattleStart.h"
#include "game/Tables/Messages/C2SGetHeroes.h"
#include "game/Tables/Messages/CommonPlayerInfo.h"
#include "game/Tables/Messages/LineupBaseInfo.h"
#include "game/Tables/Messages/RedeemedCodes.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/S2CBarrierBattleEnd.h"
#include "game/Tables/Messages/S2CBarrierBattleStart.h"
#include "game/Tables/Messages/S2CGetHeroes.h"
#include "game/Tables/Messages/S2CNewMail.h"
#include "game/Tables/Messages/S2COpObject.h"
#include "game/Tables/Messages/S2CStaticInfo.h"
#include "server/Answer.h"
#include "server/Clock.h"
#include "server/Errors.h"
#include "server/GameServer.h"
#include "server/InventedPlayers.h"
#include "tests/engine/Files/TestFolder.h"
#include "tests/SecondPlayer.h"

using namespace Server;

namespace {

// A request that the game never sends: ten diamonds for a friend, of which a list keeps account.
std::atomic<uint64_t> s_friend = 0;
std::atomic<bool> s_refuse = false;
// Changes three things, namely the giver, the friend and the common list, and only then refuses if
// told to. A refusal therefore shows whether all three are undone together. An unknown friend is
// noticed by Find before anything has changed.
void Present(Player& player, const Msg::C2SGetHeroes&, Msg::S2CGetHeroes&) {
    Player& other = player.Others().Find(s_friend);
    player.ChangeItem(ItemId::Diamonds, -10);
    other.ChangeItem(ItemId::Diamonds, 10);
    player.Others().Common<Msg::RedeemedCodes>().Codes().push_back(other.Card()->Name());
    if (s_refuse) throw Refusal{TakenAlready};
}
const Answer s_present(Present);

// An hour after presents began, somebody gets a letter with the list.
std::atomic<uint64_t> s_letterTime = 0;
// Before its time it returns the time it is waiting for, otherwise 0. The exchange clears the
// time, so the letter goes out once, and a time of 0 means that none is planned.
uint64_t SendLetter(Society& all) {
    if (TimeStamp() < s_letterTime) return s_letterTime;
    if (!s_letterTime.exchange(0)) return 0;
    Msg::S2CNewMail letter;
    letter.SetMail(std::make_shared<Msg::Mail>());
    letter.Mail()->SetTitle(Engine::Join(all.Common<Msg::RedeemedCodes>().Codes(), " "));
    for (Player* player : all.Everybody())
        if (player->Role().Name() == "berta") player->Push(letter);
    return 0;
}
const Due s_letter(SendLetter);

// As he is told next; a new day brings other things, too.
uint32_t Diamonds(SecondPlayer& player) {
    // Reads on past news without diamonds and stops at the first that has them, so later news
    // stays for the next call. Gives 0 when there is none.
    while (const auto news = player.Hear<Msg::S2COpObject>())
        for (const auto& item : news->Item()->Update())
            if (item->Id() == ItemId::Diamonds) return item->Num();
    return 0;
}

// The folder is declared before the server and so outlives it. The clock is set back only after
// the server has stopped, so no running server sees time jump backwards.
class SocietyTest : public testing::Test {
protected:
    SocietyTest() { Restart(); }
    ~SocietyTest() override {
        m_server.reset();
        ClockAhead = 0;
    }
    // The new server opens the same accounts file as the last, which is how a test sees what was
    // kept.
    void Restart() {
        m_server.reset();
        m_server.emplace(GameServer::Options{.Accounts = m_folder / "Accounts.json"});
    }
    const TestFolder m_folder;
    std::optional<GameServer> m_server;
};

}  // namespace

TEST_F(SocietyTest, WhatPlayersDoToEachOtherHappensToAllOrToNone) {
    std::optional<SecondPlayer> anna(std::in_place, "anna", m_server->GameAddress());
    std::optional<SecondPlayer> berta(std::in_place, "berta", m_server->GameAddress());
    s_friend = berta->RoleId();
    ASSERT_TRUE(anna->Ask(Msg::C2SGetHeroes()));
    // Both begin with 100, so one present of ten leaves 90 and 110.
    EXPECT_EQ(Diamonds(*anna), 90);
    EXPECT_EQ(Diamonds(*berta), 110);
    s_refuse = true;
    EXPECT_FALSE(anna->Ask(Msg::C2SGetHeroes()));
    EXPECT_EQ(anna->Error(), TakenAlready);
    s_refuse = false;

    // It goes on after a restart.
    anna.reset();
    berta.reset();
    Restart();
    anna.emplace("anna", m_server->GameAddress());
    berta.emplace("berta", m_server->GameAddress());
    EXPECT_EQ(berta->RoleId(), s_friend);
    s_letterTime = TimeStamp() + 3600;
    ASSERT_TRUE(anna->Ask(Msg::C2SGetHeroes()));
    // The refused present left no trace: from 90 and 110, one more gives 80 and 120. Had it been
    // kept, these would be 70 and 130.
    EXPECT_EQ(Diamonds(*anna), 80);
    EXPECT_EQ(Diamonds(*berta), 120);
    s_friend = 5;
    EXPECT_FALSE(anna->Ask(Msg::C2SGetHeroes()));
    EXPECT_EQ(anna->Error(), NoSuchPlayer);

    // Brings the letter due without waiting an hour.
    ClockAhead = 3600;
    EXPECT_NEAR(static_cast<double>(anna->Hear<Msg::S2CStaticInfo>()->Time()), static_cast<double>(WallClock()), 5);
    const auto letter = berta->Hear<Msg::S2CNewMail>();
    ASSERT_TRUE(letter);
    // Two names for two accepted presents: the first survived the restart, and the refused one was
    // taken off the list with the rest.
    EXPECT_EQ(letter->Mail()->Title(), "berta berta");
}

TEST(Society, InventedPlayersAreReadyForWhateverAFeatureAsks) {
    Accounts accounts{{}};
    Society all(accounts);
    const auto everybody = all.Everybody();
    EXPECT_GE(everybody.size(), 40);
    std::set<std::string> names;
    // Begins at the extremes so that the first player replaces both.
    uint32_t weakest = ~0u, strongest = 0;
    for (Player* player : everybody) {
        EXPECT_TRUE(names.insert(player->Card()->Name()).second);
        EXPECT_GT(player->Card()->RoleId(), 100'000);
        EXPECT_EQ(player->Lineup().SoldierIds().size(), 5);
        weakest = std::min(weakest, player->Power());
        strongest = std::max(strongest, player->Power());
    }
    EXPECT_GT(strongest, 3 * weakest);
    // Each keeps his name, and nobody else gets it in another language.
    const uint64_t wren = everybody.front()->RoleId();
    const std::string name = everybody.front()->Card()->Name();
    // Switches between languages 0 and 1. A Society built anew under the other one must still give
    // the same ID the same name; the setting is global, so it is switched back.
    FirstLanguage = 1 - FirstLanguage;
    EXPECT_EQ(Society(accounts).Find(wren).Card()->Name(), name);
    FirstLanguage = 1 - FirstLanguage;
    accounts.Add("anna");
    Player& anna = all.Of(*accounts.Find("anna"));
    // Refused are the first player's name in either language, also with other case, a space or an
    // invisible character inside, then a name of nothing but blanks and invisible characters, and
    // one of 41 letters.
    for (const std::string& no : {std::string("小鹪鹩"), std::string("Wren"), std::string("w ren"),
                                  std::string("Wre\u200Bn"), std::string(" \u2060"), std::string(41, 'a')})
        EXPECT_THROW(all.CheckNewName(no, anna), Refusal) << no;
    EXPECT_NO_THROW(all.CheckNewName("Anna", anna));
    EXPECT_NO_THROW(all.CheckNewName("WREN", all.Find(wren)));  // he may write his own in another way
}

// The game that runs the server is in a battle royale, where levels mean other maps.
TEST_F(SocietyTest, OthersWinTheirLevelsWhateverTheHostDoes) {
    // The server shares this process and its global facts with the host, so the map set here must
    // not change how Anna's levels are looked up.
    PlayerFacts::BattleMap = MapType::Varnok;
    SecondPlayer anna("anna", m_server->GameAddress());
    for (const uint32_t level : {1u, 2u}) {
        Msg::C2SBarrierBattleStart start;
        start.SetConfigId(level);
        EXPECT_TRUE(anna.Ask(start));
        Msg::C2SBarrierBattleEnd end;
        end.SetConfigId(level);
        end.SetIsVictory(true);
        const auto won = anna.Ask(end);
        ASSERT_TRUE(won);
        // Each level is won for the first time, so each has to bring its first items.
        EXPECT_FALSE(won->FirstItems().empty());
    }
    Lifetime::EndBattle();
}
