/*
 * Checks delayed messages, the keyed priority queue and behaviours that are run by name. The
 * receivers of the messages are unknown, so a delivery shows up as an error that ends in the
 * receiver's id, and the log serves as the list of deliveries. Errors empties that list, so a
 * check sees only what came after the last one.
 */
#include "engine/Core/Log.h"
#include "game/Basics/Behaviors/Behavior.h"
#include "game/Basics/Events/MessageDispatcher.h"
#include "game/Basics/Utilities/BaseEntityManager.h"
#include "tests/engine/Scene/SceneFixture.h"
#include "tests/LogLines.h"

using namespace Varnok;
using testing::ElementsAre;
using testing::EndsWith;

namespace {

// Collects the errors that are logged.
class MessageTest : public SceneTest {
protected:
    std::vector<std::string> Errors() { return m_errors.Take(); }

private:
    LogLines m_errors{Engine::LogKind::Error};
};

}  // namespace

TEST_F(MessageTest, MessagesAreHandledWhenTheirTimeHasPassedInTheGame) {
    MessageController messages;
    const auto to = [](uint32_t id) { return std::make_shared<const MessageBody>(1u, id); };
    const auto unknown = [](const char* id) { return EndsWith(std::string("uniqueID=") + id); };
    messages.AddMessage(300, to(3));
    messages.AddMessage(100, to(1));
    const uint32_t removed = messages.AddMessage(150, to(9));
    messages.AddMessage(200, to(2));
    // The largest delay must not wrap round to a time already past.
    messages.AddMessage(0xFFFFFFFF, to(9));  // in 50 days
    messages.AddMessage(100, nullptr);
    messages.RemoveMessage(removed);
    messages.Tick();
    EXPECT_THAT(Errors(), ElementsAre());
    messages.DispatchMessage(0, 1, 7, MessageType::Unkown, {});
    EXPECT_THAT(Errors(), ElementsAre(unknown("7")));
    // Rare ticks lose no time.
    Frames(8, 1.0 / 32);
    messages.Tick();
    EXPECT_THAT(Errors(), ElementsAre(unknown("1"), unknown("2")));
    Frames(2, 1.0 / 32);
    messages.Tick();
    EXPECT_THAT(Errors(), ElementsAre(unknown("3")));

    messages.AddMessage(1, to(9));
    messages.Clear();
    // Clear also starts the numbering again, so this message is number 1.
    EXPECT_EQ(messages.AddMessage(1000, to(9)), 1u);
    Frames(8, 1.0 / 32);
    messages.Tick();
    EXPECT_THAT(Errors(), ElementsAre());
}

TEST_F(MessageTest, EqualPrioritiesComeOutInTheSameOrderEachTime) {
    KeyedPriorityQueue<int, char, int> queue;
    const char* values = "abcdefgh";
    for (int i = 0; i < 8; ++i) queue.Enqueue(i, values[i], i % 3);
    // Key 4 has priority 4 % 3 = 1; once removed it must not turn up again.
    EXPECT_EQ(queue.Remove(4), 'e');
    EXPECT_EQ(queue.Remove(4), std::nullopt);
    std::string order;
    while (const auto value = queue.Dequeue()) order += *value;
    EXPECT_EQ(order.size(), 7u);
    // Priority 0 comes first: a, d and g in any order, then b and h.
    EXPECT_EQ(std::string(order).substr(0, 3).find_first_not_of("adg"), std::string::npos) << order;
    EXPECT_EQ(std::string(order).substr(3, 2).find_first_not_of("bh"), std::string::npos) << order;
}

TEST_F(MessageTest, BehavioursRunByNameWithUpToEightValues) {
    struct Greet : BehaviorLua {
        using BehaviorLua::BehaviorLua;
        void Trigger(ArgumentList args) override { Counts.push_back(args.size()); }
        std::vector<size_t> Counts;
    };
    const auto greet = Engine::Make<Greet>("Greet");
    BehaviorFactory<BehaviorLua>::Instance().RegisterBehavior(greet);
    std::vector<Engine::Value> values(8, 1);
    EXPECT_EQ(BehaviorLuaManager::Trigger("Greet", values), greet);
    BehaviorLuaManager::Trigger("Greet");
    EXPECT_THAT(Errors(), ElementsAre());

    values.push_back(1);
    // Nine values are one too many: the behaviour is returned but not run, so Counts gains
    // nothing.
    EXPECT_EQ(BehaviorLuaManager::Trigger("Greet", values), greet);
    // This manager doesn't know Greet, which was registered only with the factory for BehaviorLua.
    EXPECT_FALSE(BehaviorManager<>::Trigger("Greet"));
    EXPECT_FALSE(BehaviorLuaManager::Trigger(""));
    EXPECT_THAT(greet->Counts, ElementsAre(8, 0));
    EXPECT_THAT(Errors(), ElementsAre("BehaviorLua trigger parameters of the largest only 8",
                                      "BehaviorManager trigger an unregistered behavior: Greet",
                                      "BehaviorLua trigger a null name behavior!"));
    // The factory is shared by the process and would keep greet for later tests.
    BehaviorFactory<BehaviorLua>::Instance().Clear();
}
