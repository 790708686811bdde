/*
 * Moves entities along lines in two ways, and bakes the components for both. LineTravelSystem goes
 * by distance: Advance turns the speed and one of three clocks into a place on the line, and the
 * entity turns towards the way it went. LinePlaybackSystem goes by time, equally long for each
 * part of the line. The bakers fetch the line, destroy the entity if there is none, and add the
 * loop or once tag that the queries ask for.
 */
#include "game/World/Trajectories/LineMoves.h"

#include "engine/Core/Time.h"
#include "engine/Ecs/CommandBuffer.h"
#include "engine/Ecs/Transforms.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Lines/LineManagers.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Simulation/SynchronizationTimeManager.h"
#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {

using Engine::Baker, Engine::Entity, Engine::LocalTransform, Engine::Vector3, Engine::World;

// LineTravel keeps the result as its time and initialTime. In CenterTime, with the centre at 100
// and a currentTime of 5, it is 95, and Advance later gets back 100 - 95 = 5. In RealTime the
// currentTime has no effect, as such a travel measures from step to step.
double LineMoveManager::CalculateInitialTime(LineMoveMode mode, float currentTime) {
    switch (mode) {
        case LineMoveMode::RealTime: return Engine::Time::Real();
        case LineMoveMode::DeltaTime: return std::max(currentTime, 0.0f);
        case LineMoveMode::CenterTime: return std::max(SynchronizationTimeManager::GetCenterTime() - currentTime, 0.0f);
    }
    return 0;
}

// --- By distance

namespace {

struct Clocks {
    double Real = Engine::Time::Real();
    float Center = SynchronizationTimeManager::GetCenterTime();
    float Delta = 0;
};

// Goes on for a frame; false when the line is over, for those that don't begin again.
bool Advance(LineTravel& travel, Vector3& position, float speed, const Clocks& now, bool loops) {
    const LineSingle& line = *travel.clipBlob;
    const auto& points = line.GetPoints();
    if (travel.mode == LineMoveMode::RealTime) {
        // The exchange stores the new moment even if the distance is zero, so time spent at speed
        // zero is not made up later.
        const float distance = speed * static_cast<float>(now.Real - std::exchange(travel.time, now.Real));
        if (!(distance > 0)) return true;
        const auto place =
            TrajectoryUtils::EvaluateLineIndex(distance, travel.index, position - travel.clipOffset, points);
        // Without a place the line is over. A loop jumps to the first point and drops the rest of
        // the distance.
        if (!place && !loops) return false;
        position = (place ? place->Position : points.front()) + travel.clipOffset;
        travel.index = place ? place->Index : 0;
        return true;
    }
    travel.time = travel.mode == LineMoveMode::DeltaTime ? travel.time + now.Delta : now.Center - travel.initialTime;
    // Here the place follows from the whole distance since the start, not from the last position.
    // A new speed therefore counts for the past too: at time 10, going from speed 2 to 3 moves it
    // from 20 to 30.
    const float distance = speed * static_cast<float>(travel.time);
    // With a length of 50 and a speed of 5 it is over at time 10, and is put exactly on the last
    // point. A negative time, from a centre clock before initialTime, ends it as well, but at a
    // positive speed leaves the position alone.
    const bool over = !loops && (travel.time < 0 || distance >= line.GetLength());
    if (distance > 0) position = (over ? points.back() : line.PlaceAfter(distance).Position) + travel.clipOffset;
    return !over;
}

template <class Travel>
class LineTravelSystem final : public Engine::System {
    // IgnoreMoveTag isn't excluded here, as Update must keep the real-time clock of waiting
    // entities up to date.
    const Engine::Query m_travelling = Engine::All<LocalTransform, SpeedComponent, Travel>()
                                           .template Any<LineLoopTag, LineOnceTag, LineIntervalTag>()
                                           .template None<RemoveTag>();
    void Create(World&) override { Require(m_travelling); }
    void Update(World& world) override;
};
VARNOK_SYSTEM_AS("LineMoveSystem", LineTravelSystem<LineMoveComponent>);
VARNOK_SYSTEM_AS("LinePositionMoveSystem", LineTravelSystem<LinePositionComponent>);
VARNOK_SYSTEM_AS("LineIntervalMoveSystem", LineTravelSystem<LineIntervalMoveComponent>);

template <class Travel>
void LineTravelSystem<Travel>::Update(World& world) {
    const Clocks now{.Delta = world.Delta()};
    Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
    world.EachParallel(m_travelling, [&](Entity entity, LocalTransform& place, const SpeedComponent& speed,
                                         Travel& travel) {
        const bool counts = travel.mode == LineMoveMode::RealTime;
        // A waiting DeltaTime travel keeps its time and resumes where it stopped; a CenterTime one
        // jumps to where the clock has it by then.
        if (world.Has<IgnoreMoveTag>(entity)) {
            if (counts) travel.time = now.Real;  // it goes on from here
            return;
        }
        if constexpr (requires { travel.animTime; })
            if (travel.animTime < travel.animInterval) travel.animTime += now.Delta;

        // Taken before Advance, which overwrites travel.time.
        const float elapsed = counts ? static_cast<float>(now.Real - travel.time) : now.Delta;
        const Vector3 before = place.Position;
        // The tags go through the command buffer, since the parallel pass is still running over
        // the entities. IgnoreMoveTag makes later updates skip the entity, so that it ends once.
        if (!Advance(travel, place.Position, speed.currentMove, now, !world.Has<LineOnceTag>(entity)))
            commands.Add(entity, Engine::TypesOf<IgnoreMoveTag, PrepareRemoveTag>());
        if constexpr (!std::same_as<Travel, LinePositionComponent>)
            if (const Vector3 way = place.Position - before; way != Vector3())
                place.Rotation = Engine::Slerp(place.Rotation, Engine::LookRotation(way), elapsed * speed.currentTurn);
    });
}

// --- By time

template <class Clip>
class LinePlaybackSystem final : public Engine::System {
    const Engine::Query m_playing = Engine::All<LocalTransform, Clip>()
                                        .template Any<LineLoopTag, LineOnceTag>()
                                        .template None<RemoveTag, IgnoreMoveTag>();
    void Create(World&) override { Require(m_playing); }
    void Update(World& world) override;
};
VARNOK_SYSTEM_AS("LineClipPlaybackSystem", LinePlaybackSystem<LineClipComponent>);
VARNOK_SYSTEM_AS("LineTranslationPlaybackSystem", LinePlaybackSystem<LineTranslationComponent>);

template <class Clip>
void LinePlaybackSystem<Clip>::Update(World& world) {
    world.EachParallel(m_playing, [&](Entity entity, LocalTransform& place, Clip& clip) {
        const auto& points = clip.clipBlob->GetPoints();
        // With 4 points and a sampleDelta of 2, time 5 gives parts = 2.5, halfway from points[2]
        // to points[3]. At the end, time 6, parts is 3, but at is held at 2 and part becomes 1:
        // points[at + 1] still exists, and the last point is met exactly.
        const float parts = std::min(clip.currentTime / clip.sampleDelta, static_cast<float>(points.size() - 1));
        const size_t at = std::min(static_cast<size_t>(parts), points.size() - 2);
        const float part = parts - static_cast<float>(at);
        place.Position = Engine::Lerp(points[at], points[at + 1], part);
        if constexpr (std::same_as<Clip, LineClipComponent>) {
            const auto& rotates = clip.clipBlob->GetRotates();
            place.Rotation = Engine::Slerp(rotates[at], rotates[at + 1], part);
        }
        const float end = static_cast<float>(points.size() - 1) * clip.sampleDelta;
        // The time moves on after the place is set, so the first frame shows the baked
        // currentTime. A loop restarts at 0 and drops what went past the end; the others rest on
        // the last point and aren't removed here.
        clip.currentTime += world.Delta() * clip.sampleSpeed;
        if (clip.currentTime >= end) clip.currentTime = world.Has<LineLoopTag>(entity) ? 0 : end;
    });
}

// --- What scenes hold

ENGINE_REGISTER(LineMoveAuthoring, Authoring);
ENGINE_REGISTER(LineDelayMoveAuthoring, Authoring);
ENGINE_REGISTER(LineMultiSubAuthoring, Authoring);
ENGINE_REGISTER(LinePositionAuthoring, Authoring);
ENGINE_REGISTER(LineClipAuthoring, Authoring);
ENGINE_REGISTER(LineTranslationAuthoring, Authoring);

// An entity without a line goes.
bool IsNamed(const std::string& lineName, const char* missing, World& world, Entity to) {
    // After false the entity is destroyed, so callers must return without touching it.
    if (!lineName.empty()) return true;
    LogManager::Error(missing);
    EntityBakerManager::DestroyEntity(world, to);
    return false;
}

void SetLoop(World& world, Entity to, bool loop) {
    loop ? world.Add<LineLoopTag>(to) : world.Add<LineOnceTag>(to);
}

template <class Travel>
void SetOut(const LineConvertParameter& from, const LineRef& line, World& world, Entity to, int32_t index) {
    const double start = LineMoveManager::CalculateInitialTime(from.mode, from.time);
    world.Add(to, Travel{{from.mode, index, start, start, from.offset, line}});
    // LineTravelSystem reads currentMove. A SpeedComponent that is already there keeps its own,
    // and only its baseMove is replaced.
    if (auto* speed = world.Find<SpeedComponent>(to))
        speed->baseMove = from.speed;
    else
        world.Add(
            to,
            SpeedComponent{
                .currentMove = from.speed, .currentTurn = 1, .currentRate = 1, .baseMove = from.speed, .baseTurn = 1});
    SetLoop(world, to, from.loop);
}

void Follow(const LineConvertParameter& from, const LineRef& line, World& world, Entity to, bool moving) {
    if (!line || line->GetPoints().size() < 2) return EntityBakerManager::DestroyEntity(world, to);
    SetOut<LineMoveComponent>(from, line, world, to, from.index);
    if (!moving) world.Add<IgnoreMoveTag>(to);
}

constexpr const char* NoName = "Bake line name is null!";

const Baker<LineMoveAuthoring> LineMoveBaker([](const LineMoveAuthoring& from, World& world, Entity to) {
    if (IsNamed(from.parameter.name, NoName, world, to))
        Follow(from.parameter, LineClipManager::GetLineClip(from.parameter.name), world, to, from.moving);
});

const Baker<LineDelayMoveAuthoring> LineDelayMoveBaker([](const LineDelayMoveAuthoring& from, World& world, Entity to) {
    if (!IsNamed(from.parameter.name, NoName, world, to)) return;
    // In RealTime and DeltaTime the delay adds nothing to the way. In CenterTime the clock runs on
    // meanwhile: once it is 2 further, an entity with speed 3 and time 0 starts 6 along the line.
    Follow(from.parameter, LineClipManager::GetLineClip(from.parameter.name), world, to, from.delay == 0);
    if (from.delay > 0) TimerManager::AddTimer(from.delay, [to] { EntityCommonManager::RemoveTag<IgnoreMoveTag>(to); });
});

const Baker<LineMultiSubAuthoring> LineMultiSubBaker([](const LineMultiSubAuthoring& from, World& world, Entity to) {
    // The name is asked for even when the entity brings its own points.
    if (!IsNamed(from.parameter.name, NoName, world, to)) return;
    const LineRef line = from.lineIndex == 0
                             ? LineClipManager::GetLineClip(from.parameter.name)
                             : std::make_shared<LineSingle>(
                                 from.lineIndex, TrajectoryUtils::CalculateLineLength(from.points), from.points);
    if (from.lineIndex != 0 && from.points.empty())
        LogManager::Error("The index is not equal to zero, data can not be empty!");
    Follow(from.parameter, line, world, to, from.moving);
});

// It starts on the line, where it would be by now.
const Baker<LinePositionAuthoring> LinePositionBaker([](const LinePositionAuthoring& from, World& world, Entity to) {
    const LineConvertParameter& parameter = from.parameter;
    if (!IsNamed(parameter.name, "Bake line clip name is null!", world, to)) return;
    const LineRef line = LineClipManager::GetLineClip(parameter.name);
    if (!line) return EntityBakerManager::DestroyEntity(world, to);
    // A time of 4 at speed 2.5 puts it 10 along the line; zero or less puts it at the beginning.
    const auto place = line->PlaceAfter(parameter.time > 0 ? parameter.time * parameter.speed : 0);
    world.Get<LocalTransform>(to).Position = parameter.offset + place.Position;
    // The index has to fit the place just set, so place.Index is used and parameter.index is not.
    SetOut<LinePositionComponent>(parameter, line, world, to, place.Index);
});

template <class Clip>
void Play(const std::string& lineName, const char* missing, Clip clip, bool loop, World& world, Entity to) {
    if (!IsNamed(lineName, missing, world, to)) return;
    clip.clipBlob = LineClipManager::GetLineClip(lineName);
    if (!clip.clipBlob) return EntityBakerManager::DestroyEntity(world, to);
    // Playback divides by sampleDelta and makes an index of the time, so the one must be above
    // zero and the other never below it. Written this way, the test catches NaN too.
    if (!(clip.sampleDelta > 0)) clip.sampleDelta = 1;
    clip.sampleSpeed = std::max(clip.sampleSpeed, 0.0f);
    clip.currentTime = std::max(clip.currentTime, 0.0f);
    world.Add(to, clip);
    SetLoop(world, to, loop);
}

const Baker<LineClipAuthoring> LineClipBaker([](const LineClipAuthoring& from, World& world, Entity to) {
    Play(from.lineName, "Bake line clip name is null!",
         LineClipComponent{from.sampleDelta, from.speed, from.currentTime, {}}, from.loop, world, to);
});
const Baker<LineTranslationAuthoring> LineTranslationBaker([](const LineTranslationAuthoring& from, World& world,
                                                              Entity to) {
    // The 1 is the sampleDelta, so sampleSpeed alone sets the pace: at 2, each part takes half a
    // unit of time.
    Play(from.lineName, "Bake line translation name is null!",
         LineTranslationComponent{{1, from.sampleSpeed, from.currentTime, {}}}, from.loop, world, to);
});

}  // namespace
}  // namespace Varnok
