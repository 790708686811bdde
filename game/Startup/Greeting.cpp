/*
 * Draws a picture circling the middle of the screen and a fixed line of text above it. Update
 * moves the object, and Draw, joined to the frame's drawing phase while the component is enabled,
 * reads that position.
 */
#include "game/Startup/Greeting.h"

#include "engine/App/Application.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Time.h"
#include "engine/Render/Painter.h"
#include "engine/Scene/Frame.h"

namespace Bootstrap {
namespace {

using namespace Engine;

class Greeting : public Component {
public:
    void OnEnable() override {
        m_draw = Frame::Join(FramePhase::Draw, [this] { Draw(); });
    }
    // The callback holds this, so it must leave the drawing phase when the component is disabled.
    void OnDisable() override { Frame::Leave(m_draw); }
    void Update() override {
        // At 1.5 radians a second, a turn of the ellipse takes about 4.2 seconds.
        const float angle = static_cast<float>(Time::Game()) * 1.5f;
        Object().SetLocalPosition({std::cos(angle) * 260, std::sin(angle) * 60, 0});
    }

private:
    void Draw() const {
        Painter* painter = Application::Paint();
        if (!painter) return;
        const Vector2 size(Application::ScreenSize());
        const Vector3 at = Object().Position();
        DrawItem sprite;
        sprite.Picture = m_picture;
        // The offset of 64 is half the width and centres the picture. On 1280 x 720 at angle 0 its
        // area begins at 640 + 260 - 64 = 836 and 360 - 20 = 340.
        sprite.Area = {size.x / 2 + at.x - 64, size.y / 2 + at.y - 20, 128, 128};
        DrawItem text;
        text.Area = {0, size.y / 2 - 220, size.x, 80};
        text.Text = LayOutText("Tovenkar  \u82F1\u96C4\u96C6\u7ED3\uFF0C\u51C6\u5907\u51FA\u53D1",
                               {.Size = 40, .Colour = {1, 0.86f, 0.55f, 1}},
                               {.Size = {size.x, 80}, .Horizontal = Align::Centre, .Vertical = Align::Centre});
        painter->Draw({sprite, text}, Placement2D());
    }

    Ref<const Picture> m_picture = Picture::Load("CharacterPic/greeting.png");
    int m_draw = 0;
};

}  // namespace

void RegisterGreeting() {
    Assets::AddSceneBuilder("Greeting", [] { SceneObject::Create("Greeting")->AddComponent<Greeting>(); });
}

}  // namespace Bootstrap
