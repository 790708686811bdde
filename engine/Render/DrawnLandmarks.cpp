/*
 * Builds castles, trees, tents and other sights for a landscape out of a few flat shapes. Each
 * sight has a function that returns a Thing, a list of shapes with a tint each, and a table at the
 * end ties names to these functions. DrawnLandmark looks up the first word it gets and calls the
 * function found there. Nothing is painted here: the caller fills the parts in list order, so
 * whatever is in front has to come later in its list. Places run from 0 to 1, with y growing
 * downwards and the ground at 1.
 */
#include "engine/Render/DrawnLandmarks.h"

namespace Engine {
namespace {

using namespace Shapes;

// Many sights mix their own shades from these with Lerp, so a change here shifts those as well.
constexpr Colour Light{1, 0.8f, 0.42f, 1};
const Colour Stone = Hex(0x9A97A6), Dark = Hex(0x4A4658), Leaf = Hex(0x5E8A4C), Roof = Hex(0x9C4A3C);

// `top` is the tip and `half` half the width of the base, which lies `height` below it. From {0.5,
// 0.4}, 0.33 and 0.6 give a base on the ground from 0.17 to 0.83.
Shape Triangle(Vector2 top, float half, float height) {
    return Polygon({top, {top.x + half, top.y + height}, {top.x - half, top.y + height}});
}
// A round head on a straight shaft that runs on to 1.1, past the ground, so that no gap shows at
// its foot. Arch(0.5, 0.8, 0.05) is a circle around y 0.85 and a box from there down. To get a
// window, something painted later has to cover the lower part.
Shape Arch(float x, float top, float half) {
    return Join(Circle({x, top + half}, half), Box({x, (top + half + 1.1f) / 2}, {half, (1.1f - top - half) / 2}));
}
// Roof and window are measured in `half`, so they keep their proportions at any width. The roof
// rises 3.2 times `half` above `top`: with 0.36 and 0.1 its tip is at 0.04, close to the upper
// edge of the square.
void AddTower(Thing& thing, float x, float top, float half, const Colour& roof = Roof) {
    thing.push_back({Box({x, (top + 1) / 2}, {half, (1 - top) / 2}), Stone});
    thing.push_back({Triangle({x, top - 3.2f * half}, 1.5f * half, 3.2f * half), roof});
    thing.push_back({Box({x, top + 1.6f * half}, {0.24f * half, 0.5f * half}), Light});
}

// The wall covers the inner sides of the outer towers, and the middle tower covers the wall, so it
// seems to stand in front.
Thing Castle() {
    Thing thing;
    for (const float x : {0.22f, 0.78f}) AddTower(thing, x, 0.5f, 0.07f);
    thing.push_back({Box({0.5f, 0.84f}, {0.3f, 0.16f}), Stone});
    AddTower(thing, 0.5f, 0.36f, 0.1f);
    thing.push_back({Arch(0.5f, 0.8f, 0.05f), Dark});
    return thing;
}
// Box by box, `teeth` of them between the ends.
void AddBattlements(Thing& thing, float x, float top, float half, int teeth, const Colour& colour) {
    // Teeth and gaps are equally wide, with a tooth at either end, which makes 2 * teeth - 1
    // pieces of twice `width`. For 3 teeth on a half of 0.08, `width` is 0.016 and the centres lie
    // at -0.064, 0 and 0.064 from x, flush with the wall's ends. There has to be at least one
    // tooth.
    const float width = half / (2 * float(teeth) - 1);
    // A tooth reaches 0.005 below `top`, into the wall, so that no seam shows.
    for (int i = 0; i < teeth; ++i)
        thing.push_back({Box({x - half + width * float(4 * i + 1), top - 0.02f}, {width, 0.025f}), colour});
}
// From back to front: flag, corner towers, outer wall, main tower. The body of the main tower
// starts where the flagpole ends.
Thing Keep() {
    const Colour wall = Lerp(Stone, Paper, 0.35f), shade = Lerp(wall, Dark, 0.35f);
    Thing thing{
        {Stroke({0.5f, 0.04f}, {0.5f, 0.3f}, 0.01f), Wood},
        {Polygon({{0.51f, 0.05f}, {0.74f, 0.09f}, {0.66f, 0.13f}, {0.74f, 0.18f}, {0.51f, 0.18f}}), Hex(0x3F73CF)}};
    for (const float x : {0.08f, 0.92f}) {
        thing.push_back({Box({x, 0.78f}, {0.08f, 0.22f}), shade});
        AddBattlements(thing, x, 0.56f, 0.08f, 3, shade);
    }
    thing.push_back({Box({0.5f, 0.85f}, {0.42f, 0.15f}), shade});
    AddBattlements(thing, 0.5f, 0.7f, 0.42f, 9, shade);
    thing.push_back({Box({0.5f, 0.65f}, {0.2f, 0.35f}), wall});
    thing.push_back({Box({0.5f, 0.32f}, {0.235f, 0.03f}), wall});
    AddBattlements(thing, 0.5f, 0.3f, 0.235f, 5, wall);
    // These arches run down to the ground too. The box after them covers them from 0.58 on, which
    // leaves windows from 0.44 to 0.58, and the door must come after that box or it would vanish
    // as well.
    for (const float x : {0.4f, 0.5f, 0.6f}) thing.push_back({Arch(x, 0.44f, 0.018f), Light});
    thing.push_back({Box({0.5f, 0.79f}, {0.2f, 0.21f}), wall});  // below the windows
    thing.push_back({Arch(0.5f, 0.74f, 0.065f), Dark});
    for (const float x : {0.46f, 0.5f, 0.54f}) thing.push_back({Box({x, 0.9f}, {0.005f, 0.12f}), Wood});
    return thing;
}
Thing Forge() {
    const Colour wall = Lerp(Stone, Dark, 0.45f), fire = Hex(0xFF8A3A);
    Thing thing;
    // The first entry names the type, and the others are converted to it. Higher puffs are larger
    // and farther to the right, as if they drifted.
    for (const auto& [x, y, size] : {std::tuple(0.78f, 0.2f, 0.035f), {0.83f, 0.13f, 0.05f}, {0.92f, 0.07f, 0.065f}})
        thing.push_back({Circle({x, y}, size), Fade(Paper, 0.35f)});
    // Before the wall and the roof, so that the chimney seems to rise from behind them.
    thing.push_back({Box({0.78f, 0.5f}, {0.07f, 0.24f}), wall});
    thing.push_back({Box({0.78f, 0.27f}, {0.09f, 0.025f}), Lerp(wall, White, 0.2f)});
    thing.push_back({Box({0.5f, 0.78f}, {0.42f, 0.22f}), wall});
    thing.push_back({Polygon({{0.16f, 0.36f}, {0.84f, 0.36f}, {0.98f, 0.6f}, {0.02f, 0.6f}}), Roof});
    // The fire shines through the open front, and an anvil stands before it.
    thing.push_back({Arch(0.46f, 0.64f, 0.24f), fire});
    // Its head begins 0.1 below that of the fire and it is narrower, so the fire stays visible as
    // a rim around it.
    thing.push_back({Arch(0.46f, 0.74f, 0.14f), Light});
    thing.push_back({Join(Polygon({{0.26f, 0.8f}, {0.6f, 0.8f}, {0.6f, 0.87f}, {0.38f, 0.87f}}),
                          Polygon({{0.44f, 0.86f}, {0.54f, 0.86f}, {0.6f, 1}, {0.38f, 1}})),
                     Dark});
    return thing;
}
Thing Mill() {
    const Vector2 hub(0.5f, 0.44f);
    Thing thing{{Polygon({{0.43f, 0.42f}, {0.57f, 0.42f}, {0.64f, 1}, {0.36f, 1}}), Hex(0xC9B79A)},
                {Triangle({0.5f, 0.27f}, 0.11f, 0.16f), Roof},
                {Arch(0.5f, 0.84f, 0.045f), Dark},
                {Box({0.5f, 0.64f}, {0.025f, 0.035f}), Light}};
    // Each sail is laid out pointing straight up from the hub, then turned about it by degrees.
    // The canvas lies 0.02 to 0.12 beside its arm, so both need the same turn to stay together.
    for (const float angle : {25.0f, 115.0f, 205.0f, 295.0f}) {
        thing.push_back({Turn(Box({hub.x + 0.07f, hub.y - 0.24f}, {0.05f, 0.15f}), hub, angle), Paper});
        thing.push_back({Turn(Stroke(hub, {hub.x, hub.y - 0.4f}, 0.012f), hub, angle), Wood});
    }
    return thing;
}
Thing Bridge() {
    Shape wall = Box({0.5f, 0.82f}, {0.5f, 0.18f});
    // The openings are cut out of the wall, not painted on it, so the landscape shows through
    // them.
    for (const float x : {0.2f, 0.5f, 0.8f}) wall = Cut(wall, Arch(x, 0.74f, 0.11f));
    Thing thing{{wall, Stone}, {Box({0.5f, 0.64f}, {0.52f, 0.025f}), Lerp(Stone, White, 0.3f)}};
    for (const float x : {0.04f, 0.96f}) AddTower(thing, x, 0.42f, 0.06f);
    return thing;
}
// The pillars leave 0.32 to 0.68 open and the fire fills 0.34 to 0.66, which keeps a thin dark
// frame around it.
Thing Gate() {
    Thing thing{{Box({0.5f, 0.68f}, {0.26f, 0.32f}), Dark}, {Arch(0.5f, 0.5f, 0.16f), Hex(0xFF8A3A)}};
    for (const float x : {0.22f, 0.78f}) {
        thing.push_back({Box({x, 0.6f}, {0.1f, 0.4f}), Lerp(Dark, Stone, 0.4f)});
        for (const float tooth : {-0.08f, 0.0f, 0.08f})
            thing.push_back({Box({x + tooth, 0.18f}, {0.022f, 0.03f}), Lerp(Dark, Stone, 0.4f)});
        thing.push_back({Box({x, 0.4f}, {0.018f, 0.05f}), Light});
    }
    for (const float x : {0.42f, 0.5f, 0.58f}) thing.push_back({Box({x, 0.75f}, {0.008f, 0.25f}), Dark});
    return thing;
}
Thing Orchard() {
    Thing thing;
    for (const auto& [x, size, tint] : {std::tuple(0.14f, 0.12f, 0xA8603Au),
                                        {0.86f, 0.13f, 0xA8603Au},
                                        {0.37f, 0.16f, 0xC77B3Fu},
                                        {0.65f, 0.17f, 0xB5683Au}}) {
        // A tree is 3.4 sizes high. At size 0.17 the crown starts at 0.422 with its centre at
        // 0.592; the trunk ends there and the crown hides its end.
        const float top = 1 - 3.4f * size;
        thing.push_back({Stroke({x, 1}, {x, top + size}, 0.12f * size), Dark});
        thing.push_back({Join(Circle({x, top + size}, size), Circle({x + 0.5f * size, top + 1.5f * size}, 0.7f * size)),
                         Hex(tint)});
        // One number moves a fruit both sideways and down, so the three lie on a slant through the
        // crown. The farthest is about 0.71 sizes from the centre, still inside.
        for (const float turn : {-0.4f, 0.1f, 0.5f})
            thing.push_back({Circle({x + turn * size, top + (1 + turn) * size}, 0.1f * size), Light});
    }
    return thing;
}
Thing Pines() {
    Thing thing;
    // The tall tree in the middle comes last and overlaps the others. Size also sets the shade: at
    // 0.5 a tree is mixed 0.46 with Dark, at 0.9 only 0.3, so the small ones seem farther off.
    for (const auto& [x, size] : {std::pair(0.1f, 0.5f), {0.9f, 0.55f}, {0.3f, 0.7f}, {0.7f, 0.75f}, {0.5f, 0.9f}})
        for (const float step : {0.0f, 0.25f, 0.5f})
            thing.push_back({Triangle({x, 1 - size + step * size}, (0.12f + 0.16f * step) * size, 0.4f * size),
                             Lerp(Leaf, Dark, 0.3f + 0.4f * (0.9f - size))});
    return thing;
}
Thing DeadTrees() {
    Thing thing;
    for (const auto& [x, size] : {std::pair(0.2f, 0.55f), {0.82f, 0.6f}, {0.5f, 0.85f}}) {
        const float top = 1 - size;
        // `at` is how far down the trunk a branch starts and `reach` how far it goes sideways,
        // negative to the left, both in sizes of the tree. It ends 0.25 sizes higher than it
        // starts: on the tallest tree the last branch ends at y 0.0055, just inside the square.
        for (const auto& [at, reach] : {std::pair(0.5f, -0.32f), {0.35f, 0.3f}, {0.15f, -0.2f}, {0.08f, 0.16f}})
            thing.push_back(
                {Stroke({x, top + at * size}, {x + reach * size, top + (at - 0.25f) * size}, 0.014f), Dark});
        thing.push_back({Polygon({{x, top - 0.05f}, {x + 0.035f, 1}, {x - 0.035f, 1}}), Dark});
    }
    return thing;
}
// The beams run past both sides of the square and count on being cut at the edge of the sketch.
// They come first, so the lamp covers the point where they meet.
Thing Beacon() {
    return {{Polygon({{0.5f, 0.21f}, {1.3f, 0.02f}, {1.3f, 0.3f}}), Fade(Light, 0.35f)},
            {Polygon({{0.5f, 0.21f}, {-0.3f, 0.12f}, {-0.3f, 0.4f}}), Fade(Light, 0.35f)},
            {Polygon({{0.43f, 0.28f}, {0.57f, 0.28f}, {0.64f, 1}, {0.36f, 1}}), Paper},
            {Polygon({{0.415f, 0.46f}, {0.585f, 0.46f}, {0.6f, 0.62f}, {0.4f, 0.62f}}), Roof},
            {Box({0.5f, 0.28f}, {0.1f, 0.015f}), Dark},
            {Box({0.5f, 0.22f}, {0.05f, 0.05f}), Light},
            {Triangle({0.5f, 0.07f}, 0.08f, 0.1f), Roof},
            {Arch(0.5f, 0.88f, 0.04f), Dark}};
}
Thing Bell() {
    const Vector2 foot(0.5f, 0.9f);
    const Colour bronze = Hex(0xB98A45);
    // Turned first and cut afterwards: the bell leans, but the cut at 0.96 stays level, as if it
    // were stuck in the ground. A part that skipped this would not lean with the rest.
    const auto tilt = [&](const Shape& shape) {
        return Common(Turn(shape, foot, 16), Box({0.5f, 0.5f}, {0.5f, 0.46f}));
    };
    return {{tilt(Ring({0.5f, 0.22f}, 0.06f, 0.03f)), Lerp(bronze, Black, 0.3f)},
            {tilt(Join(Stretch(Circle({0.5f, 0.45f}, 0.18f), {0.5f, 0.45f}, {1, 1}),
                       Polygon({{0.32f, 0.45f}, {0.68f, 0.45f}, {0.78f, 1}, {0.22f, 1}}))),
             bronze},
            {tilt(Box({0.5f, 0.62f}, {0.2f, 0.018f})), Lerp(bronze, White, 0.35f)},
            {tilt(Stroke({0.4f, 0.42f}, {0.36f, 0.8f}, 0.014f)), Lerp(bronze, White, 0.35f)}};
}
// The mast ends at 0.82, below the hull's edge at 0.8, so the hull has to come later to hide its
// foot.
Thing Wreck() {
    return {{Stroke({0.44f, 0.82f}, {0.36f, 0.22f}, 0.018f), Wood},
            {Stroke({0.36f, 0.24f}, {0.2f, 0.46f}, 0.016f), Wood},
            {Polygon({{0.38f, 0.3f}, {0.66f, 0.48f}, {0.58f, 0.52f}, {0.62f, 0.66f}, {0.42f, 0.7f}}), Paper},
            {Polygon({{0.08f, 0.7f}, {0.3f, 0.8f}, {0.7f, 0.8f}, {0.94f, 0.62f}, {0.8f, 1}, {0.24f, 1}}), Wood},
            {Stroke({0.16f, 0.83f}, {0.86f, 0.83f}, 0.012f), Lerp(Wood, Black, 0.4f)}};
}
Thing SaltHeaps() {
    const Colour salt = Hex(0xF2F0EA);
    // The last of these is the shaded side of the front heap. It shares the tip and the right
    // corner, 0.5 + 0.33 = 0.83, so the two have to be changed together.
    Thing thing{{Triangle({0.24f, 0.6f}, 0.24f, 0.4f), Lerp(salt, Stone, 0.25f)},
                {Triangle({0.78f, 0.54f}, 0.27f, 0.46f), Lerp(salt, Stone, 0.35f)},
                {Triangle({0.5f, 0.4f}, 0.33f, 0.6f), salt},
                {Polygon({{0.5f, 0.4f}, {0.83f, 1}, {0.55f, 1}}), Lerp(salt, Stone, 0.4f)}};
    thing.push_back({Stroke({0.3f, 0.3f}, {0.36f, 1}, 0.012f), Wood});
    thing.push_back({Polygon({{0.3f, 0.28f}, {0.06f, 0.36f}, {0.31f, 0.44f}}), Roof});
    return thing;
}
Thing Glass() {
    Thing thing;
    for (const auto& [x, top, lean, tint] : {std::tuple(0.2f, 0.58f, -0.07f, 0x9FD8E0u),
                                             {0.84f, 0.5f, 0.08f, 0xB9C8F0u},
                                             {0.38f, 0.34f, -0.05f, 0xC6F0EAu},
                                             {0.62f, 0.18f, 0.05f, 0xE3F6FFu}}) {
        const Colour glass = Hex(tint);
        thing.push_back({Polygon({{x + lean, top}, {x + 0.09f, 0.72f}, {x + 0.06f, 1}, {x - 0.08f, 1}}), glass});
        // Three of the shard's own corners, so the shade follows its right edge exactly.
        thing.push_back({Polygon({{x + lean, top}, {x + 0.09f, 0.72f}, {x + 0.06f, 1}}), Lerp(glass, Dark, 0.35f)});
    }
    return thing;
}
Thing Quarry() {
    const Colour flame = Hex(0x7FD8FF);
    Thing thing;
    // Each step is 0.16 higher than the one before but 0.17 thick, so they overlap a little. The
    // right end of a lower step stays free as a ledge.
    for (const auto& [x, y, half] : {std::tuple(0.5f, 0.92f, 0.48f), {0.4f, 0.76f, 0.34f}, {0.3f, 0.6f, 0.2f}}) {
        thing.push_back({Box({x, y}, {half, 0.085f}), Stone});
        thing.push_back({Box({x, y - 0.075f}, {half, 0.012f}), Lerp(Stone, White, 0.4f)});
        thing.push_back({Box({x + 0.3f * half, y + 0.01f}, {0.008f, 0.07f}), Dark});
    }
    // The feet belong to the ledges, whose upper edges are at 0.835, 0.675 and 0.515; a step that
    // moves has to take its flame along.
    for (const auto& [x, foot, size] : {std::tuple(0.86f, 0.84f, 0.1f), {0.64f, 0.68f, 0.08f}, {0.3f, 0.52f, 0.12f}}) {
        thing.push_back(
            {Join(Circle({x, foot - size}, size), Triangle({x, foot - 3.4f * size}, 0.9f * size, 2.1f * size)), flame});
        thing.push_back({Circle({x, foot - 0.8f * size}, 0.5f * size), White});
    }
    return thing;
}
Thing Ferry() {
    return {{Stroke({0.76f, 0.2f}, {0.7f, 1}, 0.014f), Wood},
            {Stroke({0.2f, 0.34f}, {0.24f, 0.85f}, 0.016f), Wood},
            {Circle({0.2f, 0.4f}, 0.15f), Fade(Light, 0.3f)},
            {Box({0.2f, 0.4f}, {0.045f, 0.06f}, 0.02f), Light},
            {Polygon({{0.02f, 0.74f}, {0.2f, 0.82f}, {0.74f, 0.82f}, {0.96f, 0.72f}, {0.82f, 1}, {0.16f, 1}}), Wood},
            {Stroke({0.1f, 0.85f}, {0.88f, 0.85f}, 0.013f), Paper}};
}
Thing Reeds() {
    Thing thing;
    for (const auto& [x, top] :
         {std::pair(0.12f, 0.45f), {0.26f, 0.2f}, {0.4f, 0.36f}, {0.55f, 0.1f}, {0.7f, 0.3f}, {0.86f, 0.42f}}) {
        thing.push_back({Stroke({x - 0.04f, 1}, {x + 0.02f, top}, 0.01f), Leaf});
        thing.push_back({Stroke({x + 0.04f, 1}, {x + 0.13f, top + 0.3f}, 0.012f), Lerp(Leaf, Dark, 0.25f)});
        // The head stops 0.05 short of the top, so the tip of the stem looks out above it.
        thing.push_back({Stroke({x + 0.012f, top + 0.2f}, {x + 0.02f, top + 0.05f}, 0.03f), Wood});
    }
    return thing;
}
Thing Tents() {
    Thing thing{{Stroke({0.52f, 0.12f}, {0.52f, 1}, 0.012f), Wood},
                {Polygon({{0.53f, 0.13f}, {0.8f, 0.2f}, {0.53f, 0.3f}}), Hex(0xD8484A)}};
    // Cloth and stripe share one tip, the opening starts lower, and all three end at 1. Stripe and
    // opening are shares of `half` and follow the width of the tent.
    for (const auto& [x, half, tint] : {std::tuple(0.24f, 0.24f, 0x4A86D8u), {0.74f, 0.27f, 0xC9A24Bu}}) {
        thing.push_back({Triangle({x, 0.48f}, half, 0.52f), Hex(tint)});
        thing.push_back({Triangle({x, 0.48f}, 0.35f * half, 0.52f), Lerp(Hex(tint), White, 0.4f)});
        thing.push_back({Triangle({x, 0.7f}, 0.2f * half, 0.3f), Dark});
    }
    return thing;
}
Thing BellTower() {
    // Light fills the belfry, then bell and posts stand before it; roof and ledge come later and
    // cover its upper and lower edges.
    return {{Box({0.5f, 0.7f}, {0.15f, 0.3f}), Stone},
            {Box({0.5f, 0.34f}, {0.17f, 0.09f}), Light},
            {Join(Circle({0.5f, 0.34f}, 0.05f), Triangle({0.5f, 0.28f}, 0.08f, 0.13f)), Hex(0xB98A45)},
            {Join(Box({0.36f, 0.34f}, {0.025f, 0.09f}), Box({0.64f, 0.34f}, {0.025f, 0.09f})), Stone},
            {Triangle({0.5f, 0.04f}, 0.23f, 0.22f), Roof},
            {Box({0.5f, 0.44f}, {0.19f, 0.015f}), Lerp(Stone, White, 0.3f)},
            {Arch(0.5f, 0.82f, 0.06f), Dark}};
}
Thing Market() {
    Thing thing;
    for (const auto& [x, tint] : {std::pair(0.26f, 0x3FAE7Cu), {0.76f, 0xC9504Au}}) {
        for (const float side : {-0.18f, 0.18f}) thing.push_back({Box({x + side, 0.76f}, {0.01f, 0.24f}), Wood});
        thing.push_back({Box({x, 0.88f}, {0.2f, 0.1f}), Wood});
        for (const auto& [goods, colour] : {std::pair(-0.1f, 0xF2C84Bu), {0.0f, 0x8A6BC0u}, {0.1f, 0x3AA8B8u}})
            thing.push_back({Circle({x + goods, 0.74f}, 0.042f), Hex(colour)});
        // Six stripes of 0.08, edge to edge, reach from x - 0.24 to x + 0.24, a little past the
        // posts.
        for (int stripe = 0; stripe < 6; ++stripe)
            thing.push_back(
                {Box({x - 0.2f + 0.08f * float(stripe), 0.5f}, {0.04f, 0.07f}), stripe % 2 ? Paper : Hex(tint)});
    }
    return thing;
}
Thing Columns() {
    Thing thing{{Box({0.5f, 0.95f}, {0.5f, 0.05f}), Stone},
                {Triangle({0.5f, 0.2f}, 0.5f, 0.2f), Lerp(Stone, White, 0.2f)}};
    for (const float x : {0.1f, 0.3f, 0.5f, 0.7f, 0.9f}) thing.push_back({Box({x, 0.66f}, {0.05f, 0.25f}), Stone});
    // After the columns, because this beam hides their heads at 0.41 and the foot of the gable at
    // 0.4.
    thing.push_back({Box({0.5f, 0.42f}, {0.5f, 0.03f}), Lerp(Stone, White, 0.35f)});
    return thing;
}

// The names are those used in the words, not those of the functions: "Salt" leads to SaltHeaps and
// "SunkenBell" to Bell. A new sight needs a row here to be found.
constexpr std::pair<std::string_view, Thing (*)()> Landmarks[] = {
    {"Keep", Keep},       {"Forge", Forge},     {"Castle", Castle},  {"Windmill", Mill},       {"Bridge", Bridge},
    {"Gate", Gate},       {"Orchard", Orchard}, {"Pines", Pines},    {"Dead", DeadTrees},      {"Beacon", Beacon},
    {"SunkenBell", Bell}, {"Wreck", Wreck},     {"Salt", SaltHeaps}, {"Glass", Glass},         {"Quarry", Quarry},
    {"Ferry", Ferry},     {"Reeds", Reeds},     {"Tents", Tents},    {"BellTower", BellTower}, {"Market", Market},
    {"Columns", Columns}};

}  // namespace

// "Keep Dusk Water" looks for "Keep"; without a blank, substr takes the whole text. The match is
// exact, also in upper and lower case, so "Bell" finds nothing although "BellTower" does. Empty
// words match no row.
Thing DrawnLandmark(std::string_view words) {
    const std::string_view name = words.substr(0, words.find(' '));
    for (const auto& [landmark, draw] : Landmarks)
        if (landmark == name) return draw();
    return {};
}

}  // namespace Engine
