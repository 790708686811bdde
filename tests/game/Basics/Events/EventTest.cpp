/*
 * Drives an event controller and two static dispatchers and checks who is called, when and with
 * which types. Listeners tell their calls to m_teller; Story and Errors hand over what has
 * gathered and empty it, so a check covers only the steps since the last one. TriggerEvent calls
 * the listeners at once, while SendEvent and SendDelayEvent leave that to a later Tick. The
 * dispatchers' state outlives a test, so it must be dropped with Exit.
 */
#include "engine/Core/Log.h"
#include "engine/Scene/SceneObject.h"
#include "game/Basics/Events/CallbackDispatcher.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "tests/LogLines.h"

using namespace Varnok;
using testing::ElementsAre;

namespace {

struct Entity : Engine::Counted {};
struct Hero : Entity {};
struct Parcel : Engine::Record {};
struct Letter : Parcel {};
enum class Mood { Calm, Angry };

// Keeps the story that its listeners tell, and the errors that are logged.
class EventTest : public testing::Test {
protected:
    struct Teller : Engine::Counted {
        void Tell(const std::string& line) { Story.push_back(line); }
        void TellNumber(int number) { Tell(std::to_string(number)); }
        std::vector<std::string> Story;
    };
    // The callbacks are shared by the process and may hold references into this fixture, so they
    // must go before it does.
    ~EventTest() override { CallbackDispatcher::Exit(); }
    void Tell(const std::string& line) { m_teller->Tell(line); }
    std::vector<std::string> Story() { return std::exchange(m_teller->Story, {}); }
    std::vector<std::string> Errors() { return m_errors.Take(); }

    Engine::Ref<Teller> m_teller = Engine::Make<Teller>();
    EventController m_events{4};

private:
    LogLines m_errors{Engine::LogKind::Error};
};

}  // namespace

TEST_F(EventTest, ListenersMayChangeEverythingWhileTheyAreCalled) {
    const Listener last = [&](int n) { Tell("last " + std::to_string(n)); };
    m_events.AddEventListener("A", [&](int n) {
        Tell("first " + std::to_string(n));
        // Ends the nesting: the inner trigger passes 2 and stops here.
        if (n > 1) return;
        // The outer call goes through the listeners as they were when it began, so last still
        // hears 1. The inner trigger sees the new list: it skips last and reaches TellNumber with
        // 2.
        m_events.RemoveEventListener("A", last);
        m_events.AddEventListener("A", {m_teller, &Teller::TellNumber});
        m_events.TriggerEvent("A", n + 1);
        m_events.SendEvent("B");
        m_events.SendEvent("A", 7);
    });
    // A throwing listener is logged and the next ones are still called; it runs in the outer and
    // the inner trigger, hence two errors below.
    m_events.AddEventListener("A", [](int) { throw std::runtime_error("broken"); });
    m_events.AddEventListener("A", last);
    m_events.AddEventListener("B", [&] {
        Tell("B clears");
        m_events.Clear();
    });

    m_events.TriggerEvent("A", 1);
    EXPECT_THAT(Story(), ElementsAre("first 1", "first 2", "2", "last 1"));
    EXPECT_THAT(Errors(), ElementsAre("Event( 0 ) listener<T1> trigger exception: broken",
                                      "Event( 0 ) listener<T1> trigger exception: broken"));
    // B was sent before the 7 for A, and its Clear throws that 7 away, so the second tick has
    // nothing to tell.
    m_events.Tick();
    m_events.Tick();
    EXPECT_THAT(Story(), ElementsAre("B clears"));
    EXPECT_EQ(m_events.CurrentMaxEventID(), -1);
}

TEST_F(EventTest, WhatIsSentWaitsForItsTick) {
    m_events.AddEventListener("E", [&](const std::string& text) {
        Tell(text);
        // Sent during a tick, the answer waits for the next one; otherwise replies could keep one
        // tick busy without end.
        if (text == "now") m_events.SendEvent("E", "answer");
    });
    m_events.SendEvent("E", "now");
    m_events.SendDelayEvent("E", 1, "next");
    m_events.SendDelayEvent("E", 3, "late");
    // A negative delay counts as none. A delay of n comes with tick n + 1: 1 in the second, 3 in
    // the fourth.
    m_events.SendDelayEvent("E", -5, "at once");
    m_events.SendEvent("unheard", "lost");
    const std::vector<std::vector<std::string>> ticks = {{"now", "at once"}, {"answer", "next"}, {}, {"late"}, {}};
    for (const auto& told : ticks) {
        m_events.Tick();
        EXPECT_EQ(Story(), told);
    }
}

TEST_F(EventTest, ArgumentsReachExactlyTheTypesAndTheirBases) {
    const auto hear = [&](const Listener& listener, auto&&... arguments) {
        // Clearing each time leaves one listener and a free choice of types for it; a mismatch
        // must log exactly one error.
        m_events.Clear();
        m_events.AddEventListener("E", listener);
        m_events.TriggerEvent("E", arguments...);
        const bool heard = Story() == std::vector<std::string>{"heard"};
        EXPECT_EQ(Errors().size(), heard ? 0u : 1u);
        return heard;
    };
    const auto hero = Engine::Make<Hero>();
    const auto letter = std::make_shared<Letter>();
    const std::string text = "text";

    EXPECT_TRUE(hear([&](std::string_view got) { Tell(got == "text" ? "heard" : "wrong"); }, "text"));
    EXPECT_TRUE(hear([&](std::string) { Tell("heard"); }, text));
    EXPECT_TRUE(hear([&](Engine::Ref<Hero> got) { Tell(got == hero ? "heard" : "wrong"); }, hero.Get()));
    EXPECT_TRUE(hear([&](Entity* got, int) { Tell(got == hero.Get() ? "heard" : "wrong"); }, hero, 1));
    // The static type is enough to match a null reference, which arrives as nullptr.
    EXPECT_TRUE(hear([&](Entity* got) { Tell(got == nullptr ? "heard" : "wrong"); }, Engine::Ref<Hero>()));
    EXPECT_TRUE(hear([&](std::shared_ptr<Parcel> got) { Tell(got == letter ? "heard" : "wrong"); }, letter));
    EXPECT_TRUE(hear([&](Mood) { Tell("heard"); }, Mood::Angry));
    EXPECT_TRUE(hear([&] { Tell("heard"); }));

    // The reference points to a Hero but is typed as Entity, and only the declared type counts:
    // nothing is cast down.
    EXPECT_FALSE(hear([&](Hero*) { Tell("heard"); }, Engine::Ref<Entity>(hero)));
    EXPECT_FALSE(hear([&](float) { Tell("heard"); }, 1));
    EXPECT_FALSE(hear([&](int) { Tell("heard"); }, Mood::Angry));
    EXPECT_FALSE(hear([&](int) { Tell("heard"); }));
    EXPECT_FALSE(hear([&] { Tell("heard"); }, 1, 2));
}

TEST_F(EventTest, NamesGetIdsFromTheirFirstListenerAndKeepThem) {
    const Listener tell(m_teller, &Teller::TellNumber), silent = [] {};
    m_events.TriggerEvent("C", 1);
    m_events.RemoveEventListener("C", tell);
    EXPECT_EQ(m_events.GetEventID("C"), -1);
    EXPECT_TRUE(m_events.DefineEvent(1, "A"));
    EXPECT_FALSE(m_events.DefineEvent(1, "B"));
    EXPECT_FALSE(m_events.DefineEvent(0, "A"));
    EXPECT_FALSE(m_events.DefineEvent(4, "B"));
    // A has id 1 already, B and C take 2 and 3, and D would need 4, which is out of range. Id 0 is
    // not gone back to.
    for (const char* name : {"A", "B", "C", "D"}) m_events.AddEventListener(name, tell);
    EXPECT_EQ(m_events.GetEventID("B"), 2);
    EXPECT_EQ(m_events.GetEventName(3), "C");
    EXPECT_EQ(m_events.GetEventID("D"), -1) << "all ids are taken";
    EXPECT_THAT(Errors(), ElementsAre("Repeat define event id=1 name=B", "Repeat define event id=0 name=A",
                                      "Event id 4 out of max count 4, or event name is null!",
                                      "A listener of \"D\" is refused: all 4 event ids are taken."));

    // Without listeners an event is out of reach by name, until one is added by name again.
    m_events.RemoveEventListener("A", {m_teller.Get(), &Teller::TellNumber});
    m_events.AddEventListener(1, tell);
    m_events.TriggerEvent("A", 5);
    EXPECT_THAT(Story(), ElementsAre());
    m_events.TriggerEvent(1, 5);
    EXPECT_THAT(Story(), ElementsAre("5"));
    m_events.AddEventListener("A", tell);
    m_events.TriggerEvent("A", 6);
    EXPECT_THAT(Story(), ElementsAre("6", "6"));

    m_events.AddEventListener("A", silent);
    EXPECT_THAT(Errors(), ElementsAre("A listener of \"A\" is refused: it takes (), the others take (int)."));
    m_events.AddEventListener(1, silent);
    m_events.AddEventListener(0, tell);
    m_events.AddEventListener(-1, tell);
    // Triggering an id out of range is silent: the three errors below come from the adds.
    m_events.TriggerEvent(4, 1);
    EXPECT_THAT(Errors(),
                ElementsAre("Event( 1 ) listener add type mismatch: src=(int) dest=()",
                            "Event definition does not exist: id = 0", "Invalid event id -1, or listener is null!"));
}

TEST_F(EventTest, ThePartsTalkThroughTheDispatcher) {
    // This function refers to the test and must not outlive it; Exit below drops it.
    EventDispatcher::RegisterTick([&] { Tell("tick"); });
    // Only the first test of a process that uses the dispatcher sees it before Initialize.
    if (!EventDispatcher::IsValidEventID(0))
        EventDispatcher::AddEventListener(Events::AudioEvent::PlayMusic, {m_teller, &Teller::TellNumber});
    EventDispatcher::Initialize();
    EventDispatcher::TriggerEvent(Events::AudioEvent::PlayMusic, 1);
    EventDispatcher::Tick();
    EXPECT_THAT(Story(), ElementsAre("tick"));

    EventDispatcher::AddEventListener("Named.ByData", {m_teller, &Teller::TellNumber});
    // The explicit int turns the short into the type that the listener takes. Within a tick, the
    // waiting event comes before the registered function.
    EventDispatcher::SendDelayEvent<int>("Named.ByData", 1, short(2));
    EventDispatcher::Tick();
    EventDispatcher::Tick();
    EXPECT_THAT(Story(), ElementsAre("tick", "2", "tick"));
    EXPECT_TRUE(EventDispatcher::IsValidEventID(999));
    EXPECT_FALSE(EventDispatcher::IsValidEventID(1000));

    EventDispatcher::Exit();
    EventDispatcher::TriggerEvent("Named.ByData", 3);
    EventDispatcher::Tick();
    EXPECT_THAT(Story(), ElementsAre());
}

TEST_F(EventTest, CallbacksKeepTheirOwnIdsAndForgetThem) {
    const Listener tell(m_teller, &Teller::TellNumber);
    // Id 0 gets no call, and 7 is heard twice because it was added twice.
    for (const int id : {0, 7, 7}) CallbackDispatcher::AddListener(id, tell);
    // Id 7 already takes an int, so this listener without parameters isn't added.
    CallbackDispatcher::AddListener(7, [&] { Tell("never"); });
    for (const int id : {0, 7}) CallbackDispatcher::Trigger(id, id);
    EXPECT_THAT(Story(), ElementsAre("7", "7"));
    CallbackDispatcher::Trigger(7);
    EXPECT_THAT(Errors(), ElementsAre("Callback( 7 ) listener trigger error: types of parameters are not match.",
                                      "Callback( 7 ) listener trigger error: types of parameters are not match."));

    // The last one to go takes the id with it, while it is being called; then any type is welcome again.
    CallbackDispatcher::RemoveListener(7, tell);
    CallbackDispatcher::RemoveListener(7, tell);
    const Listener once = [&] {
        CallbackDispatcher::RemoveListener(7, {m_teller, &Teller::TellNumber});
        // Drops the listener that is running; its captures are still used by the next line.
        CallbackDispatcher::Clear();
        Tell("once");
    };
    CallbackDispatcher::AddListener(7, once);
    CallbackDispatcher::Trigger(7);
    CallbackDispatcher::Trigger(7);
    EXPECT_THAT(Story(), ElementsAre("once"));
}
