/*
 * Checks the registry that maps a numeric id to one element, through which an entity, a scene
 * object and a state can be reached. The tests register by hand, through a link, from baked
 * content or through a component, then remove or destroy one side and look at what the registry
 * still holds. Removing an element by its id is a request that later frames carry out, so Frame()
 * stands between such a removal and its checks. Destroying a scene object with DestroyNow() shows
 * in the registry at once.
 */
#include "game/Basics/States/InstanceStateMachine.h"
#include "game/World/Entities/ElementCommonManager.h"
#include "game/World/Entities/GameObjectLinkEntity.h"
#include "game/World/Entities/IdentifyStorer.h"
#include "game/World/Entities/IdentityAuthoring.h"
#include "game/World/Entities/UniqueIdentifyManager.h"
#include "game/World/Simulation/SystemGroups.h"
#include "tests/game/World/Battle.h"

using namespace Varnok;
using Elements = ElementCommonManager;
using Engine::Entity, Engine::SceneObject;
using testing::ElementsAre;

namespace {

class ElementTest : public Battle {
protected:
    // The registry is static and outlives a test, so ids still held at the end would be taken in
    // the next one.
    ~ElementTest() override { Elements::Clear(); }
};

}  // namespace

TEST_F(ElementTest, AnIdBelongsToTheFirstForAsLongAsItLasts) {
    const Entity first = World().Create(), second = World().Create();
    const auto element = Elements::RegisterEntity(9001, first, true);
    // A taken id is no failure for the caller: it gets the existing element back instead of null,
    // and the refusal shows in the error log.
    EXPECT_EQ(Elements::RegisterEntity(9001, second, true), element);
    const auto object = SceneObject::Create("Golem");
    EXPECT_EQ(Elements::RegisterGameObject(9001, object, true), element);
    // The refused object is marked during registration and goes here, which is why its handle
    // reads as empty afterwards.
    SceneObject::DestroyMarked();
    EXPECT_FALSE(object);
    EXPECT_THAT(
        Errors(),
        ElementsAre(Engine::Format("ElementCommonManager repeat to register entity uniqueID: 9001->( {0}-{1} )",
                                   first.Index, second.Index),
                    Engine::Format("ElementCommonManager repeat to register gameObject uniqueID: 9001->( {0}-Golem )",
                                   first.Index)));

    ElementRemoveManager::Remove(9001);
    for (int i = 0; i < 3; ++i) Frame();
    EXPECT_FALSE(World().Exists(first));
    EXPECT_FALSE(Elements::ExistElement(9001));
    // The entity that was refused above can have the id now that its first owner is gone.
    EXPECT_EQ(Elements::RegisterEntity(9001, second, true)->GetEntity(), second);
    // Nor does a battle leave its ids to the next one.
    EntityWorldManager::Exit();
    EntityWorldManager::Initialize();
    EXPECT_FALSE(Elements::ExistElement(9001));
    EXPECT_TRUE(Elements::RegisterEntity(9001, World().Create(), true));
    EXPECT_THAT(Errors(), ElementsAre());
}

TEST_F(ElementTest, ALinkMovesItsObjectUntilItsEntityIsRemoved) {
    const auto object = SceneObject::Create("Dragon");
    const auto head = SceneObject::Create("Head", object.Get());
    head->SetLocalPosition({0, 3, 0});
    // Position queries are answered from this node and not from the root of the object.
    object->AddComponent<GameObjectLinkEntity>()->m_QueryNode = head;
    const Entity entity = World().Create(Engine::TypesOf<SyncDynamicTag>());
    World().Add(entity, UniqueIDComponent{9002});
    Elements::RegisterLink(9002, entity, object, true);

    Elements::SyncLinkPosition(entity, {5, 0, 0});
    Engine::Vector3 position;
    EXPECT_TRUE(Elements::QueryLinkPosition(entity, position));
    // The root was moved to (5, 0, 0) and the head sits 3 above it, so the answer is (5, 3, 0).
    EXPECT_EQ(position, Engine::Vector3(5, 3, 0));
    // The same index with another version is a different entity, so a link must not be found by
    // its index alone.
    EXPECT_FALSE(Elements::GetLink({entity.Index, entity.Version + 1}));

    ElementRemoveManager::Remove(9002);
    for (int i = 0; i < 3; ++i) Frame();
    EXPECT_FALSE(World().Exists(entity));
    EXPECT_FALSE(Elements::QueryLinkPosition(entity, position));
    // The object outlives the entity, so the element stays under its id with a null entity. The id
    // becomes free when the object goes too.
    ASSERT_TRUE(Elements::ExistElement(9002));
    EXPECT_TRUE(Elements::GetElement(9002)->GetEntity().IsNull());
    object->DestroyNow();
    EXPECT_FALSE(Elements::ExistElement(9002));
}

TEST_F(ElementTest, AStateThatIsAskedForTooEarlyWaitsForItsElement) {
    using State = InstanceState<Elements::Element*>;
    // Writes down which element entered it and with what argument, so one string shows both.
    struct Sleeping : State {
        Sleeping() : State("Sleeping") {}
        // Reads the first argument without looking at the count, so a change to this state must
        // bring a string.
        void Enter(Elements::Element* owner, ArgumentList args) override {
            Told = std::to_string(owner->GetUniqueID()) + args[0].As<std::string>();
        }
        std::string Told;
    };
    const auto state = Engine::Make<Sleeping>();
    InstanceStateFactory<Elements::Element*>::Instance().RegisterState(state);
    const Engine::Value early[] = {std::string(" early")}, late[] = {std::string(" late")};
    // The answer is false because no element has the id yet, but the request is kept. The second
    // request supersedes the first: after registration Told ends in "late", not "early".
    EXPECT_FALSE(Elements::ChangeElementState(9003, "Sleeping", early));
    EXPECT_FALSE(Elements::ChangeElementState(9003, "Sleeping", late));
    // Registration itself carries out the waiting request, so no Frame() is needed before the
    // checks.
    Elements::RegisterEntity(9003, World().Create(), true);
    EXPECT_EQ(state->Told, "9003 late");
    EXPECT_TRUE(Elements::IsCurrentState(9003, "Sleeping"));
    // The factory is shared by the whole program, and the state registered here is meant for this
    // test alone.
    InstanceStateFactory<Elements::Element*>::Instance().Clear();
}

TEST_F(ElementTest, ContentGivesItsObjectsTheirIds) {
    SystemGroupManager::AddSystem(SystemGroupManager::Classify::Core);
    const auto object = SceneObject::CreateParked("Gate");
    const auto numbers = object->AddComponent<IdentifyAuthoring>();
    numbers->uniqueID = 9004;
    numbers->tagID = 0;
    const Entity gate = Engine::Bake(World(), *object);
    // A tagID of 0 is baked as a tag that refers to the entity itself, and a verify id that nobody
    // set becomes -1.
    EXPECT_TRUE(World().Get<TagIDComponent>(gate).IsSelf());
    EXPECT_EQ(World().Get<VerifyIDComponent>(gate).identify, -1);
    // An ordinary bake registers the entity at once, without a frame in between.
    EXPECT_EQ(Elements::GetElement(9004)->GetEntity(), gate);

    numbers->uniqueID = 9005;
    // A prototype is there to be copied, so it must not claim the id even when a frame passes. If
    // it did, its first copy would be refused.
    const Entity prototype = Engine::Bake(World(), *object, true);
    Frame();
    EXPECT_FALSE(Elements::ExistElement(9005));
    const Entity copy = Engine::Instantiate(World(), prototype);
    Frame();
    ASSERT_TRUE(Elements::ExistElement(9005));
    EXPECT_EQ(Elements::GetElement(9005)->GetEntity(), copy);
    // The tag is gone once the copy has been registered.
    EXPECT_FALSE(World().Has<IdentifyRegisterTag>(copy));
}

TEST_F(ElementTest, ARefusedObjectLeavesTheFirstOneInPlace) {
    const auto make = [](const char* name) {
        const auto object = SceneObject::Create(name);
        // The component needs its id before the object becomes active, so the object is switched
        // off while it is put together.
        object->SetActive(false);
        object->AddComponent<UniqueIDSynchronizer>()->SetIdentify(9006);
        object->SetActive(true);
        return object;
    };
    const auto first = make("First"), second = make("Second");
    SceneObject::DestroyMarked();
    EXPECT_FALSE(second);
    ASSERT_TRUE(Elements::ExistElement(9006));
    // Both objects carry the id 9006, yet the end of the refused one must not take the entry away
    // from its owner.
    EXPECT_EQ(Elements::GetElement(9006)->GetObj(), first);
    first->DestroyNow();
    EXPECT_FALSE(Elements::ExistElement(9006));
}
