/*
 * Checks when the red dots light up, without a server: the tests put messages and account data
 * straight into the static states and then ask a newly built tree of dots. The first test covers
 * the rules of the tree itself with made-up nodes; the others cover the rules of single panels.
 * Where the order of the dots matters, a form is attached that writes down each dot it is told to
 * show or hide. Most tests begin with a state in which nothing may light, and change one thing at
 * a time.
 */
#include "game/Account/State/SocialState.h"
#include "game/Account/State/TaskState.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Screens/Friends/FriendReds.h"
#include "game/Screens/Profile/ProfileReds.h"
#include "game/Screens/Ranks/RankReds.h"
#include "game/Screens/RedDots/HubDot.h"
#include "game/Screens/Shop/ShopReds.h"
#include "game/Screens/Tasks/SpecialShop.h"
#include "game/Screens/Temple/TempleReds.h"
#include "game/Tables/Config/ShopIds.h"
#include "game/Tables/Messages/FriendInfo.h"
#include "game/Tables/Messages/S2CApplyWaterTreasure.h"
#include "game/Tables/Messages/S2CGetFourteenInfo.h"
#include "game/Tables/Messages/S2CGetFriendsInfo.h"
#include "game/Tables/Messages/S2CGetRedInfo.h"
#include "game/Tables/Messages/S2CGetResourceRank.h"
#include "game/Tables/Messages/S2CGetTempleInfo.h"
#include "tests/game/Screens/FormFixture.h"

using namespace VK_UI;
using namespace VK_UI::RedDots;
using testing::ElementsAre;

namespace {

// A node whose need and lock are set by the test. It reports under its own name to ShowDot, so the
// form's list tells which node was updated and when.
struct Dot : BaseRed {
    Dot(std::string name, bool needs = false, bool locked = false)
        : Name(std::move(name)), Needs(needs), Locked(locked) {}
    bool Need() const override { return Needs; }
    bool IsLocked() const override { return Locked; }
    void UpdateRed(UIFormBase& screen) override { Light(screen, "ShowDot", Name); }
    std::string Name;
    bool Needs, Locked;
};

// Keeps what the nodes show on it.
class DottedForm final : public UIFormBase {
public:
    void ShowDot(const std::string& name, bool show) { Shown.push_back(name + (show ? "+" : "-")); }
    // Writes the id down as a name, so that a waiting reward 11 reads "11+".
    void ShowItemReward(int32_t id, bool show) { ShowDot(std::to_string(id), show); }
    void ShowOneTake(bool show) { ShowDot("all", show); }
    std::vector<std::string> Shown;
};

class RedDotTest : public FormTest {
protected:
    // The tests leave their data in static states and don't take it back themselves, so the
    // session is ended after each of them.
    ~RedDotTest() override { Lifetime::EndSession(); }
};

}  // namespace

// The dots reach the form's methods by these names, so they have to match the ones the nodes use.
ENGINE_REGISTER(DottedForm, UIFormBase)
    .Method("ShowDot", &DottedForm::ShowDot)
    .Method("ShowItemReward", &DottedForm::ShowItemReward)
    .Method("ShowOneTake", &DottedForm::ShowOneTake);

TEST_F(RedDotTest, ADotShowsForWhatLiesBelowItUnlessItIsLocked) {
    Dot root("root");
    const auto shop = std::make_shared<Dot>("shop"), closed = std::make_shared<Dot>("closed", false, true);
    root.AddChild(shop);
    root.AddChild(closed);
    // Adding the same child again changes nothing: two children remain.
    root.AddChild(shop);
    EXPECT_EQ(root.ChildList().size(), 2u);
    // The need of this node counts for nothing, neither above the lock nor for the node itself,
    // because its parent is locked.
    closed->AddChild(std::make_shared<Dot>("hidden", true));
    EXPECT_FALSE(root.NeedRed());
    EXPECT_FALSE(closed->ChildList().front()->NeedRed());

    const auto gift = std::make_shared<Dot>("gift", true);
    // A node has one parent at a time. Under the locked one the gift would stay dark; moved to the
    // shop it lights the shop and the root, and the locked node keeps only "hidden".
    closed->AddChild(gift);
    shop->AddChild(gift);  // it moves
    EXPECT_EQ(closed->ChildList().size(), 1u);
    EXPECT_EQ(gift->GetRoot(), &root);

    const auto screen = Engine::SceneObject::Create("Screen", Root.Get())->AddComponent<DottedForm>();
    root.Init(screen);
    // Children report before their parents and the root comes last.
    EXPECT_THAT(screen->Shown, ElementsAre("gift+", "shop+", "hidden-", "closed-", "root+"));
}

TEST_F(RedDotTest, RewardsOfTheRanksWaitUntilTheyAreTaken) {
    // Three levels offer a reward, but the answer below tells only of two: 10 is taken, 11 isn't,
    // and 12 isn't mentioned.
    Replace("MapCollectDataConfig", {R"({"id": 10, "rankReward": {"1": 1}})", R"({"id": 11, "rankReward": {"1": 1}})",
                                     R"({"id": 12, "rankReward": {"1": 1}})"});
    const auto ranks = std::make_shared<Msg::S2CGetResourceRank>();
    for (const auto& [id, taken] : {std::pair(10u, true), {11u, false}}) {
        const auto player = std::make_shared<Msg::ResourceRankPlayer>();
        player->SetConfigId(id);
        player->SetIsTake(taken);
        ranks->PlayerInfos().push_back(player);
    }
    // Without an answer nothing may light, though the rewards are in the table.
    EXPECT_FALSE(RedTree(RankPanel).NeedRed());
    RankUIFormState::mResourceRank = ranks;
    RedTree tree(RankPanel);
    EXPECT_TRUE(tree.NeedRed());
    const auto screen = Engine::SceneObject::Create("Screen", Root.Get())->AddComponent<DottedForm>();
    tree.Init(screen);
    // A level missing from the answer stays as dark as one already taken. The single waiting
    // reward is enough to light the dot for taking all.
    EXPECT_THAT(screen->Shown, ElementsAre("10-", "11+", "12-", "all+"));
}

TEST_F(RedDotTest, TheTempleWaitsForWhatThePlayerOwns) {
    using Page = TempleUIFormState::PageType;
    // Builds a new tree for each question, so every answer rests on the data as it is at that
    // moment.
    const auto ask = [](Page page) { return RedTree(TempleLeftButton, page).NeedRed(); };
    auto& account = VK_Base::Data::AccountInfo::GetInstance();
    account.accountHeroInfos.emplace_back().id = 10001;
    account.mHead = {100001};
    EXPECT_FALSE(ask(Page::eHero));  // the server hasn't told about the temple yet
    // The state and this variable share one message, so the changes below reach the dots without
    // being assigned again.
    const auto temple = TempleUIFormState::mTempleInfo = std::make_shared<Msg::S2CGetTempleInfo>();
    EXPECT_TRUE(ask(Page::eHero));
    EXPECT_FALSE(ask(Page::eSoldier));
    // The head 100001 counts on this page, the hero 10001 on the page of heroes. Once both ids are
    // entered in the temple, neither page has anything waiting.
    EXPECT_TRUE(ask(Page::eMap));
    temple->ConfigId() = {10001, 100001};
    EXPECT_FALSE(ask(Page::eHero));
    EXPECT_FALSE(ask(Page::eMap));
    account.accountItems = Engine::OrderedMap<int32_t, int32_t>{{21, 10}};  // the first reward of the bar
    EXPECT_TRUE(ask(Page::eMap));
    // The items are still there, but the reward they reach has now been taken.
    temple->SetMaxTakeId(1);
    EXPECT_FALSE(ask(Page::eMap));
}

TEST_F(RedDotTest, GiftsOfFriendsWaitForADay) {
    // Well after the first day, so that a day can be subtracted below without falling under zero.
    ServerTime::SetServerTime(20000 * 86400 + 5000);
    const auto now = static_cast<uint64_t>(ServerTime::GetNowServerSecondTime(false));
    const auto one = std::make_shared<Msg::FriendInfo>();
    one->SetInfo(std::make_shared<Msg::FriendBaseInfo>());
    FriendUIFormState::mGetFriendsInfo = std::make_shared<Msg::S2CGetFriendsInfo>();
    FriendUIFormState::mGetFriendsInfo->Friends() = {one};
    struct Case {
        uint64_t Received, Taken;
        bool Waits;
    };
    // In turn: never received, received just now, received exactly a day ago and therefore over,
    // and received but already taken.
    for (const auto& [received, taken, waits] :
         {Case{0, 0, false}, {now, 0, true}, {now - 86400, 0, false}, {now, now, false}}) {
        one->Info()->SetReceiveVitTime(received);
        one->Info()->SetTakeVitTime(taken);
        EXPECT_EQ(RedTree(FriendPanel).NeedRed(), waits) << received << " " << taken;
    }
}

TEST_F(RedDotTest, NewPortraitsShowInTheProfile) {
    EXPECT_FALSE(RedTree(HeadPanel).NeedRed());
    UserUIFormState::mRedInfo = std::make_shared<Msg::S2CGetRedInfo>();
    // This id belongs to a title, so it lights the dot of the titles and leaves that of the heads
    // dark.
    UserUIFormState::mRedInfo->ItemId() = {110001};
    EXPECT_FALSE(RedTree(HeadPanel).NeedRed());
    EXPECT_TRUE(RedTree(UserTitle).NeedRed());
}

TEST_F(RedDotTest, AWishingCoinCallsThePlayerOnceThereIsASpring) {
    auto& account = VK_Base::Data::AccountInfo::GetInstance();
    account.accountItems = Engine::OrderedMap<int32_t, int32_t>{{ItemId::WishingCoin, 1}};
    ActivityUIFormState::mWaterTreasureData = std::make_shared<Msg::S2CApplyWaterTreasure>();
    // The coin and the data are there, but the function is still locked, and that alone keeps the
    // dot dark.
    EXPECT_FALSE(RedTree(WaterGoRed).NeedRed());
    account.accountUnlockFunc = {FunctionId::WaterTreasure};
    EXPECT_TRUE(RedTree(WaterGoRed).NeedRed());
}

TEST_F(RedDotTest, AnAdvertOfTheFourteenDaysCallsThePlayerOnce) {
    // The name refers to the state itself, so the day and the purchases set here are what the hub
    // sees.
    const auto& days = FourteenGoalUIFormState::msFourteenTaskData = std::make_shared<Msg::S2CGetFourteenInfo>();
    days->SetDay(2);
    days->ShopBuyIds() = {5};
    // It is day 2 and ware 5 has been bought. The advert of day 1 waits until it has been seen,
    // that of day 3 is too early. The free ware 3 waits even when seen, ware 4 costs something,
    // and ware 5 is already bought.
    const struct {
        const char* Ware;
        bool Waits, WaitsWhenSeen;
    } cases[] = {
        {R"({"id": 1, "day": 1, "ifAd": true})", true, false},
        {R"({"id": 2, "day": 3, "ifAd": true})", false, false},
        {R"({"id": 3, "day": 2})", true, true},
        {R"({"id": 4, "day": 2, "price": {"2": 30}})", false, false},
        {R"({"id": 5, "day": 2})", false, false},
    };
    for (const auto& [ware, waits, waitsWhenSeen] : cases) {
        // The table holds just this one ware, so no other can light the dot, and front() below is
        // sure to find it.
        Replace("SpecialShopDataConfig", {ware});
        EXPECT_EQ(HubDot::Waits("m_Qrmb"), waits) << ware;
        // Showing the ware is what counts as seeing it; nothing is pressed or bought.
        VKUIManager::Open<SpecialShopItemUIItem>(UIScene::UIItem,
                                                 Boxed(DataConfig::Get<SpecialShopDataConfig>().values.front().get()));
        Pass(1);
        VKUIManager::CloseAllUI();
        VKUIManager::ClearCache();
        Pass(0.1);
        EXPECT_EQ(HubDot::Waits("m_Qrmb"), waitsWhenSeen) << ware;
    }
}
