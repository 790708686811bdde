/*
 * Checks how scene objects are made for entities and kept in step with them. A description is
 * baked into an entity, its prefab is loaded over the following frames, and the object is then
 * found through ElementCommonManager by its id. From there the place goes from the entity to the
 * object or the other way, as the description says. Further tests cover prefabs that give no
 * object, objects that wait to be taken over, removal by id and components that change after a
 * delay. Elements and timers are static, so the fixture clears them after each test.
 */
#include "game/World/Simulation/SyncObjects.h"

#include "engine/Assets/Assets.h"
#include "engine/Core/Time.h"
#include "engine/Ecs/Transforms.h"
#include "engine/Scene/Frame.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/World/Entities/ElementCommonManager.h"
#include "game/World/Entities/IdentifyStorer.h"
#include "game/World/Entities/MarkerAuthoring.h"
#include "game/World/Simulation/SynchronizationEntity.h"
#include "tests/game/World/Battle.h"

using namespace Varnok;
using Elements = ElementCommonManager;
using Engine::Entity, Engine::LocalTransform, Engine::Ref, Engine::SceneObject, Engine::Vector3;
using testing::ElementsAre;

namespace {

// "Golem" is a template.
class SyncObjectsTest : public Battle {
protected:
    SyncObjectsTest() {
        // The constructor runs for each test, but a maker stays registered, so a static
        // initialiser adds it just once. The value itself is never read.
        [[maybe_unused]] static const bool once = [] {
            Engine::Assets::AddTemplateMaker([](const std::string& address) -> Ref<Engine::Template> {
                // An empty reference for other addresses is what makes the prefab "Nothing" fail
                // to load.
                if (address != "Golem.xml") return {};
                return Engine::Template::Read(Engine::Xml::Parse("<Object name='Golem'><IdentifyStorer/></Object>"),
                                              address);
            });
            return true;
        }();
        using Engine::SystemRow;
        // One system runs before the Transforms stage and the other after it, as the frame order
        // of the groups has it.
        const SystemRow rows[] = {SystemRow::Of<SyncEntitySystem>("PreTransformGroup"),
                                  SystemRow::Of<SyncGameObjectSystem>("PostTransformGroup")};
        EntityWorldManager::Systems().Attach(rows);
    }
    ~SyncObjectsTest() override {
        TimerManager::Clear();
        Elements::Clear();
    }
    // The description's object is kept in m_descriptions for the length of the test, while the
    // caller gets the component to change it before baking. The verifyID of 3 is read back from
    // the element in the first test.
    Ref<SyncObjAuthoring> Describe(int32_t id, const std::string& prefab) {
        m_descriptions.push_back(SceneObject::CreateParked("Description"));
        const auto from = m_descriptions.back()->AddComponent<SyncObjAuthoring>();
        from->uniqueID = id;
        from->verifyID = 3;
        from->prefab = prefab;
        return from;
    }
    // Whole engine frames, and six of them, because an object isn't there right after baking
    // unless one was waiting.
    static void Frames() {
        for (int i = 0; i < 6; ++i) Engine::Frame::Run();
    }

private:
    std::vector<Ref<SceneObject>> m_descriptions;
};

}  // namespace

TEST_F(SyncObjectsTest, ASceneObjectFollowsItsEntityOrLeadsIt) {
    // The names are those of the entities' parts: the object of leader is led by it, and the
    // object of follower leads.
    const Entity leader = Engine::Bake(World(), Describe(9101, "Golem")->Object());
    const auto from = Describe(9102, "Golem");
    from->syncDir = SyncDirection::OtoE;
    from->syncMode = SyncObjectMode::PosAndScale;
    const Entity follower = Engine::Bake(World(), from->Object());
    // Set after baking and before the object exists, so the object has to take the place from the
    // entity and not from its description.
    World().Find<LocalTransform>(leader)->Position = {4, 5, 6};
    Frames();

    // An assertion that stops the test, as the elements are used through their pointers next.
    ASSERT_TRUE(Elements::ExistElement(9101) && Elements::ExistElement(9102));
    const auto led = Elements::GetElement(9101)->GetObj(), leading = Elements::GetElement(9102)->GetObj();
    EXPECT_EQ(led->Name(), "Golem");
    EXPECT_EQ(led->Position(), Vector3(4, 5, 6));
    EXPECT_EQ(Elements::GetElement(9101)->GetDataVerifyID(), 3);
    leading->SetPosition({1, 2, 3});
    leading->SetAngles({0, 90, 0});
    // The entity has a single number for its scale; of 2, 3 and 4 it gets the 2.
    leading->SetLocalScale({2, 3, 4});
    Frame();
    const auto& place = World().Get<LocalTransform>(follower);
    EXPECT_EQ(place.Position, Vector3(1, 2, 3));
    EXPECT_EQ(place.Scale, 2);
    // The object was turned by 90 degrees, but PosAndScale leaves the rotation out, so the entity
    // keeps the default one.
    EXPECT_EQ(place.Rotation, Engine::Quaternion());
}

TEST_F(SyncObjectsTest, WhatCantBeShownIsRemoved) {
    std::vector<Entity> entities;
    // Both can share the id 9103, since neither gets as far as an element.
    for (const char* prefab : {"", "Nothing"})
        entities.push_back(Engine::Bake(World(), Describe(9103, prefab)->Object()));
    Frames();
    for (const Entity entity : entities) EXPECT_FALSE(World().Exists(entity));
    EXPECT_THAT(Errors(), testing::Contains("SyncObjBaker prefab( Nothing ) loaded is not GameObject!"));
    EXPECT_FALSE(Elements::ExistElement(9103));
}

TEST_F(SyncObjectsTest, AWaitingBossIsTakenOverOnce) {
    struct Boss : IBossAwait {
        // Registers a plain pointer to a local object, so the entry has to be gone before the boss
        // is.
        void AwaitEnter() override { SyncObjCacheManager::RegisterAwaitBoss("Golem", this); }
        void AwaitExit() override { SyncObjCacheManager::UnregisterAwaitBoss("Golem"); }
        Ref<SceneObject> GetGameObject() override { return Body; }
        // Packs both arguments into one number: 2 of 5 gives 2 * 10 + 5 = 25.
        void TriggerVariant(float now, float total) override { Film = now * 10 + total; }
        Ref<SceneObject> Body = SceneObject::Create("Boss");
        float Film = 0;
    } boss;
    boss.AwaitEnter();
    const auto from = Describe(9104, "Golem");
    from->syncType = SyncObjectType::Dynamic;
    from->curTime = 2;
    from->syncDelay = 5;
    const Entity entity = Engine::Bake(World(), from->Object());
    EXPECT_TRUE(World().Has<SyncDynamicTag>(entity));
    // No frame has run yet: a waiting boss is linked during the baking itself.
    EXPECT_EQ(Elements::GetLinkObj(entity), boss.Body);
    EXPECT_EQ(boss.Film, 25);
    EXPECT_FALSE(SyncObjCacheManager::ExistAwaitBoss("Golem"));
    // The registration was used up by the first entity, so the same prefab now gives an object of
    // its own, named after the template.
    Engine::Bake(World(), Describe(9105, "Golem")->Object());
    Frames();
    EXPECT_EQ(Elements::GetElement(9105)->GetObj()->Name(), "Golem");
}

TEST_F(SyncObjectsTest, ACarrierMakesOnlyTheObjectAndGoes) {
    Engine::Time::Manual time;
    // Lets the timers meet the manual clock first, so that the delays below count from its time.
    TimerManager::Tick();
    const auto carrier = SceneObject::Create("Carrier");
    // Inactive while it is put together: the id, the prefab and the callback have to be set before
    // the components start.
    carrier->SetActive(false);
    carrier->AddComponent<SyncObjAuthoring>()->prefab = "Golem";
    const auto only = carrier->AddComponent<OnlyInstancingSyncObj>();
    only->SetUniqueID(9106);
    Ref<SceneObject> made;
    only->SetInstancedFunc([&](const Ref<SceneObject>& object) { made = object; });
    carrier->SetActive(true);
    Frames();
    ASSERT_TRUE(made);
    EXPECT_EQ(Elements::GetElement(9106)->GetObj(), made);
    // The clock hasn't moved, so the carrier is still there although its object is made. Only
    // after 0.2 seconds, a tick and more frames is it gone, which its reference shows by turning
    // false.
    EXPECT_TRUE(carrier);
    time.Advance(0.2);
    TimerManager::Tick();
    Frames();
    EXPECT_FALSE(carrier);
    EXPECT_TRUE(made);
}

TEST_F(SyncObjectsTest, FishThatAreNamedGoAtOnceWithWhatIsBelowThem) {
    int fish = 5;
    RemovalRegistrations::Get().DecreaseFish = [&](int count) { fish -= count; };
    const Engine::SystemRow rows[] = {Engine::SystemRow::Of<RemoveIdentifySystem>("LastSystemGroup")};
    EntityWorldManager::Systems().Attach(rows);
    const auto add = [](int32_t id) {
        const Entity entity = World().Create(Engine::TypesOf<FishTag, LocalTransform>());
        World().Add(entity, UniqueIDComponent{id});
        return entity;
    };
    const Entity shark = add(3), ray = add(4), fin = World().Create(Engine::TypesOf<LocalTransform>());
    World().Add(fin, Engine::Parent{shark});
    // The list is a buffer on an entity with SynchronizationTag; ids written into it are handled
    // in the next frame.
    const Entity list = World().Create(Engine::TypesOf<SynchronizationTag>());
    World().AddBuffer<RemoveIdentifyBufElement>(list);
    // A frame with an empty list must remove nobody, and it puts fin below shark before shark is
    // named.
    Frame();
    // Nobody has the id 9, and it must not keep 3 from being handled.
    for (const int32_t id : {3, 9}) World().Buffer<RemoveIdentifyBufElement>(list).Add({id});
    Frame();
    EXPECT_FALSE(World().Exists(shark) || World().Exists(fin));
    EXPECT_TRUE(World().Exists(ray));
    // The count falls by 2, though ray stays and fin isn't tagged as a fish.
    EXPECT_EQ(fish, 3);
    // The list is emptied, or its ids would be handled again in the next frame.
    EXPECT_TRUE(World().Buffer<RemoveIdentifyBufElement>(list).IsEmpty());
}

TEST_F(SyncObjectsTest, ComponentsForAWhileChangeBackAfterTheirDelay) {
    Engine::Time::Manual time;
    TimerManager::Tick();
    const auto object = SceneObject::CreateParked("Door");
    object->AddComponent<ClickAuthoring>();
    const auto delayed = object->AddComponent<DelayComponentTypesAuthoring>();
    delayed->SetComponentTypes(Engine::TypesOf<IgnoreHitTag>());
    delayed->SetDelayTime(1.5f);
    const Entity shielded = Engine::Bake(World(), *object);
    // The same description is baked twice with opposite orders: shielded has the tag at first and
    // loses it after the delay, open lacks it and gains it.
    delayed->FirstRemove();
    const Entity open = Engine::Bake(World(), *object);
    EXPECT_TRUE(World().Has<ClickTag>(open));
    const auto ignoring = [&] { return World().Entities(Engine::All<IgnoreHitTag>()); };
    EXPECT_THAT(ignoring(), ElementsAre(shielded));
    // The delay is 1.5: nothing may change at 1.4, and at 1.6 both have changed sides.
    time.Advance(1.4);
    TimerManager::Tick();
    Frame();
    EXPECT_THAT(ignoring(), ElementsAre(shielded));
    time.Advance(0.2);
    TimerManager::Tick();
    Frame();
    EXPECT_THAT(ignoring(), ElementsAre(open));
}
