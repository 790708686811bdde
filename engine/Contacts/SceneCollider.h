#pragma once

#include "engine/Contacts/Collider.h"
#include "engine/Scene/SceneObject.h"

namespace Engine {

// Lets rays and spheres find a scene object. The shape follows the object's place, turn and scale.
class SceneCollider : public Component {
public:
    Vector3 Size{1, 1, 1};  // of a round one, x is the diameter and z the height
    Vector3 Centre;
    bool Round = false;
    ENGINE_RECORD(SceneCollider, Size, Centre, Round)

    void OnEnable() override;
    void OnDisable() override;
};

struct SceneHit {
    Ref<SceneObject> Object;
    Vector3 Position;
    float Fraction;  // of the way
};

// What a sphere meets on its way, nearest first; without a radius it is a ray, without a motion it stands still.
// `layers` has a bit for each SceneObject::Layer.
std::vector<SceneHit> FindInScene(Vector3 start, Vector3 motion, float radius, int32_t layers);

}  // namespace Engine
