/*
 * Paints the surroundings: landscapes with sky, hills and a landmark, the ground seen from above,
 * a mosaic and crests of foam. Words switch features on, and a seed settles the rest. Both large
 * pictures are built from back to front, first a colour for every pixel, then ranges of hills or
 * scattered things over it. Hills and Heights supply the smooth randomness for this. The small Add
 * functions draw one thing each into a sketch of size 1, which DrawGround then places on the
 * ground.
 */
#include "engine/Render/DrawnPlaces.h"

#include <array>

#include "engine/Core/Random.h"
#include "engine/Render/DrawnLandmarks.h"
#include "engine/Render/DrawnThings.h"

namespace Engine {
namespace {

using namespace Shapes;

// The height of a range of hills, -1 to 1, the same for the same seed.
float Hills(float x, uint32_t seed, float detail) {
    // Made anew from the seed at every call, so the waves have the same phases for each x and the
    // ridge is continuous.
    XorShift32 choice(seed);
    float sum = 0, weight = 0;
    // Each wave is 2.1 times finer and 0.55 times as strong as the last. A `detail` of 12 gives 4
    // waves and 60 gives 6; it has to be above 1, or there would be no weight to divide by.
    for (float wave = 1, part = 1; wave < detail; wave *= 2.1f, part *= 0.55f) {
        sum += part * std::sin(x * wave * 3 + choice.Float() * 6.28f);
        weight += part;
    }
    return sum / weight;
}

// Smooth random heights from 0 to 1 that join at the edges of the picture.
class Heights {
public:
    // Fills a grid row by row with random numbers; `across` and `down` have to be at least 1.
    Heights(int across, int down, uint32_t seed) : m_across(across), m_down(down) {
        XorShift32 choice(seed);
        for (int i = 0; i < across * down; ++i) m_values.push_back(choice.Float());
    }
    // The place runs from 0 to 1 both ways.
    float At(Vector2 place) const {
        // The remainder wraps the grid around, so place 1 reads the same values as place 0.
        // Negative places would lead to negative indices and are not allowed.
        const Vector2 at = place * Vector2(m_across, m_down), corner = glm::floor(at);
        Vector2 t = at - corner;
        // Eases the way between grid points, 0.25 becoming about 0.16 and 0.5 staying 0.5, so that
        // no creases show along the grid.
        t = t * t * (3.0f - 2.0f * t);
        const int x = int(corner.x) % m_across, y = int(corner.y) % m_down;
        const int right = (x + 1) % m_across, below = (y + 1) % m_down;
        return Lerp(Lerp(Value(x, y), Value(right, y), t.x), Lerp(Value(x, below), Value(right, below), t.x), t.y);
    }

private:
    float Value(int x, int y) const { return m_values[size_t(y * m_across + x)]; }
    int m_across, m_down;
    std::vector<float> m_values;
};

// What lies around, within about a unit; `turn` is a number from 0 to 1 that makes each a little different.
void AddTuft(Sketch& on, const Colour& colour, float turn) {
    // Outer blades end lower, by half their lean, and those leaning to the right are a little
    // lighter.
    for (const float lean : {-0.26f, -0.1f, 0.08f, 0.24f})
        on.Fill(Stroke({0.5f + lean * 0.4f, 0.75f}, {0.5f + lean, 0.5f - 0.12f * turn + std::abs(lean) * 0.5f}, 0.035f),
                Lerp(colour, White, lean > 0 ? 0.12f : 0.0f));
}
void AddFlowers(Sketch& on, const Colour& colour, float turn) {
    for (const Vector2& at : {Vector2(0.3f, 0.35f), {0.65f, 0.5f}, {0.4f, 0.7f}}) {
        const Vector2 here = at + Vector2(0.1f, 0.12f) * turn;
        for (int petal = 0; petal < 5; ++petal) {
            // `turn` shifts the flower and also rotates its five petals, which stand 72 degrees
            // apart.
            const float angle = 2 * Pi * (float(petal) / 5 + turn);
            on.Fill(Circle(here + 0.065f * Vector2(std::cos(angle), std::sin(angle)), 0.048f), colour);
        }
        on.Fill(Circle(here, 0.04f), Gold);
    }
}
void AddStone(Sketch& on, const Colour& colour, float turn) {
    // From 0.2 by 0.14 at turn 0 to 0.38 by 0.24 at turn 1. The ellipses below are circles
    // squeezed about `at` by the ratio of the two, and the shadow comes first so that the stone
    // covers most of it.
    const Vector2 at(0.5f, 0.5f), half(0.2f + 0.18f * turn, 0.14f + 0.1f * turn);
    on.Fill(Stretch(Circle(at + Vector2(0.05f, 0.09f), half.x), at, {1, half.y / half.x}), Fade(Ink, 0.35f));
    on.Fill(Stretch(Circle(at, half.x), at, {1, half.y / half.x}), Lerp(colour, White, 0.2f),
            Lerp(colour, Black, 0.15f), 0.07f);
}
void AddReeds(Sketch& on, const Colour& colour, float turn) {
    for (const float x : {0.3f, 0.45f, 0.6f, 0.72f}) {
        // The farther a stalk is from the middle, the lower it ends, which rounds off the clump.
        const float top = 0.14f + 0.25f * std::abs(x - 0.5f) + 0.1f * turn;
        on.Fill(Stroke({x, 0.9f}, {x + 0.05f, top}, 0.022f), colour);
        on.Fill(Stroke({x + 0.045f, top + 0.1f}, {x + 0.05f, top}, 0.05f), Wood);
    }
}
void AddBush(Sketch& on, const Colour& colour, float turn) {
    on.Fill(Stretch(Circle({0.52f, 0.72f}, 0.42f), {0.52f, 0.72f}, {1, 0.45f}), Fade(Ink, 0.35f));
    const Colour leaves = Lerp(colour, Black, 0.12f * turn);
    // The last of the four circles lies low in the middle and closes the gap between the others.
    for (const Vector2& at : {Vector2(0.3f, 0.58f), {0.7f, 0.6f}, {0.5f, 0.44f}, {0.5f, 0.66f}})
        on.Fill(Circle(at, 0.2f + 0.03f * turn), Lerp(leaves, White, 0.1f), Lerp(leaves, Black, 0.15f), 0.1f);
}
void AddLeaf(Sketch& on, const Colour& colour, float turn) {
    const Vector2 at(0.5f, 0.5f);
    on.Fill(Turn(Stretch(Circle(at, 0.1f), at, {1.3f, 0.6f}), at, 360 * turn), colour, 0.02f);
}
void AddPuddle(Sketch& on, const Colour& colour, float turn) {
    const Vector2 at(0.5f, 0.5f);
    const Shape water =
        Stretch(Join(Circle({0.4f, 0.5f}, 0.3f), Circle({0.62f, 0.52f}, 0.22f + 0.1f * turn)), at, {1.1f, 0.55f});
    // A wider dark shape under the water, of which only a rim of 0.04 stays visible as the bank.
    on.Fill(Grow(water, 0.04f), Fade(Ink, 0.3f));
    on.Fill(water, colour, Lerp(colour, White, 0.25f));
    on.Fill(Stroke({0.3f, 0.45f}, {0.5f, 0.42f}, 0.015f), Fade(White, 0.6f));
}
void AddCrack(Sketch& on, const Colour& colour, float turn) {
    // The added 1 keeps the seed from being 0, with which a xorshift generator would yield nothing
    // but zeros.
    XorShift32 choice(uint32_t(turn * 1e6f) + 1);
    Shape crack = Circle({0.5f, 0.5f}, 0.01f);
    // Three arms, a third of a circle apart, each of four pieces that bend at random and get
    // thinner, from 0.02 to 0.008. The factor 0.7 flattens them, as on ground seen at a slant. All
    // are joined into one shape, so that the glow surrounds the crack as a whole.
    for (int arm = 0; arm < 3; ++arm) {
        Vector2 last(0.5f, 0.5f);
        float angle = 2 * Pi * (turn + float(arm) / 3);
        for (int i = 0; i < 4; ++i) {
            angle += choice.Float(-0.8f, 0.8f);
            const Vector2 next = last + choice.Float(0.08f, 0.15f) * Vector2(std::cos(angle), 0.7f * std::sin(angle));
            crack = Join(crack, Stroke(last, next, 0.02f - 0.004f * float(i)));
            last = next;
        }
    }
    on.Glow(crack, Fade(colour, 0.6f), 0.05f);
    on.Fill(crack, Lerp(colour, White, 0.25f));
}

// Grass between slabs that have sunk.
void AddMoss(Sketch& on, const Colour& colour, float turn) {
    for (const auto& [at, size] :
         {std::pair(Vector2(0.35f, 0.5f), 0.2f), {{0.6f, 0.42f}, 0.16f}, {{0.62f, 0.62f}, 0.12f}})
        on.Glow(Circle(at, size * (0.5f + 0.5f * turn)), Fade(colour, 0.55f), 0.14f);
    AddTuft(on, Lerp(colour, Black, 0.15f), turn);
}

// The order of the rows is the order of painting, whatever the order of the words. Count and size
// hold for a whole picture, not for an area.
constexpr struct Scattered {
    std::string_view Word;
    void (*Draw)(Sketch&, const Colour&, float);
    uint32_t Colour;  // 0: darker than the ground
    int Count;
    float Size;  // in units of the world, of which a picture shows some 54 by 30
} Things[] = {
    {"Moss", AddMoss, 0x6F8A45, 26, 2.2f},  // below all others
    {"Puddles", AddPuddle, 0x4A7C8C, 9, 3.2f},
    {"Lava", AddCrack, 0xFF7A2A, 16, 2.6f},
    {"Cracks", AddCrack, 0x5A4E48, 18, 2.4f},
    {"Ice", AddCrack, 0xBFE6F5, 20, 2.6f},
    {"Tufts", AddTuft, 0, 130, 0.9f},
    {"Leaves", AddLeaf, 0xC2703A, 90, 0.9f},
    {"Stones", AddStone, 0x9A968C, 34, 0.9f},
    {"Flowers", AddFlowers, 0xF5F0FF, 26, 0.9f},
    {"Poppies", AddFlowers, 0xE0504A, 16, 0.9f},
    {"Reeds", AddReeds, 0x6E8A45, 34, 1.4f},
    {"Bushes", AddBush, 0x4F7F3A, 14, 1.7f},
};

}  // namespace

Pixels DrawScenery(std::string_view words, uint32_t seed, int width, int height) {
    XorShift32 choice(seed);
    static const std::pair<std::string_view, std::array<uint32_t, 3>> skies[] = {
        {"Dusk", {0x1B2450, 0x6B5B95, 0xF0A58F}},  {"Day", {0x20426B, 0x5F9BC4, 0xE8EBD2}},
        {"Night", {0x10142E, 0x2C3A6B, 0x6E86B5}}, {"Evening", {0x3A1C3F, 0x9C3F4F, 0xF2B05E}},
        {"Mist", {0x173B3F, 0x3F8A7E, 0xDDE6B0}},  {"Embers", {0x1E1018, 0x6E2A24, 0xF0803A}},
        {"Frost", {0x2C4C70, 0x86B4D0, 0xEEF4F6}}, {"Sand", {0x5A4A6B, 0xC08F6A, 0xF6DDA8}}};
    const auto has = [&](std::string_view word) { return words.find(word) != words.npos; };
    // Chance picks among the first five skies only; Embers, Frost and Sand have to be named. The
    // number is drawn even when a word decides, so moon, stars and hills stay the same. If several
    // skies are named, the last in the table wins.
    const auto* sky = &skies[choice.Next() % 5];
    for (const auto& named : skies)
        if (has(named.first)) sky = &named;
    const Colour high = Hex(sky->second[0]), middle = Hex(sky->second[1]), low = Hex(sky->second[2]);
    Sketch sketch(width, height, float(height));
    const float wide = float(width) / float(height);
    sketch.Each([&](Vector2 p) {
        // The farthest hills cover everything below 0.61, so of the lower half only the first 0.6
        // of the way towards `low` can be seen.
        return p.y < 0.4f ? Lerp(high, middle, p.y / 0.4f) : Lerp(middle, low, (p.y - 0.4f) / 0.35f);
    });
    // Left of the middle, where few screens have words, and paler than those.
    const Vector2 moon(wide * choice.Float(0.26f, 0.34f), choice.Float(0.2f, 0.3f));
    if (!has("Moonless")) {
        sketch.Glow(Circle(moon, 0.08f), Fade(Lerp(low, White, 0.3f), 0.35f), 0.22f);
        sketch.Fill(Circle(moon, 0.045f), Lerp(low, White, 0.4f));
    }
    for (int i = 0; i < 60; ++i)
        sketch.Fill(Circle({choice.Float() * wide, choice.Float() * 0.35f}, choice.Float(0.0006f, 0.002f)),
                    Fade(White, 0.5f));

    const Colour near = Lerp(high, Ink, 0.55f);
    constexpr int Ranges = 5;
    for (int range = 0; range < Ranges; ++range) {
        // From far to near the foot sinks from 0.5 to 0.92 of the height and the hills flatten
        // from 0.11 to 0.055.
        const float t = float(range) / (Ranges - 1), base = 0.5f + 0.42f * t, rise = 0.11f * (1 - 0.5f * t);
        const uint32_t ridge = choice.Next();
        std::vector<float> edge(static_cast<size_t>(width));
        // Worked out once for each column, since the pass below asks for it at every pixel. The
        // three far ranges get fine detail, the two near ones smooth outlines.
        for (size_t x = 0; x < edge.size(); ++x)
            edge[x] = base + rise * Hills(float(x) / float(height), ridge, range < 3 ? 60.0f : 12.0f);
        const Colour top = Lerp(Lerp(middle, low, 0.4f), near, 0.25f + 0.75f * t);
        sketch.Each([&](Vector2 p) {
            // The limit keeps the index inside `edge`. `depth` times the height is in pixels, so
            // the alpha goes from 0 to 1 within one pixel around the ridge.
            const float x = std::min(p.x * float(height), float(width) - 1), depth = p.y - edge[size_t(x)];
            // Mist gathers at the foot of each range.
            return Fade(Lerp(top, Lerp(top, low, 0.35f * (1 - t)), Clamp01((p.y - base) * 5)),
                        Clamp01(depth * float(height) + 0.5f));
        });
        // The third of five ranges: the landmark goes on top of it, and the last two are painted
        // afterwards.
        if (range != 2) continue;
        // Nearer ranges hide the foot of what stands here.
        const int side = int(0.5f * float(height));
        Sketch landmark(side, side, float(side));
        // With no words at all there is a castle; with words whose first one names no landmark,
        // nothing stands here. A third of the way towards the hill's colour makes it look distant,
        // and the part's own alpha is passed on, so that beams and smoke stay see-through.
        for (const ThingPart& part : DrawnLandmark(words.empty() ? "Castle" : words))
            landmark.Fill(part.Form, Fade(Lerp(part.Tint, top, 0.3f), part.Tint.a));
        // In the middle, with its lower edge at 0.8 of the height: in a picture 600 high it is 300
        // high and reaches from 180 to 480.
        sketch.Put(landmark, (width - side) / 2, int(0.8f * float(height)) - side);
        if (!has("Water")) continue;
        // Starts at 0.785, above the landmark's lower edge, so it laps over its foot. It darkens
        // towards the colour of the hills until 0.98, and wave tops take back up to 0.18 of that.
        sketch.Each([&](Vector2 p) {
            const float wave = std::sin(p.y * 260 + 3 * std::sin(p.x * 9)) * std::sin(p.x * 21 + p.y * 70);
            return Fade(Lerp(Lerp(middle, low, 0.5f), top, Clamp01((p.y - 0.78f) * 5) - 0.3f * Clamp01(wave - 0.4f)),
                        Clamp01((p.y - 0.785f) * float(height)));
        });
    }
    return sketch.Take();
}

Pixels DrawGround(std::string_view words, uint32_t colour, uint32_t seed, int width, int height) {
    XorShift32 choice(seed);
    // A picture is 54 units wide whatever its pixels, so slabs and things keep their share of it
    // at any resolution.
    const float unit = float(width) / 54;
    const Colour light = Hex(colour), dark = Lerp(light, Black, 0.2f),
                 bare = Lerp(Lerp(light, Wood, 0.55f), Paper, 0.12f);
    // Four layers from coarse to fine, each with its own seed, taken in this order.
    const Heights wide(6, 4, choice.Next()), near(24, 14, choice.Next()), fine(240, 135, choice.Next()),
        worn(7, 4, choice.Next());
    Sketch sketch(width, height, unit);
    const Vector2 all = Vector2(width, height) / unit;
    const auto has = [&](std::string_view word) { return words.find(word) != words.npos; };
    const bool isPaved = has("Slabs"), isGreen = has("Tufts"), isBridge = has("Bridge");
    // Of a bridge, water above and below.
    constexpr float Upper = 0.37f, Lower = 0.7f;
    const auto water = [&](Vector2 at) {
        const float wave = std::sin((at.y * 90 + 6 * near.At(at)) * 2) * 0.5f + 0.5f;
        // Dark along both sides of the bridge, as its shadow, and gone about 0.07 of the height
        // away from them.
        const float shade = Clamp01(1 - 14 * std::min(std::abs(at.y - Lower), std::abs(at.y - Upper)));
        return Lerp(Lerp(Hex(0x2F6F8A), Hex(0x6FB4C8), 0.55f * wave * wide.At(at)), Hex(0x1C3F52), 0.6f * shade);
    };
    sketch.Each([&](Vector2 p) {
        const Vector2 at = p / all;
        if (isBridge) {
            // Distance to the nearer side in units, negative over the water. The outer 0.7 becomes
            // a pale kerb with a dark line on either side.
            const float inside = std::min(at.y - Upper, Lower - at.y) * all.y;
            if (inside < 0) return water(at);
            if (inside < 0.7f) return Lerp(light, inside < 0.12f || inside > 0.6f ? Black : White, 0.4f);
        }
        const float grain = fine.At(at), tone = 0.5f * wide.At(at) + 0.3f * near.At(at) + 0.2f * grain;
        // The weights of `tone` add up to 1, and mixed values gather around the middle. So the
        // range from 0.22 to about 0.78 is stretched over both colours, or the ground would look
        // flat.
        Colour here = Lerp(dark, light, Clamp01((tone - 0.22f) * 1.8f));
        if (isPaved) {
            // Each row of slabs is shifted against the last one.
            const float row = std::floor(p.y / 1.5f), x = p.x / 3 + (int(row) % 2 ? 0.5f : 0);
            const Vector2 in(x - std::floor(x), p.y / 1.5f - row);
            // Distance to the nearest joint in units, for slabs of 3 by 1.5. It is dark up to 0.02
            // and clear from about 0.09. Slabs return here, so paved ground never gets worn paths.
            const float edge = std::min({in.x * 3, (1 - in.x) * 3, in.y * 1.5f, (1 - in.y) * 1.5f});
            return Lerp(Lerp(here, Black, 0.35f), here, Clamp01(edge * 14 - 0.3f));
        }
        if (!isGreen) return here;
        // Where feet have worn the ground bare.
        const float path = worn.At(at) + 0.12f * near.At(at) + 0.03f * grain;
        // Bare earth begins at 0.72 and is complete at about 0.79; a quarter of the grass colour
        // remains even there.
        return Lerp(here, Lerp(bare, Black, 0.12f * (1 - grain)), 0.75f * Clamp01((path - 0.72f) * 14));
    });
    for (const Scattered& thing : Things) {
        if (!has(thing.Word)) continue;
        const Colour tint = thing.Colour ? Hex(thing.Colour) : Lerp(dark, Black, 0.22f);
        for (int i = 0; i < thing.Count; ++i) {
            // A sketch of its own, since the shapes are measured in sizes of the thing.
            const int side = int(unit * thing.Size * choice.Float(0.75f, 1.2f));
            Sketch one(side, side, float(side));
            thing.Draw(one, tint, choice.Float());
            // On a bridge things stay between 0.4 and 0.67, clear of both sides. Taking the size
            // off the far limit keeps them whole at the lower edge.
            const float from = isBridge ? Upper + 0.03f : 0, to = isBridge ? Lower - 0.03f : 1;
            sketch.Put(one, int(choice.Float() * float(width - side)),
                       int(Lerp(from * float(height), to * float(height) - float(side), choice.Float())));
        }
    }
    return sketch.Take();
}

Pixels DrawMosaic(int width, int height) {
    Sketch sketch(width, height, float(width));
    const Vector2 at(0.5f, 0.5f * float(height) / float(width));
    const Colour colour = Hex(0x6F7F8C), pale = Lerp(colour, Paper, 0.4f), dark = Lerp(colour, Black, 0.35f);
    // Every shape is laid out as if seen from straight above and then squeezed to 0.55 of its
    // height about the centre, so rings, tiles and stars lie on the same slanted floor.
    const auto lay = [&](const Shape& shape, const Colour& tint) {
        sketch.Fill(Stretch(shape, at, {1, 0.55f}), Fade(tint, 0.7f));
    };
    lay(Ring(at, 0.47f, 0.035f), dark);
    lay(Circle(at, 0.445f), colour);
    // 32 tiles, 11.25 degrees apart, go once around between the star and the border.
    for (int i = 0; i < 32; ++i) lay(Turn(Box(at - Vector2(0, 0.41f), {0.022f, 0.012f}), at, 11.25f * float(i)), pale);
    // A slightly larger dark star beneath the gold one serves as its outline.
    lay(Star(at, 8, 0.36f, 0.17f), dark);
    lay(Star(at, 8, 0.34f, 0.16f), Lerp(Gold, colour, 0.3f));
    lay(Circle(at, 0.12f), dark);
    lay(Star(at, 4, 0.11f, 0.05f), pale);
    return sketch.Take();
}

Pixels DrawWaves(uint32_t seed, int width, int height) {
    XorShift32 choice(seed);
    Sketch sketch(width, height, float(height));
    for (const float row : {0.3f, 0.75f}) {
        Vector2 at(choice.Float(0.15f, 0.55f), row + choice.Float(-0.1f, 0.1f));
        const Colour foam = Fade(White, choice.Float(0.08f, 0.3f));
        // The crests are 0.17 apart, twice the radius of the ring, so the arcs meet. The box
        // reaches only to 0.02 above the centre and leaves just the upper part of each ring.
        for (int crest = 0; crest < 2; ++crest, at.x += 0.17f)
            sketch.Fill(Common(Ring(at, 0.085f, 0.022f), Box(at - Vector2(0, 0.1f), {0.1f, 0.08f})), foam);
    }
    return sketch.Take();
}

}  // namespace Engine
