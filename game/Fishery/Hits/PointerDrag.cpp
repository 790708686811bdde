/*
 * Moves an object with the pointer and finds what a ray from the click hits. InitScreenParameter
 * has to run first: it sets the strike period and stores the depth and offset that CheckInputDrag
 * uses in each later call. Without a main camera the object stays where it is.
 */
#include "game/Fishery/Hits/PointerDrag.h"

#include "engine/Core/Time.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/Cameras/UIToucher.h"
#include "game/World/Entities/EntityCommonManager.h"

namespace Varnok {

using Engine::SceneObject, Engine::Vector3;

namespace {

Vector3 UnderPointer(const Engine::CameraView& camera, float depth) {
    return camera.Current().ScreenToWorld({Engine::Vector2(TouchManager::MousePosition()), depth});
}

}  // namespace

void PointerDrag::InitScreenParameter(const SceneObject& object) {
    m_AttackRegulator.SetPeriodPerSecond(m_AttackPeriod);
    m_ScreenOffset = {};
    const auto camera = CameraManager::MainCamera();
    if (!camera) return;
    m_ScreenDepth = camera->Current().WorldToScreen(object.Position()).z;
    // Needs the depth from the line above. With the object at x = 5 and the pointer at x = 4, the
    // offset is 1, and each drag adds it again.
    if (m_EnableOffset) m_ScreenOffset = object.Position() - UnderPointer(*camera, m_ScreenDepth);
}

Vector3 PointerDrag::CheckInputDrag(SceneObject& object) {
    const auto camera = CameraManager::MainCamera();
    if (!camera) return {};
    return MoveTo(object, UnderPointer(*camera, m_ScreenDepth) + m_ScreenOffset);
}

Vector3 PointerDrag::MoveTo(SceneObject& object, Vector3 to) const {
    const Vector3 from = object.Position();
    object.SetPosition(to);
    // Without movement there is no direction to look in, so the old rotation stays.
    if (m_EnableTurn && from != to)
        object.SetRotation(Engine::Slerp(object.Rotation(), Engine::LookRotation(to - from, {0, 0, -1}),
                                         m_TurnSpeed * Engine::Time::Delta()));
    return to - from;
}

std::optional<CollisionStorerBase::HitParameter> PointerDrag::Strike(const Engine::Query& targets) {
    // Asked before the ray is cast, so that frames between strikes cost no query.
    if (!IsStrikeDue()) return {};
    const Engine::ContactHit hit = EntityCommonManager::RaycastSingleQueryByDesc(
        CameraManager::ClickRay(), EntityCommonManager::CLICK_DISTANCE, targets);
    if (hit.Entity.IsNull()) return {};
    return CollisionStorerBase::HitParameter{hit.Entity, hit.Position, hit.Position, hit.Normal};
}

}  // namespace Varnok
