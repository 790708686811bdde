#pragma once
// In reserve: for templates with a line that glows.

#include "engine/Animation/Line.h"
#include "engine/Animation/ParticlePlayer.h"
#include "engine/Scene/Component.h"

// Lets sparks glow along a line: a route on the map, a ray, a trail.
class LineRendererParticleShape : public Engine::Component {
public:
    void Start() override { ConfigureParticleSystem(); }
    void Update() override;

    void ConfigureParticleSystem();
    void UpdateShapeEditor() { ConfigureParticleSystem(); }
    void UpdateParticleShape();
    // A flat band along the line, in its own coordinates. Empty, with a warning, for less than two points.
    Engine::Ref<Engine::Mesh> CreateMeshFromLineRenderer() const;

    std::shared_ptr<Engine::Line> lineRenderer;
    std::shared_ptr<Engine::ParticlePlayer> particleSystem;
    float meshWidth = 0.1f;  // from the line to each edge
    bool updateContinuously = false;
    ENGINE_RECORD(LineRendererParticleShape, meshWidth, updateContinuously)
};
