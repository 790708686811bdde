/*
 * Builds small pictures of objects as lists of parts, each a shape with a colour, laid out in a
 * square from 0 to 1 in which y grows downwards. A part lies over those listed before it, so the
 * order within a list is part of the drawing. A caller asks DrawnThing for a name or a number,
 * which picks a function from the table Things, and that function makes the list afresh around the
 * caller's accent colour. The helpers at the top shade colours and tilt whole lists. No state is
 * kept between calls, so the same request gives the same thing again.
 */
#include "engine/Render/DrawnThings.h"

namespace Engine {
namespace {

using namespace Shapes;

// Moves the colour towards white by a share: 0 leaves it as it is, 1 gives plain white. Callers
// use it to derive highlights from the accent, so that these follow whatever colour is asked for.
Colour Light(const Colour& colour, float by = 0.5f) {
    return Lerp(colour, White, by);
}
Colour Dark(const Colour& colour, float by = 0.35f) {
    return Lerp(colour, Black, by);
}
// Takes the list by value, so the caller's own copy stays as it was. Each part turns about the
// same point, the middle of the square, which keeps the parts in place relative to one another.
// Turns add up when a thing that is already turned comes in again, as Duel relies on.
Thing Turned(Thing thing, float degrees) {
    for (ThingPart& part : thing) part.Form = Turn(part.Form, {0.5f, 0.5f}, degrees);
    return thing;
}

// The sword is laid out upright around x = 0.5, where the coordinates are easy to read and to
// mirror, and tilted only at the end. Change the numbers as for an upright sword. The narrow white
// strip must follow the steel blade in the list, or the blade would hide it.
Thing Sword(Colour accent) {
    Thing thing = {{Polygon({{0.5f, 0.08f}, {0.57f, 0.17f}, {0.57f, 0.66f}, {0.43f, 0.66f}, {0.43f, 0.17f}}), Steel},
                   {Polygon({{0.5f, 0.13f}, {0.515f, 0.2f}, {0.515f, 0.64f}, {0.485f, 0.64f}, {0.485f, 0.2f}}), White},
                   {Stroke({0.5f, 0.7f}, {0.5f, 0.86f}, 0.035f), Wood},
                   {Stroke({0.33f, 0.67f}, {0.67f, 0.67f}, 0.04f), Gold},
                   {Circle({0.5f, 0.9f}, 0.05f), accent}};
    return Turned(thing, 45);
}
// The base and its gold ring come last because they cover the lower end of the body, which reaches
// down to y = 0.72, the very middle of the base.
Thing Harpoon(Colour accent) {  // a gun that points up
    return {{Stroke({0.5f, 0.12f}, {0.5f, 0.5f}, 0.03f), Steel},
            {Polygon({{0.5f, 0.02f}, {0.6f, 0.18f}, {0.5f, 0.14f}, {0.4f, 0.18f}}), Steel},
            {Polygon({{0.41f, 0.24f}, {0.59f, 0.24f}, {0.66f, 0.72f}, {0.34f, 0.72f}}, 0.03f), Dark(accent)},
            {Polygon({{0.44f, 0.27f}, {0.52f, 0.27f}, {0.54f, 0.7f}, {0.4f, 0.7f}}, 0.02f), accent},
            {Circle({0.5f, 0.72f}, 0.2f), Wood},
            {Ring({0.5f, 0.72f}, 0.16f, 0.03f), Gold}};
}
Thing Coil(Colour accent) {  // the same for lightning
    Thing thing = {{Stroke({0.5f, 0.2f}, {0.5f, 0.7f}, 0.05f), Steel}};
    // Each bar reaches y / 3 to both sides of the middle, so the bars widen on the way down: at y
    // = 0.3 from x = 0.4 to 0.6, at y = 0.54 from 0.32 to 0.68.
    for (const float y : {0.3f, 0.42f, 0.54f})
        thing.push_back({Stroke({0.5f - y / 3, y}, {0.5f + y / 3, y}, 0.035f), Gold});
    thing.push_back({Circle({0.5f, 0.14f}, 0.1f), accent});
    thing.push_back({Circle({0.47f, 0.11f}, 0.035f), Light(accent)});
    // The base spans y = 0.55 to 0.93 and so hides the foot of the rod, which ends at 0.7. It has
    // to be added after the rod and the bars.
    thing.push_back({Circle({0.5f, 0.74f}, 0.19f), Dark(accent)});
    thing.push_back({Ring({0.5f, 0.74f}, 0.15f, 0.03f), Steel});
    return thing;
}
Thing Shield(Colour accent) {
    // Two circles of radius 0.56 overlap in a pointed lens that is 0.56 wide, from x = 0.22 to
    // 0.78, and comes to its lower point near y = 0.87. The box begins at y = 0.15 and cuts off
    // the upper point, which leaves the flat top of a shield.
    const Shape plate = Common(Common(Circle({0.22f, 0.38f}, 0.56f), Circle({0.78f, 0.38f}, 0.56f)),
                               Box({0.5f, 0.6f}, {0.4f, 0.45f}, 0.04f));
    // The same plate is used three times. Shrunk by 0.05 it leaves a gold rim all round, and that
    // shrunken form cut to x >= 0.5 gives the shaded right half. A change to the plate therefore
    // carries over to rim and shading by itself.
    return {{plate, Gold},
            {Grow(plate, -0.05f), accent},
            {Common(Grow(plate, -0.05f), Box({0.75f, 0.5f}, {0.25f, 0.5f})), Lerp(accent, Black, 0.25f)},
            {Star({0.5f, 0.46f}, 4, 0.17f, 0.06f), Gold}};
}
Thing Potion(Colour accent) {
    // The neck runs from y = 0.16 to 0.48 and the round belly begins at 0.35, so the two overlap
    // and join without a gap. The liquid is this flask shrunk by 0.04, which leaves a border of
    // glass, and cut to what lies below y = 0.55, which gives it a level surface.
    const Shape flask = Join(Circle({0.5f, 0.62f}, 0.27f), Box({0.5f, 0.32f}, {0.075f, 0.16f}, 0.02f));
    return {{flask, Hex(0xBFD6E6)},
            {Common(Grow(flask, -0.04f), Box({0.5f, 0.8f}, {0.4f, 0.25f})), accent},
            {Circle({0.42f, 0.7f}, 0.035f), Lerp(accent, White, 0.5f)},
            {Circle({0.57f, 0.64f}, 0.025f), Lerp(accent, White, 0.5f)},
            {Box({0.5f, 0.16f}, {0.1f, 0.055f}, 0.02f), Wood}};
}
// The first polygon is the whole outline in the plain accent, and the lighter and darker facets
// lie on it. They reuse its corners, such as (0.1, 0.42) and (0.5, 0.88), so a corner that moves
// must move in each polygon that names it. Where no facet lies, the accent shows through as a
// shade of its own. Gems draws this same stone in smaller sizes.
Thing Gem(Colour accent) {
    return {{Polygon({{0.28f, 0.2f}, {0.72f, 0.2f}, {0.9f, 0.42f}, {0.5f, 0.88f}, {0.1f, 0.42f}}), accent},
            {Polygon({{0.28f, 0.2f}, {0.5f, 0.2f}, {0.36f, 0.42f}, {0.1f, 0.42f}}), Lerp(accent, White, 0.45f)},
            {Polygon({{0.36f, 0.42f}, {0.64f, 0.42f}, {0.5f, 0.88f}}), Lerp(accent, White, 0.2f)},
            {Polygon({{0.64f, 0.42f}, {0.9f, 0.42f}, {0.5f, 0.88f}}), Lerp(accent, Black, 0.3f)}};
}
Thing Coins(Colour accent) {
    Thing thing;
    // A coin gets its disc, ring and star before the next coin begins. Centres are nearer to each
    // other than two radii (0.44), so the coins overlap, and a later one has to cover the earlier
    // one whole, with its markings.
    for (const Vector2& at : {Vector2(0.34f, 0.36f), Vector2(0.64f, 0.42f), Vector2(0.46f, 0.64f)}) {
        thing.push_back({Circle(at, 0.22f), Gold});
        thing.push_back({Ring(at, 0.155f, 0.025f), Lerp(Gold, Black, 0.4f)});
        thing.push_back({Star(at, 4, 0.11f, 0.05f), Lerp(accent, Gold, 0.35f)});
    }
    return thing;
}
// The two rolls at y = 0.2 and 0.8 come after the sheet and hide its upper and lower edges, which
// lie at 0.18 and 0.82.
Thing Scroll(Colour accent) {
    return {{Box({0.5f, 0.5f}, {0.27f, 0.32f}), Paper},
            {Stroke({0.35f, 0.38f}, {0.65f, 0.38f}, 0.015f), Wood},
            {Stroke({0.35f, 0.48f}, {0.65f, 0.48f}, 0.015f), Wood},
            {Stroke({0.35f, 0.58f}, {0.52f, 0.58f}, 0.015f), Wood},
            {Stroke({0.2f, 0.2f}, {0.8f, 0.2f}, 0.06f), Lerp(Paper, Wood, 0.3f)},
            {Stroke({0.2f, 0.8f}, {0.8f, 0.8f}, 0.06f), Lerp(Paper, Wood, 0.3f)},
            {Circle({0.62f, 0.66f}, 0.07f), accent}};
}
// The table offers this one under the name "Ring", while Ring in the code is the shape that the
// band is made of. The stone follows the band and covers its upper part.
Thing FingerRing(Colour accent) {
    return {{Ring({0.5f, 0.62f}, 0.23f, 0.085f), Gold},
            {Polygon({{0.36f, 0.16f}, {0.64f, 0.16f}, {0.72f, 0.28f}, {0.5f, 0.47f}, {0.28f, 0.28f}}), accent},
            {Polygon({{0.42f, 0.2f}, {0.58f, 0.2f}, {0.5f, 0.33f}}), Lerp(accent, White, 0.55f)}};
}
Thing BigStar(Colour accent) {
    return {{Star({0.5f, 0.53f}, 5, 0.44f, 0.2f), Gold}, {Star({0.5f, 0.53f}, 5, 0.26f, 0.12f), accent}};
}
Thing Crown(Colour accent) {
    return {{Polygon({{0.14f, 0.32f},
                      {0.33f, 0.5f},
                      {0.5f, 0.2f},
                      {0.67f, 0.5f},
                      {0.86f, 0.32f},
                      {0.78f, 0.78f},
                      {0.22f, 0.78f}}),
             Gold},
            {Circle({0.14f, 0.3f}, 0.05f), accent},
            {Circle({0.5f, 0.18f}, 0.055f), accent},
            {Circle({0.86f, 0.3f}, 0.05f), accent},
            {Box({0.5f, 0.7f}, {0.27f, 0.035f}, 0.02f), Lerp(Gold, Black, 0.35f)},
            {Circle({0.5f, 0.58f}, 0.055f), accent}};
}
Thing Flame(Colour accent) {
    // One flame of a given size: a circle with a triangle on top, both measured from the same
    // centre. The triangle's lower corners lie about 0.99 of the radius from that centre, just
    // inside the circle, so no corner sticks out. The tip is 2.1 sizes above the centre: at y =
    // 0.073 for 0.27, 0.262 for 0.18 and 0.451 for 0.09. The three tongues thus nest, and have to
    // be listed from large to small.
    const auto tongue = [](float size) {
        const Vector2 c(0.5f, 0.64f);
        return Join(Circle(c, size), Polygon({{0.5f - size * 0.94f, 0.64f - size * 0.3f},
                                              {0.5f + size * 0.12f, 0.64f - size * 2.1f},
                                              {0.5f + size * 0.94f, 0.64f - size * 0.3f}}));
    };
    return {{tongue(0.27f), accent}, {tongue(0.18f), Lerp(accent, Gold, 0.7f)}, {tongue(0.09f), Hex(0xFFF3C4)}};
}
// The lid is a box with well rounded corners, joined with a plain box near its foot that fills the
// lower corners again, so that it sits flush on the body. The gold band at y = 0.51 covers the
// seam between the two. Gems takes the lower part of this chest to hold its stones.
Thing Chest(Colour accent) {
    return {{Join(Box({0.5f, 0.38f}, {0.36f, 0.17f}, 0.13f), Box({0.5f, 0.46f}, {0.36f, 0.08f})), accent},
            {Box({0.5f, 0.66f}, {0.36f, 0.18f}, 0.03f), Lerp(accent, Black, 0.25f)},
            {Box({0.5f, 0.51f}, {0.38f, 0.035f}, 0.01f), Gold},
            {Box({0.24f, 0.53f}, {0.04f, 0.31f}, 0.01f), Gold},
            {Box({0.76f, 0.53f}, {0.04f, 0.31f}, 0.01f), Gold},
            {Box({0.5f, 0.56f}, {0.075f, 0.09f}, 0.02f), Hex(0xFFE39A)},
            {Circle({0.5f, 0.56f}, 0.028f), Ink}};
}
// The pages are a box like the cover, moved by 0.05 to the right and 0.03 down. With the cover on
// top, only a strip of paper remains visible at the right and below.
Thing Book(Colour accent) {
    return {{Box({0.53f, 0.53f}, {0.29f, 0.37f}, 0.03f), Paper},
            {Box({0.48f, 0.5f}, {0.3f, 0.37f}, 0.04f), accent},
            {Box({0.24f, 0.5f}, {0.06f, 0.37f}, 0.03f), Lerp(accent, Black, 0.35f)},
            {Ring({0.53f, 0.46f}, 0.12f, 0.03f), Gold},
            {Star({0.53f, 0.46f}, 4, 0.09f, 0.035f), Gold}};
}
Thing Heart(Colour accent) {
    // The outer corners of the polygon, (0.168, 0.49) and (0.832, 0.49), lie about 0.196 from the
    // centres of the round lobes, just within their radius of 0.2. That lets the straight sides
    // run on from the curves without a notch; lobes that move or shrink need new corners.
    const Shape heart =
        Join(Join(Circle({0.33f, 0.38f}, 0.2f), Circle({0.67f, 0.38f}, 0.2f)),
             Polygon({{0.168f, 0.49f}, {0.3f, 0.36f}, {0.5f, 0.38f}, {0.7f, 0.36f}, {0.832f, 0.49f}, {0.5f, 0.85f}}));
    return {{heart, accent},
            {Turn(Stretch(Circle({0.3f, 0.33f}, 0.06f), {0.3f, 0.33f}, {1.5f, 0.8f}), {0.3f, 0.33f}, -35),
             Lerp(accent, White, 0.65f)}};
}
// The blade is a circle with a smaller one cut out of its left side. On the middle line the cut
// reaches x = 0.53 and the blade 0.81, which leaves a crescent. The gold box from x = 0.425 to
// 0.575 then bridges shaft and blade.
Thing Axe(Colour accent) {
    Thing thing = {{Stroke({0.5f, 0.12f}, {0.5f, 0.92f}, 0.035f), Wood},
                   {Cut(Circle({0.56f, 0.3f}, 0.25f), Circle({0.36f, 0.3f}, 0.17f)), Steel},
                   {Box({0.5f, 0.3f}, {0.075f, 0.075f}, 0.02f), Gold},
                   {Circle({0.5f, 0.3f}, 0.035f), accent}};
    return Turned(thing, 35);
}
// Two circles of radius 0.5 with centres 0.6 apart overlap in a leaf from x = 0.3 to 0.7 and y =
// 0.06 to 0.86. The dark half repeats the same pair, cut at x = 0.5, so both pairs must be changed
// together.
Thing Leaf(Colour accent) {
    Thing thing = {
        {Stroke({0.5f, 0.5f}, {0.5f, 0.93f}, 0.022f), Wood},
        {Common(Circle({0.2f, 0.46f}, 0.5f), Circle({0.8f, 0.46f}, 0.5f)), accent},
        {Common(Common(Circle({0.2f, 0.46f}, 0.5f), Circle({0.8f, 0.46f}, 0.5f)), Box({0.8f, 0.5f}, {0.3f, 0.5f})),
         Lerp(accent, Black, 0.25f)},
        {Stroke({0.5f, 0.18f}, {0.5f, 0.75f}, 0.01f), Lerp(accent, White, 0.5f)}};
    return Turned(thing, 30);
}
Thing LatchKey(Colour accent) {
    Thing thing = {{Join(Stroke({0.5f, 0.42f}, {0.5f, 0.9f}, 0.035f),
                         Join(Box({0.58f, 0.84f}, {0.08f, 0.03f}), Box({0.57f, 0.72f}, {0.07f, 0.03f}))),
                    Gold},
                   {Ring({0.5f, 0.27f}, 0.14f, 0.075f), Gold},
                   {Circle({0.5f, 0.27f}, 0.065f), accent}};
    return Turned(thing, 40);
}
Thing Bolt(Colour accent) {
    return {
        {Polygon({{0.6f, 0.06f}, {0.24f, 0.56f}, {0.46f, 0.56f}, {0.36f, 0.94f}, {0.78f, 0.4f}, {0.54f, 0.4f}}, 0.01f),
         Lerp(accent, Gold, 0.4f)},
        {Polygon({{0.56f, 0.18f}, {0.34f, 0.51f}, {0.53f, 0.51f}, {0.46f, 0.74f}, {0.66f, 0.45f}, {0.46f, 0.45f}}),
         Lerp(accent, White, 0.6f)}};
}
// The plume is listed first so that the steel hides where it is fastened. The helmet itself is a
// circle without its lowest part, joined with a box that begins at y = 0.48, well inside the
// circle, so that no seam shows.
Thing Helmet(Colour accent) {
    return {{Join(Stroke({0.52f, 0.17f}, {0.26f, 0.2f}, 0.06f), Stroke({0.26f, 0.2f}, {0.16f, 0.46f}, 0.05f)), accent},
            {Join(Common(Circle({0.5f, 0.5f}, 0.3f), Box({0.5f, 0.35f}, {0.4f, 0.25f})),
                  Box({0.5f, 0.66f}, {0.3f, 0.18f}, 0.06f)),
             Steel},
            {Box({0.5f, 0.56f}, {0.24f, 0.035f}, 0.02f), Ink},
            {Box({0.5f, 0.66f}, {0.03f, 0.13f}, 0.01f), Ink},
            {Stroke({0.5f, 0.22f}, {0.5f, 0.46f}, 0.03f), Gold}};
}

// --- with a meaning of their own

Thing Coin(Colour accent) {
    const Vector2 c(0.5f, 0.5f);
    return {{Circle(c, 0.45f), accent},
            {Ring(c, 0.36f, 0.045f), Dark(accent)},
            {Star(c, 4, 0.28f, 0.11f), Dark(accent, 0.45f)},
            {Star({0.49f, 0.48f}, 4, 0.24f, 0.09f), Light(accent)}};
}
// The darker box is the same size as the note and 0.16 lower, so it shows as a second note
// beneath. The light frame is one box cut out of another, 0.03 wide on all sides.
Thing Note(Colour accent) {
    return Turned({{Box({0.5f, 0.62f}, {0.44f, 0.24f}, 0.03f), Dark(accent)},
                   {Box({0.5f, 0.46f}, {0.44f, 0.24f}, 0.03f), accent},
                   {Cut(Box({0.5f, 0.46f}, {0.39f, 0.19f}), Box({0.5f, 0.46f}, {0.36f, 0.16f})), Light(accent)},
                   {Circle({0.5f, 0.46f}, 0.12f), Light(accent, 0.7f)}},
                  -12);
}
Thing Ticket(Colour accent) {
    // The two notches are centred at y = 0.22 and 0.78, only 0.01 outside the edges of the ticket,
    // so nearly half a circle is bitten out of each edge. The perforation below uses the same x =
    // 0.31; notches and dashes have to move together.
    const Shape stub = Cut(Cut(Box({0.5f, 0.5f}, {0.44f, 0.27f}, 0.04f), Circle({0.31f, 0.22f}, 0.07f)),
                           Circle({0.31f, 0.78f}, 0.07f));
    Thing thing = {{stub, accent}, {Star({0.63f, 0.5f}, 5, 0.2f, 0.09f), Light(accent, 0.85f)}};
    for (const float y : {0.36f, 0.5f, 0.64f})
        thing.push_back({Box({0.31f, y}, {0.018f, 0.035f}), Light(accent, 0.85f)});
    return Turned(thing, -25);
}
Thing Logs(Colour accent) {
    Thing thing;
    // The points are the centres of the sawn ends. A log runs from there up to the right, and its
    // light end and ring follow at once, before the next log. So the third log, whose end lies
    // across the side of the second, covers it properly.
    for (const Vector2& end : {Vector2(0.28f, 0.36f), Vector2(0.2f, 0.68f), Vector2(0.52f, 0.7f)}) {
        thing.push_back({Stroke(end, end + Vector2(0.3f, -0.12f), 0.15f), Dark(accent, 0.2f)});
        thing.push_back({Circle(end, 0.15f), Light(accent, 0.55f)});
        thing.push_back({Ring(end, 0.07f, 0.03f), accent});
    }
    return thing;
}
Thing Crystal(Colour accent) {
    // Makes one shard as two parts, the outline and its lighter left half. Tip and shoulders are
    // shifted by the lean while the foot stays around x. For the middle shard the shoulder is at
    // 0.06 + 0.17 * 1.3 = 0.281 and the foot spans x = 0.364 to 0.636. The light half ends at x +
    // lean on the ground, so a lean of more than 0.8 * half would take it outside the foot. The
    // return type has to be written out, because a braced list has none to deduce.
    const auto shard = [&](float x, float top, float half, float lean) -> Thing {
        const float shoulder = top + half * 1.3f;
        return {{Polygon({{x + lean, top},
                          {x + lean + half, shoulder},
                          {x + half * 0.8f, 0.9f},
                          {x - half * 0.8f, 0.9f},
                          {x + lean - half, shoulder}}),
                 accent},
                {Polygon({{x + lean, top}, {x + lean, 0.9f}, {x - half * 0.8f, 0.9f}, {x + lean - half, shoulder}}),
                 Light(accent)}};
    };
    Thing thing;
    // The two leaning shards come first and the tall one last, so that it stands in front of them.
    for (const Thing& one :
         {shard(0.26f, 0.36f, 0.12f, -0.08f), shard(0.74f, 0.3f, 0.13f, 0.08f), shard(0.5f, 0.06f, 0.17f, 0)})
        thing.insert(thing.end(), one.begin(), one.end());
    return thing;
}
// The stone keeps its own greys whatever the accent is; only the star on it takes the colour. The
// light and the dark facet share corners with the outline and have to follow it when it changes.
Thing Stone(Colour accent) {
    return {{Polygon({{0.3f, 0.14f},
                      {0.68f, 0.1f},
                      {0.92f, 0.42f},
                      {0.84f, 0.8f},
                      {0.46f, 0.92f},
                      {0.12f, 0.74f},
                      {0.08f, 0.38f}}),
             Hex(0x6E7890)},
            {Polygon({{0.3f, 0.14f}, {0.68f, 0.1f}, {0.6f, 0.34f}, {0.32f, 0.4f}, {0.08f, 0.38f}}), Hex(0xA4AEC4)},
            {Polygon({{0.92f, 0.42f}, {0.84f, 0.8f}, {0.46f, 0.92f}, {0.6f, 0.7f}}), Hex(0x4A5268)},
            {Star({0.5f, 0.54f}, 4, 0.3f, 0.1f), accent},
            {Star({0.5f, 0.54f}, 4, 0.15f, 0.06f), Light(accent, 0.75f)}};
}
// The two ribbons cross, the right one over the left, and end at y = 0.5. The disc begins at y =
// 0.34 and comes later, so it hides their ends.
Thing Medal(Colour accent) {
    const Vector2 c(0.5f, 0.64f);
    return {{Polygon({{0.2f, 0.06f}, {0.42f, 0.06f}, {0.6f, 0.5f}, {0.4f, 0.5f}}), accent},
            {Polygon({{0.8f, 0.06f}, {0.58f, 0.06f}, {0.4f, 0.5f}, {0.6f, 0.5f}}), Dark(accent, 0.25f)},
            {Circle(c, 0.3f), Gold},
            {Ring(c, 0.23f, 0.03f), Dark(Gold)},
            {Star(c, 5, 0.18f, 0.08f), Light(Gold, 0.7f)}};
}
Thing Piece(Colour accent) {
    // Knobs are joined to the body first and the hollows are cut afterwards from the whole. A knob
    // of radius 0.12 stands on the top and the right edge, and a hollow of radius 0.11 goes into
    // the left and the bottom edge.
    const Shape body = Join(Join(Box({0.44f, 0.56f}, {0.34f, 0.34f}, 0.03f), Circle({0.44f, 0.17f}, 0.12f)),
                            Circle({0.83f, 0.56f}, 0.12f));
    const Shape form = Cut(Cut(body, Circle({0.14f, 0.56f}, 0.11f)), Circle({0.44f, 0.86f}, 0.11f));
    return {{form, accent}, {Common(form, Box({0.5f, 0.25f}, {0.5f, 0.25f})), Light(accent, 0.25f)}};
}
Thing Film(Colour accent) {
    return {{Box({0.5f, 0.5f}, {0.46f, 0.36f}, 0.08f), Hex(0x2B3349)},
            {Box({0.5f, 0.5f}, {0.4f, 0.3f}, 0.04f), accent},
            {Polygon({{0.39f, 0.31f}, {0.39f, 0.69f}, {0.69f, 0.5f}}), White}};
}
Thing Feather(Colour accent) {
    // The vane spans x = 0.34 to 0.66. The triangle cut from it below has its two outer corners at
    // x = 0.7, beyond that edge, so the slit is open to the outside and does not become a hole.
    const Shape vane = Common(Circle({0.16f, 0.42f}, 0.5f), Circle({0.84f, 0.42f}, 0.5f));
    return Turned({{Stroke({0.5f, 0.5f}, {0.5f, 0.97f}, 0.025f), Dark(accent)},
                   {Cut(vane, Polygon({{0.7f, 0.66f}, {0.52f, 0.6f}, {0.7f, 0.52f}})), accent},
                   {Stroke({0.5f, 0.16f}, {0.5f, 0.8f}, 0.016f), Dark(accent)}},
                  35);
}
Thing Horn(Colour accent) {
    // It widens along its bend, from the mouthpiece to the bell.
    Shape horn = Circle({0.12f, 0.3f}, 0.035f), mouth = horn;
    // Strings sixteen circles along an arc that hangs down from the mouthpiece. The angle goes
    // from 0.95 Pi to 0.1 Pi, and the radius grows from 0.04 to 0.15. Halfway, at i = 8, the
    // circle is at about (0.47, 0.70) with a radius of 0.095. Neighbours are about 0.065 apart or
    // less, closer than their radii added, so they merge into one tube; far fewer steps would show
    // as beads.
    for (int i = 1; i <= 16; ++i) {
        const float t = float(i) / 16, angle = Pi * (0.95f - 0.85f * t);
        horn = Join(horn, Circle({0.5f + 0.38f * std::cos(angle), 0.3f + 0.4f * std::sin(angle)}, 0.04f + 0.11f * t));
    }
    const Vector2 bell(0.85f, 0.33f);
    // The gold bands are strokes across the tube, kept only where they meet the horn. They may
    // thus be longer than the tube is wide and still end exactly at its outline.
    return {{horn, accent},
            {Common(horn, Stroke({0.36f, 0.4f}, {0.24f, 0.8f}, 0.035f)), Gold},
            {Common(horn, Stroke({0.6f, 0.4f}, {0.76f, 0.8f}, 0.045f)), Gold},
            {Turn(Stretch(Circle(bell, 0.15f), bell, {1.15f, 0.55f}), bell, -12), Gold},
            {Turn(Stretch(Circle(bell, 0.1f), bell, {1.15f, 0.5f}), bell, -12), Dark(accent, 0.3f)}};
}
Thing Apple(Colour accent) {
    return {{Stroke({0.5f, 0.3f}, {0.55f, 0.1f}, 0.03f), Wood},
            {Turn(Stretch(Circle({0.68f, 0.15f}, 0.08f), {0.68f, 0.15f}, {1.7f, 0.8f}), {0.68f, 0.15f}, -20),
             Hex(0x6FCB74)},
            {Join(Join(Circle({0.35f, 0.52f}, 0.26f), Circle({0.65f, 0.52f}, 0.26f)),
                  Stretch(Circle({0.5f, 0.66f}, 0.25f), {0.5f, 0.66f}, {1.1f, 1})),
             accent},
            {Stretch(Circle({0.3f, 0.45f}, 0.06f), {0.3f, 0.45f}, {0.8f, 1.4f}), Light(accent, 0.7f)}};
}
Thing Magnet(Colour accent) {
    // The bow is the upper half of a ring, cut at its centre y = 0.42, with two straight legs
    // below. The ring is 0.2 wide around x = 0.22 and 0.78, just as the legs are, and the legs
    // start at y = 0.4, so they overlap it slightly and no gap opens between them.
    const Shape bow = Join(Common(Ring({0.5f, 0.42f}, 0.28f, 0.2f), Box({0.5f, 0.2f}, {0.5f, 0.22f})),
                           Join(Box({0.22f, 0.6f}, {0.1f, 0.2f}), Box({0.78f, 0.6f}, {0.1f, 0.2f})));
    return Turned(
        {{bow, accent}, {Box({0.22f, 0.84f}, {0.1f, 0.09f}), Steel}, {Box({0.78f, 0.84f}, {0.1f, 0.09f}), Steel}}, 30);
}
Thing Clover(Colour accent) {
    Thing thing = {{Stroke({0.5f, 0.45f}, {0.62f, 0.94f}, 0.03f), Dark(accent)}};
    // A heart-shaped leaf is drawn pointing up, with its tip at (0.5, 0.46), and turned about that
    // tip by 45, 135, 225 and 315 degrees. All four meet there and lie on the diagonals. Shades
    // alternate, so neighbours differ where they touch.
    for (int i = 0; i < 4; ++i) {
        const Shape leaf = Join(Circle({0.39f, 0.2f}, 0.13f),
                                Join(Circle({0.61f, 0.2f}, 0.13f),
                                     Polygon({{0.28f, 0.27f}, {0.5f, 0.18f}, {0.72f, 0.27f}, {0.5f, 0.46f}})));
        thing.push_back({Turn(leaf, {0.5f, 0.46f}, 90.0f * float(i) + 45), i % 2 ? accent : Light(accent, 0.2f)});
    }
    return thing;
}
// The white is the overlap of two large circles, one centred below and one above, about 0.92 wide
// and 0.52 high. The iris, 0.44 across, fits into it without being cut, which holds only while its
// radius stays below 0.26.
Thing Eye(Colour accent) {
    const Vector2 c(0.5f, 0.5f);
    return {{Common(Circle({0.5f, 0.78f}, 0.54f), Circle({0.5f, 0.22f}, 0.54f)), Hex(0xF4ECDD)},
            {Circle(c, 0.22f), accent},
            {Stretch(Circle(c, 0.1f), c, {0.6f, 1.7f}), Ink},
            {Circle({0.42f, 0.42f}, 0.045f), White}};
}
Thing Spark(Colour accent) {
    const Vector2 c(0.5f, 0.5f);
    return {
        {Star(c, 4, 0.48f, 0.19f), accent}, {Star(c, 4, 0.3f, 0.12f), Light(accent, 0.55f)}, {Circle(c, 0.08f), White}};
}
Thing Points(Colour accent) {
    const Vector2 c(0.5f, 0.54f);
    return {{Star(c, 5, 0.48f, 0.23f), accent}, {Star(c, 5, 0.3f, 0.145f), Light(accent, 0.55f)}};
}
Thing Again(Colour accent) {
    const Vector2 c(0.5f, 0.52f);
    // The wedge cut from the ring starts at its centre and opens to the right and upwards. Its far
    // corners are at least 0.5 away, beyond the ring's outer edge at 0.37, so the cut goes right
    // through. The arrowhead is then placed at this opening.
    const Shape arc = Cut(Ring(c, 0.3f, 0.14f), Polygon({c, {1, 0.02f}, {1, 0.45f}}));
    return {{arc, accent},
            {Turn(Polygon({{0.76f, 0.28f}, {1.0f, 0.54f}, {0.54f, 0.54f}}), {0.78f, 0.45f}, 10), Light(accent, 0.3f)}};
}
Thing Bag(Colour accent) {
    return {{Polygon({{0.32f, 0.08f}, {0.68f, 0.08f}, {0.6f, 0.32f}, {0.4f, 0.32f}}, 0.02f), accent},
            {Join(Stretch(Circle({0.5f, 0.62f}, 0.3f), {0.5f, 0.62f}, {1.2f, 1}),
                  Polygon({{0.4f, 0.28f}, {0.6f, 0.28f}, {0.8f, 0.5f}, {0.2f, 0.5f}})),
             accent},
            {Stroke({0.38f, 0.3f}, {0.62f, 0.3f}, 0.04f), Gold},
            {Star({0.5f, 0.63f}, 5, 0.17f, 0.08f), Gold}};
}
// The shackle is the upper half of a ring with a short post under each end. The posts run down to
// y = 0.52, and the body, which begins at 0.43 and comes later, covers their ends.
Thing Lock(Colour accent) {
    return {{Join(Common(Ring({0.5f, 0.34f}, 0.2f, 0.1f), Box({0.5f, 0.2f}, {0.4f, 0.14f})),
                  Join(Box({0.3f, 0.42f}, {0.05f, 0.1f}), Box({0.7f, 0.42f}, {0.05f, 0.1f}))),
             Steel},
            {Box({0.5f, 0.68f}, {0.34f, 0.25f}, 0.05f), accent},
            {Join(Circle({0.5f, 0.63f}, 0.07f), Box({0.5f, 0.73f}, {0.03f, 0.09f})), Ink}};
}
Thing Flag(Colour accent) {
    return {{Stroke({0.24f, 0.08f}, {0.24f, 0.94f}, 0.035f), Wood},
            {Polygon({{0.27f, 0.1f}, {0.92f, 0.1f}, {0.76f, 0.32f}, {0.92f, 0.54f}, {0.27f, 0.54f}}), accent},
            {Star({0.48f, 0.32f}, 5, 0.14f, 0.065f), Light(accent, 0.8f)}};
}
Thing Temple(Colour accent) {
    Thing thing = {{Polygon({{0.5f, 0.06f}, {0.95f, 0.34f}, {0.05f, 0.34f}}), accent},
                   {Box({0.5f, 0.88f}, {0.44f, 0.06f}), Steel}};
    for (const float x : {0.2f, 0.4f, 0.6f, 0.8f}) thing.push_back({Box({x, 0.58f}, {0.055f, 0.22f}), Light(Steel)});
    return thing;
}
Thing Hammer(Colour accent) {
    return Turned({{Stroke({0.5f, 0.3f}, {0.5f, 0.95f}, 0.05f), Wood},
                   {Box({0.5f, 0.28f}, {0.31f, 0.16f}, 0.04f), accent},
                   {Box({0.5f, 0.2f}, {0.27f, 0.05f}, 0.02f), Light(accent)}},
                  35);
}
Thing Bow(Colour accent) {
    // Of a ring around (0.2, 0.5) only the part right of x = 0.42 is kept. There the arc's ends
    // are near y = 0.1 and 0.9, which is where the string at x = 0.4 has its own ends. Arc and
    // string have to be changed together.
    const Shape arc = Common(Ring({0.2f, 0.5f}, 0.46f, 0.07f), Box({0.75f, 0.5f}, {0.33f, 0.42f}));
    return Turned({{Stroke({0.4f, 0.09f}, {0.4f, 0.91f}, 0.012f), White},
                   {arc, accent},
                   {Stroke({0.2f, 0.5f}, {0.84f, 0.5f}, 0.022f), Wood},
                   {Polygon({{0.8f, 0.4f}, {0.98f, 0.5f}, {0.8f, 0.6f}}), Steel}},
                  -45);
}
// Tip and shaft go beyond the square here, from y = -0.06 to 1.02. That works only because of the
// turn: on the diagonal the tip, 0.56 from the middle, comes to about 0.1 from both edges. Without
// the turn its ends would lie outside.
Thing Spear(Colour accent) {
    return Turned({{Stroke({0.5f, 0.3f}, {0.5f, 1.02f}, 0.035f), Wood},
                   {Polygon({{0.5f, -0.06f}, {0.63f, 0.2f}, {0.5f, 0.36f}, {0.37f, 0.2f}}), Steel},
                   {Stroke({0.42f, 0.38f}, {0.58f, 0.38f}, 0.045f), accent}},
                  45);
}
Thing Dagger(Colour accent) {
    return Turned({{Polygon({{0.5f, 0.02f}, {0.61f, 0.24f}, {0.59f, 0.58f}, {0.41f, 0.58f}, {0.39f, 0.24f}}), Steel},
                   {Polygon({{0.5f, 0.02f}, {0.5f, 0.58f}, {0.41f, 0.58f}, {0.39f, 0.24f}}), White},
                   {Stroke({0.3f, 0.6f}, {0.7f, 0.6f}, 0.05f), accent},
                   {Stroke({0.5f, 0.66f}, {0.5f, 0.86f}, 0.055f), Wood}},
                  45);
}
Thing Staff(Colour accent) {
    return Turned({{Stroke({0.5f, 0.34f}, {0.5f, 1.0f}, 0.04f), Wood},
                   {Ring({0.5f, 0.2f}, 0.18f, 0.07f), Gold},
                   {Circle({0.5f, 0.2f}, 0.12f), accent},
                   {Circle({0.46f, 0.16f}, 0.035f), White}},
                  40);
}
Thing Glove(Colour accent) {
    return {{Join(Box({0.54f, 0.42f}, {0.23f, 0.26f}, 0.1f), Stroke({0.36f, 0.6f}, {0.2f, 0.4f}, 0.085f)), accent},
            {Stroke({0.47f, 0.2f}, {0.47f, 0.4f}, 0.012f), Dark(accent)},
            {Stroke({0.62f, 0.2f}, {0.62f, 0.4f}, 0.012f), Dark(accent)},
            {Box({0.53f, 0.79f}, {0.28f, 0.12f}, 0.03f), Dark(accent, 0.25f)},
            {Box({0.53f, 0.7f}, {0.28f, 0.03f}, 0.01f), Gold}};
}
// The outline goes once around the coat, and its corners come in pairs mirrored at x = 0.5, such
// as 0.32 with 0.68 and 0.97 with 0.03. Move both of a pair to keep the coat even.
Thing Coat(Colour accent) {
    return {{Polygon({{0.32f, 0.1f},
                      {0.68f, 0.1f},
                      {0.97f, 0.34f},
                      {0.82f, 0.5f},
                      {0.72f, 0.42f},
                      {0.76f, 0.92f},
                      {0.24f, 0.92f},
                      {0.28f, 0.42f},
                      {0.18f, 0.5f},
                      {0.03f, 0.34f}},
                     0.01f),
             accent},
            {Polygon({{0.38f, 0.1f}, {0.62f, 0.1f}, {0.5f, 0.32f}}), Dark(accent, 0.5f)},
            {Box({0.5f, 0.62f}, {0.02f, 0.3f}), Gold}};
}
// The buckle is a box with a smaller one cut out, so the belt itself shows through the middle in
// the accent colour.
Thing Belt(Colour accent) {
    return {{Box({0.5f, 0.5f}, {0.48f, 0.13f}, 0.04f), accent},
            {Cut(Box({0.5f, 0.5f}, {0.2f, 0.22f}, 0.05f), Box({0.5f, 0.5f}, {0.12f, 0.13f}, 0.02f)), Gold},
            {Box({0.56f, 0.5f}, {0.1f, 0.025f}), Light(Gold)}};
}
Thing Trousers(Colour accent) {
    return {{Polygon({{0.24f, 0.08f},
                      {0.76f, 0.08f},
                      {0.86f, 0.92f},
                      {0.58f, 0.92f},
                      {0.5f, 0.42f},
                      {0.42f, 0.92f},
                      {0.14f, 0.92f}},
                     0.01f),
             accent},
            {Box({0.5f, 0.13f}, {0.27f, 0.06f}), Dark(accent)},
            {Box({0.5f, 0.13f}, {0.06f, 0.05f}), Gold}};
}
Thing Boot(Colour accent) {
    return {{Join(Box({0.36f, 0.42f}, {0.17f, 0.34f}, 0.04f),
                  Join(Box({0.52f, 0.72f}, {0.33f, 0.12f}, 0.1f), Box({0.4f, 0.74f}, {0.21f, 0.1f}))),
             accent},
            {Box({0.52f, 0.88f}, {0.36f, 0.045f}, 0.02f), Dark(accent, 0.55f)},
            {Box({0.36f, 0.14f}, {0.2f, 0.06f}, 0.02f), Light(accent)}};
}

// The flap is two triangles: a darker one that reaches y = 0.6 and a light one that ends at 0.54,
// so that a thin shadow remains along the fold. The seal, from y = 0.46 to 0.66, covers both tips.
Thing Letter(Colour accent) {
    return {{Box({0.5f, 0.52f}, {0.42f, 0.3f}, 0.05f), Paper},
            {Polygon({{0.1f, 0.24f}, {0.9f, 0.24f}, {0.5f, 0.6f}}), Lerp(Paper, Wood, 0.35f)},
            {Polygon({{0.14f, 0.24f}, {0.86f, 0.24f}, {0.5f, 0.54f}}), Light(Paper)},
            {Circle({0.5f, 0.56f}, 0.1f), accent}};
}
Thing People(Colour accent) {
    // Head and shoulders, measured from the centre of the head and scaled together by size. The
    // shoulders are a circle of which the box keeps only the upper half: it ends 0.43 * size below
    // the head's centre, exactly where that circle has its own. The front figure with y = 0.42 and
    // size 1.25 so ends at about y = 0.96.
    const auto bust = [](float x, float y, float size) {
        return Join(Circle({x, y}, 0.15f * size), Common(Circle({x, y + 0.43f * size}, 0.26f * size),
                                                         Box({x, y + 0.3f * size}, {0.3f * size, 0.13f * size})));
    };
    // The two at the back come first. Before the front figure comes the same bust grown by 0.03 in
    // ink, which becomes an outline and keeps it apart from those behind.
    return {{bust(0.3f, 0.34f, 0.95f), Dark(accent)},
            {bust(0.7f, 0.34f, 0.95f), Dark(accent)},
            {Grow(bust(0.5f, 0.42f, 1.25f), 0.03f), Ink},
            {bust(0.5f, 0.42f, 1.25f), accent}};
}
Thing Chart(Colour accent) {
    return {{Polygon({{0.06f, 0.2f}, {0.35f, 0.12f}, {0.35f, 0.8f}, {0.06f, 0.88f}}), Paper},
            {Polygon({{0.35f, 0.12f}, {0.65f, 0.2f}, {0.65f, 0.88f}, {0.35f, 0.8f}}), Lerp(Paper, Wood, 0.25f)},
            {Polygon({{0.65f, 0.2f}, {0.94f, 0.12f}, {0.94f, 0.8f}, {0.65f, 0.88f}}), Paper},
            {Stroke({0.18f, 0.7f}, {0.36f, 0.52f}, 0.024f), accent},
            {Stroke({0.36f, 0.52f}, {0.56f, 0.62f}, 0.024f), accent},
            {Stroke({0.56f, 0.62f}, {0.72f, 0.4f}, 0.024f), accent},
            {Star({0.76f, 0.34f}, 5, 0.13f, 0.06f), accent}};
}
// The walls have a fixed colour and only the roofs take the accent, so the castle stays
// recognisable in any colour. The keep with its door lies over the wall between the towers.
Thing Castle(Colour accent) {
    const Colour wall = Lerp(Steel, Paper, 0.4f);
    return {{Box({0.5f, 0.66f}, {0.3f, 0.26f}), Dark(wall, 0.2f)},
            {Box({0.2f, 0.6f}, {0.11f, 0.32f}), wall},
            {Box({0.8f, 0.6f}, {0.11f, 0.32f}), wall},
            {Box({0.5f, 0.46f}, {0.13f, 0.2f}), wall},
            {Polygon({{0.04f, 0.3f}, {0.2f, 0.06f}, {0.36f, 0.3f}}), accent},
            {Polygon({{0.64f, 0.3f}, {0.8f, 0.06f}, {0.96f, 0.3f}}), accent},
            {Polygon({{0.32f, 0.28f}, {0.5f, 0.0f}, {0.68f, 0.28f}}), Light(accent, 0.25f)},
            {Join(Circle({0.5f, 0.76f}, 0.1f), Box({0.5f, 0.84f}, {0.1f, 0.08f})), Ink},
            {Box({0.2f, 0.48f}, {0.03f, 0.07f}), Ink},
            {Box({0.8f, 0.48f}, {0.03f, 0.07f}), Ink}};
}
Thing Calendar(Colour accent) {
    // The coloured head is the sheet's own box cut off at y = 0.34, which gives it the same
    // rounded upper corners as the paper beneath.
    Thing thing = {{Box({0.5f, 0.55f}, {0.4f, 0.37f}, 0.06f), Paper},
                   {Common(Box({0.5f, 0.55f}, {0.4f, 0.37f}, 0.06f), Box({0.5f, 0.2f}, {0.5f, 0.14f})), accent},
                   {Stroke({0.3f, 0.1f}, {0.3f, 0.24f}, 0.035f), Steel},
                   {Stroke({0.7f, 0.1f}, {0.7f, 0.24f}, 0.035f), Steel}};
    // Six days in two rows of three. The test for x and y above 0.6 holds only for the last, at
    // (0.73, 0.72), which is the one marked in the accent.
    for (const float y : {0.5f, 0.72f})
        for (const float x : {0.27f, 0.5f, 0.73f})
            thing.push_back(
                {Box({x, y}, {0.07f, 0.07f}, 0.015f), x > 0.6f && y > 0.6f ? accent : Lerp(Paper, Wood, 0.4f)});
    return thing;
}
Thing Gift(Colour accent) {
    return {{Box({0.5f, 0.66f}, {0.36f, 0.26f}, 0.03f), accent},
            {Box({0.5f, 0.4f}, {0.42f, 0.1f}, 0.03f), Light(accent, 0.2f)},
            {Box({0.5f, 0.61f}, {0.07f, 0.31f}), Gold},
            {Turn(Ring({0.36f, 0.2f}, 0.1f, 0.06f), {0.36f, 0.2f}, 0), Gold},
            {Ring({0.64f, 0.2f}, 0.1f, 0.06f), Gold},
            {Circle({0.5f, 0.27f}, 0.06f), Light(Gold)}};
}
Thing Speech(Colour accent) {
    const Shape bubble =
        Join(Box({0.5f, 0.42f}, {0.42f, 0.3f}, 0.16f), Polygon({{0.22f, 0.6f}, {0.5f, 0.64f}, {0.2f, 0.94f}}));
    Thing thing = {{bubble, accent}};
    for (const float x : {0.3f, 0.5f, 0.7f}) thing.push_back({Circle({x, 0.42f}, 0.055f), White});
    return thing;
}
// A sword comes already turned by 45 degrees, so a further -90 leaves the second at -45. Both
// turns go about the middle of the square, where the two blades cross.
Thing Duel(Colour accent) {
    Thing thing = Sword(accent);
    for (const ThingPart& part : Turned(Sword(accent), -90)) thing.push_back(part);
    return thing;
}

// What stands on a battlefield.
Thing BareTree(Colour accent) {
    const Colour dark = Dark(accent, 0.6f);
    const auto branch = [](Vector2 from, Vector2 to, float radius) { return Stroke(from, to, radius); };
    // Trunk and limbs are strokes, and the thinner twigs start at points on the limbs: (0.36,
    // 0.33), for instance, lies on the limb from (0.48, 0.5) to (0.28, 0.22). A limb that moves
    // has to take its twigs along. Joining all into one shape lets the dark copy, grown by 0.014,
    // run around the tree as a single outline instead of around each branch.
    const Shape wood =
        Join(Join(Join(branch({0.5f, 0.94f}, {0.48f, 0.45f}, 0.06f), branch({0.48f, 0.5f}, {0.28f, 0.22f}, 0.034f)),
                  Join(branch({0.48f, 0.47f}, {0.66f, 0.16f}, 0.036f), branch({0.49f, 0.62f}, {0.78f, 0.4f}, 0.03f))),
             Join(Join(branch({0.36f, 0.33f}, {0.14f, 0.28f}, 0.022f), branch({0.31f, 0.26f}, {0.33f, 0.07f}, 0.018f)),
                  Join(branch({0.6f, 0.27f}, {0.82f, 0.17f}, 0.02f), branch({0.7f, 0.46f}, {0.9f, 0.5f}, 0.018f))));
    return {{Stretch(Circle({0.5f, 0.95f}, 0.2f), {0.5f, 0.95f}, {1, 0.22f}), Fade(Ink, 0.35f)},
            {Grow(wood, 0.014f), dark},
            {wood, accent}};
}
// The face is smaller than the dark stone behind it and set to the left, which leaves 0.01 of edge
// at the left and 0.05 at the right. This gives the stone its thickness.
Thing Milestone(Colour accent) {
    return {{Stretch(Circle({0.5f, 0.92f}, 0.3f), {0.5f, 0.92f}, {1, 0.25f}), Fade(Ink, 0.35f)},
            {Box({0.5f, 0.55f}, {0.24f, 0.38f}, 0.16f), Dark(accent, 0.55f)},
            {Box({0.48f, 0.54f}, {0.21f, 0.35f}, 0.14f), accent},
            {Join(Stroke({0.38f, 0.4f}, {0.58f, 0.4f}, 0.018f), Stroke({0.38f, 0.52f}, {0.53f, 0.52f}, 0.018f)),
             Dark(accent, 0.6f)}};
}

// The figures 1 to 9, and 0 as the tenth: lines between points of a small grid, with a column and a row for each.
constexpr std::string_view Digits[] = {"11 20 27 17 37",
                                       "02 10 30 41 42 07 47",
                                       "00 40 23 33 44 46 37 17 06",
                                       "37 30 05 45",
                                       "40 00 03 33 44 46 37 07",
                                       "30 02 05 06 17 37 46 44 33 13 04",
                                       "00 40 17",
                                       "10 30 41 42 33 13 02 01 10 01 02 13 04 06 17 37 46 44 33",
                                       "17 45 42 41 30 10 01 03 14 34 43",
                                       "10 30 41 46 37 17 06 01 10"};
// Turns one line of Digits into a single shape. N may be 1 to 10, as N - 1 is the index into that
// table; 10 draws the figure 0.
template <int N>
Thing Digit(Colour accent) {
    // Reads only the first two characters, column and then row, so it can be given the whole rest
    // of a path. "42" gives x = 0.28 + 0.44 = 0.72 and y = 0.13 + 0.21 = 0.34.
    const auto point = [](std::string_view place) {
        return Vector2(0.28f + 0.11f * float(place[0] - '0'), 0.13f + 0.105f * float(place[1] - '0'));
    };
    const std::string_view path = Digits[N - 1];
    Shape shape = Circle(point(path), 0.075f);
    // A point takes three characters, two figures and a space, hence the steps of 3. Each step
    // draws from the point before to this one: "11 20 27 17 37" gives four strokes. The pen is
    // never lifted, so a path that has to go elsewhere runs back over its own line. Other spacing
    // in the table would break the reading.
    for (size_t at = 3; at < path.size(); at += 3)
        shape = Join(shape, Stroke(point(path.substr(at - 3)), point(path.substr(at)), 0.075f));
    return {{shape, accent}};
}

// Packs of gems, each richer than the one before: a few of them, a sack full, a chest full.
template <int N>
Thing Gems(Colour accent) {
    // Where one stone goes: the upper left corner and the side of the smaller square into which
    // the full square of Gem is fitted.
    struct Place {
        Vector2 Corner;
        float Size;
    };
    static constexpr Place Loose[] = {{{0.3f, 0.08f}, 0.42f}, {{0.02f, 0.42f}, 0.5f}, {{0.46f, 0.42f}, 0.5f}},
                           Heap[] = {{{0.32f, 0.04f}, 0.36f}, {{0.14f, 0.28f}, 0.38f}, {{0.5f, 0.28f}, 0.38f},
                                     {{-0.02f, 0.56f}, 0.4f}, {{0.64f, 0.56f}, 0.4f},  {{0.3f, 0.56f}, 0.42f}},
                           Inside[] = {{{0.08f, 0.1f}, 0.38f}, {{0.54f, 0.1f}, 0.38f}, {{0.3f, 0.04f}, 0.42f}};
    // Inside serves for 4, 5 and 6, where a holder follows; 2 and 3 replace it with stones that
    // lie free. A span is used because the lists differ in length, and it may point to them since
    // they are static.
    std::span<const Place> places = Inside;
    if (N == 2) places = Loose;
    if (N == 3) places = Heap;
    Thing thing;
    // Each part of a gem is wrapped in a function that carries a point of the picture back into
    // the gem's own square. With corner (0.3, 0.08) and size 0.42, the gem's lowest point (0.5,
    // 0.88) lands at (0.51, 0.45). The result is multiplied by size again, so that a distance is
    // given in the scale of the picture and not of the small square. Form, corner and size are
    // captured by value because the function outlives this loop.
    for (const auto& [corner, size] : places)
        for (const ThingPart& part : Gem(accent))
            thing.push_back(
                {[form = part.Form, corner, size](Vector2 p) { return form((p - corner) / size) * size; }, part.Tint});
    if (N <= 3) return thing;
    const Thing holder = N == 4 ? Bag(Wood) : Chest(N == 5 ? Lerp(Wood, Gold, 0.2f) : Hex(0xA45FD6));
    // The holder is added after the stones and so stands in front of them. For the bag only what
    // is below y = 0.34 is kept, which takes off its neck and string; for a chest the cut is at
    // 0.44, which takes off most of the lid.
    for (const ThingPart& part : holder)  // its lower part, before the gems
        thing.push_back({Common(part.Form, Box({0.5f, 0.7f}, {0.5f, N == 4 ? 0.36f : 0.26f})), part.Tint});
    return thing;
}

// A plain function pointer is enough, since the drawing functions keep nothing, and it allows the
// whole table to be constexpr.
struct Named {
    std::string_view Name;
    Thing (*Draw)(Colour accent);
};
// The first ones fit anywhere; the others mean something, and show only where they are asked for.
constexpr size_t Anywhere = 18;
// The first 18 entries are the ones a number can choose, so their order decides which number gives
// which thing. Adding to that group means raising Anywhere as well, and that shifts the results
// for existing numbers. Further entries can be added after them freely. Names should stay unique,
// as the search by name stops at the first match.
constexpr Named Things[] = {
    {"Sword", Sword},         {"Shield", Shield},   {"Potion", Potion},   {"Gem", Gem},         {"Coins", Coins},
    {"Scroll", Scroll},       {"Ring", FingerRing}, {"BigStar", BigStar}, {"Crown", Crown},     {"Flame", Flame},
    {"Chest", Chest},         {"Book", Book},       {"Heart", Heart},     {"Axe", Axe},         {"Leaf", Leaf},
    {"Key", LatchKey},        {"Bolt", Bolt},       {"Helmet", Helmet},

    {"Coin", Coin},           {"Note", Note},       {"Ticket", Ticket},   {"Logs", Logs},       {"Crystal", Crystal},
    {"Stone", Stone},         {"Medal", Medal},     {"Piece", Piece},     {"Film", Film},       {"Feather", Feather},
    {"Apple", Apple},         {"Magnet", Magnet},   {"Clover", Clover},   {"Eye", Eye},         {"Spark", Spark},
    {"Points", Points},       {"Again", Again},     {"Bag", Bag},         {"Lock", Lock},       {"Flag", Flag},
    {"Temple", Temple},       {"Hammer", Hammer},   {"Bow", Bow},         {"Spear", Spear},     {"Dagger", Dagger},
    {"Staff", Staff},         {"Glove", Glove},     {"Coat", Coat},       {"Belt", Belt},       {"Trousers", Trousers},
    {"Boot", Boot},           {"Letter", Letter},   {"People", People},   {"Chart", Chart},     {"Castle", Castle},
    {"Calendar", Calendar},   {"Gift", Gift},       {"Speech", Speech},   {"Duel", Duel},       {"BareTree", BareTree},
    {"Milestone", Milestone}, {"Harpoon", Harpoon}, {"Coil", Coil},       {"Gems2", Gems<2>},   {"Gems3", Gems<3>},
    {"Gems4", Gems<4>},       {"Gems5", Gems<5>},   {"Gems6", Gems<6>},   {"Horn", Horn},

    {"Digit1", Digit<1>},     {"Digit2", Digit<2>}, {"Digit3", Digit<3>}, {"Digit4", Digit<4>}, {"Digit5", Digit<5>},
    {"Digit6", Digit<6>},     {"Digit7", Digit<7>}, {"Digit8", Digit<8>}, {"Digit9", Digit<9>}, {"Digit10", Digit<10>},
};

}  // namespace

// Goes through the table from the front and compares names exactly, upper and lower case included.
// An unknown name gives an empty Thing, with no parts to draw, and no error, so a misspelt name
// shows up only as a missing picture.
Thing DrawnThing(std::string_view name, const Colour& accent) {
    const auto thing =
        std::find_if(std::begin(Things), std::end(Things), [&](const Named& t) { return t.Name == name; });
    return thing != std::end(Things) ? thing->Draw(accent) : Thing();
}

// Any number is allowed, since the remainder keeps it within the first 18 entries: 0 gives the
// sword, 17 the helmet, 18 the sword again and 20 the potion. Unlike the search by name, this does
// not come back empty.
Thing DrawnThing(uint32_t choice, const Colour& accent) {
    return Things[choice % Anywhere].Draw(accent);
}

}  // namespace Engine
