/*
 * Checks that what is activated in the temple raises the attack of a hero, that the bar pays its
 * rewards and starts over, and that both outlast a new start of the game. The first Play works
 * through the pages and compares Ilva's attack and the item that counts the progress; the second
 * only reads what the first has left. TempleTest fills the account and the temple's state by hand
 * and looks at the order of a page without opening it.
 */
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/TempleState.h"
#include "game/Tables/Config/Ids.h"
#include "tests/game/Screens/FormFixture.h"
#include "tests/game/Screens/Playthrough.h"

using namespace VK_UI;
using VK_Base::Data::AccountInfo;
using Page = TempleUIFormState::PageType;

namespace {

int32_t AttackOfIlva() {
    // Goes straight through the result, so Ilva has to be in the account: call it only after
    // Register.
    return AccountInfo::GetInstance().FindHeroDetail(HeroId::Ilva)->realAtk();
}
// The progress is an ordinary item, which is why a command can raise it below.
int32_t Progress() {
    return AccountInfo::GetItemCount(ItemId::TempleProgress);
}

}  // namespace

TEST_F(PlaythroughTest, WhatIsInTheTempleMakesTheArmyStronger) {
    Play([](Playthrough& game) {
        game.Register();
        const int32_t before = AttackOfIlva();
        VKUIManager::Open("TempleUIForm", UIScene::OutSide);
        game.See("TempleHeroItem(Clone)");
        game.Pass(1);
        game.Picture("temple-heroes");

        // One hero alone, from his description; then all the others.
        game.Press("TempleHeroItem(Clone)/m_active");
        game.Pass(1);
        game.Picture("temple-hero");
        game.Press("HeroDesUIForm(Clone)/m_ActiveBtn");
        game.Until("a stronger hero", [=] { return AttackOfIlva() > before; });
        // Measured again, so that the wait for the others isn't satisfied by what the first hero
        // has brought.
        const int32_t withOne = AttackOfIlva();
        game.Press("m_GetAllHero");
        game.Until("the others", [=] { return AttackOfIlva() > withOne; });
        game.Until("nobody left", [&] { return game.IsActive("m_GetAllHero_Grey"); });
        game.Press("m_Soldier");
        game.Pass(1);
        game.Picture("temple-soldiers");
        game.Press("m_GetAllSoldier");
        game.Until("all soldiers", [] { return TempleUIFormState::PendingOf(Page::eSoldier).empty(); });
        game.Press("m_All");
        game.Pass(1);
        game.Picture("temple-luck");
        game.Press("TemplePotentialUIItem(Clone)/m_lock");
        game.See("LuckdbNewUIItem(Clone)/m_Around");
        game.Pass(1);
        game.Picture("temple-card");
        game.Press("LuckdbNewUIItem(Clone)/m_Luckdb");
        for (const char* page : {"m_Equipment", "m_Head", "m_Frame", "m_Title"}) {
            game.Press(std::string("m_AllPanel/Pages/") + page);
            game.Pass(1);
            // Leaves out the "m_": m_Head becomes temple-Head.
            game.Picture(std::string("temple-") + (page + 2));
            game.Press("m_ActiveAll");
            game.Until(page, [&] { return game.IsActive("m_ActiveAll_Grey"); });
        }

        // The bar: a later reward brings those before it along, and the last one begins it anew.
        const auto take = [&](size_t step) {
            const auto reward = game.Node("m_Reward")->Children()[step];
            reward->FindAnywhere("m_Rare")->GetComponent<Engine::Button>()->Invoke();
            game.Press("RewardUIForm(Clone)/m_barImg");
        };
        // Fills up to exactly 115, whatever the pages have brought so far. The whole bar takes 100
        // of it, so 15 must be left when it begins anew.
        game.Command(Engine::Format("item 21 {0}", 115 - Progress()));
        game.Until("a full bar", [] { return TempleUIFormState::CanTack(3); });
        AI::TriggerBus::PostTrigger(TempleChanged);
        game.Pass(1);
        const int32_t diamonds = AccountInfo::GetItemCount(ItemId::Diamonds);
        take(1);
        if (AccountInfo::GetItemCount(ItemId::Diamonds) != diamonds + 50)
            throw std::runtime_error("the first reward is lost");
        game.Picture("temple-bar");
        take(3);
        // Those 15 are enough for the first step again, which shows that the new bar has forgotten
        // what was taken from the old one.
        game.Until("a new bar", [] { return Progress() == 15 && TempleUIFormState::CanTack(0); });
    });
    Play([](Playthrough& game) {
        game.Press("m_StartButton");
        game.See("m_Zx");
        const auto& bonus = AccountInfo::GetInstance().GlobalPropertiesToHeroAndSoldier;
        if (!bonus || bonus->percentAtk <= 0) throw std::runtime_error("the temple is forgotten");
        if (!TempleUIFormState::CanTack(0) || Progress() != 15) throw std::runtime_error("the bar is forgotten");
    });
}

class TempleTest : public FormTest {
protected:
    // The temple's state is static and would outlive the test. The destructor runs even if an
    // assertion has ended the test early.
    ~TempleTest() override { Lifetime::EndSession(); }
};

TEST_F(TempleTest, PagesBeginWithWhatWaitsAndTheRarestOfIt) {
    Replace("SoldierDataConfig", {R"({"id": 20001, "rank": "Rare"})", R"({"id": 20002, "rank": "Legend"})",
                                  R"({"id": 20003, "rank": "Rare"})", R"({"id": 20004, "rank": "Epic"})",
                                  R"({"id": 20005, "rank": "Legend"})"});
    auto& account = AccountInfo::GetInstance();
    // All but 20002, and 20005 is in the temple already, so three are left to wait.
    for (const int32_t owned : {20001, 20003, 20004, 20005}) account.accountSoldierInfos.emplace_back().id = owned;
    TempleUIFormState::mTempleInfo = std::make_shared<Msg::S2CGetTempleInfo>();
    TempleUIFormState::mTempleInfo->ConfigId() = {20005};
    std::vector<int32_t> order;
    for (const auto* row : TempleUIFormState::RowsOf(Page::eSoldier)) order.push_back(row->id);
    // What waits comes first, the Epic before the two Rare ones. Then follows 20005, which is
    // done, and last 20002, which he doesn't own: being Legend helps neither of them past those
    // that wait.
    EXPECT_THAT(order, testing::ElementsAre(20004, 20001, 20003, 20005, 20002));
    EXPECT_THAT(TempleUIFormState::PendingOf(Page::eSoldier), testing::ElementsAre(20004, 20001, 20003));
}
