/*
 * Gives fish a picture and a body when their templates are baked, and later switches the picture
 * between swimming, reeling and dying. PictureBaker puts the shader properties on an entity, and
 * Show writes to those same components to start an act. HitLookSystem picks the act from
 * HitComponent and the tags of the fish, and keeps in that component what it has shown so far.
 */
#include "game/Fishery/Fish/FishLooks.h"

#include "engine/Core/Time.h"
#include "engine/Ecs/Transforms.h"
#include "engine/Render/EntitySprites.h"
#include "game/Basics/Utilities/DisplayUtils.h"
#include "game/Rules/Life/DieComponents.h"
#include "game/World/Collision/StatefulUtils.h"
#include "game/World/Effects/Material2DAssistor.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Records/LifeMarks.h"

namespace Varnok {
namespace {

using Engine::Entity, Engine::World;

constexpr int32_t Template = 1, Queue = 3000;

ENGINE_REGISTER(PictureAuthoring, Authoring);
ENGINE_REGISTER(BodyAuthoring, Authoring);

// What a figure does, by the row of its sheet.
enum class Act : int32_t { Swim = 2, Die = 4, Reel = 5 };

const Engine::Baker<PictureAuthoring> PictureBaker([](const PictureAuthoring& from, World& world, Entity to) {
    const auto arrays = Engine::Make<Engine::SpriteArrays>();
    arrays->Materials = {Material2DAssistor::CreateMaterial({Template, 8, 5, from.picture, Queue})};
    arrays->Meshes = {Engine::Mesh::Quad(from.width, from.height)};
    // Without a material the entity gets none of the components below, and Show then passes over
    // it.
    if (!arrays->Materials.front()) return;
    world.Add(to, Engine::EntitySprite{arrays, 0, 0});
    world.Add(to, AFPropertyColorComponent{{1, 1, 1, 1}});
    world.Add(to, AFPropertyRowComponent{float(Act::Swim)});
    world.Add(to, AFPropertyTotalComponent{0.8f});
    world.Add(to, AFPropertyOriginComponent{});
});

const Engine::Baker<BodyAuthoring> BodyBaker([](const BodyAuthoring& from, World& world, Entity to) {
    StatefulUtils::CollisionDest(world, to, {.mode = CollisionMode::Sphere, .sphereRadius = from.radius});
});

// Goes through the fish and what hangs below it, since the picture sits on an object of its own.
// The row component marks a picture; the baker adds the other three along with it, which is why
// they are fetched without a check. The origin is set to the present, so that the act starts from
// its beginning.
void Show(World& world, Entity fish, Act act, float seconds, Engine::Vector4 colour) {
    Engine::VisitTree(world, fish, [&](Entity part) {
        auto* row = world.Find<AFPropertyRowComponent>(part);
        if (!row) return;
        row->Value = float(act);
        world.Get<AFPropertyTotalComponent>(part).Value = seconds;
        world.Get<AFPropertyOriginComponent>(part).Value = ShaderUtils::CurrentTime();
        world.Get<AFPropertyColorComponent>(part).Value = colour;
    });
}

}  // namespace

void HitLookSystem::Create(World&) {
    Require(Engine::All<HitComponent>());
}

void HitLookSystem::Update(World& world) {
    static const Engine::Query shown = Engine::All<HitComponent>().None<RemoveTag>();
    const auto now = static_cast<float>(Engine::Time::Real());
    constexpr Engine::Vector4 Plain{1, 1, 1, 1}, Red{1, 0.5f, 0.45f, 1};
    for (const Entity fish : world.Entities(shown)) {
        auto& hit = world.Get<HitComponent>(fish);
        const auto* death = world.Has<DeadTag>(fish) ? world.Find<DieComponent>(fish) : nullptr;
        if (death && hit.interval > 0) {
            // An interval of 0 also serves as the mark that the death has been shown, so this
            // branch is taken once and doesn't start the act again in each frame.
            hit.interval = 0;  // the last that it shows
            Show(world, fish, Act::Die, death->removeTime, Plain);
        } else if (world.Has<HitTag>(fish)) {
            world.Remove<HitTag>(fish);
            // A further hit moves the end but doesn't restart the act: with an interval of 0.3,
            // hits at 10.0 and 10.2 let the fish reel until 10.5.
            hit.endRealTime = now + hit.interval;
            if (!death && !std::exchange(hit.hitting, true)) Show(world, fish, Act::Reel, hit.interval, Red);
        } else if (!death && hit.hitting && now >= hit.endRealTime) {
            hit.hitting = false;
            Show(world, fish, Act::Swim, 0.8f, Plain);
        }
    }
}

}  // namespace Varnok
