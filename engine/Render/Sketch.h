#pragma once

#include <functional>
#include <vector>

#include "engine/Core/Math.h"
#include "engine/Render/Picture.h"

namespace Engine {

// The distance from a point to the edge of a shape, negative inside. In a sketch y points down.
using Shape = std::function<float(Vector2)>;

namespace Shapes {
Shape Circle(Vector2 centre, float radius);
Shape Box(Vector2 centre, Vector2 half, float rounding = 0);
Shape Stroke(Vector2 from, Vector2 to, float radius);
Shape Polygon(std::vector<Vector2> corners, float rounding = 0);
Shape Star(Vector2 centre, int points, float outer, float inner);
Shape Ring(Vector2 centre, float radius, float thickness);

Shape Join(Shape a, Shape b);
Shape Cut(Shape a, Shape b);  // a without b
Shape Common(Shape a, Shape b);
Shape Grow(Shape a, float by);
Shape Turn(Shape a, Vector2 about, float degrees);  // clockwise
Shape Stretch(Shape a, Vector2 about, Vector2 scale);
}  // namespace Shapes

// A picture made of shapes with smooth edges, painted one over the other.
class Sketch {
public:
    // Points count from the upper left corner; `unit` is the number of pixels for a length of 1.
    Sketch(int width, int height, float unit);

    // A sketch like this one with nothing on it.
    Sketch Empty() const;

    // What is painted from here on moves: the upper left corner of a frame, in pixels.
    void SetOrigin(Vector2 pixels) { m_origin = pixels; }
    // And is cut off there.
    void SetFrame(Vector2 size) { m_frame = size; }

    // `relief` lights the upper left edges and darkens the others over that width.
    void Fill(const Shape& shape, const Colour& top, const Colour& bottom, float relief = 0);
    void Fill(const Shape& shape, const Colour& colour, float relief = 0) { Fill(shape, colour, colour, relief); }
    // Fades out from the middle of the shape's edge over `width` to both sides.
    void Glow(const Shape& shape, const Colour& colour, float width);
    // Each pixel from a function of its place.
    void Each(const std::function<Colour(Vector2)>& colour);

    // Leaves only a share of what the frame shows.
    void Thin(float share);

    // Puts another sketch of the same size on top, with its soft shadow below it.
    void Lay(const Sketch& above, Vector2 offset, float blur, float darkness);

    // Puts a smaller one on top, with its upper left corner there.
    void Put(const Sketch& small, int left, int top);

    Pixels Take();

private:
    void Blend(int x, int y, const Colour& colour, float cover);
    template <class Colouring>
    void Cover(const Shape& shape, float reach, const Colouring& colouring);

    int m_width, m_height;
    float m_unit;
    Vector2 m_origin{0, 0}, m_frame;
    std::vector<Vector4> m_colours;  // alpha multiplied in
};

}  // namespace Engine
