#include "engine/Contacts/Body.h"

// Every question about two shapes is one about a point and a single shape: grow one by the outline of the other, and
// ask where the other's centre is. Two boxes grown by each other are bounded by the sides of both, a box and a disc by
// a box with round corners. All shapes are symmetric, so it doesn't matter which of the two grows.
namespace Engine {

namespace {

Vector2 Planar(Vector3 v) {
    return {v.x, v.y};
}

Vector2 Left(Vector2 v) {
    return {-v.y, v.x};
}

// Half the width of a box along a direction.
float Support(const Body& box, Vector2 direction) {
    return std::abs(dot(box.Axis, direction)) * box.HalfSize.x
           + std::abs(dot(Left(box.Axis), direction)) * box.HalfSize.y;
}

// Without a branch, which would be guessed wrongly half of the time.
float Positive(float number) {
    return (number + std::abs(number)) / 2;
}

// The part of a motion, from 0 to 1, during which a point is inside of something.
struct Stay {
    float Enter = -std::numeric_limits<float>::infinity();
    float Leave = std::numeric_limits<float>::infinity();
    Vector3 Normal;  // of the surface passed on entering

    bool Empty() const { return !(Enter <= Leave); }

    void And(const Stay& other) {
        if (other.Enter > Enter) {
            Enter = other.Enter;
            Normal = other.Normal;
        }
        Leave = std::min(Leave, other.Leave);
    }
    // Only for parts of one convex shape, whose stays make up one stay.
    void Or(const Stay& other) {
        if (other.Empty()) return;
        if (Empty()) {
            *this = other;
            return;
        }
        if (other.Enter < Enter) {
            Enter = other.Enter;
            Normal = other.Normal;
        }
        Leave = std::max(Leave, other.Leave);
    }
};

constexpr Stay Never{1, 0, {}};

// Between two parallel sides.
Stay BetweenSides(Vector3 from, Vector3 motion, Vector3 normal, float half) {
    const float position = dot(from, normal), speed = dot(motion, normal);
    if (speed == 0) return std::abs(position) <= half ? Stay{} : Never;
    const float first = (-half - position) / speed, second = (half - position) / speed;
    return {std::min(first, second), std::max(first, second), speed > 0 ? -normal : normal};
}

Stay InDisc(Vector2 from, Vector2 motion, float radius) {
    const float a = dot(motion, motion), b = dot(from, motion), c = dot(from, from) - radius * radius;
    if (a == 0) return c <= 0 ? Stay{} : Never;
    // The root from the distance of the line, which stays exact for long motions.
    const Vector2 nearest = from - motion * (b / a);
    const float root = radius * radius - dot(nearest, nearest);
    if (!(root >= 0)) return Never;
    const float half = std::sqrt(root / a), middle = -b / a;
    const Vector2 surface = from + motion * (middle - half);
    const Vector2 normal = radius > 0 ? surface / radius : -motion / std::sqrt(a);
    return {middle - half, middle + half, Vector3(normal, 0)};
}

Stay InBoxAndDisc(Vector2 from, Vector2 motion, const Body& box, float radius) {
    const Vector2 x = box.Axis, y = Left(x);
    const Vector3 from3(from, 0), motion3(motion, 0), x3(x, 0), y3(y, 0);
    Stay wide = BetweenSides(from3, motion3, x3, box.HalfSize.x + radius);
    wide.And(BetweenSides(from3, motion3, y3, box.HalfSize.y));
    Stay high = BetweenSides(from3, motion3, x3, box.HalfSize.x);
    high.And(BetweenSides(from3, motion3, y3, box.HalfSize.y + radius));
    Stay all = Never;
    all.Or(wide);
    all.Or(high);
    for (const float i : {-1.f, 1.f})
        for (const float j : {-1.f, 1.f})
            all.Or(InDisc(from - x * (i * box.HalfSize.x) - y * (j * box.HalfSize.y), motion, radius));
    return all;
}

Vector3 NearestPoint(const Body& body, Vector3 to) {
    const Vector2 way = Planar(to - body.Centre);
    Vector2 planar;
    if (body.Round) {
        const float distance = length(way);
        planar = distance > body.Radius ? way * (body.Radius / distance) : way;
    } else {
        const Vector2 x = body.Axis, y = Left(x);
        planar = x * std::clamp(dot(way, x), -body.HalfSize.x, body.HalfSize.x)
                 + y * std::clamp(dot(way, y), -body.HalfSize.y, body.HalfSize.y);
    }
    const float z = std::clamp(to.z - body.Centre.z, -body.HalfSize.z, body.HalfSize.z);
    return body.Centre + Vector3(planar, z);
}

}  // namespace

Body::Body(const Collider& collider, Vector3 position, const Quaternion& rotation, float scale)
    : Centre(position + rotation * (collider.Centre * scale)) {
    Shape(collider, Vector3(std::abs(scale)), Planar(rotation * Vector3(1, 0, 0)));
}

Body::Body(const Collider& collider, const Matrix4& placement) : Centre(placement * Vector4(collider.Centre, 1)) {
    const Vector3 x(placement[0]), y(placement[1]), z(placement[2]);
    Shape(collider, {length(x), length(y), length(z)}, Planar(x));
}

void Body::Shape(const Collider& collider, Vector3 scale, Vector2 side) {
    Filter = collider.Filter;
    HalfSize = collider.HalfSize * scale;
    Round = collider.Round;
    if (Round) {
        Radius = HalfSize.x;
        HalfSize.x = HalfSize.y = 0;
        return;
    }
    const float size = length(side);
    if (size > 1e-6f) Axis = side / size;
}

Vector2 Body::Reach() const {
    return {Support(*this, {1, 0}) + Radius, Support(*this, {0, 1}) + Radius};
}

bool Body::IsValid() const {
    const Vector3 reach = glm::abs(Centre) + HalfSize;
    return reach.x + reach.y + reach.z + Radius < 1e9f;  // false for what is no number, too
}

bool Overlap(const Body& a, const Body& b) {
    const Vector3 way = a.Centre - b.Centre;
    const Vector2 planar = Planar(way);
    const bool level = std::abs(way.z) <= a.HalfSize.z + b.HalfSize.z;
    if (!a.Round && !b.Round) {
        const auto between = [&](Vector2 side, float half, const Body& other) {
            return std::abs(dot(planar, side)) <= half + Support(other, side);
        };
        return level && between(a.Axis, a.HalfSize.x, b) && between(Left(a.Axis), a.HalfSize.y, b)
               && between(b.Axis, b.HalfSize.x, a) && between(Left(b.Axis), b.HalfSize.y, a);
    }
    const Body& box = a.Round ? b : a;  // which may be a disc: a box without size, but a radius
    const float radius = a.Radius + b.Radius;
    const float x = Positive(std::abs(dot(planar, box.Axis)) - box.HalfSize.x);
    const float y = Positive(std::abs(dot(planar, Left(box.Axis))) - box.HalfSize.y);
    return level & (x * x + y * y <= radius * radius);
}

std::optional<Impact> Sweep(const Body& moving, Vector3 motion, const Body& body) {
    const Vector3 from = moving.Centre - body.Centre;
    Stay stay = BetweenSides(from, motion, {0, 0, 1}, moving.HalfSize.z + body.HalfSize.z);
    const Vector2 planarFrom = Planar(from), planarMotion = Planar(motion);
    if (moving.Round && body.Round) {
        stay.And(InDisc(planarFrom, planarMotion, moving.Radius + body.Radius));
    } else if (moving.Round || body.Round) {
        const Body& box = moving.Round ? body : moving;
        stay.And(InBoxAndDisc(planarFrom, planarMotion, box, moving.Radius + body.Radius));
    } else {
        for (const Vector2& side : {moving.Axis, Left(moving.Axis), body.Axis, Left(body.Axis)})
            stay.And(BetweenSides(from, motion, Vector3(side, 0), Support(moving, side) + Support(body, side)));
    }
    if (stay.Empty() || !(stay.Enter <= 1) || !(stay.Leave >= 0)) return {};

    Impact touch;
    touch.Fraction = std::max(stay.Enter, 0.f);
    touch.Position = NearestPoint(body, moving.Centre + motion * touch.Fraction);
    touch.Normal = stay.Normal;
    if (stay.Enter < 0) {
        const float distance = length(planarFrom);
        touch.Normal = distance > 0 ? Vector3(planarFrom / distance, 0) : Vector3();
    }
    return touch;
}

}  // namespace Engine
