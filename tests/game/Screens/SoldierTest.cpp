/*
 * Plays two long sessions through the screens: a soldier rises from his first star to a soul seal,
 * and a hero gains a potential once a talent allows it. A step presses a node by name, then waits
 * with Until for the account data to show the outcome. The first Play of a test registers and does
 * the work; the second enters by the start button and waits to find what was left. Steps build on
 * each other: stars, items and open windows carry over to the next.
 */
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/AccountNews.h"
#include "game/Account/State/HeroState.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Potentials/PotentialPage.h"
#include "game/Tables/Config/Growth/StarTaskConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/C2SBarrierBattleEnd.h"
#include "game/Tables/Messages/C2SBarrierBattleStart.h"
#include "game/Tables/Messages/S2CBarrierBattleEnd.h"
#include "tests/game/Screens/Playthrough.h"

using namespace VK_UI;
using namespace VK_Base::Data;

namespace {

constexpr int32_t Soldier = 20001;

const HeroInfo& Hero() {
    const auto& account = AccountInfo::GetInstance();
    return *FindId(account.accountHeroInfos, account.accountRoleInfo->heroId);
}
// Finds the soldier anew on each call, so a condition polled by Until sees the current data. He
// must already be in the account's list, as the result is dereferenced at once.
const SoldierInfo& Record() {
    return *FindId(AccountInfo::GetInstance().accountSoldierInfos, Soldier);
}
int32_t Attack() {
    return AccountInfo::GetInstance().FindSoldierDetail(Soldier)->realAtk();
}

void Give(Playthrough& game, int32_t item, int32_t count) {
    game.Command(Engine::Format("item {0} {1}", item, count));
}

// Ends with the big view closed and the soldier chosen, which the later presses on this form rely
// on. His icon is found under the title from his config, so a new title there needs no change
// here.
void OpenSoldiers(Playthrough& game) {
    VKUIManager::Open("SoldierUIform", UIScene::OutSide);
    game.See("m_starCount");
    game.Pass(3);
    game.Picture("soldiers");
    game.Press("m_OpenBigView");
    game.Pass(1);
    game.Picture("soldiers-all");
    game.Press("m_SoldierContent/" + SoldierConfig::Get(Soldier)->title + "/m_Icon");
    game.Press("m_CloseBigView");
}

}  // namespace

TEST_F(PlaythroughTest, WhatASoldierLearnsIsKeptAndCounts) {
    Play([](Playthrough& game) {
        game.Register();
        OpenSoldiers(game);
        game.Pass(3);
        game.Picture("soldier-new");

        // With what a new player has, he gets a star, and with it a place for a potential.
        const int32_t before = Attack();
        game.Press("m_LvupBtn");
        game.Until("a star", [] { return Record().star == 2; });
        EXPECT_GT(Attack(), before);
        game.Picture("soldier-tip");
        game.Press("m_Tip/m_OK");
        game.Press("m_potential1/lockopen");
        game.Until("two potentials", [] { return Record().potentialInfos.size() == 2; });
        game.Pass(3);
        game.Picture("soldier-potentials");

        // Another potential is offered, and taken.
        const int32_t old = Record().potentialInfos.EntryAt(0).first;
        // In a pair, first is the potential he has and second the one on offer. Taking it must
        // bring the offered value to first.
        game.Press("m_Refresh");
        game.See("m_ChangeBtn");
        game.Pass(1);
        game.Picture("soldier-choice");
        // He has paid for it, also when the game ends before he has chosen.
        const auto stones = [] { return AccountInfo::GetItemCount(ItemId::RareReforging); };
        const int32_t left = stones();
        VKUIManager::CloseUI<PotentialChangeUIForm>();
        // Without this wait, See below could be content with the button of the window that is just
        // closing.
        game.Until("the end of the choice", [] { return !VKUIManager::Has<PotentialChangeUIForm>(); });
        game.Press("m_Refresh");
        game.See("m_ChangeBtn");
        EXPECT_EQ(stones(), left);
        const int32_t offered = Record().potentialInfos.EntryAt(0).second;
        game.Press("m_ChangeBtn");
        game.Until("the new potential", [&] { return Record().potentialInfos.EntryAt(0).first == offered; });
        EXPECT_NE(old, offered);
        // m_Refresh was pressed twice, yet the count is only one short of 50: showing the open
        // offer again used up nothing.
        game.SeeText("m_updatenum", "49/50");
        game.Press("m_Odd");
        game.Pass(2);
        game.Picture("soldier-all-potentials");
        game.Press("m_ClosePotential");
        game.Press("m_AttributeToggle");
        game.Picture("soldier-attributes");

        // His task: to win a battle.
        game.Press("m_StarToggle");
        // The battle isn't fought: its start and its end are posted as messages with the same
        // config id, and the end names the soldier among those who took part.
        Msg::C2SBarrierBattleStart fight;
        fight.SetConfigId(1);
        Post(fight);
        Msg::C2SBarrierBattleEnd won;
        won.SetConfigId(1);
        won.SetIsVictory(true);
        won.CallSoliderIds() = {Soldier};
        Post(won);
        game.Until("the end of the task", [] { return Record().soldierTaskCount == 1; });
        // The battle went past the screens, so the test raises the trigger itself before it
        // presses the button of the finished task.
        AI::TriggerBus::PostTrigger(SoldiersChanged);
        game.Press("m_StarTaskComplete");
        game.Until("the next task", [] { return Record().soldierTaskTakeId == 1; });
        game.Pass(2);
        game.Picture("soldier-reward");
        game.Press("RewardUIForm(Clone)/m_barImg");
        game.Press("m_StarTaskDetail");
        game.Pass(2);
        game.Picture("soldier-tasks");
        game.Press("StarTaskUIGroup/m_task");
        EXPECT_TRUE(game.IsActive("StarTaskUIGroup"));
        game.Driver::Click(Engine::Vector2(20, 20));  // beside it
        EXPECT_FALSE(game.IsActive("StarTaskUIGroup"));

        // Soul seals begin with five stars, and the third one brings a skill.
        game.Press("m_HunYinLock");
        game.SeeTip("319");
        Give(game, SoldierConfig::Get(Soldier)->fragment.EntryAt(0).first, 1000);
        // Runs with star at 2, 3 and 4. The star is copied before the press, so the wait is for
        // exactly one more. Reaching 3 opens the skill's window and reaching 4 a tip; each is
        // closed, or it could lie over the next press.
        while (Record().star < 5) {
            const int32_t star = Record().star;
            game.Press("m_LvupBtn");
            game.Until("the next star", [star] { return Record().star == star + 1; });
            if (star + 1 == 3) game.Press("SkillDesUIForm(Clone)/m_ShutBtn");
            if (star + 1 == 4) game.Press("m_Tip/m_CancelBtn");
        }
        game.Press("m_openStarUp");
        game.Pass(2);
        game.Picture("soldier-stars");
        game.Press("m_closeStarup");
        const int32_t unsealed = Attack();
        game.Press("m_HunYinToggle");
        const auto canRaise = [&] { return game.Node("m_Lvup")->GetComponent<Engine::Button>()->IsInteractable(); };
        // Without ink the button must be dead; after the gift the wait is for the button itself,
        // not for the item count.
        Check(!canRaise(), "a soul seal for nothing");
        Give(game, ItemId::SoulInk, 100);
        game.Until("enough ink", canRaise);
        game.Press("m_Lvup");
        game.Until("a soul seal", [] { return Record().hunYinLevel == 1; });
        EXPECT_GT(Attack(), unsealed);
        game.Pass(3);
        game.Picture("soldier-seal-grows");
        game.Press("LvupNormalUIItem(Clone)/m_db");
        game.Pass(1);
        game.Picture("soldier-seal");
        game.Press("m_ShuXingPanel");
        game.Pass(2);
        game.Picture("soldier-seals");
    });
    Play([](Playthrough& game) {
        game.Press("m_StartButton");
        game.See("m_Zx");
        game.Until("the account", [] {
            return Record().star == 5 && Record().hunYinLevel == 1 && Record().soldierTaskTakeId == 1
                   && Record().potentialInfos.size() == 2;
        });
        OpenSoldiers(game);
        game.SeeText("m_starCount", "5");
    });
}

TEST_F(PlaythroughTest, AHeroLearnsWithTalents) {
    Play([](Playthrough& game) {
        game.Register();
        VKUIManager::Open("HeroUIform", UIScene::OutSide);
        game.Press("m_PotentialToggle");
        game.SeeText("m_Condition", VK_UI::Language("TalentNewConfig_Name_1"));
        game.Picture("hero-closed");

        VKUIManager::Open("TalentNewUIForm", UIScene::OutSide);
        game.Press("m_talent1");
        game.Press("m_ActiveBtn");
        game.Press("TalentNewUIForm(Clone)/m_return");
        game.Press("m_potential1/lockopen");
        game.Until("a potential", [] { return Hero().potentialInfos.size() == 1; });
        game.Press("m_Refresh");
        game.Press("m_CancelBtn");
        // A 0 in second means that no offer is open; declining must bring it back to that.
        game.Until("an answer", [] { return Hero().potentialInfos.EntryAt(0).second == 0; });
        game.Pass(1);
        game.Picture("hero-potentials");
    });
    Play([](Playthrough& game) {
        game.Press("m_StartButton");
        // The first session refreshed once and this one not at all, so the 1 must come with the
        // account.
        game.Until("what is left for today", [] { return HeroUIformState::mPotentialCount == 1; });
    });
}
