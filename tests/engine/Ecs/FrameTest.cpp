/*
 * Pins down when recorded changes take effect within a frame, and that results don't depend on the
 * number of workers. One test sends removals through a chain of small systems and counts the
 * frames until the entity is gone; another lets parallel jobs record a battle and compares hashes
 * of the world. The rest check the order of commands from jobs and walks, the report on elements
 * without a buffer, and the order in which systems are created, updated and destroyed. Systems are
 * named by type alone, so they share data with the tests through the statics s_removal and
 * s_events.
 */
#include <random>

#include "engine/Ecs/CommandBuffer.h"
#include "engine/Ecs/Systems.h"
#include "tests/LogLines.h"
#include "tests/Workers.h"

using namespace Engine;

namespace {

// The life of a removal: a request, then a tag, then another, then the end. What takes how many frames is a rule of the
// game, so the frame's points of playback have to stand exactly where they do.
struct PrepareRemoveTag {};
struct RemoveTag {};
struct ReleaseTag {};

struct Removal {
    // Requests is played by the first stage before it looks for tags, Shared only after both
    // stages. A request therefore moves on in the same frame, while a tag added through Shared
    // waits for the next.
    CommandBuffer Requests, Shared;
    std::function<void(World&)> Logic;
};
// Points at a local of the current case, so it is set anew for each case before the systems run.
Removal* s_removal;

class LogicSystem : public System {
    void Update(World& world) override {
        // The exchange empties Logic before the call, so the request is made in the first frame
        // only.
        if (s_removal->Logic) std::exchange(s_removal->Logic, nullptr)(world);
    }
};
template <class From, class To>
class StageSystem : public System {
    void Update(World& world) override {
        // Only the first of the two stages plays the requests; the second one works on tags alone.
        if constexpr (std::is_same_v<From, PrepareRemoveTag>) s_removal->Requests.Play(world);
        // Entities returns a finished list, so adding tags doesn't disturb the loop. From is never
        // taken off, so None<To> is what keeps an entity from being handled again in the next
        // frame.
        for (const Entity entity : world.Entities(All<From>().template None<To>())) world.Add<To>(entity);
    }
};
class SharedPlaybackSystem : public System {
    void Update(World& world) override { s_removal->Shared.Play(world); }
};
class ReleaseSystem : public System {
    void Create(World&) override { Require(All<ReleaseTag>()); }
    void Update(World& world) override {
        // This system runs after the group that plays the buffer, so the entity lives on until the
        // end of the next frame's simulation.
        world.Commands(Playback::EndSimulation).Destroy(world.Entities(All<ReleaseTag>()));
    }
};

TEST(Frame, RemovalsTakeTheirNumberOfFrames) {
    // The related removal, traced: in frame 0 the request is played, both tags follow in the same
    // group, and the late system records the destruction. The end of frame 1 plays it, which makes
    // 1. A prepare tag added at the end of frame 0 is seen by the stages only in frame 1, which
    // makes 2.
    const struct {
        const char* Request;
        std::function<void(World&, Removal&, Entity)> Make;
        int Frames;  // after the one with the request
    } cases[] = {
        {"related removal", [](World&, Removal& r, Entity e) { r.Requests.Add<PrepareRemoveTag>(e); }, 1},
        {"prepare tag at the end of simulation",
         [](World& w, Removal&, Entity e) { w.Commands(Playback::EndSimulation).Add<PrepareRemoveTag>(e); }, 2},
        {"remove tag through the shared buffer", [](World&, Removal& r, Entity e) { r.Shared.Add<RemoveTag>(e); }, 2},
        {"remove tag at the end of simulation",
         [](World& w, Removal&, Entity e) { w.Commands(Playback::EndSimulation).Add<RemoveTag>(e); }, 2},
        {"remove tag at once", [](World& w, Removal&, Entity e) { w.Add<RemoveTag>(e); }, 1},
        {"remove tag at once, taken back too late",
         [](World& w, Removal& r, Entity e) { w.Add<RemoveTag>(e), r.Shared.Remove<RemoveTag>(e); }, 1},
        {"release tag at the end of simulation",
         [](World& w, Removal&, Entity e) { w.Commands(Playback::EndSimulation).Add<ReleaseTag>(e); }, 1},
    };
    // The list isn't in running order. Groups run in the order given to Systems below, and ranks
    // order the systems within a group, so Last runs its two stages before the shared playback.
    const std::vector<SystemRow> rows = {
        SystemRow::Of<LogicSystem>("Logic"),
        SystemRow::Of<SharedPlaybackSystem>("Last", 3),
        SystemRow::Of<StageSystem<PrepareRemoveTag, RemoveTag>>("Last", 1),
        SystemRow::Of<StageSystem<RemoveTag, ReleaseTag>>("Last", 2),
        SystemRow::Of<PlaybackSystem<Playback::EndSimulation>>("End"),
        SystemRow::Of<ReleaseSystem>("Late"),
    };
    for (const auto& request : cases) {
        World world;
        Removal removal;
        s_removal = &removal;
        Systems systems(world, {"Logic", "Last", "End", "Late"});
        systems.Attach(rows);

        const Entity entity = world.Create();
        removal.Logic = [&](World&) { request.Make(world, removal, entity); };
        // Counting from -1 makes the frame with the request number 0. The limit of 10 ends the
        // loop if an entity never dies.
        int frames = -1;
        for (; world.Exists(entity) && frames < 10; ++frames) systems.Update(0.02f);
        EXPECT_EQ(frames, request.Frames) << request.Request;
    }
}

// A battle in which everything depends on order: who is hit first, who is born first, which random number comes next.
struct Unit {
    uint32_t State = 1;
    int32_t Health = 100;
};
struct Blow {
    static constexpr int BufferRoom = 4;
    int32_t Force = 0;
};

uint64_t Battle(int workers) {
    const Workers team(workers);
    World world;
    for (uint32_t i = 0; i < 1500; ++i) {
        const Entity entity = world.Create();
        world.Add(entity, Unit{i + 1, 100});
        world.AddBuffer<Blow>(entity);
    }
    const Query units = All<Unit, Blow>();
    for (uint32_t frame = 0; frame < 30; ++frame) {
        // The list is taken before the walk, and the jobs only read it.
        const std::vector<Entity> targets = world.Entities(units);
        CommandBuffer& commands = world.Commands(Playback::EndSimulation);
        world.EachParallel(units, [&](Entity entity, Unit& unit, Buffer<Blow> blows, Place place) {
            for (const Blow& blow : blows) {
                // The sum depends on the order of blows, so a swapped pair shows in the hash. From
                // State 1, forces 2 and 3 give 33 * 31 + 3 = 1026, but 3 and 2 give 34 * 31 + 2 =
                // 1056.
                unit.State = unit.State * 31 + static_cast<uint32_t>(blow.Force);
                unit.Health -= blow.Force;
            }
            // Without this, old blows would count again in every later frame.
            blows.Clear();
            // The numbers come from the frame and the unit's place in the walk, not from the
            // worker that happens to run the job.
            XorShift32 random = Jobs::RandomFor(frame, place.Index);
            // The first remainder crowds the blows onto the first 40 targets, so many jobs append
            // to the same buffers. The second keeps the index within a shorter list.
            const Entity target = targets[(unit.State + random.Next()) % 40 % targets.size()];
            commands.Append(target, Blow{static_cast<int32_t>(random.Next() % 7)});
            if (unit.Health > 0) return;
            commands.Destroy(entity);
            // Each death records one birth, so the number of units stays at 1500 and the list of
            // targets is never empty.
            const Entity heir = commands.Create();
            commands.Add(heir, Unit{unit.State, 50});
            commands.AddBuffer<Blow>(heir);
        });
        // Recorded after the walk, so it has to play behind the commands of all jobs.
        commands.Append(targets.front(), Blow{1});
        world.Play(Playback::EndSimulation);
    }
    return world.Hash(TypesOf<Unit, Blow>());
}

TEST(Frame, BattlesGoAlikeForAnyNumberOfWorkers) {
    const uint64_t expected = Battle(1);
    // Repeated because the timing of threads differs from run to run.
    for (int i = 0; i < 3; ++i) EXPECT_EQ(Battle(8), expected);
    EXPECT_EQ(Battle(3), expected);
}

TEST(Frame, EntitiesMadeByJobsGetTheirOwnComponents) {
    const Workers workers(8);
    World world;
    CommandBuffer commands;
    std::vector<int> expected, made;
    for (int round = 0; round < 20; ++round) {
        Jobs::For(2000, 1, [&](int i) {
            const Entity parent = commands.Create();
            commands.Add(parent, Unit{0, i});
            // The parent exists only as a recorded command at this point, and copying it must work
            // all the same. Set then changes the copy alone, so the parent keeps State 0 and the
            // copy has State 1.
            commands.Set(commands.Copy(parent), Unit{1, i});
        });
        commands.Play(world);
        // Job 5 makes a parent that counts as 2 * 5 + 0 = 10 and a copy that counts as 11. The
        // walk must meet them in the order of the job numbers, whichever thread ran them, with
        // later rounds behind earlier ones.
        for (int i = 0; i < 2000; ++i) expected.insert(expected.end(), {2 * i, 2 * i + 1});
    }
    world.Each(All<Unit>(), [&](const Unit& unit) { made.push_back(2 * unit.Health + static_cast<int>(unit.State)); });
    EXPECT_EQ(made, expected);
}

TEST(Frame, CommandsOfTwoWalksPlayOneAfterTheOtherWhereverTheirEntitiesLie) {
    const Workers workers(8);
    World world;
    std::vector<Entity> all;
    for (int i = 0; i < 300; ++i) all.push_back(world.Create(TypesOf<Unit>()));
    const Entity last = all.back();
    world.Add<ReleaseTag>(last);

    // The entity is in the last batch of the first walk, and in the first of the second one.
    CommandBuffer commands;
    // This walk records a removal for every unit, the next one an addition for the last unit only.
    // If commands were ordered by place without regard to the walk, the addition could play first
    // and be undone by the removal.
    world.EachParallel(All<Unit>(), [&](Entity entity, const Unit&) { commands.Remove<RemoveTag>(entity); });
    world.EachParallel(All<Unit, ReleaseTag>(), [&](Entity entity, const Unit&) { commands.Add<RemoveTag>(entity); });
    commands.Play(world);
    EXPECT_EQ(world.Entities(All<RemoveTag>()), std::vector{last});
}

#ifndef NDEBUG
TEST(Frame, ADebugBuildTellsOnceOfElementsWithoutABuffer) {
    LogLines lines;
    World world;
    CommandBuffer commands;
    const Entity living = world.Create(), dead = world.Create();
    world.Destroy(dead);
    for (int i = 0; i < 2; ++i) {
        commands.Append(dead, Blow{});
        commands.Play(world);
        EXPECT_EQ(lines.Take().size(), 0u);
        commands.Append(living, Blow{});
        commands.Play(world);
        // Only the first append to a living entity without a buffer is logged; the one to a dead
        // entity is silent both times.
        EXPECT_EQ(lines.Take().size(), i == 0 ? 1u : 0u);
    }
}
#endif

std::vector<std::string> s_events;

template <int N>
class Logged : public System {
    void Create(World&) override { Note("create"); }
    void Update(World&) override {
        Note("update");
        // The test still expects the updates of systems 4 and 1 after this, so a fault in one
        // system mustn't stop the others.
        if (N == 2) throw std::runtime_error("fault of one system");
    }
    void Destroy(World&) override { Note("destroy"); }
    static void Note(const char* what) { s_events.push_back(what + std::to_string(N)); }
};
class Waiting : public System {
    // Both requirements must be met: with only a RemoveTag in the world, the first frame passes
    // without an update.
    void Create(World&) override { Require(All<RemoveTag>()), Require(All<ReleaseTag>()); }
    void Update(World& world) override {
        s_events.push_back("waited " + std::to_string(world.FixedSteps()) + " " + std::to_string(world.Elapsed()));
    }
};

TEST(Frame, SystemsRunByGroupAndRankWhileTheyAreAttached) {
    World world;
    Systems systems(world, {"Early", "Late"});
    const std::vector<SystemRow> core = {SystemRow::Of<Logged<1>>("Late"), SystemRow::Of<Logged<2>>("Early", 5),
                                         SystemRow::Of<Logged<3>>("Early", 4), SystemRow::Of<Logged<4>>("Early", 5)};
    // Logged<3> is in both lists. The second attachment creates no second one, and detaching core
    // destroys it although this list names it, too.
    const std::vector<SystemRow> more = {SystemRow::Of<Waiting>("Early"), SystemRow::Of<Logged<3>>("Late")};
    const auto events = [] { return std::exchange(s_events, {}); };
    using testing::ElementsAre;

    systems.Attach(core);
    systems.Attach(more);
    // Creation follows the lists, not groups or ranks: system 1 comes first though its group runs
    // last.
    EXPECT_THAT(events(), ElementsAre("create1", "create2", "create3", "create4"));
    world.Add<RemoveTag>(world.Create());
    systems.Update(0.5f);
    // Rank 4 comes before rank 5, and systems 2 and 4 share a rank and keep their order in the
    // list.
    EXPECT_THAT(events(), ElementsAre("update3", "update2", "update4", "update1"));

    systems.Detach(core);
    EXPECT_THAT(events(), ElementsAre("destroy1", "destroy2", "destroy3", "destroy4"));
    EXPECT_EQ(systems.Find<Logged<3>>(), nullptr);
    EXPECT_NE(systems.Find<Waiting>(), nullptr);
    world.Add<ReleaseTag>(world.Create());
    systems.Update(0.25f, 2);
    // The elapsed time adds both frames, 0.5 + 0.25, and to_string writes six decimals.
    EXPECT_THAT(events(), ElementsAre("waited 2 0.750000"));
}

}  // namespace
