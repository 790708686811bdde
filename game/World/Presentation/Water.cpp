/*
 * Moves the waves of water surfaces and draws the world as seen in them into pictures of their
 * material. Update advances the waves at its own pace, while RenderAll runs in the frame's Draw
 * phase and hands the main camera to each enabled surface that has a material. FlowWater then
 * decides by a flag that all of its kind share, LakeWater by a regulator of its own. Both end in
 * DrawSide, which cuts the world at the water and fills the picture.
 */
#include "game/World/Presentation/Water.h"

#include "engine/Core/Time.h"
#include "engine/Scene/Frame.h"
#include "game/Basics/Utilities/ExUtils.h"
#include "game/World/Cameras/CameraManager.h"

namespace Varnok {

using Engine::Camera, Engine::Material, Engine::Picture, Engine::PropertyOf, Engine::Ref, Engine::Vector3,
    Engine::Vector4;
namespace {

ENGINE_REGISTER(FlowWater, Engine::Component);
ENGINE_REGISTER(LakeWater, Engine::Component);

// Taken out of every view in DrawSide, so that water never shows up in a water picture.
constexpr uint32_t WaterLayer = 1 << 4;
const Engine::PropertyId WaveSpeed = PropertyOf("_WaveSpeed"), WaveScale = PropertyOf("_WaveScale"),
                         Mode = PropertyOf("WaterMode"), WaveOffset = PropertyOf("_WaveOffset"),
                         WaveScale4 = PropertyOf("_WaveScale4"), ReflectionTex = PropertyOf("_ReflectionTex"),
                         RefractionTex = PropertyOf("_RefractionTex");

}  // namespace

void WaterSurface::Awake() {
    const auto renderer = Object().GetComponent<Engine::MeshRenderer>();
    // Without a renderer or its material m_Material stays empty, and the surface neither moves nor
    // draws.
    if (renderer && renderer->Material) renderer->Material = m_Material = renderer->Material->Above();
}

void WaterSurface::OnEnable() {
    // A static is set up once, so RenderAll joins with the first surface and not again with later
    // ones.
    [[maybe_unused]] static const int joined = Engine::Frame::Join(Engine::FramePhase::Draw, RenderAll, -200);
    ms_Surfaces.push_back(this);
}
void WaterSurface::OnDisable() {
    std::erase(ms_Surfaces, this);
    m_UpdateRegulator.Reset();
    if (!m_Material) return;
    // Lets go of the pictures; DrawSide makes new ones when the surface is drawn again.
    for (const auto picture : {ReflectionTex, RefractionTex}) m_Material->Set(picture, Ref<const Picture>());
}
void WaterSurface::RenderAll() {
    const auto main = CameraManager::MainCamera();
    if (!main) return;
    for (WaterSurface* surface : ms_Surfaces)
        if (surface->m_Material) surface->Render(main->Current());
}

void WaterSurface::Update() {
    if (!m_Material || !m_UpdateRegulator.IsReady()) return;
    const float scale = m_Material->Float(WaveScale);
    const Vector4 speed = m_Material->Value(WaveSpeed), scales = Vector4(1, 1, 0.4f, 0.45f) * scale;
    Vector4 offset(0);
    // Whole turns are dropped, which leaves -0.5 to 0.5: time 100, speed 2 and scale 0.07 give
    // 0.7, stored as -0.3. The time is reduced as a double before it becomes a float, or the waves
    // would lose precision in a long game.
    for (int wave = 0; wave < 4; ++wave)
        offset[wave] =
            static_cast<float>(std::remainder(Engine::Time::Game() / 20 * double(speed[wave] * scales[wave]), 1.0));
    m_Material->Set(WaveOffset, offset);
    m_Material->Set(WaveScale4, scales);
}

void WaterSurface::DrawSide(Engine::SpecialView view, float side, uint32_t layers, Engine::PropertyId property,
                            int32_t size) {
    const Vector3 up = Object().Up();
    // For water at height 2 with an offset of 0.07 this is (0, 1, 0, -2.07), positive above the
    // plane. A side of -1 turns all four signs, and it is positive below.
    view.ClipPlane = Vector4(up, -glm::dot(up, Object().Position() + up * clipPlaneOffset)) * side;
    view.Layers = layers & ~WaterLayer;
    auto picture = m_Material->Texture(property);
    // Made at the first drawing and again when the size changes; otherwise the same picture is
    // drawn over. The property in its name keeps reflection and refraction apart.
    if (!picture || picture->Width() != size)
        m_Material->Set(property, picture = Engine::MakeCameraPicture(Object().Path() + Engine::PropertyName(property),
                                                                      size, size));
    Engine::WorldView::DrawInto(*picture, view);
}

void WaterSurface::Reflect(const Camera& main, int32_t size) {
    const Vector3 up = Object().Up();
    // The same plane as in DrawSide, lifted by clipPlaneOffset, so that mirror and cut meet.
    const Engine::Matrix4 mirror =
        ExUtils::CalculateReflectionMatrix({up, -glm::dot(up, Object().Position()) - clipPlaneOffset});
    DrawSide({.From = main, .Mirror = mirror}, 1, reflectLayers, ReflectionTex, size);
}

void FlowWater::Awake() {
    WaterSurface::Awake();
    // Read only here; a later change of waterPeriod doesn't reach the regulator.
    m_UpdateRegulator.SetPeriodPerSecond(waterPeriod);
}
void FlowWater::OnEnable() {
    WaterSurface::OnEnable();
    ms_InsideWater = false;
}
void FlowWater::OnDisable() {
    WaterSurface::OnDisable();
    ms_InsideWater = true;
}
void FlowWater::Render(const Camera& main) {
    // The first surface to find the flag false sets it and mirrors; the others skip until OnEnable
    // or WaterReflectionOnce clears it.
    if (!std::exchange(ms_InsideWater, true)) Reflect(main, textureSize);
}

void LakeWater::Awake() {
    WaterSurface::Awake();
    m_UpdateRegulator.SetPeriodPerSecond(waterUpdatePeriod);
    m_RenderRegulator.SetPeriodPerSecond(waterRenderPeriod);
}
void LakeWater::OnDisable() {
    WaterSurface::OnDisable();
    m_RenderRegulator.Reset();
}

LakeWater::WaterMode LakeWater::FindHardwareWaterSupport() const {
    const float mode = m_Material ? m_Material->Float(Mode) : 0;
    // Any value but 1 or 2, or no material at all, means Simple.
    return mode == 2 ? WaterMode::Refractive : mode == 1 ? WaterMode::Reflective : WaterMode::Simple;
}

void LakeWater::Render(const Camera& main) {
    if (!m_RenderRegulator.IsReady()) return;
    // The lesser of what the material can and what waterMode allows: a material with 1 under
    // Refractive gives Reflective.
    const WaterMode mode = GetWaterMode();
    if (mode >= WaterMode::Reflective) Reflect(main, textureSize);
    // Seen straight from the main camera, with no mirror, and cut to what lies below the water.
    if (mode == WaterMode::Refractive) DrawSide({main}, -1, refractLayers, RefractionTex, textureSize);
    constexpr const char* keywords[] = {"WATER_SIMPLE", "WATER_REFLECTIVE", "WATER_REFRACTIVE"};
    // Exactly one of the three becomes 1. They are global, so among several lakes the last one
    // drawn decides.
    for (size_t i = 0; i < std::size(keywords); ++i)
        Engine::SetGlobalValue(PropertyOf(keywords[i]), Vector4(i == static_cast<size_t>(mode) ? 1.0f : 0.0f));
}

}  // namespace Varnok
