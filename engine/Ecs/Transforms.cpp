#include "engine/Ecs/Transforms.h"

namespace Engine {

Matrix4 LocalTransform::ToMatrix() const {
    const bool turned = Rotation.x != 0 || Rotation.y != 0 || Rotation.z != 0;
    Matrix4 matrix = turned ? glm::mat4_cast(Rotation) : Matrix4(1);
    for (int axis = 0; axis < 3; ++axis) matrix[axis] *= Scale;
    matrix[3] = Vector4(Position, 1);
    return matrix;
}

}  // namespace Engine
