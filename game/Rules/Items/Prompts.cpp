/*
 * Draws the player's attention to what is on the field: a bubble for people near the hero, an
 * arrow for marked things out of view. Both systems keep a flag in the component so that an update
 * doesn't ask again for what is already shown. They collect their requests while walking through
 * the entities and pass them on after the loop, so that no screen code runs inside it.
 */
#include "engine/Ecs/Transforms.h"
#include "game/Rules/Items/ItemParts.h"
#include "game/Rules/Items/ItemPickUp.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"

namespace VK_Battle {
namespace {

using Engine::Entity, Engine::LocalTransform, Engine::Vector2, Engine::Vector3, Engine::World;

// Who stands there speaks to the hero when he comes near, once each time.
class InGameNpcUnlockSystem final : public Engine::System {
    const Engine::Query m_people =
        Engine::All<LocalTransform, InGameNpcComponent>().None<Varnok::RemoveTag, Varnok::GhostTag>();

    void Create(World&) override { Require(m_people); }
    void Update(World& world) override {
        const auto hero = HeroPlace();
        if (!hero) return;
        std::vector<VK_Base::BattleParts::Bubble> bubbles;
        world.Each(m_people, [&](Entity npc, const LocalTransform& place, InGameNpcComponent& own) {
            const bool isNear = glm::distance(Vector2(place.Position), Vector2(*hero)) <= own.activeRadius;
            // The flag takes on the present state each time, and a bubble comes only on the change
            // from away to near. Staying brings no second one; leaving clears the flag, so the
            // next visit brings a bubble again.
            if (!std::exchange(own.isSummonUI, isNear) && isNear)
                bubbles.push_back({.owner = npc, .offset = own.npcInfoOffset, .info = own.npcInfo});
        });
        for (const auto& bubble : bubbles) VK_Base::BattleParts::ShowBubble(bubble);
    }
};
VARNOK_SYSTEM(InGameNpcUnlockSystem);

// What matters and is out of view has an arrow at the border, which leaves by itself.
class PromptArrowSystem final : public Engine::System {
    const Engine::Query m_marked =
        Engine::All<LocalTransform, PromptArrowComponent>().None<Varnok::RemoveTag, Varnok::GhostTag>();

    void Create(World&) override { Require(m_marked); }
    void Update(World& world) override {
        const auto view = Varnok::CameraManager::MainCamera();
        if (!view) return;
        const Engine::Camera camera = view->Current();
        std::vector<PromptArrowComponent> arrows;
        world.Each(m_marked, [&](const LocalTransform& place, PromptArrowComponent& own) {
            const Vector3 at = camera.WorldToViewport(place.Position);
            // In view means strictly between 0 and 1 on both axes: a thing at x = 0.5, y = 1.2 is
            // above the picture and gets an arrow.
            const bool isSeen = at.x > 0 && at.x < 1 && at.y > 0 && at.y < 1;
            // For a thing in view the exchange isn't reached, so the flag stays as it is; clearing
            // it is left to the arrow. Out of view, a flag already set means that the arrow
            // exists.
            if (isSeen || std::exchange(own.isSummoned, true)) return;
            // The copy is made after the flag was set, so the arrow receives the component with
            // isSummoned true.
            arrows.push_back(own);
        });
        for (const PromptArrowComponent& arrow : arrows) ItemParts::ShowArrow(arrow);
    }
};
VARNOK_SYSTEM(PromptArrowSystem);

}  // namespace
}  // namespace VK_Battle
