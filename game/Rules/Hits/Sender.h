#pragma once

#include <limits>
#include <optional>
#include <vector>

#include "game/Rules/Hits/Nearest.h"
#include "game/Rules/Motion/Flights.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Records/SkillBaseData.h"

// Sends out the bodies of skills: balls, arrows, blades, swamps.
namespace VK_Battle {

using Engine::Entity;

// Who sends out the bodies of a skill, and what they do to those that they hit. Where a skill differs, it changes the
// members before it sends.
struct Sender {
    Sender(const SkillBaseData& skill, Entity owner);
    // A runtime of the unit.
    template <class Runtime>
    requires(requires(const Runtime& skill) { skill.BaseData(); }) Sender(const Runtime& skill, Entity owner)
        : Sender(skill.BaseData(), owner) {}
    explicit operator bool() const { return m_stands; }  // otherwise nothing can be sent from there

    Entity Owner;
    Engine::Vector3 At{};        // where it stands
    Engine::Vector3 PushFrom{};  // those who are hit fly away from here; At, to begin with
    AttributeDataComponent Attributes;
    SkillBaseData Data;
    Camp Against;
    int32_t Effect;  // the row of the body
    float Scale;     // how large the owner's bodies are

    // A body with the components that make it what it is. It hits nobody twice, unless its system forgets whom it has
    // hit. Null without a row.
    template <class... Parts>
    Entity Send(Engine::Vector3 place, const Parts&... parts) const {
        const Entity body = Make(place);
        (Varnok::EntityCommonManager::AddComponent(body, parts), ...);
        return body;
    }
    // One that only shows: it hurts nobody.
    template <class... Parts>
    Entity Show(int32_t effect, Engine::Vector3 place, const Parts&... parts) const {
        const Entity picture = MakePicture(effect, place);
        (Varnok::EntityCommonManager::AddComponent(picture, parts), ...);
        return picture;
    }

    // A picture of the effect pool that stays behind a body, and this long (ms) after its end.
    static void Trail(int32_t picture, Entity body, Engine::Vector3 place, Engine::Vector3 offset, int32_t stays);
    // Pictures look to the right.
    static void LookLeft(Entity body);
    // A sound that goes on until the body ends. None for an id below 1.
    static void Sing(int32_t sound, float delay, Entity body);

private:
    Entity Make(Engine::Vector3 place) const;
    Entity MakePicture(int32_t effect, Engine::Vector3 place) const;
    bool m_stands;
};

// --- Where to

// Along a line; upright: its picture doesn't turn there.
inline VK2DMoveComponent Straight(Engine::Vector3 way, float speed, bool upright = false) {
    return {.speed = speed,
            .moveType = upright ? MoveType::DirectionWithoutRotation : MoveType::Direction,
            .direction = way};
}
// What all shots have in common, Rules/Projectiles/Shots.h.
template <class Body>
Body Flight(Engine::Vector3 from, int32_t penetration, float distance) {
    Body body;
    body.penetration = penetration;
    body.distance = Engine::Truncate<int32_t>(distance);
    body.lastPos = from;
    return body;
}
// A way of length 1 in the plane; zero when there is none.
Engine::Vector3 Along(Engine::Vector3 way);
// The way itself, then to both sides of it, `angle` degrees apart: 1 + 2 * sides of them.
std::vector<Engine::Vector3> Fan(Engine::Vector3 way, int32_t sides, float angle);

// Places on a circle, from +x against the clock: the last one is at +x.
struct RingPlace {
    Engine::Vector3 Place{};
    float Angle = 0;  // degrees
};
std::vector<RingPlace> Ring(Engine::Vector3 centre, float radius, int32_t amount);

struct Aim {
    static std::optional<Engine::Vector3> At(Entity unit);  // where it is; none when it is gone
    // Who is meant; monsters without a target mean the player's hero. Null for others.
    static Entity OrHero(Entity target, Entity attacker);
    static const Engine::Query& FriendsOf(Entity unit);
    static const Engine::Query& EnemiesOf(Entity unit);
    // Of these units; none when nobody is that near.
    static std::optional<Spot> Nearest(const Engine::Query& units, Engine::Vector3 from,
                                       float reach = std::numeric_limits<float>::infinity()) {
        return VK_Battle::Nearest(Varnok::EntityWorldManager::World(), units, from, reach);
    }
};

}  // namespace VK_Battle
