#pragma once

#include "engine/Core/Class.h"
#include "engine/Render/CameraPicture.h"
#include "engine/Render/Sprites.h"
#include "engine/Scene/SceneObject.h"

namespace Engine {

class World;

// Looks at the world from its object's place. The first one that runs is the main camera.
class CameraView : public Component {
public:
    // May be missing: callers then show nothing, and conversions have no answer.
    static Ref<CameraView> Main();
    // As of now, for the picture's size.
    Camera Current() const;

    bool Orthographic = true;
    float Size = 5;  // half the height of the view
    float FieldOfView = 60;
    float Near = 0.3f, Far = 1000;
    ENGINE_RECORD(CameraView, Orthographic, Size, FieldOfView, Near, Far)

    void OnEnable() override;
    void OnDisable() override;
};

// Draws what the main camera sees, each frame, below the screens: canvases in the world with an order below 0, such as
// maps; sprites; the other canvases in the world, such as labels.
namespace WorldView {

// The entities to draw; null for none. The world must say so before it ends.
void Show(const World* world);

// Others add their own sprites here each frame: lines, particles, figures.
void AddSource(std::function<void(SpriteList&)> source);

// Draws sprites into a picture of MakeCameraPicture, for all who show it. Call it before this frame's world is drawn:
// join FramePhase::Draw with a rank below -100.
void DrawInto(const Picture& target, const SpecialView& view);

// What was drawn last.
const SpriteList& Sprites();

}  // namespace WorldView
}  // namespace Engine
