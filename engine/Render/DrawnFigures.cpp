/*
 * Draws people and creatures as lists of coloured shapes, from back to front. The constructor
 * turns words and a seed into a Look, and the words choose a row of Bodies; chance plays no part
 * after that, so a figure looks the same in each picture. Draw turns an act and its moment into a
 * Move: Step swings the limbs between -1 and 1, Blow goes from -1, wound up, to 1, struck. The
 * body's function builds its parts from Look and Move, and Draw then leans, shifts and stretches
 * them all as one. Figures look to the right; y points down, with the feet near 0.94.
 */
#include "engine/Render/DrawnFigures.h"

#include "engine/Core/Random.h"

namespace Engine {
namespace {

using namespace Shapes;
using Look = Figure::Look;
using Move = Figure::Move;

// An amount of 0 keeps the colour and 1 gives black; Light does the same towards white.
Colour Dark(const Colour& colour, float amount = 0.35f) {
    return Lerp(colour, Black, amount);
}
Colour Light(const Colour& colour, float amount = 0.35f) {
    return Lerp(colour, White, amount);
}
// A circle as wide as wanted, stretched in height by half.y / half.x, so half.x must not be 0.
// Halves of 0.1 and 0.05 give a circle of 0.1 squeezed to half its height.
Shape Oval(Vector2 centre, Vector2 half) {
    return Stretch(Circle(centre, half.x), centre, {1, half.y / half.x});
}

// Collects the parts from back to front.
struct Build {
    Thing Parts;
    // What is added later covers what is there, so the order of the calls in the functions below
    // is part of the drawing.
    void Add(Shape shape, const Colour& colour) { Parts.push_back({std::move(shape), colour}); }
    void Add(const Thing& parts) { Parts.insert(Parts.end(), parts.begin(), parts.end()); }

    // Eyes that mean harm.
    void Eyes(Vector2 at, float apart, float size, const Colour& glow) {
        // A slanting box cuts the top off each eye, lower towards the other eye, which makes the
        // frown. With apart = 0 both passes fall on the same spot: a head seen from the side then
        // shows one eye.
        for (const float x : {0.0f, apart}) {
            const Vector2 eye = at + Vector2(x, 0);
            Add(Cut(Circle(eye, size),
                    Turn(Box(eye - Vector2(0, size), {size * 1.6f, size * 0.55f}), eye, x == 0 ? 18.0f : -12.0f)),
                glow);
            // The pupil sits a little to the right and below the middle, so the eyes look ahead,
            // the way the figure faces.
            Add(Circle(eye + Vector2(size * 0.2f, size * 0.15f), size * 0.42f), Ink);
        }
    }
    // A row from left to right, pointing down from from.y. A tooth fills 0.9 of its step, which
    // leaves a gap to the next; count must not be 0.
    void Teeth(Vector2 from, float width, int count, float height) {
        const float step = width / float(count);
        for (int i = 0; i < count; ++i) {
            const float x = from.x + step * float(i);
            Add(Polygon({{x, from.y}, {x + step * 0.9f, from.y}, {x + step * 0.45f, from.y + height}}), Paper);
        }
    }
};

// What a fist holds; it points upwards.
Thing Weapon(const Look& look, Vector2 hand) {
    Build held;
    const auto by = [&](float x, float y) { return hand + Vector2(x, y); };
    // Both lengths count from the fist and are positive: "down" is the part below it, "up" the
    // part above.
    const auto shaft = [&](float down, float up) { held.Add(Stroke(by(0, down), by(0, -up), 0.016f), Wood); };
    // One weapon at most: the first word found in this order wins. Without such a word the list
    // stays empty, and the fist holds nothing.
    if (look.Has("Sword")) {
        held.Add(
            Polygon({by(-0.035f, -0.05f), by(0.035f, -0.05f), by(0.03f, -0.36f), by(0, -0.43f), by(-0.03f, -0.36f)}),
            Steel);
        held.Add(Stroke(by(-0.07f, -0.05f), by(0.07f, -0.05f), 0.016f), Gold);
    } else if (look.Has("Knife")) {
        held.Add(Polygon({by(-0.03f, -0.04f), by(0.03f, -0.04f), by(0.035f, -0.2f), by(-0.01f, -0.27f)}), Steel);
        held.Add(Stroke(by(-0.045f, -0.045f), by(0.045f, -0.045f), 0.014f), look.Trim);
    } else if (look.Has("Spear")) {
        shaft(0.2f, 0.42f);
        held.Add(Polygon({by(-0.045f, -0.4f), by(0, -0.58f), by(0.045f, -0.4f)}), Steel);
    } else if (look.Has("Staff")) {
        shaft(0.2f, 0.34f);
        held.Add(Ring(by(0, -0.42f), 0.065f, 0.024f), Gold);
        held.Add(Circle(by(0, -0.42f), 0.042f), Light(look.Cape));
    } else if (look.Has("Axe")) {
        shaft(0.08f, 0.34f);
        // The smaller circle, taken away on the left, leaves a blade with its edge to the right,
        // ahead of the figure.
        held.Add(Cut(Circle(by(0.05f, -0.27f), 0.12f), Circle(by(-0.06f, -0.27f), 0.075f)), Steel);
    } else if (look.Has("Club")) {
        held.Add(
            Polygon({by(-0.02f, 0.05f), by(0.02f, 0.05f), by(0.07f, -0.34f), by(0, -0.4f), by(-0.07f, -0.34f)}, 0.01f),
            Wood);
        for (const float y : {-0.2f, -0.31f}) held.Add(Circle(by(0.04f, y), 0.02f), Steel);
    } else if (look.Has("Hook")) {
        shaft(0.04f, 0.16f);
        held.Add(Cut(Ring(by(0.05f, -0.25f), 0.08f, 0.035f), Box(by(-0.02f, -0.2f), {0.04f, 0.05f})), Steel);
    }
    // The move is needed, since a member of a local variable would otherwise be copied on return.
    return std::move(held.Parts);
}

// An arm that strikes, from the shoulder down to the fist: it is raised behind the back and comes down in front, where
// what the fist holds points ahead.
Vector2 AddWeapon(Build& build, const Look& look, Vector2 shoulder, Vector2 hand, const Move& move, float& turn) {
    // In degrees, for an arm that hangs down: with Step 0 it is 108 at Blow = -1, which puts the
    // fist behind the shoulder and above it, -12 at rest, and -62 at Blow = 1, in front. Handed
    // back through the reference for a caller that has to turn more along with the arm.
    turn = -12 - 8 * move.Step - (move.Blow < 0 ? 120 : 50) * move.Blow;
    const float angle = turn * DegreesToRadians, c = std::cos(angle), s = std::sin(angle);
    // The elbow bends to wind up.
    const Vector2 arm = (hand - shoulder) * (1 + 0.4f * std::min(0.0f, move.Blow)),
                  fist = shoulder + Vector2(c * arm.x - s * arm.y, s * arm.x + c * arm.y);
    // A shaft slides back through the fist, or its end would leave the picture.
    const float slide = (look.Has("Spear") ? 0.25f : look.Has("Staff") ? 0.2f : 0.07f) * std::abs(move.Blow);
    // The weapon is made upright and turns about the fist as one piece, by an angle of its own:
    // -47 degrees at Blow = -1, tipped back, and 93 at Blow = 1, level and pointing ahead.
    for (const ThingPart& part : Weapon(look, fist + Vector2(0, slide)))
        build.Add(Turn(part.Form, fist, -12 + (move.Blow < 0 ? 35 : 105) * move.Blow), part.Tint);
    return fist;
}
void AddArm(Build& build, const Look& look, Vector2 shoulder, Vector2 hand, float thick, const Colour& sleeve,
            const Colour& skin, const Move& move) {
    // Not used further here: a straight stroke from shoulder to fist needs no angle.
    float turn = 0;
    const Vector2 fist = AddWeapon(build, look, shoulder, hand, move, turn);
    // The weapon is already in the list, so sleeve and fist lie over it and the hand seems to grip
    // the shaft.
    build.Add(Stroke(shoulder, fist, thick), sleeve);
    build.Add(Circle(fist, thick * 1.1f), skin);
}

// --- people

void AddHat(Build& build, const Look& look, Vector2 head, const Shape& crest) {
    // Places are given from the middle of the head. As with weapons, the first word found wins, so
    // there is one hat at most.
    const auto at = [&](float x, float y) { return head + Vector2(x, y); };
    if (look.Has("Crown")) {
        build.Add(Polygon({at(-0.15f, -0.25f), at(-0.07f, -0.18f), at(0, -0.28f), at(0.07f, -0.18f), at(0.15f, -0.25f),
                           at(0.13f, -0.11f), at(-0.13f, -0.11f)}),
                  Gold);
        build.Add(Circle(at(0, -0.15f), 0.02f), look.Main);
    } else if (look.Has("Helmet")) {
        // The plume comes first, so that the steel covers where it is fixed.
        build.Add(Join(Stroke(at(0, -0.21f), at(-0.16f, -0.2f), 0.035f),
                       Stroke(at(-0.16f, -0.2f), at(-0.24f, -0.05f), 0.03f)),
                  look.Cape);
        // The box keeps just the upper part of the circle, from 0.23 to 0.05 above the middle of
        // the head, as a dome.
        build.Add(Common(Circle(head, 0.205f), Box(at(0, -0.14f), {0.3f, 0.09f})), Steel);
        build.Add(Stroke(at(-0.19f, -0.05f), at(0.19f, -0.05f), 0.02f), look.Trim);
    } else if (look.Has("Hood")) {
        // The opening lies to the right of the middle, so the face shows while the back of the
        // head is covered.
        build.Add(
            Cut(Join(Circle(head, 0.215f), Polygon({at(-0.2f, -0.08f), at(-0.06f, -0.2f), at(-0.26f, -0.17f)}, 0.02f)),
                Oval(at(0.07f, 0.04f), {0.135f, 0.15f})),
            look.Cape);
    } else if (look.Has("Pointed")) {
        build.Add(Polygon({at(-0.15f, -0.1f), at(0.15f, -0.1f), at(0.04f, -0.22f), at(-0.2f, -0.265f)}, 0.01f),
                  look.Cape);
        build.Add(Stroke(at(-0.25f, -0.09f), at(0.24f, -0.09f), 0.028f), look.Cape);
        build.Add(Stroke(at(-0.14f, -0.125f), at(0.14f, -0.125f), 0.014f), look.Trim);
    } else if (look.Has("Cap")) {
        build.Add(Common(Circle(head, 0.21f), Box(at(0, -0.15f), {0.3f, 0.08f})), look.Cape);
        build.Add(Stroke(at(0, -0.075f), at(0.27f, -0.06f), 0.022f), Dark(look.Cape));
    } else if (look.Has("Band")) {
        // Cut from the outline of the hair, so the band ends exactly where the head does. Its
        // loose end hangs behind.
        build.Add(Common(crest, Box(at(0, -0.085f), {0.3f, 0.024f})), look.Trim);
        build.Add(Stroke(at(-0.19f, -0.08f), at(-0.29f, 0.01f), 0.018f), look.Trim);
    }
}

// Goes from back to front: cape, long hair, far arm with the bow, legs, body, head, hat, and last
// the near arm and the shield. With a bow both arms are posed for shooting, and AddArm, which
// brings the weapons of the fist, isn't called.
Thing Person(const Look& look, const Move& move) {
    Build build;
    const float stride = 0.1f * move.Step;
    const Colour dark = Dark(look.Main), boots = Dark(Wood), sleeve = Light(look.Main, 0.12f);
    const bool shoots = look.Has("Bow");

    if (look.Has("Cape"))
        build.Add(Polygon({{0.4f, 0.5f}, {0.56f, 0.5f}, {0.58f, 0.8f}, {0.27f - stride * 0.4f, 0.87f}}, 0.02f),
                  look.Cape);
    // Styles 1 and 2 hang down the back and must come before the body. Style 3 adds spikes further
    // below, and style 0 has just the hair that all share.
    if (look.HairStyle == 1) build.Add(Stroke({0.38f, 0.3f}, {0.3f, 0.56f}, 0.07f), Dark(look.Hair, 0.2f));
    if (look.HairStyle == 2) build.Add(Stroke({0.34f, 0.22f}, {0.24f, 0.42f}, 0.05f), Dark(look.Hair, 0.2f));

    // The far arm, the legs, the body.
    if (shoots) {
        // The box leaves the right-hand arc of the ring, the bow's wood.
        const Shape bow = Common(Ring({0.6f, 0.6f}, 0.25f, 0.035f), Box({0.85f, 0.6f}, {0.13f, 0.22f}));
        // How far the string is drawn: 0.22 at Blow = -1, nothing from Blow = 0 on. String, arrow
        // and the near hand below use the same amount and must stay together.
        const float pull = std::max(0.0f, -move.Blow) * 0.22f;
        build.Add(Join(Stroke({0.73f, 0.39f}, {0.72f - pull, 0.6f}, 0.006f),
                       Stroke({0.73f, 0.81f}, {0.72f - pull, 0.6f}, 0.006f)),
                  White);
        // The arrow lies on the string while it is drawn, and is gone as soon as Blow passes 0,
        // when the string has snapped back.
        if (move.Blow <= 0) {
            build.Add(Stroke({0.7f - pull, 0.6f}, {0.94f - pull, 0.6f}, 0.012f), Wood);
            build.Add(Polygon({{0.93f - pull, 0.565f}, {1.0f - pull, 0.6f}, {0.93f - pull, 0.635f}}), Steel);
        }
        build.Add(Stroke({0.58f, 0.57f}, {0.82f, 0.6f}, 0.038f), dark);
        build.Add(bow, look.Trim);
    } else {
        build.Add(Stroke({0.59f, 0.56f}, {0.64f + stride * 0.5f, 0.68f}, 0.038f), dark);
    }
    const auto leg = [&](Vector2 hip, float step, const Colour& colour) {
        // A foot that steps forward also lifts, by up to 0.045 for a step of 0.1; one that goes
        // back stays on the ground.
        const Vector2 foot(hip.x + step, 0.92f - std::max(0.0f, step * 0.45f));
        build.Add(Stroke(hip, foot, 0.045f), colour);
        build.Add(Stroke(foot, foot + Vector2(0.035f, 0.005f), 0.045f), boots);
    };
    // The legs swing against each other. The far one is darker and comes first.
    leg({0.55f, 0.74f}, -stride, dark);
    leg({0.45f, 0.74f}, stride, Dark(look.Main, 0.2f));
    build.Add(Polygon({{0.41f, 0.52f}, {0.6f, 0.52f}, {0.62f, 0.76f}, {0.38f, 0.76f}}, 0.03f), look.Main);
    build.Add(Polygon({{0.47f, 0.5f}, {0.57f, 0.5f}, {0.52f, 0.64f}}, 0.01f), Light(look.Main));
    build.Add(Box({0.5f, 0.7f}, {0.13f, 0.022f}, 0.01f), boots);
    build.Add(Circle({0.52f, 0.7f}, 0.026f), look.Trim);

    const Vector2 head(0.5f, 0.31f);
    // A slightly larger head, from which hair, beard and headband are cut, so that they stand out
    // over the face by the same 0.022.
    const Shape face = Circle(head, 0.175f), crest = Grow(face, 0.022f);
    build.Add(face, look.Skin);
    if (look.Has("Angry")) {
        build.Eyes({0.5f, 0.335f}, 0.1f, 0.034f, Hex(0xFFE35A));
    } else {
        for (const float x : {0.505f, 0.6f}) {
            build.Add(Oval({x, 0.335f}, {0.019f, 0.032f}), Ink);
            build.Add(Circle({x + 0.006f, 0.325f}, 0.007f), White);
        }
    }
    build.Add(Stroke({0.54f, 0.412f}, {0.572f, 0.41f}, 0.006f), Lerp(look.Skin, Hex(0x7A2E2E), 0.7f));
    // The lower part of that outline, with a hole left for the mouth.
    if (look.Has("Beard"))
        build.Add(Cut(Common(crest, Box({0.55f, 0.47f}, {0.2f, 0.08f})), Circle({0.57f, 0.39f}, 0.03f)), look.Hair);
    // What is left when the face and the neck are taken away. The oval lies off the middle to the
    // right, so the hair is thick at the back and thin over the brow.
    build.Add(Cut(crest, Join(Oval({0.555f, 0.38f}, {0.152f, 0.14f}), Box({0.56f, 0.48f}, {0.13f, 0.1f}))), look.Hair);
    // Spikes reach above the head and would stick out around a hood or a helmet.
    if (look.HairStyle == 3 && !look.Has("Hood") && !look.Has("Helmet"))
        for (const float x : {0.36f, 0.46f, 0.56f})
            build.Add(Polygon({{x, 0.17f}, {x + 0.05f, 0.06f}, {x + 0.11f, 0.16f}}, 0.01f), look.Hair);
    AddHat(build, look, head, crest);

    // The near arm comes after the head and the body, as it swings in front of them.
    const Vector2 shoulder(0.42f, 0.56f);
    if (shoots) {
        const Vector2 hand(0.66f - std::max(0.0f, -move.Blow) * 0.22f, 0.6f);
        build.Add(Stroke(shoulder, hand, 0.04f), sleeve);
        build.Add(Circle(hand, 0.038f), look.Skin);
    } else {
        AddArm(build, look, shoulder, {0.37f, 0.71f}, 0.042f, sleeve, look.Skin, move);
    }
    // Covers the joint, where the end of the sleeve would show when the arm turns.
    build.Add(Circle(shoulder, 0.062f), look.Trim);
    // Last of all, since it is held in front; it moves ahead by 0.05 with the blow and back as far
    // when winding up.
    if (look.Has("Shield")) {
        const Vector2 at(0.68f + 0.05f * move.Blow, 0.66f);
        build.Add(Polygon({at + Vector2(-0.12f, -0.14f), at + Vector2(0.12f, -0.14f), at + Vector2(0.11f, 0.05f),
                           at + Vector2(0, 0.17f), at + Vector2(-0.11f, 0.05f)},
                          0.015f),
                  Steel);
        build.Add(Polygon({at + Vector2(-0.08f, -0.1f), at + Vector2(0.08f, -0.1f), at + Vector2(0.07f, 0.04f),
                           at + Vector2(0, 0.12f), at + Vector2(-0.07f, 0.04f)},
                          0.01f),
                  look.Cape);
        build.Add(Star(at, 4, 0.065f, 0.025f), Gold);
    }
    return std::move(build.Parts);
}

// --- creatures

constexpr Colour Glow{1, 0.86f, 0.3f, 1}, Bone{0.94f, 0.89f, 0.77f, 1};

// Here "head" is the top of the head rather than its middle, and "wide" fits horns and crown to
// the creature. A figure can have both.
void AddHorns(Build& build, const Look& look, Vector2 head, float wide) {
    if (look.Has("Horns"))
        for (const float side : {-1.0f, 1.0f})
            build.Add(Polygon({head + Vector2(side * wide, 0.02f), head + Vector2(side * wide * 0.45f, -0.03f),
                               head + Vector2(side * wide * 1.3f, -0.19f)},
                              0.008f),
                      Bone);
    if (look.Has("Crown")) {
        // The lower edge runs from right to left and the points then from left to right, so the
        // outline goes round once without crossing itself. Points 0, 2 and 4 stand high, 1 and 3
        // are the notches.
        std::vector<Vector2> corners = {head + Vector2(wide, 0.03f), head + Vector2(-wide, 0.03f)};
        for (int i = 0; i < 5; ++i)
            corners.push_back(head + Vector2(wide * (float(i) / 2 - 1) * 1.1f, i % 2 ? -0.03f : -0.13f));
        build.Add(Polygon(std::move(corners)), Gold);
    }
}

Thing Blob(const Look& look, const Move& move) {
    Build build;
    // Despite the name it changes both directions: the halves of the body are 0.37 and 0.36 at
    // rest, 0.32 and 0.31 when flat is 0.05, and 0.42 and 0.41 at Blow = 1. So the body pulses
    // with the step and swells when it strikes.
    const float flat = 0.05f * move.Step - 0.05f * move.Blow, top = 0.42f + flat;
    // The oval would reach far below the ground; the box cuts it off at y = 0.93, so that the body
    // sits on a flat base.
    const Shape body = Common(Oval({0.5f, 0.78f}, {0.37f - flat, 0.78f - top}), Box({0.5f, 0.5f}, {0.5f, 0.43f}, 0.1f));
    build.Add(body, look.Main);
    // Kept inside a body that is 0.03 smaller, so the light patch leaves a rim of the main colour
    // however the body swells.
    build.Add(Common(Grow(body, -0.03f), Oval({0.45f, 0.56f}, {0.16f, 0.08f})), Light(look.Main, 0.3f));
    if (look.Has("Stem")) {
        build.Add(Stroke({0.5f, top + 0.02f}, {0.54f, top - 0.13f}, 0.022f), Wood);
        build.Add(Oval({0.64f, top - 0.1f}, {0.1f, 0.045f}), Hex(0x76A845));
    } else {
        build.Add(Stroke({0.3f, top + 0.1f}, {0.24f, top + 0.02f}, 0.05f), look.Main);
        build.Add(Stroke({0.66f, top + 0.07f}, {0.7f, top - 0.02f}, 0.04f), look.Main);
    }
    build.Eyes({0.5f, 0.65f + flat}, 0.18f, 0.058f, Glow);
    // The mouth opens with the blow; winding up leaves it as it is, because of the max.
    build.Add(Oval({0.61f, 0.8f}, {0.13f, 0.055f + 0.03f * std::max(0.0f, move.Blow)}), Ink);
    build.Teeth({0.5f, 0.76f}, 0.22f, 4, 0.045f);
    return std::move(build.Parts);
}

Thing Frog(const Look& look, const Move& move) {
    Build build;
    // Has no sign, so the hind foot leaves the ground twice in a full swing of Step.
    const float hop = 0.05f * std::abs(move.Step);
    const Colour belly = Lerp(look.Main, Paper, 0.6f), dark = Dark(look.Main, 0.25f);
    build.Add(Stroke({0.36f, 0.8f}, {0.24f, 0.9f - hop}, 0.085f), dark);
    build.Add(Stroke({0.24f, 0.92f}, {0.4f, 0.93f}, 0.035f), dark);
    build.Add(Stroke({0.62f, 0.8f}, {0.66f, 0.92f}, 0.05f), dark);
    build.Add(Stroke({0.62f, 0.93f}, {0.74f, 0.93f}, 0.03f), dark);
    build.Add(Oval({0.48f, 0.7f}, {0.27f, 0.2f}), look.Main);
    build.Add(Oval({0.56f, 0.76f}, {0.17f, 0.13f}), belly);
    build.Add(Oval({0.54f, 0.48f}, {0.3f, 0.17f}), look.Main);
    // Bumps in the colour of the body; the eyes are set into them next.
    for (const float x : {0.42f, 0.68f}) build.Add(Circle({x, 0.33f}, 0.1f), look.Main);
    build.Eyes({0.43f, 0.325f}, 0.26f, 0.07f, Glow);
    build.Add(Stroke({0.36f, 0.53f}, {0.79f, 0.5f}, 0.014f), Ink);
    for (const float x : {0.3f, 0.37f}) build.Add(Circle({x, 0.62f + (x - 0.3f)}, 0.025f), dark);
    AddArm(build, look, {0.37f, 0.64f}, {0.33f, 0.78f}, 0.04f, look.Main, look.Main, move);
    return std::move(build.Parts);
}

Thing Ghost(const Look& look, const Move& move) {
    Build build;
    const float sway = 0.03f * move.Step;
    // The outline begins with the two upper corners, right and then left, and goes on along the
    // ragged hem from left to right. Only the points of the hem take the sway, so the cloth swings
    // below a body that stays.
    std::vector<Vector2> hem = {{0.76f, 0.45f}, {0.26f, 0.45f}};
    for (int i = 0; i <= 6; ++i)
        hem.push_back({0.2f + 0.09f * float(i) + sway, (i % 2 ? 0.78f : 0.9f) - (i == 0 ? 0.06f : 0)});
    const Colour flame = Lerp(look.Main, Hex(0xFFE08A), 0.55f);
    // Flames and reeds come before the body, which hides their roots. The tip of a flame lies
    // lower the farther it is from x = 0.46: at 0.14 for x = 0.42, but at 0.3 for x = 0.66.
    if (look.Has("Flame"))
        for (const float x : {0.3f, 0.42f, 0.54f, 0.66f})
            build.Add(
                Polygon({{x - 0.08f, 0.4f}, {x + 0.08f, 0.38f}, {x - 0.08f - sway * 2, 0.1f + std::abs(x - 0.46f)}},
                        0.02f),
                flame);
    if (look.Has("Reeds"))
        for (const float lean : {-0.16f, -0.04f, 0.08f}) {
            build.Add(Stroke({0.5f + lean / 2, 0.32f}, {0.48f + lean - sway, 0.1f}, 0.012f), Hex(0x7D9A4B));
            build.Add(Stroke({0.48f + lean - sway, 0.14f}, {0.48f + lean - sway, 0.04f}, 0.03f), Wood);
        }
    build.Add(Join(Circle({0.51f, 0.45f}, 0.25f), Polygon(std::move(hem), 0.015f)), look.Main);
    build.Add(Oval({0.44f, 0.33f}, {0.1f, 0.06f}), Light(look.Main, 0.5f));
    build.Eyes({0.52f, 0.42f}, 0.15f, 0.055f, look.Has("Flame") ? White : Hex(0xFF5A4A));
    build.Add(Oval({0.61f, 0.56f}, {0.05f, 0.06f + 0.03f * std::max(0.0f, move.Blow)}), Ink);
    const float reach = 0.1f * move.Blow;
    // The arm stretches ahead and rises with the blow, and draws back when it winds up.
    build.Add(Stroke({0.38f, 0.58f}, {0.62f + reach, 0.68f - reach}, 0.055f), Light(look.Main, 0.2f));
    AddHorns(build, look, {0.5f, 0.24f}, 0.15f);
    return std::move(build.Parts);
}

Thing Beetle(const Look& look, const Move& move) {
    Build build;
    for (int i = 0; i < 3; ++i) {
        // The middle leg swings against the outer two, so the six-legged gait shows with three
        // legs.
        const float x = 0.3f + 0.17f * float(i), step = 0.05f * move.Step * (i % 2 ? -1.0f : 1.0f);
        build.Add(Join(Stroke({x, 0.78f}, {x + 0.07f + step, 0.82f}, 0.022f),
                       Stroke({x + 0.07f + step, 0.82f}, {x + 0.05f + step, 0.94f}, 0.02f)),
                  Ink);
    }
    // In degrees. The jaws turn opposite ways: at Blow = 1 each has spread by 16, and while
    // winding up they close.
    const float bite = 16 * move.Blow;
    build.Add(Turn(Stroke({0.82f, 0.72f}, {0.97f, 0.62f}, 0.024f), {0.82f, 0.72f}, -bite), Bone);
    build.Add(Turn(Stroke({0.82f, 0.78f}, {0.97f, 0.82f}, 0.024f), {0.82f, 0.78f}, bite), Bone);
    build.Add(Circle({0.76f, 0.72f}, 0.125f), Dark(look.Main, 0.45f));
    // The box cuts the tall oval off at y = 0.82, which leaves a domed back with a flat underside.
    // The shine and the seam below are cut with the same shape, so they can't run over its edge.
    const Shape shell = Common(Oval({0.43f, 0.8f}, {0.36f, 0.4f}), Box({0.43f, 0.5f}, {0.5f, 0.32f}));
    build.Add(shell, look.Main);
    build.Add(Common(shell, Oval({0.38f, 0.55f}, {0.16f, 0.07f})), Light(look.Main, 0.45f));
    build.Add(Common(shell, Ring({0.76f, 0.82f}, 0.36f, 0.022f)), Dark(look.Main, 0.5f));
    build.Add(Stroke({0.09f, 0.81f}, {0.76f, 0.81f}, 0.022f), Dark(look.Main, 0.4f));
    // The feet of the spikes follow the curve of the back: the left foot is at y = 0.48 for x =
    // 0.2 and at 0.42 for x = 0.36.
    if (look.Has("Spikes"))
        for (const float x : {0.2f, 0.36f, 0.52f})
            build.Add(Polygon({{x - 0.05f, 0.5f - 0.09f * (1 - std::abs(x - 0.4f) * 4)},
                               {x + 0.06f, 0.48f - 0.09f * (1 - std::abs(x - 0.4f) * 4)},
                               {x - 0.03f, 0.28f}},
                              0.006f),
                      Bone);
    build.Eyes({0.74f, 0.69f}, 0.095f, 0.042f, Glow);
    return std::move(build.Parts);
}

Thing Bird(const Look& look, const Move& move) {
    Build build;
    // In degrees. A blow takes away up to 30 whichever sign it has, so the wings swing the same
    // way for winding up and striking.
    const float flap = 38 * move.Step - 30 * std::abs(move.Blow);
    const Colour wing = Dark(look.Main, 0.25f);
    // One shape serves for both wings. The far one is turned 50 degrees further about a point of
    // its own and comes before the body; the near one is added at the very end, over it.
    const Shape feathers = Join(Polygon({{0.5f, 0.5f}, {0.34f, 0.62f}, {0.06f, 0.3f}, {0.12f, 0.2f}}, 0.03f),
                                Polygon({{0.5f, 0.5f}, {0.44f, 0.6f}, {0.2f, 0.22f}, {0.3f, 0.17f}}, 0.03f));
    build.Add(Turn(feathers, {0.5f, 0.54f}, flap + 50), Dark(wing));
    build.Add(Polygon({{0.3f, 0.58f}, {0.34f, 0.7f}, {0.08f, 0.76f}, {0.1f, 0.64f}}, 0.02f), wing);
    build.Add(Oval({0.46f, 0.62f}, {0.23f, 0.15f}), look.Main);
    build.Add(Oval({0.5f, 0.68f}, {0.15f, 0.08f}), Light(look.Main, 0.35f));
    build.Add(Stroke({0.46f, 0.76f}, {0.4f, 0.86f}, 0.014f), Gold);
    build.Add(Stroke({0.52f, 0.76f}, {0.47f, 0.87f}, 0.014f), Gold);
    build.Add(Circle({0.68f, 0.47f}, 0.14f), look.Main);
    build.Add(Polygon({{0.78f, 0.42f}, {0.99f, 0.52f + 0.03f * move.Blow}, {0.78f, 0.55f}}, 0.01f), Gold);
    build.Eyes({0.69f, 0.45f}, 0.07f, 0.04f, Hex(0xFF5A4A));
    if (look.Has("Purse")) {
        build.Add(Circle({0.48f, 0.92f}, 0.07f), Wood);
        build.Add(Stroke({0.45f, 0.85f}, {0.51f, 0.85f}, 0.016f), Gold);
    }
    build.Add(Turn(feathers, {0.48f, 0.56f}, flap), wing);
    return std::move(build.Parts);
}

Thing Crab(const Look& look, const Move& move) {
    Build build;
    const Colour dark = Dark(look.Main, 0.25f);
    if (look.Has("Sting")) {
        // The tail is a chain: each piece starts where the last one ended, and the loop leaves the
        // final joint in "last", where the sting is fixed. The blow moves that joint, so the sting
        // goes with it by itself.
        Vector2 last(0.2f, 0.7f);
        for (const Vector2& next : {Vector2(0.08f, 0.5f),
                                    {0.1f, 0.28f},
                                    {0.26f, 0.14f},
                                    {0.46f + 0.14f * move.Blow, 0.13f + 0.06f * std::max(0.0f, move.Blow)}}) {
            build.Add(Stroke(last, next, 0.062f), dark);
            build.Add(Circle(next, 0.072f), look.Main);
            last = next;
        }
        build.Add(
            Polygon({last + Vector2(0, -0.06f), last + Vector2(0.2f, 0.1f), last + Vector2(-0.02f, 0.06f)}, 0.008f),
            Hex(0xFF5A4A));
    }
    // Three legs to a side, mirrored about x = 0.5. The middle pair swings against the others.
    for (int i = 0; i < 3; ++i)
        for (const float side : {-1.0f, 1.0f}) {
            const float x = 0.5f + side * (0.14f + 0.08f * float(i)),
                        step = 0.035f * move.Step * (i % 2 ? -1.0f : 1.0f);
            build.Add(Stroke({x, 0.78f}, {x + side * 0.06f + step, 0.94f}, 0.022f), dark);
        }
    // An arm from root to at, with an oval claw that has a wedge cut out of its top. The claw
    // turns about the end of the arm, so it stays fixed there at any angle.
    const auto claw = [&](Vector2 root, Vector2 at, float turn) {
        build.Add(Stroke(root, at, 0.038f), dark);
        build.Add(
            Turn(Cut(Oval(at + Vector2(0, -0.06f), {0.1f, 0.13f}),
                     Polygon({at + Vector2(-0.035f, -0.25f), at + Vector2(0.045f, -0.25f), at + Vector2(0, -0.05f)})),
                 at, turn),
            Light(look.Main, 0.12f));
    };
    // The far claw goes behind the body and just moves with the step; the near one, added after
    // the body, also strikes, turning from 20 degrees at rest to 60.
    claw({0.28f, 0.66f}, {0.17f, 0.56f - 0.04f * move.Step}, -22);
    build.Add(Oval({0.5f, 0.72f}, {0.31f, 0.17f}), look.Main);
    build.Add(Oval({0.44f, 0.64f}, {0.16f, 0.05f}), Light(look.Main, 0.35f));
    for (const float x : {0.5f, 0.64f}) build.Add(Stroke({x, 0.62f}, {x, 0.5f}, 0.018f), dark);
    build.Eyes({0.5f, 0.49f}, 0.14f, 0.05f, Glow);
    build.Add(Stroke({0.5f, 0.78f}, {0.66f, 0.77f}, 0.014f), Ink);
    claw({0.72f, 0.68f}, {0.83f + 0.05f * move.Blow, 0.58f + 0.04f * move.Step}, 20 + 40 * move.Blow);
    return std::move(build.Parts);
}

Thing Tree(const Look& look, const Move& move) {
    Build build;
    const Colour dark = Dark(look.Main, 0.3f),
                 leaves = Lerp(look.Main, Hex(look.Has("Crown") ? 0x6FA83A : 0xD08A3A), 0.75f);
    const float step = 0.06f * move.Step;
    build.Add(Stroke({0.42f, 0.74f}, {0.34f + step, 0.92f}, 0.055f), dark);
    build.Add(Stroke({0.56f, 0.74f}, {0.63f - step, 0.92f}, 0.055f), look.Main);
    // A forked branch, drawn to the left and turned about its root on the trunk. With 150 degrees
    // it becomes the far arm, added before the trunk so that its root is hidden.
    const auto branch = [&](float turn, const Colour& colour) {
        const Vector2 root(0.42f, 0.52f);
        build.Add(Turn(Join(Stroke(root, {0.2f, 0.42f}, 0.04f), Join(Stroke({0.2f, 0.42f}, {0.08f, 0.3f}, 0.024f),
                                                                     Stroke({0.2f, 0.42f}, {0.05f, 0.47f}, 0.022f))),
                       root, turn),
                  colour);
    };
    branch(150, dark);
    if (look.Has("Leaves"))
        for (const Vector2& at : {Vector2(0.3f, 0.24f), {0.68f, 0.24f}, {0.5f, 0.14f}})
            build.Add(Circle(at, 0.17f), leaves);
    else
        for (const float x : {-0.14f, 0.0f, 0.15f})
            build.Add(Stroke({0.5f + x / 2, 0.28f}, {0.5f + x, 0.07f + std::abs(x) * 0.5f}, 0.026f), look.Main);
    build.Add(
        Polygon({{0.36f, 0.3f}, {0.64f, 0.3f}, {0.61f, 0.55f}, {0.67f, 0.8f}, {0.33f, 0.8f}, {0.39f, 0.55f}}, 0.03f),
        look.Main);
    // A second layer of leaves in front of the trunk; the round ones above were added before it
    // and lie behind.
    if (look.Has("Leaves")) build.Add(Stroke({0.38f, 0.25f}, {0.62f, 0.25f}, 0.07f), Light(leaves, 0.15f));
    build.Add(Stroke({0.44f, 0.66f}, {0.43f, 0.78f}, 0.01f), dark);
    build.Eyes({0.49f, 0.43f}, 0.12f, 0.045f, Hex(0xFF8A3A));
    build.Add(Oval({0.56f, 0.57f}, {0.06f, 0.035f + 0.02f * std::max(0.0f, move.Blow)}), Ink);
    // With a shaft to hold, the near arm is an ordinary one with a fist. Otherwise a branch
    // strikes: it turns to -60 degrees when wound up, lies at -10 at rest and reaches 140 at the
    // hit. The smaller factor for negative Blow keeps the winding up short.
    if (look.Has("Spear") || look.Has("Staff"))
        AddArm(build, look, {0.38f, 0.52f}, {0.26f, 0.66f}, 0.036f, look.Main, look.Main, move);
    else
        branch(-10 + (move.Blow < 0 ? 50 : 150) * move.Blow, Light(look.Main, 0.12f));
    AddHorns(build, look, {0.5f, 0.18f}, 0.13f);
    return std::move(build.Parts);
}

Thing Golem(const Look& look, const Move& move) {
    Build build;
    const Colour dark = Dark(look.Main, 0.3f), light = Light(look.Main, 0.15f);
    const float step = 0.06f * move.Step;
    build.Add(Box({0.8f - step, 0.62f}, {0.08f, 0.17f}, 0.04f), dark);
    build.Add(Box({0.6f - step, 0.86f}, {0.09f, 0.09f}, 0.03f), dark);
    build.Add(Box({0.38f + step, 0.86f}, {0.1f, 0.09f}, 0.03f), Dark(look.Main, 0.15f));
    // Far arm and legs are in the list by now, so the trunk covers where they begin.
    build.Add(Polygon({{0.22f, 0.38f}, {0.8f, 0.36f}, {0.72f, 0.78f}, {0.28f, 0.78f}}, 0.04f), look.Main);
    build.Add(Stroke({0.4f, 0.46f}, {0.48f, 0.58f}, 0.01f), dark);
    build.Add(Stroke({0.48f, 0.58f}, {0.42f, 0.68f}, 0.01f), dark);
    build.Add(Circle({0.6f, 0.58f}, 0.06f), look.Cape);
    build.Add(Circle({0.6f, 0.58f}, 0.03f), Light(look.Cape, 0.7f));
    build.Add(Box({0.56f, 0.26f}, {0.15f, 0.13f}, 0.04f), light);
    build.Eyes({0.55f, 0.26f}, 0.11f, 0.042f, Light(look.Cape, 0.4f));
    if (look.Has("Moss"))
        build.Add(Common(Box({0.56f, 0.14f}, {0.17f, 0.05f}, 0.03f), Box({0.56f, 0.1f}, {0.2f, 0.08f})), Hex(0x76A845));
    const Vector2 shoulder(0.26f, 0.42f);
    // AddWeapon writes the angle of the arm here, and the stone blocks below turn by it, so that
    // they keep in line with the weapon. The call must come before them also because the weapon
    // belongs behind the fist.
    float turn = 0;
    // An arm of stone can't bend, so it winds up no farther than there is room for it.
    AddWeapon(build, look, shoulder, {0.2f, 0.74f}, {move.Step, std::max(move.Blow, -0.3f)}, turn);
    build.Add(Turn(Box({0.2f, 0.55f}, {0.075f, 0.14f}, 0.03f), shoulder, turn), light);
    build.Add(Turn(Box({0.2f, 0.74f}, {0.1f, 0.09f}, 0.03f), shoulder, turn), look.Main);
    // A boulder over the joint hides the gap that opens when the arm turns.
    build.Add(Circle(shoulder, 0.1f), light);
    return std::move(build.Parts);
}

Thing Ogre(const Look& look, const Move& move) {
    Build build;
    const Colour dark = Dark(look.Skin, 0.25f), cloth = look.Main;
    const float step = 0.07f * move.Step;
    build.Add(Stroke({0.72f, 0.48f}, {0.82f + step, 0.7f}, 0.07f), dark);
    build.Add(Circle({0.82f + step, 0.72f}, 0.075f), dark);
    build.Add(Stroke({0.6f, 0.78f}, {0.6f - step, 0.9f}, 0.075f), dark);
    build.Add(Stroke({0.38f, 0.78f}, {0.38f + step, 0.9f}, 0.075f), look.Skin);
    build.Add(Oval({0.5f, 0.6f}, {0.29f, 0.25f}), look.Skin);
    // An oval that is 0.005 larger than the belly, so no skin shows around the cloth; the box
    // keeps what is below y = 0.69.
    build.Add(Common(Oval({0.5f, 0.6f}, {0.295f, 0.255f}), Box({0.5f, 0.82f}, {0.4f, 0.13f})), cloth);
    build.Add(Stroke({0.3f, 0.42f}, {0.68f, 0.72f}, 0.026f), Wood);
    build.Add(Circle({0.5f, 0.58f}, 0.04f), Gold);
    build.Add(Oval({0.6f, 0.3f}, {0.17f, 0.15f}), look.Skin);
    build.Add(Oval({0.65f, 0.37f}, {0.13f, 0.075f}), Light(look.Skin, 0.15f));
    build.Eyes({0.58f, 0.26f}, 0.12f, 0.04f, Glow);
    build.Add(Stroke({0.56f, 0.39f}, {0.76f, 0.38f}, 0.012f), Ink);
    // Tusks: they point up, from the lower lip at y = 0.4 to 0.3, and so lie over the mouth.
    for (const float x : {0.58f, 0.71f}) build.Add(Polygon({{x, 0.4f}, {x + 0.05f, 0.4f}, {x + 0.015f, 0.3f}}), Bone);
    if (look.Has("Cap")) {
        // The top of an oval slightly larger than the head, cut off at y = 0.2, where the brim
        // follows.
        build.Add(Common(Oval({0.6f, 0.28f}, {0.18f, 0.17f}), Box({0.6f, 0.13f}, {0.3f, 0.07f})), look.Cape);
        build.Add(Stroke({0.43f, 0.2f}, {0.84f, 0.2f}, 0.022f), look.Cape);
    }
    AddHorns(build, look, {0.58f, 0.19f}, 0.13f);
    // The near arm is thick and added last, so that it passes in front of belly and head.
    AddArm(build, look, {0.3f, 0.46f}, {0.19f, 0.68f}, 0.075f, look.Skin, Light(look.Skin, 0.1f), move);
    return std::move(build.Parts);
}

Thing Bell(const Look& look, const Move& move) {
    Build build;
    // In degrees, from the gait and the blow together: 16 when it strikes with Step 0.
    const float swing = 10 * move.Step + 16 * move.Blow;
    const Colour dark = Dark(look.Main, 0.4f);
    // Collected separately, hanging straight, so that the whole bell can be turned at the end.
    Build bell;
    bell.Add(Ring({0.5f, 0.14f}, 0.07f, 0.035f), dark);
    // The clapper swings out beyond the bell to the same side, by 0.008 for a degree. It comes
    // before the body, which hides its upper part.
    bell.Add(Circle({0.5f + 0.008f * swing, 0.88f}, 0.075f), dark);
    bell.Add(Join(Join(Circle({0.5f, 0.38f}, 0.2f),
                       Polygon({{0.3f, 0.38f}, {0.7f, 0.38f}, {0.76f, 0.68f}, {0.24f, 0.68f}}, 0.02f)),
                  Stroke({0.2f, 0.78f}, {0.8f, 0.78f}, 0.05f)),
             look.Main);
    bell.Add(Polygon({{0.23f, 0.7f}, {0.77f, 0.7f}, {0.82f, 0.78f}, {0.18f, 0.78f}}, 0.01f), look.Main);
    bell.Add(Stroke({0.36f, 0.32f}, {0.31f, 0.62f}, 0.03f), Light(look.Main, 0.4f));
    bell.Add(Stroke({0.24f, 0.7f}, {0.76f, 0.7f}, 0.014f), dark);
    bell.Eyes({0.5f, 0.44f}, 0.15f, 0.055f, Hex(0x8AF0E0));
    bell.Add(Oval({0.58f, 0.59f}, {0.09f, 0.03f + 0.02f * std::max(0.0f, move.Blow)}), Ink);
    if (look.Has("Moss"))
        for (const float x : {0.26f, 0.5f, 0.7f})
            bell.Add(Stroke({x, 0.8f}, {x + 0.01f, 0.92f}, 0.022f), Hex(0x4F8A5E));
    // All parts turn about one point near the top, as if the bell hung there. The minus sign makes
    // the lower end go to the right, ahead, for a positive swing.
    for (const ThingPart& part : bell.Parts) build.Add(Turn(part.Form, {0.5f, 0.1f}, -swing), part.Tint);
    return std::move(build.Parts);
}

Thing Fish(const Look& look, const Move& move) {
    Build build;
    const bool isShark = look.Has("Shark");
    const Vector2 middle(isShark ? 0.6f : 0.55f, 0.58f);
    // Shark comes before Long, so a figure with both words has the shape of a shark.
    const Vector2 half = isShark            ? Vector2(0.31f, 0.12f)
                         : look.Has("Long") ? Vector2(0.36f, 0.13f)
                                            : Vector2(0.31f, 0.22f);
    const Colour fins = Dark(look.Main, 0.3f), belly = Light(look.Main, isShark ? 0.75f : 0.5f);
    // Places on the body in units of its halves: (1, 0) is the snout and (0, -1) the top of the
    // back. So the same numbers fit all three bodies; the mouth at (0.98, 0.25) lies at about
    // (0.90, 0.61) for a shark.
    const auto at = [&](float x, float y) { return middle + half * Vector2(x, y); };

    // Seen from the side, a tail that swings grows longer and shorter.
    const float tail = -1.45f - 0.16f * move.Step, fork = isShark ? 1.5f : 1.05f;
    build.Add(Polygon({at(-0.8f, 0), at(tail, -fork), at(tail + 0.2f, 0), at(tail, fork * 0.8f)}, 0.012f), fins);
    build.Add(Polygon({at(-0.25f, -0.75f), at(-0.15f, isShark ? -2.1f : -1.5f), at(0.35f, -0.8f)}, 0.012f), fins);
    // The oval runs out into a point at the tail; belly, stripes and mouth are cut with this
    // outline and end at its edge.
    const Shape body = Join(Oval(middle, half), Polygon({at(-0.5f, -0.7f), at(-1.05f, 0), at(-0.5f, 0.7f)}, 0.02f));
    build.Add(body, look.Main);
    build.Add(Common(body, Oval(at(0.1f, 1), half * Vector2(1.05f, 0.75f))), belly);
    if (look.Has("Stripes"))
        for (const float x : {-0.45f, 0.2f}) build.Add(Common(body, Box(at(x, 0), {0.035f, 0.4f}, 0.02f)), White);

    // The mouth opens to bite.
    const float open = std::max(0.0f, -move.Blow) * 0.09f + 0.012f;
    // The mouth opens while Blow is negative, up to about 0.1 each way, and snaps shut as the blow
    // goes forward. The 0.012 leaves a line when it is closed.
    const Vector2 mouth = at(0.98f, 0.25f);
    build.Add(Common(body, Polygon({mouth + Vector2(0.05f, -open), mouth + Vector2(-0.12f, 0),
                                    mouth + Vector2(0.05f, open)})),
              Ink);
    if (isShark) build.Teeth(mouth + Vector2(-0.08f, -open * 0.5f), 0.09f, 3, 0.02f + open * 0.4f);
    if (isShark || look.Has("Angry")) {
        // A distance of 0 puts both eyes on one spot, as the fish is seen from the side.
        build.Eyes(at(0.52f, -0.3f), 0, 0.032f, Glow);
    } else {
        build.Add(Circle(at(0.55f, -0.22f), 0.045f), White);
        build.Add(Circle(at(0.6f, -0.22f), 0.026f), Ink);
    }
    // The near fin comes last and lies over the body. It beats with the step about its root.
    build.Add(
        Turn(Polygon({at(0.15f, 0.2f), at(-0.25f, 0.95f), at(-0.02f, 0.25f)}, 0.014f), at(0.1f, 0.2f), 24 * move.Step),
        fins);
    return std::move(build.Parts);
}

Thing Turtle(const Look& look, const Move& move) {
    Build build;
    const Colour skin = Light(look.Main, 0.35f);
    // A flipper is made at rest and turned about its root, so the tip swings while the root stays
    // under the shell.
    const auto flipper = [&](Vector2 root, Vector2 tip, float turn, const Colour& colour) {
        build.Add(Turn(Polygon({root + Vector2(-0.05f, 0), tip, root + Vector2(0.07f, 0.02f)}, 0.03f), root, turn),
                  colour);
    };
    // The two far flippers, darker and behind the shell. The near one, added at the end, turns the
    // other way to the first, so they row by turns.
    flipper({0.66f, 0.66f}, {0.56f, 0.9f}, -26 * move.Step, Dark(skin));
    flipper({0.28f, 0.66f}, {0.14f, 0.82f}, 20 * move.Step, Dark(skin));
    // The head moves ahead by 0.05 to bite and back as far to wind up; the neck is drawn to
    // wherever it is.
    const Vector2 head(0.85f + 0.05f * move.Blow, 0.52f);
    build.Add(Stroke({0.7f, 0.6f}, head, 0.06f), skin);
    build.Add(Oval(head, {0.1f, 0.08f}), skin);
    build.Add(Circle(head + Vector2(0.03f, -0.02f), 0.024f), White);
    build.Add(Circle(head + Vector2(0.038f, -0.02f), 0.014f), Ink);
    // A dome: the box cuts the oval off at y = 0.7. Its lower edge lies over the pale rim, which
    // is therefore added first.
    const Shape shell = Common(Oval({0.47f, 0.68f}, {0.32f, 0.3f}), Box({0.47f, 0.5f}, {0.4f, 0.2f}));
    build.Add(Stroke({0.19f, 0.69f}, {0.75f, 0.69f}, 0.035f), Light(look.Main, 0.6f));
    build.Add(shell, look.Main);
    // The plates are cut with the shell, so the outer ones end at its edge.
    for (const Vector2& plate : {Vector2(0.3f, 0.6f), Vector2(0.47f, 0.53f), Vector2(0.64f, 0.6f)})
        build.Add(Common(shell, Star(plate, 6, 0.085f, 0.074f)), Dark(look.Main, 0.3f));
    flipper({0.6f, 0.68f}, {0.42f, 0.94f}, 30 * move.Step, skin);
    return std::move(build.Parts);
}

// How a body falls. Topples lays it on its back beside its feet, TurnsOver rolls it upside down
// about its own middle, and Melts lets it sink into the ground.
enum class End : uint8_t { Topples, TurnsOver, Melts };
struct Body {
    std::string_view Name;
    Thing (*Draw)(const Look&, const Move&);
    End Death;
    float Lying;  // how far above the ground its middle is when it lies there
    // It hovers a little above the ground, bobbing as it goes, and moves its limbs even when it
    // stands.
    bool Floats = false;
    // A factor for both width and height, applied about the feet, for bodies that are drawn larger
    // than they should appear.
    float Size = 1;
};
// Draw finds the body by its index here. The name is the word that chooses it; when the words name
// several, the last row found wins.
constexpr Body Bodies[] = {
    {"Person", Person, End::Topples, 0.15f},
    {"Blob", Blob, End::Melts, 0},
    {"Frog", Frog, End::TurnsOver, 0.34f},
    {"Ghost", Ghost, End::Melts, 0, true},
    {"Beetle", Beetle, End::TurnsOver, 0.27f, false, 0.92f},
    {"Bird", Bird, End::TurnsOver, 0.3f, true, 0.86f},
    {"Crab", Crab, End::TurnsOver, 0.27f, false, 0.86f},
    {"Tree", Tree, End::Topples, 0.2f, false, 0.92f},
    {"Golem", Golem, End::Topples, 0.27f, false, 0.94f},
    {"Ogre", Ogre, End::Topples, 0.27f, false, 0.88f},
    {"Bell", Bell, End::Topples, 0.27f, true},
    {"Fish", Fish, End::TurnsOver, 0.36f, true},
    {"Turtle", Turtle, End::TurnsOver, 0.36f, true},
};

// Starts and stops gently: 0.25 gives about 0.16, 0.5 gives 0.5. The clamp lets callers pass
// values outside of 0 to 1, and by that hold a pose before and after a movement.
float Ease(float t) {
    t = Clamp01(t);
    return t * t * (3 - 2 * t);
}

}  // namespace

// The seed decides in a fixed order: skin, hair, cape, trim, hair style, and then the chance
// dress. Another draw in between would change the look of all figures made from existing seeds.
Figure::Figure(std::string_view words, const Colour& colour, uint32_t seed) {
    static const uint32_t skins[] = {0xF6D2B3, 0xEFC09A, 0xD69E73, 0xA8724C},
                          hairs[] = {0x2E2430, 0x5A3A25, 0x9A5B2E, 0xE0B35A, 0xC9CED8, 0xB2413B, 0x4C6FB5, 0x7B4FA3},
                          capes[] = {0xC23B3B, 0xE0803A, 0xE3B341, 0x4F9A4D, 0x2F9A9A, 0x7A4FB0, 0xC2508A, 0x3A4A8A};
    XorShift32 choice(seed);
    // The blanks at both ends give the first and the last word a blank on either side, like the
    // words between them.
    m_look.Words = ' ' + std::string(words) + ' ';
    m_look.Main = colour;
    m_look.Skin = Hex(skins[choice.Next() % std::size(skins)]);
    m_look.Hair = Hex(hairs[choice.Next() % std::size(hairs)]);
    m_look.Cape = Hex(capes[choice.Next() % std::size(capes)]);
    m_look.Trim = choice.Next() % 2 ? Gold : Steel;
    m_look.HairStyle = choice.Next() % 4;
    for (size_t i = 0; i < std::size(Bodies); ++i)
        if (m_look.Has(Bodies[i].Name)) m_body = i;
    // A single word such as "Person" asks for a figure by chance, whereas "Person Sword" is taken
    // as it stands. It has to come after the search above, which settles whether this is a person.
    if (words.find(' ') == words.npos && IsPerson()) {  // dressed by chance
        static const char* const things[] = {" Sword", " Spear", " Staff", " Axe", " Bow", " Knife"};
        static const char* const hats[] = {"", " Crown", " Helmet", " Band", " Hood"};
        m_look.Words += std::string(things[choice.Next() % std::size(things)]) + hats[choice.Next() % std::size(hats)]
                        + (choice.Next() % 3 ? " Cape " : " ");
    }
    // These words come after the draw and overrule it; the number for the skin is still used up,
    // so the other colours of a seed stay the same.
    if (m_look.Has("Green")) m_look.Skin = Hex(0x7FA05A);
    if (m_look.Has("Pale")) m_look.Skin = Hex(0x9CC4B8);
    if (m_look.Has("Burnt")) m_look.Skin = Hex(0x5A4644);
}

// Poses the body for one moment of an act, with t from 0 to 1. The body's function handles limbs,
// while lean, shift, lift and stretch handle the figure as a whole.
Thing Figure::Draw(Act act, float t) const {
    const Body& body = Bodies[m_body];
    const float wave = std::sin(t * 2 * Pi);
    Move move;
    // The whole of it leans about its feet, moves and stretches.
    float lean = 0, shift = 0, lift = body.Floats ? 0.03f + 0.02f * wave : 0, tall = body.Size, wide = body.Size;
    Vector2 pivot(0.5f, 0.94f);  // its feet
    switch (act) {
        // Breathes: the height swells and shrinks by 0.015, with the feet in place.
        case Act::Stand: tall += 0.015f * wave, move.Step = body.Floats ? wave : 0; break;
        case Act::Walk:
            move.Step = wave;
            // Without its sign the wave has two crests in a cycle, one for each leg's step.
            lift += 0.03f * std::abs(wave);
            lean = 4 + 2.5f * wave;
            break;
        // Wound up at t = 0.3 and held until 0.35; from there to 0.47 Blow runs from -1 to 1,
        // passing 0 at 0.41. It stays at 1 until 0.7 and is back at 0 at the end, so the act joins
        // onto standing.
        case Act::Strike:
            // It winds up, strikes as fast as it can, holds that, and comes back.
            move.Blow = t < 0.35f  ? -Ease(t / 0.3f)
                        : t < 0.7f ? 2 * Ease((t - 0.35f) / 0.12f) - 1
                                   : 1 - Ease((t - 0.7f) / 0.3f);
            // Leans 3 degrees back to wind up and 9 ahead into the blow.
            lean = (move.Blow < 0 ? 3 : 9) * move.Blow;
            break;
        case Act::Die: {
            // The fall is over at t = 0.5; the clamp in Ease keeps the figure lying still for the
            // rest, while Presence fades it.
            const float fall = Ease(t / 0.5f);
            move = {0.6f * fall, 0.3f * fall};
            // What hovers comes down to the ground as it dies.
            lift *= 1 - fall;
            if (body.Death == End::Topples) {
                // Falls on its back, to the left. The shift to the right makes up for it, or most
                // of the figure would lie outside of the picture, as it turns about its feet.
                lean = -86 * fall;
                shift = 0.4f * fall;
                // After the turn the axis of the body lies level with the feet; it is raised by
                // the body's share, 0.15 for a person, so that the back rests on the ground.
                lift += body.Lying * fall;
            } else if (body.Death == End::TurnsOver) {
                // Turns about its middle instead of its feet, at y = 0.6 for a frog, so that it
                // ends upside down in the same place. The sine adds a hop of 0.2 that is gone
                // again when it lands.
                pivot.y -= body.Lying;
                lean = -180 * fall;
                lift += 0.2f * std::sin(fall * Pi);
            } else {
                // Sinks to 0.3 of its height. As the stretching starts from the feet, it shrinks
                // down to the ground.
                tall *= 1 - 0.7f * fall;
            }
            break;
        }
        // Leans back between 2 and 16 degrees, swaying.
        case Act::Reel: lean = -9 + 7 * wave; break;
    }
    if (m_look.Has("Bow") && act != Act::Die) shift -= 0.07f;  // which reaches far ahead
    Thing thing = body.Draw(m_look, move);
    // The smaller of the two factors serves for the distances below.
    const float angle = lean * DegreesToRadians, c = std::cos(angle), s = std::sin(angle), least = std::min(tall, wide);
    // The new form takes over the old one and copies of the numbers, so the parts can outlive this
    // call.
    for (ThingPart& part : thing)
        part.Form = [form = std::move(part.Form), pivot, c, s, shift, lift, tall, wide, least](Vector2 p) {
            // A form is asked about a point, so the point goes the opposite way of the figure: the
            // shift is undone, then the lean, then the stretch. Lift is negative because y points
            // down. The order matters: the figure is stretched upright and leans afterwards.
            const Vector2 d = p - pivot - Vector2(shift, -lift), turned(c * d.x + s * d.y, c * d.y - s * d.x);
            // Dividing the point makes distances come out in the measure of the unstretched shape;
            // the factor brings them back. Where width and height differ, the smaller one never
            // claims more distance than there is.
            return form(pivot + turned / Vector2(wide, tall)) * least;
        };
    return thing;
}

std::optional<Colour> Figure::Rim() const {
    static constexpr std::pair<std::string_view, uint32_t> rims[] = {
        {"GoldRim", 0xFFD84A}, {"WhiteRim", 0xCFEAFF}, {"RedRim", 0xD02A20}, {"DarkRim", 0x7A1420}};
    // The first word found wins; without one the figure has no rim.
    for (const auto& [word, colour] : rims)
        if (m_look.Has(word)) return Hex(colour);
    return {};
}

// Stays at 1 except when dying: there it falls from moment 0.55 on, after the body has come to
// lie, and ends at 0.15 rather than at nothing. At 0.775 it is 0.575.
float Figure::Presence(Act act, float moment) {
    return act == Act::Die ? 1 - 0.85f * Ease((moment - 0.55f) / 0.45f) : 1;
}

}  // namespace Engine
