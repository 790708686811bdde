/*
 * Tests ContactWorld without entities in a world, by handing lists of bodies to Step and reading
 * the events back. One test follows a few discs through several steps, where each step is judged
 * against the one before. The other compares a single step over a thousand bodies with a plain
 * check of every pair.
 */
#include "engine/Contacts/ContactWorld.h"

#include <random>

using namespace Engine;

namespace {

Body Disc(Entity entity, float x, bool listens, float radius = 1) {
    Body body(Collider::Cylinder(radius, 20), {x, 0, 0});
    body.Entity = entity;
    body.Listens = listens;
    return body;
}

// "Enter 1-2, Stay 1-3", with versions above 1 behind a dot.
std::string Told(const ContactWorld& contacts) {
    const auto name = [](Entity e) {
        return std::to_string(e.Index) + (e.Version > 1 ? "." + std::to_string(e.Version) : "");
    };
    std::string text;
    contacts.EachEvent([&](const StatefulTriggerEvent& event) {
        constexpr const char* States[] = {"Undefined", "Enter", "Stay", "Exit"};
        text += (text.empty() ? "" : ", ") + std::string(States[int(event.State)]) + " " + name(event.EntityA) + "-"
                + name(event.EntityB);
    });
    return text;
}

TEST(ContactsWorld, FollowsContactsFromStepToStep) {
    // The successor reuses index 3 with a new version, so it must count as somebody else: in the
    // third step one contact with index 3 ends and another begins at once.
    const Entity effect{2, 1}, unit{1, 1}, other{3, 1}, successor{3, 2};
    struct {
        std::vector<Body> Bodies;
        const char* Events;
    } steps[] = {
        {{Disc(unit, 0, false), Disc(effect, 1, true), Disc(other, 9, false)}, "Enter 1-2"},
        {{Disc(unit, 0, false), Disc(effect, 1, true), Disc(other, 2, false)}, "Stay 1-2, Enter 2-3"},
        {{Disc(unit, -9, false), Disc(effect, 1, true), Disc(successor, 2, false)}, "Exit 1-2, Exit 2-3, Enter 2-3.2"},
        {{Disc(effect, 1, true), Disc(successor, 2, true)}, "Stay 2-3.2"},
        {{Disc(successor, 2, true)}, "Exit 2-3.2"},
        {{Disc(unit, 2, false), Disc(other, 2, false)}, ""},
    };
    // One world for all steps, as the events come from comparing a step with the last.
    ContactWorld contacts;
    for (auto& step : steps) {
        contacts.Step(step.Bodies);
        EXPECT_EQ(Told(contacts), step.Events) << "step " << contacts.StepCount();
    }
}

TEST(ContactsWorld, FindsEveryPairWithAListenerOnce) {
    std::mt19937 generator(3);
    std::uniform_real_distribution<float> place(-20, 20), size(0.1f, 1);
    std::vector<Body> bodies;
    for (int i = 0; i < 1000; ++i) {
        const float width = i % 100 ? size(generator) : 15;  // some reach over half of the field
        Body body(i % 3 ? Collider::Box({width, width, 20}) : Collider::Sphere(width),
                  {place(generator), place(generator), 0}, glm::angleAxis(place(generator), Vector3(0, 0, 1)));
        // These 143 bodies share one point, so they form a dense heap far away from the rest.
        if (i % 7 == 0) body.Centre = {1000, 1000, -10000};  // where templates are parked
        body.Entity = {i * 2, 1};
        body.Listens = i % 4 == 0;
        if (i % 5 == 0) body.Filter = {1, 2, 0};
        if (i % 50 == 0) body.Filter.Group = -1;
        bodies.push_back(body);
    }
    // Both lists hold a before b and are compared in order, so the events must also come sorted by
    // body index.
    std::vector<std::pair<int, int>> expected, found;
    for (int a = 0; a < 1000; ++a)
        for (int b = a + 1; b < 1000; ++b)
            if ((bodies[a].Listens || bodies[b].Listens) && bodies[a].Filter.Meets(bodies[b].Filter)
                && Overlap(bodies[a], bodies[b]))
                expected.emplace_back(a, b);
    // A new world knows no earlier contacts, so each pair found appears as one event.
    ContactWorld contacts;
    contacts.Step(bodies);
    contacts.EachEvent(
        [&](const StatefulTriggerEvent& event) { found.emplace_back(event.BodyIndexA, event.BodyIndexB); });
    EXPECT_EQ(found, expected);
    EXPECT_GT(expected.size(), 5000u);
}

}  // namespace
