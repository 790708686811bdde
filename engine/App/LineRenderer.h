#pragma once

#include "engine/Animation/Line.h"
#include "engine/Core/Type.h"
#include "engine/Render/Material.h"
#include "engine/Scene/Component.h"

namespace Engine {

class SpriteList;

// Draws a band through points that move, turn and grow with its object.
class LineRenderer final : public Component {
public:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

    Vector3 WorldPoint(size_t index) const;

    Engine::Line Line;
    Ref<const Engine::Material> Material;  // a plain one when it has none

    // How the line looks to begin with.
    float Width = 0.2f;
    Engine::Colour Colour{1, 1, 1};
    ENGINE_RECORD(LineRenderer, Width, Colour)
};

// Draws the way that its object has come.
class TrailRenderer final : public Component {
public:
    void OnEnable() override;
    void OnDisable() override;
    void LateUpdate() override;
    void Clear() { m_trail.Clear(); }  // also before the object jumps

    float Seconds = 0.3f, Width = 0.2f;
    Engine::Colour Colour{1, 1, 1};
    ENGINE_RECORD(TrailRenderer, Seconds, Width, Colour)

private:
    friend void AddTrails(SpriteList& sprites);
    Trail m_trail;
};

}  // namespace Engine
