/*
 * Paints one moment of a named battle effect onto a sketch. DrawEffect puts the colours, the time
 * and a generator fresh from the seed into a Moment, looks the name up in the Effects table and
 * hands the Moment to the function it finds there. Nothing is kept between calls: an effect moves
 * because the same random numbers come back for each moment while the time differs. A function
 * must therefore draw its numbers in the same order whatever the time, or its sparks would jump
 * about. Within a function the parts go from back to front.
 */
#include "engine/Render/DrawnEffects.h"

#include "engine/Core/Random.h"
#include "engine/Render/DrawnThings.h"

namespace Engine {
namespace {

using namespace Shapes;

// The picture runs from 0 to 1 both ways, with y downwards, so what rises takes away from y.
constexpr Vector2 Centre(0.5f, 0.5f);

struct Moment {
    Sketch& On;
    Colour Accent, Core;
    XorShift32 Choice;  // the same in each moment
    // Must stand before Fade and Wave: members are initialised in the order of their declaration,
    // and both are worked out from it.
    float T;
    // Full for the first half, then down to nothing: 1 up to T = 0.5, 0.5 at T = 0.75 and 0 at T =
    // 1.
    float Fade = std::min(1.0f, 2 * (1 - T));  // for what ends
    // Has the same value at T = 0 and T = 1, so an effect that swings with it can be repeated
    // without a jump.
    float Wave = std::sin(2 * Pi * T);         // for what goes on

    // The member Fade hides the function of that name, hence the Engine:: in front.
    Colour Soft(float alpha) const { return Engine::Fade(Accent, alpha); }
    Colour Bright(float alpha) const { return Engine::Fade(Core, alpha); }
    // A number that each of many small things has of its own, and how far it has come on its way.
    float Way(float start) const { return std::fmod(T + start, 1.0f); }
};
// The angle is in radians. As y points down, angles grow clockwise: 0 is to the right, Pi / 2 is
// down.
Vector2 Towards(float angle, float length = 1) {
    return Vector2(std::cos(angle), std::sin(angle)) * length;
}
// Halves the height, as if a round thing lay on the ground and were seen at a slant. The point
// "about" keeps its place, so it should be the middle of the shape: a circle at y = 0.72 flattened
// about Centre would slip up to 0.61.
Shape Flat(Shape shape, Vector2 about = Centre) {
    return Stretch(std::move(shape), about, {1, 0.5f});
}

// --- what strikes

void Burst(Moment& m) {
    m.On.Glow(Circle(Centre, 0.12f + 0.2f * m.T), m.Soft(0.75f * m.Fade), 0.14f);
    m.On.Glow(Circle(Centre, 0.12f * (1 - m.T)), m.Bright(m.Fade), 0.06f);
    // The ring widens from 0.1 to 0.43 while its line thins out; the 0.004 keeps a trace of it to
    // the end.
    m.On.Fill(Ring(Centre, 0.1f + 0.33f * m.T, 0.05f * (1 - m.T) + 0.004f), m.Bright(0.9f * m.Fade));
    for (int i = 0; i < 9; ++i) {
        // A spark flies outwards and shortens: it reaches from 0.1 to 0.25 at T = 0 and from 0.35
        // to 0.37 at T = 1.
        const float angle = m.Choice.Float() * 2 * Pi, from = 0.1f + 0.25f * m.T, to = from + 0.13f * (1 - m.T) + 0.02f;
        m.On.Fill(Stroke(Centre + Towards(angle, from), Centre + Towards(angle, to), 0.012f), m.Bright(m.Fade));
    }
}
void Slash(Moment& m) {
    // Two circles of equal size, 0.14 apart, leave a sickle on the right side. It sweeps through
    // 140 degrees, half of them before and half after the middle of the time.
    const Shape arc = Turn(Cut(Circle({0.48f, 0.5f}, 0.4f), Circle({0.34f, 0.5f}, 0.4f)), Centre, -70 + 140 * m.T);
    m.On.Glow(arc, m.Soft(0.7f * m.Fade), 0.05f);
    m.On.Fill(arc, m.Bright(m.Fade));
}
void Quake(Moment& m) {
    const float reach = 0.15f + 0.33f * m.T;
    m.On.Glow(Flat(Ring(Centre, reach, 0.06f)), m.Soft(0.8f * m.Fade), 0.05f);
    m.On.Fill(Flat(Ring(Centre, reach * 0.8f, 0.02f)), m.Bright(0.6f * m.Fade));
    for (int i = 0; i < 12; ++i) {
        // Each splinter gets a sector of 30 degrees and a chance place within it, so that the
        // twelve go all round without looking regular.
        const float angle = (static_cast<float>(i) + m.Choice.Float()) * Pi / 6, size = m.Choice.Float(0.02f, 0.045f);
        const Vector2 foot = Centre + Towards(angle, reach) * Vector2(1, 0.5f);
        // Up and down again within the effect: nothing at both ends, highest at T = 0.5.
        const float high = 0.16f * std::sin(Pi * m.T) * m.Choice.Float(0.5f, 1);
        m.On.Fill(Polygon({foot + Vector2(-size, 0.01f), foot + Vector2(0, -high - size), foot + Vector2(size, 0.01f)}),
                  Lerp(m.Accent, Wood, 0.6f));
    }
}
void Bite(Moment& m) {
    // The jaws start 0.26 from the middle, meet at about T = 0.31, and are open again from T =
    // 0.625 on, where the min holds them.
    const float open = 0.26f * std::abs(std::cos(Pi * std::min(m.T * 1.6f, 1.0f)));
    for (const float side : {-1.0f, 1.0f})
        for (int i = 0; i < 5; ++i) {
            // The remainder is 0 for the first and the last tooth, which makes the outer two
            // shorter.
            const float x = 0.22f + 0.14f * static_cast<float>(i), long_ = i % 4 ? 0.17f : 0.12f;
            // The root lies a tooth's length behind the tip, so the tips of long and short teeth
            // stand in one line and meet at y = 0.5.
            const float root = 0.5f + side * (open + long_);
            const Shape tooth = Polygon({{x - 0.055f, root}, {x + 0.055f, root}, {x, root - side * long_}}, 0.01f);
            m.On.Glow(tooth, m.Soft(0.5f * m.Fade), 0.04f);
            m.On.Fill(tooth, m.Bright(m.Fade));
        }
}
void Lightning(Moment& m) {
    Vector2 from(0.5f, 0.02f);
    const float flicker = m.T < 0.6f ? 1 : m.Fade;
    // Here the numbers are meant to change with time: the whole part of T * 8 goes into the seed,
    // so the bolt takes a new path each eighth of the time and keeps it in between.
    XorShift32 choice(m.Choice.Next() + static_cast<uint32_t>(m.T * 8));
    for (int i = 1; i <= 7; ++i) {
        // The last of the seven pieces ends at x = 0.5, so that the bolt strikes the same spot, at
        // y = 0.86, whatever path it took.
        const Vector2 to(i == 7 ? 0.5f : choice.Float(0.38f, 0.62f), 0.02f + 0.12f * static_cast<float>(i));
        m.On.Glow(Stroke(from, to, 0.012f), m.Soft(0.8f * flicker), 0.06f);
        m.On.Fill(Stroke(from, to, 0.013f), m.Bright(flicker));
        from = to;
    }
    // The loop has left the end of the bolt in "from"; the light on the ground lies there.
    m.On.Glow(Flat(Circle(from, 0.12f), from), m.Soft(0.7f * flicker), 0.08f);
}

// --- what flies

void Ball(Moment& m) {
    for (int i = 0; i < 5; ++i) {
        const float back = 0.07f * static_cast<float>(i);
        // The index shifts the phase, so the tail snakes behind the ball instead of moving up and
        // down as one piece.
        const Vector2 at(0.62f - back, 0.5f + 0.03f * std::sin(2 * Pi * m.T + static_cast<float>(i)));
        m.On.Glow(Circle(at, 0.1f - 0.016f * static_cast<float>(i)), m.Soft(0.6f - 0.1f * static_cast<float>(i)),
                  0.06f);
    }
    m.On.Fill(Circle({0.64f, 0.5f}, 0.085f + 0.02f * m.Wave), m.Core);
}
// Doesn't look at the time: the arrow is the same at each moment, and whoever places the picture
// makes it fly.
void Arrow(Moment& m) {
    m.On.Glow(Stroke({0.1f, 0.5f}, {0.8f, 0.5f}, 0.03f), m.Soft(0.8f), 0.1f);
    m.On.Fill(Stroke({0.12f, 0.5f}, {0.78f, 0.5f}, 0.03f), m.Core);
    for (const float side : {-1.0f, 1.0f})
        m.On.Fill(Polygon({{0.06f, 0.5f + side * 0.12f}, {0.2f, 0.5f}, {0.34f, 0.5f}, {0.2f, 0.5f + side * 0.12f}}),
                  m.Accent);
    m.On.Fill(Polygon({{0.68f, 0.36f}, {0.98f, 0.5f}, {0.68f, 0.64f}, {0.75f, 0.5f}}), White);
}
void Lance(Moment& m) {
    m.On.Glow(Stroke({0.06f, 0.5f}, {0.86f, 0.5f}, 0.03f), m.Soft(0.6f + 0.2f * m.Wave), 0.1f);
    m.On.Fill(Stroke({0.06f, 0.5f}, {0.66f, 0.5f}, 0.022f), Gold);
    m.On.Fill(Polygon({{0.58f, 0.5f}, {0.68f, 0.4f}, {0.98f, 0.5f}, {0.68f, 0.6f}}), Steel);
    m.On.Fill(Polygon({{0.62f, 0.5f}, {0.7f, 0.46f}, {0.94f, 0.5f}}), White);
    // Painted last, as it covers the joint of shaft and blade.
    m.On.Fill(Ring({0.6f, 0.5f}, 0.05f, 0.025f), m.Accent);
}
void Wave(Moment& m) {  // of a sword
    // The second circle is larger and lies farther left, which leaves a crescent that is 0.14
    // thick at y = 0.5 and runs out into points.
    const Shape arc = Cut(Circle({0.4f, 0.5f}, 0.46f), Circle({0.22f, 0.5f}, 0.5f));
    m.On.Glow(arc, m.Soft(0.75f + 0.15f * m.Wave), 0.1f);
    // Shrunk by 0.02, so that a rim of the accent's glow stays visible around the bright part.
    m.On.Fill(Grow(arc, -0.02f), m.Bright(0.9f));
}
void Blades(Moment& m) {  // they turn
    for (int i = 0; i < 3; ++i) {
        // The blades stand 120 degrees apart and turn by 120 degrees in all, so at T = 1 each has
        // taken the place of the next and the effect can start again unseen.
        const Shape blade = Turn(Cut(Circle({0.62f, 0.38f}, 0.26f), Circle({0.7f, 0.46f}, 0.25f)), Centre,
                                 120 * (static_cast<float>(i) + m.T));
        m.On.Glow(blade, m.Soft(0.5f), 0.05f);
        m.On.Fill(blade, Steel);
    }
    m.On.Fill(Circle(Centre, 0.07f), m.Accent);
}
void Stone(Moment& m) {  // burns
    for (int i = 0; i < 5; ++i) {
        const float back = 0.11f * static_cast<float>(i);
        m.On.Glow(Circle({0.64f - back, 0.5f + 0.02f * std::sin(2 * Pi * m.T + back * 20)},
                         0.17f - 0.03f * static_cast<float>(i)),
                  m.Soft(0.7f - 0.12f * static_cast<float>(i)), 0.08f);
    }
    const Vector2 c(0.66f, 0.5f);
    // The corners lie 0.17 and 0.13 from the middle by turns, for a rough outline. With seven of
    // them the first and the last are both far ones, which makes the stone lopsided.
    std::vector<Vector2> corners;
    for (int i = 0; i < 7; ++i)
        corners.push_back(c + Towards(2 * Pi * (static_cast<float>(i) + m.T) / 7, i % 2 ? 0.13f : 0.17f));
    m.On.Fill(Polygon(corners, 0.02f), Lerp(m.Accent, Ink, 0.65f));
    m.On.Glow(Circle({0.72f, 0.5f}, 0.03f), m.Bright(0.8f), 0.07f);
}
void Star(Moment& m) {
    m.On.Glow(Circle(Centre, 0.2f), m.Soft(0.7f), 0.15f);
    // The effect Star hides the shape of that name, hence the Shapes:: in front. 72 degrees are a
    // fifth of a turn, which brings a star with five points onto itself.
    m.On.Fill(Turn(Shapes::Star(Centre, 5, 0.32f, 0.14f), Centre, 72 * m.T), m.Accent);
    m.On.Fill(Turn(Shapes::Star(Centre, 5, 0.2f, 0.09f), Centre, 72 * m.T), m.Core);
}

// --- what burns, blows and lies about

void Jet(Moment& m) {  // of fire, from the left
    for (int i = 0; i < 16; ++i) {
        const float way = m.Way(m.Choice.Float()), side = m.Choice.Float(-1, 1);
        // The distance from the middle line grows with the way, so the puffs spread into a cone
        // from the left edge.
        const Vector2 at(0.04f + 0.88f * way, 0.5f + side * 0.2f * way);
        m.On.Glow(Circle(at, 0.03f + 0.08f * way),
                  Engine::Fade(Lerp(m.Core, m.Accent, way * 1.3f), 0.75f * (1 - way * way)), 0.06f);
    }
}
void Fire(Moment& m) {  // on the ground
    m.On.Glow(Flat(Circle({0.5f, 0.72f}, 0.34f), {0.5f, 0.72f}), m.Soft(0.55f), 0.09f);
    for (int i = 0; i < 9; ++i) {
        const float x = 0.2f + 0.075f * static_cast<float>(i), phase = m.Choice.Float();
        // A flame flickers by 0.12 up and down with a phase of its own. The last term is an arch
        // over the whole fire: 1 times 0.12 at x = 0.5, but only about 0.05 at the edges, so the
        // middle burns highest.
        const float high = 0.2f + 0.12f * std::sin(2 * Pi * (m.T + phase)) + 0.12f * std::sin(Pi * (x - 0.1f) / 0.8f);
        const Vector2 foot(x, 0.74f + 0.05f * std::sin(phase * 9));
        m.On.Fill(Join(Circle(foot, 0.055f), Polygon({foot + Vector2(-0.052f, -0.02f), foot + Vector2(0.02f, -high),
                                                      foot + Vector2(0.052f, -0.02f)})),
                  m.Soft(0.85f));
        m.On.Fill(Join(Circle(foot, 0.028f), Polygon({foot + Vector2(-0.026f, 0), foot + Vector2(0.01f, -high * 0.5f),
                                                      foot + Vector2(0.026f, 0)})),
                  m.Bright(0.9f));
    }
}
void Swamp(Moment& m) {
    m.On.Fill(Flat(Circle(Centre, 0.45f)), m.Soft(0.6f));
    m.On.Fill(Flat(Circle({0.46f, 0.48f}, 0.33f), {0.46f, 0.48f}), Engine::Fade(Lerp(m.Accent, Ink, 0.35f), 0.6f));
    for (int i = 0; i < 10; ++i) {
        const Vector2 at = Centre + Towards(m.Choice.Float() * 2 * Pi, m.Choice.Float(0.05f, 0.38f)) * Vector2(1, 0.5f);
        // A bubble swells, rises a little and fades as its way goes to 1, then starts anew at the
        // same place.
        const float way = m.Way(m.Choice.Float());
        m.On.Fill(Ring(at - Vector2(0, 0.03f * way), 0.01f + 0.035f * way, 0.01f), m.Bright(0.8f * (1 - way)));
    }
}
void Whirl(Moment& m) {
    for (int i = 0; i < 8; ++i) {
        // From 0 at the ground to 1 at the top; the rings climb from y = 0.88 to 0.16 and widen
        // from 0.08 to 0.38. The lean is shifted by height, so the column sways like a rope.
        const float high = static_cast<float>(i) / 7, lean = 0.04f * std::sin(2 * Pi * m.T + 4 * high);
        const Vector2 at(0.5f + lean, 0.88f - 0.72f * high);
        const Shape ring = Stretch(Ring(at, 0.08f + 0.3f * high, 0.05f), at, {1, 0.3f});
        m.On.Glow(ring, m.Soft(0.45f), 0.03f);
        // One full turn in the time, with a start that depends on the height: the sparks wind up
        // the column as a spiral.
        const float turn = 2 * Pi * (m.T + high * 0.7f);
        m.On.Glow(Circle(at + Towards(turn, 0.08f + 0.3f * high) * Vector2(1, 0.3f), 0.012f), m.Bright(0.9f), 0.04f);
    }
}
void Smoke(Moment& m) {
    for (int i = 0; i < 12; ++i) {
        const Vector2 at =
            Centre
            + Towards(m.Choice.Float() * 2 * Pi, (0.08f + 0.3f * m.T) * m.Choice.Float(0.5f, 1)) * Vector2(1, 0.7f);
        m.On.Glow(Circle(at - Vector2(0, 0.08f * m.T), 0.05f + 0.08f * m.T), m.Soft(0.6f * m.Fade), 0.08f);
    }
}
void Petals(Moment& m) {  // leaves and petals, falling
    for (int i = 0; i < 26; ++i) {
        const float way = m.Way(m.Choice.Float()), x = m.Choice.Float(0.06f, 0.94f);
        const Vector2 at(x + 0.03f * std::sin(way * 9 + x * 20), 0.04f + 0.92f * way);
        const Shape petal = Turn(Stretch(Circle(at, 0.018f), at, {1.6f, 0.8f}), at, 360 * way + 100 * x);
        // A third of them take the bright colour. They are faint, 0.2, where they appear and
        // vanish, and full in the middle of their fall.
        m.On.Fill(petal, Engine::Fade(i % 3 ? m.Accent : m.Core, std::min(1.0f, 4 * way * (1 - way) + 0.2f)));
    }
}
void Rising(Moment& m) {  // light that does good
    m.On.Glow(Flat(Ring({0.5f, 0.8f}, 0.3f, 0.05f), {0.5f, 0.8f}), m.Soft(0.7f), 0.05f);
    for (int i = 0; i < 9; ++i) {
        const float way = m.Way(m.Choice.Float());
        const Vector2 at(m.Choice.Float(0.2f, 0.8f), 0.85f - 0.7f * way);
        // Full for two thirds of the way, then fading out before the cross starts again from
        // below.
        const float arm = 0.035f, alpha = std::min(1.0f, 3 * (1 - way));
        m.On.Fill(Join(Stroke(at - Vector2(arm, 0), at + Vector2(arm, 0), 0.012f),
                       Stroke(at - Vector2(0, arm), at + Vector2(0, arm), 0.012f)),
                  Engine::Fade(i % 2 ? m.Core : m.Accent, alpha));
    }
}
void Bubble(Moment& m) {  // around somebody
    m.On.Fill(Circle(Centre, 0.42f), m.Soft(0.16f));
    m.On.Glow(Ring(Centre, 0.42f, 0.02f), m.Soft(0.8f), 0.05f);
    // A gleam: the second circle lies a little to the lower right and leaves a thin crescent at
    // the upper left, which rocks by 20 degrees.
    m.On.Fill(Turn(Cut(Circle(Centre, 0.38f), Circle({0.53f, 0.54f}, 0.385f)), Centre, 20 * m.Wave), m.Bright(0.6f));
}
// The underscore is needed: a function named Circle would hide the shape that the functions below
// use.
void Circle_(Moment& m) {  // drawn on the ground by magic
    const auto flat = [](Shape shape) { return Flat(std::move(shape)); };
    m.On.Glow(flat(Ring(Centre, 0.42f, 0.03f)), m.Soft(0.7f + 0.2f * m.Wave), 0.05f);
    m.On.Fill(flat(Ring(Centre, 0.42f, 0.014f)), m.Bright(0.9f));
    m.On.Fill(flat(Ring(Centre, 0.3f, 0.01f)), m.Bright(0.7f));
    for (int i = 0; i < 2; ++i) {
        // Two triangles 60 degrees apart make a star with six points. A triangle comes onto itself
        // after 120 degrees, so the turning closes. The corners turn first and are flattened
        // afterwards, which lets the star turn on the ground rather than tilt.
        const float turn = 60 * static_cast<float>(i) + 120 * m.T;
        std::vector<Vector2> corners;
        for (int k = 0; k < 3; ++k)
            corners.push_back(Centre + Towards(glm::radians(turn + 120 * static_cast<float>(k)), 0.3f));
        for (size_t k = 0; k < 3; ++k)
            m.On.Fill(flat(Stroke(corners[k], corners[(k + 1) % 3], 0.008f)), m.Bright(0.8f));
    }
}

// --- what has a form of its own

void Arm(Moment& m) {  // out of the water
    // It starts partly out, at 0.41, is longest with 0.7 at T = 0.375, and has sunk back to
    // nothing at T = 1.
    const float high = 0.7f * std::sin(Pi * std::min(1.0f, 0.2f + 0.8f * m.T));
    Vector2 from(0.5f, 0.88f);
    m.On.Glow(Flat(Ring(from, 0.2f, 0.04f), from), m.Bright(0.5f), 0.05f);
    for (int i = 1; i <= 14; ++i) {
        const float along = static_cast<float>(i) / 14;
        // The bend is multiplied by the way along the arm, so the foot stays put while the tip
        // sways most.
        const Vector2 to(0.5f + 0.13f * std::sin(along * 4.5f + 2 * m.T) * along, 0.88f - high * along);
        m.On.Fill(Stroke(from, to, 0.1f * (1 - along * 0.8f)), Lerp(m.Accent, Ink, 0.25f * (1 - along)));
        if (i % 3 == 0) m.On.Fill(Circle(to - Vector2(0.03f * (1 - along), 0), 0.028f * (1 - along) + 0.006f), m.Core);
        from = to;
    }
}
void Sword(Moment& m) {  // from above
    // Falls from 0.34 above its place and arrives at T = 0.4; then it stands still, and the fading
    // begins at T = 0.5.
    const float down = 0.34f * std::min(1.0f, m.T * 2.5f) - 0.34f;
    const auto at = [&](float x, float y) { return Vector2(0.5f + x, y + down); };
    m.On.Glow(Stroke(at(0, 0.3f), at(0, 0.84f), 0.05f), m.Soft(0.8f * m.Fade), 0.1f);
    m.On.Fill(Polygon({at(-0.07f, 0.28f), at(0.07f, 0.28f), at(0.06f, 0.78f), at(0, 0.92f), at(-0.06f, 0.78f)}),
              Engine::Fade(Steel, m.Fade));
    m.On.Fill(Polygon({at(-0.015f, 0.28f), at(0.015f, 0.28f), at(0, 0.88f)}), Engine::Fade(White, m.Fade));
    m.On.Fill(Stroke(at(-0.17f, 0.26f), at(0.17f, 0.26f), 0.03f), Engine::Fade(Gold, m.Fade));
    m.On.Fill(Stroke(at(0, 0.24f), at(0, 0.1f), 0.028f), Engine::Fade(m.Accent, m.Fade));
}
void Wings(Moment& m) {
    for (const float side : {-1.0f, 1.0f})
        for (int i = 0; i < 6; ++i) {
            // The feathers fan out from almost upright to 42 degrees below the level, and lift
            // raises them all together. In the tip, side mirrors only x, so both wings beat alike.
            const float lift = 14 * m.Wave, angle = glm::radians(-78.0f + 24 * static_cast<float>(i) - lift);
            const Vector2 root(0.5f + side * 0.05f, 0.46f),
                tip =
                    root + Vector2(side * std::cos(angle), std::sin(angle)) * (0.42f - 0.035f * static_cast<float>(i));
            m.On.Glow(Stroke(root, tip, 0.02f), m.Soft(0.35f), 0.04f);
            m.On.Fill(Stroke(root, tip, 0.026f), m.Bright(0.95f));
        }
}
void Car(Moment& m) {  // from above, so that it may be mirrored
    for (int i = 0; i < 6; ++i) {
        // Exhaust: puffs that move back to the left, shrink and fade.
        const float way = m.Way(m.Choice.Float());
        m.On.Glow(Circle({0.2f - 0.16f * way, 0.5f + m.Choice.Float(-0.08f, 0.08f)}, 0.05f * (1 - way)),
                  m.Soft(0.8f * (1 - way)), 0.06f);
    }
    m.On.Glow(Box({0.5f, 0.5f}, {0.3f, 0.12f}, 0.1f), m.Soft(0.6f), 0.08f);
    for (const float side : {-1.0f, 1.0f})
        for (const float x : {0.34f, 0.66f}) {
            m.On.Fill(Box({x, 0.5f + side * 0.2f}, {0.09f, 0.035f}, 0.02f), Lerp(Wood, Ink, 0.5f));
            for (int i = 0; i < 3; ++i)
                m.On.Fill(
                    Box({x - 0.06f + 0.06f * std::fmod(static_cast<float>(i) + 3 * m.T, 3.0f), 0.5f + side * 0.2f},
                        {0.008f, 0.035f}),
                    Gold);
        }
    m.On.Fill(Polygon({{0.16f, 0.36f}, {0.62f, 0.34f}, {0.94f, 0.5f}, {0.62f, 0.66f}, {0.16f, 0.64f}}, 0.02f), Gold);
    m.On.Fill(Polygon({{0.24f, 0.42f}, {0.56f, 0.41f}, {0.56f, 0.59f}, {0.24f, 0.58f}}, 0.02f), m.Accent);
    m.On.Fill(Stroke({0.6f, 0.5f}, {0.84f, 0.5f}, 0.015f), White);
}
void Soul(Moment& m) {
    const Vector2 head(0.5f, 0.4f + 0.03f * m.Wave);
    m.On.Glow(Circle(head, 0.16f), m.Soft(0.6f), 0.14f);
    m.On.Fill(Join(Circle(head, 0.16f), Polygon({head + Vector2(-0.155f, 0.03f), head + Vector2(0.155f, 0.03f),
                                                 head + Vector2(0.04f * m.Wave, 0.42f)},
                                                0.01f)),
              m.Bright(0.75f));
    for (const float side : {-1.0f, 1.0f})
        m.On.Fill(
            Stretch(Circle(head + Vector2(side * 0.06f, 0), 0.025f), head + Vector2(side * 0.06f, 0), {0.8f, 1.4f}),
            Ink);
}
void Chain(Moment& m) {  // lies along x
    for (int i = 0; i < 6; ++i) {
        const Vector2 at(0.09f + 0.165f * static_cast<float>(i), 0.5f);
        // Links by turns seen from the front and from the edge: the odd ones are smaller and half
        // as high.
        const Shape link = Stretch(Ring(at, i % 2 ? 0.05f : 0.07f, 0.03f), at, {1.5f, i % 2 ? 0.5f : 1.0f});
        m.On.Glow(link, m.Soft(0.5f + 0.3f * m.Wave), 0.06f);
        m.On.Fill(link, Lerp(Steel, m.Accent, 0.35f));
    }
}

// Where a blow lands.
void Impact(Moment& m) {
    // The root makes it shoot out and then slow down: a quarter of the time brings half of the
    // growth.
    const float size = 0.2f + 0.28f * std::sqrt(m.T);
    const Shape star = Turn(Shapes::Star(Centre, 6, size, size * 0.35f), Centre, 20);
    m.On.Glow(star, m.Soft(0.8f * m.Fade), 0.06f);
    // A growing hole eats the star from the middle, until little more than its points is left.
    m.On.Fill(Cut(star, Circle(Centre, 0.4f * m.T)), m.Bright(m.Fade));
}
// Stars that circle above somebody's head.
void Dizzy(Moment& m) {
    for (int i = 0; i < 3; ++i) {
        const Vector2 way = Towards(2 * Pi * (m.T + static_cast<float>(i)) / 3);  // each takes the next one's place
        const Vector2 at = Centre + way * Vector2(0.34f, 0.12f);
        // The lower half of the orbit counts as near, so stars are larger there: 0.15 against 0.09
        // at the back.
        const float size = 0.12f + 0.03f * way.y;
        // A larger dark star underneath serves as the outline.
        m.On.Fill(Shapes::Star(at, 5, size + 0.025f, size * 0.5f + 0.025f), Ink);
        m.On.Fill(Shapes::Star(at, 5, size, size * 0.48f), m.Accent, m.Core);
    }
}
// Somebody comes.
void Column(Moment& m) {
    // The beam opens to its full 0.17 at T = 0.35 and has closed to a line of 0.01 at T = 0.85.
    const float wide = 0.16f * std::sin(std::min(1.0f, m.T + 0.15f) * Pi) + 0.01f;
    m.On.Glow(Box(Centre, {wide, 0.42f}), m.Soft(0.75f * m.Fade), 0.07f);
    m.On.Glow(Box(Centre, {wide * 0.4f, 0.44f}), m.Bright(m.Fade), 0.03f);
}
void Hearts(Moment& m) {
    constexpr float Size = 0.11f;
    for (int i = 0; i < 3; ++i) {
        // The hearts start a third of the way apart, so they don't rise side by side.
        const float rise = m.Way(static_cast<float>(i) / 3);
        const Vector2 at(0.25f + 0.25f * static_cast<float>(i), 0.8f - 0.6f * rise), side(Size * 0.45f, 0);
        m.On.Fill(Join(Join(Circle(at - side, Size * 0.52f), Circle(at + side, Size * 0.52f)),
                       Polygon({at + Vector2(-Size * 0.9f, Size * 0.2f), at + Vector2(Size * 0.9f, Size * 0.2f),
                                at + Vector2(0, Size * 1.2f)})),
                  m.Soft(1 - rise * rise), 0.02f);
    }
}

// The names that DrawEffect takes; some differ from the function, such as Bolt for Lightning. The
// order counts at the top: the first AnyOf entries are those that an empty name can bring.
constexpr struct {
    std::string_view Name;
    void (*Draw)(Moment&);
} Effects[] = {{"Burst", Burst},    {"Slash", Slash}, {"Ball", Ball},     {"Quake", Quake},   {"Bite", Bite},
               {"Bolt", Lightning}, {"Arrow", Arrow}, {"Lance", Lance},   {"Wave", Wave},     {"Blades", Blades},
               {"Stone", Stone},    {"Star", Star},   {"Jet", Jet},       {"Fire", Fire},     {"Swamp", Swamp},
               {"Whirl", Whirl},    {"Smoke", Smoke}, {"Petals", Petals}, {"Rising", Rising}, {"Bubble", Bubble},
               {"Circle", Circle_}, {"Arm", Arm},     {"Sword", Sword},   {"Wings", Wings},   {"Car", Car},
               {"Soul", Soul},      {"Chain", Chain}, {"Impact", Impact}, {"Dizzy", Dizzy},   {"Column", Column},
               {"Hearts", Hearts}};
constexpr size_t AnyOf = 3;  // the first ones fit anywhere

}  // namespace

bool DrawEffect(Sketch& sketch, std::string_view name, const Colour& accent, uint32_t seed, float t) {
    // Fade and Wave are left to their initialisers, which work them out from T.
    Moment moment{
        .On = sketch, .Accent = accent, .Core = Lerp(accent, White, 0.75f), .Choice = XorShift32(seed), .T = t};
    if (name.empty()) {
        // Takes the first number of the seed, so the same seed picks the same effect at each t.
        // The effect then goes on with the next numbers, and looks different from one called by
        // name with that seed.
        Effects[moment.Choice.Next() % AnyOf].Draw(moment);
        return true;
    }
    const auto found = std::ranges::find(Effects, name, [](const auto& effect) { return effect.Name; });
    // Leaves the sketch as it was.
    if (found == std::end(Effects)) return false;
    found->Draw(moment);
    return true;
}

}  // namespace Engine
