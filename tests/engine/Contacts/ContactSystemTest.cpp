/*
 * Runs ContactSystem on a small world and reads the events it leaves in the entities' buffers. Add
 * places entities, Frame begins a frame with a number of steps and updates the system, and Seen
 * turns one buffer into short text to compare. The system remembers contacts between frames, so
 * the order of the frames in a test matters.
 */
#include "engine/Contacts/ContactSystem.h"

#include <random>

#include "engine/Core/Log.h"
#include "engine/Ecs/Transforms.h"
#include "tests/LogLines.h"
#include "tests/Workers.h"

using namespace Engine;

namespace {

class ContactsSystem : public testing::Test {
protected:
    Entity Add(Vector3 position, bool listens, float radius = 1) {
        const Entity entity = m_world.Create();
        m_world.Add(entity, LocalTransform{position, 1, {}});
        m_world.Add(entity, Collider::Cylinder(radius, 20));
        // Having this buffer is what makes an entity a listener.
        if (listens) m_world.AddBuffer<StatefulTriggerEvent>(entity);
        return entity;
    }
    void Frame(int steps = 1) {
        m_world.BeginFrame(0.02f, steps);
        m_system.Update(m_world);
    }
    // What the entity touches, as "E" for enter, "S" for stay, "X" for exit, and the partner's number.
    std::string Seen(Entity entity) {
        std::string text;
        // Numbers count from m_unit in order of creation: it is 0 and the next entity added is 1.
        for (const StatefulTriggerEvent& event : m_world.Buffer<StatefulTriggerEvent>(entity))
            text += "?ESX"[int(event.State)] + std::to_string(event.GetOtherEntity(entity).Index - m_unit.Index) + " ";
        return text;
    }

    World m_world;
    ContactSystem m_system;
    // Has to stay below m_world, since members are initialized in order and Add already uses the
    // world.
    const Entity m_unit = Add({0, 0, 0}, false);
};

TEST_F(ContactsSystem, ListenersReadTheLastStep) {
    // Both touch the unit but not each other: their centres are about 2.06 apart, more than the
    // two radii of 1.
    const Entity wall = Add({1, 0, 0}, true), ball = Add({-1, 0.5f, 0}, true);
    const auto expect = [&](const char* wallSees, const char* ballSees, int line) {
        EXPECT_EQ(Seen(wall), wallSees) << "line " << line;
        EXPECT_EQ(Seen(ball), ballSees) << "line " << line;
    };
    Frame(0);
    expect("", "", __LINE__);
    Frame();
    expect("E0 ", "E0 ", __LINE__);
    // Without a step the events of the last one stay readable.
    Frame(0);
    expect("E0 ", "E0 ", __LINE__);
    m_world.Get<LocalTransform>(ball).Position = {0.5f, 0.5f, 0};
    Frame();
    expect("S0 E2 ", "S0 E1 ", __LINE__);

    m_world.SetEnabled(m_unit, false);
    Frame();
    expect("X0 S2 ", "X0 S1 ", __LINE__);
    Frame();
    expect("S2 ", "S1 ", __LINE__);

    // A child stands where its parent carries it.
    const Entity ship = Add({50, 0, 0}, false);
    m_world.Add(ball, Parent{ship});
    // The LocalTransform still says 0.5, next to the wall; only by this matrix is the ball beside
    // the ship.
    m_world.Add(ball, LocalToWorld{glm::translate(Matrix4(1), {50.5f, 0.5f, 0})});
    Frame();
    expect("X2 ", "X1 E3 ", __LINE__);
    // Five frames had one step each; those with none do not count.
    EXPECT_EQ(m_system.Contacts().StepCount(), 5);

    m_world.Destroy(ball);
    Frame(3);  // the exit belonged to the first of these steps
    expect("", "", __LINE__);
}

TEST_F(ContactsSystem, FullBuffersRefuseEvents) {
    LogLines log;
    const Entity area = Add({0, 0, 0}, true);
    // With m_unit and the small one below, the area gets 129 + 2 = 131 partners.
    for (int i = 0; i < 129; ++i) Add({0, 0, 0}, false);
    const Entity last = Add({0, 0, 0}, true, 0.1f);
    Frame(2);
    const auto errors = log.Take();

    // Of the 131 others, the last two find no room; the last one has itself seen 129 by then, and refuses as well. The
    // log names each of them once.
    EXPECT_EQ(m_world.Buffer<StatefulTriggerEvent>(area).Size(), 129);
    EXPECT_EQ(m_world.Buffer<StatefulTriggerEvent>(last).Size(), 129);
    ASSERT_EQ(errors.size(), 2u);
    EXPECT_EQ(errors[0], "-----> :  129 > 128 Buffer too much entity  [" + std::to_string(area.Index) + ", "
                             + std::to_string(area.Version) + "] : StatefulTriggerEvent");
}

TEST_F(ContactsSystem, AnyNumberOfWorkersSeesTheSame) {
    std::mt19937 generator(5);
    std::uniform_real_distribution<float> place(-15, 15);
    std::vector<Entity> listeners;
    for (int i = 0; i < 3000; ++i) {
        const Entity entity = Add({place(generator), place(generator), 0}, i % 3 == 0, 0.5f);
        if (i % 3 == 0) listeners.push_back(entity);
    }
    std::string seen[2];
    for (const int workers : {1, 8}) {
        const Workers team(workers);
        // A fresh system, so that both runs report every contact as entered rather than the second
        // one as staying.
        m_system = {};
        Frame();
        for (const Entity entity : listeners) seen[workers > 1] += Seen(entity) + "| ";
    }
    EXPECT_TRUE(seen[0] == seen[1]);
    // The separators alone make 2000 characters, so this shows that plenty of contacts were
    // compared.
    EXPECT_GT(seen[0].size(), 30000u);
}

}  // namespace
