/*
 * Draws a whole picture or a sheet of frames from an address and a style. DrawPicture picks a
 * function by the kind of picture, and DrawSheet fills a grid with the moments of an effect, a
 * symbol or a figure. What the style leaves open comes from a generator seeded with a hash of the
 * address, so the same input gives the same picture. The order in which numbers are taken from
 * that generator is therefore part of the result: one more call in front changes whatever is
 * chosen after it. Shapes are functions of a point that give a distance, and they are moved or
 * scaled by wrapping them.
 */
#include "engine/Render/DrawnPicture.h"

#include "engine/Core/Hash.h"
#include "engine/Core/Random.h"
#include "engine/Render/DrawnEffects.h"
#include "engine/Render/DrawnFigures.h"
#include "engine/Render/DrawnPlaces.h"
#include "engine/Render/DrawnThings.h"
#include "engine/Render/Sketch.h"

namespace Engine {
namespace {

using namespace Shapes;

// Colours that go together on a dark screen.
Colour Accent(XorShift32& choice) {
    // A generator picks by remainder, so adding, removing or moving an entry recolours pictures
    // that exist already.
    static const uint32_t colours[] = {0xD8484A, 0xE0803A, 0xE3B341, 0x7FBF4D, 0x3FAE7C, 0x3AA8B8,
                                       0x4A86D8, 0x6C6BE0, 0xA45FD6, 0xD65FA6, 0x8C9BB0, 0xB98B62};
    return Hex(colours[choice.Next() % std::size(colours)]);
}

// The parts, one over the other, with a dark line around the whole.
void Paint(Sketch& sketch, const Thing& thing, float relief) {
    // All lines first, then all fills. In a single loop the line of a later part would cut across
    // the parts before it, instead of running only around the whole.
    for (const ThingPart& part : thing) sketch.Fill(Grow(part.Form, 0.018f), Ink);
    for (const ThingPart& part : thing) sketch.Fill(part.Form, part.Tint, relief);
}

// The same above what the sketch holds, with a shadow.
void PaintAbove(Sketch& sketch, const Thing& thing, float relief) {
    // Painted on a sketch of its own first, so that the shadow is cast by the whole thing and not
    // by each part on the others.
    Sketch above = sketch.Empty();
    Paint(above, thing, relief);
    sketch.Lay(above, {0.012f, 0.035f}, 0.035f, 0.55f);
}

// Accent and plate may come out the same colour. The plate is mixed with Ink by half to four
// fifths, so the thing still stands out on it.
Pixels DrawIcon(std::string_view address, int width, int height) {
    XorShift32 choice(HashText(address));
    const Colour accent = Accent(choice), plate = Accent(choice);
    const float side = float(std::min(width, height));
    Sketch sketch(width, height, side);
    // Centres the square in an oblong picture: at 100 by 60 the side is 60 and the origin moves 20
    // to the right.
    sketch.SetOrigin({(float(width) - side) / 2, (float(height) - side) / 2});
    const Shape square = Box({0.5f, 0.5f}, {0.5f, 0.5f}, 0.1f);
    sketch.Fill(square, Lerp(plate, Ink, 0.5f), Lerp(plate, Ink, 0.8f), 0.03f);
    sketch.Glow(Circle({0.5f, 0.45f}, 0.12f), Fade(Lerp(plate, White, 0.25f), 0.45f), 0.3f);
    PaintAbove(sketch, DrawnThing(choice.Next(), accent), 0.035f);
    return sketch.Take();
}

// Marks a place on the ground, and hides nothing there. A warning fills up until something strikes there.
bool DrawMark(Sketch& sketch, const Picture::Style& style, float moment) {
    // Returns false, with nothing drawn, when the style names none of these marks; callers then
    // draw a thing of that name instead.
    const Colour colour = Hex(style.Colour);
    const Vector2 centre(0.5f, 0.5f);
    if (style.Thing == "Circle") {
        sketch.Fill(Circle(centre, 0.485f), Fade(colour, 0.12f));
        sketch.Fill(Ring(centre, 0.486f, 0.008f), Fade(colour, 0.7f));
    } else if (style.Thing == "Ground") {
        sketch.Fill(Circle(centre, 0.485f), Fade(colour, 0.3f));
        sketch.Fill(Ring(centre, 0.4775f, 0.025f), Fade(colour, 0.9f));
    } else if (style.Thing == "Warning") {
        sketch.Fill(Circle(centre, 0.485f), Fade(colour, 0.28f));
        // Grows with `moment` from nothing to 0.47, where it meets the ring. A still symbol passes
        // 1 and shows it full.
        sketch.Fill(Circle(centre, 0.47f * moment), Fade(colour, 0.42f));
        sketch.Fill(Ring(centre, 0.45f, 0.07f), Fade(Ink, 0.8f));
        sketch.Fill(Ring(centre, 0.45f, 0.042f), colour);
        const Shape sign = Join(Polygon({{0.455f, 0.3f}, {0.545f, 0.3f}, {0.52f, 0.56f}, {0.48f, 0.56f}}, 0.01f),
                                Circle({0.5f, 0.66f}, 0.042f));
        sketch.Fill(Grow(sign, 0.022f), Fade(Ink, 0.8f));
        sketch.Fill(sign, White);
    } else {
        return false;
    }
    return true;
}

Pixels DrawSymbol(const Picture::Style& style, int width, int height) {
    const float side = float(std::min(width, height));
    Sketch sketch(width, height, side);
    sketch.SetOrigin({(float(width) - side) / 2, (float(height) - side) / 2});
    if (style.Thing == "Edges") {  // of the screen: they fade towards its middle
        sketch.Each([colour = Hex(style.Colour)](Vector2 p) {
            // In a square picture the middle has `clear` 1 both ways and gets alpha 0. At {0.25,
            // 0.5} it is 0.75 and 1, which gives 0.25, and on any edge one factor is 0, which
            // gives the full colour.
            const Vector2 away = 2.0f * p - 1.0f, clear = 1.0f - away * away;
            return Fade(colour, 1 - clear.x * clear.y);
        });
        return sketch.Take();
    }
    if (!DrawMark(sketch, style, 1)) Paint(sketch, DrawnThing(style.Thing, Hex(style.Colour)), 0.035f);
    return sketch.Take();
}

Pixels DrawEmblem(std::string_view address, const Picture::Style& style, int width, int height) {
    XorShift32 choice(HashText(address));
    // `own` is drawn even when the style brings a colour, so the number of rays for an address
    // does not depend on the style. The colour of the style counts only if it also names a thing.
    const Colour own = Accent(choice), accent = style.Thing.empty() ? own : Hex(style.Colour);
    const float side = float(std::min(width, height));
    Sketch sketch(width, height, side);
    const Vector2 centre(0.5f, 0.5f);
    sketch.Fill(Circle(centre, 0.495f), Lerp(Gold, White, 0.2f), Lerp(Gold, Black, 0.45f), 0.03f);
    sketch.Fill(Circle(centre, 0.44f), Lerp(accent, Ink, 0.35f), Lerp(accent, Ink, 0.8f));
    // Rays from the middle.
    const int rays = 5 + int(choice.Next() % 5);
    // Each ray is a thin triangle from the centre to the upper edge, turned into place; five rays
    // are 72 degrees apart. Common keeps them within the inner disc and off the gold rim.
    for (int i = 0; i < rays; ++i)
        sketch.Fill(Common(Circle(centre, 0.43f), Turn(Polygon({centre, {0.44f, 0.0f}, {0.56f, 0.0f}}), centre,
                                                       360.0f * float(i) / float(rays))),
                    Fade(Lerp(accent, White, 0.4f), 0.22f));
    const Colour bright = Lerp(accent, White, 0.25f);
    Thing sign = style.Thing.empty() ? DrawnThing(choice.Next(), bright) : DrawnThing(style.Thing, bright);
    // Shrunk about the centre, so that the sign fills 0.14 to 0.86 and leaves the rim free.
    for (ThingPart& part : sign) part.Form = Stretch(part.Form, centre, {0.72f, 0.72f});
    PaintAbove(sketch, sign, 0.03f);
    return sketch.Take();
}

// --- people and creatures

uint32_t SeedOf(const Picture::Style& style) {
    // Only a rim word at the very end is dropped: "Person Bow GoldRim" and "Person Bow" give the
    // same seed. The colour goes into the seed too, so the same words in another colour make
    // somebody else.
    const std::string_view words = style.Thing;
    // Whether there is a rim makes no other person.
    return HashText(words.ends_with("Rim") ? words.substr(0, words.rfind(' ')) : words) ^ style.Colour;
}
// All pictures of somebody whom the styles name show the same figure; others come from the address.
Figure FigureOf(std::string_view address, const Picture::Style& style) {
    if (!style.Thing.empty()) return {style.Thing, Hex(style.Colour), SeedOf(style)};
    XorShift32 choice(HashText(address));
    // Braces evaluate from left to right, so the state is read after Accent has moved it on. With
    // a call in round brackets that order would not be fixed.
    return {"Person", Accent(choice), choice.State()};
}

// Where somebody has to be in a frame of that size: at that place, or as much farther in as he, or the line around him,
// would reach over an edge.
Vector2 PlaceInside(const Thing& thing, float size, Vector2 place) {
    // Wider than the rim of 0.036 and the dark line of 0.018 that are added later, so these stay
    // inside too.
    constexpr float Line = 0.045f;
    const auto crosses = [&](int axis, float edge) {
        // Walks along one edge of the frame in steps of 0.02 and asks whether a part comes too
        // near. Subtracting `place` turns a point of the frame into one of the figure.
        for (float along = -0.3f; along < 1.3f; along += 0.02f) {
            Vector2 point(along);
            point[axis] = edge - place[axis];
            for (const ThingPart& part : thing)
                if (part.Form(point) < Line) return true;
        }
        return false;
    };
    // Each loop moves the figure by 0.01 until the edge is free. The second test stops it when the
    // opposite edge is touched as well; without it, a figure too large for the frame would be
    // pushed on and on.
    for (const int axis : {0, 1}) {
        while (crosses(axis, size) && !crosses(axis, 0)) place[axis] -= 0.01f;
        while (crosses(axis, 0) && !crosses(axis, size)) place[axis] += 0.01f;
    }
    return place;
}

// In the middle of the frame. As long as he stands and walks he keeps one place, or he would twitch and limp.
Vector2 UsualPlace(const Figure& figure, int across, float size) {
    // Collects the parts of all standing and walking frames and finds one place that suits them
    // together. The search starts from the middle: with a size of 1.125 that is 0.0625 from either
    // side.
    Thing all;
    for (const Act act : {Act::Stand, Act::Walk})
        for (int column = 0; column < across; ++column)
            for (ThingPart& part : figure.Draw(act, float(column) / float(across))) all.push_back(std::move(part));
    return PlaceInside(all, size, Vector2((size - 1) / 2));
}

// From the left to the right, with the line around him.
std::pair<float, float> ReachOf(const Thing& thing) {
    // Tests a grid of points rather than the outlines, so the result is exact to about a step.
    // `Line` is a little more than the 0.018 that Paint adds.
    constexpr float Line = 0.025f, Step = 0.02f;
    std::pair reach(0.5f, 0.5f);
    for (float x = -0.3f; x < 1.3f; x += Step)
        for (float y = -0.1f; y < 1.1f; y += Step)
            if (std::ranges::any_of(thing, [&](const ThingPart& part) { return part.Form({x, y}) < Line; }))
                reach = {std::min(reach.first, x), std::max(reach.second, x)};
    return reach;
}

Pixels DrawPortrait(std::string_view address, const Picture::Style& style, int width, int height) {
    const Figure figure = FigureOf(address, style);
    Thing thing = figure.Draw(Act::Stand, 0);
    // The figure stands on the lower edge and fills the picture. An arrow on its string needs more room at its side.
    const auto [left, right] = ReachOf(thing);
    // The second limit keeps the room at least as wide as the figure, so the shift below can fit
    // both its sides.
    const float share = std::min(figure.IsPerson() ? 1.4f : 0.94f, 1 / (right - left));
    const float unit = std::min(float(width) * share, float(height) * 1.02f);
    Sketch sketch(width, height, unit);
    const float room = float(width) / unit;
    // Puts the figure's 0.48 in the middle unless a side would stick out, and its 0.985 on the
    // lower edge. At 200 by 300 with a reach of 0.2 to 0.8, the unit is 280 and the room 0.714;
    // the shift is -0.123, and the figure spans 0.077 to 0.677.
    const Vector2 shift(std::max(std::min(room / 2 - 0.48f, room - right), -left), float(height) / unit - 0.985f);
    for (ThingPart& part : thing) part.Form = [form = part.Form, shift](Vector2 p) { return form(p - shift); };
    PaintAbove(sketch, thing, 0.022f);
    return sketch.Take();
}

Pixels DrawHead(std::string_view address, const Picture::Style& style, int width, int height) {
    const Figure figure = FigureOf(address, style);
    Thing thing = figure.Draw(Act::Stand, 0);
    XorShift32 choice(HashText(address));
    const Colour back = Accent(choice);
    const float side = float(std::min(width, height));
    Sketch sketch(width, height, side);
    sketch.Fill(Box({0.5f, 0.5f}, {0.5f, 0.5f}, 0.06f), Lerp(back, White, 0.2f), Lerp(back, Ink, 0.6f));
    sketch.Glow(Circle({0.5f, 0.4f}, 0.2f), Fade(White, 0.25f), 0.3f);
    // Of people only the face, of creatures all but the feet.
    const float share = figure.IsPerson() ? 0.56f : 0.9f;
    // The part of the figure that fills the picture starts at this corner and is `share` wide and
    // high: for people x from 0.215 to 0.775 and y from 0.06 to 0.62.
    const Vector2 corner = figure.IsPerson() ? Vector2(0.215f, 0.06f) : Vector2(0.06f, 0.06f);
    // Scaling the point alone would also scale the distance. Dividing by `share` turns it back
    // into units of the picture, so the outline keeps its usual width.
    for (ThingPart& part : thing)
        part.Form = [form = part.Form, share, corner](Vector2 p) { return form(p * share + corner) / share; };
    PaintAbove(sketch, thing, 0.03f);
    return sketch.Take();
}

Pixels GroundOf(std::string_view address, const Picture::Style& style, int width, int height) {
    if (style.Thing == "Waves") return DrawWaves(HashText(address), width, height);
    if (style.Thing == "Mosaic") return DrawMosaic(width, height);
    if (!style.Thing.empty()) return DrawGround(style.Thing, style.Colour, HashText(address), width, height);
    // Tiles of one family differ in their number only, and share their colours.
    XorShift32 family(HashText(address.substr(0, address.find_last_not_of("0123456789.png") + 1)));
    static const uint32_t grounds[] = {0x6E8A4A, 0xA8935F, 0x77766A, 0x5B8064, 0x876850};
    return DrawGround("Tufts Stones", grounds[family.Next() % std::size(grounds)], HashText(address), width, height);
}

// --- battle effects

// As its style says; by chance where that leaves it open.
void DrawMoment(Sketch& sketch, std::string_view address, const Picture::Style& style, float t) {
    // Neither accent nor seed depends on `t`, so all frames of a sheet belong to one and the same
    // effect.
    XorShift32 choice(HashText(address));
    const Colour accent = Accent(choice);
    DrawEffect(sketch, style.Thing, style.Thing.empty() ? accent : Hex(style.Colour), choice.Next(), t);
}

Pixels DrawShadow(int width, int height) {
    Sketch sketch(width, height, float(std::min(width, height)));
    const Vector2 centre(0.5f, 0.5f);
    sketch.Glow(Stretch(Circle(centre, 0.2f), centre, {1.5f, 0.5f}), Fade(Ink, 0.7f), 0.1f);
    return sketch.Take();
}

}  // namespace

// A still effect is a sheet of one frame, which shows its middle, t = 0.5. DrawSheet hands Shadow
// and Nothing back to this function, so neither of these may be sent there or the calls would
// never end.
Pixels DrawPicture(std::string_view address, const Picture::Style& style, int width, int height) {
    switch (style.Kind) {
        case DrawnKind::Icon: return DrawIcon(address, width, height);
        case DrawnKind::Symbol: return DrawSymbol(style, width, height);
        case DrawnKind::Emblem: return DrawEmblem(address, style, width, height);
        case DrawnKind::Portrait: return DrawPortrait(address, style, width, height);
        case DrawnKind::Head: return DrawHead(address, style, width, height);
        case DrawnKind::Scenery: return DrawScenery(style.Thing, HashText(address), width, height);
        case DrawnKind::Ground: return GroundOf(address, style, width, height);
        case DrawnKind::Effect: return DrawSheet(address, style, 1, 1, width, height);
        case DrawnKind::Shadow: return DrawShadow(width, height);
        case DrawnKind::Nothing: break;
    }
    // All zeros, so fully transparent. The sizes are widened before they are multiplied, which
    // keeps the product out of int.
    return {width, height, std::vector<uint8_t>(size_t(width) * size_t(height) * 4)};
}

float FrameRoom(DrawnKind kind) {
    // In a frame of 90 pixels a figure of size 1 is then 80 pixels high, and the rest is room for
    // what sticks out.
    return kind == DrawnKind::Portrait ? 9 / 8.0f : 1;
}

Pixels DrawSheet(std::string_view address, const Picture::Style& style, int across, int down, int width, int height) {
    const DrawnKind kind = style.Kind;
    // Whole pixels: 100 across 3 gives frames of 33, and the last column of pixels stays empty.
    // Neither `across` nor `down` may be 0.
    const Vector2 frame(float(width / across), float(height / down));
    if (kind == DrawnKind::Nothing || kind == DrawnKind::Shadow) return DrawPicture(address, style, width, height);
    Sketch sketch(width, height, std::min(frame.x, frame.y));
    sketch.SetFrame(frame);
    const float room = FrameRoom(kind);
    // Figures are gathered on this second sheet and laid over the first one at the end, which
    // gives them all their shadow at once.
    Sketch figures(width, height, std::min(frame.x, frame.y) / room);
    figures.SetFrame(frame);
    const Figure figure = FigureOf(address, style);
    const Vector2 usual = kind == DrawnKind::Portrait ? UsualPlace(figure, across, room) : Vector2();
    for (int row = 0; row < down; ++row)
        for (int column = 0; column < across; ++column) {
            sketch.SetOrigin({frame.x * float(column), frame.y * float(row)});
            if (kind == DrawnKind::Effect) {
                // Takes the middle of each frame's share of time and runs on from row to row: in 4
                // by 2 frames the first is at 0.0625 and the last at 0.9375.
                DrawMoment(sketch, address, style, (float(row * across + column) + 0.5f) / float(across * down));
                continue;
            }
            if (kind == DrawnKind::Symbol) {  // a thing for each row
                const float moment = (float(row * across + column) + 0.5f) / float(across * down);
                if (!DrawMark(sketch, style, moment))
                    Paint(sketch, DrawnThing(style.Thing + std::to_string(row + 1), Hex(style.Colour)), 0.03f);
                continue;
            }
            // Rows beyond the last act repeat Reel.
            const Act act = Act(std::min(row, int(Act::Reel)));
            // Stays below 1: four columns give 0, 0.25, 0.5 and 0.75, so a walk that repeats does
            // not show its first pose twice.
            const float moment = float(column) / float(across);
            Thing thing = figure.Draw(act, moment);
            // Blows, falls and reeling may reach far out, so their frames are fitted one by one,
            // starting from the usual place.
            const Vector2 place = act > Act::Walk ? PlaceInside(thing, room, usual) : usual;
            for (ThingPart& part : thing)
                part.Form = [form = std::move(part.Form), place](Vector2 p) { return form(p - place); };
            figures.SetOrigin({frame.x * float(column), frame.y * float(row)});
            // Beneath everything else; the dark line covers the inner half of it, and 0.018 of the
            // rim remains visible.
            if (const auto rim = figure.Rim())
                for (const ThingPart& part : thing) figures.Fill(Grow(part.Form, 0.036f), *rim);
            Paint(figures, thing, 0.02f);
            // After painting, since it fades what has already been drawn.
            figures.Thin(Figure::Presence(act, moment));
        }
    sketch.Lay(figures, {0.01f, 0.02f}, 0.03f, 0.5f);
    return sketch.Take();
}

}  // namespace Engine
