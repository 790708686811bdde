/*
 * Works out the size and place of canvas nodes from their parents, and keeps track of the widgets
 * that run on each node. The setters of anchors, pivot, position and size store their value and
 * call Place, which computes the result, moves the scene object, places the children again when
 * the size has changed, and ends in Mark. Mark then tells the node, its ancestors and their
 * canvases that something is to be drawn or arranged anew. Positions set on the object from
 * elsewhere come in through OnPlacementSet and are turned back into anchored ones.
 */
#include "engine/UI/Rectangle.h"

#include "engine/Core/Numbers.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Graphic.h"
#include "engine/UI/Layout.h"

namespace Engine {

ENGINE_REGISTER(Rectangle, Component);
ENGINE_REGISTER(Widget, Component);

const FieldTable& Rectangle::Fields() {
    // Only what was set is stored; m_size and m_position follow from it in Place.
    static const FieldTable fields(
        {StoredField<&Rectangle::m_anchorMin>("AnchorMin"), StoredField<&Rectangle::m_anchorMax>("AnchorMax"),
         StoredField<&Rectangle::m_pivot>("Pivot"), StoredField<&Rectangle::m_anchoredPosition>("AnchoredPosition"),
         StoredField<&Rectangle::m_sizeDelta>("SizeDelta"), StoredField<&Rectangle::m_grow>("Grow"),
         StoredField<&Rectangle::m_free>("Free")});
    return fields;
}

// Leaves the edges as they were when it answers false: for a part that is no number, or a count
// other than 1, 2 or 4. "10, 5" gives 10 left and right, 5 top and bottom.
bool FromText(std::string_view text, Edges& edges) {
    std::vector<float> numbers;
    for (const std::string_view part : Split(text, ",")) {
        const auto number = Parse<float>(Trim(part));
        if (!number) return false;
        numbers.push_back(*number);
    }
    if (numbers.size() == 1)
        edges = {numbers[0], numbers[0], numbers[0], numbers[0]};
    else if (numbers.size() == 2)
        edges = {numbers[0], numbers[1], numbers[0], numbers[1]};
    else if (numbers.size() == 4)
        edges = {numbers[0], numbers[1], numbers[2], numbers[3]};
    else
        return false;
    return true;
}

Rectangle* Rectangle::Of(const SceneObject& object) {
    // Comparing the exact type is enough since the class is final, and spares a dynamic_cast.
    for (const auto& component : object.Components())
        if (&typeid(*component.Get()) == &typeid(Rectangle)) return static_cast<Rectangle*>(component.Get());
    return nullptr;
}

Rectangle* Rectangle::Up() const {
    const SceneObject* parent = Object().Parent();
    return parent ? Of(*parent) : nullptr;
}

void Rectangle::SetAnchors(Vector2 min, Vector2 max) {
    if (min == m_anchorMin && max == m_anchorMax) return;
    m_anchorMin = min;
    m_anchorMax = max;
    Place();
}
void Rectangle::SetPivot(Vector2 pivot) {
    if (pivot == m_pivot) return;
    m_pivot = pivot;
    m_placed = false;  // children hang on the pivot too
    Place();
}
void Rectangle::SetAnchoredPosition(Vector2 position) {
    // Before the first placement even an equal value has to go through Place.
    if (position == m_anchoredPosition && m_placed) return;
    m_anchoredPosition = position;
    Place();
}
void Rectangle::SetSizeDelta(Vector2 delta) {
    if (delta == m_sizeDelta && m_placed) return;
    m_sizeDelta = delta;
    Place();
}
void Rectangle::SetSize(Vector2 size) {
    // Between its anchors a node may have 400 of width; with a delta of -20 it is 380 wide.
    // Setting 300 makes the delta -20 + 300 - 380 = -100, and 400 - 100 is 300.
    SetSizeDelta(m_sizeDelta + size - Size());
}
void Rectangle::SetGrow(float share) {
    if (share == m_grow) return;
    m_grow = share;
    Rearrange();
}
void Rectangle::SetFree(bool free) {
    if (free == m_free) return;
    m_free = free;
    Rearrange();
}
void Rectangle::SetDrawn(bool drawn) {
    if (drawn == m_drawn) return;
    m_drawn = drawn;
    Redraw();
}

Vector2 Rectangle::Size() const {
    // Whoever asks before the node was placed has it placed now, hence the cast.
    if (!m_placed) const_cast<Rectangle*>(this)->Place();
    return m_size;
}

Rect Rectangle::Area() const {
    const Vector2 size = Size();
    return {-m_pivot.x * size.x, -m_pivot.y * size.y, size.x, size.y};
}

void Rectangle::Fill(const Edges& margin) {
    SetAnchors({0, 0}, {1, 1});
    SetSizeDelta({-margin.Left - margin.Right, -margin.Top - margin.Bottom});
    // The pivot shares out the margins. With 10 left, 30 right and a pivot of 0.5, the node is 40
    // narrower than its parent and its pivot lies at 5 - 15 = -10 from the middle.
    SetAnchoredPosition({margin.Left * (1 - m_pivot.x) - margin.Right * m_pivot.x,
                         margin.Bottom * (1 - m_pivot.y) - margin.Top * m_pivot.y});
}

Vector2 Rectangle::Corner() const {
    // Area comes first, as it places the node if need be and so makes m_position valid.
    const Rect area = Area(), around = Up() ? Up()->Area() : Rect();
    return {m_position.x + area.x - around.x, around.Top() - m_position.y - area.Top()};
}
void Rectangle::SetCorner(Vector2 corner) {
    const Vector2 move = corner - Corner();
    // Corners count downwards but positions upwards, so y changes its sign.
    SetAnchoredPosition(m_anchoredPosition + Vector2(move.x, -move.y));
}

std::array<Vector3, 4> Rectangle::WorldCorners() const {
    const Rect area = Area();
    const SceneObject& object = Object();
    return {object.ToWorld({area.x, area.y, 0}), object.ToWorld({area.x, area.Top(), 0}),
            object.ToWorld({area.Right(), area.Top(), 0}), object.ToWorld({area.Right(), area.y, 0})};
}

Vector2 Rectangle::AnchorPoint() const {
    const Rectangle* up = Up();
    // The node's pivot picks a point between the anchors; the parent's is taken off because the
    // parent's coordinates begin there. With both anchors at 1, a parent 200 wide and its pivot at
    // 0.5, x is 100.
    return up ? (m_anchorMin + (m_anchorMax - m_anchorMin) * m_pivot - up->m_pivot) * up->Size() : Vector2(0, 0);
}

void Rectangle::Place() {
    const Rectangle* up = Up();
    const Vector2 around = up ? up->Size() : Vector2(0, 0);
    const Vector2 size = (m_anchorMax - m_anchorMin) * around + m_sizeDelta;
    const bool resized = !m_placed || size != m_size;
    m_placed = true;
    m_size = size;
    m_position = AnchorPoint() + m_anchoredPosition;

    SceneObject& object = Object();
    // Keeps OnPlacementSet from taking this move for one from outside.
    m_placing = true;
    object.SetLocalPosition({m_position, object.LocalPosition().z});
    m_placing = false;
    // Children depend on this node's size and pivot, not on its position, so a mere move needn't
    // go down to them.
    if (resized)
        for (size_t i = 0; i < object.ChildCount(); ++i)
            if (Rectangle* child = Of(object.Child(i))) child->Place();
    Mark(resized);
}

void Rectangle::AddRequired(SceneObject&) {
    Place();
}
void Rectangle::Awake() {
    if (!m_placed) Place();
    for (size_t i = 0; i < Object().ChildCount(); ++i) Object().Child(i).GetOrAddComponent<Rectangle>();
}
void Rectangle::OnChildrenChanged() {
    // New children come last.
    if (m_placed && Object().ChildCount() > 0) Object().Children().back()->GetOrAddComponent<Rectangle>();
    Rearrange();
}

void Rectangle::OnPlacementSet() {
    if (m_placing) return;
    // The first time, what is stored counts: the object comes from a template.
    const Vector2 position = Object().LocalPosition();
    // The reverse of the sum in Place, which then arrives at the same position again.
    if (m_placed && position != m_position) m_anchoredPosition = position - AnchorPoint();
    Place();
}

void Rectangle::Mark(bool layout) {
    // Goes on to the root, past objects that are no nodes, so that every canvas around hears of
    // it.
    for (const SceneObject* at = &Object(); at; at = at->Parent()) {
        Rectangle* node = Of(*at);
        if (!node) continue;
        if (layout) node->m_layoutDue = true;
        node->m_shown.HasChanged = true;
        if (node->m_canvas) node->m_canvas->m_changed = true;
    }
}

// --- Widget

Rectangle& Widget::Node() const {
    Rectangle* node = Rectangle::Of(Object());
    if (!node) throw NullReferenceError(Object().Path() + " has lost its rectangle");
    return *node;
}

void Widget::Join(bool running) {
    Rectangle* node = Rectangle::Of(Object());
    if (!node) return;
    const auto put = [&]<class T>(T*& place) {
        if (T* self = dynamic_cast<T*>(this)) {
            if (running)
                place = self;
            else if (place == self)
                place = nullptr;
        }
    };
    put(node->m_canvas);
    put(node->m_group);
    put(node->m_clip);
    put(node->m_layout);
    put(node->m_contentSize);
    if (auto* graphic = dynamic_cast<Graphic*>(this)) {
        // Taken out in either case, so that joining twice doesn't list a graphic twice.
        std::erase(node->m_graphics, graphic);
        if (running) {
            // In the order of the components, whichever was switched on last.
            const auto later =
                std::find_if(node->m_graphics.begin(), node->m_graphics.end(),
                             [&](const Graphic* other) { return other->InstanceId() > graphic->InstanceId(); });
            node->m_graphics.insert(later, graphic);
        }
    }
    node->Rearrange();
}

}  // namespace Engine
