/*
 * Asks questions of a row of units through Find and checks whom it returns, in which order and
 * where the first hit lies. The fixture runs one step so that the contacts hold the units' bodies,
 * and Ask translates hits into the units' numbers. The table covers fixed answers for each kind of
 * query, and the last test covers the random ones.
 */
#include "engine/Contacts/SpatialQuery.h"

#include <set>

#include "engine/Contacts/ContactSystem.h"
#include "engine/Ecs/Transforms.h"

using namespace Engine;

namespace {

// A row of units along x, number 1 at x = 1 and so on, and one high up along z over the first.
class ContactsQueries : public testing::Test {
protected:
    ContactsQueries() {
        for (int i = 1; i <= 9; ++i) Add({float(i), 0, 0});
        Add({1, 0, 50});
        // Stands where unit 3 does and dies only after the update, so the contacts still hold its
        // body. As number 11 it must never appear in an answer.
        const Entity dead = Add({3, 0, 0});
        m_world.BeginFrame(0.02f, 1);
        m_system.Update(m_world);
        m_world.Destroy(dead);
    }
    Entity Add(Vector3 position) {
        m_units.push_back(m_world.Create());
        m_world.Add(m_units.back(), LocalTransform{position, 1, {}});
        // A radius of 0.25 and a full height of 2: unit 3 begins at x = 2.75, and the high one
        // ends at z = 51.
        m_world.Add(m_units.back(), Collider::Cylinder(0.25f, 2));
        return m_units.back();
    }
    // The numbers of the units found, 0 for nobody.
    std::vector<int> Ask(const SpatialQuery& query) {
        m_hits = Find(m_world, m_system.Contacts(), query);
        std::vector<int> numbers;
        for (const ContactHit& hit : m_hits)
            numbers.push_back(int(std::find(m_units.begin(), m_units.end(), hit.Entity) - m_units.begin()));
        return numbers;
    }
    World m_world;
    ContactSystem m_system;
    // Starts with an empty entity, so that units count from 1 and a miss, whose hit names no
    // entity, is found at 0.
    std::vector<Entity> m_units{Entity()};
    std::vector<ContactHit> m_hits;
};

TEST_F(ContactsQueries, AnswerByShapeAndChoice) {
    using Choice = SpatialQuery::Choice;
    const auto ray = [](float from, float distance) { return SpatialQuery::Ray({from, 0, 0}, {1, 0, 0}, distance); };
    const auto down = SpatialQuery::Ray({1, 0, 100}, {0, 0, -1}, 1000);
    const auto sphere = [](float from, float to, float radius) {
        return SpatialQuery::Sphere({from, 0, 0}, {to, 0, 0}, radius);
    };
    // Spans x from 2 to 4 and so touches units 2, 3 and 4. Taken as half sizes, the numbers would
    // reach 1 and 5 too.
    const auto box = SpatialQuery::Box({3, 0, 0}, {3, 0, 0}, {2, 2, 2});
    // The box reaches x = 2.2 and meets the units when its centre is at y = 0.75. The hit on unit
    // 1 lies on its rim towards that centre: (1, 0) + 0.25 * (-0.8, 0.6) = (0.8, 0.15).
    const auto cast = SpatialQuery::Cast({0, 5, 0}, {0, -5, 0}, Collider::Box({4.4f, 1, 1}));
    const float none = std::numeric_limits<float>::quiet_NaN();
    const auto notThree = [this](const ContactHit& hit) { return hit.Entity != m_units[3]; };

    struct {
        const char* Name;
        SpatialQuery Query;
        Choice Choose;
        // A 0 is a single hit without an entity, the answer to a miss; an empty list means that
        // the query was refused.
        std::vector<int> Found;
        // On a miss this is a point of the query itself: the end for a ray, 2.5 + 9 = 11.5, but
        // the middle for a sphere, (-10 - 4) / 2 = -7.
        Vector3 First;
        int Count = 0;
        Entity Self = {};
        // Called per hit. With Choice::One a ray asks about the nearest only and then gives up,
        // while Choice::All just leaves the refused ones out.
        std::function<bool(const ContactHit&)> Accepts = {};
    } cases[] = {
        {"ray: the nearest", ray(2.5f, 9), Choice::One, {3}, {2.75f, 0, 0}},
        {"ray: a refused hit hides the rest", ray(2.5f, 9), Choice::One, {0}, {11.5f, 0, 0}, 0, {}, notThree},
        {"ray: all", ray(2.5f, 2), Choice::All, {3, 4}, {2.75f, 0, 0}},
        {"ray: all but the refused", ray(2.5f, 2), Choice::All, {4}, {3.75f, 0, 0}, 0, {}, notThree},
        {"ray along z", down, Choice::One, {10}, {1, 0, 51}},
        {"ray: a filter that nobody meets",
         SpatialQuery::Ray({0, 0, 0}, {1, 0, 0}, 9, {1, 0, 0}),
         Choice::One,
         {0},
         {9, 0, 0}},
        {"sphere: without oneself", sphere(3, 3, 1), Choice::All, {2, 4}, {2.25f, 0, 0}, 0, m_units[3]},
        {"sphere: a miss lies in the middle", sphere(-10, -4, 1), Choice::One, {0}, {-7, 0, 0}},
        {"sphere: the closest to the middle", sphere(1, 6, 0.1f), Choice::Closest, {4}, {3.75f, 0, 0}, 0, {}, notThree},
        {"sphere: of equally close ones the last", sphere(3.5f, 3.5f, 0.5f), Choice::Closest, {4}, {3.75f, 0, 0}},
        {"sphere: the first few, last first", sphere(1, 8, 0.1f), Choice::Several, {3, 2, 1}, {2.75f, 0, 0}, 3},
        {"sphere: fewer than wanted", sphere(1, 2, 0.1f), Choice::Several, {2, 1}, {1.75f, 0, 0}, 9},
        {"box: full edge lengths", box, Choice::All, {2, 3, 4}, {2.25f, 0, 0}},
        {"collider: swept sideways", cast, Choice::All, {1, 2}, {0.8f, 0.15f, 0}},
        {"collider: a miss lies at the end",
         SpatialQuery::Cast({0, 5, 0}, {0, 9, 0}, Collider::Sphere(1)),
         Choice::One,
         {0},
         {0, 9, 0}},
        {"refused: no distance", ray(2.5f, 0), Choice::One, {}, {}},
        {"refused: a distance that is no number", ray(2.5f, none), Choice::One, {}, {}},
        {"refused: no radius", sphere(3, 3, 0), Choice::One, {}, {}},
        {"refused: a radius that is no number", sphere(3, 3, none), Choice::One, {}, {}},
        {"refused: no size", SpatialQuery::Box({3, 0, 0}, {3, 0, 0}, {}), Choice::One, {}, {}},
        {"refused: none wanted", sphere(3, 3, 1), Choice::Several, {}, {}, 0},
    };
    for (auto& test : cases) {
        test.Query.Choose = test.Choose;
        test.Query.Count = test.Count;
        test.Query.Self = test.Self;
        test.Query.Accepts = test.Accepts;
        // Also fills m_hits, which the next lines read.
        EXPECT_EQ(Ask(test.Query), test.Found) << test.Name;
        const Vector3 first = m_hits.empty() ? Vector3() : m_hits[0].Position;
        EXPECT_LT(length(first - test.First), 1e-4f) << test.Name;
    }
}

TEST_F(ContactsQueries, RandomChoicesReachEverybody) {
    // Keeps the default choice. The sphere touches units 2, 3 and 4, and any of them may be the
    // answer.
    SpatialQuery one = SpatialQuery::Sphere({3, 0, 0}, {3, 0, 0}, 1);
    SpatialQuery three = SpatialQuery::Sphere({1, 0, 0}, {9, 0, 0}, 0.1f);
    three.Choose = SpatialQuery::Choice::Several;
    three.Count = 3;
    std::set<int> ones, threes;
    // With an even choice each unit is left out of a round with a chance of 2/3, so missing one in
    // all 200 rounds is practically impossible.
    for (int i = 0; i < 200; ++i) {
        ones.insert(Ask(one).at(0));
        const std::vector<int> found = Ask(three);
        // A set drops duplicates, so a size of 3 shows three different units.
        EXPECT_EQ(std::set(found.begin(), found.end()).size(), 3u);
        threes.insert(found.begin(), found.end());
    }
    EXPECT_EQ(ones, (std::set{2, 3, 4}));
    EXPECT_EQ(threes, (std::set{1, 2, 3, 4, 5, 6, 7, 8, 9}));
}

}  // namespace
