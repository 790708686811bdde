/*
 * Keeps the ground under the camera and adds the map's obstacles wherever a tile comes to stand.
 * Update measures the way to the main camera, and each jump ends in OnCheckAddObstacle. The
 * obstacle lists and the set of places are shared by the tiles, so NewMap has to run before they
 * are first asked.
 */
#include "game/Rules/Managers/MapTiles.h"

#include "engine/Core/Numbers.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/Entities/EntityCommonManager.h"

namespace Varnok {

using Engine::Vector2, Engine::Vector3, Engine::Vector4;

ENGINE_REGISTER(MapLoopScript, Engine::Component);
ENGINE_REGISTER(MapHorizontalLoopScript, MapLoopScript);

void MapLoopScript::NewMap(std::vector<Vector4> obstacles, std::vector<Vector4> friendObstacles) {
    mObstacles = std::move(obstacles);
    mFriendObstacles = std::move(friendObstacles);
    ms_Places.clear();
}

void MapLoopScript::Update() {
    const auto camera = CameraManager::MainCamera();
    Engine::Rectangle* place = Place();
    if (!camera || !place) return;
    const Vector3 away = camera->Object().Position() - Object().Position();
    // With a limit of 20 and a step of 40, a distance of -21 gives -40, and 19 gives 0. It's one
    // step per update at most, so a distant camera is caught up with over several.
    const auto jump = [](float distance, float limit, float step) {
        return limit <= 0 || std::abs(distance) < limit ? 0 : std::copysign(step, distance);
    };
    const Vector2 move(jump(away.x, width, moveWidth), jump(away.y, hight, moveHight));
    if (move == Vector2()) return;
    place->SetAnchoredPosition(place->AnchoredPosition() + move);
    OnCheckAddObstacle();
}

void MapLoopScript::OnCheckAddObstacle() {
    const Engine::Rectangle* place = Place();
    if (!place) return;
    const Vector2 at = place->AnchoredPosition();
    if (mBgImage)
        if (Engine::Rectangle* image = Engine::Rectangle::Of(*mBgImage)) image->SetAnchoredPosition(at + 0.5f);
    // A place is known by its whole-number position. Coming back to it adds nothing, or the
    // world's list would grow with each pass.
    if (!ms_Places.insert({Engine::Truncate(at.x), Engine::Truncate(at.y)}).second) return;
    auto& world = EntityWorldManager::m_MainRectObstacles;
    const auto add = [&](const std::vector<Vector4>& rectangles, Vector2 markers) {
        for (const Vector4& one : rectangles)
            world.push_back({at + Vector2(one.x, one.y), at + Vector2(one.z, one.w), markers});
    };
    add(mFriendObstacles, {RectObstacle::Open, 0});
    add(mObstacles, {0, 0});
}

// Starts from the original transform each time, so offsets don't add up over many jumps. Elements
// move first because the base may stop early at a known place.
void MapHorizontalLoopScript::OnCheckAddObstacle() {
    if (const Engine::Rectangle* place = Place())
        for (const StaticData& element : mStaticList) {
            Engine::LocalTransform moved = element.originalLocal;
            moved.Position += Vector3(place->AnchoredPosition(), 0);
            EntityCommonManager::SetComponentImmediate(element.staticEntity, moved);
        }
    MapLoopScript::OnCheckAddObstacle();
}

}  // namespace Varnok
