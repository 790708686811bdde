/*
 * Computes places in the world by way of the screen: a position is turned into pixels and a depth,
 * moved there, and turned back at the same depth. The locator that woke last provides the camera
 * for these conversions. Its Awake also stores the centre and the reaches in static fields, so it
 * has to run before the methods that start from the centre. LocatePosition and RandomOffscreen
 * first ask IsOutside whether there is anything to move.
 */
#include "game/World/Cameras/CameraCenterLocator.h"

#include "engine/App/Application.h"
#include "engine/Core/Random.h"

namespace Varnok {

ENGINE_REGISTER(CameraCenterLocator, Engine::Component);

namespace {

using Engine::Vector2;
using Engine::Vector3;
using Engine::Vector4;

Vector2 Screen() {
    return Vector2(Engine::Application::ScreenSize());
}

bool IsSideways(OffscreenDirection direction) {
    return direction == OffscreenDirection::Left || direction == OffscreenDirection::Right;
}

// Beyond an edge, straight across from a point of the screen.
Vector2 Beyond(OffscreenDirection direction, Vector2 point, float offset) {
    // Pixels count from the lower left corner, so Down and Left lie below 0. On a screen 1920
    // wide, Right with an offset of 50 gives x = 1970 and keeps y.
    switch (direction) {
        case OffscreenDirection::Down: return {point.x, -offset};
        case OffscreenDirection::Left: return {-offset, point.y};
        case OffscreenDirection::Right: return {Screen().x + offset, point.y};
        default: return {point.x, Screen().y + offset};
    }
}

// Half a screen away when it is too near.
float KeepAway(float place, float from, float distance, float size) {
    // A distance of 0 or less turns the check off. With size 1920, from 1000 and distance 200, a
    // place of 900 is too near and becomes 1860. The shift leaves a gap of at least size / 2 -
    // distance, so the distance is ensured only up to a quarter of the size.
    if (distance <= 0 || std::abs(from - place) > distance) return place;
    return place > size / 2 ? place - size / 2 : place + size / 2;
}

}  // namespace

void CameraCenterLocator::Awake() {
    if (!m_Camera) m_Camera = Engine::CameraView::Main();
    ms_Instance = this;
    // 1920 x 1080 pixels and an m_Outside of 10 give a half width of 970, a half height of 550 and
    // a distance of 970.
    const Vector2 half = Screen() / 2.0f;
    ms_Center = half;
    ms_HalfWidth = half.x + m_Outside;
    ms_HalfHeight = half.y + m_Outside;
    ms_Distance = m_Outside + std::max(half.x, half.y);
}

Engine::Ref<Engine::CameraView> CameraCenterLocator::Camera() {
    const auto locator = Find();
    return locator ? locator->m_Camera : Engine::Ref<Engine::CameraView>();
}

bool CameraCenterLocator::IsOutside(Vector3 position) {
    const auto camera = Camera();
    // Having no camera counts as outside, so whoever gets past this check may use Camera() without
    // testing it. World z is compared, which fits a camera looking towards larger z.
    if (!camera || position.z < camera->Object().Position().z) return true;
    const Vector3 point = camera->Current().WorldToViewport(position);
    return point.x < 0 || point.x > 1 || point.y < 0 || point.y > 1;
}

Vector3 CameraCenterLocator::LocatorForward() {
    const auto locator = Find();
    // A locator without a camera answers with its own object; the main camera is asked only when
    // there is no locator.
    if (const auto camera = locator ? Camera() : Engine::CameraView::Main()) return camera->Object().Forward();
    return locator ? locator->Object().Forward() : Vector3(0, 0, 1);
}

Vector3 CameraCenterLocator::LocatorPosition(float zOffset) {
    const auto locator = Find();
    const auto camera = locator ? Camera() : Engine::CameraView::Main();
    const Vector3 place = camera ? camera->Object().Position() : locator ? locator->Object().Position() : Vector3();
    return place + Vector3(0, 0, zOffset);
}

std::vector<Vector3> CameraCenterLocator::LocateRandomPositions(int32_t count, float radius) {
    std::vector<Vector3> places;
    // A count of 0 or less gives an empty list, and a radius of 0 or less counts as 1.
    for (; count > 0; --count)
        places.push_back(LocatorPosition()
                         + Engine::SharedSphereRandom().InsideUnitSphere() * (radius > 0 ? radius : 1.0f));
    return places;
}

Vector3 CameraCenterLocator::LocateCenter(float z) {
    return ConvertWorld(Vector3(ms_Center, 0), z);
}
float CameraCenterLocator::ConvertZ(Vector3 worldPos) {
    const auto camera = Camera();
    return camera ? camera->Current().WorldToScreen(worldPos).z : worldPos.z;
}
Vector3 CameraCenterLocator::ConvertWorld(Vector3 screenPos, float z) {
    const Vector3 point(screenPos.x, screenPos.y, z);
    const auto camera = Camera();
    return camera ? camera->Current().ScreenToWorld(point) : point;
}

Vector4 CameraCenterLocator::LocateBoundary(Vector3 position, float wPercent, float hPercent) {
    if (!Camera()) return {0, 0, 0, 0};
    const float z = ConvertZ(position);
    // The cap of 0.45 leaves at least a tenth of the screen between the margins, so the two
    // corners cannot change places. 0.1 of 1920 cuts off 192 pixels at each side.
    const Vector2 margin = Vector2(std::clamp(wPercent, 0.0f, 0.45f), std::clamp(hPercent, 0.0f, 0.45f)) * Screen();
    const Vector3 low = ConvertWorld(Vector3(margin, 0), z), high = ConvertWorld(Vector3(Screen() - margin, 0), z);
    return {low.x, high.x, low.y, high.y};
}
Vector4 CameraCenterLocator::LocateBoundary(float z, float wPercent, float hPercent) {
    // Here z is a world coordinate that ConvertZ makes a depth, while LocateCenter takes the depth
    // itself.
    return LocateBoundary(Vector3(ms_Center, z), wPercent, hPercent);
}

Vector3 CameraCenterLocator::LocateSymmetry(Vector3 position, SymmetryMode mode) {
    const auto camera = Camera();
    if (!camera) return position;
    Vector3 point = camera->Current().WorldToScreen(position);
    // Of 1920 pixels, 1500 becomes 540 and 300 becomes 1260. A place exactly in the middle moves
    // by 5 pixels.
    const auto move = [](float& place, float half) { place += place > half ? -half : place < half ? half : 5; };
    if (mode == SymmetryMode::Horizontal) move(point.x, Screen().x / 2);
    if (mode == SymmetryMode::Vertical) move(point.y, Screen().y / 2);
    return ConvertWorld(point, point.z);
}

Vector3 CameraCenterLocator::LocatePosition(Vector3 position, OutsideLocateMode mode) {
    const auto locator = Find();
    return locator ? LocatePosition(position, locator->m_Outside, mode) : position;
}

Vector3 CameraCenterLocator::LocatePosition(Vector3 position, float outside, OutsideLocateMode mode) {
    using Mode = OutsideLocateMode;
    if (IsOutside(position)) return position;
    const Vector3 seen = Camera()->Current().WorldToScreen(position);
    Vector2 point(seen), anchor = ms_Center;
    float reach = ms_Distance;
    if (mode == Mode::Vertical || mode == Mode::Up || mode == Mode::Down) {
        // Sharing x with the point makes the direction vertical: for (300, 800) and the centre
        // (960, 540) the anchor is (300, 540) and the direction (0, 1). Up and Down then only set
        // its sign.
        anchor.x = point.x;
        reach = ms_HalfHeight;
    } else if (mode == Mode::Horizontal || mode == Mode::Left || mode == Mode::Right) {
        anchor.y = point.y;
        reach = ms_HalfWidth;
    }
    const auto anyPoint = [] { return Vector2(Engine::SharedSphereRandom().InsideUnitSphere()); };
    if (mode == Mode::Random) point = anyPoint();
    Vector2 direction = point - anchor;
    // A point on the anchor has no direction to normalize. The length is squared here, so the
    // limit is 0.00001 pixels.
    if (glm::dot(direction, direction) < 1e-10f) direction = anyPoint() - anchor;
    direction = Engine::Normalize(direction);
    if (mode == Mode::Up) direction.y = std::abs(direction.y);
    if (mode == Mode::Down) direction.y = -std::abs(direction.y);
    if (mode == Mode::Left) direction.x = -std::abs(direction.x);
    if (mode == Mode::Right) direction.x = std::abs(direction.x);
    return ConvertWorld(Vector3(anchor + direction * (reach + outside), 0), seen.z);
}

Vector3 CameraCenterLocator::RandomOffscreen(Vector3 position, float offset, OffscreenDirection direction,
                                             float distance) {
    if (IsOutside(position)) return position;
    const Vector3 seen = Camera()->Current().WorldToScreen(position);
    const Engine::Vector2Int size = Engine::Application::ScreenSize();
    Vector2 target = seen;
    // Only the coordinate along the edge is drawn, as Beyond replaces the other one.
    if (IsSideways(direction))
        target.y = KeepAway(static_cast<float>(Engine::SharedRandom().Int(size.y)), seen.y, distance, Screen().y);
    else
        target.x = KeepAway(static_cast<float>(Engine::SharedRandom().Int(size.x)), seen.x, distance, Screen().x);
    return ConvertWorld(Vector3(Beyond(direction, target, offset), 0), seen.z);
}

float CameraCenterLocator::LocateOffscreen(Vector3 position, float offset, OffscreenDirection direction) {
    // IsOutside is not asked here, so a position that is already outside is put at the offset too.
    if (const auto camera = Camera()) {
        const Vector3 seen = camera->Current().WorldToScreen(position);
        position = ConvertWorld(Vector3(Beyond(direction, Vector2(seen), offset), 0), seen.z);
    }
    return IsSideways(direction) ? position.x : position.y;
}

}  // namespace Varnok
