/*
 * Draws a jointed figure out of coloured polygons, with nothing but an address to go by.
 * MakeFigure picks kind and height by words in the address and seeds a random generator with its
 * hash, so the same address gives the same figure again. It sets the joints, then a Painter scales
 * the outlines and appends them to the figure's parts. The order of these calls is the order from
 * back to front: far limbs come first, then the body and head, and the near arm last. Figures face
 * right, towards positive x.
 */
#include "engine/Animation/Figure.h"

#include <random>

#include "engine/Core/Hash.h"

namespace Engine {
namespace {

// Fighter and Hero share PaintPerson, where a hero gets a cape, a crown and gold trim; Monster has
// a painter of its own and wider joints.
enum class Kind { Fighter, Hero, Monster };

// The order of the entries decides: an address with both "InBattle" and "hero" becomes a monster 6
// high. The empty word is found in every address, so it must stay last, and the search in
// MakeFigure always ends at an entry.
struct Folder {
    std::string_view Word;  // anywhere in the address
    Kind Figure;
    float Height;
};
// The first that fits. Portraits on the canvas are measured in pixels, battle figures in world units.
constexpr Folder Folders[] = {
    {"InBattle", Kind::Monster, 6}, {"monster", Kind::Monster, 560}, {"boss", Kind::Monster, 620},
    {"hero", Kind::Hero, 560},      {"", Kind::Fighter, 520},
};

using Outline = std::vector<Vector2>;

constexpr Colour Gold{0.93f, 0.74f, 0.32f}, Steel{0.76f, 0.8f, 0.88f}, Leather{0.42f, 0.29f, 0.2f},
    Ink{0.09f, 0.07f, 0.11f};

// A factor above 1 lightens, and channels stop at 1: 0.72 * 1.5 would be 1.08. Alpha stays as it
// is.
Colour Shade(Colour c, float factor) {
    return {std::min(c.r * factor, 1.0f), std::min(c.g * factor, 1.0f), std::min(c.b * factor, 1.0f), c.a};
}

// Hue goes once round the circle from 0 to 1. At 0 the shifts 5, 3 and 1 leave red at full value
// and take the saturation off green and blue: with 0.55 and 0.72 that gives 0.72, 0.324, 0.324. A
// third of the way round it is green that stays full.
Colour FromHue(float hue, float saturation, float value) {
    const auto channel = [&](float shift) {
        const float k = std::fmod(shift + hue * 6, 6.0f);
        return value - value * saturation * std::clamp(std::min(k, 4 - k), 0.0f, 1.0f);
    };
    return {channel(5), channel(3), channel(1)};
}

// Twelve corners, counter-clockwise as Grow needs them. A flat above 1 makes the disc taller than
// wide, below 1 wider than tall.
Outline Disc(Vector2 centre, float radius, float flat = 1) {
    Outline points;
    for (int i = 0; i < 12; ++i) {
        const float angle = i * glm::radians(30.0f);
        points.push_back(centre + Vector2(std::cos(angle), std::sin(angle) * flat) * radius);
    }
    return points;
}

// A limb or a torso: from one height to another, each with its own width.
Outline Trunk(float top, float topWidth, float bottom, float bottomWidth) {
    return {{-bottomWidth / 2, bottom}, {bottomWidth / 2, bottom}, {topWidth / 2, top}, {-topWidth / 2, top}};
}

// The same polygon with its edges moved outwards.
Outline Grow(const Outline& points, float by) {
    Outline grown;
    const size_t count = points.size();
    for (size_t i = 0; i < count; ++i) {
        // Adding count before taking off 1 keeps the unsigned index from wrapping at the first
        // point. Neighbouring points must differ, as a zero edge has no direction.
        const Vector2 in = glm::normalize(points[i] - points[(i + count - 1) % count]);
        const Vector2 out = glm::normalize(points[(i + 1) % count] - points[i]);
        // The side is the edge turned clockwise, which points outwards only when the corners run
        // counter-clockwise.
        const Vector2 side(in.y, -in.x), corner = glm::normalize(side + Vector2(out.y, -out.x));
        // A corner has to move further than its edges: at a right angle the dot product is 0.707,
        // so it moves by 1.41 times the distance. The floor of 0.4 ends this at 2.5 times, or
        // sharp tips would grow long spikes.
        grown.push_back(points[i] + corner * (by / std::max(glm::dot(corner, side), 0.4f)));
    }
    return grown;
}

// Takes measures in figure heights.
class Painter {
public:
    explicit Painter(Skeleton& figure) : m_figure(figure) {}

    // With a dark rim, which keeps the limbs apart where they overlap.
    void Add(int bone, Outline points, Colour fill) {
        // Enlarged before the rim is made, so that the rim is equally wide on the head and on the
        // other bones: 4.68 for a height of 520.
        Enlarge(bone, points);
        // The rim is a larger dark polygon that the fill then covers except for its edge, so it
        // has to come first.
        m_figure.Parts.push_back({bone, Grow(points, m_figure.Height * 0.009f), Ink});
        m_figure.Parts.push_back({bone, std::move(points), fill});
    }
    // For details within a part that has its rim already, such as pupils, teeth or highlights.
    void AddPlain(int bone, Outline points, Colour fill) {
        Enlarge(bone, points);
        m_figure.Parts.push_back({bone, std::move(points), fill});
    }

private:
    // Big heads read well in small pictures.
    void Enlarge(int bone, Outline& points) const {
        // Scaling goes from the bone's own origin, so the head grows without its joint moving: a
        // radius of 0.122 becomes 82.5 at height 520 instead of 63.4.
        const float scale = m_figure.Height * (bone == Skeleton::Head ? 1.3f : 1);
        for (Vector2& p : points) p *= scale;
    }
    Skeleton& m_figure;
};

// Shapes lie around y = -0.14, where PaintPerson puts the fist. It calls this before the front
// hand, which then covers the grip.
void PaintWeapon(Painter& paint, int choice, Colour colour) {
    constexpr int hand = Skeleton::HandFront;
    // Weapons point forwards from the fist, across the lower arm.
    switch (choice) {
        case 0:  // sword
            paint.Add(hand, {{0.0f, -0.165f}, {0.4f, -0.17f}, {0.47f, -0.14f}, {0.4f, -0.11f}, {0.0f, -0.115f}}, Steel);
            paint.Add(hand, {{0.03f, -0.215f}, {0.065f, -0.215f}, {0.065f, -0.065f}, {0.03f, -0.065f}}, Gold);
            break;
        case 1:  // staff
            paint.Add(hand, {{-0.22f, -0.152f}, {0.3f, -0.152f}, {0.3f, -0.128f}, {-0.22f, -0.128f}}, Leather);
            paint.Add(hand, Disc({0.33f, -0.14f}, 0.05f), Shade(colour, 1.5f));
            paint.AddPlain(hand, Disc({0.315f, -0.125f}, 0.015f), {1, 1, 1});
            break;
        default:  // axe
            paint.Add(hand, {{-0.08f, -0.152f}, {0.3f, -0.152f}, {0.3f, -0.128f}, {-0.08f, -0.128f}}, Leather);
            paint.Add(hand, {{0.17f, -0.3f}, {0.35f, -0.31f}, {0.29f, -0.125f}, {0.2f, -0.125f}}, Steel);
            break;
    }
}

void PaintPerson(Painter& paint, bool hero, std::minstd_rand& random, Colour cloth) {
    const Colour skins[] = {{0.96f, 0.8f, 0.67f}, {0.87f, 0.67f, 0.5f}, {0.62f, 0.43f, 0.31f}};
    const Colour hairs[] = {{0.2f, 0.15f, 0.14f}, {0.55f, 0.3f, 0.15f}, {0.88f, 0.72f, 0.4f}, {0.85f, 0.85f, 0.9f}};
    // Each draw moves the generator on, so another draw or another order here changes the look of
    // all persons.
    const Colour skin = skins[random() % 3], hair = hairs[random() % 4];
    const Colour dark = Shade(cloth, 0.62f), trim = hero ? Gold : Shade(cloth, 1.35f);
    const int weapon = random() % 3, hat = random() % 3;

    if (hero) {
        const Colour cape = FromHue(std::fmod((random() % 100) / 100.0f, 1.0f), 0.65f, 0.6f);
        // Comes before everything else, so that it hangs behind the whole figure.
        paint.Add(Skeleton::Body, {{-0.2f, -0.3f}, {0.02f, -0.28f}, {0.07f, 0.26f}, {-0.07f, 0.27f}}, cape);
    }
    paint.Add(Skeleton::ArmBack, Trunk(0.01f, 0.07f, -0.13f, 0.055f), dark);
    paint.Add(Skeleton::HandBack, Trunk(0.0f, 0.055f, -0.12f, 0.045f), dark);
    // Whoever has a staff carries no shield.
    if (weapon != 1) {
        paint.Add(Skeleton::HandBack, Disc({0.03f, -0.1f}, 0.105f, 1.15f), dark);
        paint.AddPlain(Skeleton::HandBack, Disc({0.03f, -0.1f}, 0.045f), trim);
    }
    // The far leg comes first and darker, so that the near one stands out in front of it.
    for (const auto& [leg, foot, shade] :
         {std::tuple(Skeleton::LegBack, Skeleton::FootBack, 0.7f), {Skeleton::LegFront, Skeleton::FootFront, 1.0f}}) {
        paint.Add(leg, Trunk(0.02f, 0.1f, -0.19f, 0.075f), Shade(dark, shade));
        paint.Add(foot, {{-0.04f, -0.2f}, {0.085f, -0.2f}, {0.075f, -0.165f}, {0.036f, -0.13f}, {-0.036f, -0.13f}},
                  Shade(Leather, shade));
        paint.Add(foot, Trunk(0.01f, 0.072f, -0.14f, 0.076f), Shade(Leather, shade));
    }

    paint.Add(Skeleton::Body,
              {{-0.09f, -0.05f}, {0.09f, -0.05f}, {0.11f, 0.24f}, {0.06f, 0.28f}, {-0.06f, 0.28f}, {-0.1f, 0.24f}},
              cloth);
    // A lighter panel on the front half only, which turns the chest to the right.
    paint.AddPlain(Skeleton::Body, {{0.0f, 0.0f}, {0.085f, 0.0f}, {0.1f, 0.22f}, {0.05f, 0.255f}, {0.0f, 0.23f}},
                   Shade(cloth, 1.18f));
    // The belt comes after legs and body and hides where they meet.
    paint.Add(Skeleton::Body, Trunk(0.035f, 0.185f, -0.005f, 0.185f), trim);

    // The hair is larger and set further back than the face drawn over it, so it shows only behind
    // and above.
    paint.Add(Skeleton::Head, Disc({-0.015f, 0.115f}, 0.122f), hair);
    paint.Add(Skeleton::Head, Disc({0.02f, 0.095f}, 0.1f), skin);
    paint.AddPlain(Skeleton::Head, Trunk(0.125f, 0.02f, 0.075f, 0.02f), Ink);
    paint.AddPlain(Skeleton::Head, {{0.07f, 0.075f}, {0.09f, 0.075f}, {0.09f, 0.125f}, {0.07f, 0.125f}}, Ink);
    // A hero wears the crown whatever hat was drawn by lot; the others get a steel helmet, a
    // pointed cap in the colour of the cloth, or more hair.
    if (hero) {
        paint.Add(Skeleton::Head, {{-0.1f, 0.155f}, {0.115f, 0.155f}, {0.125f, 0.205f}, {-0.11f, 0.205f}}, Gold);
        for (const float x : {-0.08f, 0.005f, 0.09f})
            paint.Add(Skeleton::Head, {{x - 0.03f, 0.2f}, {x + 0.03f, 0.2f}, {x, 0.27f}}, Gold);
    } else if (hat == 0) {
        paint.Add(Skeleton::Head,
                  {{-0.13f, 0.13f}, {0.13f, 0.13f}, {0.115f, 0.2f}, {0.03f, 0.25f}, {-0.06f, 0.24f}, {-0.12f, 0.19f}},
                  Steel);
    } else if (hat == 1) {
        paint.Add(Skeleton::Head, {{-0.12f, 0.145f}, {0.125f, 0.145f}, {0.1f, 0.19f}, {-0.13f, 0.33f}}, cloth);
    } else {
        paint.Add(Skeleton::Head, {{-0.13f, 0.12f}, {0.1f, 0.165f}, {0.06f, 0.22f}, {-0.04f, 0.235f}, {-0.12f, 0.19f}},
                  hair);
    }

    PaintWeapon(paint, weapon, cloth);
    paint.Add(Skeleton::HandFront, Trunk(0.0f, 0.06f, -0.12f, 0.05f), cloth);
    paint.Add(Skeleton::HandFront, Disc({0, -0.14f}, 0.034f), skin);
    // The upper arm comes after the lower one and covers its end at the elbow; the disc then
    // covers the shoulder.
    paint.Add(Skeleton::ArmFront, Trunk(-0.01f, 0.075f, -0.14f, 0.06f), cloth);
    paint.Add(Skeleton::ArmFront, Disc({0, 0.0f}, 0.055f), trim);
}

void PaintMonster(Painter& paint, std::minstd_rand& random, Colour hide) {
    const Colour dark = Shade(hide, 0.6f), belly = Shade(hide, 1.3f), bone{0.93f, 0.88f, 0.76f};
    const Colour glow = random() % 2 ? Colour{1, 0.85f, 0.25f} : Colour{1, 0.4f, 0.25f};
    const int horns = random() % 3;

    // A paw with three claws over it, for both hands. The near one is drawn much later than the
    // far one, so this can't be a single step.
    const auto claws = [&](int hand, Colour colour) {
        paint.Add(hand, Disc({0.01f, -0.14f}, 0.065f), colour);
        for (const float x : {-0.03f, 0.015f, 0.06f})
            paint.Add(hand, {{x - 0.015f, -0.18f}, {x + 0.005f, -0.24f}, {x + 0.02f, -0.175f}}, bone);
    };
    paint.Add(Skeleton::ArmBack, Trunk(0.02f, 0.11f, -0.14f, 0.08f), dark);
    paint.Add(Skeleton::HandBack, Trunk(0.0f, 0.085f, -0.13f, 0.1f), dark);
    claws(Skeleton::HandBack, dark);
    for (const auto& [leg, foot, colour] :
         {std::tuple(Skeleton::LegBack, Skeleton::FootBack, dark), {Skeleton::LegFront, Skeleton::FootFront, hide}}) {
        paint.Add(leg, Trunk(0.03f, 0.15f, -0.19f, 0.1f), colour);
        paint.Add(foot, Trunk(0.01f, 0.095f, -0.16f, 0.08f), colour);
        paint.Add(foot, {{-0.06f, -0.2f}, {0.12f, -0.2f}, {0.08f, -0.15f}, {-0.04f, -0.13f}}, colour);
    }
    // Spikes along the back.
    for (const float y : {0.02f, 0.12f, 0.22f})
        paint.Add(Skeleton::Body, {{-0.12f, y - 0.03f}, {-0.12f, y + 0.06f}, {-0.22f, y + 0.05f}}, bone);
    // Covers the inner ends of the spikes, so that they seem to grow out of the back.
    paint.Add(Skeleton::Body, Disc({0, 0.12f}, 0.17f, 1.15f), hide);
    paint.AddPlain(Skeleton::Body, Disc({0.055f, 0.09f}, 0.1f, 1.25f), belly);

    // Shifts only the tips: -0.1 bends both horns back, 0.08 forwards, and 0 lets them spread,
    // with tips at -0.1 and 0.1.
    const float sweep = horns == 0 ? -0.1f : horns == 1 ? 0.08f : 0.0f;
    paint.Add(Skeleton::Head, {{-0.09f, 0.16f}, {-0.02f, 0.19f}, {-0.1f + sweep, 0.32f}}, bone);
    paint.Add(Skeleton::Head, {{0.04f, 0.19f}, {0.1f, 0.16f}, {0.1f + sweep, 0.32f}}, bone);
    // Drawn over the horns to hide their roots; mouth, teeth and eyes follow on top.
    paint.Add(Skeleton::Head, Disc({0.02f, 0.09f}, 0.14f, 0.9f), hide);
    paint.Add(Skeleton::Head, {{0.0f, 0.005f}, {0.17f, 0.0f}, {0.18f, 0.04f}, {0.01f, 0.055f}}, Ink);
    // The teeth hang from the upper edge of the dark mouth, with their tips at 0.008.
    for (const float x : {0.03f, 0.08f, 0.13f})
        paint.AddPlain(Skeleton::Head, {{x, 0.046f}, {x + 0.018f, 0.008f}, {x + 0.036f, 0.044f}}, bone);
    for (const float x : {0.045f, 0.115f}) {
        paint.Add(Skeleton::Head, {{x - 0.03f, 0.1f}, {x + 0.028f, 0.095f}, {x + 0.022f, 0.125f}, {x - 0.03f, 0.14f}},
                  glow);
        paint.AddPlain(Skeleton::Head, Disc({x + 0.005f, 0.112f}, 0.01f), Ink);
    }
    paint.Add(Skeleton::HandFront, Trunk(0.0f, 0.09f, -0.13f, 0.11f), hide);
    claws(Skeleton::HandFront, hide);
    paint.Add(Skeleton::ArmFront, Trunk(0.0f, 0.12f, -0.15f, 0.085f), hide);
    paint.Add(Skeleton::ArmFront, Disc({0, 0.0f}, 0.08f), belly);
}

}  // namespace

Skeleton MakeFigure(const std::string& address) {
    const Folder& folder = *std::find_if(std::begin(Folders), std::end(Folders), [&](const Folder& candidate) {
        return address.find(candidate.Word) != std::string::npos;
    });
    // The painters take this generator by reference and go on where the colour below leaves off.
    std::minstd_rand random(HashText(address));
    const Colour main = FromHue((random() % 360) / 360.0f, 0.55f, 0.72f);

    Skeleton figure;
    figure.Address = address;
    // Needed before any painting, as the Painter reads the height with every outline.
    figure.Height = folder.Height;
    // Moves shoulders and hips apart for the broader body: 0.07 becomes 0.098, 0.04 becomes 0.056.
    const float wide = folder.Figure == Kind::Monster ? 1.4f : 1;
    // In figure heights, like the outlines, and in the order of the bone numbers of Skeleton.
    figure.Joints = {{{0, 0},
                      {0, 0.42f},
                      {0.01f, 0.3f},
                      {0.07f * wide, 0.24f},
                      {0, -0.13f},
                      {-0.07f * wide, 0.24f},
                      {0, -0.13f},
                      {0.04f * wide, 0.41f},
                      {0, -0.2f},
                      {-0.04f * wide, 0.41f},
                      {0, -0.2f}}};
    // The Painter scales only outlines, so the joints get their size here: 0.42 becomes 218.4 at
    // height 520 and 2.52 at height 6.
    for (Vector2& joint : figure.Joints) joint *= figure.Height;

    Painter paint(figure);
    if (folder.Figure == Kind::Monster)
        PaintMonster(paint, random, main);
    else
        PaintPerson(paint, folder.Figure == Kind::Hero, random, main);
    return figure;
}

}  // namespace Engine
