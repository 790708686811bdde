/*
 * Checks the operations that other code applies to a unit: hiding and showing, colouring, flight,
 * and questions about lists of entities. Some effects are there as soon as the call returns and
 * others come with the frame, so the tests look on both sides of Frame(). Flight works on two
 * things at once, the components of the entity and an avoidance agent registered under the same id
 * and side.
 */
#include "engine/Core/Format.h"
#include "game/World/Animation/AnimationComponents.h"
#include "game/World/Avoidance/OrcaUtils.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Movement/MovementComponents.h"
#include "tests/game/World/Battle.h"

using namespace Varnok;
using Engine::Entity;
using testing::ElementsAre;

namespace {

class UnitOperationsTest : public Battle {};

}  // namespace

TEST_F(UnitOperationsTest, HidingTakesTheChildrenAndKeepsTheUnitUnlessAsked) {
    const Entity unit = World().Create(Engine::TypesOf<Engine::LocalTransform, AFPropertyColorComponent>());
    const Entity bar = World().Create(Engine::TypesOf<Engine::LocalTransform>());
    World().Add(bar, Engine::Parent{unit});
    // Lets the parent link take effect before hiding looks for the children of the unit.
    Frame();
    const auto shown = [&](Entity entity) { return !World().Has<Engine::Disabled>(entity); };

    // The first round hides the child alone, the second disables the unit as well. The second also
    // starts from what ShowActor() restored, so a poor restoration would show there.
    for (const bool disable : {false, true}) {
        EntityCommonManager::HideActor(unit, disable);
        // The alpha and the disabling are there at once, while the tag waits for the frame.
        EXPECT_EQ(World().Get<AFPropertyColorComponent>(unit).Value.w, 0);
        EXPECT_FALSE(shown(bar));
        EXPECT_EQ(shown(unit), !disable);
        EXPECT_FALSE(World().Has<VK_Battle::InvisibleTag>(unit));  // with the frame's other changes
        Frame();
        EXPECT_TRUE(World().Has<VK_Battle::InvisibleTag>(unit));

        // It isn't told which way the unit was hidden, so it has to undo both.
        EntityCommonManager::ShowActor(unit);
        Frame();
        EXPECT_EQ(World().Get<AFPropertyColorComponent>(unit).Value.w, 1);
        EXPECT_TRUE(shown(bar) && shown(unit));
        EXPECT_FALSE(World().Has<VK_Battle::InvisibleTag>(unit));
    }

    EntityCommonManager::SetColor(unit, {0.5f, 0.25f, 0, 0.1f});
    Frame();
    // The colour is taken over but the alpha of 0.1 is not: it becomes 1, so that colouring a unit
    // can't fade it.
    EXPECT_EQ(World().Get<ColorChangedComponent>(unit).currentColor, Engine::Vector4(0.5f, 0.25f, 0, 1));
}

TEST_F(UnitOperationsTest, FlightReachesTheAvoidanceAgentOfTheUnitsSide) {
    OrcaOpponentController::Initialize();
    OrcaUtils::RegisterAgent({.influence = InfluenceMode::Opponent, .uniqueID = 7});
    // The same agent is held through the whole test, so the changes below are seen in place. It
    // must not be used after the Exit() at the end.
    const auto agent = OrcaUtils::FindAgent(7, InfluenceMode::Opponent);
    // Joins state and speed into one text, so a single comparison covers both and a failure prints
    // both.
    const auto state = [&] { return Engine::Format("{0} {1}", agent->moveData.moveState, agent->moveData.extSpeed); };

    const Entity unit = World().Create(Engine::TypesOf<LayerAutoYZComponent, AnimAutoSwitchComponent>());
    // The unit has neither an id nor an OrcaAgentComponent yet, so there is no way from it to an
    // agent and the call answers false.
    EXPECT_FALSE(EntityCommonManager::FlyToTargetPositon(unit, {1, 2}, 3, true));
    World().Add(unit, UniqueIDComponent{7});
    World().Add(unit, OrcaAgentComponent{false, InfluenceMode::Opponent});
    EXPECT_TRUE(EntityCommonManager::FlyToTargetPositon(unit, {1, 2}, 3, true));
    // The agent changes with the call itself, and the components of the unit follow with the
    // frame.
    EXPECT_EQ(state(), "eMoveToTarget 3");
    EXPECT_TRUE(agent->movable);
    Frame();
    EXPECT_TRUE(World().Get<LayerAutoYZComponent>(unit).bFly);
    // Flying to a target sets bFly but leaves no FlyTag. SetFly() below is the one that adds the
    // tag, and it puts the agent into eFly instead of eMoveToTarget.
    EXPECT_FALSE(World().Has<FlyTag>(unit));
    EXPECT_FALSE(World().Has<AnimAutoSwitchComponent>(unit));
    EntityCommonManager::SetFly(unit, {0, 1}, 4, false);
    EXPECT_EQ(state(), "eFly 4");
    Frame();
    EXPECT_TRUE(World().Has<FlyTag>(unit));
    EntityCommonManager::RemoveFly(unit);
    Frame();
    EXPECT_FALSE(World().Has<FlyTag>(unit) || World().Get<LayerAutoYZComponent>(unit).bFly);
    // Landing also resets the speed of the agent, from 4 to 0.
    EXPECT_EQ(state(), "eNormal 0");
    OrcaOpponentController::Exit();
}

TEST_F(UnitOperationsTest, QuestionsAboutListsSkipWhatIsGone) {
    const Entity named = World().Create(Engine::TypesOf<ClickTag>()), gone = World().Create(), plain = World().Create();
    World().Add(named, UniqueIDComponent{7});
    // The handle stays in the list below though its entity is gone.
    World().Destroy(gone);
    std::vector<Entity> all = {named, gone, plain};

    std::vector<int32_t> ids, without;
    // Gives one answer for each entity, so ids and list keep the same positions. Both a destroyed
    // entity and one without an id give -1.
    EXPECT_TRUE(EntityCommonManager::QueryUniqueID(all, ids));
    EXPECT_THAT(ids, ElementsAre(7, -1, -1));
    // Leaves out those without an id and puts their positions in the list, here 1 and 2, into the
    // third argument. The three old answers in ids are gone afterwards, so the result is not
    // appended.
    EXPECT_TRUE(EntityCommonManager::QueryValidUniqueID(all, ids, &without));
    EXPECT_THAT(ids, ElementsAre(7));
    EXPECT_THAT(without, ElementsAre(1, 2));

    // An empty query counts all three, the destroyed one included. It also counts under
    // None<ClickTag>, since it has no such tag, which gives 2 with the plain one.
    const struct {
        Engine::Query Filter;
        int Count;
    } filters[] = {{Engine::Query(), 3},
                   {Engine::All<ClickTag>().Any<DieTag, UniqueIDComponent>(), 1},
                   {Engine::Any<DieTag>(), 0},
                   {Engine::None<ClickTag>(), 2}};
    for (const auto& [filter, count] : filters) EXPECT_EQ(EntityCommonManager::QueryFilterCount(all, filter), count);
    // Works on the list itself and keeps the order of what remains.
    EntityCommonManager::FilterEntities(all, Engine::None<ClickTag>());
    EXPECT_THAT(all, ElementsAre(gone, plain));
}
