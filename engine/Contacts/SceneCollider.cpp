/*
 * Keeps a list of the enabled colliders and sweeps a sphere past each one, without any tree or
 * contact step. The list holds plain pointers, so a collider must be disabled before it is
 * destroyed.
 */
#include "engine/Contacts/SceneCollider.h"

#include "engine/Contacts/Body.h"

namespace Engine {

ENGINE_REGISTER(SceneCollider, Component);

namespace {
std::vector<SceneCollider*> s_colliders;
}

void SceneCollider::OnEnable() {
    s_colliders.push_back(this);
}
void SceneCollider::OnDisable() {
    std::erase(s_colliders, this);
}

std::vector<SceneHit> FindInScene(Vector3 start, Vector3 motion, float radius, int32_t layers) {
    const Body moving(Collider::Sphere(radius), start);
    std::vector<SceneHit> hits;
    for (const SceneCollider* collider : s_colliders) {
        SceneObject& object = collider->Object();
        // Layer 3 is found when `layers` contains 8, the bit 1 << 3.
        if ((layers >> (object.Layer & 31) & 1) == 0) continue;
        const Collider shape{collider->Size * 0.5f, collider->Centre, collider->Round, {}};
        if (const auto touch = Sweep(moving, motion, Body(shape, object.LocalToWorld())))
            hits.push_back({&object, touch->Position, touch->Fraction});
    }
    // Hits at the same fraction stay in the order in which their colliders were enabled.
    std::stable_sort(hits.begin(), hits.end(),
                     [](const SceneHit& a, const SceneHit& b) { return a.Fraction < b.Fraction; });
    return hits;
}

}  // namespace Engine
