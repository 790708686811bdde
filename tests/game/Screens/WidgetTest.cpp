/*
 * Checks small pieces of the interface one at a time, from reward lists, tips and page turns to
 * pooled figures, chests, shops and rankings. A test that depends on game data first swaps in a
 * few config rows or sets fields of the shared account. It then opens a form or hangs an item
 * under a bare node, lets time pass so that loading and animation can run, and reads the nodes and
 * texts that result. Server replies come in through Answer and news within the game through
 * TriggerBus. Two tests need no screen and call their function directly.
 */
#include "engine/App/Application.h"
#include "game/Account/State/AccountNews.h"
#include "game/Account/State/TaskState.h"
#include "game/Screens/Common/ItemDesUIItem.h"
#include "game/Screens/Common/LockUIForm.h"
#include "game/Screens/Common/RewardUIForm.h"
#include "game/Screens/Common/RuleUIForm.h"
#include "game/Screens/Common/TipsFrame.h"
#include "game/Screens/Common/TipsUIForm.h"
#include "game/Screens/Levels/MapItems.h"
#include "game/Screens/Ranks/RankBoard.h"
#include "game/Screens/SpinePoolsManager.h"
#include "game/Screens/Tools/RewardTools.h"
#include "game/Screens/Tools/RowValue.h"
#include "game/Screens/Tools/StillScreen.h"
#include "game/Screens/Widgets/AttributeAddUIItem.h"
#include "game/Screens/Widgets/GuideFollowTag.h"
#include "game/Screens/Widgets/Presentation.h"
#include "game/Screens/Widgets/Tabs.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Economy/ShopConfig.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Messages/CommonPlayerInfo.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/RankBaseData.h"
#include "game/Tables/Messages/S2CFourteenShopBuy.h"
#include "game/Tables/Messages/S2CGetFourteenInfo.h"
#include "game/Tables/Messages/S2CTakeBarrierAdoptReward.h"
#include "game/World/Scenes/GameManager.h"
#include "tests/game/Screens/FormFixture.h"

using namespace VK_UI;
using namespace VK_Base::Data;
using testing::ElementsAre;

namespace {

class WidgetTest : public FormTest {
protected:
    // What a row of the item table opens.
    Engine::Ref<ItemDesUIItem> Describe(const std::string& row) {
        // The row given here takes the place of the table, so the front entry below is the one
        // just written. The form gets a bare pointer to it, and the table stays its owner.
        Replace("ItemDataConfig", {row});
        return Open<ItemDesUIItem>(UIScene::UIItem, Boxed(DataConfig::Get<ItemDataConfig>().values.front().get()));
    }
};

}  // namespace

// The goods are mixed on purpose: plain items, a piece of equipment with its own data, and ids far
// apart. The list must keep the order in which they were given and not sort by id or kind.
TEST_F(WidgetTest, RewardsShowInOrderAndATapDescribesOne) {
    const auto sword = std::make_shared<EquipmentInfo>();
    sword->level = 12;
    Open<RewardUIForm>(UIScene::OutSide,
                       std::vector<RewardUIForm::RewardDetail>{
                           {1, 30}, {10001, 1}, {.id = 30001, .num = 1, .equipmentInfo = sword}, {50000, 1}, {2, 5}});
    const auto items = Player.Node("RewardUIForm(Clone)")->GetComponentsInChildren<RewardItem>(true);
    std::vector<int32_t> ids;
    for (const auto& item : items) ids.push_back(item->currentId);
    EXPECT_THAT(ids, ElementsAre(1, 10001, 30001, 50000, 2));
    EXPECT_EQ(items[0]->m_desText->GetText(), "铜币X30");
    // The 12 is the level of the sword, so it shows that the equipment's own data has reached its
    // icon.
    EXPECT_THAT(Player.Texts("RewardUIForm(Clone)"), testing::IsSupersetOf({"30", "渡娘玛伦", "12"}));

    items[0]->RareButton->Invoke();
    Pass(1);
    EXPECT_EQ(Player.Text("ItemDesUIItem(Clone)/m_ItemName"), "铜币");
}

// Id 1 comes as 30 and later as 12, and shows once as 42 at its first place. Id 20001 comes twice
// as well but stays two entries of one, so goods of that kind must not be merged.
TEST(RewardTest, LotsOfTheSameGoodsShowAsTheirSum) {
    std::vector<std::shared_ptr<Msg::Item>> given;
    for (const auto& [id, count] : {std::pair(1u, 30u), {2, 5}, {20001, 1}, {1, 12}, {20001, 1}}) {
        const auto& item = given.emplace_back(std::make_shared<Msg::Item>());
        item->SetId(id);
        item->SetNum(count);
    }
    std::vector<std::pair<int32_t, int32_t>> shown;
    for (const auto& reward : VKTools::RewardsOf(given)) shown.emplace_back(reward.id, reward.num);
    EXPECT_THAT(shown, ElementsAre(std::pair(1, 42), std::pair(2, 5), std::pair(20001, 1), std::pair(20001, 1)));
}

TEST_F(WidgetTest, APageStaysUntilTheNextOneIsFilled) {
    std::vector<Engine::Ref<Engine::SceneObject>> pages;
    for (const char* page : {"<Image name='One' at='fill'/>", "<Image name='Two' at='fill' active='false'/>",
                             "<Image name='Three' at='fill' active='false'/>"})
        pages.push_back(Show(page));
    Pass(0.1);
    // The turn is asked for while the new page is still empty, and its content starts to load just
    // afterwards. The old page therefore has to stay until that load is done.
    const auto turn = [&](size_t page) {
        TurnTo(pages[page], pages);
        return Engine::Assets::Instantiate("UI/GalleryItem.xml", pages[page]);
    };
    const auto isFree = [&](size_t page) { return Player.IsFree(pages[page]->Name()); };
    const auto item = turn(1);
    // In each frame one page must be within reach. Until the item is done that has to be page 0;
    // afterwards page 0 may linger for a moment, but as soon as it isn't free, page 1 must be.
    for (int frame = 0; frame < 30; ++frame, Pass(0.016)) EXPECT_TRUE(isFree(item.IsDone() && !isFree(0) ? 1 : 0));
    EXPECT_FALSE(pages[0]->IsActiveSelf());

    // He changes his mind before the first one shows.
    const auto given = turn(0), chosen = turn(2);
    // No time has passed since the two turns, so neither target is filled and page 1 still stands.
    // Of the two the later wins: page 2 shows in the end, and page 0 must not come up although its
    // item was loaded too.
    EXPECT_TRUE(isFree(1));
    Pass(0.5);
    EXPECT_TRUE(isFree(2));
    EXPECT_FALSE(pages[0]->IsActiveSelf() || pages[1]->IsActiveSelf());
}

TEST_F(WidgetTest, AWashedRelicIsRefilledOnceEachTime) {
    const auto relic = std::make_shared<RelicEquipmentInfo>();
    relic->onlyId = 7;
    relic->id = 80001;
    const auto item = Engine::SceneObject::Create("Item", Root.Get());
    // The form is a mere host here: items are added through a form, so an empty one is opened to
    // carry the icon.
    UIFormBase* const form = Open<RewardUIForm>(UIScene::OutSide).Get();
    form->AddItem<RewardItem>(item, "UIItem/RewardItem", RewardItemDetail{.id = 80001, .relicEquipmentInfo = relic});
    Pass(0.1);
    for (int wash = 1; wash <= 12; ++wash) {
        // The news carries a fresh copy with the same onlyId, as a new object and not the one on
        // show. The check below reads the old object, so the icon must write the new score into
        // the relic it was given. Twelve rounds show that it goes on listening after the first.
        const auto washed = std::make_shared<RelicEquipmentInfo>(*relic);
        washed->score = wash;
        AI::TriggerBus::PostTrigger(RelicWashed, washed);
        Pass(0.1);
        EXPECT_EQ(relic->score, wash);
    }
}

TEST_F(WidgetTest, WaysToAnItemAreOpenWhenThePlayerHasComeThatFar) {
    AccountInfo::GetInstance().accountCurrentMapId = 29;
    AccountInfo::GetInstance().accountUnlockFunc = {9};
    Describe(
        R"({"id": 5, "itemAccess": "A:b, C,D,E", "sourceText": "one,two,three,four,five", "sourceLevelID": "0,30,29,0", "lockId": [0, 0, 9, 8]})");
    // The player stands at level 29 and has function 9. The first way asks for nothing and is
    // open; the second needs level 30 and is shut; the third needs 29 and function 9, so reaching
    // the level exactly is enough; the fourth lacks function 8. There are five texts but four
    // targets, which leaves the fifth row without a button.
    const auto rows = Player.Node("ItemDesUIItem(Clone)")->GetComponentsInChildren<ItemDesFromUIItem>(true);
    std::vector<bool> open;
    for (const auto& row : rows) open.push_back(row->mGoButton->Object().IsActiveSelf());
    EXPECT_THAT(open, ElementsAre(true, false, true, false, false));  // the last one leads nowhere
    // Going somewhere has to close the description, or it would lie over the screen it leads to.
    rows[0]->mGoButton->Invoke();
    Pass(1);
    EXPECT_FALSE(VKUIManager::Has<ItemDesUIItem>());
}

TEST_F(WidgetTest, OnlyGoldDiamondsThatThePlayerHasAreExchanged) {
    // Item 17 is what gets exchanged, and five of them are the upper limit for all that follows.
    AccountInfo::GetInstance().accountItems = Engine::OrderedMap<int32_t, int32_t>{{17, 5}};
    Describe(R"({"id": 2})");
    const std::string panel = "ItemDesUIItem(Clone)/SunCrystal/";
    const auto input = Player.Node(panel + "m_inputJinZuan")->GetComponent<Engine::TextInput>();
    struct Case {
        const char* Typed;
        const char* Gold;
        const char* Diamonds;
    };
    // The cases build on each other, as a refused entry leaves the number before it. One gold
    // gives ten diamonds: 3 gives 30, 0 is refused and 3 stays, 8 is cut to the five he has, and
    // neither an empty text nor a letter changes that 5.
    for (const auto& [typed, gold, diamonds] :
         {Case{"3", "3", "30"}, {"0", "3", "30"}, {"8", "5", "50"}, {"", "5", "50"}, {"x", "5", "50"}}) {
        input->SetText(typed);
        EXPECT_EQ(input->GetText(), gold) << typed;
        EXPECT_EQ(Player.Text(panel + "m_zuanNum"), diamonds) << typed;
    }
    // The count starts at 5, the limit, so the plus does nothing and the two minus presses lead to
    // 4 and 3.
    for (const char* button : {"m_Add", "m_jian", "m_jian"}) {
        EXPECT_TRUE(Player.Click(panel + button));
        Pass(0.4);
    }
    EXPECT_EQ(input->GetText(), "3");
}

// The time that a tip stays, in whole seconds, before it fades; also in a pause.
TEST_F(WidgetTest, TipsGoByThemselves) {
    // With game time at a standstill, a tip that counted scaled time would never go.
    Engine::Time::SetScale(0);
    for (const auto& [seconds, stays] : {std::pair(0.5f, 0.0), {2.9f, 2.0}}) {
        UIFormBase::ShowTips("Hello", seconds);
        EXPECT_FALSE(StillScreen::Exists());  // who goes on meanwhile is heard
        Pass(0.1);
        EXPECT_TRUE(stays == 0 || VKUIManager::Has<TipsUIForm>());
        // For 2.9 seconds the tip stays 2 whole ones and then fades. This wait ends 2.8 seconds
        // after it appeared, so a tip that used its full 2.9 would still be there and fail the
        // test.
        Pass(stays + 0.7);
        EXPECT_FALSE(VKUIManager::Get<TipsUIForm>()) << seconds;
    }
    // The scale is global, so it has to be put back for whatever runs next.
    Engine::Time::SetScale(1);
}

TEST_F(WidgetTest, ANoticeThatComesAgainLiesOnTopForItsWholeTime) {
    UIFormBase::ShowTips("Hello");
    Pass(1.5);
    const auto tip = VKUIManager::Get<TipsUIForm>();
    TipsFrame::Show("Read this");
    Pass(0.1);
    UIFormBase::ShowTips("Hello");
    // Later siblings are drawn over earlier ones, so being the last child means lying above the
    // notice that came in between.
    EXPECT_EQ(tip->Object().Parent()->Children().back(), &tip->Object());
    Pass(1.5);
    // It is now 3.1 seconds since the first call but 1.5 since the second, from which the time
    // must count. The reference dates from before the repeat, so the same tip must have been kept
    // and not replaced.
    EXPECT_TRUE(tip && !tip->IsClosing());
}

TEST_F(WidgetTest, UnlockedFunctionsAreAnnouncedWithTheirNames) {
    Replace("LockDataConfig", {R"({"id": 1, "Name": "LockConfig_Name_1", "icon": "a"})", R"({"id": 2, "icon": "1"})",
                               R"({"id": 9, "Name": "LockConfig_Name_9", "icon": "b"})"});
    // Of the four ids two are shown. Id 2 has a row but no name and is left out, and 77 has no
    // row, which is logged without stopping the 9 behind it.
    Open<LockUIForm>(UIScene::OutSide, std::vector<int32_t>{1, 2, 77, 9});
    std::vector<std::string> names;
    for (const auto& item : Player.Node("LockUIForm(Clone)")->GetComponentsInChildren<LockUIItem>(true))
        names.push_back(item->Object().FindAnywhere("m_name")->GetComponent<Engine::Text>()->GetText());
    EXPECT_THAT(names, ElementsAre("活动", "商店"));
    EXPECT_THAT(Logged.Take(), testing::Contains(testing::HasSubstr("功能配置不存在: 77")));
}

TEST_F(WidgetTest, TheGameWaitsWhileThePlayerReadsTheRules) {
    const auto form = Open<RuleUIForm>(UIScene::Battle, true);
    EXPECT_TRUE(Varnok::GameManager::TimeScalePause());
    const std::string pages = "RuleUIForm(Clone)/";
    // Pages run from 1 to 4, and a number outside is brought to the nearest end: 0 shows page 1
    // and 9 shows page 4. The arrow that would lead beyond an end is hidden.
    for (const auto& [page, left, right] :
         {std::tuple(0, false, true), {2, true, true}, {4, true, false}, {3, true, true}, {9, true, false}}) {
        form->SetCurrentPage(page);
        EXPECT_EQ(Player.IsActive(pages + "m_LeftButton"), left) << page;
        EXPECT_EQ(Player.IsActive(pages + "m_RightButton"), right) << page;
        EXPECT_TRUE(Player.IsActive(pages + "m_page" + std::to_string(std::clamp(page, 1, 4))));
    }
    // Closing the rules must also lift the pause that opening them has set, or the battle would
    // stand still.
    Player.Node(pages + "m_Shadow")->GetComponent<Engine::Button>()->Invoke();
    EXPECT_FALSE(Varnok::GameManager::TimeScalePause());
}

TEST_F(WidgetTest, FiguresWaitInTheirPool) {
    Show("<Object name='MaskAndTips'><Object name='m_SpineLoad' active='false'/></Object>");
    const auto holder = Root->Find("MaskAndTips/m_SpineLoad"), stage = Engine::SceneObject::Create("Stage", Root.Get());
    using Pool = SpinePoolsManager;
    // The flag decides whether ReleaseSpine may remove the figure later: mira may go, kept has to
    // stay until the whole pool is cleared.
    Pool::SyncPreloadSpine("mira", true);
    Pool::SyncPreloadSpine("kept", false);
    EXPECT_EQ(holder->ChildCount(), 2u);
    const auto mira = Pool::SetSpineToParent(Pool::SpineAniType::Spine, "mira", stage);
    EXPECT_EQ(mira->Parent(), stage.Get());
    Pool::ReleaseSpine("mira");  // it is on the stage
    EXPECT_TRUE(mira);
    // This takes mira off the stage. Only now does the release that was ignored above have an
    // effect on her.
    Pool::ResetAllSpine();
    for (const char* name : {"mira", "kept"}) Pool::ReleaseSpine(name);
    Pass(0.1);
    EXPECT_FALSE(mira);
    EXPECT_EQ(holder->ChildCount(), 1u);
    Pool::ClearAllHandle();
    Pass(0.1);
    EXPECT_EQ(holder->ChildCount(), 0u);
}

TEST_F(WidgetTest, ATutorialLeadsFromStepToStep) {
    GuideFollowTag::Tags steps;
    for (const auto& [name, next] : {std::pair("first", "second"), {"second", "first"}, {"third", ""}}) {
        steps.push_back(Show("<Image name='Step'><Button name='Next'/></Image>")->AddComponent<GuideFollowTag>());
        steps.back()->mName = name;
        steps.back()->mNextName = next;
    }
    // The names of all lit steps are joined, so two at once would read "firstsecond" and none
    // would give an empty text. Either fails the comparison.
    const auto shown = [&] {
        std::string names;
        for (const auto& step : steps) names += step->Object().IsActiveSelf() ? step->mName : "";
        return names;
    };
    GuideFollowTag::Guide(steps, "first");
    // The two steps point at each other, so each is shown again and again. If a showing left
    // another listener on the button, one press would count several times in later rounds.
    for (int round = 0; round < 20; ++round) {  // always with one step for a click
        EXPECT_EQ(shown(), round % 2 ? "second" : "first");
        steps[round % 2]->mNextButton->Invoke();
    }
    GuideFollowTag::Guide(steps, "third");
    // The third step names no next one, so it has no button to press.
    EXPECT_FALSE(steps[2]->mNextButton->Object().IsActiveSelf());
}

TEST(Bonuses, AreWrittenWithoutNeedlessDecimals) {
    for (const auto& [value, add, text] : {std::tuple(0.125f, 0.0f, "12.5"), {0.1f, 0.0f, "10"}, {0.2f, 5.0f, "25"}})
        EXPECT_EQ(AttributeAddUIItem::BackNum(value, add), text);
}

TEST_F(WidgetTest, ANodeComesInOneWayAndThenInAnother) {
    const auto node = Show("<Image name='Sign' size='50,50' active='false'/>");
    // The node is still inactive here, so the kinds of animation can be set before its first
    // showing starts them.
    const auto animation = node->AddComponent<AnimationComponent>();
    animation->mOpenAnitmationType = AnitmationType::SmallToBig;
    animation->mOpenAnitmationNextType = AnitmationType::MoveTo;
    animation->mData.mMovePosition = {100, 0};
    const auto place = [&] { return node->GetComponent<Engine::Rectangle>()->AnchoredPosition().x; };
    const float start = place();
    for (int visit = 0; visit < 2; ++visit) {  // each time from its own place
        node->SetActive(true);
        EXPECT_EQ(node->LocalScale().x, 0);
        Pass(0.6);
        EXPECT_EQ(node->LocalScale().x, 1);
        Pass(0.6);
        // The move is an offset from where the node stands. On the second visit it must begin at
        // the start again, or it would end at 200 instead of 100.
        EXPECT_FLOAT_EQ(place(), start + 100);
        node->SetActive(false);
    }
}

TEST_F(WidgetTest, ATouchLeavesAMarkForAMoment) {
    const auto touches = Show(
        "<Object name='Touches' at='fill'><VK_UI.TapScreenEffect mTap='./Mark'/>"
        "<Image name='Mark' size='10,10' active='false'/></Object>");
    Engine::Input& player = Engine::Application::Player();
    player.MovePointer({100, 80});
    player.Press(Engine::PointerButton::Left);
    Frames(1);
    EXPECT_TRUE(touches->Child(0).IsActive());
    // The input belongs to the application and not to this test, so the button mustn't stay
    // pressed after it.
    player.Release(Engine::PointerButton::Left);
    player.BeginFrame();
    Pass(0.4);
    EXPECT_FALSE(touches->Child(0).IsActive());
}

TEST_F(WidgetTest, AChestOpensOnceWhenThePlayerHasComeThatFar) {
    Replace("BigmapDataConfig", {R"({"id": 1, "box1": {"1": 5, "2": 3}, "box2": {"1": 9}})"});
    Replace("MapDataConfig", {R"({"id": 1, "chapter_id": 1})", R"({"id": 2, "chapter_id": 1})"});
    AccountInfo& account = AccountInfo::GetInstance();
    account.accountMapInfos = {{1, 1, 0}, {2, 0, 0}};
    account.accountMainLevelChapterInfos = {{1, {}}};
    const auto boxes = LevelChestBox::Of(*DataConfig::Get<BigmapDataConfig>().values.front());
    ASSERT_EQ(boxes.size(), 2u);
    UIFormBase* const form = Open<RewardUIForm>(UIScene::OutSide).Get();
    const auto show = [&](const char* name, const LevelChestBox& box) {
        const auto holder = Engine::SceneObject::Create(name, Root.Get());
        form->AddItem<LevelBoxUIItem>(holder, "UIItem/LevelBoxUIItem", box);
        Pass(0.2);
        return holder;
    };
    const auto first = show("First", boxes[0]), second = show("Second", boxes[1]);
    const auto shows = [](const auto& box, const char* node) { return box->FindAnywhere(node)->IsActive(); };
    EXPECT_TRUE(shows(first, "m_Red"));
    EXPECT_FALSE(shows(second, "m_Red"));

    const auto tap = [&](const auto& box) {
        // The type of box is deduced, so the compiler needs the word template to read what follows
        // as a template call.
        box->FindAnywhere("m_Box")->template GetComponent<Engine::Button>()->Invoke();
        Pass(0.6);
    };
    tap(second);  // it only shows what is in it
    EXPECT_TRUE(shows(second, "m_Des"));
    tap(first);
    // The tap merely asks the server. Until its answer comes, the chest must not look taken.
    EXPECT_FALSE(shows(first, "m_Dg"));
    Msg::S2CTakeBarrierAdoptReward reply;
    reply.SetBigMapConfigId(1);
    // Boxes are counted from 0, so this is the first one, and the same 0 lands in the account
    // below.
    reply.SetBoxIndex(0);
    Answer(167, reply);
    EXPECT_TRUE(shows(first, "m_Dg"));
    EXPECT_FALSE(shows(first, "m_Red"));
    tap(first);
    EXPECT_TRUE(shows(first, "m_Des"));
    // The second tap has only shown the contents: the box is noted once.
    EXPECT_THAT(account.accountMainLevelChapterInfos.front().boxTakedInfo, ElementsAre(0));
}

TEST_F(WidgetTest, AWareIsBoughtWhereverItIsOffered) {
    Replace("SpecialShopDataConfig", {R"({"id": 7, "day": 1, "num": {"5": 20}, "price": {"2": 30}})"});
    // The name is a reference to the shared pointer of the form's state, so the checks below see
    // what the forms write there.
    const auto& data = FourteenGoalUIFormState::msFourteenTaskData = std::make_shared<Msg::S2CGetFourteenInfo>();
    Msg::S2CFourteenShopBuy reply;
    reply.SetConfigId(7);
    const auto ware = Boxed(DataConfig::Get<SpecialShopDataConfig>().values.front().get());
    // Tells whether the form is still open after the purchase. Both forms get the same answer, and
    // what differs is what they do with it.
    const auto buy = [&](const char* form) {
        VKUIManager::Open(form, UIScene::OutSide, ware);
        Pass(1);
        Player.Node(std::string(form) + "(Clone)/m_buy")->GetComponent<Engine::Button>()->Invoke();
        Pass(0.2);
        Answer(85, reply);
        Pass(1);
        return VKUIManager::GetByName(form) != nullptr;
    };
    EXPECT_TRUE(buy("ItemBuyUIForm"));  // stays open
    EXPECT_THAT(data->ShopBuyIds(), testing::IsEmpty());
    // This one closes and notes the ware. The first form is still open by now, yet 7 must be there
    // just once.
    EXPECT_FALSE(buy("SpecialItemShopUIForm"));
    EXPECT_THAT(data->ShopBuyIds(), ElementsAre(7));
}

TEST_F(WidgetTest, ARankingOfABossSaysHowHardHeWas) {
    Replace("BossChallengeDataConfig", {R"({"id": 3, "level": 2})", R"({"id": 4, "level": 6})"});
    UIFormBase* const form = Open<RewardUIForm>(UIScene::OutSide).Get();
    const struct {
        RankType Type;
        uint32_t Rank;
        uint64_t Boss;
        std::vector<std::string> Words;
    } cases[] = {{RankType::boss, 9, 3, {"躁动"}},
                 {RankType::boss, 9, 4, {"噩梦"}},
                 {RankType::boss, 0, 3, {}},
                 {RankType::Trial, 9, 3, {}}};
    const auto holder = Engine::SceneObject::Create("Place", Root.Get());
    const auto adding = form->AddItem<RankUIItem>(holder, "UIItem/RankUIItem");
    Pass(0.2);
    // One row is filled anew for each case, so it must also wipe what the last one wrote. The
    // third case, with rank 0, follows one that showed words and has to end with none; in the
    // fourth the boss id counts for nothing, as the ranking is of another type.
    for (const auto& one : cases) {
        RankInfo info{one.Type, std::make_shared<Msg::RankItem>()};
        info.mRankItemData->SetPlayerInfo(std::make_shared<Msg::CommonPlayerInfo>());
        info.mRankItemData->SetRankInfo(std::make_shared<Msg::RankBaseData>());
        info.mRankItemData->RankInfo()->SetExtraId(one.Boss);
        info.mRankItemData->RankInfo()->SetRank(one.Rank);
        adding.Result()->Show(info);
        Pass(0.2);
        EXPECT_EQ(Player.Texts("Place/m_BossChallengeType"), one.Words) << one.Rank << " " << one.Boss;
    }
}
