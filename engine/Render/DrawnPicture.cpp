#include "engine/Render/DrawnPicture.h"

#include "engine/Core/Random.h"
#include "engine/Render/DrawnThings.h"
#include "engine/Render/Sketch.h"

namespace Engine {
namespace {

using namespace Shapes;

// Colours that go together on a dark screen.
Colour Accent(XorShift32& choice) {
    static const uint32_t colours[] = {0xD8484A, 0xE0803A, 0xE3B341, 0x7FBF4D, 0x3FAE7C, 0x3AA8B8,
                                       0x4A86D8, 0x6C6BE0, 0xA45FD6, 0xD65FA6, 0x8C9BB0, 0xB98B62};
    return Hex(colours[choice.Next() % std::size(colours)]);
}

uint32_t Seed(std::string_view text) {
    uint32_t hash = 2166136261u;
    for (const char c : text) hash = (hash ^ static_cast<unsigned char>(c)) * 16777619u;
    // Names that differ in one letter still get different pictures.
    hash = (hash ^ hash >> 16) * 0x85EBCA6Bu;
    hash = (hash ^ hash >> 13) * 0xC2B2AE35u;
    return hash ^ hash >> 16;
}

// The parts, one over the other, with a dark line around the whole.
void Paint(Sketch& sketch, const Thing& thing, float relief) {
    for (const ThingPart& part : thing) sketch.Fill(Grow(part.Form, 0.018f), Ink);
    for (const ThingPart& part : thing) sketch.Fill(part.Form, part.Tint, relief);
}

// The same above what the sketch holds, with a shadow.
void PaintAbove(Sketch& sketch, const Thing& thing, float relief) {
    Sketch above = sketch.Empty();
    Paint(above, thing, relief);
    sketch.Lay(above, {0.012f, 0.035f}, 0.035f, 0.55f);
}

Pixels DrawIcon(std::string_view address, int width, int height) {
    XorShift32 choice(Seed(address));
    const Colour accent = Accent(choice), plate = Accent(choice);
    const float side = float(std::min(width, height));
    Sketch sketch(width, height, side);
    sketch.SetOrigin({(float(width) - side) / 2, (float(height) - side) / 2});
    const Shape square = Box({0.5f, 0.5f}, {0.5f, 0.5f}, 0.1f);
    sketch.Fill(square, Lerp(plate, Ink, 0.5f), Lerp(plate, Ink, 0.8f), 0.03f);
    sketch.Glow(Circle({0.5f, 0.45f}, 0.12f), Fade(Lerp(plate, White, 0.25f), 0.45f), 0.3f);
    PaintAbove(sketch, DrawnThing(choice.Next(), accent), 0.035f);
    return sketch.Take();
}

Pixels DrawSymbol(const Picture::Style& style, int width, int height) {
    const float side = float(std::min(width, height));
    Sketch sketch(width, height, side);
    sketch.SetOrigin({(float(width) - side) / 2, (float(height) - side) / 2});
    const Colour colour = Hex(style.Colour);
    // They mark a place on the ground, and hide nothing there.
    if (const bool warns = style.Thing == "Warning"; warns || style.Thing == "Circle") {
        const Vector2 centre(0.5f, 0.5f);
        const float line = warns ? 0.025f : 0.008f;
        sketch.Fill(Circle(centre, 0.485f), Fade(colour, warns ? 0.3f : 0.12f));
        sketch.Fill(Ring(centre, 0.49f - line / 2, line), Fade(colour, warns ? 0.9f : 0.7f));
        return sketch.Take();
    }
    Paint(sketch, DrawnThing(style.Thing, colour), 0.035f);
    return sketch.Take();
}

Pixels DrawEmblem(std::string_view address, int width, int height) {
    XorShift32 choice(Seed(address));
    const Colour accent = Accent(choice);
    const float side = float(std::min(width, height));
    Sketch sketch(width, height, side);
    const Vector2 centre(0.5f, 0.5f);
    sketch.Fill(Circle(centre, 0.495f), Lerp(Gold, White, 0.2f), Lerp(Gold, Black, 0.45f), 0.03f);
    sketch.Fill(Circle(centre, 0.44f), Lerp(accent, Ink, 0.35f), Lerp(accent, Ink, 0.8f));
    // Rays from the middle.
    const int rays = 5 + int(choice.Next() % 5);
    for (int i = 0; i < rays; ++i)
        sketch.Fill(Common(Circle(centre, 0.43f), Turn(Polygon({centre, {0.44f, 0.0f}, {0.56f, 0.0f}}), centre,
                                                       360.0f * float(i) / float(rays))),
                    Fade(Lerp(accent, White, 0.4f), 0.22f));
    Thing sign = DrawnThing(choice.Next(), Lerp(accent, White, 0.25f));
    for (ThingPart& part : sign) part.Form = Stretch(part.Form, centre, {0.72f, 0.72f});
    PaintAbove(sketch, sign, 0.03f);
    return sketch.Take();
}

// --- people

struct Look {
    Colour Skin, Hair, Cloth, Trim, Cape;
    uint32_t HairStyle, Headgear, Weapon;
    bool HasCape;

    explicit Look(std::string_view address) {
        XorShift32 choice(Seed(address));
        static const uint32_t skins[] = {0xF6D2B3, 0xEFC09A, 0xD69E73, 0xA8724C},
                              hairs[] = {0x2E2430, 0x5A3A25, 0x9A5B2E, 0xE0B35A,
                                         0xC9CED8, 0xB2413B, 0x4C6FB5, 0x7B4FA3};
        Skin = Hex(skins[choice.Next() % std::size(skins)]);
        Hair = Hex(hairs[choice.Next() % std::size(hairs)]);
        Cloth = Accent(choice);
        Cape = Lerp(Accent(choice), Black, 0.3f);
        Trim = choice.Next() % 2 ? Gold : Steel;
        HairStyle = choice.Next() % 4;
        Headgear = choice.Next() % 5;
        Weapon = choice.Next() % 4;
        HasCape = choice.Next() % 3 != 0;
    }
};

// A person within a square of size 1, looking to the right. `stride` swings the legs, `lift` raises the body, `swing`
// turns the arm with the weapon; all are 0 at rest.
Thing Person(const Look& look, float stride = 0, float lift = 0, float swing = 0) {
    const auto at = [&](float x, float y) { return Vector2(x, y - lift); };
    const Colour dark = Lerp(look.Cloth, Black, 0.35f), boots = Lerp(Wood, Black, 0.35f);
    Thing thing;
    const auto add = [&](Shape shape, const Colour& colour) { thing.push_back({std::move(shape), colour}); };

    if (look.HasCape)
        add(Polygon({at(0.4f, 0.5f), at(0.56f, 0.5f), at(0.6f, 0.8f), at(0.3f - stride * 0.3f, 0.86f)}, 0.02f),
            look.Cape);
    if (look.HairStyle == 1) add(Stroke(at(0.38f, 0.3f), at(0.3f, 0.6f), 0.075f), Lerp(look.Hair, Black, 0.2f));
    if (look.HairStyle == 2) add(Stroke(at(0.34f, 0.22f), at(0.24f, 0.42f), 0.05f), Lerp(look.Hair, Black, 0.2f));

    // The far arm and leg, the near leg, the body.
    add(Stroke(at(0.59f, 0.56f), at(0.64f + stride * 0.5f, 0.68f), 0.038f), dark);
    const Vector2 hipFar = at(0.55f, 0.74f), hipNear = at(0.45f, 0.74f);
    const auto leg = [&](Vector2 hip, float step, const Colour& colour) {
        const Vector2 foot(hip.x + step, 0.92f - std::max(0.0f, step * 0.25f));
        add(Stroke(hip, foot, 0.045f), colour);
        add(Stroke(foot, foot + Vector2(0.035f, 0.005f), 0.045f), boots);
    };
    leg(hipFar, -stride, dark);
    leg(hipNear, stride, Lerp(look.Cloth, Black, 0.2f));
    add(Polygon({at(0.41f, 0.52f), at(0.6f, 0.52f), at(0.62f, 0.76f), at(0.38f, 0.76f)}, 0.03f), look.Cloth);
    add(Polygon({at(0.47f, 0.5f), at(0.57f, 0.5f), at(0.52f, 0.64f)}, 0.01f), Lerp(look.Cloth, White, 0.35f));
    add(Box(at(0.5f, 0.7f), {0.13f, 0.022f}, 0.01f), boots);
    add(Circle(at(0.52f, 0.7f), 0.026f), look.Trim);

    // Head and hair.
    const Vector2 head = at(0.5f, 0.31f);
    add(Circle(head, 0.175f), look.Skin);
    for (const float x : {0.505f, 0.6f}) add(Stretch(Circle(at(x, 0.335f), 0.019f), at(x, 0.335f), {1, 1.7f}), Ink);
    add(Circle(at(0.511f, 0.325f), 0.007f), White);
    add(Circle(at(0.606f, 0.325f), 0.007f), White);
    add(Stroke(at(0.54f, 0.412f), at(0.572f, 0.41f), 0.006f), Lerp(look.Skin, Hex(0x7A2E2E), 0.7f));
    const Shape crest = Grow(Circle(head, 0.175f), 0.022f);
    add(Cut(crest, Join(Stretch(Circle(at(0.555f, 0.38f), 0.152f), at(0.555f, 0.38f), {1, 0.92f}),
                        Box(at(0.56f, 0.48f), {0.13f, 0.1f}))),
        look.Hair);
    if (look.HairStyle == 3)
        for (const float x : {0.36f, 0.46f, 0.56f})
            add(Polygon({at(x, 0.17f), at(x + 0.05f, 0.06f), at(x + 0.11f, 0.16f)}, 0.01f), look.Hair);
    if (look.Headgear == 1) {  // crown
        add(Polygon({at(0.36f, 0.08f), at(0.43f, 0.14f), at(0.5f, 0.05f), at(0.57f, 0.14f), at(0.64f, 0.08f),
                     at(0.62f, 0.2f), at(0.38f, 0.2f)}),
            Gold);
        add(Circle(at(0.5f, 0.16f), 0.018f), look.Cloth);
    } else if (look.Headgear == 2) {  // helmet
        add(Join(Stroke(at(0.5f, 0.1f), at(0.34f, 0.11f), 0.035f), Stroke(at(0.34f, 0.11f), at(0.25f, 0.27f), 0.03f)),
            look.Cloth);
        add(Common(Circle(head, 0.205f), Box(at(0.5f, 0.17f), {0.3f, 0.09f})), Steel);
        add(Stroke(at(0.31f, 0.26f), at(0.69f, 0.26f), 0.018f), look.Trim);
    } else if (look.Headgear == 3) {  // band
        add(Common(crest, Box(at(0.5f, 0.225f), {0.3f, 0.02f})), look.Trim);
    }

    // The near arm with what it holds.
    const Vector2 shoulder = at(0.42f, 0.56f), hand = at(0.37f, 0.71f);
    Thing arm;
    const auto hold = [&](Shape shape, const Colour& colour) { arm.push_back({std::move(shape), colour}); };
    const auto by = [&](float x, float y) { return hand + Vector2(x, y); };
    if (look.Weapon == 0) {  // sword
        hold(Polygon({by(-0.03f, -0.05f), by(0.03f, -0.05f), by(0.025f, -0.36f), by(0, -0.42f), by(-0.025f, -0.36f)}),
             Steel);
        hold(Stroke(by(-0.06f, -0.05f), by(0.06f, -0.05f), 0.015f), Gold);
    } else if (look.Weapon == 1) {  // spear
        hold(Stroke(by(0, 0.2f), by(0, -0.42f), 0.014f), Wood);
        hold(Polygon({by(-0.035f, -0.42f), by(0, -0.56f), by(0.035f, -0.42f)}), Steel);
    } else if (look.Weapon == 2) {  // staff
        hold(Stroke(by(0, 0.2f), by(0, -0.36f), 0.016f), Wood);
        hold(Ring(by(0, -0.42f), 0.055f, 0.02f), Gold);
        hold(Circle(by(0, -0.42f), 0.036f), look.Cape);
    } else {  // axe
        hold(Stroke(by(0, 0.08f), by(0, -0.32f), 0.016f), Wood);
        hold(Cut(Circle(by(0.03f, -0.26f), 0.1f), Circle(by(-0.06f, -0.26f), 0.07f)), Steel);
    }
    hold(Stroke(shoulder, hand, 0.042f), Lerp(look.Cloth, White, 0.12f));
    hold(Circle(hand, 0.04f), look.Skin);
    hold(Circle(shoulder, 0.062f), look.Trim);
    for (ThingPart& part : arm) add(Turn(part.Form, shoulder, -12 + swing), part.Tint);
    return thing;
}

Pixels DrawPortrait(std::string_view address, int width, int height) {
    Thing person = Person(Look(address));
    // The figure stands on the lower edge and fills the picture.
    const float unit = std::min(float(width) * 1.4f, float(height) * 1.02f);
    Sketch sketch(width, height, unit);
    const Vector2 shift(float(width) / unit / 2 - 0.47f, float(height) / unit - 0.985f);
    for (ThingPart& part : person) part.Form = [form = part.Form, shift](Vector2 p) { return form(p - shift); };
    PaintAbove(sketch, person, 0.022f);
    return sketch.Take();
}

Pixels DrawHead(std::string_view address, int width, int height) {
    const Look look(address);
    Thing person = Person(look);
    const float side = float(std::min(width, height));
    Sketch sketch(width, height, side);
    sketch.Fill(Box({0.5f, 0.5f}, {0.5f, 0.5f}, 0.06f), Lerp(look.Cape, White, 0.25f), Lerp(look.Cape, Ink, 0.6f));
    sketch.Glow(Circle({0.5f, 0.4f}, 0.2f), Fade(White, 0.25f), 0.3f);
    for (ThingPart& part : person)
        part.Form = [form = part.Form](Vector2 p) { return form(p * 0.56f + Vector2(0.215f, 0.06f)) / 0.56f; };
    PaintAbove(sketch, person, 0.03f);
    return sketch.Take();
}

// --- places

// The height of a range of hills, -1 to 1, the same for the same seed.
float Hills(float x, uint32_t seed, float detail) {
    XorShift32 choice(seed);
    float sum = 0, weight = 0;
    for (float wave = 1, part = 1; wave < detail; wave *= 2.1f, part *= 0.55f) {
        sum += part * std::sin(x * wave * 3 + choice.Float() * 6.28f);
        weight += part;
    }
    return sum / weight;
}

Pixels DrawScenery(std::string_view address, int width, int height) {
    XorShift32 choice(Seed(address));
    static const uint32_t skies[][3] = {{0x1B2450, 0x6B5B95, 0xF0A58F},
                                        {0x20426B, 0x5F9BC4, 0xE8EBD2},
                                        {0x10142E, 0x2C3A6B, 0x6E86B5},
                                        {0x3A1C3F, 0x9C3F4F, 0xF2B05E},
                                        {0x173B3F, 0x3F8A7E, 0xDDE6B0}};
    const auto& sky = skies[choice.Next() % std::size(skies)];
    const Colour high = Hex(sky[0]), middle = Hex(sky[1]), low = Hex(sky[2]);
    Sketch sketch(width, height, float(height));
    const float wide = float(width) / float(height);
    sketch.Each([&](Vector2 p) {
        return p.y < 0.4f ? Lerp(high, middle, p.y / 0.4f) : Lerp(middle, low, (p.y - 0.4f) / 0.35f);
    });
    const Vector2 sun(wide * choice.Float(0.2f, 0.8f), choice.Float(0.2f, 0.42f));
    sketch.Glow(Circle(sun, 0.1f), Fade(Lerp(low, White, 0.4f), 0.5f), 0.28f);
    sketch.Fill(Circle(sun, 0.055f), Lerp(low, White, 0.75f));
    for (int i = 0; i < 60; ++i)
        sketch.Fill(Circle({choice.Float() * wide, choice.Float() * 0.35f}, choice.Float(0.0006f, 0.002f)),
                    Fade(White, 0.5f));

    const Colour near = Lerp(high, Ink, 0.55f);
    constexpr int Ranges = 5;
    for (int range = 0; range < Ranges; ++range) {
        const float t = float(range) / (Ranges - 1), base = 0.5f + 0.42f * t, rise = 0.11f * (1 - 0.5f * t);
        const uint32_t seed = choice.Next();
        std::vector<float> edge(static_cast<size_t>(width));
        for (size_t x = 0; x < edge.size(); ++x)
            edge[x] = base + rise * Hills(float(x) / float(height), seed, range < 3 ? 60.0f : 12.0f);
        const Colour top = Lerp(Lerp(middle, low, 0.4f), near, 0.25f + 0.75f * t);
        sketch.Each([&](Vector2 p) {
            const float x = std::min(p.x * float(height), float(width) - 1), depth = p.y - edge[size_t(x)];
            // Mist gathers at the foot of each range.
            return Fade(Lerp(top, Lerp(top, low, 0.35f * (1 - t)), Clamp01((p.y - base) * 5)),
                        Clamp01(depth * float(height) + 0.5f));
        });
        if (range != 2) continue;
        // A castle on the middle range.
        const float x = wide * choice.Float(0.25f, 0.75f), foot = edge[size_t(x * float(height))] + 0.03f;
        for (const auto& [dx, tall, half] :
             {std::tuple(-0.07f, 0.1f, 0.014f), std::tuple(0.0f, 0.17f, 0.022f), std::tuple(0.07f, 0.12f, 0.014f)}) {
            sketch.Fill(Box({x + dx, foot - tall / 2}, {half, tall / 2}), top);
            sketch.Fill(Polygon({{x + dx - half * 1.5f, foot - tall},
                                 {x + dx, foot - tall - half * 3.2f},
                                 {x + dx + half * 1.5f, foot - tall}}),
                        top);
            sketch.Fill(Box({x + dx, foot - tall * 0.75f}, {half * 0.2f, half * 0.4f}), Fade(Gold, 0.9f));
        }
        sketch.Fill(Box({x, foot - 0.025f}, {0.08f, 0.03f}), top);
    }
    return sketch.Take();
}

// Smooth random heights that join at the edges of the picture.
float Noise(Vector2 p, int cells, uint32_t seed) {
    const auto value = [&](int x, int y) {
        XorShift32 cell(seed + uint32_t((x + cells) % cells) * 7919u + uint32_t((y + cells) % cells) * 104729u);
        cell.Next();
        return cell.Float();
    };
    const Vector2 at = p * float(cells), floor = glm::floor(at);
    Vector2 t = at - floor;
    t = t * t * (3.0f - 2.0f * t);
    const int x = int(floor.x), y = int(floor.y);
    return Lerp(Lerp(value(x, y), value(x + 1, y), t.x), Lerp(value(x, y + 1), value(x + 1, y + 1), t.x), t.y);
}

Pixels DrawGround(std::string_view address, int width, int height) {
    // Tiles of one family differ in their number only, and share their colours.
    XorShift32 family(Seed(address.substr(0, address.find_last_not_of("0123456789.png") + 1))), choice(Seed(address));
    static const uint32_t grounds[][2] = {
        {0x4F6B3A, 0x6E8A4A}, {0x8A7548, 0xA8935F}, {0x5B5A4E, 0x77766A}, {0x3F5E4C, 0x5B8064}, {0x6B4F3C, 0x876850}};
    const auto& ground = grounds[family.Next() % std::size(grounds)];
    const Colour dark = Hex(ground[0]), light = Hex(ground[1]);
    const uint32_t seed = choice.Next();
    Sketch sketch(width, height, float(width));
    const Vector2 size(1, float(height) / float(width));
    sketch.Each([&](Vector2 p) {
        const Vector2 at = p / size;
        const float tone =
            0.55f * Noise(at, 5, seed) + 0.3f * Noise(at, 17, seed + 1) + 0.15f * Noise(at, 90, seed + 2);
        return Lerp(dark, light, Clamp01((tone - 0.25f) * 2));
    });
    for (int i = 0; i < 220; ++i) {
        const Vector2 at = Vector2(choice.Float(0.02f, 0.98f), choice.Float(0.02f, 0.98f)) * size;
        if (i % 6 == 0) {
            const float stone = choice.Float(0.002f, 0.006f);
            sketch.Fill(Stretch(Circle(at, stone), at, {1.4f, 0.9f}), Lerp(light, Steel, 0.45f), 0.002f);
            continue;
        }
        for (const float lean : {-0.004f, 0.0f, 0.004f})
            sketch.Fill(Stroke(at, at + Vector2(lean, choice.Float(-0.011f, -0.006f)), 0.0009f),
                        Lerp(dark, Black, 0.2f));
    }
    return sketch.Take();
}

// --- battle effects

// One moment of an effect; t runs from 0 to 1.
void DrawMoment(Sketch& sketch, std::string_view address, float t) {
    XorShift32 choice(Seed(address));
    const Colour accent = Accent(choice), core = Lerp(accent, White, 0.75f);
    const Vector2 centre(0.5f, 0.5f);
    const float fade = std::min(1.0f, 2 * (1 - t));
    const uint32_t kind = choice.Next() % 3;
    if (kind == 0) {  // a burst
        sketch.Glow(Circle(centre, 0.12f + 0.2f * t), Fade(accent, 0.75f * fade), 0.14f);
        sketch.Glow(Circle(centre, 0.12f * (1 - t)), Fade(core, fade), 0.06f);
        sketch.Fill(Ring(centre, 0.1f + 0.33f * t, 0.05f * (1 - t) + 0.004f), Fade(core, 0.9f * fade));
        for (int i = 0; i < 9; ++i) {
            const float angle = choice.Float() * 6.28f, from = 0.1f + 0.25f * t, to = from + 0.13f * (1 - t) + 0.02f;
            const Vector2 way(std::cos(angle), std::sin(angle));
            sketch.Fill(Stroke(centre + way * from, centre + way * to, 0.012f), Fade(core, fade));
        }
    } else if (kind == 1) {  // a blow
        const float turn = -70 + 140 * t;
        const Shape arc = Turn(Cut(Circle({0.48f, 0.5f}, 0.4f), Circle({0.34f, 0.5f}, 0.4f)), centre, turn);
        sketch.Glow(arc, Fade(accent, 0.7f * fade), 0.05f);
        sketch.Fill(arc, Fade(core, fade));
    } else {  // a flying ball
        const float beat = 0.02f * std::sin(t * 6.28f);
        for (int i = 0; i < 5; ++i) {
            const float back = 0.07f * float(i);
            const Vector2 at(0.62f - back, 0.5f + 0.03f * std::sin(t * 6.28f + float(i)));
            sketch.Glow(Circle(at, 0.1f - 0.016f * float(i)), Fade(accent, 0.6f - 0.1f * float(i)), 0.06f);
        }
        sketch.Fill(Circle({0.64f, 0.5f}, 0.085f + beat), core);
    }
}

Pixels DrawShadow(int width, int height) {
    Sketch sketch(width, height, float(std::min(width, height)));
    const Vector2 centre(0.5f, 0.5f);
    sketch.Glow(Stretch(Circle(centre, 0.2f), centre, {1.5f, 0.5f}), Fade(Ink, 0.7f), 0.1f);
    return sketch.Take();
}

}  // namespace

Pixels DrawPicture(std::string_view address, const Picture::Style& style, int width, int height) {
    switch (style.Kind) {
        case DrawnKind::Icon: return DrawIcon(address, width, height);
        case DrawnKind::Symbol: return DrawSymbol(style, width, height);
        case DrawnKind::Emblem: return DrawEmblem(address, width, height);
        case DrawnKind::Portrait: return DrawPortrait(address, width, height);
        case DrawnKind::Head: return DrawHead(address, width, height);
        case DrawnKind::Scenery: return DrawScenery(address, width, height);
        case DrawnKind::Ground: return DrawGround(address, width, height);
        case DrawnKind::Effect: return DrawSheet(address, style, 1, 1, width, height);
        case DrawnKind::Shadow: return DrawShadow(width, height);
        case DrawnKind::Nothing: break;
    }
    return {width, height, std::vector<uint8_t>(size_t(width) * size_t(height) * 4)};
}

Pixels DrawSheet(std::string_view address, const Picture::Style& style, int across, int down, int width, int height) {
    const DrawnKind kind = style.Kind;
    const Vector2 frame(float(width / across), float(height / down));
    if (kind == DrawnKind::Nothing || kind == DrawnKind::Shadow) return DrawPicture(address, style, width, height);
    Sketch sketch(width, height, std::min(frame.x, frame.y));
    sketch.SetFrame(frame);
    Sketch people = sketch.Empty();
    const Look look(address);
    for (int row = 0; row < down; ++row)
        for (int column = 0; column < across; ++column) {
            sketch.SetOrigin({frame.x * float(column), frame.y * float(row)});
            if (kind == DrawnKind::Effect) {
                DrawMoment(sketch, address, (float(row * across + column) + 0.5f) / float(across * down));
                continue;
            }
            if (kind == DrawnKind::Symbol) {  // a thing for each row
                Paint(sketch, DrawnThing(style.Thing + std::to_string(row + 1), Hex(style.Colour)), 0.03f);
                continue;
            }
            people.SetOrigin({frame.x * float(column), frame.y * float(row)});
            const float t = float(column) / float(across), wave = std::sin(t * 2 * Pi);
            if (row == 0)
                Paint(people, Person(look, 0, 0.008f * wave, 2 * wave), 0.02f);
            else if (row == 1)
                Paint(people, Person(look, 0.085f * wave, 0.02f * std::abs(wave), -8 * wave), 0.02f);
            else  // back, then quickly forward
                Paint(people, Person(look, 0.04f, 0, t < 0.4f ? -100 * t : -40 + 280 * std::min(t - 0.4f, 0.4f)),
                      0.02f);
        }
    sketch.Lay(people, {0.01f, 0.02f}, 0.03f, 0.5f);
    return sketch.Take();
}

}  // namespace Engine
