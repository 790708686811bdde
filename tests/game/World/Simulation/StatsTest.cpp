/*
 * Checks four parts of the simulation that work on plain components: totals of stats, tags changed
 * for a while, the registry of classified entities and requests for a state. The fixture attaches
 * the stats systems, and tests that need others add them before their first frame. Each test
 * changes the world, runs frames and reads the components back. Within a test the steps build on
 * one another, so their order matters.
 */
#include "game/World/Simulation/Stats.h"

#include "engine/Core/Time.h"
#include "game/World/Entities/EntitiesExtension.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Simulation/EntityPropertyManager.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Simulation/TagEmendation.h"
#include "game/World/Units/StateControl.h"
#include "tests/game/World/Battle.h"

using namespace Varnok;
using Engine::Entity, Engine::SceneObject;

namespace {

class StatsTest : public Battle {
protected:
    StatsTest() {
        using Engine::SystemRow;
        // Links are received at 0 and totals made at 1 of the same group. The cleanup is in
        // LastSystemGroup, which comes later in the frame, so the marks of a change are still
        // there when the totals are made.
        const SystemRow rows[] = {SystemRow::Of<StatsReceiveLinkSystem>("StatsSystemGroup", 0),
                                  SystemRow::Of<StatTemplateSystem>("StatsSystemGroup", 1),
                                  SystemRow::Of<StatsEventCleanupSystem>("LastSystemGroup")};
        EntityWorldManager::Systems().Attach(rows);
    }
};

}  // namespace

TEST_F(StatsTest, AReceiverHasTheTotalOfTheStatsThatCountForIt) {
    const auto object = SceneObject::CreateParked("Ring");
    object->AddComponent<StatReceiveAuthoring>();
    const Entity hero = Engine::Bake(World(), *object);
    World().Add<StatTemplateComponent>(hero);

    // Makes an entity whose buffer lists one new entity per stat; the tag on the stat tells
    // whether its value is added or multiplied.
    const auto context = [](std::vector<std::pair<StatOperateMode, float>> stats) {
        const Entity entity = World().Create();
        for (const auto& [mode, value] : stats) {
            const Entity stat = World().Create();
            World().Add(stat, StatTemplateComponent{value});
            mode == StatOperateMode::Multiply ? World().Add<StatMultiplyTag>(stat) : World().Add<StatAdditiveTag>(stat);
            // AddBuffer runs again for a second stat and must keep the first, or the sword would
            // never come to 2 + 3.
            World().AddBuffer<StatBufElement>(entity).Add({stat});
        }
        return entity;
    };
    const Entity sword = context({{StatOperateMode::Additive, 2}, {StatOperateMode::Additive, 3}});
    const Entity blessing = context({{StatOperateMode::Multiply, 1.5f}});
    // Each step goes on from the one before: 0 * 1.5 = 0, then (2 + 3) * 1.5 = 7.5, then 5 without
    // the blessing. At last the stat of 2 is marked for removal and the blessing is back, which
    // gives 3 * 1.5 = 4.5.
    const struct {
        std::function<void(Engine::CommandBuffer&)> Change;
        float Total;
    } steps[] = {
        {[&](auto& commands) { EntitiesExtension::SetStatsChanged(commands, blessing, hero); }, 0},
        {[&](auto& commands) { EntitiesExtension::SetStatsChanged(commands, sword, hero); }, 7.5f},
        {[&](auto& commands) { EntitiesExtension::SetStatsRemoved(commands, blessing); }, 5},
        {[&](auto& commands) {
             // The commands have a deduced type here, so the call needs the word template to be
             // parsed as one.
             commands.template Add<RemoveTag>(World().Buffer<StatBufElement>(sword)[0].data);
             EntitiesExtension::SetStatsChanged(commands, blessing, hero);
         },
         4.5f},
    };
    for (const auto& [change, total] : steps) {
        Engine::CommandBuffer commands;
        change(commands);
        // Played before the frame, so that the systems meet the change in this very frame.
        commands.Play(World());
        Frame();
        EXPECT_EQ(World().Get<StatTemplateComponent>(hero).value, total);
        // Received links and marks must not outlast their frame, or the next step would count them
        // again.
        EXPECT_TRUE(World().Buffer<StatReceivedBufElement>(hero).IsEmpty());
        EXPECT_TRUE(World().IsEmpty(Engine::Any<StatChangedTag, StatRemovedTag, StatChangedComponent>()));
    }
}

// The fish already has IgnoreHitTag, which is to be added, and lacks DieTag, which is to be
// removed. Neither is changed by the emendation, so neither may be changed back: hit stays at the
// end and die never appears.
TEST_F(StatsTest, AnEmendationUndoesOnlyWhatItHasChanged) {
    Engine::Time::Manual time;
    SystemGroupManager::AddSystem(SystemGroupManager::Classify::Core);
    const auto object = SceneObject::CreateParked("Fish");
    const auto from = object->AddComponent<TagEmendationAuthoring>();
    from->duration = 2;
    from->addTypes = Engine::TypesOf<IgnoreMoveTag, IgnoreHitTag>();
    from->removeTypes = Engine::TypesOf<ClickTag, DieTag>();
    const Entity fish = Engine::Bake(World(), *object);
    World().Add(fish, Engine::TypesOf<IgnoreHitTag, ClickTag>());
    // Writes the tags in a fixed order, so that one comparison shows those that are there and
    // those that are missing.
    const auto tags = [&] {
        return std::string(World().Has<IgnoreMoveTag>(fish) ? "move " : "")
               + (World().Has<IgnoreHitTag>(fish) ? "hit " : "") + (World().Has<ClickTag>(fish) ? "click " : "")
               + (World().Has<DieTag>(fish) ? "die" : "");
    };
    Frame();
    EXPECT_EQ(tags(), "move hit ");
    // The duration is 2: at 1.9 the changes still hold, and 0.2 later, at 2.1, they are undone.
    time.Advance(1.9);
    Frame();
    EXPECT_EQ(tags(), "move hit ");
    time.Advance(0.2);
    Frame();
    EXPECT_EQ(tags(), "hit click ");
    EXPECT_FALSE(World().Has<TagEmendationComponent>(fish));
}

TEST_F(StatsTest, ClassifiedEntitiesAreKnownUntilTheyAreRemoved) {
    const Engine::SystemRow rows[] = {Engine::SystemRow::Of<PropertyInitializeSystem>("FirstSystemGroup")};
    EntityWorldManager::Systems().Attach(rows);
    const auto add = [](int32_t id, int32_t classify) {
        const Entity entity = World().Create(Engine::TypesOf<PropertyInitializeTag>());
        World().Add(entity, UniqueIDComponent{id});
        World().Add(entity, BoidClassifyComponent{classify, 0});
        return entity;
    };
    // Both ask for the id 5. The first keeps it with classify 3, and the second is refused with an
    // error.
    const Entity fish = add(5, 3), refused = add(5, 4);
    add(6, 0);
    Frame();
    EXPECT_THAT(Errors(), testing::ElementsAre("EntityPropertyManager repeat to add element: 5"));
    using Element = EntityPropertyManager::PropertyElement;
    // The answer follows the request, so the repeated 5 comes twice. The 6, whose classify is 0,
    // gives no element.
    EXPECT_THAT(EntityPropertyManager::GetElements({5, 6, 5}), testing::ElementsAre(Element{5, 3}, Element{5, 3}));
    // The refused one goes first: it shares the id but doesn't own the entry, so 5 must still be
    // known when the second round begins.
    for (const Entity entity : {refused, fish}) {
        EXPECT_TRUE(EntityPropertyManager::ExistElement(5));
        ElementRemoveManager::Remove(entity);
        // An entity lives through two more frames after Remove and is gone with the third.
        for (int i = 0; i < 3; ++i) Frame();
    }
    EXPECT_FALSE(EntityPropertyManager::ExistElement(5));
    // The entity with the id 6 is still alive, so this holds only when the tag is taken off once
    // it has been handled.
    EXPECT_TRUE(World().IsEmpty(Engine::All<PropertyInitializeTag>()));
}

TEST_F(StatsTest, TheLastRequestForAStateCountsUntilItIsDone) {
    const Entity unit = World().Create();
    // Without the component a request does nothing; above all it doesn't add one.
    StateControlManager::InformChangeImmediate(unit, 3);
    EXPECT_FALSE(World().Has<StateControlComponent>(unit));
    World().Add(unit, StateControlComponent{StateProcess::None, 1, 2, 0});
    const auto& control = World().Get<StateControlComponent>(unit);

    // The unit is in state 2 already, so this request changes nothing and the tick stays valid.
    StateControlManager::InformChangeImmediate(unit, 2);
    EXPECT_TRUE(control.IsValidTick());
    StateControlManager::InformChangeImmediate(unit, 4);
    // A deferred request waits for the frame: until then the immediate 4 stands, and afterwards
    // the later 5 replaces it.
    StateControlManager::InformChange(unit, 5);
    EXPECT_EQ(control.nextState, 4);
    Frame();
    EXPECT_EQ(control.nextState, 5);
    // Finishing moves the states along: 2 becomes the previous and 5 the current one, read below
    // as 2 * 10 + 5 = 25.
    World().Find<StateControlComponent>(unit)->InformFinish(true);
    EXPECT_EQ(control.process, StateProcess::Command);
    EXPECT_EQ(control.previousState * 10 + control.currentState, 25);
    StateControlManager::InformRevertImmediate(unit, 9);
    EXPECT_EQ(control.process, StateProcess::Revert);
    // The 9 that was handed in doesn't become the next state.
    EXPECT_EQ(control.nextState, 0);
}
