#pragma once

#include "engine/Scene/SceneObject.h"

namespace Engine {

// Whether templates are still on their way to a node, or to what lies below it.
bool AwaitsTemplates(const SceneObject& node);

}  // namespace Engine
