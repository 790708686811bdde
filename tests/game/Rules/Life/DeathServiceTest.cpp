/*
 * Covers the two ways to ask ElementDieManager for a death: by a DeadElement with a callback, and
 * by entity, where the entity's own die component sets the pace. The first test calls InformDead
 * by hand to release the callback; the second lets DieSystem run and hears of the death through
 * EventDispatcher.
 */
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Rules/Life/ElementDieManager.h"
#include "game/World/Effects/ColorChanges.h"
#include "game/World/Entities/FishComponent.h"
#include "tests/game/Rules/Life/LifeFixture.h"

using namespace Varnok;

namespace {

TEST_F(LifeTest, ADeathIsToldOnceToTheLastWhoAsked) {
    const Entity boss = Monster(Order(30003));
    const auto telling = [&](const char* name) {
        // The name is captured by value because the callback runs long after telling has returned.
        return ElementDieManager::DeadElement{1, 7, boss, [=, this](int32_t, int32_t, Entity) { Note(name); }};
    };
    ElementDieManager::Die(telling("first"));
    ElementDieManager::Die(telling("second"));
    ElementDieManager::Die(std::vector{0, -5, 12345});  // nobody
    EXPECT_TRUE(World().Has<DieTag>(boss));
    for (int i = 0; i < 2; ++i) ElementDieManager::InformDead(7);
    EXPECT_EQ(Notes(), "second");
}

TEST_F(LifeTest, AFishDiesByItsOwnComponent) {
    SystemGroupManager::RemoveSystem(SystemGroupManager::Classify::Battle);  // these handle a death differently
    const Engine::SystemRow dying[] = {Engine::SystemRow::Of<DieSystem>("PostTransformGroup")};
    EntityWorldManager::Systems().Attach(dying);
    EventDispatcher::Initialize();
    const auto object = Engine::SceneObject::CreateParked("Fish");
    const auto die = object->AddComponent<DieAuthoring>();
    die->trigger = true;
    die->deathType = 2;
    die->triggerTime = 1;  // no earlier than the removal: comes 0.1 s before it
    // Both come from one object, but only the first is told to die; the second proves that baking
    // alone starts nothing.
    const Entity fish = Engine::Bake(World(), *object), other = Engine::Bake(World(), *object);
    World().Add(fish, UniqueIDComponent{3});
    World().Add(fish, FishComponent{50});
    std::string told;
    EventDispatcher::AddEventListener(TriggerDead, [&](const DieEventCoreArg& core, const DieEventExtraArg& extra) {
        told += Engine::Format("{0} worth {1} for {2}", core.uniqueID, core.value, extra.tag);
    });

    ElementDieManager::Die(fish, {.tag = 9});
    Pass(0.06);
    EXPECT_TRUE(World().Has<DissolveTag>(fish) && World().Has<ScaleTag>(fish));
    // The waits add up to 0.86 s here, 0.96 s at the next check and 1.16 s at the last, which
    // brackets the event at 0.9 s and the removal at 1 s.
    Pass(0.8);
    EXPECT_EQ(told, "");
    Pass(0.1);
    EXPECT_EQ(told, "3 worth 50 for 9");
    Pass(0.2);
    EXPECT_EQ(Marks(fish), "gone");
    EXPECT_EQ(Marks(other), "");
    EventDispatcher::Exit();
}

}  // namespace
