/*
 * Runs timed shines, flashes and dissolves on units. ShineSystem does the timing and blending and
 * hands the result to Begin, Show and End, which write to components of the parts or to materials,
 * depending on the system. SimpleColorChangeSystem only switches its effect on and off and tells
 * the shader when it began. Tags drive it all: ColorChangeTag is taken off when a change ends,
 * ColorRefreshTag once the time has been restarted. These removals go through the EndSimulation
 * command buffer.
 */
#include "game/World/Effects/ColorChanges.h"

#include "engine/Core/Time.h"
#include "game/Basics/Utilities/DisplayUtils.h"

namespace Varnok {

using Engine::CommandBuffer, Engine::Entity, Engine::Material, Engine::Playback, Engine::PropertyOf, Engine::Vector4,
    Engine::World;

namespace {

ENGINE_REGISTER(FresnelDataAuthoring, Authoring);
ENGINE_REGISTER(ColorChangeAuthoring, Authoring);
ENGINE_REGISTER(SimpleColorChangeAuthoring, Authoring);

const Engine::Baker<FresnelDataAuthoring> s_table([](const FresnelDataAuthoring& from, World& world, Entity to) {
    // An empty table doesn't replace one that was baked before. The data outlives its entity,
    // which is destroyed below, because the shared pointer holds a copy.
    if (!from.fresnelDatas.empty())
        FresnelDataBaker::fresnelBlob =
            std::make_shared<const std::vector<FresnelDataBaker::FresnelData>>(from.fresnelDatas);
    EntityBakerManager::DestroyEntity(world, to);
});
const Engine::Baker<ColorChangeAuthoring> s_change([](const ColorChangeAuthoring& from, World& world, Entity to) {
    // Takes the table that is set at this moment; a table baked later doesn't reach this
    // component.
    world.Add(to, ColorChangeComponent{false, from.defaultDataID, from.fromDataID, from.toDataID, from.changeTime, 0,
                                       FresnelDataBaker::fresnelBlob});
});
const Engine::Baker<SimpleColorChangeAuthoring> s_flash([](const SimpleColorChangeAuthoring&, World& world, Entity to) {
    world.Add(to, SimpleColorChangeComponent{.changeTime = ShaderDataManager::GetFresnelDuration()});
});

// What the shaders read.
const Engine::PropertyId Fresnel = PropertyOf("USE_FRESNEL_ON"), Dissolve = PropertyOf("USE_DISSOLVE_ON"),
                         FresnelParam = PropertyOf("_FresnelParam"), FresnelColor = PropertyOf("_FresnelColor"),
                         TimeOffset = PropertyOf("_TimeOffset");

float Now() {
    return static_cast<float>(Engine::Time::Real());
}

enum class Step { Begins, Runs, Ends };

// Moves a change on by one call. With a changeTime of 0.5, a first call at 10 sets the end to
// 10.5, a call at 10.2 runs, and the first one at 10.5 or later ends it. Another call after that
// would begin anew, which is why the callers remove ColorChangeTag on Ends.
template <class Change>
Step Advance(Change& own, float now) {
    if (!own.changing) {
        own.changing = true;
        own.endRealTime = now + own.changeTime;
        return Step::Begins;
    }
    if (now < own.endRealTime) return Step::Runs;
    own.changing = false;
    return Step::Ends;
}

}  // namespace

FresnelDataBaker::FresnelData FresnelDataBaker::GetFresnelData(const Table& table, int32_t dataID) {
    if (table)
        for (const FresnelData& data : *table)
            if (data.dataID == dataID) return data;
    // A missing table or an unknown id gives a shine of zeros, so callers need no check. Of rows
    // with the same id, the first wins.
    return {0, {}, {0, 0, 0, 0}};
}

void ShineSystem::Update(World& world) {
    CommandBuffer& commands = world.Commands(Playback::EndSimulation);
    const float now = Now();
    // Comes before the changes are advanced, so that a refreshed unit doesn't end in this same
    // update. With the full time ahead of it again, its blend falls back to the start.
    world.Each(m_refreshed, [&](Entity unit, ColorChangeComponent& own) {
        own.endRealTime = now + own.changeTime;
        commands.Remove<ColorRefreshTag>(unit);
    });
    world.Visit(m_changing, [&](Entity entity) {
        const UnitLook unit{world, commands, entity};
        auto& own = world.Get<ColorChangeComponent>(entity);
        const auto shine = [&](int32_t id) {
            const auto [number, param, color] = FresnelDataBaker::GetFresnelData(own.fresnelBlob, id);
            return Shine{param, {color.r, color.g, color.b, color.a}};
        };
        switch (Advance(own, now)) {
            case Step::Begins: return Begin(unit);
            case Step::Ends: commands.Remove<ColorChangeTag>(entity); return End(unit, shine(own.defaultDataID));
            case Step::Runs: {
                // At night the negated flag adds 1 to the id: a toDataID of 5 means row 5 by day
                // and row 6 by night. It is read on each update, so a switch in the middle of a
                // change shows at once.
                const Shine from = shine(own.fromDataID), to = shine(own.toDataID + !ColorChangeSystem::daytime);
                // The part of the time that has passed: with an end at 10.5, a changeTime of 0.5
                // and now at 10.2 it is 0.4. A changeTime of 0 doesn't get here, since Runs needs
                // an end that still lies ahead.
                const float part = Engine::Clamp01(1 - (own.endRealTime - now) / own.changeTime);
                return Show(unit, {glm::mix(from.Param, to.Param, part), glm::mix(from.Color, to.Color, part)});
            }
        }
    });
}

// Writes the shine to components of each part and leaves the materials alone, unlike
// FresnelChangeSystem.
void ColorChangeSystem::Show(const UnitLook& unit, const Shine& shine) {
    unit.EachPart([&](Entity part) {
        unit.World.Add(part, FresnelParamComponent{shine.Param});
        unit.World.Add(part, FresnelColorComponent{shine.Color});
    });
}

void FresnelChangeSystem::Begin(const UnitLook& unit) {
    unit.Begin([](Material& own) { own.Set(Fresnel, 1.0f); });
}
void FresnelChangeSystem::Show(const UnitLook& unit, const Shine& shine) {
    unit.Change([&](Material& own) {
        own.Set(FresnelParam, Vector4(shine.Param, 0));
        own.Set(FresnelColor, shine.Color);
    });
}
void FresnelChangeSystem::End(const UnitLook& unit, const Shine& shine) {
    // The default values are set before the switch goes off.
    Show(unit, shine);
    unit.End([](Material& own) { own.Set(Fresnel, 0.0f); });
}

void SimpleColorChangeSystem::Update(World& world) {
    CommandBuffer& commands = world.Commands(Playback::EndSimulation);
    // Two clocks are at work: real time decides when the flash is over, while the shader gets a
    // start in its own time.
    const float now = Now(), start = ShaderUtils::CurrentTime();
    world.Visit(m_flashing, [&](Entity entity) {
        const UnitLook unit{world, commands, entity};
        // Runs needs no work here, as nothing is blended on this side.
        const Step step = Advance(world.Get<SimpleColorChangeComponent>(entity), now);
        if (step == Step::Begins)
            unit.Begin([&](Material& own) {
                own.Set(TimeOffset, start);
                own.Set(Fresnel, 1.0f);
            });
        if (step == Step::Ends) {
            commands.Remove<ColorChangeTag>(entity);
            unit.End([](Material& own) { own.Set(Fresnel, 0.0f); });
        }
    });
    // Comes after the pass above, so the new end counts from the next update on. The shader's
    // start moves along with it, which restarts the flash from its beginning.
    world.Visit(m_refreshed, [&](Entity entity) {
        auto& own = world.Get<SimpleColorChangeComponent>(entity);
        own.endRealTime = now + own.changeTime;
        UnitLook{world, commands, entity}.Change([&](Material& material) { material.Set(TimeOffset, start); });
        commands.Remove<ColorRefreshTag>(entity);
    });
}

void ColorRefreshSystem::Update(World& world) {
    CommandBuffer& commands = world.Commands(Playback::EndSimulation);
    PassOn<ColorRefreshTag>(world, commands);
    PassOn<ColorChangeTag>(world, commands);
}

void DissolveSystem::Update(World& world) {
    CommandBuffer& commands = world.Commands(Playback::EndSimulation);
    PassOn<DissolveTag>(world, commands);
    const float start = ShaderUtils::CurrentTime();
    world.Visit(m_dissolving, [&](Entity entity) {
        // One write is enough: the shader gets the start time, and the tag goes away below. The
        // Fresnel switch is turned off so that a shine still running doesn't mix with the
        // dissolve.
        UnitLook{world, commands, entity}.Begin([&](Material& own) {
            own.Set(TimeOffset, start);
            own.Set(Fresnel, 0.0f);
            own.Set(Dissolve, 1.0f);
        });
        commands.Remove<DissolveTag>(entity);
    });
}

}  // namespace Varnok
