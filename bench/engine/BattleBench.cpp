/*
 * Measures a whole frame of game logic, from contacts to the playback of commands, on a battle
 * that keeps its size. Battle makes pattern entities, copies them into a crowd and hands the Rules
 * to its Systems; Frames then updates these over and over. A hit travels through two frames:
 * StrikeSystem turns touches into DamageRequests in the command buffer, and DamageSystem spends
 * them a frame later. LifeSystem puts a new effect or number in the place of each that ends.
 * Random numbers come from a fixed seed, so runs can be compared by their hash.
 */
#include <random>
#include <thread>

#include "bench/Bench.h"
#include "engine/Contacts/ContactSystem.h"
#include "engine/Ecs/CommandBuffer.h"
#include "engine/Ecs/Transforms.h"

// A frame in the middle of a full battle: 1000 units with health bar and shadow, 500 effects, 200 items on the ground
// with their shadows and 150 numbers of three digits, 4500 entities. They move, turn and are drawn in depth; effects
// touch some 3000 things a step and hit 300 units a frame. Larger battles take place side by side.
using namespace Engine;

namespace {

struct Motion {
    Vector2 Way;  // per second
};
struct Picture {
    static constexpr const char* ShaderProperty = "_Row";
    float Frame = 0, Time = 0;
};
struct Fighter {
    int32_t Side = 0;
    int32_t Health = 1000;
};
struct Strike {
    int32_t Side = 0;
    float Pause = 0;  // until everybody can be hit again
};
struct Life {
    float Left = 0;
};
struct HurtTag {};
struct DieTag {};
struct RemoveTag {};
struct AlreadyHit {
    static constexpr int BufferRoom = 1;
    Entity Unit;
};
struct DamageRequest {
    static constexpr int BufferRoom = 1;
    Entity Attacker;
    Vector3 Position;
    int32_t Damage = 0;
    float Details[24] = {};
};
struct HitMark {
    static constexpr int BufferRoom = 1;
    Entity Attacker;
};
struct AttackRecord {
    static constexpr int BufferRoom = 1;
    float Values[12] = {};
};
// Gathers on the one Report entity, an entry for each damage request, so its size is the number of
// hits in a frame.
struct Statistic {
    static constexpr int BufferRoom = 64;
    Entity Unit;
    int32_t Damage = 0;
};

// What else a unit carries: some 30 records and 20 buffers, which are nearly always empty.
template <int N>
struct Record {
    // One to five floats: N = 0 gives 4 bytes, N = 4 gives 20. The 30 records of a unit come to 6
    // * (4 + 8 + 12 + 16 + 20) = 360 bytes.
    float Values[N % 5 + 1] = {};
};
template <int N>
struct Rarely {
    static constexpr int BufferRoom = 1;
    int32_t Value = 0;
};
// With 30 numbers the list has 30 records and the first 20 buffers, 50 types in all; with the 12
// of an effect it has records alone. The slice of 20 needs that many buffers to be there, hence
// the test.
template <int... N>
ComponentTypes Luggage(std::integer_sequence<int, N...>) {
    ComponentTypes types = TypesOf<Record<N>...>();
    if (sizeof...(N) > 20) {
        const ComponentTypes buffers = TypesOf<Rarely<N>...>();
        types.insert(types.end(), buffers.begin(), buffers.begin() + 20);
    }
    return types;
}

// What there is once in a battle.
struct Field {
    Vector2 Half;  // of its size
    Entity Report;
    struct Battle* Scene = nullptr;
};

class MoveSystem : public System {
    const Query m_moving = All<LocalTransform, Motion>().None<DieTag, RemoveTag>();
    void Update(World& world) override {
        const float delta = world.Delta();
        const Vector2 half = world.Single<Field>()->Half;
        world.EachParallel(m_moving, [=](LocalTransform& place, Motion& motion) {
            Vector3& at = place.Position;
            at += Vector3(motion.Way * delta, 0);
            // Points the way back inside instead of flipping its sign: at x = 15.1 with a half of
            // 15, both 0.5 and -0.5 become -0.5. After a flip, something still outside a frame
            // later would turn outwards again.
            if (std::abs(at.x) > half.x) motion.Way.x = std::copysign(motion.Way.x, -at.x);
            if (std::abs(at.y) > half.y) motion.Way.y = std::copysign(motion.Way.y, -at.y);
            at.z = at.y * 0.01f;
        });
    }
};

class FaceSystem : public System {
    const Query m_units = All<LocalTransform, Motion, Fighter>().None<DieTag, RemoveTag>();
    const Query m_effects = All<LocalTransform, Motion, Strike>().None<RemoveTag>();
    void Update(World& world) override {
        world.EachParallel(m_units, [](LocalTransform& place, const Motion& motion) {
            place.Rotation = motion.Way.x < 0 ? Quaternion(0, 0, 1, 0) : Quaternion(1, 0, 0, 0);
        });
        world.EachParallel(m_effects, [](LocalTransform& place, const Motion& motion) {
            // A quaternion holds half the angle. Straight up is 90 degrees, so w and z are the
            // cosine and sine of 45 degrees, about 0.707 each.
            const float half = std::atan2(motion.Way.y, motion.Way.x) / 2;
            place.Rotation = Quaternion(std::cos(half), 0, 0, std::sin(half));
        });
    }
};

class PictureSystem : public System {
    const Query m_pictures = All<Picture>().None<RemoveTag>();
    void Update(World& world) override {
        const float delta = world.Delta();
        world.EachParallel(m_pictures, [delta](Picture& picture) {
            picture.Time += delta;
            if (picture.Time < 0.1f) return;
            // Takes off a tenth instead of starting at 0, so the remainder counts: 0.11 leaves
            // 0.01. Frame runs from 0 to 11.
            picture.Time -= 0.1f;
            picture.Frame = picture.Frame < 11 ? picture.Frame + 1 : 0;
        });
    }
};

// Effects hurt the units of the other side that they touch, each once until the next round.
class StrikeSystem : public System {
    const Query m_effects = All<Strike, StatefulTriggerEvent, AlreadyHit, LocalToWorld>().None<RemoveTag>();
    const Query m_targets = All<Fighter, DamageRequest>().None<DieTag, RemoveTag>();
    void Update(World& world) override {
        // Effects on different workers may hit the same unit at once, so what goes to units is
        // recorded as commands. The hit list belongs to the effect at hand and is changed
        // directly.
        CommandBuffer& commands = world.Commands(Playback::EndSimulation);
        const Lookup<Fighter> fighters(world);
        const float delta = world.Delta();
        world.EachParallel(m_effects, [&](Entity effect, Strike& strike, Buffer<StatefulTriggerEvent> touched,
                                          Buffer<AlreadyHit> hit, const LocalToWorld& place) {
            strike.Pause -= delta;
            if (strike.Pause < 0) {
                strike.Pause += 0.1f;
                hit.Clear();
            }
            for (const StatefulTriggerEvent& event : touched) {
                const Entity unit = event.GetOtherEntity(effect);
                // Matches must come first: it makes sure the unit carries a Fighter before the
                // result of Find is followed.
                if (!world.Matches(m_targets, unit) || fighters.Find(unit)->Side == strike.Side) continue;
                if (std::any_of(hit.begin(), hit.end(), [unit](const AlreadyHit& old) { return old.Unit == unit; }))
                    continue;
                hit.Add({unit});
                // Damage is 1 to 3 by the unit's index, without chance: index 7 gives 1 + 7 % 3 =
                // 2.
                commands.Append(unit, DamageRequest{effect, Vector3(place.Value[3]), 1 + unit.Index % 3, {}});
                commands.Append(unit, HitMark{effect});
            }
        });
    }
};

// Undoes the marks of the previous frame first, then spends the requests that have arrived since.
// Spent requests are cleared, or they would hurt the unit again in the next frame.
class DamageSystem : public System {
    const Query m_fighters = All<Fighter, DamageRequest, HitMark, AttackRecord>().None<DieTag, RemoveTag>();
    const Query m_hurt = All<HurtTag, AttackRecord>();
    void Update(World& world) override {
        CommandBuffer& commands = world.Commands(Playback::EndSimulation);
        const Entity report = world.Single<Field>()->Report;
        // Cleared directly, while the new entries come with the playback at the end of the frame.
        // After an update the buffer therefore holds this frame's hits, which Frames adds up.
        world.Buffer<Statistic>(report).Clear();
        world.EachParallel(m_hurt, [&](Entity unit, Buffer<AttackRecord> records) {
            commands.Remove<HurtTag>(unit);
            records.Clear();
        });
        world.EachParallel(m_fighters, [&](Entity unit, const Fighter& fighter, Buffer<DamageRequest> requests,
                                           Buffer<HitMark> marks) {
            if (requests.IsEmpty()) return;
            // A copy collects the damage over the loop. Two requests of 2 against a health of 1000
            // record 998 and then 996, so the last one has the sum.
            Fighter after = fighter;
            for (const DamageRequest& request : requests) {
                after.Health -= request.Damage;
                commands.Append(unit, AttackRecord{{float(request.Damage), request.Position.x}});
                commands.Set(unit, after);
                commands.Append(report, Statistic{unit, request.Damage});
                commands.Add<HurtTag>(unit);
            }
            requests.Clear();
            marks.Clear();
        });
    }
};

// Main-thread rules look at single entities all the time.
class LookSystem : public System {
    const Query m_hurt = All<HurtTag>();
    void Update(World& world) override {
        const std::vector<Entity> hurt = world.Entities(m_hurt);
        Vector3 sum;
        // Steps of 7 jump about in the list: with 300 hurt units, i = 43 looks at 301 % 300 = 1.
        // An empty list ends the loop before its size is used as a divisor.
        for (size_t i = 0; !hurt.empty() && i < 1667; ++i) {
            const Entity entity = hurt[i * 7 % hurt.size()];
            if (world.Exists(entity) && !world.Has<DieTag>(entity)) sum += world.Get<LocalTransform>(entity).Position;
        }
        benchmark::DoNotOptimize(sum);
    }
};

// Effects and numbers end, and others take their place.
class LifeSystem : public System {
    const Query m_living = All<Life>();
    void Update(World& world) override;
};

// The name beside a system is its group. StrikeSystem is in Last, behind Transforms, so that it
// reads the LocalToWorld of the current frame; the playback then carries out the recorded
// commands.
const std::vector<SystemRow> Rules = {
    SystemRow::Of<ContactSystem>("Contacts"), SystemRow::Of<LifeSystem>("Logic"),
    SystemRow::Of<DamageSystem>("Logic"),     SystemRow::Of<LookSystem>("Logic"),
    SystemRow::Of<MoveSystem>("Logic"),       SystemRow::Of<FaceSystem>("Logic"),
    SystemRow::Of<PictureSystem>("Logic"),    SystemRow::Of<TransformSystem>("Transforms"),
    SystemRow::Of<StrikeSystem>("Last"),      SystemRow::Of<PlaybackSystem<Playback::EndSimulation>>("Playback"),
};

struct Battle {
    explicit Battle(int times) : Half(15 * float(times), 9), Generator(1) {
        Unit = Pattern<Motion, Picture, Fighter, DamageRequest, HitMark, AttackRecord>(
            Luggage(std::make_integer_sequence<int, 30>()));
        World.Add(Unit, Collider::Cylinder(0.4f, 20, {0, 0.3f, 0}));
        Effect = Pattern<Motion, Picture, Strike, Life, AlreadyHit, StatefulTriggerEvent>(
            Luggage(std::make_integer_sequence<int, 12>()));
        // With 20 along z, the small depth that MoveSystem derives from y, about 0.09 at most,
        // doesn't keep an effect from a unit.
        World.Add(Effect, Collider::Box({1.1f, 0.9f, 20}));
        Thing = Pattern<Picture>({});
        Digits = Pattern<Motion, Life>({});
        World.Add(World.Create(), Field{Half, World.Create(TypesOf<Statistic>()), this});
        Frames.Attach(Rules);

        // Units with two attached pictures, effects, items with one and numbers with three digits
        // make 3000 + 500 + 400 + 600 = 4500 entities. Three units in ten are on side 1.
        for (int i = 0; i < 1000 * times; ++i) {
            const Entity unit = World.Copy(Unit);
            World.Get<Fighter>(unit).Side = i % 10 < 3;
            Place(unit, 1);
            Attach(unit, {0, 1, 0});
            Attach(unit, {0, -0.1f, 0});
        }
        // Lives of 0 to 2 seconds spread the ends over many frames. A replacement lives 2 seconds,
        // so some 500 / 2 / 60 = 4 effects are replaced in a frame.
        for (int i = 0; i < 500 * times; ++i) AddEffect(Random(1) + 1);
        for (int i = 0; i < 200 * times; ++i) {
            const Entity item = World.Copy(Thing);
            Place(item, 0);
            Attach(item, {0, -0.1f, 0});
        }
        for (int i = 0; i < 150 * times; ++i) AddNumber(Random(0.5f) + 0.5f);
    }

    template <class... T>
    Entity Pattern(const ComponentTypes& others) {
        const Entity pattern = World.Create(TypesOf<LocalTransform, LocalToWorld, Prototype, T...>());
        World.Add(pattern, others);
        return pattern;
    }
    // A number from -most to most: a remainder of 5000 gives most * (0.5 - 1). The standard fixes
    // what mt19937 yields but not what its distributions make of it, so a plain remainder gives
    // the same battle with each library.
    float Random(float most) { return most * (float(Generator() % 20001) * 0.0001f - 1); }
    void Place(Entity entity, float speed) {
        // Braces evaluate from left to right, so x takes the first number and y the second with
        // any compiler.
        World.Get<LocalTransform>(entity).Position = {Random(Half.x), Random(Half.y), 0};
        // Items have no Motion, so they pass 0 and it isn't asked for.
        if (speed > 0) World.Get<Motion>(entity).Way = {Random(speed), Random(speed)};
    }
    Entity Attach(Entity parent, Vector3 offset) {
        const Entity child = World.Copy(Thing);
        World.Get<LocalTransform>(child).Position = offset;
        World.Add(child, Parent{parent});
        return child;
    }
    void AddEffect(float life) {
        const Entity effect = World.Copy(Effect);
        World.Get<Strike>(effect) = {int32_t(Generator() % 2), Random(0.1f) + 0.1f};
        World.Get<Life>(effect).Left = life;
        Place(effect, 6);
    }
    void AddNumber(float life) {
        const Entity number = World.Copy(Digits);
        World.Get<Life>(number).Left = life;
        Place(number, 1);
        for (int i = 0; i < 3; ++i) Attach(number, {0.2f * float(i), 0, 0});
    }

    const Vector2 Half;
    std::mt19937 Generator;
    Engine::World World;
    Entity Unit, Effect, Thing, Digits;
    // Refers to World, so it must be declared after it: members are made in this order and
    // destroyed in the reverse one.
    Systems Frames{World, {"Contacts", "Logic", "Transforms", "Last", "Playback"}};
};

// Ends are noted during the walk and dealt with after it, since destroying or creating entities
// would change the storage being walked. Each that ends is replaced by one of its kind, which
// keeps the load level.
void LifeSystem::Update(World& world) {
    const float delta = world.Delta();
    std::vector<Entity> ended;
    world.Each(m_living, [&](Entity entity, Life& life) {
        life.Left -= delta;
        if (life.Left < 0) ended.push_back(entity);
    });
    Battle& battle = *world.Single<Field>()->Scene;
    for (const Entity entity : ended) {
        // Asked before Destroy, after which the entity has no components to tell its kind.
        const bool isEffect = world.Has<Strike>(entity);
        std::vector<Entity> family;
        VisitTree(world, entity, [&](Entity member) { family.push_back(member); });
        world.Destroy(family);
        isEffect ? battle.AddEffect(2) : battle.AddNumber(1);
    }
}

void Frames(benchmark::State& state, int times, int workers) {
    Jobs::SetWorkers(workers);
    {
        Battle battle(times);
        for (int i = 0; i < 60; ++i) battle.Frames.Update(1 / 60.f, 1);
        // Taken after exactly 60 frames; behind the timed loop it would depend on how many turns
        // that made.
        state.counters["hash"] = double(battle.World.Hash(TypesOf<LocalToWorld, Fighter>()) % 100000);
        int64_t frames = 0, hits = 0;
        for (auto _ : state) {
            battle.Frames.Update(1 / 60.f, 1);
            ++frames;
            hits += battle.World.Buffer<Statistic>(battle.World.Single<Field>()->Report).Size();
        }
        int contacts = 0;
        battle.Frames.Find<ContactSystem>()->Contacts().EachEvent([&](const StatefulTriggerEvent&) { ++contacts; });
        state.counters["contacts"] = contacts;
        state.counters["hits"] = double(hits) / double(frames);
    }
    // The setting outlives this function, so later benchmarks would otherwise run with these
    // workers.
    Jobs::SetWorkers(1);
}

void BattleFrame(benchmark::State& state) {
    Frames(state, 1, 1);
}
BENCHMARK(BattleFrame)->Unit(benchmark::kMicrosecond);
BENCH_BUDGET(4, BattleFrame);

// That is too little to do for eight cores: they must neither hold up the frame nor drain the battery.
void BattleFrameWithEightWorkers(benchmark::State& state) {
    Frames(state, 1, 8);
}
BENCHMARK(BattleFrameWithEightWorkers)->Unit(benchmark::kMicrosecond)->UseRealTime();
BENCH_AT_MOST(1.2, BattleFrameWithEightWorkers, BattleFrame);
BENCH_WORK_AT_MOST(1.5, BattleFrameWithEightWorkers, BattleFrame);

// Whether the time grows faster than the battle. A unit costs a sixth more here than in one battle, since the data of
// so many no longer fits into a core's own cache; a rule that compares everybody with everybody would triple it.
void BattleFrameOfThreeBattles(benchmark::State& state) {
    Frames(state, 3, 1);
}
BENCHMARK(BattleFrameOfThreeBattles)->Unit(benchmark::kMicrosecond);
// Three times the units at 7/6 of the cost each comes to 3 * 7 / 6 = 3.5, which leaves room below
// 4.5; a tripled cost would give 9.
BENCH_AT_MOST(4.5, BattleFrameOfThreeBattles, BattleFrame);

// Faster than alone on a quiet machine; the limit has room for one whose cores are busy with something else.
void SharedFrameOfThreeBattles(benchmark::State& state) {
    Frames(state, 3, 4);
}
BENCHMARK(SharedFrameOfThreeBattles)->Unit(benchmark::kMicrosecond)->UseRealTime();
BENCH_AT_MOST(1.3, SharedFrameOfThreeBattles, BattleFrameOfThreeBattles);

}  // namespace
