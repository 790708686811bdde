#pragma once

#include "engine/Animation/Line.h"
#include "engine/Core/Type.h"
#include "engine/Render/Material.h"
#include "engine/Scene/Component.h"

namespace Engine {

// Draws a band through points that move, turn and grow with its object.
class LineRenderer final : public Component {
public:
    void OnEnable() override;
    void OnDisable() override;

    Vector3 WorldPoint(size_t index) const;

    Engine::Line Line;
    Ref<const Engine::Material> Material;  // a plain one when it has none
};

}  // namespace Engine
