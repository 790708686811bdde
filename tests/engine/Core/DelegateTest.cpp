/*
 * Pins down how callbacks compare, hold their targets and fire, and how OrderedMap behaves while
 * it changes. Delegates built separately from the same target and method are equal, and Listeners
 * relies on that to remove one by value. Panel records the codes it receives, so the tests can
 * count calls and see their order.
 */
#include "engine/Core/Delegate.h"

#include "engine/Core/OrderedMap.h"

using namespace Engine;

namespace {
struct Panel : Counted {
    void Close(int code) { Codes.push_back(code); }
    std::vector<int> Codes;
};
struct Popup : Panel {};
int s_calls = 0;
void Count(int) {
    ++s_calls;
}
}  // namespace

TEST(Delegate, OneBuiltAgainIsEqualAndTheTargetIsKept) {
    using Call = Delegate<void(int)>;
    auto a = Make<Popup>(), b = Make<Popup>();
    Call lambda = [](int) {};
    int captured = 0;
    Call capturing = [&captured](int x) { captured = x; };
    // A Ref and a raw pointer, and the method named through base or derived class, all have to
    // give the same delegate.
    EXPECT_EQ(Call(a, &Panel::Close), Call(a.Get(), &Popup::Close));
    EXPECT_NE(Call(a, &Panel::Close), Call(b, &Panel::Close));
    EXPECT_EQ(Call(Count), Call(&Count));
    EXPECT_EQ(capturing, Call(capturing));
    EXPECT_NE(capturing, lambda);
    EXPECT_FALSE(Call(Ref<Popup>(), &Panel::Close));
    EXPECT_THROW(Call()(1), NullReferenceError);

    Call kept(a, &Panel::Close);
    Panel* panel = a.Get();
    // From here the delegate alone keeps the object alive; the raw pointer below stays valid only
    // because of that.
    a = nullptr;
    kept(3);
    EXPECT_THAT(panel->Codes, testing::ElementsAre(3));
}

TEST(Listeners, FireOverASnapshotRemoveTheLastEqualOneAndSurviveErrors) {
    Listeners<void(int)> listeners;
    std::vector<std::string> story;
    auto panel = Make<Panel>();
    listeners.Add({panel, &Panel::Close});
    // In Fire(1) this removes the last Close, yet the snapshot still calls it, so the codes are 1,
    // 1. In Fire(2) the first Close runs, adding 2, before it is removed too, and the "added"
    // listener from the first round gets its turn.
    listeners.Add([&](int) {
        story.push_back("adds");
        listeners.Add([&](int) { story.push_back("added"); });
        listeners.Remove({panel, &Panel::Close});
    });
    listeners.Add([](int) { throw std::runtime_error("broken"); });
    listeners.Add({panel, &Panel::Close});
    listeners.Fire(1);
    EXPECT_THAT(panel->Codes, testing::ElementsAre(1, 1));
    EXPECT_THAT(story, testing::ElementsAre("adds"));

    story.clear();
    listeners.Fire(2);
    EXPECT_THAT(panel->Codes, testing::ElementsAre(1, 1, 2));
    EXPECT_THAT(story, testing::ElementsAre("adds", "added"));
}

TEST(OrderedMap, KeepsTheOrderOfInsertionAndRefusesChangesDuringAWalk) {
    OrderedMap<int, std::string> map = {{5, "a"}, {1, "b"}, {9, "c"}};
    std::string* kept = &map[9];
    map[1] = "B";
    map.Remove(5);
    // A removed key comes back at the end, while the assignment to key 1 above left it in its
    // place.
    map[5] = "again";
    // A hundred entries come and go to force the storage to grow and shrink; the pointer to the
    // value of 9 must survive it.
    for (int i = 100; i < 200; ++i) map[i] = "x";
    for (int i = 100; i < 200; ++i) map.Remove(i);
    EXPECT_THAT(map.Keys(), testing::ElementsAre(1, 9, 5));
    EXPECT_EQ(map.EntryAt(2).second, "again");
    EXPECT_EQ(kept, map.Find(9));
    EXPECT_THROW(map.EntryAt(3), std::out_of_range);
    EXPECT_EQ(map, (OrderedMap<int, std::string>(map)));

    // The first removal takes effect, so the size falls from 3 to 2, and the error ends the walk
    // before a second one.
    EXPECT_THROW(for (const auto& [key, value] : map) map.Remove(key), std::logic_error);
    EXPECT_EQ(map.size(), 2u);
}
