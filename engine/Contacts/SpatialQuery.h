#pragma once

#include <functional>

#include "engine/Contacts/Collider.h"
#include "engine/Ecs/World.h"

namespace Engine {

class ContactWorld;

struct ContactHit {
    Engine::Entity Entity;
    Vector3 Position;  // on the body
    Vector3 Normal;
    float Fraction = 0;  // of the way from start to end
    int32_t BodyIndex = 0;
    uint32_t ColliderKey = 0;
};

// A question to the bodies of the last step: what does a shape meet on its way from start to end? When these are equal,
// what does it touch there? Make one, set what else matters, and hand it to Find.
struct SpatialQuery {
    // The direction counts with its length. A ray meets only what the filter admits.
    static SpatialQuery Ray(Vector3 origin, Vector3 direction, float distance, const ContactFilter& filter = {});
    static SpatialQuery Sphere(Vector3 start, Vector3 end, float radius);
    static SpatialQuery Box(Vector3 start, Vector3 end, Vector3 size);  // full edge lengths
    static SpatialQuery Cast(Vector3 start, Vector3 end, const Collider& collider);

    enum class Choice {
        One,      // of a ray the nearest hit, if it is accepted: a refused one hides the rest. Otherwise a random one
        Several,  // up to Count: a random choice when more than Count + 5 are there, otherwise the first, last one
                  // first
        Closest,  // the hit nearest to the middle of the way
        All
    };
    Choice Choose = Choice::One;
    int32_t Count = 0;
    Entity Self;                                     // left out
    std::function<bool(const ContactHit&)> Accepts;  // the caller's conditions; empty accepts everything

    Collider Shape;
    Vector3 Start, End;
    bool IsRay = false;
    bool MissesAtEnd = false;  // where the record of a miss lies: at the end or in the middle
    bool Valid = false;
};

// Empty when the query makes no sense: a size, distance or count of 0 or less, something that is no number. When
// nothing was met, one record with the null entity. Random choices draw from the shared generator. Main thread.
std::vector<ContactHit> Find(const World& world, const ContactWorld& contacts, const SpatialQuery& query);

}  // namespace Engine
