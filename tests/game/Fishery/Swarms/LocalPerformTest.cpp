/*
 * Lets a staged show strike the targets around it and checks whom it hits and whom it tells of.
 * The show's element is triggered with an id, the assistor with that id supplies the contacts of
 * its own object, and hits reach the world as DieTag while dead fish are announced through an
 * event. The dispatcher is started and stopped with the fixture, so a listener that refers to a
 * test's local variables does not outlive it.
 */
#include "game/Fishery/Swarms/LocalPerforms.h"

#include "game/Basics/Events/EventDispatcher.h"
#include "game/Rules/Managers/UnitTargets.h"
#include "game/World/Collision/StatefulUtils.h"
#include "tests/game/World/Effects/EffectFixture.h"

using namespace Varnok;
using Engine::SceneObject, Engine::Vector3;

namespace {

class LocalPerformTest : public EffectTest {
protected:
    LocalPerformTest() { EventDispatcher::Initialize(); }
    ~LocalPerformTest() override { EventDispatcher::Exit(); }
    static Entity Target(Vector3 position, int32_t id) {
        const Entity entity = World().Create();
        const Engine::LocalTransform place{position, 1, {}};
        World().Add(entity, place);
        World().Add(entity, Engine::LocalToWorld{place.ToMatrix()});
        World().Add<LocalTargetTag>(entity);
        World().Add(entity, UniqueIDComponent{id});
        StatefulUtils::CollisionDest(World(), entity, {CollisionMode::Sphere, 1, 0.5f, {}, {}});
        return entity;
    }
};

}  // namespace

TEST_F(LocalPerformTest, AShowHitsWhatIsNearItAndTellsOfFish) {
    std::vector<int32_t> dead;
    EventDispatcher::AddEventListener(Events::LocalEvent::FishesDead,
                                      [&](const std::vector<LocalFishDeadParameter>& fish) {
                                          for (const auto& one : fish)
                                              dead.push_back(one.uniqueID * 100 + one.classifyID);
                                      });
    const Entity fish = Target({1, 0, 0}, 5), crab = Target({0, 1, 0}, 6), far = Target({9, 0, 0}, 7);
    World().Add<FishTag>(fish);
    World().Add(fish, BoidClassifyComponent{.classifyID = 3});
    const auto show = SceneObject::Create("Show");
    const auto element = show->AddComponent<LocalPerformElement>();
    const auto bomb = SceneObject::Create("Bomb", show.Get());
    // Kept inactive until its components are filled in, so that it starts with the right mode,
    // owner and id.
    bomb->SetActive(false);
    bomb->AddComponent<CommonCollisionStorer>()->m_Mode = CollisionMode::Sphere;
    const auto assistor = bomb->AddComponent<LocalPerformAssistor>();
    assistor->m_AssistorID = 2;
    assistor->m_Owner = element;
    assistor->m_Parameter.validLimit = 5;
    bomb->SetActive(true);
    Pass(3);  // contacts are known after a fixed step

    // No assistor has the id 1, so this must hit nobody; otherwise the fish would be listed twice
    // below.
    element->TriggerImpact(1);
    element->TriggerImpact(2);
    // The crab is hit as well but has no FishTag, so the event leaves it out. It comes at once,
    // whereas DieTag is looked for after the next step.
    EXPECT_THAT(dead, testing::ElementsAre(503));
    Pass();
    const auto isHit = [](Entity entity) { return World().Has<DieTag>(entity); };
    EXPECT_TRUE(isHit(fish) && isHit(crab) && !isHit(far));

    bomb->DestroyNow();
    // The element still knew the assistor that is now gone; triggering it must simply do nothing.
    element->TriggerImpact(2);
}
