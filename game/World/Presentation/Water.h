#pragma once
// In reserve: for templates with water.

#include "engine/App/MeshRenderer.h"
#include "engine/App/WorldView.h"
#include "game/Basics/Timers/TimeRegulator.h"

// Water with waves, in which the world is mirrored. It stands on the object of a MeshRenderer; the object's own up is
// that of the water. How the waves run is said by the material: "_WaveSpeed" and "_WaveScale".
namespace Varnok {

class WaterSurface : public Engine::Component {
public:
    bool IsSingle() const override { return true; }
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    void Update() override;

    float clipPlaneOffset = 0.07f;  // above the water, against gaps at its edge
    uint32_t reflectLayers = ~0u;   // what is mirrored; other water never is

protected:
    // Before the world is drawn.
    virtual void Render(const Engine::Camera& main) = 0;
    void Reflect(const Engine::Camera& main, int32_t size);
    // What lies on one side of the water goes into a picture of the material.
    void DrawSide(Engine::SpecialView view, float side, uint32_t layers, Engine::PropertyId property, int32_t size);

    Engine::Ref<Engine::Material> m_Material;  // its own, above the one that the renderer had
    TimeRegulator m_UpdateRegulator;

private:
    static void RenderAll();
    static inline std::vector<WaterSurface*> ms_Surfaces;
};

// The cheap one: mirrors once, and keeps that picture.
class FlowWater final : public WaterSurface {
public:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    // One of them mirrors again.
    static void WaterReflectionOnce() { ms_InsideWater = false; }

    int32_t textureSize = 64;
    float waterPeriod = 0.1f;  // between two steps of the waves
    ENGINE_RECORD(FlowWater, textureSize, clipPlaneOffset, waterPeriod, reflectLayers)

private:
    void Render(const Engine::Camera& main) override;
    static inline bool ms_InsideWater = false;
};

// Mirrors again and again, and shows what lies below it, as far as its material can: a value "WaterMode" says so.
class LakeWater final : public WaterSurface {
public:
    ENGINE_NESTED_ENUM(WaterMode, int32_t, Simple = 0, Reflective, Refractive)

    void Awake() override;
    void OnDisable() override;
    WaterMode GetWaterMode() const { return std::min(FindHardwareWaterSupport(), waterMode); }

    int32_t textureSize = 256;
    float waterUpdatePeriod = 0.1f, waterRenderPeriod = 0.1f;
    WaterMode waterMode = WaterMode::Refractive;
    uint32_t refractLayers = ~0u;
    ENGINE_RECORD(LakeWater, textureSize, clipPlaneOffset, waterUpdatePeriod, waterRenderPeriod, waterMode,
                  reflectLayers, refractLayers)

private:
    WaterMode FindHardwareWaterSupport() const;
    void Render(const Engine::Camera& main) override;
    TimeRegulator m_RenderRegulator;
};

}  // namespace Varnok
