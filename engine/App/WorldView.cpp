/*
 * Collects the sprites of entities and of all sources into one shared list and draws it through
 * the main camera, between the canvases of the world. DrawInto fills the same list for other
 * pictures, so the list holds whatever was collected last.
 */
#include "engine/App/WorldView.h"

#include "engine/App/Application.h"
#include "engine/Render/EntitySprites.h"
#include "engine/Render/Painter.h"
#include "engine/Scene/Frame.h"
#include "engine/UI/Canvas.h"

namespace Engine {
namespace {

std::vector<CameraView*> s_cameras;
const World* s_world = nullptr;
std::vector<std::function<void(SpriteList&)>> s_sources;
SpriteList s_sprites;

void Collect() {
    // May run several times in a frame, once for each DrawInto and once for the world, so a source
    // must not count on one call per frame.
    s_sprites.Clear();
    if (s_world) AddSprites(*s_world, s_sprites);
    for (const auto& source : s_sources) source(s_sprites);
}

void DrawWorld() {
    // Emptied before the test below, so that Sprites() gives nothing when nothing is drawn.
    s_sprites.Clear();
    Painter* painter = Application::Paint();
    const Ref<CameraView> view = CameraView::Main();
    if (!painter || !view) return;
    Collect();

    const Camera camera = view->Current();
    const auto canvases = Canvas::All(Canvas::Space::World);
    for (Canvas* canvas : canvases)
        if (canvas->Order() < 0) canvas->Draw(*painter, &camera);
    painter->Draw(s_sprites, camera);
    for (Canvas* canvas : canvases)
        if (canvas->Order() >= 0) canvas->Draw(*painter, &camera);
}
// Rank -100 lies after the window is cleared at -1000 and before it is shown at 1000.
[[maybe_unused]] const int s_joined = Frame::Join(FramePhase::Draw, DrawWorld, -100);

ENGINE_REGISTER(CameraView, Component);

}  // namespace

Ref<CameraView> CameraView::Main() {
    // Cameras stand in the order of their enabling; when the first is disabled, the next takes
    // over.
    return s_cameras.empty() ? nullptr : s_cameras.front();
}
void CameraView::OnEnable() {
    s_cameras.push_back(this);
}
void CameraView::OnDisable() {
    std::erase(s_cameras, this);
}

Camera CameraView::Current() const {
    Camera camera;
    camera.Position = Object().Position();
    camera.Rotation = Object().Rotation();
    camera.Orthographic = Orthographic;
    camera.Size = Size;
    camera.FieldOfView = FieldOfView;
    camera.Near = Near;
    camera.Far = Far;
    camera.Pixels = Vector2(Application::ScreenSize());
    return camera;
}

void WorldView::Show(const World* world) {
    s_world = world;
}
void WorldView::AddSource(std::function<void(SpriteList&)> source) {
    s_sources.push_back(std::move(source));
}
void WorldView::DrawInto(const Picture& target, const SpecialView& view) {
    Painter* painter = Application::Paint();
    if (!painter) return;
    Collect();
    painter->BeginPicture(target);
    painter->Draw(s_sprites, view);
    painter->EndPicture();
}
const SpriteList& WorldView::Sprites() {
    return s_sprites;
}

}  // namespace Engine
