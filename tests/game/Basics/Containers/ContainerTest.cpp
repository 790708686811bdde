/*
 * Tests a priority queue with keys, pools for lists and objects, and a container that may grow
 * while it is visited. The queue is compared with a plain vector over thousands of random steps,
 * and then its order among equals and its change events are fixed with small examples. The pool
 * tests look at reference counts, buffer addresses and noted callbacks to see what is reused and
 * what is let go.
 */
#include <random>

#include "game/Basics/Containers/ElementContainer.h"
#include "game/Basics/Containers/KeyedPriorityQueue.h"
#include "game/Basics/Containers/ListPool.h"

using namespace Varnok;
using testing::ElementsAre;

namespace {

using Queue = KeyedPriorityQueue<uint32_t, std::string, uint64_t>;

TEST(KeyedPriorityQueueTest, BehavesLikeASortedList) {
    struct Entry {
        uint32_t Key;
        int Value;
        uint64_t Priority;
    };
    KeyedPriorityQueue<uint32_t, int, uint64_t> queue;
    std::vector<Entry> model;
    // Each value is the number of its step and thus unique, so it finds exactly one entry in the
    // model. The condition then checks that the queue was allowed to return that one, since ties
    // leave it a choice. A failed ASSERT leaves only this lambda, not the test.
    const auto take = [&](std::optional<int> value, auto&& fits) {
        const auto found = std::find_if(model.begin(), model.end(), [&](const Entry& e) { return e.Value == value; });
        ASSERT_NE(found, model.end());
        ASSERT_TRUE(fits(*found));
        model.erase(found);
    };
    // The fixed seed gives the same sequence on each run, so a failure can be repeated.
    std::mt19937 random(1);
    for (int step = 1; step < 20000; ++step) {
        const uint32_t key = random() % 300;  // so that some keys are there twice
        // It grows for a while, then shrinks.
        if (random() % 100 < (step % 2000 < 1000 ? 60u : 35u)) {
            // Only 50 different priorities, so that ties are frequent.
            const uint64_t priority = random() % 50;
            queue.Enqueue(key, step, priority);
            model.push_back({key, step, priority});
        } else if (random() % 2) {
            if (const auto value = queue.Remove(key))
                take(value, [&](const Entry& entry) { return entry.Key == key; });
            else
                ASSERT_TRUE(std::none_of(model.begin(), model.end(), [&](const Entry& e) { return e.Key == key; }));
        } else if (const auto value = queue.Dequeue()) {
            uint64_t smallest = UINT64_MAX;
            for (const Entry& entry : model) smallest = std::min(smallest, entry.Priority);
            take(value, [&](const Entry& entry) { return entry.Priority == smallest; });
        }
        ASSERT_EQ(queue.Count(), model.size());
    }
}

TEST(KeyedPriorityQueueTest, OrderOfEqualPriorities) {
    Queue queue;
    for (const uint32_t key : {1, 2, 3}) queue.Enqueue(key, std::string(1, static_cast<char>('@' + key)), 5);
    // Among equals a newcomer rises to the head: 2 passes 1, then 3 passes 2, which leaves 3, 1, 2
    // in the order of the heap.
    EXPECT_THAT(queue.Keys(), ElementsAre(3, 1, 2));
    EXPECT_THAT(queue.Values(), ElementsAre("C", "A", "B"));

    queue.Enqueue(2, "another B", 7);
    EXPECT_EQ(queue.Remove(2), "B") << "the one nearer to the head";
    queue.Enqueue(4, "D", 9);
    EXPECT_EQ(queue.FindByPriority(7, [](const std::string& value) { return value.size() > 1; }), "another B");
    // D fits the condition but has priority 9, so it isn't found under 8.
    EXPECT_EQ(queue.FindByPriority(8, [](const std::string& value) { return value == "D"; }), std::nullopt);

    for (const char* value : {"C", "A", "another B", "D"}) EXPECT_EQ(queue.Dequeue(), value);
    EXPECT_EQ(queue.Dequeue(), std::nullopt);
}

TEST(KeyedPriorityQueueTest, TellsOfANewFirstValue) {
    Queue queue;
    std::vector<std::string> changes;
    queue.FirstElementChanged.Add(
        [&](const std::string& old, const std::string& now) { changes.push_back(old + ">" + now); });
    const auto told = [&] { return std::exchange(changes, {}); };
    queue.Enqueue(1, "a", 10);
    queue.Enqueue(2, "b", 20);
    queue.Enqueue(3, "c", 5);
    queue.Enqueue(4, "d", 30);
    // Only a new head is told: b and d line up behind the first value and cause no event.
    EXPECT_THAT(told(), ElementsAre(">a", "a>c"));
    queue.Remove(2);
    queue.Remove(3);
    EXPECT_THAT(told(), ElementsAre("c>a"));
    queue.Dequeue();
    // Dequeue reports an empty old value, for a has already been handed out. Remove above named
    // the old one, as in c>a.
    EXPECT_THAT(told(), ElementsAre(">d"));
    queue.Remove(4);
    EXPECT_THAT(told(), ElementsAre("d>"));
    for (const uint32_t key : {1, 2, 3}) queue.Enqueue(key, "x" + std::to_string(key), key);
    told();
    queue.Reset();
    // Reset takes the values out one by one, as Dequeue does: x1 goes and x2 is first, then x3.
    // The last one leaves without an event.
    EXPECT_THAT(told(), ElementsAre(">x2", ">x3"));
}

TEST(PoolTest, ListsComeBackEmptyAndKeepTheirRoom) {
    struct Own {};  // a pool that nothing else uses
    using Pool = ListPool<std::shared_ptr<Own>>;
    const auto held = std::make_shared<Own>();
    const void* room = nullptr;
    {
        const auto list = Pool::Borrow(), other = Pool::Borrow();
        EXPECT_NE(list, other);
        list->resize(100, held);
        room = list->data();
    }
    // The list was emptied when it went back, so the pool keeps none of its hundred references
    // alive.
    EXPECT_EQ(held.use_count(), 1);
    // Locals are destroyed in reverse order, so list went back after other and is the one lent out
    // next.
    const auto again = Pool::Borrow();
    EXPECT_TRUE(again->empty());
    // A hundred elements fit into the room kept from before, so the buffer must not move.
    again->resize(100);
    EXPECT_EQ(again->data(), room);
}

TEST(PoolTest, ObjectsAreCountedAndPrepared) {
    std::vector<std::string> actions;
    const auto note = [&](const char* what) {
        // The text is captured by value because the parameter is gone once note has returned,
        // while actions lives as long as the test.
        return [&, what](int& object) { actions.push_back(what + std::to_string(object)); };
    };
    ObjectPool<int> pool(note("out "), note("back "), note("dropped "));
    auto first = pool.Borrow(), second = pool.Borrow();
    *first = 1, *second = 2;
    EXPECT_EQ(pool.Count(), 2);
    EXPECT_EQ(pool.CountPool(), 0);
    pool.Revert(std::move(first));
    pool.Revert(std::move(second));
    pool.Revert(nullptr);
    EXPECT_EQ(pool.CountPool(), 2);
    first = pool.Borrow();
    pool.Clear();
    // Count covers lent and waiting objects alike. Clear drops the waiting 1, and the 2 that was
    // borrowed again remains.
    EXPECT_EQ(pool.Count(), 1);
    EXPECT_THAT(actions, ElementsAre("out 0", "out 0", "back 1", "back 2", "out 2", "dropped 1"));
}

TEST(ElementContainerTest, VisitsWhatIsAddedMeanwhile) {
    ListElementContainer<int> container;
    int sum = 0;
    container.AddElement(3);
    // The visit goes on to elements added during it: 3 adds 2, 2 adds 1, 1 adds 0, and 0 adds
    // nothing. The element is taken by value, so it stays valid when the list grows.
    container.ForEach([&](int element) {
        sum += element;
        if (element > 0) container.AddElement(element - 1);
    });
    EXPECT_EQ(sum, 6);
    EXPECT_EQ(container.GetElementByIndex(1), 2);
    // Four elements stand at 0 to 3, so both indices are just outside and give the default value.
    for (const int index : {-1, 4}) EXPECT_EQ(container.GetElementByIndex(index), 0);
}

}  // namespace
