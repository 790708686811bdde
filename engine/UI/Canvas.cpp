/*
 * Fits screen canvases to the screen size, gathers what their nodes show into flat lists, paints
 * these and finds the graphics under a point. Refresh runs the layout, then walks the tree if
 * something changed, and carries over unchanged subtrees from the previous lists. Items, Draw and
 * Hits all go through Refresh, so painting and hit tests work on the same state. Enabled canvases
 * share s_running, from which All picks the outermost ones of a space.
 */
#include "engine/UI/Canvas.h"

#include "engine/App/Application.h"
#include "engine/Core/Time.h"
#include "engine/UI/HitShape.h"
#include "engine/UI/ScrollView.h"

namespace Engine {

ENGINE_REGISTER(Canvas, Widget);

const FieldTable& Canvas::Fields() {
    static const FieldTable fields({StoredField<&Canvas::m_space>("Space"),
                                    StoredField<&Canvas::m_layoutSize>("LayoutSize"),
                                    StoredField<&Canvas::m_order>("Order")});
    return fields;
}

namespace {

std::vector<Canvas*> s_running;
Vector2 s_screenSize(Application::ScreenSize());
// Counted across all canvases, so a number names one pass of one node or root. The first one given
// out is 1, which leaves 0 for "none".
uint64_t s_lastPass = 0;

// Rectangles that don't meet give a width or height of 0, never a negative one: x from 0 to 10 and
// from 20 to 30 gives x = 20, width 0.
Rect Common(const Rect& a, const Rect& b) {
    const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    return {x, y, std::max(0.0f, std::min(a.Right(), b.Right()) - x), std::max(0.0f, std::min(a.Top(), b.Top()) - y)};
}

// The upright box around the placed area. For a turned area it is larger than the area itself: a 2
// by 2 square turned by 45 degrees gives a box about 2.83 wide.
Rect Around(const Placement2D& place, const Rect& area) {
    const Vector2 corners[] = {place * Vector2(area.x, area.y), place * Vector2(area.Right(), area.y),
                               place * Vector2(area.x, area.Top()), place * Vector2(area.Right(), area.Top())};
    Vector2 low = corners[0], high = corners[0];
    for (const Vector2& corner : corners) {
        low = glm::min(low, corner);
        high = glm::max(high, corner);
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// False for a placement that is scaled to nothing.
bool Invert(const Placement2D& place, Vector2 point, Vector2& inside) {
    // Solves point = Origin + X * a + Y * b by determinants. With X = (2,0), Y = (0,2), Origin =
    // (10,10), the point (16,14) gives (12,8) / 4 = (3,2).
    const float area = place.X.x * place.Y.y - place.X.y * place.Y.x;
    if (std::abs(area) < 1e-9f) return false;
    const Vector2 d = point - place.Origin;
    inside = Vector2(d.x * place.Y.y - d.y * place.Y.x, d.y * place.X.x - d.x * place.X.y) / area;
    return true;
}

}  // namespace

// --- On the screen

Vector2 Canvas::ScreenSize() {
    return s_screenSize;
}
Listeners<void()>& Canvas::ScreenSizeChanged() {
    static Listeners<void()> listeners;
    return listeners;
}
void Canvas::SetScreenSize(Vector2 size) {
    // At least one pixel each way, because Fit divides by the scale that it derives from this.
    size = glm::max(size, Vector2(1, 1));
    if (size == s_screenSize) return;
    s_screenSize = size;
    // Before the listeners, so that they find the canvases fitted already. A disabled canvas
    // catches up in OnEnable.
    for (Canvas* canvas : All(Space::Screen)) canvas->Fit();
    ScreenSizeChanged().Fire();
}

void Canvas::SetRenderSpace(Space space) {
    if (!Set(m_space, space)) return;
    if (space == Space::Screen) Fit();
}

// World positions on the screen are pixels, so that nodes can be compared with the pointer.
void Canvas::Fit() {
    // The smaller ratio keeps the whole layout size visible, and the other axis gets the spare
    // room: a layout of 1000 by 500 on 2000 by 2000 pixels has ratios 2 and 4, so scale 2 and a
    // node of 1000 by 1000.
    m_scale = std::min(s_screenSize.x / m_layoutSize.x, s_screenSize.y / m_layoutSize.y);
    Rectangle& node = Node();
    node.SetPivot({0.5f, 0.5f});
    node.SetSize(s_screenSize / m_scale);
    Object().SetLocalScale({m_scale, m_scale, m_scale});
    Object().SetLocalPosition({s_screenSize / 2.0f, 0});
}

void Canvas::OnEnable() {
    Widget::OnEnable();
    s_running.push_back(this);
    // A canvas below another one isn't fitted to the screen. The search starts at the parent, so
    // it can't find this canvas itself.
    const SceneObject* parent = Object().Parent();
    if (m_space == Space::Screen && !(parent && parent->GetComponentInParent<Canvas>())) Fit();
}
void Canvas::OnDisable() {
    std::erase(s_running, this);
    Widget::OnDisable();
}

std::vector<Canvas*> Canvas::All(Space space) {
    std::vector<Canvas*> all;
    for (Canvas* canvas : s_running) {
        const SceneObject* parent = canvas->Object().Parent();
        if (canvas->m_space == space && !(parent && parent->GetComponentInParent<Canvas>())) all.push_back(canvas);
    }
    // Back to front. Equal orders stay in the order of enabling, so the one enabled last lies on
    // top.
    std::stable_sort(all.begin(), all.end(), [](const Canvas* a, const Canvas* b) { return a->m_order < b->m_order; });
    return all;
}
Canvas* Canvas::OnScreen() {
    const auto all = All(Space::Screen);
    return all.empty() ? nullptr : all.front();
}

void Canvas::LayOutAll() {
    // By index, since a canvas enabled during the layout is appended to s_running, which may
    // invalidate iterators.
    for (size_t i = 0; i < s_running.size(); ++i) s_running[i]->Node().LayOut();
    ScrollView::SettleAll();
}

// --- What shows

void Canvas::Refresh() {
    Rectangle& node = Node();
    node.LayOut();
    ScrollView::SettleAll();
    // Asked only now, so that changes marked by the layout or the scroll views still enter this
    // pass.
    if (!m_changed) return;
    m_changed = false;
    std::swap(m_lists, m_before);
    m_lists.Graphics.clear();
    m_lists.Items.clear();
    const Begin before = std::exchange(m_begin, {++s_lastPass});
    // The root starts in the canvas's own units. The way to the screen is added in Draw, so a
    // moving camera needs no new collecting.
    Collect(node, {{}, DrawItem::Everywhere, 1, true}, before, m_begin);
}

void Canvas::Collect(Rectangle& node, const Rectangle::Look& how, const Begin& before, const Begin& around) {
    auto& shown = node.m_shown;
    auto& [graphics, items] = m_lists;
    // Known means collected in the last pass of the same parent; only then do the stored offsets
    // point into m_before.
    const bool isKnown = shown.PassAround == before.Pass;
    // Taken before the next lines overwrite the offsets. These count from the parent's begin: if
    // that was item 40 and the offset is 5, the old items start at 45.
    const Begin old{isKnown ? shown.Pass : 0, before.Graphics + shown.Graphics, before.Items + shown.Items};
    shown.PassAround = around.Pass;
    shown.Graphics = graphics.size() - around.Graphics;
    shown.Items = items.size() - around.Items;
    // A copied subtree isn't descended into, so a change deep down shows only if the nodes above
    // it are marked too. shown.Pass stays as it is here, which keeps the children's relative
    // offsets valid for later passes.
    if (isKnown && !shown.HasChanged && shown.How == how) {
        const auto graphic = m_before.Graphics.begin() + static_cast<ptrdiff_t>(old.Graphics);
        graphics.insert(graphics.end(), graphic, graphic + static_cast<ptrdiff_t>(shown.GraphicCount));
        const auto item = std::make_move_iterator(m_before.Items.begin() + static_cast<ptrdiff_t>(old.Items));
        items.insert(items.end(), item, item + static_cast<ptrdiff_t>(shown.ItemCount));
        return;
    }
    shown.How = how;
    // Cleared before collecting, so that a mark set during it lasts until the next pass.
    shown.HasChanged = false;
    shown.Pass = ++s_lastPass;
    const Begin begin{shown.Pass, graphics.size(), items.size()};
    CollectInside(node, how, old, begin);
    shown.GraphicCount = graphics.size() - begin.Graphics;
    shown.ItemCount = items.size() - begin.Items;
}

void Canvas::CollectInside(Rectangle& node, Rectangle::Look how, const Begin& before, const Begin& begin) {
    if (!node.m_drawn) return;
    if (node.Object().DrawnFrom > Time::FrameCount()) return node.Redraw();  // look again in the next frame
    if (node.m_group) {
        // Multiplies down the tree: 0.5 within 0.5 shows at 0.25. Hits once refused above can't be
        // allowed again below.
        how.Alpha *= Clamp01(node.m_group->Alpha());
        how.TakesHits &= node.m_group->TakesHits();
    }
    if (how.Alpha <= 0) return;
    const Rect area = node.Area();
    // Own graphics come before those of the children, so children are painted over them and are
    // hit first.
    for (Graphic* graphic : node.m_graphics) {
        m_lists.Graphics.push_back({graphic, how.Place, area, how.Clip, how.TakesHits && graphic->TakesHits()});
        DrawItem base;
        base.Place = how.Place;
        base.Area = area;
        base.Clip = how.Clip;
        base.Tint = graphic->StateTint();
        base.Tint.a *= how.Alpha;
        graphic->Draw(base, m_lists.Items);
    }
    // Clips only what is below; the node's own graphics above keep the clip from outside.
    if (node.m_clip) {
        how.Clip = Common(how.Clip, Around(how.Place, area));
        if (how.Clip.width <= 0 || how.Clip.height <= 0) return;
    }
    const Placement2D place = how.Place;
    for (const auto& child : node.Object().Children()) {
        Rectangle* below = child->IsActive() ? Rectangle::Of(*child) : nullptr;
        if (!below) continue;
        const Vector3 scale = child->LocalScale();
        const Quaternion turn = child->LocalRotation();
        Placement2D inner{{scale.x, 0}, {0, scale.y}, Vector2(child->LocalPosition())};
        // Turns out of the plane lose their depth and so look narrower: 60 degrees about the y
        // axis halves X.
        if (turn.w != 1) {
            inner.X = Vector2(turn * Vector3(scale.x, 0, 0));
            inner.Y = Vector2(turn * Vector3(0, scale.y, 0));
        }
        how.Place = place * inner;
        Collect(*below, how, before, begin);
    }
}

const DrawList& Canvas::Items() {
    Refresh();
    return m_lists.Items;
}

// Must agree with the scale, pivot and position that Fit sets.
Placement2D Canvas::ToScreen() const {
    return Placement2D::At(s_screenSize / 2.0f, m_scale);
}

void Canvas::Draw(Painter& painter, const Camera* camera) {
    if (m_space == Space::Screen) return painter.Draw(Items(), ToScreen());
    if (!camera) return;
    const auto pixels = [&](float x, float y) { return Vector2(camera->WorldToScreen(Object().ToWorld({x, y, 0}))); };
    // Three projected points give a flat placement, so perspective doesn't vary across the canvas.
    const Vector2 origin = pixels(0, 0);
    painter.Draw(Items(), {pixels(1, 0) - origin, pixels(0, 1) - origin, origin});
}

std::vector<Ref<Graphic>> Canvas::Hits(Vector2 screenPoint) {
    std::vector<Ref<Graphic>> hits;
    const auto canvases = All(Space::Screen);
    // From the top canvas and its last graphic backwards, so the first hit is the frontmost.
    for (auto canvas = canvases.rbegin(); canvas != canvases.rend(); ++canvas) {
        (*canvas)->Refresh();
        Vector2 point, inside;
        if (!Invert((*canvas)->ToScreen(), screenPoint, point)) continue;
        const auto& all = (*canvas)->m_lists.Graphics;
        for (auto shown = all.rbegin(); shown != all.rend(); ++shown)
            if (shown->TakesHits && shown->Clip.Contains(point) && Invert(shown->Place, point, inside)
                && shown->Area.Contains(inside)) {
                const auto* shape = dynamic_cast<const HitShape*>(shown->What);
                if (!shape || shape->Meets(inside)) hits.emplace_back(shown->What);
            }
    }
    return hits;
}

// --- Points

std::optional<Vector3> ScreenToWorld(const Rectangle& node, Vector2 screenPoint, const Camera* camera) {
    const SceneObject& object = node.Object();
    if (!camera) return Vector3(screenPoint, object.Position().z);
    const Camera::Ray ray = camera->ScreenRay(screenPoint);
    const Vector3 normal = object.Forward();
    const float slope = glm::dot(ray.Direction, normal);
    if (std::abs(slope) < 1e-6f) return {};
    // The direction of the normal doesn't matter, as its sign cancels out. A negative distance
    // lies behind the ray's start.
    const float distance = glm::dot(object.Position() - ray.Origin, normal) / slope;
    if (distance < 0) return {};
    return ray.Origin + ray.Direction * distance;
}

std::optional<Vector2> ScreenToLocal(const Rectangle& node, Vector2 screenPoint, const Camera* camera) {
    const auto world = ScreenToWorld(node, screenPoint, camera);
    const Vector3 scale = node.Object().Scale();
    if (!world || scale.x == 0 || scale.y == 0) return {};
    return Vector2(node.Object().ToLocal(*world));
}

// Tests the node's own rectangle only; unlike Hits it ignores clips, groups and whatever lies
// above.
bool Contains(const Rectangle& node, Vector2 screenPoint, const Camera* camera) {
    const auto point = ScreenToLocal(node, screenPoint, camera);
    return point && node.Area().Contains(*point);
}

}  // namespace Engine
