/*
 * Lets three kinds of tracker stretch beams towards an entity, and lets a link between an object
 * and its entity play animations and send events. The first test gives one target to all trackers,
 * compares their ends after some frames and then destroys the target to see them switch off. The
 * second fills in a link while its object is inactive, because the list is examined on activation.
 */
#include "game/World/Effects/EntityTrackers.h"

#include "engine/Ecs/Transforms.h"
#include "engine/Scene/Frame.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/World/Entities/GameObjectLinkEntity.h"
#include "tests/game/World/Battle.h"

using namespace Varnok;
using Engine::Entity, Engine::Ref, Engine::SceneObject, Engine::Vector3;
using testing::ElementsAre;

namespace {

class EntityTrackersTest : public Battle {
protected:
    static Entity At(Vector3 position) {
        const Entity entity = World().Create();
        World().Add(entity, Engine::LocalTransform{position, 1, {}});
        return entity;
    }
    // The far end of a beam that is one long and points along its own z axis.
    static Vector3 End(const SceneObject& beam) { return beam.ToWorld({0, 0, 1}); }
};

}  // namespace

TEST_F(EntityTrackersTest, BeamsReachTheirTargetUntilItIsGone) {
    const Entity target = At({3, 4, 0});
    const auto beams = SceneObject::Create("Beams"), beam = SceneObject::Create("Beam", beams.Get()),
               point = SceneObject::Create("Point", beams.Get());
    const auto effect = beams->AddComponent<EntityEffectTracker>();
    effect->m_Line = beam;
    effect->m_Point = point;
    effect->target = target;

    const auto line = SceneObject::Create("Line");
    const auto tracker = line->AddComponent<EntityLineTracker>();
    // The renderer isn't added here; it comes with the tracker. Its second point is the one that
    // is moved to the target.
    line->GetComponent<Engine::LineRenderer>()->Line.Points = {{0, 0, 0}, {0, 0, 2}};
    tracker->Track(target);

    const auto ray = SceneObject::Create("Ray"), hit = SceneObject::Create("Hit");
    const auto scale = SceneObject::Create("Scale")->AddComponent<EntityScaleTracker>();
    scale->m_Nodes = {{ray, hit}};
    scale->Track(target);

    for (int i = 0; i < 3; ++i) Engine::Frame::Run();
    // The target is 5 away, since 3 * 3 + 4 * 4 = 25. The beam is one long, so it must be turned
    // and stretched to five times its length to end there.
    EXPECT_EQ(End(*beam), Vector3(3, 4, 0));
    EXPECT_EQ(point->Position(), Vector3(3, 4, 0));
    EXPECT_NEAR(glm::distance(line->GetComponent<Engine::LineRenderer>()->WorldPoint(1), Vector3(3, 4, 0)), 0, 1e-4);
    EXPECT_EQ(End(*ray), Vector3(3, 4, 0));
    // The ray ends at the target itself, while the hit object stays half a unit away from it.
    EXPECT_NEAR(glm::distance(hit->Position(), Vector3(3, 4, 0)), 0.5, 1e-4);
    Entity current;
    // The two ranges lie on either side of the distance of 5: at 4.9 the target is out of reach
    // and the tracker idle, at 5.1 it is busy and names its target.
    EXPECT_TRUE(scale->IsIdle(4.9f, current));
    EXPECT_FALSE(scale->IsIdle(5.1f, current));
    EXPECT_EQ(current, target);

    World().Destroy(target);
    Engine::Frame::Run();
    // Each tracker switches off its own object in the first frame without the target, and the beam
    // drops its stretched scale.
    for (const auto& object : {beams, line, Ref<SceneObject>(&scale->Object())}) EXPECT_FALSE(object->IsActiveSelf());
    EXPECT_EQ(beam->LocalScale(), Vector3(1, 1, 1));
    // The message sent on lending switches the object on again, so a beam that lost its target can
    // be used once more.
    beams->SendMessage("OnBorrow");
    EXPECT_TRUE(beams->IsActiveSelf());
}

TEST_F(EntityTrackersTest, ALinkTriggersTheAnimationOfAState) {
    const auto object = SceneObject::Create("Crab");
    object->SetActive(false);
    const auto animator = SceneObject::Create("Body", object.Get())->AddComponent<Engine::Animator>();
    animator->Player = Engine::AnimatorPlayer({{.Name = "Idle", .Loop = true}, {.Name = "Snap"}, {.Name = "Pinch"}});
    const auto link = object->AddComponent<GameObjectLinkEntity>();
    // Two rows for the same state: the first one counts and the second is reported when the object
    // is activated. That is why "Snap" plays below and "Pinch" doesn't.
    link->m_AnimDatas = {{AnimStateID::Attack, "Snap"}, {AnimStateID::Attack, "Pinch"}};
    object->SetActive(true);
    EXPECT_THAT(Errors(), ElementsAre("Obj Crab duplicate anim id: Attack"));

    EventDispatcher::Initialize();
    std::string told;
    const ListenerOf<Ref<SceneObject>> attack = [&](SceneObject* crab) { told += crab->Name() + " attacks;"; };
    const ListenerOf<Ref<SceneObject>> freeze = [&](SceneObject*) { told += "freezes;"; };
    EventDispatcher::AddEventListener(Events::LinkEvent::AnimAttack, attack);
    EventDispatcher::AddEventListener(Events::LinkEvent::AnimFreeze, freeze);
    // Attack has an animation and a listener, Hit has neither here, and Freeze shows that the
    // event is sent even when there is nothing to play.
    link->TriggerAnim(AnimStateID::Attack);
    link->TriggerAnim(AnimStateID::Hit);
    link->TriggerAnim(AnimStateID::Freeze);  // without an animation
    EXPECT_EQ(told, "Crab attacks;freezes;");
    animator->Player.Advance(0.1f);
    EXPECT_EQ(animator->Player.Clip().Name, "Snap");
    // The listeners hold a reference to a local string, so they must be gone before the test
    // returns.
    EventDispatcher::RemoveEventListener(Events::LinkEvent::AnimAttack, attack);
    EventDispatcher::RemoveEventListener(Events::LinkEvent::AnimFreeze, freeze);
}
