#pragma once

#include <string_view>

#include "engine/Core/Ref.h"
#include "engine/Render/Camera.h"

// Cameras that draw into pictures: for mirrors, and for what shines through water.
namespace Engine {

class Picture;

// An empty picture for Painter::BeginPicture.
Ref<const Picture> MakeCameraPicture(std::string_view name, int width, int height);

// A camera that sees sprites otherwise than they stand.
struct SpecialView {
    Camera From;
    Matrix4 Mirror{1};              // turns the world round before it is seen
    Vector4 ClipPlane{0, 0, 0, 0};  // a normal and an offset, in the world: only what lies on that side shows
    uint32_t Layers = ~0u;  // a bit for each layer that shows; sprites have a value "_Layer", or lie on the first

    Matrix4 ToClip() const;
};

}  // namespace Engine
