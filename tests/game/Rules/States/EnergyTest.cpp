/*
 * Checks two sources of events: energy that builds up until it bursts, and an entity that reports
 * at a fixed interval. Listeners write what they hear into a string, which is compared after each
 * step. The managers are static, so each test initializes them before use and exits them in
 * reverse order.
 */
#include "game/Rules/States/Energy.h"

#include "engine/Core/Format.h"
#include "game/Basics/Events/CallbackDispatcher.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Rules/States/EntityFocus.h"
#include "game/Rules/States/PeriodEvents.h"
#include "game/World/Entities/Identity.h"

using namespace Varnok;

namespace {

TEST(EnergyTest, ChargesUpAndBursts) {
    EventDispatcher::Initialize();
    ElementEnergyManager::Initialize();
    std::string said;
    using namespace Events::EnergyEvent;
    EventDispatcher::AddEventListener(ChargeEffect,
                                      [&](int id, int energy) { said += Engine::Format("{0} has {1};", id, energy); });
    EventDispatcher::AddEventListener(Blast, [&](int id, int verify) {
        said += Engine::Format("{0} bursts for {1};", id, verify);
        // The id is unregistered while its burst is still being handled; the flash must
        // nevertheless follow.
        ElementEnergyManager::Unregister(id);
    });
    EventDispatcher::AddEventListener(BlastEffect, [&](int id) { said += Engine::Format("{0} flashes;", id); });
    // The rows build on each other: 4 and then 10 make 14, which reaches the limit of 10, so a
    // burst is reported in place of a charge. No energy, no limit or no id must give no event at
    // all.
    const struct {
        int Id, Energy, Limit;
        const char* Said;
    } cases[] = {{7, 4, 10, "7 has 4;"},
                 {7, 10, 10, "7 bursts for 3;7 flashes;"},
                 {7, 0, 10, ""},
                 {7, 5, 0, ""},
                 {0, 5, 10, ""}};
    for (const auto& one : cases) {
        said.clear();
        EventDispatcher::TriggerEvent(Charge, one.Id, 3, one.Energy, one.Limit);
        EXPECT_EQ(said, one.Said);
    }
    ElementEnergyManager::Exit();
    EventDispatcher::Exit();
}

TEST(PeriodEventTest, AnswersAtEachInterval) {
    EntityWorldManager::Initialize();
    CallbackDispatcher::Initialize();
    Engine::World& world = EntityWorldManager::World();
    for (const int id : {0, 7}) {  // without an id there is nobody to speak of
        const Engine::Entity unit = world.Create(Engine::TypesOf<Engine::LocalTransform, PeriodEventTag, FocusTag>());
        world.Add(unit, UniqueIDComponent{id});
        world.Add(unit, VerifyIDComponent{3});
        // Listeners are found by 900, the 5 is handed to them as the behavior, and the 2 is the
        // interval in seconds.
        world.Add(unit, PeriodEventComponent{900, 5, 0, 2});
    }
    std::string said;
    CallbackDispatcher::AddListener(900, [&](int behavior, int id, int verify, Engine::Vector3) {
        said += Engine::Format("{0} {1} {2};", behavior, id, verify);
    });
    Engine::Systems systems(world, {"Logic"});
    systems.Attach(std::vector{Engine::SystemRow::Of<PeriodEventSystem>("Logic")});
    // Steps of half a second reach the interval of 2 at the fourth and the eighth. The entity with
    // id 0 stays silent both times.
    for (const char* expected : {"", "", "", "5 7 3;", "", "", "", "5 7 3;"}) {
        said.clear();
        systems.Update(0.5f);
        EXPECT_EQ(said, expected);
    }

    EntityFocusManager::EntityFocusQuery([&](bool found, const auto& results) {
        EXPECT_TRUE(found);
        // Unlike the events, the focus query also counts the entity without an id.
        EXPECT_EQ(results.size(), 2);
    });
    CallbackDispatcher::Exit();
    EntityWorldManager::Exit();
}

}  // namespace
