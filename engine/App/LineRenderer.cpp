/*
 * Turns the enabled line and trail renderers into bands of sprites whenever the world view
 * collects. Each renderer enters a list in OnEnable and leaves it in OnDisable, so the plain
 * pointers there stay good only as long as the two hooks come in pairs.
 */
#include "engine/App/LineRenderer.h"

#include "engine/App/WorldView.h"
#include "engine/Core/Time.h"

namespace Engine {
namespace {

ENGINE_REGISTER(LineRenderer, Component);
ENGINE_REGISTER(TrailRenderer, Component);

std::vector<const LineRenderer*> s_lines;
std::vector<const TrailRenderer*> s_trails;

const Ref<const Material>& Plain() {
    static const Ref<const Material> plain = Make<Material>("line");
    return plain;
}
void Add(SpriteList& sprites, Ref<const Material> material, std::span<const Vector3> points, float width,
         const Colour& colour) {
    // Trails give no material and so get the plain one.
    sprites.AddLine(material ? std::move(material) : Plain(), points, width);
    sprites.Set(Property::Color, Vector4(colour.r, colour.g, colour.b, colour.a));
}

void AddLines(SpriteList& sprites) {
    std::vector<Vector3> points;
    for (const LineRenderer* line : s_lines) {
        // A band needs two points to have a direction.
        if (!line->Line.Enabled || line->Line.Points.size() < 2) continue;
        points.clear();
        for (size_t i = 0; i < line->Line.Points.size(); ++i) points.push_back(line->WorldPoint(i));
        Add(sprites, line->Material, points, line->Line.Width, line->Line.Start);
    }
}

}  // namespace

// Stands outside the unnamed namespace because the header names it as a friend, which lets it read
// m_trail. The points are places in the world already and need no matrix.
void AddTrails(SpriteList& sprites) {
    for (const TrailRenderer* trail : s_trails)
        if (const auto& points = trail->m_trail.Shape().Points; points.size() > 1)
            Add(sprites, {}, points, trail->Width, trail->Colour);
}

void LineRenderer::Awake() {
    // Width and Colour count only here; later changes have to go to Line itself.
    Line.Width = Width;
    Line.Start = Line.End = Colour;
}
void LineRenderer::OnEnable() {
    // The static runs AddSource once for all renderers. A second source would draw each line
    // twice.
    [[maybe_unused]] static const bool joined = (WorldView::AddSource(AddLines), true);
    s_lines.push_back(this);
}
void LineRenderer::OnDisable() {
    std::erase(s_lines, this);
}

void TrailRenderer::OnEnable() {
    [[maybe_unused]] static const bool joined = (WorldView::AddSource(AddTrails), true);
    // Otherwise the band would reach from where the object was last enabled to where it is now.
    m_trail.Clear();
    s_trails.push_back(this);
}
void TrailRenderer::OnDisable() {
    std::erase(s_trails, this);
}
void TrailRenderer::LateUpdate() {
    m_trail.Life = Seconds;
    m_trail.Advance(Object().Position(), Time::Delta());
}

Vector3 LineRenderer::WorldPoint(size_t index) const {
    return Object().ToWorld(Line.Points[index]);
}

}  // namespace Engine
