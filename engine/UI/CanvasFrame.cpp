// What the canvases do in each frame.
#include "engine/App/Application.h"
#include "engine/Render/Window.h"
#include "engine/Scene/Frame.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Pointer.h"
#include "engine/UI/TextInput.h"

namespace Engine {
namespace {

void AnswerPlayer() {
    Window* const window = Application::Window();
    if (window) Canvas::SetScreenSize(Vector2(Application::ScreenSize()));
    Pointers::Answer(Application::Player());
    if (window) TextInput::LeadKeyboard(*window, Application::Player());
}

// Those in the world are drawn by whoever knows the camera and what lies between them.
void DrawScreen() {
    Painter* painter = Application::Paint();
    if (!painter) return;
    for (Canvas* canvas : Canvas::All(Canvas::Space::Screen)) canvas->Draw(*painter);
}

constexpr int AboveTheWorld = 500;
[[maybe_unused]] const int s_joined[] = {
    Frame::Join(FramePhase::Pointer, AnswerPlayer),
    Frame::Join(FramePhase::Layout, Canvas::LayOutAll),
    Frame::Join(FramePhase::Draw, DrawScreen, AboveTheWorld),
};

}  // namespace
}  // namespace Engine
