/*
 * Moves an object by its clips: each update advances the player and then applies the pose of the
 * clip that plays by then. KeptPose notes placements when it is made and writes them back when it
 * is destroyed.
 */
#include "engine/Animation/Animator.h"

#include "engine/Core/Class.h"
#include "engine/Core/Time.h"
#include "engine/Scene/SceneObject.h"

namespace Engine {
namespace {

ENGINE_REGISTER(Animator, Component);

Placement PlacementOf(const SceneObject& object) {
    return {object.LocalPosition(), object.LocalRotation(), object.LocalScale()};
}
void Put(SceneObject& object, const Placement& placement) {
    object.SetLocalPosition(placement.Position);
    object.SetLocalRotation(placement.Rotation);
    object.SetLocalScale(placement.Scale);
}

}  // namespace

void Animator::Update() {
    Player.Advance(RealTime ? Time::UnscaledDelta() : Time::Delta());
    const auto& pose = Player.Clip().Pose;
    if (!pose) return;
    // The pose may set the object itself too, so its own placement is noted first.
    const Placement own = PlacementOf(Object());
    pose(Object(), Player.Place());
    if (!MovesObject) Put(Object(), own);
}

KeptPose::KeptPose(const SceneObject& object) {
    object.Walk([this](const SceneObject& part) {
        m_placements.emplace_back(const_cast<SceneObject*>(&part), PlacementOf(part));
        return false;
    });
}
// Parts whose reference has become empty are passed over.
KeptPose::~KeptPose() {
    for (const auto& [object, placement] : m_placements)
        if (object) Put(*object, placement);
}

}  // namespace Engine
