/*
 * Holds the world and its command buffers against a model made of plain maps. Random changes go to
 * both, either at once or through a recorded buffer, and then units and random queries are
 * compared. The model's share of a recorded change waits in m_later until playback, so both sides
 * see the same state when it takes effect. Tests of fixed situations follow: handles that never
 * repeat, changes during a visit, shared values and snapshots, and misuse within walks and jobs.
 */
#include "engine/Ecs/World.h"

#include <random>

#include "engine/Ecs/CommandBuffer.h"
#include "tests/Misuse.h"

using namespace Engine;

namespace {

struct Speed {
    int Value = 0;
    bool operator==(const Speed&) const = default;
};
struct Name {
    std::shared_ptr<int> Value;  // counts its holders, so that a lost or doubled copy shows
};
struct Hits {
    static constexpr int BufferRoom = 2;
    int Damage = 0;
};
struct Tired {};
struct Rich {
    // Copies of an entity come without this component, which the model imitates by erasing it from
    // its own copies.
    static constexpr bool IsCopied = false;
};

// Disabled and Prototype are among the kinds because they change what an ordinary query finds.
const ComponentTypes Kinds = TypesOf<Speed, Name, Hits, Tired, Rich, Disabled, Prototype>();

// A world as plain maps, changed in the same way as the real one.
struct Model {
    struct Unit {
        // This set alone tells what the unit has. The values below may be left over from a removed
        // component and count only while their type is in here.
        std::set<ComponentType> Types;
        int Speed = 0, Name = 0;
        std::vector<int> Hits;
    };
    std::map<int, Unit> Units;  // by entity index, which is the order of all walks

    // Disabled and Prototype get no special treatment here, so hiding such units has to show in
    // the query's own lists. An empty list of any-types demands nothing.
    static bool Matches(const Unit& unit, const Query& query) {
        const auto has = [&](ComponentType type) { return unit.Types.contains(type); };
        return std::ranges::all_of(query.AllTypes(), has) && std::ranges::none_of(query.NoneTypes(), has)
               && (query.AnyTypes().empty() || std::ranges::any_of(query.AnyTypes(), has));
    }
};

class ModelTest : public testing::TestWithParam<int> {
protected:
    // The upper bound of the distribution is inclusive, so count must be at least 1.
    int Pick(int count) { return std::uniform_int_distribution(0, count - 1)(m_random); }
    // Living ones mostly; dead and null ones, too.
    Entity PickEntity() { return m_seen[static_cast<size_t>(Pick(static_cast<int>(m_seen.size())))]; }

    // One random change, made in the world or recorded, and the same change of the model.
    void Change(CommandBuffer* commands) {
        const Entity entity = PickEntity();
        const int value = Pick(100);
        const ComponentType kind = Kinds[static_cast<size_t>(Pick(static_cast<int>(Kinds.size())))];
        // Wraps a change so that it looks up the unit when it runs, not when it is recorded. The
        // index alone isn't enough, since a newer entity may have taken it; m_alive knows the
        // whole handle.
        const auto model = [this, entity](auto change) {
            return [this, entity, change] {
                const auto unit = m_model.Units.find(entity.Index);
                if (unit != m_model.Units.end() && m_alive.contains(entity)) change(unit->second);
            };
        };
        std::function<void()> follow;
        // Numbers 0 and 1 both create, and 9 and 10 both remove, so these two changes come up
        // twice as often as the others.
        switch (Pick(11)) {
            case 0:
            case 1: {
                const Entity made = commands ? commands->Create() : m_world.Create();
                // The handle can be picked from now on, even if its creation is only recorded.
                // Other commands and direct changes thus name an entity that doesn't live yet.
                m_seen.push_back(made);
                follow = [this, made] { m_alive.insert(made), m_model.Units[made.Index] = {}; };
                break;
            }
            case 2: {
                const Entity made = commands ? commands->Copy(entity) : m_world.Copy(entity);
                m_seen.push_back(made);
                follow = [this, made, entity] {
                    // The source may have died before playback. Then no copy comes to life, and
                    // its handle stays dead.
                    if (!m_alive.contains(entity)) return;
                    m_alive.insert(made);
                    Model::Unit copy = m_model.Units[entity.Index];
                    // Without Prototype, the copy of a prototype is an ordinary entity that
                    // queries find.
                    for (const ComponentType left : TypesOf<Rich, Prototype>()) copy.Types.erase(left);
                    m_model.Units[made.Index] = copy;
                };
                break;
            }
            case 3:
                commands ? commands->Destroy(entity) : m_world.Destroy(entity);
                follow = [this, entity] {
                    // Erasing a handle that isn't alive returns 0, which protects a newer unit
                    // under the same index.
                    if (m_alive.erase(entity)) m_model.Units.erase(entity.Index);
                };
                break;
            case 4:
                commands ? commands->Add(entity, Speed{value}) : m_world.Add(entity, Speed{value});
                // Adding a value overwrites the one that is already there.
                follow = model([=](auto& unit) { unit.Types.insert(ComponentType::Of<Speed>()), unit.Speed = value; });
                break;
            case 5:
                commands ? commands->Set(entity, Speed{value}) : (void)m_world.Set(entity, Speed{value});
                follow = model([=](auto& unit) {
                    // Unlike Add, Set never brings a new component; a unit without Speed stays
                    // without.
                    if (unit.Types.contains(ComponentType::Of<Speed>())) unit.Speed = value;
                });
                break;
            case 6: {
                // The pointer at position value leads to the number value, so the model needs to
                // keep only the number.
                const Name name{m_names[static_cast<size_t>(value)]};
                commands ? commands->Add(entity, name) : m_world.Add(entity, name);
                follow = model([=](auto& unit) { unit.Types.insert(ComponentType::Of<Name>()), unit.Name = value; });
                break;
            }
            case 7:
                if (commands) {
                    commands->AddBuffer<Hits>(entity);
                    commands->Append(entity, Hits{value});
                } else {
                    m_world.AddBuffer<Hits>(entity).Add({value});
                }
                follow = model([=](auto& unit) {
                    // The insertion succeeds only if the unit had no buffer. Then elements left
                    // from an earlier buffer must go; otherwise the old ones stay and the new one
                    // joins them.
                    if (unit.Types.insert(ComponentType::Of<Hits>()).second) unit.Hits.clear();
                    unit.Hits.push_back(value);
                });
                break;
            case 8:
                if (kind == ComponentType::Of<Name>()) return;  // its default has no number
                commands ? commands->Add(entity, {kind}) : m_world.Add(entity, {kind});
                follow = model([=](auto& unit) {
                    // Adding by type alone leaves an existing component as it is, while adding
                    // with a value overwrites it. Only a new one starts from its default.
                    if (!unit.Types.insert(kind).second) return;
                    if (kind == ComponentType::Of<Speed>()) unit.Speed = 0;
                    if (kind == ComponentType::Of<Hits>()) unit.Hits.clear();
                });
                break;
            default:
                commands ? commands->Remove(entity, {kind}) : (void)m_world.Remove(entity, kind);
                follow = model([=](auto& unit) { unit.Types.erase(kind); });
        }
        // The queue keeps the order of the commands, so the model repeats them one by one at
        // playback.
        if (commands)
            m_later.push_back(follow);
        else
            follow();
    }

    void Play(CommandBuffer& commands) {
        commands.Play(m_world);
        // These steps run against the model as it is now, with the direct changes made since the
        // recording already in it.
        for (const auto& follow : m_later) follow();
        m_later.clear();
    }

    void CompareUnits() {
        ASSERT_EQ(m_world.Entities().size(), m_model.Units.size());
        for (const Entity entity : m_seen) {
            ASSERT_EQ(m_world.Exists(entity), m_alive.contains(entity));
            if (!m_alive.contains(entity)) {
                ASSERT_TRUE(m_world.Types(entity).empty());
                // A dead or null handle must be answered with nothing found, not with an error.
                ASSERT_FALSE(m_world.Has<Speed>(entity) || m_world.Find<Name>(entity) || m_world.Buffer<Hits>(entity));
                continue;
            }
            // The lookup adds no entry, since m_alive and Units gain and lose their members
            // together.
            const Model::Unit& unit = m_model.Units[entity.Index];
            const ComponentTypes types = m_world.Types(entity);
            ASSERT_EQ(std::set(types.begin(), types.end()), unit.Types);
            const Speed* speed = m_world.Find<Speed>(entity);
            const Name* name = m_world.Find<Name>(entity);
            // A missing component passes here, because the comparison of types above has settled
            // whether it should be there.
            ASSERT_TRUE(!speed || speed->Value == unit.Speed);
            ASSERT_TRUE(!name || *name->Value == unit.Name);
            if (const Buffer<Hits> hits = m_world.Buffer<Hits>(entity)) {
                ASSERT_EQ(hits.Size(), static_cast<int>(unit.Hits.size()));
                for (int i = 0; i < hits.Size(); ++i) ASSERT_EQ(hits[i].Damage, unit.Hits[static_cast<size_t>(i)]);
            }
        }
    }

    // A query of random shape finds what a look at every unit finds, in every way of asking.
    void CompareQuery() {
        ComponentTypes lists[3];
        // Each kind lands in at most one of the three lists: draws 0 to 2 choose a list, and the
        // other five of eight leave it out.
        for (const ComponentType kind : Kinds)
            if (const int list = Pick(8); list < 3) lists[list].push_back(kind);
        Query query(lists[0], lists[1], lists[2]);
        if (Pick(4) == 0) query = query.EvenDisabled();

        std::vector<int> expected;
        for (const auto& [index, unit] : m_model.Units)
            if (Model::Matches(unit, query)) expected.push_back(index);

        std::vector<int> listed, walked;
        for (const Entity entity : m_world.Entities(query)) listed.push_back(entity.Index);
        m_world.Each(query, [&](Entity entity, Place place) {
            // Places count up from 0 without gaps, so a callback can use them as an index into
            // results.
            EXPECT_EQ(place.Index, static_cast<int>(walked.size()));
            walked.push_back(entity.Index);
        });
        ASSERT_EQ(listed, expected);
        ASSERT_EQ(walked, expected);
        ASSERT_EQ(m_world.Count(query), static_cast<int>(expected.size()));
        ASSERT_EQ(m_world.IsEmpty(query), expected.empty());
        // Without a match, First is expected to give an entity of index 0.
        ASSERT_EQ(m_world.First(query).Index, expected.empty() ? 0 : expected.front());
        const Entity entity = PickEntity();
        // The binary search works because the map yields its indices in ascending order. The test
        // of m_alive is needed as well: an old handle may share its index with a newer unit that
        // does match.
        ASSERT_EQ(m_world.Matches(query, entity),
                  m_alive.contains(entity) && std::ranges::binary_search(expected, entity.Index));
    }

    // The seed is the test's parameter, so a failing sequence can be repeated.
    std::mt19937 m_random{static_cast<unsigned>(GetParam())};
    std::vector<std::shared_ptr<int>> m_names = [] {
        std::vector<std::shared_ptr<int>> names;
        for (int i = 0; i < 100; ++i) names.push_back(std::make_shared<int>(i));
        return names;
    }();
    Model m_model;
    std::unordered_set<Entity> m_alive;
    // Starts with the null entity, so there is something to pick before the first creation, and
    // null handles are tried as well.
    std::vector<Entity> m_seen{Entity()};
    std::vector<std::function<void()>> m_later;
    World m_world;
};

TEST_P(ModelTest, WorldAndCommandBuffersFollowAPlainMap) {
    CommandBuffer commands;
    for (int round = 0; round < 60; ++round) {
        // Recorded first and played last: by then, much that the commands name has changed or died.
        for (int i = 0; i < 40; ++i) Change(&commands);
        for (int i = 0; i < 40; ++i) Change(nullptr);
        Play(commands);
        // An ASSERT inside a called function leaves only that function. The macro passes the
        // failure on, so the test stops at the first difference.
        ASSERT_NO_FATAL_FAILURE(CompareUnits());
        for (int i = 0; i < 40; ++i) ASSERT_NO_FATAL_FAILURE(CompareQuery());
    }
    for (int i = 0; i < 40; ++i) Change(&commands);
    // Handles handed out for the discarded creations remain in m_seen, and the comparison below
    // expects them never to live.
    commands.Discard();
    m_later.clear();
    ASSERT_NO_FATAL_FAILURE(CompareUnits());
    m_world.Clear();
    // One holder is left, m_names itself. A higher count would mean that a removed component, a
    // played command or a discarded one still holds its pointer.
    for (const auto& name : m_names) EXPECT_EQ(name.use_count(), 1);
}
// The end of the range is excluded, so the seeds are 1 to 4.
INSTANTIATE_TEST_SUITE_P(Seeds, ModelTest, testing::Range(1, 5));

TEST(World, HandlesNeverRepeatAndOutliveTheirWorld) {
    std::unordered_set<Entity> seen;
    // Declared outside the block, so that it outlives the world it looks into.
    Lookup<Speed> speeds;
    Entity last;
    {
        World world;
        speeds = Lookup<Speed>(world);
        // One index allows 32767 versions at most, so 70000 different handles need at least three
        // indices, even though each entity but the last is destroyed at once.
        for (int i = 0; i < 70000; ++i) {
            last = world.Create();
            ASSERT_TRUE(last.Version >= 1 && last.Version <= 32767);
            ASSERT_TRUE(seen.insert(last).second);
            if (i != 69999) world.Destroy(last);
        }
        world.Add(last, Speed{5});
        EXPECT_EQ(speeds.Find(last)->Value, 5);
    }
    World next;
    const Entity entity = next.Create();
    next.Add(entity, Speed{6});
    EXPECT_FALSE(seen.contains(entity));
    // The lookup must find nothing in either case: its own world is gone, and the new entity
    // belongs to another one.
    EXPECT_FALSE(next.Exists(last) || next.Find<Speed>(last) || speeds.Has(last) || speeds.Has(entity));
}

TEST(World, VisitAllowsChangesAndAddressesStayPut) {
    World world;
    for (int i = 0; i < 200; ++i) world.Add(world.Create(), Speed{i});
    const Query query = All<Speed>().None<Tired>();
    const std::vector<Entity> entities = world.Entities(query);
    const Speed* first = world.Find<Speed>(entities[0]);

    std::vector<int> visited;
    // Visit permits changes that Each refuses, as the misuse test below shows.
    world.Visit(query, [&](Entity entity) {
        visited.push_back(world.Get<Speed>(entity).Value);
        world.Add(world.Create(), Speed{-1});  // comes too late for this walk
        if (visited.size() == 1) world.Add<Tired>(entities[1]), world.Destroy(entities[2]);  // won't have their turn
    });
    // Of the 200 entities, one became tired and one was destroyed before their turn.
    EXPECT_EQ(visited.size(), 198u);
    // Values 1 and 2 drop out, so 3 follows 0.
    EXPECT_EQ(visited[1], 3);
    // The visit has created 198 more entities by now, and the component hasn't moved.
    EXPECT_EQ(world.Find<Speed>(entities[0]), first);
}

TEST(World, SharedValuesAndSnapshots) {
    World world;
    for (const int value : {7, 3, 7, 5, 3}) world.Add(world.Create({ComponentType::Of<Rich>()}), Speed{value});
    const std::vector<Entity> entities = world.Entities();
    EXPECT_EQ(world.EntitiesWith(Speed{3}), (std::vector{entities[1], entities[4]}));
    // The values come in the order of their first appearance, not sorted.
    EXPECT_EQ(world.Distinct<Speed>(), (std::vector{Speed{7}, Speed{3}, Speed{5}}));

    world.Add<Tired>(entities[3]);
    world.SetEnabled(entities[3], false);
    const auto copies = world.Snapshot<Speed, Rich>(None<Tired>());
    // Only entities[3] is left out, so copies[3] belongs to entities[4].
    ASSERT_EQ(copies.size(), 4u);
    EXPECT_EQ(std::get<Speed>(copies[3]), Speed{3});
    EXPECT_EQ(std::get<Entity>(copies[3]), entities[4]);
    EXPECT_EQ(world.Holder<Tired>(), entities[3]) << "what exists once is found even when disabled";
}

TEST(World, MisuseIsRefused) {
    World world;
    const Entity entity = world.Create(), dead = world.Create();
    world.Add(entity, Speed{1});
    world.Destroy(dead);
    // Runs a change inside a walk. Exactly one entity has Speed, so the change is tried once.
    const auto within = [&](auto change) {
        return [&world, change] { world.Each(All<Speed>(), [&](Speed&) { change(); }); };
    };
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"component that it lacks", [&] { EXPECT_THROW(world.Get<Name>(entity), MissingComponentError); }},
        {"component of a dead entity", [&] { EXPECT_THROW(world.Get<Speed>(dead), MissingComponentError); }},
        {"creation within a walk", within([&] { EXPECT_TRUE(world.Create().IsNull()); })},
        {"destruction within a walk", within([&] { world.Destroy(entity); })},
        {"new component within a walk", within([&] { world.Add<Tired>(entity); })},
        {"removal within a job", [&] { Jobs::For(1, 1, [&](int) { world.Remove<Speed>(entity); }); }},
        {"playback within a walk", within([&] {
             CommandBuffer commands;
             commands.Destroy(entity);
             commands.Play(world);
         })},
        {"walk over what the query doesn't ask for", [&] { world.Each(All<Speed>(), [](const Name&) { FAIL(); }); }},
        {"element beyond the end", [&] { EXPECT_EQ(world.AddBuffer<Hits>(entity)[0].Damage, 0); }},
    };
    for (const auto& [what, call] : cases) {
        SCOPED_TRACE(what);
        ExpectMisuse(call);
        // The last case really adds a buffer. Removing it lets the same checks serve all cases.
        world.Remove<Hits>(entity);
        // A refused call must leave no trace: the entity has just its Speed, and nothing was
        // created or destroyed.
        EXPECT_EQ(world.Types(entity), TypesOf<Speed>());
        EXPECT_EQ(world.Entities().size(), 1u);
    }
}

}  // namespace
