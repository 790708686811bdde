#include "engine/UI/ListFill.h"

#include "tests/engine/UI/ScreenFixture.h"

using namespace Engine;
using testing::ElementsAre;

namespace {

class Friends : public Component {
public:
    Task<> Show(Ref<SceneObject> list, std::vector<int> friends) {
        const auto fill = FillList(this, list, friends, [=, this](int one) { return Add(list, one); });
        const bool complete = co_await fill;
        Story.push_back(std::to_string(friends.size()) + (complete ? " shown" : " stopped"));
    }
    static Task<Ref<SceneObject>> Add(Ref<SceneObject> list, int number) {
        const auto making = Assets::Instantiate("UI/GalleryItem.xml", list);
        const Ref<SceneObject> item = co_await making;
        if (item) item->SetName("Friend " + std::to_string(number));
        co_return item;
    }
    std::vector<std::string> Story;
};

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
    Frames(2);
    Form->Show(List, {7, 8});
    Frames(12);
    EXPECT_THAT(Names(), ElementsAre("Friend 7", "Friend 8"));
    EXPECT_THAT(Form->Story, ElementsAre("4 stopped", "2 shown"));
}

TEST_F(ListFillTest, TheEndOfTheFormOrTheListStopsIt) {
    Form->Show(List, {1, 2, 3});
    Frames(1);
    Form->Object().DestroyNow();
    Frames(10);
    EXPECT_THAT(Names(), testing::SizeIs(testing::Le(1)));

    const Ref<Friends> other = SceneObject::Create("Form", Root.Get())->AddComponent<Friends>();
    other->Show(List, {1, 2, 3});
    Frames(1);
    List->DestroyNow();
    Frames(10);
    EXPECT_THAT(other->Story, ElementsAre("3 stopped"));
}

TEST_F(ListFillTest, AnItemShowsOnlyOnceItIsFilled) {
    Frames(1);
    EXPECT_THAT(Root->GetComponent<Canvas>()->Items(), testing::IsEmpty());
    Form->Show(List, {1});
    Frames(1);
    EXPECT_EQ(List->ChildCount(), 1u);
    EXPECT_THAT(Root->GetComponent<Canvas>()->Items(), testing::IsEmpty());
    Frames(1);
    EXPECT_THAT(Root->GetComponent<Canvas>()->Items(), testing::Not(testing::IsEmpty()));
}
