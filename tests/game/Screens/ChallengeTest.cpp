/*
 * Plays boss battles and a resource level through the whole game, and tests some of their parts
 * alone. The playthroughs talk to a server, so a step that depends on its answer first waits until
 * the screen or the account shows it; going on at once would depend on the speed of the line. The
 * helpers at the top bring a player to the boss and into battle, and change strength or health
 * there. The later tests need no server: they check the verdict on a battle, the choice of levels
 * shown and the form for a reward.
 */
#include "engine/Audio/SoundPlayer.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/BossState.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Battle/InGamingData.h"
#include "game/Rules/Bonuses/UnitBonuses.h"
#include "game/Screens/Battle/BattleKind.h"
#include "game/Screens/Bosses/BossChallengeResultUIForm.h"
#include "game/Screens/Levels/CollectLevelUIForm.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/BossChallengeConfig.h"
#include "game/Tables/Messages/C2SBossBattleEnd.h"
#include "game/Tables/Messages/C2SBossBattleStart.h"
#include "game/Tables/Messages/C2SLogin.h"
#include "game/Tables/Messages/CommonPlayerInfo.h"
#include "game/Tables/Messages/S2CLogin.h"
#include "game/Tables/Messages/S2CResourceBarrierEnd.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Records/BattleRecords.h"
#include "game/World/Records/GrowthComponents.h"
#include "game/World/Scenes/GameManager.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"
#include "tests/game/Screens/BattleSteps.h"
#include "tests/game/Screens/FormFixture.h"

using namespace VK_UI;
using namespace Varnok;
using VK_Base::Data::AccountInfo, VK_Base::InGamingData;

namespace {

// A new player whose city is large enough.
void MeetTheBoss(Playthrough& game) {
    game.Register();
    game.Command("city 4");
    // The command is answered later. The form is opened after the account has the new level, so
    // that it finds the city large enough.
    game.Until("a larger city", [] { return AccountInfo::GetInstance().accountRoleInfo->mainCityLevel == 4; });
    VKUIManager::Open("BossChallengeUIForm", UIScene::OutSide);
    game.See("m_Animation");
}

void BeginWithLuck(Playthrough& game) {
    BattleBegins(game);
    game.Press(PlainLuck(game));
}

Engine::Entity Boss(Playthrough& game) {
    static const Engine::Query bosses = Engine::All<VK_Base::FinalBossComponent>();
    // The boss isn't there when the battle begins. The list is read again after the wait, since
    // the entity is needed and not just the count.
    game.Until("the boss", [] { return EntityWorldManager::World().Count(bosses) > 0; });
    game.Pass(1);
    return EntityWorldManager::World().Entities(bosses).front();
}

// Victories that count for the next stars of all soldiers.
int32_t TasksDone() {
    // Summed over all soldiers, so that the tests needn't know who fought; they compare two sums.
    int32_t sum = 0;
    for (const auto& soldier : AccountInfo::GetInstance().accountSoldierInfos) sum += soldier.soldierTaskCount;
    return sum;
}

// He and his soldiers, also those who come later, have ten times their attack and health.
void MakeHisArmyStrong() {
    VKTools::Bonus bonus;
    // A bonus comes on top of the whole: 9 is 900 percent more, so 100 becomes 1000. It needs the
    // hero's entity, so the battle must have begun.
    bonus.percentAtk = bonus.percentHp = 9;
    VKTools::ApplySideAttribute(PlayerSelfDatabase::entity, bonus);
}

void Hurt(Engine::Entity unit, int32_t damage) {
    // Health isn't lowered here. The damage waits in the unit's buffer until the world takes it
    // in, so a caller lets some time pass before looking.
    EntityCommonManager::AddBufferElement(unit, VK_Battle::HPReductionBuffer{.value = damage});
}

}  // namespace

// His account is used elsewhere while he fights, so that his battle leads nowhere. Then he comes back.
TEST_F(PlaythroughTest, ABattleEndsWithItsSession) {
    Play([](Playthrough& game) {
        MeetTheBoss(game);
        game.Click("m_Animation");
        game.Press("BossChallengeUIForm(Clone)/m_Start");
        BeginWithLuck(game);
        StayAtThisLevel();

        // Another window only logs in. That does no harm, also when the line is lost after it.
        Msg::C2SLogin login;
        login.SetUserName("maren");
        login.SetPassWord("secret");
        const auto window = Ask(login);
        game.Until("the other window", [&] { return window.IsDone(); });
        // The task is also done when the login has failed; then its result is null.
        Check(window.Result() != nullptr, "the other window can't log in");
        game.BreakLine();
        game.SeeTip("网络重连中 ...");
        game.MendLine();
        game.SeeTip("网络连接成功");
        // The sign of waiting must be gone before the second player comes. Otherwise the next look
        // for it would find the one from the broken line, and prove nothing.
        game.Until("the end of the waiting", [&] { return !game.IsActive("m_NetWaiting"); });

        // Lives to the end of this function, unlike the window above, which sent a single message.
        const SecondPlayer elsewhere("maren");
        game.See("m_NetWaiting");
        BattleKind::GiveUp();
        game.ReturnToLogin();
        game.SeeText("m_welcome", "maren");
        // An answer to the battle he gave up could still arrive and open the hub. Ten seconds give
        // it time to do so before the check.
        game.Pass(10);
        Check(!game.Has("MainUIForm(Clone)"), "he is in a hub without an account");
        game.Press("m_StartButton");
        game.ReadNews();
        game.Command("item 2 500");
    });
}

TEST_F(PlaythroughTest, ABossIsChallengedAndAResourceLevelWon) {
    Playthrough::ToldAgain = true;
    Play([](Playthrough& game) {
        // He takes half of the boss's life, and leaves.
        MeetTheBoss(game);
        game.Picture("boss-new");
        game.Click("m_Animation");
        game.Until("the end of the boss's entrance", [&] { return !game.IsActive("m_Animation"); });
        game.Pass(1);
        game.Picture("boss");
        game.Press("m_AllBossBtn");
        game.Pass(1);
        game.Picture("boss-all");
        game.Press("m_shutDialog");
        game.Press("BossChallengeUIForm(Clone)/m_Start");
        BeginWithLuck(game);
        StayAtThisLevel();
        const auto& boss = *BossBattleState::mBossData;
        // A little more than half: a boss with 1000 loses 510, and the record below must be above
        // 500.
        Hurt(Boss(game), static_cast<int32_t>(boss.hp / 2 + 10));
        game.Pass(1);
        game.Picture("boss-battle");
        game.Press("m_Setting");
        game.Press("m_giveup");
        game.Press("m_RButton");
        const std::string reward = "RewardUIForm(Clone)/Title", start = "BossChallengeUIForm(Clone)/m_Start";
        // Either of the two may come, so both are awaited; waiting for the reward alone would hang
        // on a slow line.
        game.Until("the result", [&] { return game.IsActive(reward) || game.IsActive(start); });
        if (!game.IsActive(start)) {  // on a slow line he leaves without it
            game.Press(reward);
            game.Pass(1);
            game.Picture("boss-result");
            game.Press("BossChallengeResultUIForm(Clone)/m_return");
        }
        game.See(start);
        // He left from the settings in the middle of a battle. A pause that outlasts it would hold
        // up whatever comes next.
        Check(!GameManager::TimeScalePause(), "a pause is left over");
        game.Until("the record", [&] { return BossBattleState::Record(boss.id) > boss.hp / 2; });
        game.Pass(1);
        game.Picture("boss-record");
        // Attempts are those left: 2 after this battle, and 1 after the next.
        Check(BossBattleState::Attempts() == 2, "the battle hasn't been counted");
        Check(AccountInfo::GetItemCount(ItemId::Breakstone) >= 30, "half of his life brings nothing");

        // Read before the second battle, so the wait further down is content with a victory in
        // that one or in the last.
        const int32_t before = TasksDone();
        // Another battle goes to its end.
        game.Press(start);
        BeginWithLuck(game);
        // Made before the bot plays, since it has to be there when the fanfare begins.
        const Engine::SoundRecorder heard;
        LetTheBotPlay(game);
        const std::string result = "BossChallengeResultUIForm(Clone)/m_return", plain = "BattleResultUIForm(Clone)";
        game.Until("the result", [&] { return game.IsActive(result) || game.IsActive(plain); });
        if (game.IsActive(result)) {
            game.Pass(2);
            const auto fanfares =
                std::ranges::count(heard.Started, "Sound/Victory.wav", &Engine::SoundRecorder::Sound::Clip);
            // The bool counts as 1 or 0: with a new record at least one fanfare is needed, without
            // it none is, and one does no harm.
            EXPECT_GE(fanfares, game.IsActive("m_BestYet")) << "a new record is mourned";
            game.Press(reward);
            game.Picture("boss-end");
            game.Press(result);
        } else {  // the line is too slow for the server's
            game.Press(plain + "/m_SoldierUI");
        }
        game.See(start);
        game.Until("one battle less", [] { return BossBattleState::Attempts() == 1; });

        // In the last one he surely falls, which also counts for the soldiers.
        Msg::Post<Msg::C2SBossBattleStart>();
        Msg::C2SBossBattleEnd won;
        won.SetMaxHp(boss.hp);
        Post(won);
        game.Until("the soldiers' tasks", [&] { return TasksDone() > before; });
        game.Press("BossChallengeUIForm(Clone)/m_return");

        VKUIManager::Open("CollectLevelUIForm", UIScene::OutSide);
        game.See("Level10000");
        game.Pass(1);
        game.Picture("collect");
        game.Press("Level10000/m_Gkimage");
        game.Pass(1);
        game.Picture("collect-level");
        game.Press("CollectLevelUIForm(Clone)/m_ready");
        // Read before the battle, so that the 900 are measured as a gain and not as what he
        // already had.
        const int32_t copper = AccountInfo::GetItemCount(ItemId::Copper);
        BeginWithLuck(game);
        MakeHisArmyStrong();  // or else he loses it once in some 200 times
        Check(LetTheBotPlay(game), "the bot loses the resource level");
        // The server moves him from 10000 to 10001 once it knows of the victory. Until then the
        // reward and the finished level can't be checked.
        game.Until("the next level", [] { return AccountInfo::GetInstance().accountCurrentResourceMapId == 10001; });
        EXPECT_FALSE(game.Has("BattleResultUIForm(Clone)")) << "the server hears of the victory too late";
        game.See("m_VictoryText");
        game.Pass(2);
        game.Picture("collect-victory");
        game.LeaveResult();
        Check(AccountInfo::GetItemCount(ItemId::Copper) >= copper + 900, "the level brings nothing");
        game.See("Level10000/m_Complete");
        game.Pass(1);
        game.Picture("collect-next");
    });
}

TEST_F(FormTest, ABossBattleEndsWithoutTheServerWhichHearsOfItLater) {
    InGamingData::mMapType = MapType::Boss;
    const auto verdict = BattleKind::Decide({GameEndMode::HeroDead, 100});
    // The first verdict stands: a second call with another end and another number gives back the
    // same one.
    EXPECT_EQ(BattleKind::Decide({GameEndMode::TimeOut, 200}), verdict) << "he is told twice";
    const Engine::Task<bool> answered = BattleKind::IsAnswered(verdict);
    Pass(5);
    // Still open after 5, done after 10 with false: the battle stops waiting and goes on without
    // an answer.
    EXPECT_FALSE(answered.IsDone());
    Pass(5);
    ASSERT_TRUE(answered.IsDone());
    EXPECT_FALSE(answered.Result());
    Pass(100);
    // Giving up the wait doesn't give up the message. It is still being asked 100 later, so the
    // server can hear of the battle when it is back.
    EXPECT_TRUE(Varnok::NetworkBytesMessageManager::IsAsking());
    Lifetime::EndBattle();
}

TEST(CollectLevelTest, SixLevelsShowAroundTheNextOne) {
    constexpr int32_t Last = 10050;
    // The window runs from two before the next level to three after it, 10010 giving 10008 to
    // 10013, and is pushed back inside at both ends. For 10001 it would begin at 9999, so it
    // begins at 10000. For 10048 it would end at 10051, so all six move back. 10051 means that all
    // are done.
    const std::tuple<int32_t, int32_t, int32_t> cases[] = {{10000, 10000, 10005},
                                                           {10001, 10000, 10005},
                                                           {10010, 10008, 10013},
                                                           {10048, 10045, 10050},
                                                           {10051, 10045, 10050}};
    for (const auto& [next, first, last] : cases)
        EXPECT_EQ(CollectLevelUIForm::Window(next, Last), std::pair(first, last)) << next;
}

TEST_F(FormTest, WhoHasBeenOvertakenStaysInSightForAMoment) {
    const auto end = std::make_shared<Msg::S2CResourceBarrierEnd>();
    end->SetConfigId(10004);
    end->SetPlayerNum(37);
    for (const char* name : {"Anna", "Brom"}) {
        end->PlayerInfos().push_back(std::make_shared<Msg::CommonPlayerInfo>());
        end->PlayerInfos().back()->SetName(name);
    }
    VKUIManager::Open("CollectRewardUIForm", UIScene::OutSide, end);
    Pass(0.5);
    // Of the two names the first is shown, beside the level's name and the number from the
    // message.
    EXPECT_EQ(Player.Text("m_LevelName") + " " + Player.Text("m_FriendName") + " " + Player.Text("m_num"),
              "蓝晶洞 Anna 37");
    // Half a second after opening, this click comes too early and closes nothing. The same click a
    // second later closes the form.
    Player.Click("m_Bg");
    Pass(1);
    EXPECT_TRUE(VKUIManager::GetByName("CollectRewardUIForm"));
    Player.Click("m_Bg");
    Pass(1);
    EXPECT_FALSE(VKUIManager::GetByName("CollectRewardUIForm"));
}
