#pragma once

#include "engine/Contacts/SpatialQuery.h"

namespace Varnok {

// Marks a collider for those who look for some of these bits.
struct ColliderTags {
    uint8_t Bits = 0;
};

// Of the hits that it is offered, keeps the nearest one on an entity with one of the tags. Jobs may use it.
class RayClosestTagHitCollector {
public:
    RayClosestTagHitCollector(const Engine::World& world, int32_t tags) : m_World(world), m_Tags(tags) {}

    bool AddHit(const Engine::ContactHit& hit) {
        const auto* tags = m_World.Find<ColliderTags>(hit.Entity);
        if (!tags || (tags->Bits & m_Tags) == 0 || hit.Fraction >= MaxFraction) return false;
        MaxFraction = hit.Fraction;
        m_ClosestHit = hit;
        NumHits = 1;
        return true;
    }
    const Engine::ContactHit& Hit() const { return m_ClosestHit; }

    float MaxFraction = 1;
    int32_t NumHits = 0;

private:
    const Engine::World& m_World;
    int32_t m_Tags;
    Engine::ContactHit m_ClosestHit;
};

}  // namespace Varnok
