/*
 * Checks how local transforms become world matrices down a tree of entities, in which order trees
 * are walked and searched, and that a baked scene object is copied with all below it. The fixture
 * gives each entity a letter, so a walk reads as a string. A new Parent or a changed
 * LocalTransform shows in child buffers and matrices only after the transform system has run.
 */
#include "engine/Ecs/Transforms.h"

#include "engine/Ecs/Baking.h"

using namespace Engine;

namespace {

struct Mark {
    char Name = 0;
};

class TransformsTest : public testing::Test {
protected:
    Entity Make(char name, Entity parent, Vector3 position, float scale = 1) {
        const Entity entity = m_world.Create();
        m_world.Add(entity, Mark{name});
        m_world.Add(entity, LocalTransform{position, scale, {}});
        m_world.Add(entity, LocalToWorld{});
        if (!parent.IsNull()) m_world.Add(entity, Parent{parent});
        return entity;
    }
    // The fourth column of the matrix holds the position.
    Vector3 Where(Entity entity) { return m_world.Get<LocalToWorld>(entity).Value[3]; }
    std::string Tree(Entity root) {
        std::string names;
        VisitTree(m_world, root, [&](Entity entity) { names += m_world.Get<Mark>(entity).Name; });
        return names;
    }

    World m_world;
    TransformSystem m_stage;
};

TEST_F(TransformsTest, ChildrenFollowTheirParents) {
    const Entity root = Make('r', {}, {10, 0, 0}, 2), child = Make('c', root, {1, 0, 0}),
                 bar = Make('b', child, {0, 1, 0});
    m_world.Get<LocalTransform>(root).Rotation = glm::angleAxis(glm::radians(90.0f), Vector3(0, 0, 1));
    EXPECT_EQ(Tree(root), "r") << "child buffers follow in the transform stage";
    m_stage.Update(m_world);
    EXPECT_EQ(Tree(root), "rcb");
    // The root turns (1, 0, 0) to (0, 1, 0), doubles it and adds (10, 0, 0).
    EXPECT_EQ(Where(child), Vector3(10, 2, 0));
    // Turn and scale are inherited: (0, 1, 0) becomes (-2, 0, 0), added to the child's (10, 2, 0).
    EXPECT_EQ(Where(bar), Vector3(8, 2, 0));

    // A copy hangs on the same parent and has no children of its own.
    const Entity copy = m_world.Copy(child);
    m_world.Add(bar, Parent{root});
    m_stage.Update(m_world);
    // The second child is bar, which has moved up from child to root; the last letter is the copy.
    EXPECT_EQ(Tree(root), "rcbc");
    EXPECT_EQ(Tree(copy), "c");

    // Orphans stay where they were.
    m_world.Destroy(root);
    // The Parent component still names the dead root, so this new position has no effect until the
    // component is removed.
    m_world.Get<LocalTransform>(child).Position = {5, 5, 5};
    m_stage.Update(m_world);
    EXPECT_EQ(Where(child), Vector3(10, 2, 0));
    m_world.Remove<Parent>(child);
    m_stage.Update(m_world);
    EXPECT_EQ(Where(child), Vector3(5, 5, 5));
}

TEST_F(TransformsTest, HoldersAreSoughtAmongAllChildrenBeforeGrandchildren) {
    struct Sought {};
    const Entity r = Make('R', {}, {}), a = Make('A', r, {}), b = Make('B', r, {}), a1 = Make('1', a, {}),
                 a2 = Make('2', a, {}), a1a = Make('a', a1, {}), b1 = Make('b', b, {});
    m_stage.Update(m_world);
    EXPECT_EQ(Tree(r), "RA1a2Bb");
    // Each is found as long as no one before it holds the component, too.
    for (const Entity last : {b1, a1a, a2, a1, b, a, r}) {
        m_world.Add<Sought>(last);
        // The loop names the search order backwards, and earlier holders keep the component, so
        // the newest must win each time. The search isn't plainly level by level: a1a is found
        // before b1, though it lies deeper.
        EXPECT_EQ(FindHolder(m_world, r, ComponentType::Of<Sought>()), last);
    }
    m_world.Destroy(a);
    EXPECT_EQ(Tree(r), "RBb");
}

struct SpeedAuthoring : Component {
    float Speed = 3;
};
struct SpeedComponent {
    float Value = 0;
};
// Bake isn't handed this baker; constructing the static object is what makes it known.
const Baker<SpeedAuthoring> s_speed([](const SpeedAuthoring& from, World& world, Entity to) {
    world.Add(to, SpeedComponent{from.Speed});
});

TEST(Baking, APrototypeIsCopiedWithAllBelowIt) {
    const auto object = SceneObject::CreateParked("Tower");
    const auto top = SceneObject::CreateParked("Top", object.Get());
    top->AddComponent<SpeedAuthoring>();
    object->SetLocalPosition({5, 0, 0});
    top->SetLocalPosition({0, 2, 0});

    World world;
    const Entity prototype = Bake(world, *object, true);
    // The prototype carries the speed already, but ordinary queries pass it over.
    EXPECT_TRUE(world.IsEmpty(All<SpeedComponent>()));
    for (int copies = 1; copies <= 2; ++copies) {
        const Entity tower = Instantiate(world, prototype);
        world.Find<LocalTransform>(tower)->Position.x = 7;
        TransformSystem().Update(world);
        ASSERT_EQ(world.Count(All<SpeedComponent>()), copies);
        const Entity copy = world.Buffer<Child>(tower)[0].Value;
        EXPECT_EQ(world.Get<SpeedComponent>(copy).Value, 3);
        // The 7 comes from the moved copy, not from the prototype at 5, so the child hangs on its
        // own tower.
        EXPECT_EQ(Vector3(world.Get<LocalToWorld>(copy).Value[3]), Vector3(7, 2, 0));
    }
}

}  // namespace
