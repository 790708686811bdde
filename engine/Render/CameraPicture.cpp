#include "engine/Render/CameraPicture.h"

namespace Engine {

Matrix4 SpecialView::ToClip() const {
    Matrix4 toClip = From.ToClip() * Mirror;
    if (Vector3(ClipPlane) == Vector3()) return toClip;
    // The near plane of the view lies on the clip plane, and the far plane leans with it, so that it still holds the
    // corner of the view that is farthest away.
    const Vector4 plane = ClipPlane * glm::inverse(toClip);
    const float reach = glm::dot(plane, Vector4(glm::sign(Vector2(plane)), 1, 1));
    const Vector4 depth = ClipPlane * (2 / std::max(std::abs(reach), 1e-6f));
    for (int column = 0; column < 4; ++column) toClip[column].z = depth[column] - toClip[column].w;
    return toClip;
}

}  // namespace Engine
