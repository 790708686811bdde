/*
 * Checks how FillList makes a list's items over several frames, and what stops it or replaces its
 * work. Friends is the owner: its Show starts a fill, waits for it and notes in Story whether it
 * was completed, while Add makes one item and names it after its record. The tests run a given
 * number of frames between steps, since much of what they check is the state in between.
 * LongListTest adds a scrolled view in which a part of the items is made.
 */
#include "engine/UI/ListFill.h"

#include "engine/UI/ScrollView.h"
#include "tests/engine/UI/ScreenFixture.h"

using namespace Engine;
using testing::ElementsAre;

namespace {

class Friends : public Component {
public:
    // The vector is taken by value because its size is still needed after the wait, when the
    // caller's own may have gone.
    FreeTask<> Show(Ref<SceneObject> list, std::vector<int> friends) {
        const auto fill = FillList(this, list, friends, [=, this](int one) { return Add(list, one); });
        // False when a newer fill or the end of the list has cut this one short.
        const bool complete = co_await fill;
        Story.push_back(std::to_string(friends.size()) + (complete ? " shown" : " stopped"));
    }
    static Task<Ref<SceneObject>> Add(Ref<SceneObject> list, int number) {
        // Add is a coroutine, so this reaches whoever awaits the task, not the line that calls
        // Add.
        if (number < 0) throw std::runtime_error("no such friend");
        const auto making = Assets::Instantiate("UI/GalleryItem.xml", list);
        const Ref<SceneObject> item = co_await making;
        // The name is set after the item has loaded, so an item still loading doesn't yet have it.
        if (item) item->SetName("Friend " + std::to_string(number));
        co_return item;
    }
    std::vector<std::string> Story;
};

// List and Form are siblings under Root, so a test can destroy either and keep the other.
class ListFillTest : public ScreenTest {
protected:
    std::vector<std::string> Names() {
        std::vector<std::string> names;
        for (const auto& child : List->Children()) names.push_back(child->Name());
        return names;
    }
    Ref<SceneObject> List = SceneObject::Create("List", Root.Get());
    Ref<Friends> Form = SceneObject::Create("Form", Root.Get())->AddComponent<Friends>();
};

}  // namespace

TEST_F(ListFillTest, ANewerFillStopsTheOlderOne) {
    Form->Show(List, {1, 2, 3, 4});
    Frames(1);
    Form->Show(List, {7, 8});
    Frames(12);
    EXPECT_THAT(Names(), ElementsAre("Friend 7", "Friend 8"));
    // The older fill reports its end before the newer one is done, and none of its items stay in
    // the list.
    EXPECT_THAT(Form->Story, ElementsAre("4 stopped", "2 shown"));
}

TEST_F(ListFillTest, TheEndOfTheFormOrTheListStopsIt) {
    Form->Show(List, {1, 2, 3});
    Frames(1);
    Form->Object().DestroyNow();
    Frames(10);
    // The frame before the form went may have made one item, so one is allowed. The story has gone
    // with the form, and the second half keeps the form to read it.
    EXPECT_THAT(Names(), testing::SizeIs(testing::Le(1)));

    const Ref<Friends> other = SceneObject::Create("Form", Root.Get())->AddComponent<Friends>();
    other->Show(List, {1, 2, 3});
    Frames(1);
    List->DestroyNow();
    Frames(10);
    EXPECT_THAT(other->Story, ElementsAre("3 stopped"));
}

TEST_F(ListFillTest, AnItemThatFailsKeepsNoOtherAway) {
    Form->Show(List, {7});
    Frames(4);
    // The second record throws. The items before and after it still come, and the 7 of the earlier
    // fill gives way to them.
    Form->Show(List, {1, -2, 3});
    Frames(4);
    EXPECT_THAT(Names(), ElementsAre("Friend 1", "Friend 3"));
}

TEST_F(ListFillTest, AnItemShowsOnlyOnceItIsFilled) {
    Frames(1);
    EXPECT_THAT(Root->GetComponent<Canvas>()->Items(), testing::IsEmpty());
    Form->Show(List, {1});
    Frames(1);
    // The item is already in the list as an object but isn't drawn yet; one frame later it is.
    EXPECT_TRUE(Assets::IsInstance(List->Child(List->ChildCount() - 1)));
    EXPECT_THAT(Root->GetComponent<Canvas>()->Items(), testing::IsEmpty());
    Frames(1);
    EXPECT_THAT(Root->GetComponent<Canvas>()->Items(), testing::Not(testing::IsEmpty()));
}

TEST_F(ListFillTest, ARefreshShowsTheOldItemsUntilTheNewOnesHaveTheirOwnLists) {
    // The last argument is called with an item and its record, and here it starts loading another
    // item inside.
    const auto fill = [&] {
        FillList(
            Form, List, std::vector{1, 2}, [&](int one) { return Friends::Add(List, one); },
            [](SceneObject& item, int) { const auto below = Assets::Instantiate("UI/GalleryItem.xml", &item); });
    };
    const auto shown = [&] { return Root->GetComponent<Canvas>()->Items().size(); };
    fill();
    Frames(8);
    const size_t all = shown();
    // The reference turns false once its object is destroyed, which shows at the end that the old
    // item was replaced and not reused.
    const Ref<SceneObject> old = &List->Child(0);
    fill();
    for (int frame = 0; frame < 8; ++frame) {
        Frames(1);
        // Fewer would be a gap, and more would be old and new items drawn together.
        EXPECT_EQ(shown(), all) << frame;
    }
    EXPECT_FALSE(old);
}

namespace {

// A thousand records in a view that shows some of them.
class LongListTest : public ListFillTest {
protected:
    static constexpr int Many = 1000;
    // Points List at the view's content, so that Names, Fill and the tests work on the scrolled
    // list instead of the plain one.
    LongListTest() {
        View = Show(
            "<Object name='View' size='400,400'><ScrollView/><ClipArea name='Viewport' at='fill'>"
            "<Object name='Content' at='top fill' size='0,100'><VerticalLayout Spacing='10'/><ContentSize/>"
            "</Object></ClipArea></Object>");
        List = View->FindAnywhere("Content");
        Scroll = View->GetComponent<ScrollView>();
    }
    // Record numbers equal their places, which Made relies on when it compares names with indices.
    void Fill(int count) {
        std::vector<int> friends;
        for (int i = 0; i < count; ++i) friends.push_back(i);
        Form->Show(List, friends);
    }
    // The records whose items are there; the place of each is that of its record.
    std::vector<int> Made() {
        std::vector<int> made;
        for (size_t i = 0; i < List->ChildCount(); ++i) {
            // Children with another name hold the place of a record whose item isn't made. They
            // count as children, so the indices stay right.
            if (!List->Child(i).Name().starts_with("Friend ")) continue;
            EXPECT_EQ(List->Child(i).Name(), "Friend " + std::to_string(i));
            made.push_back(static_cast<int>(i));
        }
        return made;
    }
    // What the player sees at the upper edge.
    std::string Top() {
        // The content's corner lies above the view by as much as it is scrolled: at -500, the
        // first child whose lower edge is past 501 is the one on top. The 1 passes over a child
        // that merely touches the edge.
        const Vector2 above = -Rectangle::Of(*List)->Corner();
        for (const auto& child : List->Children()) {
            const Rectangle& node = *Rectangle::Of(*child);
            if (node.Corner().y + node.Size().y > above.y + 1) return child->Name();
        }
        return "nothing";
    }
    Ref<SceneObject> View;
    Ref<ScrollView> Scroll;
};

}  // namespace

TEST_F(LongListTest, ItemsAreMadeWhenTheyComeInSight) {
    Fill(Many);
    Frames(8);
    // The fill counts as complete with fewer than 40 items made; the other records have their
    // places in the list.
    EXPECT_THAT(Form->Story, ElementsAre("1000 shown"));
    EXPECT_EQ(List->ChildCount(), 1000u);
    const size_t first = Made().size();
    EXPECT_THAT(Made(), testing::AllOf(testing::SizeIs(testing::Lt(40)), testing::Contains(0)));

    Scroll->ScrollToEnd();
    Frames(4);
    // Scrolling across the whole list must not make what lies between, so the count is held
    // against that of the first view.
    EXPECT_THAT(Made(), testing::AllOf(testing::SizeIs(testing::Lt(3 * first)), testing::Contains(Many - 1)));
    EXPECT_TRUE(Scroll->IsAtEnd());
    // What has left the sight isn't drawn any more.
    EXPECT_THAT(Root->GetComponent<Canvas>()->Items(), testing::SizeIs(testing::Lt(400)));
}

TEST_F(LongListTest, ARefreshKeepsThePlace) {
    // Once with a short list and once with one far longer than the view.
    for (const int count : {20, Many}) {
        Fill(count);
        Frames(8);
        Scroll->SetPosition({0, 0.5f});
        Frames(4);
        const std::string top = Top();
        EXPECT_THAT(top, testing::StartsWith("Friend "));
        Fill(count);
        for (int frame = 0; frame < 8; ++frame) {
            Frames(1);
            // Old items have to stay until new ones can be drawn, so no frame may be empty.
            EXPECT_FALSE(Root->GetComponent<Canvas>()->Items().empty()) << count << " records, frame " << frame;
        }
        EXPECT_EQ(Top(), top);
        EXPECT_EQ(List->ChildCount(), static_cast<size_t>(count));
    }
}
