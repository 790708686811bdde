/*
 * Bakes the picture and body settings of a template into entity components, and tints fish that
 * have been hit. The picture baker puts a white colour component beside the sprite; the system
 * later overwrites that component wherever it finds it in the fish's tree. A hit arrives as a
 * HitTag, which the system takes off again, and HitComponent carries the state of the flash from
 * frame to frame.
 */
#include "game/DuveDez/Varnok/Fishery/Fish/FishLooks.h"

#include "engine/Core/Time.h"
#include "engine/Ecs/Transforms.h"
#include "engine/Render/EntitySprites.h"
#include "game/DuveDez/Varnok/Collision/StatefulUtils.h"
#include "game/DuveDez/Varnok/Effects/Material2DAssistor.h"
#include "game/DuveDez/Varnok/Effects/ShaderProperties.h"
#include "game/DuveDez/VK_Battle/Life/DieComponents.h"

namespace Varnok {
namespace {

using Engine::Entity, Engine::World;

constexpr int32_t Template = 1, Queue = 3000;

ENGINE_REGISTER(PictureAuthoring, Authoring);
ENGINE_REGISTER(BodyAuthoring, Authoring);

const Engine::Baker<PictureAuthoring> PictureBaker([](const PictureAuthoring& from, World& world, Entity to) {
    // A sheet of 4 by 2 has 8 frames and gets the grid material and a playing time; 1 by 1 is a
    // plain picture and gets neither.
    const bool isSheet = from.across * from.down > 1;
    const auto arrays = Engine::Make<Engine::SpriteArrays>();
    arrays->Materials = {
        isSheet ? Material2DAssistor::CreateMaterial({Template, from.across, from.down, from.picture, Queue})
                : Material2DAssistor::CreateMaterial({Template, from.picture, Queue})};
    arrays->Meshes = {Engine::Mesh::Quad(from.width, from.height)};
    // Without a material the entity gets no sprite and no colour component either, so Colour
    // passes over it.
    if (!arrays->Materials.front()) return;
    world.Add(to, Engine::EntitySprite{arrays, 0, 0});
    world.Add(to, AFPropertyColorComponent{{1, 1, 1, 1}});
    if (isSheet) world.Add(to, AFPropertyTotalComponent{from.seconds});
});

const Engine::Baker<BodyAuthoring> BodyBaker([](const BodyAuthoring& from, World& world, Entity to) {
    StatefulUtils::CollisionDest(world, to, {.mode = CollisionMode::Sphere, .sphereRadius = from.radius});
});

// Walks the whole tree, since the picture may sit on an object below the fish; parts without a
// colour component stay as they are.
void Colour(World& world, Entity fish, Engine::Vector4 colour) {
    Engine::VisitTree(world, fish, [&](Entity part) {
        if (auto* own = world.Find<AFPropertyColorComponent>(part)) own->Value = colour;
    });
}

}  // namespace

void HitLookSystem::Create(World&) {
    Require(Engine::All<HitComponent>());
}

void HitLookSystem::Update(World& world) {
    static const Engine::Query shown = Engine::All<HitComponent>().None<RemoveTag>();
    const auto now = static_cast<float>(Engine::Time::Real());
    for (const Entity fish : world.Entities(shown)) {
        auto& hit = world.Get<HitComponent>(fish);
        if (world.Has<HitTag>(fish)) {
            world.Remove<HitTag>(fish);
            // A hit during the flash moves its end: with an interval of 0.2, hits at 10.0 and 10.1
            // keep the tint until 10.3.
            hit.endRealTime = now + hit.interval;
            // Only the first hit of a flash walks the tree; for later ones `hitting` is already
            // true.
            if (!std::exchange(hit.hitting, true)) Colour(world, fish, {1, 0.45f, 0.4f, 1});
        } else if (hit.hitting && now >= hit.endRealTime) {
            hit.hitting = false;
            Colour(world, fish, {1, 1, 1, 1});
        }
    }
}

}  // namespace Varnok
