/*
 * Sends hand-made frames through a MessageReceiver and looks at what the account and the static
 * state of the screens hold afterwards. Push frames a message under a numeric id and answers
 * whether somebody took it. Further tests cover which auction messages answer the player's own
 * bid, listeners that come and go, and two keepers for one message. The state outlives a test, so
 * the fixture recreates the account after each one.
 */
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/HeroState.h"
#include "game/Account/State/LevelState.h"
#include "game/Account/State/RoyaleMatch.h"
#include "game/Account/State/ShopState.h"
#include "game/Account/State/SocialState.h"
#include "game/Account/State/TaskState.h"
#include "game/Basics/Net/MessageReceiver.h"
#include "game/Basics/Net/OwnReply.h"
#include "game/Basics/Net/Push.h"
#include "game/Tables/Config/Economy/AuctionConfig.h"
#include "game/Tables/Messages/MsgAll.h"
#include "tests/game/Tables/Config/TableFixture.h"

using VK_Base::Data::AccountInfo;
using namespace VK_UI;

namespace {

class PushTest : public TableTest {
protected:
    PushTest() { m_receiver.Initialize(); }
    // Recreating the account also empties what screens keep for it, such as mActTalentIds, so the
    // next test doesn't inherit it. It happens before the base class cleans up.
    void TearDown() override {
        AccountInfo::RecreateInstance();
        TableTest::TearDown();
    }

    // As the server frames it.
    static Varnok::NetBytes Frame(uint16_t id, const Msg::Message& message, uint32_t error = 0) {
        // The head has the id at 0 and the error at 6; the bytes between stay zero. The body
        // follows after the ten bytes.
        Varnok::NetBytes frame(10);
        std::memcpy(frame.data(), &id, 2);
        std::memcpy(frame.data() + 6, &error, 4);
        message.WriteTo(frame);
        return frame;
    }
    // Answers whether somebody took it.
    bool Push(uint16_t id, const Msg::Message& message, uint32_t error = 0) {
        return m_receiver.TryResponse(Frame(id, message, error));
    }

private:
    Varnok::MessageReceiver m_receiver;
};

// The first message has only three fields, the second brings records as well; the receivers have
// to cope with the parts that are absent from either.
TEST_F(PushTest, LogInInformationMayLackAnyPart) {
    Msg::S2CLoginInfo info;
    info.ActTalentIds() = {20};
    info.SetCurLineupId(1);
    info.SetTakeMaxSourceBarrierConfigId(10003);
    EXPECT_TRUE(Push(353, info));
    EXPECT_EQ(TalentNewUIFormState::mActTalentIds, std::vector<uint32_t>{20});
    EXPECT_EQ(LineUpNewUIFormState::mCurrentID, 1);
    EXPECT_EQ(CollectLevelUIFormState::TakenMapId, 10003);

    const auto bought = [](uint32_t type, uint32_t count) {
        auto slots = std::make_shared<Msg::S2CUnlockDisablePos>();
        slots->SetType(type);
        slots->SetUnlockNum(count);
        return slots;
    };
    // Type 2 is expected in the epic count and type 1 in the legend count. The numbers 3 and 5
    // differ, so a mix-up would show.
    info.UnlockDisables() = {bought(2, 3), bought(1, 5)};
    const auto royale = std::make_shared<Msg::ChickenLoginInfo>();
    royale->SetRoomInfo(std::make_shared<Msg::ChickBattleRoom>());
    royale->RoomInfo()->SetState(4);
    info.SetChickenLoginInfo(royale);
    EXPECT_TRUE(Push(353, info));
    EXPECT_EQ(std::pair(ForbiddenUIFormState::mEpicLockCount, ForbiddenUIFormState::mLegendLockCount), std::pair(3, 5));
    EXPECT_EQ(VK_Base::RookieGuideData::mNeedOpenUI, VK_Base::RookieGuideData::eLoad);
    EXPECT_TRUE(RoyaleMatch::Room);

    AccountInfo::RecreateInstance();
    EXPECT_FALSE(TalentNewUIFormState::mActTalentIds) << "what belongs to an account goes with it";
    EXPECT_FALSE(MainUIFormState::mSeeHeroIds);
}

// No screen is opened here: the pushes must land in the static state, where a screen can find them
// later.
TEST_F(PushTest, UpdatesForClosedScreensAreStored) {
    Msg::S2CTaskInfoUpdate tasks;
    tasks.Tasks().push_back(std::make_shared<Msg::TaskInfo>());
    tasks.Tasks().front()->SetId(3);
    tasks.Tasks().front()->SetCount(2);
    Msg::S2CUpdateRoleTeamInfo team;
    team.SetInfo(std::make_shared<Msg::RoleTeamInfo>());
    EXPECT_TRUE(Push(79, tasks));
    EXPECT_TRUE(Push(455, team));
    EXPECT_FALSE(Push(285, Msg::S2CAuctionOffer())) << "it says of which piece, or nobody hears it";
    EXPECT_TRUE(Push(317, Msg::S2CChickenQuitTeam()));
    EXPECT_FALSE(ActivityUIFormState::mGetActivityWind) << "an event that nobody has told of has no end";
    // This answer brings no tasks itself. The one that is found in it below comes from the next
    // update.
    EXPECT_TRUE(Push(263, Msg::S2CGetActivityWind()));
    tasks.Tasks().front()->SetCount(5);
    EXPECT_TRUE(Push(79, tasks));
    EXPECT_EQ(ActivityUIFormState::mGetActivityWind->TaskInfos().front()->Count(), 5u);
    // Task 3 came twice, first with the count 2 and then with 5. It is replaced and not added
    // again, so the size stays 1.
    EXPECT_EQ(TaskUIFormState::mTaskData->TaskInfos().size(), 1u);
    EXPECT_EQ(MonthGoalUIFormState::mMonthTaskInfo->TaskTakeInfos().front()->Count(), 5u);
}

// Or he who waits for the answer to his bid would be told that he has won what somebody else has.
TEST_F(PushTest, WhatOthersBidAnswersNobodysBid) {
    constexpr uint64_t Own = 100001, Other = 100002;
    AccountInfo::GetInstance().accountRoleInfo.emplace().onlyId = Own;
    // Answers and news about others come under the same id, so only the content tells them apart.
    // With somebody else in the lead, error 182 makes the message an answer and error 0 doesn't.
    // With nobody in the lead, it depends on whether the goods are notes.
    const struct {
        const char* What;
        uint32_t Goods, Error;
        uint64_t Leads;
        bool IsAnswer;
    } cases[] = {{"the player leads", 1, 0, Own, true},
                 {"he was too slow", 1, 182, Other, true},
                 {"he has bought notes", ItemId::AuctionNote, 0, 0, true},
                 {"somebody else leads", 1, 0, Other, false},
                 {"an offer was taken back", 1, 0, 0, false}};
    for (const auto& one : cases) {
        const auto lot = std::make_shared<Msg::AuctionItem>();
        lot->SetItemInfo(std::make_shared<Msg::Item>());
        lot->ItemInfo()->SetId(one.Goods);
        lot->SetRoleInfo(std::make_shared<Msg::AuctionRoleInfo>());
        lot->RoleInfo()->SetRoleId(one.Leads);
        Msg::S2CAuctionOffer message;
        message.SetAuctionItem(std::make_shared<Msg::AuctionShowItem>());
        message.AuctionItem()->SetAItem(lot);
        // This error is a field of the message; the one in the head of the frame stays 0.
        message.SetErrorCode(one.Error);
        EXPECT_EQ(Varnok::OwnReply::Is(Frame(285, message)), one.IsAnswer) << one.What;
    }
}

TEST_F(PushTest, AnErrorOfTheServerChangesNothing) {
    Msg::S2CGetItems items;
    items.Items().push_back(std::make_shared<Msg::Item>());
    // The same message is taken two lines below, so the refusal can only come from the error 5 in
    // the head.
    EXPECT_FALSE(Push(17, items, 5));
    EXPECT_FALSE(AccountInfo::GetInstance().accountItems);
    EXPECT_TRUE(Push(17, items));
    EXPECT_TRUE(AccountInfo::GetInstance().accountItems);
    // Nobody listens to this id, so the answer is false even without an error.
    EXPECT_FALSE(Push(9999, items));
}

TEST_F(PushTest, AGiftPackThatIsKnownGetsItsNewCounts) {
    // The bags below refer to this row by their ConfigId, and its type is what brings them into
    // mCityBags.
    Write("PackageDataConfig", R"([
{"id": 1, "type": "Ecity"}
])");
    const auto bag = [](uint32_t bought) {
        auto made = std::make_shared<Msg::GiftBagInfo>();
        made->SetConfigId(1);
        made->SetBuyNum(bought);
        return made;
    };
    Msg::S2CUpdateGiftInfo update;
    update.Bags() = {bag(0)};
    EXPECT_TRUE(Push(377, update));
    // The ConfigId is the same, so the count of the known pack goes from 0 to 2. A second entry
    // would make the size 2.
    update.Bags() = {bag(2)};
    EXPECT_TRUE(Push(377, update));
    ASSERT_EQ(GiftCityUIFormState::mCityBags.size(), 1u);
    EXPECT_EQ(GiftCityUIFormState::mCityBags.front()->BuyNum(), 2u);
    // He has bought it before its window could show.
    EXPECT_TRUE(GiftCityUIFormState::TakeNew(GiftCityUIFormState::mShowCityNewBag).empty());
}

TEST_F(PushTest, EverybodyWhomAMessageConcernsTakesItForAsLongAsHeExists) {
    Msg::S2CGetPassInfo pass;
    pass.SetInfo(std::make_shared<Msg::PassInfo>());
    std::vector<std::string> seen;
    {
        // Must come before first: locals are destroyed in reverse order, and the handler of first
        // refers to it.
        std::unique_ptr<Varnok::PushPart> leaves;
        const Varnok::PushPart first([&](const std::shared_ptr<Msg::S2CGetPassInfo>& message) {
            // The pointers are equal only if the keeper of the message has stored it before this
            // handler runs.
            seen.push_back(PassUIFormState::mPassData == message ? "kept before" : "not kept");
            // Takes away another listener in the middle of the delivery. Were it still called,
            // "gone" would turn up in seen.
            leaves.reset();
        });
        leaves = std::make_unique<Varnok::PushPart>([&](const Msg::S2CGetPassInfo&) { seen.push_back("gone"); });
        // A handler with a second parameter also hears of errors; on success it gets 0.
        const Varnok::PushPart careful(
            [&](const Msg::S2CGetPassInfo&, uint32_t error) { seen.push_back(std::to_string(error)); });
        EXPECT_TRUE(Push(363, pass));
        // Taken in spite of the error, because careful accepts errors. It adds "5", while first
        // adds nothing.
        EXPECT_TRUE(Push(363, pass, 5));
    }
    // The listeners of the block are gone, but the feature that keeps the message still takes it;
    // seen doesn't grow.
    EXPECT_TRUE(Push(363, pass));
    EXPECT_EQ(seen, (std::vector<std::string>{"kept before", "0", "5"}));
}

TEST_F(PushTest, TwoFeaturesCannotKeepTheSameMessage) {
    try {
        // The registration itself must throw, as ShopState.cpp already keeps this message. The
        // text names the message and both places, so that whoever meets it finds the two rivals.
        const Varnok::Push second([](const Msg::S2CGetPassInfo&) {});
        ADD_FAILURE();
    } catch (const std::logic_error& error) {
        EXPECT_THAT(error.what(), testing::HasSubstr("S2CGetPassInfo"));
        EXPECT_THAT(error.what(), testing::HasSubstr("ShopState.cpp"));
        EXPECT_THAT(error.what(), testing::HasSubstr("PushTest.cpp"));
    }
}

}  // namespace
