/*
 * Checks the life of scene objects and their components: hook order, changes in mid-frame,
 * searches, parents and scene changes. Witness writes its hooks into one shared list, and Story
 * hands that list over and empties it, so each check sees only what happened since the one before.
 * Hooks such as Awake and OnEnable run at once inside the call that causes them, while Start and
 * Update wait for a frame. Calls to Story without a check throw away what the setup wrote.
 */
#include "tests/engine/Scene/SceneFixture.h"

using namespace Engine;
using testing::ElementsAre;

namespace {

std::vector<std::string> s_story;

// Writes down every hook, as "object.hook".
class Witness : public Component {
public:
    void Awake() override { Say("awake"); }
    void OnEnable() override { Say("enable"); }
    void Start() override { Say("start"); }
    void Update() override {
        Say("update");
        // The action runs after the update is noted, so whatever it causes stands behind "update"
        // in the story.
        if (OnUpdate) OnUpdate();
    }
    void OnDisable() override { Say("disable"); }
    void OnDestroy() override { Say("destroy"); }
    void Say(const char* what) { s_story.push_back(Name() + "." + what); }
    void Greet(const std::string& whom) { s_story.push_back(Name() + " greets " + whom); }
    // A lower rank is updated earlier. Equal ranks keep the order in which they were placed.
    int Rank() const override { return Order; }

    int Order = 0;
    // Lets a test change the scene in the middle of a frame.
    std::function<void()> OnUpdate;
};
ENGINE_REGISTER(Witness, Component).Method("Greet", &Witness::Greet);

// Destroys its own object while AddComponent is still at work on it.
class Shy : public Component {
public:
    void Awake() override { Object().DestroyNow(); }
};
// Fails in each frame, and the others have to be updated all the same.
class Broken : public Component {
public:
    void Update() override { throw std::runtime_error("broken"); }
};

std::vector<std::string> Story() {
    return std::exchange(s_story, {});
}

class ObjectTest : public SceneTest {
protected:
    // The list outlives a test, so what an earlier one left in it is dropped.
    ObjectTest() { s_story.clear(); }
    static Ref<Witness> Place(const char* name, SceneObject* parent = nullptr) {
        return SceneObject::Create(name, parent)->AddComponent<Witness>();
    }
};

}  // namespace

TEST_F(ObjectTest, LivesFromFirstActivityToDestruction) {
    const Ref<SceneObject> parent = SceneObject::Create("parent");
    parent->SetActive(false);
    const Ref<Witness> child = Place("child", parent.Get());
    const Ref<Witness> never = Place("never", parent.Get());
    // It is inactive itself and not only through its parent, so it stays silent even when the
    // parent wakes. As it never awoke, it gets no destroy hook either.
    never->Object().SetActive(false);
    Frames(1);
    EXPECT_THAT(Story(), ElementsAre());

    parent->SetActive(true);
    EXPECT_THAT(Story(), ElementsAre("child.awake", "child.enable"));
    Frames(2);
    // Start comes once, before the first update.
    EXPECT_THAT(Story(), ElementsAre("child.start", "child.update", "child.update"));

    child->SetEnabled(false);
    Frames(1);
    child->SetEnabled(true);
    parent->SetActive(false);
    Frames(1);
    parent->SetActive(true);
    // Disabling the component and putting its parent to sleep cause the same pair of hooks.
    // Neither a second awake nor a second start follows, and no update runs in the two frames
    // between.
    EXPECT_THAT(Story(), ElementsAre("child.disable", "child.enable", "child.disable", "child.enable"));

    parent->Destroy();
    // Destroy only marks the object. It can still be found and gets one more update before it goes
    // in the next frame.
    EXPECT_TRUE(parent);
    EXPECT_TRUE(SceneObject::FindActive("parent/child"));
    Frames(1);
    EXPECT_THAT(Story(), ElementsAre("child.update", "child.disable", "child.destroy"));
    EXPECT_FALSE(parent);
    EXPECT_FALSE(child);
    // A reference to a destroyed object tests as false, yet its plain fields can still be read
    // because the reference keeps the memory. Calls that need the living object throw.
    EXPECT_EQ(child->Order, 0);
    EXPECT_THROW(child->Object(), NullReferenceError);
    EXPECT_THROW(parent->SetActive(true), NullReferenceError);
    EXPECT_FALSE(SceneObject::FindActive("parent"));
}

TEST_F(ObjectTest, ChangesDuringAFrameSkipAndRepeatNobody) {
    const Ref<Witness> a = Place("a"), b = Place("b"), c = Place("c"), d = Place("d");
    SceneObject::Create("broken")->AddComponent<Broken>();
    // The order changes after the component was placed. Switching it off and on below brings it in
    // again with its new rank.
    c->Order = -1;
    Frames(1);
    EXPECT_THAT(Story(), testing::Contains("d.update"));
    c->Object().SetActive(false);
    c->Object().SetActive(true);
    // In one update, a component due later is destroyed, a new one is made, and the running one
    // goes off and on again.
    a->OnUpdate = [&] {
        b->Object().DestroyNow();
        Place("new");
        a->SetEnabled(false);
        a->SetEnabled(true);
        a->OnUpdate = nullptr;
    };
    Story();
    Frames(1);
    // b was destroyed before its turn and gets no update, and a isn't updated twice although it
    // was enabled anew. The new one awakes at once but has to wait for the next frame to start and
    // update.
    EXPECT_THAT(Story(), ElementsAre("c.update", "a.update", "b.disable", "b.destroy", "new.awake", "new.enable",
                                     "a.disable", "a.enable", "d.update"));
    Frames(1);
    EXPECT_THAT(Story(), ElementsAre("new.start", "c.update", "a.update", "d.update", "new.update"));
}

TEST_F(ObjectTest, MayEndInItsOwnFirstHook) {
    const Ref<SceneObject> object = SceneObject::Create("shy");
    // The object is already gone when AddComponent returns, so the reference it gives is empty.
    EXPECT_FALSE(object->AddComponent<Shy>());
    EXPECT_FALSE(object);
    // A frame afterwards must not stumble over the component that is gone.
    Frames(1);
}

TEST_F(ObjectTest, IsFoundByPathNameClassAndMessage) {
    const Ref<Witness> root = Place("root");
    const Ref<SceneObject> hidden = SceneObject::Create("hidden (1)", &root->Object());
    hidden->SetActive(false);
    const Ref<Witness> deep = Place("leaf", hidden.Get());
    const Ref<Witness> leaf = Place("leaf", &root->Object());

    // A path is followed into inactive objects too, and upper and lower case matter.
    EXPECT_EQ(root->Object().Find("hidden (1)/leaf"), &deep->Object());
    EXPECT_FALSE(root->Object().Find("Leaf"));
    // The search goes down into each child before it looks at the next, so the leaf under "hidden
    // (1)" comes before the one directly under root.
    EXPECT_EQ(root->Object().FindAnywhere("leaf"), &deep->Object());
    EXPECT_EQ(SceneObject::FindActive("leaf"), &leaf->Object());
    EXPECT_EQ(SceneObject::FindActive("root/leaf"), &leaf->Object());
    EXPECT_FALSE(SceneObject::FindActive("leaf/root"));
    // Without true, components on inactive objects are left out: root and one leaf remain of
    // three.
    EXPECT_EQ(root->Object().GetComponentsInChildren<Witness>().size(), 2u);
    EXPECT_EQ(root->Object().GetComponentsInChildren<Component>(true).size(), 3u);
    // The search begins at the object itself and not at its parent.
    EXPECT_EQ(leaf->Object().GetComponentInParent<Witness>(), leaf);

    Story();
    // The broadcast reaches the inactive leaf as well. A message that no component knows is passed
    // over.
    root->Object().BroadcastMessage("Greet", "the king");
    root->Object().SendMessage("Unknown");
    EXPECT_THAT(Story(), ElementsAre("root greets the king", "leaf greets the king", "leaf greets the king"));
}

TEST_F(ObjectTest, KeepsItsPlaceInTheWorldWhenItMovesToAnotherParent) {
    const Ref<SceneObject> ship = SceneObject::Create("ship"), sailor = SceneObject::Create("sailor");
    ship->SetLocalPosition({10, 0, 0});
    ship->SetLocalAngles({0, 90, 0});
    ship->SetLocalScale({2, 2, 2});
    sailor->SetLocalPosition({10, 0, 4});
    sailor->SetParent(ship.Get());
    EXPECT_EQ(sailor->Position(), Vector3(10, 0, 4));
    // The sailor is 4 along the world's z from the ship. The ship's turn of 90 degrees points its
    // own z along the world's x, so that distance lies on its negative x axis, and its scale of 2
    // halves it: -2.
    EXPECT_EQ(sailor->LocalPosition(), Vector3(-2, 0, 0));
    EXPECT_EQ(sailor->Scale(), Vector3(1, 1, 1));
    EXPECT_EQ(ship->Forward(), Vector3(1, 0, 0));
    EXPECT_EQ(ship->ToLocal(ship->ToWorld({1, 2, 3})), Vector3(1, 2, 3));

    // With false the local values are kept instead of the place in the world, so (-2, 0, 0) is now
    // read without the ship.
    sailor->SetParent(nullptr, false);
    EXPECT_EQ(sailor->Position(), Vector3(-2, 0, 0));
    ship->SetParent(sailor.Get());
    EXPECT_EQ(ship->Position(), Vector3(10, 0, 0));
}

TEST_F(ObjectTest, SurvivesASceneOnlyWhenAsked) {
    const Ref<Witness> stays = Place("stays"), goes = Place("goes");
    stays->Object().SurviveSceneLoads();
    Story();
    Scenes::Loaded().Add([](const std::string& name) { s_story.push_back("loaded " + name); });
    Scenes::Unloaded().Add([](const std::string& name) { s_story.push_back("unloaded " + name); });
    Scenes::Replace("Lobby", [] {
        // Parked objects hold back their hooks. They awake only when the old scene is gone and
        // reported as unloaded, and before the new one is reported as loaded.
        const Ref<SceneObject> a = SceneObject::CreateParked("a"), b = SceneObject::CreateParked("b");
        a->AddComponent<Witness>();
        b->AddComponent<Witness>();
        return std::vector{a, b};
    });
    EXPECT_THAT(Story(), ElementsAre("goes.disable", "goes.destroy", "unloaded Empty", "a.awake", "a.enable", "b.awake",
                                     "b.enable", "loaded Lobby"));
    Frames(1);
    // All starts of a frame come before its updates. The object that stayed had not started yet
    // and does so first.
    EXPECT_THAT(Story(), ElementsAre("stays.start", "a.start", "b.start", "stays.update", "a.update", "b.update"));
    // The handlers belong to the program and not to the test, so later tests would call them too.
    Scenes::Loaded().Clear();
    Scenes::Unloaded().Clear();
}
