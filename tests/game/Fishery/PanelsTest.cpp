/*
 * Drives the fishery panels through a simulated screen. Each test shows or pushes a panel, clicks
 * nodes by their path and lets frames or clock time pass. The result is then read in up to four
 * places: the nodes on the screen, the data of the player, the reports taken from the host and the
 * event names gathered in Told. Since reports and Told pile up, a test empties them first when
 * only the next step is to count.
 */
#include "engine/UI/Control.h"
#include "game/Fishery/FisheryAttackInfoManager.h"
#include "game/Fishery/FisheryEvents.h"
#include "game/Fishery/Match/ArenaManager.h"
#include "game/Fishery/Match/FisheryHost.h"
#include "game/Fishery/UI/FisheryPanels.h"
#include "game/Framework/Data/Lifetime.h"
#include "game/World/LegacyUI/UILayerManager.h"
#include "tests/engine/UI/ScreenFixture.h"

using namespace Varnok;
using testing::ElementsAre, testing::HasSubstr, testing::IsEmpty;

namespace {

class FisheryPanelsTest : public ScreenTest {
protected:
    FisheryPanelsTest() {
        Clock.Advance(1);
        // A test without any content may have asked for them first.
        const auto read = [](auto& table) {
            // Leaving the table before it is set up again makes every test read its content
            // afresh, whatever an earlier test left in the singleton.
            table.Exit();
            table.InitInstance();
        };
        read(ItemDataManager::Instance());
        read(ItemUIManager::Instance());
        read(WeaponRatioManager::Instance());
        EventDispatcher::Initialize();
        UILayerManager::RebuildRoot({});
        UIManager::Initialize();
        GlobalCoreData::currentScene = 1;
        GlobalPlayerData::RegisterSelf(100);
        Self = GlobalPlayerData::GetSelf();
        Self->name = "Ilva";
        Self->currentMultiple = 1;
        Self->currentFindMode = 0;
        // Five of each item are owned but only Whirlpool has a place, so the slots start as 201,
        // -1, -1, where -1 is an empty place.
        for (const int32_t item : {Whirlpool, Haste}) Self->currentItem.AddItemChip(item, 5);
        Self->currentItem.SetSlotItem(0, Whirlpool);
        for (const auto event : {Events::WeaponEvent::PauseOn, Events::WeaponEvent::PauseOff,
                                 Events::WeaponEvent::SelfManualOn, Events::WeaponEvent::SelfManualOff})
            EventDispatcher::AddEventListener(event, [this, event] { Told.emplace_back(event); });
    }
    // The dispatcher is exited here in the body because its listeners write to Told through this,
    // and Told lives only until the body is done. The panels go first and get one frame while host
    // and session still exist.
    ~FisheryPanelsTest() override {
        UIManager::ClearElements();
        Frames(1);
        Host->Close();
        Lifetime::EndSession();
        EventDispatcher::Exit();
    }
    // Ticks the host before taking, so that what was sent since the last call is included. Taking
    // empties the list, which is why some tests call this and drop the result.
    std::vector<std::string> Reports() {
        Host->Tick();
        return Host->TakeReports();
    }
    static constexpr int32_t Whirlpool = 201, Haste = 202;

    std::shared_ptr<PlayerPersonalData> Self;
    std::vector<std::string> Told;
    // Opened by its initializer, thus before the constructor body registers the player and sets up
    // the managers.
    Engine::Ref<FisheryHost> Host = FisheryHost::Open(1);
};

}  // namespace

TEST_F(FisheryPanelsTest, AnItemCanBeUsedAgainWhenItsTimeIsOver) {
    UIManager::ShowElement(FisheryPanel::Weapon);
    EXPECT_EQ(Player.Text("Items/Item0/Uses"), "5");
    Reports();
    // The second tap falls into the waiting time that the first has started, so two taps give a
    // single report.
    for (int tap = 0; tap < 2; ++tap) Player.Click("Items/Item0");
    EXPECT_THAT(Reports(), ElementsAre(HasSubstr(R"("ItemID":201)")));
    EXPECT_TRUE(Player.IsActive("Item0/Veil"));
    Frames(10, 1);  // 8 seconds, and one more for the way to the server
    EXPECT_FALSE(Player.IsActive("Item0/Veil"));
    Player.Click("Items/Item0");
    EXPECT_EQ(Reports().size(), 1u);
    // An empty place asks for an item.
    Player.Click("Items/Item1");
    EXPECT_TRUE(Player.IsActive("Slots/Slot1"));
    // The list of items needs a frame to build its entries. The one for Whirlpool must show the
    // wait that the last use from the slot has started.
    Frames(1);
    EXPECT_TRUE(Player.IsActive("Items/Content/Entry(Clone)/Wait"));
    Frames(10, 1);
    EXPECT_FALSE(Player.IsActive("Items/Content/Entry(Clone)/Wait"));
}

// Showing the panel a second time must not leave two handlers on the button. If it did, one press
// would be told twice and the exact lists below would fail.
TEST_F(FisheryPanelsTest, FireShootsAsLongAsItIsPressed) {
    UIManager::ShowElement(FisheryPanel::Weapon);
    UIManager::PushElement(FisheryPanel::Targets);
    UIManager::ClearStack();  // as a match does
    UIManager::ShowElement(FisheryPanel::Weapon);
    Frames(1);
    Told.clear();
    Player.Press(Player.PointOf("Ways/Fire"));
    EXPECT_THAT(Told, ElementsAre("WeaponEvent.SelfManualOn"));
    // Sliding off the button does not end the shooting. Only the release does, wherever the finger
    // is by then.
    Player.Move({5, 5});
    Player.Release();
    EXPECT_THAT(Told, ElementsAre("WeaponEvent.SelfManualOn", "WeaponEvent.SelfManualOff"));
}

TEST_F(FisheryPanelsTest, ASlotShrinksWhereItIsWhileItIsPressed) {
    Self->currentItem.SetSlotItem(2, Haste);
    UIManager::ShowElement(FisheryPanel::Weapon);
    Frames(2);
    const std::string slot = "Items/Item2";
    // Measured once before any press, so both the small and the restored slot are compared with
    // the same point. The second tap shows that nothing drifts from one press to the next.
    const Engine::Vector2 place = Player.PointOf(slot);
    const auto size = [&] { return Player.Node(slot)->LocalScale().x; };
    for (int tap = 0; tap < 2; ++tap) {
        Player.Press(place);
        Frames(3, 0.1);
        EXPECT_EQ(Player.PointOf(slot), place);
        EXPECT_FLOAT_EQ(size(), 0.9f);
        Player.Release();
        Frames(3, 0.1);
        EXPECT_EQ(Player.PointOf(slot), place);
        EXPECT_FLOAT_EQ(size(), 1);
    }
}

TEST_F(FisheryPanelsTest, ItemsChangeTheirPlacesWhileTheWeaponRests) {
    UIManager::ShowElement(FisheryPanel::Weapon);
    UIManager::PushElement(FisheryPanel::Items);
    Frames(2);
    // Clicks a node and returns the slots as they are right after it, so each expectation shows
    // the effect of one touch.
    const auto touch = [&](const char* node) {
        Player.Click(node);
        return Self->currentItem.GetSlotItems();
    };
    EXPECT_THAT(touch("Items/Content/Entry(Clone)"), ElementsAre(Whirlpool, -1, -1));  // no place is chosen
    touch("Slots/Slot2");
    // An item has one place at most: put into slot 2, Whirlpool leaves slot 0 empty.
    EXPECT_THAT(touch("Items/Content/Entry(Clone)"), ElementsAre(-1, -1, Whirlpool));
    touch("Slots/Slot0");
    EXPECT_THAT(touch("Skills/Content/Entry(Clone)"), ElementsAre(Haste, -1, Whirlpool));
    touch("Slots/Slot2");
    // The chosen place is taken by Whirlpool, so the two change places: 201, -1, 202 instead of
    // 202, -1, 201.
    EXPECT_THAT(touch("Skills/Content/Entry(Clone)"), ElementsAre(Whirlpool, -1, Haste));
    // Emptied here so that the next list can only hold what closing the window sends.
    Reports();
    Player.Click("Window/Close");
    EXPECT_THAT(Reports(), ElementsAre(HasSubstr(R"("Slots":[201,-1,202])")));
    EXPECT_THAT(Told, ElementsAre("WeaponEvent.PauseOn", "WeaponEvent.PauseOff"));
}

TEST_F(FisheryPanelsTest, TheStakeIsChosenAndReportedOnce) {
    UIManager::ShowElement(FisheryPanel::Weapon);
    UIManager::PushElement(FisheryPanel::Ratios);
    Frames(1);
    Player.Click("Ratios/Ratio1");
    EXPECT_EQ(Player.Text("Stake/Number"), Engine::ToText(Self->currentMultiple));
    EXPECT_EQ(Self->currentMultiple, 5);
    Reports();
    // The second click comes while the panel is already closing and must not report the stake
    // again.
    for (int tap = 0; tap < 2; ++tap) Player.Click("Box/Close");
    EXPECT_THAT(Reports(), ElementsAre(HasSubstr(R"("Ratio":5)")));
    // What opens meanwhile stays.
    UIManager::PushElement(FisheryPanel::Targets);
    // Enough frames for the closing to end. It must take away its own panel and not whatever is on
    // top by then.
    Frames(20);
    EXPECT_EQ(UIManager::TopPeek()->UIID(), FisheryPanel::Targets);
    Player.Click("Modes/Mode2");
    EXPECT_EQ(Self->currentFindMode, 2);
    EXPECT_THAT(Reports(), ElementsAre(HasSubstr(R"("Mode":2)")));
    Player.Click("UIFisheryTargetChoose/Behind");
    EXPECT_NE(UIManager::TopPeek()->UIID(), FisheryPanel::Targets) << "a press beside it";
}

TEST_F(FisheryPanelsTest, TheClockStandsStillForTheTimeThatIsAdded) {
    using namespace FisheryEvents;
    UIManager::ShowElement(FisheryPanel::Arena);
    // Moves the clock, tells the panel how much of 60 seconds is left and returns what it shows,
    // with the added time behind a plus sign while that is visible.
    const auto after = [&](double seconds, float left) {
        Clock.Advance(seconds);
        EventDispatcher::TriggerEvent(InformMatchTime, left, 60);
        return Player.Text("Clock/Time") + (Player.IsActive("Clock/Freeze") ? " +" + Player.Text("Freeze/Time") : "");
    };
    EXPECT_EQ(after(1, 30), "00:30");
    EXPECT_FLOAT_EQ(Player.Fill("Clock/Left/Fill"), 0.5f);
    // Two additions of 3 seconds make 6. Two seconds later 4 of them remain and the clock still
    // reads 00:30 although 34 was told. After 7 seconds they are used up and the told 29 appears.
    for (int twice = 0; twice < 2; ++twice) EventDispatcher::TriggerEvent(AlterMatchTime, 33, 3);
    EXPECT_EQ(after(2, 34), "00:30 +00:04");
    EXPECT_EQ(after(5, 29), "00:29");
}

TEST_F(FisheryPanelsTest, EachMatchIsCountedDownFromThree) {
    for (int match = 0; match < 3; ++match) {
        // It has been counting behind the screen that the player has come from.
        EventDispatcher::TriggerEvent(FisheryEvents::InformReadyTime, 3, 3);
        UIManager::ShowElement(FisheryPanel::Arena);
        std::string seen;
        for (float left = 2.99f; left > 0; left -= 0.1f) {
            Frames(1, 0.1);
            EventDispatcher::TriggerEvent(FisheryEvents::InformReadyTime, left, 3);
            const std::string now = Player.IsActive("Ready/Box") ? Player.Text("Ready/Box/Number") : "-";
            // Appends a text only when it differs from the last one, so many frames with the same
            // number leave one character. The dash stands for the hidden box, which must be gone
            // before the time reaches zero.
            if (!seen.ends_with(now)) seen += now;
        }
        EXPECT_EQ(seen, "321-") << match;
    }
}

TEST_F(FisheryPanelsTest, SeatsShowWhoSitsThere) {
    UIManager::ShowElement(FisheryPanel::Seats);
    EXPECT_FALSE(Player.IsActive("Left/Info"));
    GlobalPlayerData::GetPlayer(101)->name = "Oskar";
    GlobalSeatData::Enter(SeatDirection::Left, 101);
    EXPECT_EQ(Player.Text("Left/Info/Name"), "Oskar");
    GlobalPlayerData::GetPlayer(101)->currentGold = 1200;
    // The gold is written first and announced afterwards. The label is expected to follow the
    // announcement.
    GlobalPlayerData::GetPlayer(101)->DataChanged();
    EXPECT_EQ(Player.Text("Left/Info/Gold"), "1200");
    Player.Click("Left/Info/Touch");
    EXPECT_THAT(Reports(), ElementsAre(HasSubstr(R"("PlayerID":101)")));
    GlobalSeatData::Leave(SeatDirection::Left);
    EXPECT_FALSE(Player.IsActive("Left/Info"));
}

TEST_F(FisheryPanelsTest, TheBoardShowsTheLastSixAttacks) {
    using Manager = FisheryAttackInfoManager;
    UIManager::ShowElement(FisheryPanel::AttackInfo);
    Manager::Initialize();
    Manager::On();
    Manager::AddElement(Manager::InfoType::Item, {900, Manager::InfoType::Item, "net"});
    // Seven attacks for six rows, so the oldest has to give way. The extra call for attack 7 must
    // join its row, which then shows both 2 and 1, and not open a new one.
    for (int32_t attack = 1; attack <= 7; ++attack) Manager::ShowInfo(Manager::InfoType::Item, 900, attack, 2, true);
    Manager::ShowInfo(Manager::InfoType::Item, 900, 7, 1, false);
    EXPECT_TRUE(Player.IsActive("Row0/Light"));
    EXPECT_THAT(Player.Texts("Row0"), ElementsAre("net", "2", "1", "0", "0"));
    EXPECT_EQ(Player.Text("Row5/Sent"), "0");
    Manager::Off();
    Manager::Exit();
}
