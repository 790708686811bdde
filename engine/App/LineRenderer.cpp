#include "engine/App/LineRenderer.h"

#include "engine/App/WorldView.h"

namespace Engine {
namespace {

ENGINE_REGISTER(LineRenderer, Component);

std::vector<const LineRenderer*> s_lines;

void AddLines(SpriteList& sprites) {
    static const Ref<const Material> plain = Make<Material>("line");
    std::vector<Vector3> points;
    for (const LineRenderer* line : s_lines) {
        if (!line->Line.Enabled || line->Line.Points.size() < 2) continue;
        points.clear();
        for (size_t i = 0; i < line->Line.Points.size(); ++i) points.push_back(line->WorldPoint(i));
        sprites.AddLine(line->Material ? line->Material : plain, points, line->Line.Width);
        const Colour& colour = line->Line.Start;
        sprites.Set(Property::Color, Vector4(colour.r, colour.g, colour.b, colour.a));
    }
}

}  // namespace

void LineRenderer::OnEnable() {
    [[maybe_unused]] static const bool joined = (WorldView::AddSource(AddLines), true);
    s_lines.push_back(this);
}
void LineRenderer::OnDisable() {
    std::erase(s_lines, this);
}

Vector3 LineRenderer::WorldPoint(size_t index) const {
    return Object().ToWorld(Line.Points[index]);
}

}  // namespace Engine
