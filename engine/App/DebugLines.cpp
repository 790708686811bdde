/*
 * Keeps lines until their game time is up and hands them to the world view as sprites. The first
 * Add joins the view, which asks for the lines whenever it collects. Add and All both drop old
 * lines first.
 */
#include "engine/App/DebugLines.h"

#include "engine/App/WorldView.h"
#include "engine/Core/Time.h"

namespace Engine {
namespace {

constexpr float Width = 0.05f;
constexpr int DrawnLast = 5000;

std::vector<DebugLines::Line> s_lines;
int64_t s_frame = -1;

void ForgetOld() {
    // Sweeps once a frame, at the first call. A line of 0 seconds is added after that sweep, so it
    // lasts through its frame and goes at the next one's.
    if (std::exchange(s_frame, Time::FrameCount()) == Time::FrameCount()) return;
    std::erase_if(s_lines, [](const DebugLines::Line& line) { return line.Until <= Time::Game(); });
}

void AddLines(SpriteList& sprites) {
    static const Ref<const Material> material = [] {
        const Ref<Material> plain = Make<Material>("debug line");
        plain->RenderQueue = DrawnLast;
        return plain;
    }();
    for (const DebugLines::Line& line : DebugLines::All()) {
        const Vector3 points[] = {line.From, line.To};
        sprites.AddLine(material, points, Width);
        sprites.Set(Property::Color, Vector4(line.Colour.r, line.Colour.g, line.Colour.b, line.Colour.a));
    }
}

}  // namespace

void DebugLines::Add(Vector3 from, Vector3 to, const Colour& colour, float seconds) {
    [[maybe_unused]] static const bool joined = (WorldView::AddSource(AddLines), true);
    ForgetOld();
    s_lines.push_back({from, to, colour, Time::Game() + seconds});
}
std::span<const DebugLines::Line> DebugLines::All() {
    ForgetOld();
    return s_lines;
}

}  // namespace Engine
