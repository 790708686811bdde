/*
 * Arranges nodes from the top down and lets them take the size of their contents. For a node whose
 * layout is due, Arranger first has the group size the children, then arranges each child within
 * itself, then has the group place them by their final sizes. The room that the group reports goes
 * on to ContentSize, which may resize the node and so call for another pass. Groups work in the
 * room inside the padding, with distances counted right and down from its upper left corner.
 */
#include "engine/UI/Layout.h"

#include "engine/UI/Graphic.h"

namespace Engine {

ENGINE_REGISTER(LayoutGroup, Widget);
ENGINE_REGISTER(HorizontalLayout, LayoutGroup);
ENGINE_REGISTER(VerticalLayout, LayoutGroup);
ENGINE_REGISTER(GridLayout, LayoutGroup);
ENGINE_REGISTER(FlowLayout, LayoutGroup);
ENGINE_REGISTER(ContentSize, Widget);

const FieldTable& LayoutGroup::Fields() {
    static const FieldTable fields(
        {StoredField<&LayoutGroup::m_padding>("Padding"), StoredField<&LayoutGroup::m_spacing>("Spacing"),
         StoredField<&LayoutGroup::m_horizontal>("Horizontal"), StoredField<&LayoutGroup::m_vertical>("Vertical")});
    return fields;
}
const FieldTable& LineLayout::Fields() {
    static const FieldTable fields =
        StoredFields<LineLayout, LayoutGroup>({StoredField<&LineLayout::m_stretch>("Stretch")});
    return fields;
}
const FieldTable& GridLayout::Fields() {
    static const FieldTable fields = StoredFields<GridLayout, LayoutGroup>(
        {StoredField<&GridLayout::m_cellSize>("CellSize"), StoredField<&GridLayout::m_columns>("Columns"),
         StoredField<&GridLayout::m_stretch>("Stretch")});
    return fields;
}
const FieldTable& ContentSize::Fields() {
    static const FieldTable fields(
        {StoredField<&ContentSize::m_width>("Width"), StoredField<&ContentSize::m_height>("Height"),
         StoredField<&ContentSize::m_maxWidth>("MaxWidth"), StoredField<&ContentSize::m_least>("Least")});
    return fields;
}

// Children are arranged between their parent's decision about their sizes and that about their places. When a node then
// takes the size of its content, what hangs on it is looked at again.
class Arranger {
public:
    static void Arrange(Rectangle& node) {
        if (!node.m_layoutDue) return;
        std::vector<Rectangle*> all, placed;
        for (const auto& child : node.Object().Children()) {
            Rectangle* rectangle = child->IsActive() ? Rectangle::Of(*child) : nullptr;
            if (!rectangle) continue;
            all.push_back(rectangle);
            // Free children are still arranged within themselves, but the group neither sizes nor
            // places them.
            if (!rectangle->m_free) placed.push_back(rectangle);
        }
        constexpr int MostPasses = 4;  // an end for nodes that depend on each other in a circle
        for (int pass = 0; pass < MostPasses; ++pass) {
            // Before the children are arranged, since their own contents have to fit the size
            // given here.
            if (node.m_layout) node.m_layout->Size(placed);
            for (Rectangle* child : all) Arrange(*child);
            std::optional<Vector2> taken;
            if (node.m_layout) taken = node.m_layout->Place(placed);
            if (node.m_contentSize) {
                const Vector2 before = node.Size();
                node.m_contentSize->Apply(node, taken);
                // The children were sized for the old room, so growing or stretched ones need
                // another pass.
                if (node.m_layout && node.Size() != before) continue;
            }
            if (std::none_of(all.begin(), all.end(), [](const Rectangle* child) { return child->m_layoutDue; })) break;
        }
        // Cleared last, even when the passes ran out, so that nodes in a circle don't stay due for
        // ever.
        node.m_layoutDue = false;
    }
};

void Rectangle::LayOut() {
    if (Object().IsActive()) Arranger::Arrange(*this);
}

// --- Groups

void LayoutGroup::Size(Children children) {
    const Vector2 room = Node().Size() - Vector2(m_padding.Left + m_padding.Right, m_padding.Top + m_padding.Bottom);
    for (Rectangle* child : children) {
        // Read before the anchors change and set again after, so the child keeps the size it had
        // under its old anchors.
        const Vector2 size = child->Size();
        child->SetAnchors({0, 1}, {0, 1});
        child->SetSize(size);
    }
    SizeChildren(children, room);
}

Vector2 LayoutGroup::Place(Children children) {
    const Vector2 edges(m_padding.Left + m_padding.Right, m_padding.Top + m_padding.Bottom);
    // Answers the size the whole node would need: children that took 200 between paddings of 10
    // make 220.
    return PlaceChildren(children, Node().Size() - edges) + edges;
}

void LayoutGroup::Put(Rectangle& child, Vector2 at) const {
    child.SetCorner(Vector2(m_padding.Left, m_padding.Top) + at);
}

void LineLayout::SizeChildren(Children children, Vector2 room) {
    const int across = 1 - m_axis;
    // One spacing too many at the start, since each child takes one off: n children have n - 1
    // gaps. With room 300, spacing 10, a fixed child of 80 and two that grow by 1 and 3, 200 is
    // left, shared as 50 and 150.
    float shares = 0, left = room[m_axis] + m_spacing;
    for (const Rectangle* child : children) {
        shares += child->Grow();
        left -= m_spacing + (child->Grow() > 0 ? 0 : child->Size()[m_axis]);
    }
    for (Rectangle* child : children) {
        Vector2 size = child->Size();
        if (m_stretch) size[across] = room[across];
        // When the fixed children already fill the room, growing ones shrink to 0 instead of below
        // it.
        if (child->Grow() > 0) size[m_axis] = std::max(0.0f, left * child->Grow() / shares);
        child->SetSize(size);
    }
}

Vector2 LineLayout::PlaceChildren(Children children, Vector2 room) {
    const int across = 1 - m_axis;
    const auto align = [&](int axis) { return axis == 0 ? m_horizontal : m_vertical; };
    Vector2 taken(0, 0);
    for (const Rectangle* child : children) {
        taken[m_axis] += child->Size()[m_axis] + (child == children.front() ? 0 : m_spacing);
        taken[across] = std::max(taken[across], child->Size()[across]);
    }
    Vector2 at(0, 0);
    // Along the way the children move as one block, while across each is aligned by itself. Too
    // little room makes the shift negative: 340 centred in 300 starts at -20 and stands out
    // equally on both sides.
    at[m_axis] = Shift(align(m_axis), room[m_axis] - taken[m_axis]);
    for (Rectangle* child : children) {
        at[across] = Shift(align(across), room[across] - child->Size()[across]);
        Put(*child, at);
        at[m_axis] += child->Size()[m_axis] + m_spacing;
    }
    return taken;
}

GridLayout::Cells GridLayout::Divide(Vector2 room, size_t children) const {
    const float step = m_cellSize.x + m_spacing;
    // The last column needs no spacing after it, so one is added to the room: cells of 100 with
    // spacing 10 in 320 give 330 / 110 = 3. The small extra keeps a rounding error from making
    // that 2.
    const int fitting = step > 0 ? static_cast<int>((room.x + m_spacing + 0.01f) / step) : 1;
    const int columns = std::max(1, m_columns > 0 ? m_columns : fitting);
    // Rounded up, so 7 children in 3 columns take 3 rows.
    const int rows = (static_cast<int>(children) + columns - 1) / columns;
    Vector2 size = m_cellSize;
    if (m_stretch && rows > 0) size.y = (room.y + m_spacing) / static_cast<float>(rows) - m_spacing;
    return {columns, rows, size};
}

void GridLayout::SizeChildren(Children children, Vector2 room) {
    const Vector2 size = Divide(room, children.size()).Size;
    for (Rectangle* child : children) child->SetSize(size);
}

Vector2 GridLayout::PlaceChildren(Children children, Vector2 room) {
    // Without this, the spacing taken off below would make the size negative.
    if (children.empty()) return {0, 0};
    const auto [columns, rows, size] = Divide(room, children.size());
    const Vector2 step = size + Vector2(m_spacing, m_spacing);
    const int count = static_cast<int>(children.size());
    // Fewer children than columns count only the columns they use, so a short single row is still
    // centred.
    const Vector2 taken = Vector2(std::min(columns, count), rows) * step - Vector2(m_spacing, m_spacing);
    const Vector2 corner(Shift(m_horizontal, room.x - taken.x), Shift(m_vertical, room.y - taken.y));
    for (int i = 0; i < count; ++i)
        Put(*children[static_cast<size_t>(i)], corner + Vector2(i % columns, i / columns) * step);
    return taken;
}

void FlowLayout::SizeChildren(Children children, Vector2 room) {
    for (Rectangle* child : children)
        if (child->Grow() > 0) child->SetWidth(room.x);
}

Vector2 FlowLayout::PlaceChildren(Children children, Vector2 room) {
    Vector2 taken(0, 0);
    float start = room.x;  // of the lines above: what is left over stands below them, not alone in the middle
    for (size_t first = 0; first < children.size();) {
        size_t end = first;
        Vector2 line(0, 0);
        for (; end < children.size(); ++end) {
            const Rectangle& child = *children[end];
            const float width = line.x + (end > first ? m_spacing : 0) + child.Size().x;
            const bool alone = child.Grow() > 0 || (end > first && children[end - 1]->Grow() > 0);
            // The first child of a line is taken even when it is wider than the room; otherwise
            // the loop would never get on.
            if (end > first && (alone || width > room.x + 0.01f)) break;
            line = {width, std::max(line.y, child.Size().y)};
        }
        Vector2 at(Shift(m_horizontal, room.x - line.x), taken.y + (first > 0 ? m_spacing : 0));
        // With room 300, a line of 280 starts at 10, and a last line of 100 starts there too
        // instead of at 100.
        if (m_horizontal == Align::Centre) start = at.x = std::min(start, at.x);
        taken = {std::max(taken.x, line.x), at.y + line.y};
        for (; first < end; ++first) {
            Rectangle& child = *children[first];
            // The vertical alignment works within the height of the line, not that of the group.
            Put(child, at + Vector2(0, Shift(m_vertical, line.y - child.Size().y)));
            at.x += child.Size().x + m_spacing;
        }
    }
    return taken;
}

void ContentSize::Apply(Rectangle& node, const std::optional<Vector2>& children) const {
    Vector2 size = children.value_or(Vector2(0, 0));
    if (!children) {
        // With a free width only m_maxWidth breaks a text; with a fixed one it is broken at the
        // node's present width, which then decides the height.
        float limit = m_width ? m_maxWidth : node.Size().x;
        for (const Graphic* graphic : node.m_graphics) size = glm::max(size, graphic->PreferredSize(limit));
    }
    size = glm::max(size, m_least);
    node.SetSize({m_width ? size.x : node.Size().x, m_height ? size.y : node.Size().y});
}

}  // namespace Engine
