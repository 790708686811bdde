/*
 * Puts pictures and words on canvases that stand in the world, draws debug shapes from lines, and
 * reads the shader clock. Both creators start from CreateCanvas and add their parts to the same
 * object, which takes position and scale. The shapes come down to DrawUtils::Line, where the one
 * check for release builds stands, so a new shape must draw through it too.
 */
#include "game/Basics/Utilities/DisplayUtils.h"

#include "engine/App/DebugLines.h"
#include "engine/Render/Material.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Layout.h"
#include "game/Basics/Settings/SystemSwitch.h"

namespace Varnok {

using Engine::Align, Engine::Canvas, Engine::Colour, Engine::Ref, Engine::SceneObject, Engine::Vector2, Engine::Vector3;

namespace {

// A canvas of its own, in the world.
Ref<Canvas> CreateCanvas(SceneObject* parent, const std::string& name, int32_t sortingOrder) {
    const Ref<SceneObject> object = SceneObject::Create(name, parent);
    const Ref<Canvas> canvas = object->AddComponent<Canvas>();
    canvas->SetRenderSpace(Canvas::Space::World);
    canvas->SetOrder(sortingOrder);
    return canvas;
}

// Around a circle; `x` and `y` are the directions of its plane.
void Circle(Vector3 center, Vector3 x, Vector3 y, const Colour& color, int32_t samples) {
    // x and y carry the radius as their length. Angle 0 is center + x, and the last step reaches 2
    // * Pi, which closes the ring; 30 samples make steps of 12 degrees. With 0 samples or fewer
    // nothing is drawn.
    Vector3 last = center + x;
    for (int32_t i = 1; i <= samples; ++i) {
        const float angle = 2 * Engine::Pi * static_cast<float>(i) / static_cast<float>(samples);
        const Vector3 next = center + x * std::cos(angle) + y * std::sin(angle);
        DrawUtils::Line(last, next, color);
        last = next;
    }
}

}  // namespace

Ref<SceneObject> DisplayUtils::CreateWorldSprite(SceneObject* parent, const std::string& name,
                                                 Ref<const Engine::Picture> sprite, Vector3 localPosition,
                                                 Vector3 localScale, int32_t sortingOrder, const Colour& color) {
    const Ref<Canvas> canvas = CreateCanvas(parent, name, sortingOrder);
    // With a size of 1 by 1, the local scale alone sets how large the picture is.
    canvas->Node().SetSize({1, 1});
    SceneObject& object = canvas->Object();
    const Ref<Engine::Image> image = object.AddComponent<Engine::Image>();
    image->SetSprite(std::move(sprite));
    image->SetColour(color);
    object.SetLocalPosition(localPosition);
    object.SetLocalScale(localScale);
    return &object;
}

Ref<Engine::Text> DisplayUtils::CreateWorldText(const std::string& text, SceneObject* parent, Vector3 localPosition,
                                                int32_t fontSize, float characterSize, const Colour& color,
                                                TextAnchor anchor, Align alignment, int32_t sortingOrder) {
    const Ref<Canvas> canvas = CreateCanvas(parent, "Varnok_Text", sortingOrder);
    const auto place = static_cast<int32_t>(anchor);
    // The anchor's number is its row times 3 plus its column, so the order of the names in
    // TextAnchor matters. MiddleRight is 5: column 5 % 3 = 2 gives x 1, and row 5 / 3 = 1 gives y
    // 0.5. The row needs the integer division, and as rows count downwards but y upwards, it is
    // taken from 1.
    canvas->Node().SetPivot({static_cast<float>(place % 3) / 2, 1 - static_cast<float>(place / 3) / 2});
    SceneObject& object = canvas->Object();
    const Ref<Engine::Text> words = object.AddComponent<Engine::Text>();
    words->SetText(text);
    words->SetFontSize(static_cast<float>(fontSize));
    words->SetColour(color);
    words->SetAlign(alignment, Align::Start);
    // Fits the box to the words on both axes. The pivot is a fraction of that box, so it marks the
    // same point for text of any length.
    object.AddComponent<Engine::ContentSize>()->SetAxes(true, true);
    object.SetLocalPosition(localPosition);
    object.SetLocalRotation(Engine::AngleAxis(90, Engine::Axis::Right));
    object.SetLocalScale(Vector3(characterSize));
    return words;
}

void DrawUtils::Line(Vector3 from, Vector3 to, const Colour& color, float seconds) {
    if (!SystemSwitch::ReleaseMode()) Engine::DebugLines::Add(from, to, color, seconds);
}
void DrawUtils::Triangle(Vector3 a, Vector3 b, Vector3 c, const Colour& color) {
    Line(a, b, color);
    Line(b, c, color);
    Line(c, a, color);
}
void DrawUtils::CircleXY(Vector3 center, float radius, const Colour& color, int32_t samples) {
    Circle(center, {radius, 0, 0}, {0, radius, 0}, color, samples);
}
void DrawUtils::CircleXZ(Vector3 center, float radius, const Colour& color, int32_t samples) {
    Circle(center, {radius, 0, 0}, {0, 0, radius}, color, samples);
}
void DrawUtils::CircleYZ(Vector3 center, float radius, const Colour& color, int32_t samples) {
    Circle(center, {0, radius, 0}, {0, 0, radius}, color, samples);
}
void DrawUtils::Square(Vector3 center, float size, const Colour& color) {
    const float half = size / 2;
    // In order around the edge, so that each corner joins the next; % 4 leads the last one back to
    // the first.
    const Vector3 corners[] = {{-half, 0, -half}, {-half, 0, half}, {half, 0, half}, {half, 0, -half}};
    for (int i = 0; i < 4; ++i) Line(center + corners[i], center + corners[(i + 1) % 4], color);
}
void DrawUtils::Cube(Vector3 center, float size, const Colour& color) {
    const float half = size / 2;
    const Vector3 up(0, half, 0);
    Square(center + up, size, color);
    Square(center - up, size, color);
    // The four upright edges; with both squares that makes 12 lines.
    for (const float x : {-half, half})
        for (const float z : {-half, half}) Line(center + Vector3(x, half, z), center + Vector3(x, -half, z), color);
}

float ShaderUtils::CurrentTime() {
    return Engine::GlobalValue(Engine::Property::Time).y;
}

}  // namespace Varnok
