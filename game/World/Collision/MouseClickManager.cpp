/*
 * Turns a pointer or rocker position into a ray and reports which entity with a ClickTag it meets.
 * GetClickData checks that somebody points and has QueryData cast the ray; RecordClickData does
 * the same but keeps the pick in ms_LastData, from which LastClickData takes it out. The state is
 * static, so all callers share one rocker and one kept pick.
 */
#include "game/World/Collision/MouseClickManager.h"

#include "engine/App/Application.h"
#include "engine/Input/Input.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/Cameras/UIToucher.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/UnitTags.h"

namespace Varnok {

using Engine::Vector3;

bool MouseClickManager::ms_Rocker = false;
Vector3 MouseClickManager::ms_ScreenPos;
MouseClickManager::ClickData MouseClickManager::ms_LastData;

int32_t MouseClickManager::ClickData::GetHashCode() const {
    return static_cast<int32_t>(static_cast<uint32_t>(uniqueID) + static_cast<uint32_t>(entity.Index)
                                + static_cast<uint32_t>(PlaceHash(position)));
}

void MouseClickManager::QueryData(ClickData& data) {
    const auto ray = ms_Rocker ? CameraManager::ClickRay(ms_ScreenPos) : CameraManager::ClickRay();
    using Manager = EntityCommonManager;
    const Engine::ContactHit hit = Manager::RaycastSingleQueryAndExist<ClickTag>(ray, Manager::CLICK_DISTANCE);
    data = {-1, hit.Entity, hit.Position, hit.Normal};
    Manager::QueryUniqueID(data.entity, data.uniqueID);
}

bool MouseClickManager::GetClickData(ClickData& data) {
    Vector3 finger;
    // With the rocker on, the finger isn't asked. Its position is dropped in either case, since
    // QueryData finds its own ray.
    const bool clicks = ms_Rocker || GetClickScreenPosition(finger);
    if (clicks)
        QueryData(data);
    else
        data = {};
    return clicks;
}

bool MouseClickManager::GetClickScreenPosition(Vector3& screenPos) {
    const Engine::Input& player = Engine::Application::Player();
    const auto& button = player[Engine::PointerButton::Left];
    // The release counts too, so a pick is still made when the button comes up.
    const bool clicks = button.Held || button.Up || TouchManager::Touches();
    screenPos = clicks ? TouchManager::MousePosition() : Vector3();
    return clicks;
}

bool MouseClickManager::RecordClickData(Vector3& position) {
    const bool clicks = GetClickData(ms_LastData);
    position = ms_LastData.position;
    return clicks;
}

bool MouseClickManager::LastClickData(ClickData& data) {
    // Taking the pick empties the store, so a second call returns false until something is
    // recorded again.
    data = std::exchange(ms_LastData, {});
    return !(data == ClickData::Null);
}

}  // namespace Varnok
