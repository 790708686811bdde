/*
 * Paints with signed distances: the functions in Shapes return closures that measure a point, and
 * combine shapes by wrapping them in another closure. Fill, Glow and Each go through Cover, which
 * visits the pixels of the frame, and Blend, which paints one of them. Thin keeps to the frame
 * too, while Lay and Put ignore it and the origin. Shapes are measured in units, not pixels. Their
 * distances may come out too small but not too large, or Cover would leave out blocks that show
 * something.
 */
#include "engine/Render/Sketch.h"

namespace Engine {

Shape Shapes::Circle(Vector2 centre, float radius) {
    return [=](Vector2 p) { return glm::length(p - centre) - radius; };
}

Shape Shapes::Box(Vector2 centre, Vector2 half, float rounding) {
    return [=](Vector2 p) {
        // q tells how far the point is past the sides of a box shrunk by the rounding. Outside,
        // its positive parts give the distance to a side or corner; inside, the larger negative
        // part counts. The centre of a box with half (2, 1) and no rounding gives -1.
        const Vector2 q = glm::abs(p - centre) - half + rounding;
        return glm::length(glm::max(q, Vector2(0))) + std::min(std::max(q.x, q.y), 0.0f) - rounding;
    };
}

Shape Shapes::Stroke(Vector2 from, Vector2 to, float radius) {
    const Vector2 along = to - from;
    // Keeps a stroke without length from dividing by zero; it becomes a circle.
    const float square = std::max(glm::dot(along, along), 1e-9f);
    return
        [=](Vector2 p) { return glm::length(p - from - along * Clamp01(glm::dot(p - from, along) / square)) - radius; };
}

Shape Shapes::Polygon(std::vector<Vector2> corners, float rounding) {
    return [corners = std::move(corners), rounding](Vector2 p) {
        float nearest = 1e9f;
        bool inside = false;
        for (size_t i = 0, j = corners.size() - 1; i < corners.size(); j = i++) {
            const Vector2 a = corners[i], edge = corners[j] - a, to = p - a;
            const Vector2 off = to - edge * Clamp01(glm::dot(to, edge) / std::max(glm::dot(edge, edge), 1e-9f));
            nearest = std::min(nearest, glm::dot(off, off));
            // Counts the edges crossed on the way to the right; an odd number means inside. A
            // level edge fails the first test, so edge.y is never 0 in the division.
            if ((a.y > p.y) != (corners[j].y > p.y) && p.x < edge.x * (p.y - a.y) / edge.y + a.x) inside = !inside;
        }
        return (inside ? -std::sqrt(nearest) : std::sqrt(nearest)) - rounding;
    };
}

Shape Shapes::Star(Vector2 centre, int points, float outer, float inner) {
    std::vector<Vector2> corners;
    for (int i = 0; i < points * 2; ++i) {
        // Starts at the top, since y points down, and goes clockwise: 5 points make 10 corners, 36
        // degrees apart.
        const float angle = Pi * float(i) / float(points), radius = i % 2 ? inner : outer;
        corners.push_back(centre + radius * Vector2(std::sin(angle), -std::cos(angle)));
    }
    return Polygon(std::move(corners));
}

Shape Shapes::Ring(Vector2 centre, float radius, float thickness) {
    return [=](Vector2 p) { return std::abs(glm::length(p - centre) - radius) - thickness / 2; };
}

Shape Shapes::Join(Shape a, Shape b) {
    return [a = std::move(a), b = std::move(b)](Vector2 p) { return std::min(a(p), b(p)); };
}
Shape Shapes::Cut(Shape a, Shape b) {
    // The changed sign swaps the inside and outside of b, so only points in a and outside b stay
    // negative.
    return [a = std::move(a), b = std::move(b)](Vector2 p) { return std::max(a(p), -b(p)); };
}
Shape Shapes::Common(Shape a, Shape b) {
    return [a = std::move(a), b = std::move(b)](Vector2 p) { return std::max(a(p), b(p)); };
}
Shape Shapes::Grow(Shape a, float by) {
    return [a = std::move(a), by](Vector2 p) { return a(p) - by; };
}

Shape Shapes::Turn(Shape a, Vector2 about, float degrees) {
    const float angle = degrees * DegreesToRadians, c = std::cos(angle), s = std::sin(angle);
    return [a = std::move(a), about, c, s](Vector2 p) {
        const Vector2 d = p - about;
        // The point is turned backwards, which has the same effect as turning the shape forwards.
        return a(about + Vector2(c * d.x + s * d.y, c * d.y - s * d.x));
    };
}

Shape Shapes::Stretch(Shape a, Vector2 about, Vector2 scale) {
    // The smaller scale keeps distances from coming out too large: a circle of radius 1, stretched
    // by (3, 1) about its centre, gives 1 for a point 6 to the right, where 3 would be exact.
    const float least = std::min(scale.x, scale.y);
    return [a = std::move(a), about, scale, least](Vector2 p) { return a(about + (p - about) / scale) * least; };
}

Sketch::Sketch(int width, int height, float unit)
    : m_width(width),
      m_height(height),
      m_unit(unit),
      m_frame(width, height),
      m_colours(size_t(width) * size_t(height), Vector4(0)) {}

Sketch Sketch::Empty() const {
    Sketch sketch(m_width, m_height, m_unit);
    sketch.m_origin = m_origin;
    sketch.m_frame = m_frame;
    return sketch;
}

void Sketch::Blend(int x, int y, const Colour& colour, float cover) {
    Vector4& under = m_colours[size_t(y) * size_t(m_width) + size_t(x)];
    const float alpha = colour.a * cover;
    // Takes a colour without alpha multiplied in and stores it multiplied. White at alpha 0.5 over
    // opaque black gives 0.5 for the colours and 1 for alpha.
    under = Vector4(colour.r * alpha, colour.g * alpha, colour.b * alpha, alpha) + under * (1 - alpha);
}

// Calls `colouring` with place and distance for the pixels nearer than `reach`. Whole blocks far from the shape are
// left out: a distance says how far around there can't be an edge.
template <class Colouring>
void Sketch::Cover(const Shape& shape, float reach, const Colouring& colouring) {
    constexpr int Block = 8;
    const int left = int(m_origin.x), top = int(m_origin.y), right = std::min(m_width, left + int(m_frame.x)),
              bottom = std::min(m_height, top + int(m_frame.y));
    const auto place = [&](float x, float y) { return (Vector2(x, y) - m_origin) / m_unit; };
    for (int blockY = top; blockY < bottom; blockY += Block)
        for (int blockX = left; blockX < right; blockX += Block) {
            const float half = Block / 2.0f;
            // From the middle of a block to its corner it is 4 * 1.42 = 5.7 pixels; the 6 used
            // here make sure that no pixel within reach is missed.
            if (shape(place(float(blockX) + half, float(blockY) + half)) > reach + half * 1.5f / m_unit) continue;
            for (int y = blockY; y < std::min(blockY + Block, bottom); ++y)
                for (int x = blockX; x < std::min(blockX + Block, right); ++x) {
                    const Vector2 p = place(float(x) + 0.5f, float(y) + 0.5f);
                    const float distance = shape(p);
                    if (distance < reach) colouring(x, y, p, distance);
                }
        }
}

void Sketch::Fill(const Shape& shape, const Colour& top, const Colour& bottom, float relief) {
    const float height = m_frame.y / m_unit;
    Cover(shape, 0.5f / m_unit, [&](int x, int y, Vector2 p, float distance) {
        // The colours run over the height of the frame, not of the shape.
        Colour colour = Lerp(top, bottom, p.y / height);
        // The relief is strongest at the edge and gone at its full depth: halfway in, with lit at
        // 1, the amount is 0.275.
        if (relief > 0 && distance > -relief) {
            // Nearer to the light, the distance to the edge grows on the lit side and shrinks on the other.
            const float step = 0.01f, lit = (shape(p - step * Vector2(0.6f, 0.8f)) - distance) / step,
                        amount = lit * (1 + distance / relief) * 0.55f;
            const Colour target = amount > 0 ? Colour{1, 1, 0.95f, colour.a} : Colour{0, 0, 0.05f, colour.a};
            colour = Lerp(colour, target, std::abs(amount));
        }
        // Half covered on the edge itself, fully from half a pixel inside, and not at all from
        // half a pixel outside, which is where Cover stops.
        Blend(x, y, colour, Clamp01(0.5f - distance * m_unit));
    });
}

void Sketch::Glow(const Shape& shape, const Colour& colour, float width) {
    Cover(shape, width, [&](int x, int y, Vector2, float distance) {
        // t is 0 at the outer end, 0.5 on the edge and 1 at the inner end; the curve below eases
        // both ends.
        const float t = Clamp01((width - distance) / (2 * width));
        Blend(x, y, colour, t * t * (3 - 2 * t));
    });
}

void Sketch::Each(const std::function<Colour(Vector2)>& colour) {
    // A distance of -1 everywhere is below the reach of 0, so no block or pixel of the frame is
    // left out.
    Cover([](Vector2) { return -1.0f; }, 0, [&](int x, int y, Vector2 p, float) { Blend(x, y, colour(p), 1); });
}

void Sketch::Thin(float share) {
    if (share >= 1) return;
    const int left = int(m_origin.x), top = int(m_origin.y), right = std::min(m_width, left + int(m_frame.x)),
              bottom = std::min(m_height, top + int(m_frame.y));
    // With alpha multiplied in, scaling all four parts fades a pixel without changing its colour.
    for (int y = top; y < bottom; ++y)
        for (int x = left; x < right; ++x) m_colours[size_t(y) * size_t(m_width) + size_t(x)] *= share;
}

void Sketch::Lay(const Sketch& above, Vector2 offset, float blur, float darkness) {
    // Two sliding means, along and across.
    const int reach = std::max(1, int(blur * m_unit)), right = int(offset.x * m_unit), down = int(offset.y * m_unit);
    const auto smooth = [&](auto value, int count, int lines, auto put) {
        for (int line = 0; line < lines; ++line) {
            float sum = 0;
            // Starts early so that the sum is filled before the first put. Each step adds one
            // value and drops one, so the time doesn't depend on the reach. Beyond the rim values
            // count as 0, because the divisor stays the same.
            for (int i = -reach; i < count; ++i) {
                if (i + reach < count) sum += value(i + reach, line);
                if (i - reach - 1 >= 0) sum -= value(i - reach - 1, line);
                if (i >= 0) put(i, line, sum / float(2 * reach + 1));
            }
        }
    };
    const auto index = [&](int x, int y) { return size_t(y) * size_t(m_width) + size_t(x); };
    std::vector<float> along(m_colours.size()), shadow(m_colours.size());
    smooth([&](int x, int y) { return above.m_colours[index(x, y)].w; }, m_width, m_height,
           [&](int x, int y, float mean) { along[index(x, y)] = mean; });
    // Coordinates change places here: this pass runs down the columns of the first one's means.
    smooth([&](int y, int x) { return along[index(x, y)]; }, m_height, m_width,
           [&](int y, int x, float mean) { shadow[index(x, y)] = mean; });

    for (int y = 0; y < m_height; ++y)
        for (int x = 0; x < m_width; ++x) {
            // The shadow has to be blended before the other sketch goes over it. With an offset of
            // 3 pixels to the right, the first 3 columns get none.
            if (x >= right && y >= down) Blend(x, y, {0, 0, 0, darkness}, Clamp01(shadow[index(x - right, y - down)]));
            Vector4& under = m_colours[index(x, y)];
            const Vector4& over = above.m_colours[index(x, y)];
            under = over + under * (1 - over.w);
        }
}

void Sketch::Put(const Sketch& small, int left, int top) {
    // Visits only what overlaps: with left at -3, the first 3 columns of the small sketch are
    // skipped.
    for (int y = std::max(0, -top); y < std::min(small.m_height, m_height - top); ++y)
        for (int x = std::max(0, -left); x < std::min(small.m_width, m_width - left); ++x) {
            const Vector4& over = small.m_colours[size_t(y) * size_t(small.m_width) + size_t(x)];
            Vector4& under = m_colours[size_t(y + top) * size_t(m_width) + size_t(x + left)];
            under = over + under * (1 - over.w);
        }
}

Pixels Sketch::Take() {
    Pixels pixels{m_width, m_height, std::vector<uint8_t>(m_colours.size() * 4)};
    // Alpha stays multiplied in, as Pixels expects.
    for (size_t i = 0; i < m_colours.size(); ++i)
        for (int part = 0; part < 4; ++part)
            pixels.Rgba[i * 4 + size_t(part)] = uint8_t(Clamp01(m_colours[i][part]) * 255 + 0.5f);
    return pixels;
}

}  // namespace Engine
