#include "engine/UI/Curtain.h"

#include <deque>

#include "engine/App/Application.h"
#include "engine/Assets/Arrivals.h"
#include "engine/Core/Time.h"
#include "engine/Render/Painter.h"
#include "engine/UI/Graphic.h"

namespace Engine {
namespace {

// In seconds. Pictures and templates always come, but a slow device takes its time.
constexpr double PatienceWithOthers = 0.5, Patience = 3;
// What one arrival sets off begins a frame later.
constexpr int QuietFrames = 2;

int s_down = 0;

// All that show below a node.
std::vector<Ref<const Picture>> PicturesOf(const SceneObject& node) {
    DrawList items;
    for (const auto& graphic : node.GetComponentsInChildren<Graphic>()) {
        DrawItem base;
        base.Area = graphic->Node().Area();
        if (graphic->IsRunning()) graphic->Draw(base, items);
    }
    std::vector<Ref<const Picture>> pictures;
    for (const DrawItem& item : items) {
        if (item.Picture) pictures.push_back(item.Picture);
        if (!item.Text) continue;
        for (const TextLayout::Icon& icon : item.Text->Icons) pictures.push_back(icon.Picture);
    }
    return pictures;
}

// Has them made. Those of the last screens stay, so that these open at once the next time.
bool HasPictures(const SceneObject& node, Painter& painter) {
    constexpr size_t Kept = 300;
    static auto& kept = *new std::deque<Ref<const Picture>>;  // pictures don't outlive the program's statics
    bool hasAll = true;
    for (const auto& picture : PicturesOf(node)) {
        if (!picture || painter.Prepare(*picture)) continue;
        hasAll = false;
        if (std::ranges::find(kept, picture) == kept.end()) kept.push_back(picture);
        if (kept.size() > Kept) kept.pop_front();
    }
    return hasAll;
}

}  // namespace

ENGINE_REGISTER(Curtain, Component);

void Curtain::Lower(SceneObject& node, Play play) {
    const Ref<Curtain> curtain = node.GetOrAddComponent<Curtain>();
    curtain->m_completeFrames = play.IsPart ? QuietFrames - 1 : 0;
    curtain->m_play = std::move(play);
    curtain->m_lowered = Time::Real();
    node.DrawnFrom = std::numeric_limits<int64_t>::max();
    if (Rectangle* place = Rectangle::Of(node)) place->Redraw();
    if (!std::exchange(curtain->m_isDown, true) && curtain->IsRunning()) ++s_down;
}

bool Curtain::IsDown(const SceneObject& node) {
    const Ref<Curtain> curtain = node.GetComponent<Curtain>();
    return curtain && curtain->m_isDown && curtain->IsRunning();
}
bool Curtain::IsAnyDown() {
    return s_down > 0;
}

void Curtain::OnEnable() {
    if (m_isDown) ++s_down;
}
void Curtain::OnDisable() {
    if (m_isDown) --s_down;
}

void Curtain::LateUpdate() {
    if (!m_isDown) return;
    m_completeFrames = IsComplete() ? m_completeFrames + 1 : 0;
    if (m_completeFrames >= QuietFrames || Time::Real() > m_lowered + Patience) Raise();
}

bool Curtain::IsComplete() const {
    Painter* const painter = Application::Paint();
    const bool hasPictures = !painter || HasPictures(Object(), *painter);  // asked first, so that they begin at once
    const bool waits = m_play.Waits && Time::Real() < m_lowered + PatienceWithOthers && m_play.Waits();
    return hasPictures && !waits && !AwaitsTemplates(Object());
}

void Curtain::Raise() {
    m_isDown = false;
    --s_down;
    Object().DrawnFrom = 0;
    if (const auto raised = std::exchange(m_play, {}).Raised) raised();
}

void Curtain::ReleaseReferences() {
    m_play = {};
    Component::ReleaseReferences();
}

}  // namespace Engine
