/*
 * Moves a camera after a target in two ways. CameraFollow asks a scene object for its position in
 * each Update, while CameraEntityFollow is handed one by CameraFollowSystem. Both take the target
 * minus an offset as their goal and go there through Approach, except that an entity follower that
 * is not smooth jumps at once in SyncPosition.
 */
#include "game/World/Cameras/CameraFollow.h"

#include "engine/App/WorldView.h"
#include "engine/Core/Time.h"
#include "engine/Ecs/Transforms.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {

ENGINE_REGISTER(CameraFollow, Engine::Component);
ENGINE_REGISTER(CameraEntityFollow, Engine::Component);

namespace {

void Approach(Engine::SceneObject& camera, Engine::Vector3 goal, bool smooth, float speed) {
    const Engine::Vector3 here = camera.Position();
    // Each frame covers a share of what is left: a tenth with 0.02 seconds and speed 5. The cap of
    // 1 keeps a long frame from overshooting the goal.
    if (here != goal)
        camera.SetPosition(smooth ? Engine::Lerp(here, goal, std::min(Engine::Time::Delta() * speed, 1.0f)) : goal);
}

class CameraFollowSystem : public Engine::System {
    const Engine::Query m_followed =
        Engine::All<Engine::LocalTransform, CameraFollowComponent, CameraFollowTag>().None<RemoveTag>();
    void Create(Engine::World&) override { Require(m_followed); }
    void Update(Engine::World& world) override {
        // With several such entities the last one visited decides, as each call overwrites the
        // goal.
        world.Each(m_followed, [](const Engine::LocalTransform& place, const CameraFollowComponent& follow) {
            CameraEntityFollow::Synchronize(place.Position + follow.offset);
        });
    }
};
VARNOK_SYSTEM(CameraFollowSystem);

}  // namespace

void CameraFollow::Awake() {
    ms_Instance = this;
    m_TargetPos = Object().Position();
    if (m_Target) Follow(m_Target, true);
    EventDispatcher::AddEventListener(Events::CameraEvent::ChangeFollow, {this, &CameraFollow::Follow});
}

void CameraFollow::OnDestroy() {
    EventDispatcher::RemoveEventListener(Events::CameraEvent::ChangeFollow, {this, &CameraFollow::Follow});
}

void CameraFollow::Follow(Engine::Ref<Engine::SceneObject> target, bool resetOffset) {
    m_Target = std::move(target);
    if (!m_Target) return;
    m_LastPos = m_Target->Position();
    // The camera then stays where it is: a target at 10 and a camera at 4 give the offset 6 and
    // the goal 10 - 6 = 4.
    if (resetOffset) m_Offset = m_LastPos - Object().Position();
    m_TargetPos = m_LastPos - m_Offset;
}

void CameraFollow::Update() {
    if (!m_Target) return;
    if (m_LastPos != m_Target->Position()) {
        m_LastPos = m_Target->Position();
        m_TargetPos = m_LastPos - m_Offset;
    }
    // Also runs while the target rests, so that a smooth approach can finish.
    Approach(Object(), m_TargetPos, m_Smooth, m_SmoothSpeed);
}

void CameraEntityFollow::Synchronize(Engine::Vector3 position) {
    if (const auto follower = Instance()) follower->SyncPosition(position);
}

void CameraEntityFollow::SyncPosition(Engine::Vector3 position) {
    mbNeedFollow = true;
    m_FollowPos = position - Offset;
    if (!m_Smooth) Object().SetPosition(m_FollowPos);
}

void CameraEntityFollow::Update() {
    if (mbNeedFollow && m_Smooth) Approach(Object(), m_FollowPos, true, m_SmoothSpeed);
}

void CameraEntityFollow::LateUpdate() {
    const auto view = Object().GetComponent<Engine::CameraView>();
    if (GroundHeight <= 0 || !view) return;
    // The ground is centred on y = 0, and Size counts as half the visible height. With
    // GroundHeight 30 and Size 10, y stays between -5 and 5. A ground lower than the view holds
    // the camera at 0.
    const float room = std::max(GroundHeight / 2 - view->Size, 0.0f);
    Engine::Vector3 place = Object().Position();
    place.y = std::clamp(place.y, -room, room);
    Object().SetPosition(place);
}

}  // namespace Varnok
